/*
 * Leads the player through deleting the account: confirmation, the deletion request, sign-out, a
 * closing notice and a restart. Each step starts from a callback of the one before, so a step that
 * is not reached leaves the later ones undone.
 */
#include "popups/account/account_deletion.h"

#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/popups/yes_no_popup.h"
#include "core/scenes/spotlight.h"
#include "player/backend/clan_component.h"
#include "player/session/account_component.h"
#include "player/session/auth_manager.h"
#include "player/session/online_manager.h"
#include "popups/account/config_popup.h"
#include "texts/account.h"
#include "texts/clans.h"
#include "texts/failures.h"

namespace Viza {

static void RestartAfterDeletion() {
  // The routine belongs to the OnlineManager, so it does not depend on the popup that is just
  // closing.
  OnlineManager& online = **OnlineManager::instance;
  online.StartRoutine(online.ResetForOtherAccount("ConfigPopup: delete account"));
}

static void ReportDeletionAndRestart() {
  Spotlight::sceneCommand()->OpenPopup<AlertPopup>([](AlertPopup& popup) {
    popup.SetTitle(Texts::configPopupDeleteAccountLabel());
    popup.SetText(Texts::configPopupDeleteCompletedBody());
    // The restart waits until the player has closed the notice.
    popup.onClose.Add(&popup, RestartAfterDeletion);
  });
}

/// Deletes the account, unless the player is in a clan. If that fails, all sign-ins stay linked to the
/// account.
static void DeleteAccount() {
  ConfigPopup::ButtonTrackingEvent("deleteAccountButton_yes");
  if (ClanComponent::Joined())
    return ToastMessage::instance()->ShowMessageWithSound(Texts::toastLeaveClanFirst());
  // Copied into both callbacks, since either may run after this function has returned. The clan
  // check comes earlier, so its toast needs no spinner to be hidden.
  const auto hideSpinner = ShowSpinner();
  AccountComponent::DeleteAccount(
      [=] {
        // LogoutAll() comes first, because UnlinkAll() may be interrupted when the session ends.
        AuthManager::instance().LogoutAll();
        // The spinner stays until unlinking has ended; only then does the notice appear.
        AuthManager::instance().UnlinkAll([=] {
          hideSpinner();
          ReportDeletionAndRestart();
        });
      },
      [=] {
        hideSpinner();
        AlertPopup::Open(Texts::configPopupDeleteAccountLabel(), Texts::alertPopupFailedWithUnknown());
      });
}

void AskToDeleteAccount() {
  Spotlight::sceneCommand()->OpenPopup<YesNoPopup>([](YesNoPopup& popup) {
    popup.SetUrgentPopup(Texts::configPopupDeleteAccountTitle(), Texts::configPopupDeleteAccountBody(),
                         Texts::configPopupDeleteButtonLabel());
    popup.onYes.Add(&popup, DeleteAccount);
  });
}

}  // namespace Viza
