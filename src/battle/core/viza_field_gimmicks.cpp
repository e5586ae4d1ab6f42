// The obstacles on a board: installing, replacing and removing them.
#include "battle/core/battle.h"
#include "battle/core/gimmicks/gimmick_base.h"
#include "battle/core/gimmicks/pick_logic.h"
#include "engine/log.h"
#include "online/rooms/room_value.h"
#include "rules/constants/board.h"
#include "rules/waves/dungeon_wave_info.h"

namespace Viza {

using Gimmick::Arguments;
using Gimmick::PickArguments;
namespace PickLogic = Gimmick::PickLogic;

// ---- Installing obstacles, and the dice with which a dungeon begins

void VizaField::InstallGimmickForBattle(PickArguments pick) {
  Log(pick.ToString());
  if (pick.IsSecondWave() || pick.IsSkip) return;
  std::vector<FieldPosition> places = EmptyFieldPositions();
  if (pick.IsFirstWave()) {
    std::vector<FieldPosition> pattern = PickLogic::GetInstallPositions(pick);
    std::erase_if(pattern, [&](FieldPosition at) { return std::ranges::find(places, at) == places.end(); });
    places = std::move(pattern);
  } else if (!places.empty()) {
    const auto count = static_cast<std::size_t>(pick.Random.Next(1, places.size() == 1 ? 2 : 3));
    const std::vector<FieldPosition> empty = std::exchange(places, {});
    for (const std::size_t index : PickLogic::Picks(empty.size(), pick.Random, count))
      places.push_back(empty[index]);
  }
  for (const FieldPosition at : places) {
    const Gimmick::Types type = PickLogic::GetType(pick);
    const int hp = PickLogic::GetHP(pick, type);
    PlaceAndSendGimmick(
        {.FieldPosition = at, .Type = type, .ItemType = PickLogic::GetItemType(pick, hp), .HP = hp});
  }
}

void VizaField::InstallGimmickForCoop() {
  for (int row = 0; row < Constants::vizaFieldRow; ++row) {
    PlaceAndSendGimmick(
        {.FieldPosition = {row, 4}, .Type = Gimmick::Types::Rock, .ItemType = ItemTypes::Soul2, .HP = 2});
    PlaceAndSendGimmick(
        {.FieldPosition = {row, 5}, .Type = Gimmick::Types::Rock, .ItemType = ItemTypes::Soul3, .HP = 3});
  }
}

void VizaField::InstallGimmickForDungeon(const DungeonWaveInfo& info) {
  for (const InstallGimmickInfo& one : info.gimmickDrawing)
    if (const Slot* slot = FindSlot({one.i, one.j}); slot && slot->IsEmpty())
      PlaceAndSendGimmick(
          {.FieldPosition = {one.i, one.j}, .Type = one.type, .ItemType = one.itemType, .HP = one.hp});
}
void VizaField::InstallTowerForDungeon(const DungeonWaveInfo& info) {
  for (const InstallTowerInfo& one : info.towerDrawing)
    if (const Slot* slot = FindSlot({one.i, one.j}); slot && !slot->viza)
      PlaceNormalTower({one.i, one.j}, one.type, one.ml, VizaCreationType::Default);
}

void VizaField::InstallGimmickForTutorial() {
  using enum Gimmick::Types;
  SlotToGimmick({.FieldPosition = {1, 3}, .Type = Rock, .ItemType = ItemTypes::None, .HP = 3});
  SlotToGimmick({.FieldPosition = {0, 4}, .Type = Rock, .ItemType = ItemTypes::None, .HP = 1});
  SlotToGimmick({.FieldPosition = {2, 4}, .Type = SteelBlock, .ItemType = ItemTypes::None, .HP = 3});
}

// ---- Placing and removing

void VizaField::PlaceAndSendGimmick(const Arguments& arguments) {
  const Battle& battle = player.battle;
  SetProperty(StringCache::Gimmicks, arguments.FieldPosition,
              arguments.ToProperty(battle.Player.UserId(), battle.GSM->GameTimestamp()));
  SlotToGimmick(arguments);
}

void VizaField::SlotToGimmick(const Arguments& arguments) {
  Slot* slot = FindSlot(arguments.FieldPosition);
  auto made = slot ? GimmickBase::Make(arguments.Type) : nullptr;
  if (!made) return;
  RemoveGimmickFromSlot(*slot);
  slot->gimmick = m_gimmicks.emplace_back(std::move(made)).get();
  slot->gimmick->Init(arguments, player, slot->centre);
  NotifyVizaFieldUpdated();
}

void VizaField::RemoveGimmickLocally(FieldPosition at) {
  if (Slot* slot = FindSlot(at)) RemoveGimmickFromSlot(*slot);
}
void VizaField::RemoveGimmickFromSlot(Slot& slot) {
  if (!slot.gimmick) return;
  std::exchange(slot.gimmick, nullptr)->Remove();
  ++m_removedCount;
  NotifyVizaFieldUpdated();
}

/// Removes obstacles from slots that have a die. The master may have placed such an obstacle while the player
/// was summoning the die.
void VizaField::RemoveGimmicksUnderDice() {
  for (Slot& slot : m_slots) {
    if (!slot.viza || !slot.gimmick) continue;
    RemoveGimmickFromSlot(slot);
    PlaceAndSendGimmick(Arguments::GetRemove(slot.position));
  }
}

/// Replaces the obstacle by one with the remaining hit points, or removes it if it is broken. The item of a
/// broken obstacle takes effect last, because it may place a die on the same slot.
void VizaField::PostAttackGimmick(GimmickBase& gimmick) {
  const Arguments left =
      gimmick.HP < 1 ? Arguments::GetRemove(gimmick.FieldPosition) : gimmick.GetArguments();
  RemoveGimmickFromSlot(*FindSlot(gimmick.FieldPosition));
  PlaceAndSendGimmick(left);
  if (gimmick.HP < 1) gimmick.ConsumeItem();
}

}  // namespace Viza
