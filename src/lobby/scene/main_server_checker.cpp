#include "lobby/scene/main_server_checker.h"

#include "core/popups/alert_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/clock.h"
#include "player/session/online_manager.h"
#include "popups/modes/match_with_friend_popup.h"
#include "popups/modes/matching_popup.h"

namespace Viza {

REGISTER_COMPONENT(MainServerChecker);

static double RealTime() { return World::Current().GetClock().RealTime(); }

/// Reports that the versions of the game and the server don't match. Closes the matchmaking popups first,
/// which cancels the player's search.
static void CancelSearchAndShowVersionAlert(std::string_view title, std::string_view text,
                                            StartCheckDialogs::Action onClosed) {
  BaseScene* scene = Spotlight::sceneCommand();
  for (MatchingPopup* search : scene->GetPoups<MatchingPopup>()) search->Close();
  for (MatchWithFriendPopup* search : scene->GetPoups<MatchWithFriendPopup>()) search->Close();
  scene->OpenPopup<AlertPopup>([&](AlertPopup& popup) {
    popup.SetTitle(title);
    popup.SetText(text);
    popup.onClose.Add(&popup, std::move(onClosed));
  });
}

void MainServerChecker::OnStarted() {
  versionChecker = std::make_unique<VersionChecker>(
      StartCheckDialogs{.alert = CancelSearchAndShowVersionAlert, .showOfflineMessage = {}, .ask = {}});
  if (OnlineManager* session = OnlineManager::instance)
    session->OnLoadingStateChanged.Add(this, [this](LoadingStates state) {
      if (state == LoadingStates::ConnectedToMaster) Check();
    });
}

void MainServerChecker::OnFrame() {
  if (RealTime() > nextCheckTime) Check();
}

void MainServerChecker::Check() {
  nextCheckTime = RealTime() + versionCheckIntervalSec;
  if (versionChecker && versionChecker->CurrentState() != StartCheck::State::Checking)
    StartRoutine(versionChecker->Check(false));
}

}  // namespace Viza
