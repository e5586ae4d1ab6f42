#include "player/session/player_properties.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/world.h"
#include "online/rooms/room_client.h"
#include "player/player_data.h"
#include "player/session/current_game.h"
#include "rules/battles/handshake.h"
#include "rules/battles/property_info.h"
#include "rules/constants/in_app_ad.h"
#include "rules/for_debug.h"

namespace Viza {
namespace {

using namespace StringCache;

bool IsRunning(const AdvertisementBuff& buff) { return buff.Ongoing(PlayerData_Season::PassAdvertisement()); }

bool CheckDungeonSoulBonus(const std::vector<AdvertisementBuff>& buffs) {
  const auto buff = std::ranges::find(buffs, AdBuffTypes::DungeonStartSoulBonus, &AdvertisementBuff::Type);
  return currentGameMode == GameMode::Dungeon && buff != buffs.end() && IsRunning(*buff);
}

/// Adds each field of the records as a number. The keys are like "hand0_ClassLevel".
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
  RoomTable table;
  for (const auto& [name, row] : GetMemberPropertyInfos())
    if (row.handshake != Handshake::Ignored)
      table.entries.push_back(
          {name, row.handshake == Handshake::ResetToStart ? row.startValue : RoomValue()});
  player.SetProperties(std::move(table));
}

bool PlayerProperties::IsCleared(const RoomMember& player) {
  return HandshakeRule::IsCleared(player.Properties().ToTable());
}

void PlayerProperties::InitProperties(RoomMember& player, const BattleProfile& profile) {
  RoomTable table;
  for (const auto& [name, row] : GetMemberPropertyInfos())
    if (row.handshake >= Handshake::RemoveOldValue && !row.startValue.IsNull())
      table.entries.push_back({name, row.startValue});
  table.Set(HP, ForDebug::StartHP());
  if (CheckDungeonSoulBonus(profile.adBuff)) table.Set(SPMine, Constants::InAppAd::BuffedInitialPlayerSP);

  const auto set = [&]<class T>(const PropertyKey<T>& key, std::type_identity_t<T> value) {
    table.entries.push_back({key, std::move(value)});
  };
  SetCustomProperties(table, profile.handDices);
  SetCustomProperties(table, profile.kingTowers);
  set(SkillTriggerPropertyKey, RoomValues{player.UserId(), World::Current().GetClock().RoomMilliseconds()});

  const RoomMember* other = player.NextMember();
  set(UserIds, RoomTexts{player.UserId(), other ? other->UserId() : ""});
  set(NickName, profile.nickName);
  set(Trophy, profile.trophy);
  set(WinCount, profile.winCount);
  set(LoseCount, profile.loseCount);
  set(WinStreak, profile.winStreak);
  set(CriticalDamage, profile.criticalDamage);
  set(IsOnUsingBoostPropertyKey, int{profile.battleBoostTriggered});
  set(IsPassQuorinPropertyKey, int{profile.passQuorinPurchased});
  set(IsSharedGameJoiner, int{profile.isSharedGameJoiner});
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
  return HandshakeRule::IsInited(player.Properties().ToTable(), ForDebug::StartHP());
}

bool PlayerProperties::CheckUserIds(const RoomMember& player) {
  const auto ids = player.Properties().Get<RoomTexts>(UserIds);
  const RoomMember* other = player.NextMember();
  return ids.size() == 2 && ids[0] == player.UserId() && ids[1] == (other ? other->UserId() : "");
}

void PlayerProperties::SetInitLevel(RoomMember& player, int level) {
  if (const Room* room = RoomClient::Instance().CurrentRoom())
    player.SetProperties({{InitLevel, HandshakeRule::MakeInitLevelText(room->NameHash(), level)}});
}

int PlayerProperties::GetInitLevel(const RoomMember& player) {
  const Room* room = RoomClient::Instance().CurrentRoom();
  return room ? HandshakeRule::ParseInitLevel(player.Properties().Get<std::string>(InitLevel),
                                              room->NameHash())
              : 0;
}

}  // namespace Viza
