/*
 * Maps each message to a template name and keeps one component per name, so a recycled row creates
 * a component once and then reuses it.
 */
#include "lobby/chat/chat_message_view.h"

#include "lobby/chat/clan_message_component.h"

namespace Viza {

REGISTER_COMPONENT(ChatMessageView);

static std::string_view TemplateFor(const ClanMessage& message) {
  switch (message.type) {
    case ClanMessageTypes::System:
      return "chat/CommandMessage";
    case ClanMessageTypes::Contents:
      // Invitations and results share the Contents type, so the class of the message decides.
      return dynamic_cast<const ShareGameMessage*>(&message) ? "chat/Invitation" : "chat/Result";
    case ClanMessageTypes::Boast:
      return "chat/Boast";
    default:
      return "chat/MemberMessage";
  }
}

void ChatMessageView::Bind(const ClanMessagePtr& message) {
  const std::string name(TemplateFor(*message));
  // On first use operator[] adds an empty reference, which the next line fills.
  Ref<ClanMessageComponent>& activeComponent = m_componentsByTemplate[name];
  if (!activeComponent) activeComponent = Instantiate(name, &Object()).Get<ClanMessageComponent>();
  for (const auto& [kind, component] : m_componentsByTemplate)
    component->Object().SetActive(component == activeComponent);
  activeComponent->Bind(message);
}

}  // namespace Viza
