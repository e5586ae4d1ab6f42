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
#include "services/accounts/reply_cache.h"
#include "services/call_types.h"
#include "services/database.h"
#include "services/random_source.h"
#include "services/request_json.h"
#include "services/usage_limits.h"

namespace Viza {

/// Thrown to end a call with an error. The call's changes are rolled back.
struct AccountRefusal : std::exception {
  explicit AccountRefusal(AccountErrorCode code, std::string message = {},
                          OrderedMap<std::string, std::vector<std::string>> details = {})
      : error{code, std::move(message), std::move(details)} {}
  AccountError error;
  const char* what() const noexcept override { return error.ErrorMessage.c_str(); }
};

/// The sender of a call. `playerId` is 0 for calls that need no session. `now` is in Unix seconds. `address`
/// is the client's network address; empty if the client runs in this process.
struct Caller {
  std::int64_t playerId = 0;
  std::int64_t now = 0;
  std::string address = {};
};

/// The text that permanent bans have instead of an end time.
inline constexpr char kPermanentBan[] = "Indefinite";

/// Answers the calls of account_calls.h, such as signing in and reading the player's data.
class AccountService {
 public:
  AccountService(Database& database, RandomSource& random, UsageLimits& usageLimits);

  /// Answers the call with this name. The request's ticket identifies the player.
  AccountReply Handle(std::string_view call, const ServiceRequest& request, std::int64_t now);

  /// Adds the handler for a kind of call.
  template <class Call>
  void AddHandler(std::function<typename Call::Result(const Caller&, const Call&)> handle) {
    m_handlers[std::string(Call::kName)] = {
        kSessionUse<Call> == SessionUse::Needs, CallTypesOf<Call, typename Call::Result>(),
        [answer = std::move(handle)](const Caller& caller, std::string_view body) {
          const ParsedJson parsed = ParseRequest(body);
          std::string problem = parsed.problem;
          const auto call = problem.empty() ? FromJson<Call>(parsed.value, &problem) : std::nullopt;
          if (!call) throw AccountRefusal(AccountErrorCode::InvalidRequest, problem);
          return ToJson(answer(caller, *call));
        }};
  }

  /// The types of each call's request and reply, by its name.
  std::map<std::string_view, CallTypes> GetCallTypes() const;

  /// Returns the id of the player who received this session ticket, even if they are now banned or deleted.
  /// Returns nothing if the ticket is invalid or expired more than a day ago.
  std::optional<std::string> OwnerOfTicket(std::string_view ticket, std::int64_t now) const;
  /// Like OwnerOfTicket, but also empty if the player is banned or deleted.
  std::optional<std::string> Authenticate(std::string_view ticket, std::int64_t now) const;
  /// Whether `token` is the player's valid token for a realtime application. False if the player is banned or
  /// deleted.
  bool IsValidRealtimeToken(std::string_view playFabId, std::string_view token, std::int64_t now) const;
  /// Writes a message from a player's client to the log, unless there were too many lately.
  void LogClientMessage(const Caller& caller, const std::string& line);
  /// Returns a secret that signs in to the account with this id. Creates the account if necessary, and
  /// removes all other ways to sign in to it.
  std::string EnsureAccountAndResetLogin(std::string_view playFabId, std::int64_t now);
  /// Bans an account until the given time: kPermanentBan, or yyyy-MM-ddTHH:mm:ss in UTC. If `until` is empty,
  /// lifts the ban. Returns false if there is no such account.
  bool Ban(std::string_view playFabId, std::string_view reason, std::string_view until);

 private:
  struct Handler {
    bool needsSession;
    CallTypes callTypes;
    std::function<JsonValue(const Caller&, std::string_view)> handle;
  };
  void AddLoginHandlers();
  void AddLinkHandlers();
  void AddPlayerDataHandlers();

  LoginResult SignIn(const Caller& caller, std::string_view kind, const std::string& name, bool create,
                     const InfoRequestParameters& requestedInfo);
  void CountPassword(const Caller& caller);
  LoginResult SignInWithPassword(const Caller& caller, std::string_view kind, const std::string& name,
                                 const std::string& password, const InfoRequestParameters& requestedInfo);
  LoginResult MakeLoginResult(const Caller& caller, std::int64_t player, bool isNew,
                              const InfoRequestParameters& requestedInfo);
  // An external provider for signing in, and the error for an invalid proof.
  struct Provider {
    std::string_view kind;
    AccountErrorCode errorCode;
    const char* errorMessage;
  };
  static const Provider kFacebook, kGoogle, kGameCenter, kApple;
  std::string FindLoginName(std::int64_t player, std::string_view kind) const;
  std::string VerifyProviderToken(const Caller& caller, const Provider& provider,
                                  const std::string& token) const;
  void LinkProvider(const Caller& caller, const Provider& provider, const std::string& token);
  void UnlinkProvider(std::int64_t player, const Provider& provider);
  /// The error that a banned player gets; empty if they aren't banned.
  std::optional<AccountRefusal> FindBan(std::int64_t player, std::int64_t now) const;
  std::int64_t FindPlayerByPlayFabId(std::string_view playFabId) const;                // 0: not found
  std::int64_t FindPlayerByLogin(std::string_view kind, std::string_view name) const;  // 0: not found
  std::int64_t CreatePlayer(std::int64_t now);
  void Link(std::int64_t player, std::string_view kind, std::string_view name, std::string_view secret = {});
  void Unlink(std::int64_t player, std::string_view kind, std::string_view name);
  std::string PlayFabId(std::int64_t player);
  CombinedInfoPayload GetInfo(std::int64_t player, const InfoRequestParameters& requestedInfo);
  UserAccountInfo GetAccountInfo(std::int64_t player);

  Database& m_database;
  RandomSource& m_random;
  UsageLimits& m_usageLimits;
  ReplyCache m_replyCache;
  std::string m_tokenKey;  // signs the tokens
  std::unordered_map<std::string, Handler> m_handlers;
};

}  // namespace Viza
