#pragma once
#include "engine/component_type.h"
#include "engine/draw/label.h"
#include "player/clans/clan_messages.h"

namespace Viza {

/// Base of what shows one kind of message. How old it is counts on while it is seen.
class ClanMessageComponent : public Component {
 public:
  /// What `continues` the message before doesn't say again who speaks.
  void Bind(const SharedClanMessage& message, bool continues);
  void OnEnabled() override { Start(FollowTime()); }

 protected:
  virtual void Show(const ClanMessage& message) = 0;
  /// The player has sent it.
  static bool IsMine(const ClanMessage& message);

 private:
  Routine FollowTime();
  void ShowTime();

  Ref<SceneObject> head;  // who, and when; may be absent
  Ref<Label> timeLabel;   // absent where it doesn't matter
  SharedClanMessage m_message;
  COMPONENT(ClanMessageComponent, Component, head, timeLabel)
};

}  // namespace Viza
