#include "session/home_scene.h"

#include "backend/play_fab_communicator.h"
#include "core/app_service.h"
#include "core/loader.h"
#include "core/loading/home_loading_screen.h"
#include "core/localization_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/yes_no_popup.h"
#include "core/screen_off_time_controller.h"
#include "core/sound/background_music.h"
#include "core/tracking_manager.h"
#include "engine/device/application.h"
#include "online/accounts/account_client.h"
#include "playerdata/player_data.h"
#include "session/auth_manager.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(HomeScene);

using SceneType = ScreenOffTimeController::SceneType;

/// Waits in a routine for a call that ends in one of two callbacks.
class Outcome {
 public:
  std::function<void()> Success() const {
    return [state = m_state] { *state = true; };
  }
  std::function<void()> Failure() const {
    return [state = m_state] { *state = false; };
  }
  bool StillGoing() const { return !m_state->has_value(); }
  bool Succeeded() const { return m_state->value_or(false); }

 private:
  std::shared_ptr<std::optional<bool>> m_state = std::make_shared<std::optional<bool>>();
};

void HomeScene::OnCreated() {
  BaseScene::OnCreated();
  ScreenOffTimeController::OnSceneCreated(SceneType::HomeScene);
}
void HomeScene::OnStarted() { Start(StartUp()); }
void HomeScene::OnDestroyed() {
  ScreenOffTimeController::OnSceneDestroyed(SceneType::HomeScene);
  BaseScene::OnDestroyed();
}

Routine HomeScene::StartUp() {
  AppService::Tracking().Event("Loading_Screen_seen");
  for (int i = 0; i < waitLoadingScreenFrames; ++i) co_await NextFrame{};
  if (!Loader::Loaded()) Instantiate(loader.name);
  HomeLoadingScreen* screen = HomeLoadingScreen::instance();
  screen->StartShowHints();
  if (BackgroundMusic* music = BackgroundMusic::instance()) music->PlayMusic("Main");

  screen->SetProgress(0.1f);
  co_await CheckVersion();
  screen->SetProgress(0.3f);
  co_await SignIn();
  screen->SetProgress(0.65f);
  screen->LoadScene("MainScene");
}

Routine HomeScene::CheckVersion() {
  const auto checker = std::make_shared<VersionChecker>(Dialogs());
  while (checker->CurrentState() != StartCheck::State::Checked) co_await checker->Check(true);
}

Routine HomeScene::SignIn() {
  while (true) {
    Outcome signedIn;
    AccountClient::Instance().Send(LoginWithCustomID{.CustomId = Application::current->deviceId,
                                                     .CreateAccount = true,
                                                     .InfoRequestParameters = AuthManager::InfoRequestParams},
                                   [done = signedIn.Success()](const LoginResult& login) {
                                     AuthManager::instance().OnLoginSuccess(login);
                                     done();
                                   },
                                   [failed = signedIn.Failure()](const AccountError& error) {
                                     LogError("Sign-in failed: " + error.GenerateErrorReport());
                                     failed();
                                   });
    co_await signedIn;
    if (signedIn.Succeeded()) break;
    co_await AskToRetry();
  }

  Outcome titleData;
  PlayFabCommunicator::LoadTitleData(titleData.Success(), titleData.Failure());
  co_await titleData;

  JsonObject language;
  language.Add("Language", std::to_string(static_cast<int>(LocalizationManager::CurrentSystemLanguage())));
  Outcome registered;  // a known account is only brought up to date
  PlayFabCommunicator::ExecuteCloudScript({PlayerData::Registered() ? "validate" : "register"}, std::move(language),
                                          [done = registered.Success()](const JsonObject&) { done(); },
                                          registered.Failure());
  co_await registered;
  Outcome read;
  AuthManager::instance().RefreshPlayerData(read.Success(), read.Failure());
  co_await read;
  PlayerData::UpdatePushToken();
}

Routine HomeScene::AskToRetry() {
  Outcome again;
  OpenPopup<AlertPopup>([&](AlertPopup& popup) {
    popup.SetTitle(Texts::connectionProblemPopupTitle());
    popup.SetText(Texts::connectionProblemPopupText());
    popup.onClose.Add(&popup, again.Success());
  });
  co_await again;
}

StartCheckDialogs HomeScene::Dialogs() {
  const Ref<HomeScene> self = this;
  return {.alert =
              [self](std::string_view title, std::string_view text, StartCheckDialogs::Action onClosed) {
                self->OpenPopup<AlertPopup>([&](AlertPopup& popup) {
                  popup.SetTitle(title);
                  popup.SetText(text);
                  popup.onClose.Add(&popup, std::move(onClosed));
                });
              },
          .ask =
              [self](std::string_view title, std::string_view text, StartCheckDialogs::Action onYes,
                     StartCheckDialogs::Action onNo) {
                self->OpenPopup<YesNoPopup>([&](YesNoPopup& popup) {
                  const auto saidYes = std::make_shared<bool>(false);
                  popup.SetPopup(title, text);
                  popup.onYes.Add(&popup, [saidYes] { *saidYes = true; });
                  popup.onClose.Add(&popup, [=] { *saidYes ? onYes() : onNo(); });
                });
              }};
}

}  // namespace Viza
