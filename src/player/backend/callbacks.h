#pragma once
#include <concepts>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>

#include "online/retry.h"

namespace Viza {

template <class... Args>
void Run(const std::function<void(Args...)>& action, const std::type_identity_t<Args>&... args) {
  if (action) action(args...);
}

/// The callback for a failed server function. Its parameters are optional: the reason, which isn't meant for
/// players, and how the request ended.
class ErrorAction {
 public:
  ErrorAction() = default;
  template <class F>
  requires(!std::same_as<F, ErrorAction>)
  ErrorAction(F action) {
    if constexpr (std::constructible_from<bool, F>)
      if (!action) return;
    m_action = [action = std::move(action)](const std::string& reason, RequestResult result) {
      if constexpr (std::invocable<F, const std::string&, RequestResult>) {
        action(reason, result);
      } else if constexpr (std::invocable<F, RequestResult>) {
        action(result);
      } else if constexpr (std::invocable<F, const std::string&>) {
        action(reason);
      } else {
        action();
      }
    };
  }

  void operator()(const std::string& reason = {}, RequestResult result = RequestResult::Refused) const {
    if (m_action) m_action(reason, result);
  }

 private:
  std::function<void(const std::string&, RequestResult)> m_action;
};

}  // namespace Viza
