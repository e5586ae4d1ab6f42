#pragma once
#include "battle/core/towers/normal_tower_base.h"
#include "engine/draw/camera.h"
#include "tutorial/timeline.h"
#include "tutorial/tutorial_scene.h"
#include "tutorial/tutorial_state_machine.h"
#include "worlds/one_scene.h"

namespace Viza {

/// Records the hints of the tutorial and forwards them to the screen.
struct Hints final : ITutorialGuideUI {
  struct Drag {
    Vec2 from, to;
  };
  std::string text;
  std::vector<std::string> told;  // all lines of dialogue so far
  bool isTouchAsked = false;
  std::optional<Vec2> finger;
  std::optional<Drag> drag;

  explicit Hints(ITutorialGuideUI& screen) : m_screen(screen) {}
  void ShowDialogue(std::string_view line, float time, bool showTouchIcon, Vec2 at) override {
    text = told.emplace_back(line);
    isTouchAsked = showTouchIcon;
    m_screen.ShowDialogue(line, time, showTouchIcon, at);
  }
  void HideDialogue() override {
    text.clear();
    isTouchAsked = false;
    m_screen.HideDialogue();
  }
  void ShowHighlightWithText(Vec2 at, float diameter, std::string_view word) override {
    m_screen.ShowHighlightWithText(at, diameter, word);
  }
  void HideHighlight() override { m_screen.HideHighlight(); }
  void ShowEffect(GuideEffectTypes type, Vec2 at, float diameter) override {
    finger = at;
    m_screen.ShowEffect(type, at, diameter);
  }
  void HideEffect() override {
    finger.reset();
    m_screen.HideEffect();
  }
  void ShowDragAndDrop(Vec2 from, Vec2 to, float draggingTime) override {
    drag = {from, to};
    m_screen.ShowDragAndDrop(from, to, draggingTime);
  }
  void HideDragAndDrop() override {
    drag.reset();
    m_screen.HideDragAndDrop();
  }
  void SetMood(GuideMood mood) override { m_screen.SetMood(mood); }
  const SceneObject* FindTarget(std::string_view name) const override { return m_screen.FindTarget(name); }

 private:
  ITutorialGuideUI& m_screen;
};

/// A new player in the tutorial. The game runs at only ten frames per second, because some tests play the
/// whole tutorial many times.
class InTheTutorial : public OneScene {
 protected:
  InTheTutorial() {
    world.GetStage().LoadScene("TutorialScene");
    Frames(2);
    scene = dynamic_cast<TutorialScene*>(GameScene::Instance());
    hints.emplace(*scene);
    GuideUI::command = &*hints;
  }
  bool IsOver() const { return !scene->Object().GetBelow<Timeline>()->IsValid(); }
  Player& Own() { return scene->battle->Player; }

  void Wait(float time) {
    for (const float end = seconds + time - 0.01f; seconds < end && !IsOver(); seconds += kFrame)
      world.RunFrame(kFrame);
  }
  void Touch(Vec2 viewport) {
    NextInput().MouseDown(viewport * ScreenSize());
    Wait(kFrame);
    NextInput().MouseUp(viewport * ScreenSize());
    Wait(kFrame);
  }
  void Drag(Vec2 from, Vec2 to) {
    NextInput().MouseDown(from * ScreenSize());
    Wait(kFrame);
    NextInput().MouseMove(to * ScreenSize());
    Wait(4 * kFrame);
    NextInput().MouseUp(to * ScreenSize());
    Wait(kFrame);
  }
  /// Waits until the player has read the text, if it is new. Otherwise follows the hint on the screen.
  void Obey() {
    constexpr float kLettersASecond = 25;
    if (m_read != hints->told.size()) {
      m_read = hints->told.size();
      Wait(0.3f + static_cast<float>(hints->text.size()) / kLettersASecond);
    } else if (hints->drag) {
      Drag(hints->drag->from, hints->drag->to);
    } else if (hints->finger) {
      Touch(*hints->finger);
    } else if (hints->isTouchAsked) {
      Touch({0.5f, 0.74f});
    } else {
      Wait(kFrame);
    }
  }
  Vec2 PlaceOf(const std::string& target) const {
    const SceneObject* object = hints->FindTarget(target);
    return object ? Camera::Main().WorldToViewport(object->WorldPosition()) : Vec2{0.5f, 0.5f};
  }

  static constexpr float kFrame = 0.1f;
  TutorialScene* scene;
  std::optional<Hints> hints;
  float seconds = 0;

 private:
  std::size_t m_read = 0;
};

}  // namespace Viza
