#include "lobby/battle/battle_panel.h"

#include "core/scenes/bridge.h"
#include "engine/ui/button.h"
#include "lobby/battle/battle_button.h"
#include "lobby/counters/flying_unit.h"
#include "lobby/frame/main_scene.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "texts/texts.h"
#include "worlds/in_the_lobby.h"

namespace Viza {
namespace {

class BattlePage : public InTheLobby {
 protected:
  std::string Text(std::string_view path) { return Find(path).Get<Label>()->text.Shown(); }
  std::string Trophies() { return Text("TopBar/Bar/TrophyButton/Label"); }
};

TEST_F(BattlePage, ShowsWhatTheLastBattleHasBrought) {
  const int before = PlayerData::instance().BattleTrophy(), coins = PlayerData::instance().Coins();
  PlayerDataManager::instance().StartGame(GameMode::Battle);
  PlayerCache::instance().battleTrophy += 30;
  PlayerCache::instance().coins += 90;
  lobbyBridge->Set(DontLoadTitleDataKey, true);  // the services know nothing of this battle
  world.GetStage().LoadScene("MainScene");
  Frames(5);
  EXPECT_LT(std::stoi(Trophies()), before + 30);
  EXPECT_EQ(Text("TopBar/Bar/AddCoinButton/Label"), Texts::GetCommonInt(coins, true));
  Wait(3);
  EXPECT_EQ(Trophies(), std::to_string(before + 30));
  EXPECT_EQ(Text("TopBar/Bar/AddCoinButton/Label"), Texts::GetCommonInt(coins + 90, true));
}

TEST_F(BattlePage, HasAPlaceForWhateverABattleBrings) {
  PlayerData::instance().AddProgress(ProgressType::GamePlayed, 50);  // everything is open
  SealedContentsManager::instance().Init();
  SealedContentsManager::instance().RefreshAll();
  using enum AddAmountType;
  for (const AddAmountType type : {Trophy, Crown, CoopTicket, CoopAdmission, DungeonHeart})
    EXPECT_TRUE(FlyingUnit::Of(type)) << NameOf(type);
}

TEST_F(BattlePage, LeadsFromTheTrophiesToTheirRoad) {
  Find("TopBar/Bar/TrophyButton").Get<Button>()->Click();
  Wait(0.3f);
  EXPECT_EQ(Front(), "TrophyRoadPopup");
}

TEST_F(BattlePage, TellsWhatTheNextWinOfAStreakAdds) {
  const BattlePanel& page = *MainScene::Instance()->GetPanel<BattlePanel>();
  const SceneObject& button = page.Object().GetBelow<BattleButton>()->Object();
  const auto isStreak = [&](int streak) {
    PlayerCache::instance().winStreak = streak;
    AuthManager::instance().OnPlayerDataChanged.Raise();
    return button.Find("Streak")->ActiveInScene();
  };
  EXPECT_FALSE(isStreak(1));
  EXPECT_TRUE(isStreak(2));
  EXPECT_FALSE(isStreak(-1));
}

}  // namespace
}  // namespace Viza
