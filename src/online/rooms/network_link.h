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
/// In each turn, before the library looks at the time.
void KeepNetworkTime();
/// `waiting` counts the bytes that are still to be taken; it must outlive the connection.
void SendPacket(_ENetPeer& peer, std::span<const std::uint8_t> message, Delivery delivery,
                std::size_t* waiting = nullptr);
/// Once a connection stands: only silence ends it.
void JudgeBySilence(_ENetPeer& peer);
/// Now and then, for messages that were lost.
void Hurry(_ENetPeer& peer);
/// For every message that arrives.
void Hear(_ENetPeer& peer);
/// Whether nothing has come for seconds. A player who returns is refused while the old connection counts, and
/// a battle stands still while its master is gone.
bool IsSilent(const _ENetPeer& peer);

}  // namespace Viza
