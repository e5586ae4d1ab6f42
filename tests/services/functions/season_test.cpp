#include <map>

#include "engine/format.h"
#include "fixtures/content_copy.h"
#include "popups/account/mail_display.h"
#include "records/inbox.h"
#include "records/leaderboard_records.h"
#include "records/player_history.h"
#include "records/player_season.h"
#include "rules/rewards/reward_type.h"
#include "services/content/migrate_player_records.h"
#include "services/functions/season/season_change.h"
#include "services/functions/server_functions_fixture.h"

namespace Viza {
namespace {

PLAIN_CALL(TestStanding, Functions::EmptyReply)
Functions::EmptyReply Handle(FunctionCall& call, const TestStanding&) {
  SaveSeasonStanding(call, call.now);
  return {};
}
REGISTER_SERVER_FUNCTION(TestStanding)

/// A player in a season whose tier 8 has just been unlocked.
class SeasonFunctions : public ServerFunctionsFixture {
 protected:
  SeasonFunctions() {
    ReloadTitleData();
    WaitUntil(season().startTimestamp + season().GetUnlockSeconds(8));
    TryCall("register", R"({"Language":"2"})");
  }
  static const Season& season() { return TitleData::instance().season(); }
  void ReloadTitleData() {
    TitleData::instance().Deserialize(Call("getTitleData").Get<OrderedMap<std::string, std::string>>("data"));
  }
  void WaitUntil(std::int64_t time) {
    Wait(time - now);
    ReloadTitleData();
  }
  void WaitForNextSeason() { WaitUntil(TimeHelper::ToTimestamp(season().EndDate()) + 3'600); }

  void SetSeasonProgress(int crowns, bool pass = false) {
    auto player = Read<PlayerData_Season>("season");
    player.Crowns = crowns;
    player.PassQuori = pass;
    Write("season", player);
  }
  /// Signs in a player with this number of trophies, and adds the player to the season's leaderboard.
  void SignInCompetitor(const std::string& name, int trophies) {
    SignIn(name);
    TryCall("register", R"({"Language":"2"})");
    Write("player",
          PlayerData_Player{.nickname = name, .battle_trophy = trophies, .max_battle_trophy = trophies});
    TryCall("testStanding");
  }
  void RequestBeginnerRows(int number, int page = 0) {
    EXPECT_TRUE(TryCall("getLeaderboardLength",
                        MakeParameters("start_key", page, Format(R"("id":{0},"isbeginner":true,)", number))));
  }
  std::vector<LeaderboardPlayer> GetRows() { return reply.Get<std::vector<LeaderboardPlayer>>("data"); }
  LeaderboardPlayer FindRow(std::string_view name) {
    const auto rows = GetRows();
    return *std::ranges::find(rows, name, &LeaderboardPlayer::name);
  }
  /// Returns the names of the players on the leaderboard, without the invented rivals. The signed-in player's
  /// name ends with "!".
  std::vector<std::string> ListPlayerNames() {
    std::vector<std::string> names;
    for (const auto& row : GetRows())
      if (!row.playfab_id.empty()) names.push_back(row.name + (row.me() ? "!" : ""));
    return names;
  }
};

TEST_F(SeasonFunctions, TiersAreClaimedInOrderAndInTime) {
  const auto claim = [&](int tier, bool isQuori = false) {
    return TryCall("earnSeasonReward",
                   MakeParameters("tierIndex", tier, isQuori ? R"("isQuori":true,)" : ""));
  };
  SetSeasonProgress(3 * season().crownsPerReward - 1);
  EXPECT_FALSE(claim(-1));
  EXPECT_FALSE(claim(1)) << "the first tier has to be claimed first";
  EXPECT_TRUE(claim(0) && claim(1) && claim(2));
  EXPECT_FALSE(claim(2));
  EXPECT_FALSE(claim(3)) << "the player doesn't have enough crowns";
  SetSeasonProgress(1'000);
  TryCall("updateAfterLogin");  // only gives the pass if the server's host has made it free
  EXPECT_FALSE(claim(3, true)) << "the player doesn't have the pass";
  for (int tier = 3; tier <= 8; ++tier) EXPECT_TRUE(claim(tier));
  EXPECT_FALSE(claim(9)) << "this tier isn't unlocked yet";
  SetSeasonProgress(1'000, true);
  EXPECT_FALSE(claim(1, true)) << "the rewards of the pass should also begin with the first tier";
  EXPECT_TRUE(claim(0, true));
  EXPECT_FALSE(claim(0, true));
  EXPECT_FALSE(claim(1'000'000, true));
}

TEST_F(SeasonFunctions, SellsOnlyTiersThatAreUnlocked) {
  const Season& season = TitleData::instance().season();
  GrantReward(RewardType::Diamond, 2 * season.priceForUnlock);
  const int diamondsLeft = Balance("DI") - season.priceForUnlock;
  SetSeasonProgress(7 * season.crownsPerReward);
  EXPECT_TRUE(TryCall("passSeasonTier"));
  EXPECT_EQ(Balance("DI"), diamondsLeft);
  EXPECT_EQ(Read<PlayerData_Season>("season").Crowns, 8 * season.crownsPerReward);
  EXPECT_FALSE(TryCall("passSeasonTier"));
  EXPECT_EQ(Balance("DI"), diamondsLeft);
}

TEST_F(SeasonFunctions, ASeasonEndsOnceWithAPrize) {
  SignInCompetitor("Zeus", 9'000);
  SignInCompetitor("Hera", 6'001);
  SignInCompetitor("Gaia", 400);
  EXPECT_FALSE(TryCall("endOfSeason")) << "the season hasn't ended yet";
  const int number = season().number;
  WaitForNextSeason();
  ASSERT_EQ(season().number, number + 1);

  SignIn("Hera");
  EXPECT_TRUE(TryCall("endOfSeason"));
  const auto result = reply.Get<PlayerSeasonResult>("result");
  EXPECT_EQ(result.Number, number);
  EXPECT_EQ(result.Point, 6'001);
  RequestBeginnerRows(number);
  EXPECT_EQ(GetRows().at(static_cast<std::size_t>(result.Position) - 1).name, "Hera")
      << "the result should match the rank on the beginners' leaderboard";
  const Mail prize = Read<Inbox>("inbox").unread.back();
  EXPECT_EQ(prize.rewards.size(), result.Prize.size());
  EXPECT_EQ(prize.expiredAt, now + 7 * 24 * 3600) << "a mail should expire after a week";
  EXPECT_EQ(MailDisplay::ExtractRankFromMessage(*prize.message.Find("en-US")), result.Position)
      << "the rank in the message decides which chest is shown";
  EXPECT_EQ(result.Prize.back().amount,
            TitleData::instance().leaderboard().GetSeasonReward(result.Position, true).back().amount);
  EXPECT_TRUE(TryCall("endOfSeason"));
  EXPECT_EQ(reply.Get<PlayerSeasonResult>("result").Position, result.Position)
      << "a repeated call should get the same result";

  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(TryCall("resetUserSeason"));
    const auto reset = reply.Get<PlayerSeasonResetData>("result");
    EXPECT_EQ(reset.PreTrophy, 6'001);
    EXPECT_EQ(reset.ResetTrophy, 5'501);
  }
  EXPECT_EQ(Read<PlayerData_Player>("player").battle_trophy, 5'501);
  EXPECT_EQ(Read<PlayerData_Season>("season").Number, number + 1);
  EXPECT_EQ(Read<Inbox>("inbox").unread.size(), 3U)
      << "expected the prize, and the unclaimed rewards of the season and the trophy road";
}

TEST_F(SeasonFunctions, ABattleCountsForTheSeasonInWhichItBegan) {
  SignInCompetitor("Zeus", 6'000);
  const std::string zeusId = SignIn("Zeus").PlayFabId;
  const int number = season().number;
  SetSeasonProgress(0, true);
  WaitForNextSeason();
  SignIn("Zeus");
  const auto trophies = [&] {
    RequestBeginnerRows(number);
    return FindRow("Zeus").point;
  };
  EndGame(zeusId, "GB", 900);
  EXPECT_EQ(trophies(), 6'000) << "this battle began in the new season";
  EndGame(zeusId, "GB", 3'700);
  EXPECT_GT(trophies(), 6'000);
  for (const auto& [seconds, isPaid] : {std::pair(900, false), {3'700, true}}) {
    Write("ticket", InventoryTicket{.CoopTicketNextRefreshTimestamp = static_cast<int>(now) + 10});
    EndGame(zeusId, "GC", seconds);
    EXPECT_EQ(Read<InventoryTicket>("ticket").RewardAmounts > 0, isPaid)
        << "the old season's pass should only count for its battles";
  }
}

TEST_F(SeasonFunctions, UnclaimedTierRewardsAreMailed) {
  const auto rewards = [&] {
    WaitForNextSeason();
    EXPECT_TRUE(TryCall("resetUserSeason") && TryCall("resetUserSeason"));
    std::vector<MailReward> all;
    for (const Mail& mail : Read<Inbox>("inbox").unread) {
      EXPECT_LE(mail.rewards.size(), 5U) << "an open mail can't show more rewards";
      EXPECT_EQ(mail.message.Find("en-US")->find('{'), std::string::npos);
      all.insert(all.end(), mail.rewards.begin(), mail.rewards.end());
    }
    return all;
  };
  SetSeasonProgress(2 * season().crownsPerReward);
  EXPECT_TRUE(TryCall("earnSeasonReward", MakeParameters("tierIndex", 0)));
  EXPECT_EQ(rewards().size(), 2U) << "expected the rewards of the second and the third tier";
  EXPECT_TRUE(TryCall("readInbox", R"({"type":"All","mailId":""})"));

  SetSeasonProgress(1'000, true);
  const auto kings = [&] {
    int cards = 0;
    for (const auto& king : Read<std::vector<InventoryKingTower>>("kingTowers")) cards += king.Count;
    return cards;
  };
  const int kingsBefore = kings();
  const std::vector<MailReward> whole = rewards();
  EXPECT_FALSE(Read<PlayerData_Season>("season").PassQuori) << "the pass should end with its season";
  int coins = 0;
  for (const SeasonTier& tier : season().tiers)
    for (const int id : {tier.freeReward, tier.quoriReward})
      if (const RewardItem* item = TitleData::instance().shop().Find(id); item->type == RewardType::Coin)
        coins += item->amount;
  EXPECT_EQ(std::ranges::find(whole, RewardType::Coin, &MailReward::type)->amount, coins);
  const int before = Balance("CO");
  EXPECT_TRUE(TryCall("readInbox", R"({"type":"All","mailId":""})"))
      << "it should be possible to open all chests";
  EXPECT_GT(Balance("CO"), before + coins) << "the chests should contain coins too";
  EXPECT_GT(kings(), kingsBefore);
}

/// The free track of the season has one reward for each chest in shop.json. Two of the rewards contain the
/// same type of chest, and the first reward contains three chests.
class SeasonTrackChests : public ServerFunctionsFixture {
 protected:
  SeasonTrackChests()
      : ServerFunctionsFixture({.content = Content(), .seed = 1, .logSink = MakeFailOnErrorSink()}) {}
  static const std::filesystem::path& Content() {
    static const ContentCopy content(ContentFolderForTestClock());
    content.Edit<Season>(TitleDataKey::Season, [](Season& season) {
      Shop shop;
      FillFromJson(shop, content.folder.Read("titledata/shop.json"));
      ChestReward other = shop.chestRewards.front();
      other.id = 4'999;
      other.coin = 7;
      shop.chestRewards.push_back(other);
      shop.chestRewards.front().amount = 3;
      content.folder.Write("titledata/shop.json", WriteJson(shop));
      for (std::size_t i = 0; i < shop.chestRewards.size(); ++i) {
        season.tiers.at(i).freeReward = shop.chestRewards[i].id;
        season.tiers[i].takeUnlockSeconds = 0;
      }
    });
    return content.folder.path;
  }
};

TEST_F(SeasonTrackChests, AreTheSameWhenMailed) {
  const Season season = TitleData::instance().season();
  const int chests = static_cast<int>(TitleData::instance().shop().chestRewards.size());
  const auto signInWithCrowns = [&](const std::string& name) {
    SignIn(name);
    TryCall("register", R"({"Language":"2"})");
    auto player = Read<PlayerData_Season>("season");
    player.Crowns = (chests - 1) * season.crownsPerReward;
    Write("season", player);
  };
  std::vector<std::string> claimedChests, mailedChests;
  signInWithCrowns("who takes them");
  const int before = Balance("CO");
  for (int tier = 0; tier < chests; ++tier) {
    EXPECT_TRUE(TryCall("earnSeasonReward", MakeParameters("tierIndex", tier)));
    claimedChests.push_back(reply.Get<std::string>("chestId"));
  }
  const int coins = Balance("CO") - before;
  int promised = 0;
  for (const ChestReward& chest : TitleData::instance().shop().chestRewards)
    promised += chest.coin * chest.amount;
  EXPECT_EQ(coins, promised);

  signInWithCrowns("who forgets them");
  const int coinsBeforeMails = Balance("CO");
  Wait(TimeHelper::ToTimestamp(season.EndDate()) - now + 1);
  SignIn("who forgets them");
  EXPECT_TRUE(TryCall("endOfSeason"));
  for (const Mail& mail : Read<Inbox>("inbox").unread)
    for (const MailReward& reward : mail.rewards) mailedChests.push_back(reward.chestId);
  EXPECT_TRUE(TryCall("readInbox", R"({"type":"All","mailId":""})"));
  EXPECT_EQ(claimedChests, mailedChests);
  EXPECT_EQ(Balance("CO") - coinsBeforeMails, coins);
}

TEST_F(SeasonFunctions, UnclaimedTrophyRewardsAreMailed) {
  std::vector<GarageTrophyReward> steps = TitleData::instance().garage().trophyRewards;
  std::erase_if(steps, [](const auto& step) { return step.trophy <= 5'500 || step.trophy > 6'000; });
  ASSERT_GE(steps.size(), 2U) << "this test needs steps that the reset takes away";
  const GarageTrophyReward unclaimed = steps.back();
  steps.pop_back();
  const PlayerData_Player hera{.nickname = "Hera", .battle_trophy = 6'000, .max_battle_trophy = 6'000};
  Write("player", hera);
  ClaimedSteps taken;
  for (const GarageTrophyReward& step : steps) taken[step.id] = step.trophy;
  Write(kClaimedStepsKey, taken);
  SetSeasonProgress(0);
  WaitForNextSeason();
  for (int i = 0; i < 2; ++i) EXPECT_TRUE(TryCall("resetUserSeason"));

  std::vector<MailReward> mailedRewards;
  for (const Mail& mail : Read<Inbox>("inbox").unread)
    for (const MailReward& reward : mail.rewards)
      if (reward.towerType == unclaimed.towerType && reward.amount == unclaimed.amount)
        mailedRewards.push_back(reward);
  ASSERT_EQ(mailedRewards.size(), 1U) << "the player reached this step, but can't claim it any more";
  Write("player", hera);
  for (const GarageTrophyReward& step : steps)
    EXPECT_TRUE(TryCall("earnTrophyReward", MakeParameters("trophy", step.trophy)))
        << "the player should be able to claim the step again";
}

TEST_F(SeasonFunctions, ClockErrorsGrantNoTierTwice) {
  const std::int64_t today = now;
  SetSeasonProgress(2 * season().crownsPerReward);
  WaitForNextSeason();
  EXPECT_TRUE(TryCall("endOfSeason"));
  EXPECT_EQ(Read<Inbox>("inbox").unread.size(), 1U);
  WaitUntil(today);
  EXPECT_FALSE(TryCall("earnSeasonReward", MakeParameters("tierIndex", 0)));
  SetSeasonProgress(3 * season().crownsPerReward);
  EXPECT_TRUE(TryCall("earnSeasonReward", MakeParameters("tierIndex", 3)))
      << "a tier that was reached later should still pay";
  SetSeasonProgress(4 * season().crownsPerReward);
  WaitForNextSeason();
  EXPECT_TRUE(TryCall("resetUserSeason"));
  const auto mails = Read<Inbox>("inbox").unread;
  ASSERT_EQ(mails.size(), 2U) << "the season has ended a second time";
  EXPECT_EQ(mails.back().rewards.size(), 1U);
}

TEST_F(SeasonFunctions, ClockErrorsTakeNoTrophies) {
  SignInCompetitor("Zeus", 9'000);
  const auto waitAndGetTrophies = [&](std::int64_t moment) {
    WaitUntil(moment);
    SignIn("Zeus");
    EXPECT_TRUE(TryCall("resetUserSeason"));
    return Read<PlayerData_Player>("player").battle_trophy;
  };
  const std::int64_t first = now, second = first + 28 * 24 * 3600, third = second + 28 * 24 * 3600;
  EXPECT_EQ(waitAndGetTrophies(second), 7'000);
  EXPECT_EQ(waitAndGetTrophies(first), 7'000);
  EXPECT_EQ(waitAndGetTrophies(second), 7'000);
  EXPECT_EQ(waitAndGetTrophies(third), 6'000);
}

TEST_F(SeasonFunctions, TheLeaderboardsShowTheBestAndTheCaller) {
  SignInCompetitor("Zeus", 9'000);
  SignInCompetitor("Hera", 500);
  SignInCompetitor("Gaia", 400);
  GrantReward(RewardType::Coin, 20'000);
  TryCall("createClan", R"({"emblemIndex":4,"name":"Owls"})");
  EXPECT_TRUE(TryCall("getLeaderboard", MakeParameters("id", season().number)));
  EXPECT_EQ(ListPlayerNames(), std::vector<std::string>{"Zeus"})
      << "the others belong on the beginners' leaderboard";
  EXPECT_EQ(GetRows().size(), 18U) << "rivals should fill the leaderboard";
  EXPECT_TRUE(std::ranges::is_sorted(GetRows(), std::greater<>(), &LeaderboardPlayer::point));
  RequestBeginnerRows(season().number, 50);
  EXPECT_EQ(ListPlayerNames(), (std::vector<std::string>{"Hera", "Gaia!"}));
  EXPECT_EQ(FindRow("Gaia").clanName, "Owls");
  EXPECT_EQ(reply.Get<int>("pagenation", -1), 0);
  EXPECT_FALSE(TryCall("getLeaderboardLength", MakeParameters("start_key", -1)));

  Write("settings", PlayerData_Settings{.flag_code = "../" + std::string(10'000, 'x')});
  RequestBeginnerRows(season().number, 50);
  EXPECT_EQ(FindRow("Gaia").country, "");

  SignIn("Hera");
  TryCall("reset");
  RequestBeginnerRows(season().number, 50);
  EXPECT_EQ(ListPlayerNames(), std::vector<std::string>{"Gaia"})
      << "a player who has reset the account must not be listed";

  for (int i = 0; i < 100; ++i) SignInCompetitor("player " + std::to_string(i), 10'000 + i);
  SignIn("Zeus");
  TryCall("getLeaderboard", MakeParameters("id", season().number));
  EXPECT_EQ(ListPlayerNames().size(), 101U);
  EXPECT_EQ(ListPlayerNames().back(), "Zeus!");
  EXPECT_EQ(GetRows().back().position, 100);
  TryCall("getLeaderboardLength", MakeParameters("id", season().number));
  EXPECT_EQ(reply.Get<int>("pagenation"), 50);
  EXPECT_EQ(ListPlayerNames().back(), "Zeus!") << "the player's own rank should follow the first page";
}

TEST_F(SeasonFunctions, PastLeaderboardsRemainAvailable) {
  SignInCompetitor("Gaia", 400);
  const int number = season().number;
  const auto requestExpertNames = [&](int season) {
    TryCall("getLeaderboard", MakeParameters("id", season));
    std::vector<std::string> names;
    for (const LeaderboardPlayer& row : GetRows()) names.push_back(row.name);
    return names;
  };
  const auto before = requestExpertNames(number);
  EXPECT_FALSE(before.empty());
  WaitForNextSeason();
  SignIn("Gaia");
  EXPECT_EQ(requestExpertNames(number), before);
  EXPECT_TRUE(requestExpertNames(number - 1).empty()) << "there were no players in that season";
}

TEST_F(SeasonFunctions, APassEndsWithItsSeason) {
  SignInCompetitor("Zeus", 9'000);
  SetSeasonProgress(0, true);
  SignInCompetitor("Hera", 500);
  const auto hasPassMark = [&](int number) {
    TryCall("getLeaderboard", MakeParameters("id", number));
    return FindRow("Zeus").purchased == "true";
  };
  const int number = season().number;
  EXPECT_TRUE(hasPassMark(number));
  WaitForNextSeason();
  SignIn("Hera");
  EXPECT_FALSE(hasPassMark(number));
}

TEST_F(SeasonFunctions, RivalsAppearOnceWithTheirLastTrophies) {
  const auto board = [&](bool isBeginner) {
    std::map<std::string, int> trophies;
    for (const int page : {0, 50, 100}) {
      TryCall("getLeaderboardLength", MakeParameters("start_key", page,
                                                     Format(R"("id":{0},"isbeginner":{1},)", season().number,
                                                            isBeginner ? "true" : "false")));
      for (const LeaderboardPlayer& row : GetRows())
        if (!row.me())
          EXPECT_TRUE(trophies.emplace(row.name, row.point).second) << row.name << " is listed twice";
    }
    return trophies;
  };
  SignInCompetitor("Zeus", 3'000);
  const auto before = board(true);
  EXPECT_EQ(before.size(), 99u);
  for (const auto& [name, trophies] : board(false))
    if (const auto same = before.find(name); same != before.end()) EXPECT_EQ(same->second, trophies) << name;
  const auto getOwnPosition = [&] {
    RequestBeginnerRows(season().number);
    return FindRow("Zeus").position;
  };
  const int position = getOwnPosition();

  const std::string best =
      std::ranges::max_element(before, {}, &std::pair<const std::string, int>::second)->first;
  PlayerData_History game{
      .opponentId = std::string(Constants::botUserIds[0]), .isWin = true, .endedAt = static_cast<int>(now)};
  game.loserNickName = best;
  for (const auto& [trophies, isBeginner] : {std::pair(50, true), {9'000, false}}) {
    game.loserTrophy = trophies;
    Write("history", std::vector{game});
    const auto after = board(isBeginner);
    EXPECT_NEAR(after.at(best), trophies, trophies / 10);
    EXPECT_EQ(board(true).size(), 99u);
    EXPECT_EQ(board(true).contains(best), isBeginner)
        << "the rival should only be on the leaderboard that fits its trophies";
  }
  EXPECT_EQ(getOwnPosition(), position) << "the player's rank must not depend on earlier opponents";
}

class FreeSeasonPass : public OnePlayer {
 protected:
  FreeSeasonPass()
      : OnePlayer({.content = ContentFolderForTestClock(),
                   .seed = 1,
                   .isSeasonPassFree = true,
                   .logSink = MakeFailOnErrorSink()}) {}
};

TEST_F(FreeSeasonPass, IsGrantedToNewPlayers) {
  Call("register", R"({"Language":"2"})");
  EXPECT_TRUE(Read<PlayerData_Season>("season").PassQuori);
}

/// The host may have turned on the option in the middle of a season.
TEST_F(FreeSeasonPass, IsGrantedToEarlierPlayersAtTheirNextLogin) {
  Call("register", R"({"Language":"2"})");
  auto player = Read<PlayerData_Season>("season");
  player.PassQuori = false;
  player.Crowns = 7;
  Write("season", player);
  Call("updateAfterLogin");
  EXPECT_TRUE(Read<PlayerData_Season>("season").PassQuori);
  EXPECT_EQ(Read<PlayerData_Season>("season").Crowns, 7);
  EXPECT_TRUE(Call("check").Get<bool>("needUpdate")) << "the client should read the account again";
}

}  // namespace
}  // namespace Viza
