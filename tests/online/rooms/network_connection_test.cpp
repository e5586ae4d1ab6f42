#include "online/rooms/network_connection.h"

#include <enet/enet.h>
#include <gtest/gtest.h>

namespace Viza {
namespace {

/// After several losses, the library waits for seconds before it resends a message. ShortenResendTimeout must
/// shorten this time, because the opponent's board freezes until the message arrives.
TEST(NetworkConnection, ResendsLostMessagesQuickly) {
  InitializeNetworkLibrary();
  ENetPeer peer{};
  peer.state = ENET_PEER_STATE_CONNECTED;
  peer.roundTripTime = 100;
  peer.roundTripTimeVariance = 10;
  enet_list_clear(&peer.sentReliableCommands);
  ENetOutgoingCommand lost{}, fresh{};
  lost.sentTime = fresh.sentTime = enet_time_get();
  lost.roundTripTimeout = 6'400;
  fresh.roundTripTimeout = 140;
  for (ENetOutgoingCommand* command : {&lost, &fresh})
    enet_list_insert(enet_list_end(&peer.sentReliableCommands), command);
  peer.nextTimeout = lost.sentTime + 6'400;
  ShortenResendTimeout(peer);
  EXPECT_LT(lost.roundTripTimeout, 250u);
  EXPECT_EQ(fresh.roundTripTimeout, 140u);
  EXPECT_LE(peer.nextTimeout - fresh.sentTime, 140u)
      << "the library should check again when the first timeout is due";
}

}  // namespace
}  // namespace Viza
