#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/objects/persistent_singleton.h"
#include "engine/event.h"
#include "engine/ordered_map.h"
#include "engine/routine.h"
#include "online/chat/chat_client.h"
#include "player/clans/clan_messages.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// A clan's channel as far as it has been read, the oldest message first.
struct ClanChannel {
  std::string Name;
  std::vector<SharedClanMessage> Messages;
};

/// The chat of the player's clan: connects by itself, keeps what has been said, and sends.
///
/// Whatever is sent waits until the clan's channel can be used; without a clan it is dropped.
class ChatManager : public PersistentSingleton<ChatManager> {
 public:
  /// NotJoined: connected, but the player is in no clan.
  enum class Status { Disconnected, Connecting, NotJoined, Connected };

  Status status() const;
  /// The clan's channel, or null until it has been subscribed.
  const ClanChannel* WatchingChannel(const std::string& clanId) const;
  /// The users who are in the channel now.
  std::vector<std::string> Subscribers(const std::string& clanId) const;

  Event<> Subscribed;  // the channel's newest page has come, or could not be had
  Event<const SharedClanMessage&> MessageReceived;

  bool HasNewMessage() const;
  void Read();
  /// The next older page of the channel.
  Routine GetClanChat(std::string clanId, std::function<void(std::vector<SharedClanMessage>)> onSuccess,
                      std::function<void()> onFailed);

  void SendMemberMessage(const std::string& text);
  void SendEmoji(const std::string& emojiKey);
  void SendCommandMessage(CommandMessageTypes commandType, std::vector<std::string> textArgs,
                          std::vector<std::string> commandArgs);
  /// Invitations to a room. Keep the message: closing or cancelling the invitation names it.
  std::shared_ptr<ShareGameMessage> SendShareGame(GameMode gameMode, const std::string& roomId);
  std::shared_ptr<ShareGameMessage> SendShareWeeklyDungeon(const std::string& roomId,
                                                           const std::string& dungeonId);
  void SendShareGameClose(GameMode gameMode, const std::string& roomId, const std::string& targetId);
  void SendShareGameCancel(GameMode gameMode, const std::string& roomId, const std::string& targetId);
};

}  // namespace Viza
