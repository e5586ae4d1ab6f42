#include "services/chat/chat_service.h"

#include <algorithm>

#include "services/chat/chat_texts.h"

namespace Viza {

static bool IsAmong(const std::vector<ClanMember>& members, const std::string& user) {
  return std::ranges::find(members, user, &ClanMember::MasterId) != members.end();
}

void ChatService::Receive(int connection, std::span<const std::uint8_t> message) {
  ChatToServer::Any ask;
  if (!ReadRoomMessage(message, ask)) return;
  Session& session = m_sessions[connection];
  if (session.user.empty() != std::holds_alternative<ChatToServer::Hello>(ask)) return;
  std::visit([&](auto& item) { On(connection, session, item); }, ask);
}

void ChatService::Lost(int connection) {
  auto session = m_sessions.extract(connection);
  if (session) Leave(session.mapped());
}

void ChatService::On(int connection, Session& session, ChatToServer::Hello& ask) {
  if (ask.user.empty() || !m_isUser(ask.user, ask.token)) return Tell(connection, ChatToClient::Refused{});
  session.user = std::move(ask.user);
  Tell(connection, ChatToClient::Welcome{});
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
    TellAll(channel, ChatToClient::UserChanged{channel, session.user, false});
}

void ChatService::On(int connection, Session& session, ChatToServer::Subscribe& ask) {
  Leave(session);
  const bool mayCome = m_host.tryCountSubscription({m_host.addressOf(connection), session.user});
  const auto members = mayCome ? m_host.members(ask.channel) : std::vector<ClanMember>();
  if (!IsAmong(members, session.user)) return Tell(connection, ChatToClient::Unsubscribed{ask.channel});
  if (!IsInChannel(ask.channel, session.user))
    TellAll(ask.channel, ChatToClient::UserChanged{ask.channel, session.user, true});
  session.channel = ask.channel;
  ChatToClient::Subscribed news{ask.channel, {}};
  for (const ClanMember& member : members)
    if (IsInChannel(ask.channel, member.MasterId)) news.users.push_back(member.MasterId);
  Tell(connection, news);
}

void ChatService::On(int connection, Session& session, ChatToServer::Unsubscribe& ask) {
  if (session.channel == ask.channel) Leave(session);
  Tell(connection, ChatToClient::Unsubscribed{ask.channel});
}

// ---- Texts

ChatSpeaker ChatService::SpeakerOf(const std::string& user, const std::string& clan) const {
  return {user, m_host.person(user), clan, m_host.members(clan), m_host.isInRoom};
}

void ChatService::On(int connection, Session& session, ChatToServer::Publish& ask) {
  if (session.channel != ask.channel || ask.text.size() > kLongestChatText ||
      !m_host.tryCountText({m_host.addressOf(connection), session.user}, ask.text.size()))
    return;
  const ChatSpeaker speaker = SpeakerOf(session.user, ask.channel);
  const auto command = JudgeChatText(speaker, ask.text);
  if (!command) {
    if (!speaker.Self()) RemoveFromChannel(connection);
    return;
  }
  if (AcceptAnnouncement(ask.channel, *command, ask.text))
    Say(speaker, *command, std::move(ask.text), ask.forward);
}

void ChatService::Say(const ChatSpeaker& speaker, CommandMessageTypes command, std::string text,
                      bool isKept) {
  if (isKept && !speaker.members.empty()) m_host.keep(speaker.clan, text);
  Spread(speaker, command, ChatToClient::Said{speaker.clan, std::move(text)});
}

/// Sends a text to the members of the clan who are in its channel. Players in the channel who are no longer
/// members still receive a command, because it most likely reports their removal. Then they are removed from
/// the channel.
void ChatService::Spread(const ChatSpeaker& speaker, CommandMessageTypes command,
                         const ChatToClient::Said& news) {
  const bool isCommand = command != CommandMessageTypes::None;
  std::vector<int> outside;
  for (const auto& [connection, other] : m_sessions) {
    if (other.channel != speaker.clan) continue;
    const bool isMember = IsAmong(speaker.members, other.user);
    if (isMember || isCommand) Tell(connection, news);
    if (!isMember && isCommand) outside.push_back(connection);
  }
  for (const int connection : outside) RemoveFromChannel(connection);
}

// ---- Departures from clans, and sending messages to clients

void ChatService::HearOfDepartures() {
  for (ClanDeparture& departure : m_host.departures()) m_untold.push_back({std::move(departure)});
}

/// Returns false if a client announces a departure that isn't in `m_untold`, for example because it was
/// already announced. Removes an announced departure from `m_untold`, so that the server doesn't announce it
/// too.
bool ChatService::AcceptAnnouncement(const std::string& clan, CommandMessageTypes command,
                                     const std::string& text) {
  using enum CommandMessageTypes;
  if (command != MemberLeft && command != Kickedout && command != Deleted) return true;
  HearOfDepartures();
  const auto isMeant = [&](const PendingAnnouncement& untold) {
    const ClanDeparture& departure = untold.departure;
    return departure.clan == clan && departure.command == command &&
           text.find(departure.commandArgs.front()) != text.npos;
  };
  return std::erase_if(m_untold, isMeant) > 0;  // several, if the player left, came back and left again
}

/// Announces departures that no client has announced. Each announcement gets a different time, because
/// clients identify a message by its time and sender.
void ChatService::Step(std::int64_t now) {
  constexpr std::int64_t kPatience = 5'000;
  HearOfDepartures();
  std::int64_t last = 0;
  for (PendingAnnouncement& untold : m_untold) {
    if (untold.until == 0) untold.until = std::max(now + kPatience, last + 1);
    last = untold.until;
  }
  while (!m_untold.empty() && m_untold.front().until <= now) {
    const auto [departure, until] = std::move(m_untold.front());
    m_untold.pop_front();
    const ChatSpeaker speaker = SpeakerOf(departure.user, departure.clan);
    std::string text = WriteNews(speaker, departure, static_cast<int>(until % 1'000));
    if (const auto command = JudgeChatText(speaker, text)) Say(speaker, *command, std::move(text), true);
  }
}

void ChatService::RemoveFromChannel(int connection) {
  Session& session = m_sessions[connection];
  Tell(connection, ChatToClient::Unsubscribed{session.channel});
  Leave(session);
}

template <class Kind>
void ChatService::Tell(int connection, const Kind& news) {
  Bytes message;
  if (WriteRoomMessage<ChatToClient::Any>(news, message)) m_send(connection, message, Delivery::Sure);
}

template <class Kind>
void ChatService::TellAll(const std::string& channel, const Kind& news) {
  for (const auto& [connection, session] : m_sessions)
    if (session.channel == channel) Tell(connection, news);
}

}  // namespace Viza
