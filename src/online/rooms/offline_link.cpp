#include "online/rooms/offline_link.h"

#include "online/rooms/room_messages.h"

namespace Viza {

static constexpr int kOnlyActor = 1;

void OfflineLink::Send(Bytes message, Delivery) {
  Ask::Any ask;
  if (!ReadRoomMessage(message, ask)) return;
  const auto answer = [&](const auto& news) { WriteRoomMessage<News::Any>(news, m_answers.emplace_back()); };
  if (auto* write = std::get_if<Ask::Write>(&ask)) {
    answer(News::Changed{kOnlyActor, write->target, std::move(write->change)});
  } else if (auto* raise = std::get_if<Ask::Raise>(&ask)) {
    if (raise->keeping != Keeping::TakeBack)
      answer(News::Raised{kOnlyActor, raise->code, std::move(raise->content)});
  } else if (auto* open = std::get_if<Ask::SetOpen>(&ask)) {
    answer(News::OpenChanged{open->isOpen});
  } else if (std::holds_alternative<Ask::Leave>(ask)) {
    answer(News::Left{});
  }
}

bool OfflineLink::Next(Bytes& message) {
  if (m_answers.empty()) return false;
  message = std::move(m_answers.front());
  m_answers.pop_front();
  return true;
}

}  // namespace Viza
