#include "player/session/account_search.h"

#include <algorithm>
#include <sstream>

#include "core/device/prefs.h"

namespace Viza {

std::vector<Authtypes> AccountSearch::KnownProviders() {
  std::vector<Authtypes> known;
  std::ranges::copy_if(kProviders, std::back_inserter(known),
                       [](Authtypes provider) { return !KitOf(provider).KnownId().empty(); });
  return known;
}

bool AccountSearch::Begin() {
  const Authtypes here = PlayFabAuthService::AuthType();
  const bool isKnown = here != Authtypes::None || PlayFabAuthService::HasLeftAccount();
  m_waysLeft = KnownProviders();
  if (m_waysLeft.empty() || (isKnown && !PlayFabAuthService::WasElsewhere())) {
    m_waysLeft.clear();
    return false;
  }
  m_waysLeft.insert(m_waysLeft.begin(), Authtypes::Silent);
  const Authtypes first = here == Authtypes::None ? PlayFabAuthService::OldAuthType() : here;
  std::ranges::stable_partition(m_waysLeft, [first](Authtypes way) { return way == first; });
  return m_isGoingOn = m_hasBegun = true;
}

bool AccountSearch::BeginAfterAll() {
  m_waysLeft = KnownProviders();
  m_waysLeft.insert(m_waysLeft.begin(), Authtypes::Silent);
  std::erase(m_waysLeft, PlayFabAuthService::AuthType());
  if (m_waysLeft.empty() || std::exchange(m_hasBegun, true)) return false;
  hasGivenUpWay = true;
  return m_isGoingOn = true;
}

std::optional<Authtypes> AccountSearch::NextWay() {
  if (m_waysLeft.empty()) return WayToLastPlayed();
  const Authtypes way = m_waysLeft.front();
  m_waysLeft.erase(m_waysLeft.begin());
  return way;
}

/// Returns how many other accounts were played on this device after `playFabId`, or npos if that isn't known.
static std::size_t AgeOf(const std::string& playFabId) {
  std::istringstream players(std::string(Prefs::OpenedAccounts) + " " +
                             std::string(Prefs::CachedPlayer::PlayFabId));
  std::size_t age = 0;
  for (std::string player; players >> player && player != playFabId;) ++age;
  return players ? age : std::string::npos;
}

void AccountSearch::NoteOpened(const std::string& playFabId) {
  constexpr int kMost = 10;
  std::istringstream players(Prefs::OpenedAccounts);
  std::string noted = playFabId;
  int count = 1;
  for (std::string player; players >> player && count < kMost;)
    if (player != playFabId) noted += " " + player, ++count;
  Prefs::OpenedAccounts = noted;
}

std::optional<Authtypes> AccountSearch::WayToLastPlayed() {
  m_isGoingOn = false;
  const std::vector<FoundAccount> found = std::exchange(m_found, {});
  const auto last =
      std::ranges::min_element(found, {}, [](const FoundAccount& one) { return AgeOf(one.playFabId); });
  const bool mayBeAnother = hasGivenUpWay || tellBan;
  if (last == found.end() || (mayBeAnother && AgeOf(last->playFabId) > 0)) return {};
  tellBan = {};
  return last->way;
}

}  // namespace Viza
