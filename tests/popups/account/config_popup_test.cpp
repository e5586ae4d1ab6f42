#include "popups/account/config_popup.h"

#include "core/popups/yes_no_popup.h"
#include "engine/device/preferences.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "online/accounts/account_client.h"
#include "player/backend/clan_component.h"
#include "player/session/online_manager.h"
#include "popups/account/region_selection_popup.h"
#include "popups/account/ui_sign_in_with_apple.h"
#include "records/player_keys.h"
#include "texts/localization_manager.h"

namespace Viza {
namespace {

class Settings : public InTheLobby {
 protected:
  ConfigPopup& Open() {
    auto& popup =
        Spotlight::sceneCommand()->OpenPopup<ConfigPopup>([](ConfigPopup& shown) { shown.SetPopup(1, 1); });
    Wait(0.5f);
    return popup;
  }
  void SayYes() {
    ASSERT_EQ(FrontPopupName(), "YesNoPopup");
    dynamic_cast<YesNoPopup&>(*Spotlight::sceneCommand()->GetCurrentPopup()).OnYes();
    Wait(0.5f);
  }
};

TEST_F(Settings, AFailedDeletionKeepsTheAccount) {
  const std::string id = PlayFabAuthService::PlayFabId;
  CallOperation(Open(), "OnDeleteAccountClicked");
  Wait(0.5f);
  AccountClient::Instance().SetTransport(
      [](const ServiceRequest&, const auto& answer) { answer({503, ""}); });
  SayYes();
  Wait(21);
  EXPECT_EQ(FrontPopupName(), "AlertPopup");
  const Ref<MainScene> lobby = MainScene::Instance();
  Spotlight::sceneCommand()->GetCurrentPopup()->Close();
  services.Connect(world);
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "ConfigPopup");
  EXPECT_TRUE(lobby) << "the lobby must not restart";
  EXPECT_TRUE(AccountClient::Instance().IsSignedIn());
  EXPECT_EQ(*PlayFabAuthService::PlayFabId, id);
}

class AccountChanges : public Settings, public testing::WithParamInterface<Authtypes> {};

/// During a login or logout, a spinner must block other actions, because a change of the account would
/// interrupt them.
TEST_P(AccountChanges, BlockOtherActions) {
  const std::string prefix = GetParam() == Authtypes::Facebook ? "OnFacebook" : "OnService";
  std::vector<std::function<void()>> delayedRequests;
  const auto delayRequests = [&] {
    AccountClient::Instance().SetTransport([&](ServiceRequest request, const auto& answer) {
      delayedRequests.push_back(
          [&, request = std::move(request), answer] { services.QueueRequest(request, answer); });
    });
  };
  const auto sendDelayedRequests = [&] {
    services.Connect(world);
    for (const auto& ask : std::exchange(delayedRequests, {})) ask();
    Wait(1);
  };
  const std::string id = PlayFabAuthService::PlayFabId;
  CallOperation(Open(), prefix + "LoginClicked");
  Wait(0.5f);
  delayRequests();
  SayYes();
  EXPECT_EQ(FrontPopupName(), "SpinnerPopup");
  sendDelayedRequests();
  EXPECT_EQ(FrontPopupName(), "ConfigPopup");
  ASSERT_TRUE(AuthManager::instance().IsLinked(GetParam()));

  CallOperation(Open(), prefix + "LogoutClicked");
  Wait(0.5f);
  delayRequests();
  SayYes();
  EXPECT_EQ(FrontPopupName(), "SpinnerPopup");
  sendDelayedRequests();
  Wait(10);
  ASSERT_NE(*PlayFabAuthService::PlayFabId, id);

  CallOperation(Open(), prefix + "LoginClicked");
  Wait(0.5f);
  SayYes();
  delayRequests();
  SayYes();  // switches to the game account that is linked with this login
  EXPECT_EQ(FrontPopupName(), "SpinnerPopup");
  sendDelayedRequests();
  Wait(10);
  EXPECT_EQ(*PlayFabAuthService::PlayFabId, id);
  EXPECT_NE(FrontPopupName(), "SpinnerPopup");
}
INSTANTIATE_TEST_SUITE_P(Each, AccountChanges, testing::Values(Authtypes::Facebook, Authtypes::Google));

TEST_F(Settings, AClanMemberCannotDeleteTheAccount) {
  CallOperation(Open(), "OnDeleteAccountClicked");
  Wait(0.5f);
  ClanComponent::Data = std::make_shared<ClanData>(EntityKey{"C1", "group"}, "Night Watch");
  SayYes();
  EXPECT_EQ(FrontPopupName(), "ConfigPopup");
  AuthManager::instance().RefreshPlayerData();
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "ConfigPopup") << "the account must not be deleted";
}

TEST_F(Settings, ADeletedAccountIsFollowedByANewOne) {
  const std::string id = PlayFabAuthService::PlayFabId;
  Preferences::SetText(LocalizationManager::PrefsKey, "Russian");  // as if the player had chosen it
  CallOperation(Open(), "OnDeleteAccountClicked");
  Wait(0.5f);
  SayYes();
  Wait(1);
  ASSERT_EQ(FrontPopupName(), "AlertPopup");
  Spotlight::sceneCommand()->GetCurrentPopup()->Close();
  Wait(12);
  EXPECT_TRUE(MainScene::Instance());
  EXPECT_NE(*PlayFabAuthService::PlayFabId, id);
  EXPECT_EQ(player.Language(), VimoLanguage::Russian);
}

TEST_F(Settings, ARestartDuringTheDeletionCreatesANewAccount) {
  const std::string id = PlayFabAuthService::PlayFabId;
  AuthManager::instance().LoginGoogle(true);
  Wait(2);
  ASSERT_TRUE(AuthManager::instance().IsLinked(Authtypes::Google));
  AccountClient::Instance().SetTransport([this](ServiceRequest request, const auto& done) {
    if (request.path.find("/Unlink") == std::string::npos) services.QueueRequest(std::move(request), done);
  });
  CallOperation(Open(), "OnDeleteAccountClicked");
  Wait(0.5f);
  SayYes();
  services.Connect(world);
  OnlineManager::instance->Reset("");
  Wait(12);
  EXPECT_TRUE(MainScene::Instance());
  EXPECT_NE(*PlayFabAuthService::PlayFabId, id);
}

TEST_F(Settings, AreKeptWhenTheGameRestarts) {
  const bool before = player.AdmitPushNotification();
  CallOperation(Open(), "OnPushNotificationClicked");
  OnlineManager::instance->ChooseRegionAndRestart(OnlineManager::ConnectedRegion(), "");
  Wait(8);
  ASSERT_TRUE(MainScene::Instance());
  EXPECT_EQ(player.AdmitPushNotification(), !before);
}

TEST_F(Settings, AreSavedAfterAReconnect) {
  AccountClient::Instance().SetTransport([](const ServiceRequest&, const auto& answer) { answer({}); });
  const bool before = player.AdmitPushNotification();
  ConfigPopup& popup = Open();
  CallOperation(popup, "OnPushNotificationClicked");
  popup.Close();
  Wait(3);
  services.Connect(world);
  Wait(3);
  world.GetStage().LoadScene("HomeScene");
  Wait(5);
  EXPECT_NE(player.AdmitPushNotification(), before);
}

TEST_F(Settings, AskBeforeSwitchingToTheLinkedAccount) {
  const std::string id = PlayFabAuthService::PlayFabId;
  CallOperation(Open(), "OnFacebookLoginClicked");
  Wait(0.5f);
  SayYes();
  Wait(1);
  ASSERT_TRUE(AuthManager::instance().IsLinked(Authtypes::Facebook));
  CallOperation(*Spotlight::sceneCommand()->GetCurrentPopup(), "OnFacebookLogoutClicked");
  Wait(0.5f);
  SayYes();
  Wait(12);
  const std::string another = PlayFabAuthService::PlayFabId;
  ASSERT_NE(another, id);
  SetDaysToAttendanceReward(365);

  ConfigPopup& popup = Open();
  for (const bool isEntered : {false, true}) {
    CallOperation(popup, "OnFacebookLoginClicked");
    Wait(0.5f);
    SayYes();
    Wait(0.5f);
    ASSERT_EQ(FrontPopupName(), "YesNoPopup")
        << "the login belongs to the first account, so the player should be asked";
    isEntered ? SayYes() : Spotlight::sceneCommand()->CloseCurrentPopup();
    Wait(12);
    EXPECT_EQ(*PlayFabAuthService::PlayFabId, isEntered ? id : another);
  }
}

TEST_F(Settings, TheAppleButtonIsTranslated) {
  auto& button = world.GetStage().ActiveScene().AddChild("Apple").Add<UISignInWithApple>();
  button.label = &button.Object().AddChild("label").Add<Label>();
  const std::tuple<UISignInWithAppleType, VimoLanguage, std::string_view> cases[] = {
      {UISignInWithAppleType::SignIn, VimoLanguage::German, "Mit Apple anmelden"},
      {UISignInWithAppleType::SignOut, VimoLanguage::French, "Déconnexion"},
      {UISignInWithAppleType::SignIn, VimoLanguage::None, "Sign in with Apple"}};
  for (const auto& [type, language, words] : cases) {
    button.type = type;
    button.SetLabel(language);
    EXPECT_EQ(button.label->text.GetDisplayedText(), words);
  }
}

TEST_F(Settings, TheGameRestartsInTheChosenRegion) {
  const std::string before = OnlineManager::ConnectedRegion();
  const std::vector<std::string> regions = OnlineManager::instance->Regions();
  const std::string other = regions.front() == before ? regions.at(1) : regions.front();
  CallOperation(Open(), "OnRegionClicked");
  Wait(0.5f);
  for (PhotonRegionButton* button :
       AllActiveIn<PhotonRegionButton>(Spotlight::sceneCommand()->GetCurrentPopup()->Object()))
    if (AllActiveIn<Label>(button->Object()).front()->text.GetDisplayedText() == RegionName(other))
      button->Click();
  Wait(0.5f);
  SayYes();
  Wait(8);
  ASSERT_TRUE(MainScene::Instance());
  EXPECT_EQ(OnlineManager::ConnectedRegion(), other);
  EXPECT_EQ(OnlineManager::instance->Regions().front(), other);
}

}  // namespace
}  // namespace Viza
