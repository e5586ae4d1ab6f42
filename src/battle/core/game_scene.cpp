#include "battle/core/game_scene.h"

#include "online/rooms/room.h"

namespace Viza {

void GameScene::OnMasterSwitched(RoomMember& master) {
  if (!Battle || !master.IsLocal()) return;
  for (Player* side : Battle->sides)
    for (Monster* monster : side->MonsterManager.Monsters()) monster->TakeOver();
}

void GameScene::OnPlayerPropertiesUpdate(RoomMember& member, const RoomTable& changed) {
  if (!Battle) return;
  for (Player* side : Battle->sides)
    if (side->photonPlayer.Get() == &member) side->OnUpdateProperty(changed);
}

void GameScene::OnEvent(int code, const RoomTable& content, RoomMember*) {
  if (!Battle) return;
  for (Player* side : Battle->sides) side->InstallationManager.OnNetworkEvent(code, content);
}

}  // namespace Viza
