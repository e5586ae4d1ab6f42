#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Viza {

/// How a stand-in answers.
enum class KitAnswer { Succeed, Fail, Wait };

/// A call to an outside kit, for a routine to await.
class KitCall {
 public:
  bool StillGoing() const { return *m_state == State::Going; }
  bool HasSucceeded() const { return *m_state == State::Succeeded; }

 private:
  friend class KitCalls;
  enum class State { Going, Succeeded, Failed };
  std::shared_ptr<State> m_state = std::make_shared<State>(State::Going);
};

/// The calls to a stand-in for an outside kit. Each ends exactly once, on a later frame.
class KitCalls {
 public:
  /// How calls end from now on; those that wait are answered too.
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
