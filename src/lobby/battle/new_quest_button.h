#pragma once
#include "engine/component_type.h"
#include "engine/draw/label.h"

namespace Viza {

/// How many of the day's quests are done, until all are.
class NewQuestButton : public Component {
 public:
  void OnCreated() override;

 private:
  void Refresh();
  Ref<Label> questProgressText;
  COMPONENT(NewQuestButton, Component, questProgressText)
};

}  // namespace Viza
