#include "battle/core/gimmicks/gimmick_base.h"

#include "battle/core/battle.h"
#include "battle/core/gimmicks/rock.h"
#include "battle/core/gimmicks/steel_block.h"
#include "battle/core/monsters/field_aid.h"

namespace Viza {

std::unique_ptr<GimmickBase> GimmickBase::Make(Gimmick::Types type) {
  switch (type) {
    case Gimmick::Types::Rock:
      return std::make_unique<Rock>();
    case Gimmick::Types::SteelBlock:
      return std::make_unique<SteelBlock>();
    case Gimmick::Types::None:
      break;
  }
  return nullptr;
}

void GimmickBase::Init(const Gimmick::Arguments& arguments, Player& owner, Vec2 slotCentre) {
  HP = arguments.HP;
  FieldPosition = arguments.FieldPosition;
  Type = arguments.Type;
  ItemType = arguments.ItemType;
  centre = slotCentre;
  player = &owner;
}

void GimmickBase::Remove() {
  removedInTick = player->battle.GSM->tick;
  const float volume = player->IsPlayerSelf() ? 1.0f : 0.5f;
  player->battle.Show({.kind = Cue::Sound, .name = BreakSoundName(), .volumeOrScale = volume});
  player->battle.Show({.kind = Cue::Effect, .name = BreakEffectName(), .at = centre});
}

Gimmick::Arguments GimmickBase::GetArguments() const {
  return {player->UserId(), FieldPosition, 0, Type, ItemType, HP};
}

void GimmickBase::ConsumeItem() {
  using enum ItemTypes;
  switch (ItemType) {
    case Erase:
      FieldAid::StartToKill(FieldPosition, *player);
      FieldAid::StartToKill(FieldPosition, *player);
      break;
    case Shuriken:
      FieldAid::StartToKill(FieldPosition, *player);
      break;
    case Soul1:
    case Soul2:
    case Soul3: {
      const int souls = GetItemSP(ItemType);
      player->AddSPMine(souls);
      if (player->IsPlayerSelf())
        player->battle.Show({.kind = Cue::Number, .name = "Text/GainedSP", .at = centre, .number = souls});
      break;
    }
    case Change:
    case ChangeWithNSEW:
      FieldAid::StartChange(FieldPosition, Type, ItemType, *player);
      break;
    case Summon:
      player->VizaField.Summon(1, VizaCreationType::Summoner);
      break;
    case None:
      break;
  }
}

}  // namespace Viza
