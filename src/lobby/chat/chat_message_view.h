#pragma once
#include <map>
#include <string>

#include "engine/component_type.h"
#include "records/clans/clan_messages.h"

namespace Viza {

class ClanMessageComponent;

/// A row of the chat. Creates the component for each kind of message when the row first shows that kind.
class ChatMessageView : public Component {
 public:
  void Bind(const ClanMessagePtr& message);

 private:
  std::map<std::string, Ref<ClanMessageComponent>, std::less<>> m_componentsByTemplate;  // by template name
  COMPONENT(ChatMessageView, Component)
};

}  // namespace Viza
