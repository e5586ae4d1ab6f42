#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace Viza {

/// Sure: in order, and again until it has arrived. Latest: once, and dropped when a newer one was quicker.
enum class Delivery { Sure, Latest };

/// One connection to the room service: over the network, or in memory.
class RoomLink {
 public:
  virtual ~RoomLink() = default;
  virtual void Send(std::vector<std::uint8_t> message, Delivery delivery) = 0;
  /// Takes the next message that has arrived; false when there is none.
  virtual bool Next(std::vector<std::uint8_t>& message) = 0;
  virtual bool IsLost() const = 0;
  /// Lets everything sent so far leave now.
  virtual void Flush() {}
  /// Shows the service that this end lives, while nobody takes its messages.
  virtual void KeepAlive() {}
};

using OpenRoomLink = std::function<std::unique_ptr<RoomLink>()>;

}  // namespace Viza
