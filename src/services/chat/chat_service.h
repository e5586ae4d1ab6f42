#pragma once
#include <deque>
#include <functional>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "online/chat/chat_messages.h"
#include "online/rooms/room_connection.h"
#include "records/clans/clan_message_types.h"
#include "records/clans/clan_records.h"
#include "services/clans/clan_departures.h"
#include "services/usage_limits.h"

namespace Viza {

struct ChatSpeaker;

/// The callbacks through which the chat uses the rest of the server. A channel has the id of its clan.
struct ChatHost {
  struct Person {
    std::string account, nickname;
  };
  std::function<Person(const std::string& user)> person;
  std::function<std::vector<ClanMember>(const std::string& clan)> members;
  /// Returns the departures from clans since the last call.
  std::function<std::vector<ClanDeparture>()> takeDepartures = [] { return std::vector<ClanDeparture>(); };
  /// The network address of a connection; empty for clients in this process.
  std::function<std::string(int connection)> addressOf = [](int) { return std::string(); };
  /// These return false if the player or their network address has joined channels too often lately, or has
  /// written too much. Otherwise they count the attempt.
  std::function<bool(const RequestOrigin&)> tryCountSubscription = [](auto&) { return true; };
  std::function<bool(const RequestOrigin&, std::size_t size)> tryCountText = [](auto&, auto) { return true; };
  /// Whether the user is in a room now.
  std::function<bool(const std::string& user)> isInRoom = {};
  /// Saves a text for members who read it later.
  std::function<void(const std::string& clan, const std::string& text)> saveText;
};

/// Passes texts on between the members of a clan, and makes sure that no player writes in another's name.
///
/// Membership is checked again for every text. A player who is no longer in the clan receives only the next
/// command, which most likely reports their departure.
class ChatService {
 public:
  using IsValidUser = std::function<bool(const std::string& user, const std::string& token)>;
  using Send = std::function<void(int connection, const Bytes& message, Delivery delivery)>;

  ChatService(IsValidUser isValidUser, ChatHost host, Send send)
      : m_isValidUser(std::move(isValidUser)), m_host(std::move(host)), m_send(std::move(send)) {}

  void Receive(int connection, std::span<const std::uint8_t> message);
  void OnConnectionLost(int connection);
  /// Ends the user's connections. Call it when the user may no longer sign in.
  void SignOut(const std::string& user);
  /// Announces a departure from a clan that no client has announced within some seconds. Call it in each
  /// turn. It announces only one, because many at once would delay the duels. `now` is in milliseconds.
  void AnnounceOverdueDeparture(std::int64_t now);

 private:
  struct Session {
    std::string user, channel;  // empty if the client hasn't signed in, or is in no channel
  };

  void Handle(int connection, Session& session, ChatToServer::Hello& request);
  void Handle(int connection, Session& session, ChatToServer::Subscribe& request);
  void Handle(int connection, Session& session, ChatToServer::Unsubscribe& request);
  void Handle(int connection, Session& session, ChatToServer::Publish& request);

  struct PendingAnnouncement {
    ClanDeparture departure;
    std::int64_t announceAt = 0;  // when to announce the departure, in milliseconds; 0: not set yet
  };
  void QueueDepartures();
  ChatSpeaker SpeakerOf(const std::string& user, const std::string& clan) const;
  bool TryAcceptAnnouncement(const std::string& clan, CommandMessageTypes command, const std::string& text);
  void SaveAndBroadcast(const ChatSpeaker& speaker, CommandMessageTypes command, std::string text,
                        bool shouldSave);
  void BroadcastAndRemoveNonMembers(const ChatSpeaker& speaker, CommandMessageTypes command,
                                    const ChatToClient::TextPublished& message);
  void Leave(Session& session);
  void RemoveFromChannel(int connection);
  bool IsInChannel(const std::string& channel, const std::string& user) const;
  template <class Kind>
  void SendTo(int connection, const Kind& content);
  template <class Kind>
  void Broadcast(const std::string& channel, const Kind& content);

  IsValidUser m_isValidUser;
  ChatHost m_host;
  Send m_send;
  std::unordered_map<int, Session> m_sessions;
  std::deque<PendingAnnouncement> m_pendingAnnouncements;
};

}  // namespace Viza
