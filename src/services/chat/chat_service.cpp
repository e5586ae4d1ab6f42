#include "services/chat/chat_service.h"

#include <algorithm>

#include "services/chat/chat_texts.h"

namespace Viza {

static bool IsAmong(const std::vector<ClanMember>& members, const std::string& user) {
  return std::ranges::find(members, user, &ClanMember::MasterId) != members.end();
}

void ChatService::Receive(int connection, std::span<const std::uint8_t> message) {
  ChatToServer::Any request;
  if (!ReadRoomMessage(message, request)) return;
  Session& session = m_sessions[connection];
  if (session.user.empty() != std::holds_alternative<ChatToServer::Hello>(request)) return;
  std::visit([&](auto& item) { Handle(connection, session, item); }, request);
}

void ChatService::OnConnectionLost(int connection) {
  auto session = m_sessions.extract(connection);
  if (session) Leave(session.mapped());
}

void ChatService::SignOut(const std::string& user) {
  for (auto& [connection, session] : m_sessions) {
    if (session.user != user) continue;
    Leave(session);
    session.user.clear();
    SendTo(connection, ChatToClient::Refused{});
  }
}

void ChatService::Handle(int connection, Session& session, ChatToServer::Hello& request) {
  if (request.user.empty() || !m_isValidUser(request.user, request.token))
    return SendTo(connection, ChatToClient::Refused{});
  session.user = std::move(request.user);
  SendTo(connection, ChatToClient::SignedIn{});
}

// ---- Channels

bool ChatService::IsInChannel(const std::string& channel, const std::string& user) const {
  return std::ranges::any_of(m_sessions, [&](const auto& entry) {
    return entry.second.channel == channel && entry.second.user == user;
  });
}

/// Removes a client from its channel. Notifies the others in it, unless the same player is still there with
/// another client.
void ChatService::Leave(Session& session) {
  const std::string channel = std::exchange(session.channel, {});
  if (!channel.empty() && !IsInChannel(channel, session.user))
    Broadcast(channel, ChatToClient::UserChanged{channel, session.user, false});
}

void ChatService::Handle(int connection, Session& session, ChatToServer::Subscribe& request) {
  Leave(session);
  const bool isWithinLimit = m_host.tryCountSubscription({m_host.addressOf(connection), session.user});
  const auto members = isWithinLimit ? m_host.members(request.channel) : std::vector<ClanMember>();
  if (!IsAmong(members, session.user)) return SendTo(connection, ChatToClient::Unsubscribed{request.channel});
  if (!IsInChannel(request.channel, session.user))
    Broadcast(request.channel, ChatToClient::UserChanged{request.channel, session.user, true});
  session.channel = request.channel;
  ChatToClient::Subscribed reply{request.channel, {}};
  for (const ClanMember& member : members)
    if (IsInChannel(request.channel, member.MasterId)) reply.users.push_back(member.MasterId);
  SendTo(connection, reply);
}

void ChatService::Handle(int connection, Session& session, ChatToServer::Unsubscribe& request) {
  if (session.channel == request.channel) Leave(session);
  SendTo(connection, ChatToClient::Unsubscribed{request.channel});
}

// ---- Texts

ChatSpeaker ChatService::SpeakerOf(const std::string& user, const std::string& clan) const {
  return {user, m_host.person(user), clan, m_host.members(clan), m_host.isInRoom};
}

void ChatService::Handle(int connection, Session& session, ChatToServer::Publish& request) {
  if (session.channel != request.channel || request.text.size() > kMaxChatTextBytes ||
      !m_host.tryCountText({m_host.addressOf(connection), session.user}, request.text.size()))
    return;
  const ChatSpeaker speaker = SpeakerOf(session.user, request.channel);
  const auto command = ValidateAndCorrectChatText(speaker, request.text);
  if (!command) {
    if (!speaker.FindSelf()) RemoveFromChannel(connection);
    return;
  }
  if (TryAcceptAnnouncement(request.channel, *command, request.text))
    SaveAndBroadcast(speaker, *command, std::move(request.text), request.forward);
}

void ChatService::SaveAndBroadcast(const ChatSpeaker& speaker, CommandMessageTypes command, std::string text,
                                   bool shouldSave) {
  if (shouldSave && !speaker.members.empty()) m_host.saveText(speaker.clan, text);
  BroadcastAndRemoveNonMembers(speaker, command, ChatToClient::TextPublished{speaker.clan, std::move(text)});
}

/// Sends a text to the members of the clan who are in its channel. Players in the channel who are no longer
/// members still receive a command, because it most likely reports their removal. Then they are removed from
/// the channel.
void ChatService::BroadcastAndRemoveNonMembers(const ChatSpeaker& speaker, CommandMessageTypes command,
                                               const ChatToClient::TextPublished& message) {
  const bool isCommand = command != CommandMessageTypes::None;
  std::vector<int> outside;
  for (const auto& [connection, other] : m_sessions) {
    if (other.channel != speaker.clan) continue;
    const bool isMember = IsAmong(speaker.members, other.user);
    if (isMember || isCommand) SendTo(connection, message);
    if (!isMember && isCommand) outside.push_back(connection);
  }
  for (const int connection : outside) RemoveFromChannel(connection);
}

// ---- Departures from clans, and sending messages to clients

void ChatService::QueueDepartures() {
  for (ClanDeparture& departure : m_host.takeDepartures())
    m_pendingAnnouncements.push_back({std::move(departure)});
}

/// Returns false if a client announces a departure that isn't in `m_pendingAnnouncements`, for example
/// because it was already announced. Removes an announced departure from `m_pendingAnnouncements`, so that
/// the server doesn't announce it too.
bool ChatService::TryAcceptAnnouncement(const std::string& clan, CommandMessageTypes command,
                                        const std::string& text) {
  using enum CommandMessageTypes;
  if (command != MemberLeft && command != Kickedout && command != Deleted) return true;
  QueueDepartures();
  const auto isAnnouncedDeparture = [&](const PendingAnnouncement& announcement) {
    const ClanDeparture& departure = announcement.departure;
    return departure.clan == clan && departure.command == command &&
           text.find(departure.commandArgs.front()) != text.npos;
  };
  // There are several if the player left, came back and left again.
  return std::erase_if(m_pendingAnnouncements, isAnnouncedDeparture) > 0;
}

/// Each announcement gets a different time, because clients identify a message by its time and sender.
void ChatService::AnnounceOverdueDeparture(std::int64_t now) {
  constexpr std::int64_t kAnnouncementDelayMilliseconds = 5'000;
  QueueDepartures();
  std::int64_t last = 0;
  for (PendingAnnouncement& announcement : m_pendingAnnouncements) {
    if (announcement.announceAt == 0)
      announcement.announceAt = std::max(now + kAnnouncementDelayMilliseconds, last + 1);
    last = announcement.announceAt;
  }
  if (m_pendingAnnouncements.empty() || m_pendingAnnouncements.front().announceAt > now) return;
  const auto [departure, until] = std::move(m_pendingAnnouncements.front());
  m_pendingAnnouncements.pop_front();
  const ChatSpeaker speaker = SpeakerOf(departure.user, departure.clan);
  std::string text = WriteDepartureMessage(speaker, departure, static_cast<int>(until % 1'000));
  if (const auto command = ValidateAndCorrectChatText(speaker, text))
    SaveAndBroadcast(speaker, *command, std::move(text), true);
}

void ChatService::RemoveFromChannel(int connection) {
  Session& session = m_sessions[connection];
  SendTo(connection, ChatToClient::Unsubscribed{session.channel});
  Leave(session);
}

template <class Kind>
void ChatService::SendTo(int connection, const Kind& content) {
  Bytes message;
  if (WriteRoomMessage<ChatToClient::Any>(content, message)) m_send(connection, message, Delivery::Reliable);
}

template <class Kind>
void ChatService::Broadcast(const std::string& channel, const Kind& content) {
  for (const auto& [connection, session] : m_sessions)
    if (session.channel == channel) SendTo(connection, content);
}

}  // namespace Viza
