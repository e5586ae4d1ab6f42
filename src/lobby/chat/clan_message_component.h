#pragma once
#include "engine/component_type.h"
#include "engine/draw/label.h"
#include "records/clans/clan_messages.h"

namespace Viza {

/// Base of the components that each show one kind of clan message. Keeps the displayed age of the message up
/// to date.
class ClanMessageComponent : public Component {
 public:
  void Bind(const ClanMessagePtr& message);
  void OnEnabled() override { StartRoutine(UpdateTimeEveryMinute()); }

 protected:
  virtual void Show(const ClanMessage& message) = 0;
  static bool IsMine(const ClanMessage& message);

 private:
  Routine UpdateTimeEveryMinute();
  void UpdateTimeLabel();

  Ref<Label> timeLabel;  // null if the age isn't shown
  ClanMessagePtr m_message;
  COMPONENT(ClanMessageComponent, Component, timeLabel)
};

}  // namespace Viza
