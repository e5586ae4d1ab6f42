#include "services/rooms/account_properties.h"

#include <algorithm>

#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/player_season.h"
#include "rules/battles/property_info.h"
#include "rules/battles/string_cache.h"
#include "rules/constants/lobby.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/tower_records.h"
#include "services/accounts/account.h"
#include "services/accounts/mode_record.h"
#include "services/accounts/owned_towers.h"
#include "services/clans/clans.h"
#include "services/functions/season/season_change.h"

namespace Viza {

namespace {

constexpr std::size_t kMaxCountryCodeLength = 8;

/// Returns `chosen` if the player owns it and `isTaken` is false, or if `owned` is empty. Otherwise returns
/// an owned kind, if possible one that isn't in `taken`.
template <class Owned, class Member, class Kind>
Kind ChooseOwnedKind(const std::vector<Owned>& owned, Member kind, Kind chosen,
                     const std::vector<Kind>& taken, bool isTaken = false) {
  const auto isOwned = [&](Kind wanted) { return std::ranges::count(owned, wanted, kind) > 0; };
  if ((isOwned(chosen) && !isTaken) || owned.empty()) return chosen;
  const auto free = std::ranges::find_if(
      owned, [&](const Owned& tower) { return std::ranges::count(taken, tower.*kind) == 0; });
  return (free == owned.end() ? owned.front() : *free).*kind;
}

/// Returns the player's chosen deck, with the levels from the account. Towers that the player doesn't own or
/// has chosen twice are replaced (see ChooseOwnedKind).
MirrorModeDeckInfo MakeOwnedDeck(const Account& account, const RoomTable& member, const RoomTable& change) {
  using namespace StringCache;
  const auto chosen = [&](const PropertyKey<int>& key) { return change.Get<int>(key, member.Get<int>(key)); };
  const auto towers = account.Read<std::vector<InventoryViza>>(PlayerDataKey::dices);
  const auto infos = account.Read<std::vector<AdditionalTowerInfo>>(PlayerDataKey::tower_infos);
  const auto kings = account.Read<std::vector<InventoryKingTower>>(PlayerDataKey::kingTowers);
  MirrorModeDeckInfo deck;
  std::vector<VizaType> hand;
  for (const auto& key : handSlotToVizaTypeKeyName) hand.push_back(static_cast<VizaType>(chosen(key)));
  for (std::size_t slot = 0; slot < hand.size(); ++slot) {
    VizaType& type = hand[slot];
    const bool isDuplicate = std::find(hand.begin(), hand.begin() + slot, type) != hand.begin() + slot;
    type = ChooseOwnedKind(towers, &InventoryViza::VizaType, type, hand, isDuplicate);
    HandViza& tower = deck.handDices.emplace_back();
    tower.VizaType = type;
    tower.ClassLevel = ClassLevelOf(towers, &InventoryViza::VizaType, tower.VizaType);
    const auto info = std::ranges::find(infos, tower.VizaType, &AdditionalTowerInfo::TowerType);
    if (info != infos.end()) tower.LimitedId = info->LimitedId;
  }
  deck.kingTower.KingType = ChooseOwnedKind(kings, &InventoryKingTower::KingType,
                                            static_cast<KingTowerType>(chosen(KingTowerTypePropertyKey)), {});
  deck.kingTower.ClassLevel = ClassLevelOf(kings, &InventoryKingTower::KingType, deck.kingTower.KingType);
  deck.criticalDamage = RarityRule::CalcCriticalDamage(towers);
  return deck;
}

}  // namespace

/// Replaces the levels and the critical damage with the fixed values of mirror games.
static void SetFixedLevels(MirrorModeDeckInfo& deck) {
  for (HandViza& tower : deck.handDices) tower.ClassLevel = Constants::randomMirrorModeTowerClassLevel;
  deck.kingTower.ClassLevel = Constants::randomMirrorModeKingTowerClassLevel;
  deck.criticalDamage = Constants::randomMirrorModeDeckCriticalDamage;
}

bool HasAccountValues(const RoomTable& change) {
  return std::ranges::any_of(change.entries, [](const RoomEntry& entry) {
    const PropertyInfo* info = FindPropertyInfo(GetMemberPropertyInfos(), entry.key);
    return info && info->writer == Writer::ByMemberBeforeBattleCorrected;
  });
}

void CorrectMemberProperties(const Account& account, GameMode mode, const RoomTable& room,
                             const RoomTable& member, RoomTable& change) {
  using namespace StringCache;
  // Also corrects values published earlier: a new tower must not keep the level of the previous one.
  const auto correct = [&]<class T>(const PropertyKey<T>& key, std::type_identity_t<T> accountValue) {
    const RoomValue *published = change.Find(key), *before = member.Find(key);
    if (published ? !published->IsNull() : before && *before != RoomValue(accountValue))
      change.Set(key, std::move(accountValue));
  };
  const auto player = account.Read<PlayerData_Player>(PlayerDataKey::player);
  correct(NickName, player.nickname);
  correct(Trophy, player.battle_trophy);
  const ModeRecord record = GetModeRecord(mode, player);
  correct(WinCount, record.win);
  correct(LoseCount, record.lose);
  correct(WinStreak, record.streak);
  correct(IsPassQuorinPropertyKey, HasPass(account.Read<PlayerData_Season>(PlayerDataKey::season)) ? 1 : 0);

  const auto clan = Clans(account.GetDatabase()).FindClanOf(account.PlayerId()).value_or(Clan());
  correct(ClanIdKey, clan.id);
  correct(ClanNameKey, clan.name);
  correct(ClanEmblemIndexKey, clan.info.emblemIndex);
  correct(ClanEmblemColorKey, clan.info.emblemColor);
  correct(ClanActivePointsKey, clan.info.activePoints);
  if (change.Get<std::string>(CountryCodeKey).size() > kMaxCountryCodeLength) correct(CountryCodeKey, {});

  // Only mirror games use a deck from the room's properties, so that in other modes the room's creator can't
  // replace the opponent's deck.
  const auto mirror = mode == GameMode::Mirror
                          ? ReadJson<MirrorModeDeckInfo>(room.Get<std::string>(MirrorDeckKey))
                          : std::nullopt;
  MirrorModeDeckInfo deck = mirror ? *mirror : MakeOwnedDeck(account, member, change);
  if (mode == GameMode::Mirror) SetFixedLevels(deck);
  for (std::size_t slot = 0; slot < std::min(deck.handDices.size(), kHandSize); ++slot) {
    const HandViza& tower = deck.handDices[slot];
    correct(handSlotToVizaTypeKeyName[slot], static_cast<int>(tower.VizaType));
    correct(handSlotToClassLevelKeyName[slot], tower.ClassLevel);
    correct(handSlotToLimitedKeyName[slot], tower.LimitedId);
  }
  correct(KingTowerTypePropertyKey, static_cast<int>(deck.kingTower.KingType));
  correct(KingTowerClassPropertyKey, deck.kingTower.ClassLevel);
  correct(CriticalDamage, deck.criticalDamage);
}

}  // namespace Viza
