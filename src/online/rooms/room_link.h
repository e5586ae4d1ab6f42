#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Viza {

/// Sure: in order, and again until it has arrived. Latest: once, and dropped when a newer one was quicker.
enum class Delivery { Sure, Latest };

/// What keeps a game from the rooms.
struct RoomObstacle {
  std::string address;   // where nobody answers
  bool isCrowd = false;  // or somebody does, but too many play from this game's network address
};

/// One connection to the room service: over the network, or in memory.
class RoomLink {
 public:
  virtual ~RoomLink() = default;
  virtual void Send(std::vector<std::uint8_t> message, Delivery delivery) = 0;
  /// Takes the next message that has arrived; false when there is none.
  virtual bool Next(std::vector<std::uint8_t>& message) = 0;
  virtual bool IsLost() const = 0;
  /// Why it is lost, when it never stood.
  virtual std::optional<RoomObstacle> Obstacle() const { return {}; }
  /// Lets everything sent so far leave now.
  virtual void Flush() {}
  /// Shows the service that this end lives, while nobody takes its messages.
  virtual void KeepAlive() {}
};

using OpenRoomLink = std::function<std::unique_ptr<RoomLink>()>;

}  // namespace Viza
