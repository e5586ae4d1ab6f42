#include <enet/enet.h>
#include <sys/time.h>
#include <time.h>

#include <chrono>
#include <thread>

#include "online/rooms/network_connection.h"

static std::int64_t s_clockErrorSeconds = 0;  // seconds by which the system time is wrong

/// Replaces the function by which the network library reads the time.
extern "C" int gettimeofday(timeval* now, void*) noexcept {
  timespec real{};
  clock_gettime(CLOCK_REALTIME, &real);
  *now = {real.tv_sec + s_clockErrorSeconds, real.tv_nsec / 1'000};
  return 0;
}

namespace Viza {
namespace {

TEST(NetworkTime, AConnectionSurvivesASystemTimeChange) {
  InitializeNetworkLibrary();
  ENetAddress here{};
  enet_address_set_host_ip(&here, "127.0.0.1");
  ENetHost* host = enet_host_create(&here, 1, kNetworkChannels, 0, 0);
  enet_socket_get_address(host->socket, &here);
  const std::unique_ptr<RoomConnection> connection = OpenNetworkConnection("127.0.0.1", here.port);
  ENetPeer* peer = nullptr;
  int receivedCount = 0;
  const auto runUntilReceived = [&](int count) {
    for (int turn = 0; turn < 2'000 && receivedCount < count && !connection->IsLost(); ++turn) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      std::vector<std::uint8_t> message;
      connection->TryReceive(message);
      UpdateNetworkClock();
      for (ENetEvent event; enet_host_service(host, &event, 0) > 0;) {
        if (event.type == ENET_EVENT_TYPE_CONNECT) ExtendLibraryTimeout(*(peer = event.peer));
        if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
        RecordReceiveTime(*event.peer);
        enet_packet_destroy(event.packet);
        ++receivedCount;
      }
    }
    return receivedCount == count;
  };
  for (const std::int64_t ahead : {0, -1, 60, 400 * 86'400, -3'600}) {
    s_clockErrorSeconds = ahead;
    connection->Send({1}, Delivery::Reliable);
    EXPECT_TRUE(runUntilReceived(receivedCount + 1)) << ahead;
    ASSERT_TRUE(peer);
    EXPECT_FALSE(HasTimedOut(*peer)) << ahead;
    EXPECT_FALSE(connection->IsLost()) << ahead;
  }
  s_clockErrorSeconds = 0;
  enet_host_destroy(host);
}

}  // namespace
}  // namespace Viza
