/*
 * Clicks chest buttons in the shop and checks what the player pays, receives and sees. Most tests
 * share a fixture that grants tickets and diamonds and finds a button by the operation it calls,
 * while the base fixture supplies waiting, popup and search helpers. A typical test notes balances
 * or card counts, clicks, waits for the reply, closes the popup and compares; some then reload the
 * account to compare with the server. Other tests move the clock, wrap the transport or script the
 * rewarded video to reach states a click alone can't produce.
 */
#include "core/popups/toast_message.h"
#include "engine/clock.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "lobby/shop/gacha_offer.h"
#include "lobby/shop/in_the_shop.h"
#include "lobby/shop/shop_legend_deals.h"
#include "lobby/shop/shop_legend_gacha_deal.h"
#include "lobby/shop/ticket_chest.h"
#include "online/accounts/account_client.h"
#include "online/platform/rewarded_video.h"
#include "player/player_data.h"
#include "popups/progression/single_unboxing_popup.h"
#include "popups/shop/probability_popup_item.h"
#include "records/player_keys.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/failures.h"

namespace Viza {
namespace {

/// A player in the shop who can pay for gacha chests.
class GachaChests : public InTheShop {
 protected:
  // Grants the sum of the legendary prices, so each of them can be paid once. The price test
  // relies on the remainder being too small for another ten chests.
  GachaChests() {
    for (const RewardType type : {RewardType::CoopTicket, RewardType::PlatinumTicket}) Grant(type, 1'000);
    for (const AmountCost& price : TitleData::instance().gacha().legendary.costs)
      Grant(RewardType::Diamond, price.cost.amount);
  }
  /// Returns the button that calls this operation.
  Button& ButtonFor(const Component& section, std::string_view operation, std::string_view argument = "") {
    // The argument must match as well as the name, because the buttons for one chest and for ten
    // call the same operation and differ only in "1" and "10".
    std::vector<Button*> buttons;
    section.Object().CollectHereAndBelow(buttons, true);
    for (Button* button : buttons)
      for (const TemplateHandler& handler : button->onClick.templateHandlers)
        if (handler.operation->name == operation && handler.argument == argument) return *button;
    // Throwing stops the test at the lookup, as there is no button that the returned reference
    // could point to.
    throw std::runtime_error("no such button");
  }
};

TEST_F(GachaChests, OpeningAChestCostsItsPrice) {
  auto& legendarySection = FindInShop<ShopLegendGachaDeal>();
  // The index follows the order in which the search finds the chests, so swapping them in the shop
  // would swap these two references.
  auto &quorin = FindInShop<TicketChest>(0), &platinum = FindInShop<TicketChest>(1);
  struct Case {
    Button& button;
    // A pointer to the getter lets the same loop read diamonds or either kind of ticket.
    int (PlayerData::*owned)() const;
    int price;
    std::string_view reveal;
  };
  const TitleData_Gacha& gacha = TitleData::instance().gacha();
  const int ten = gacha.legendary.costs.at(1).cost.amount;
  const Case cases[] = {
      {ButtonFor(legendarySection, "OpenGacha", "1"), &PlayerData::Diamonds,
       gacha.legendary.costs[0].cost.amount, "SingleUnboxingPopup"},
      {ButtonFor(legendarySection, "OpenGacha", "10"), &PlayerData::Diamonds, ten, "ChestUnboxingPopup"},
      {ButtonFor(quorin, "OpenGacha"), &PlayerData::CoopTickets, gacha.quorin.costs[0].cost.amount,
       "SingleUnboxingPopup"},
      {ButtonFor(platinum, "OpenGacha"), &PlayerData::PlatinumTickets, gacha.platinum.costs[0].cost.amount,
       "SingleUnboxingPopup"}};
  for (const auto& [button, owned, price, reveal] : cases) {
    SCOPED_TRACE(price);
    // Read again for each row, because the rows share one player and the first two both spend
    // diamonds.
    const int before = (player.*owned)(), cards = CountOwnedCards();
    button.Click();
    // If this tap also bought a chest, the balance would fall by twice the price and the check
    // against one price would fail.
    button.Click();  // a second quick tap
    Wait(1);
    EXPECT_EQ(CloseFrontPopup(), reveal);
    EXPECT_EQ((player.*owned)(), before - price);
    EXPECT_GT(CountOwnedCards(), cards);
    // The count after the reveal is kept so that the reload can show whether the server granted
    // the same cards as the client displayed.
    const int shown = CountOwnedCards();
    ReloadAccount();
    EXPECT_EQ((player.*owned)(), before - price) << "the server should have the same amount";
    EXPECT_EQ(CountOwnedCards(), shown);
  }
  const int diamonds = player.Diamonds();
  // The refusal below proves nothing if the player could still pay, so the test stops here in that
  // case.
  ASSERT_LT(diamonds, ten);
  ButtonFor(legendarySection, "OpenGacha", "10").Click();
  Wait(1);
  EXPECT_EQ(CloseFrontPopup(), "AlertPopup");
  ReloadAccount();
  EXPECT_EQ(player.Diamonds(), diamonds);
}

TEST_F(GachaChests, ALegendaryTowerTriggersAnOffer) {
  int offers = 0;
  // Counts the matching requests and still passes each one on, so the game keeps getting real
  // replies. The quotation marks keep longer names that merely contain this one from matching.
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
    offers += request.body.find("\"updateHotDeal\"") != std::string::npos;
    services.QueueRequest(request, done);
  });
  ButtonFor(FindInShop<ShopLegendGachaDeal>(), "OpenGacha", "10").Click();
  Wait(1);
  EXPECT_EQ(offers, 1) << "ten chests always contain a legendary tower, which should bring one offer";
}

TEST_F(GachaChests, AShortenedGuaranteeAppliesToTheNextChest) {
  // With a count of 30, for example, the texts for 35 and 29 openings must be equal: a player
  // already past a lowered count sees the same as one who is a single opening short of it.
  const int count = TitleData::instance().gacha().legendary.guarantees.front().count;
  const auto getGuaranteeTextAfter = [&](int opened) {
    PlayerData_Gacha gacha = player.gacha;
    gacha.legendary.guarantees = {0, 0, 0, opened};
    ChangeRecord(PlayerDataKey::gacha, gacha);
    return GachaOffer(GachaChestType::Legendary).GetGuaranteeTexts().front();
  };
  EXPECT_EQ(getGuaranteeTextAfter(count + 5), getGuaranteeTextAfter(count - 1));
}

TEST_F(GachaChests, TheChancesAreShownFromTheTop) {
  // The result belongs to the popup that is open at that moment, so the test calls this again
  // after closing instead of reusing the first list.
  const auto open = [this]() -> ScrollView& {
    GachaOffer(GachaChestType::Legendary).ShowProbabilities();
    Wait(0.5f);
    return *Spotlight::sceneCommand()->GetCurrentPopup()->Object().GetHereOrBelow<ScrollView>();
  };
  ScrollView& list = open();
  // A list too short to scroll would report position 0 in any case, and the final check would pass
  // without testing anything.
  ASSERT_GT(list.MaxPosition(), 0);
  list.SetPosition(list.MaxPosition());
  EXPECT_EQ(CloseFrontPopup(), "ProbabilityPopup");
  EXPECT_EQ(open().Position(), 0);
}

TEST_F(GachaChests, TheProbabilitiesChangeEachDay) {
  const auto show = [] { GachaOffer(GachaChestType::Legendary).ShowProbabilities(); };
  // Joins the text of the active labels into one string, so a change in a single percentage is
  // enough to make two results differ.
  const auto shown = [this] {
    Wait(0.5f);
    std::string words;
    for (const Label* label : AllActiveIn<Label>(Spotlight::sceneCommand()->GetCurrentPopup()->Object()))
      words += label->text.GetDisplayedText() + "\n";
    return words;
  };
  show();
  const std::string before = shown();
  // The popup stays open while the clock passes the daily change by one second, so the new text
  // must come from the popup updating itself.
  world.GetClock().SetUnixSeconds(TimeHelper::ToTimestamp(TimeHelper::NextDailyTime()) + 1);
  const std::string after = shown();
  EXPECT_NE(after, before) << "the probabilities should be different on the next day";
  CloseFrontPopup();
  // A newly opened popup must agree with the one that was updated while open.
  show();
  EXPECT_EQ(shown(), after);
}

TEST_F(GachaChests, QuickTapsDoNotCloseTheResult) {
  ButtonFor(FindInShop<ShopLegendGachaDeal>(), "OpenGacha", "1").Click();
  // Does nothing until the result is in front, so taps made before the reply arrives can't fail
  // the cast.
  const auto tap = [&] {
    if (FrontPopupName() == "SingleUnboxingPopup") FrontPopupAs<SingleUnboxingPopup>().OnCloseButtonPressed();
  };
  // The taps fall about 0.2, 0.4, 0.6 and 0.8 seconds after the click, and the result must survive
  // them all.
  for (int tapIndex = 0; tapIndex < 4; ++tapIndex) {
    Wait(0.2f);
    tap();
  }
  EXPECT_EQ(FrontPopupName(), "SingleUnboxingPopup");
  // After a further second the same tap must work, which shows that closing is only delayed and
  // not blocked.
  Wait(1);
  tap();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "");
}

TEST_F(GachaChests, AnAdvertisementOpensAChestOnceADay) {
  RewardedVideo& video = RewardedVideo::Instance();
  auto &quorin = FindInShop<TicketChest>(0), &platinum = FindInShop<TicketChest>(1);
  int shown = 0;
  video.opened.Add(&quorin, [&](const std::string&) { ++shown; });
  // Tells whether the attempt brought cards. It closes the popups left behind so that the next
  // attempt starts from the plain shop.
  const auto watch = [&](const Component& chest) {
    const int cards = CountOwnedCards();
    ButtonFor(chest, "OnClickAdButton").Click();
    Wait(1);
    while (!FrontPopupName().empty()) CloseFrontPopup();
    return CountOwnedCards() > cards;
  };
  // The unsuccessful attempts come first, because a successful one uses up the chest's
  // advertisement for the day.
  video.isReady = false;
  EXPECT_FALSE(watch(quorin));
  video.isReady = true;
  video.calls.SetResponse(SimulatedResponse::Fail);
  EXPECT_FALSE(watch(quorin));
  EXPECT_EQ(ToastMessage::instance()->Object().GetHereOrBelow<Label>(true)->text.GetDisplayedText(),
            Texts::unknownReason());
  video.calls.SetResponse(SimulatedResponse::Succeed);
  EXPECT_TRUE(watch(quorin)) << "failed advertisements must not count";
  EXPECT_FALSE(watch(quorin));
  EXPECT_EQ(shown, 1) << "no advertisement should be shown without a reward";
  EXPECT_TRUE(watch(platinum)) << "each chest should have its own advertisement";
  PlayerData_Gacha yesterday = player.gacha;
  // Moves the last viewing back by 86,400 seconds, which is one day, so the clock can stay as it
  // is.
  yesterday.quorin.adWatchedAt -= 86'400;
  ChangeRecord(PlayerDataKey::gacha, yesterday);
  EXPECT_TRUE(watch(quorin));
}

TEST_F(GachaChests, ALateReplyOpensNoPopupInAnotherScene) {
  ButtonFor(FindInShop<ShopLegendGachaDeal>(), "OpenGacha", "1").Click();
  // Counted before any wait, so the reply is still outstanding when the scene changes. The cards
  // must arrive all the same, only without a popup.
  const int cards = CountOwnedCards();
  world.GetStage().LoadScene("HomeScene");
  RunFrames(3);
  Wait(0.2f);
  EXPECT_GT(CountOwnedCards(), cards);
  EXPECT_EQ(FrontPopupName(), "");
}

TEST_F(GachaChests, TheFeaturedTowersChangeEachDay) {
  const auto& section = FindInShop<ShopLegendGachaDeal>();
  // The sprite names of the active buttons stand for what the section shows, so no particular
  // tower has to be named here.
  const auto pictures = [&] {
    std::string names;
    for (const Button* button : AllActiveIn<Button>(section.Object())) names += button->sprite.Name() + " ";
    return names;
  };
  const std::string today = pictures();
  world.GetClock().SetUnixSeconds(world.GetClock().UnixSeconds() + 86'400);
  RunFrames(2);
  EXPECT_NE(pictures(), today);
}

TEST_F(GachaChests, LegendDealsHaveLimitedFreeRefreshes) {
  auto& section = FindInShop<ShopLegendDeals>();
  EXPECT_FALSE(section.Object().IsActiveInScene()) << "beginners shouldn't see these deals";
  TitleData::instance().Deserialize({{"constants", R"({"general": {"sldo": true, "minsldt": 0}})"}});
  // Raised by hand after the constants change, so that the section decides again whether to show
  // itself.
  player.LegendDealChanged.Raise();
  EXPECT_TRUE(section.Object().IsActiveInScene());
  const int coins = player.Coins();
  // The number of free refreshes is taken from the length of the daily deals' price list, and the
  // button must be disabled once they are used up.
  for (std::size_t i = 0; i < TitleData::instance().garage().misc.coinForRefreshDailyDeal.size(); ++i) {
    const int updatedAt = player.legend_deal->updatedAt;
    section.OnClickRefreshButton();
    Wait(1);
    EXPECT_EQ(player.Coins(), coins);
    // Unchanged coins would also fit a refresh that did nothing, so the later time is what proves
    // that it took place.
    EXPECT_GT(player.legend_deal->updatedAt, updatedAt);
    ReloadAccount();
    EXPECT_EQ(player.Coins(), coins) << "the server should have the same amount";
  }
  EXPECT_FALSE(ButtonFor(section, "OnClickRefreshButton").interactable);
}

// A share of 0.000123456 is 0.0123456 percent, which is cut to 0.012%. Trailing zeros are dropped,
// so 0.5 gives 50% and not 50.000%.
TEST(Probabilities, HaveUpToThreeDecimals) {
  for (const auto& [share, text] :
       {std::pair{0.000123456f, "0.012%"}, std::pair{0.5f, "50%"}, std::pair{0.025f, "2.5%"},
        std::pair{1.0f / 3, "33.333%"}, std::pair{0.0f, "0%"}})
    EXPECT_EQ(ProbabilityPopupItem::ToPercent(share), text);
}

}  // namespace
}  // namespace Viza
