#include "player/backend/ask_until_answered.h"

#include <algorithm>

#include "engine/outcome.h"

namespace Viza {

Routine AskUntilAnswered(std::function<void(std::function<void()>, std::function<void()>)> ask) {
  constexpr float kShortest = 0.5f, kLongest = 10;  // seconds between two questions
  for (float pause = kShortest;; pause = std::min(2 * pause, kLongest)) {
    const Outcome answer;
    ask(answer.Success(), answer.Failure());
    co_await answer;
    if (answer.Succeeded()) co_return;
    co_await Seconds{pause};
  }
}

}  // namespace Viza
