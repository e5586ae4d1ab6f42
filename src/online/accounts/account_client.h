#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <string>

#include "engine/event.h"
#include "engine/json.h"
#include "online/accounts/account_calls.h"
#include "online/accounts/account_error.h"
#include "online/accounts/numbered_reply.h"
#include "online/asking.h"
#include "online/service_transport.h"

namespace Viza {

/// This world's road to the account service.
///
/// Every call ends exactly once, in its result or an error, on a later frame, and within a session in the
/// order of the calls. One that gets no answer is asked again for some 20 seconds, always under the same
/// number: the services do what it wants only once, and repeat what they have answered. Later calls wait for
/// it, and those of one kind for each other: no older choice comes after a newer one, and what an answer
/// tells of the account counts all that was won before.
///
/// A session ends by itself after some days: the next call then signs in anew, as the last time, and ends
/// with the error of that sign-in when it fails. The answers tell the services' time, which the world's clock
/// follows.
class AccountClient {
 public:
  static AccountClient& Instance();  // of the current world

  /// Given when the program is put together.
  void SetTransport(ServiceTransport transport) { m_transport = std::move(transport); }

  bool IsSignedIn() const { return !m_ticket.empty(); }
  /// Proves to the other services who asks. It never goes into a log.
  const std::string& SessionTicket() const { return m_ticket; }
  /// How the last sign-in ended; or that nothing can be saved, when a call has heard so since.
  AccountErrorCode LoginError() const { return m_loginError; }
  /// False when the last question got no answer.
  bool IsServed() const { return m_isServed; }
  /// An answer has come late, to a call that was asked again when later ones had been asked already. What all
  /// of them tell of the account may not add up: some count what has changed, others tell how much there is.
  Event<> overtaken;
  /// A session that is over begins anew with this login from now on, and not as the last time.
  template <class Login>
  void ReturnBy(const Login& login) {
    KeepLogin(PathOf(Login::kName), WriteJson(login));
  }
  /// Forgets the session; calls under way still end.
  void SignOut() {
    m_ticket.clear();
    m_login.reset();
  }

  /// The game begins anew: nobody waits for earlier calls any more, and an earlier sign-in that ends now
  /// opens nothing.
  void BeginSession() { ++m_session; }
  /// The program ends: what still waits for earlier answers is asked at once, or it never would be.
  void AskAllNow();
  /// Tells, whenever it is asked, whether the session of this moment is over. What its calls bring then is no
  /// news any more: the next one asks for itself.
  std::function<bool()> EndOfSession() const {
    return [this, session = m_session] { return session != m_session; };
  }

  /// Sends a call of account_calls.h. Either callback may be absent. They run even when the caller's scene
  /// has gone, so let them hold a Ref of whatever lives in a scene.
  template <class Call>
  void Send(const Call& call, std::function<void(typename Call::Result)> onResult = {},
            std::function<void(const AccountError&)> onError = {}) {
    Start(Call::kName, WriteJson(call), kSessionUse<Call>,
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
  struct Pending {
    std::string path, body, ticket;  // without a session there is none
    std::function<void(const AccountReply&)> finish;
    int session = 0;
    std::string number = {};
    std::shared_ptr<const Pending> older = {};  // of the same kind, and comes first
    double since = 0;                           // in lived seconds
    std::int64_t sinceUtc = 0, askedUtc = 0;    // in ticks
    bool isLogin = false, hasSignedInAnew = false;
    bool isUnderWay = false, isInLine = false;  // in line: it had no answer, or is behind such a one
    bool isOvertaken = false;
    std::optional<ServiceReply> heard = {};  // not read yet
    std::optional<NumberedReply> reply = {};
  };
  using Queue = std::deque<std::shared_ptr<Pending>>;
  static std::string PathOf(std::string_view name) { return "/account/" + std::string(name); }
  void KeepLogin(std::string path, const std::string& body);
  std::shared_ptr<Pending> NewCall(std::string path, std::string body) const;
  void Ask(const std::shared_ptr<Pending>& pending);
  void Read(Pending& pending);
  void AskAgain();
  bool Repeats(Queue::iterator place, const std::shared_ptr<Pending>& pending);
  void Start(std::string_view name, std::string body, SessionUse session,
             std::function<void(const AccountReply&)> finish);
  void KeepSession(const AccountReply& login);
  void KeepListening();
  Queue::iterator NextAnswered();
  void Listen();

  ServiceTransport m_transport;
  std::string m_ticket;
  std::optional<Login> m_login;  // enters the same account again
  Queue m_pending;
  int m_session = 0;
  AskingPace m_pace{{.seconds = 20, .longestPause = 0.5f}};  // of the whole line
  bool m_listening = false, m_isServed = true;
  AccountErrorCode m_loginError{};
};

}  // namespace Viza
