#pragma once
#include <concepts>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>

namespace Viza {

/// Calls what a caller may have left out.
template <class... Args>
void Run(const std::function<void(Args...)>& action, const std::type_identity_t<Args>&... args) {
  if (action) action(args...);
}

/// What a caller does when a server function has failed. It may take the reason, which is no text for
/// players.
class ErrorAction {
 public:
  ErrorAction() = default;
  ErrorAction(std::function<void()> action) {
    if (action) m_action = [action = std::move(action)](const std::string&) { action(); };
  }
  ErrorAction(std::function<void(const std::string& reason)> action) : m_action(std::move(action)) {}
  template <std::invocable F>
  ErrorAction(F action) : ErrorAction(std::function<void()>(std::move(action))) {}
  template <std::invocable<const std::string&> F>
  requires(!std::invocable<F>) ErrorAction(F action) : m_action(std::move(action)) {}

  void operator()(const std::string& reason = {}) const { Run(m_action, reason); }
  /// The same with another step behind it.
  ErrorAction Then(std::function<void()> last) const {
    return [first = *this, last = std::move(last)](const std::string& reason) {
      first(reason);
      Run(last);
    };
  }

 private:
  std::function<void(const std::string&)> m_action;
};

}  // namespace Viza
