#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe.h"
#include "engine/json_value.h"

// The messages between bots and the play service: snapshots of a battle, the actions in reply, and the report
// after the battle. Enumerations are sent as names, and coordinates as row and column.

namespace Viza {

// ---- The reply

struct PlayAction {
  static constexpr std::string_view kNoAction = "NoAction", kSummon = "Summon", kMerge = "Merge",
                                    kPowerUp = "PowerUp", kUseSkill = "UseSkill";
  std::string action;                                    // one of these, or empty
  std::string tower;                                     // the tower in the hand to power up
  std::optional<std::vector<int>> coord_from, coord_to;  // for a merge: the dragged die and its target
};
BOOST_DESCRIBE_STRUCT(PlayAction, (), (action, tower, coord_from, coord_to))

/// The reply: a list of actions, or a single one in the inherited members.
struct PlayActionResult : PlayAction {
  JsonValue value;  // not used
  std::optional<std::vector<PlayAction>> actions;
};
BOOST_DESCRIBE_STRUCT(PlayActionResult, (PlayAction), (value, actions))

// ---- One side of the battle

namespace PlaySnapshot {

using Coordinate = std::optional<std::vector<int>>;

struct KingTower {
  std::string name;
  int classLevel = 0, powerUpLevel = 1;
};
BOOST_DESCRIBE_STRUCT(KingTower, (), (name, classLevel, powerUpLevel))

DEFINE_ENUM(SkillStateType, None, Ready, Cooldown, Using)
struct SkillState {
  SkillStateType stateType{};
  std::string skillName;
  float coolTime = 0;  // seconds until the skill is ready; -1 while it is in effect
};
BOOST_DESCRIBE_STRUCT(SkillState, (), (stateType, skillName, coolTime))

struct PlayerAction {
  int actGameTime = 0;  // milliseconds since the battle's start
  std::string type;     // the name of a PlayerActionType
  int cost = 0;
  std::string towerName;
  Coordinate srcCoord, dstCoord;
  std::string skillType;
};
BOOST_DESCRIBE_STRUCT(PlayerAction, (), (actGameTime, type, cost, towerName, srcCoord, dstCoord, skillType))

struct HandTower {
  std::string name;
  int classLevel = 0, powerUpLevel = 0, powerUpCost = 0;
};
BOOST_DESCRIBE_STRUCT(HandTower, (), (name, classLevel, powerUpLevel, powerUpCost))

struct TowerBuff {
  std::string name;
  int startGTS = 0;
};
BOOST_DESCRIBE_STRUCT(TowerBuff, (), (name, startGTS))

struct SlotBuff {
  std::string name;
  float value = 0;
};
BOOST_DESCRIBE_STRUCT(SlotBuff, (), (name, value))

struct FieldTower {
  Coordinate coordinate;
  std::string name;
  int dotCount = 0;
  std::vector<TowerBuff> towerBuffs;
  std::vector<SlotBuff> slotBuffs;
  double state = 0;
};
BOOST_DESCRIBE_STRUCT(FieldTower, (), (coordinate, name, dotCount, towerBuffs, slotBuffs, state))

struct Gimmick {
  Coordinate coordinate;
  std::string type, itemTypes;
  int MaxHP = 3, HP = 0;
};
BOOST_DESCRIBE_STRUCT(Gimmick, (), (coordinate, type, itemTypes, MaxHP, HP))

struct MonDebuff {
  std::string name;
  int stack = 0;
};
BOOST_DESCRIBE_STRUCT(MonDebuff, (), (name, stack))

struct Monster {
  std::int64_t id = 0;
  std::string type, bossName;
  std::int64_t HP = 0, fullHP = 0;
  float distance = 0, speed = 0;
  int atk = 0, sp = 0;
  std::vector<MonDebuff> monDebuffs;
};
BOOST_DESCRIBE_STRUCT(Monster, (), (id, type, bossName, HP, fullHP, distance, speed, atk, sp, monDebuffs))

/// An attack or aid aimed at a slot of this side's board. It takes effect when it arrives. `remainedSec` is
/// the time until then, or 0 if it hasn't started yet.
struct AttackState {
  std::string name, target = "Self";
  Coordinate targetCoord;
  float remainedSec = 0;
};
BOOST_DESCRIBE_STRUCT(AttackState, (), (name, target, targetCoord, remainedSec))

struct PlayerData {
  std::int64_t damage = 0;  // taken by this side's monsters since the last snapshot
  int soul = 0, summonCost = 0, hearts = 0, combo = 0, comboII = 0;
  KingTower kingTower;
  std::vector<SkillState> skillStates;
  std::vector<PlayerAction> actions;
  std::vector<HandTower> handTowers;
  std::vector<FieldTower> fieldTowers;
  std::vector<Gimmick> gimmicks;
  std::vector<Monster> monsters;  // sorted by distance from the start
  std::vector<AttackState> attackStates;
};
BOOST_DESCRIBE_STRUCT(PlayerData, (),
                      (damage, soul, summonCost, hearts, combo, comboII, kingTower, skillStates, actions,
                       handTowers, fieldTowers, gimmicks, monsters, attackStates))

}  // namespace PlaySnapshot

// ---- The whole snapshot, and the report after a battle

struct PlaySnapshotData {
  std::string gameMode;
  int botLevel = 0;
  int time = 0, duration = 0;  // milliseconds since the battle's start, and since the last snapshot
  int wave = 0, waveTime = 0;  // `waveTime` in milliseconds
  int no = 0;                  // number of the snapshot, from 0
  PlaySnapshot::PlayerData player, opponent;
};
BOOST_DESCRIBE_STRUCT(PlaySnapshotData, (),
                      (gameMode, botLevel, time, duration, wave, waveTime, no, player, opponent))

/// A bot's report about a battle with a deck from the play service.
struct BotDeckReportRequestParam {
  std::string player_id;  // the human player
  int player_trophy = 0;
  std::string mode;
  int bot_win = 0, wave = 0;
};
BOOST_DESCRIBE_STRUCT(BotDeckReportRequestParam, (), (player_id, player_trophy, mode, bot_win, wave))

}  // namespace Viza
