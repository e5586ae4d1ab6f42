#pragma once
#include <deque>

#include "online/rooms/room_codec.h"
#include "online/rooms/room_link.h"

namespace Viza {

/// Stands in for the service in a room whose only member is this client.
class OfflineLink : public RoomLink {
 public:
  void Send(Bytes message, Delivery delivery) override;
  bool Next(Bytes& message) override;
  bool IsLost() const override { return false; }

 private:
  std::deque<Bytes> m_answers;
};

}  // namespace Viza
