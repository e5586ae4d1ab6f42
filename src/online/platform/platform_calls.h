#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Viza {

/// How a simulated service responds to calls.
enum class SimulatedResponse { Succeed, Fail, Wait };

/// A call to an external service.
class PlatformCall {
 public:
  bool IsRunning() const { return *m_state == State::Pending; }
  bool HasSucceeded() const { return *m_state == State::Succeeded; }

 private:
  friend class PlatformCalls;
  enum class State { Pending, Succeeded, Failed };
  std::shared_ptr<State> m_state = std::make_shared<State>(State::Pending);
};

/// The calls to a simulated external service. Each ends at most once, and never before `Begin` has returned.
class PlatformCalls {
 public:
  /// Sets how calls end from now on, including those that are still waiting.
  void SetResponse(SimulatedResponse response);

  PlatformCall Begin(std::function<void(bool succeeded)> onEnd = {});

 private:
  struct PendingCall {
    PlatformCall call;
    std::function<void(bool)> onEnd;
  };
  void End(PendingCall open) const;

  SimulatedResponse m_response = SimulatedResponse::Succeed;
  std::vector<PendingCall> m_pendingCalls;
};

}  // namespace Viza
