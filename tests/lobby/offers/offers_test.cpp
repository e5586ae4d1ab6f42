#include "core/popups/popup.h"
#include "core/scenes/bridge.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "fixtures/games_needed_to_unlock.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/offers/package_popup_helpers.h"
#include "lobby/scene/main_scene.h"
#include "lobby/shop/shop_panel.h"
#include "online/accounts/account_client.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "popups/shop/hot_deal_popup.h"
#include "popups/shop/package_popup.h"
#include "popups/shop/support_popup.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/shop.h"
#include "widgets/goods/shop_special_item.h"

namespace Viza {
namespace {

/// A player to whom the lobby makes offers.
class Offers : public InTheLobby {
 protected:
  void SetTrophies(int trophies, int winStreak = 0) {
    PlayerData_Player record = player.player;
    record.battle_trophy = record.max_battle_trophy = trophies;
    record.win_streak = winStreak;
    ChangeRecord(PlayerDataKey::player, record);
    PlayerData::CheckSpecialDeal("test");
    Wait(1);
    while (FrontPopupName() == "TierPopup") CloseFrontPopup();
  }
  void SetPlayedGames(int games) {
    PlayerGameProgress progress;
    progress.Set(ProgressType::GamePlayed, games);
    ChangeRecord(PlayerDataKey::gameProgress, progress);
  }
  /// Opens the lobby as if the player had just finished `game`.
  void OpenLobbyAfter(PlayerData_History game) {
    game.gameId = "last";
    PlayerCache::instance().lastHistory = std::move(game);
    world.GetStage().LoadScene("MainScene");
    Wait(3);
  }
  std::string CloseFrontPopup() {
    const std::string front(FrontPopupName());
    if (!front.empty()) Spotlight::sceneCommand()->CloseCurrentPopup();
    Wait(1);
    return front;
  }
  template <class T>
  static T& FrontPopupAs() {
    return dynamic_cast<T&>(*Spotlight::sceneCommand()->GetCurrentPopup());
  }
  /// Returns the special offers of this type in the shop.
  std::vector<ShopSpecialItem*> ShownOffers(ShopSpecialItemType type) {
    auto items = AllActiveIn<ShopSpecialItem>(MainScene::Instance()->GetPanel<ShopPanel>()->Object());
    std::erase_if(items, [type](const ShopSpecialItem* item) { return item->Offer().type != type; });
    return items;
  }
};

TEST_F(Offers, ADiscountedChestIsBoughtOnce) {
  SetTrophies(300);
  MainScene::Instance()->FocusPanelItem(PanelContentType::ShopSpecial);
  Wait(2);
  auto& item = *ShownOffers(ShopSpecialItemType::ExtraDeal).at(0);
  const int price = item.Offer().priceAmount;
  item.OnClick();
  item.OnClick();
  Wait(0.5f);
  const auto buy = [this] {
    FrontPopupAs<PackagePopup>().OnPurchaseButtonClicked();
    Wait(1);
    return std::string(FrontPopupName());
  };
  EXPECT_EQ(buy(), "AlertPopup") << "the player can't pay for it yet";
  CloseFrontPopup();

  Grant(RewardType::Coin, 2 * price);
  const int coins = player.Coins();
  EXPECT_EQ(buy(), "ChestUnboxingPopup");
  EXPECT_EQ(PlayerDataManager::instance().GetDisplayedCount(AddAmountType::Coin), coins - price)
      << "the coins from the chest should only be counted when they are shown";
  CloseFrontPopup();
  EXPECT_EQ(CloseFrontPopup(), "") << "two quick taps must not open the popup twice";
  EXPECT_TRUE(ShownOffers(ShopSpecialItemType::ExtraDeal).empty());
  EXPECT_FALSE(player.IsExtraDealActive());
  const int shown = player.Coins();
  AuthManager::instance().RefreshPlayerData();
  Wait(0.2f);
  EXPECT_EQ(player.Coins(), shown);
}

TEST_F(Offers, PackagesForRealMoneyAreMarkedNotForSale) {
  SetTrophies(1'000);
  ShownOffers(ShopSpecialItemType::TierPackage).at(0)->OnClick();
  Wait(0.5f);
  const auto labels = AllActiveIn<Label>(FrontPopupAs<PackagePopup>().Object());
  const auto explains = [](const Label* label) {
    return label->text.GetDisplayedText() == Texts::notForSale();
  };
  EXPECT_TRUE(std::ranges::any_of(labels, explains));
}

TEST_F(Offers, DisappearWhenTheyEnd) {
  SetTrophies(1'000);
  MainScene::Instance()->FocusPanelItem(PanelContentType::ShopSpecial);
  Wait(2);
  player.specialDeal->extraDeals.front().expiredAt = TimeHelper::NowTimestamp() + 2;
  player.SpecialDealChanged.Raise("test");
  ASSERT_EQ(ShownOffers(ShopSpecialItemType::ExtraDeal).size(), 1U);
  ShownOffers(ShopSpecialItemType::ExtraDeal).front()->OnClick();
  const auto canBuy = [] {
    return std::ranges::any_of(
        AllActiveIn<Button>(FrontPopupAs<PackagePopup>().Object()),
        [](const Button* button) { return button->sprite == Sprite("button/gold") && button->interactable; });
  };
  Wait(0.5f);
  EXPECT_TRUE(canBuy());
  Wait(3.5f);
  EXPECT_TRUE(ShownOffers(ShopSpecialItemType::ExtraDeal).empty());
  EXPECT_EQ(FrontPopupName(), "PackagePopup") << "the popup must not close while the player is reading it";
  EXPECT_FALSE(canBuy()) << "the offer has ended, so the server would refuse it";
}

TEST_F(Offers, HotDealsShowTheSameLevelsAsCards) {
  ChangeRecord(PlayerDataKey::dices, std::vector<InventoryViza>{{{VizaType::SolarWind, 1}, 1}});
  const PlayerData_HotDeal deal{.upgradePackages = {{.productId = "dm.limited.pack12000",
                                                     .towerType = VizaType::SolarWind,
                                                     .amount = 10,
                                                     .expiredAt = TimeHelper::NowTimestamp() + 5}}};
  Spotlight::sceneCommand()->OpenPopup<HotDealPopup>([&](HotDealPopup& popup) { popup.SetPopup(deal); });
  Wait(0.5f);
  const auto isShown = [&](std::string_view text) {
    const auto labels = AllActiveIn<Label>(FrontPopupAs<HotDealPopup>().Object());
    return std::ranges::any_of(labels,
                               [=](const Label* label) { return label->text.GetDisplayedText() == text; });
  };
  EXPECT_TRUE(isShown("Lv.7") && isShown("8")) << "legendary towers begin at level 7";
  for (int i = 0; i < 12; ++i, Wait(0.5f)) EXPECT_FALSE(isShown("00:00:00"));
  EXPECT_FALSE(isShown("Lv.7")) << "the offer has ended";
}

TEST_F(Offers, ShowAtMostFourTierPackages) {
  SetTrophies(1'000);
  auto& packages = player.specialDeal->tierPackageDeals;
  packages.resize(6, TierPackageDeal(packages.front()));
  player.SpecialDealChanged.Raise("test");
  EXPECT_EQ(ShownOffers(ShopSpecialItemType::TierPackage).size(), 4U);
}

TEST_F(Offers, OpenAfterThreeDefeatsInARow) {
  const struct {
    const char* name;
    int trophies, winStreak;
    PlayerData_History game;
    const char* popup;
  } cases[] = {
      {"beginner", 100, -3, {}, ""},
      {"victory", 1'000, 1, {.isWin = true}, ""},
      {"four defeats in a row", 1'000, -4, {}, ""},
      {"three defeats in a row", 1'000, -3, {}, "PackagePopup"},
      {"void battle", 1'000, -3, {.outcome = BattleOutcome::Void}, ""},
      {"defeat against a friend", 1'000, -3, {.wasBattleWithFriend = true}, ""},
      {"defeat in another mode", 1'000, -3, {.gameMode = GameMode::Mirror}, ""},
  };
  for (const auto& [name, trophies, winStreak, game, popup] : cases) {
    SCOPED_TRACE(name);
    SetTrophies(trophies, winStreak);
    PlayerData_Guidance guidance = player.guidance;
    guidance.offered.clear();
    ChangeRecord(PlayerDataKey::guidance, guidance);
    OpenLobbyAfter(game);
    EXPECT_EQ(CloseFrontPopup(), popup);
    EXPECT_EQ(CloseFrontPopup(), "") << "only one offer should open at a time";
    OpenLobbyAfter(game);
    EXPECT_EQ(CloseFrontPopup(), "") << "the offer must not open again for the same game";
  }
}

TEST_F(Offers, OpenAfterTwoLostDungeons) {
  const PlayerData_History lost{
      .gameMode = GameMode::Dungeon, .gameId = "first", .endedAt = TimeHelper::NowTimestamp()};
  SetTrophies(1'000);
  OpenLobbyAfter(lost);
  EXPECT_EQ(FrontPopupName(), "") << "one lost dungeon isn't enough";
  ChangeRecord(PlayerDataKey::history, std::vector{lost});
  lobbyBridge->Set(DungeonResultDataKey, QuorinPopupFlow::Played("D001"));
  OpenLobbyAfter(lost);
  EXPECT_EQ(CloseFrontPopup(), "QuorinPopup");
  EXPECT_EQ(CloseFrontPopup(), "PackagePopup");

  PlayerData_Guidance guidance = player.guidance;
  guidance.offered.clear();
  ChangeRecord(PlayerDataKey::guidance, guidance);
  player.supportDeal = {.activatedAt = lost.endedAt + 1};
  OpenLobbyAfter(lost);
  EXPECT_EQ(FrontPopupName(), "") << "only games since the last support deal count";
}

TEST_F(Offers, AnOpponentsLegendIsNotRecommendedAgainSoon) {
  SetTrophies(2'000, -6);
  SupportPackageLegend1PopupHelper::ShowPopup(VizaType::Fire);
  EXPECT_EQ(FrontPopupName(), "") << "only legendary towers can be offered";
  const auto lose = [this] {
    PlayerCache::instance().OpponentPlayerDeckInPreviousBattleStage = {{VizaType::Fire, 9},
                                                                       {VizaType::SolarWind, 5}};
    OpenLobbyAfter({});
    return CloseFrontPopup();
  };
  std::string first;
  for (int i = 0; i < 20 && first.empty(); ++i) first = lose();  // the offer is random
  EXPECT_EQ(first, "SupportPackageLegendPopup");
  for (int i = 0; i < 5; ++i) EXPECT_EQ(lose(), "");
}

TEST_F(Offers, NoLegendIsRecommendedToOwnersOfMostLegends) {
  SetTrophies(2'000, -6);
  PlayerCache::instance().OpponentPlayerDeckInPreviousBattleStage = {{VizaType::SolarWind, 5}};
  std::vector<VizaType> legends = RarityRule::GetAllRarityCards(Rarity::Legend);
  const std::size_t most = legends.size() * 3 / 4;
  std::erase(legends, VizaType::SolarWind);
  std::vector<InventoryViza> towers = player.NormalTowers();
  std::erase_if(towers, [](const InventoryViza& tower) {
    return RarityRule::GetRarity(tower.VizaType) == Rarity::Legend;
  });
  const auto setOwnedLegends = [&](std::size_t count) {
    std::vector<InventoryViza> all = towers;
    for (const VizaType legend : std::span(legends).first(count))
      all.push_back({{.VizaType = legend, .ClassLevel = 1}, 1});
    ChangeRecord(PlayerDataKey::dices, all);
  };
  const auto isRecommended = [] {
    for (int i = 0; i < 50; ++i)  // the offer is random
      if (SupportPackageLegend1PopupHelper::CheckCondition({}) != VizaType::None) return true;
    return false;
  };
  setOwnedLegends(most);
  EXPECT_TRUE(isRecommended());
  setOwnedLegends(most + 1);
  EXPECT_FALSE(isRecommended());
}

TEST_F(Offers, GiveASupportChestAfterManyDefeats) {
  std::vector<PlayerData_History> games;
  for (int i = 0; i < 10; ++i)
    games.push_back({.gameId = std::to_string(i), .endedAt = TimeHelper::NowTimestamp()});
  ChangeRecord(PlayerDataKey::history, games);
  OpenLobbyAfter({.isWin = true});
  EXPECT_EQ(FrontPopupName(), "") << "there should be no support after a victory";
  OpenLobbyAfter({});
  ASSERT_EQ(FrontPopupName(), "SupportPopup");
  FrontPopupAs<SupportPopup>().OnEarnButtonPressed();
  Wait(2);
  EXPECT_EQ(CloseFrontPopup(), "ChestUnboxingPopup");
  OpenLobbyAfter({});
  while (!FrontPopupName().empty())
    EXPECT_NE(CloseFrontPopup(), "SupportPopup") << "the support should only be offered once";
}

/// The game offers the support chest again until the player has received or declined it.
TEST_F(Offers, RepeatTheSupportChestUntilItIsDeclined) {
  std::vector<PlayerData_History> games;
  for (int i = 0; i < 10; ++i)
    games.push_back({.gameId = std::to_string(i), .endedAt = TimeHelper::NowTimestamp()});
  ChangeRecord(PlayerDataKey::history, games);
  PlayerCache::instance().lastHistory = games.back();
  world.GetStage().LoadScene("MainScene");
  Wait(0.5f);
  world.GetStage().LoadScene("HomeScene");  // the player leaves the lobby before the popup opens
  Wait(8);
  OpenLobbyAfter({});
  ASSERT_EQ(FrontPopupName(), "SupportPopup");
  world.GetStage().LoadScene("HomeScene");  // as if the game had been closed while the popup was open
  Wait(8);
  OpenLobbyAfter({});
  ASSERT_EQ(FrontPopupName(), "SupportPopup");

  AccountClient::Instance().SetTransport([](const ServiceRequest&, const auto& done) { done({}); });
  FrontPopupAs<SupportPopup>().OnEarnButtonPressed();
  Wait(21);
  services.Connect(world);
  Wait(5);
  EXPECT_EQ(CloseFrontPopup(), "AlertPopup") << "the player should be told that the connection failed";
  OpenLobbyAfter({});
  EXPECT_EQ(CloseFrontPopup(), "SupportPopup");
  OpenLobbyAfter({});
  EXPECT_NE(FrontPopupName(), "SupportPopup") << "the player has declined it";
}

TEST_F(Offers, TheStarterPackOpensByItselfOnce) {
  SetPlayedGames(GamesNeededToUnlock(SealedContentsTypes::StarterPack));
  OpenLobbyAfter({});
  for (int i = 0; i < 10 && FrontPopupName() != "PackagePopup"; ++i) Wait(1);
  EXPECT_EQ(CloseFrontPopup(), "PackagePopup");
  EXPECT_EQ(ShownOffers(ShopSpecialItemType::OncePackage).size(), 1U);
  OpenLobbyAfter({});
  EXPECT_EQ(FrontPopupName(), "");
}

}  // namespace
}  // namespace Viza
