#include <random>

#include "battle/core/heartbeat.h"
#include "fixtures/two_players.h"
#include "rules/constants/online.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// During a battle, B writes wrong values into its own properties and those of the room.
class HostileMessages : public TwoPlayers {
 protected:
  int PickFrom(std::initializer_list<int> values) { return values.begin()[m_random() % values.size()]; }
  int PickNumber() { return PickFrom({INT_MIN, -1, 0, 1, 2, 3, 7, 57, 200, 100'000, INT_MAX}); }
  RoomValue PickValue() {
    switch (m_random() % 7) {
      case 0:
        return {};
      case 1:
        return std::string("nobody");
      case 2:
        return static_cast<float>(PickNumber());
      case 3:
        return std::int64_t{PickNumber()} * PickNumber();
      case 4:
        return RoomValues{m_random() % 4 == 0 ? a.userId : b.userId, PickNumber(),
                          static_cast<std::int16_t>(PickNumber()), static_cast<std::uint8_t>(PickNumber()),
                          static_cast<std::uint8_t>(PickNumber())};
      case 5:
        return RoomValues{b.userId, PickNumber(), PickNumber(), PickNumber(), PickNumber()};
      default:
        return PickNumber();
    }
  }
  std::string PickKey() {
    constexpr std::array kOtherKeys{"hp",
                                    "spMine",
                                    "scost",
                                    "combo",
                                    "comboii",
                                    "towerCoolDecRate",
                                    "ping",
                                    "activeSkillTrigger",
                                    "hand0_PowerUp",
                                    "hand1_VizaType",
                                    "BlendPoint",
                                    "critical",
                                    "addSPERate",
                                    "ready"};
    if (m_random() % 3 == 0) return kOtherKeys[m_random() % kOtherKeys.size()];
    return std::string(StringCache::kCellKeys[m_random() % std::size(StringCache::kCellKeys)]) +
           std::to_string(PickFrom({0, 1, 2, 9})) + std::to_string(PickFrom({0, 3, 4, 5}));
  }
  std::string PickState() {
    std::ostringstream state;
    state << "{\"gameState\":" << PickFrom({0, 1, 2, 3, 4, 99})
          << ",\"currentStateProgress\":" << PickFrom({-1, 0, 1, 2, 3, 4, 9})
          << ",\"waveRound\":" << PickNumber() << ",\"currentBoss\":[" << PickFrom({0, 1, 4, 9, 77})
          << "],\"startServerTimestamp\":" << PickNumber() << ",\"spawnedBossCountInWave\":" << PickNumber()
          << '}';
    return state.str();
  }
  void SendWrongProperties() {
    Room& room = *RoomClient::Instance().CurrentRoom();
    for (int i = 0; i < 10; ++i) room.LocalMember()->SetProperties({{PickKey(), PickValue()}});
    if (m_random() % 4 == 0) room.SetProperties({{"gsi", PickState()}});
    if (m_random() % 4 == 0) room.SetProperties({{"installationKey", PickValue()}});
    room.SetProperties({{"pause", RoomTable{{"value", m_random() % 2 == 0},
                                            {"rs", PickFrom({1, 20})},
                                            {"psst", PickNumber()},
                                            {"pt", PickNumber()}}}});
  }
  static inline unsigned s_seed = 0;  // gives each repetition other random values
  std::mt19937 m_random{++s_seed};
};

/// A's battle must continue while B writes wrong values. For a longer run, set HOSTILE_ROUNDS=5000 and use
/// --gtest_repeat=200.
TEST_F(HostileMessages, NeitherBreakNorStopABattle) {
  StartGame(
      {.hand = {VizaType::Landmine, VizaType::Reactor, VizaType::Combo, VizaType::Laser, VizaType::Blender}});
  Play(10);
  In(a, [&] {  // gives both sides many hit points, so that the battle lasts longer
    for (Viza::Player* side : BattleOf(a).sides) side->HP = 1'000'000'000;
  });
  const char* roundsText = std::getenv("HOSTILE_ROUNDS");
  const int rounds = roundsText ? std::atoi(roundsText) : 600, start = BattleOf(a).GSM->tick;
  constexpr int kRoundsPerMaster = 150, kPauseTicks = 50 * Constants::pauseSecMasterSwitch;
  for (int round = 0; round < rounds; ++round) {
    if (round % (2 * kRoundsPerMaster) == kRoundsPerMaster) TakeMasterFrom(a);
    if (round % (2 * kRoundsPerMaster) == 0) TakeMasterFrom(b);
    In(b, [&] { SendWrongProperties(); });
    RunFrames(2);
    if (round == kRoundsPerMaster - 1) {
      EXPECT_GE(BattleOf(a).GSM->tick, start + 2 * kRoundsPerMaster - kPauseTicks)
          << "a false message about a pause must not stop the battle";
    }
  }
  const int before = BattleOf(a).GSM->tick;
  RunFrames(250);
  EXPECT_GT(BattleOf(a).GSM->tick, before);
  // B's values may restart a battle that has ended, which then ends again.
  std::erase(errors, "duplicated ending");
}

/// B can't turn the clock back for players in the battle, nor for those who rejoin it.
TEST_F(HostileMessages, DoNotSetTheClockBack) {
  StartGame();
  Play(10);
  const int before = In(a, [&] { return BattleOf(a).GSM->GameTimestamp(); });
  In(b, [&] {
    const int now = World::Current().GetClock().RoomMilliseconds();
    RoomClient::Instance().CurrentRoom()->SetProperties(
        {{"pause", RoomTable{{"value", false}, {"rs", 1}, {"psst", now}, {"pt", now - 500}}}});
  });
  RunFrames(10);
  EXPECT_GT(In(a, [&] { return BattleOf(a).GSM->GameTimestamp(); }), before);
  const Room& room = *ClientOf(a).CurrentRoom();
  EXPECT_EQ(room.Properties().Get<RoomTable>("pause").Get<int>("pt"), 0);
}

TEST_F(HostileMessages, GiveNoPingOutsideItsLimits) {
  StartGame();
  In(b, [] {
    RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(
        {{"ping", RoomTable{{"rtt", INT_MAX}, {"stt", INT_MIN}}}});
  });
  RunFrames(2);
  const Heartbeat::Ping ping =
      In(a, [&] { return Heartbeat::GetPlayerPing(*BattleOf(a).Opponent.photonPlayer); });
  EXPECT_EQ(ping.roundTripMilliseconds, 60'000);
  EXPECT_EQ(ping.reportedAt, 0);
}

TEST_F(HostileMessages, DoNotExtendAPause) {
  StartGame();
  Play(10);
  TakeMasterFrom(a);
  In(a, [&] { BattleOf(a).GSM->SetPause(true, Constants::pauseResonMasterSwitch); });
  for (int turn = 0; turn < 50 * (Constants::pauseSecMasterSwitch + 1); ++turn) {
    RunFrames(1);
    In(b, [&] {  // claims that the pause has just begun, sometimes with another reason
      const int now = World::Current().GetClock().RoomMilliseconds();
      const int reason = turn % 2 == 0 ? Constants::pauseResonMasterSwitch : 0;
      RoomClient::Instance().CurrentRoom()->SetProperties(
          {{"pause", RoomTable{{"value", true}, {"rs", reason}, {"psst", now}, {"pt", 0}}}});
    });
  }
  const int before = BattleOf(a).GSM->tick;
  RunFrames(10);
  EXPECT_GT(BattleOf(a).GSM->tick, before);
}

}  // namespace
}  // namespace Viza
