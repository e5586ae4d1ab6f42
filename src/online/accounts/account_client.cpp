#include "online/accounts/account_client.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/world.h"
#include "online/accounts/numbered_reply.h"
#include "online/conversation.h"

namespace Viza {

static PerWorld<AccountClient> s_client;

AccountClient& AccountClient::Instance() { return s_client; }

std::string AccountError::GenerateErrorReport() const {
  std::string report(NameOf(Error));
  report += " (" + std::to_string(static_cast<int>(Error)) + "): " + ErrorMessage;
  for (const auto& [field, texts] : ErrorDetails)
    for (const std::string& text : texts) report += "\n" + field + ": " + text;
  return report;
}

static ServiceReply Failure(AccountErrorCode code, std::string message) {
  return {200, WriteJson(AccountReply{static_cast<int>(code), std::move(message), {}, {}})};
}

void AccountClient::Start(std::string_view name, std::string body, SessionUse session,
                          std::function<void(const AccountReply&)> finish) {
  const auto pending = m_pending.emplace_back(std::make_shared<Pending>(
      Pending{PathOf(name), std::move(body), session == SessionUse::Needs ? m_ticket : "", std::move(finish),
              m_session}));
  pending->isLogin = session == SessionUse::Opens;
  if (session == SessionUse::Needs && !IsSignedIn()) {
    pending->reply = Failure(AccountErrorCode::NotSignedIn, "Nobody is signed in");
  } else {
    Ask(pending);
  }
  KeepListening();
}

void AccountClient::Ask(const std::shared_ptr<Pending>& pending) {
  pending->askedAt = World::Current().GetClock().UtcTicks();
  if (!m_transport) {
    pending->reply = ServiceReply();
    return;
  }
  m_transport({.path = pending->path,
               .ticket = pending->ticket,
               .body = pending->body,
               .conversation = kConversation},
              [pending](ServiceReply reply) { pending->reply = std::move(reply); });
}

/// The way in again must not make a new account where the old one was deleted.
void AccountClient::KeepLogin(std::string path, const std::string& body) {
  JsonValue call = ParseJson(body).value;
  for (JsonMember& member : std::get<JsonObject>(call).members)
    if (member.name == "CreateAccount") member.value = false;
  m_login = Pending{std::move(path), WriteJsonText(call), {}, {}};
}
void AccountClient::KeepSession(const AccountReply& login) {
  if (const auto session = FromJson<LoginResult>(login.data)) m_ticket = session->SessionTicket;
}

/// Whether the call is asked once more, with a new ticket. One from before the game began anew isn't:
/// somebody else may have signed in since.
bool AccountClient::Repeats(Queue::iterator place, const std::shared_ptr<Pending>& pending,
                            const AccountReply& reply) {
  const bool isOver = AccountErrorCode(reply.errorCode) == AccountErrorCode::NotSignedIn && m_login &&
                      pending->session == m_session && !pending->ticket.empty() &&
                      !std::exchange(pending->isRepeated, true);
  if (!isOver) return false;
  pending->reply.reset();
  place = m_pending.insert(place, pending);
  const auto askAgain = [this, pending] {
    pending->ticket = m_ticket;
    Ask(pending);
  };
  if (pending->ticket != m_ticket) {  // another call has signed in meanwhile
    askAgain();
    return true;
  }
  const auto login = std::make_shared<Pending>(*m_login);
  login->session = pending->session;
  m_pending.insert(place, login);
  login->finish = [this, pending, askAgain](const AccountReply& answer) {
    if (answer.errorCode != 0) {
      pending->reply = {200, WriteJson(answer)};
    } else if (pending->session != m_session) {
      pending->reply = Failure(AccountErrorCode::NotSignedIn, "Another session has begun");
    } else {
      KeepSession(answer);
      askAgain();
    }
  };
  Ask(login);
  return true;
}

void AccountClient::KeepListening() {
  if (std::exchange(m_listening, true)) return;
  World::Current().Post([this] {
    m_listening = false;
    Listen();
    if (!m_pending.empty()) KeepListening();
  });
}

/// By the calendar, the answer is as old as it can be: the machine may have slept while it lay here.
static void FollowServices(int unixSeconds, std::int64_t askedAt) {
  Clock& clock = World::Current().GetClock();
  const std::int64_t age = std::max<std::int64_t>(clock.UtcTicks() - askedAt, 0);
  clock.FollowUtc(unixSeconds, static_cast<float>(age) / Clock::kTicksPerSecond);
}

/// The first that has its answer, and stands behind nobody of its session.
AccountClient::Queue::iterator AccountClient::NextAnswered() {
  auto place = m_pending.begin();
  while (place != m_pending.end() && !(*place)->reply) {
    const int session = (*place)->session;
    place =
        std::find_if(place, m_pending.end(), [=](const auto& other) { return other->session != session; });
  }
  return place;
}

void AccountClient::Listen() {
  for (std::size_t round = m_pending.size(); round > 0; --round) {
    auto place = NextAnswered();
    if (place == m_pending.end()) return;
    const auto pending = *place;
    place = m_pending.erase(place);
    std::optional<NumberedReply> reply;
    if (pending->reply->status == 200) reply = ReadJson<NumberedReply>(pending->reply->body);
    if (!reply && pending->reply->status == kNothingSaved)
      reply = {AccountReply{
          static_cast<int>(AccountErrorCode::NothingSaved), "The service can't save anything", {}, {}}};
    if (!reply)
      reply = {AccountReply{
          static_cast<int>(AccountErrorCode::ConnectionError), "The service did not answer", {}, {}}};
    if (pending->isLogin && reply->errorCode == 0 && reply->conversation != kConversation)
      reply->errorCode = static_cast<int>(AccountErrorCode::UpdateDue);
    if (reply->time > 0) FollowServices(reply->time, pending->askedAt);
    const auto error = AccountErrorCode(reply->errorCode);
    m_isServed = error != AccountErrorCode::ConnectionError;
    const bool isLogin = pending->isLogin && pending->session == m_session;
    const bool concernsAll = error == AccountErrorCode::NothingSaved || error == AccountErrorCode::UpdateDue;
    if (isLogin || concernsAll || m_loginError == AccountErrorCode::NothingSaved) m_loginError = error;
    if (Repeats(place, pending, *reply)) continue;
    if (isLogin && reply->errorCode == 0) {
      KeepLogin(pending->path, pending->body);
      KeepSession(*reply);
    }
    Guard("account reply", [&] { pending->finish(*reply); });
  }
}

}  // namespace Viza
