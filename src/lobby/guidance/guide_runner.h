#pragma once
#include "core/objects/persistent_singleton.h"
#include "lobby/guidance/ui_guidance.h"

namespace Viza {

/// Plays the guides of the lobby. It survives scene changes, because a guide may lead into a battle.
class GuideRunner : public PersistentSingleton<GuideRunner> {
 public:
  void Init() override;
  bool Ongoing() const { return !_guideSequence.CommandQueue.empty(); }
  GuidanceTrigger OngoingTrigger() const {
    return Ongoing() ? *_guideSequence.Trigger : GuidanceTrigger::Nothing;
  }
  void StartGuide(GuideSequence sequence);
  void ForceStop();
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  /// The popup on top of the scene, or null.
  static Popup* FrontPopup();
  Routine GuideAsync(GuideSequence sequence);
  void EndProcess();

  Routine PlayCommandAsync(GuideCommand command);
  Routine PlayAtTarget(GuideCommand command);
  Routine PlayFreeDailyDealAsync(GuideCommand command);
  Routine PlayClaimAttendanceRewardAsync(GuideCommand command);
  Routine WaitChangedScene();

  Ref<UIGuidance> _ui;
  // The current guide; its first command is the current step. Has no trigger if no guide is running.
  GuideSequence _guideSequence;
  RoutineHandle _process;
  Ref<GuidanceTarget> _target;  // the current or last target
  bool _activeSceneChanged = false;
  COMPONENT(GuideRunner, Component)
};

}  // namespace Viza
