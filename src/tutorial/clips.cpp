// Clips for the tutorial's timeline.
#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/sound/play_sound.h"
#include "engine/draw/camera.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/stage.h"
#include "engine/ui/input.h"
#include "player/guidance/focus_rect.h"
#include "texts/battle.h"
#include "texts/towers.h"
#include "texts/tuto_text_key.h"
#include "tutorial/guide_ui.h"
#include "tutorial/timeline.h"
#include "tutorial/tutorial_state_machine.h"

namespace Viza {

// ---- Hints

/// Returns the centre of the target with this name, moved by `additionalDiff`, as a fraction of the screen.
/// Returns `otherwise` if there is no such target.
static Vec2 UpdateTargetViewportPosition(std::string_view target, Vec2 additionalDiff, Vec2 otherwise) {
  const SceneObject* object = GuideUI::command->FindTarget(target);
  return object ? GuidanceHelper::GetFocusRect(*object, additionalDiff).ViewportPosition : otherwise;
}

/// Base class of clips that show a hint at an element of the scene.
class HintClip : public TimelineClip {
 public:
  /// Moves the hint after the window was resized, even while the timeline is paused. Waits one frame, because
  /// the elements only move at the end of the frame.
  void OnFrame() override {
    const bool hasSizeChanged = std::exchange(m_lastScreenSize, ScreenSize()) != ScreenSize();
    if (std::exchange(m_wasResized, hasSizeChanged) && !hasSizeChanged && IsPlaying()) Show();
  }

 protected:
  void OnClipPlay() override { Show(); }
  virtual void Show() = 0;
  Vec2 TargetViewportPosition() const {
    return UpdateTargetViewportPosition(target, additionalDiff, viewportPosition);
  }
  std::string target;
  Vec2 additionalDiff;  // in world units
  Vec2 viewportPosition{0.5f, 0.5f};

 private:
  Vec2 m_lastScreenSize;
  bool m_wasResized = false;
  COMPONENT(HintClip, TimelineClip, target, additionalDiff, viewportPosition)
};

class DialogueClip : public HintClip {
  void OnClipPlay() override {
    HintClip::OnClipPlay();
    AppService::Tracking().Event(NameOf(textKey));
    if (textKey == kValues<TutoTextKey>.back().value)
      AppService::Tracking().Event("First_Ingame_Tutorial_Last_Step_Done");
  }
  void Show() override {
    GuideUI::command->SetMood(mood);
    GuideUI::command->ShowDialogue(Texts::GetTutorialText(textKey), fxAppearTime, showTouchIcon,
                                   TargetViewportPosition());
  }
  void OnClipStop() override { GuideUI::command->HideDialogue(); }

  TutoTextKey textKey{};
  float fxAppearTime = 0.3f;
  bool showTouchIcon = false;
  GuideMood mood{};

 public:
  // Dialogues appear on the opponent's board by default, because few other hints appear there.
  DialogueClip() { target = "Opponent"; }
  COMPONENT(DialogueClip, HintClip, textKey, fxAppearTime, showTouchIcon, mood)
};
REGISTER_COMPONENT(DialogueClip);

/// The short texts beside highlights.
DEFINE_ENUM(TutoHighlightTextKey, None, Monsters, Summon, Soul, PowerUp)

class HighlightClip : public HintClip {
  void Show() override {
    GuideUI::command->ShowHighlightWithText(TargetViewportPosition(), diameter, Text());
  }
  void OnClipStop() override { GuideUI::command->HideHighlight(); }
  std::string_view Text() const {
    switch (textKey) {
      case TutoHighlightTextKey::Monsters:
        return Texts::monsters();
      case TutoHighlightTextKey::Summon:
        return Texts::summon();
      case TutoHighlightTextKey::Soul:
        return Texts::soul();
      case TutoHighlightTextKey::PowerUp:
        return Texts::powerUp();
      default:
        return {};
    }
  }

  TutoHighlightTextKey textKey{};
  float diameter = 240;
  COMPONENT(HighlightClip, HintClip, textKey, diameter)
};
REGISTER_COMPONENT(HighlightClip);

class EffectClip : public HintClip {
  void Show() override { GuideUI::command->ShowEffect(type, TargetViewportPosition(), diameter); }
  void OnClipStop() override { GuideUI::command->HideEffect(); }

  GuideEffectTypes type{};
  float diameter = 192;
  COMPONENT(EffectClip, HintClip, type, diameter)
};
REGISTER_COMPONENT(EffectClip);

class DragAndDropClip : public HintClip {
  void Show() override {
    GuideUI::command->ShowDragAndDrop(TargetViewportPosition(),
                                      UpdateTargetViewportPosition(subTarget, {}, {}), draggingTime);
  }
  void OnClipStop() override { GuideUI::command->HideDragAndDrop(); }

  std::string subTarget;
  float draggingTime = 0.8f;
  COMPONENT(DragAndDropClip, HintClip, subTarget, draggingTime)
};
REGISTER_COMPONENT(DragAndDropClip);

// ---- Clips that act only once, even if the timeline repeats them

class SetProgressClip : public OneShotClip {
  void Act() override {
    if (auto* machine = TutorialStateMachine::Instance())
      machine->SetTutorialGameState(StateOf(step), ProgressOf(step));
  }
  TutorialStep step{};
  COMPONENT(SetProgressClip, OneShotClip, step)
};
REGISTER_COMPONENT(SetProgressClip);

class CallFunctionClip : public OneShotClip {
  void Act() override {
    if (auto* machine = TutorialStateMachine::Instance()) machine->Call(functionName);
  }
  std::string functionName;
  COMPONENT(CallFunctionClip, OneShotClip, functionName)
};
REGISTER_COMPONENT(CallFunctionClip);

/// Shows an instruction while the player follows it.
class TextClip : public OneShotClip {
  void Act() override {
    const SceneObject* status =
        World::Current().GetStage().ActiveScene().Find("TutorialUICanvas/TutorialStatus/TutorialText");
    if (!status) return;
    if (const SceneObject* label = status->Find("Back/Text"))
      label->Get<Label>()->text = Texts::GetTutorialText(textKey);
    m_animator = status->Get<Animator>();
    if (m_animator) m_animator->SetTrigger("Open");
  }
  void OnClipStop() override {
    if (m_animator) m_animator->SetTrigger("Close");
  }
  TutoTextKey textKey{};
  Ref<Animator> m_animator;
  COMPONENT(TextClip, OneShotClip, textKey)
};
REGISTER_COMPONENT(TextClip);

// ---- Clips that hold the timeline until something has happened

class WaitForProgressClip : public TimelineClip {
  bool WaitsForEvent() const override { return true; }
  bool IsDone() const override {
    const auto* machine = TutorialStateMachine::Instance();
    return !machine || machine->HasReached(step);
  }
  void OnClipStop() override {
    if (!IsDone()) GetTimeline()->Replay(*this);
  }
  TutorialStep step{};
  COMPONENT(WaitForProgressClip, TimelineClip, step)
};
REGISTER_COMPONENT(WaitForProgressClip);

class WaitForTouchClip : public TimelineClip {
 public:
  void OnFrame() override {
    isTouched |= IsPlaying() && !TutorialStateMachine::IsPopupOpen() && CurrentInput().HasTouchBegan();
  }

 private:
  bool WaitsForEvent() const override { return true; }
  void OnClipStop() override {
    if (!isTouched) return GetTimeline()->Replay(*this);
    PlaySound("TutoGuideTouch");
  }
  bool isTouched = false;
  COMPONENT(WaitForTouchClip, TimelineClip)
};
REGISTER_COMPONENT(WaitForTouchClip);

}  // namespace Viza
