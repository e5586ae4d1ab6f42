#include "online/accounts/account_client.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/device/crypto.h"
#include "engine/device/encoding.h"
#include "engine/log.h"
#include "engine/world.h"
#include "online/protocol_version.h"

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

static VersionedReply Failure(AccountErrorCode code, std::string message) {
  return {AccountReply{static_cast<int>(code), std::move(message), {}, {}}};
}
static VersionedReply Silence() {
  return Failure(AccountErrorCode::ConnectionError, "The server did not answer");
}

std::shared_ptr<AccountClient::Pending> AccountClient::NewCall(std::string path, std::string body) const {
  const Clock& clock = World::Current().GetClock();
  return std::make_shared<Pending>(Pending{.path = std::move(path),
                                           .body = std::move(body),
                                           .session = m_session,
                                           .number = ToHex(Crypto::RandomBytes(16)),
                                           .since = clock.CappedRealTime(),
                                           .sinceUtc = clock.UtcTicks()});
}

void AccountClient::Start(std::string_view name, std::string body, SessionUse session,
                          std::function<void(const AccountReply&)> finish) {
  const auto pending = NewCall(PathOf(name), std::move(body));
  pending->finish = std::move(finish);
  pending->isLogin = session == SessionUse::Opens;
  // GetPlayerCombinedInfo returns account data that must include the results of all earlier calls. So it
  // waits for them; otherwise the server could execute it first.
  const bool tellsAll = name == GetPlayerCombinedInfo::kName;
  pending->isInLine = std::ranges::any_of(m_pending, [&](const auto& before) {
    return before->session == m_session && !before->reply && (before->isInLine || tellsAll);
  });
  // A call waits for an older one of the same kind, because the server could otherwise execute them in the
  // wrong order. Calls that were made within kMoment seconds don't wait for each other.
  constexpr double kMoment = 0.1;
  for (const auto& before : m_pending)
    if (before->session == m_session && !before->reply && before->path == pending->path &&
        pending->since - before->since > kMoment)
      pending->older = before;
  if (session == SessionUse::Needs) pending->ticket = m_ticket;
  if (session == SessionUse::Needs && !IsSignedIn()) {
    pending->reply = Failure(AccountErrorCode::NotSignedIn, "The player is not signed in");
  } else if (!pending->isInLine && !pending->older) {
    Ask(pending);
  }
  m_pending.push_back(pending);
  KeepListening();
}

void AccountClient::Ask(const std::shared_ptr<Pending>& pending) {
  pending->askedUtc = World::Current().GetClock().UtcTicks();
  if (!m_transport) {
    pending->reply = Silence();
    return;
  }
  pending->isUnderWay = true;
  pending->older.reset();
  m_transport({.path = pending->path,
               .ticket = pending->ticket,
               .body = pending->body,
               .query = "call=" + pending->number,
               .conversation = kProtocolVersion},
              [pending](ServiceReply reply) { pending->heard = std::move(reply); });
}

/// Sets ServerOutdated or UpdateDue if the game and the server use different protocol versions. A server
/// returns UpdateDue for any other version, even a newer one. A server that doesn't check versions lets the
/// player sign in.
static void CheckConversation(VersionedReply& reply, bool isLogin) {
  const auto error = AccountErrorCode(reply.errorCode);
  const bool isSignedIn = isLogin && error == AccountErrorCode::None;
  if (error != AccountErrorCode::UpdateDue && !(isSignedIn && reply.conversation != kProtocolVersion)) return;
  const bool isServerOlder = reply.conversation < kProtocolVersion;
  reply.errorCode =
      static_cast<int>(isServerOlder ? AccountErrorCode::ServerOutdated : AccountErrorCode::UpdateDue);
}

/// Processes the reply to an attempt. The call stays pending if there was no valid reply.
void AccountClient::Read(Pending& pending) {
  const ServiceReply heard = *std::exchange(pending.heard, {});
  pending.isUnderWay = false;
  if (heard.status == 200) pending.reply = ReadJson<VersionedReply>(heard.body);
  if (pending.reply) CheckConversation(*pending.reply, pending.isLogin);
  if (heard.status == kStatusCannotSave)
    pending.reply = Failure(AccountErrorCode::NothingSaved, "The server can't save any changes");
  m_isServed = pending.reply.has_value();
  pending.isInLine = pending.isInLine || !m_isServed;
  if (!m_isServed) {
    const auto place = std::ranges::find(m_pending, &pending, &std::shared_ptr<Pending>::get);
    pending.isOvertaken |= std::any_of(place, m_pending.end(), [&](const auto& later) {
      return later.get() != &pending && later->askedUtc != 0;
    });
  }
  m_pace.OnEnd(m_isServed ? RequestResult::Succeeded : RequestResult::NoReply);
}

/// Repeats calls without a reply, one at a time and starting with the oldest of this session. Also sends
/// calls that had to wait for an older one. A call fails instead of being repeated if it has waited too long
/// or belongs to an earlier session. It also fails after a long sleep of the machine, because the server may
/// have forgotten that it has executed the call.
void AccountClient::AskAgain() {
  const Clock& clock = World::Current().GetClock();
  bool isFirst = true;
  for (const auto& each : m_pending) {
    if (each->reply) continue;
    const bool isNext = each->session == m_session && std::exchange(isFirst, false);
    if (each->isUnderWay) continue;
    const bool hasSlept = clock.UtcTicks() - each->sinceUtc > kReplyCacheSeconds / 2 * Clock::kTicksPerSecond;
    if (each->session != m_session || hasSlept || m_pace.ShouldGiveUp(each->since)) {
      each->reply = Silence();
    } else if ((isNext && m_pace.IsDue()) || (!each->isInLine && each->older && each->older->reply)) {
      Ask(each);
    }
  }
}

void AccountClient::SendWaitingCalls() {
  for (const auto& each : m_pending)
    if (each->session == m_session && !each->isUnderWay && !each->reply) Ask(each);
}

/// Stores the login with which the client signs in again when the session has expired. It must not create a
/// new account if the old one was deleted.
void AccountClient::KeepLogin(std::string path, const std::string& body) {
  JsonValue call = ParseJson(body).value;
  for (JsonMember& member : std::get<JsonObject>(call).members)
    if (member.name == "CreateAccount") member.value = false;
  m_login = Login{std::move(path), WriteJsonText(call)};
}
void AccountClient::KeepSession(const AccountReply& login) {
  const auto session = FromJson<LoginResult>(login.data);
  if (!session) return;
  m_ticket = session->SessionTicket;
  m_playFabId = session->PlayFabId;
}

/// If the call failed because its session has expired, signs in again and repeats the call, but only once.
/// Returns whether the call is still pending. Calls from before the last BeginSession aren't repeated,
/// because another player may have signed in since.
bool AccountClient::SignInAndRepeat(Queue::iterator place, const std::shared_ptr<Pending>& pending) {
  const bool isOver = AccountErrorCode(pending->reply->errorCode) == AccountErrorCode::NotSignedIn &&
                      m_login && pending->session == m_session && !pending->ticket.empty() &&
                      !std::exchange(pending->hasSignedInAnew, true);
  if (!isOver) return false;
  pending->reply.reset();
  pending->isInLine = true;
  place = m_pending.insert(place, pending);
  if (std::exchange(pending->ticket, m_ticket) != m_ticket)
    return true;  // another call has already signed in again
  const auto login = NewCall(m_login->path, m_login->body);
  m_pending.insert(place, login);
  login->finish = [this, pending, session = m_session](const AccountReply& answer) {
    const auto opened = FromJson<LoginResult>(answer.data);
    if (answer.errorCode != 0) {
      pending->reply = VersionedReply{answer};
    } else if (session != m_session) {
      pending->reply = Failure(AccountErrorCode::NotSignedIn, "Another session has started");
    } else if (opened && opened->PlayFabId != m_playFabId) {
      pending->reply = Failure(AccountErrorCode::AccountNotFound, "The login opens another account now");
    } else {
      KeepSession(answer);
      pending->ticket = m_ticket;
    }
    pending->isAccountLost =
        pending->reply && AccountErrorCode(pending->reply->errorCode) == AccountErrorCode::AccountNotFound;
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

/// Adjusts the clock to the server's time in a reply. The server read its clock at some moment between the
/// request and now. This span is measured in UTC, because the machine may have slept meanwhile.
static void FollowServices(int unixSeconds, std::int64_t askedAt) {
  Clock& clock = World::Current().GetClock();
  const std::int64_t age = std::max<std::int64_t>(clock.UtcTicks() - askedAt, 0);
  clock.FollowUtc(unixSeconds, static_cast<float>(age) / Clock::kTicksPerSecond);
}

/// Returns the first call that has a reply and doesn't have to wait for an earlier call of its session.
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
  for (const auto& each : m_pending)
    if (each->heard) Read(*each);
  for (std::size_t round = m_pending.size(); round > 0; --round) {
    auto place = NextAnswered();
    if (place == m_pending.end()) break;
    const auto pending = *place;
    place = m_pending.erase(place);
    VersionedReply& reply = *pending->reply;
    if (reply.time > 0) FollowServices(reply.time, pending->askedUtc);
    const auto error = AccountErrorCode(reply.errorCode);
    const bool isLogin = pending->isLogin && pending->session == m_session;
    const bool concernsAll = error == AccountErrorCode::NothingSaved || IsVersionConflict(error);
    if (isLogin || concernsAll || m_loginError == AccountErrorCode::NothingSaved) m_loginError = error;
    if (SignInAndRepeat(place, pending)) continue;
    if (isLogin && reply.errorCode == 0) {
      KeepLogin(pending->path, pending->body);
      KeepSession(reply);
    }
    Guard("Error in the callback of an account call", [&] { pending->finish(reply); });
    if (pending->session != m_session) continue;
    if (pending->isOvertaken && reply.errorCode == 0) callsReordered.Raise();
    if (pending->isAccountLost && IsSignedIn()) accountLost.Raise();
  }
  AskAgain();
}

}  // namespace Viza
