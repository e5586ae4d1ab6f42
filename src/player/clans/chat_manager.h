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

/// The chat of the player's clan: connects by itself, keeps what has been said, and sends.
///
/// Whatever is sent waits until the clan's channel can be used, and is sent again until the channel has told
/// it; without a clan it is dropped.
class ChatManager : public PersistentSingleton<ChatManager>, ChatListener {
 public:
  /// NotJoined: connected, but the player is in no clan.
  enum class Status { Disconnected, Connecting, NotJoined, Connected };

  Status status() const { return m_status; }
  /// The clan's channel, or null until it has been subscribed.
  const ClanChannel* WatchingChannel(const std::string& clanId) const;
  /// The users who are in the channel now.
  std::vector<std::string> Subscribers(const std::string& clanId) const;

  Event<> Subscribed;  // the channel's newest page has come
  Event<const SharedClanMessage&> MessageReceived;

  bool HasNewMessage() const { return !m_unread.empty(); }
  void Read();
  /// The next older page of the channel: what of it is to be read, the oldest first. It is asked for until it
  /// has come; it fails when there is none, or when the channel has been read anew meanwhile.
  Routine GetClanChat(std::string clanId, std::function<void(std::vector<SharedClanMessage>)> onSuccess,
                      std::function<void()> onFailed);
  /// The player leaves: what he has said before still arrives.
  void LeaveChannel(const std::string& clanId);
  /// What is still to be sent stays.
  void Disconnect();

  // ---- What the player says
  void SendMemberMessage(const std::string& text);
  void SendEmoji(const std::string& emojiKey);
  void SendUnlockedLegendMessage(VizaType vizaType, bool limited);
  void SendPurchasedPassQuorinMessage();

  // ---- What his game says for him
  void SendCommandMessage(CommandMessageTypes commandType, std::vector<std::string> textArgs,
                          std::vector<std::string> commandArgs);
  /// Invitations to a room. Keep the message: closing or cancelling the invitation names it.
  std::shared_ptr<ShareGameMessage> SendShareGame(GameMode gameMode, const std::string& roomId);
  std::shared_ptr<ShareGameMessage> SendShareWeeklyDungeon(const std::string& roomId,
                                                           const std::string& dungeonId);
  void SendShareGameClose(GameMode gameMode, const std::string& roomId, const std::string& targetId);
  void SendShareGameCancel(GameMode gameMode, const std::string& roomId, const std::string& targetId);
  /// The invitation is this game's own, and neither closed nor cancelled.
  bool HasInvited(const std::string& messageId) const {
    return m_invitations.contains(messageId) && !(m_channel && m_channel->HasEnded(messageId));
  }
  /// The battle tells both players and the figures.
  void SendShareGameResult(ShareGameResultMessage result);

  void Init() override;
  void OnFrame() override;
  void OnDestroyed() override { Disconnect(); }

 private:
  // ---- The connection
  bool ReconnectIfNeeded();
  void ForgetAccount();
  void Connect();
  void OnConnected() override;
  void OnDisconnected(bool isRefused) override;

  // ---- The clan's channel
  void OnSubscribed(const std::string& channel) override;
  void OnUnsubscribed(const std::string& channel) override;
  void OnUserSubscribed(const std::string& channel, const std::string& user) override;
  void OnUserUnsubscribed(const std::string& channel, const std::string& user) override;
  void OnGetMessage(const std::string& channel, const std::string& text) override;
  Routine LoadPage(std::string clanId, std::function<void(std::vector<SharedClanMessage>)> onSuccess,
                   std::function<void()> onFailed);
  void OnNewestPage(const std::vector<SharedClanMessage>& page);
  void Notice(const ClanMessage& message);
  void ShowNews();

  // ---- Sending
  struct PublishMessageInfo {
    std::string ChannelName, Json;
    bool ForwardAsWebhook;
    std::string Id;  // of the message
  };
  void Sign(ClanMessage& message);
  void Enqueue(const ClanMessage& message, bool forwardAsWebhook = true);
  void NoteArrival(const std::string& messageId);
  void SendMemberMessage(ClanMessageTypes type, const std::string& text);
  void SendBoast(BoastMessage boast);
  std::shared_ptr<ShareGameMessage> SendShareGame(ShareGameMessage invitation);
  void EndShareGame(ShareContentsStatus status, GameMode gameMode, const std::string& roomId,
                    const std::string& targetId);

  ChatClient m_client{*this};
  Status m_status = Status::Disconnected;
  std::string m_accountId;  // whose chat this is
  std::string m_token;      // opens the chat to him; empty until it has been asked for
  double m_nextTry = 0;     // game time; what has been asked for may take that long

  std::optional<ClanChannel> m_channel;
  std::deque<PublishMessageInfo> m_queue;
  std::size_t m_underWay = 0;  // the first of them, which the channel has not told yet
  std::shared_ptr<char> m_pageRequest = std::make_shared<char>();  // shared while a page is on its way
  RoutineHandle m_newestPage;
  std::set<std::string> m_invitations;  // those that this game hasn't ended
  DateTime m_lastSent;
  bool m_hasHistory = false;                // the first page has come
  std::set<std::string> m_heard, m_unread;  // ids of what has come, also before a break
};

}  // namespace Viza
