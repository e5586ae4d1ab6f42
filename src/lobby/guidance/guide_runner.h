#pragma once
#include "core/objects/persistent_singleton.h"
#include "lobby/guidance/ui_guidance.h"

namespace Viza {

/// Plays the guides of the lobby. It outlasts the scenes, for a guide may lead into a battle.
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
  GuideSequence _guideSequence;  // its first step is the one that is played; no guide: without a trigger
  RoutineHandle _process;
  Ref<GuidanceTarget> _target;  // what it points at, or did last
  bool _activeSceneChanged = false;
  COMPONENT(GuideRunner, Component)
};

}  // namespace Viza
