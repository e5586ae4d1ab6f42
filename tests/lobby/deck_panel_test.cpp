#include "lobby/deck/deck_panel.h"

#include <gtest/gtest.h>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/components/disable_button.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/battle/battle_panel.h"
#include "lobby/deck/draggable_viza.h"
#include "lobby/deck/emoticon_tab.h"
#include "lobby/deck/lobby_deck.h"
#include "lobby/deck/tower_collection.h"
#include "lobby/deck/tower_order.h"
#include "lobby/deck/ui_deck_menu_button.h"
#include "lobby/quests/quest_type_extension.h"
#include "lobby/scene/main_scene.h"
#include "lobby/scene/scroll_target_content.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "rules/clipboard.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/towers/viza_type.h"
#include "widgets/cards/collection_viza.h"
#include "widgets/decks/main_page_deck.h"
#include "widgets/emoticons/ui_emoticon.h"
#include "widgets/emoticons/ui_equipped_emoticon_bundle.h"
#include "widgets/pictures/viza_pool.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {
namespace {

using enum VizaType;

/// A new player on the deck page. They own the towers of their deck, and Infect.
class DeckPage : public InTheLobby {
 protected:
  DeckPage() {
    MainScene::Instance()->GoToInventory();
    PlayerCache::instance().UpdateSingleViza(Infect, 3, 0);
    Wait(0.5f);
  }
  std::vector<VizaType> DeckTowers() const { return player.CurrentDeck()->Dices; }
  static int BadgeCount(VizaType type) {
    return AppService::UINotification().RequestCacheEach(NotificationType::TowerUpgradeable,
                                                         static_cast<int>(type));
  }
  DeckPanel& page = *MainScene::Instance()->GetPanel<DeckPanel>();
};

TEST_F(DeckPage, PutsATowerIntoTheSlotThatIsTapped) {
  const std::vector<VizaType> before = DeckTowers();
  page.OnClickReplaceViza(1);
  EXPECT_EQ(DeckTowers(), before) << "no tower has been chosen yet";

  page.OnClickUseViza(Infect);
  EXPECT_TRUE(page.IsUseViza());
  page.OnClickReplaceViza(1);
  EXPECT_EQ(DeckTowers()[1], Infect);
  EXPECT_FALSE(page.IsUseViza());
  const auto& battlePage = MainScene::Instance()->GetPanel<BattlePanel>()->Object();
  for (const SceneObject* strip : {&page.Object().GetHereOrBelow<LobbyDeck>()->Object(),
                                   &battlePage.GetHereOrBelow<MainPageDeck>()->Object()}) {
    std::vector<VizaType> shown;
    for (const SimpleViza* card : AllActiveIn<SimpleViza>(*strip)) shown.push_back(card->Type());
    EXPECT_EQ(shown, DeckTowers());
  }

  page.OnClickUseViza(before[0]);
  page.OnClickReplaceViza(3);
  EXPECT_EQ(DeckTowers()[3], before[3]) << "a deck must not contain a tower twice";
  EXPECT_TRUE(page.IsUseViza());
  page.OnClickCancelUse();
  EXPECT_FALSE(page.IsUseViza());

  page.OnClickUseViza(Sniper);
  EXPECT_FALSE(page.IsUseViza()) << "the player doesn't own this tower";
}

TEST_F(DeckPage, RestoresTheScrollPositionAfterCancelling) {
  auto& scroll = *page.Object().GetHereOrBelow<ScrollView>();
  for (const float position : {0.0f, 300.0f}) {
    scroll.SetPosition(position);
    page.OnClickUseViza(Infect);
    EXPECT_EQ(scroll.Position(), 0) << "the page should scroll to the deck";
    Wait(0.5f);
    page.OnClickCancelUse();
    Wait(1);
    EXPECT_NEAR(scroll.Position(), position, 1);
  }
}

TEST_F(DeckPage, PutsATowerIntoTheSlotWhereItIsDropped) {
  page.OnClickUseViza(Infect);
  Wait(0.2f);
  const auto slots = AllActiveIn<CollectionViza>(page.Object().GetHereOrBelow<LobbyDeck>()->Object());
  const auto at = [](const SceneObject& object) {
    return Camera::Main().WorldToScreen(object.WorldPosition());
  };
  const Vec2 from = at(page.Object().GetHereOrBelow<DraggableViza>()->Object());
  const Vec2 nearThirdSlot = at(slots[2]->Object()) * 0.7f + at(slots[3]->Object()) * 0.3f;
  NextInput().MouseDown(from);
  RunFrames(2);
  NextInput().MouseMove(nearThirdSlot);
  RunFrames(2);
  NextInput().MouseUp(nearThirdSlot);
  RunFrames(2);
  EXPECT_EQ(DeckTowers()[2], Infect);
  EXPECT_FALSE(page.IsUseViza());
}

/// A touch on the tower doesn't cancel its placement, but a tap next to it does.
TEST_F(DeckPage, KeepsThePlacementWhenTheTowerIsTouched) {
  page.OnClickUseViza(Infect);
  Wait(0.2f);
  const SceneObject& tower = page.Object().GetHereOrBelow<DraggableViza>()->Object();
  const auto at = [&](Vec2 place) { return Camera::Main().WorldToScreen(tower.ToWorld() * place); };
  const Vec2 restPosition = at({}), beside = at({1.3f * tower.Size().x, 0});
  const auto touch = [&](std::initializer_list<Vec2> path, float seconds) {
    NextInput().FingerDown(1, *path.begin());
    for (const Vec2 place : path) {
      NextInput().FingerMove(1, place);
      Wait(seconds);
    }
    NextInput().FingerUp(1);
    RunFrames(2);
  };
  touch({restPosition}, 0.05f);
  EXPECT_TRUE(page.IsUseViza()) << "a tap on the tower must not cancel its placement";
  touch({restPosition}, 2);
  EXPECT_TRUE(page.IsUseViza()) << "a long touch on the tower must not cancel its placement";
  touch({restPosition, beside, restPosition}, 0.1f);
  EXPECT_TRUE(page.IsUseViza()) << "dragging the tower back must not cancel its placement";
  touch({beside}, 0.05f);
  EXPECT_FALSE(page.IsUseViza());
}

TEST_F(DeckPage, ResetsTheDraggedTowerAfterEscape) {
  const auto at = [](const SceneObject& object) {
    return Camera::Main().WorldToScreen(object.WorldPosition());
  };
  const auto drag = [&](Vec2 from, Vec2 to) {
    NextInput().MouseDown(from);
    RunFrames(2);
    NextInput().MouseMove(to);
    RunFrames(2);
  };
  page.OnClickUseViza(Infect);
  Wait(0.2f);
  const Vec2 restPosition = at(page.Object().GetHereOrBelow<DraggableViza>()->Object());
  const Vec2 slot =
      at(AllActiveIn<CollectionViza>(page.Object().GetHereOrBelow<LobbyDeck>()->Object())[2]->Object());
  drag(restPosition, restPosition + (restPosition - slot) * 0.5f);
  NextInput().escapeReleased = true;
  RunFrames(2);
  NextInput().MouseUp(restPosition);
  RunFrames(2);
  ASSERT_FALSE(page.IsUseViza());

  page.OnClickUseViza(Infect);
  Wait(0.2f);
  drag(restPosition, slot);
  NextInput().MouseUp(slot);
  RunFrames(2);
  EXPECT_EQ(DeckTowers()[2], Infect)
      << "the tower should be back at its place, where it can be dragged again";
}

TEST_F(DeckPage, ReplacesAnEquippedEmoticon) {
  using enum Emoticon::Types;
  const std::vector<Emoticon::Types> before = player.EmoticonDeck();
  EmoticonTab& tab = *page.Object().GetHereOrBelow<EmoticonTab>(true);
  player.AddEmoticon(girl_3);
  tab.Refresh();
  std::vector<UIEmoticon*> cells;
  tab.Object().CollectHereAndBelow(cells, true);
  const auto tap = [&](Emoticon::Types type) {
    const auto cell = std::ranges::find_if(
        cells, [=](const UIEmoticon* each) { return each->Type() == type && each->Clicked; });
    ASSERT_NE(cell, cells.end());
    (*cell)->OnTapped();
  };
  tap(girl_3);
  tap(before[2]);
  EXPECT_EQ(player.EmoticonDeck(), before) << "the player hasn't pressed the button to use it yet";
  tab.OnUsePressed();
  tap(before[2]);
  std::vector<Emoticon::Types> expected = before;
  expected[2] = girl_3;
  EXPECT_EQ(player.EmoticonDeck(), expected);
  std::vector<UIEmoticon*> equipped;
  tab.Object().GetHereOrBelow<UIEquippedEmoticonBundle>(true)->Object().CollectHereAndBelow(equipped, true);
  EXPECT_EQ(equipped.at(2)->Type(), girl_3);
}

TEST_F(DeckPage, ClearsTheSelectionWhenTheTabOrPageChanges) {
  EmoticonTab& emoticons = *page.Object().GetHereOrBelow<EmoticonTab>(true);
  TabGroup& tabs = *AllActiveIn<TabGroup>(page.Object()).back();
  player.AddEmoticon(Emoticon::Types::girl_3);
  emoticons.Refresh();
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"to the kings", [&] { tabs.SetTabs(1); }},
      {"to the shop", [] { MainScene::Instance()->FocusPanelItem(PanelContentType::ShopCoin); }},
  };
  for (const auto& [where, go] : cases) {
    MainScene::Instance()->GoToInventory();
    page.OnClickUseViza(Infect);
    go();
    EXPECT_FALSE(page.IsUseViza()) << where;
    MainScene::Instance()->GoToInventory();
    tabs.SetTabs(2);
    AllActiveIn<UIEmoticon>(*emoticons.Object().GetHereOrBelow<ScrollView>()->content).at(0)->OnTapped();
    emoticons.OnUsePressed();
    go();
    EXPECT_FALSE(emoticons.HasSelection()) << where;
  }
}

TEST_F(DeckPage, PlacesATowerOnlyInDecksWithoutIt) {
  player.decks[1] = *player.CurrentDeck();
  player.decks[2] = *player.CurrentDeck();
  player.decks[2].Dices[0] = Infect;
  page.OnClickUseViza(Infect);
  player.SelectAndSaveDeck(1);
  EXPECT_TRUE(page.IsUseViza());
  player.SelectAndSaveDeck(2);
  EXPECT_FALSE(page.IsUseViza());

  player.SelectAndSaveDeck(1);
  page.OnClickUseViza(Infect);
  std::vector<Deck> decks = player.decks;
  decks[1].Dices[0] = Infect;
  ChangeRecord(PlayerDataKey::decks, decks);
  EXPECT_FALSE(page.IsUseViza()) << "the tower was added to this deck in another window";
}

TEST_F(DeckPage, ListsEachCollectibleTowerOnce) {
  AuthManager::instance().InvokePlayerDataChanged();
  std::vector<VizaType> shown;
  for (const SimpleViza* card :
       AllActiveIn<SimpleViza>(page.Object().GetHereOrBelow<TowerCollection>()->Object()))
    shown.push_back(card->Type());
  std::ranges::sort(shown);
  EXPECT_EQ(shown, VizaPool::GetCollectibleTypes());
}

TEST_F(DeckPage, ShowsATowerAsSoonAsItIsWon) {
  const auto isTowerShown = [&] {
    return std::ranges::any_of(AllActiveIn<CollectionViza>(page.Object()),
                               [](const CollectionViza* card) { return card->Type() == Sniper; });
  };
  ASSERT_FALSE(isTowerShown());
  player.ApplyAddedResult({.towers = {{Sniper, 3, 0}}});
  player.InvokePlayerDataChanged();
  EXPECT_TRUE(isTowerShown());
}

/// The player has scrolled down. The list must scroll back to a target that it contains.
TEST_F(DeckPage, ScrollsToTheTargetOfAQuest) {
  auto& list = *page.Object().GetHereOrBelow<ScrollView>();
  list.SetPosition(list.MaxPosition());
  const ScrollTargetContent* deck =
      MainScene::Instance()->FocusPanelItem(GetTypeString(QuestType::EquipNormalTower));
  Wait(1);
  ASSERT_TRUE(deck);
  EXPECT_TRUE(
      list.Object().LocalBox().Contains(list.Object().ToWorld().Inverse() * deck->Object().WorldPosition()));
  list.SetPosition(list.MaxPosition());
  MainScene::Instance()->FocusPanelItem(GetTypeString(QuestType::UpgradeAnyKingTower));
  Wait(1);
  EXPECT_EQ(list.Position(), list.MaxPosition()) << "the king is above the list, so the list must not scroll";
}

TEST_F(DeckPage, DeselectsAnEmoticonThatIsScrolledOutOfView) {
  EmoticonTab& tab = *page.Object().GetHereOrBelow<EmoticonTab>(true);
  AllActiveIn<TabGroup>(page.Object()).back()->SetTabs(2);  // the page's own tabs, not those of its decks
  player.AddEmoticon(Emoticon::Types::girl_3);
  tab.Refresh();
  RunFrames(2);
  UIEmoticon* cell = AllActiveIn<UIEmoticon>(*tab.Object().GetHereOrBelow<ScrollView>()->content).at(0);
  cell->OnTapped();
  RunFrames();
  EXPECT_TRUE(tab.HasSelection());
  auto& list = *tab.Object().GetHereOrBelow<ScrollView>();
  list.content->SetLocalPosition(list.content->LocalPosition() + Vec2{0, 2'000});
  tab.OnLateFrame();
  EXPECT_FALSE(tab.HasSelection());
}

TEST_F(DeckPage, ShowsTheWholeUseButtonOfTheLastEmoticon) {
  EmoticonTab& tab = *page.Object().GetHereOrBelow<EmoticonTab>(true);
  AllActiveIn<TabGroup>(page.Object()).back()->SetTabs(2);
  for (const auto& [type, _] : kValues<Emoticon::Types>) player.AddEmoticon(type);
  tab.Refresh();
  RunFrames(2);
  auto& list = *tab.Object().GetHereOrBelow<ScrollView>();
  list.SetPosition(list.MaxPosition());
  AllActiveIn<UIEmoticon>(*list.content).back()->OnTapped();
  RunFrames(2);
  const SceneObject& useButton = AllActiveIn<Button>(tab.Object()).back()->Object();
  const Vec2 lowerEdge = useButton.ToWorld() * Vec2{0, useButton.LocalBox().y};
  EXPECT_TRUE(list.Object().LocalBox().Contains(list.Object().ToWorld().Inverse() * lowerEdge));
}

TEST_F(DeckPage, MarksTheUpgradeableTowersOfTheDeck) {
  EXPECT_EQ(BadgeCount(Infect), 0)
      << "there are enough cards for an upgrade, but the tower isn't in the deck";
  page.OnClickUseViza(Infect);
  page.OnClickReplaceViza(0);
  EXPECT_EQ(BadgeCount(Infect), 1);
  player.SelectAndSaveDeck(1);
  EXPECT_EQ(BadgeCount(Infect), 0);
  player.SelectAndSaveDeck(0);
  PlayerCache::instance().UpdateCoinsWithoutFx(-player.Coins());
  AuthManager::instance().InvokePlayerDataChanged();
  EXPECT_EQ(BadgeCount(Infect), 0) << "the player can't pay for the upgrade";
}

TEST_F(DeckPage, OffersACopiedDeckOnBothTabs) {
  std::vector<UIDeckMenuButton*> menus;
  page.Object().CollectHereAndBelow(menus, true);
  menus.at(0)->Copy();
  std::vector<DisableButton*> buttons;
  page.Object().CollectHereAndBelow(buttons, true);
  EXPECT_EQ(buttons.size(), 2U);
  for (const DisableButton* paste : buttons) EXPECT_EQ(paste->sprite.Name(), paste->enabledSprite.Name());
}

TEST_F(DeckPage, PastesOnlyOwnedTowersAndKings) {
  const Deck before = *player.CurrentDeck();
  Clipboard::Instance().SetData(Deck{KingTowerType::Soul, {Infect, Sniper, before.Dices[0], Boxer, Tesla}});
  std::vector<UIDeckMenuButton*> menus;
  page.Object().CollectHereAndBelow(menus);
  menus.at(0)->Paste();
  EXPECT_EQ(player.CurrentDeck()->KingTower, before.KingTower);
  std::vector<VizaType> expected = before.Dices;
  expected[0] = Infect;
  expected[2] = before.Dices[0];  // the copied deck has this tower in slot 2
  EXPECT_EQ(DeckTowers(), expected);
}

/// The copied deck contains a tower of the current deck, but in another slot. Pasting must move it there.
TEST_F(DeckPage, PastesADeckWithTheSameTowersInOtherSlots) {
  Deck copied = *player.CurrentDeck();
  copied.Dices[0] = copied.Dices[1];
  copied.Dices[1] = Infect;
  Clipboard::Instance().SetData(copied);
  page.Object().GetHereOrBelow<UIDeckMenuButton>()->Paste();
  EXPECT_EQ(DeckTowers(), copied.Dices);
}

TEST(TowerOrder, SortsByGradeOrDisplayedLevel) {
  std::vector<InventoryViza> towers;
  for (const auto& [type, level] : {std::pair{Fire, 6}, {Electric, 2}, {SolarWind, 1}, {Soul, 3}})
    towers.push_back({{type, level, 0}, 1});
  const auto order = [&](TowerOrder by) {
    std::vector<InventoryViza> sorted = towers;
    Sort(sorted, by);
    std::vector<VizaType> types;
    for (const InventoryViza& tower : sorted) types.push_back(tower.VizaType);
    return types;
  };
  EXPECT_EQ(order(TowerOrder::HighestGrade), (std::vector{SolarWind, Soul, Fire, Electric}));
  EXPECT_EQ(order(TowerOrder::LowestGrade), (std::vector{Fire, Electric, Soul, SolarWind}));
  EXPECT_EQ(order(TowerOrder::HighestLevel), (std::vector{SolarWind, Fire, Soul, Electric}))
      << "legendary towers begin at level 7";
}

}  // namespace
}  // namespace Viza
