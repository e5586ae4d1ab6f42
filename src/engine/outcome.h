#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "engine/using_engine.h"

namespace Engine {

/// Allows a routine to wait for a call that ends with one of two callbacks. These may outlive the routine.
class Outcome {
 public:
  std::function<void()> SuccessCallback() const {
    return [state = m_state] { *state = true; };
  }
  std::function<void()> FailureCallback() const {
    return [state = m_state] { *state = false; };
  }
  bool IsRunning() const { return !m_state->has_value(); }
  bool Succeeded() const { return m_state->value_or(false); }

 private:
  std::shared_ptr<std::optional<bool>> m_state = std::make_shared<std::optional<bool>>();
};

}  // namespace Engine
