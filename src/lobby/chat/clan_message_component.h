#pragma once
#include "engine/component_type.h"
#include "engine/draw/label.h"
#include "records/clans/clan_messages.h"

namespace Viza {

/// Base of what shows one kind of message. How old it is counts on while it is seen.
class ClanMessageComponent : public Component {
 public:
  void Bind(const SharedClanMessage& message);
  void OnEnabled() override { Start(FollowTime()); }

 protected:
  virtual void Show(const ClanMessage& message) = 0;
  /// The player has sent it.
  static bool IsMine(const ClanMessage& message);

 private:
  Routine FollowTime();
  void ShowTime();

  Ref<Label> timeLabel;  // absent where it doesn't matter
  SharedClanMessage m_message;
  COMPONENT(ClanMessageComponent, Component, timeLabel)
};

}  // namespace Viza
