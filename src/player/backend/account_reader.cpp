#include "player/backend/account_reader.h"

#include <algorithm>

#include "core/popups/spinner_popup.h"
#include "engine/log.h"
#include "online/accounts/account_client.h"
#include "player/backend/callbacks.h"
#include "player/backend/clan_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data_ready.h"
#include "records/functions/server_function.h"

namespace Viza {

void AccountReader::RunCallbacks(std::size_t count) {
  const auto end = m_waitingCallbacks.begin() + static_cast<std::ptrdiff_t>(count);
  const std::vector<Action> callbacks(m_waitingCallbacks.begin(), end);
  m_waitingCallbacks.erase(m_waitingCallbacks.begin(), end);
  for (const Action& then : callbacks) CatchAndLog("callback after reading the account", [&] { Run(then); });
}

/// Reads the account until no callers are waiting. Each read only counts for the callers that were waiting
/// when it began.
Routine AccountReader::ReadForWaitingCallers() {
  const auto isSignedIn = [] { return AccountClient::Instance().IsSignedIn(); };
  while (!m_waitingCallbacks.empty()) {
    std::size_t count = m_waitingCallbacks.size();
    const auto attempt = [&](const RequestCallback& end) {
      count = m_waitingCallbacks.size();
      read(end);
    };
    co_await RunWithRetries(attempt, {.isStillNeeded = isSignedIn});
    RunCallbacks(count);
  }
}

void AccountReader::Reload(Action then) {
  m_waitingCallbacks.push_back(std::move(then));
  if (!m_readRoutine.IsRunning()) StartRoutine(ReadForWaitingCallers(), m_readRoutine);
}

void AccountReader::ReloadOutdatedData(std::string_view reason, Action then) {
  if (reason != kContentOutdated) return Reload(std::move(then));
  PlayFabCommunicator::LoadTitleData([this, then = std::move(then)](RequestResult) { Reload(then); });
}

Routine AccountReader::WaitThenReloadWithClan() {
  co_await Until{[] { return *isPlayerDataReady; }};
  Reload();
  ClanComponent::Load();  // the account's data doesn't include the clan
}
void AccountReader::ReloadWithClanWhenReady() { StartRoutine(WaitThenReloadWithClan(), m_clanReloadRoutine); }

void AccountReader::CancelAll() {
  m_waitingCallbacks.clear();
  m_readRoutine.Stop();
  m_clanReloadRoutine.Stop();
}

void AccountReader::RunWhenUpToDate(Action then) {
  if (m_waitingCallbacks.empty()) return then();
  Reload([hideSpinner = ShowSpinner(), then = std::move(then)] {
    hideSpinner();
    then();
  });
}

}  // namespace Viza
