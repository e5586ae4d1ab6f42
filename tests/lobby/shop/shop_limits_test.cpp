/*
 * Checks when the shop may sell something and that each sale is charged once, even when replies or
 * requests are lost. The fixture scrolls to offers, taps them, reads messages and prepares a list
 * of purchases that several tests run through. Tests set up a state by writing player records or
 * title data, make an attempt and compare the owned amounts before and after, usually also against
 * the server. Network trouble is produced by swapping the account client's transport, and
 * connecting the services again restores the normal one.
 */
#include "core/popups/toast_message.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "lobby/shop/in_the_shop.h"
#include "lobby/shop/shop_ad_item.h"
#include "lobby/shop/shop_coin_item.h"
#include "lobby/shop/shop_daily_deals.h"
#include "lobby/shop/shop_item.h"
#include "lobby/shop/shop_legend_gacha_deal.h"
#include "lobby/shop/shop_quori_ticket_item.h"
#include "online/accounts/account_client.h"
#include "online/platform/rewarded_video.h"
#include "player/backend/account_reader.h"
#include "player/backend/lobby_component.h"
#include "player/backend/shop_component.h"
#include "popups/modes/dungeon_matching_popup.h"
#include "rules/battles/coop_rule.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "texts/failures.h"
#include "texts/shop.h"
#include "texts/text_formats.h"
#include "widgets/emoticons/ui_shop_emoticon.h"

namespace Viza {
namespace {

class ShopLimits : public InTheShop {
 protected:
  static constexpr std::size_t kFirstChestIndex = 6;  // the index of the first chest, after the daily deals

  // The deal's own id picks the slot it overwrites, so a deal with id 2 replaces the third one.
  // The other slots keep their deals.
  void SetDeal(CommonReward deal) {
    PlayerData_DailyDeal deals = *player.dailyDeal;
    deals.deals[static_cast<std::size_t>(deal.id)] = std::move(deal);
    ChangeRecord(PlayerDataKey::dailyDeal, deals);
  }
  /// Scrolls the offer to the middle of the page and taps there, even if something covers it.
  void ScrollToAndTap(const Component& offer) {
    ScrollView& view = *MainScene::Instance()->GetPanel<ShopPanel>()->Object().GetHereOrBelow<ScrollView>();
    // Converts the offer's position into the view's own coordinates, where y grows upwards, hence
    // the minus sign. An offer 300 units below the origin of a view scrolled to 100 asks for
    // position 400, which is then limited to the scrollable range.
    const float below = -(view.Object().ToWorld().Inverse() * offer.Object().WorldPosition()).y;
    view.SetPosition(std::clamp(view.Position() + below, 0.0f, view.MaxPosition()));
    // A frame has to run before the tap so that the offer is at its new place on the screen.
    RunFrames();
    Tap(offer.Object());
  }
  void TapItem(std::size_t item) {
    ScrollToAndTap(FindInShop<ShopItem>(item));
    Wait(0.5f);
  }
  /// Taps the buy button.
  void TapBuyButton() {
    // The buy button is recognised by its gold sprite. If no active button has it, nothing is
    // tapped and nothing is reported, so tests must check the outcome themselves.
    for (const Button* button : AllActiveIn<Button>(FrontPopupAs<Popup>().Object()))
      if (button->sprite == Sprite("button/gold")) return Tap(button->Object());
  }
  /// Returns the text of the open popup, or of the toast message if there is none.
  std::string ShownMessage() {
    if (FrontPopupName().empty())
      return ToastMessage::instance()->Object().GetHereOrBelow<Label>(true)->text.GetDisplayedText();
    std::string all;
    for (const Label* label : AllActiveIn<Label>(FrontPopupAs<Popup>().Object()))
      all += label->text.GetDisplayedText() + "\n";
    return all;
  }
  // Searches active buttons only and ignores the argument, so where several call the same
  // operation the first one found is returned.
  static const Button& ButtonFor(std::string_view operation, const Component& shown) {
    for (const Button* button : AllActiveIn<Button>(shown.Object()))
      for (const TemplateHandler& handler : button->onClick.templateHandlers)
        if (handler.operation->name == operation) return *button;
    throw std::runtime_error("no button for " + std::string(operation));
  }
  void CloseAllPopups() {
    while (!FrontPopupName().empty()) CloseFrontPopup();
  }

  // The function is the name by which tests recognise the purchase in a request. The action is a
  // single attempt and can be called repeatedly.
  struct Purchase {
    std::string_view function;
    std::function<void()> buy;
  };
  /// Returns purchases of several kinds, and gives the player enough to pay for them.
  std::vector<Purchase> PreparePurchases() {
    for (const RewardType type : {RewardType::Coin, RewardType::Diamond, RewardType::CoopTicket})
      Grant(type, 100'000);
    // The third deal becomes a chest, so that the list also covers the popup for chests and not
    // just the one for ordinary deals.
    SetDeal({.id = 2, .type = RewardType::Chest, .name = "rare", .amount = 1, .priceAmount = 10});
    const auto tap = [this](const Component& offer) {
      // The offer is held by reference, so the purchases may only be used while the shop they were
      // found in still exists.
      return [this, &offer] {
        // Each call does whatever step is due: without a popup it taps the offer, and 15 frames
        // later it taps the buy button if a popup other than the spinner is in front. Calling it
        // again while an offer is open therefore presses the button again instead of tapping the
        // shop behind it.
        if (FrontPopupName().empty()) ScrollToAndTap(offer);
        RunFrames(15);
        if (!FrontPopupName().empty() && FrontPopupName() != "SpinnerPopup") TapBuyButton();
      };
    };
    return {{"buyDailyDeal", tap(FindInShop<ShopItem>(0))},
            {"buyDailyDeal", tap(FindInShop<ShopItem>(1))},
            {"buyDailyDeal", tap(FindInShop<ShopItem>(2))},
            {"buyQuoriChest", tap(FindInShop<ShopItem>(kFirstChestIndex))},
            {"buyCardChest", tap(FindInShop<ShopQuoriTicketItem>())},
            {"buyCoins", tap(FindInShop<ShopCoinItem>(1))},
            {"buyEmoticon", tap(FindInShop<UIShopEmoticon>())},
            {"openGacha", tap(ButtonFor("OpenGacha", FindInShop<ShopLegendGachaDeal>()))}};
  }
};

TEST_F(ShopLimits, LockedItemsAreSoldFromTheirTierOn) {
  Grant(RewardType::Coin, 1'000'000);
  Grant(RewardType::Diamond, 1'000'000);
  // Items 3 to 5 are daily deals. The last two rows are items 8 and 9, which are the third and
  // fourth chest.
  const struct {
    std::size_t item;
    int tier;
  } cases[] = {{3, 3}, {4, 6}, {5, 9}, {kFirstChestIndex + 2, 13}, {kFirstChestIndex + 3, 14}};
  for (const auto& [item, tier] : cases) {
    SCOPED_TRACE(item);
    const int trophies = TrophyRule::GetBaseTrophy(tier);
    // One trophy short of the tier is the strictest case in which the item must still be locked.
    SetTrophies(trophies - 1);
    Wait(1);
    CloseAllPopups();  // the popup about the new tier
    TapItem(item);
    EXPECT_EQ(FrontPopupName(), "");
    EXPECT_NE(ShownMessage().find(Texts::GetCommonInt(trophies)), std::string::npos) << ShownMessage();
    bool isRefused = false;
    const auto refuse = [&] { isRefused = true; };
    // The direct call goes past the locked display and tests the server's own rule. Chests are
    // numbered from 1 there, so item 8 becomes chest 8 - 6 + 1 = 3.
    if (item < kFirstChestIndex) {
      ShopComponent::BuyDailyDeal(static_cast<int>(item), {}, {}, {}, refuse);
    } else {
      ShopComponent::BuyQuoriChest(static_cast<int>(item - kFirstChestIndex + 1), {}, {}, {}, refuse);
    }
    Wait(0.2f);
    EXPECT_TRUE(isRefused) << "the server should refuse the purchase, whatever the client shows";

    SetTrophies(trophies);
    Wait(1);
    CloseAllPopups();
    // Taken after the trophies have changed and the popups are closed, so any difference must come
    // from the purchase.
    const std::vector<int> before = GetOwnedAmounts();
    TapItem(item);
    TapBuyButton();
    Wait(1);
    CloseAllPopups();
    EXPECT_NE(GetOwnedAmounts(), before);
    ExpectSameAmountsOnServer();
  }
}

TEST_F(ShopLimits, AFailedPurchaseNamesTheMissingCurrency) {
  const CommonReward tower{.type = RewardType::Viza, .vizaType = VizaType::Fire, .amount = 1};
  CommonReward coinDeal = tower, diamondDeal = tower;
  // One more than the player owns is the smallest price that can't be paid. With 500 coins the
  // deal would cost 501.
  coinDeal.id = 1, coinDeal.price = PriceType::Coin, coinDeal.priceAmount = player.Coins() + 1;
  diamondDeal.id = 2, diamondDeal.price = PriceType::Diamond, diamondDeal.priceAmount = player.Diamonds() + 1;
  SetDeal(coinDeal);
  SetDeal(diamondDeal);
  const std::string_view coin = Texts::alertPopupFailedWithCoin(),
                         diamond = Texts::alertPopupFailedWithDiamond(),
                         ticket = Texts::alertPopupFailedWithTicket();
  const auto buy = [this](std::size_t item) {
    TapItem(item);
    TapBuyButton();
  };
  const struct {
    std::function<void()> attempt;
    std::string_view reason;
  } cases[] = {{[&] { buy(1); }, coin},
               {[&] { buy(2); }, diamond},
               {[&] { buy(kFirstChestIndex + 1); }, diamond},
               {[&] {
                  ScrollToAndTap(FindInShop<ShopQuoriTicketItem>());
                  Wait(0.5f);
                  TapBuyButton();
                },
                ticket},
               {[&] { ScrollToAndTap(FindInShop<ShopCoinItem>(1)); }, diamond},
               {[&] {
                  ScrollToAndTap(FindInShop<UIShopEmoticon>());
                  Wait(0.5f);
                  TapBuyButton();
                },
                diamond},
               {[&] {
                  PlayerData_DailyDeal deals = *player.dailyDeal;
                  deals.refreshCount = 2;  // the next refresh costs 5000 coins
                  ChangeRecord(PlayerDataKey::dailyDeal, deals);
                  FindInShop<ShopDailyDeals>().OnClickRefreshButton();
                },
                coin}};
  // Taken once for the whole table, because none of the attempts may change an amount.
  const std::vector<int> before = GetOwnedAmounts();
  for (const auto& [attempt, reason] : cases) {
    attempt();
    Wait(0.5f);
    EXPECT_NE(ShownMessage().find(reason), std::string::npos)
        << &reason - &cases[0].reason << ": " << ShownMessage();
    CloseAllPopups();
  }
  EXPECT_EQ(GetOwnedAmounts(), before);
  ExpectSameAmountsOnServer();
}

TEST_F(ShopLimits, APurchaseFailsWhenTheDealHasChanged) {
  Grant(RewardType::Coin, 100'000);
  const std::vector<int> before = GetOwnedAmounts();
  SetDeal({.id = 2, .type = RewardType::Chest, .name = "rare", .amount = 1, .priceAmount = 10});
  // The two items cover both popups that can sell a deal, since the chest in the third slot opens
  // a different one.
  for (const std::size_t item : {1, 2}) {
    TapItem(item);
    const std::string popup(FrontPopupName());
    EXPECT_EQ(popup, item == 1 ? "ShopDealPopup" : "ChestInfoPopup");
    PlayerData_DailyDeal deals = *player.dailyDeal;
    // The popup was opened for the deals as they were, so a newer update time makes its offer
    // outdated while it is still on the screen.
    ++deals.updatedAt;
    ChangeRecord(PlayerDataKey::dailyDeal, deals);
    player.DailyDealChanged.Raise();
    TapBuyButton();
    Wait(0.5f);
    EXPECT_NE(ShownMessage().find(Texts::alertPopupBuyDailyDealFailedWithRefresh()), std::string::npos)
        << ShownMessage();
    CloseAllPopups();
  }
  PlayerData_DailyDeal deals = *player.dailyDeal;
  // About 12.5 seconds are left once the popup has opened, so it opens normally. After the wait of
  // 4 seconds about 8.5 remain, which is inside the closing period.
  deals.nextRefreshTimestamp = TimeHelper::NowTimestamp() + 13;
  ChangeRecord(PlayerDataKey::dailyDeal, deals);
  TapItem(1);
  Wait(4);
  TapBuyButton();
  Wait(1);
  EXPECT_EQ(GetOwnedAmounts(), before) << "there should be no purchase in the last ten seconds of a deal";
}

TEST_F(ShopLimits, AnExpiringDealIsDisabledWithoutAMessage) {
  PlayerData_DailyDeal deals = *player.dailyDeal;
  // The popup opens with about 11.5 seconds left, when buying is still possible. After the wait
  // about 3.5 remain, so the deal is in its closing period but has not yet ended.
  deals.nextRefreshTimestamp = TimeHelper::NowTimestamp() + 12;
  deals.deals[0] = {.id = 0, .type = RewardType::Coin, .amount = 1, .priceAmount = 10};
  ChangeRecord(PlayerDataKey::dailyDeal, deals);
  Grant(RewardType::Coin, 100);
  TapItem(0);
  ASSERT_EQ(FrontPopupName(), "ShopDealPopup");
  Wait(8);  // in its last ten seconds, the deal can't be bought
  // Asks first whether a toast message exists at all, so that it is only queried when there is
  // one.
  EXPECT_FALSE(ToastMessage::IsValueCreated() && ToastMessage::IsShown());
  EXPECT_FALSE(AllActiveIn<PurchaseView>(FrontPopupAs<ShopDealPopup>().Object())[0]
                   ->Object()
                   .GetHereOrBelow<Button>()
                   ->interactable);
}

TEST_F(ShopLimits, CoinsOfADealAreCountedOnce) {
  Grant(RewardType::Diamond, 1'000);
  // The second pass closes the popup before the reply is handled. Either way 1,000 coins must
  // become 1,700, and not 2,400 through the popup and the reply both adding the reward.
  for (const bool isClosedEarly : {false, true}) {
    // Set again on each pass, because the first pass has already bought the deal.
    SetDeal(
        {.id = 1, .type = RewardType::Coin, .price = PriceType::Diamond, .amount = 700, .priceAmount = 30});
    const int coins = player.Coins(), diamonds = player.Diamonds();
    TapItem(1);
    TapBuyButton();
    if (isClosedEarly) FrontPopupAs<ShopDealPopup>().Close();
    Wait(1);
    CloseAllPopups();
    EXPECT_EQ(player.Coins(), coins + 700);
    EXPECT_EQ(player.Diamonds(), diamonds - 30);
    ExpectSameAmountsOnServer();
  }
}

TEST_F(ShopLimits, FreeDiamondsAreOnlyAvailableAfterAPause) {
  int shown = 0;
  RewardedVideo::Instance().opened.Add(&FindInShop<ShopAdItem>(), [&](const std::string&) { ++shown; });
  const auto& watch = *FindInShop<ShopAdItem>().Object().GetHereOrBelow<Button>();
  const int diamonds = player.Diamonds();
  // The wait in the loop header runs after each tap, so the later taps come when the first reward
  // has been given. They must open no further video.
  for (int i = 0; i < 3; ++i, Wait(1)) ScrollToAndTap(watch);
  EXPECT_EQ(shown, 1);
  EXPECT_EQ(player.Diamonds(), diamonds + 10);
  ExpectSameAmountsOnServer();
}

TEST_F(ShopLimits, FreeDiamondsReturnAfterALostReply) {
  PlayerData_FreeDiamondDeal deal = *player.freeDiamondDeal;
  // The offer falls due in two seconds, while the transport below answers each request with an
  // empty reply.
  deal.activeAt = deal.nextTimestamp = TimeHelper::NowTimestamp() + 2;
  ChangeRecord(PlayerDataKey::freeDiamondDeal, deal);
  AccountClient::Instance().SetTransport([](const ServiceRequest&, const auto& done) { done({}); });
  Wait(4);
  // The time has passed by now, but without an answer from the server the offer must stay hidden.
  EXPECT_FALSE(FindInShop<ShopAdItem>().Object().IsSelfActive());
  services.Connect(world);
  // Nothing is tapped after the connection returns, so the offer must come back by itself.
  Wait(4);
  EXPECT_TRUE(FindInShop<ShopAdItem>().Object().IsSelfActive());
}

/// Makes each purchase with several quick taps. The server sells the goods, but its first replies are lost.
TEST_F(ShopLimits, APurchaseIsMadeOnceWhenRepliesAreLost) {
  for (const auto& [function, buy] : PreparePurchases()) {
    SCOPED_TRACE(function);
    // A set counts different queries, so a request repeated with the same query counts once. A
    // second purchase would add another entry.
    std::set<std::string> calls;
    AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
      if (request.body.find("\"" + std::string(function) + "\"") != std::string::npos)
        calls.insert(request.query);
      // The request reaches the server and is carried out, but the client gets an empty reply. The
      // callback is copied, because it runs after this function has returned.
      services.QueueRequest(request, [=](const ServiceReply&) { done({}); });
    });
    const std::vector<int> before = GetOwnedAmounts();
    // The three attempts are made while replies are still being lost, so the client can't yet know
    // that the first one worked.
    for (int i = 0; i < 3; ++i, Wait(0.4f)) buy();
    EXPECT_EQ(calls.size(), 1u);
    // From here on replies get through, and the client has a second to learn the result before the
    // amounts are compared.
    services.Connect(world);
    Wait(1);
    CloseAllPopups();
    EXPECT_NE(GetOwnedAmounts(), before);
    ExpectSameAmountsOnServer();
  }
}

/// The player buys goods whose price has changed since they opened the shop. The first attempt must only show
/// a message. The second one must succeed.
TEST_F(ShopLimits, AChangedPriceIsShownBeforeThePurchase) {
  for (const auto& [function, buy] : PreparePurchases()) {
    // Only these three kinds are tested, as their prices are the ones changed below.
    if (function != "buyQuoriChest" && function != "buyCardChest" && function != "openGacha") continue;
    SCOPED_TRACE(function);
    Garage garage = TitleData::instance().garage();
    // The new price of 1 is far below the 100,000 granted of each currency, so a refusal can't be
    // due to missing money.
    for (QuoriChestItem& chest : garage.quoriChestItems) chest.priceAmount = 1;
    garage.misc.cardChestPerCoopTicket = 1;
    TitleData_Gacha gacha = TitleData::instance().gacha();
    for (AmountCost& row : gacha.legendary.costs) row.cost.amount = 1;
    TitleData::instance().Deserialize(
        {{"garage", WriteJson(garage)}, {"gacha", WriteJson(gacha)}, {"hashCode", "1"}});
    ReloadAccount();
    // Taken after the reload, so the comparison starts from what the server has.
    const std::vector<int> before = GetOwnedAmounts();
    buy();
    Wait(1);
    EXPECT_NE(ShownMessage().find(Texts::hasChangedText()), std::string::npos) << ShownMessage();
    CloseAllPopups();
    EXPECT_EQ(GetOwnedAmounts(), before);
    // The popups were closed after the message, so this attempt starts from the shop again and not
    // from the old offer.
    buy();
    Wait(1);
    CloseAllPopups();
    EXPECT_NE(GetOwnedAmounts(), before)
        << "the player has seen the new price, so the purchase should work now";
    ExpectSameAmountsOnServer();
  }
}

/// A purchase, or a request for the current tickets, is lost on its way to the server, but the next request
/// arrives. After the lost request has been repeated, the player must have paid exactly once.
TEST_F(ShopLimits, ARetriedRequestCountsTicketsOnce) {
  const int price = CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), 1);
  // The two cases spend one price each. The third price means that a double charge in the last
  // case could still be paid, and would show up as a wrong balance instead of a refusal.
  Grant(RewardType::CoopTicket, 3 * price);
  const auto buyChest = [=] {
    ShopComponent::BuyCardCoopChest(1, {PriceType::CoopTicket, price}, {}, {}, {}, {});
  };
  // In the first case the request for tickets is lost and the purchase follows it. In the second
  // the purchase is lost and a reload follows, which reports tickets that are not yet reduced.
  const struct {
    std::string_view lost;
    std::function<void()> sendRequests;
  } cases[] = {{"renewTickets",
                [=] {
                  LobbyComponent::RenewTickets({}, {});
                  buyChest();
                }},
               {"buyCardChest", [=] {
                  buyChest();
                  AccountReader::instance()->Reload();
                }}};
  for (const auto& [lost, sendRequests] : cases) {
    SCOPED_TRACE(lost);
    const int tickets = player.CoopTickets();
    AccountClient::Instance().SetTransport(
        [&, isLost = false](const ServiceRequest& request, const auto& done) mutable {
          const bool isTargetRequest = request.body.find('"' + std::string(lost) + '"') != std::string::npos;
          // The exchange returns the old value, so only the first matching request is answered
          // with an empty reply. That request is never queued, so the server doesn't see it, but
          // its repetition goes through.
          isTargetRequest && !std::exchange(isLost, true) ? done({}) : services.QueueRequest(request, done);
        });
    sendRequests();
    Wait(2);
    services.Connect(world);
    // Checked before the reload, because the client's own count must be right without the server
    // correcting it.
    EXPECT_EQ(player.CoopTickets(), tickets - price);
    CloseAllPopups();
    ExpectSameAmountsOnServer();
  }
}

/// If the server can't be reached when an advertisement ends, the player must see why they get no reward.
TEST_F(ShopLimits, AnAdvertisementWithoutARewardShowsTheReason) {
  InventoryTicket tickets = player.ticket;
  tickets.dh = 0;
  ChangeRecord(PlayerDataKey::ticket, tickets);
  // Three places in the game that offer an advertisement. The last one first has to open its popup
  // and let it appear before its button can be tapped.
  const std::function<void()> advertisements[] = {
      [this] { FindInShop<ShopAdItem>().OnClickAdButton(); },
      [this] { FindInShop<ShopCoinItem>().OnClick(); },
      [this] {
        const auto& popup = Spotlight::sceneCommand()->OpenPopup<DungeonMatchingPopup>(
            [](DungeonMatchingPopup& dungeon) { dungeon.SetPopup("D001", 1); });
        Wait(0.5f);
        Tap(ButtonFor("OnClickAdButton", popup).Object());
      }};
  for (const auto& watch : advertisements) {
    SCOPED_TRACE(&watch - advertisements);
    // Requests are answered with nothing and never queued, so the server doesn't learn that the
    // advertisement was watched.
    AccountClient::Instance().SetTransport([](const ServiceRequest&, const auto& done) { done({}); });
    watch();
    Wait(21);
    // The connection returns before the check, so the message must still be there afterwards, and
    // the next advertisement starts with a working server.
    services.Connect(world);
    Wait(1);
    EXPECT_NE(ShownMessage().find(Texts::answerLostText()), std::string::npos) << ShownMessage();
    CloseAllPopups();
  }
}

TEST_F(ShopLimits, APurchaseIsShownAfterALongOutage) {
  for (const auto& [function, buy] : PreparePurchases()) {
    SCOPED_TRACE(function);
    AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
      // Only replies to this purchase are lost. Other requests work normally, so the client can
      // still find out what the server has sold.
      const bool isLost = request.body.find("\"" + std::string(function) + "\"") != std::string::npos;
      // The server carries out the purchase in any case, and only the way back is cut. The player
      // has therefore paid although the client sees no confirmation.
      services.QueueRequest(request,
                            [=](const ServiceReply& reply) { done(isLost ? ServiceReply() : reply); });
    });
    const std::vector<int> before = GetOwnedAmounts();
    // A single attempt, unlike in the test with quick taps, followed by 21 seconds in which no
    // reply to it gets through.
    buy();
    Wait(21);
    EXPECT_NE(ShownMessage().find(Texts::answerLostText()), std::string::npos)
        << "the player should be told, or they might pay again";
    // Closes the message alone and not all popups, so that an offer left open beneath it would be
    // noticed in the next check.
    CloseFrontPopup();
    EXPECT_EQ(FrontPopupName(), "") << "the offer should have closed";
    // The purchase must show up although its replies are still being lost, since the normal
    // connection is not restored here.
    EXPECT_NE(GetOwnedAmounts(), before);
    ExpectSameAmountsOnServer();
  }
}

}  // namespace
}  // namespace Viza
