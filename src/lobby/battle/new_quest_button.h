#pragma once
#include "engine/component_type.h"
#include "engine/draw/label.h"

namespace Viza {

/// Shows how many of the daily quests are done, until all are done.
class NewQuestButton : public Component {
 public:
  void OnCreated() override;

 private:
  void Refresh();
  Ref<Label> questProgressText;
  COMPONENT(NewQuestButton, Component, questProgressText)
};

}  // namespace Viza
