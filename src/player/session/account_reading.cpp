#include <algorithm>
#include <vector>

#include "core/popups/spinner_popup.h"
#include "engine/log.h"
#include "engine/outcome.h"
#include "online/accounts/account_client.h"
#include "player/backend/account_component.h"
#include "player/backend/callbacks.h"
#include "player/session/auth_manager.h"

namespace Viza {

using Action = AccountComponent::Action;

/// Those who wait for the account to be read. While there are any, what the game shows of it may be old.
static PerWorld<std::vector<Action>> s_waiting;
static PerWorld<RoutineHandle> s_reading;

/// A read answers only those who waited when it began.
static void Answer(std::size_t count) {
  std::vector<Action>& waiting = s_waiting;
  const std::vector<Action> answered(waiting.begin(), waiting.begin() + static_cast<std::ptrdiff_t>(count));
  waiting.erase(waiting.begin(), waiting.begin() + static_cast<std::ptrdiff_t>(count));
  for (const Action& then : answered) Guard("after the account was read", [&] { Run(then); });
}

static Routine ReadWhileOld() {
  constexpr float kShortest = 0.5f, kLongest = 10;  // seconds between two attempts
  const auto isSignedIn = [] { return AccountClient::Instance().IsSignedIn(); };
  float pause = kShortest;
  while (!s_waiting->empty()) {
    const std::size_t count = s_waiting->size();
    const Outcome read;
    AuthManager::instance().RefreshPlayerData(read.Success(), read.Failure());
    co_await Until{[=] { return !read.StillGoing() || !isSignedIn(); }};
    if (read.Succeeded() || !isSignedIn()) {
      pause = kShortest;
      Answer(count);
    } else {
      co_await Seconds{pause};
      pause = std::min(2 * pause, kLongest);
    }
  }
}

void AccountComponent::ReadAnew(Action then) {
  s_waiting->push_back(std::move(then));
  if (!s_reading->IsRunning()) AuthManager::instance().Start(ReadWhileOld(), s_reading);
}

void AccountComponent::EndReading() {
  s_waiting->clear();
  s_reading->Stop();
}

void AccountComponent::WhenUpToDate(Action then) {
  if (s_waiting->empty()) return then();
  ReadAnew([stopWaiting = ShowSpinner(), then = std::move(then)] {
    stopWaiting();
    then();
  });
}

}  // namespace Viza
