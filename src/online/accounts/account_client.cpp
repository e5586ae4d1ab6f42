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

static VersionedReply MakeErrorReply(AccountErrorCode code, std::string message) {
  return {AccountReply{static_cast<int>(code), std::move(message), {}, {}}};
}
static VersionedReply NoReplyError() {
  return MakeErrorReply(AccountErrorCode::ConnectionError, "The server did not answer");
}

std::shared_ptr<AccountClient::PendingCall> AccountClient::CreateCall(std::string path,
                                                                      std::string body) const {
  const Clock& clock = World::Current().GetClock();
  return std::make_shared<PendingCall>(PendingCall{.path = std::move(path),
                                                   .body = std::move(body),
                                                   .session = m_sessionNumber,
                                                   .callId = ToHex(Crypto::RandomBytes(16)),
                                                   .createdAt = clock.CappedRealTime(),
                                                   .createdAtUtcTicks = clock.UtcTicks()});
}

void AccountClient::StartCall(std::string_view name, std::string body, SessionUse session,
                              std::function<void(const AccountReply&)> finish) {
  const auto pending = CreateCall(PathOf(name), std::move(body));
  pending->onReply = std::move(finish);
  pending->isLogin = session == SessionUse::Opens;
  // GetPlayerCombinedInfo returns account data that must include the results of all earlier calls. So it
  // waits for them; otherwise the server could execute it first.
  const bool readsAccountData = name == GetPlayerCombinedInfo::kName;
  pending->waitsForOlderCalls = std::ranges::any_of(m_pendingCalls, [&](const auto& earlier) {
    return earlier->session == m_sessionNumber && !earlier->reply &&
           (earlier->waitsForOlderCalls || readsAccountData);
  });
  // A call waits for an older one of the same kind, because the server could otherwise execute them in the
  // wrong order. Calls that were made within kSimultaneousSeconds don't wait for each other.
  constexpr double kSimultaneousSeconds = 0.1;
  for (const auto& earlier : m_pendingCalls)
    if (earlier->session == m_sessionNumber && !earlier->reply && earlier->path == pending->path &&
        pending->createdAt - earlier->createdAt > kSimultaneousSeconds)
      pending->olderOfSameKind = earlier;
  if (session == SessionUse::Needs) pending->ticket = m_ticket;
  if (session == SessionUse::Needs && !IsSignedIn()) {
    pending->reply = MakeErrorReply(AccountErrorCode::NotSignedIn, "The player is not signed in");
  } else if (!pending->waitsForOlderCalls && !pending->olderOfSameKind) {
    SendAttempt(pending);
  }
  m_pendingCalls.push_back(pending);
  ScheduleReplyProcessing();
}

void AccountClient::SendAttempt(const std::shared_ptr<PendingCall>& pending) {
  pending->sentAtUtcTicks = World::Current().GetClock().UtcTicks();
  if (!m_transport) {
    pending->reply = NoReplyError();
    return;
  }
  pending->isAwaitingReply = true;
  pending->olderOfSameKind.reset();
  m_transport({.path = pending->path,
               .ticket = pending->ticket,
               .body = pending->body,
               .query = "call=" + pending->callId,
               .protocolVersion = kProtocolVersion},
              [pending](ServiceReply reply) { pending->receivedReply = std::move(reply); });
}

/// Sets ServerOutdated or UpdateDue if the game and the server use different protocol versions. A server
/// returns UpdateDue for any other version, even a newer one. A server that doesn't check versions lets the
/// player sign in.
static void SetErrorIfVersionsConflict(VersionedReply& reply, bool isLogin) {
  const auto error = AccountErrorCode(reply.errorCode);
  const bool isSuccessfulLogin = isLogin && error == AccountErrorCode::None;
  if (error != AccountErrorCode::UpdateDue && !(isSuccessfulLogin && reply.conversation != kProtocolVersion))
    return;
  const bool isServerOlder = reply.conversation < kProtocolVersion;
  reply.errorCode =
      static_cast<int>(isServerOlder ? AccountErrorCode::ServerOutdated : AccountErrorCode::UpdateDue);
}

/// Processes the reply to an attempt. The call stays pending if there was no valid reply.
void AccountClient::ProcessReceivedReply(PendingCall& pending) {
  const ServiceReply received = *std::exchange(pending.receivedReply, {});
  pending.isAwaitingReply = false;
  if (received.status == 200) pending.reply = ReadJson<VersionedReply>(received.body);
  if (pending.reply) SetErrorIfVersionsConflict(*pending.reply, pending.isLogin);
  if (received.status == kStatusCannotSave)
    pending.reply = MakeErrorReply(AccountErrorCode::NothingSaved, "The server can't save any changes");
  m_isServerReachable = pending.reply.has_value();
  pending.waitsForOlderCalls = pending.waitsForOlderCalls || !m_isServerReachable;
  if (!m_isServerReachable) {
    const auto it = std::ranges::find(m_pendingCalls, &pending, &std::shared_ptr<PendingCall>::get);
    pending.wasOvertaken |= std::any_of(it, m_pendingCalls.end(), [&](const auto& later) {
      return later.get() != &pending && later->sentAtUtcTicks != 0;
    });
  }
  m_retryTimer.OnAttemptEnded(m_isServerReachable ? RequestResult::Succeeded : RequestResult::NoReply);
}

/// Repeats calls without a reply, one at a time and starting with the oldest of this session. Also sends
/// calls that had to wait for an older one. A call fails instead of being repeated if it has waited too long
/// or belongs to an earlier session. It also fails after a long sleep of the machine, because the server may
/// have forgotten that it has executed the call.
void AccountClient::RetryPendingCalls() {
  const Clock& clock = World::Current().GetClock();
  bool isFirst = true;
  for (const auto& each : m_pendingCalls) {
    if (each->reply) continue;
    const bool isOldestCall = each->session == m_sessionNumber && std::exchange(isFirst, false);
    if (each->isAwaitingReply) continue;
    const bool isTooOldToRetry =
        clock.UtcTicks() - each->createdAtUtcTicks > kReplyCacheSeconds / 2 * Clock::kTicksPerSecond;
    if (each->session != m_sessionNumber || isTooOldToRetry || m_retryTimer.ShouldGiveUp(each->createdAt)) {
      each->reply = NoReplyError();
    } else if ((isOldestCall && m_retryTimer.IsRetryDue()) ||
               (!each->waitsForOlderCalls && each->olderOfSameKind && each->olderOfSameKind->reply)) {
      SendAttempt(each);
    }
  }
}

void AccountClient::SendWaitingCalls() {
  for (const auto& each : m_pendingCalls)
    if (each->session == m_sessionNumber && !each->isAwaitingReply && !each->reply) SendAttempt(each);
}

/// Stores the login with which the client signs in again when the session has expired. It must not create a
/// new account if the old one was deleted.
void AccountClient::StoreRenewalLogin(std::string path, const std::string& body) {
  JsonValue call = ParseJson(body).value;
  for (JsonMember& member : std::get<JsonObject>(call).members)
    if (member.name == "CreateAccount") member.value = false;
  m_renewalLogin = Login{std::move(path), WriteJsonText(call)};
}
void AccountClient::StoreSession(const AccountReply& login) {
  const auto session = FromJson<LoginResult>(login.data);
  if (!session) return;
  m_ticket = session->SessionTicket;
  m_playFabId = session->PlayFabId;
}

/// If the call failed because its session has expired, signs in again and repeats the call, but only once.
/// Returns whether the call is still pending. Calls from before the last BeginSession aren't repeated,
/// because another player may have signed in since.
bool AccountClient::TryRenewSessionAndRetry(Queue::iterator insertAt,
                                            const std::shared_ptr<PendingCall>& pending) {
  const bool canRenewSession = AccountErrorCode(pending->reply->errorCode) == AccountErrorCode::NotSignedIn &&
                               m_renewalLogin && pending->session == m_sessionNumber &&
                               !pending->ticket.empty() && !pending->hasRenewedSession;
  if (!canRenewSession) return false;
  pending->hasRenewedSession = true;
  pending->reply.reset();
  pending->waitsForOlderCalls = true;
  insertAt = m_pendingCalls.insert(insertAt, pending);
  if (std::exchange(pending->ticket, m_ticket) != m_ticket)
    return true;  // another call has already signed in again
  const auto login = CreateCall(m_renewalLogin->path, m_renewalLogin->body);
  m_pendingCalls.insert(insertAt, login);
  login->onReply = [this, pending, session = m_sessionNumber](const AccountReply& loginReply) {
    const auto newSession = FromJson<LoginResult>(loginReply.data);
    if (loginReply.errorCode != 0) {
      pending->reply = VersionedReply{loginReply};
    } else if (session != m_sessionNumber) {
      pending->reply = MakeErrorReply(AccountErrorCode::NotSignedIn, "Another session has started");
    } else if (newSession && newSession->PlayFabId != m_playFabId) {
      pending->reply =
          MakeErrorReply(AccountErrorCode::AccountNotFound, "The login opens another account now");
    } else {
      StoreSession(loginReply);
      pending->ticket = m_ticket;
    }
    pending->isAccountLost =
        pending->reply && AccountErrorCode(pending->reply->errorCode) == AccountErrorCode::AccountNotFound;
  };
  SendAttempt(login);
  return true;
}

void AccountClient::ScheduleReplyProcessing() {
  if (std::exchange(m_isProcessingScheduled, true)) return;
  World::Current().Post([this] {
    m_isProcessingScheduled = false;
    ProcessReplies();
    if (!m_pendingCalls.empty()) ScheduleReplyProcessing();
  });
}

/// Adjusts the clock to the server's time in a reply. The server read its clock at some moment between the
/// request and now. This span is measured in UTC, because the machine may have slept meanwhile.
static void SyncClockWithServer(int unixSeconds, std::int64_t sentAt) {
  Clock& clock = World::Current().GetClock();
  const std::int64_t age = std::max<std::int64_t>(clock.UtcTicks() - sentAt, 0);
  clock.SyncUtc(unixSeconds, static_cast<float>(age) / Clock::kTicksPerSecond);
}

/// Returns the first call that has a reply and doesn't have to wait for an earlier call of its session.
AccountClient::Queue::iterator AccountClient::FindNextCallWithReply() {
  auto it = m_pendingCalls.begin();
  while (it != m_pendingCalls.end() && !(*it)->reply) {
    const int session = (*it)->session;
    it = std::find_if(it, m_pendingCalls.end(), [=](const auto& other) { return other->session != session; });
  }
  return it;
}

void AccountClient::ProcessReplies() {
  for (const auto& each : m_pendingCalls)
    if (each->receivedReply) ProcessReceivedReply(*each);
  for (std::size_t round = m_pendingCalls.size(); round > 0; --round) {
    auto it = FindNextCallWithReply();
    if (it == m_pendingCalls.end()) break;
    const auto pending = *it;
    it = m_pendingCalls.erase(it);
    VersionedReply& reply = *pending->reply;
    if (reply.time > 0) SyncClockWithServer(reply.time, pending->sentAtUtcTicks);
    const auto error = AccountErrorCode(reply.errorCode);
    const bool isLogin = pending->isLogin && pending->session == m_sessionNumber;
    const bool concernsAllCalls = error == AccountErrorCode::NothingSaved || IsVersionConflict(error);
    if (isLogin || concernsAllCalls || m_loginOrServiceError == AccountErrorCode::NothingSaved)
      m_loginOrServiceError = error;
    if (TryRenewSessionAndRetry(it, pending)) continue;
    if (isLogin && reply.errorCode == 0) {
      StoreRenewalLogin(pending->path, pending->body);
      StoreSession(reply);
    }
    CatchAndLog("Error in the callback of an account call", [&] { pending->onReply(reply); });
    if (pending->session != m_sessionNumber) continue;
    if (pending->wasOvertaken && reply.errorCode == 0) callsReordered.Raise();
    if (pending->isAccountLost && IsSignedIn()) accountLost.Raise();
    if (error == AccountErrorCode::AccountBanned && !pending->isLogin) accountBanned.Raise();
  }
  RetryPendingCalls();
}

}  // namespace Viza
