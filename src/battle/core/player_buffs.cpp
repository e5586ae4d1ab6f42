// The part of Player for buffs, aids, the upgrades from the dungeon's store, and skills.
#include "battle/core/battle.h"
#include "battle/core/monsters/aid.h"
#include "battle/core/rpc_message_sender.h"
#include "battle/core/tower_skill_fx_factor.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "online/rooms/room_value.h"
#include "rules/towers/viza_type.h"

namespace Viza {

void Player::ApplyStaticBuff() {
  for (VizaField::Slot& slot : VizaField.VizaSlots())
    if (slot.viza) slot.viza->ApplyStaticBuff();
}
void Player::ApplySkillBuff() {
  if (KingTowerBase* king = VizaField.KingTower()) king->UpdateSkills();
}
void Player::UpdateAids() {
  // An aid may remove itself from the list.
  for (std::size_t i = Support.size(); i-- > 0;) Support[i]->OnFixedStep();
}
void Player::AddTowerSkillSlotBuffInThisFrame(SlotBuffType type, float value) {
  for (VizaField::Slot& slot : VizaField.VizaSlots())
    if (slot.viza) slot.buff.AddBuffInThisFrame(type, value);
}

// ---- Upgrades from the dungeon's store

template <std::size_t N>
static void SetRate(PlayerPropertyList<float, N>& rates, int index, float rate, bool canWrite) {
  if (canWrite && rates.IsValidIndex(index)) rates[index] = rate;
}
void Player::SetDamageIncreaseRateByRow(int row, float rate) {
  SetRate(RowDamageIncreaseRate, row - 1, rate, CanWriteAsOwner());
}
void Player::SetCooltimeDecreaseRateByRow(int row, float rate) {
  SetRate(RowCooltimeDecreaseRate, row - 1, rate, CanWriteAsOwner());
}
void Player::SetDamageIncreaseRateByColumn(int column, float rate) {
  SetRate(ColumnDamageIncreaseRate, column - 1, rate, CanWriteAsOwner());
}
void Player::SetCooltimeDecreaseRateByColumn(int column, float rate) {
  SetRate(ColumnCooltimeDecreaseRate, column - 1, rate, CanWriteAsOwner());
}
void Player::SetTowerTypeDamageIncreaseRate(VizaType type, float rate) {
  SetRate(HandDamageIncreaseRate, GetHandSlot(type), rate, CanWriteAsOwner());
}
void Player::SetTowerTypeCooltimeDecreaseRate(VizaType type, float rate) {
  SetRate(HandCooltimeDecreaseRate, GetHandSlot(type), rate, CanWriteAsOwner());
}

// ---- Skills

void Player::OnUserUseSkill(const SkillImpl& skill, int castedTimestamp) {
  AddPlayerAction(PlayerActionType::UseActiveSkill, 0, VizaType::None, {}, NameOf(skill.data.Skill));
  ActiveSkillUseCount += 1;
  SetProperty(GetPrefixedKeyIfNeeded(StringCache::SkillTriggerPropertyKey),
              RoomValues{UserId(), castedTimestamp});
}

void Player::OnPlayerPassiveSkillUsed(const PassiveEffectParams& params) {
  AddPlayerAction(PlayerActionType::UsePassiveSkill, 0, VizaType::None, {}, NameOf(params.Skill));
  if (IsPlayerSelf()) return OnPlayerPassiveActivate(params);
  RPCMessageSender::SendMessage(RPCMessageSender::PassiveActivated,
                                {static_cast<int>(params.KingTower), static_cast<std::uint8_t>(params.Skill),
                                 params.Param1, params.Param2});
}

void Player::PlayTowerSkillFx(FieldPosition at, NormalTowerSkillType skill) {
  if (ShowTowerSkillFx(at, skill))
    RPCMessageSender::SendMessage(RPCMessageSender::ReceivedTowerSkillFx,
                                  TowerSkillFxFactor{UserId(), at, skill}.Encode());
}
bool Player::ShowTowerSkillFx(FieldPosition at, NormalTowerSkillType skill) {
  const VizaField::Slot* slot = VizaField.FindSlot(at);
  if (slot)
    battle.Show({.kind = Cue::Effect,
                 .name = "LegendSkillEffect/ActiveEffect",
                 .at = slot->centre,
                 .number = static_cast<int>(skill)});
  return slot != nullptr;
}

}  // namespace Viza
