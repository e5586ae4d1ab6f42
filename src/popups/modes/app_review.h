#pragma once
#include <array>
#include <functional>
#include <string_view>

#include "core/objects/persistent_singleton.h"

namespace Viza {

/// Asks the player to review the game in the store, after certain main quests. Stops asking once the player
/// has agreed, or has chosen not to be asked again.
class AppReview : public PersistentSingleton<AppReview> {
 public:
  static constexpr std::string_view PrefsKey = "AppReview_Done";
  static constexpr std::array triggerQuestSequences = {21, 42, 55};

  void Init() override;

  bool IsDone() const { return m_done; }
  /// Called when the player has received the reward of a main quest. Asks for a review if the quest is one of
  /// `triggerQuestSequences` and the player may still be asked.
  void SetTrigger(int questSequence);
  /// Opens the store's review. The player isn't asked again, whatever the result.
  void GotoReview(std::function<void()> onFinished);
  /// Called if the player doesn't want to be asked again.
  void Skip() { MarkDone(); }

 private:
  Routine OpenStoreReview();
  void MarkDone();

  bool m_done = false;
  std::function<void()> m_onFinished;
  RoutineHandle m_routine;
};

}  // namespace Viza
