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
  const auto end = m_waiting.begin() + static_cast<std::ptrdiff_t>(count);
  const std::vector<Action> answered(m_waiting.begin(), end);
  m_waiting.erase(m_waiting.begin(), end);
  for (const Action& then : answered) Guard("callback after reading the account", [&] { Run(then); });
}

/// Reads the account until no callers are waiting. Each read only counts for the callers that were waiting
/// when it began.
Routine AccountReader::ReadWhileOld() {
  const auto isSignedIn = [] { return AccountClient::Instance().IsSignedIn(); };
  while (!m_waiting.empty()) {
    std::size_t count = m_waiting.size();
    const auto attempt = [&](const RequestCallback& end) {
      count = m_waiting.size();
      read(end);
    };
    co_await RunWithRetries(attempt, {.isWanted = isSignedIn});
    RunCallbacks(count);
  }
}

void AccountReader::Reload(Action then) {
  m_waiting.push_back(std::move(then));
  if (!m_reading.IsRunning()) Start(ReadWhileOld(), m_reading);
}

void AccountReader::ReadAfterFailure(std::string_view reason, Action then) {
  if (reason != kOtherContent) return Reload(std::move(then));
  PlayFabCommunicator::LoadTitleData([this, then = std::move(then)](RequestResult) { Reload(then); });
}

Routine AccountReader::WaitUntilReady() {
  co_await Until{[] { return *isPlayerDataReady; }};
  Reload();
  ClanComponent::Load();  // the account's data doesn't include the clan
}
void AccountReader::ReloadWhenReady() { Start(WaitUntilReady(), m_untilReady); }

void AccountReader::End() {
  m_waiting.clear();
  m_reading.Stop();
  m_untilReady.Stop();
}

void AccountReader::WhenUpToDate(Action then) {
  if (m_waiting.empty()) return then();
  Reload([stopWaiting = ShowSpinner(), then = std::move(then)] {
    stopWaiting();
    then();
  });
}

}  // namespace Viza
