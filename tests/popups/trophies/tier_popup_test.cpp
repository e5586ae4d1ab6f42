#include "fixtures/in_the_lobby.h"
#include "player/changes/player_data_manager.h"
#include "records/player_keys.h"

namespace Viza {
namespace {

using TierChange = InTheLobby;

TEST_F(TierChange, IsAnnouncedOnceInTheLobby) {
  PlayerData_Player record = player.player;
  record.battle_trophy = record.max_battle_trophy = 1'000;
  ChangeRecord(PlayerDataKey::player, record);
  PlayerDataManager::instance().RefreshLobby();
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "TierPopup");
  Spotlight::sceneCommand()->CloseCurrentPopup();
  Wait(2);
  EXPECT_NE(FrontPopupName(), "TierPopup");
}

}  // namespace
}  // namespace Viza
