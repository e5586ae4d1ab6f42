#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Viza {

/// How a simulated service responds to calls.
enum class KitAnswer { Succeed, Fail, Wait };

/// A call to an external service.
class KitCall {
 public:
  bool StillGoing() const { return *m_state == State::Going; }
  bool HasSucceeded() const { return *m_state == State::Succeeded; }

 private:
  friend class KitCalls;
  enum class State { Going, Succeeded, Failed };
  std::shared_ptr<State> m_state = std::make_shared<State>(State::Going);
};

/// The calls to a simulated external service. Each ends at most once, and never before `Begin` has returned.
class KitCalls {
 public:
  /// Sets how calls end from now on, including those that are still waiting.
  void SetAnswer(KitAnswer answer);

  KitCall Begin(std::function<void(bool succeeded)> onEnd = {});

 private:
  struct Open {
    KitCall call;
    std::function<void(bool)> onEnd;
  };
  void End(Open open) const;

  KitAnswer m_answer = KitAnswer::Succeed;
  std::vector<Open> m_waiting;
};

}  // namespace Viza
