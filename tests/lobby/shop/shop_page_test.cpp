#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/use_dia_popup.h"
#include "engine/ui/button.h"
#include "lobby/quests/main_quest_button.h"
#include "lobby/scene/main_scene.h"
#include "lobby/scene/scroll_target_content.h"
#include "lobby/shop/in_the_shop.h"
#include "lobby/shop/shop_ad_item.h"
#include "lobby/shop/shop_coin_item.h"
#include "lobby/shop/shop_daily_deals.h"
#include "lobby/shop/shop_emoticon_deals.h"
#include "lobby/shop/shop_item.h"
#include "lobby/shop/shop_legend_deals.h"
#include "lobby/shop/shop_panel.h"
#include "lobby/shop/shop_quori_chests.h"
#include "lobby/shop/shop_quori_ticket_item.h"
#include "online/accounts/account_client.h"
#include "online/platform/analytics.h"
#include "online/platform/rewarded_video.h"
#include "popups/progression/chest_info_popup.h"
#include "popups/progression/coop_slider_unit.h"
#include "popups/shop/buy_emoticon_popup.h"
#include "popups/shop/shop_deal_popup.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/common.h"
#include "texts/enum_texts.h"
#include "texts/failures.h"
#include "texts/shop.h"
#include "texts/towers.h"
#include "widgets/emoticons/ui_shop_emoticon.h"
#include "widgets/pictures/viza_pool.h"

namespace Viza {
namespace {

class ShopPage : public InTheShop {};

TEST_F(InTheLobby, FreeDiamondsHaveTheirBadgeBeforeTheShopIsOpened) {
  PlayerData_FreeDiamondDeal deal = *player.freeDiamondDeal;
  deal.activeAt = TimeHelper::NowTimestamp() + 5;
  ChangeRecord(PlayerDataKey::freeDiamondDeal, deal);
  const auto count = [] {
    return AppService::UINotification().RequestCacheEach(NotificationType::ShopDailyRefresh, 0);
  };
  EXPECT_EQ(count(), 0);
  Wait(7);
  EXPECT_EQ(count(), 1);
}

TEST_F(ShopPage, RepeatedTapsBuyCoinsOnce) {
  const auto& packs = TitleData::instance().garage().misc.coinShopCoins;
  Grant(RewardType::Diamond, packs.at(1).diamond);
  const int coins = player.Coins(), diamonds = player.Diamonds();
  auto& pack = FindInShop<ShopCoinItem>(1);
  pack.OnClick();
  pack.OnClick();
  Wait(0.5f);
  auto& confirmation = FrontPopupAs<UseDiaPopup>();
  confirmation.OnYes();
  pack.OnClick();
  Wait(2);
  EXPECT_EQ(FrontPopupName(), "");
  EXPECT_EQ(player.Coins(), coins + packs[1].coin);
  EXPECT_EQ(player.Diamonds(), diamonds - packs[1].diamond);
  ExpectSameAmountsOnServer();

  FindInShop<ShopCoinItem>(2).OnClick();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "AlertPopup") << "the player doesn't have enough diamonds left";
}

TEST_F(ShopPage, TheFirstCoinsOfADayCostAnAdvertisement) {
  const int coins = player.Coins();
  auto& badges = AppService::UINotification();
  EXPECT_EQ(badges.RequestCacheEach(NotificationType::AdCoinAvailable, 0), 1);
  FindInShop<ShopCoinItem>().OnClick();
  Wait(1);
  EXPECT_GT(player.Coins(), coins);
  EXPECT_EQ(badges.RequestCacheEach(NotificationType::AdCoinAvailable, 0), 0);
  ExpectSameAmountsOnServer();

  const int coinsBefore = player.Coins();
  world.RunFrame(86'400);  // the game stays open for a day
  Wait(5);
  FindInShop<ShopCoinItem>().OnClick();
  Wait(1);
  EXPECT_GT(player.Coins(), coinsBefore);
}

TEST_F(ShopPage, OwnedTowersAreNotOfferedAsNew) {
  SetTrophies(5'000);  // so that legendary towers are offered
  const auto countNewLabels = [](const Component& section) {
    return std::ranges::count(AllActiveIn<Label>(section.Object()), Texts::vizaNew(),
                              [](const Label* label) { return label->text.GetDisplayedText(); });
  };
  const std::vector<const Component*> sections{&FindInShop<ShopDailyDeals>(), &FindInShop<ShopLegendDeals>()};
  for (const Component* section : sections) EXPECT_GT(countNewLabels(*section), 0);
  player.normalTowers.clear();
  for (const VizaType type : VizaPool::GetCollectibleTypes()) player.normalTowers.push_back({{type, 1}, 1});
  player.InvokePlayerDataChanged();
  for (const Component* section : sections) EXPECT_EQ(countNewLabels(*section), 0);
}

TEST_F(ShopPage, EachDealOfTheDayIsBoughtOnce) {
  Grant(RewardType::Coin, 500'000);
  Grant(RewardType::Diamond, 5'000);
  PlayerData_Player record = player.player;
  record.battle_trophy = record.max_battle_trophy = 5'000;
  ChangeRecord(PlayerDataKey::player, record);
  auto& badges = AppService::UINotification();
  EXPECT_EQ(badges.RequestCacheEach(NotificationType::ShopDailyFreeItem, 0), 1);
  for (const CommonReward& deal : std::vector(player.dailyDeal->deals)) {
    SCOPED_TRACE(WriteJson(deal));
    const int coins = player.Coins(), diamonds = player.Diamonds();
    auto& item = FindInShop<ShopItem>(static_cast<std::size_t>(deal.id));
    item.OnClick();
    Wait(0.5f);
    PressBuyButton();
    Wait(1);
    while (!FrontPopupName().empty()) CloseFrontPopup();
    EXPECT_TRUE(player.dailyDeal->deals[static_cast<std::size_t>(deal.id)].collected);
    if (deal.price == PriceType::Coin) EXPECT_EQ(player.Coins(), coins - deal.priceAmount);
    if (deal.price == PriceType::Diamond) EXPECT_EQ(player.Diamonds(), diamonds - deal.priceAmount);
    ExpectSameAmountsOnServer();
    item.OnClick();
    Wait(0.5f);
    EXPECT_EQ(FrontPopupName(), "") << "the deal is already sold";
  }
  EXPECT_EQ(badges.RequestCacheEach(NotificationType::ShopDailyFreeItem, 0), 0);
}

TEST_F(ShopPage, EachChestCostsTicketsOrDiamonds) {
  const int price = TitleData::instance().garage().misc.cardChestPerCoopTicket;
  Grant(RewardType::CoopTicket, 6 * price);
  Grant(RewardType::Diamond, 500);
  const int tickets = player.CoopTickets(), diamonds = player.Diamonds();
  FindInShop<ShopQuoriTicketItem>().OnClick();
  Wait(0.5f);
  AllActiveIn<CoopSliderUnit>(FrontPopupAs<ChestInfoPopup>().Object())[2]
      ->OnPressed();  // five chests at once
  PressBuyButton();
  Wait(1);
  while (!FrontPopupName().empty()) CloseFrontPopup();
  EXPECT_EQ(player.CoopTickets(), tickets - 5 * price);
  ExpectSameAmountsOnServer();

  FindInShop<ShopQuoriChests>().Object().GetHereOrBelow<ShopItem>()->OnClick();
  Wait(0.5f);
  PressBuyButton();
  Wait(1);
  while (!FrontPopupName().empty()) CloseFrontPopup();
  EXPECT_LT(player.Diamonds(), diamonds);
  ExpectSameAmountsOnServer();
}

TEST_F(ShopPage, TheCardChestShowsItsContentsAfterALevelUp) {
  ShopQuoriTicketItem& chest = FindInShop<ShopQuoriTicketItem>();
  const auto words = [&] {
    std::vector<std::string> shown;
    for (const Label* label : AllActiveIn<Label>(chest.Object()))
      shown.push_back(label->text.GetDisplayedText());
    return shown;
  };
  player.AddProgress(ProgressType::BuyCoopChest, 20);
  const auto afterwards = words();
  chest.SetItem();
  EXPECT_EQ(afterwards, words());
}

TEST_F(ShopPage, TheCardChestPriceComesFromTheTitleData) {
  const auto shows = [](const SceneObject& object, std::string_view end) {
    return std::ranges::any_of(AllActiveIn<Label>(object), [end](const Label* label) {
      return label->text.GetDisplayedText().ends_with(end);
    });
  };
  TitleData::instance().Deserialize({{"garage", R"({"misc": {"cardChestPerCoopTicket": 20}})"}});
  FindInShop<ShopQuoriTicketItem>().SetItem();
  EXPECT_TRUE(shows(FindInShop<ShopQuoriTicketItem>().Object(), "/ 20"));
  MainScene::Instance()->OpenQuorinModePopup();
  Wait(0.5f);
  EXPECT_TRUE(shows(Spotlight::sceneCommand()->GetCurrentPopup()->Object(), ">20</color>"));
}

TEST_F(ShopPage, DailyDealsAreRefreshedForAnAdThenForCoins) {
  Grant(RewardType::Coin, 100'000);
  auto& section = FindInShop<ShopDailyDeals>();
  const auto& costs = TitleData::instance().garage().misc.coinForRefreshDailyDeal;
  for (const int cost : costs) {
    SCOPED_TRACE(cost);
    const int coins = player.Coins(), updatedAt = player.dailyDeal->updatedAt;
    Wait(1);
    section.OnClickRefreshButton();
    Wait(1);
    EXPECT_EQ(player.Coins(), coins - cost);
    EXPECT_GT(player.dailyDeal->updatedAt, updatedAt);
    ExpectSameAmountsOnServer();
  }
  EXPECT_EQ(player.dailyDeal->refreshCount, costs.size());
}

/// The quest to refresh the daily deals begins while the player is on another page. When its button opens the
/// shop, the next refresh must be free.
TEST_F(ShopPage, TheRefreshQuestGivesOneFreeRefresh) {
  PlayerQuestSaga quests;
  for (const MainQuest& quest : TitleData::instance().questBundle().mainQuests) {
    if (quest.type == QuestType::RefreshDailyDeal) break;
    quests.completedMainQuest.push_back(quest.id);
  }
  quests.completedMainQuest.pop_back();
  ChangeRecord(PlayerDataKey::questSaga, quests);
  PlayerGameProgress progress = player.gameProgress;
  progress.Set(ProgressType::WinCount, 50);  // enough for the previous quest
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  PlayerData_DailyDeal deals = *player.dailyDeal;
  deals.refreshCount = 1;
  ChangeRecord(PlayerDataKey::dailyDeal, deals);
  auto& section = FindInShop<ShopDailyDeals>();
  const auto price = [&] {
    const auto labels = AllActiveIn<Label>(section.Object());
    const auto caption = std::ranges::find_if(labels, [](const Label* label) {
      return label->text.GetDisplayedText().starts_with(Texts::shopDailyDealRefreshFormat());
    });
    return caption[1]->text.GetDisplayedText();
  };
  const std::string normalPrice = price();
  ASSERT_NE(normalPrice, Texts::shopDailyDealRefreshFree());

  MainScene::Instance()->GoToInventory();
  auto& quest = *MainScene::Instance()->Object().GetHereOrBelow<MainQuestButton>(true);
  quest.OnClickComplete();
  for (Wait(5); !FrontPopupName().empty(); Wait(1)) CloseFrontPopup();
  quest.OnClickComplete();
  Wait(1);
  EXPECT_EQ(price(), Texts::shopDailyDealRefreshFree());
  const int coins = player.Coins();
  section.OnClickRefreshButton();
  Wait(1);
  EXPECT_EQ(price(), normalPrice) << "only the first refresh should be free";
  EXPECT_EQ(player.Coins(), coins);
}

TEST_F(ShopPage, ADealBoughtOnAnotherDeviceIsReported) {
  Grant(RewardType::Coin, 500'000);
  FindInShop<ShopItem>(1).OnClick();
  Wait(0.5f);
  PlayerData_DailyDeal deals = *player.dailyDeal;
  deals.deals[1].collected = true;
  ChangeRecordOnServer(PlayerDataKey::dailyDeal, deals);
  const int coins = player.Coins();
  PressBuyButton();
  Wait(1);
  const auto labels = AllActiveIn<Label>(FrontPopupAs<AlertPopup>().Object());
  EXPECT_TRUE(std::ranges::any_of(
      labels, [](const Label* label) { return label->text.GetDisplayedText() == Texts::hasChangedText(); }));
  EXPECT_EQ(player.Coins(), coins);
}

TEST_F(ShopPage, DealsStayWhenTheRefreshIsTooExpensive) {
  int renewals = 0;
  AnalyticsService::Instance().onSent = [&](std::string_view name, const auto&) {
    renewals += name == "act_shop_refresh_daily_market";
  };
  auto& section = FindInShop<ShopDailyDeals>();
  section.OnClickRefreshButton();  // the player pays with an advertisement
  Wait(1);
  player.coins = 999;
  const int updatedAt = player.dailyDeal->updatedAt;
  section.OnClickRefreshButton();
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "AlertPopup");
  EXPECT_EQ(player.dailyDeal->updatedAt, updatedAt);
  EXPECT_EQ(renewals, 1);
  AnalyticsService::Instance().onSent = {};
}

TEST_F(ShopPage, ExpiredDealsAreReplacedInTheOpenShop) {
  const int soon = TimeHelper::NowTimestamp() + 3;
  PlayerData_DailyDeal deals = *player.dailyDeal;
  deals.nextRefreshTimestamp = soon;
  ChangeRecord(PlayerDataKey::dailyDeal, deals);
  PlayerData_FreeDiamondDeal free = *player.freeDiamondDeal;
  free.activeAt = free.nextTimestamp = soon;  // no free diamonds until then
  ChangeRecord(PlayerDataKey::freeDiamondDeal, free);
  EXPECT_FALSE(FindInShop<ShopAdItem>().Object().IsSelfActive());
  PlayerData_EmoticonDeal emoticons = player.emoticon_deal;
  emoticons.nextRefreshTimestamp = soon;
  ChangeRecord(PlayerDataKey::emoticon_deal, emoticons);
  Wait(6);
  EXPECT_GT(player.dailyDeal->nextRefreshTimestamp, soon);
  EXPECT_GT(player.emoticon_deal.nextRefreshTimestamp, soon);
  EXPECT_TRUE(FindInShop<ShopAdItem>().Object().IsSelfActive());
}

/// The shop must show the renewed deals even if the game gives up waiting for the reply that reports the
/// renewal.
TEST_F(ShopPage, NewDealsAreShownAfterALostReply) {
  PlayerData_DailyDeal deals = *player.dailyDeal;
  deals.nextRefreshTimestamp = TimeHelper::NowTimestamp() + 3;
  ChangeRecord(PlayerDataKey::dailyDeal, deals);
  bool areRepliesLost = true;
  AccountClient::Instance().SetTransport([&](ServiceRequest request, std::function<void(ServiceReply)> done) {
    const bool isLost = areRepliesLost && request.body.find("\"checkDailyDeal\"") != std::string::npos;
    services.QueueRequest(std::move(request),
                          [=](const ServiceReply& reply) { done(isLost ? ServiceReply() : reply); });
  });
  Wait(25);
  areRepliesLost = false;
  Wait(15);
  for (std::size_t i = 1; i < 5; ++i) {
    std::string shown;
    for (const Label* label : AllActiveIn<Label>(FindInShop<ShopItem>(i).Object()))
      shown += label->text.GetDisplayedText() + "\n";
    EXPECT_NE(shown.find(Texts::GetVizaInfo(player.dailyDeal->deals[i].vizaType).name), std::string::npos);
  }
}

TEST_F(ShopPage, AnEmoticonIsBoughtOnce) {
  Grant(RewardType::Diamond, 1'000);
  const int diamonds = player.Diamonds();
  auto& emoticon = FindInShop<UIShopEmoticon>();
  ASSERT_FALSE(emoticon.InInventory());
  for (int i = 0; i < 2; ++i) {
    emoticon.OnTapped();
    Wait(0.5f);
    if (i == 0) FrontPopupAs<BuyEmoticonPopup>().OnYes();
    Wait(1);
    EXPECT_EQ(FrontPopupName(), "");
    EXPECT_TRUE(emoticon.InInventory());
  }
  EXPECT_EQ(player.Diamonds(), diamonds - 200);
  ExpectSameAmountsOnServer();
}

TEST_F(ShopPage, AnEmoticonThatHasBeenReplacedIsNotBought) {
  Grant(RewardType::Diamond, 1'000);
  const int midnight = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime());
  world.RunFrame(static_cast<float>(midnight - TimeHelper::NowTimestamp() - 5));
  Wait(0.5f);
  while (!FrontPopupName().empty()) CloseFrontPopup();
  const int diamonds = player.Diamonds();
  FindInShop<UIShopEmoticon>().OnTapped();
  Wait(15);
  FrontPopupAs<BuyEmoticonPopup>().OnYes();
  Wait(2);
  EXPECT_EQ(FrontPopupName(), "AlertPopup");
  EXPECT_EQ(player.Diamonds(), diamonds);
  EXPECT_TRUE(player.emoticons.empty());
}

TEST_F(ShopPage, LinksScrollToTheirSection) {
  SceneObject& page = MainScene::Instance()->GetPanel<ShopPanel>()->Object();
  for (const auto type : {PanelContentType::ShopCoin, PanelContentType::ShopDiamond,
                          PanelContentType::ShopChest, PanelContentType::ShopDaily}) {
    MainScene::Instance()->FocusPanelItem(type);
    Wait(2);
    const ScrollTargetContent* place = MainScene::Instance()->FocusPanelItem(GetTypeString(type));
    ASSERT_TRUE(place) << NameOf(type);
    const Vec2 at = page.ToWorld().Inverse() * (place->Object().ToWorld() * Vec2{});
    EXPECT_LT(std::abs(at.y), page.Size().y / 2) << NameOf(type);
  }
}

}  // namespace
}  // namespace Viza
