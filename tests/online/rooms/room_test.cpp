#include "engine/templates.h"
#include "fixtures/two_worlds.h"

namespace Viza {
namespace {

// A property that its owner and the master may write. Player A is the master.
const RoomPropertyKey kHitPointsKey("field00");
RoomEntry MakeHitPointsEntry(int hp) { return {kHitPointsKey.Name(), RoomValues{hp}}; }

/// Records the callbacks of a client.
class CallbackRecorder : public RoomCallbacks {
 public:
  std::string recorded;
  std::int32_t recordedAt = 0;  // room clock at the last callback
  std::string userIdOfA;
  void OnConnected() override { Record("connected"); }
  void OnRegionListReceived() override { Record("regions"); }
  void OnConnectedToMaster() override { Record("lobby"); }
  void OnDisconnected(DisconnectCause cause) override { Record(NameOf(cause)); }
  void OnCreatedRoom() override { Record("created"); }
  void OnJoinedRoom() override { Record("joined"); }
  void OnLeftRoom() override { Record("left"); }
  void OnCreateRoomFailed(RoomFailure failure, const std::string&) override { Record(NameOf(failure)); }
  void OnJoinRoomFailed(RoomFailure failure, const std::string&) override { Record(NameOf(failure)); }
  void OnPlayerEnteredRoom(RoomMember& member) override { Record("+" + LabelOf(member)); }
  void OnPlayerLeftOrInactive(RoomMember& member) override { Record("-" + LabelOf(member)); }
  void OnMasterSwitched(RoomMember& member) override { Record("master:" + LabelOf(member)); }
  void OnRoomPropertiesUpdate(const RoomTable& changed) override { Record("room." + changed.entries[0].key); }
  void OnPlayerPropertiesUpdate(RoomMember& member, const RoomTable& changed) override {
    Record(LabelOf(member) + "." + changed.entries[0].key);
  }
  void OnEvent(int code, const RoomTable&, RoomMember*) override { Record("event" + std::to_string(code)); }

  std::string TakeRecorded() { return std::exchange(recorded, {}); }

 private:
  std::string LabelOf(const RoomMember& member) const { return member.UserId() == userIdOfA ? "A" : "B"; }
  void Record(std::string_view event) {
    recorded.append(recorded.empty() ? "" : " ").append(event);
    recordedAt = World::Current().GetClock().RoomMilliseconds();
  }
};

class RoomTest : public TwoWorlds {
 protected:
  CallbackRecorder& AddRecorder(Player& player) {
    const World::Scope scope(player.world);
    CallbackRecorder& recorder = player.world.GetStage().Root().AddChild("Witness").Add<CallbackRecorder>();
    recorder.userIdOfA = a.userId;
    return recorder;
  }
  static RoomMember& MemberSeenBy(Player& player, int actor) {
    return *ClientOf(player).CurrentRoom()->FindMember(actor);
  }
  static void Write(Player& player, int actor, RoomTable change) {
    In(player, [&] { MemberSeenBy(player, actor).SetProperties(std::move(change)); });
  }
  static int HitPointsOf(Player& player, int actor) {
    const auto values = MemberSeenBy(player, actor).Properties().Get<RoomValues>(kHitPointsKey);
    return values.empty() ? 0 : *values[0].As<int>();
  }

  CallbackRecorder& recorderOfA = AddRecorder(a);
  CallbackRecorder& recorderOfB = AddRecorder(b);
};

TEST_F(RoomTest, ConnectsToTheChosenRegion) {
  RoomClient& client = ClientOf(a);
  In(a, [&] {
    ASSERT_TRUE(client.Connect());
    EXPECT_FALSE(client.IsConnected());
  });
  RunFrames(2);
  EXPECT_EQ(recorderOfA.TakeRecorded(), "connected regions");
  bool pinged = false;
  In(a, [&] { client.PingRegions(&recorderOfA, [&] { pinged = true; }); });
  RunFrames(3);
  ASSERT_TRUE(pinged);
  ASSERT_EQ(client.Regions().size(), 3u);
  EXPECT_EQ(client.ReachedServer(), RoomServer::RegionSelection);
  In(a, [&] { client.ConnectToRegion(client.Regions()[1].code); });
  RunFrames();
  EXPECT_EQ(recorderOfA.TakeRecorded(), "lobby");
  EXPECT_EQ(client.Region(), "kr");
  EXPECT_NE(a.world.GetClock().RoomMilliseconds(), 0);

  client.Disconnect();
  RunFrames();
  EXPECT_TRUE(client.IsDisconnected());
  client.Disconnect();
  RunFrames();
  EXPECT_EQ(recorderOfA.TakeRecorded(), "ByClient") << "the second call should have no effect";

  client.identity->token = "stolen";
  In(a, [&] { client.Connect(); });
  RunFrames(2);
  EXPECT_EQ(recorderOfA.TakeRecorded(), "AuthenticationFailed");
}

TEST_F(RoomTest, BothClientsGetTheSameProperties) {
  EnterSameRoom();
  EXPECT_EQ(recorderOfA.TakeRecorded(), "connected lobby created joined +B");
  EXPECT_EQ(recorderOfB.TakeRecorded(), "connected lobby joined");
  EXPECT_EQ(a.world.GetClock().RoomMilliseconds(), b.world.GetClock().RoomMilliseconds());

  // Increases the current value twice within one step.
  for (int i = 0; i < 2; ++i) Write(a, 2, {MakeHitPointsEntry(HitPointsOf(a, 2) + 1)});
  EXPECT_EQ(HitPointsOf(a, 2), 2) << "the writer should read its own value at once";
  EXPECT_EQ(HitPointsOf(b, 2), 0);
  EXPECT_EQ(recorderOfA.TakeRecorded(), "") << "the writer should be notified when the others are";
  Write(b, 2, {MakeHitPointsEntry(50), {"x", 1.5f}});
  Write(a, 1, {MakeHitPointsEntry(7)});
  RunFrames();
  EXPECT_EQ(recorderOfA.TakeRecorded(), "B.field00 B.field00 B.field00 A.field00");
  EXPECT_EQ(recorderOfB.TakeRecorded(), "B.field00 B.field00 B.field00 A.field00");
  for (Player* player : {&a, &b}) {
    EXPECT_EQ(HitPointsOf(*player, 2), 50) << "the last write should win";
    EXPECT_EQ(HitPointsOf(*player, 1), 7);
    EXPECT_EQ(MemberSeenBy(*player, 2).Properties().Get<float>("x"), 1.5f);
  }

  Write(a, 2, {{"field00", RoomValue()}});
  RunFrames();
  EXPECT_EQ(MemberSeenBy(b, 2).Properties().Find(kHitPointsKey), nullptr)
      << "writing null should remove the property";
  Write(a, 2, {{"x", std::numeric_limits<float>::infinity()}});
  EXPECT_EQ(MemberSeenBy(a, 2).Properties().Get<float>("x"), 1.5f) << "an invalid value must not be applied";
}

/// After a time without frames, for example in a minimised window, the client must correct its clock before
/// it processes the messages that it missed. Otherwise it would reject phases that seem to begin far in the
/// future.
TEST_F(RoomTest, SetsTheClockBeforeProcessingMissedMessages) {
  EnterSameRoom();
  RunFrames(100);
  recorderOfB.TakeRecorded();
  Write(a, 1, {MakeHitPointsEntry(7)});
  constexpr int kPauseSeconds = 30;
  for (int turn = 0; turn < 50 * kPauseSeconds; ++turn) {
    services.Step(now += 20, 0);
    In(a, [&] { a.world.RunFrame(0.02f); });
  }
  In(b, [&] { b.world.RunFrame(kPauseSeconds); });
  EXPECT_EQ(recorderOfB.TakeRecorded(), "A.field00");
  EXPECT_NEAR(recorderOfB.recordedAt, a.world.GetClock().RoomMilliseconds(), 500);
}

TEST_F(RoomTest, AnOlderValueDoesNotOverwriteAPendingWrite) {
  EnterSameRoom();
  Write(b, 2, {MakeHitPointsEntry(5)});
  // Sends B's value to both players. Before A reads it, A writes a new value.
  services.Step(now += 20, 0);
  Write(a, 2, {MakeHitPointsEntry(6)});
  In(a, [&] { a.world.RunFrame(0.02f); });
  EXPECT_EQ(HitPointsOf(a, 2), 6);
  In(b, [&] { b.world.RunFrame(0.02f); });
  EXPECT_EQ(HitPointsOf(b, 2), 5);
  RunFrames();
  EXPECT_EQ(HitPointsOf(a, 2), 6);
  EXPECT_EQ(HitPointsOf(b, 2), 6);
}

TEST_F(RoomTest, ADisconnectedMemberCanRejoin) {
  EnterSameBattle();
  In(a, [&] {
    ClientOf(a).RaiseEvent(101, {{"id", 9}, {"place", 0.5f}}, EventCaching::SendAndStore);
    ClientOf(a).RaiseEvent(101, {{"id", 10}}, EventCaching::SendAndStore);
    ClientOf(a).RaiseEvent(102, {{"id", 9}});
    ClientOf(a).RaiseEvent(101, {{"id", 10}}, EventCaching::RemoveStored);
  });
  RunFrames();
  recorderOfA.TakeRecorded();
  EXPECT_TRUE(recorderOfB.TakeRecorded().ends_with("room.begun event101 event101 event102"));

  const Ref<RoomMember> before = &MemberSeenBy(a, 1);
  services.GetRooms().Disconnect(0);
  RunFrames();
  EXPECT_EQ(recorderOfA.TakeRecorded(), "ConnectionLost")
      << "a lost connection must not be reported as 'left'";
  EXPECT_FALSE(before);
  EXPECT_EQ(recorderOfB.TakeRecorded(), "-A master:B");
  EXPECT_TRUE(MemberSeenBy(b, 1).IsInactive());
  EXPECT_EQ(MemberSeenBy(b, 2).NextMember(), &MemberSeenBy(b, 1));
  Write(b, 1, {MakeHitPointsEntry(3)});
  In(b, [&] { ClientOf(b).CurrentRoom()->SetOpen(false); });

  In(a, [&] { ClientOf(a).Connect(); });
  RunFrames(3);
  In(a, [&] { ClientOf(a).JoinRoom("kr-1-GB-7"); });
  RunFrames();
  EXPECT_EQ(recorderOfA.TakeRecorded(), "connected lobby InactiveMember");
  In(a, [&] { ClientOf(a).RejoinRoom("kr-1-GB-7"); });
  RunFrames();
  EXPECT_EQ(recorderOfA.TakeRecorded(), "joined event101")
      << "it should be possible to rejoin a closed room, and to get the kept events";
  EXPECT_EQ(recorderOfB.TakeRecorded(), "A.field00 +A");
  EXPECT_EQ(ClientOf(a).CurrentRoom()->LocalMember()->ActorNumber(), 1);
  EXPECT_EQ(HitPointsOf(a, 1), 3);
  EXPECT_FALSE(ClientOf(a).IsMaster());
  EXPECT_EQ(a.world.GetClock().RoomMilliseconds(), b.world.GetClock().RoomMilliseconds());

  In(b, [&] { ClientOf(b).LeaveRoom(); });
  RunFrames();
  EXPECT_EQ(recorderOfB.TakeRecorded(), "left");
  EXPECT_EQ(recorderOfA.TakeRecorded(), "-B master:A");
  In(b, [&] { ClientOf(b).RejoinRoom("kr-1-GB-7"); });
  RunFrames();
  EXPECT_EQ(recorderOfB.TakeRecorded(), "UnknownRejoiner") << "a member that has left can't rejoin";
  In(b, [&] { ClientOf(b).RejoinRoom("kr-1-GB-8"); });
  RunFrames();
  EXPECT_EQ(recorderOfB.TakeRecorded(), "UnknownRejoiner")
      << "the error must not reveal whether the room exists";
  In(b, [&] { ClientOf(b).JoinRoom("kr-1-GB-7"); });
  RunFrames();
  EXPECT_EQ(recorderOfB.TakeRecorded(), "Closed");
}

/// Tries to write properties as A, the master, and as B, the guest.
TEST_F(RoomTest, EnforcesWritePermissions) {
  ConnectBoth();
  In(a, [&] { ClientOf(a).CreateRoom("kr-1-GM-7", {.properties = {{"gmi", "fair"}}}); });
  RunFrames(2);
  In(b, [&] { ClientOf(b).JoinRoom("kr-1-GM-7"); });
  RunFrames(2);
  constexpr int kRoom = 0, kMemberA = 1, kMemberB = 2;
  struct Try {
    const char* what;
    Player& writer;
    int target;
    RoomEntry value;
    bool holds;
  };
  const auto all = [&](std::initializer_list<Try> tries) {
    for (const auto& [what, writer, target, value, holds] : tries) {
      SCOPED_TRACE(what);
      const auto seenBy = [&](Player& player) -> const RoomProperties& {
        const Room& room = *ClientOf(player).CurrentRoom();
        return target == kRoom ? room.Properties() : room.FindMember(target)->Properties();
      };
      In(writer, [&] {
        Room& room = *ClientOf(writer).CurrentRoom();
        target == kRoom ? room.SetProperties({value}) : room.FindMember(target)->SetProperties({value});
      });
      RunFrames(2);
      for (Player* player : {&a, &b}) {
        const RoomValue* seen = seenBy(*player).Find(value.key);
        EXPECT_EQ((seen ? *seen : RoomValue()) == value.value, holds)
            << "the client whose change was refused should see the same as the others";
      }
    }
  };
  all({{"the guest's initial hit points", b, kMemberB, {"hp", 3}, true},
       {"too many initial hit points", b, kMemberB, {"hp", 100}, false},
       {"a value of another type", b, kMemberB, {"scost", "much"}, false},
       {"a result of another type", b, kRoom, {"result", 5}, false},
       {"the guest's hand", b, kMemberB, {"hand0_VizaType", 5}, true},
       {"the guest's hand, written by the master", a, kMemberB, {"hand0_VizaType", 6}, false},
       {"a phase, written by the guest", b, kRoom, {"gsi", "{}"}, false},
       {"a scene, written by the guest", b, kRoom, {"masterScene", "MirrorScene"}, false},
       {"another mirror deck", a, kRoom, {"gmi", "unfair"}, false},
       {"a result before the battle", a, kRoom, {"result", RoomTable{{"loser", a.userId}}}, false},
       {"the master is ready", a, kMemberA, {"ready", 1}, true},
       {"the guest is ready, and the battle begins", b, kMemberB, {"ready", 1}, true},
       {"a phase", a, kRoom, {"gsi", "{}"}, true},
       {"the master's hit points, written by the guest", b, kMemberA, {"hp", 0}, false},
       {"the guest's own hit points", b, kMemberB, {"hp", 0}, false},
       {"the guest's hit points, written by the master", a, kMemberB, {"hp", 2}, true},
       {"initial hit points during the battle", b, kMemberB, {"hp", 3}, false},
       {"a new hand during the battle", b, kMemberB, {"hand0_VizaType", 7}, false},
       {"a power-up", b, kMemberB, {"hand0_PowerUp", 2}, true},
       {"a power-up of the guest, written by the master", a, kMemberB, {"hand0_PowerUp", 3}, false},
       {"removing a power-up", b, kMemberB, {"hand0_PowerUp", RoomValue()}, false},
       {"the guest's field", b, kMemberB, {"field12", RoomValues{1}}, true},
       {"the guest's field, written by the master", a, kMemberB, {"field12", RoomValues{2}}, true},
       {"the master's field, written by the guest", b, kMemberA, {"field12", RoomValues{3}}, false},
       {"removing the mirror deck", a, kRoom, {"gmi", RoomValue()}, true},
       {"removing the phase", a, kRoom, {"gsi", RoomValue()}, false},
       {"a victory that the guest claims", b, kRoom, {"result", RoomTable{{"loser", a.userId}}}, false}});
}

TEST_F(RoomTest, TheFirstValidResultIsFinal) {
  EnterSameRoom();
  for (Player* player : {&a, &b}) SetReady(*player);
  const auto defeatOf = [&](const Player& loser) {
    const Player& winner = &loser == &a ? b : a;
    return RoomTable{{"winner", winner.userId}, {"loser", loser.userId}, {"isSurrender", true}};
  };
  const std::pair<Player&, RoomValue> ends[] = {{b, defeatOf(b)}, {b, RoomValue()}, {a, defeatOf(a)}};
  for (const auto& [writer, end] : ends) {
    In(writer, [&] { ClientOf(writer).CurrentRoom()->SetProperties({{"result", end}}); });
    RunFrames(2);
    for (Player* player : {&a, &b})
      EXPECT_EQ(
          ClientOf(*player).CurrentRoom()->Properties().Get<RoomTable>("result").Get<std::string>("loser"),
          b.userId);
  }
}

/// The server refuses a message with two values for one name, because clients could disagree on which of them
/// counts.
TEST_F(RoomTest, RefusesDuplicatePropertyNames) {
  EnterSameRoom();
  Bytes message;
  WriteRoomMessage<ToServer::Any>(ToServer::WriteProperties{2, false, {{"winCount", 7}, {"winCount", -1}}},
                                  message);
  services.GetRooms().GetService().Receive(1, message, now);
  RunFrames(2);
  EXPECT_EQ(MemberSeenBy(a, 2).Properties().Find("winCount"), nullptr);
}

TEST_F(RoomTest, LimitsStoredEventsAndProperties) {
  EnterSameBattle();
  const std::string longText(16'000, 'x');
  for (int i = 0; i < 100; ++i)
    In(a, [&] { ClientOf(a).RaiseEvent(101, {{"id", i}, {"text", longText}}, EventCaching::SendAndStore); });
  for (int i = 0; i < 10; ++i) Write(a, 1, {{"text" + std::to_string(i), longText}});
  RunFrames(2);
  services.GetRooms().Disconnect(1);
  RunFrames();
  In(b, [&] { ClientOf(b).Connect(); });
  RunFrames(3);
  recorderOfB.TakeRecorded();
  In(b, [&] { ClientOf(b).RejoinRoom("kr-1-GB-7"); });
  RunFrames(2);
  EXPECT_LT(std::ranges::count(recorderOfB.TakeRecorded(), 'e'), 150)
      << "B should only get a megabyte of events, not all of them";
  EXPECT_EQ(MemberSeenBy(b, 1).Properties().ToTable().entries.size(), 2u);
  EXPECT_EQ(MemberSeenBy(a, 1).Properties().ToTable().entries.size(), 2u)
      << "the writer should see that its other values were refused";
}

/// Events that are taken back must free their memory, because a long battle can have thousands of mines.
TEST_F(RoomTest, RemovedEventsFreeTheirMemory) {
  EnterSameRoom();
  for (int i = 0; i < 100; ++i) {
    In(a, [&] {
      ClientOf(a).RaiseEvent(101, {{"id", i}, {"text", std::string(16'000, 'x')}},
                             EventCaching::SendAndStore);
    });
    In(a, [&] { ClientOf(a).RaiseEvent(101, {{"id", i}}, EventCaching::RemoveStored); });
  }
  RunFrames(2);
  EXPECT_EQ(std::ranges::count(recorderOfB.TakeRecorded(), '1'), 200)
      << "expected \"event101\" 100 times, with two ones each";
}

/// When a player creates a room, the server deletes the empty room that they created before.
TEST_F(RoomTest, DeletesAnEmptyRoomWhenItsOwnerOpensAnother) {
  ConnectBoth();
  for (const char* room : {"kr-1-GB-1", "kr-1-GB-2"}) {
    In(a, [&] { ClientOf(a).CreateRoom(room); });
    RunFrames(2);
    In(a, [&] { ClientOf(a).LeaveRoom(); });
    RunFrames(2);
  }
  recorderOfA.TakeRecorded();
  In(a, [&] { ClientOf(a).JoinRoom("kr-1-GB-1"); });
  RunFrames(2);
  EXPECT_EQ(recorderOfA.TakeRecorded(), "Missing");
}

/// When a player connects with a second client, the first one is notified, even if it was frozen at that
/// time.
TEST_F(RoomTest, NotifiesAReplacedClient) {
  EnterSameBattle();
  In(b, [&] {
    ClientOf(b).Disconnect();
    ClientOf(b).identity = ClientOf(a).identity;  // the same player has started the game again
  });
  const auto pass = [&](int turns) {  // runs no frames in A's world, because the first client is frozen
    while (turns-- > 0) {
      services.Step(now += 20, 1'696'300'000);
      b.world.RunFrame(0.02f);
    }
  };
  for (const int turns : {1, 100}) {
    pass(turns);
    In(b, [&] { ClientOf(b).Connect(); });
  }
  pass(5);
  In(b, [&] { ClientOf(b).RejoinRoom("kr-1-GB-7"); });
  recorderOfA.TakeRecorded();
  services.Step(now += 20, 1'696'300'000);
  services.Step(now += 20, 1'696'300'000);
  b.world.RunFrame(0.02f);
  EXPECT_TRUE(ClientOf(b).IsInRoom());
  a.world.RunFrame(0.02f);
  EXPECT_EQ(recorderOfA.TakeRecorded(), "-B Replaced");
}

/// Guests can't raise events. Otherwise a losing guest could use up the memory for kept events. The master
/// needs this memory for the objects on the paths.
TEST_F(RoomTest, OnlyTheMasterRaisesEvents) {
  EnterSameBattle();
  recorderOfA.TakeRecorded();
  In(b, [&] { ClientOf(b).RaiseEvent(101, {{"id", 1}}, EventCaching::SendAndStore); });
  In(a, [&] { ClientOf(a).RaiseEvent(102, {{"id", 2}}, EventCaching::SendAndStore); });
  In(b, [&] { ClientOf(b).RaiseEvent(102, {{"id", 2}}, EventCaching::RemoveStored); });
  RunFrames(2);
  EXPECT_EQ(recorderOfA.TakeRecorded(), "event102");
  services.GetRooms().Disconnect(1);
  RunFrames();
  In(b, [&] { ClientOf(b).Connect(); });
  RunFrames(3);
  recorderOfB.TakeRecorded();
  In(b, [&] { ClientOf(b).RejoinRoom("kr-1-GB-7"); });
  RunFrames(2);
  EXPECT_EQ(recorderOfB.TakeRecorded(), "joined event102");
}

TEST_F(RoomTest, AllMembersLoadTheMastersScene) {
  EnterSameRoom();
  for (Player* player : {&a, &b}) In(*player, [] { AddTemplate("scenes/BattleScene", "<Object/>"); });
  const auto scene = [](Player& player) { return player.world.GetStage().SceneName(); };
  In(b, [&] { ClientOf(b).LoadScene("BattleScene"); });
  EXPECT_EQ(ClientOf(b).SceneLoadProgress(), 0) << "only the master may load a scene";
  In(a, [&] { ClientOf(a).LoadScene("BattleScene"); });
  Write(a, 2, {MakeHitPointsEntry(4)});
  RunFrames();
  recorderOfB.TakeRecorded();
  RunFrames();
  EXPECT_EQ(scene(a), "BattleScene");
  EXPECT_EQ(scene(b), "BattleScene");
  EXPECT_EQ(ClientOf(b).SceneLoadProgress(), 1);
  EXPECT_EQ(recorderOfB.TakeRecorded(), "") << "later changes should wait for the new scene";
  RunFrames();
  EXPECT_EQ(recorderOfB.TakeRecorded(), "B.field00");

  for (Player* player : {&a, &b}) SetReady(*player);
  services.GetRooms().Disconnect(1);
  In(b, [] {
    AddTemplate("scenes/HomeScene", "<Object/>");
    World::Current().GetStage().LoadScene("HomeScene");
  });
  RunFrames(2);
  In(b, [&] { ClientOf(b).Connect(); });
  RunFrames(3);
  In(b, [&] { ClientOf(b).RejoinRoom("kr-1-GB-7"); });
  RunFrames(3);
  EXPECT_EQ(scene(b), "BattleScene") << "a member that returns should follow into the scene too";

  In(a, [&] { ClientOf(a).CurrentRoom()->SetProperties({{"masterScene", "../popups/AlertPopup"}}); });
  RunFrames(3);
  EXPECT_EQ(scene(b), "BattleScene") << "a member must only follow into battles";
}

TEST_F(RoomTest, OfflineCallbacksRunInTheNextFrame) {
  RoomClient& client = ClientOf(a);
  In(a, [&] {
    ASSERT_TRUE(client.SetOffline(true));
    ASSERT_TRUE(client.CreateRoom(""));
    EXPECT_TRUE(client.IsMaster());
    EXPECT_FALSE(client.IsConnected());
    EXPECT_EQ(a.world.GetClock().RoomMilliseconds(), 1000);
    client.CurrentRoom()->LocalMember()->SetProperties({MakeHitPointsEntry(3)});
    client.RaiseEvent(101, {});
  });
  EXPECT_EQ(HitPointsOf(a, 1), 3);
  EXPECT_EQ(recorderOfA.TakeRecorded(), "");
  RunFrames();
  EXPECT_EQ(recorderOfA.TakeRecorded(), "created joined A.field00 event101");
  EXPECT_EQ(a.world.GetClock().RoomMilliseconds(), 1020);
  In(a, [&] { EXPECT_TRUE(client.Connect()) << "connecting should end the offline mode"; });
  EXPECT_FALSE(client.IsInRoom());
}

/// Disconnects at the first event.
struct DisconnectAtEvent : RoomCallbacks {
  void OnEvent(int, const RoomTable&, RoomMember*) override { RoomClient::Instance().Disconnect(); }
};

/// A player returns to a battle, and loses the connection before processing all of its events. The rest must
/// not appear in the next battle.
TEST_F(RoomTest, ForgetsUnreadMessagesOfALostConnection) {
  EnterSameBattle();
  In(a, [&] {
    for (int id : {1, 2}) ClientOf(a).RaiseEvent(101, {{"id", id}}, EventCaching::SendAndStore);
  });
  RunFrames(2);
  services.GetRooms().Disconnect(1);
  RunFrames();
  In(b, [&] {
    b.world.GetStage().Root().AddChild("Leaver").Add<DisconnectAtEvent>();
    ClientOf(b).Connect();
  });
  RunFrames(3);
  recorderOfB.TakeRecorded();
  In(b, [&] { ClientOf(b).RejoinRoom("kr-1-GB-7"); });
  RunFrames(3);
  EXPECT_EQ(recorderOfB.TakeRecorded(), "joined event101 ByClient");
  In(b, [&] {
    ClientOf(b).SetOffline(true);
    ClientOf(b).CreateRoom("");
  });
  RunFrames(2);
  EXPECT_EQ(recorderOfB.TakeRecorded(), "created joined");
}

TEST_F(RoomTest, LeavingTwiceIsReportedOnce) {
  RoomClient& client = ClientOf(a);
  In(a, [&] {
    client.SetOffline(true);
    client.CreateRoom("");
  });
  RunFrames();
  recorderOfA.TakeRecorded();
  In(a, [&] {
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(client.LeaveRoom());
  });
  RunFrames();
  EXPECT_EQ(recorderOfA.TakeRecorded(), "left");
}

/// Ends the offline room as soon as a player's properties change.
struct Leaver : RoomCallbacks {
  void OnPlayerPropertiesUpdate(RoomMember&, const RoomTable&) override {
    RoomClient::Instance().SetOffline(false);
  }
};

TEST_F(RoomTest, AMemberStaysValidDuringAllCallbacks) {
  In(a, [&] { a.world.GetStage().Root().AddChild("Leaver").Add<Leaver>(); });
  CallbackRecorder& last = AddRecorder(a);
  RoomClient& client = ClientOf(a);
  In(a, [&] {
    client.identity = {a.userId, ""};
    client.SetOffline(true);
    client.CreateRoom("");
    client.CurrentRoom()->LocalMember()->SetProperties({MakeHitPointsEntry(3)});
  });
  RunFrames();
  EXPECT_EQ(last.TakeRecorded(), "created joined A.field00");
  EXPECT_FALSE(client.IsInRoom());
}

struct FakeConnection : RoomConnection {
  explicit FakeConnection(int& keepAliveCount) : m_keepAliveCount(keepAliveCount) {}
  void Send(Bytes, Delivery) override {}
  bool TryReceive(Bytes&) override { return false; }
  bool IsLost() const override { return false; }
  void KeepAlive() override { ++m_keepAliveCount; }

 private:
  int& m_keepAliveCount;
};

TEST_F(RoomTest, KeepAliveInTheBackgroundIsLimited) {
  int keepAliveCount = 0;
  RoomClient& client = ClientOf(a);
  In(a, [&] {
    client.Disconnect();
    RunFrames(2);
    client.SetConnectionFactory([&] { return std::make_unique<FakeConnection>(keepAliveCount); });
    client.backgroundKeepAliveSeconds = 6;
    ASSERT_TRUE(client.Connect());
    for (const double seconds : {1.0, 5.0, 7.0}) client.KeepAlive(seconds);
  });
  EXPECT_EQ(keepAliveCount, 2);
}

}  // namespace
}  // namespace Viza
