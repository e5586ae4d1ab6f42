// What can happen on the tutorial's timeline, a small class for each kind of clip.
#include "core/app_service.h"
#include "core/kits/tracking_manager.h"
#include "core/sound/play_sound.h"
#include "engine/draw/camera.h"
#include "engine/ui/input.h"
#include "texts/texts.h"
#include "tutorial/guide_ui.h"
#include "tutorial/timeline.h"
#include "tutorial/tutorial_state_machine.h"

namespace Viza {

// ---- What the player sees

/// The middle of what the guide display knows by this name; elsewhere where the clip itself says.
static Vec2 UpdateTargetViewportPosition(std::string_view target, Vec2 additionalDiff, Vec2 otherwise) {
  const SceneObject* object = GuideUI::command->FindTarget(target);
  if (!object) return otherwise;
  const Vec2 centre = object->ToWorld() * object->LocalBox().Centre();
  return Camera::Main().WorldToViewport(centre + additionalDiff);
}

/// Base of what is shown beside an element of the scene.
class SingleTargetClip : public TimelineClip {
 protected:
  Vec2 TargetPosition() const {
    return UpdateTargetViewportPosition(target, additionalDiff, viewportPosition);
  }
  std::string target;
  Vec2 additionalDiff;  // in world units
  Vec2 viewportPosition{0.5f, 0.74f};
  COMPONENT(SingleTargetClip, TimelineClip, target, additionalDiff, viewportPosition)
};

class DialogueClip : public SingleTargetClip {
  void OnClipPlay() override {
    GuideUI::command->ShowDialogue(Texts::GetTutorialText(textKey), fxAppearTime, showTouchIcon,
                                   TargetPosition());
    AppService::Tracking().Event(NameOf(textKey));
    if (textKey == kValues<TutoTextKey>.back().value)
      AppService::Tracking().Event("First_Ingame_Tutorial_Last_Step_Done");
  }
  void OnClipStop() override { GuideUI::command->HideDialogue(); }

  TutoTextKey textKey{};
  float fxAppearTime = 0.3f;
  bool showTouchIcon = false;
  COMPONENT(DialogueClip, SingleTargetClip, textKey, fxAppearTime, showTouchIcon)
};
REGISTER_COMPONENT(DialogueClip);

/// The few words beside a highlight.
DEFINE_ENUM(TutoHighlightTextKey, None, Monsters, Summon, Soul, PowerUp)

class HighlightClip : public SingleTargetClip {
  void OnClipPlay() override { GuideUI::command->ShowHighlightWithText(TargetPosition(), diameter, Text()); }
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
  COMPONENT(HighlightClip, SingleTargetClip, textKey, diameter)
};
REGISTER_COMPONENT(HighlightClip);

class EffectClip : public SingleTargetClip {
  void OnClipPlay() override { GuideUI::command->ShowEffect(type, TargetPosition(), diameter); }
  void OnClipStop() override { GuideUI::command->HideEffect(); }

  GuideEffectTypes type{};
  float diameter = 192;
  COMPONENT(EffectClip, SingleTargetClip, type, diameter)
};
REGISTER_COMPONENT(EffectClip);

class DragAndDropClip : public SingleTargetClip {
  void OnClipPlay() override {
    GuideUI::command->ShowDragAndDrop(TargetPosition(), UpdateTargetViewportPosition(subTarget, {}, {}),
                                      draggingTime);
  }
  void OnClipStop() override { GuideUI::command->HideDragAndDrop(); }

  std::string subTarget;
  float draggingTime = 0.8f;
  COMPONENT(DragAndDropClip, SingleTargetClip, subTarget, draggingTime)
};
REGISTER_COMPONENT(DragAndDropClip);

// ---- What moves the battle on, once, however often the timeline comes by

class OnceClip : public TimelineClip {
  void OnClipFrame() override {
    if (!std::exchange(isClipPlayed, true)) Act();
  }
  virtual void Act() = 0;
  bool isClipPlayed = false;
  COMPONENT(OnceClip, TimelineClip)
};

class SetProgressClip : public OnceClip {
  void Act() override {
    if (auto* machine = TutorialStateMachine::Instance()) machine->SetTutorialGameState(gameState, progress);
  }
  GameState gameState{};
  int progress = 0;
  COMPONENT(SetProgressClip, OnceClip, gameState, progress)
};
REGISTER_COMPONENT(SetProgressClip);

class CallFunctionClip : public OnceClip {
  void Act() override {
    if (auto* machine = TutorialStateMachine::Instance()) machine->Call(functionName);
  }
  std::string functionName;
  COMPONENT(CallFunctionClip, OnceClip, functionName)
};
REGISTER_COMPONENT(CallFunctionClip);

// ---- What waits for the player

class WaitForProgressClip : public TimelineClip {
  bool Waits() const override { return true; }
  bool IsDone() const override {
    const auto* machine = TutorialStateMachine::Instance();
    return !machine || machine->HasReached(gameState, progress);
  }
  void OnClipStop() override {
    if (!IsDone()) GetTimeline()->Replay(*this);
  }
  GameState gameState{};
  int progress = 0;
  COMPONENT(WaitForProgressClip, TimelineClip, gameState, progress)
};
REGISTER_COMPONENT(WaitForProgressClip);

class WaitForTouchClip : public TimelineClip {
  bool Waits() const override { return true; }
  void OnClipFrame() override { isTouched = isTouched || CurrentInput().TouchBegan(); }
  void OnClipStop() override {
    isTouched = isTouched || CurrentInput().TouchBegan();
    if (!isTouched) return GetTimeline()->Replay(*this);
    PlaySound("TutoGuideTouch");
  }
  bool isTouched = false;
  COMPONENT(WaitForTouchClip, TimelineClip)
};
REGISTER_COMPONENT(WaitForTouchClip);

}  // namespace Viza
