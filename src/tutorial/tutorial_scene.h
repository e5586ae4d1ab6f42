#pragma once
#include "battle/scene/game_scene.h"
#include "engine/draw/label.h"
#include "tutorial/guide_ui.h"

namespace Viza {

class DialogueForm;
class DragAndDropForm;
class EffectForm;
class HighlightForm;
class Timeline;

/// A new player's first battle. It is offline and follows a timeline that shows hints. Then the lobby opens.
class TutorialScene : public GameScene, public ITutorialGuideUI {
 public:
  void OnCreated() override;
  void OnStarted() override { StartRoutine(PrepareAndStartBattle()); }
  void OnFixedStep() override;
  void OnDestroyed() override;

  /// Asks whether to skip the tutorial.
  void ShowQuitPopup();
  void ShowSurrenderPopup() override { ShowQuitPopup(); }
  void LeaveToHome();
  void LeaveGame() override { LeaveToHome(); }

  void ShowDialogue(std::string_view text, float fxAppearTime, bool showTouchIcon,
                    Vec2 viewportPosition) override;
  void HideDialogue() override;
  void ShowHighlightWithText(Vec2 viewportPosition, float diameter, std::string_view text) override;
  void HideHighlight() override;
  void ShowEffect(GuideEffectTypes type, Vec2 viewportPosition, float diameter) override;
  void HideEffect() override;
  void ShowDragAndDrop(Vec2 startViewportPosition, Vec2 endViewportPosition, float draggingTime) override;
  void HideDragAndDrop() override;
  void SetMood(GuideMood mood) override;
  const SceneObject* FindTarget(std::string_view name) const override;

 protected:
  std::unique_ptr<Battle> CreateBattle() override;

 private:
  Routine PrepareAndStartBattle();
  void RegisterTargets();

  Ref<Timeline> timeline;
  Ref<Label> quitButtonText;
  Ref<DialogueForm> dialogueForm;
  Ref<HighlightForm> highlightForm;
  Ref<EffectForm> effectForm;
  Ref<DragAndDropForm> dragAndDropForm;
  std::map<std::string, Ref<SceneObject>, std::less<>> m_targets;
  COMPONENT(TutorialScene, GameScene, timeline, quitButtonText, dialogueForm, highlightForm, effectForm,
            dragAndDropForm, ShowQuitPopup)
};

}  // namespace Viza
