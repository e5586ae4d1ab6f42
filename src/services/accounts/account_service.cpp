#include "services/accounts/account_service.h"

#include "engine/device/crypto.h"
#include "engine/device/encoding.h"
#include "engine/log.h"
#include "online/accounts/provider_proof.h"
#include "records/player_keys.h"
#include "rules/time_helper.h"
#include "services/accounts/unused_accounts.h"
#include "services/clans/clans.h"
#include "services/secrets.h"

namespace Viza {

// A client signs in when it starts, and may then stay open for days.
static constexpr std::int64_t kSessionLifetimeSeconds = 7 * 24 * 3600;
// For proofs of a provider account. They must last longer than a session: when it has ended, the client signs
// in again with the same proof.
static constexpr std::int64_t kProofLifetimeSeconds = 60 * 24 * 3600;
static constexpr std::size_t kMaxCredentialLength = 256;
// The game's records are much shorter. Strangers could fill the disk with longer ones, in many new accounts.
static constexpr std::size_t kMaxClientRecordLength = 4'096;
static constexpr std::size_t kMaxEventLength = 16'384;
static constexpr std::string_view kSessionTokenPurpose = "session", kChallengeTokenPurpose = "challenge";

// The kinds of logins, besides those of the providers below.
static constexpr std::string_view kAndroidLogin = "android", kIosLogin = "ios", kCustomIdLogin = "custom",
                                  kEmailLogin = "email", kUserNameLogin = "username";

const AccountService::Provider AccountService::kFacebook{"facebook", AccountErrorCode::InvalidFacebookToken,
                                                         "Invalid Facebook token"},
    AccountService::kGoogle{"google", AccountErrorCode::InvalidGoogleToken, "Invalid Google token"},
    AccountService::kGameCenter{"gamecenter", AccountErrorCode::InvalidIdentityProviderId,
                                "Invalid Apple token"},
    AccountService::kApple{"apple", AccountErrorCode::InvalidIdentityProviderId,
                           "Invalid SignInWithApple token"};

static constexpr const char* kSchema = R"(
CREATE TABLE IF NOT EXISTS players(
  id INTEGER PRIMARY KEY, playfab_id TEXT UNIQUE NOT NULL, title_id TEXT UNIQUE NOT NULL,
  created INTEGER NOT NULL, avatar TEXT NOT NULL DEFAULT '', device_token TEXT NOT NULL DEFAULT '',
  ban_reason TEXT NOT NULL DEFAULT '', banned_until TEXT NOT NULL DEFAULT '') STRICT;
CREATE TABLE IF NOT EXISTS logins(
  kind TEXT NOT NULL, name TEXT NOT NULL, player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  secret TEXT NOT NULL, UNIQUE(kind, name), UNIQUE(player, kind)) STRICT;
CREATE TABLE IF NOT EXISTS documents(
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, key TEXT NOT NULL, value TEXT NOT NULL,
  UNIQUE(player, key)) STRICT;
CREATE TABLE IF NOT EXISTS currencies(
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, code TEXT NOT NULL, amount INTEGER NOT NULL,
  UNIQUE(player, code)) STRICT;
CREATE TABLE IF NOT EXISTS standings(
  season INTEGER NOT NULL, player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  trophies INTEGER NOT NULL, PRIMARY KEY(season, player)) STRICT, WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS best_standings ON standings(season, trophies DESC, player);
CREATE INDEX IF NOT EXISTS standings_of_player ON standings(player);
CREATE TABLE IF NOT EXISTS secrets(name TEXT PRIMARY KEY, value TEXT NOT NULL) STRICT;
)";

AccountService::AccountService(Database& database, RandomSource& random, UsageLimits& usageLimits)
    : m_database(database), m_random(random), m_usageLimits(usageLimits), m_replyCache(database) {
  m_database.EnsureTables(kSchema);
  UnusedAccounts::EnsureTables(m_database);
  Clans::EnsureTables(m_database);
  m_database.Run("INSERT INTO secrets VALUES('tokens', ?) ON CONFLICT DO NOTHING",
                 ToHex(Crypto::RandomBytes(32)));
  Rows rows = m_database.Query("SELECT value FROM secrets WHERE name='tokens'");
  rows.Next();
  m_tokenKey = rows.Text(0);
  AddLoginHandlers();
  AddLinkHandlers();
  AddPlayerDataHandlers();
}

AccountReply AccountService::Handle(std::string_view call, const ServiceRequest& request, std::int64_t now) {
  try {
    const auto handler = m_handlers.find(std::string(call));
    if (handler == m_handlers.end()) throw AccountRefusal(AccountErrorCode::InvalidRequest, "Unknown call");
    Caller caller{0, now, request.callerNetworkId};
    if (handler->second.needsSession) {
      const auto player = CheckToken(m_tokenKey, request.ticket, kSessionTokenPurpose, now);
      if (player) caller.playerId = FindPlayerByPlayFabId(*player);
      if (caller.playerId == 0)
        throw AccountRefusal(AccountErrorCode::NotSignedIn, "The session has expired");
      if (const auto ban = FindBan(caller.playerId, now)) throw *ban;
    }
    Savepoint savepoint(m_database);
    AccountReply reply{.data = m_replyCache.HandleOnce(
                           caller, request, [&] { return handler->second.handle(caller, request.body); })};
    savepoint.Commit();
    return reply;
  } catch (const AccountRefusal& refusal) {
    const AccountError& error = refusal.error;
    return {static_cast<int>(error.Error), error.ErrorMessage, error.ErrorDetails, {}};
  } catch (...) {
    if (!m_database.IsInTransaction()) throw;  // the whole transaction was rolled back
    LogException("Account call " + std::string(call.substr(0, 64)) + " failed");
    return {static_cast<int>(AccountErrorCode::UnknownError), "Internal server error", {}, {}};
  }
}

std::map<std::string_view, CallTypes> AccountService::GetCallTypes() const {
  std::map<std::string_view, CallTypes> calls;
  for (const auto& [name, handler] : m_handlers) calls.emplace(name, handler.callTypes);
  return calls;
}

std::optional<std::string> AccountService::OwnerOfTicket(std::string_view ticket, std::int64_t now) const {
  // Accepts a ticket for a day after it has expired. By then, the client has usually made an account call,
  // learned that its session is over, and signed in again.
  constexpr std::int64_t kGraceSeconds = 24 * 3600;
  return CheckToken(m_tokenKey, ticket, kSessionTokenPurpose, now - kGraceSeconds);
}

std::optional<std::string> AccountService::Authenticate(std::string_view ticket, std::int64_t now) const {
  auto user = OwnerOfTicket(ticket, now);
  const std::int64_t player = user ? FindPlayerByPlayFabId(*user) : 0;
  if (player == 0 || FindBan(player, now)) return std::nullopt;
  return user;
}

bool AccountService::IsValidRealtimeToken(std::string_view playFabId, std::string_view token,
                                          std::int64_t now) const {
  const std::size_t first = token.find('|'), second = token.find('|', first + 1);
  if (second == token.npos) return false;
  const std::string_view application = token.substr(first + 1, second - first - 1);
  if (application == kSessionTokenPurpose || CheckToken(m_tokenKey, token, application, now) != playFabId)
    return false;
  const std::int64_t player = FindPlayerByPlayFabId(playFabId);
  return player != 0 && !FindBan(player, now);
}

void AccountService::LogClientMessage(const Caller& caller, const std::string& line) {
  if (m_usageLimits.reportedEvents.TryUse({caller.address, std::to_string(caller.playerId)}, caller.now))
    Log(line);
}

std::string AccountService::EnsureAccountAndResetLogin(std::string_view playFabId, std::int64_t now) {
  m_database.Run("INSERT INTO players(playfab_id, title_id, created) VALUES(?,?,?) ON CONFLICT DO NOTHING",
                 playFabId, ToHex(m_random.GetBytes(8)), now);
  const std::int64_t player = FindPlayerByPlayFabId(playFabId);
  m_database.Run("DELETE FROM logins WHERE player=?", player);
  const std::string secret = ToHex(Crypto::RandomBytes(16));
  Link(player, kAndroidLogin, secret);  // the secret works like a device id, so no password is needed
  return secret;
}

bool AccountService::Ban(std::string_view playFabId, std::string_view reason, std::string_view until) {
  const DurabilityScope durabilityScope(m_database, Durability::LosesNothing);
  m_database.Run("UPDATE players SET ban_reason=?, banned_until=? WHERE playfab_id=?", reason, until,
                 playFabId);
  return FindPlayerByPlayFabId(playFabId) != 0;
}

std::optional<AccountRefusal> AccountService::FindBan(std::int64_t player, std::int64_t now) const {
  Rows rows = m_database.Query("SELECT ban_reason, banned_until FROM players WHERE id=?", player);
  const std::string until = rows.Next() ? rows.Text(1) : "";
  if (until.empty()) return std::nullopt;
  const bool isBanOver = until != kPermanentBan && TimeHelper::ToDateTimeIso8601Format(until) <=
                                                       std::chrono::sys_seconds(std::chrono::seconds(now));
  if (isBanOver) return std::nullopt;
  return AccountRefusal(AccountErrorCode::AccountBanned, "The account is banned", {{rows.Text(0), {until}}});
}

// ---- Signing in

std::int64_t AccountService::FindPlayerByPlayFabId(std::string_view playFabId) const {
  Rows rows = m_database.Query("SELECT id FROM players WHERE playfab_id=?", playFabId);
  return rows.Next() ? rows.Int(0) : 0;
}

std::int64_t AccountService::FindPlayerByLogin(std::string_view kind, std::string_view name) const {
  Rows rows = m_database.Query("SELECT player FROM logins WHERE kind=? AND name=?", kind, name);
  return rows.Next() ? rows.Int(0) : 0;
}

std::int64_t AccountService::CreatePlayer(std::int64_t now) {
  const auto makeId = [this] {
    std::string id = ToHex(m_random.GetBytes(8));
    for (char& letter : id)
      if (letter >= 'a') letter = static_cast<char>(letter - 'a' + 'A');
    return id;
  };
  m_database.Run("INSERT INTO players(playfab_id, title_id, created) VALUES(?,?,?)", makeId(), makeId(), now);
  return m_database.GetLastInsertedId();
}

std::string AccountService::PlayFabId(std::int64_t player) { return Account(m_database, player).PlayFabId(); }

LoginResult AccountService::SignIn(const Caller& caller, std::string_view kind, const std::string& name,
                                   bool create, const InfoRequestParameters& requestedInfo) {
  if (name.empty() || name.size() > kMaxCredentialLength)
    throw AccountRefusal(AccountErrorCode::InvalidRequest, "An id must have 1 to 256 characters");
  std::int64_t player = FindPlayerByLogin(kind, name);
  const bool isNew = player == 0;
  if (isNew) {
    if (!create) throw AccountRefusal(AccountErrorCode::AccountNotFound, "There is no such account");
    if (!m_usageLimits.TryUseInTransaction(m_usageLimits.newAccounts, {caller.address, {}}, caller.now))
      throw AccountRefusal(AccountErrorCode::TooManyAccounts,
                           "Too many new accounts from this network address. Try again later");
    player = CreatePlayer(caller.now);
    Link(player, kind, name);
    UnusedAccounts(m_database).Add(player, caller.now);
  }
  return MakeLoginResult(caller, player, isNew, requestedInfo);
}

/// Call it before a password is hashed or checked. Refuses if there have been too many lately.
void AccountService::CountPassword(const Caller& caller) {
  if (!m_usageLimits.passwords.TryUse({caller.address, "all players"}, caller.now))
    throw AccountRefusal(AccountErrorCode::UnknownError, "Too many sign-in attempts. Try again later");
}

LoginResult AccountService::SignInWithPassword(const Caller& caller, std::string_view kind,
                                               const std::string& name, const std::string& password,
                                               const InfoRequestParameters& requestedInfo) {
  std::int64_t player = 0;
  std::string secret;
  {
    Rows rows = m_database.Query("SELECT player, secret FROM logins WHERE kind=? AND name=?", kind, name);
    if (rows.Next()) {
      player = rows.Int(0);
      secret = rows.Text(1);
    }
  }
  CountPassword(caller);
  if (player == 0 || password.size() > kMaxCredentialLength || !CheckPassword(password, secret))
    throw AccountRefusal(AccountErrorCode::InvalidLogin, "The name or the password is wrong");
  return MakeLoginResult(caller, player, false, requestedInfo);
}

LoginResult AccountService::MakeLoginResult(const Caller& caller, std::int64_t player, bool isNew,
                                            const InfoRequestParameters& requestedInfo) {
  if (const auto ban = FindBan(player, caller.now)) throw *ban;
  LoginResult result{.NewlyCreated = isNew};
  result.PlayFabId = PlayFabId(player);
  result.EntityToken = {Account(m_database, player).Key()};
  result.SessionTicket =
      MakeToken(m_tokenKey, result.PlayFabId, kSessionTokenPurpose, caller.now + kSessionLifetimeSeconds);
  result.InfoResultPayload = GetInfo(player, requestedInfo);
  return result;
}

/// Builds the proof from the parts that a Game Center call contains. The player id in the call isn't used,
/// because the server derives the id from the public key.
static std::string MakeGameCenterToken(const auto& call) {
  if (!call.PublicKeyUrl.starts_with(kKeyUrlPrefix)) return {};
  return ProviderProof{call.PublicKeyUrl.substr(kKeyUrlPrefix.size()), call.Salt, call.Signature}.ToText();
}

void AccountService::AddLoginHandlers() {
  AddHandler<GetProviderChallenge>([this](auto& caller, auto&) {
    const std::int64_t expiresAt = caller.now + kProofLifetimeSeconds;
    return ProviderChallenge{
        MakeToken(m_tokenKey, ToHex(Crypto::RandomBytes(16)), kChallengeTokenPurpose, expiresAt),
        static_cast<std::int32_t>(expiresAt)};
  });
  AddHandler<LoginWithAndroidDeviceID>([this](auto& caller, auto& call) {
    return SignIn(caller, kAndroidLogin, call.AndroidDeviceId, call.CreateAccount,
                  call.InfoRequestParameters);
  });
  AddHandler<LoginWithCustomID>([this](auto& caller, auto& call) {
    return SignIn(caller, kCustomIdLogin, call.CustomId, call.CreateAccount, call.InfoRequestParameters);
  });
  AddHandler<LoginWithEmailAddress>([this](auto& caller, auto& call) {
    return SignInWithPassword(caller, kEmailLogin, call.Email, call.Password, call.InfoRequestParameters);
  });
  AddHandler<LoginWithPlayFab>([this](auto& caller, auto& call) {
    return SignInWithPassword(caller, kUserNameLogin, call.Username, call.Password,
                              call.InfoRequestParameters);
  });
  AddHandler<LoginWithFacebook>([this](auto& caller, auto& call) {
    return SignIn(caller, kFacebook.kind, VerifyProviderToken(caller, kFacebook, call.AccessToken),
                  call.CreateAccount, call.InfoRequestParameters);
  });
  AddHandler<LoginWithGoogleAccount>([this](auto& caller, auto& call) {
    return SignIn(caller, kGoogle.kind, VerifyProviderToken(caller, kGoogle, call.ServerAuthCode),
                  call.CreateAccount, call.InfoRequestParameters);
  });
  AddHandler<LoginWithGameCenter>([this](auto& caller, auto& call) {
    return SignIn(caller, kGameCenter.kind,
                  VerifyProviderToken(caller, kGameCenter, MakeGameCenterToken(call)), call.CreateAccount,
                  call.InfoRequestParameters);
  });
  AddHandler<LoginWithApple>([this](auto& caller, auto& call) {
    return SignIn(caller, kApple.kind, VerifyProviderToken(caller, kApple, call.IdentityToken),
                  call.CreateAccount, call.InfoRequestParameters);
  });
}

// ---- Linking ways to sign in

void AccountService::Link(std::int64_t player, std::string_view kind, std::string_view name,
                          std::string_view secret) {
  m_database.Run("INSERT INTO logins(kind, name, player, secret) VALUES(?,?,?,?)", kind, name, player,
                 secret);
}

/// Removes a way to sign in. Refuses to remove the last one, because the player couldn't come back.
void AccountService::Unlink(std::int64_t player, std::string_view kind, std::string_view name) {
  {
    Rows rows = m_database.Query("SELECT count(*) FROM logins WHERE player=? AND NOT (kind=? AND name=?)",
                                 player, kind, name);
    rows.Next();
    if (rows.Int(0) == 0)
      throw AccountRefusal(AccountErrorCode::LastLink, "This is the only way to sign in to the account");
  }
  m_database.Run("DELETE FROM logins WHERE player=? AND kind=? AND name=?", player, kind, name);
}

/// Returns the player's id at the provider. Throws if the proof is invalid. The proof is a signature of a
/// challenge from this server, because an id alone proves nothing.
std::string AccountService::VerifyProviderToken(const Caller& caller, const Provider& provider,
                                                const std::string& token) const {
  const ProviderProof proof = ProviderProof::FromText(token);
  const auto id = CheckToken(m_tokenKey, proof.challenge, kChallengeTokenPurpose, caller.now)
                      ? proof.GetVerifiedId(provider.kind)
                      : std::nullopt;
  if (!id) throw AccountRefusal(provider.errorCode, provider.errorMessage);
  return *id;
}

void AccountService::LinkProvider(const Caller& caller, const Provider& provider, const std::string& token) {
  const std::int64_t player = caller.playerId;
  const std::string id = VerifyProviderToken(caller, provider, token);
  const std::int64_t owner = FindPlayerByLogin(provider.kind, id);
  if (owner != 0 && owner != player)
    throw AccountRefusal(AccountErrorCode::LinkedAccountAlreadyClaimed,
                         "This sign-in is already linked to another account");
  if (!FindLoginName(player, provider.kind).empty())
    throw AccountRefusal(AccountErrorCode::AccountAlreadyLinked, "The account is already linked to another " +
                                                                     std::string(provider.kind) + " account");
  Link(player, provider.kind, id);
}

void AccountService::UnlinkProvider(std::int64_t player, const Provider& provider) {
  if (const std::string id = FindLoginName(player, provider.kind); !id.empty())
    Unlink(player, provider.kind, id);
}

std::string AccountService::FindLoginName(std::int64_t player, std::string_view kind) const {
  Rows rows = m_database.Query("SELECT name FROM logins WHERE player=? AND kind=?", player, kind);
  return rows.Next() ? rows.Text(0) : "";
}

void AccountService::AddLinkHandlers() {
  AddHandler<AddUsernamePassword>([this](auto& caller, auto& call) -> EmptyResult {
    if (call.Username.size() < 3 || call.Username.size() > kMaxCredentialLength ||
        call.Email.find('@') == std::string::npos || call.Email.size() > kMaxCredentialLength ||
        call.Password.size() < 6 || call.Password.size() > kMaxCredentialLength)
      throw AccountRefusal(AccountErrorCode::InvalidRequest, "Invalid name, email address or password");
    if (FindPlayerByLogin(kUserNameLogin, call.Username) != 0 ||
        FindPlayerByLogin(kEmailLogin, call.Email) != 0)
      throw AccountRefusal(AccountErrorCode::NameNotAvailable, "The name or email address is already in use");
    Rows rows = m_database.Query("SELECT count(*) FROM logins WHERE player=? AND kind=?", caller.playerId,
                                 kEmailLogin);
    rows.Next();
    if (rows.Int(0) > 0)
      throw AccountRefusal(AccountErrorCode::AccountAlreadyLinked, "The account already has a password");
    CountPassword(caller);
    const std::string secret = HashPassword(call.Password);
    Link(caller.playerId, kUserNameLogin, call.Username, secret);
    Link(caller.playerId, kEmailLogin, call.Email, secret);
    return {};
  });
  AddHandler<LinkCustomID>([this](auto& caller, auto& call) -> EmptyResult {
    if (call.CustomId.empty() || call.CustomId.size() > kMaxCredentialLength)
      throw AccountRefusal(AccountErrorCode::InvalidRequest, "An id must have 1 to 256 characters");
    const std::int64_t owner = FindPlayerByLogin(kCustomIdLogin, call.CustomId);
    if (owner != 0 && owner != caller.playerId)
      throw AccountRefusal(AccountErrorCode::LinkedIdentifierAlreadyClaimed,
                           "The id belongs to another account");
    m_database.Run("DELETE FROM logins WHERE player=? AND kind=?", caller.playerId, kCustomIdLogin);
    Link(caller.playerId, kCustomIdLogin, call.CustomId);
    return {};
  });
  const auto link = [this](const Provider& provider, auto token) {
    return [this, &provider, token](auto& caller, auto& call) {
      LinkProvider(caller, provider, call.*token);
      return EmptyResult();
    };
  };
  AddHandler<LinkFacebookAccount>(link(kFacebook, &LinkFacebookAccount::AccessToken));
  AddHandler<LinkGoogleAccount>(link(kGoogle, &LinkGoogleAccount::ServerAuthCode));
  AddHandler<LinkGameCenterAccount>([this](auto& caller, auto& call) -> EmptyResult {
    LinkProvider(caller, kGameCenter, MakeGameCenterToken(call));
    return {};
  });
  AddHandler<LinkApple>(link(kApple, &LinkApple::IdentityToken));
  AddHandler<UnlinkAndroidDeviceID>([this](auto& caller, auto& call) -> EmptyResult {
    Unlink(caller.playerId, kAndroidLogin, call.AndroidDeviceId);
    return {};
  });
  AddHandler<UnlinkIOSDeviceID>([this](auto& caller, auto& call) -> EmptyResult {
    Unlink(caller.playerId, kIosLogin, call.DeviceId);
    return {};
  });
  AddHandler<UnlinkCustomID>([this](auto& caller, auto& call) -> EmptyResult {
    Unlink(caller.playerId, kCustomIdLogin, call.CustomId);
    return {};
  });
  const auto unlink = [this](const Provider& provider) {
    return [this, &provider](auto& caller, auto&) {
      UnlinkProvider(caller.playerId, provider);
      return EmptyResult();
    };
  };
  AddHandler<UnlinkFacebookAccount>(unlink(kFacebook));
  AddHandler<UnlinkGoogleAccount>(unlink(kGoogle));
  AddHandler<UnlinkGameCenterAccount>(unlink(kGameCenter));
  AddHandler<UnlinkApple>(unlink(kApple));
}

// ---- The player's data, tokens and events

UserAccountInfo AccountService::GetAccountInfo(std::int64_t player) {
  UserAccountInfo info;
  Rows rows = m_database.Query("SELECT kind, name FROM logins WHERE player=?", player);
  while (rows.Next()) {
    const std::string kind = rows.Text(0);
    if (kind == kAndroidLogin) info.AndroidDeviceInfo.AndroidDeviceId = rows.Text(1);
    if (kind == kIosLogin) info.IosDeviceInfo.IosDeviceId = rows.Text(1);
    if (kind == kCustomIdLogin) info.CustomIdInfo.CustomId = rows.Text(1);
    if (kind == kFacebook.kind) info.FacebookInfo.FacebookId = rows.Text(1);
    if (kind == kGoogle.kind) info.GoogleInfo.GoogleId = rows.Text(1);
    if (kind == kGameCenter.kind) info.GameCenterInfo.GameCenterId = rows.Text(1);
    if (kind == kApple.kind) info.AppleAccountInfo.AppleSubjectId = rows.Text(1);
  }
  return info;
}

CombinedInfoPayload AccountService::GetInfo(std::int64_t player, const InfoRequestParameters& requestedInfo) {
  CombinedInfoPayload info;
  if (requestedInfo.GetUserAccountInfo) info.AccountInfo = GetAccountInfo(player);
  if (requestedInfo.GetUserData) info.UserData.emplace();
  if (requestedInfo.GetUserReadOnlyData) info.UserReadOnlyData.emplace();
  if (info.UserData || info.UserReadOnlyData) {
    Rows rows = m_database.Query("SELECT key, value FROM documents WHERE player=? ORDER BY key", player);
    while (rows.Next()) {
      if (rows.Text(0).starts_with(kServerOnlyKeyPrefix)) continue;
      auto& part = IsWritableByClient(rows.Text(0)) ? info.UserData : info.UserReadOnlyData;
      if (part) (*part)[rows.Text(0)] = {rows.Text(1)};
    }
  }
  if (requestedInfo.GetUserVirtualCurrency) {
    auto& currencies = info.UserVirtualCurrency.emplace();
    const Account account(m_database, player);
    for (const std::string_view code :
         {VirtualCurrencyKey::coin, VirtualCurrencyKey::diamond, VirtualCurrencyKey::ruby})
      currencies[std::string(code)] = account.Balance(code);
  }
  return info;
}

void AccountService::AddPlayerDataHandlers() {
  AddHandler<GetPlayerCombinedInfo>([this](auto& caller, auto& call) {
    return GetPlayerCombinedInfoResult{GetInfo(caller.playerId, call.InfoRequestParameters)};
  });
  AddHandler<UpdateUserData>([this](auto& caller, auto& call) -> EmptyResult {
    Account account(m_database, caller.playerId);
    for (const auto& [key, value] : call.Data) {
      if (!IsWritableByClient(key) || value.size() > kMaxClientRecordLength ||
          !ParseJson(value).problem.empty())
        throw AccountRefusal(AccountErrorCode::InvalidRequest, "Clients can't write this data",
                             {{key.substr(0, 64), {"unknown key, too long or invalid JSON"}}});
      account.WriteText(key, value);
    }
    return {};
  });
  AddHandler<UpdateAvatarUrl>([this](auto& caller, auto& call) -> EmptyResult {
    if (call.ImageUrl.size() > kMaxCredentialLength)
      throw AccountRefusal(AccountErrorCode::InvalidRequest, "The URL is too long");
    m_database.Run("UPDATE players SET avatar=? WHERE id=?", call.ImageUrl, caller.playerId);
    return {};
  });
  AddHandler<AndroidDevicePushNotificationRegistration>([this](auto& caller, auto& call) -> EmptyResult {
    if (call.DeviceToken.size() > kMaxCredentialLength)
      throw AccountRefusal(AccountErrorCode::InvalidRequest, "The device token is too long");
    m_database.Run("UPDATE players SET device_token=? WHERE id=?", call.DeviceToken, caller.playerId);
    return {};
  });
  AddHandler<GetPhotonAuthenticationToken>([this](auto& caller, auto& call) {
    const std::string& application = call.PhotonApplicationId;
    if (application.empty() || application.size() > 64 || application.find('|') != std::string::npos ||
        application == kSessionTokenPurpose)
      throw AccountRefusal(AccountErrorCode::InvalidRequest, "Invalid application id");
    return PhotonAuthenticationToken{
        MakeToken(m_tokenKey, PlayFabId(caller.playerId), application, caller.now + kSessionLifetimeSeconds)};
  });
  AddHandler<ListMembership>([this](auto& caller, auto&) {
    const auto clan = Clans(m_database).FindClanOf(caller.playerId);
    return clan ? ListMembershipResponse{{{clan->Key(), clan->name}}} : ListMembershipResponse();
  });
  AddHandler<WritePlayerEvent>([this](auto& caller, auto& call) -> EmptyResult {
    const std::string body = WriteJsonText(call.Body);
    if (call.EventName.size() > 64 || body.size() > kMaxEventLength)
      throw AccountRefusal(AccountErrorCode::InvalidRequest, "The event is too long");
    LogClientMessage(
        caller, "Event of " + PlayFabId(caller.playerId) + ": " + WriteJsonText(call.EventName) + " " + body);
    return {};
  });
}

}  // namespace Viza
