#include "core/images/cloud_sprite_cache.h"
#include "engine/device/whole_file.h"
#include "engine/draw/image.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/chat/chat_message_scroll_list.h"
#include "lobby/clan/clan_emoticon_selector.h"
#include "lobby/clan/clan_list.h"
#include "lobby/clan/clan_main.h"
#include "lobby/clan/clan_room.h"
#include "lobby/clan/guild_panel.h"
#include "lobby/counters/top_bar.h"
#include "lobby/scene/main_scene.h"
#include "lobby/scene/page_swiper.h"
#include "online/rooms/room_client.h"
#include "player/backend/clan_component.h"
#include "player/backend/cloud_script_error.h"
#include "player/clans/chat_manager.h"
#include "player/player_progress.h"
#include "popups/clans/clan_information_popup.h"
#include "records/player_keys.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"

namespace Viza {
namespace {

class ClanPage : public InTheLobby {
 protected:
  ClanPage() {
    PlayerGameProgress progress;
    progress.Set(ProgressType::GamePlayed, 20);
    ChangeRecord(PlayerDataKey::gameProgress, progress);
    world.GetStage().LoadScene("MainScene");
    Wait(1);
    CreateClan();
    scene().GoToClan();
    Wait(1);
  }

  void CreateClan() {
    Grant(RewardType::Coin, Constants::CreateClanCost);
    const auto failed = [](const CloudScriptError& error) { ADD_FAILURE() << error.Message; };
    scene().StartRoutine(ClanComponent::Create({.name = "Night Watch"}, [] {}, failed));
    Wait(1);
  }

  static MainScene& scene() { return *MainScene::Instance(); }
  static ClanMain& GetClanMain() {
    return *scene().GetPanel<GuildPanel>()->Object().GetHereOrBelow<ClanMain>(true);
  }
  static bool IsSwipingLocked() { return scene().Object().GetHereOrBelow<PageSwiper>(true)->lockSwipe; }
  /// Expects that the player has left the room and can use the lobby again.
  void ExpectPlayerLeftRoom() {
    Wait(1);
    EXPECT_FALSE(ClanRoom::Current());
    EXPECT_FALSE(IsSwipingLocked());
    EXPECT_FALSE(RoomClient::Instance().IsInRoom());
    EXPECT_EQ(FrontPopupName(), "");
  }
};

TEST_F(ClanPage, CancelsAnInvitationAtAnyTime) {
  for (const float waited : {0.02f, 0.3f, 1.0f, 5.0f}) {
    SCOPED_TRACE(waited);
    GetClanMain().PlayInClan(GameMode::Battle);
    EXPECT_TRUE(IsSwipingLocked());
    Wait(waited);
    Tap(*GetClanMain().Object().Find("Waiting/Cancel"));
    ExpectPlayerLeftRoom();
  }
}

TEST_F(ClanPage, EachEscapeClosesOnlyTheTopmostItem) {
  GetClanMain().PlayInClan(GameMode::Battle);
  Wait(1);
  PointerEvent beside;
  scene().GetPanel<GuildPanel>()->OnTapped(beside);
  EXPECT_TRUE(ClanRoom::Current()) << "a tap on the page must not cancel the invitation";
  auto& emoticons = *GetClanMain().Object().GetHereOrBelow<ClanEmoticonSelector>(true);
  emoticons.SetActive(true);
  scene().OnEscapeButtonClicked();
  EXPECT_FALSE(emoticons.IsOpen());
  EXPECT_TRUE(ClanRoom::Current());
  scene().OnEscapeButtonClicked();
  ExpectPlayerLeftRoom();
  scene().OnEscapeButtonClicked();
  EXPECT_EQ(FrontPopupName(), "YesNoPopup");
}

TEST_F(ClanPage, KeepsWaitingInTheRoomAfterADisconnect) {
  GetClanMain().PlayInClan(GameMode::Coop);
  Wait(2);
  EXPECT_EQ(ClanRoom::Current()->State(), ClanRoom::States::Waiting);
  RoomClient::Instance().Disconnect();
  Wait(0.04f);
  EXPECT_EQ(ClanRoom::Current()->State(), ClanRoom::States::Opening);
  Wait(4);
  EXPECT_EQ(ClanRoom::Current()->State(), ClanRoom::States::Waiting);
  EXPECT_TRUE(RoomClient::Instance().IsInRoom());
}

TEST_F(ClanPage, ReportsAnUnreachableRoomServer) {
  RoomClient::Instance().SetConnectionFactory([] { return nullptr; });
  GetClanMain().PlayInClan(GameMode::Battle);
  Wait(20);
  EXPECT_EQ(FrontPopupName(), "AlertPopup");
  Spotlight::sceneCommand()->CloseCurrentPopup();
  ExpectPlayerLeftRoom();
}

TEST_F(ClanPage, CancelsAnInvitationOfAPlayerWithoutAName) {
  player.player.nickname = "";
  GetClanMain().PlayInClan(GameMode::Battle);
  Wait(5);
  EXPECT_TRUE(IsSwipingLocked()) << "the player can still enter a name";
  GetClanMain().OnCancelButtonClicked();
  ExpectPlayerLeftRoom();
}

TEST_F(ClanPage, LoadsOlderMessagesWhenScrolledUp) {
  ChatManager& chat = *ChatManager::instance();
  for (int i = 0; i < 35; ++i) {
    chat.SendMemberMessage(std::to_string(i));
    Wait(1);
  }
  ChatMessageScrollList& list = *GetClanMain().Object().GetHereOrBelow<ChatMessageScrollList>();
  const auto reloadAndScrollUp = [&] {
    chat.LeaveChannel((*ClanComponent::Data)->Key.Id);  // so that the chat is loaded again
    Wait(4);
    EXPECT_EQ(list.Data[0]->msg, "5");
    list.ScrollTo(0);
  };
  reloadAndScrollUp();
  AddWebHandler("http://silence", [](const WebRequest&, const WebReplyCallback&) {});
  const std::string services = std::exchange(*GlobalCommon::roomServerEndpoint, "http://silence");
  Wait(1);
  EXPECT_EQ(list.Data.Count(), 30) << "the server doesn't reply, so the older page can't appear";
  *GlobalCommon::roomServerEndpoint = services;
  reloadAndScrollUp();
  Wait(1);
  ASSERT_EQ(list.Data.Count(), 36);
  EXPECT_EQ(list.Data[1]->msg, "0") << "the oldest text should follow the news that the clan was founded";
}

TEST_F(ClanPage, KeepsLongWordsInTheirBubble) {
  ChatManager::instance()->SendMemberMessage("So " + std::string(200, 'W') + " \u00DF\u00DF");
  Wait(1);
  std::vector<Label*> labels;
  GetClanMain().Object().GetHereOrBelow<ChatMessageScrollList>()->Object().CollectHereAndBelow(labels);
  for (const Label* label : labels) EXPECT_FALSE(label->Overflows()) << label->text.GetDisplayedText();
}

TEST_F(ClanPage, AlignsRightToLeftTextsOfPlayersToTheRight) {
  const std::string text = "שלום, Tom!";
  ChatManager::instance()->SendMemberMessage(text);
  Wait(1);
  (*ClanComponent::Data)->Info.notice = text;
  scene().OpenPopup<ClanInformationPopup>([](auto& popup) { popup.Bind(ClanComponent::Data); });
  std::vector<Label*> labels;
  world.GetStage().Root().CollectHereAndBelow(labels);
  std::erase_if(labels, [&](const Label* label) { return label->text.GetDisplayedText() != text; });
  EXPECT_EQ(labels.size(), 2u) << "the message and the clan's notice";
  for (const Label* label : labels) EXPECT_EQ(label->VisibleAlignment().x, 1);
}

TEST_F(ClanPage, ShowsTheSeasonBannerForAPassPurchase) {
  const std::string png = *ReadWholeFile(ASSETS_BUILT "/pictures/remote/season_banner.png");
  AddWebHandler("http://pictures",
                [&](const WebRequest&, const WebReplyCallback& reply) { reply(200, png); });
  GlobalCommon::s3Endpoint = "http://pictures";
  ChatManager::instance()->SendPurchasedPassQuorinMessage();
  Wait(1);
  const Sprite picture =
      CloudSpriteCache::instance()->GetCloudSprite(TitleData::instance().season().banner.lobby)->Picture();
  ASSERT_TRUE(picture);
  EXPECT_TRUE(std::ranges::any_of(AllActiveIn<Image>(GetClanMain().Object()), [&](const Image* image) {
    return image->IsActiveAndEnabled() && image->sprite == picture;
  }));
}

TEST_F(ClanPage, LeadsBackToTheListWhenTheClanEnds) {
  GetClanMain().PlayInClan(GameMode::Battle);
  Wait(2);
  scene().StartRoutine(ClanComponent::Delete([] {}, [](const CloudScriptError&) { FAIL(); }));
  ExpectPlayerLeftRoom();
  EXPECT_FALSE(GetClanMain().Object().IsActiveInScene());
  const auto* badge = FindInCanvas("TopBar").GetHereOrBelow<ClanBadge>();
  ASSERT_TRUE(badge);
  EXPECT_EQ(badge->Object().GetHereOrBelow<Image>()->sprite.Name(), "clan/none");
  const auto* list = scene().GetPanel<GuildPanel>()->Object().GetHereOrBelow<ClanList>();
  ASSERT_TRUE(list);
  Tap(AllActiveIn<Button>(list->Object())
          .back()
          ->Object());  // no clan is left, so the last button creates a clan
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "CreateClanPopup");
}

}  // namespace
}  // namespace Viza
