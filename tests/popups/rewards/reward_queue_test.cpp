#include "popups/rewards/reward_queue.h"

#include "fixtures/one_scene.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "popups/modes/matching_popup.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"
#include "widgets/cards/result_card.h"

namespace Viza {
namespace {

class Rewards : public OneScene {
 protected:
  Rewards() {
    PlayerDataManager::instance().OnCoinsChanged.Add(
        &player, [this](const PlayerDataChangeArgument& change) { counterChanges.push_back(change); });
    StartShowingRewards();
  }
  void StartShowingRewards() { Scene().StartRoutine(RunRewardQueue()); }
  /// Adds the rewards to the player's data, and then lets the lobby show them.
  void GrantRewards(const std::vector<AddedResult>& results) {
    for (const AddedResult& result : results) player.ApplyAddedResult(result);
    QueueRewards(results, {1, 0}, [this] { ++finishedCount; });
  }
  std::string RunAndListShownPopups(int frames) {
    std::string shown;
    const Popup* last = nullptr;
    for (; frames > 0; --frames, RunFrames()) {
      const Popup* front = Scene().GetCurrentPopup();
      if (front != std::exchange(last, front) && front) shown += std::string(ClassName(typeid(*front))) + " ";
    }
    return shown;
  }
  static AddedResult MakeCardReward(VizaType type) {
    return {.type = RewardType::Viza, .towers = {{.towerType = type, .amount = 2}}};
  }
  static AddedResult MakeEmoticonReward(Emoticon::Types type) {
    return {.type = RewardType::Emoticon, .emoticons = {type}};
  }
  PlayerData& player = PlayerData::instance();
  std::vector<PlayerDataChangeArgument> counterChanges;  // the changes reported to the lobby's coin counter
  int finishedCount = 0;
};

TEST_F(Rewards, CoinsFlyTogetherFromAVisibleObject) {
  const std::vector<AddedResult> results{{.coin = 50}, {.coin = 70}};
  SceneObject& button = NewObject("button");
  for (const bool isButtonVisible : {true, false}) {
    button.SetActive(isButtonVisible);
    OnAddedResults(results, {}, &button, {1, 0}, {2, 0});
    RunFrames(60);
    EXPECT_EQ(counterChanges.back().addAmount, 120);
    EXPECT_EQ(counterChanges.back().from, (isButtonVisible ? Vec2{1, 0} : Vec2{2, 0}));
  }
  EXPECT_EQ(counterChanges.size(), 2u);
}

TEST_F(Rewards, SeveralTowersAreShownInOnePopup) {
  GrantRewards(
      {MakeCardReward(VizaType::Fire), MakeCardReward(VizaType::Wind), MakeCardReward(VizaType::Fire)});
  RunFrames(100);
  std::vector<ResultCard*> cards;
  Scene().GetCurrentPopup()->Object().CollectHereAndBelow(cards);
  EXPECT_EQ(cards.size(), 2U);
  Scene().CloseCurrentPopup();
  RunFrames(60);
  EXPECT_FALSE(Scene().GetCurrentPopup());
}

/// Rewards that are claimed while others are being shown must wait, too.
TEST_F(Rewards, AreShownOneAtATime) {
  using enum Emoticon::Types;
  GrantRewards({MakeCardReward(VizaType::Fire),
                {.kingTowers = {{KingTowerType::Iron, 1}}},
                MakeEmoticonReward(girl_1),
                MakeEmoticonReward(girl_2)});
  EXPECT_EQ(RunAndListShownPopups(20), "SingleUnboxingPopup ");
  GrantRewards({MakeEmoticonReward(girl_3)});
  EXPECT_EQ(RunAndListShownPopups(150), "SingleUnboxingPopup ");
  Scene().CloseCurrentPopup();
  EXPECT_EQ(RunAndListShownPopups(150), "SingleUnboxingPopup ") << "the king should be shown next";
  EXPECT_EQ(finishedCount, 0);
  Scene().CloseCurrentPopup();
  EXPECT_EQ(RunAndListShownPopups(400), "EarnedEmoticonPopup EarnedEmoticonPopup EarnedEmoticonPopup ");
  EXPECT_EQ(finishedCount, 2);
}

TEST_F(Rewards, AreAddedAtOnceButShownInTurn) {
  GrantRewards({{.type = RewardType::Chest, .coin = 300, .chestId = "gold"}, {.coin = 5}});
  EXPECT_EQ(player.Coins(), 305);
  EXPECT_EQ(PlayerDataManager::instance().InitialPlayerData().coins, 0)
      << "the lobby's counter must not change yet";
  RunFrames(5);
  player.coins = 305;
  PlayerCache::instance().Reset();  // simulates that the account was read again
  PlayerDataManager::instance().RefreshLobby();
  EXPECT_TRUE(counterChanges.empty());
  Scene().CloseCurrentPopup();
  RunFrames(100);
  ASSERT_EQ(counterChanges.size(), 2u);
  EXPECT_EQ(counterChanges[0].finalAmount, 300);
  EXPECT_EQ(counterChanges[1].finalAmount, 305);
  EXPECT_EQ(player.Coins(), 305);
}

/// Rewards that the player hasn't seen when a battle begins, or that arrive during it, are shown in the next
/// lobby.
TEST_F(Rewards, WaitForTheNextLobby) {
  GrantRewards({MakeCardReward(VizaType::Fire), {.coin = 5}});
  RunFrames(5);
  world.GetStage().LoadScene("Small");
  RunFrames(3);
  GrantRewards({MakeCardReward(VizaType::Wind)});
  EXPECT_EQ(RunAndListShownPopups(100), "");
  StartShowingRewards();
  EXPECT_EQ(RunAndListShownPopups(100), "SingleUnboxingPopup ")
      << "the player had no time to see this reward";
}

TEST_F(Rewards, WaitForTheEndOfASearch) {
  MatchingPopup& search = Scene().OpenPopup<MatchingPopup>();
  GrantRewards({MakeCardReward(VizaType::Fire)});
  EXPECT_EQ(RunAndListShownPopups(100), "MatchingPopup ");
  search.Close();
  EXPECT_EQ(RunAndListShownPopups(100), "SingleUnboxingPopup ");
}

TEST_F(Rewards, FinishWhenNothingWasGranted) {
  GrantRewards({});
  RunFrames(2);
  EXPECT_EQ(finishedCount, 1);
}

}  // namespace
}  // namespace Viza
