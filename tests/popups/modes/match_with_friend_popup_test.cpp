#include "popups/modes/match_with_friend_popup.h"

#include "core/popups/alert_popup.h"
#include "engine/device/application.h"
#include "engine/format.h"
#include "fixtures/in_the_lobby.h"
#include "online/rooms/match_requests.h"
#include "online/rooms/room_client.h"
#include "player/backend/room_service_request.h"
#include "player/player_progress.h"
#include "player/session/connection_problem.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "player/session/play_fab_auth_service.h"
#include "texts/modes.h"
#include "texts/session.h"

namespace Viza {
namespace {

class FriendRoom : public InTheLobby {
 protected:
  FriendRoom() { Open(); }
  void Open(GameMode mode = GameMode::Battle, std::string_view dungeon = "") {
    const auto note = [this](std::string_view what) { return [this, what] { failures += what; }; };
    popup = &Spotlight::sceneCommand()->OpenPopup<MatchWithFriendPopup>([&](MatchWithFriendPopup& opened) {
      opened.SetPopup(mode, dungeon, 0, {note("create "), note("join "), note("network "), note("taken ")});
    });
    fields = AllActiveIn<TextField>(popup->Object());
    Wait(0.1f);
  }
  void Confirm() { CallOperation(*popup, "OnConfirm"); }
  const std::string& Code() const { return fields.front()->Text(); }

  Ref<MatchWithFriendPopup> popup;
  std::vector<TextField*> fields;
  std::string failures;
};

TEST_F(FriendRoom, ShowsItsCodeAndEndsWithThePopup) {
  Wait(1);
  NextInput().PressKey(TypingEvent::Enter);
  Wait(3);
  EXPECT_EQ(Code().size(), 4u);
  EXPECT_TRUE(OnlineManager::instance->IsJoining());
  popup->Close();
  Wait(1);
  EXPECT_FALSE(OnlineManager::instance->IsJoining());
  EXPECT_EQ(failures, "") << "closing the popup must not be reported as a failure";
}

TEST_F(FriendRoom, AllowsCorrectingAWrongCode) {
  Wait(1);
  for (const char* typed : {"nop", "e"}) {
    EXPECT_FALSE(OnlineManager::instance->IsJoining()) << "Enter must not open a room";
    NextInput().TypeText(typed);
    Wait(0.1f);
    NextInput().PressKey(TypingEvent::Enter);
    Wait(0.1f);
  }
  Wait(20);
  EXPECT_EQ(failures, "join ");
  EXPECT_TRUE(fields.front()->interactable);
  EXPECT_EQ(Code(), "nope");
}

TEST_F(FriendRoom, ReportsACodeForAnotherGameMode) {
  popup->Close();
  Open(GameMode::Dungeon, "D002");
  for (const auto& [mode, dungeon, name] :
       {std::tuple("Coop", "", std::string(Texts::GetGameModeString(GameMode::Coop))),
        {"Dungeon", "D001", TitleOfDungeon("D001")}}) {
    failures.clear();
    const CreatePasswordRoomInfo::RequestParam wanted{*PlayFabAuthService::PlayFabId, mode,
                                                      Application::current->version,
                                                      OnlineManager::instance->Regions().front(), dungeon};
    const WebCall call = SendWebRequest(MakeRoomServiceRequest("/createpasswordroom", WriteJson(wanted), 5));
    Wait(0.5f);
    fields.front()->SetText(ReadJson<CreatePasswordRoomInfo>(call.Reply().body)->data.password);
    Confirm();
    Wait(3);
    EXPECT_EQ(failures, "join ");
    EXPECT_EQ(MatchProblemText(""), Format(Texts::friendPlaysOtherModeText(), name));
  }
}

TEST_F(FriendRoom, ReportsACodeOfAClosedRoom) {
  Confirm();
  Wait(3);
  const std::string code = Code();
  popup->Close();
  Wait(1);
  Open();
  fields.front()->SetText(code);
  Confirm();
  Wait(3);
  EXPECT_EQ(failures, "join ");
  EXPECT_EQ(MatchProblemText(""), Texts::friendIsGoneText());
}

/// When the popup reports an outage, the search must end. Otherwise the battle could still begin later, when
/// the player no longer expects it.
TEST_F(FriendRoom, StopsSearchingAfterAReportedOutage) {
  fields.front()->SetText("abcd");
  Confirm();
  RunFrames(50 * 18);  // the server doesn't run meanwhile
  EXPECT_EQ(failures, "network ");
  EXPECT_FALSE(OnlineManager::instance->IsJoining());
}

TEST_F(FriendRoom, KeepsItsCodeAfterAShortOutage) {
  Confirm();
  Wait(3);
  const std::string code = Code();
  RoomClient::Instance().Disconnect();
  RunFrames(50 * 20);  // the server doesn't run meanwhile
  Wait(5);
  EXPECT_EQ(Code(), code);
  EXPECT_TRUE(RoomClient::Instance().IsInRoom());
  EXPECT_EQ(failures, "");
}

TEST_F(FriendRoom, ClearsItsCodeAfterALongOutage) {
  Confirm();
  Wait(3);
  ASSERT_EQ(Code().size(), 4u);
  RoomClient::Instance().Disconnect();
  RunFrames(50 * 45);  // the server doesn't run meanwhile
  EXPECT_NE(failures, "");
  EXPECT_EQ(Code(), "");
  EXPECT_TRUE(fields.front()->interactable);
}

/// The server refuses to open another room. MatchProblemText() returns the reason until the next attempt.
TEST_F(FriendRoom, IsRefusedIfThereAreTooManyRooms) {
  services.GetServices().GetUsageLimits().friendsRooms = RateLimiter({1, 3'600}, {1, 3'600});
  OnlineManager::instance->FriendMatch({.owner = popup.Get()}, {.create = true});
  Wait(3);
  OnlineManager::instance->CancelMatch();
  Confirm();
  Wait(3);
  EXPECT_EQ(failures, "create ");
  EXPECT_EQ(MatchProblemText(""), Texts::tooManyFriendRoomsText());
  EXPECT_EQ(ConnectionProblemText(""), "");
  Confirm();
  EXPECT_EQ(MatchProblemText(""), "");
}

TEST_F(FriendRoom, ReportsTooManyWrongCodes) {
  UsageLimits& usageLimits = services.GetServices().GetUsageLimits();
  usageLimits.firstWrongCodes = usageLimits.furtherWrongCodes = RateLimiter({1, 3'600}, {1, 3'600});
  fields.front()->SetText("abcd");
  for (const std::string_view text :
       {std::string_view(), std::string_view(), Texts::tooManyWrongPasswordsText()}) {
    Confirm();
    Wait(3);
    EXPECT_EQ(MatchProblemText(""), text);
  }
  EXPECT_EQ(failures, "join join join ");
}

TEST_F(FriendRoom, IsOpenedForAMirrorEventByItsHostsOnly) {
  popup->SetPopup(GameMode::Mirror, "", 0, {});
  Confirm();
  Wait(1);
  EXPECT_FALSE(OnlineManager::instance->IsJoining());
}

TEST_F(FriendRoom, AcceptsACodeWithoutATapOnItsField) {
  popup->Close();
  AlertPopup& previous = Spotlight::sceneCommand()->OpenPopup<AlertPopup>();
  Open();
  previous.Close();  // as the list of modes does, from which players open this popup
  const auto type = [&](const char* code) {
    Wait(0.1f);
    NextInput().TypeText(code);
    Wait(0.1f);
    return Code();
  };
  EXPECT_EQ(type("AB1C"), "ab1c") << "codes contain no capital letters";
  Spotlight::sceneCommand()->OpenPopup<AlertPopup>().Close();  // a message about a wrong code
  EXPECT_EQ(type("d2ef"), "d2ef");
}

}  // namespace
}  // namespace Viza
