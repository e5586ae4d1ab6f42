/*
 * Drives the lobby's popups for raising towers and the king, then checks levels, coins and which
 * popup is in front. The fixture hands out the cards, a test opens a popup through the deck panel
 * or as a suggestion, and the popup's handlers are called directly or through `Press`. Player data
 * exists twice, in the game and on the server: `ChangeRecordOnServer` leaves the game with its old
 * values until it reads the account again, which the tests about other devices and failed upgrades
 * build on. The waits are part of each scenario, because replies and animations need game time to
 * arrive or finish.
 */
#include <gtest/gtest.h>

#include "core/popups/alert_popup.h"
#include "engine/draw/label.h"
#include "engine/format.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/deck/deck_panel.h"
#include "lobby/scene/main_scene.h"
#include "online/accounts/account_client.h"
#include "player/changes/player_data_manager.h"
#include "player/player_progress.h"
#include "popups/progression/growth_popup.h"
#include "popups/progression/king_tower_info_popup.h"
#include "popups/progression/king_tower_upgrade_popup.h"
#include "popups/progression/upgrade_popup.h"
#include "popups/progression/viza_info_popup.h"
#include "records/player_history.h"
#include "records/player_keys.h"
#include "records/progress.h"
#include "rules/quests/quest_bundle.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/tower_records.h"
#include "rules/towers/viza_type.h"
#include "texts/failures.h"
#include "texts/towers.h"

namespace Viza {
namespace {

using enum VizaType;

/// A player with enough cards to upgrade their king, and to upgrade the first tower of their deck twice.
class TowerGrowth : public InTheLobby {
 protected:
  // `tower`, `king` and `deckPanel` are initialised before this body runs, although they are
  // declared at the end of the class, so the loop can already compare with `tower`.
  TowerGrowth() {
    std::vector<InventoryViza> towers = player.NormalTowers();
    for (InventoryViza& each : towers)
      if (each.VizaType == tower) each.Count = 7;
    // Seven cards pay for the steps from level 1 to 2 and from 2 to 3, and leave too few for a
    // further level. Tests that need more upgrades replace this record with a larger count.
    ChangeRecord(PlayerDataKey::dices, towers);
    ChangeRecord(PlayerDataKey::kingTowers, std::vector<InventoryKingTower>{{{king, 1}, 100}});
  }
  template <class T>
  T& FrontPopup() {
    // A wrong name only records a failure. If the popup has another type, the reference cast below
    // throws `std::bad_cast`, which ends the test instead of letting it work on the wrong popup.
    EXPECT_EQ(FrontPopupName(), ClassName<T>());
    return dynamic_cast<T&>(*Spotlight::sceneCommand()->GetCurrentPopup());
  }
  /// Expects the price to be subtracted from the player's coins, both in the game and on the server.
  void ExpectPaid(int coinsBefore, int price) {
    // The first pass checks the amount that the game holds right after the purchase. The refresh
    // at its end replaces this amount with the server's, so a price that only the game has
    // subtracted fails in the second pass.
    for (const char* when : {"at once", "after reading the account"}) {
      EXPECT_EQ(player.Coins(), coinsBefore - price) << when;
      AuthManager::instance().RefreshPlayerData();
      Wait(0.3f);
    }
  }
  // Reads the game's copy, so a level raised only on the server does not appear here until the
  // account has been read again.
  int Level() const { return player.GetTower(tower).ClassLevel; }
  void Touch() {
    Tap(ScreenSize() * 0.5f);
    Wait(0.1f);
  }
  /// Presses the button of the front popup that calls `operation`, and expects it to cost the price that it
  /// shows. Waits for the end of the animation.
  void Press(std::string_view popup, std::string_view operation) {
    SCOPED_TRACE(operation);
    ASSERT_EQ(FrontPopupName(), popup);
    // Only active buttons are searched, so an upgrade button that the popup hides makes the
    // `ASSERT_NE` below fail. A failed assertion leaves `Press` but not the test that called it.
    const auto buttons = AllActiveIn<Button>(Spotlight::sceneCommand()->GetCurrentPopup()->Object());
    const auto button = std::ranges::find_if(buttons, [&](const Button* each) {
      return !each->onClick.templateHandlers.empty() &&
             each->onClick.templateHandlers[0].operation->name == operation;
    });
    ASSERT_NE(button, buttons.end());
    // The last active label in the button is taken as its price. It is copied before the click,
    // because the popup may show the price of the next level afterwards.
    const std::string price(AllActiveIn<Label>((*button)->Object()).back()->text.GetDisplayedText());
    const int coins = player.Coins();
    (*button)->Click();
    Wait(6);
    // Without this check, a refused upgrade would pass if the button showed a price of 0, since
    // the coins would have fallen by exactly 0.
    EXPECT_LT(player.Coins(), coins);
    EXPECT_EQ(price, ToText(coins - player.Coins(), "N0"));
  }
  const VizaType tower = player.CurrentDeck()->Dices[0];
  const KingTowerType king = player.CurrentDeck()->KingTower;
  // Bound once, to the panel of the scene that is loaded when the fixture is built. Tests that
  // load the scene again do not use it afterwards.
  DeckPanel& deckPanel = *MainScene::Instance()->GetPanel<DeckPanel>();
};

TEST_F(TowerGrowth, OnlyTowersOutsideTheDeckCanBeUsed) {
  std::vector<InventoryViza> towers = player.NormalTowers();
  // The deck stays as it is, so this tower is owned but not in use, while `tower` is in the deck's
  // first place.
  towers.push_back({{Circuit, 1}, 1});
  ChangeRecord(PlayerDataKey::dices, towers);
  for (const VizaType shown : {tower, Circuit}) {
    deckPanel.OnClickInfoViza(shown);
    Wait(0.3f);
    const auto labels = AllActiveIn<Label>(FrontPopup<VizaInfoPopup>().Object());
    // The number of labels with this text is compared with a bool: exactly 1 is expected for
    // `Circuit` and 0 for the tower that is already in the deck.
    EXPECT_EQ(std::ranges::count(labels, Texts::useText(),
                                 [](const Label* label) { return label->text.GetDisplayedText(); }),
              shown == Circuit);
    FrontPopup<VizaInfoPopup>().Close();
    Wait(0.3f);
  }
}

TEST_F(TowerGrowth, CanContinueFromTheUpgradePopup) {
  deckPanel.OnClickInfoViza(tower);
  Wait(0.3f);
  // The info popup stays open below the UpgradePopup, which is why it is in front again at the end
  // of the test.
  FrontPopup<VizaInfoPopup>().UpgradeTower();
  Wait(0.4f);
  // The new level counts as soon as the upgrade has gone through, while its animation is still
  // playing.
  EXPECT_EQ(Level(), 2);
  Touch();  // speeds up the animation
  Wait(1.2f);
  FrontPopup<UpgradePopup>().OnUpgradePressed();
  Wait(0.2f);
  EXPECT_EQ(Level(), 3);
  Wait(4);
  EXPECT_EQ(FrontPopupName(), "UpgradePopup") << "the popup should wait for the player";
  Touch();
  Wait(0.3f);
  EXPECT_EQ(FrontPopupName(), "VizaInfoPopup") << "no card is left, so any touch should close the popup";
}

TEST_F(TowerGrowth, ClosesTheTowerPopupAfterAQuickUpgrade) {
  const int coins = player.Coins();
  // The tower starts at level 1 and the quick upgrade raises it by two levels at once, hence the
  // arguments 1 and 2 here and level 3 below.
  const int price = RarityRule::GetQuickCostCoin(RarityRule::GetRarity(tower), 1, 2);
  deckPanel.OnClickInfoViza(tower);
  Wait(0.3f);
  FrontPopup<VizaInfoPopup>().UpgradeQuickTower();
  Wait(0.4f);
  EXPECT_EQ(Level(), 3);
  ExpectPaid(coins, price);
  FrontPopup<UpgradePopup>().Close();
  Wait(0.3f);
  // After a single upgrade the info popup would be in front again. The quick upgrade must close it
  // too, so no popup is left.
  EXPECT_EQ(FrontPopupName(), "");
}

/// The server has already upgraded the tower, but the game doesn't know it. The player's next upgrade must
/// fail without costing coins, and the game must then show the tower's real level.
TEST_F(TowerGrowth, ReloadsTheTowerAfterAFailedUpgrade) {
  std::vector<InventoryViza> towers = player.NormalTowers();
  // Changes only the local copy of the list. The popup below is opened first, so that it offers
  // the upgrade from level 1, and the server gets level 3 afterwards.
  std::ranges::find(towers, tower, &InventoryViza::VizaType)->ClassLevel = 3;
  deckPanel.OnClickInfoViza(tower);
  Wait(0.3f);
  ChangeRecordOnServer(PlayerDataKey::dices, towers);
  const int coins = player.Coins();
  // The info popup stays open below the alert, so this reference can be used again once the alert
  // has been closed.
  VizaInfoPopup& info = FrontPopup<VizaInfoPopup>();
  info.UpgradeTower();
  Wait(0.5f);
  const auto labels = AllActiveIn<Label>(FrontPopup<AlertPopup>().Object());
  EXPECT_EQ(std::ranges::count(labels, Texts::hasChangedText(),
                               [](const Label* label) { return label->text.GetDisplayedText(); }),
            1);
  Spotlight::sceneCommand()->CloseCurrentPopup();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "VizaInfoPopup");
  EXPECT_EQ(Level(), 3);
  EXPECT_EQ(player.Coins(), coins);
  info.UpgradeTower();  // refused, because the player has too few cards for another level
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "VizaInfoPopup");
}

/// The player upgrades a tower and the king on another device. The popups that are open in this game must
/// then offer the next level at its price. This must also work if the game notices the change only after a
/// lost connection, when it reads the account again.
TEST_F(TowerGrowth, ShowsUpgradesFromAnotherDevice) {
  std::vector<InventoryViza> towers = player.NormalTowers();
  // Points into `towers`, which never changes its size here, so later edits through `raised` are
  // part of the next record that is sent.
  const auto raised = std::ranges::find(towers, tower, &InventoryViza::VizaType);
  raised->ClassLevel = 2;
  raised->Count = 300;
  deckPanel.OnClickInfoViza(tower);
  ChangeRecordOnServer(PlayerDataKey::dices, towers);
  // The loop covers connection numbers 0 to 9, so the test needn't know which of them the game
  // uses. The lost connection makes the game read the account, where it finds level 2.
  for (int connection = 0; connection < 10; ++connection) services.GetRooms().Disconnect(connection);
  Wait(1);
  Press("VizaInfoPopup", "UpgradeTower");
  EXPECT_EQ(Level(), 3);
  // The UpgradePopup is still open from the step to level 3. After this change it must offer the
  // step from 4 to 5 instead of the one from 3 to 4.
  raised->ClassLevel = 4;
  ChangeRecord(PlayerDataKey::dices, towers);
  Press("UpgradePopup", "OnUpgradePressed");
  EXPECT_EQ(Level(), 5);
  FrontPopup<UpgradePopup>().Close();
  Wait(0.3f);

  deckPanel.OnClickKingTower(king);
  // The popup was opened for a king of level 1. `Press` compares the displayed price with the
  // coins spent, so a price left over from level 1 would fail.
  ChangeRecord(PlayerDataKey::kingTowers, std::vector<InventoryKingTower>{{{king, 2}, 100}});
  Press("KingTowerInfoPopup", "Upgrade");
}

TEST_F(TowerGrowth, CostsTheDisplayedPrice) {
  std::vector<InventoryViza> towers = player.NormalTowers();
  std::ranges::find(towers, tower, &InventoryViza::VizaType)->Count = 300;
  ChangeRecord(PlayerDataKey::dices, towers);
  // Pays for the three single upgrades, the quick upgrade and the king's upgrade in a row. `Press`
  // would fail at the first one that the player couldn't afford.
  Grant(RewardType::Coin, 20'000);
  deckPanel.OnClickInfoViza(tower);
  Press("VizaInfoPopup", "UpgradeTower");
  Press("UpgradePopup", "OnUpgradePressed");
  Press("UpgradePopup", "OnUpgradePressed");
  FrontPopup<UpgradePopup>().Close();
  Wait(0.3f);
  Press("VizaInfoPopup", "UpgradeQuickTower");
  FrontPopup<UpgradePopup>().Close();
  Wait(0.3f);
  deckPanel.OnClickKingTower(king);
  Press("KingTowerInfoPopup", "Upgrade");
}

TEST_F(TowerGrowth, ShowsTheKingsUpgradeUntilATouch) {
  const int coins = player.Coins();
  deckPanel.OnClickKingTower(king);
  Wait(0.3f);
  KingTowerInfoPopup& info = FrontPopup<KingTowerInfoPopup>();
  info.Upgrade();
  Wait(0.3f);
  EXPECT_EQ(player.GetKing(king)->ClassLevel, 2);
  // The step from level 1 to 2 costs the king 10 coins.
  EXPECT_EQ(player.Coins(), coins - 10);
  // This touch comes too early and must be ignored. The next one, 2.5 seconds later, closes the
  // popup.
  Touch();
  EXPECT_EQ(FrontPopupName(), "KingTowerUpgradePopup")
      << "the popup must not close before it has shown the king's level";
  Wait(2.5f);
  Touch();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "KingTowerInfoPopup");
  info.Close();
  EXPECT_TRUE(info.IsOpen()) << "the king is still falling into place";
  Wait(0.5f);
  info.Close();
  EXPECT_FALSE(info.IsOpen());
}

TEST_F(TowerGrowth, IsSuggestedAfterALostBattle) {
  PlayerDataManager& manager = PlayerDataManager::instance();
  manager.StartGame(GameMode::Battle);
  // The suggestion depends on the defeat, and it appears only when the lobby is loaded after the
  // battle.
  manager.EndGame({.gameMode = GameMode::Battle, .isWin = false});
  world.GetStage().LoadScene("MainScene");
  Wait(6);
  Press("GrowthPopup", "OnUpgradePressed");
  // One press takes the tower from level 1 to 3, as far as its seven cards reach.
  EXPECT_EQ(Level(), 3);
  EXPECT_EQ(FrontPopupName(), "UpgradePopup");
}

/// GrowthPopup suggests an upgrade or a new tower for the deck. If the player follows the suggestion on
/// another device, the open popup must close.
TEST_F(TowerGrowth, ASuggestionClosesOnceItHasBeenFollowed) {
  std::vector<InventoryViza> towers = player.NormalTowers();
  const auto raised = std::ranges::find(towers, tower, &InventoryViza::VizaType);
  std::vector<Deck> decks = player.decks;
  const struct {
    GrowthSuggestion suggestion;
    std::function<void()> follow;
  } cases[] = {
      {{GrowthPopupType::Upgrade, 0, 2, tower},
       [&] {
         // The suggestion names 2 levels for a tower of level 1, so it counts as followed at level
         // 3.
         raised->ClassLevel = 3;
         ChangeRecord(PlayerDataKey::dices, towers);
       }},
      {{GrowthPopupType::Replace, 0, 1, Circuit},
       [&] {
         // Puts the suggested tower in place 0, which is the place that the suggestion names.
         decks.at(static_cast<std::size_t>(player.SelectedDeck())).Dices[0] = Circuit;
         ChangeRecord(PlayerDataKey::decks, decks);
       }},
  };
  for (const auto& [suggestion, follow] : cases) {
    Spotlight::sceneCommand()->OpenPopup<GrowthPopup>(
        [&](GrowthPopup& popup) { popup.SetPopup(suggestion); });
    Wait(0.3f);
    EXPECT_EQ(FrontPopupName(), "GrowthPopup");
    follow();
    Wait(0.3f);
    EXPECT_EQ(FrontPopupName(), "");
  }
}

/// After the order of the deck has changed, an open GrowthPopup must show the same texts as a newly opened
/// one.
TEST_F(TowerGrowth, ASuggestionFindsItsTowerInAReorderedDeck) {
  std::vector<Deck> decks = player.decks;
  const auto open = [this] {
    Spotlight::sceneCommand()->OpenPopup<GrowthPopup>([this](GrowthPopup& popup) {
      // The index is looked up at each call, so the second popup gets the tower's new place, while
      // the first one was opened with the old one.
      popup.SetPopup({GrowthPopupType::Upgrade, player.GetVizaIndexFromVizaType(tower), 2, tower});
    });
    Wait(0.3f);
  };
  const auto read = [this] {
    std::string words;
    for (const Label* label : AllActiveIn<Label>(FrontPopup<GrowthPopup>().Object()))
      words += label->text.GetDisplayedText();
    return words;
  };
  open();
  // `tower` is first in the current deck and moves to its end. A popup that kept using the old
  // index would now describe another tower.
  for (Deck& deck : decks) std::ranges::reverse(deck.Dices);
  ChangeRecord(PlayerDataKey::decks, decks);
  const std::string followed = read();
  FrontPopup<GrowthPopup>().Close();
  Wait(0.3f);
  open();
  EXPECT_EQ(followed, read());
}

TEST_F(TowerGrowth, ANewTowerIsSuggestedForTheDeck) {
  std::vector<InventoryViza> towers = player.NormalTowers();
  towers.push_back({{Circuit, 1}, 1});
  ChangeRecord(PlayerDataKey::dices, towers);
  PlayerQuestSaga saga;
  // Completes main quests one by one until the current one asks the player to equip a tower.
  while (QuestHelper::GetCurrentMainQuest()->type != QuestType::EquipNormalTower) {
    saga.CompleteMainQuest(QuestHelper::GetCurrentMainQuest()->id);
    // The next quest becomes current only through the changed record. Without this line the loop
    // would not end.
    ChangeRecord(PlayerDataKey::questSaga, saga);
  }
  PlayerDataManager::instance().InvokeTowersAcquired({Circuit});
  world.GetStage().LoadScene("MainScene");
  Wait(6);
  FrontPopup<GrowthPopup>().OnUsePressed();
  Wait(0.5f);
  EXPECT_TRUE(player.IsOnCurrentDeck(Circuit));
  EXPECT_TRUE(QuestHelper::IsMainQuestGoalSatisfied(*QuestHelper::GetCurrentMainQuest()))
      << "the quest should count the new tower";
  EXPECT_EQ(FrontPopupName(), "");
}

TEST_F(TowerGrowth, ThePlayersLevelUpWaitsForOtherPopups) {
  deckPanel.OnClickInfoViza(tower);
  // Raised while the info popup is open. The LevelUpPopup must wait until that popup has closed,
  // and must not get lost.
  PlayerDataManager::instance().OnLevelChanged.Raise(1, 2);
  Wait(0.5f);
  FrontPopup<VizaInfoPopup>().Close();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "LevelUpPopup");
  Touch();
  Wait(0.3f);
  EXPECT_EQ(FrontPopupName(), "");
}

}  // namespace
}  // namespace Viza
