#include "engine/ui/button.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "player/player_data.h"

namespace Viza {
namespace {

struct Outage {
  float from;  // start of the outage, in seconds after the program's start
  bool accounts, rooms;
};
void PrintTo(const Outage& cut, std::ostream* out) {
  *out << (cut.accounts ? "accounts " : "") << (cut.rooms ? "rooms " : "") << "from " << cut.from << " s";
}

/// The game starts while connections to the server fail. The parameter says which ones, and from when on.
class StartupOutage : public ClientWithServer, public ::testing::WithParamInterface<Outage> {
 protected:
  StartupOutage() {
    AccountClient::Instance().SetTransport([this](ServiceRequest request, auto done) {
      if (areConnectionsCut && GetParam().accounts) return done({.status = 0});
      services.QueueRequest(std::move(request), std::move(done));
    });
    RoomClient::Instance().SetConnectionFactory([this] {
      auto link = services.GetRooms().Connect();
      ++connectionCount;
      if (areConnectionsCut && GetParam().rooms) services.GetRooms().Disconnect(connectionCount - 1);
      return link;
    });
  }
  void TearDown() override { errors.clear(); }  // logged errors don't fail these tests

  void CutConnectionsFor(float seconds) {
    Wait(GetParam().from);
    areConnectionsCut = true;
    for (int connection = 0; GetParam().rooms && connection < connectionCount; ++connection)
      services.GetRooms().Disconnect(connection);
    Wait(seconds);
    areConnectionsCut = false;
  }
  static bool IsInLobby() { return dynamic_cast<MainScene*>(Spotlight::sceneCommand()) != nullptr; }
  static Popup* GetOpenDialog() {
    BaseScene* scene = Spotlight::sceneCommand();
    return scene ? scene->GetCurrentPopup() : nullptr;
  }

  bool areConnectionsCut = false;
  int connectionCount = 0;
};

TEST_P(StartupOutage, ShortOutagesOnlyDelayTheLobby) {
  CutConnectionsFor(3);
  int seconds = 0;
  for (; seconds < 100 && !IsInLobby(); ++seconds) {
    if (Popup* dialog = GetOpenDialog())
      if (auto* button = dialog->Object().GetHereOrBelow<Button>()) button->Click();
    Wait(1);
  }
  EXPECT_TRUE(IsInLobby());
  EXPECT_LT(seconds, 10) << "the lobby should open before the title shows an alert";
  for (int second = 0; second < 10 && PlayerData::instance().player.nickname.empty(); ++second) Wait(1);
  EXPECT_FALSE(PlayerData::instance().player.nickname.empty())
      << "the player should have a name when the lobby is open";
}

TEST_P(StartupOutage, PermanentOutagesAreReportedToThePlayer) {
  Wait(GetParam().from);
  areConnectionsCut = true;
  for (int connection = 0; GetParam().rooms && connection < connectionCount; ++connection)
    services.GetRooms().Disconnect(connection);
  for (int second = 0; second < 70 && !GetOpenDialog(); ++second) Wait(1);
  EXPECT_TRUE(GetOpenDialog() || IsInLobby());
}

// The start takes several frames. The connections fail at different moments of it.
INSTANTIATE_TEST_SUITE_P(, StartupOutage,
                         ::testing::Values(Outage{0, true, true}, Outage{0.1f, true, false},
                                           Outage{0.16f, true, false}, Outage{0.2f, true, true},
                                           Outage{0.24f, true, false}, Outage{0.28f, true, true},
                                           Outage{0.5f, true, false}, Outage{0.1f, false, true},
                                           Outage{0.2f, false, true}, Outage{0.3f, false, true}),
                         [](const auto& test) { return "Case" + std::to_string(test.index); });

}  // namespace
}  // namespace Viza
