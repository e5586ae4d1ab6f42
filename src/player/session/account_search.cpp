#include "player/session/account_search.h"

#include <algorithm>
#include <sstream>

#include "core/device/prefs.h"

namespace Viza {

std::vector<Authtypes> AccountSearch::GetUsedProviders() {
  std::vector<Authtypes> known;
  std::ranges::copy_if(kProviders, std::back_inserter(known), [](Authtypes provider) {
    return !GetSocialSignIn(provider).StoredAccountId().empty();
  });
  return known;
}

bool AccountSearch::TryStart() {
  const Authtypes here = PlayFabAuthService::AuthType();
  const bool hasSignedInBefore = here != Authtypes::None || PlayFabAuthService::HasSignedOut();
  m_untriedMethods = GetUsedProviders();
  if (m_untriedMethods.empty() || (hasSignedInBefore && !PlayFabAuthService::HasServerAddressChanged())) {
    m_untriedMethods.clear();
    return false;
  }
  m_untriedMethods.insert(m_untriedMethods.begin(), Authtypes::Silent);
  const Authtypes first = here == Authtypes::None ? PlayFabAuthService::LegacyAuthType() : here;
  std::ranges::stable_partition(m_untriedMethods,
                                [first](Authtypes signInMethod) { return signInMethod == first; });
  return m_isRunning = m_hasStarted = true;
}

bool AccountSearch::TryStartAfterFailedSignIn() {
  m_untriedMethods = GetUsedProviders();
  m_untriedMethods.insert(m_untriedMethods.begin(), Authtypes::Silent);
  std::erase(m_untriedMethods, PlayFabAuthService::AuthType());
  if (m_untriedMethods.empty() || std::exchange(m_hasStarted, true)) return false;
  hasSignInMethodFailed = true;
  return m_isRunning = true;
}

std::optional<Authtypes> AccountSearch::TakeNextMethod() {
  if (m_untriedMethods.empty()) return FinishWithLastPlayed();
  const Authtypes signInMethod = m_untriedMethods.front();
  m_untriedMethods.erase(m_untriedMethods.begin());
  return signInMethod;
}

/// Returns how many other accounts were played on this device after `playFabId`, or npos if that isn't known.
static std::size_t CountAccountsOpenedSince(const std::string& playFabId) {
  std::istringstream players(std::string(Prefs::OpenedAccounts) + " " +
                             std::string(Prefs::CachedPlayer::PlayFabId));
  std::size_t count = 0;
  for (std::string player; players >> player && player != playFabId;) ++count;
  return players ? count : std::string::npos;
}

void AccountSearch::RememberOpenedAccount(const std::string& playFabId) {
  constexpr int kMaxAccounts = 10;
  std::istringstream players(Prefs::OpenedAccounts);
  std::string accounts = playFabId;
  int count = 1;
  for (std::string player; players >> player && count < kMaxAccounts;)
    if (player != playFabId) accounts += " " + player, ++count;
  Prefs::OpenedAccounts = accounts;
}

std::optional<Authtypes> AccountSearch::FinishWithLastPlayed() {
  m_isRunning = false;
  const std::vector<FoundAccount> found = std::exchange(m_foundAccounts, {});
  const auto last = std::ranges::min_element(
      found, {}, [](const FoundAccount& one) { return CountAccountsOpenedSince(one.playFabId); });
  const bool mayHaveOtherAccount = hasSignInMethodFailed || reportBan;
  if (last == found.end() || (mayHaveOtherAccount && CountAccountsOpenedSince(last->playFabId) > 0))
    return {};
  reportBan = {};
  return last->signInMethod;
}

}  // namespace Viza
