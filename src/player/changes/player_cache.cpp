#include "player/changes/player_cache.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/device/prefs.h"
#include "core/platform/tracking_manager.h"
#include "player/changes/player_counter.h"
#include "player/player_progress.h"
#include "records/quests/quest_helper.h"
#include "rules/quests/quest_bundle.h"
#include "rules/quests/quest_kinds.h"
#include "rules/towers/viza_type.h"

namespace Viza {

static const PerWorld<PlayerCache> s_cache;
PlayerCache& PlayerCache::instance() { return s_cache; }

void PlayerCache::Reset() {
  coins = ruby = 0;
  SetDiamondChange(0);
  coopTickets = platinumTickets = mirrorTickets = coopAdmission = dh = RewardAmounts = 0;
  win = lose = winStreak = battleTrophy = maxBattleTrophy = maxCoopWave = 0;
  dices.clear();
  kingTowers.clear();
  Crowns = 0;
}

void PlayerCache::SetDiamondChange(int change) {
  if (const int earned = change - _diamonds; earned > 0)
    AppService::Tracking().Event("Total_Diamond_Earned", {{"count", earned}});
  _diamonds = change;
}

// ---- Counters

void PlayerCache::Change(AddAmountType counter, int addAmount) {
  if (counter == AddAmountType::Diamond) return UpdateDiamondsWithoutFx(addAmount);
  this->*PlayerCounter::Of(counter).localChange += addAmount;
  if (counter == AddAmountType::CoopTicket) RewardAmounts += addAmount;
}

void PlayerCache::CounterUpdater::operator()(int addAmount, Vec2 from, bool overPopups, bool justEffect,
                                             FlyingType flyingType) const {
  if (addAmount == 0) return;
  if (!justEffect) instance().Change(counter, addAmount);
  PlayerDataManager::instance().Show({.counter = counter,
                                      .addAmount = addAmount,
                                      .from = from,
                                      .overPopups = overPopups,
                                      .flyingType = flyingType});
}

void PlayerCache::UpdateCrowns(int addAmount, Vec2 from, bool overPopups, FlyingType flyingType) {
  PlayerDataManager::instance().PublishClaimableSeasonReward();
  CounterUpdater{AddAmountType::Crown}(addAmount, from, overPopups, true, flyingType);
}

// ---- Towers

void PlayerCache::UpdateSingleViza(VizaType towerType, int addCount, int addClassLevel) {
  const auto changed = std::ranges::find(dices, towerType, &InventoryViza::VizaType);
  const bool isFirstChange = changed == dices.end();
  InventoryViza& tower =
      isFirstChange ? dices.emplace_back(PlayerData::instance().GetTower(towerType)) : *changed;
  tower.Count += addCount;
  tower.ClassLevel += addClassLevel;
  const TowerChangedArgument argument{towerType, addCount, addClassLevel};
  PlayerDataManager& manager = PlayerDataManager::instance();
  (isFirstChange ? manager.OnTowerAcquired : manager.OnTowerUpdated).Raise(argument);
}

void PlayerCache::UpdateKingTower(KingTowerType kingType, int addCount, int addClassLevel) {
  auto changed = std::ranges::find(kingTowers, kingType, &InventoryKingTower::KingType);
  if (changed == kingTowers.end()) {
    InventoryKingTower unowned;
    unowned.KingType = kingType;
    unowned.ClassLevel = 1;
    changed = kingTowers.insert(changed, PlayerData::instance().GetKing(kingType).value_or(unowned));
  }
  changed->Count += addCount;
  changed->ClassLevel += addClassLevel;
}

// ---- The last battle, mails and quests

void PlayerCache::ClearPreviousBattleStageCache() {
  BestTowerDamageInPreviousBattleStage = 0;
  BestTowerTypeInPreviousBattleStage = VizaType::None;
  OpponentPlayerDeckInPreviousBattleStage.clear();
  PickupLegendTowerInPreviousBattleStage = VizaType::None;
}

void PlayerCache::UpdateInbox(const Inbox& inbox) {
  for (const std::vector<Mail>* mails : {&inbox.unread, &inbox.read})
    for (const Mail& mail : *mails) mailMap[mail.id] = mail;
}

int PlayerCache::GetClientQuestCacheValue(QuestType type) { return AccountPreference{NameOf(type)}; }

void PlayerCache::AddClientQuestCacheValue(QuestType type, int value) {
  const MainQuest* quest = QuestHelper::GetCurrentMainQuest();
  if (!quest || quest->type != type) return;
  AccountPreference{NameOf(type)} = GetClientQuestCacheValue(type) + value;
  Preferences::Save();
  OnClientCacheChanged.Raise(type);
}

}  // namespace Viza
