#pragma once
#include <exception>
#include <functional>
#include <map>
#include <string>
#include <unordered_map>

#include "engine/json.h"
#include "online/accounts/account_calls.h"
#include "online/accounts/account_error.h"
#include "services/accounts/account.h"
#include "services/accounts/given_answers.h"
#include "services/accounts/password_judge.h"
#include "services/budgets.h"
#include "services/chance.h"
#include "services/database.h"
#include "services/exchange.h"
#include "services/request_json.h"

namespace Viza {

/// Ends a call with an error; whatever it changed is taken back.
struct AccountRefusal : std::exception {
  explicit AccountRefusal(AccountErrorCode code, std::string message = {},
                          OrderedMap<std::string, std::vector<std::string>> details = {})
      : error{code, std::move(message), std::move(details)} {}
  AccountError error;
  const char* what() const noexcept override { return error.ErrorMessage.c_str(); }
};

/// Who calls, when, and from which network address; none for the same process. The player is 0 before signing
/// in. Times are Unix seconds.
struct Caller {
  std::int64_t player = 0;
  std::int64_t now = 0;
  std::string address = {};
};

/// A ban without an end.
inline constexpr char kForEver[] = "Indefinite";

/// Answers the calls of account_calls.h: signing in, the ways into an account, and the player's data.
class AccountService {
 public:
  AccountService(Database& database, Chance& chance, Budgets& budgets);

  /// One call by its name. The request's ticket tells the player. Throws PasswordJudge::Later when a password
  /// must be judged first.
  AccountReply Answer(std::string_view call, const ServiceRequest& request, std::int64_t now);

  /// Adds the answer to a kind of call.
  template <class Call>
  void On(std::function<typename Call::Result(const Caller&, const Call&)> answer) {
    m_answers[std::string(Call::kName)] = {
        kSessionUse<Call> == SessionUse::Needs, ExchangeOf<Call, typename Call::Result>(),
        [answer = std::move(answer)](const Caller& caller, std::string_view body) {
          const ParsedJson parsed = ParseRequest(body);
          std::string problem = parsed.problem;
          const auto call = problem.empty() ? FromJson<Call>(parsed.value, &problem) : std::nullopt;
          if (!call) throw AccountRefusal(AccountErrorCode::InvalidRequest, problem);
          return ToJson(answer(caller, *call));
        }};
  }

  /// What each call asks for and answers, by its name.
  std::map<std::string_view, Exchange> Calls() const;

  PasswordJudge passwords;

  /// Whom a session's ticket was given to, whatever has become of him.
  std::optional<std::string> HolderOf(std::string_view ticket, std::int64_t now) const;
  /// The player id behind a session's ticket; nothing for who is banned or deleted.
  std::optional<std::string> UserOf(std::string_view ticket, std::int64_t now) const;
  /// Whether a token for a realtime application is this player's.
  bool IsRealtimeUser(std::string_view playFabId, std::string_view token, std::int64_t now) const;
  /// Writes into the log what a player's program reports, as far as there is room for him.
  void Report(const Caller& caller, const std::string& line);
  /// Opens an account of this id, a new one if need be, to whoever holds the returned text and to nobody
  /// else.
  std::string OpenFor(std::string_view playFabId, std::int64_t now);
  /// Shuts an account out until a time as the client shows it: kForEver or yyyy-MM-ddTHH:mm:ss. False when
  /// there is no such account.
  bool Ban(std::string_view playFabId, std::string_view reason, std::string_view until);

 private:
  struct Handler {
    bool needsSession;
    Exchange exchange;
    std::function<JsonValue(const Caller&, std::string_view)> answer;
  };
  void AddLogins();
  void AddLinks();
  void AddPlayerData();

  LoginResult Enter(const Caller& caller, std::string_view kind, const std::string& name, bool create,
                    const InfoRequestParameters& wanted);
  LoginResult EnterWithPassword(const Caller& caller, std::string_view kind, const std::string& name,
                                const std::string& password, const InfoRequestParameters& wanted);
  LoginResult Welcome(const Caller& caller, std::int64_t player, bool isNew,
                      const InfoRequestParameters& wanted);
  // With a provider: its name, what proves the player, and how it is refused
  struct Provider {
    std::string_view kind;
    AccountErrorCode refusal;
    const char* message;
  };
  static const Provider kFacebook, kGoogle, kGameCenter, kApple;
  std::string NameOfLogin(std::int64_t player, std::string_view kind) const;
  std::string Prove(const Caller& caller, const Provider& provider, const std::string& token) const;
  void LinkProvider(const Caller& caller, const Provider& provider, const std::string& token);
  void UnlinkProvider(std::int64_t player, const Provider& provider);
  /// What a banned player is told.
  std::optional<AccountRefusal> BanOf(std::int64_t player, std::int64_t now) const;
  std::int64_t FindPlayer(std::string_view kind, std::string_view name) const;  // 0: nobody
  std::int64_t MakePlayer(std::int64_t now);
  void Link(std::int64_t player, std::string_view kind, std::string_view name, std::string_view secret = {});
  void Unlink(std::int64_t player, std::string_view kind, std::string_view name);
  std::string PlayFabId(std::int64_t player);
  CombinedInfoPayload GetInfo(std::int64_t player, const InfoRequestParameters& wanted);
  UserAccountInfo GetAccountInfo(std::int64_t player);

  Database& m_database;
  Chance& m_chance;
  Budgets& m_budgets;
  GivenAnswers m_given;
  std::string m_key;  // seals the tokens
  std::unordered_map<std::string, Handler> m_answers;
};

}  // namespace Viza
