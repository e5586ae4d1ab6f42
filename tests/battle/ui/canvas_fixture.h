#pragma once
#include "battle/ui/canvas/game_ui_canvas.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "fixtures/one_scene.h"
#include "fixtures/trial_battle.h"
#include "player/changes/player_cache.h"

namespace Viza {

/// A battle that stays in the same phase, with its interface.
class CanvasTest : public OneScene {
 protected:
  void StartBattleWithCanvas(const char* canvasName = "battle/GameUICanvas", GameMode mode = GameMode::Battle,
                             const std::string& room = "") {
    auto machine = std::make_unique<FixedPhaseStateMachine>(GameState::Wave);
    battle = StartBattle(std::move(machine), 0, mode, kTestHand, room).battle.get();
    for (Player* side : battle->sides) side->HP = 3;
    phase().waveRound = 1;
    ShowInterface(canvasName);
  }
  /// Opens the interface, as when the battle begins or a player rejoins it.
  void ShowInterface(const char* canvasName = "battle/GameUICanvas") {
    SceneObject& object = Instantiate(canvasName);
    canvas = object.Get<GameUICanvas>();
    canvas->Bind(*battle);
    canvas->Init();
    canvas->SetIntro();
    RunFrames(30);
  }
  GameStateInfo& phase() { return battle->GSM->gameStateInfo; }

  template <class T>
  std::vector<T*> FindWidgets() {
    std::vector<T*> found;
    canvas->Object().CollectHereAndBelow(found, true);
    return found;
  }
  template <class T>
  T& GetWidget() {
    return *FindWidgets<T>().front();
  }
  /// Returns the visible texts below an object.
  static std::vector<std::string> TextsOf(const SceneObject& object) {
    std::vector<Label*> labels;
    object.CollectHereAndBelow(labels);
    std::vector<std::string> texts;
    for (const Label* label : labels)
      if (!label->text.GetDisplayedText().empty()) texts.push_back(label->text.GetDisplayedText());
    return texts;
  }
  static bool ShowsText(const SceneObject& object, std::string_view text) {
    return object.IsActiveInScene() && std::ranges::count(TextsOf(object), text) > 0;
  }

  Battle* battle = nullptr;
  GameUICanvas* canvas = nullptr;
};

}  // namespace Viza
