/*
 * Interrupts one of two players at different moments of a search for a battle, and checks that
 * both still end up in the same one. Each player's connections are wrapped so that the test can
 * cut them through a flag. After the interruption, ContinueToBattle is called every second for
 * both players and takes the one step that their state allows, until their battle rooms have the
 * same name. The parameters choose the mode, the kind of interruption and the player who suffers
 * it.
 */
#include "fixtures/two_sessions.h"
#include "player/player_data_ready.h"
#include "player/session/rejoin_info.h"

namespace Viza {
namespace {

/// A connection that the test can cut.
class FragileConnection : public RoomConnection {
 public:
  // Keeps a reference to the flag, which must outlive the connection. The fixture's members serve
  // as flags for this reason.
  FragileConnection(std::unique_ptr<RoomConnection> link, const bool& isCut)
      : m_link(std::move(link)), m_isCut(isCut) {}
  void Send(std::vector<std::uint8_t> message, Delivery delivery) override {
    if (!IsLost()) m_link->Send(std::move(message), delivery);
  }
  bool TryReceive(std::vector<std::uint8_t>& message) override {
    return !IsLost() && m_link->TryReceive(message);
  }
  bool IsLost() const override {
    // The query itself drops the link, which is why the member is mutable. A link that was dropped
    // stays lost after the flag is cleared, so the game has to make a new connection.
    if (m_isCut) m_link.reset();
    return !m_link || m_link->IsLost();
  }

 private:
  mutable std::unique_ptr<RoomConnection> m_link;
  const bool& m_isCut;
};

enum class Interruption { IsKilled, IsCutOff };
DESCRIBE_ENUM(Interruption, IsKilled, IsCutOff)

/// Two players search for a battle. Soon afterwards, the game of one player is killed or loses its
/// connection. Then both continue as players would.
class InterruptedSearch : public TwoSessions,
                          public testing::WithParamInterface<std::tuple<GameMode, Interruption, char>> {
 protected:
  void SetUp() override {
    for (const Player* player : {&a, &b}) UseFragileConnections(*player);
  }
  // The factory belongs to the running program, so this has to be repeated after each start.
  void UseFragileConnections(const Player& player) {
    In(player, [&] {
      RoomClient::Instance().simulatedLag = {.delayMilliseconds = 40};
      RoomClient::Instance().SetConnectionFactory(
          [this, &isCut = player.device == a.device ? m_isCutForA : m_isCutForB] {
            return std::make_unique<FragileConnection>(services.GetRooms().Connect(), isCut);
          });
    });
  }
  void Interrupt(Interruption what, Player& player) {
    bool& isCut = &player == &a ? m_isCutForA : m_isCutForB;
    const std::string device = player.device;
    // A conditional expression needs the same type on both sides, so the assignment is cast to
    // void like the call.
    what == Interruption::IsKilled ? KillProgram(player) : void(isCut = true);
    Wait(1);
    isCut = false;
    // A player who was only cut off still has a world and goes on with the same program. A killed
    // one has to be started again.
    if (player.world) return;
    StartProgram(player, device);
    UseFragileConnections(player);
  }
  /// Does what the screens would do: returns to the battle, or searches for one unless a search is running.
  static void ContinueToBattle(const Player& player, GameMode mode) {
    In(player, [&] {
      OnlineManager& session = *player.session;
      const bool hasRoom = RoomClient::Instance().IsInRoom();
      if (SceneOf(player) != "MainScene" && !hasRoom) World::Current().GetStage().LoadScene("MainScene");
      if (SceneOf(player) != "MainScene") return;
      // Reads and clears the flag in one step, so a reset leads to one sign-in and not to another
      // each second.
      const bool isReset = std::exchange(session.isReset, false);
      if (isReset) session.InitAuth(false);
      // A sign-in takes time, so the step ends here, and a later call goes on when the player's
      // data is ready.
      if (isReset || !isPlayerDataReady) return;
      // A search whose connection is lost would still count as running, so it must be cancelled
      // before the check below.
      if (session.HasSearchLostConnection()) session.CancelMatch();
      if (session.IsJoining()) return;
      PlayerData::instance().player.nickname = "Player";  // a match requires a name
      // Without a stored room there is no battle to return to, so a new search starts. With one,
      // the player rejoins, or first restores the connection if the session isn't ready.
      if (std::string(RejoinInfo::Room).empty())
        return void(session.QuickMatch({.gameMode = mode, .owner = &session}));
      if (session.isFullyReady()) return session.TryToRejoin(&session, [] {});
      session.JustTryToReconnectToPhoton();
    });
  }
  /// Returns the name of the player's room if they are in a battle. Otherwise returns an empty string.
  static std::string GetBattleRoom(const Player& player) {
    return In(player, [&]() -> std::string {
      const Room* room = RoomClient::Instance().CurrentRoom();
      return room && room->HasBattleStarted() && SceneOf(player) != "MainScene" ? room->Name() : "";
    });
  }

  bool m_isCutForA = false, m_isCutForB = false;
};

TEST_P(InterruptedSearch, DoNotPreventTheBattle) {
  const auto [mode, what, who] = GetParam();
  // Moves the interruption through the search in steps of 0.12 seconds: 0.2, 0.32, 0.44 and so on,
  // up to just below 2.
  for (double at = 0.2; at < 2; at += 0.12) {
    SCOPED_TRACE(at);
    for (const Player* player : {&a, &b}) ContinueToBattle(*player, mode);
    Wait(at);
    Interrupt(what, who == 'A' ? a : b);
    // Two empty names would be equal as well, so the first check makes sure that there is a battle
    // at all.
    const auto areInSameBattle = [&] {
      return !GetBattleRoom(a).empty() && GetBattleRoom(a) == GetBattleRoom(b);
    };
    for (int second = 0; second < 60 && !areInSameBattle(); ++second) {
      for (const Player* player : {&a, &b}) ContinueToBattle(*player, mode);
      Wait(1);
    }
    EXPECT_TRUE(areInSameBattle()) << SceneOf(a) << ", " << SceneOf(b);
    // Each pass has to start from the lobby, or the next search would begin in the last battle.
    ReturnToLobby();
  }
}

// GoogleTest allows only letters, digits and underscores in these names. Coop, 'B' and IsCutOff
// give "Coop_BIsCutOff".
std::string NameOfCase(const testing::TestParamInfo<InterruptedSearch::ParamType>& test) {
  const auto& [mode, what, who] = test.param;
  return std::string(NameOf(mode)) + "_" + who + std::string(NameOf(what));
}
INSTANTIATE_TEST_SUITE_P(, InterruptedSearch,
                         testing::Combine(testing::Values(GameMode::Battle, GameMode::Coop),
                                          testing::Values(Interruption::IsKilled, Interruption::IsCutOff),
                                          testing::Values('A', 'B')),
                         NameOfCase);

}  // namespace
}  // namespace Viza
