#include "services/ban_socket.h"

#include <fcntl.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/time.h>
#include <sys/un.h>
#include <unistd.h>

#include <array>
#include <stdexcept>
#include <string_view>

#include "engine/json.h"

namespace Viza {

static constexpr char kFileName[] = "ban-socket";
// The replies. Any other reply is an error message.
static constexpr std::string_view kDone = "done", kUnknownPlayer = "unknown player";
static constexpr timeval kTimeout{.tv_sec = 10, .tv_usec = 0};

/// Opens a socket, and calls `bind` or `connect` with the address in the data folder. Returns -1 if that
/// fails.
static int OpenSocket(const std::filesystem::path& dataFolder,
                      int (*bindOrConnect)(int, const sockaddr*, socklen_t)) {
  const int socket = ::socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0);
  // An address has at most 107 characters. The folder's own path may be longer.
  const int folder = ::open(dataFolder.c_str(), O_PATH | O_DIRECTORY | O_CLOEXEC);
  sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
  const std::string path = "/proc/self/fd/" + std::to_string(folder) + "/" + kFileName;
  path.copy(address.sun_path, sizeof address.sun_path - 1);
  // `bind` creates the file with the permissions of the socket.
  const bool isOpen = ::fchmod(socket, S_IRUSR | S_IWUSR) == 0 &&
                      bindOrConnect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
  ::close(folder);
  if (isOpen) return socket;
  ::close(socket);
  return -1;
}

BanSocket::BanSocket(const std::filesystem::path& dataFolder) : m_file(dataFolder / kFileName) {
  ::unlink(m_file.c_str());  // if the last server has crashed, its file is still there
  m_socket = OpenSocket(dataFolder, ::bind);
  if (m_socket < 0) throw std::runtime_error("Cannot create the socket " + m_file.string());
}

BanSocket::~BanSocket() {
  ::unlink(m_file.c_str());
  ::close(m_socket);
}

void BanSocket::HandleNextRequest(const std::function<bool(const BanRequest&)>& ban) {
  const ssize_t size = ::recv(m_socket, nullptr, 0, MSG_PEEK | MSG_TRUNC | MSG_DONTWAIT);
  if (size < 0) return;
  std::string text(static_cast<std::size_t>(size), '\0'), reply;
  sockaddr_un sender{};
  socklen_t senderSize = sizeof sender;
  const auto senderAddress = reinterpret_cast<sockaddr*>(&sender);
  ::recvfrom(m_socket, text.data(), text.size(), MSG_DONTWAIT, senderAddress, &senderSize);
  try {
    if (const auto request = ReadJson<BanRequest>(text, &reply))
      reply = ban(*request) ? kDone : kUnknownPlayer;
  } catch (const std::exception& error) {
    reply = error.what();
  }
  ::sendto(m_socket, reply.data(), reply.size(), MSG_DONTWAIT, senderAddress, senderSize);
}

std::optional<bool> BanSocket::Send(const std::filesystem::path& dataFolder, const BanRequest& request) {
  const int socket = OpenSocket(dataFolder, ::connect);
  if (socket < 0) return {};
  const sockaddr anyAddress{.sa_family = AF_UNIX, .sa_data = {}};  // for the reply
  ::bind(socket, &anyAddress, sizeof anyAddress.sa_family);
  for (const int option : {SO_SNDTIMEO, SO_RCVTIMEO})
    ::setsockopt(socket, SOL_SOCKET, option, &kTimeout, sizeof kTimeout);
  const std::string text = WriteJson(request);
  std::array<char, 1'024> buffer;
  const ssize_t size =
      ::send(socket, text.data(), text.size(), 0) < 0 ? -1 : ::recv(socket, buffer.data(), buffer.size(), 0);
  ::close(socket);
  if (size < 0) throw std::runtime_error("The running server doesn't answer. Try again later");
  const std::string_view reply(buffer.data(), static_cast<std::size_t>(size));
  if (reply != kDone && reply != kUnknownPlayer) throw std::runtime_error(std::string(reply));
  return reply == kDone;
}

}  // namespace Viza
