#include <algorithm>

#include "engine/device/encoding.h"
#include "engine/json.h"
#include "fixtures/two_worlds.h"
#include "online/chat/chat_client.h"
#include "online/chat/chat_messages.h"
#include "records/clans/clan_chat_records.h"
#include "records/clans/clan_message_types.h"
#include "records/clans/clan_records.h"
#include "records/functions/clans.h"
#include "records/player_keys.h"
#include "rules/constants/lobby.h"
#include "rules/rewards/reward_records.h"
#include "rules/rewards/reward_type.h"

namespace Viza {
namespace {

/// A player in the chat. Records the callbacks in `events`.
struct ChatUser : ChatListener {
  std::string name, ticket, id, token, events;
  EntityKey key;
  ChatClient client{*this};

  void OnConnected() override { events += "connected "; }
  void OnDisconnected(bool isRefused) override { events += isRefused ? "refused " : "lost "; }
  void OnSubscribed(const std::string&) override { events += "in "; }
  void OnUnsubscribed(const std::string&) override { events += "out "; }
  void OnUserSubscribed(const std::string&, const std::string&) override { events += "+ "; }
  void OnUserUnsubscribed(const std::string&, const std::string&) override { events += "- "; }
  void OnMessageReceived(const std::string&, const std::string& text) override {
    const auto json = std::get<JsonObject>(ParseJson(text).value);
    const auto command = json.Get<CommandMessageTypes>("commandType");
    if (json.members.end() != std::ranges::find(json.members, "nickname", &JsonMember::name))
      events += json.Get<std::string>("nickname") + ": ";
    events +=
        command == CommandMessageTypes::None ? json.Get<std::string>("msg") : std::string(NameOf(command));
    events += " ";
  }

  /// Returns a message from this player as JSON.
  std::string MakeMessage(const std::string& members) const {
    return R"({"sender":")" + key.Id + R"(","photonId":")" + id + R"(",)" + members + "}";
  }
  std::string MakeCommandMessage(CommandMessageTypes type, const std::vector<std::string>& arguments,
                                 const std::vector<std::string>& texts = {}) const {
    return MakeMessage(R"("type":2,"commandType":)" + std::to_string(static_cast<int>(type)) +
                       R"(,"commandArgs":)" + WriteJson(arguments) + R"(,"textArgs":)" + WriteJson(texts));
  }
};

/// Ann leads a clan, whose only other member is Ben. Both are in its chat; Cid is in no clan.
class ChatTest : public TwoWorlds {
 protected:
  ChatTest() : m_scope(a.world) {
    for (const auto& [user, name] : {std::pair{&ann, "Ann"}, {&ben, "Ben"}, {&cid, "Cid"}})
      SignIn(*user, name);
    Call(ann, "testGrant", WriteJson(MailReward{.type = RewardType::Coin, .amount = 20'000}));
    clan = Call(ann, "createClan", MakeCreateClanParameters("Owls"))
               .Get<JsonObject>("result")
               .Get<EntityKey>("groupEntity");
    Call(ben, "joinClan", MakeClanParameters());
    for (ChatUser* user : {&ann, &ben}) {
      user->client.Connect(user->id, user->token);
      RunAndTakeEvents();
      user->client.Subscribe(clan.Id);
      RunAndTakeEvents();
    }
  }

  void SignIn(ChatUser& user, const std::string& name) {
    user.name = name;
    const auto login = SendRequest(user, LoginWithCustomID{.CustomId = user.name, .CreateAccount = true});
    user.ticket = login.SessionTicket;
    user.id = login.PlayFabId;
    user.key = login.EntityToken->Entity;
    user.token = SendRequest(user, GetPhotonAuthenticationToken{"chat"}).PhotonCustomAuthenticationToken;
    JsonObject record;
    record.Add("key", std::string(PlayerDataKey::player));
    record.Add("value", WriteJson(PlayerData_Player{.nickname = user.name}));
    Call(user, "testWrite", WriteJsonText(record));
  }
  ServiceReply SendRequest(const ChatUser& user, const std::string& path, const std::string& body) {
    return services.GetServices().Handle({path, user.ticket, body}, a.world.GetClock().UnixSeconds());
  }
  template <class Request>
  typename Request::Result SendRequest(const ChatUser& user, const Request& request) {
    const auto reply = SendRequest(user, "/account/" + std::string(Request::kName), WriteJson(request));
    return FromJson<typename Request::Result>(ReadJson<AccountReply>(reply.body)->data).value();
  }
  JsonObject Call(const ChatUser& user, const std::string& function, const std::string& parameters) {
    std::string inner = ToBase64(parameters);
    std::ranges::reverse(inner);
    ExecuteCloudScript call{.FunctionName = function};
    call.FunctionParameter.Add("param", ToBase64(inner));
    const auto reply = std::get<JsonObject>(SendRequest(user, call).FunctionResult);
    EXPECT_TRUE(reply.Get<bool>("success")) << function << WriteJsonText(reply);
    return reply;
  }
  static std::string MakeCreateClanParameters(const std::string& name) {
    return WriteJson(Functions::CreateClan{{.name = name}, {PriceType::Coin, Constants::CreateClanCost}});
  }
  std::string MakeClanParameters(const ChatUser* target = nullptr) const {
    return R"({"groupKey":)" + WriteJson(clan) +
           (target ? R"(,"targetUser":)" + WriteJson(target->key) : "") + "}";
  }
  GetClanChatResponse RequestHistory(const ChatUser& reader, const GetClanChatResponse::PageKey& next = {}) {
    const GetClanChatResponse::RequestParam request{clan.Id, "0", next};
    const auto reply = SendRequest(reader, "/rooms/getclanchat", PercentEncode(WriteJson(request)));
    return ReadJson<GetClanChatResponse>(reply.body).value_or(GetClanChatResponse());
  }

  void Publish(ChatUser& user, const std::string& text, bool forward = true) {
    EXPECT_TRUE(user.client.PublishMessage(clan.Id, text, forward)) << text;
  }
  /// Returns what Ann and Ben have received since the last call.
  std::string RunAndTakeEvents() {
    for (int i = 0; i < 3; ++i) {
      RunFrames();
      for (ChatUser* user : {&ann, &ben, &cid}) user->client.Service();
    }
    return std::exchange(ann.events, {}) + "| " + std::exchange(ben.events, {});
  }
  void AdvanceClock(int seconds) {
    Clock& clock = a.world.GetClock();  // the server uses it too
    clock.SetUnixSeconds(clock.UnixSeconds() + seconds);
  }

 private:
  const World::Scope m_scope;

 protected:
  ChatUser ann, ben, cid;
  EntityKey clan;
};

/// Messages stay in order when the server's clock was ahead and is set back. Otherwise a message sent before
/// the correction would stay the newest for more than a year.
TEST_F(ChatTest, KeepsTheOrderWhenTheClockIsSetBack) {
  constexpr int kSecondsAhead = 400 * 86'400;
  const auto say = [&](const std::string& text) {
    Publish(ben, ben.MakeMessage(R"("msg":")" + text + "\""));
    RunAndTakeEvents();
    AdvanceClock(10);  // the server limits the message rate
  };
  AdvanceClock(kSecondsAhead);
  say("too early");
  AdvanceClock(-kSecondsAhead);
  for (int i = 0; i < 30; ++i) say("in time");
  const GetClanChatResponse newest = RequestHistory(ann);
  ASSERT_EQ(newest.data.Data.size(), 30u);
  for (const auto& row : newest.data.Data) EXPECT_NE(row.Body.find("in time"), std::string::npos);
  const GetClanChatResponse before = RequestHistory(ann, newest.data.ExclusiveStartKey);
  ASSERT_EQ(before.data.Data.size(), 1u);
  EXPECT_NE(before.data.Data[0].Body.find("too early"), std::string::npos);
  EXPECT_LT(before.data.Data[0].RegisteredAt_user, newest.data.Data.back().RegisteredAt_user);
}

TEST_F(ChatTest, DeliversAndStoresMessages) {
  EXPECT_EQ(ann.client.TryGetChannel(clan.Id)->Subscribers.size(), 2u);
  Publish(ben, ben.MakeMessage(R"("msg":"hello","nickname":"Ben")"));
  Publish(ann, ann.MakeMessage(R"("msg":"secret")"), false);
  EXPECT_EQ(RunAndTakeEvents(), "Ben: hello secret | Ben: hello secret ");
  const GetClanChatResponse history = RequestHistory(ann);
  ASSERT_EQ(history.data.Data.size(), 1u);
  EXPECT_EQ(history.data.Data[0].Body, ben.MakeMessage(R"("msg":"hello","nickname":"Ben")"));
  EXPECT_EQ(history.data.ExclusiveStartKey.clanId, "");
  EXPECT_FALSE(RequestHistory(cid).success);
  ben.client.Disconnect();
  EXPECT_EQ(RunAndTakeEvents(), "- | ");
  EXPECT_EQ(ann.client.TryGetChannel(clan.Id)->Subscribers, std::vector{ann.id});
}

TEST_F(ChatTest, ReturnsTheHistoryInPagesFromTheNewest) {
  for (int i = 0; i < 33; ++i) {
    Publish(ann, ann.MakeMessage(R"("msg":")" + std::to_string(i) + "\""));
    RunAndTakeEvents();
    AdvanceClock(1);
  }
  const GetClanChatResponse newest = RequestHistory(ben);
  ASSERT_EQ(newest.data.Data.size(), 30u);
  EXPECT_GT(newest.data.Data[0].RegisteredAt_user, newest.data.Data[1].RegisteredAt_user);
  EXPECT_NE(newest.data.Data[0].Body.find("\"32\""), std::string::npos);
  const GetClanChatResponse rest = RequestHistory(ben, newest.data.ExclusiveStartKey);
  ASSERT_EQ(rest.data.Data.size(), 3u);
  EXPECT_LT(rest.data.Data[0].RegisteredAt_user, newest.data.Data[29].RegisteredAt_user);
  EXPECT_EQ(rest.data.ExclusiveStartKey.clanId, "");
}

TEST_F(ChatTest, RejectsForgedMessages) {
  const std::string forged[] = {
      ann.MakeMessage(R"("msg":"as Ann")"),
      R"({"msg":"as Ann","sender":")" + ann.key.Id + R"(","photonId":")" + ben.id + "\"}",
      ben.MakeMessage(R"("msg":"twice","sender":")" + ann.key.Id + "\""),
      ben.MakeMessage(R"("msg":"many\nlines")"),
      ben.MakeMessage(R"("msg":"once","msg":"twice")"),
      R"({"msg":"nobody"})",
      "no JSON",
      // The game can't read this message, nor the next one.
      ben.MakeMessage(R"("msg":"when?","createdAt":"yesterday")"),
      ben.MakeMessage(R"("type":4,"boastType":2)"),
      ben.MakeCommandMessage(CommandMessageTypes::Deleted, {clan.Id}),
      ben.MakeCommandMessage(CommandMessageTypes::Kickedout, {ann.key.Id, clan.Id}, {"Ann"}),
      ben.MakeCommandMessage(CommandMessageTypes::ChangedRole, {ben.key.Id, "admins"}),
      ben.MakeCommandMessage(CommandMessageTypes::MemberLeft, {ann.key.Id}, {"Ann"}),
      ben.MakeCommandMessage(CommandMessageTypes::MemberJoined, {clan.Id}, {"The King"}),
  };
  for (const std::string& text : forged) {
    Publish(ben, text);
    EXPECT_EQ(RunAndTakeEvents(), "| ") << text;
    AdvanceClock(1);
  }
  EXPECT_TRUE(RequestHistory(ann).data.Data.empty());
  Publish(ben, ben.MakeMessage(R"("msg":"hello","nickname":"Ann")"));
  EXPECT_EQ(RunAndTakeEvents(), "Ben: hello | Ben: hello ")
      << "a wrong name must not stop the message, because the player may have just changed it";
}

/// Cid, the leader of another clan, must not be able to read the chat of Ann's clan or write in it, even with
/// a modified client.
TEST_F(ChatTest, KeepsClansApart) {
  Call(cid, "testGrant", WriteJson(MailReward{.type = RewardType::Coin, .amount = 20'000}));
  Call(cid, "createClan", MakeCreateClanParameters("Larks"));
  EXPECT_FALSE(RequestHistory(cid).success);
  const auto link = services.GetRooms().Connect();
  const auto say = [&](const auto& ask) {
    Bytes message;
    ASSERT_TRUE(WriteRoomMessage<ChatToServer::Any>(ask, message));
    message.insert(message.begin(), kChatMessagePrefix);
    link->Send(std::move(message), Delivery::Reliable);
  };
  say(ChatToServer::Hello{cid.id, cid.token});
  say(ChatToServer::Publish{
      clan.Id, cid.MakeCommandMessage(CommandMessageTypes::MemberLeft, {cid.key.Id}, {"Cid"}), true});
  EXPECT_EQ(RunAndTakeEvents(), "| ");
}

/// A player without a nickname can't write under another player's name.
TEST_F(ChatTest, IgnoresFalseNamesOfUnnamedPlayers) {
  JsonObject record;
  record.Add("key", std::string(PlayerDataKey::player));
  record.Add("value", "{}");
  Call(ben, "testWrite", WriteJsonText(record));
  Publish(ben, ben.MakeMessage(R"("msg":"hello","nickname":"Ann")"));
  EXPECT_EQ(RunAndTakeEvents(), ": hello | : hello ");
}

TEST_F(ChatTest, RemovedMembersLoseAccess) {
  Call(ann, "kickoutClan", MakeClanParameters(&ben));
  Publish(ann, ann.MakeMessage(R"("msg":"among us")"));
  EXPECT_EQ(RunAndTakeEvents(), "among us | ");
  Publish(ann, ann.MakeCommandMessage(CommandMessageTypes::Kickedout, {ben.key.Id, clan.Id}, {"Ben"}));
  EXPECT_EQ(RunAndTakeEvents(), "Kickedout - | Kickedout out ");
  ben.client.Subscribe(clan.Id);
  EXPECT_EQ(RunAndTakeEvents(), "| out ");
  EXPECT_FALSE(ben.client.CanChatInChannel(clan.Id));
  EXPECT_FALSE(RequestHistory(ben).success);
}

TEST_F(ChatTest, BannedPlayersLoseTheirConnection) {
  services.Ban(ben.id, "spam", std::string(kPermanentBan));
  EXPECT_EQ(RunAndTakeEvents(), "- | refused ");
  EXPECT_EQ(ann.client.TryGetChannel(clan.Id)->Subscribers, std::vector{ann.id});
  ben.client.Connect(ben.id, ben.token);
  EXPECT_EQ(RunAndTakeEvents(), "| refused ");
}

TEST_F(ChatTest, DeliversLeaveAndDeletionNotices) {
  Call(ben, "leaveClan", MakeClanParameters());
  Publish(ben, ben.MakeCommandMessage(CommandMessageTypes::MemberLeft, {ben.key.Id}, {"Ben"}));
  ben.client.Unsubscribe(clan.Id);
  EXPECT_EQ(RunAndTakeEvents(), "MemberLeft - | out out ");
  Call(ben, "joinClan", MakeClanParameters());
  ben.client.Subscribe(clan.Id);
  EXPECT_EQ(RunAndTakeEvents(), "+ | in ");
  Call(ann, "deleteClan", MakeClanParameters());
  Publish(ann, ann.MakeCommandMessage(CommandMessageTypes::Deleted, {clan.Id}));
  EXPECT_NE(RunAndTakeEvents().find("| Deleted"), std::string::npos);
  for (const ChatUser* user : {&ann, &ben}) EXPECT_FALSE(user->client.CanChatInChannel(clan.Id));
}

/// Ben, Cid and Dan leave the clan, but their clients don't announce it. The server must do so, but not at
/// once, because many announcements in one turn would delay the duels.
TEST_F(ChatTest, AnnouncesOneDepartureInEachTurn) {
  ChatUser dan;
  SignIn(dan, "Dan");
  for (const ChatUser* user : {&cid, &dan}) Call(*user, "joinClan", MakeClanParameters());
  for (const ChatUser* user : {&ben, &cid, &dan}) Call(*user, "leaveClan", MakeClanParameters());
  std::vector<std::string> announcements;
  for (int turn = 0; turn < 300; ++turn) {
    RunFrames();
    ann.client.Service();
    if (std::string events = std::exchange(ann.events, {}); !events.empty())
      announcements.push_back(std::move(events));
  }
  EXPECT_EQ(announcements, (std::vector<std::string>{"MemberLeft - ", "MemberLeft ", "MemberLeft "}));
}

TEST_F(ChatTest, LimitsTheMessageRate) {
  for (int i = 0; i < 20; ++i) Publish(ann, ann.MakeMessage(R"("msg":"x")"));
  EXPECT_EQ(std::ranges::count(RunAndTakeEvents(), 'x'), 2 * 10);
  AdvanceClock(5);
  RunFrames();
  for (int i = 0; i < 20; ++i) Publish(ann, ann.MakeMessage(R"("msg":"x")"));
  EXPECT_EQ(std::ranges::count(RunAndTakeEvents(), 'x'), 2 * 5);
  ann.client.Disconnect();
  ann.client.Connect(ann.id, ann.token);
  RunAndTakeEvents();
  ann.client.Subscribe(clan.Id);
  RunAndTakeEvents();
  for (int i = 0; i < 20; ++i) Publish(ann, ann.MakeMessage(R"("msg":"x")"));
  EXPECT_EQ(std::ranges::count(RunAndTakeEvents(), 'x'), 0) << "a new connection must not reset the limit";
  EXPECT_FALSE(ann.client.PublishMessage(clan.Id, std::string(kMaxChatTextBytes + 1, 'x'), true));
}

TEST_F(ChatTest, RefusesWrongTokensAndOtherClans) {
  cid.client.Connect(ann.id, cid.token);
  RunAndTakeEvents();
  EXPECT_EQ(std::exchange(cid.events, {}), "refused ");
  cid.client.Connect(cid.id, cid.token);
  RunAndTakeEvents();
  EXPECT_TRUE(cid.client.CanChat());
  cid.client.Subscribe(clan.Id);
  RunAndTakeEvents();
  EXPECT_EQ(cid.events, "connected out ");
  services.GetRooms().Disconnect(3);
  RunAndTakeEvents();
  EXPECT_EQ(cid.events, "connected out lost ");
}

}  // namespace
}  // namespace Viza
