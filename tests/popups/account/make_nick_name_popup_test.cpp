/*
 * Checks the popup for changing the nickname, which is opened from the player's own profile. A
 * name goes through the text field, which refuses invalid input, then through the confirmation and
 * a request to the server, and finally appears in the profile and the lobby. The first change is
 * free and later ones cost diamonds, so the tests also count requests and diamonds to catch a
 * change that is made or paid for twice. Some replace the transport to lose, hold back or count
 * requests.
 */
#include "popups/account/make_nick_name_popup.h"

#include "core/popups/use_dia_popup.h"
#include "engine/ui/input.h"
#include "fixtures/in_the_lobby.h"
#include "online/accounts/account_client.h"
#include "popups/account/profile_popup.h"

namespace Viza {
namespace {

class Nicknames : public InTheLobby {
 protected:
  /// Opens the popup from the player's own profile.
  MakeNickNamePopup& Open() {
    OpenProfile(PlayFabAuthService::PlayFabId, {});
    Wait(0.5f);
    dynamic_cast<ProfilePopup&>(*Spotlight::sceneCommand()->GetCurrentPopup()).OnChangeNickNameClicked();
    Wait(0.5f);
    return dynamic_cast<MakeNickNamePopup&>(*Spotlight::sceneCommand()->GetCurrentPopup());
  }
  // Sets the text directly, without key events. The field still applies its rules, so an invalid
  // name leaves the old text in place.
  static void Type(MakeNickNamePopup& popup, const std::string& name) {
    AllActiveIn<TextField>(popup.Object()).front()->SetText(name);
  }
  static std::string FieldText(const MakeNickNamePopup& popup) {
    return AllActiveIn<TextField>(popup.Object()).front()->Text();
  }
  // Compares whole labels in the active scene, so a longer text that merely contains the name
  // doesn't count.
  bool IsShown(const std::string& text) {
    for (const Label* label : AllActiveIn<Label>(world.GetStage().ActiveScene()))
      if (label->text.GetDisplayedText() == text) return true;
    return false;
  }
};

TEST_F(Nicknames, TheFirstChangeIsFreeAndShownEverywhere) {
  const int diamonds = player.Diamonds();
  MakeNickNamePopup& popup = Open();
  Type(popup, "Mira");
  popup.OnConfirm();
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "ProfilePopup");
  EXPECT_EQ(player.player.nickname, "Mira");
  EXPECT_EQ(player.Diamonds(), diamonds);
  Spotlight::sceneCommand()->CloseAllPopups();
  // Gives the popups time to close, so that the name found below is the lobby's.
  Wait(0.5f);
  EXPECT_TRUE(IsShown("Mira")) << "the lobby should show the new name";
}

TEST_F(Nicknames, TypingReplacesTheOldName) {
  MakeNickNamePopup& popup = Open();
  // Nothing is clicked or selected first, so the popup has to open with the field active and the
  // old name selected.
  NextInput().typing.push_back({TypingEvent::Text, "Mira"});
  Wait(0.1f);
  EXPECT_EQ(FieldText(popup), "Mira") << "the typed name should replace the old one";
}

TEST_F(Nicknames, EnterConfirmsOnce) {
  Open();
  int requestCount = 0;
  AccountClient::Instance().SetTransport([&](ServiceRequest request, const auto& done) {
    // Adds 1 for a nickname request and 0 for others. All of them are passed on to the server.
    requestCount += request.body.find("buyChangeNickname") != std::string::npos;
    services.QueueRequest(std::move(request), done);
  });
  const auto type = [&](const char* text) {
    NextInput().TypeText(text);
    Wait(0.1f);
    for (int i = 0; i < 2; ++i) {
      // The second Enter follows one frame later, before the change can be finished, and must not
      // send another request.
      NextInput().PressKey(TypingEvent::Enter);
      RunFrames();
    }
    Wait(1);
  };
  type("M");
  EXPECT_EQ(FrontPopupName(), "MakeNickNamePopup") << "the name is too short";
  EXPECT_TRUE(IsShown("4 to 20 characters")) << "the player should see why they can't confirm";
  // The field still contains "M", so this completes "Mira", which has exactly the minimum of 4
  // characters. The refused Enter must not have ended the typing.
  type("ira");
  EXPECT_EQ(FrontPopupName(), "ProfilePopup");
  EXPECT_EQ(player.player.nickname, "Mira");
  // Shows both that the short name was never sent and that the double Enter counted once.
  EXPECT_EQ(requestCount, 1);
}

TEST_F(Nicknames, InvalidNamesAreRejected) {
  MakeNickNamePopup& popup = Open();
  Type(popup, "Mira");
  // Covers double and leading spaces, 21 characters where 20 are allowed, and Unicode characters
  // that are invisible, act as spaces or reverse the text. With the override character in front,
  // "arim" would look like "Mira".
  for (const char* wrong : {"Mira  K", " Mira", "123456789012345678901", "\u200B\u200B\u200B", "\u202Earim",
                            "\u3164\u3164", "Mira\u3000\u3000K", "Mira\uFFFF"}) {
    Type(popup, wrong);
    EXPECT_EQ(FieldText(popup), "Mira") << wrong;
  }
}

TEST_F(Nicknames, AFreeChangeSucceedsAfterALostReply) {
  MakeNickNamePopup& popup = Open();
  Type(popup, "Mira");
  bool isLost = true;  // only the first reply is lost
  AccountClient::Instance().SetTransport([&](ServiceRequest request, const auto& done) {
    services.QueueRequest(std::move(request),
                          [done, wasLost = std::exchange(isLost, false)](ServiceReply reply) {
                            done(wasLost ? ServiceReply{} : std::move(reply));
                          });
  });
  popup.OnConfirm();
  Wait(2);
  EXPECT_EQ(player.player.nickname, "Mira");
  EXPECT_EQ(FrontPopupName(), "ProfilePopup")
      << "the change should count as done, because another one would cost diamonds";
}

TEST_F(Nicknames, ASpinnerIsShownWhileTheNameIsSaved) {
  Type(Open(), "Mira");
  // Never calls back, so the request stays pending and the spinner can't disappear.
  AccountClient::Instance().SetTransport([](const ServiceRequest&, const auto&) {});
  dynamic_cast<MakeNickNamePopup&>(*Spotlight::sceneCommand()->GetCurrentPopup()).OnConfirm();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "SpinnerPopup");
}

TEST_F(Nicknames, LaterChangesCostDiamonds) {
  // Uses up the free change, so that the next one has to be paid for.
  MakeNickNamePopup& first = Open();
  Type(first, "Mira");
  first.OnConfirm();
  Wait(1);
  Spotlight::sceneCommand()->CloseAllPopups();
  Wait(0.5f);
  const int diamonds = player.Diamonds();
  ASSERT_GE(diamonds, MakeNickNamePopup::Price());
  MakeNickNamePopup& popup = Open();
  // The space at the end must not make this count as a new name.
  Type(popup, "Mira ");
  Wait(0.1f);
  // The popup reveals just the position of its confirm button, so the button is found by comparing
  // positions.
  for (const Button* button : AllActiveIn<Button>(popup.Object()))
    if (button->Object().WorldPosition() == popup.ConfirmButtonPosition())
      EXPECT_FALSE(button->interactable) << "the player already has this name";
  Type(popup, "Otto");
  popup.OnConfirm();
  Wait(0.5f);
  ASSERT_EQ(FrontPopupName(), "UseDiaPopup");
  dynamic_cast<UseDiaPopup&>(*Spotlight::sceneCommand()->GetCurrentPopup()).OnYes();
  Wait(2);
  EXPECT_EQ(player.player.nickname, "Otto");
  EXPECT_EQ(player.Diamonds(), diamonds - MakeNickNamePopup::Price());
}

}  // namespace
}  // namespace Viza
