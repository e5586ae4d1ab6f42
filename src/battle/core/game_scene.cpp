#include "battle/core/game_scene.h"

#include "core/loading/home_loading_screen.h"
#include "core/scenes/screen_off_time_controller.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"
#include "rules/for_debug.h"
#include "rules/global_common.h"

namespace Viza {

REGISTER_COMPONENT(GameScene);

using SceneType = ScreenOffTimeController::SceneType;

// ---- Creation

/// A game against oneself: one client plays both sides, in a room of its own.
static GameType EnterOfflineRoom() {
  RoomClient& client = RoomClient::Instance();
  client.SetOffline(true);
  client.CreateRoom("");
  RoomTable deck;
  for (const auto& [key, value] : ForDebug::DefaultDices()) deck.Set(key, value);
  client.CurrentRoom()->LocalMember()->SetProperties(std::move(deck));
  return ForDebug::devSingleMode ? GameType::Dev : GameType::Simulation;
}

void GameScene::OnCreated() {
  BaseScene::OnCreated();
  instance = this;
  ScreenOffTimeController::OnSceneCreated(SceneType::GameScene);
  const bool isOffline = ForDebug::devSingleMode || GlobalCommon::simulation;
  const GameType type = isOffline ? EnterOfflineRoom() : GameType::Online;
  auto& host = Object().Add<BattleHost>();
  host.Battle = std::make_unique<Viza::Battle>(type, Mode(), GameStateMachine::Of(Mode()));
  Battle = host.Battle.get();
  Battle->Left.Add(this, &GameScene::LeaveGame);
}

void GameScene::OnDestroyed() {
  ScreenOffTimeController::OnSceneDestroyed(SceneType::GameScene);
  BaseScene::OnDestroyed();
}

// ---- The way in

Routine GameScene::Prepare() { co_return; }

Routine GameScene::Begin() {
  while (World::Current().GetClock().RoomMilliseconds() == 0) co_await NextFrame{};
  if (HomeLoadingScreen* title = HomeLoadingScreen::instance()) Destroy(&title->Object());
  Room* room = RoomClient::Instance().CurrentRoom();
  RoomMember* own = room ? room->LocalMember() : nullptr;
  RoomMember* other = !own ? nullptr : Battle->gameType == GameType::Online ? own->Next() : own;
  if (!other) co_return LeaveGame();
  const Ref<RoomMember> player = own, opponent = other;
  co_await Prepare();
  if (!player || !opponent) co_return LeaveGame();

  Battle->GSM->Init();
  if (!Battle->Player.Init(*player, Battle->Opponent) || !Battle->Opponent.Init(*opponent, Battle->Player))
    co_return LeaveGame();
  Battle->Start();
  PlayersReady.Raise();
  Battle->OnRoomPropChanged(room->Properties().ToTable());
  player->SetProperties({{"ready", 1}});
  if (Battle->NeedToFinishAtStart) Finish(nullptr, false);
}

// ---- The end

void GameScene::Finish(Player* winner, bool isSurrender) {
  if (isSurrender) IsSurrender = true;
  Battle->Finish(winner, isSurrender);
}

void GameScene::Leave() {
  RoomClient::Instance().LeaveRoom();
  World::Current().GetStage().LoadScene("MainScene");
}

void GameScene::ShowSurrenderPopup() {}

}  // namespace Viza
