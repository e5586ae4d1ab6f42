/*
 * Checks the rows, rewards, times and scroll positions of the leaderboards. The fixture opens the
 * popup once, and the tests then switch its tabs, raise the events that normally follow a server's
 * reply, or replace title data and player records. Title data has to be changed before `Show`, so
 * that the tab is built from it. Two tests put a handler of their own in front of the room server
 * to control its first reply. Most checks read the displayed labels, so they cover the way from
 * the data to the screen.
 */
#include "popups/ranking/leaderboard_popup.h"

#include "core/images/picture_names.h"
#include "engine/draw/label.h"
#include "engine/format.h"
#include "engine/ui/button.h"
#include "fixtures/in_the_lobby.h"
#include "player/backend/clan_component.h"
#include "player/lobby/leaderboard_requests.h"
#include "popups/modes/country_flag.h"
#include "popups/ranking/leaderboard_clan_item.h"
#include "popups/ranking/leaderboard_item.h"
#include "popups/ranking/leaderboard_lists.h"
#include "popups/ranking/reward_info_popup.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "services/service_request.h"
#include "texts/account.h"
#include "texts/ranking.h"
#include "texts/rarity_texts.h"
#include "texts/text_formats.h"
#include "texts/time_texts.h"

namespace Viza {
namespace {

class Leaderboards : public InTheLobby {
 protected:
  Leaderboards() {
    popup = &Spotlight::sceneCommand()->OpenPopup<LeaderboardPopup>([](auto& shown) { shown.Show(); });
    Wait(1);
  }
  bool IsTextShown(std::string_view text) const {
    // Compares whole texts. A label that contains more than `text` does not count.
    return std::ranges::any_of(AllActiveIn<Label>(popup->Object()),
                               [&](const Label* label) { return label->text.GetDisplayedText() == text; });
  }
  LeaderboardPopup* popup;
};

/// Before their first result in the daily league, a player gets 50 % larger rewards. The list must show these
/// amounts.
TEST_F(Leaderboards, ShowRewardsIncludingThePlayersBonus) {
  const auto rewards = TitleData::instance().leaderboard().GetGroupReward("tr" + player.leaderboard.tier, 1);
  const auto rows = AllActiveIn<LeaderboardItem>(popup->Object());
  ASSERT_FALSE(rewards.empty() || rows.empty());
  // Multiplies before dividing, so the bonus of 50 % is rounded down only at the end: 25 becomes
  // 75 / 2 = 37.
  const std::string expected = Texts::GetCommonInt(rewards.front().amount * 3 / 2);
  EXPECT_TRUE(std::ranges::any_of(AllActiveIn<Label>(rows.front()->Object()), [&](const Label* label) {
    return label->text.GetDisplayedText() == expected;
  })) << expected;
}

TEST_F(Leaderboards, PinThePlayersRowWithoutAnythingToTap) {
  // Both previews run on the same popup, one after the other, and each must leave a pinned row
  // behind.
  for (const auto preview : {&LeaderboardPopup::PreviewSeason, &LeaderboardPopup::PreviewWeekly}) {
    (popup->*preview)();
    const auto rows = AllActiveIn<LeaderboardItem>(popup->Object());
    const auto pinned = std::ranges::find(rows, true, &LeaderboardItem::isLeaflet);
    ASSERT_NE(pinned, rows.end());
    EXPECT_FALSE((*pinned)->Object().Get<Button>()->interactable);
    // A row is a button itself, and a chest would be a second one. The test for prizes below
    // counts rows by the same rule.
    EXPECT_EQ(AllActiveIn<Button>((*pinned)->Object()).size(), 1u) << "only the row itself, without a chest";
  }
}

/// After midnight, everybody has 0 points.
TEST_F(Leaderboards, ShowPrizesOfTheDailyLeagueOnlyForPlayersWithPoints) {
  const auto countPrizes = [&](int firstPoints, int ownPoints) {
    // The same entry is passed twice, as the third row of the list and as the player's own result.
    const LeaderboardPlayer own{.position = 2, .point = ownPoints, .is_player = "true"};
    LeaderboardRequests::BattleArenaDataReceived->Raise(
        {{{.position = 0, .point = firstPoints}, {.position = 1}, own}, own});
    Wait(0.1f);
    return std::ranges::count_if(AllActiveIn<LeaderboardItem>(popup->Object()), [](const auto* row) {
      return AllActiveIn<Button>(row->Object()).size() > 1;
    });
  };
  // Without points there is no prize. With 1 point only the first row has one, and in the last
  // case the player's entry counts twice, in the list and in the row below it.
  EXPECT_EQ(countPrizes(0, 0), 0);
  EXPECT_EQ(countPrizes(1, 0), 1);
  EXPECT_EQ(countPrizes(2, 1), 3) << "the player's prize should also be in their row below the list";
}

TEST_F(Leaderboards, ShowNoLeagueThatIsOver) {
  EXPECT_FALSE(IsTextShown(Texts::leaderboardPendingText()));
  // Changes only the game's copy. The popup must notice by itself that the end has passed, without
  // a new reply.
  player.leaderboard.end_time = "2001-01-01 00:00:00";
  Wait(0.1f);
  EXPECT_TRUE(IsTextShown(Texts::leaderboardPendingText()));
}

TEST_F(Leaderboards, RetryAfterALostReply) {
  AddWebHandler("http://lossy", [&, isFirst = true](const WebRequest& request, auto reply) mutable {
    // `std::exchange` returns true for the first request only. That one gets status 0 and an empty
    // body, like a lost connection, and later ones go on to the usual server.
    if (std::exchange(isFirst, false)) return reply(0, "");
    services.QueueRequest(ToServiceRequest(request, "http://lossy"),
                          [=](ServiceReply answer) { reply(answer.status, std::move(answer.body)); });
  });
  GlobalCommon::roomServerEndpoint = "http://lossy/rooms";
  // Must come after the handler and the endpoint have been set, so that this request is the one
  // that gets lost.
  popup->Show();
  Wait(0.2f);
  EXPECT_TRUE(IsTextShown(Texts::leaderboardPendingText()));
  Wait(2);
  EXPECT_FALSE(IsTextShown(Texts::leaderboardPendingText()));
}

/// The server reports the next league and that the account has changed, so the game reads the account again.
/// The displayed rewards must then include the boost from that account.
TEST_F(Leaderboards, ShowTheRewardBoostFromTheLastLeague) {
  // Only the server has the boost at first, so it can appear on the screen only after the account
  // has been read again.
  ChangeRecordOnServer(
      PlayerDataKey::battleArena,
      PlayerData_BattleArena{.boost_value = 300, .updated_at = 1, .prev_rank = 1, .rank_1_count = 1});
  AddWebHandler("http://midnight", [&, isFirst = true](const WebRequest& request, auto reply) mutable {
    const PlayerData_Leaderboard& next = player.leaderboard;
    // The first reply repeats the player's present league instead of asking the server. Later
    // requests are passed on unchanged.
    if (std::exchange(isFirst, false))
      return reply(
          200, WriteJson(GroupLeaderboardInfo{
                   true, {next.group, next.group_id, next.start_time, next.end_time, next.tier, "true"}}));
    services.QueueRequest(ToServiceRequest(request, "http://midnight"),
                          [=](ServiceReply answer) { reply(answer.status, std::move(answer.body)); });
  });
  GlobalCommon::roomServerEndpoint = "http://midnight/rooms";
  popup->StartRoutine(LeaderboardRequests::GetLocalLeaderboard(LocalLeaderboardRequestType::Allocate, ""));
  Wait(1);
  EXPECT_TRUE(IsTextShown("300%"));
  const auto rewards = TitleData::instance().leaderboard().GetGroupReward("tr" + player.leaderboard.tier, 4);
  // A boost of 300 % is added to the normal prize, so the player gets four times the amount: 50
  // would become 200.
  EXPECT_TRUE(IsTextShown(Texts::GetCommonInt(rewards.front().amount * 4)))
      << "expected the prize of the fourth rank";
}

/// The lobby regularly refreshes the ranks of the daily league, which must not scroll its list. At midnight,
/// the lobby requests a new leaderboard group, which must not scroll the lists of the other tabs.
TEST_F(Leaderboards, KeepTheScrollPositionDuringUpdates) {
  const std::pair<LeaderboardTabType, std::function<void()>> cases[] = {
      {LeaderboardTabType::Local,
       [&] {
         popup->StartRoutine(LeaderboardRequests::GetLocalLeaderboard(LocalLeaderboardRequestType::Rank,
                                                                      player.leaderboard.group));
       }},
      {LeaderboardTabType::Global, [] { LeaderboardRequests::LocalLeaderboardNewAllocated->Raise(); }},
  };
  // Both tabs use this list, so one reference is enough for the two cases.
  auto& list = *popup->Object().GetHereOrBelow<LeaderboardScrollList>();
  for (const auto& [tab, happens] : cases) {
    popup->Show(tab);
    Wait(1);
    list.SetPosition(300);
    Wait(0.5f);
    // Reads the position back after it has settled, since it needn't be exactly 300. The assertion
    // below makes sure that the list has scrolled at all, or the comparison would prove nothing.
    const float position = list.Position();
    ASSERT_GT(position, 0);
    happens();
    Wait(1);
    EXPECT_EQ(list.Position(), position);
  }
}

TEST_F(Leaderboards, ShowTheTimeLeftOfTheClanDungeon) {
  Dungeon content = TitleData::instance().dungeon();
  Dungeon_ClanDungeon dungeon = *content.GetOngoingClan();
  dungeon.endDate = "2100-01-01T00:00Z";  // later than the end of the weekly dungeon
  // Leaves only the changed dungeon, so that no other clan dungeon can supply the displayed time.
  content.clanDungeons = {dungeon};
  TitleData::instance().Deserialize({{std::string(TitleDataKey::Dungeon), WriteJson(content)}});
  popup->Show(LeaderboardTabType::Weekly, LeaderboardWeeklyTab::Clan);
  Wait(1);
  // Calculated after the wait, so that it is compared with a label of the same moment.
  const auto left = TimeHelper::LeftTicks(TimeHelper::ToDateTimeIso8601Format(dungeon.endDate));
  EXPECT_TRUE(IsTextShown(std::string(Texts::leaderboardRemainingText()) + " " + TimeHelper::ToString(left)));
}

/// Removes the rewards below the first rank from the experts' season and the dungeons. The lists of beginners
/// and clans must not contain empty pictures.
TEST_F(Leaderboards, HaveAPictureForEachReward) {
  Leaderboard prizes = TitleData::instance().leaderboard();
  // Keeps one reward each. A row that looked up its prize in the wrong table would find nothing
  // from the second rank on.
  prizes.season.reward.resize(1);
  for (LeaderboardGroup& group : prizes.weekly) group.reward.resize(1);
  TitleData::instance().Deserialize({{std::string(TitleDataKey::Leaderboard), WriteJson(prizes)}});
  popup->Show(LeaderboardTabType::Global);
  Wait(1);
  const auto expectPictures = [](const auto& rows) {
    // More than four rows are needed, so that ranks without an entry in the shortened tables are
    // among them.
    EXPECT_GT(rows.size(), 4u);
    for (const auto* row : rows)
      for (const Image* image : AllActiveIn<Image>(row->Object()))
        EXPECT_TRUE(image->sprite || image->colour.a == 0) << image->Object().name;
  };
  expectPictures(AllActiveIn<LeaderboardItem>(popup->Object()));

  popup->Show(LeaderboardTabType::Weekly, LeaderboardWeeklyTab::Clan);
  Wait(1);
  std::vector<WeeklyDungeonLeaderboardRow> clans(6);
  for (std::size_t i = 0; i < clans.size(); ++i) clans[i].position = static_cast<int>(i);
  // Supplies six clans directly, so the list doesn't depend on the results that the server has.
  LeaderboardRequests::WeeklyClanDungeonLeaderboardReceived->Raise(clans);
  Wait(0.1f);
  expectPictures(AllActiveIn<LeaderboardClanItem>(popup->Object()));
}

TEST_F(Leaderboards, ShowBeginnersTheConditionForExperts) {
  popup->Show(LeaderboardTabType::Global);
  Wait(1);
  const std::string hint = Format(Texts::leaderboardSeasonCondition(), 8'000);
  // Shows that the hint belongs to the experts' list and is not already visible in the one that
  // opens first.
  EXPECT_FALSE(IsTextShown(hint));
  popup->OnExpertToggled();
  Wait(1);
  EXPECT_TRUE(IsTextShown(hint));
}

/// Opens the chest among the second rank's rewards. The popup must list the contents of the chest.
TEST_F(Leaderboards, ListTheContentsOfARanksChest) {
  popup->Show(LeaderboardTabType::Global);
  Wait(1);
  // Index 1 is the second row, which matches rank 2 in `GetSeasonReward` below.
  AllActiveIn<LeaderboardItem>(popup->Object()).at(1)->OnRewardClicked();
  Wait(0.5f);
  dynamic_cast<RewardInfoPopup&>(*Spotlight::sceneCommand()->GetCurrentPopup()).OnChestClicked();
  Wait(0.5f);
  const MailReward& inner = TitleData::instance().leaderboard().GetSeasonReward(2, true).front();
  // Builds the expected contents by the game's own rule and with the player's trophies, so the
  // test needn't know the amounts.
  const auto chest =
      TrophyRule::GetChest(TitleData::instance().garage(), inner.chestId, player.BattleTrophy(), 0);
  const std::string coins = Format("x {0:N0}", chest.value().coin);
  const auto words = AllActiveIn<Label>(Spotlight::sceneCommand()->GetCurrentPopup()->Object());
  for (const std::string_view word : {Texts::GetRarity(Rarity::Common), Texts::GetRarity(Rarity::Rare),
                                      Texts::GetRarity(Rarity::Epic), std::string_view(coins)})
    EXPECT_TRUE(std::ranges::any_of(words, [=](const Label* label) {
      return label->text.GetDisplayedText() == word;
    })) << word;
}

TEST_F(Leaderboards, ExplainTheWeeklyRanksBeforeTheFirstResult) {
  // Gives the player a clan in the game's memory only, so that the clan tab has something to work
  // with.
  ClanComponent::Data = std::make_shared<ClanData>(EntityKey{"C1", "group"}, "Night Watch");
  for (const LeaderboardWeeklyTab tab : {LeaderboardWeeklyTab::Clan, LeaderboardWeeklyTab::Individual}) {
    popup->Show(LeaderboardTabType::Weekly, tab);
    Wait(1);
    EXPECT_TRUE(IsTextShown(Texts::supportWeeklyDungeon()));
  }
}

/// The account may be read again while the player chooses, and another part of the game may close the window.
TEST_F(Leaderboards, SaveTheFlagThatThePlayerChooses) {
  popup->OnFlagClicked();
  Wait(0.5f);
  // There is no wait after this call, so the answer with the old flag is still on its way when the
  // player chooses.
  AuthManager::instance().RefreshPlayerData();
  const std::string before = player.CountryCode();
  AllActiveIn<CountryFlag>(Spotlight::sceneCommand()->GetCurrentPopup()->Object()).at(3)->OnTapped();
  const std::string chosen = player.CountryCode();
  EXPECT_NE(chosen, before);
  // Time for that answer to arrive. It must not undo the choice.
  Wait(0.2f);
  EXPECT_EQ(player.CountryCode(), chosen) << "the older flag from the account shouldn't replace it";
  ReloadAccount();
  EXPECT_EQ(player.CountryCode(), chosen) << "the server should have stored the flag";

  // Closes the window from outside instead of through its own button. The leaderboard must take
  // over the new flag in this case too.
  Spotlight::sceneCommand()->CloseCurrentPopup();
  Wait(1);
  const auto rows = AllActiveIn<LeaderboardItem>(popup->Object());
  EXPECT_TRUE(std::ranges::any_of(rows, [&](const LeaderboardItem* row) {
    const auto images = AllActiveIn<Image>(row->Object());
    return std::ranges::count(images, PictureNames::Flag(chosen),
                              [](const Image* image) { return image->sprite.Name(); }) > 0;
  })) << "the leaderboard should show the new flag";
}

}  // namespace
}  // namespace Viza
