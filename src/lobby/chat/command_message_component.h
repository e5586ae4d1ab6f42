#pragma once
#include "engine/draw/image.h"
#include "lobby/chat/clan_message_component.h"

namespace Viza {

/// Shows an event of the clan, such as a new member.
class CommandMessageComponent : public ClanMessageComponent {
 public:
  /// Returns the text of the event. Empty for events without a text, such as ChangedRole.
  static std::string ToText(const CommandMessage& message);

 protected:
  void Show(const ClanMessage& message) override;

 private:
  Ref<Label> messageLabel;
  Ref<Image> picture;
  COMPONENT(CommandMessageComponent, ClanMessageComponent, messageLabel, picture)
};

}  // namespace Viza
