/*
 * Builds page addresses and hands them to the system's browser. If the browser can't be opened,
 * the player gets the address in a popup and on the clipboard. A flag for each world makes
 * requests that follow too quickly do nothing.
 */
#include "core/platform/web_view_helper.h"

#include "core/app_service.h"
#include "core/popups/alert_popup.h"
#include "core/popups/toast_message.h"
#include "engine/device/screen.h"
#include "engine/format.h"
#include "engine/ui/input.h"
#include "rules/global_common.h"
#include "rules/ranks/trophy_rule.h"
#include "texts/account.h"
#include "texts/common.h"
#include "texts/localization_manager.h"

namespace Viza {

static constexpr int kDefaultTier = 6;
static constexpr float kBrowserStartSeconds = 2;
static PerWorld<bool> s_requesting = false;

void WebViewHelper::OpenMostPopularDecks(std::optional<int> tier) {
  // Tiers from 0 to MaxTier are accepted. A missing tier, or one such as -1, becomes 6.
  const bool isValidTier = tier && *tier >= 0 && *tier <= TrophyRule::MaxTier;
  OpenWebView(Format("{0}/popular-decks?no-header&tier={1}&language={2}", *GlobalCommon::webEndpoint,
                     isValidTier ? *tier : kDefaultTier,
                     LocalizationManager::playerLanguage.Get().value_or(VimoLanguage::English)));
}

/// Copies the address and asks the player to paste it into a browser. Breaks the line before the query,
/// because the whole address is too long for one line.
static void ShowAddress(std::string address) {
  // Copied before the line break is inserted, so the pasted address stays whole.
  CopyToClipboard(address);
  if (const std::size_t query = address.find('?'); query != address.npos) address.insert(query, "\n");
  AlertPopup::Open(Texts::notificationTitle(), Format("{0}\n\n{1}", Texts::openAddressYourself(), address));
}

void WebViewHelper::OpenWebView(const std::string& address) {
  if (address.empty()) return ToastMessage::instance()->ShowMessageWithSound(Texts::naviBar_commingSoon());
  // Sets the flag and tests its old value in one step. Empty addresses have returned before this,
  // so they don't start the wait.
  if (std::exchange(s_requesting.Get(), true)) return;
  if (!OpenAddress(address)) ShowAddress(address);
  // Only this call clears the flag, so it must also run when the address was shown in a popup
  // instead.
  CallAfter(AppService::instance(), kBrowserStartSeconds, [] { s_requesting = false; });
}

}  // namespace Viza
