#include "tools/debug_ui.h"

#include <algorithm>
#include <array>

#include "battle/scene/game_scene.h"
#include "engine/draw/canvas.h"
#include "engine/format.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"

namespace Viza {

REGISTER_COMPONENT(DebugUI);

void DebugUI::Open() {
  constexpr int kTopOrder = 1000;
  SceneObject& canvas = World::Current().GetStage().Root().AddChild("DebugCanvas");
  canvas.Add<Canvas>().SetOrder(kTopOrder);
  SceneObject& panel = canvas.AddChild("DebugUI");
  panel.GetOrAddRect() = {.anchorMin = {0, 0}, .anchorMax = {1, 1}};
  panel.Add<DebugUI>();
  Instantiate("tutorial/TutorialDebugUI", &canvas);
}

/// Returns the member's round-trip time in milliseconds, and how many seconds ago it was reported. Empty if
/// there is no member or no report.
static std::string PingText(const char* label, const RoomMember* member) {
  const Heartbeat::Ping ping = member ? Heartbeat::GetPlayerPing(*member) : Heartbeat::Ping{};
  if (ping.reportedAt == 0) return "";
  const int age = World::Current().GetClock().RoomMilliseconds() - ping.reportedAt;
  return Format("{0} : {1} ({2:F2})", label, ping.roundTripMilliseconds, static_cast<float>(age) / 1000);
}

void DebugUI::OnDrawPanel() {
  const GameScene* scene = GameScene::Instance();
  const Room* room = RoomClient::Instance().CurrentRoom();
  if (!scene || !room) return;
  const RoomMember* self = room->LocalMember();
  const std::string lines[] = {std::string(NameOf(scene->battle->GSM->gameStateInfo.gameState)),
                               scene->battle->IsMaster() ? "master" : "slave", PingText("PL", self),
                               PingText("OP", self->NextMember())};
  Box at{2 * WidthUnit, 30 * HeightUnit, 26 * WidthUnit, 2.5f * HeightUnit};
  for (const std::string& line : lines) {
    DrawLabel(at, line);
    at.y += at.height;
  }
  if (RoomClient::Instance().IsOffline()) {
    if (DrawButton(at, "Pause")) scene->battle->GSM->DebugTogglePause();
    return;
  }
  if (DrawButton(at, "Lag")) ToggleLagSimulation();
  if (m_showsLagSimulation) DrawLagSimulation();
}

void DebugUI::DrawLagSimulation() {
  constexpr std::array kDelays{0, 50, 150, 400};
  constexpr std::array kLosses{0.0f, 0.01f, 0.05f, 0.2f};
  RoomLag& lag = RoomClient::Instance().simulatedLag;
  Box at{30 * WidthUnit, 35 * HeightUnit, 60 * WidthUnit, 2.5f * HeightUnit};
  const auto choose = [&](auto& value, const auto& values, const std::vector<std::string>& labels) {
    const auto chosen = std::ranges::find(values, value) - values.begin();
    const int now = DrawToolbar(at, static_cast<int>(chosen), labels);
    if (now < std::ssize(values)) value = values[static_cast<std::size_t>(now)];
    at.y += at.height;
  };
  choose(lag.delayMilliseconds, kDelays, {"0 ms", "50 ms", "150 ms", "400 ms"});
  choose(lag.lossFraction, kLosses, {"0 %", "1 %", "5 %", "20 %"});
}

}  // namespace Viza
