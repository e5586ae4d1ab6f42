#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <string>

#include "engine/event.h"
#include "engine/json.h"
#include "online/accounts/account_calls.h"
#include "online/accounts/account_error.h"
#include "online/accounts/versioned_reply.h"
#include "online/retry.h"
#include "online/service_transport.h"

namespace Viza {

/// The current world's client of the account service.
///
/// Each call ends with a result or an error, after the calling function has returned. The calls of a session
/// end in the order in which they were made. A call without a reply is repeated for about 20 seconds. It
/// keeps its number, so that the server executes it only once. Meanwhile, new calls wait.
///
/// Sessions expire after some days. The next call then repeats the last sign-in. If that fails, the call
/// fails with the same error. It isn't repeated for another account. The world's clock is adjusted to the
/// server's time, which replies contain.
class AccountClient {
 public:
  static AccountClient& Instance();

  /// Sets how requests are sent. Called at start-up.
  void SetTransport(ServiceTransport transport) { m_transport = std::move(transport); }

  bool IsSignedIn() const { return !m_ticket.empty(); }
  /// Proves the player's identity to the other services. Never log it.
  const std::string& SessionTicket() const { return m_ticket; }
  /// The error of the last sign-in that was sent with `Send`. Later calls also set it if the server can't
  /// save anything (NothingSaved) or has a different protocol version. The result of the next call replaces
  /// NothingSaved.
  AccountErrorCode LoginOrServiceError() const { return m_loginOrServiceError; }
  /// False if the last request got no valid reply.
  bool IsServerReachable() const { return m_isServerReachable; }
  /// Raised when a repeated call succeeds after later calls had already been sent. The client's copy of the
  /// account data may then be wrong.
  Event<> callsReordered;
  /// Raised when the session has expired and the login opens another account than before, or none. This
  /// happens if the server's accounts were replaced by older ones. The call that noticed it has failed with
  /// AccountNotFound. Not raised if the callback of that call has already ended the session.
  Event<> accountLost;
  /// Raised when the server has refused a call because the signed-in player is banned. Not raised for
  /// sign-ins, nor if the callback of that call has already ended the session.
  Event<> accountBanned;
  /// Replaces the login that the client repeats when the session has expired.
  template <class Login>
  void SetRenewalLogin(const Login& login) {
    StoreRenewalLogin(PathOf(Login::kName), WriteJson(login));
  }
  /// Forgets the session. Pending calls still run their callbacks.
  void SignOut() {
    m_ticket.clear();
    m_renewalLogin.reset();
  }

  /// Begins a new session. Pending calls of the previous one are no longer repeated, and its pending sign-ins
  /// no longer change `SessionTicket`.
  void BeginSession() { ++m_sessionNumber; }
  /// Called when the program ends: sends the session's waiting calls, as they would otherwise be lost.
  void SendWaitingCalls();
  /// Returns a function that reports whether this session has ended since. Results of the session's calls are
  /// then outdated.
  std::function<bool()> MakeSessionEndCheck() const {
    return [this, session = m_sessionNumber] { return session != m_sessionNumber; };
  }

  /// Sends a call of account_calls.h. Both callbacks are optional. They run even if the caller's scene no
  /// longer exists, so they must hold objects of a scene by Ref.
  template <class Call>
  void Send(const Call& call, std::function<void(typename Call::Result)> onResult = {},
            std::function<void(const AccountError&)> onError = {}) {
    StartCall(Call::kName, WriteJson(call), kSessionUse<Call>,
              [onResult = std::move(onResult), onError = std::move(onError)](const AccountReply& reply) {
                AccountError error{AccountErrorCode(reply.errorCode), reply.errorMessage, reply.errorDetails};
                std::optional<typename Call::Result> result;
                if (error.Error == AccountErrorCode::None) {
                  result = FromJson<typename Call::Result>(reply.data, &error.ErrorMessage);
                  if (!result) error.Error = AccountErrorCode::UnknownError;
                }
                if (!result) {
                  if (onError) onError(error);
                  return;
                }
                if (onResult) onResult(std::move(*result));
              });
  }

 private:
  struct Login {
    std::string path, body;
  };
  struct PendingCall {
    std::string path, body, ticket;  // `ticket`: empty if the call needs no session
    std::function<void(const AccountReply&)> onReply;
    int session = 0;
    std::string callId = {};
    // An older call of the same kind, which must end first.
    std::shared_ptr<const PendingCall> olderOfSameKind = {};
    double createdAt = 0;                                    // Clock::CappedRealTime()
    std::int64_t createdAtUtcTicks = 0, sentAtUtcTicks = 0;  // UTC in ticks
    bool isLogin = false, hasRenewedSession = false;
    // `waitsForOlderCalls`: the call waits until it is the session's oldest call without a reply, or until
    // the program ends.
    bool isAwaitingReply = false, waitsForOlderCalls = false;
    bool wasOvertaken = false, isAccountLost = false;
    std::optional<ServiceReply> receivedReply = {};  // received, but not processed yet
    std::optional<VersionedReply> reply = {};
  };
  using Queue = std::deque<std::shared_ptr<PendingCall>>;
  static std::string PathOf(std::string_view name) { return "/account/" + std::string(name); }
  void StoreRenewalLogin(std::string path, const std::string& body);
  std::shared_ptr<PendingCall> CreateCall(std::string path, std::string body) const;
  void SendAttempt(const std::shared_ptr<PendingCall>& pending);
  void ProcessReceivedReply(PendingCall& pending);
  void RetryPendingCalls();
  bool TryRenewSessionAndRetry(Queue::iterator insertAt, const std::shared_ptr<PendingCall>& pending);
  void StartCall(std::string_view name, std::string body, SessionUse session,
                 std::function<void(const AccountReply&)> finish);
  void StoreSession(const AccountReply& login);
  void ScheduleReplyProcessing();
  Queue::iterator FindNextCallWithReply();
  void ProcessReplies();

  ServiceTransport m_transport;
  std::string m_ticket, m_playFabId;    // the session's ticket and account
  std::optional<Login> m_renewalLogin;  // used to sign in again when the session has expired
  Queue m_pendingCalls;
  int m_sessionNumber = 0;
  RetryTimer m_retryTimer{{.timeoutSeconds = 20, .maxDelaySeconds = 0.5f}};  // shared by all pending calls
  bool m_isProcessingScheduled = false, m_isServerReachable = true;
  AccountErrorCode m_loginOrServiceError{};
};

}  // namespace Viza
