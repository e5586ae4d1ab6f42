#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/routine.h"

namespace Viza {

/// What a check says to the player, through the popups of the scene that runs it.
struct StartCheckDialogs {
  using Action = std::function<void()>;
  std::function<void(std::string_view title, std::string_view text, Action onClosed)> alert;
  /// The server can't be reached. Only hard checks call this and the next.
  std::function<void(Action onClosed)> tellOffline;
  /// Calls `onYes` or `onNo`, once.
  std::function<void(std::string_view title, std::string_view text, Action onYes, Action onNo)> ask;
};

/// Base of the checks that ask the content server for a small text before the game may go on. Its owner
/// repeats Check until the state is Checked.
class StartCheck {
 public:
  enum class State { None, Checking, Failed, Checked };

  virtual ~StartCheck() = default;

  /// A soft check passes when the server can't be reached. A hard one fails, and from the seventh time on it
  /// asks the player first.
  Routine Check(bool hardCheck);
  bool HasPassed() const { return m_state == State::Checked; }
  void GoToNext() { m_state = State::Checked; }

 protected:
  /// The state may live elsewhere than in the check.
  StartCheck(State& state, const StartCheckDialogs& dialogs, std::string address)
      : m_state(state), m_dialogs(dialogs), m_address(std::move(address)) {}

  /// False when the text makes no sense. Otherwise it decides about the state.
  virtual bool Take(const std::string& text, bool hardCheck) = 0;

  State& m_state;
  const StartCheckDialogs m_dialogs;

 private:
  static constexpr int maxTryCount = 5;

  void Fail(bool hardCheck);

  const std::string m_address;
  int tryCount = 0;
};

/// Reads a whole number between blanks; 0 when there is none.
int ToNumber(std::string_view text);

}  // namespace Viza
