#include "core/popups/alert_popup.h"
#include "core/popups/toast_message.h"
#include "engine/ui/button.h"
#include "engine/ui/text_field.h"
#include "fixtures/two_lobbies.h"
#include "lobby/chat/chat_message_scroll_list.h"
#include "lobby/clan/clan_main.h"
#include "lobby/clan/clan_room.h"
#include "lobby/clan/guild_panel.h"
#include "online/rooms/room_client.h"
#include "player/clans/chat_manager.h"
#include "player/session/online_manager.h"
#include "player/session/play_fab_auth_service.h"
#include "popups/modes/dungeon_matching_popup.h"
#include "records/player_keys.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/session.h"

namespace Viza {
namespace {

/// Two members of the same clan, on the clan's page.
class TwoMembers : public TwoLobbies {
 protected:
  void SetUp() override {
    TwoLobbies::SetUp();
    CreateSharedClan();
    for (World* world : worlds) In(*world, [] { MainScene::Instance()->GoToClan(); });
    Wait(8);
  }

  template <class T>
  static T& FindInClanPanel() {
    return *MainScene::Instance()->GetPanel<GuildPanel>()->Object().GetHereOrBelow<T>(true);
  }
  static std::vector<ClanMessagePtr> ChatMessages() {
    return FindInClanPanel<ChatMessageScrollList>().Data.All();
  }
  static const ShareGameMessage* FindInvitation() {
    const auto chat = ChatMessages();
    return chat.empty() ? nullptr : dynamic_cast<const ShareGameMessage*>(chat.back().get());
  }
  /// Clicks a button in the chat. `caption` is its text.
  static void PressChatButton(std::string_view caption) {
    std::vector<Button*> buttons;
    FindInClanPanel<ChatMessageScrollList>().Object().CollectHereAndBelow(buttons);
    for (Button* button : buttons)
      if (button->Object().GetHereOrBelow<Label>()->text.GetDisplayedText() == caption)
        return button->Click();
    ADD_FAILURE() << "no button " << caption;
  }
};

TEST_F(TwoMembers, ChatAndPlayTogether) {
  In(a, [] {
    TextField& field = *FindInClanPanel<ClanMain>().Object().GetHereOrBelow<TextField>();
    field.BeginEdit();
    NextInput().TypeText("Hello <color=red>");
    NextInput().PressKey(TypingEvent::Enter);
  });
  Wait(0.5f);
  const std::string lastMessage =
      In(b, [] { return ChatMessages().empty() ? "" : ChatMessages().back()->msg; });
  EXPECT_EQ(lastMessage, "Hello <color=red>");

  In(a, [] { FindInClanPanel<ClanMain>().PlayInClan(GameMode::Coop); });
  Wait(2);
  ASSERT_TRUE(In(b, [] { return FindInvitation(); }));
  In(b, [] {
    const auto& invitation = static_cast<const ShareGameMessage&>(*ChatMessages().back());
    ChatManager::instance()->SendShareGameCancel(GameMode::Coop, invitation.roomId, invitation.GetId());
  });
  Wait(1);
  EXPECT_TRUE(In(b, [] { return FindInvitation(); })) << "B must not be able to cancel A's invitation";
  In(a, [] { FindInClanPanel<ClanMain>().OnCancelButtonClicked(); });
  Wait(1);
  EXPECT_FALSE(In(b, [] { return FindInvitation(); })) << "the invitation should disappear when A cancels it";

  In(a, [] { FindInClanPanel<ClanMain>().PlayInClan(GameMode::Coop); });
  Wait(2);
  In(b, [] { PressChatButton("Join"); });
  Wait(8);
  EXPECT_EQ(a.GetStage().SceneName(), "CoopScene");
  EXPECT_EQ(b.GetStage().SceneName(), "CoopScene");
}

/// The chat's list is filled again when it is hidden and shown, or after a lost connection. The invitation
/// must still be there afterwards.
TEST_F(TwoMembers, KeepAnInvitationWhenTheChatIsReloaded) {
  In(a, [] { ChatManager::instance()->SendShareGame(GameMode::Battle, "AB12"); });
  Wait(1);
  for (const bool isShown : {false, true})
    In(a, [&] { FindInClanPanel<ChatMessageScrollList>().Object().SetActive(isShown); });
  Wait(1);
  for (World* world : worlds) EXPECT_TRUE(In(*world, [] { return FindInvitation(); }));

  In(b, [] { PressChatButton("Join"); });
  Wait(3);
  for (World* world : worlds)
    EXPECT_FALSE(In(*world, [] { return FindInvitation(); }))
        << "the invitation should disappear, because the room is full";
}

/// B has entered too many wrong passwords, so the server doesn't check the one in the invitation. Other
/// members can still accept the invitation.
TEST_F(TwoMembers, KeepAnInvitationThatWasNotChecked) {
  In(a, [] { ChatManager::instance()->SendShareGame(GameMode::Battle, "ab12"); });
  Wait(1);
  UsageLimits& usageLimits = services.GetServices().GetUsageLimits();
  const std::string user = In(b, [] { return *PlayFabAuthService::PlayFabId; });
  for (RateLimiter* limiter : {&usageLimits.firstWrongCodes, &usageLimits.furtherWrongCodes})
    limiter->Use({"", user}, 1'700'000'000, 1'000);
  In(b, [] { PressChatButton("Join"); });
  Wait(3);
  In(b, [] {
    EXPECT_TRUE(FindInvitation());
    const auto* alert = dynamic_cast<AlertPopup*>(MainScene::Instance()->GetCurrentPopup());
    ASSERT_TRUE(alert);
    std::vector<Label*> labels;
    alert->Object().CollectHereAndBelow(labels);
    EXPECT_TRUE(std::ranges::any_of(labels, [](const Label* label) {
      return label->text.GetDisplayedText() == Texts::tooManyWrongPasswordsText();
    }));
  });
}

TEST_F(TwoMembers, CanReadMessagesBeforeManyOldInvitations) {
  In(a, [] { ChatManager::instance()->SendMemberMessage("Hello!"); });
  for (int i = 0; i < 16; ++i) {
    Wait(3);
    In(a, [] {
      ChatManager& chat = *ChatManager::instance();
      const auto invitation = chat.SendShareGame(GameMode::Battle, "AB12");
      chat.SendShareGameCancel(GameMode::Battle, "AB12", invitation->GetId());
    });
  }
  In(b, [] { ChatManager::instance()->Disconnect(); });
  Wait(8);
  In(b, [] {
    ASSERT_FALSE(ChatMessages().empty());
    EXPECT_EQ(ChatMessages().back()->msg, "Hello!");
  });
}

TEST_F(TwoMembers, UpdateTheirLastLoginWhenTheyReturn) {
  In(a, [] {
    for (auto& [id, member] : (*ClanComponent::Data)->Members) member.LastLogin = "2020-01-01T00:00:00+00:00";
  });
  In(b, [] { ChatManager::instance()->Disconnect(); });
  Wait(8);
  In(a, [] {
    const ClanMember& member = (*ClanComponent::Data)->Members.begin()[1].second;
    EXPECT_EQ(member.GetLastLoginDays(), 0);
  });
}

TEST_F(TwoMembers, StopWaitingWhenTheClanDungeonEnds) {
  In(a, [] {
    PlayerData_Player record = PlayerData::instance().player;
    record.battle_trophy = record.max_battle_trophy = 5'000;
    ChangeRecord(PlayerDataKey::player, record);
  });
  Wait(1);
  In(a, [] { FindInClanPanel<ClanMain>().PlayInClan(GameMode::Dungeon); });
  Wait(2);
  ASSERT_TRUE(In(b, [] { return FindInvitation(); }));
  const std::int64_t end = In(a, [] {
    return TimeHelper::ToTimestamp(
        TimeHelper::ToDateTimeIso8601Format(TitleData::instance().dungeon().GetOngoingClan()->endDate));
  });
  for (World* world : worlds) world->GetClock().SetUnixSeconds(end + 1);
  Wait(3);
  EXPECT_FALSE(In(a, [] { return ClanRoom::Current(); }));
  EXPECT_FALSE(In(b, [] { return FindInvitation(); }));
}

TEST_F(TwoMembers, StartABattleDespiteADisconnectWhileTheRoomOpens) {
  const auto isReady = [&] { return In(a, [] { return OnlineManager::instance->isFullyReady(); }); };
  In(a, [] {
    RoomClient::Instance().simulatedLag = {.delayMilliseconds = 100};
    FindInClanPanel<ClanMain>().PlayInClan(GameMode::Battle);
  });
  while (isReady()) RunFrame();  // first, A's client closes its old connection
  while (!isReady()) RunFrame();
  RunFrame();
  In(a, [] {
    ASSERT_EQ(ClanRoom::Current()->State(), ClanRoom::States::Opening);
    RoomClient::Instance().Disconnect();
  });
  Wait(5);
  ASSERT_TRUE(In(b, [] { return FindInvitation(); }));
  In(b, [] { PressChatButton("Join"); });
  Wait(8);
  for (World* world : worlds) EXPECT_EQ(world->GetStage().SceneName(), "BattleScene");
}

/// The other player cancels while the host is already loading the battle. The host must return to the lobby
/// and open the same room again.
TEST_F(TwoMembers, KeepTheirRoomAfterALateCancellation) {
  const auto room = [&] { return In(b, [] { return FindInvitation() ? FindInvitation()->roomId : ""; }); };
  In(a, [] { FindInClanPanel<ClanMain>().PlayInClan(GameMode::Battle); });
  Wait(2);
  const std::string first = room();
  In(b, [] { PressChatButton("Join"); });
  while (!In(a, [] { return RoomClient::Instance().IsLoadingScene(); })) RunFrame();
  In(b, [] {
    OnlineManager::instance->CancelMatch();
    MainScene::Instance()->GetCurrentPopup()->Close();
  });
  Wait(15);
  ASSERT_EQ(a.GetStage().SceneName(), "MainScene");
  EXPECT_TRUE(In(a, [] { return ClanRoom::Current(); }));
  ASSERT_TRUE(In(b, [] { return FindInvitation(); }));
  EXPECT_EQ(room(), first)
      << "the room must stay the same, or a player who lost the connection couldn't return to it";
  In(b, [] { PressChatButton("Join"); });
  Wait(8);
  for (World* world : worlds) EXPECT_EQ(world->GetStage().SceneName(), "BattleScene");
}

TEST_F(TwoMembers, StartABattleAfterTheHostWasInTheBackground) {
  In(a, [] { FindInClanPanel<ClanMain>().PlayInClan(GameMode::Battle); });
  Wait(3);
  In(a, [&] {
    a.GetStage().NotifyFocusChanged(false);
    RoomClient::Instance().Disconnect();
    a.RunFrame(35 * 60);
    a.GetStage().NotifyFocusChanged(true);
  });
  Wait(10);
  ASSERT_TRUE(In(b, [] { return FindInvitation(); }));
  In(b, [] { PressChatButton("Join"); });
  Wait(8);
  for (World* world : worlds) EXPECT_EQ(world->GetStage().SceneName(), "BattleScene");
}

TEST_F(TwoMembers, SeeAnErrorWhenTheRoomIsLostInTheBackground) {
  In(a, [] { FindInClanPanel<ClanMain>().PlayInClan(GameMode::Battle); });
  Wait(3);
  In(a, [&] {
    a.GetStage().NotifyFocusChanged(false);
    RoomClient::Instance().SetConnectionFactory([] { return nullptr; });
    RoomClient::Instance().Disconnect();
    a.RunFrame(35 * 60);
    a.GetStage().NotifyFocusChanged(true);
  });
  const auto isAlertOpen = [&] {
    return In(a, [] {
      const MainScene* lobby = MainScene::Instance();
      return lobby && dynamic_cast<AlertPopup*>(lobby->GetCurrentPopup());
    });
  };
  for (int second = 0; second < 60 && !isAlertOpen(); ++second) Wait(1);
  Wait(5);
  EXPECT_TRUE(isAlertOpen());
}

TEST_F(TwoMembers, NeedTicketsToPlay) {
  In(a, [] { FindInClanPanel<ClanMain>().PlayInClan(GameMode::Coop); });
  Wait(2);
  In(b, [] {
    PlayerData::instance().ticket.CoopAdmission = 0;
    PressChatButton("Join");
    EXPECT_TRUE(dynamic_cast<AlertPopup*>(MainScene::Instance()->GetCurrentPopup()));
    MainScene::Instance()->GetCurrentPopup()->Close();
    FindInClanPanel<ClanMain>().PlayInClan(GameMode::Coop);
    EXPECT_TRUE(dynamic_cast<AlertPopup*>(MainScene::Instance()->GetCurrentPopup()));
    EXPECT_FALSE(ClanRoom::Current());
  });
}

TEST_F(TwoMembers, NeedTrophiesAndHeartsForTheClanDungeon) {
  const auto setTrophies = [](int trophies) {
    PlayerData_Player record = PlayerData::instance().player;
    record.battle_trophy = record.max_battle_trophy = trophies;
    ChangeRecord(PlayerDataKey::player, record);
  };
  In(a, [&] { setTrophies(5'000); });
  Wait(1);
  In(b, [] { FindInClanPanel<ClanMain>().PlayInClan(GameMode::Dungeon); });
  Wait(2);
  In(b, [] {
    EXPECT_FALSE(ClanRoom::Current());
    ASSERT_TRUE(dynamic_cast<DungeonMatchingPopup*>(MainScene::Instance()->GetCurrentPopup()));
    MainScene::Instance()->GetCurrentPopup()->Close();
  });
  In(a, [] { FindInClanPanel<ClanMain>().PlayInClan(GameMode::Dungeon); });
  Wait(2);
  ASSERT_TRUE(In(b, [] { return FindInvitation(); }));
  In(b, [] { PressChatButton("Join"); });
  Wait(0.5f);
  In(b, [&] {
    ASSERT_TRUE(dynamic_cast<DungeonMatchingPopup*>(MainScene::Instance()->GetCurrentPopup()))
        << "B hasn't unlocked this dungeon, so the game must not start";
    MainScene::Instance()->GetCurrentPopup()->Close();
    setTrophies(5'000);
  });
  Wait(1);
  In(b, [] {
    const int hearts = std::exchange(PlayerData::instance().ticket.dh, 0);
    PressChatButton("Join");
    EXPECT_TRUE(dynamic_cast<AlertPopup*>(MainScene::Instance()->GetCurrentPopup()));
    MainScene::Instance()->GetCurrentPopup()->Close();
    PlayerData::instance().ticket.dh = hearts;
  });
  Wait(0.5f);
  In(b, [] { PressChatButton("Join"); });
  Wait(8);
  for (World* world : worlds) EXPECT_EQ(world->GetStage().SceneName(), "DungeonScene");
}

/// Player A waits for a friend and has also invited the clan.
class FriendMatchWindow : public TwoMembers {
 protected:
  void SetUp() override {
    TwoMembers::SetUp();
    Open(a);
    CallPopupOperation("OnConfirm");
    Wait(3);
    CallPopupOperation("OnSharedButtonClicked");
    Wait(1);
    ASSERT_TRUE(In(b, [] { return FindInvitation(); }));
  }
  void Open(World& world) {
    In(world, [] { MainScene::Instance()->OpenFriendMatchUI(GameMode::Battle, {}, 0); });
    Wait(0.5f);
  }
  void CallPopupOperation(const char* operation) {
    In(a, [&] { CallOperation(*MainScene::Instance()->GetCurrentPopup(), operation); });
  }
};

TEST_F(FriendMatchWindow, CancelsTheInvitationWhenClosed) {
  In(a, [] { MainScene::Instance()->GetCurrentPopup()->Close(); });
  Wait(1);
  EXPECT_FALSE(In(b, [] { return FindInvitation(); }));
}

TEST_F(FriendMatchWindow, CancelsTheInvitationWhenTheFriendJoins) {
  const std::string code = In(b, [] { return FindInvitation()->roomId; });
  Open(b);
  In(b, [&] {
    Popup& window = *MainScene::Instance()->GetCurrentPopup();
    window.Object().GetHereOrBelow<TextField>()->SetText(code);
    CallOperation(window, "OnConfirm");
  });
  Wait(8);
  ASSERT_EQ(a.GetStage().SceneName(), "BattleScene");
  const auto isInvitation = [](const ClanMessagePtr& message) {
    return dynamic_cast<const ShareGameMessage*>(message.get()) != nullptr;
  };
  In(b, [&] {
    const std::string& clan = (*ClanComponent::Data)->Key.Id;
    EXPECT_TRUE(
        std::ranges::none_of(ChatManager::instance()->FindJoinedChannel(clan)->Messages, isInvitation));
  });
}

/// The invitation is cancelled while A is disconnected. After reconnecting, A must send a new invitation.
TEST_F(FriendMatchWindow, RenewsTheInvitationAfterAReconnect) {
  In(a, [] { RoomClient::Instance().Disconnect(); });
  Wait(0.1f);
  const std::string first = In(b, [] {
    const ShareGameMessage invitation = *FindInvitation();
    ChatManager::instance()->SendShareGameCancel(GameMode::Battle, invitation.roomId, invitation.GetId());
    return invitation.GetId();
  });
  Wait(8);
  const ShareGameMessage* second = In(b, [] { return FindInvitation(); });
  ASSERT_TRUE(second);
  EXPECT_NE(second->GetId(), first);
}

TEST_F(TwoMembers, FindTheirClanPageAfterBeingAccepted) {
  const SharedClan clan = In(a, [] { return *ClanComponent::Data; });
  const ClanMember guest = clan->Members.begin()[1].second;
  In(a, [&] {
    EditClanArgs args;
    args.type = "PublicApply";
    args.groupKey = clan->Key;
    Run(ClanComponent::Edit(args, [] {}, FailOnError));
  });
  In(b, [] { Run(ClanComponent::Leave([] {}, FailOnError)); });
  Wait(1);
  In(b, [&] {
    Run(ClanComponent::Apply(std::make_shared<ClanData>(clan->Key, clan->Name), [] {}, FailOnError));
    MainScene::Instance()->GoToInventory();
  });
  Wait(1);
  In(a, [&] {
    ClanApplicationUser user;
    user.Entity = guest.Entity;
    Run(ClanComponent::Accept(user, [] {}, FailOnError));
  });
  Wait(1);
  In(b, [] { MainScene::Instance()->GoToClan(); });
  Wait(1);
  EXPECT_TRUE(In(b, [] { return FindInClanPanel<ClanMain>().Object().IsActiveInScene(); }));
}

TEST_F(TwoMembers, CanLeaveWhenTheGameCannotStart) {
  In(a, [] { FindInClanPanel<ClanMain>().PlayInClan(GameMode::Battle); });
  Wait(2);
  In(a, [] { RoomClient::Instance().Disconnect(); });
  In(b, [] { PressChatButton("Join"); });
  Wait(0.5f);
  In(b, [] { MainScene::Instance()->GetCurrentPopup()->Close(); });
  Wait(1);
  In(b, [] {
    EXPECT_FALSE(RoomClient::Instance().IsInRoom());
    EXPECT_TRUE(MainScene::Instance()->IsIdle());
  });
}

TEST_F(TwoMembers, CancelTheirInvitationWhenLeavingTheClan) {
  const auto invitations = [&] {
    return In(a, [] {
      return std::ranges::count_if(ChatMessages(), [](const auto& each) {
        return dynamic_cast<const ShareGameMessage*>(each.get()) != nullptr;
      });
    });
  };
  In(b, [] { FindInClanPanel<ClanMain>().PlayInClan(GameMode::Battle); });
  Wait(2);
  EXPECT_EQ(invitations(), 1);
  In(b, [] { Run(ClanComponent::Leave([] {}, FailOnError)); });
  Wait(1);
  EXPECT_EQ(invitations(), 0);
  EXPECT_FALSE(In(b, [] { return FindInClanPanel<ClanMain>().Object().IsActiveInScene(); }));
}

TEST_F(TwoMembers, UpdateTheOpenClanPageWhenAcceptedAndWhenTheClanIsDeleted) {
  const SharedClan clan = In(a, [] { return *ClanComponent::Data; });
  In(b, [] { Run(ClanComponent::Leave([] {}, FailOnError)); });
  In(a, [&] {
    EditClanArgs args;
    args.type = NameOf(ClanTypes::PublicApply);
    args.groupKey = clan->Key;
    Run(ClanComponent::Edit(args, [] {}, FailOnError));
  });
  Wait(1);
  In(b, [&] { Run(ClanComponent::Apply(clan, [] {}, FailOnError)); });
  Wait(1);
  In(a, [] {
    const auto accept = [](const std::vector<ClanApplicationUser>& users) {
      ASSERT_EQ(users.size(), 1);
      Run(ClanComponent::Accept(users.front(), [] {}, FailOnError));
    };
    Run(ClanComponent::GetApplications(accept, FailOnError));
  });
  Wait(12);
  EXPECT_TRUE(In(b, [] { return FindInClanPanel<ClanMain>().Object().IsActiveInScene(); }));

  In(a, [] { Run(ClanComponent::Delete([] {}, FailOnError)); });
  Wait(1);
  In(b, [] {
    EXPECT_EQ(ToastMessage::instance()->Object().GetHereOrBelow<Label>(true)->text.GetDisplayedText(),
              "Night Watch has been deleted.");
    EXPECT_FALSE(FindInClanPanel<ClanMain>().Object().IsActiveInScene());
  });
}

}  // namespace
}  // namespace Viza
