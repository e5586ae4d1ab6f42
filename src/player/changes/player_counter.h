#pragma once
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"

namespace Viza {

/// Describes one of the player's counters. For a new counter, add a row to kPlayerCounters.
struct PlayerCounter {
  AddAmountType type;
  int (PlayerData::*getAmount)() const;  // returns the current amount
  // the counter's local changes; null if PlayerCache has no public member for them
  int PlayerCache::* localChange;
  PlayerDataManager::CounterEvent PlayerDataManager::* changedEvent;  // the event to raise
  // null if ManagedPlayerData doesn't contain the counter
  int ManagedPlayerData::* displayedAmount;

  static constexpr const PlayerCounter& Of(AddAmountType type);
};

inline constexpr PlayerCounter kPlayerCounters[] = {
    {AddAmountType::Coin, &PlayerData::Coins, &PlayerCache::coins, &PlayerDataManager::OnCoinsChanged,
     &ManagedPlayerData::coins},
    {AddAmountType::Diamond, &PlayerData::Diamonds, nullptr, &PlayerDataManager::OnDiamondsChanged,
     &ManagedPlayerData::diamonds},
    {AddAmountType::Ruby, &PlayerData::Ruby, &PlayerCache::ruby, &PlayerDataManager::OnRubyChanged, nullptr},
    {AddAmountType::CoopTicket, &PlayerData::CoopTickets, &PlayerCache::coopTickets,
     &PlayerDataManager::OnCoopTicketChanged, &ManagedPlayerData::coopTickets},
    {AddAmountType::PlatinumTicket, &PlayerData::PlatinumTickets, &PlayerCache::platinumTickets,
     &PlayerDataManager::OnPlatinumTicketChanged, &ManagedPlayerData::platinumTickets},
    {AddAmountType::MirrorTicket, &PlayerData::MirrorTickets, &PlayerCache::mirrorTickets,
     &PlayerDataManager::OnMirrorTicketChanged, nullptr},
    {AddAmountType::CoopAdmission, &PlayerData::CoopAdmissionTickets, &PlayerCache::coopAdmission,
     &PlayerDataManager::ChangedCoopAdmission, &ManagedPlayerData::coopAdmission},
    {AddAmountType::DungeonHeart, &PlayerData::DungeonHearts, &PlayerCache::dh,
     &PlayerDataManager::ChangedDungeonHeart, &ManagedPlayerData::dh},
    {AddAmountType::Crown, &PlayerData::SeasonCrowns, &PlayerCache::Crowns,
     &PlayerDataManager::OnCrownsChanged, &ManagedPlayerData::crowns},
    {AddAmountType::Clover, &PlayerData::Clover, nullptr, &PlayerDataManager::OnCloverChanged,
     &ManagedPlayerData::clover},
};

constexpr const PlayerCounter& PlayerCounter::Of(AddAmountType type) {
  return *std::ranges::find(kPlayerCounters, type, &PlayerCounter::type);
}

}  // namespace Viza
