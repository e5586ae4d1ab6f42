#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "engine/describe.h"

namespace Viza {

/// The parameters of `AccountService::Ban`.
struct BanRequest {
  std::string player, reason, until;
};
BOOST_DESCRIBE_STRUCT(BanRequest, (), (player, reason, until))

/// A socket in the server's data folder, through which `--ban` and `--unban` reach the running server. They
/// can't open the accounts themselves, because only one program can do that at a time. Only root and the user
/// who runs the server can send to the socket.
class BanSocket {
 public:
  /// Call it when the accounts are open, so that no other server uses the folder. Throws std::runtime_error
  /// if the socket can't be created.
  explicit BanSocket(const std::filesystem::path& dataFolder);
  ~BanSocket();
  BanSocket(const BanSocket&) = delete;

  /// If a request has arrived, passes it to `ban` and replies. `ban` returns false if there is no such
  /// player.
  void HandleNextRequest(const std::function<bool(const BanRequest&)>& ban);

  /// Sends a request to the server that is running with this data folder. Returns what its `ban` returned, or
  /// nothing if no server is running. Throws std::runtime_error if the server couldn't handle the request.
  static std::optional<bool> Send(const std::filesystem::path& dataFolder, const BanRequest& request);

 private:
  const std::filesystem::path m_file;
  int m_socket;
};

}  // namespace Viza
