#include <algorithm>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/device/prefs.h"
#include "engine/log.h"
#include "engine/string_utils.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_helper.h"
#include "player/player_data_ready.h"
#include "records/player_keys.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/emoticon_types.h"

namespace Viza {

constexpr std::string_view kDefaultCountry = "us";

// ---- Settings and emoticons

void PlayerData::SetLanguage(VimoLanguage language) {
  if (language == Language()) return;
  settings.language = static_cast<int>(language);
  LanguageChanged.Raise(language);
}

std::string PlayerData::CountryCode() const {
  return ToLower(settings.flag_code.empty() ? kDefaultCountry : settings.flag_code);
}

void PlayerData::SetCountryCode(const std::string& code) {
  settings.flag_code = code;
  CountryCodeChanged.Raise(code);
}

std::vector<Emoticon::Types> PlayerData::EmoticonDeck() const {
  if (!emoticonDeck.empty()) return emoticonDeck;
  return {Emoticon::Builtin.begin(), Emoticon::Builtin.begin() + Constants::MaxEmoticonEquipSlot};
}

bool PlayerData::EquipEmoticon(Emoticon::Types previous, Emoticon::Types next) {
  std::vector<Emoticon::Types> deck = EmoticonDeck();
  const auto slot = std::ranges::find(deck, previous);
  if (slot == deck.end() || std::ranges::count(deck, next) > 0) return false;
  *slot = next;
  emoticonDeck = std::move(deck);
  Save(PlayerDataKey::emoticonDeck);
  return true;
}

void PlayerData::AddEmoticon(Emoticon::Types kind) {
  if (!std::ranges::count(emoticons, kind)) emoticons.push_back(kind);
}

// ---- Queries and inbox

bool PlayerData::NeedNewAllocateLeaderboard() const {
  return leaderboard.group.empty() || leaderboard.IsEnd();
}

bool PlayerData::IsMe(std::string_view playFabId) { return playFabId == signedInPlayFabId.Get(); }

void PlayerData::UpdateInboxWithOnlyExpired() {
  if (inbox.MoveExpiredToDeleted() > 0) InvokeInboxChanged();
}

void PlayerData::InvokeInboxChanged() {
  PlayerCache::instance().UpdateInbox(inbox);
  AppService::UINotification().Publish(NotificationType::InboxUnread, 0,
                                       static_cast<int>(inbox.unread.size()));
  InboxChanged.Raise(inbox);
}

// ---- Results of server functions, and events

void PlayerData::ApplyAddedResult(const AddedResult& added) {
  PlayerCache& cache = PlayerCache::instance();
  for (const AddedTower& tower : added.towers) cache.UpdateSingleViza(tower.towerType, tower.amount, 0);
  for (const AddedKingTower& tower : added.kingTowers)
    cache.UpdateKingTower(tower.kingTowerType, tower.amount, 0);
  for (const Emoticon::Types kind : added.emoticons) AddEmoticon(kind);
  for (const RewardAmountField& reward : kRewardAmountFields)
    cache.Change(reward.counter, added.*reward.amount);
}

void PlayerData::InvokeAsAddedResult(const std::vector<AddedResult>& added) {
  std::vector<VizaType> towers;
  for (const AddedResult& result : added)
    for (const AddedTower& tower : result.towers) towers.push_back(tower.towerType);
  if (towers.empty()) return;
  InvokeSelectDeckIndexChanged(towers);
  PlayerDataManager::instance().InvokeTowersAcquired(towers);
}

void PlayerData::InvokeSelectDeckIndexChanged() {
  Log("InvokeOnSelectedDeckChanged");
  SelectDeckIndexChanged.Raise(selectedDeck);
}

void PlayerData::InvokeSelectDeckIndexChanged(const std::vector<VizaType>& towers) {
  if (std::ranges::any_of(towers, [this](VizaType type) { return IsOnCurrentDeck(type); }))
    InvokeSelectDeckIndexChanged();
}

void PlayerData::ApplyTowerInfo(const AdditionalTowerInfo& info) {
  bool isKnown = false;
  for (AdditionalTowerInfo& known : additionalTowerInfos) {
    if (known.TowerType != info.TowerType) continue;
    known.LimitedId = info.LimitedId;
    isKnown = true;
  }
  if (!isKnown) additionalTowerInfos.push_back(info);
}

void PlayerData::CompleteMainQuest(int id) {
  questSaga.CompleteMainQuest(id);
  MainQuestCompleted.Raise(id);
}

void PlayerData::AddProgress(ProgressType type, std::int64_t amount) {
  gameProgress.AddProgress(type, amount);
  InvokeGameProgressChanged(type);
}

void PlayerData::InvokePlayerDataChanged() {
  InvokeGameProgressChanged();
  playerDataChanged->Raise();
}

void PlayerData::InvokeGameProgressChanged(ProgressType type) {
  if (type == ProgressType::BuyCoopChest) PlayerDataHelper::UpdateChests(*this);
  GameProgressChanged.Raise(type);
}

void PlayerData::InvokeGameProgressChanged() {
  InvokeGameProgressChanged(ProgressType::All);
  QuestFactorChanged.Raise(QuestType::All);
}

void PlayerData::ActivedAdBuff(AdBuffTypes) {
  Prefs::TryBattleBoost = 1;
  Preferences::Save();
  QuestFactorChanged.Raise(QuestType::TryBattleBoost);
}

void PlayerData::CheckSeasonResult(const PlayerSeasonResult* result) {
  season.CheckedResult = true;
  if (result) player.best_season_trophy = result->BestSeasonTrophy;
}

void PlayerData::ResetSeason() {
  season.Reset();
  PlayerCache::instance().ResetCrowns();
}

void PlayerData::ResetTrophy(const PlayerSeasonResetData& data) {
  player.battle_trophy = player.max_battle_trophy = data.ResetTrophy;
  PlayerCache::instance().battleTrophy = PlayerCache::instance().maxBattleTrophy = 0;
  earned.ResetTrophies(data.RemovedEarned);
  player.best_trophy = data.BestTrophy;
  PlayerDataHelper::UpdateChests(*this);
}

void PlayerData::RenewDungeonHeart(int hearts, int nextRefillAt) {
  ticket.dh = hearts;
  ticket.dhts = nextRefillAt;
  PlayerCache::instance().RenewDungeonHeart();
}

}  // namespace Viza
