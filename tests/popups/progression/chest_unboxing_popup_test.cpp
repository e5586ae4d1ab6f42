/*
 * Tests the popup in which the player opens chests box by box. The fixture hands it the chests and
 * waits until the first box is open. OnNextPressed then opens the next box, goes on to the next
 * chest or shows the result cards, while OnSkipPressed jumps ahead. Tests follow this through the
 * state of the boxes and the number of result cards, which stays 0 until the end. Taps that come
 * too early are ignored, so the waits between them matter.
 */
#include "popups/progression/chest_unboxing_popup.h"

#include "engine/draw/label.h"
#include "fixtures/in_the_lobby.h"
#include "popups/progression/chest_unboxing_progress.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "texts/towers.h"
#include "widgets/cards/result_card.h"
#include "widgets/pictures/viza_pool.h"
#include "widgets/scaling_list/temp_direction_item.h"

namespace Viza {
namespace {

class Chests : public InTheLobby {
 protected:
  ChestUnboxingPopup& Open(std::vector<AddedResult> chests) {
    auto& popup = Spotlight::sceneCommand()->OpenPopup<ChestUnboxingPopup>(
        [&](ChestUnboxingPopup& shown) { shown.SetContents(std::move(chests)); });
    Wait(2);
    return popup;
  }
  static std::size_t CountResultCards(const ChestUnboxingPopup& popup) {
    return AllActiveIn<ResultCard>(popup.Object()).size();
  }
  // Gives one character for each box in order, "o" if it is open. For example, "o--" means that
  // the first of three boxes is open.
  static std::string BoxStates(const ChestUnboxingPopup& popup) {
    std::string boxes;
    for (const auto* box : AllActiveIn<TempDirectionItem>(popup.Object())) boxes += box->IsOpen() ? 'o' : '-';
    return boxes;
  }
};

TEST_F(Chests, OpenBoxByBox) {
  using enum VizaType;
  // The first chest has three boxes, for the coins and two towers, and the second has one.
  auto& popup = Open({{.coin = 100, .chestId = "gold", .towers = {{SolarWind, 1}, {Fire, 5}}},
                      {.chestId = "gold", .towers = {{Fire, 5}}}});
  EXPECT_EQ(BoxStates(popup), "o--");
  popup.OnNextPressed();
  popup.OnNextPressed();  // too early: the second box hasn't opened yet
  Wait(1);
  EXPECT_EQ(BoxStates(popup), "oo-");
  popup.OnNextPressed();
  Wait(1);
  popup.OnNextPressed();  // too early: the player must see the legend first
  Wait(1);
  EXPECT_EQ(BoxStates(popup), "ooo");
  // The legend has been seen by now, so this tap counts and leads to the second chest.
  popup.OnNextPressed();
  Wait(2);
  EXPECT_EQ(BoxStates(popup), "o") << "the second chest should have opened";
  popup.OnNextPressed();
  Wait(1);
  // The result combines both chests: Fire comes from each of them but gets a single card.
  EXPECT_EQ(CountResultCards(popup), 3u) << "expected the coins and two kinds of towers";
  EXPECT_EQ(FrontPopupName(), "ChestUnboxingPopup");
  popup.OnNextPressed();
  Wait(2);
  EXPECT_EQ(FrontPopupName(), "");
}

TEST_F(Chests, ShowTheirConfiguredTitle) {
  Garage garage = TitleData::instance().garage();
  // Changes a copy of the garage. The copy has to be loaded before the popup opens and looks up
  // the title.
  std::ranges::find(garage.chestItems, "gold", &ChestItem::id)->titles = {{VimoLanguage::English, "Spring"}};
  TitleData::instance().Deserialize({{"garage", WriteJson(garage)}});
  const auto& popup = Open({{.coin = 1, .chestId = "gold"}});
  EXPECT_TRUE(std::ranges::any_of(AllActiveIn<Label>(popup.Object()), [](const Label* label) {
    return label->text.GetDisplayedText() == "Spring";
  }));
}

TEST_F(Chests, HighlightOneChestOfTheRow) {
  auto& popup = Open(std::vector(10, AddedResult{.coin = 1, .chestId = "gold"}));
  auto* row = popup.Object().GetHereOrBelow<ChestUnboxingProgress>();
  ASSERT_TRUE(row);
  for (std::size_t chest = 0; chest < 10; ++chest) {
    row->SetCurrentChest(chest);
    const auto icons = AllActiveIn<ChestUnboxingProgressChest>(row->Object());
    // The highlighted chest is the one in plain white. A count of exactly 1 also fails if the
    // previous chest stays highlighted.
    EXPECT_EQ(std::ranges::count_if(icons,
                                    [](const auto* icon) {
                                      return icon->Object().template GetHereOrBelow<Image>()->colour ==
                                             kWhite;
                                    }),
              1)
        << chest;
  }
}

TEST_F(Chests, ShowRewardsSortedOrInTheirOriginalOrder) {
  using enum VizaType;
  const auto pictures = [](const ChestUnboxingPopup& popup) {
    std::string names;
    // Keeps the pictures of towers and kings and leaves out the other images of a card. It takes
    // four letters after the slash, so "tower/sniper" would become "snip".
    for (const ResultCard* card : AllActiveIn<ResultCard>(popup.Object()))
      for (const Image* image : AllActiveIn<Image>(card->Object()))
        if (image->sprite.Name().starts_with("tower/") || image->sprite.Name().starts_with("king/"))
          names += image->sprite.Name().substr(image->sprite.Name().find('/') + 1, 4) + " ";
    return names;
  };
  const AddedResult added{.towers = {{SolarWind, 1}, {Sniper, 1}, {Fire, 5}},
                          .kingTowers = {{KingTowerType::Frozen, 1}}};
  // Sorted, the legend comes last, after the king tower. Unsorted, the towers keep the order in
  // which they were added and the king tower follows them.
  for (const auto& [sorting, order] :
       {std::pair{true, "fire snip froz sola "}, {false, "sola snip fire froz "}}) {
    auto& popup = Spotlight::sceneCommand()->OpenPopup<ChestUnboxingPopup>(
        [&](ChestUnboxingPopup& shown) { shown.SetContent(ChestType::Gold, added, sorting); });
    Wait(2);
    // Taps once a second until the result cards appear. The limit of 12 ends the loop if they
    // never do.
    for (int taps = 0; taps < 12 && CountResultCards(popup) == 0; ++taps, Wait(1)) popup.OnNextPressed();
    Wait(1);
    EXPECT_EQ(pictures(popup), order);
    popup.Close();
    Wait(0.5f);
  }
}

TEST_F(Chests, MarkATowerAsNewOnlyOnce) {
  const AddedTower card{VizaType::Laser, 1};
  ASSERT_FALSE(player.GetViza(card.towerType));
  // The player receives the content of all boxes before the popup opens.
  player.ApplyAddedResult({.towers = {card, card}});
  auto& popup = Open({{.chestId = "gold", .towers = {card, card}}});
  std::string boxesWithNewTower;
  // Reads the labels of one box, then opens the next one and waits for it before the following
  // round.
  for (std::size_t box = 0; box < 2; ++box, popup.OnNextPressed(), Wait(2))
    for (const Label* label :
         AllActiveIn<Label>(AllActiveIn<TempDirectionItem>(popup.Object()).at(box)->Object()))
      if (label->text.GetDisplayedText() == Texts::vizaNew()) boxesWithNewTower += std::to_string(box);
  // Both boxes contain the same tower, which the player already owns by now. The mark belongs to
  // box 0 alone.
  EXPECT_EQ(boxesWithNewTower, "0");
}

TEST_F(Chests, CloseThePopupWhenTheyAreEmpty) {
  Open({{.chestId = "gold"}});
  Wait(1);
  // Without contents there is no box to tap, so the popup has to close by itself.
  EXPECT_EQ(FrontPopupName(), "");
}

TEST_F(Chests, AreSkippedUpToTheNextLegend) {
  using enum VizaType;
  auto& popup = Open(
      {{.chestId = "gold", .towers = {{SolarWind, 1}, {Fire, 5}, {Wind, 5}, {Frozen, 5}, {Electric, 5}}}});
  popup.OnSkipPressed();
  Wait(1);
  // The legend is given first but lies in the last box. Skipping stops there with no result cards
  // yet, so the player can't miss it.
  EXPECT_TRUE(BoxStates(popup).ends_with("o"));
  EXPECT_EQ(CountResultCards(popup), 0u);
  popup.OnSkipPressed();
  Wait(1);
  EXPECT_EQ(CountResultCards(popup), 5u);
}

TEST_F(Chests, HideTheCounterAfterSkipping) {
  using enum VizaType;
  auto& popup = Open({{.chestId = "gold", .towers = {{Fire, 5}, {Wind, 5}, {Frozen, 5}, {Electric, 5}}}});
  const auto isCounterShown = [&] {
    // Four boxes with one open leave three, so the counter shows "3". The towers come in fives, so
    // no amount can be mistaken for it.
    return std::ranges::any_of(AllActiveIn<Label>(popup.Object()),
                               [](const Label* label) { return label->text.GetDisplayedText() == "3"; });
  };
  EXPECT_TRUE(isCounterShown());
  popup.OnSkipPressed();
  Wait(1);
  EXPECT_EQ(CountResultCards(popup), 4u);
  EXPECT_FALSE(isCounterShown());
}

TEST_F(Chests, ShowAllTheirContents) {
  AddedResult added{.coin = 100, .chestId = "gold"};
  for (const VizaType type : VizaPool::GetCollectibleTypes()) added.towers.push_back({type, 2});
  auto& popup = Open({added});
  popup.OnSkipPressed();
  Wait(1);
  popup.OnSkipPressed();
  // Skipping stops at each legend, so it is repeated once a second until the result cards appear,
  // at most 30 times.
  for (int legends = 0; legends < 30 && CountResultCards(popup) == 0; ++legends, Wait(1))
    popup.OnSkipPressed();
  Wait(8);
  // One card for each type of tower and one for the coins. The wait before gives the long row of
  // cards time to appear.
  EXPECT_EQ(CountResultCards(popup), added.towers.size() + 1);
}

}  // namespace
}  // namespace Viza
