#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "online/rooms/room_link.h"

struct _ENetPeer;

namespace Viza {

/// Connects to a room service over the network. Whether it is there shows only later. It wants an address in
/// numbers: to look a name up can take many frames.
std::unique_ptr<RoomLink> OpenNetworkLink(const std::string& address, int port);

// What both ends of such a connection do alike.
inline constexpr std::size_t kNetworkChannels = 2;  // one for each way of delivery
inline constexpr std::uint32_t kCrowd = 1;          // why a service hangs up: too many come from one address
inline constexpr std::uint32_t kFull = 2;           // or too many have come in all
void StartNetwork();
/// Sets the library's clock. To be called in each turn, before the library looks at it.
void KeepNetworkTime();
/// `waiting` counts the bytes that are still to be taken; it must outlive the connection.
void SendPacket(_ENetPeer& peer, std::span<const std::uint8_t> message, Delivery delivery,
                std::size_t* waiting = nullptr);
/// From now on only silence ends the connection. To be called once it stands.
void JudgeBySilence(_ENetPeer& peer);
/// Sends lost messages again sooner than the library would. To be called now and then.
void Hurry(_ENetPeer& peer);
/// Notes that the other end lives. To be called for every message that arrives.
void Hear(_ENetPeer& peer);
/// Whether nothing has come for seconds. A player who returns is refused while the old connection counts, and
/// a battle stands still while its master is gone.
bool IsSilent(const _ENetPeer& peer);

}  // namespace Viza
