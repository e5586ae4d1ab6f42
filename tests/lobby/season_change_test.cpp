#include "core/popups/alert_popup.h"
#include "core/scenes/bridge.h"
#include "engine/draw/label.h"
#include "fixtures/in_the_lobby.h"
#include "online/accounts/account_client.h"
#include "online/platform/push_service.h"
#include "player/backend/play_fab_communicator.h"
#include "popups/season/season_pass_quori_popup.h"
#include "records/inbox.h"
#include "records/player_keys.h"
#include "rules/global_common.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/season.h"

namespace Viza {
namespace {

/// A player on the leaderboard of the current season.
class SeasonChange : public InTheLobby {
 protected:
  SeasonChange() {
    PlayerData_Player record = player.player;
    record.battle_trophy = record.max_battle_trophy = 6'000;
    ChangeRecord(PlayerDataKey::player, record);
    PlayFabCommunicator::ExecuteCloudScript({"testStanding"}, {}, {}, {});
    Wait(0.3f);
    CloseAllPopups();
  }
  /// Closes all popups one after the other and returns their class names.
  std::vector<std::string> CloseAllPopups() {
    std::vector<std::string> closed;
    for (; !FrontPopupName().empty(); Wait(1)) {
      closed.emplace_back(FrontPopupName());
      Spotlight::sceneCommand()->CloseCurrentPopup();
    }
    return closed;
  }
  void SkipToNextSeason() {
    const Ticks left = TimeHelper::LeftTicks(TitleData::instance().season().EndDate());
    world.RunFrame(std::chrono::duration<float>(left).count() + 2);
    Wait(3);
  }
  std::vector<std::string> ReopenLobbyAndClosePopups() {
    world.GetStage().LoadScene("MainScene");
    Wait(4);
    return CloseAllPopups();
  }
  const int firstSeason = player.season.Number;
};

using PopupNames = std::vector<std::string>;

TEST_F(SeasonChange, HappensInTheOpenLobby) {
  SkipToNextSeason();
  EXPECT_EQ(CloseAllPopups(), (PopupNames{"SeasonEndPopup", "SeasonResetPopup", "TierPopup", "InboxPopup"}));
  EXPECT_TRUE(TitleData::instance().season().ongoing());
  EXPECT_EQ(player.season.Number, firstSeason + 1);
  EXPECT_EQ(player.BattleTrophy(), 5'500);
  const std::string chests = WriteJson(player.quoriChests);
  ChangeRecord(PlayerDataKey::season, player.season);
  EXPECT_EQ(chests, WriteJson(player.quoriChests)) << "the chests should be the same as after a restart";
  EXPECT_EQ(ReopenLobbyAndClosePopups(), PopupNames{})
      << "the end of the season should only be announced once";
  SkipToNextSeason();
  CloseAllPopups();
  EXPECT_EQ(player.season.Number, firstSeason + 2) << "the next season should end in the same way";
}

/// New mail and the end of the season both wait until the player closes a popup.
TEST_F(SeasonChange, OpensTheInboxOnceForAllMail) {
  AlertPopup::Open("", "");
  const Mail mail{.id = "a", .expiredAt = TimeHelper::NowTimestamp() + 100 * 86'400};
  ChangeRecordOnServer(PlayerDataKey::inbox, Inbox{.unread = {mail}, .read = {}, .deleted = {}});
  PushService::Instance().OnMessageArrived({{"Inbox", ""}});
  Wait(1);
  SkipToNextSeason();
  EXPECT_EQ(CloseAllPopups(),
            (PopupNames{"AlertPopup", "SeasonEndPopup", "SeasonResetPopup", "TierPopup", "InboxPopup"}));
}

/// The game reloads the account while the popup about the trophy reset is open. The popup about the new tier
/// must still come after it.
TEST_F(SeasonChange, ExplainsTheTrophyResetBeforeTheNewTier) {
  SkipToNextSeason();
  while (FrontPopupName() == "SeasonEndPopup") {
    Spotlight::sceneCommand()->CloseCurrentPopup();
    Wait(1);
  }
  ASSERT_EQ(FrontPopupName(), "SeasonResetPopup");
  AuthManager::instance().RefreshPlayerData();
  Wait(1);
  EXPECT_EQ(CloseAllPopups(), (PopupNames{"SeasonResetPopup", "TierPopup", "InboxPopup"}));
}

TEST_F(SeasonChange, ClosesTheOfferOfTheOldPass) {
  const Ticks left = TimeHelper::LeftTicks(TitleData::instance().season().EndDate());
  world.RunFrame(std::chrono::duration<float>(left).count() - 2);
  Spotlight::sceneCommand()->OpenPopup<SeasonPassQuoriPopup>();
  Wait(0.5f);
  ASSERT_EQ(FrontPopupName(), "SeasonPassQuoriPopup");
  Wait(6);
  EXPECT_NE(FrontPopupName(), "SeasonPassQuoriPopup") << "the popup belongs to the previous season";
}

TEST_F(SeasonChange, OffersTheFreePassOnlyToSinglePlayers) {
  const auto isShown = [&](std::string_view words) {
    const auto labels = AllActiveIn<Label>(Spotlight::sceneCommand()->GetCurrentPopup()->Object());
    return std::ranges::any_of(labels, [=](const Label* label) {
      return label->text.GetDisplayedText().find(words) != std::string::npos;
    });
  };
  for (const bool hasEmbeddedServer : {true, false}) {
    GlobalCommon::hasEmbeddedServer = hasEmbeddedServer;
    Spotlight::sceneCommand()->OpenPopup<SeasonPassQuoriPopup>();
    Wait(0.5f);
    EXPECT_EQ(isShown("\nmake play ARGS='--season-pass free'"), hasEmbeddedServer);
    EXPECT_EQ(isShown(Texts::passQuori_freeOnServer()), !hasEmbeddedServer);
    CloseAllPopups();
  }
}

/// The server ends the season and reduces the trophies, but its replies are lost for a while.
TEST_F(SeasonChange, IsAnnouncedAfterALongOutage) {
  AccountClient::Instance().SetTransport([&](ServiceRequest request, const auto& done) {
    services.QueueRequest(std::move(request), [done](const ServiceReply&) { done({}); });
  });
  SkipToNextSeason();
  EXPECT_EQ(FrontPopupName(), "SpinnerPopup")
      << "the lobby should wait, or the result would interrupt the player later";
  Wait(25);
  services.Connect(world);
  Wait(6);
  EXPECT_EQ(CloseAllPopups(), (PopupNames{"SeasonEndPopup", "SeasonResetPopup", "TierPopup", "InboxPopup"}));
  EXPECT_EQ(player.BattleTrophy(), 5'500);
}

/// The season ends while each reply of the server arrives 1.5 seconds late.
TEST_F(SeasonChange, IsAnnouncedOnceWhenRepliesAreSlow) {
  AccountClient::Instance().SetTransport([&](ServiceRequest request, std::function<void(ServiceReply)> done) {
    services.QueueRequest(std::move(request), [=](const ServiceReply& reply) {
      CallAfter(&AuthManager::instance(), 1.5f, [=] { done(reply); });
    });
  });
  const Ticks left = TimeHelper::LeftTicks(TitleData::instance().season().EndDate());
  world.RunFrame(std::chrono::duration<float>(left).count() - 3);
  PopupNames closedPopups;
  for (int second = 0; second < 60; ++second) {
    Wait(1);
    if (FrontPopupName() == "" || FrontPopupName() == "SpinnerPopup") continue;
    closedPopups.emplace_back(FrontPopupName());
    Spotlight::sceneCommand()->CloseCurrentPopup();
  }
  // The last prize only arrives after the inbox was closed, so it opens again.
  EXPECT_EQ(closedPopups,
            (PopupNames{"SeasonEndPopup", "SeasonResetPopup", "TierPopup", "InboxPopup", "InboxPopup"}));
}

TEST_F(SeasonChange, IsAnnouncedWhenTheLobbyOpensLater) {
  world.GetStage().LoadScene("HomeScene");
  RunFrames();
  SkipToNextSeason();
  Wait(8);
  const PopupNames closedPopups = CloseAllPopups();
  ASSERT_GE(closedPopups.size(), 2U);
  EXPECT_EQ(closedPopups[0], "SeasonEndPopup");
  EXPECT_EQ(closedPopups[1], "SeasonResetPopup");
}

/// The season has ended during a battle. The lobby starts with the content of the old season, and must notice
/// the change.
TEST_F(SeasonChange, IsNoticedAfterABattle) {
  const Ticks left = TimeHelper::LeftTicks(TitleData::instance().season().EndDate());
  world.RunFrame(std::chrono::duration<float>(left).count() + 2);
  lobbyBridge->Set(DontLoadTitleDataKey, false);
  world.GetStage().LoadScene("MainScene");
  RunFrames(5);  // the server hasn't replied yet
  for (int second = 0; second < 90; ++second) {
    Wait(1);
    CloseAllPopups();
  }
  EXPECT_EQ(player.season.Number, firstSeason + 1);
}

/// The season ends in the last frame of the lobby, so the server replies when the title screen is open.
TEST_F(SeasonChange, CompletesAfterThePlayerHasLeftTheLobby) {
  world.GetStage().LoadScene("HomeScene");
  SkipToNextSeason();
  Wait(8);
  EXPECT_EQ(CloseAllPopups().front(), "SeasonResetPopup");
  EXPECT_EQ(player.season.Number, firstSeason + 1);
}

}  // namespace
}  // namespace Viza
