// Creates the snapshots of a battle for the play service.
#include "battle/core/battle.h"
#include "battle/core/gimmicks/gimmick_base.h"
#include "battle/core/monsters/aid.h"
#include "battle/core/monsters/boss.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "bots/game_data_bridge.h"
#include "engine/json.h"
#include "engine/log.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"

namespace Viza {

using namespace PlaySnapshot;

static std::string PelkNameOf(VizaType type) {
  return std::string(VizaTypeExtensions::ToStringForPelk(type));
}
template <class E>
static std::string TextOf(E value) {
  return std::string(NameOf(value));
}
static std::vector<int> ToCoordinate(FieldPosition at) { return {at.x, at.y}; }

static SkillState StateOf(const SkillImpl& skill, const KingTowerBase& king, const Player& side) {
  SkillState state{.skillName = TextOf(skill.data.Skill)};
  if (skill.data.SkillCategory == SkillCategory::Passive) return state;
  if (std::ranges::count(king.AppliedSkill, &skill)) {
    state.stateType = SkillStateType::Using;
    state.coolTime = -1;
    return state;
  }
  const float loaded = SkillHelper::SkillTimeValueAsTimeStampTick(
      skill.GetRealSkillCoolTime(side.KingTowerSkillCooltimeDecreaseRate));
  const double left = (double{loaded} + skill.LatestUsedTimeStamp - side.battle.GSM->GameTimestamp()) / 1000;
  state.stateType = left > 0 ? SkillStateType::Cooldown : SkillStateType::Ready;
  state.coolTime = static_cast<float>(std::max(left, 0.0));
  return state;
}

static PlayerAction ToAction(const PlayerActionDatum& recorded) {
  PlayerAction action{.actGameTime = recorded.actGameTime,
                      .type = std::string(NameOf(recorded.type)),
                      .cost = recorded.cost,
                      .towerName = PelkNameOf(recorded.vizaType),
                      .skillType = recorded.skillType};
  if (recorded.coords.size() == 2) {
    action.srcCoord = ToCoordinate(recorded.coords[0]);
    action.dstCoord = ToCoordinate(recorded.coords[1]);
  }
  return action;
}

static FieldTower ToFieldTower(const NormalTowerBase& viza, const VizaField::Slot& slot) {
  FieldTower tower{.coordinate = ToCoordinate(slot.position),
                   .name = PelkNameOf(viza.vizaType),
                   .dotCount = viza.dotCount,
                   .state = viza.State()};
  for (const auto& mark : kValues<VizaBuffType>)
    if (viza.vizaBuff.HasBuff(mark.value))
      tower.towerBuffs.push_back(
          {std::string(mark.name), viza.vizaBuff.GetAllBuffs()[static_cast<std::size_t>(mark.value)]});
  for (std::size_t type = 0; type < Viza::SlotBuff::kTypeCount; ++type)
    if (const float value = slot.buff.GetAllBuffs()[type]; value != 0)
      tower.slotBuffs.push_back({TextOf(static_cast<SlotBuffType>(type)), value});
  return tower;
}

static PlaySnapshot::Monster ToMonsterSnapshot(const Viza::Monster& monster) {
  PlaySnapshot::Monster snapshot{.id = monster.Id(),
                                 .type = TextOf(monster.monsterType),
                                 .HP = monster.HP,
                                 .fullHP = monster.fullHP,
                                 .distance = monster.distance,
                                 .speed = monster.speed,
                                 .atk = monster.atk,
                                 .sp = monster.sp};
  if (const auto* boss = dynamic_cast<const Boss*>(&monster))
    snapshot.bossName = boss->BossNameForDataBridge();
  for (const auto& trait : kValues<DebuffTrait>)
    if (const Debuff* debuff = monster.FindDebuff(trait.value); debuff && debuff->active)
      snapshot.monDebuffs.push_back({std::string(trait.name), debuff->stack});
  return snapshot;
}

static void AddSupportData(std::vector<AttackState>& states, const Player& side, Aid::Board target) {
  for (const Aid* aid : side.Support)
    if (aid->AidName() && aid->Active() && aid->Target() == target)
      states.push_back({.name = aid->AidName(),
                        .targetCoord = ToCoordinate(aid->TargetPos()),
                        .remainedSec = aid->RemainedSec()});
}

GameDataBridge::PlayerData GameDataBridge::GetPlayerData(const Player& side, SentAmounts& sent) {
  PlayerData data{.damage = side.MonsterManager.DPSCalculator.FlushDamageRecord(sent.damage),
                  .soul = side.SP(),
                  .summonCost = side.SCost,
                  .hearts = side.HP,
                  .combo = side.Combo,
                  .comboII = side.ComboII,
                  .kingTower = {TextOf(side.KingType), side.GetKingTowerClassLevel()}};
  for (const PlayerActionDatum& recorded : side.FlushPlayerActionData(sent.actions))
    data.actions.push_back(ToAction(recorded));
  if (const KingTowerBase* king = side.VizaField.KingTower())
    for (const auto& skill : king->OwnSkills) data.skillStates.push_back(StateOf(*skill, *king, side));

  for (int slot = 0; slot < Constants::handVizaCount; ++slot) {
    const VizaType type = side.GetVizaType(slot);
    const int level = side.HandPowerUp.At(slot);
    if (type == VizaType::None || level == 0) continue;
    const auto next = static_cast<std::size_t>(level) - 1;
    data.handTowers.push_back({PelkNameOf(type), side.GetVizaClassLevel(type), level,
                               next < Constants::powerUpCost.size() ? Constants::powerUpCost[next] : 0});
  }
  for (const VizaField::Slot& slot : side.VizaField.VizaSlots()) {
    if (slot.viza) data.fieldTowers.push_back(ToFieldTower(*slot.viza, slot));
    if (const GimmickBase* gimmick = slot.gimmick)
      data.gimmicks.push_back({.coordinate = ToCoordinate(slot.position),
                               .type = TextOf(gimmick->Type),
                               .itemTypes = TextOf(gimmick->ItemType),
                               .HP = gimmick->HP});
  }
  for (const Viza::Monster* monster : side.MonsterManager.OrderedMonstersByDistance())
    if (monster->IsActive()) data.monsters.push_back(ToMonsterSnapshot(*monster));

  AddSupportData(data.attackStates, side, Aid::Board::Self);
  AddSupportData(data.attackStates, *side.other, Aid::Board::Other);
  return data;
}

PlaySnapshotData GameDataBridge::TakeSnapshot() {
  const Battle& battle = player->battle;
  const GameStateInfo& state = battle.GSM->gameStateInfo;
  const int now = battle.GSM->GameTimestamp();
  PlaySnapshotData data{.gameMode = std::string(GameModeHelper::GetModeForAPI(battle.gameMode)),
                        .botLevel = m_settings.botLevel,
                        .time = now - state.startRoomServerTimestamp,
                        .duration = now - std::exchange(prevSnapshotTimestamp, now),
                        .wave = state.waveRound,
                        .waveTime = now - state.startServerTimestamp,
                        .no = currentNo++};
  data.player = GetPlayerData(*player, m_playerSent);
  data.opponent = GetPlayerData(*opponent, m_opponentSent);
  if (!data.player.actions.empty()) Log(TextOf(player->owner) + " : " + WriteJson(data.player.actions));
  return data;
}

}  // namespace Viza
