#include <random>

#include "worlds/two_players.h"

namespace Viza {
namespace {

/// B writes what it likes about itself and about the room, while both play.
class HostileNews : public TwoPlayers {
 protected:
  int Any(std::initializer_list<int> values) { return values.begin()[m_chance() % values.size()]; }
  int AnyNumber() { return Any({INT_MIN, -1, 0, 1, 2, 3, 7, 57, 200, 100'000, INT_MAX}); }
  RoomValue AnyValue() {
    switch (m_chance() % 7) {
      case 0:
        return {};
      case 1:
        return std::string("nobody");
      case 2:
        return static_cast<float>(AnyNumber());
      case 3:
        return std::int64_t{AnyNumber()} * AnyNumber();
      case 4:
        return RoomValues{a.userId, AnyNumber(), static_cast<std::int16_t>(AnyNumber()),
                          static_cast<std::uint8_t>(AnyNumber()), static_cast<std::uint8_t>(AnyNumber())};
      case 5:
        return RoomValues{b.userId, AnyNumber(), AnyNumber(), AnyNumber(), AnyNumber()};
      default:
        return AnyNumber();
    }
  }
  std::string AnyKey() {
    constexpr std::array kCells{"field", "phase", "dbuff", "sbuff", "gimmick"};
    constexpr std::array kOthers{"hp",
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
    if (m_chance() % 3 == 0) return kOthers[m_chance() % kOthers.size()];
    return kCells[m_chance() % kCells.size()] + std::to_string(Any({0, 1, 2, 9})) +
           std::to_string(Any({0, 3, 4, 5}));
  }
  std::string AnyState() {
    std::ostringstream state;
    state << "{\"gameState\":" << Any({0, 1, 2, 3, 4, 99})
          << ",\"currentStateProgress\":" << Any({-1, 0, 1, 2, 3, 4, 9}) << ",\"waveRound\":" << AnyNumber()
          << ",\"currentBoss\":[" << Any({0, 1, 4, 9, 77}) << "],\"startServerTimestamp\":" << AnyNumber()
          << ",\"spawnedBossCountInWave\":" << AnyNumber() << '}';
    return state.str();
  }
  void Lie() {
    Room& room = *RoomClient::Instance().CurrentRoom();
    for (int i = 0; i < 10; ++i) room.LocalMember()->SetProperties({{AnyKey(), AnyValue()}});
    if (m_chance() % 4 == 0) room.SetProperties({{"gsi", AnyState()}});
    if (m_chance() % 4 == 0) room.SetProperties({{"installationKey", AnyValue()}});
    room.SetProperties({{"pause", RoomTable{{"value", m_chance() % 2 == 0},
                                            {"rs", Any({1, 20})},
                                            {"psst", AnyNumber()},
                                            {"pt", AnyNumber()}}}});
  }
  std::mt19937 m_chance{1};
};

/// HOSTILE_ROUNDS=100000 plays it for longer.
TEST_F(HostileNews, NeitherBreakNorStopABattle) {
  StartGame(
      {.hand = {VizaType::Landmine, VizaType::Reactor, VizaType::Combo, VizaType::Laser, VizaType::Blender}});
  Play(10);
  const char* told = std::getenv("HOSTILE_ROUNDS");
  const int rounds = told ? std::atoi(told) : 300;
  for (int round = 0; round < rounds; ++round) {
    if (round == rounds / 2)
      In(a, [] {
        Room& room = *RoomClient::Instance().CurrentRoom();
        if (RoomClient::Instance().IsMaster()) room.SetMaster(*room.LocalMember()->Next());
      });
    In(b, [&] { Lie(); });
    Turns(2);
    if (round == rounds / 2 - 1) {
      EXPECT_GT(BattleOf(a).GSM->tick, 500 + rounds) << "a lie about a pause stops nothing";
    }
  }
  const int before = BattleOf(a).GSM->tick;
  Turns(250);
  EXPECT_GT(BattleOf(a).GSM->tick, before);
}

}  // namespace
}  // namespace Viza
