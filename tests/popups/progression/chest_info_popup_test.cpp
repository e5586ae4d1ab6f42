/*
 * Tests the popup that shows what a chest can contain, and the rows of contents behind it. The
 * fixture opens the popup with a function that fills it, either as a chest to buy or as an earned
 * one, and counts the callbacks for buying and closing. Other tests call CardRowsOf without a
 * popup and compare the rows for different chests and trophies. Those rows depend on the player's
 * record, so the trophies are set before each call.
 */
#include "popups/progression/chest_info_popup.h"

#include "engine/ui/button.h"
#include "fixtures/in_the_lobby.h"
#include "player/changes/player_cache.h"
#include "popups/progression/chest_contents.h"
#include "popups/progression/coop_slider_unit.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "widgets/cards/labeled_viza.h"

namespace Viza {
namespace {

const Garage& GetGarage() { return TitleData::instance().garage(); }

class ChestInfo : public InTheLobby {
 protected:
  ChestInfoPopup& Open(const std::function<void(ChestInfoPopup&)>& fill) {
    auto& popup = Spotlight::sceneCommand()->OpenPopup<ChestInfoPopup>(fill);
    Wait(0.5f);
    return popup;
  }
  // The callbacks of the popup count here. GoogleTest creates a new fixture for each test, so both
  // start at 0.
  int closed = 0, bought = 0;
};

TEST_F(ChestInfo, LimitsThePurchaseToTheAvailableTickets) {
  const int price = GetGarage().misc.cardChestPerCoopTicket;
  // Adds the difference to the present tickets, so the player ends up with enough for five chests
  // and one ticket over. At a price of 10 that is 51 tickets.
  PlayerCache::UpdateCoopTickets(5 * price + 1 - player.CoopTickets());
  auto& popup = Open([&](ChestInfoPopup& shown) {
    shown.SetPopupAsQuoriChest(*player.cardChest, [&](int count) { bought += count; }, [&] { ++closed; });
  });
  const auto steps = AllActiveIn<CoopSliderUnit>(popup.Object());
  ASSERT_EQ(steps.size(), 4u);
  std::string affordable;
  for (const CoopSliderUnit* step : steps)
    affordable += step->Object().Get<Button>()->IsInteractable() ? 'y' : 'n';
  // The third step stands for five chests, which the tickets just cover. The fourth costs more.
  EXPECT_EQ(affordable, "yyyn");
  Slider& slider = *AllActiveIn<Slider>(popup.Object()).back();  // the first slider is the level's gauge
  slider.SetValue(4);
  EXPECT_EQ(slider.Value(), 3) << "the player only has tickets for this many chests";
  // The first step moves the slider away from 3, so the check proves that pressing the third step
  // moves it back.
  steps[0]->OnPressed();
  steps[2]->OnPressed();
  EXPECT_EQ(slider.Value(), 3);
  popup.OnBuyButtonPressed();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "");
  // The slider's value is the number of the step, not of chests: value 3 buys five.
  EXPECT_EQ(bought, 5);
  EXPECT_EQ(closed, 1);
}

TEST_F(ChestInfo, ReportsOnceThatItWasClosed) {
  const auto chest = TrophyRule::GetChest(GetGarage(), "gold", 0, 0);
  auto& popup = Open([&](ChestInfoPopup& shown) {
    shown.SetPopupAsEarned("gold", *chest, false, [&] { ++bought; }, [&] { ++closed; });
  });
  popup.OnCloseButtonPressed();
  // Closing must not count as a purchase.
  EXPECT_EQ(bought, 0);
  EXPECT_EQ(closed, 1);
}

TEST_F(ChestInfo, ClearsTheRowsOfThePreviousChest) {
  const auto countRows = [this](const Chest& chest) {
    auto& popup = Open([&](ChestInfoPopup& shown) { shown.SetPopupAsEarned("gold", chest, false, {}, {}); });
    const std::size_t rows = AllActiveIn<ChestInfoItem>(popup.Object()).size();
    popup.OnCloseButtonPressed();
    Wait(0.5f);
    return rows;
  };
  // The chest with more rows is shown first. Rows left over from it would raise the second count
  // from 1 to 2.
  const Chest rich{.towers = {{.rarity = Rarity::Common, .amount = 30, .chance = 100},
                              {.rarity = Rarity::Rare, .amount = 5, .chance = 50}}},
      poor{.towers = {{.rarity = Rarity::Common, .amount = 30, .chance = 100}}};
  EXPECT_EQ(countRows(rich), 2u);
  EXPECT_EQ(countRows(poor), 1u);
}

TEST_F(ChestInfo, ListsTheLegendsUnlockedByTrophies) {
  Chest chest{.id = "diamond", .towers = {{.rarity = Rarity::Legend, .amount = 1, .chance = 5}}};
  // Without trophies the list is shortest. The same chest is then read again with 8,000 trophies.
  player.player.max_battle_trophy = 0;
  const std::size_t first = CardRowsOf(chest).front().towers.size();
  player.player.max_battle_trophy = 8'000;
  EXPECT_GT(CardRowsOf(chest).front().towers.size(), first) << "more trophies should unlock other towers";
  // The contents are unchanged, but the id decides as well: for this chest no legends are listed.
  chest.id = "gold";
  EXPECT_TRUE(CardRowsOf(chest).front().towers.empty());
}

TEST_F(ChestInfo, MarksTheChangesOfTheNextLevel) {
  const Chest chest{.towers = {{.rarity = Rarity::Common, .amount = 30, .chance = 100},
                               {.rarity = Rarity::Rare, .amount = 5, .chance = 50},
                               {.rarity = Rarity::Epic, .amount = 1, .chance = 0}}},
      next{.towers = {{.rarity = Rarity::Common, .amount = 34, .chance = 100},
                      {.rarity = Rarity::Rare, .amount = 5, .chance = 60},
                      {.rarity = Rarity::Epic, .amount = 1, .chance = 10}}};
  EXPECT_EQ(CardRowsOf(chest).size(), 2u) << "towers that can't be won should not be listed";
  std::string marks;
  // Writes one sign for each row. A row can have several changes, so the order of the checks
  // decides which one is shown.
  for (const ChestContentRow& row : CardRowsOf(next, &chest))
    marks += row.content.isAdded           ? '+'
             : row.content.isAmountChanged ? '#'
             : row.content.isChanceChanged ? '%'
                                           : '=';
  // Common rises from 30 to 34 cards, Rare from a chance of 50 to 60, and Epic from 0 to 10. Epic
  // counts as added, because a row with chance 0 wasn't listed before.
  EXPECT_EQ(marks, "#%+");
}

TEST_F(ChestInfo, ListsTheLegendsThatAChestCanGive) {
  const auto legends = [](std::string_view id) {
    // The row of legends is the third in the chest "legend" and the second in the other one used
    // here.
    return CardRowsOf(*TrophyRule::GetChest(GetGarage(), id, 0, 0)).at(id == "legend" ? 2 : 1).towers;
  };
  EXPECT_EQ(legends("kingsLegacy"), GetGarage().chestItems.at(11).towers.at(1).towerTypes)
      << "this chest has its own list of towers";
  for (const VizaType type : legends("legend"))
    EXPECT_TRUE(RarityRule::IsCardUnlocked(TitleData::instance().constants().general.ctus, type, 1))
        << NameOf(type);
}

TEST_F(ChestInfo, ShowsTheLegendListAboveItsButton) {
  auto& popup = Open([&](ChestInfoPopup& shown) { shown.SetPopupAsQuoriChest(*player.cardChest, {}, {}); });
  const auto rows = AllActiveIn<ChestInfoItem>(popup.Object());
  // Rows without a list of legends have no active info button, so this finds the row that has one.
  const auto legends =
      std::ranges::find_if(rows, [](const auto* row) { return row->InfoButton().IsActiveInScene(); });
  ASSERT_NE(legends, rows.end());
  const SceneObject& button = (*legends)->InfoButton();
  Tap(button);
  Wait(0.2f);
  const auto cards = AllActiveIn<LabeledViza>(popup.Object());
  ASSERT_FALSE(cards.empty());
  // World y grows upwards, so a greater value means that the card lies above the button and
  // doesn't cover it.
  for (const LabeledViza* card : cards) EXPECT_GT(card->Object().WorldPosition().y, button.WorldPosition().y);
}

}  // namespace
}  // namespace Viza
