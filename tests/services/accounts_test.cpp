#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "engine/clock.h"
#include "engine/device/encoding.h"
#include "fixtures/no_errors.h"
#include "fixtures/one_world.h"
#include "fixtures/temporary_folder.h"
#include "online/accounts/account_client.h"
#include "online/accounts/provider_proof.h"
#include "online/rooms/room_client.h"
#include "rules/quests/quest_kinds.h"
#include "services/embedded_services.h"
#include "services/functions/server_functions.h"
#include "services/secrets.h"

namespace Viza {
namespace {

struct TestSpendReply {
  int coin = 0;  // the coins that are left
};
BOOST_DESCRIBE_STRUCT(TestSpendReply, (), (coin))

struct TestSpend {
  int amount = 0;
  SERVER_CALL(TestSpend, TestSpendReply, amount)
};

/// Counts progress before it charges the player, so a refusal must undo what has been counted.
TestSpendReply Handle(FunctionCall& call, const TestSpend& request) {
  call.account.AddProgress(ProgressType::GoldSpent, request.amount);
  if (!call.account.ChangeBalance("CO", -request.amount)) throw Refused("too poor");
  return {call.account.Balance("CO")};
}
REGISTER_SERVER_FUNCTION(TestSpend)

PLAIN_CALL(TestFillDisk, Functions::EmptyReply)
Functions::EmptyReply Handle(FunctionCall& call, const TestFillDisk&) {
  // SQLite raises this limit to the current number of pages, so the database can't grow.
  call.account.GetDatabase().RunScript("PRAGMA max_page_count=1");
  call.account.GetDatabase().Run("INSERT INTO secrets VALUES('large', ?)", std::string(100'000, 'x'));
  return {};
}
REGISTER_SERVER_FUNCTION(TestFillDisk)

PLAIN_CALL(TestMakeReadOnly, Functions::EmptyReply)
Functions::EmptyReply Handle(FunctionCall& call, const TestMakeReadOnly&) {
  call.account.GetDatabase().RunScript("PRAGMA query_only=1");
  return {};
}
REGISTER_SERVER_FUNCTION(TestMakeReadOnly)

/// Makes all later updates of the `players` table fail, as on a full disk. Reading still works.
PLAIN_CALL(TestRefuseUpdates, Functions::EmptyReply)
Functions::EmptyReply Handle(FunctionCall& call, const TestRefuseUpdates&) {
  call.account.GetDatabase().RunScript(
      "CREATE TEMP TRIGGER full BEFORE UPDATE ON players BEGIN SELECT RAISE(ABORT, 'full'); END");
  return {};
}
REGISTER_SERVER_FUNCTION(TestRefuseUpdates)

PLAIN_CALL(TestRefuseInserts, Functions::EmptyReply)
Functions::EmptyReply Handle(FunctionCall& call, const TestRefuseInserts&) {
  call.account.GetDatabase().RunScript(
      "CREATE TEMP TRIGGER full BEFORE INSERT ON players BEGIN SELECT RAISE(ABORT, 'full'); END");
  return {};
}
REGISTER_SERVER_FUNCTION(TestRefuseInserts)

constexpr InfoRequestParameters kAllInfo{true, true, true, true};

ExecuteCloudScript MakeFunctionCall(std::string name, std::string parameters) {
  std::string inner = ToBase64(parameters);
  std::reverse(inner.begin(), inner.end());
  ExecuteCloudScript call{.FunctionName = std::move(name)};
  call.FunctionParameter.Add("param", ToBase64(inner));
  return call;
}

class AccountsTest : public OneWorld {
 protected:
  AccountsTest() { services.Connect(world); }
  void RunFramesWithServer(int count = 1) {
    while (count-- > 0) {
      services.Step(now += 20, world.GetClock().UnixSeconds());
      RunFrames();
    }
  }
  /// Sends a call and returns its result. The test fails unless the call ends with the error `expected`; None
  /// means success.
  template <class Call>
  typename Call::Result SendRequest(const Call& call, AccountErrorCode expected = AccountErrorCode::None) {
    typename Call::Result callResult{};
    int ends = 0;
    AccountClient::Instance().Send<Call>(
        call,
        [&](auto result) {
          callResult = std::move(result);
          ++ends;
          EXPECT_EQ(expected, AccountErrorCode::None);
        },
        [&](const AccountError& error) {
          lastError = error;
          ++ends;
          EXPECT_EQ(error.Error, expected) << error.GenerateErrorReport();
        });
    EXPECT_EQ(ends, 0) << "the callbacks must not run during the call";
    RunFramesWithServer(2);
    EXPECT_EQ(ends, 1);
    return callResult;
  }
  LoginResult SignIn(const std::string& device = "device") {
    return SendRequest(LoginWithAndroidDeviceID{
        .AndroidDeviceId = device, .CreateAccount = true, .InfoRequestParameters = kAllInfo});
  }
  std::string CallFunction(std::string name, std::string parameters) {
    const auto result = SendRequest(MakeFunctionCall(std::move(name), std::move(parameters)));
    return result.Error ? result.Error->Error : WriteJsonText(result.FunctionResult);
  }

  EmbeddedServices services{{.logSink = MakeFailOnErrorSink()}};
  std::int64_t now = 1'000;
  AccountError lastError;
};

TEST_F(AccountsTest, SignsInWithEveryLinkedLogin) {
  EXPECT_FALSE(AccountClient::Instance().IsSignedIn());
  SendRequest(GetPlayerCombinedInfo{}, AccountErrorCode::NotSignedIn);
  SendRequest(LoginWithCustomID{.CustomId = "own"}, AccountErrorCode::AccountNotFound);
  const LoginResult first = SignIn();
  EXPECT_TRUE(first.NewlyCreated && AccountClient::Instance().IsSignedIn());
  EXPECT_EQ(first.PlayFabId.size(), 16u);
  ASSERT_TRUE(first.EntityToken && first.InfoResultPayload && first.InfoResultPayload->AccountInfo);
  EXPECT_NE(first.EntityToken->Entity.Id, first.PlayFabId)
      << "the account and its entity should have different ids";
  EXPECT_EQ(first.InfoResultPayload->AccountInfo->AndroidDeviceInfo.AndroidDeviceId, "device");

  SendRequest(LinkCustomID{"own"});
  SendRequest(AddUsernamePassword{"quorin", "quorin@example.org", "secret word"});
  AccountClient::Instance().SignOut();
  const auto isSameAccount = [&](const LoginResult& login) {
    return login.PlayFabId == first.PlayFabId && !login.NewlyCreated;
  };
  EXPECT_TRUE(isSameAccount(SendRequest(LoginWithCustomID{.CustomId = "own"})));
  EXPECT_TRUE(isSameAccount(SendRequest(LoginWithEmailAddress{"quorin@example.org", "secret word", {}})));
  EXPECT_TRUE(isSameAccount(SendRequest(LoginWithPlayFab{"quorin", "secret word", {}})));
  SendRequest(LoginWithPlayFab{"quorin", "secret wort", {}}, AccountErrorCode::InvalidLogin);
  SendRequest(LoginWithEmailAddress{"nobody@example.org", "secret word", {}}, AccountErrorCode::InvalidLogin);

  SignIn("another device");
  SendRequest(LinkCustomID{"own"}, AccountErrorCode::LinkedIdentifierAlreadyClaimed);
  SendRequest(UnlinkAndroidDeviceID{"another device"}, AccountErrorCode::LastLink);
  SendRequest(LoginWithFacebook{}, AccountErrorCode::InvalidFacebookToken);
  EXPECT_EQ(lastError.ErrorMessage, "Invalid Facebook token");
}

/// After many attempts, even the right password could be a guess.
TEST_F(AccountsTest, LimitsPasswordAttempts) {
  SignIn();
  SendRequest(AddUsernamePassword{.Username = "ada", .Email = "a@b", .Password = "secret"});
  const auto trySignIn = [&](const char* name, const char* address) {
    AccountReply reply;
    services.QueueRequest(
        {"/account/LoginWithPlayFab",
         {},
         WriteJson(LoginWithPlayFab{.Username = name, .Password = "secret"}),
         {},
         address},
        [&](const ServiceReply& answer) { reply = ReadJson<AccountReply>(answer.body).value(); });
    RunFramesWithServer();
    return reply.errorCode == 0;
  };
  for (int i = 0; i < 19; ++i) EXPECT_FALSE(trySignIn("nobody", "10.0.0.1"));
  EXPECT_TRUE(trySignIn("ada", "10.0.0.1"));
  EXPECT_FALSE(trySignIn("ada", "10.0.0.1"));
  EXPECT_TRUE(trySignIn("ada", "10.0.0.2"));
  for (int i = 0; i < 60; ++i) trySignIn("nobody", ("10.0.1." + std::to_string(i)).c_str());
  EXPECT_FALSE(trySignIn("ada", "10.0.0.3")) << "many addresses together must not delay the battles";
}

TEST_F(AccountsTest, ProvidersMustSignAChallengeOfTheServer) {
  const std::string key(32, 'k');
  const std::string challenge = SendRequest(GetProviderChallenge{}).Text;
  EXPECT_FALSE(AccountClient::Instance().IsSignedIn());
  const auto sign = [&](std::string_view provider, std::string_view text) {
    return ProviderProof::Make(provider, text, key);
  };
  ProviderProof forgedProof = sign("facebook", challenge);
  forgedProof.publicKey = ProviderProof::Make("facebook", challenge, std::string(32, 'x')).publicKey;
  for (const std::string& token :
       {*sign("facebook", challenge).GetVerifiedId("facebook"), sign("facebook", "another").ToText(),
        sign("google", challenge).ToText(), forgedProof.ToText(), std::string("..")})
    SendRequest(LoginWithFacebook{token, true, {}}, AccountErrorCode::InvalidFacebookToken);

  SignIn();
  SendRequest(LinkFacebookAccount{sign("facebook", challenge).ToText()});
  const ProviderProof center = sign("gamecenter", challenge);
  const std::string address = std::string(kKeyUrlPrefix) + center.publicKey;
  SendRequest(LinkGameCenterAccount{"any name", address, challenge, center.signature, "0"});
  const std::string id =
      SendRequest(LoginWithFacebook{sign("facebook", challenge).ToText(), false, {}}).PlayFabId;
  EXPECT_EQ(
      SendRequest(LoginWithGameCenter{"", address, challenge, center.signature, "0", false, {}}).PlayFabId,
      id);
  world.RunFrame(61 * 86'400);
  SendRequest(LoginWithFacebook{sign("facebook", challenge).ToText(), false, {}},
              AccountErrorCode::InvalidFacebookToken);
}

TEST_F(AccountsTest, ABanEndsSessionsAndExpires) {
  const std::string player = SignIn().PlayFabId;
  const std::string token =
      SendRequest(GetPhotonAuthenticationToken{"rooms"}).PhotonCustomAuthenticationToken;
  AccountService& accounts = services.GetServices().GetAccountService();
  const auto mayPlay = [&] {
    return accounts.IsValidRealtimeToken(player, token, world.GetClock().UnixSeconds());
  };
  EXPECT_TRUE(mayPlay());
  accounts.Ban(player, "cheating", "Indefinite");
  SendRequest(GetPlayerCombinedInfo{}, AccountErrorCode::AccountBanned);
  EXPECT_FALSE(mayPlay());
  SendRequest(LoginWithAndroidDeviceID{.AndroidDeviceId = "device"}, AccountErrorCode::AccountBanned);
  EXPECT_EQ(*lastError.ErrorDetails.Find("cheating"), std::vector<std::string>{"Indefinite"});
  accounts.Ban(player, "cheating", "2099-01-01T00:00:00");
  SendRequest(LoginWithAndroidDeviceID{.AndroidDeviceId = "device"}, AccountErrorCode::AccountBanned);
  accounts.Ban(player, "cheating", "2020-01-01T00:00:00");
  EXPECT_EQ(SignIn().PlayFabId, player);
  accounts.Ban(player, "cheating", "Indefinite");
  accounts.Ban(player, "", "");
  EXPECT_EQ(SignIn().PlayFabId, player);
}

TEST_F(AccountsTest, ClientsOnlyWriteAllowedRecords) {
  SignIn();
  SendRequest(UpdateUserData{{{"decks", "[1]"}, {"selected_deck", "2"}}});
  SendRequest(UpdateUserData{{{"decks", "[2]"}}});
  SendRequest(UpdateUserData{{{"decks", "[3]"}, {"player", "{}"}}}, AccountErrorCode::InvalidRequest);
  SendRequest(UpdateUserData{{{"decks", "[3"}}}, AccountErrorCode::InvalidRequest);
  SendRequest(UpdateUserData{{{"decks", '"' + std::string(5'000, 'x') + '"'}}},
              AccountErrorCode::InvalidRequest);
  SendRequest(AndroidDevicePushNotificationRegistration{std::string(1'000, 'x')},
              AccountErrorCode::InvalidRequest);
  CallFunction("updatePushToken", R"({"PushToken":"t","Language":2,"actionId":1})");

  const auto info = SendRequest(GetPlayerCombinedInfo{kAllInfo}).InfoResultPayload;
  EXPECT_EQ(info.UserData->Find("decks")->Value, "[2]") << "a refused write must not change anything";
  EXPECT_EQ(info.UserData->Find("selected_deck")->Value, "2");
  EXPECT_EQ(info.UserData->Size(), 2u);
  EXPECT_NE(info.UserReadOnlyData->Find("player")->Value.find(R"("push_token":"t")"), std::string::npos);
  EXPECT_EQ(*info.UserVirtualCurrency->Find("DI"), 0);
}

TEST_F(AccountsTest, ARefusedFunctionCallChangesNothing) {
  SignIn();
  EXPECT_EQ(CallFunction("testSpend", R"({"amount":-30,"actionId":1})"),
            R"({"success":true,"coin":30,"addedProgress":{"GoldSpent":-30}})");
  EXPECT_EQ(CallFunction("testSpend", R"({"amount":31,"actionId":1})"),
            R"({"success":false,"errorDetails":"too poor"})");
  EXPECT_EQ(CallFunction("testSpend", R"({"amount":30,"actionId":1})"),
            R"({"success":true,"coin":0,"addedProgress":{"GoldSpent":30}})");
  const auto info = SendRequest(GetPlayerCombinedInfo{kAllInfo}).InfoResultPayload;
  EXPECT_EQ(info.UserReadOnlyData->Find("gameProgress")->Value,
            R"({"progress":{"GoldSpent":0},"bossProgress":{}})")
      << "the refused call must not change anything";

  EXPECT_NE(CallFunction("testSpend", R"({"amount":"many"})").find("invalid parameters"), std::string::npos);
  EXPECT_EQ(CallFunction("testSpend", "no json"), "JavascriptException");
  EXPECT_EQ(CallFunction("noSuchFunction", "{}"), "CloudScriptAPIRequestError");
  EXPECT_EQ(CallFunction("getTitleData", R"({"hashCode":-1})"), R"({"success":true,"hashCode":1,"data":{}})");
  EXPECT_EQ(CallFunction("getTitleData", R"({"hashCode":1})"),
            R"({"success":true,"hashCode":1,"data":null})");
}

TEST_F(AccountsTest, TheRoomServiceRequiresAValidToken) {
  const std::string player = SignIn().PlayFabId;
  RoomClient& client = RoomClient::Instance();
  client.fixedRegion = "kr";
  client.identity = {player,
                     SendRequest(GetPhotonAuthenticationToken{"rooms"}).PhotonCustomAuthenticationToken};
  client.Connect();
  RunFramesWithServer(3);
  EXPECT_TRUE(client.IsReady());
  client.Disconnect();
  RunFramesWithServer();

  client.identity->token.back() ^= 1;
  client.Connect();
  RunFramesWithServer(3);
  EXPECT_TRUE(client.IsDisconnected());
  SendRequest(GetPhotonAuthenticationToken{"session"}, AccountErrorCode::InvalidRequest);
}

TEST(Secrets, TokensAreTiedToPlayerApplicationAndTime) {
  const std::string token = MakeToken("key", "player", "rooms", 100);
  EXPECT_EQ(CheckToken("key", token, "rooms", 100), "player");
  EXPECT_FALSE(CheckToken("key", token, "rooms", 101));
  EXPECT_FALSE(CheckToken("key", token, "chat", 100));
  EXPECT_FALSE(CheckToken("other", token, "rooms", 100));
  EXPECT_FALSE(CheckToken("key", token.substr(1), "rooms", 100));
  EXPECT_FALSE(CheckToken("key", "", "rooms", 100));
}

class DatabaseTest : public OneWorld {
 protected:
  TemporaryFolder temporary;
  std::filesystem::path folder = temporary.path / "data";
};

TEST_F(DatabaseTest, KeepsAccountsAndRenamesADamagedFile) {
  const auto login = [&] {
    Services services({.dataFolder = folder, .logSink = MakeFailOnErrorSink()});
    const auto reply =
        services.Handle({"/account/LoginWithCustomID", "", R"({"CustomId":"a","CreateAccount":true})"}, 100);
    return ReadJson<LoginResult>(WriteJson(ReadJson<AccountReply>(reply.body)->data));
  };
  EXPECT_TRUE(login()->NewlyCreated);
  EXPECT_FALSE(login()->NewlyCreated);
  using std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(folder / "accounts.db").permissions(),
            perms::owner_read | perms::owner_write);

  const std::string damage(5'000, '?');
  std::ofstream(folder / "accounts.db") << damage;
  EXPECT_TRUE(login()->NewlyCreated);
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_NE(std::exchange(errors, {})[0].find("was renamed to"), std::string::npos);
  EXPECT_EQ(std::filesystem::file_size(folder / "accounts.db.damaged-1"), damage.size());
}

/// A client repeats a call if it got no reply. The server must then return the first reply instead of
/// executing the call again, even after a restart.
TEST_F(DatabaseTest, ARepeatedCallGetsTheSameReply) {
  std::optional<Services> services;
  const auto start = [&] {
    services.emplace(ServicesSettings{.dataFolder = folder, .logSink = MakeFailOnErrorSink()});
  };
  const auto sendRequest = [&](const auto& call, const std::string& ticket, const std::string& number) {
    const std::string path = "/account/" + std::string(call.kName);
    const ServiceReply reply = services->Handle(
        {.path = path, .ticket = ticket, .body = WriteJson(call), .query = "call=" + number}, 100);
    return ReadJson<AccountReply>(reply.body)->data;
  };
  const auto signIn = [&](const std::string& name) {
    const JsonValue login = sendRequest(LoginWithCustomID{.CustomId = name, .CreateAccount = true}, "", "");
    return FromJson<LoginResult>(login)->SessionTicket;
  };
  /// Gives the player coins, and returns how many they have then.
  const auto earn = [&](const std::string& ticket, const std::string& number, int coins) {
    const JsonValue result = sendRequest(
        MakeFunctionCall("testSpend", R"({"amount":-)" + std::to_string(coins) + "}"), ticket, number);
    return std::get<JsonObject>(FromJson<ExecuteCloudScriptResult>(result)->FunctionResult).Get<int>("coin");
  };
  start();
  const std::string ann = signIn("ann"), bob = signIn("bob");
  EXPECT_EQ(earn(ann, "1", 10), 10);
  EXPECT_EQ(earn(ann, "2", 10), 20);
  EXPECT_EQ(earn(ann, "1", 10), 10) << "a repeated call should get the first reply";
  EXPECT_EQ(earn(bob, "1", 10), 10) << "the call id only counts for its player";
  services.reset();
  start();
  EXPECT_EQ(earn(ann, "2", 10), 20);
  EXPECT_EQ(earn(ann, "2", 5), 25) << "other parameters make it another call";
  EXPECT_EQ(earn(ann, "", 5), 30);
  for (int i = 0; i < 200; ++i) earn(bob, "b" + std::to_string(i), 1);
  EXPECT_EQ(earn(ann, "2", 10), 20) << "the calls of another player must not remove this reply";
  EXPECT_EQ(earn(bob, "b0", 1), 211) << "only the latest replies of a player are kept, so this call is new";
}

TEST_F(DatabaseTest, ExplainsWhyItCannotBeOpened) {
  const auto problem = [&]() -> std::string {
    try {
      const Services services({.dataFolder = folder});
      return "";
    } catch (const std::runtime_error& error) {
      return error.what();
    }
  };
  {
    Database databaseInUse(folder / "accounts.db", Durability::LosesNothing);
    databaseInUse.Run("CREATE TABLE kept(value)");
    EXPECT_EQ(problem(), "Tower Quorin is already running.");
    databaseInUse.Run("PRAGMA user_version=1000");
  }
  EXPECT_NE(problem().find("written by a newer version"), std::string::npos) << problem();
  EXPECT_FALSE(std::filesystem::exists(folder / "accounts.db.damaged-1"));

  Database fullDatabase(folder / "full.db", Durability::LosesNothing);
  fullDatabase.RunScript("PRAGMA max_page_count=1");
  EXPECT_THAT(
      [&] { fullDatabase.RunScript("CREATE TABLE more(value)"); },
      testing::ThrowsMessage<std::runtime_error>(testing::EndsWith(" to " + (folder / "full.db").string())));
}

TEST(FullDisk, RollsBackTheWholeBatchOfRequests) {
  int errors = 0;
  Services services(
      {.logSink = [&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; }});
  const auto makeRequest = [&](const auto& call, const std::string& ticket = {}) {
    return ServiceRequest{"/account/" + std::string(call.kName), ticket, WriteJson(call)};
  };
  const auto login = makeRequest(LoginWithCustomID{.CustomId = "a", .CreateAccount = true});
  const auto ticket =
      FromJson<LoginResult>(ReadJson<AccountReply>(services.Handle(login, 100).body)->data)->SessionTicket;
  const auto select = [&](const char* deck) {
    return makeRequest(UpdateUserData{{{"selected_deck", deck}}}, ticket);
  };
  services.Handle(select("1"), 100);

  ExecuteCloudScript fillDiskCall{.FunctionName = "testFillDisk"};
  fillDiskCall.FunctionParameter.Add("param", "PTAzZQ==");  // the encoded form of {}
  ExecuteCloudScript lock = fillDiskCall;
  lock.FunctionName = "testMakeReadOnly";
  const std::array requests{select("2"), makeRequest(fillDiskCall, ticket)};
  std::size_t requestIndex = 0;
  const auto next = [&] { return requestIndex < requests.size() ? &requests[requestIndex++] : nullptr; };
  for (const auto& reply : services.HandleBatch(next, 100)) EXPECT_EQ(reply.status, kStatusCannotSave);
  EXPECT_EQ(errors, 1);
  const auto info = services.Handle(makeRequest(GetPlayerCombinedInfo{kAllInfo}, ticket), 100).body;
  EXPECT_NE(info.find(R"("selected_deck":{"Value":"1"})"), std::string::npos) << info;
  services.Handle(makeRequest(lock, ticket), 100);
  EXPECT_TRUE(services.ResetBotLogins(100).empty())
      << "accounts that can't be saved must not be given to bots";
  auto newcomer = makeRequest(LoginWithCustomID{.CustomId = "b", .CreateAccount = true});
  newcomer.callerNetworkId = "10.0.0.1";
  for (int i = 0; i < 200; ++i) EXPECT_EQ(services.Handle(newcomer, 100).status, kStatusCannotSave);
  EXPECT_FALSE(services.GetUsageLimits().newAccounts.IsUsedUp({"10.0.0.1", ""}, 100))
      << "accounts that weren't created must not count";
}

/// If no account can be created for a bot, the waiting player must get an error, even if existing accounts
/// can still be saved.
TEST(FullDisk, IsReportedToPlayersWaitingForABot) {
  Services services({.logSink = [](LogLevel, std::string_view) {}});
  const auto sendRequest = [&](const std::string& path, const std::string& ticket, const auto& request,
                               int now) { return services.Handle({path, ticket, WriteJson(request)}, now); };
  const auto login = sendRequest("/account/LoginWithCustomID", "",
                                 LoginWithCustomID{.CustomId = "a", .CreateAccount = true}, 120);
  const auto player = FromJson<LoginResult>(ReadJson<AccountReply>(login.body)->data);
  RoomNameInfo::RequestParam search{.uid = player->PlayFabId, .mode = "Battle", .targetRoomName = {}};
  search.region = "kr";
  search.appVersion = "1";
  sendRequest("/rooms/getroomname", player->SessionTicket, search, 120);
  search.onlyCheck = true;
  ExecuteCloudScript refuseInsertsCall{.FunctionName = "testRefuseInserts"};
  refuseInsertsCall.FunctionParameter.Add("param", "PTAzZQ==");  // the encoded form of {}
  sendRequest("/account/ExecuteCloudScript", player->SessionTicket, refuseInsertsCall, 120);
  int status = 0;
  for (int now = 125; now <= 145; now += 5) {
    EXPECT_TRUE(services.ResetBotLogins(now).empty());
    status = sendRequest("/rooms/getroomname", player->SessionTicket, search, now).status;
  }
  EXPECT_EQ(status, kStatusCannotSave);
}

/// If nothing can be saved, no bot can sign in. The player must then get an error instead of waiting for an
/// opponent.
TEST(FullDisk, IsReportedWhenNoBotCanSignIn) {
  Services services({.logSink = [](LogLevel, std::string_view) {}});
  std::int64_t now = 120;
  const auto sendRequest = [&](const std::string& path, const std::string& ticket, const auto& request) {
    return services.Handle({path, ticket, WriteJson(request)}, now);
  };
  const auto login = sendRequest("/account/LoginWithCustomID", "",
                                 LoginWithCustomID{.CustomId = "a", .CreateAccount = true});
  const auto player = FromJson<LoginResult>(ReadJson<AccountReply>(login.body)->data);
  RoomNameInfo::RequestParam search{.uid = player->PlayFabId, .mode = "Battle", .targetRoomName = {}};
  search.region = "kr";
  search.appVersion = "1";
  EXPECT_TRUE(
      ReadJson<RoomNameInfo>(sendRequest("/rooms/getroomname", player->SessionTicket, search).body)->success);
  ExecuteCloudScript refuseUpdatesCall{.FunctionName = "testRefuseUpdates"};
  refuseUpdatesCall.FunctionParameter.Add("param", "PTAzZQ==");  // the encoded form of {}
  sendRequest("/account/ExecuteCloudScript", player->SessionTicket, refuseUpdatesCall);
  search.onlyCheck = true;
  while (now < 145) {
    now += 5;
    const int status = sendRequest("/rooms/getroomname", player->SessionTicket, search).status;
    EXPECT_EQ(status, now <= 140 ? 200 : kStatusCannotSave) << now;
  }
}

}  // namespace
}  // namespace Viza
