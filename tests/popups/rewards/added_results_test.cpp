#include "popups/rewards/added_results.h"
#include "player/changes/granted_moment.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"
#include "widgets/cards/result_card.h"
#include "worlds/one_scene.h"

namespace Viza {
namespace {

class Rewards : public OneScene {
 protected:
  Rewards() {
    PlayerDataManager::instance().OnCoinsChanged.Add(&Scene(),
                                                     [this](const PlayerDataChangeArgument& change) {
                                                       flights.emplace_back(change.addAmount, change.from);
                                                     });
  }
  void Show(const std::vector<AddedResult>& results, const SceneObject* target = nullptr) {
    OnAddedResults(results, {}, target, {1, 0}, {2, 0});
  }
  std::vector<std::pair<int, Vec2>> flights;  // coins, and where they come from
};

TEST_F(Rewards, CoinsFlyTogetherFromWhereTheyCanBeSeen) {
  const std::vector<AddedResult> results{{.type = RewardType::Coin, .coin = 50},
                                         {.type = RewardType::Coin, .coin = 70}};
  SceneObject& button = NewObject("button");
  Show(results);
  Frames(2);
  Show(results, &button);
  Frames(60);
  button.SetActive(false);
  Show(results, &button);
  Frames(60);
  EXPECT_EQ(flights, (std::vector<std::pair<int, Vec2>>{{120, {0, 0}}, {120, {1, 0}}, {120, {2, 0}}}));
}

TEST_F(Rewards, SeveralTowersComeTogether) {
  const auto letter = [](VizaType type) {
    return AddedResult{.type = RewardType::Viza, .towers = {{.towerType = type, .amount = 2}}};
  };
  Show({letter(VizaType::Fire), letter(VizaType::Wind), letter(VizaType::Fire)});
  Frames(100);
  std::vector<ResultCard*> cards;
  Scene().GetCurrentPopup()->Object().GetAllBelow(cards);
  EXPECT_EQ(cards.size(), 2U);
  Scene().CloseCurrentPopup();
  Frames(60);
  EXPECT_FALSE(Scene().GetCurrentPopup());
}

TEST_F(Rewards, AnEmoticonShowsItselfAndGoes) {
  Show({{.type = RewardType::Emoticon, .emoticons = {Emoticon::Types::girl_1}}});
  Frames(5);
  EXPECT_TRUE(Scene().GetCurrentPopup());
  Frames(80);
  EXPECT_FALSE(Scene().GetCurrentPopup());
}

/// Also for one that was claimed meanwhile.
TEST_F(Rewards, WaitForTheOneBefore) {
  const auto emoticon = [](Emoticon::Types type) {
    return AddedResult{.type = RewardType::Emoticon, .emoticons = {type}};
  };
  std::string shown;
  const Popup* last = nullptr;
  const auto watch = [&](int frames) {
    for (; frames > 0; --frames, Frames()) {
      const Popup* front = Scene().GetCurrentPopup();
      if (front != std::exchange(last, front) && front) shown += std::string(ClassName(typeid(*front))) + " ";
    }
  };
  Show({{.type = RewardType::Viza, .towers = {{.towerType = VizaType::Fire, .amount = 1}}},
        emoticon(Emoticon::Types::girl_1),
        emoticon(Emoticon::Types::girl_2)});
  watch(20);
  Show({emoticon(Emoticon::Types::girl_3)});
  watch(150);
  EXPECT_EQ(shown, "SingleUnboxingPopup ");
  Scene().CloseCurrentPopup();
  watch(400);
  EXPECT_EQ(shown, "SingleUnboxingPopup EarnedEmoticonPopup EarnedEmoticonPopup EarnedEmoticonPopup ");
}

TEST_F(Rewards, WhatIsLeftComesInTheNextScene) {
  Show({{.type = RewardType::Viza, .towers = {{.towerType = VizaType::Fire, .amount = 1}}}, {.coin = 5}});
  Frames(2);
  world.GetStage().LoadScene("Small");
  Frames(3);
  EXPECT_TRUE(flights.empty());
  Show({});
  Frames(2);
  EXPECT_EQ(PlayerCache::instance().coins, 5);
}

TEST_F(Rewards, AreNotCountedAgainWhenTheAccountWasReadBeforeTheirTurn) {
  Show({{.type = RewardType::Viza, .towers = {{.towerType = VizaType::Fire, .amount = 1}}}, {.coin = 5}});
  Frames(5);
  GrantedMoment::OnRecordsRead();
  Scene().CloseCurrentPopup();
  Frames(70);
  EXPECT_EQ(flights.size(), 1U);
  EXPECT_EQ(PlayerCache::instance().coins, 0);
}

}  // namespace
}  // namespace Viza
