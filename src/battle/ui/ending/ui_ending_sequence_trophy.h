#pragma once
#include "engine/draw/label.h"

namespace Viza {

/// Counts up to the number of trophies that one of the two players has won or lost.
class UIEndingSequenceTrophy : public Component {
 public:
  void TriggerTrophyCount(int count);
  void OnFrame() override;

 private:
  static constexpr float kIdle = -1, AnimTime = 0.7f;
  Ref<Label> signText, countText;
  float trophyCount = kIdle, accTime = 0;
  COMPONENT(UIEndingSequenceTrophy, Component, signText, countText)
};

}  // namespace Viza
