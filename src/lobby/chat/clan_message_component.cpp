/*
 * Binds a message to its component: Show, which subclasses override, draws the content, and this
 * class keeps the time label current.
 */
#include "lobby/chat/clan_message_component.h"

#include "player/backend/play_fab_communicator.h"
#include "texts/time_texts.h"

namespace Viza {

bool ClanMessageComponent::IsMine(const ClanMessage& message) {
  return message.sender == PlayFabCommunicator::TitlePlayerAccount->Id;
}

void ClanMessageComponent::Bind(const ClanMessagePtr& message) {
  m_message = message;
  Show(*message);
  UpdateTimeLabel();
}

void ClanMessageComponent::UpdateTimeLabel() {
  // The label is optional, and there is no message before the first Bind, though the routine below
  // may already call this.
  if (timeLabel && m_message)
    timeLabel->text =
        TimeHelper::ClanMessage::ToLastTime(TimeHelper::ToDateTimeIso8601Format(m_message->createdAt));
}

Routine ClanMessageComponent::UpdateTimeEveryMinute() {
  constexpr float kUpdateIntervalSeconds = 60;
  while (true) {
    UpdateTimeLabel();
    co_await Seconds{kUpdateIntervalSeconds};
  }
}

}  // namespace Viza
