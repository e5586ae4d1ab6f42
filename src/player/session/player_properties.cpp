#include "player/session/player_properties.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/read_number.h"
#include "engine/world.h"
#include "online/rooms/room_client.h"
#include "player/player_data.h"
#include "player/session/online_manager.h"
#include "rules/constants/battle.h"
#include "rules/constants/board.h"
#include "rules/constants/in_app_ad.h"
#include "rules/for_debug.h"

namespace Viza {
namespace {

using namespace StringCache;

const RoomKey kInitLevel("initLevel"), kUserIds{std::string(UserIds)};

// What starts at 0: as a rate, as a count, and as a rate of every slot of the hand, row and column.
constexpr std::string_view kRates[] = {AddSPEarningRate,
                                       AddCriticalRate,
                                       TowerDamageIncreaseRate,
                                       TowerCooltimeDecreaseRate,
                                       KingTowerDamageIncreaseRate,
                                       KingTowerSkillCooltimeDecreaseRate,
                                       KingTowerAttackRangeIncrease,
                                       MonsterMovementDecreaseRate,
                                       MonsterHPDecreaseRate};
constexpr std::string_view kCounts[] = {MonsterKillPropertyKey,       BossKillPropertyKey,
                                        "winnerMonsterKill",          "winnerBossKill",
                                        "loserMonsterKill",           "loserBossKill",
                                        ActiveSkillUsagePropertyKey,  "winnerSkillUseCount",
                                        "loserSkillUseCount",         MergeCountPropertyKey,
                                        Dot7SummonedCountPropertyKey, NormalTowerSummonedCountPropertyKey,
                                        PowerUpCountPropertyKey};
template <class Add>
void ForEachPlacedRate(Add add) {
  for (const auto& names : {handSlotToDamageIncreaseRateKeyName, handSlotToCooltimeDecreaseRateKeyName})
    for (const Name& name : names) add(name);
  for (const auto& names : {rowToDamageIncreaseRateKeyName, rowToCooltimeDecreaseRateKeyName})
    for (const Name& name : names) add(name);
  for (const auto& names : {columnToDamageIncreaseRateKeyName, columnToCooltimeDecreaseRateKeyName})
    for (const Name& name : names) add(name);
}

/// The numbers that every side starts with, besides its hit points and its own summon points.
struct StartValue {
  std::string_view name;
  int value;
};
constexpr StartValue kStartValues[] = {{Ready, 0},
                                       {SPMaster, 0},
                                       {SCost, Constants::initialSummonCost},
                                       {Combo, Constants::initialCombo},
                                       {ComboII, Constants::initialComboII}};

/// The properties by the way in which the handshake treats them. Made once: it asks often.
struct KeyGroups {
  std::vector<RoomKey> cells;   // empty at the start
  std::vector<RoomKey> given;   // there at the start, with any value
  std::vector<RoomKey> others;  // like those, gone after a clear
  std::vector<RoomKey> rest;    // cleared as well, but nobody waits for it

  KeyGroups() {
    for (const std::string_view what : {Field, Phase, VizaBuffs, SlotBuffs, Gimmicks})
      for (int row = 0; row < Constants::vizaFieldRow; ++row)
        for (int column = 0; column < Constants::vizaFieldColumn; ++column)
          Add(cells, CellKey(what, row, column));

    for (const auto& names : {handSlotToVizaTypeKeyName, handSlotToPowerUpKeyName,
                              handSlotToClassLevelKeyName, handSlotToLimitedKeyName})
      AddAll(given, names);
    AddAll(given, {KingTowerTypePropertyKey, KingTowerClassPropertyKey, NickName, Trophy, WinCount, LoseCount,
                   WinStreak, CriticalDamage});

    for (const StartValue& start : kStartValues) Add(others, start.name);
    AddAll(others, {HP, SPMine, BuyWave, BuyList, AddCriticalDamage, SkillTriggerPropertyKey, UserIds});
    AddAll(others, kRates);
    ForEachPlacedRate([this](std::string_view name) { Add(others, name); });
    for (const auto& names : {handSlotToKillCountKeyName, handSlotToDamageDealtKeyName})
      AddAll(others, names);

    AddAll(rest, kCounts);
    AddAll(rest, SpecificBossKillPropertyKey);
    AddAll(rest, {IsOnUsingBoostPropertyKey, IsPassQuorinPropertyKey, StringCache::IsSharedGameJoiner,
                  ClanIdKey, ClanNameKey, ClanEmblemIndexKey, ClanEmblemColorKey, ClanActivePointsKey,
                  CountryCodeKey, "Installations"});
    for (const auto& buff : kValues<AdBuffTypes>) Add(rest, GetAdBuffPropertyKey(buff.value));
  }

 private:
  static void Add(std::vector<RoomKey>& keys, std::string_view name) { keys.emplace_back(std::string(name)); }
  static void AddAll(std::vector<RoomKey>& keys, const auto& names) {
    for (const std::string_view name : names) Add(keys, name);
  }
  static void AddAll(std::vector<RoomKey>& keys, std::initializer_list<std::string_view> names) {
    for (const std::string_view name : names) Add(keys, name);
  }
};

const KeyGroups& Groups() {
  static const KeyGroups groups;
  return groups;
}

int StartHP() { return ForDebug::devLongLiveMode ? 1'000 : Constants::initialPlayerHP; }

bool IsRunning(const AdvertisementBuff& buff) { return buff.Ongoing(PlayerData_Season::PassAdvertisement()); }

bool CheckDungeonSoulBonus(const std::vector<AdvertisementBuff>& buffs) {
  const auto buff = std::ranges::find(buffs, AdBuffTypes::DungeonStartSoulBonus, &AdvertisementBuff::Type);
  return OnlineManager::currentGameMode == GameMode::Dungeon && buff != buffs.end() && IsRunning(*buff);
}

/// Every member of a record becomes a number under its name.
template <class Record>
void AddRecords(RoomTable& table, const std::string& prefix, const std::vector<Record>& records) {
  for (std::size_t i = 0; i < records.size(); ++i) {
    const auto add = [&](auto member) {
      table.entries.push_back(
          {prefix + std::to_string(i) + "_" + member.name, static_cast<int>(records[i].*member.pointer)});
    };
    [&]<template <class...> class List, class... D>(List<D...>) {
      (add(D()), ...);
    }(boost::describe::describe_members<Record,
                                        boost::describe::mod_public | boost::describe::mod_inherited>());
  }
}

}  // namespace

void PlayerProperties::SetCustomProperties(RoomTable& table, const std::vector<HandViza>& hand) {
  AddRecords(table, "hand", hand);
}
void PlayerProperties::SetCustomProperties(RoomTable& table, const std::vector<FieldKingTower>& kings) {
  AddRecords(table, "king", kings);
}

void PlayerProperties::ClearProperties(RoomMember& player) {
  RoomTable table{{std::string(BlendMode), 0}, {std::string(BlendPoint), 0}};
  const KeyGroups& groups = Groups();
  for (const auto* keys : {&groups.cells, &groups.given, &groups.others, &groups.rest})
    for (const RoomKey& key : *keys) table.entries.push_back({key.Name(), {}});
  player.SetProperties(std::move(table));
}

bool PlayerProperties::IsCleared(const RoomMember& player) {
  const auto isGone = [&](const RoomKey& key) { return !player.Properties().Find(key); };
  const KeyGroups& groups = Groups();
  return std::ranges::all_of(groups.cells, isGone) && std::ranges::all_of(groups.given, isGone) &&
         std::ranges::all_of(groups.others, isGone);
}

void PlayerProperties::InitProperties(RoomMember& player, const BattleProfile& profile) {
  RoomTable table;
  const auto set = [&](std::string_view name, RoomValue value) {
    table.entries.push_back({std::string(name), std::move(value)});
  };
  for (const StartValue& start : kStartValues) set(start.name, start.value);
  set(HP, StartHP());
  set(SPMine, CheckDungeonSoulBonus(profile.adBuff) ? Constants::InAppAd::BuffedInitialPlayerSP
                                                    : Constants::initialPlayerSP);
  set(BuyWave, Constants::initialBuyWave);
  set(BuyList, std::string());
  set(AddCriticalDamage, 0);
  for (const std::string_view rate : kRates) set(rate, 0.0f);
  ForEachPlacedRate([&](std::string_view rate) { set(rate, 0.0f); });
  for (const std::string_view count : kCounts) set(count, 0);
  for (const Name& name : SpecificBossKillPropertyKey) set(name, 0);
  for (const Name& name : handSlotToKillCountKeyName) set(name, 0);
  for (const Name& name : handSlotToDamageDealtKeyName) set(name, std::int64_t{0});

  SetCustomProperties(table, profile.handDices);
  SetCustomProperties(table, profile.kingTowers);
  set(SkillTriggerPropertyKey, RoomValues{player.UserId(), World::Current().GetClock().RoomMilliseconds()});

  const RoomMember* other = player.Next();
  set(UserIds, RoomTexts{player.UserId(), other ? other->UserId() : ""});
  set(NickName, profile.nickName);
  set(Trophy, profile.trophy);
  set(WinCount, profile.winCount);
  set(LoseCount, profile.loseCount);
  set(WinStreak, profile.winStreak);
  set(CriticalDamage, profile.critical);
  set(IsOnUsingBoostPropertyKey, int{profile.battleBoostTriggered});
  set(IsPassQuorinPropertyKey, int{profile.passQuorinPurchased});
  set(StringCache::IsSharedGameJoiner, int{profile.sharedGameJoiner});
  set(CountryCodeKey, profile.countryCode);
  if (profile.clanData) {
    set(ClanIdKey, profile.clanData->Key.Id);
    set(ClanNameKey, profile.clanData->Name);
    set(ClanEmblemIndexKey, profile.clanData->Info.emblemIndex);
    set(ClanEmblemColorKey, profile.clanData->Info.emblemColor);
    set(ClanActivePointsKey, profile.clanData->Info.activePoints);
  }
  for (const AdvertisementBuff& buff : profile.adBuff)
    if (IsRunning(buff)) set(GetAdBuffPropertyKey(buff.Type), 1);
  player.SetProperties(std::move(table));
}

bool PlayerProperties::IsInited(const RoomMember& player) {
  static const RoomKey kSPMine{std::string(SPMine)}, kHP{std::string(HP)};
  const RoomProperties& properties = player.Properties();
  const auto is = [&](const auto& key, int value) { return properties.Get<int>(key, ~value) == value; };
  const auto isThere = [&](const RoomKey& key) { return properties.Find(key) != nullptr; };
  const KeyGroups& groups = Groups();
  return std::ranges::all_of(kStartValues, [&](auto& start) { return is(start.name, start.value); }) &&
         (is(kSPMine, Constants::initialPlayerSP) ||
          is(kSPMine, Constants::InAppAd::BuffedInitialPlayerSP)) &&
         is(kHP, StartHP()) && std::ranges::none_of(groups.cells, isThere) &&
         std::ranges::all_of(groups.given, isThere) && properties.Get<RoomTexts>(kUserIds).size() == 2;
}

bool PlayerProperties::CheckUserIds(const RoomMember& player) {
  const auto ids = player.Properties().Get<RoomTexts>(kUserIds);
  const RoomMember* other = player.Next();
  return ids.size() == 2 && ids[0] == player.UserId() && ids[1] == (other ? other->UserId() : "");
}

static std::string LevelPrefix() {
  const Room* room = RoomClient::Instance().CurrentRoom();
  return room ? std::to_string(room->Hash()) + "," : "";
}

void PlayerProperties::SetInitLevel(RoomMember& player, int level) {
  const std::string prefix = LevelPrefix();
  if (!prefix.empty()) player.SetProperties({{kInitLevel.Name(), prefix + std::to_string(level)}});
}

/// A level from another room counts as none.
int PlayerProperties::GetInitLevel(const RoomMember& player) {
  const auto text = player.Properties().Get<std::string>(kInitLevel);
  const std::string prefix = LevelPrefix();
  if (prefix.empty() || !text.starts_with(prefix)) return 0;
  return ReadNumber<int>(std::string_view(text).substr(prefix.size())).value_or(0);
}

}  // namespace Viza
