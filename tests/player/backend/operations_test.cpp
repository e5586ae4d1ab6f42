/*
 * Runs the player-facing backend operations against a test account and checks that what the client
 * displays agrees with what the account holds. The main test walks a table of operations: it
 * performs one, waits a few frames, describes the displayed data as text lines, reloads the
 * account and compares the two descriptions. The remaining tests cover refusals, lost replies, an
 * unreachable server, outdated title data, cached profiles and season changes. They share the
 * fixture's account, so data written before StartClient is the starting point that the client
 * loads, and replies arrive while RunFrames is running.
 */
#include "player/backend/cloud_script_error.h"
#include "player/backend/deck_component.h"
#include "player/backend/dungeon_component.h"
#include "player/backend/gacha_component.h"
#include "player/backend/in_app_ad_component.h"
#include "player/backend/lobby_component.h"
#include "player/backend/quest_component.h"
#include "player/backend/rich_player.h"
#include "player/backend/season_component.h"
#include "player/backend/shop_component.h"
#include "player/changes/player_cache.h"
#include "player/player_progress.h"
#include "records/player_profile.h"
#include "rules/battles/coop_rule.h"
#include "rules/player_types.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Returns the account's data as displayed to the player.
std::vector<std::string> DescribeDisplayedData(const PlayerData& player) {
  std::vector<std::string> all;
  // Joins a label and the value's JSON into one line, so values of quite different types can be
  // compared as plain strings.
  const auto add = [&](std::string_view name, const auto& value) {
    all.push_back(std::string(name) + " " + WriteJson(value));
  };
  add("nickname", player.player.nickname);
  add("coins", player.Coins());
  add("diamonds", player.Diamonds());
  add("ruby", player.Ruby());
  add("co-op tickets", player.CoopTickets());
  add("platinum tickets", player.PlatinumTickets());
  add("mirror tickets", player.MirrorTickets());
  add("admissions", player.CoopAdmissionTickets());
  add("hearts", player.DungeonHearts());
  add("crowns", player.SeasonCrowns());
  add("free tiers", player.season.EarnedFreeRewards);
  add("pass", player.season.PassQuori);
  add("trophies", player.BattleTrophy());
  add("trophy road", player.earned);
  // Uses the tower's type as the label and describes just its count. A changed class level doesn't
  // show up here, so a test of upgrades has to check ClassLevel itself.
  for (const InventoryViza& tower : player.NormalTowers()) add(NameOf(tower.VizaType), tower.Count);
  add("kings", player.KingTowers());
  add("emoticons", player.emoticons);
  add("progress", player.gameProgress);
  add("guidance", player.guidance);
  add("attendance", player.attendance);
  add("dungeon", player.dungeon);
  add("legendary chests", player.gacha.legendary.totalBought);
  // Works on a copy, so the calls below can't alter the player's own data, which is const here.
  auto advertisements = player.inAppAd;
  add("coins for watching", advertisements.coinAdTimestamp);
  add("battle buff", advertisements.GetBuff(AdBuffTypes::BattleCoinBonus));
  add("daily deal", player.dailyDeal);
  add("free diamonds", player.freeDiamondDeal);
  add("letters", player.inbox);
  return all;
}

// Compares the lists as sets of lines: a line is reported if the other list doesn't contain it,
// whatever its position or number of repeats. For example, shown "coins 5" against held "coins 7"
// gives one "shown" line and one "held" line. An empty result means that neither side has a line
// the other lacks.
std::string DescribeDifference(const std::vector<std::string>& shown, const std::vector<std::string>& held) {
  std::string text;
  for (const std::string& line : shown)
    if (!std::ranges::count(held, line)) text += "\nshown: " + line;
  for (const std::string& line : held)
    if (!std::ranges::count(shown, line)) text += "\nheld:  " + line;
  return text;
}

// Holds a plain function pointer, so the lambdas in the table can't capture anything. Whatever
// they need comes from the parameters or from the global instances.
struct Operation {
  const char* name;
  /// Calls the operation; `done` is called after a success.
  void (*call)(Component& host, const std::function<void()>& done);
};

// Takes any arguments, so it fits error callbacks of different signatures. Tests that expect a
// refusal also pass it as the success callback.
constexpr auto kFailOnError = [](const auto&...) { ADD_FAILURE() << "the operation was refused"; };

// Adapts a callback without arguments to operations that report a result. The returned lambda owns
// its copy of `done`, so it stays usable after the table entry has returned.
const auto kIgnoreArguments = [](std::function<void()> done) {
  return [done = std::move(done)](const auto&...) { done(); };
};

// The entries run from top to bottom on one account, and the effects of each stay in place for the
// next. Moving an entry can therefore break a later one, as with the two inbox entries or the
// missions from 101 to 105.
const Operation kOperations[] = {
    {"BuyChangeNickname",
     [](auto&, auto& done) {
       // Copied into the callback below, because the reply is handled after this lambda has
       // returned.
       const int price = TitleData::instance().garage().misc.diamondForChangeNickname;
       LobbyComponent::BuyChangeNickname(
           "Newman", price,
           [=](const std::string&, bool isFree) {
             if (!isFree) PlayerCache::instance().UpdateDiamonds(-price);  // OpenMakeNickNamePopup does this
             done();
           },
           kFailOnError);
     }},
    {"EarnTrophyReward",
     [](auto&, auto& done) {
       // Takes the trophy value from the account's own list, which must not be empty, so the test
       // doesn't depend on particular title data.
       LobbyComponent::EarnTrophyReward(PlayerData::instance().trophyRewards.front().trophy,
                                        kIgnoreArguments(done), kFailOnError);
     }},
    {"ReadInboxSingle",
     [](auto&, auto& done) {
       // Reads "b" alone, which leaves mail "a" for the next entry to collect.
       LobbyComponent::ReadInbox(MailReadType::Single, "b", kIgnoreArguments(done), kFailOnError);
     }},
    {"ReadInboxAll",
     [](auto&, auto& done) {
       LobbyComponent::ReadInbox(MailReadType::All, "", kIgnoreArguments(done), kFailOnError);
     }},
    {"UpdateInbox", [](auto&, auto& done) { LobbyComponent::UpdateInbox(done, kFailOnError); }},
    {"ConsumeMirrorModeTicket",
     [](auto&, auto& done) { LobbyComponent::ConsumeMirrorModeTicket({}, done, kFailOnError); }},
    {"ReturnMirrorModeTicket",
     [](auto&, auto& done) {
       // A ticket has to be used before it can be returned. This first call gets an empty success
       // callback, so that `done` is counted once, for the return.
       LobbyComponent::ConsumeMirrorModeTicket({}, {}, kFailOnError);
       LobbyComponent::ReturnMirrorModeTicket({}, done, kFailOnError);
     }},
    {"MirrorModeTicketBuyAndUse",
     [](auto&, auto& done) { LobbyComponent::MirrorModeTicketBuyAndUse({}, done, kFailOnError); }},
    {"RenewTicketsAfterUse",
     [](auto&, auto& done) {
       // Uses a ticket first, so that the renewal is tested on an account with a recently spent
       // one. Its success isn't counted.
       LobbyComponent::ConsumeMirrorModeTicket({}, {}, kFailOnError);
       LobbyComponent::RenewTickets(done, kFailOnError);
     }},
    {"RefillDungegonHeart",
     [](auto&, auto& done) {
       LobbyComponent::RefillDungegonHeart({}, kIgnoreArguments(done), kFailOnError);
     }},
    {"EarnDungeonHeart",
     [](auto&, auto& done) {
       LobbyComponent::EarnDungeonHeart(1, true, kIgnoreArguments(done), kFailOnError);
     }},
    {"CoopTicketRefill",
     [](auto&, auto& done) {
       // The last callback stands for an outcome that must not occur here, so running it fails the
       // test.
       LobbyComponent::CoopTicketRefill({}, done, kFailOnError, [] { ADD_FAILURE(); });
     }},
    {"CoopTicketAddValue",
     [](auto&, auto& done) { LobbyComponent::CoopTicketAddValue(1, true, done, kFailOnError); }},
    {"EarnSupportDeal",
     [](auto&, auto& done) { LobbyComponent::EarnSupportDeal(kIgnoreArguments(done), kFailOnError); }},
    {"UpdateSetting", [](auto&, auto& done) { LobbyComponent::UpdateSetting(done, kFailOnError); }},
    {"GetGlobalLeaderboard",
     [](auto&, auto& done) {
       LobbyComponent::GetGlobalLeaderboard(1, kIgnoreArguments(done), kFailOnError);
     }},
    {"GetGlobalLeaderboardWithKey",
     [](auto&, auto& done) {
       LobbyComponent::GetGlobalLeaderboardWithKey(1, true, 0, kIgnoreArguments(done), kFailOnError);
     }},

    {"RequestMainQuestDone",
     [](auto&, auto& done) {
       // Looks up the current main quest at the time of the call. The pointer is dereferenced
       // unchecked, so the account must still have such a quest at this point in the table.
       QuestComponent::RequestMainQuestDone(QuestHelper::GetCurrentMainQuest()->id, kIgnoreArguments(done),
                                            kFailOnError);
     }},
    {"RequestAchievementDone",
     [](auto&, auto& done) {
       QuestComponent::RequestAchievementDone(AchievementType::WinCount, 0, kIgnoreArguments(done),
                                              kFailOnError);
     }},
    {"RequestDailyAttendance",
     [](auto&, auto& done) {
       // Claims exactly the attendance day that the client holds as its current one, rather than a
       // fixed day.
       const PlayerAttendance& next = PlayerData::instance().attendance;
       QuestComponent::RequestDailyAttendance(next.attendanceId, next.dayIndex, kIgnoreArguments(done),
                                              kFailOnError);
     }},
    {"RequestQuestDone_New",
     [](auto&, auto& done) {
       // Needs quest_daily to be set and to contain at least one quest. The test requests the
       // daily quests before it goes through the table.
       QuestComponent::RequestQuestDone_New(NewQuestFrequencyType::Daily,
                                            PlayerData::instance().quest_daily->quests.front().id,
                                            kIgnoreArguments(done), kFailOnError);
     }},
    {"RequestRefreshQuest",
     [](auto&, auto& done) {
       QuestComponent::RequestRefreshQuest(NewQuestFrequencyType::Weekly, 1, 2, kIgnoreArguments(done),
                                           kFailOnError);
     }},
    {"CompleteQuestLargeAdBox",
     [](auto&, auto& done) {
       QuestComponent::CompleteQuestLargeAdBox(kIgnoreArguments(done), kFailOnError);
     }},
    {"RequestSevenDaysMissionDone",
     [](auto&, auto& done) {
       QuestComponent::RequestSevenDaysMissionDone(101, kIgnoreArguments(done), kFailOnError);
     }},
    {"RequestSevenDaysMissionClaimReward",
     [](auto&, auto& done) {
       // Completes the missions that the previous entry left open: 101 was done there, and 102 to
       // 105 follow here, before the reward is claimed. Their successes go to an empty callback,
       // so `done` still runs once, for the claim.
       for (const int mission : {102, 103, 104, 105})
         QuestComponent::RequestSevenDaysMissionDone(mission, kIgnoreArguments([] {}), kFailOnError);
       QuestComponent::RequestSevenDaysMissionClaimReward(1, kIgnoreArguments(done), kFailOnError);
     }},
    {"RequestDoneGuidance",
     [](auto&, auto& done) {
       QuestComponent::RequestDoneGuidance(GuidanceTrigger::First, done, kFailOnError);
     }},

    {"EarnSeasonFree",
     [](auto&, auto& done) {
       // Checks the arguments passed to the callback as well, since they tell the caller which
       // kind of reward was given.
       SeasonComponent::EarnSeasonFree(
           0, RewardType::Coin,
           [done](bool isQuori, RewardType type, const AddedResult&) {
             EXPECT_TRUE(!isQuori && type == RewardType::Coin);
             done();
           },
           kFailOnError);
     }},
    {"PassSeasonTier",
     [](auto&, auto& done) {
       // As with the nickname, the price is fixed before the call, so that the callback deducts
       // the same amount that was offered to the server.
       const int price = TitleData::instance().season().priceForUnlock;
       SeasonComponent::PassSeasonTier(
           price,
           [=] {
             PlayerCache::instance().UpdateDiamonds(-price);  // SeasonTierItem does this
             done();
           },
           kFailOnError);
     }},

    {"BuyDailyDeal",
     [](auto&, auto& done) {
       // The index and the price must describe the same offer, so both refer to entry 1 of the
       // deal that the client currently holds.
       const CommonReward& offer = PlayerData::instance().dailyDeal->deals[1];
       ShopComponent::BuyDailyDeal(1, {offer.price, offer.priceAmount}, {}, kIgnoreArguments(done),
                                   kFailOnError);
     }},
    {"BuyQuoriChest",
     [](auto&, auto& done) {
       const QuoriChest& offer = PlayerData::instance().quoriChests[1];
       ShopComponent::BuyQuoriChest(1, {offer.price, offer.priceAmount}, {}, kIgnoreArguments(done),
                                    kFailOnError);
     }},
    {"BuyCoins",
     [](auto&, auto& done) {
       ShopComponent::BuyCoins(TitleData::instance().garage().misc.coinShopCoins.front().diamond, {},
                               kIgnoreArguments(done), kFailOnError);
     }},
    {"BuyCardCoopChest",
     [](auto&, auto& done) {
       // The 2 used to calculate the price must match the 2 passed to the purchase below, or the
       // offered price would belong to another chest.
       const PriceAmount price{PriceType::CoopTicket,
                               CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), 2)};
       ShopComponent::BuyCardCoopChest(2, price, {}, kIgnoreArguments(done), kFailOnError);
     }},
    {"BuyEmoticon",
     [](auto&, auto& done) {
       ShopComponent::BuyEmoticon(PlayerData::instance().emoticon_deal.deals.front(), {}, done, kFailOnError);
     }},
    {"RenewDailyDealByQuest",
     [](auto&, auto& done) { ShopComponent::CheckDailyDeal(kIgnoreArguments(done), kFailOnError); }},
    {"EarnFreeDiamondDeal",
     [](auto&, auto& done) {
       // Passes the deal's own update time, which identifies the version of the deal being
       // claimed.
       ShopComponent::EarnFreeDiamondDeal(PlayerData::instance().freeDiamondDeal->updatedAt,
                                          kIgnoreArguments(done), kFailOnError);
     }},
    {"CheckBonusPromotion",
     [](auto&, auto& done) { ShopComponent::CheckBonusPromotion(kIgnoreArguments(done), kFailOnError); }},

    {"EarnDungeonReward",
     [](auto&, auto& done) {
       // "D001" with level 0 matches the completed level that the test writes to the account
       // beforehand.
       DungeonComponent::EarnDungeonReward(EarnDungeonRewardType::Dungeon, "D001", 0, kIgnoreArguments(done),
                                           kFailOnError);
     }},

    {"CheckGacha",
     [](auto& host, auto& done) { host.StartRoutine(GachaComponent::CheckGacha(done, kFailOnError)); }},
    {"OpenGachaForDiamonds",
     [](auto& host, auto& done) {
       // The amount and the cost are a pair and must come from the same entry. OpenGacha returns a
       // routine, which does its work once the host has started it.
       const AmountCost& cost = TitleData::instance().gacha().legendary.costs.front();
       host.StartRoutine(GachaComponent::OpenGacha(GachaChestType::Legendary, cost.amount, cost.cost, false,
                                                   {}, kIgnoreArguments(done), kFailOnError));
     }},
    {"OpenGachaForTickets",
     [](auto& host, auto& done) {
       const AmountCost& cost = TitleData::instance().gacha().platinum.costs.front();
       host.StartRoutine(GachaComponent::OpenGacha(GachaChestType::Platinum, cost.amount, cost.cost, false,
                                                   {}, kIgnoreArguments(done), kFailOnError));
     }},

    {"ActiveAdBuffAsync",
     [](auto& host, auto& done) {
       host.StartRoutine(
           InAppAdComponent::ActiveAdBuffAsync(AdBuffTypes::BattleCoinBonus, done, kFailOnError));
     }},
    {"BuyAdCoins",
     [](auto& host, auto& done) {
       host.StartRoutine(InAppAdComponent::BuyAdCoins(0, kIgnoreArguments(done), kFailOnError));
     }},
};

// Adds to the rich test player a builder for mails and a way to reload the account for comparison.
class OperationsTest : public RichPlayer {
 protected:
  // Builds a mail with a single reward of 7 units of the given type.
  static Mail MakeMail(const std::string& id, RewardType type) {
    return {
        .id = id, .rewards = {{.type = type, .amount = 7}}, .expiredAt = 2'000'000'000, .duration = 1'000};
  }
  // Reloads the account into the same player object that the game displays, then describes it.
  // This overwrites the client's own view, so a caller who wants to compare the two must describe
  // the displayed data beforehand.
  std::vector<std::string> RefreshAndDescribeData() {
    AuthManager::instance().RefreshPlayerData(
        [](RequestResult result) { EXPECT_EQ(result, RequestResult::Succeeded); });
    RunFrames(5);
    return DescribeDisplayedData(player);
  }
};

/// After each operation, the game must display the same data as the account contains.
TEST_F(OperationsTest, DisplayedDataMatchesTheAccount) {
  // Two mails are needed: one for the entry that reads a single mail and one for the entry that
  // reads the rest.
  Write(PlayerDataKey::inbox,
        Inbox{.unread = {MakeMail("a", RewardType::Coin), MakeMail("b", RewardType::Diamond)}});
  Write(PlayerDataKey::dungeon, PlayerData_Dungeon{.completedDungeonLevels = {{"D001", 0}}});
  Write(".support_deal",
        PlayerData_SupportDeal{.activated = true, .rewards = {{.type = RewardType::Coin, .amount = 50}}});
  // Reads the stored tickets first and changes two fields, so the other amounts given to the rich
  // player are kept.
  auto tickets = Read<InventoryTicket>("ticket");
  tickets.CoopAdmission = tickets.dh = 1;
  Write(PlayerDataKey::ticket, tickets);
  // These calls go to the server before the client starts, so that the account already has its
  // quests and missions when it is loaded.
  Call("checkQuestDaily");
  Call("checkQuestLargeAdBox");
  Call("checkSevenDaysMission");
  CompleteAllProgress();
  StartClient();
  QuestComponent::CheckQuestDaily({}, kFailOnError);
  QuestComponent::CheckSevenDaysMission({}, kFailOnError);
  RunFrames(5);
  // Brings the display and the account into line once before the loop. Otherwise, a difference
  // left by the setup would be blamed on the first operation.
  RefreshAndDescribeData();

  // One host serves the whole table, because the gacha and advertisement routines need a living
  // component to run on.
  Component& host = NewObject("Host").Add<Component>();
  for (const Operation& operation : kOperations) {
    // Names the operation in any failure message from this iteration.
    SCOPED_TRACE(operation.name);
    int times = 0;
    operation.call(host, [&times] { ++times; });
    RunFrames(5);
    // Exactly one call is expected, so both a missing and a repeated success are caught.
    EXPECT_EQ(times, 1);
    // Must be taken before the reload in the next statement, which replaces the displayed data
    // with the account's.
    const std::vector<std::string> shown = DescribeDisplayedData(player);
    const std::string difference = DescribeDifference(shown, RefreshAndDescribeData());
    EXPECT_TRUE(difference.empty()) << difference;
  }
}

// Covers two refusals by the server and one lost connection. Here kFailOnError is the success
// callback, so an unexpected success fails the test.
TEST_F(OperationsTest, FailuresReportAReasonAndChangeNothing) {
  StartClient();
  const std::vector<std::string> before = DescribeDisplayedData(player);
  std::vector<std::string> reasons;
  const ErrorAction note = [&](const std::string& reason) { reasons.push_back(reason); };
  const auto readMissingMail = [&] {
    LobbyComponent::ReadInbox(MailReadType::Single, "none", kFailOnError, note);
  };
  int finished = 0;
  // The last callback counts purchases that have ended, whether or not they succeeded. Offer 77
  // doesn't exist, so the server refuses it when it can be reached.
  const auto buy = [&] { ShopComponent::BuyDailyDeal(77, {}, {}, kFailOnError, note, [&] { ++finished; }); };
  readMissingMail();
  buy();
  RunFrames(5);
  isServerDown = true;
  buy();
  // During these 1,050 frames, the count stays at 1, from the purchase made while the server was
  // up. The second purchase can't end yet, because its outcome is unknown until the account is
  // read again.
  RunFrames(50 * 21);
  EXPECT_EQ(finished, 1) << "the second purchase should wait until the account can be read";
  isServerDown = false;
  RunFrames(100);
  // The order matters: the mail and the first purchase are refused by the server, and the purchase
  // made while the server was down reports the connection.
  EXPECT_EQ(reasons, (std::vector<std::string>{"no such mail", "no such offer", "ConnectionError"}));
  EXPECT_EQ(finished, 2);
  EXPECT_EQ(DescribeDisplayedData(player), before);
}

TEST_F(OperationsTest, DoNotMarkANewDealAsSold) {
  StartClient();
  // A reference to the client's live deal, so that the change below is seen by the code that
  // handles the reply.
  auto& deal = *player.dailyDeal;
  bool isBought = false;
  ShopComponent::BuyDailyDeal(
      1, {deal.deals[1].price, deal.deals[1].priceAmount}, {}, [&](const auto&) { isBought = true; },
      kFailOnError);
  ++deal.updatedAt;  // the deal is renewed before the reply arrives
  RunFrames(5);
  EXPECT_TRUE(isBought);
  // The purchase itself succeeds, but it belongs to the old deal. If the reply were applied by
  // index alone, offer 1 of the renewed deal would wrongly appear as sold.
  EXPECT_FALSE(deal.deals[1].collected);
}

TEST_F(OperationsTest, WaitForCurrentAccountDataAfterALostReply) {
  const int price = TitleData::instance().garage().misc.coinShopCoins.front().diamond;
  StartClient();
  bool areRepliesLost = true;  // the replies to the purchase and to later calls
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
    // The server handles the request before its reply is dropped, so the purchase takes effect
    // although the client gets an empty reply. The flag is captured by reference and can be
    // switched during the test.
    const ServiceReply reply = services.Handle(request, now);
    done(areRepliesLost ? ServiceReply{} : reply);
  });
  const int diamonds = player.Diamonds();
  std::string log;
  ShopComponent::BuyCoins(price, {}, kFailOnError, [&] { log += "lost, "; });
  RunFrames(50 * 21);
  ShopComponent::BuyCoins(price, {}, [&](const AddedResult&) { log += "bought"; }, kFailOnError);
  RunFrames(5);
  // Neither callback has run: the first purchase waits for readable account data before reporting
  // its failure, and the second waits behind it.
  EXPECT_EQ(log, "");
  EXPECT_EQ(player.Diamonds(), diamonds);
  areRepliesLost = false;
  RunFrames(300);
  EXPECT_EQ(log, "lost, bought");
  // Both purchases were charged, once each, although the first was reported as lost. Starting with
  // 1,000 diamonds and a price of 80, the display must end at 840, which shows that the account
  // was read again.
  EXPECT_EQ(player.Diamonds(), diamonds - 2 * price);
}

/// If the title data has been edited since the game loaded it, a purchase must be refused. A reward can still
/// be claimed, because the game loads the new title data and repeats the call.
TEST_F(OperationsTest, OutdatedContentBlocksPurchasesNotRewards) {
  StartClient();
  bool isTitleDataUnreadable = false;  // the new title data can't be loaded
  int callCount = 0;                   // number of calls for rewards and purchases
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
    // Requests whose body isn't a script call get an empty name. They are passed on to the server
    // uncounted.
    const auto call = ReadJson<ExecuteCloudScript>(request.body);
    const std::string function = call ? call->FunctionName : "";
    // Answers with status 0 without asking the server, so the client can't obtain the new content.
    if (function == "getTitleData" && isTitleDataUnreadable) return done({.status = 0});
    callCount += function == "earnTrophyReward" || function == "activeAdBuff" || function == "buyCoins" ||
                 function == "buyChangeNickname";
    done(services.Handle(request, now));
  });
  std::string events;
  // Makes a callback that appends its label to the events. The label is copied because the
  // callback outlives this call, while `events` is shared by reference.
  const auto record = [&](std::string what) { return [&, what](const auto&...) { events += what + ", "; }; };
  const ErrorAction onError = [&](const std::string& reason) { record(reason)(); };
  // The step selects a trophy reward. The cases use different steps, so that the second doesn't
  // try to claim what the first has already taken.
  const auto take = [&](std::size_t step) {
    LobbyComponent::EarnTrophyReward(player.trophyRewards[step].trophy, record("won"), onError,
                                     record("end"));
  };
  Component& window = NewObject("Window").Add<Component>();
  const auto watch = [&](AdBuffTypes type) {
    return window.StartRoutine(InAppAdComponent::ActiveAdBuffAsync(
        type, record("won"), [&](const CloudScriptError& error) { record(error.Reason)(); }));
  };
  RoutineHandle watching;
  const std::string refusal = std::string(kContentOutdated) + ", ";
  // The expected call count tells a repeated call from a single one: 2 means that the first
  // attempt was refused and the call was repeated, 1 that the refusal was final. When the new
  // content can't be read, 2 calls are still expected, followed by the refusal.
  const struct {
    const char* what;
    std::function<void()> call;
    bool isTitleDataUnreadable;
    int callCount;
    std::string events;
  } cases[] = {
      {"claiming a reward", [&] { take(0); }, false, 2, "won, end, "},
      {"claiming a reward, but the new content can't be read", [&] { take(1); }, true, 2, refusal + "end, "},
      {"a buff for an advertisement", [&] { watching = watch(AdBuffTypes::BattleCoinBonus); }, false, 2,
       "won, "},
      {"a buff, but the new content can't be read", [&] { watching = watch(AdBuffTypes::BattleTrophyBonus); },
       true, 2, refusal},
      {"a buff, and the window closes",
       [&] {
         // The window is destroyed right after the routine starts, yet the call must still be
         // repeated and the buff won. This has to stay the last case that uses the window. The
         // buff type is free to use because the case before it was refused.
         watch(AdBuffTypes::BattleTrophyBonus);
         Destroy(&window);
       },
       false, 2, "won, "},
      {"a purchase",
       [&] {
         // The price is read when the case runs, from the title data that the client holds at that
         // moment.
         const int price = TitleData::instance().garage().misc.coinShopCoins.front().diamond;
         ShopComponent::BuyCoins(price, {}, record("bought"), onError);
       },
       false, 1, refusal},
      {"something free", [&] { LobbyComponent::BuyChangeNickname("Quillon", 0, record("named"), onError); },
       false, 2, "named, "},
  };
  for (const auto& [what, call, isLost, times, expected] : cases) {
    SCOPED_TRACE(what);
    // Gives the client a hash that differs from the server's, so its content counts as outdated.
    // This is repeated for each case, because an earlier case may have loaded the current title
    // data.
    TitleData::instance().Deserialize({{std::string(TitleDataKey::HashCode), "1"}});
    isTitleDataUnreadable = isLost;
    callCount = 0;
    events.clear();
    call();
    // A case with unreadable content gets 3,000 frames instead of 20, since the refusal is
    // reported after the attempts to load the content have been given up.
    RunFrames(isLost ? 50 * 60 : 20);
    EXPECT_EQ(callCount, times);
    EXPECT_EQ(events, expected);
    // A finished or refused buff must not leave its routine waiting. Cases that don't set the
    // handle check the last one that was set.
    EXPECT_FALSE(watching.IsRunning());
  }
}

TEST_F(OperationsTest, UpgradeOnlyOwnedTowers) {
  // Grants the tower before the client starts, so that it is owned and has enough cards for the
  // upgrades below.
  Call("testGrant",
       WriteJson(MailReward{.type = RewardType::Viza, .amount = 16, .towerType = VizaType::Fire}));
  StartClient();
  std::string log;
  DeckComponent::UpgradeNormalTower(VizaType::Joker, 0, kFailOnError, [&] { log += "not owned, "; });
  DeckComponent::UpgradeKingTower(KingTowerType::None, 0, kFailOnError, [&] { log += "nor the king, "; });
  // Checked before any frame has run, so the refusals must come from the client itself, during the
  // call.
  EXPECT_EQ(log, "not owned, nor the king, ") << "both should be refused without a request";
  DeckComponent::UpgradeNormalTower(
      VizaType::Fire, RarityRule::GetQuickCostCoin(Rarity::Common, 1, 1), [&] { log += "one up, "; },
      kFailOnError);
  // Requested before the first upgrade has been answered, so its price already assumes level 2.
  // The levels go from 1 to 2 with the first call and from 2 to 4 with this one.
  DeckComponent::UpgradeQuickNormalTower(
      VizaType::Fire, 2, RarityRule::GetQuickCostCoin(Rarity::Common, 2, 2), [&] { log += "two up"; },
      kFailOnError);
  RunFrames(3);
  EXPECT_EQ(log, "not owned, nor the king, one up, two up");
  // Reloads the account, so that the level checked next is the stored one and not merely the
  // client's own update.
  RefreshAndDescribeData();
  EXPECT_EQ(player.GetTower(VizaType::Fire).ClassLevel, 4);
}

TEST_F(OperationsTest, ProfilesOfOtherPlayersAreCached) {
  // The id is kept because signing in as "one" below makes that account the current one. The
  // writes in between belong to "two".
  const std::string other = SignIn("two").PlayFabId;
  Call("register", R"({"Language":"2"})");
  Write(PlayerDataKey::player, PlayerData_Player{.nickname = "Neighbour"});
  SignIn("one");
  StartClient();
  AddTemplate("scenes/Small", R"x(
      <Object component="SmallScene">
        <Canvas name="Canvas" ref="canvas"><Object name="Popups" anchor="fill"/></Canvas>
      </Object>)x");
  world.GetStage().LoadScene("Small");  // the scene's cache keeps the profiles
  RunFrames(2);
  Component& host = NewObject("Host").Add<Component>();
  std::vector<std::string> names;
  // Asks for one profile and runs a few frames. A failure is noted as "-", so the list also
  // records the order of the outcomes.
  const auto ask = [&](const std::string& id) {
    host.StartRoutine(LobbyComponent::GetProfileAsync(
        id, [&](const PlayerProfileData& profile) { names.push_back(profile.nickname); },
        [&] { names.push_back("-"); }));
    RunFrames(3);
  };
  // Loads the neighbour's profile while the server is up. The same request must then succeed from
  // the cache with the server down, and the player's own profile must need no server either. An
  // unknown id has no such source and ends as "-".
  ask(other);
  isServerDown = true;
  ask(other);
  ask(*PlayFabAuthService::PlayFabId);
  ask("nobody");
  RunFrames(50 * 21);
  EXPECT_EQ(names, (std::vector<std::string>{"Neighbour", "Neighbour", "Rich", "-"}));
}

TEST_F(OperationsTest, UnclaimedSeasonRewardsArriveByMail) {
  auto season = Read<PlayerData_Season>("season");
  // Makes the stored season the one before the current, so the client finds a finished season when
  // it starts. The crowns are enough for five rewards, none of which has been claimed here.
  --season.Number;
  season.Crowns = 5 * TitleData::instance().season().crownsPerReward;
  Write("season", season);
  StartClient();
  // The inbox may already contain mails, so the test looks for an increase rather than a fixed
  // number.
  const std::size_t mailsBefore = player.inbox.unread.size();
  NewObject("Host").Add<Component>().StartRoutine(SeasonComponent::EndOfSeason({}, kFailOnError));
  RunFrames(10);
  EXPECT_GT(player.inbox.unread.size(), mailsBefore);
}

TEST_F(OperationsTest, SeasonChangesReduceTrophies) {
  auto season = Read<PlayerData_Season>("season");
  // Puts the account one season behind, which is what makes a reset due.
  --season.Number;
  Write("season", season);
  StartClient();
  Component& host = NewObject("Host").Add<Component>();
  int reset = 0;
  host.StartRoutine(SeasonComponent::ResetUserSeason(
      [&](const PlayerSeasonResetData& data) { reset = data.ResetTrophy; }, kFailOnError));
  RunFrames(5);
  // The callback's figure and the displayed trophies must agree before the account is reloaded, so
  // the client has to apply the reset itself.
  EXPECT_EQ(reset, 6'500);
  EXPECT_EQ(player.BattleTrophy(), 6'500);
  // Stored in a variable first, because C++ doesn't fix the order in which function arguments are
  // evaluated, and the reload would otherwise be able to run before the description.
  const std::vector<std::string> shown = DescribeDisplayedData(player);
  EXPECT_EQ(DescribeDifference(shown, RefreshAndDescribeData()), "");
}

}  // namespace
}  // namespace Viza
