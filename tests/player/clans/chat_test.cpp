#include <gtest/gtest.h>

#include "battle/scene/game_scene.h"
#include "engine/device/web.h"
#include "engine/json.h"
#include "engine/outcome.h"
#include "fixtures/two_sessions.h"
#include "online/chat/chat_client.h"
#include "player/backend/clan_component.h"
#include "player/backend/cloud_script_error.h"
#include "player/backend/lobby_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/clans/chat_manager.h"
#include "player/session/match_helper.h"
#include "rules/global_common.h"
#include "services/service_request.h"

namespace Viza {
namespace {

/// Two members of a clan, and the messages that each of them receives. A is the clan's admin.
class ClanChat : public TwoSessions {
 protected:
  ClanChat() {
    for (const Player* player : {&a, &b})
      In(*player, [&] {
        LobbyComponent::BuyChangeNickname(player == &a ? "Anna" : "Bernd", 0, {}, {});
        ChatManager::instance()->MessageReceived.Add(
            player->session, [this, player](const ClanMessagePtr& message) {
              (player == &a ? receivedByA : receivedByB).push_back(message);
            });
      });
    In(a, [] {
      JsonObject coins;
      coins.Add("type", "Coin");
      coins.Add("amount", std::int64_t{50'000});
      PlayFabCommunicator::ExecuteCloudScript({"testGrant"}, std::move(coins), {}, {});
    });
    Wait(0.1);
    Do(a, [](auto done, auto failed) { return ClanComponent::Create({.name = "Owls"}, done, failed); });
    const EntityKey clan = In(a, [] { return (*ClanComponent::Data)->Key; });
    WaitUntil([&] { return IsConnected(a); });
    Do(b, [&](auto done, auto failed) { return ClanComponent::Join(clan, "Owls", done, failed); });
    WaitUntil([&] { return IsConnected(b) && CountMembers(a) == 2; });
    Wait(1);
    receivedByA.clear();
    receivedByB.clear();
  }

  /// Runs an operation of the player, which must succeed.
  template <class F>
  void Do(const Player& player, F&& operation) {
    const Outcome outcome;
    const auto failed = [outcome](const CloudScriptError& error) {
      ADD_FAILURE() << error.Message;
      outcome.FailureCallback()();
    };
    In(player, [&] { player.session->StartRoutine(operation(outcome.SuccessCallback(), failed)); });
    WaitUntil([&] { return !outcome.IsRunning(); });
  }
  static std::size_t CountMembers(const Player& player) {
    return In(player, [] { return ClanComponent::Joined() ? (*ClanComponent::Data)->Members.Size() : 0; });
  }
  template <class F>
  static decltype(auto) Chat(const Player& player, F&& act) {
    return In(player, [&]() -> decltype(auto) { return act(*ChatManager::instance()); });
  }
  static bool IsConnected(const Player& player) {
    return Chat(player, [](auto& chat) { return chat.status() == ChatManager::Status::Connected; });
  }
  static std::size_t CountMessages(const Player& player) {
    return Chat(player, [](auto& chat) {
      const ClanChannel* channel = chat.FindJoinedChannel((*ClanComponent::Data)->Key.Id);
      return channel ? channel->Messages.size() : 0;
    });
  }

  std::vector<ClanMessagePtr> receivedByA, receivedByB;
};

TEST_F(ClanChat, DeliversMessagesToAllMembersInOrder) {
  Chat(a, [](auto& chat) {
    chat.SendMemberMessage("");
    chat.SendMemberMessage("Hello");
    chat.SendEmoji("emo_3");
  });
  WaitUntil([&] { return receivedByB.size() == 2 && receivedByA.size() == 2; });
  EXPECT_EQ(receivedByB[0]->msg, "Hello");
  EXPECT_EQ(receivedByB[1]->type, ClanMessageTypes::MemberEmoji);
  EXPECT_NE(receivedByB[0]->GetId(), receivedByB[1]->GetId());
  const auto isNew = [](auto& chat) { return chat.HasNewMessage(); };
  EXPECT_TRUE(Chat(b, isNew));
  EXPECT_FALSE(Chat(a, isNew)) << "the player's own message must not count as new";
  Chat(b, [](auto& chat) { chat.Read(); });
  EXPECT_FALSE(Chat(b, isNew));
  EXPECT_EQ(Chat(a, [](auto& chat) { return chat.Subscribers((*ClanComponent::Data)->Key.Id); }).size(), 2);
}

/// The state of a connection that can stop delivering messages in either direction. Setting `isLost` makes
/// the client notice the failure.
struct ConnectionState {
  bool canReceive = true, canSend = true, isLost = false;
};
class FailingConnection : public RoomConnection {
 public:
  FailingConnection(std::unique_ptr<RoomConnection> link, std::shared_ptr<ConnectionState> state)
      : m_link(std::move(link)), m_state(std::move(state)) {}
  void Send(Bytes message, Delivery delivery) override {
    if (m_state->canSend) m_link->Send(std::move(message), delivery);
  }
  bool TryReceive(Bytes& message) override { return m_state->canReceive && m_link->TryReceive(message); }
  bool IsLost() const override { return m_state->isLost || m_link->IsLost(); }

 private:
  std::unique_ptr<RoomConnection> m_link;
  std::shared_ptr<ConnectionState> m_state;
};

TEST_F(ClanChat, DeliversAMessageOnceAfterALostConnection) {
  std::shared_ptr<ConnectionState> state;
  In(a, [&] {
    ChatClient::SetConnectionFactory([&] {
      state = std::make_shared<ConnectionState>();
      return std::make_unique<FailingConnection>(services.GetRooms().Connect(), state);
    });
  });
  Chat(a, [](auto& chat) { chat.Disconnect(); });
  for (const bool arrives : {false, true}) {
    SCOPED_TRACE(arrives ? "only the reply is lost" : "the message is lost");
    WaitUntil([&] { return IsConnected(a); });
    Wait(1);
    receivedByA.clear();
    receivedByB.clear();
    state->canReceive = false;
    state->canSend = arrives;
    Chat(a, [](auto& chat) { chat.SendMemberMessage("Hello"); });
    Wait(2);
    state->isLost = true;
    const std::size_t before = CountMessages(b) - receivedByB.size();
    Wait(10);
    EXPECT_EQ(receivedByB.size(), 1);
    EXPECT_EQ(CountMessages(b), before + 1);
    EXPECT_EQ(CountMessages(a), CountMessages(b));
  }
}

TEST_F(ClanChat, LoadsEarlierMessages) {
  Chat(a, [](auto& chat) {
    const auto invitation = chat.SendShareGame(GameMode::Battle, "AB12");
    chat.SendMemberMessage("Hello");
    chat.SendShareGameCancel(GameMode::Battle, "AB12", invitation->GetId());
  });
  Wait(1);
  const std::size_t before = CountMessages(a);
  KillProgram(b);
  StartProgram(b, "device B");
  WaitUntil([&] { return CountMessages(b) > 0; });
  EXPECT_EQ(CountMessages(b), before);
  Chat(b, [](auto& chat) {
    const ClanChannel& channel = *chat.FindJoinedChannel((*ClanComponent::Data)->Key.Id);
    EXPECT_EQ(channel.Messages.back()->msg, "Hello");
    EXPECT_FALSE(chat.HasNewMessage());
  });
}

/// The client leaves the clan's channel and joins it again while an older page is still being loaded. The
/// messages of that page must be ignored.
TEST_F(ClanChat, IgnoresAnOldPageAfterReconnecting) {
  std::vector<WebReplyCallback> pages;
  const std::string clan = In(a, [&] {
    GlobalCommon::roomServerEndpoint = "https://late.test";
    AddWebHandler(GlobalCommon::roomServerEndpoint,
                  [&](const WebRequest&, const WebReplyCallback& reply) { pages.push_back(reply); });
    return (*ClanComponent::Data)->Key.Id;
  });
  const auto answer = [&](std::size_t page, const std::string& text) {
    const GetClanChatResponse::DataField data{{{clan, R"({"msg":")" + text + "\"}", text}}, {text, clan}};
    pages.at(page)(200, WriteJson(GetClanChatResponse{true, data}));
    Wait(0.1);
  };
  const auto rejoinChannel = [&](std::size_t asked) {
    Chat(a, [&](auto& chat) { chat.LeaveChannel(clan); });
    WaitUntil([&] { return pages.size() == asked; });
  };
  rejoinChannel(1);
  answer(0, "newest");
  Chat(a, [&](auto& chat) { chat.StartRoutine(chat.GetClanChat(clan, [](const auto&) {}, [] {})); });
  rejoinChannel(3);
  answer(1, "older");
  answer(2, "newest");
  Chat(a, [&](auto& chat) {
    const auto& messages = chat.FindJoinedChannel(clan)->Messages;
    ASSERT_EQ(messages.size(), 1);
    EXPECT_EQ(messages[0]->msg, "newest");
  });
}

/// One request for the clan's messages gets no reply, and the next one fails. The player must still be able
/// to send messages.
TEST_F(ClanChat, SendsAlthoughAnEarlierPageNeverArrives) {
  std::vector<WebReplyCallback> pages;
  In(a, [&] {
    GlobalCommon::roomServerEndpoint = "https://late.test";
    AddWebHandler(GlobalCommon::roomServerEndpoint,
                  [&](const WebRequest&, const WebReplyCallback& reply) { pages.push_back(reply); });
  });
  for (const std::size_t asked : {1, 2}) {
    Chat(a, [](auto& chat) { chat.Disconnect(); });
    WaitUntil([&] { return pages.size() == asked; });
  }
  pages[1](503, "");
  Chat(a, [](auto& chat) { chat.SendMemberMessage("Hello"); });
  EXPECT_LT(WaitUntil([&] { return !receivedByB.empty(); }), 3);
}

/// The first request for the missed messages fails. The client must repeat it.
TEST_F(ClanChat, RetriesLoadingMissedMessages) {
  const std::size_t before = CountMessages(b);
  bool isLost = false;
  In(b, [&] {
    static constexpr std::string_view kServerAddress = "https://bad.test";
    GlobalCommon::roomServerEndpoint = std::string(kServerAddress) + "/rooms";
    AddWebHandler(std::string(kServerAddress), [&](const WebRequest& request, const WebReplyCallback& reply) {
      if (!std::exchange(isLost, true)) return reply(0, "");
      services.QueueRequest(ToServiceRequest(request, kServerAddress),
                            [reply](const ServiceReply& answer) { reply(answer.status, answer.body); });
    });
    ChatManager::instance()->Disconnect();
  });
  Chat(a, [](auto& chat) { chat.SendMemberMessage("We play at eight"); });
  WaitUntil([&] { return isLost && CountMessages(b) == before + 1; });
  EXPECT_TRUE(Chat(b, [](auto& chat) { return chat.HasNewMessage(); }));
}

TEST_F(ClanChat, DoesNotMarkClosedInvitationsAsNew) {
  const auto isNew = [&] { return Chat(b, [](auto& chat) { return chat.HasNewMessage(); }); };
  const auto invitation = Chat(a, [](auto& chat) { return chat.SendShareGame(GameMode::Coop, "AB12"); });
  WaitUntil(isNew);
  Chat(a, [&](auto& chat) { chat.SendShareGameCancel(GameMode::Coop, "AB12", invitation->GetId()); });
  WaitUntil([&] { return !isNew(); });
  Chat(a, [](auto& chat) { chat.SendMemberMessage("Nobody?"); });
  WaitUntil(isNew);
}

TEST_F(ClanChat, ShowsAnInvitationAsLongAsItIsOpen) {
  const std::size_t beforeA = CountMessages(a), before = CountMessages(b);
  const auto invitation = Chat(a, [](auto& chat) { return chat.SendShareGame(GameMode::Coop, "AB12"); });
  WaitUntil([&] { return CountMessages(b) == before + 1; });
  EXPECT_EQ(receivedByB.at(0)->GetId(), invitation->GetId());
  Chat(a, [&](auto& chat) { chat.SendShareGameClose(GameMode::Coop, "AB12", ""); });
  Chat(a, [&](auto& chat) { chat.SendShareGameClose(GameMode::Coop, "AB12", invitation->GetId()); });
  WaitUntil([&] { return CountMessages(a) == beforeA && CountMessages(b) == before; });
  EXPECT_EQ(receivedByB.size(), 1) << "closing the invitation must not count as a message";
}

class SharedDuel : public ClanChat {
 protected:
  /// B joins A's room, as after an invitation in the clan's chat.
  SharedDuel() {
    std::string room;
    In(a, [&] {
      a.session->FriendMatch(
          {.owner = a.session},
          {.create = true, .afterCreateRoomSuccess = [&](const std::string& id) { room = id; }});
    });
    WaitUntil([&] { return !room.empty(); });
    In(b, [&] {
      MatchHelper::SetSharedGameJoiner();
      MatchHelper::instance()->JoinWithRoomId(GameMode::Battle, "", 0, room, 2);
    });
    WaitUntilBothAreIn("BattleScene");
    Wait(5);
  }
};

TEST_F(SharedDuel, IsReportedToTheClanAfterASurrender) {
  In(b, [] {
    Battle& battle = *GameScene::Instance()->battle;
    EXPECT_EQ(battle.Opponent.GetClanName(), "Owls");
    battle.Finish(&battle.Opponent, true);
  });
  WaitUntil([&] { return !receivedByA.empty(); });
  const auto& result = dynamic_cast<const ShareGameResultMessage&>(*receivedByA.at(0));
  EXPECT_EQ(result.sharer.nickname, "Bernd");
  EXPECT_EQ(result.joiner.nickname, "Anna");
  EXPECT_TRUE(result.joiner.win && !result.sharer.win);
  EXPECT_EQ(result.joiner.deck.decks.size(), 5);
  Wait(1);
  EXPECT_EQ(receivedByA.size(), 1) << "only one of the two clients should send the result";
}

TEST_F(SharedDuel, IsReportedToTheClanAfterADraw) {
  Wait(25);
  In(a, [] {
    for (Viza::Player* side : GameScene::Instance()->battle->sides) side->Damage(3);
  });
  Wait(3);
  ASSERT_EQ(receivedByB.size(), 1);
  const auto& result = dynamic_cast<const ShareGameResultMessage&>(*receivedByB.at(0));
  EXPECT_FALSE(result.joiner.win || result.sharer.win);
}

TEST_F(ClanChat, UpdatesRolesAndMembersOfAllClients) {
  const auto member = [&] { return In(a, [] { return (*ClanComponent::Data)->Members.begin()[1].second; }); };
  const auto roleOfB = [&] { return In(b, [] { return (*ClanComponent::Data)->MyRole(); }); };
  Do(a, [&](auto done, auto failed) { return ClanComponent::MemberToCo_admin(member(), done, failed); });
  WaitUntil([&] { return roleOfB() == ClanRoles::co_admins; });
  EXPECT_TRUE(receivedByB.empty()) << "a new role must not cause a message";

  Do(a, [&](auto done, auto failed) { return ClanComponent::Co_adminToAdmin(member(), done, failed); });
  WaitUntil([&] { return roleOfB() == ClanRoles::admins; });
  Do(b, [&](auto done, auto failed) {
    return ClanComponent::Kickout((*ClanComponent::Data)->Members.begin()[0].second, done, failed);
  });
  WaitUntil([&] { return CountMembers(a) == 0; });
  Wait(1);
  EXPECT_EQ(Chat(a, [](auto& chat) { return chat.status(); }), ChatManager::Status::NotJoined);
  EXPECT_EQ(CountMembers(b), 1);
}

TEST_F(ClanChat, ReportsADepartureOnce) {
  Do(b, [](auto done, auto failed) { return ClanComponent::Leave(done, failed); });
  WaitUntil([&] { return CountMembers(a) == 1; });
  ASSERT_EQ(receivedByA.size(), 1);
  EXPECT_EQ(dynamic_cast<const CommandMessage&>(*receivedByA[0]).textArgs.at(0), "Bernd");
  Wait(8);
  EXPECT_EQ(receivedByA.size(), 1) << "the message must not be repeated";
}

/// The client that removes the member sends no message to the clan here. The server must announce the removal
/// itself.
TEST_F(ClanChat, ServerReportsKickedMembers) {
  const auto ask = [&](const char* function, std::string_view target) {
    In(a, [&] {
      JsonObject asked;
      asked.Add("groupKey", ToJson((*ClanComponent::Data)->Key));
      if (!target.empty())
        asked.Add(target, ToJson((*ClanComponent::Data)->Members.begin()[1].second.Entity));
      PlayFabCommunicator::ExecuteCloudScript({function}, std::move(asked), {}, {});
    });
    Wait(8);
  };
  ask("kickoutClan", "targetUser");
  EXPECT_EQ(CountMembers(b), 0);
  EXPECT_EQ(CountMembers(a), 1);
  ASSERT_EQ(receivedByA.size(), 1);
  EXPECT_EQ(dynamic_cast<const CommandMessage&>(*receivedByA[0]).textArgs, RoomTexts{"Bernd"});
  ask("deleteClan", "");
  EXPECT_EQ(CountMembers(a), 0);
}

TEST_F(ClanChat, NoticesAKickWhenSendingAMessage) {
  In(a, [] {
    JsonObject target;
    target.Add("groupKey", ToJson((*ClanComponent::Data)->Key));
    target.Add("targetUser", ToJson((*ClanComponent::Data)->Members.begin()[1].second.Entity));
    PlayFabCommunicator::ExecuteCloudScript({"kickoutClan"}, std::move(target), {}, {});
  });
  Wait(1);
  Chat(b, [](auto& chat) { chat.SendMemberMessage("Anybody here?"); });
  WaitUntil([&] { return CountMembers(b) == 0; });
  EXPECT_TRUE(receivedByA.empty());
}

/// A client sends messages that claim that a member was removed and the clan was deleted. Both players must
/// remain members, because only the server can change that.
TEST_F(ClanChat, IgnoresForgedKickMessages) {
  Chat(a, [&](auto& chat) {
    const std::string clan = (*ClanComponent::Data)->Key.Id;
    const std::string victim = (*ClanComponent::Data)->Members.begin()[1].first;
    chat.SendCommandMessage(CommandMessageTypes::Kickedout, {"Bernd"}, {victim, clan});
    chat.SendCommandMessage(CommandMessageTypes::Deleted, {}, {clan});
  });
  Wait(2);
  EXPECT_EQ(CountMembers(b), 2);
}

}  // namespace
}  // namespace Viza
