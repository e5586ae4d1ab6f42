#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "online/rooms/room_connection.h"

struct _ENetPeer;

namespace Viza {

/// Connects to a room service over the network; IsLost reports later whether that failed. The address must be
/// numeric, because looking up a name can take many frames.
std::unique_ptr<RoomConnection> OpenNetworkConnection(const std::string& address, int port);

// The server uses the declarations below too.
inline constexpr std::size_t kNetworkChannels = 2;  // one for each type of delivery
// Reasons for disconnecting a client
inline constexpr std::uint32_t kTooManyConnections = 1;  // too many connections from its network
inline constexpr std::uint32_t kServerFull = 2;          // too many connections in total
void InitializeNetworkLibrary();
/// Updates the network library's clock. Must be called regularly.
void UpdateNetworkClock();
/// `waiting`, if not null, counts the bytes of the messages that the library still holds. It must outlive the
/// connection.
void SendPacket(_ENetPeer& peer, std::span<const std::uint8_t> message, Delivery delivery,
                std::size_t* waiting = nullptr);
/// Extends the library's own timeout, because HasTimedOut detects a lost connection better. Must be called
/// when the connection has been established.
void ExtendLibraryTimeout(_ENetPeer& peer);
/// Resends lost messages sooner than the library would. Must be called regularly.
void ShortenResendTimeout(_ENetPeer& peer);
/// Notes that the other end is alive. Must be called for every received message.
void RecordReceiveTime(_ENetPeer& peer);
/// Whether nothing was received for several seconds. A lost connection must be noticed soon, so that another
/// client can take over as the battle's master.
bool HasTimedOut(const _ENetPeer& peer);

}  // namespace Viza
