#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/objects/persistent_singleton.h"
#include "engine/event.h"
#include "engine/routine.h"
#include "online/chat/chat_client.h"
#include "player/clans/clan_channel.h"
#include "records/clans/clan_messages.h"
#include "rules/time_helper.h"

namespace Viza {

/// The chat of the player's clan. Connects by itself, stores the received messages, and sends new ones.
///
/// New messages wait in a queue until the clan's channel can be used. After a lost connection, messages that
/// may not have arrived are sent again. New messages of a player without a clan are dropped.
class ChatManager : public PersistentSingleton<ChatManager>, ChatListener {
 public:
  /// NotJoined: connected, but the player is in no clan.
  enum class Status { Disconnected, Connecting, NotJoined, Connected };

  Status status() const { return m_status; }
  /// Returns the clan's channel, or null if the game hasn't joined it. It stays available after a lost
  /// connection.
  const ClanChannel* FindJoinedChannel(const std::string& clanId) const;
  /// The users who are in the channel now.
  std::vector<std::string> Subscribers(const std::string& clanId) const;

  Event<> Subscribed;  // the channel's newest page has been loaded
  Event<const ClanMessagePtr&> MessageReceived;

  bool HasNewMessage() const { return !m_unreadIds.empty(); }
  void Read();
  /// Loads the next older page of the channel. `onSuccess` receives the messages that this adds to the
  /// channel, the oldest first. Retries until the page arrives. Calls `onFailed` if no older page is known,
  /// or if the game has left or rejoined the channel meanwhile.
  Routine GetClanChat(std::string clanId, std::function<void(std::vector<ClanMessagePtr>)> onSuccess,
                      std::function<void()> onFailed);
  /// Leaves the clan's channel after sending the remaining messages.
  void LeaveChannel(const std::string& clanId);
  /// Messages that haven't been delivered yet stay in the queue.
  void Disconnect();

  // ---- Texts, emoticons and boasts
  void SendMemberMessage(const std::string& text);
  void SendEmoji(const std::string& emojiKey);
  void SendUnlockedLegendMessage(VizaType vizaType, bool limited);
  void SendPurchasedPassQuorinMessage();

  // ---- Changes of the clan, invitations to games, and their results
  void SendCommandMessage(CommandMessageTypes commandType, std::vector<std::string> textArgs,
                          std::vector<std::string> commandArgs);
  /// SendShareGame and SendShareWeeklyDungeon invite the clan to a room. Keep the returned message: its id is
  /// needed to close or cancel the invitation.
  std::shared_ptr<ShareGameMessage> SendShareGame(GameMode gameMode, const std::string& roomId);
  std::shared_ptr<ShareGameMessage> SendShareWeeklyDungeon(const std::string& roomId,
                                                           const std::string& dungeonId);
  void SendShareGameClose(GameMode gameMode, const std::string& roomId, const std::string& targetId);
  void SendShareGameCancel(GameMode gameMode, const std::string& roomId, const std::string& targetId);
  /// Whether the invitation was sent by this run of the game, and hasn't been closed or cancelled.
  bool IsOwnInvitationOpen(const std::string& messageId) const {
    return m_sentInvitationIds.contains(messageId) &&
           !(m_channel && m_channel->HasInvitationEnded(messageId));
  }
  /// Sets the message's type, sender and time, and sends it. The caller sets the other members.
  void SendShareGameResult(ShareGameResultMessage result);

  void Init() override;
  void OnFrame() override;
  void OnDestroyed() override { Disconnect(); }

 private:
  // ---- The connection
  bool ReconnectIfNeeded();
  void OnAccountChanged();
  void Connect();
  void OnConnected() override;
  void OnDisconnected(bool isRefused) override;

  // ---- The clan's channel
  void OnSubscribed(const std::string& channel) override;
  void OnUnsubscribed(const std::string& channel) override;
  void OnUserSubscribed(const std::string& channel, const std::string& user) override;
  void OnUserUnsubscribed(const std::string& channel, const std::string& user) override;
  void OnMessageReceived(const std::string& channel, const std::string& text) override;
  Routine LoadPage(std::string clanId, std::function<void(std::vector<ClanMessagePtr>)> onSuccess,
                   std::function<void()> onFailed);
  void FinishSubscribing(const std::vector<ClanMessagePtr>& page);
  void UpdateUnreadMessages(const ClanMessage& message);
  void UpdateUnreadBadge();

  // ---- Sending
  struct PublishMessageInfo {
    std::string ChannelName, Json;
    bool ForwardAsWebhook;
    std::string Id;
  };
  void SetSenderAndTime(ClanMessage& message);
  void Enqueue(const ClanMessage& message, bool forwardAsWebhook = true);
  void OnDelivered(const std::string& messageId);
  void SendMemberMessage(ClanMessageTypes type, const std::string& text);
  void SendBoast(BoastMessage boast);
  std::shared_ptr<ShareGameMessage> SendShareGame(ShareGameMessage invitation);
  void EndInvitation(ShareContentsStatus status, GameMode gameMode, const std::string& roomId,
                     const std::string& targetId);

  ChatClient m_client{*this};
  Status m_status = Status::Disconnected;
  std::string m_accountId;     // the account that uses the chat
  std::string m_token;         // authenticates the account; empty until received
  double m_nextConnectAt = 0;  // game time of the next attempt to connect

  std::optional<ClanChannel> m_channel;
  std::deque<PublishMessageInfo> m_queue;
  /// Number of messages in m_queue that are sent, but not delivered back yet.
  std::size_t m_sentCount = 0;
  // Its use count is above 1 while a request for a page is waiting for its first reply.
  std::shared_ptr<char> m_pageRequestMarker = std::make_shared<char>();
  RoutineHandle m_newestPageRoutine;
  // Ids of the invitations that this run of the game has sent and not ended
  std::set<std::string> m_sentInvitationIds;
  DateTime m_lastSentAt;
  bool m_hasLoadedNewestPage = false;                // the newest page has been loaded at least once
  std::set<std::string> m_receivedIds, m_unreadIds;  // ids of received messages, and of those that are unread
};

}  // namespace Viza
