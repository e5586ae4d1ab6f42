#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/routine.h"

namespace Viza {

/// The dialogs of a check, provided by the code that runs it.
struct StartCheckDialogs {
  using Action = std::function<void()>;
  std::function<void(std::string_view title, std::string_view text, Action onClosed)> alert;
  /// Reports that the server can't be reached. Only hard checks use this and `ask`.
  std::function<void(Action onClosed)> showOfflineMessage;
  /// Calls `onYes` or `onNo`, once.
  std::function<void(std::string_view title, std::string_view text, Action onYes, Action onNo)> ask;
};

/// Base of the checks that request a small text from the content server. The title screen repeats Check until
/// the state is Checked. The lobby checks the version again from time to time.
class StartCheck {
 public:
  enum class State { None, Checking, Failed, Checked };

  virtual ~StartCheck() = default;

  /// Sends the request. Without a valid reply, a soft check passes and a hard one fails. Every seventh
  /// failure of a hard check is reported to the player.
  Routine Check(bool hardCheck);
  bool HasPassed() const { return m_state == State::Checked; }
  void GoToNext() { m_state = State::Checked; }

 protected:
  /// The check stores its state in `state`.
  StartCheck(State& state, const StartCheckDialogs& dialogs, std::string address)
      : m_state(state), m_dialogs(dialogs), m_address(std::move(address)) {}

  /// Reads the server's reply, and sets the state or opens a dialog that sets it. Returns false if the reply
  /// is invalid.
  virtual bool HandleReply(const std::string& text, bool hardCheck) = 0;

  State& m_state;
  const StartCheckDialogs m_dialogs;

 private:
  static constexpr int maxTryCount = 5;

  void HandleFailure(bool hardCheck);

  const std::string m_address;
  int tryCount = 0;
};

/// Reads an integer, ignoring white space around it. Returns 0 if the text isn't a number.
int ToNumber(std::string_view text);

}  // namespace Viza
