#include "lobby/chat/chat_message_view.h"

#include "lobby/chat/clan_message_component.h"
#include "lobby/chat/command_message_component.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

REGISTER_COMPONENT(ChatMessageView);

static std::string_view TemplateFor(const ClanMessage& message) {
  switch (message.type) {
    case ClanMessageTypes::System:
      return "chat/CommandMessage";
    case ClanMessageTypes::Contents:
      return dynamic_cast<const ShareGameMessage*>(&message) ? "chat/Invitation" : "chat/Result";
    case ClanMessageTypes::Boast:
      return "chat/Boast";
    default:
      return "chat/MemberMessage";
  }
}

bool ChatMessageView::IsReadable(const ClanMessage& message) {
  if (const auto* command = dynamic_cast<const CommandMessage*>(&message))
    return !CommandMessageComponent::ToText(*command).empty();
  const auto* boast = dynamic_cast<const BoastMessage*>(&message);
  return !boast || boast->boastType != BoastMessageTypes::UnlockedLegend ||
         RarityRule::GetRarity(boast->tower.type) == Rarity::Legend;
}

void ChatMessageView::Bind(const SharedClanMessage& message) {
  const std::string name(TemplateFor(*message));
  Ref<ClanMessageComponent>& wanted = m_kinds[name];
  if (!wanted) wanted = Instantiate(name, &Object()).Get<ClanMessageComponent>();
  for (const auto& [kind, component] : m_kinds) component->Object().SetActive(component == wanted);
  wanted->Bind(message);
}

}  // namespace Viza
