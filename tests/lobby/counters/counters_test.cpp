#include "core/popups/alert_popup.h"
#include "engine/draw/canvas_group.h"
#include "engine/draw/image.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/counters/flying_unit.h"
#include "lobby/counters/top_bar.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "popups/trophies/trophy_road_popup.h"

namespace Viza {
namespace {

class Counters : public InTheLobby {
 protected:
  std::string ShownCoins() { return ShownNumber("TopBar/Bar/AddCoinButton/Label"); }
  std::string ShownDiamonds() { return ShownNumber("TopBar/Bar/AddDiamondButton/Label"); }
  std::string ShownNumber(std::string_view path) { return ShownNumber(FindInCanvas(path)); }
  static std::string ShownNumber(const SceneObject& label) {
    std::string digits;  // excluding the digits in markup tags
    int depth = 0;
    for (const char c : label.Get<Label>()->text.GetDisplayedText()) {
      if (c == '<') ++depth;
      if (depth == 0 && std::isdigit(c)) digits += c;
      if (c == '>') --depth;
    }
    return digits;
  }
  int CountFlyingIcons() {
    int count = 0;
    for (const SceneObject* effect : FindInCanvas("Effects").Children())
      if (effect->IsActiveInScene() && effect->Get<CanvasGroup>()) ++count;
    return count;
  }
  static void ChangeAmount(PlayerCache::CounterUpdater update, int amount) {
    update(amount, Vec2{1, -1}, false, false, FlyingType::Default);
  }
};

TEST_F(Counters, CountUpAsIconsLandOneCurrencyAtATime) {
  const int coins = PlayerData::instance().Coins(), diamonds = PlayerData::instance().Diamonds();
  ChangeAmount(PlayerCache::UpdateCoins, 100);
  ChangeAmount(PlayerCache::UpdateDiamonds, 10);
  Wait(0.1f);
  EXPECT_EQ(CountFlyingIcons(), 9);
  EXPECT_EQ(AllActiveIn<Label>(FindInCanvas("Effects")).at(0)->text.GetDisplayedText(), "+100");
  EXPECT_EQ(ShownCoins(), std::to_string(coins));
  Wait(1.1f);
  const int partialCoins = std::stoi(ShownCoins());
  EXPECT_GT(partialCoins, coins);
  EXPECT_LT(partialCoins, coins + 100);
  EXPECT_EQ(ShownDiamonds(), std::to_string(diamonds));  // the diamonds are counted after the coins
  Wait(0.3f);
  EXPECT_EQ(ShownCoins(), std::to_string(coins + 100));
  EXPECT_EQ(CountFlyingIcons(), 6);
  Wait(2);
  EXPECT_EQ(ShownDiamonds(), std::to_string(diamonds + 10));
  EXPECT_EQ(CountFlyingIcons(), 0);

  ChangeAmount(PlayerCache::UpdateCoins,
               -50);  // the counter starts at once, because no other change is being shown
  Wait(0.2f);
  EXPECT_EQ(CountFlyingIcons(), 0);
  EXPECT_LT(std::stoi(ShownCoins()), coins + 100);
  Wait(0.5f);
  EXPECT_EQ(ShownCoins(), std::to_string(coins + 50));
  ChangeAmount(PlayerCache::UpdateDiamonds, -10);
  Wait(0.6f);
  EXPECT_EQ(ShownDiamonds(), std::to_string(diamonds))
      << "spending diamonds must not block the counter either";
}

TEST_F(Counters, CountTrophiesWhenTheyLand) {
  PlayerDataChangeArgument won{.addAmount = 30, .finalAmount = 30, .finalMaxAmount = 30, .from = {1, -1}};
  won.flyingType = FlyingType::Default;
  PlayerDataManager::instance().OnTrophiesChanged.Raise(won);
  Wait(2);
  EXPECT_EQ(ShownNumber("TopBar/Bar/TrophyButton/Label"), "0");
  Wait(2);
  EXPECT_EQ(ShownNumber("TopBar/Bar/TrophyButton/Label"), "30");
}

TEST_F(Counters, WaitUntilNoPopupCoversThem) {
  const std::string coins = ShownCoins();
  auto& window = Spotlight::sceneCommand()->OpenPopup<AlertPopup>();
  ChangeAmount(PlayerCache::UpdateCoins, 100);
  Wait(2);
  EXPECT_EQ(ShownCoins(), coins);
  window.Close();
  Wait(2);
  EXPECT_EQ(ShownCoins(), std::to_string(std::stoi(coins) + 100));
}

TEST_F(Counters, GainsFromTheSamePlaceDoNotOverlap) {
  Flying::ShowAddAmountEffect({1, -1}, 100);
  Wait(0.1f);
  Flying::ShowAddAmountEffect({1, -1}, 30);
  const std::vector<Label*> gains = AllActiveIn<Label>(FindInCanvas("Effects"));
  ASSERT_EQ(gains.size(), 2u);
  for (float seconds = 0; seconds < 0.6f; seconds += 0.02f, Wait(0.02f)) {
    const Vec2 away = gains[0]->Object().ToWorld().Inverse() * gains[1]->Object().WorldPosition();
    EXPECT_GT(std::abs(away.y), gains[0]->fontSize);
  }
}

TEST_F(Counters, ShowTheTicketBesideItsAmount) {
  PlayerDataChangeArgument change{.addAmount = 1, .finalAmount = 1, .from = {1, -1}};
  change.flyingType = FlyingType::Default;
  FlyingUnit::FindActive(AddAmountType::MirrorTicket)->UpdateUnit(change);
  Wait(0.1f);
  const std::vector<Label*> amounts = AllActiveIn<Label>(FindInCanvas("Effects"));
  ASSERT_EQ(amounts.size(), 1u);
  const std::vector<Image*> pictures = AllActiveIn<Image>(*amounts[0]->Object().Parent());
  ASSERT_EQ(pictures.size(), 1u);
  EXPECT_EQ(pictures[0]->sprite.Name(), "currency/mirror_ticket");
}

TEST_F(Counters, HaveSpaceForLargeAmounts) {
  ChangeAmount(PlayerCache::UpdateCoins, 99'900'000);
  ChangeAmount(PlayerCache::UpdateDiamonds, 9'900'000);
  Wait(4);
  EXPECT_GT(std::stoi(ShownDiamonds()), 9'900'000);
  for (const Label* number : AllActiveIn<Label>(FindInCanvas("TopBar")))
    EXPECT_FALSE(number->Overflows()) << number->text.GetDisplayedText();
}

TEST_F(Counters, CanBeReadAboveTheTrophyRoad) {
  const auto open = [] {
    return &Spotlight::sceneCommand()->OpenPopup<TrophyRoadPopup>([](auto& road) { road.Bind(-1); });
  };
  TrophyRoadPopup* road = open();
  Wait(0.5f);
  const SceneObject& bar = *road->Object().GetHereOrBelow<TopBar>()->Object().Find("Bar");
  const SceneObject& number = *bar.Find("AddCoinButton/Label");
  const int coins = PlayerData::instance().Coins();
  EXPECT_EQ(ShownNumber(number), std::to_string(coins));
  ChangeAmount(PlayerCache::UpdateCoins, 100);
  Wait(0.5f);
  EXPECT_EQ(ShownNumber(number), std::to_string(coins)) << "the coins are still flying to the counter";
  Wait(2);
  EXPECT_EQ(ShownNumber(number), std::to_string(coins + 100));
  Tap(*bar.Find("ProfileButton"));
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "TrophyRoadPopup") << "the trophy road should stay open";

  road->Close();
  Wait(1);
  ChangeAmount(PlayerCache::UpdateCoins, -30);
  Wait(1);
  ASSERT_EQ(open(), road);
  Wait(0.5f);
  EXPECT_EQ(ShownNumber(number), std::to_string(coins + 70));
}

TEST_F(Counters, FinishTheirChangesWithoutALobby) {
  AddTemplate("Counter", R"x(<Object size="90 90"><Add component="FlyingUnit" type="Clover"/></Object>)x");
  auto& unit = *Instantiate("Counter", &FindInCanvas("TopBar")).Get<FlyingUnit>();
  Spotlight::SetLobby(nullptr, nullptr);  // without a lobby, icons can't be shown
  int finishedCount = 0;
  PlayerDataChangeArgument change{.addAmount = 30, .finalAmount = 30, .from = {1, 1}};
  change.flyingType = FlyingType::Default;
  change.onFinal = [&] { ++finishedCount; };
  unit.UpdateUnit(change);
  unit.UpdateUnit(change);
  Wait(0.1f);
  EXPECT_EQ(finishedCount, 2);
}

TEST_F(Counters, DropPendingIconsWhenTheyAreHidden) {
  AddTemplate("Counter", R"x(<Object size="90 90"><Add component="FlyingUnit" type="Clover"/></Object>)x");
  auto& unit = *Instantiate("Counter", &FindInCanvas("TopBar")).Get<FlyingUnit>();
  PlayerDataChangeArgument change{.addAmount = 5, .finalAmount = 5, .from = {1, 1}};
  change.flyingType = FlyingType::Default;
  unit.UpdateUnit(change);
  unit.UpdateUnit(change);
  Wait(0.1f);
  EXPECT_EQ(CountFlyingIcons(), 5);
  unit.Object().SetActive(false);
  Wait(2);
  unit.Object().SetActive(true);
  Wait(0.1f);
  EXPECT_EQ(CountFlyingIcons(), 0);
}

}  // namespace
}  // namespace Viza
