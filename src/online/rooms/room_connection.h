#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Viza {

/// `Reliable` messages arrive in order, and are sent again until they arrive. `Latest` messages are sent at
/// most once, and dropped if a newer one arrives first.
enum class Delivery { Reliable, Latest };

/// Why the game can't connect to the room service.
struct ConnectError {
  std::string address;  // the address that was tried
  /// Rejected because of too many connections from the client's network address.
  bool hasTooManyConnections = false;
};

/// A connection to the room service or the chat service, over the network or in memory.
class RoomConnection {
 public:
  virtual ~RoomConnection() = default;
  virtual void Send(std::vector<std::uint8_t> message, Delivery delivery) = 0;
  /// Gets the next received message. Returns false if there is none.
  virtual bool TryReceive(std::vector<std::uint8_t>& message) = 0;
  virtual bool IsLost() const = 0;
  /// Returns why no connection could be established. Empty if there was no such failure.
  virtual std::optional<ConnectError> GetConnectError() const { return {}; }
  /// Sends waiting messages now.
  virtual void Flush() {}
  /// Shows the server that this client is still connected. Call it while the client reads no messages.
  virtual void KeepAlive() {}
};

using RoomConnectionFactory = std::function<std::unique_ptr<RoomConnection>()>;

}  // namespace Viza
