#include "lobby/scene/menu_box.h"

#include "core/app_service.h"
#include "core/device/build_helper.h"
#include "core/platform/customer_support_manager.h"
#include "core/platform/tracking_manager.h"
#include "core/platform/web_view_helper.h"
#include "core/scenes/spotlight.h"
#include "core/sound/sound_manager.h"
#include "engine/device/application.h"
#include "engine/format.h"
#include "engine/motion/tween.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "player/session/play_fab_auth_service.h"
#include "popups/account/config_popup.h"
#include "popups/account/history_popup.h"
#include "popups/account/inbox_popup.h"
#include "popups/account/profile_popup.h"
#include "popups/quests/achievement_popup.h"
#include "popups/quests/attendance_popup.h"
#include "rules/global_common.h"
#include "texts/lobby.h"

namespace Viza {

REGISTER_COMPONENT(MenuBox);

void MenuBox::Show(bool shown) {
  constexpr float ShowDuration = 0.1f;
  const auto setActive = [this](bool active) {
    menu->SetActive(active);
    back->SetActive(active);
  };
  m_isOpen = shown;
  CancelTweens(*menu);
  if (shown) {
    OnShow();
    setActive(true);
    TweenScale(*menu, {1, 1}, {.seconds = ShowDuration, .ease = Ease::BackOut});
  } else {
    TweenScale(*menu, {0.1f, 0.1f},
               {.seconds = ShowDuration, .ease = Ease::BackIn, .onEnd = [setActive] { setActive(false); }});
  }
}

/// Shows the version and the account, which the support desk needs to know.
void MenuBox::OnShow() {
  communityEntry->SetActive(!GlobalCommon::discordURL.empty());
  std::string info = Format("{0}: {1} ({2})\n", Texts::menuBoxVersion(), Application::current->version,
                            PlayFabCommunicator::OverrideRevision());
  const BuildInfo build = BuildHelper::GetBuildInfo();
  if (!GlobalCommon::production && !build.androidBundleVersionCode.empty())
    info += Format("{0}: {1} / {2}\n", Texts::menuBoxBuildNumber(), build.androidBundleVersionCode,
                   build.buildDate);
  infoText->text = info + Format("{0}: {1}", Texts::menuBoxAccount(), *PlayFabAuthService::PlayFabId);
}

void MenuBox::Preview() {
  Show(true);
  CancelTweens(*menu);
  menu->scale = {1, 1};
}

void MenuBox::OnNoticeClicked() {
  Show(false);
  AppService::CustomerSupport().OpenNotice();
}

void MenuBox::OnConfigClicked() {
  Show(false);
  Spotlight::sceneCommand()->OpenPopup<ConfigPopup>([](ConfigPopup& popup) {
    const SoundManager& sound = *SoundManager::instance();
    popup.SetPopup(sound.MasterSFXVolume(), sound.MusicVolume());
  });
}

void MenuBox::OnProfileClicked() {
  Show(false);
  OpenProfile(PlayFabAuthService::PlayFabId, {ProfilePopupCaller::Types::MenuBox});
}

/// Opens the inbox. Rewards that arrive after the inbox was closed fly from the menu button.
void MenuBox::OnMailBoxClicked() {
  Show(false);
  Spotlight::sceneCommand()->OpenPopup<InboxPopup>(
      [this](InboxPopup& popup) { popup.SetPopup(PlayerData::instance().inbox, Object().WorldPosition()); });
}

void MenuBox::OnHistoryClicked() {
  Show(false);
  Spotlight::sceneCommand()->OpenPopup<HistoryPopup>(
      [](HistoryPopup& popup) { popup.SetPopup(PlayerData::instance().histories); });
}

void MenuBox::OnAttendanceClicked() {
  Show(false);
  AppService::Tracking().Event("act_open_attendance_button");
  Spotlight::sceneCommand()->OpenPopup<AttendancePopup>([](AttendancePopup& popup) { popup.Setup(); });
}

void MenuBox::OpenAchievements() {
  Show(false);
  Spotlight::sceneCommand()->OpenPopup<AchievementPopup>([](AchievementPopup& popup) { popup.Setup(); });
}

void MenuBox::OnDiscordClicked() {
  Show(false);
  WebViewHelper::OpenWebView(std::string(GlobalCommon::discordURL));
}

}  // namespace Viza
