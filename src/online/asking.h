#pragma once
#include <functional>
#include <limits>

#include "engine/routine.h"

namespace Viza {

/// How a question ended. Refusal: the services have spoken, and would say the same again.
enum class Heard { Answer, Refusal, Nothing };
using OnHeard = std::function<void(Heard)>;

/// How long somebody goes on asking, and how often.
struct Patience {
  double seconds = std::numeric_limits<double>::infinity();  // since the last answer
  float pause = 0.5f, longestPause = 10;                     // each is twice the one before
  std::function<bool()> isWanted = {};                       // none: always
};

/// Says when a question is asked again, and when it is given up.
class AskingPace {
 public:
  explicit AskingPace(Patience patience);
  void OnEnd(Heard heard);  // of an attempt
  bool IsWanted() const { return !m_patience.isWanted || m_patience.isWanted(); }
  bool IsDue() const;
  /// For a question of that lived second.
  bool IsOver(double since = 0) const;

 private:
  Patience m_patience;
  float m_pause;
  double m_heardAt, m_next = 0;  // in lived seconds
};

/// One attempt; it calls `end` once, or never when its session is over.
using Attempt = std::function<void(const OnHeard& end)>;

/// The way to ask for what a screen can't do without: again and again, until an answer or a refusal comes, or
/// the patience ends. `onEnd` hears which; it hears nothing when the host of the routine has gone.
Routine GoOnAsking(Attempt attempt, Patience patience = {}, OnHeard onEnd = {});
/// The same where an attempt is a routine of its own.
Routine GoOnAsking(std::function<Routine(Heard& heard)> attempt, Patience patience = {}, OnHeard onEnd = {});

}  // namespace Viza
