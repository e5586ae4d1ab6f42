#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "online/rooms/room_link.h"

struct _ENetPeer;

namespace Viza {

/// Connects to a room service over the network. Whether it is there shows only later.
std::unique_ptr<RoomLink> OpenNetworkLink(const std::string& host, int port);

// What both ends of such a connection do alike.
void StartNetwork();
void SendPacket(_ENetPeer& peer, std::span<const std::uint8_t> message);
void NoticeLossSoon(_ENetPeer& peer);

}  // namespace Viza
