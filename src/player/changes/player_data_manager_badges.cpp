#include <algorithm>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "player/badges/attendance_badge.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "records/dungeons/dungeon_chapter_helper.h"
#include "records/dungeons/dungeon_progress.h"
#include "rules/battles/coop_rule.h"
#include "rules/dungeons/dungeon.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/title_data.h"

namespace Viza {

static void Publish(NotificationType type, int index, bool isOn) {
  AppService::UINotification().Publish(type, index, isOn ? 1 : 0);
}

static bool IsUnsealed(SealedContentsTypes type) {
  return SealedContentsManager::instance().IsUnsealed(type).Unsealed;
}

void PlayerDataManager::CheckNotification() {
  UpdateAttendanceBadge();
  PublishTicketChestAvailableNoti();
  PublishDungeonHeartAvailableNoti();
  PublishDungeonStageRewardNoti();
  PublishDungeonChapterRewardNoti();
  PublishWeeklyDungeonRewardNoti();
  PublishAdCoinAvailableNoti();
  PublishAdBuffAvailableNoti();
  PublishAdStoreProductRemainedNoti();
  PublishClaimableSeasonReward();
}

/// Shows a badge if the player has enough co-op tickets for a card chest, or the same number of platinum
/// tickets.
void PlayerDataManager::PublishTicketChestAvailableNoti() {
  const PlayerData& data = PlayerData::instance();
  Publish(NotificationType::QuorinBoxOpenAvailable, 0,
          std::max(data.CoopTickets(), data.PlatinumTickets()) >=
              CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), 1));
}

void PlayerDataManager::PublishDungeonHeartAvailableNoti() {
  using enum NotificationType;
  const bool hasHearts = PlayerData::instance().DungeonHearts() > 0;
  const int stage = DungeonHelper::GetDungeonStageIndexToPlayNext(CurrentDungeonFacts());
  UINotificationManager& counts = AppService::UINotification();
  if (hasHearts && counts.RequestCacheEach(DungeonHeartAvailable, stage) > 0)
    return;  // otherwise the displayed badge would pop up again
  counts.Clear(DungeonHeartAvailable);
  if (hasHearts) Publish(DungeonHeartAvailable, stage, true);
}

void PlayerDataManager::PublishDungeonStageRewardNoti() {
  AppService::UINotification().PublishAll(NotificationType::DungeonStageReward,
                                          DungeonHelper::DungeonStageRewardsList(CurrentDungeonFacts()));
}

void PlayerDataManager::PublishDungeonChapterRewardNoti() {
  AppService::UINotification().PublishAll(
      NotificationType::DungeonChapterReward,
      DungeonChapterHelper::DungeonChapterRewardsList(CurrentDungeonFacts()));
}

void PlayerDataManager::PublishWeeklyDungeonRewardNoti() {
  using enum NotificationType;
  const DungeonFacts facts = CurrentDungeonFacts();
  const auto publish = [&](const auto& dungeons, NotificationType clear, NotificationType prize) {
    OrderedMap<int, bool> clears, prizes;
    for (const Dungeon_WeeklyDungeon& dungeon : dungeons) {
      const int stage = DungeonHelper::GetDungeonStageIndex(dungeon.id);
      clears[stage] = DungeonHelper::HasUnclaimedClearReward(dungeon, facts);
      prizes[stage] = DungeonHelper::HasUnclaimedFinalReward(dungeon, facts);
    }
    AppService::UINotification().PublishAll(clear, clears);
    AppService::UINotification().PublishAll(prize, prizes);
  };
  publish(facts.content.weeklyDungeons, DungeonWeeklyRepeatReward, DungeonWeeklyFinalReward);
  publish(facts.content.clanDungeons, DungeonClanRepeatReward, DungeonClanFinalReward);
}

void PlayerDataManager::PublishAdCoinAvailableNoti() {
  Publish(NotificationType::AdCoinAvailable, 0, PlayerData::instance().inAppAd.AvailableCoinAdvertisement());
}

void PlayerDataManager::PublishAdBuffAvailableNoti() {
  const bool isBuffAvailable = std::ranges::any_of(kValues<AdBuffTypes>, [](const auto& each) {
    return PlayerData::instance()
        .inAppAd.GetBuff(each.value)
        .Available(PlayerData_Season::PassAdvertisement());
  });
  Publish(NotificationType::AdBuffAvailable, 0, IsUnsealed(SealedContentsTypes::AdBuff) && isBuffAvailable);
}

void PlayerDataManager::PublishAdStoreProductRemainedNoti() {
  Publish(
      NotificationType::AdStoreProductRemained, 0,
      IsUnsealed(SealedContentsTypes::AdStore) && PlayerData::instance().inAppAd.ExistRemainedAdProduct());
}

void PlayerDataManager::PublishClaimableSeasonReward() {
  const PlayerData& data = PlayerData::instance();
  const SeasonTierInformation tier =
      GetTierInformation(TitleData::instance().season(), data.SeasonCrowns(), &data.season);
  Publish(NotificationType::ClaimableSeasonReward, 0,
          IsUnsealed(SealedContentsTypes::Season) && tier.CheckEarnable(data.season.PassQuori));
}

}  // namespace Viza
