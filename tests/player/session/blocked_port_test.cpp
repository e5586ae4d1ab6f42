/*
 * Replaces the connection to the rooms with one that gets no replies, and checks which popup the
 * player sees. SetBlocked changes the factory that makes new connections, the game is left to run
 * for a while, and PopupTexts then reads the topmost popup. The port may be named only after a
 * long wait, and not at all if the error says that there are too many connections.
 */
#include "engine/clock.h"
#include "engine/draw/label.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "online/rooms/room_client.h"
#include "texts/session.h"

namespace Viza {
namespace {

/// A connection without any replies, because of a firewall or because there are too many connections from
/// this network address.
class BlockedConnection : public RoomConnection {
 public:
  explicit BlockedConnection(ConnectError connectError) : m_connectError(std::move(connectError)) {}
  void Send(Bytes, Delivery) override {}
  bool TryReceive(Bytes&) override { return false; }
  // The connection counts as lost six seconds after it was made, like a timeout, while its error
  // can be read from the start.
  bool IsLost() const override { return World::Current().GetClock().RealTime() > m_lostAt; }
  std::optional<ConnectError> GetConnectError() const override { return m_connectError; }

 private:
  const ConnectError m_connectError;
  const double m_lostAt = World::Current().GetClock().RealTime() + 6;
};

class BlockedPort : public ClientWithServer {
 protected:
  // The factory keeps copies of both flags, so a call affects only connections made later. One
  // that is already blocked stays blocked until the game replaces it.
  void SetBlocked(bool isBlocked, bool hasTooManyConnections = false) {
    RoomClient::Instance().SetConnectionFactory([=, this]() -> std::unique_ptr<RoomConnection> {
      if (isBlocked)
        return std::make_unique<BlockedConnection>(ConnectError{"192.168.1.5:8420", hasTooManyConnections});
      return services.GetRooms().Connect();
    });
  }
  static MainScene* Lobby() { return dynamic_cast<MainScene*>(Spotlight::sceneCommand()); }
  /// Returns the texts of the topmost popup.
  static std::string PopupTexts() {
    BaseScene* scene = Spotlight::sceneCommand();
    const Popup* popup = scene ? scene->GetCurrentPopup() : nullptr;
    std::vector<Label*> labels;
    if (popup) popup->Object().CollectHereAndBelow(labels);
    std::string all;
    for (const Label* label : labels) all += label->text.GetDisplayedText() + "\n";
    return all;
  }
};

TEST_F(BlockedPort, IsReportedAtStartupUntilItOpens) {
  SetBlocked(true);
  Wait(25);
  EXPECT_NE(PopupTexts().find("192.168.1.5:8420"), std::string::npos) << PopupTexts();
  SetBlocked(false);
  // Nobody taps anything here, so the game must connect again by itself once the port is open.
  for (int second = 0; second < 20 && !Lobby(); ++second) Wait(1);
  EXPECT_TRUE(Lobby());
}

TEST_F(BlockedPort, IsNotReportedForTooManyConnections) {
  SetBlocked(true, true);
  Wait(25);
  EXPECT_NE(PopupTexts().find(Texts::tooManyGamesText()), std::string::npos) << PopupTexts();
}

TEST_F(BlockedPort, IsReportedWhenASearchFails) {
  Wait(8);
  ASSERT_TRUE(Lobby());
  // The lobby has to be reached over a working connection first, and only then is the port blocked
  // for the search.
  SetBlocked(true);
  Lobby()->PlayBattle();
  Wait(15);
  EXPECT_EQ(PopupTexts().find("192.168.1.5:8420"), std::string::npos)
      << "the message must not name the port yet, because the server may just be slow";
  Wait(10);
  EXPECT_NE(PopupTexts().find("192.168.1.5:8420"), std::string::npos) << PopupTexts();
}

}  // namespace
}  // namespace Viza
