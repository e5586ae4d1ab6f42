#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/platform/push_messaging_manager.h"
#include "fixtures/signed_in_player.h"
#include "player/changes/player_data_manager.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/towers/viza_type.h"

namespace Viza {

using PlayerDataOperations = SignedInPlayer;

TEST_F(PlayerDataOperations, MoveExpiredMailToDeletedMail) {
  const int now = 1'700'000'000;
  player.inbox.unread = {{.id = "over", .expiredAt = now}, {.id = "soon", .expiredAt = now + 60}};
  player.inbox.read = {{.id = "old", .expiredAt = now - 60}};
  player.UpdateInboxWithOnlyExpired();
  ASSERT_EQ(player.inbox.unread.size(), 1u);
  EXPECT_EQ(player.inbox.unread[0].id, "soon");
  EXPECT_TRUE(player.inbox.read.empty());
  EXPECT_EQ(player.inbox.deleted.size(), 2u);
  EXPECT_EQ(AppService::UINotification().RequestCacheEach(NotificationType::InboxUnread, 0), 1);
}

TEST_F(PlayerDataOperations, ReplaceOneEmoticonOfTheDefaultDeck) {
  using enum Emoticon::Types;
  EXPECT_FALSE(player.EquipEmoticon(sheep_1, girl_1));
  EXPECT_TRUE(savedBatches.empty());
  EXPECT_TRUE(player.EquipEmoticon(emo_2, girl_1));
  EXPECT_EQ(player.emoticonDeck, (std::vector{emo_1, girl_1, emo_3, emo_4, emo_5, emo_6, emo_7, emo_8}));
  EXPECT_FALSE(player.EquipEmoticon(emo_3, girl_1)) << "the emoticon is already in the deck";
  EXPECT_EQ(savedBatches.size(), 1u);
}

TEST_F(PlayerDataOperations, NotifyOnceAboutRewardedTowers) {
  player.decks = {{.Dices = {VizaType::Arrow, VizaType::Fire}}};
  int decks = 0, towers = 0;
  player.SelectDeckIndexChanged.Add(&player, [&](int) { ++decks; });
  PlayerDataManager::instance().OnTowersAcquired.Add(&player, [&](const TowerChangedArgument&) { ++towers; });
  const AddedResult added{.towers = {{VizaType::Arrow, 3}, {VizaType::Fire, 1}}};
  player.ApplyAddedResult(added);
  player.InvokeAsAddedResult({added, {}});
  player.InvokeAsAddedResult({{.towers = {{VizaType::Soul, 1}}}});
  EXPECT_EQ(decks, 1);
  EXPECT_EQ(towers, 1) << "the player doesn't own the last tower";
  EXPECT_EQ(player.GetTower(VizaType::Arrow).Count, 3);
}

TEST_F(PlayerDataOperations, UpdateTheLimitedEditionOfATower) {
  player.additionalTowerInfos = {{VizaType::Fire, 0}, {VizaType::Fire, 1}};
  player.ApplyTowerInfo({VizaType::Fire, 7});
  player.ApplyTowerInfo({VizaType::Web, 2});
  ASSERT_EQ(player.additionalTowerInfos.size(), 3u);
  EXPECT_EQ(player.additionalTowerInfos[0].LimitedId, 7);
  EXPECT_TRUE(player.IsLimited(VizaType::Web));
}

TEST_F(PlayerDataOperations, SendThePushTokenOfANewDevice) {
  functionReplies["updatePushToken"].Add("success", true);
  const auto sent = [&] {
    calledFunctions.clear();
    PlayerData::UpdatePushToken();
    RunFrames(5);
    return std::ranges::count(calledFunctions, "updatePushToken");
  };
  LoadAccount();
  EXPECT_EQ(sent(), 1) << "the game should request a token, because it hasn't received one";
  const std::string token = player.player.push_token;
  EXPECT_NE(token, "");

  PushMessagingManager::instance().Initialize();
  RunFrames(5);
  records["player"] = WriteJson(player.player);
  LoadAccount();
  EXPECT_EQ(sent(), 0);
  records["player"] = R"({"push_token": "of another device"})";
  LoadAccount();
  EXPECT_EQ(sent(), 1);
}

}  // namespace Viza
