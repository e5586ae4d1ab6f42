#pragma once
#include <array>
#include <functional>
#include <string_view>

#include "core/objects/persistent_singleton.h"

namespace Viza {

/// Asks the player once for a review in the store, at three points of the main quests.
class AppReview : public PersistentSingleton<AppReview> {
 public:
  static constexpr std::string_view PrefsKey = "AppReview_Done";
  static constexpr std::array triggerQuestSequences = {21, 42, 55};

  void Init() override;

  bool IsDone() const { return m_done; }
  /// A main quest was completed: after some of them the question comes.
  void SetTrigger(int questSequence);
  /// Leads to the review. Whatever the player does there, the question never comes again.
  void GotoReview(std::function<void()> onFinished);
  /// The player doesn't want to be asked again.
  void Skip() { MarkDone(); }

 private:
  Routine Review();
  void MarkDone();

  bool m_done = false;
  std::function<void()> m_onFinished;
  RoutineHandle m_routine;
};

}  // namespace Viza
