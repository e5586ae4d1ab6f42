/*
 * Tests the popup that lists the game modes and dungeons, together with the windows that open from
 * it. Some tests work on plain values: they change the player's records, list the dungeons again
 * and compare the entries. Others store records with ChangeRecord, open the popup in the lobby,
 * call its handlers by name and then read its rows, its labels or the name of the popup in front.
 * Wait lets the windows react between two steps. Records are therefore set before the popup that
 * shows them is opened, and rows are looked up again once the list may have changed.
 */
#include "popups/modes/quorin_popup.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/scenes/quorin_popup_flow.h"
#include "engine/clock.h"
#include "engine/ui/scroll_view.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/changes/player_data_manager.h"
#include "player/player_progress.h"
#include "popups/modes/dungeon_boss_waves.h"
#include "popups/modes/dungeon_bubble.h"
#include "popups/modes/dungeon_chapter.h"
#include "popups/modes/dungeon_claim_popup.h"
#include "popups/modes/dungeon_item.h"
#include "popups/modes/dungeon_matching_popup.h"
#include "popups/modes/quorin_coop_mode.h"
#include "popups/rewards/reward_element.h"
#include "records/dungeons/dungeon_access.h"
#include "records/player_dungeon.h"
#include "records/player_keys.h"
#include "rules/dungeons/dungeon.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "texts/modes.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {
namespace {

// Looks dungeons up in two ways: as entries computed from facts, which needs no popup, and as rows
// of the popup that is in front.
class QuorinModes : public InTheLobby {
 protected:
  /// Returns the dungeon's entry and the prize of its group.
  static std::pair<DungeonEntry, DungeonEntry> FindEntryAndPrize(const std::string& id, DungeonFacts facts) {
    // With these values the player's own tier can't lock or hide a dungeon, so the result depends
    // on the facts and the id.
    const DungeonAccess access{
        .tier = 20, .criticalDamage = 999, .hasWeeklyDungeons = true, .hasClanDungeons = true};
    // The prize comes back only together with an entry of its group. A group without a prize gives
    // a default entry in its place.
    for (const DungeonGroup& group : ListDungeons(facts, access))
      for (const DungeonEntry& entry : group.dungeons)
        if (entry.id == id) return {entry, group.prize.value_or(DungeonEntry())};
    // An unknown id gives two default entries. Tests recognise this by the empty id of the first
    // one.
    return {};
  }
  // The facts are read anew on each call, so a test can change the player's records and see the
  // effect in the next call.
  static DungeonEntry FindEntry(const std::string& id) {
    return FindEntryAndPrize(id, CurrentDungeonFacts()).first;
  }

  // The wait gives the popup time to appear, so the caller can use its rows straight away.
  void OpenModesPopup() {
    MainScene::Instance()->OpenQuorinModePopup();
    Wait(0.5f);
  }
  // The search starts at the popup in front. When another window covers the list of modes, the
  // labels and rows of that list are not found.
  template <class T>
  static std::vector<T*> AllInFrontPopup() {
    return AllActiveIn<T>(Spotlight::sceneCommand()->GetCurrentPopup()->Object());
  }
  /// Whether the front popup offers a quick match.
  static bool IsQuickMatchOffered() {
    return std::ranges::any_of(AllInFrontPopup<Label>(), [](const Label* label) {
      return label->text.GetDisplayedText() == Texts::quickMatch();
    });
  }
  // Throws instead of returning null, so a missing row ends the test with its id in the message. A
  // test can also expect the exception to prove that a row has gone.
  DungeonItem& FindRow(std::string_view id) {
    for (DungeonItem* row : AllInFrontPopup<DungeonItem>())
      if (row->Entry().id == id) return *row;
    throw std::runtime_error("no row " + std::string(id));
  }
};

// The season pass stands in for an admission ticket: with no tickets left, admission depends on
// the pass alone.
TEST_F(QuorinModes, NeedTicketsAgainWhenTheSeasonPassExpires) {
  player.season.PassQuori = true;
  player.ticket.CoopAdmission = 0;
  EXPECT_TRUE(QuorinCoopMode::HasAdmission());
  // One second after the end date is the earliest whole second at which the season is surely over.
  world.GetClock().SetUnixSeconds(TimeHelper::ToTimestamp(TitleData::instance().season().EndDate()) + 1);
  EXPECT_FALSE(QuorinCoopMode::HasAdmission());
}

// Levels count from 0 in the records. An entry offers the level after the last completed one and
// the reward after the last one taken.
TEST_F(QuorinModes, ListFloorsWithTheirNextLevelAndReward) {
  PlayerData_Dungeon& dungeons = player.dungeon;
  EXPECT_TRUE(FindEntry("D001").IsPlayable());
  EXPECT_EQ(FindEntry("D002").reason, DungeonLockedReason::Prior);
  // Level 1 is completed and the reward of level 0 is taken, so level 2 comes next and the reward
  // of level 1 can be claimed. The progress in D001 also unlocks D002, which was locked by its
  // predecessor above.
  dungeons.completedDungeonLevels = {{"D001", 1}};
  dungeons.rewardedDungeonLevels = {{"D001", 0}};
  const DungeonEntry started = FindEntry("D001");
  EXPECT_EQ(started.level, 2);
  EXPECT_TRUE(started.IsClaimable());
  EXPECT_EQ(started.rewardLevel, 1);
  EXPECT_TRUE(FindEntry("D002").IsPlayable());

  // Both records now stand at level 4, the last one. No reward is open, and the level to play
  // stays 4 instead of rising to 5.
  dungeons.completedDungeonLevels = dungeons.rewardedDungeonLevels = {{"D001", 4}};
  const DungeonEntry done = FindEntry("D001");
  EXPECT_EQ(done.level, 4) << "the last level can be played again";
  EXPECT_EQ(done.rewardState, DungeonRewardButtonType::Claimed);
}

// Follows one weekly dungeon from the week before it starts until its prize has expired.
TEST_F(QuorinModes, ShowWeeklyDungeonsUntilTheirRewardExpires) {
  const Dungeon_WeeklyDungeon& weekly = DungeonHelper::GetCurrentWeekly(CurrentDungeonFacts());
  const auto shown = [&](int daysFromNow) {
    // Moves the time in a copy of the facts, while the clock of the world stays where it is. The
    // player's records are read again on each call, so later calls see the completed levels.
    DungeonFacts facts = CurrentDungeonFacts();
    facts.now += std::chrono::days(daysFromNow);
    return FindEntryAndPrize(weekly.id, facts);
  };
  EXPECT_TRUE(shown(0).first.IsPlayable());
  EXPECT_EQ(shown(-7).first.reason, DungeonLockedReason::Preparing);
  // Nothing has been completed yet, so the ended dungeon has no reward to wait for and leaves the
  // list.
  EXPECT_EQ(shown(7).first.id, "");
  player.dungeon.completedWeekly = {{weekly.id, 10}};
  player.dungeon.rewardedWeekly = {{weekly.id, 10}};
  EXPECT_EQ(shown(0).first.rewardState, DungeonRewardButtonType::Claimed);
  // The dungeon's own reward is already claimed, so it is the group's prize that keeps the ended
  // dungeon in the list. The prize could not be returned here if the entry were missing.
  EXPECT_TRUE(shown(7).second.IsClaimable()) << "the prize of the last week should still be available";
  EXPECT_EQ(shown(15).first.id, "") << "the prize should expire after another week";
}

// Lists the same clan dungeon a week later, twice. Without a completed level it is absent. With
// level 1 completed and no reward taken, it is back and claimable.
TEST_F(QuorinModes, ShowEndedClanDungeonsWhileTheirRewardIsClaimable) {
  const std::string id = DungeonHelper::GetCurrentClan(CurrentDungeonFacts()).id;
  DungeonFacts facts = CurrentDungeonFacts();
  facts.now += std::chrono::days(7);
  EXPECT_EQ(FindEntryAndPrize(id, facts).first.id, "");
  player.dungeon.completedClan = {{id, 1}};
  EXPECT_TRUE(FindEntryAndPrize(id, facts).first.IsClaimable());
}

TEST_F(QuorinModes, ShowHowManyTrophiesAClanDungeonNeeds) {
  const std::string id = DungeonHelper::GetCurrentClan(CurrentDungeonFacts()).id;
  // Here the access sets the clan flag alone. The tier keeps its default instead of the 20 used by
  // FindEntryAndPrize, so the entry is locked and carries a text with the trophies it needs.
  for (const DungeonGroup& group : ListDungeons(CurrentDungeonFacts(), {.hasClanDungeons = true}))
    if (group.id == id) EXPECT_EQ(group.dungeons.front().lockedText, "Unlocks at Trophy 600");
}

// The flow tells how the player came to the popup, and the result is the id of the dungeon to
// scroll to. An empty id means that the list doesn't move.
TEST_F(QuorinModes, OpenAtTheLastDungeonOrAClaimableReward) {
  const auto findInitialDungeon = [](const QuorinPopupFlow& flow) {
    return FindDungeonScrollTarget(flow, CurrentDungeonFacts());
  };
  EXPECT_EQ(findInitialDungeon(QuorinPopupFlow::Init()), "D001");
  EXPECT_EQ(findInitialDungeon(QuorinPopupFlow::Released()), "") << "the list should stay where it is";
  EXPECT_EQ(findInitialDungeon(QuorinPopupFlow::Match("D003")), "D003");
  // No reward has been taken, so D001 and D002 are both claimable and the first of them is chosen.
  // A dungeon that was just played goes before an open reward, as the last check shows with D002.
  player.dungeon.completedDungeonLevels = {{"D001", 4}, {"D002", 0}};
  EXPECT_EQ(findInitialDungeon(QuorinPopupFlow::Released()), "D001")
      << "the list should open at the dungeon with a reward";
  EXPECT_EQ(findInitialDungeon(QuorinPopupFlow::Played("D002")), "D002");
}

TEST_F(QuorinModes, ScrollToTheLastPlayedDungeonWhenAllAreDone) {
  PlayerData_Dungeon done;
  // The index of the last level is one less than the number of level rewards. A dungeon with 5
  // level rewards is done at level 4.
  for (const Dungeon_Dungeon& dungeon : TitleData::instance().dungeon().dungeons)
    done.completedDungeonLevels.push_back({dungeon.id, static_cast<int>(dungeon.levelRewards.size()) - 1});
  // With each reward taken as well, no claimable dungeon can draw the list away from the one
  // played last.
  done.rewardedDungeonLevels = done.completedDungeonLevels;
  for (const Dungeon_Chapter& chapter : TitleData::instance().dungeon().chapters)
    done.rewardedChapters.push_back(chapter.id);
  ChangeRecord(PlayerDataKey::dungeon, done);
  // This content is confirmed before the popup opens in both tests that look for the row of a
  // weekly dungeon.
  SealedContentsManager::instance().Confirm(SealedContentsTypes::QuorinModeWeeklyDungeon);
  // Has to be set before the popup opens, because the list chooses its position from the flow.
  MainScene::Instance()->SetQuorinPopupFlow(QuorinPopupFlow::Played("D008"));
  OpenModesPopup();
  const DungeonItem& row = FindRow("D008");
  EXPECT_TRUE(row.IsActiveAndEnabled()) << "the chapter of this dungeon should be unfolded";
  const ScrollView& list = *row.Object().GetHereOrAbove<ScrollView>();
  EXPECT_GT(list.Position(), 0);
  // A row near the end can't reach the top of the view, so its position is capped at the end of
  // the list. For example, a row at 900 in a list that ends at 700 counts as reached at 700. A
  // difference of 1 is allowed for rounding.
  const auto isAt = [&](const DungeonItem& item) {
    return std::abs(list.Position() - std::min(list.PositionOf(item.Object()), list.MaxPosition())) <= 1;
  };
  EXPECT_TRUE(isAt(row));
  CallOperation(*Spotlight::sceneCommand()->GetCurrentPopup(), "OnDungeonTabSelected");
  Wait(1);
  EXPECT_TRUE(isAt(FindRow(DungeonHelper::GetCurrentWeekly(CurrentDungeonFacts()).id)))
      << "the first weekly dungeon has ended, so the list should scroll to the running one";
}

TEST_F(QuorinModes, ShowTheHardestBossesOfADungeon) {
  using enum BossType;
  // The rank of a boss decides, not how often it appears: one Matrix wins over two Hunters.
  // Without bosses the result is None.
  EXPECT_EQ(ExtractMajorBossType({Hunter, Hunter, Matrix}), Matrix);
  EXPECT_EQ(ExtractMajorBossType({Hunter, Snake, Snake, Hunter}), Hunter);
  EXPECT_EQ(ExtractMajorBossType({}), None);
  // Of these eight waves, five remain: 1, 3, 5, 7 and 8. The waves of Healer and Hunter are
  // dropped, and so is the second Snake in wave 6.
  const auto waves = NomalizeBossTypes({{1, {Snake}},
                                        {2, {Healer}},
                                        {3, {Souler}},
                                        {4, {Hunter}},
                                        {5, {Matrix}},
                                        {6, {Snake}},
                                        {7, {Reinforcer}},
                                        {8, {Beholder}}});
  // Joins the wave numbers into one string, which is clear because each of them has a single
  // digit. It checks which waves remain and their order at once.
  std::string shown;
  for (const auto& [wave, boss] : waves) shown += std::to_string(wave);
  EXPECT_EQ(shown, "13578");
}

TEST_F(QuorinModes, GrantEachRewardOnce) {
  PlayerData_Dungeon cleared;
  // Level 0 of three dungeons is completed and no reward is taken, so three rows are claimable at
  // the start.
  cleared.completedDungeonLevels = {{"D001", 0}, {"D002", 0}, {"D003", 0}};
  ChangeRecord(PlayerDataKey::dungeon, cleared);
  OpenModesPopup();
  // Read before the claim, so the check below measures the gain. A reward paid twice would exceed
  // the expected sum.
  const int coins = player.Coins();
  // The row has a claimable reward, so its button opens the claim popup. In a row without one, the
  // same button leads to the search for a partner.
  CallOperation(FindRow("D001"), "OnMatchButtonClicked");
  Wait(0.5f);
  ASSERT_EQ(FrontPopupName(), "DungeonClaimPopup");
  CallOperation(*Spotlight::sceneCommand()->GetCurrentPopup(), "OnClaimButtonPressed");
  Wait(3);
  EXPECT_EQ(player.Coins(), coins + TitleData::instance().dungeon().dungeons.front().rewards.front().amount);
  // The row is looked up again, because the list may have been rebuilt after the claim. D002 must
  // remain claimable, which shows that one claim doesn't take the other rewards too.
  EXPECT_FALSE(FindRow("D001").Entry().IsClaimable());
  EXPECT_TRUE(FindRow("D002").Entry().IsClaimable());
}

/// A dungeon can have any rewards that mail can contain. The popup must have space for all of them.
TEST_F(QuorinModes, ShowAllRewardsOfADungeon) {
  using enum RewardType;
  // Five different kinds in one popup, among them a tower, which also needs its type.
  const std::vector<MailReward> prizes{{.type = Coin, .amount = 12'000},
                                       {.type = DungeonHeart, .amount = 2},
                                       {.type = CoopAdmission, .amount = 3},
                                       {.type = MirrorTicket, .amount = 1},
                                       {.type = RewardType::Viza, .amount = 4, .towerType = VizaType::Fire}};
  const SceneObject& window = Spotlight::sceneCommand()
                                  ->OpenPopup<DungeonClaimPopup>([&](DungeonClaimPopup& popup) {
                                    popup.SetPopupReward("Floor", DungeonRewardType::Stage, prizes, {});
                                  })
                                  .Object();
  Wait(0.5f);
  const auto shown = AllActiveIn<RewardElement>(window);
  ASSERT_EQ(shown.size(), prizes.size());
  // Converts a corner of the object's box to world coordinates. The reward and the window have
  // different local coordinates, so their boxes can't be compared directly.
  const auto left = [](const SceneObject& object) {
    const Box box = object.LocalBox();
    return (object.ToWorld() * Vec2{box.x, box.y}).x;
  };
  EXPECT_GE(left(shown.front()->Object()), left(window)) << "the rewards must not leave their window";
}

TEST_F(QuorinModes, StartTheSearchForADungeonPartner) {
  OpenModesPopup();
  DungeonItem& first = FindRow("D001");
  EXPECT_EQ(AllActiveIn<RewardQuorinTicket>(first.Object()).size(), 1u)
      << "the waves of this dungeon bring tickets, which should be shown";
  // Taken before the click, while the row is surely still in place.
  const Vec2 position = first.Object().WorldPosition();
  CallOperation(first, "OnMatchButtonClicked");
  EXPECT_EQ(PlayerDataManager::instance().lastDungeonItem, position)
      << "the rewards should fly from this row";
  Wait(0.5f);
  ASSERT_EQ(FrontPopupName(), "DungeonMatchingPopup");
  CallOperation(*Spotlight::sceneCommand()->GetCurrentPopup(), "OnQuickMatchClicked");
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "MatchingPopup");
  // Closing the search must leave no popup at all. The list of modes lay beneath the matching
  // window and must not come back.
  Spotlight::sceneCommand()->CloseCurrentPopup();
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "") << "the list of modes should have closed too";
}

TEST_F(QuorinModes, ReplaceTheWeeklyDungeonWhenItEnds) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::GamePlayed, 1'000);
  // Saves the records on the server, because the game reads the account again when a day begins.
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  PlayerData_Player profile = player.player;
  profile.max_battle_trophy = 5'000;
  ChangeRecord(PlayerDataKey::player, profile);
  SealedContentsManager::instance().Confirm(SealedContentsTypes::QuorinModeWeeklyDungeon);
  // Copied, because its id and end date are still needed after another dungeon has become the
  // current one.
  const Dungeon_WeeklyDungeon weekly = DungeonHelper::GetCurrentWeekly(CurrentDungeonFacts());
  OpenModesPopup();
  ASSERT_TRUE(FindRow(weekly.id).Entry().IsPlayable());
  DungeonMatchingPopup::Open(weekly.id, 0);
  const auto end = TimeHelper::ToTimestamp(TimeHelper::ToDateTimeIso8601Format(weekly.endDate));
  // The clock starts one second before the end. After the first wait about half a second is left
  // and the match is still offered. After the second wait the end has passed by about half a
  // second.
  world.GetClock().SetUnixSeconds(end - 1);
  Wait(0.5f);
  EXPECT_TRUE(IsQuickMatchOffered());
  Wait(1);
  EXPECT_FALSE(IsQuickMatchOffered()) << "the dungeon has ended, so a game wouldn't count";
  Spotlight::sceneCommand()->CloseCurrentPopup();
  // Gives the list time to replace its rows. The old row must then be gone and the row of the new
  // dungeon playable.
  Wait(5);
  EXPECT_THROW(FindRow(weekly.id), std::runtime_error);
  EXPECT_TRUE(FindRow(DungeonHelper::GetCurrentWeekly(CurrentDungeonFacts()).id).Entry().IsPlayable());
}

TEST_F(QuorinModes, UpdateTheTicketCountAfterAReward) {
  // Index 1 matches the records below: level 1 is completed and the reward of level 0 is taken, so
  // the claim pays the reward of level 1.
  const int tickets = TitleData::instance().dungeon().dungeons[0].levelRewards[1].amount;
  ChangeRecord(PlayerDataKey::dungeon, PlayerData_Dungeon{.completedDungeonLevels = {{"D001", 1}},
                                                          .rewardedDungeonLevels = {{"D001", 0}}});
  OpenModesPopup();
  CallOperation(FindRow("D001"), "OnMatchButtonClicked");
  Wait(0.5f);
  CallOperation(*Spotlight::sceneCommand()->GetCurrentPopup(), "OnClaimButtonPressed");
  Wait(3);
  ASSERT_EQ(player.CoopTickets(), tickets);
  EXPECT_TRUE(std::ranges::any_of(AllInFrontPopup<Label>(), [=](const Label* label) {
    // The bracket and the closing tag enclose the whole number. With 5 tickets the test looks for
    // ">5</color>", which a label showing 15 doesn't contain.
    return label->text.GetDisplayedText().find(Format(">{0}</color>", tickets)) != std::string::npos;
  }));
}

TEST_F(QuorinModes, CloseThePopupOfARemovedDungeon) {
  OpenModesPopup();
  Dungeon older = TitleData::instance().dungeon();
  // Adds a copy of the last dungeon. emplace_back returns the new element, so the id D099 goes to
  // the copy and the original keeps its own.
  older.dungeons.emplace_back(older.dungeons.back()).id = "D099";
  TitleData::instance().Deserialize(
      {{std::string(TitleDataKey::Dungeon), WriteJson(older)}, {std::string(TitleDataKey::HashCode), "1"}});
  // The window opens for D099 and must close by itself within half a second, which brings the list
  // beneath it back to the front.
  DungeonMatchingPopup::Open("D099", 0);
  EXPECT_EQ(FrontPopupName(), "DungeonMatchingPopup");
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "QuorinPopup");
}

TEST_F(QuorinModes, RemoveTheBadgeOfAnExpiredWeeklyDungeon) {
  const std::string weekly = DungeonHelper::GetCurrentWeekly(CurrentDungeonFacts()).id;
  // A completed level without a taken reward is what causes the badge.
  ChangeRecord(PlayerDataKey::dungeon, PlayerData_Dungeon{.completedWeekly = {{weekly, 1}}});
  const auto hasBadge = [&] {
    return AppService::UINotification().RequestCacheEach(NotificationType::DungeonWeeklyRepeatReward,
                                                         DungeonHelper::GetDungeonStageIndex(weekly)) > 0;
  };
  EXPECT_TRUE(hasBadge());
  // Passes 14 days, or 1,209,600 seconds, in a single frame.
  world.RunFrame(14 * 86'400);
  Wait(5);
  // Makes sure that the title data no longer contain the dungeon. The badge is then asked for with
  // an id that can't be found there.
  ASSERT_EQ(DungeonHelper::GetWeeklyDungeon(TitleData::instance().dungeon(), weekly), nullptr);
  EXPECT_FALSE(hasBadge());
}

TEST_F(QuorinModes, AllowPlayingOnceANewHeartArrives) {
  InventoryTicket tickets = player.ticket;
  // No hearts and no admission tickets. The next heart is due in 4 seconds and the next ticket in
  // an hour, so during this test only a heart can arrive.
  tickets.dh = tickets.CoopAdmission = 0;
  tickets.dhts = TimeHelper::NowTimestamp() + 4;
  tickets.CoopTicketNextRefreshTimestamp = TimeHelper::NowTimestamp() + 3'600;
  ChangeRecord(PlayerDataKey::ticket, tickets);
  OpenModesPopup();
  CallOperation(*Spotlight::sceneCommand()->GetCurrentPopup()->Object().GetHereOrBelow<QuorinCoopMode>(true),
                "OnPlayClicked");
  EXPECT_EQ(FrontPopupName(), "QuorinPopup") << "the player has no admission ticket";
  EXPECT_EQ(player.DungeonHearts(), 0);
  DungeonMatchingPopup::Open("D001", 0);
  Wait(0.5f);
  EXPECT_FALSE(IsQuickMatchOffered());
  // About one second has passed since the records were set. These 6 seconds take the test well
  // past the fourth, when the heart arrives.
  Wait(6);
  EXPECT_EQ(player.DungeonHearts(), 1);
  EXPECT_TRUE(IsQuickMatchOffered()) << "the open window should notice the new heart";
}

TEST_F(QuorinModes, ShowTheDungeonHintAgainAfterAnHour) {
  OpenModesPopup();
  ASSERT_EQ(AllInFrontPopup<DungeonBubble>().size(), 1u);
  CallOperation(*AllInFrontPopup<DungeonBubble>()[0], "OnClick");
  Wait(1.5f);
  EXPECT_TRUE(AllInFrontPopup<DungeonBubble>().empty());
  // The hint was closed about 1.5 seconds earlier, so slightly more than an hour lies between the
  // click and the new time.
  world.GetClock().SetUnixSeconds(TimeHelper::NowTimestamp() + 3'600);
  Wait(1.5f);
  EXPECT_EQ(AllInFrontPopup<DungeonBubble>().size(), 1u)
      << "the guide should appear again in the open window";
}

TEST_F(QuorinModes, WarnOfFullTicketsWithoutAdmissionTickets) {
  InventoryTicket tickets = player.ticket;
  tickets.CoopAdmission = 0;
  tickets.CoopTicketNextRefreshTimestamp = TimeHelper::NowTimestamp() + 3'600;
  // Raises the amount to the configured limit, the state in which the warning appears. The refresh
  // time an hour ahead keeps a new admission ticket from arriving during the test.
  tickets.RewardAmounts = TitleData::instance().constants().general.mrtpd;
  ChangeRecord(PlayerDataKey::ticket, tickets);
  OpenModesPopup();
  // Only active labels are searched, so the tab with the warning has to be selected first.
  Spotlight::sceneCommand()->GetCurrentPopup()->Object().GetHereOrBelow<TabGroup>()->SetTabs(1);
  Wait(1);
  EXPECT_TRUE(std::ranges::any_of(AllInFrontPopup<Label>(), [](const Label* label) {
    return label->text.GetDisplayedText() == Texts::warning_FullRewardQuorinChestTickets();
  }));
}

TEST_F(QuorinModes, ExplainMirrorDuels) {
  OpenModesPopup();
  CallOperation(*Spotlight::sceneCommand()->GetCurrentPopup(), "OnMirrorInfoClicked");
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "RandomMirrorInfoPopup");
  Spotlight::sceneCommand()->CloseCurrentPopup();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "QuorinPopup");
}

TEST_F(QuorinModes, OfferAHeartForAnAdvertisement) {
  InventoryTicket tickets = player.ticket;
  tickets.dh = 0;
  // The next free heart is an hour away, so a heart after 45 seconds can only come from the
  // advertisement.
  tickets.dhts = TimeHelper::NowTimestamp() + 3600;
  ChangeRecord(PlayerDataKey::ticket, tickets);
  DungeonMatchingPopup::Open("D001", 0);
  Wait(0.5f);
  CallOperation(*Spotlight::sceneCommand()->GetCurrentPopup(), "OnClickAdButton");
  Wait(45);
  EXPECT_EQ(player.DungeonHearts(), 1);
  EXPECT_EQ(FrontPopupName(), "DungeonMatchingPopup");
}

}  // namespace
}  // namespace Viza
