/*
 * Claims the rewards of the lobby, by request, by method call or by tap, and compares the player's
 * data on the client with what a reload of the account brings back. A test usually copies a
 * record, edits the copy and stores it with ChangeRecord, then opens a popup and claims. Waits
 * between the steps give replies and animations time to arrive. Several tests make the client's
 * data outdated on purpose, or hold back a reply, to check that a reward is neither paid twice nor
 * left unmarked.
 */
#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/popups/toast_message.h"
#include "core/popups/yes_no_popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "fixtures/games_needed_to_unlock.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/quests/main_quest_button.h"
#include "lobby/quests/seven_days_mission_item.h"
#include "lobby/quests/seven_days_mission_popup.h"
#include "lobby/quests/seven_days_mission_tab_button.h"
#include "online/accounts/account_client.h"
#include "player/backend/lobby_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/backend/quest_component.h"
#include "player/backend/season_component.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "player/session/auth_manager.h"
#include "popups/quests/quest_basic_item.h"
#include "popups/quests/quest_large_ad_box_item.h"
#include "popups/quests/quest_main_popup.h"
#include "popups/rewards/shop_reward_icon.h"
#include "popups/season/season_popup.h"
#include "popups/season/season_reward_button.h"
#include "popups/season/season_tier_item.h"
#include "popups/season/speech_bubble.h"
#include "popups/trophies/trophy_reward_button.h"
#include "popups/trophies/trophy_road_popup.h"
#include "records/player_keys.h"
#include "records/quests/seven_days_mission_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/common.h"
#include "texts/season.h"
#include "widgets/badges/red_badge.h"
#include "widgets/common_tooltip.h"

namespace Viza {
namespace {

/// Tests of rewards that a player collects in the lobby.
class RewardClaims : public InTheLobby {
 protected:
  /// Reloads the account and returns its coins.
  int ReloadCoins() {
    // The reply arrives later, so the coins are read after a wait.
    AuthManager::instance().RefreshPlayerData();
    Wait(0.2f);
    return player.Coins();
  }
  // Reloads the account and writes nine amounts as one text, so that a single comparison notices a
  // change in any of them. A reward of another kind would leave the text as it was.
  std::string ReloadBelongings() {
    ReloadCoins();
    int cards = 0;
    for (const InventoryViza& tower : player.NormalTowers()) cards += tower.Count;
    // The vector deduces its element type from its items, so they must all have the same type.
    // That is why the number of emoticons is cast.
    return WriteJson(std::vector{player.Coins(), player.Diamonds(), player.Ruby(), player.CoopTickets(),
                                 player.PlatinumTickets(), player.MirrorTickets(), player.DungeonHearts(),
                                 cards, static_cast<int>(player.emoticons.size())});
  }
};

/// Claims each reward twice at once, and once more after the game has reloaded the account.
TEST_F(RewardClaims, EachRewardIsPaidOnce) {
  QuestComponent::CheckQuestDaily();
  QuestComponent::CheckQuestWeekly();
  QuestComponent::CheckQuestLargeAdBox();
  // The quest records are dereferenced below, so they must have arrived by then.
  Wait(0.5f);
  PlayerData_Player record = player.player;
  record.battle_trophy = record.max_battle_trophy = 9'000;
  ChangeRecord(PlayerDataKey::player, record);
  PlayerGameProgress progress = player.gameProgress;
  for (const auto& [type, name] : kValues<ProgressType>) progress.Set(type, 1'000);
  const PlayerData_QuestLargeAdBox box = *player.quest_largeAdBox;
  // This replaces the 1,000 set by the loop. The box counts from its start value, so this is
  // exactly one full box, and a second claim finds no further advertisements to pay for.
  progress.Set(ProgressType::AdWatched, box.startValue + box.maxValue);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  // The missions unlock after a number of games, so the check comes after the progress has been
  // raised.
  QuestComponent::CheckSevenDaysMission();
  PlayerData_Season season = player.season;
  season.Crowns = 3 * TitleData::instance().season().crownsPerReward;
  season.PassQuori = true;
  ChangeRecord(PlayerDataKey::season, season);

  // The points of these missions count towards the main reward in the table below. Mission 101 is
  // left out because the table claims it as a case of its own.
  for (const int mission : {102, 103, 104}) QuestComponent::RequestSevenDaysMissionDone(mission, {});
  Wait(0.5f);

  using enum NewQuestFrequencyType;
  // The ids are read once and captured by value. After the first claim another main quest becomes
  // the current one, but the repeated claims must still ask for the old one.
  const int trophyStep = player.trophyRewards.front().trophy, main = QuestHelper::GetCurrentMainQuest()->id;
  const int daily = player.quest_daily->quests[0].id, weekly = player.quest_weekly->quests[0].id;
  SetDaysToAttendanceReward(0);
  const int calendar = player.attendance.attendanceId;
  const std::pair<std::string_view, std::function<void()>> claims[] = {
      {"calendar", [=] { QuestComponent::RequestDailyAttendance(calendar, 0, {}); }},
      {"achievement", [] { QuestComponent::RequestAchievementDone(AchievementType::WinCount, 0, {}); }},
      {"trophy road", [=] { LobbyComponent::EarnTrophyReward(trophyStep, {}); }},
      {"main quest", [=] { QuestComponent::RequestMainQuestDone(main, {}); }},
      {"daily quest", [=] { QuestComponent::RequestQuestDone_New(Daily, daily, {}); }},
      {"weekly quest", [=] { QuestComponent::RequestQuestDone_New(Weekly, weekly, {}); }},
      {"box for advertisements", [] { QuestComponent::CompleteQuestLargeAdBox({}); }},
      {"mission", [] { QuestComponent::RequestSevenDaysMissionDone(101, {}); }},
      {"main reward", [] { QuestComponent::RequestSevenDaysMissionClaimReward(1, {}); }},
      {"season", [] { SeasonComponent::EarnSeasonFree(0, RewardType::None); }},
      {"season's pass", [] { SeasonComponent::EarnSeasonQuori(0, RewardType::None); }}};
  // No time passes between the first two claims, so the second is made before the first has a
  // reply. The first comparison shows that something was paid. The third claim is made with
  // reloaded data and must change nothing.
  for (const auto& [name, claim] : claims) {
    const std::string before = ReloadBelongings();
    claim();
    claim();
    Wait(0.5f);
    const std::string afterClaims = ReloadBelongings();
    EXPECT_NE(afterClaims, before) << name;
    claim();
    Wait(0.5f);
    EXPECT_EQ(ReloadBelongings(), afterClaims) << name;
  }
}

TEST_F(RewardClaims, ATrophyRoadRewardIsPaidOnce) {
  // Coins are used because their exact amount can be checked. The position in the list is kept as
  // well, since the popup shows its buttons in the same order.
  const auto coinStep = std::ranges::find(player.trophyRewards, RewardType::Coin, &TrophyReward::type);
  const auto index = static_cast<std::size_t>(coinStep - player.trophyRewards.begin());
  const int reward = coinStep->amount;
  PlayerData_Player record = player.player;
  // The trophies reach exactly this step, which is enough to claim it.
  record.battle_trophy = record.max_battle_trophy = coinStep->trophy;
  ChangeRecord(PlayerDataKey::player, record);
  const int coins = player.Coins();
  auto& popup =
      Spotlight::sceneCommand()->OpenPopup<TrophyRoadPopup>([](TrophyRoadPopup& road) { road.Bind(-1); });
  Wait(1);
  TrophyRewardButton& step = *AllActiveIn<TrophyRewardButton>(popup.Object())[index];
  // The first tap claims the reward, the second must not pay it again.
  for (int tap = 0; tap < 2; ++tap) {
    Tap(step.Object());
    Wait(0.5f);
  }
  // The first check reads the client's own count, the second the count that the account has after
  // a reload.
  EXPECT_EQ(player.Coins(), coins + reward);
  EXPECT_EQ(ReloadCoins(), coins + reward);
}

/// The server has paid the reward, but its reply was lost. A tap must mark the reward as claimed, without an
/// error.
TEST_F(RewardClaims, AnAlreadyClaimedTrophyRewardIsMarkedOnTap) {
  PlayerData_Player record = player.player;
  record.battle_trophy = record.max_battle_trophy = 60;
  ChangeRecord(PlayerDataKey::player, record);
  const int trophy = player.trophyRewards.front().trophy;
  JsonObject parameters;
  parameters.Add("trophy", std::int64_t{trophy});
  // The script is called directly and without callbacks. The account is paid, but the client's
  // list of earned rewards isn't updated.
  PlayFabCommunicator::ExecuteCloudScript({"earnTrophyReward"}, std::move(parameters), {}, {});
  Wait(0.3f);
  auto& popup =
      Spotlight::sceneCommand()->OpenPopup<TrophyRoadPopup>([](TrophyRoadPopup& road) { road.Bind(-1); });
  Wait(1);
  // The test would prove nothing if the client already knew about the claim.
  ASSERT_TRUE(player.earned.trophyReward.empty());
  Tap(AllActiveIn<TrophyRewardButton>(popup.Object()).front()->Object());
  Wait(1);
  // The tap must add this step to the list, clear its badge and leave the popup in front, with no
  // error over it.
  EXPECT_EQ(player.earned.trophyReward, std::vector{trophy});
  EXPECT_EQ(AppService::UINotification().RequestCacheEach(NotificationType::TrophyRoadReward, trophy), 0);
  EXPECT_EQ(FrontPopupName(), "TrophyRoadPopup");
}

TEST_F(RewardClaims, AnAlreadyClaimedBoxOrTierIsMarkedOnTap) {
  QuestComponent::CheckQuestDaily();
  QuestComponent::CheckQuestLargeAdBox();
  Wait(0.3f);
  PlayerGameProgress progress = player.gameProgress;
  const int goal = player.quest_largeAdBox->maxValue;
  // The box starts at 0, so progress equal to its maximum fills it exactly.
  progress.Set(ProgressType::AdWatched, goal);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  // Both rewards are taken behind the client's back: the box, and the free reward of tier 0, which
  // needs no crowns.
  PlayFabCommunicator::ExecuteCloudScript({"completeQuestLargeAdBox"}, {}, {}, {});
  JsonObject tier;
  tier.Add("tierIndex", std::int64_t{0});
  PlayFabCommunicator::ExecuteCloudScript({"earnSeasonReward"}, std::move(tier), {}, {});
  Wait(0.3f);

  auto& quests =
      Spotlight::sceneCommand()->OpenPopup<QuestMainPopup>([](auto& popup) { popup.OpenWithSetup(0); });
  Wait(0.5f);
  // The client still has the old start value, so the box looks unclaimed to it.
  ASSERT_EQ(player.quest_largeAdBox->startValue, 0);
  AllActiveIn<QuestLargeAdBoxItem>(quests.Object()).front()->OnClickComplete();
  Wait(0.5f);
  // A claimed box moves its start value from 0 to the goal, and the next box counts from there.
  EXPECT_EQ(player.quest_largeAdBox->startValue, goal);
  EXPECT_EQ(FrontPopupName(), "QuestMainPopup");

  // The tap on the box has reloaded the account, so the season reward is marked as claimed. Clear this mark,
  // so that the next tap also finds outdated data.
  player.season.EarnedFreeRewards.clear();
  auto& season = Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](auto& popup) { popup.Bind(); });
  Wait(0.5f);
  // The first button is the free reward of tier 0, so the list must contain just 0 afterwards.
  AllActiveIn<SeasonRewardButton>(season.Object()).front()->OnTapped();
  Wait(0.5f);
  EXPECT_EQ(player.season.EarnedFreeRewards, std::vector{0});
}

// The badge depends on the number of games played, which opens the season, and on the claim. It
// goes from 0 to 1 when the season opens, and back to 0 when the reward is taken.
TEST_F(RewardClaims, AClaimableSeasonRewardHasABadge) {
  const auto getBadgeCount = [] {
    return AppService::UINotification().RequestCacheEach(NotificationType::ClaimableSeasonReward, 0);
  };
  EXPECT_EQ(getBadgeCount(), 0) << "the season isn't open to beginners yet";
  PlayerGameProgress progress = player.gameProgress;
  progress.Set(ProgressType::GamePlayed, 1'000);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  EXPECT_EQ(getBadgeCount(), 1) << "the first tier doesn't need any crowns";
  auto& season = Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](auto& popup) { popup.Bind(); });
  Wait(0.5f);
  AllActiveIn<SeasonRewardButton>(season.Object()).front()->OnTapped();
  Wait(0.5f);
  EXPECT_EQ(getBadgeCount(), 0);
}

TEST_F(RewardClaims, AClaimedMainQuestIsReplacedByTheNext) {
  auto& button = *AllActiveIn<MainQuestButton>(world.GetStage().ActiveScene()).front();
  // A copy, because its id is compared after another quest has become the current one.
  const MainQuest quest = *QuestHelper::GetCurrentMainQuest();
  const int diamonds = player.Diamonds();
  PlayerGameProgress progress = player.gameProgress;
  for (const auto& [type, name] : kValues<ProgressType>) progress.Set(type, 1'000);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  // The raised progress also raises the player's level. The popup about it must be closed, or it
  // would be in the way of the taps.
  ASSERT_EQ(FrontPopupName(), "LevelUpPopup");
  Spotlight::sceneCommand()->CloseCurrentPopup();
  Wait(0.3f);
  button.Setup();
  // The taps go to the reward's icon inside the button, where a player is likely to aim.
  const SceneObject& coins = AllActiveIn<ShopRewardIcon>(button.Object()).front()->Object();
  // The wait is part of the loop's step, so it follows each tap. The first tap claims the quest,
  // and the other two come 0.1 seconds apart while the claim is being handled.
  for (int i = 0; i < 3; ++i, Wait(0.1f)) Tap(coins);
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "") << "no popup should stay open";
  EXPECT_EQ(Spotlight::sceneCommand()->CurrentPage(), PageType::Battle)
      << "the other taps must not lead to the page of the next quest";
  ASSERT_TRUE(QuestHelper::GetCurrentMainQuest());
  EXPECT_NE(QuestHelper::GetCurrentMainQuest()->id, quest.id);
  // The counters stand at 1,000, yet the progress must be 0. A main quest counts from the moment
  // it becomes the current one.
  EXPECT_EQ(QuestHelper::GetMainQuestProgress(*QuestHelper::GetCurrentMainQuest()), 0)
      << "the next quest should count from now on";
  EXPECT_GT(player.Diamonds() + player.Coins(), diamonds);
}

TEST_F(RewardClaims, AMissionGivesDiamondsAndPoints) {
  PlayerGameProgress progress = player.gameProgress;
  // One login finishes a mission of the first day, and the games played are exactly as many as the
  // missions need to unlock.
  progress.Set(ProgressType::LoginDaily, 1);
  progress.Set(ProgressType::GamePlayed, GamesNeededToUnlock(SealedContentsTypes::SevenDaysMission));
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  QuestComponent::CheckSevenDaysMission();
  Wait(0.2f);
  // The progress was changed before the missions had arrived. Announcing it again lets the badges
  // count the finished mission.
  player.InvokeGameProgressChanged();
  const int diamonds = player.Diamonds();
  auto& popup = Spotlight::sceneCommand()->OpenPopup<SevenDaysMissionPopup>(
      [](SevenDaysMissionPopup& missions) { missions.OpenWithSetup(); });
  Wait(0.5f);
  const auto days = AllActiveIn<SevenDaysMissionTabButton>(popup.Object());
  EXPECT_FALSE(days[0]->disabled);
  EXPECT_TRUE(days[1]->disabled) << "the missions of the second day open tomorrow";
  // The reference stays on the same badge, so its count can be read again after the claim.
  const RedBadge& firstDayBadge = days[0]->Badge();
  EXPECT_EQ(firstDayBadge.Count(), 1) << "the badge should show today's finished mission";
  EXPECT_EQ(days[1]->Badge().Count(), 0) << "the badge must only count missions of its own day";
  AllActiveIn<SevenDaysMissionItem>(popup.Object()).front()->OnClickComplete();
  Wait(1);
  EXPECT_EQ(firstDayBadge.Count(), 0);
  const SevenDaysMission_MissionInfo& mission = player.sevenDaysMission->daysTabList.front().front();
  EXPECT_TRUE(mission.isDone);
  // The player had no points before, so the total equals the points of this mission.
  EXPECT_EQ(player.Clover(), mission.missionPoint);
  EXPECT_GT(player.Diamonds(), diamonds);
  EXPECT_EQ(FrontPopupName(), "SevenDaysMissionPopup");
  const Slider& bar = *AllActiveIn<Slider>(popup.Object()).front();
  // The record already has the points one second after the claim, but the bar waits for the
  // animation. Two seconds later it must show the new value.
  EXPECT_EQ(bar.Value(), 0) << "the points are still flying to the bar";
  Wait(2);
  EXPECT_EQ(bar.Value(), SevenDaysMissionHelper::GetSliderValue(player.sevenDaysMission->mainReward));
  player.sevenDaysMission->mainReward.currentStepPoint += 20;  // collected on another device
  player.SevenDaysMissionChanged.Raise();
  Wait(1);
  EXPECT_EQ(bar.Value(), SevenDaysMissionHelper::GetSliderValue(player.sevenDaysMission->mainReward));

  // The end is moved to one second from now, and the popup has to notice it by itself within the
  // next 1.5 seconds.
  player.sevenDaysMission->totalLimitTimestamp = TimeHelper::NowTimestamp() + 1;
  Wait(1.5f);
  EXPECT_EQ(FrontPopupName(), "") << "the popup should close when the missions end";
}

TEST_F(RewardClaims, SeasonTiersAreClaimedInOrder) {
  PlayerData_Season season = player.season;
  // Enough crowns for three tiers, so tier 1 isn't refused for a lack of crowns.
  season.Crowns = 3 * TitleData::instance().season().crownsPerReward;
  ChangeRecord(PlayerDataKey::season, season);
  auto& popup = Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](SeasonPopup& shown) { shown.Bind(); });
  Wait(0.5f);
  // Each tier's free reward, then its pass reward.
  const auto rewards = AllActiveIn<SeasonRewardButton>(popup.Object());
  // Two buttons belong to each tier, so button 2 is the free reward of tier 1. It must be refused
  // while tier 0 is unclaimed. Button 0 is then accepted.
  rewards[2]->OnTapped();
  Wait(0.5f);
  EXPECT_TRUE(player.season.EarnedFreeRewards.empty());
  rewards[0]->OnTapped();
  Wait(0.5f);
  EXPECT_EQ(player.season.EarnedFreeRewards, std::vector{0});
}

TEST_F(RewardClaims, ASeasonChestHasTheSamePictureWhenOpened) {
  PlayerData_Season season = player.season;
  season.PassQuori = true;
  // Crowns for 1,000 tiers and the pass open all the rewards, so that they can be claimed one
  // after the other in the order of the buttons.
  season.Crowns = 1'000 * TitleData::instance().season().crownsPerReward;
  ChangeRecord(PlayerDataKey::season, season);
  auto& popup = Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](SeasonPopup& shown) { shown.Bind(); });
  Wait(0.5f);
  // Collects the names of the sprites that are visible in an object. The set drops repeated
  // pictures.
  const auto pictures = [](const SceneObject& shown) {
    std::set<std::string> names;
    for (const Image* image : AllActiveIn<Image>(shown)) names.insert(std::string(image->sprite.Name()));
    return names;
  };
  std::set<std::string> opened;
  for (SeasonRewardButton* reward : AllActiveIn<SeasonRewardButton>(popup.Object())) {
    // The names are read before the tap, because a claim can change what the button shows.
    const auto promised = pictures(reward->Object());
    reward->OnTapped();
    Wait(3);
    // Other rewards are claimed too, since the tiers have to be taken in order, but they have no
    // chest to compare.
    if (dynamic_cast<const ChestReward*>(reward->Reward())) {
      ASSERT_EQ(FrontPopupName(), "ChestUnboxingPopup");
      for (const std::string& name : pictures(Spotlight::sceneCommand()->GetCurrentPopup()->Object()))
        if (constexpr std::string_view kSuffix = "_main"; name.ends_with(kSuffix)) {
          // The opened chest's sprite has the name of the button's sprite plus "_main". A sprite
          // "wood_main" would need a "wood" on the button.
          EXPECT_TRUE(promised.contains(name.substr(0, name.size() - kSuffix.size()))) << name;
          opened.insert(name);
        }
    }
    // A reward can open popups over the season. They are closed one at a time until the next
    // button can be reached.
    for (; FrontPopupName() != "SeasonPopup"; Wait(1)) Spotlight::sceneCommand()->CloseCurrentPopup();
  }
  // Without this check the test would also pass if no picture had been compared.
  EXPECT_GT(opened.size(), 3U) << "expected several kinds of chests";
}

/// Several quick taps on a chest claim only this chest. Then it stays open for as long as the player likes,
/// without an error about the connection.
TEST_F(RewardClaims, ASeasonChestStaysOpenWithoutATimeout) {
  const auto& tiers = TitleData::instance().season().tiers;
  // Finds the first tier whose free reward is a chest.
  const auto tier = std::ranges::find_if(tiers, [](const SeasonTier& each) {
    return dynamic_cast<const ChestReward*>(TitleData::instance().shop().Find(each.freeReward));
  });
  PlayerData_Season season = player.season;
  season.Crowns = 1'000 * TitleData::instance().season().crownsPerReward;
  // Tiers are claimed in order, so the earlier ones are entered as taken. For a chest at tier 2
  // these are 0 and 1.
  for (int taken = 0; taken < tier->index; ++taken) season.EarnedFreeRewards.push_back(taken);
  ChangeRecord(PlayerDataKey::season, season);
  auto& popup = Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](SeasonPopup& shown) { shown.Bind(); });
  Wait(0.5f);
  // Free rewards have even positions among the buttons: tier 2 has button 4.
  const SceneObject& chest =
      AllActiveIn<SeasonRewardButton>(popup.Object())[2 * static_cast<std::size_t>(tier->index)]->Object();
  // No time passes between the ten taps, so they all come before a reply.
  for (int tap = 0; tap < 10; ++tap) Tap(chest);
  // This changes the local copy alone, which now holds the expected result: the earlier tiers and
  // the chest's tier, once.
  season.EarnedFreeRewards.push_back(tier->index);
  // Checking each second shows when a popup or message appeared, not just that one did.
  for (int second = 0; second < 30; ++second) {
    Wait(1);
    ASSERT_EQ(FrontPopupName(), "ChestUnboxingPopup") << second;
    ASSERT_FALSE(ToastMessage::IsShown()) << second;
  }
  EXPECT_EQ(player.season.EarnedFreeRewards, season.EarnedFreeRewards);

  for (; FrontPopupName() != "SeasonPopup"; Wait(1)) Spotlight::sceneCommand()->CloseCurrentPopup();
  // The free reward of the following tier, two buttons further on. The buttons are collected again
  // after the chest has been closed.
  AllActiveIn<SeasonRewardButton>(popup.Object())[2 * static_cast<std::size_t>(tier->index + 1)]->OnTapped();
  RunFrames(1'000);  // the server doesn't run meanwhile, so no reply arrives
  EXPECT_EQ(FrontPopupName(), "YesNoPopup")
      << "now the player has to wait for a reply, and should be asked what to do";
}

/// The contents appear in a speech bubble, not in another popup. A second tap on the chest closes the bubble.
TEST_F(RewardClaims, TappingALockedSeasonChestShowsItsContents) {
  auto& popup = Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](SeasonPopup& shown) { shown.Bind(); });
  Wait(0.5f);
  const auto isChest = [](const SeasonRewardButton* button) {
    return dynamic_cast<const ChestReward*>(button->Reward()) != nullptr;
  };
  auto chests = AllActiveIn<SeasonRewardButton>(popup.Object());
  // Keeps the buttons with a chest, in their order on the screen.
  std::erase_if(chests, std::not_fn(isChest));
  // The steps below use the positions 1 and 2, so at least three chests are needed.
  ASSERT_GT(chests.size(), 2u);
  const SceneObject& bubble = popup.Bubble().Object();
  // Each pair is a chest to tap and whether the bubble must be visible afterwards. Tapping chest 2
  // while the bubble of chest 1 is open keeps it visible, and tapping chest 2 again hides it.
  for (const auto& [chest, isOpen] : {std::pair{1, true}, {2, true}, {2, false}}) {
    chests[static_cast<std::size_t>(chest)]->OnTapped();
    RunFrames(2);
    EXPECT_EQ(bubble.IsActiveInScene(), isOpen) << chest;
    EXPECT_EQ(FrontPopupName(), "SeasonPopup");
  }
}

TEST_F(RewardClaims, TheNextSeasonTierCanBeBought) {
  const Season& content = TitleData::instance().season();
  // The player gets the price of one tier, and the diamonds are counted after that.
  Grant(RewardType::Diamond, content.priceForUnlock);
  auto& popup = Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](SeasonPopup& shown) { shown.Bind(); });
  Wait(0.5f);
  const int diamonds = player.Diamonds();
  AllActiveIn<SeasonTierItem>(popup.Object()).front()->OnBuyTierClicked();
  // The purchase has to be confirmed in a popup before anything is paid.
  dynamic_cast<YesNoPopup*>(Spotlight::sceneCommand()->GetCurrentPopup())->OnYes();
  Wait(0.5f);
  // The first round checks what the client has changed by itself. The reload at its end lets the
  // second round check the account.
  for (const char* when : {"at once", "after reading the account"}) {
    EXPECT_EQ(player.Diamonds(), diamonds - content.priceForUnlock) << when;
    EXPECT_EQ(player.SeasonCrowns(), content.crownsPerReward) << when;
    ReloadCoins();
  }
}

TEST_F(RewardClaims, AnEmoticonOfTheSeasonCanBeUsedAtOnce) {
  const auto& tiers = TitleData::instance().season().tiers;
  const auto isEmoticon = [](int id) {
    return TitleData::instance().shop().Find(id)->type == RewardType::Emoticon;
  };
  const auto tier = std::ranges::find_if(tiers, [&](const SeasonTier& each) {
    return isEmoticon(each.freeReward) || isEmoticon(each.quoriReward);
  });
  if (tier == tiers.end()) GTEST_SKIP() << "This season has no emoticon as a reward.";
  // If both rewards of the tier are emoticons, the one of the pass is tested. The value is also
  // added to the button's position below, as 0 or 1.
  const bool isPassReward = isEmoticon(tier->quoriReward);
  PlayerData_Season season = player.season;
  season.PassQuori = true;
  season.Crowns = 1'000 * TitleData::instance().season().crownsPerReward;
  // Enters all the rewards before the emoticon as taken. For tier 2 the free list gets 0 and 1,
  // and also 2 if the emoticon belongs to the pass. The pass list gets 0 and 1 in both cases.
  for (int earned = 0; earned <= tier->index; ++earned) {
    if (earned < tier->index || isPassReward) season.EarnedFreeRewards.push_back(earned);
    if (earned < tier->index) season.EarnedQuoriRewards.push_back(earned);
  }
  ChangeRecord(PlayerDataKey::season, season);
  auto& popup = Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](SeasonPopup& shown) { shown.Bind(); });
  Wait(0.5f);
  const std::size_t before = player.emoticons.size();
  AllActiveIn<SeasonRewardButton>(popup.Object())[2 * static_cast<std::size_t>(tier->index) + isPassReward]
      ->OnTapped();
  Wait(0.5f);
  // The account isn't reloaded here, so the client must have added the emoticon itself.
  EXPECT_EQ(player.emoticons.size(), before + 1);
}

TEST_F(RewardClaims, AMainQuestEmoticonIsShownInAPopup) {
  const std::vector<MainQuest>& quests = TitleData::instance().questBundle().mainQuests;
  // The quest must also have a type with a progress counter, because the test finishes it by
  // setting this counter.
  const auto quest = std::ranges::find_if(quests, [](const MainQuest& each) {
    return TitleData::instance().shop().Find(each.rewardId)->type == RewardType::Emoticon &&
           QuestHelper::IsDefinedProgressType(each.type);
  });
  if (quest == quests.end()) GTEST_SKIP() << "No main quest has an emoticon as a reward.";
  PlayerQuestSaga saga;
  // With all other quests completed, the chosen one is the current quest, wherever it stands in
  // the list.
  for (const MainQuest& each : quests)
    if (each.id != quest->id) saga.completedMainQuest.push_back(each.id);
  ChangeRecord(PlayerDataKey::questSaga, saga);
  PlayerGameProgress progress = player.gameProgress;
  progress.Set(QuestHelper::QuestTypeToProgressType(quest->type), quest->targetValue);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  // Announces the changed data, so that the button shows the chosen quest before it is clicked.
  player.InvokePlayerDataChanged();
  AllActiveIn<MainQuestButton>(world.GetStage().ActiveScene()).front()->OnClickComplete();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "EarnedEmoticonPopup");
  EXPECT_EQ(player.emoticons.size(), 1u);
}

TEST_F(RewardClaims, TheSeasonPopupDoesNotStayOpenWithoutTiers) {
  Season content = TitleData::instance().season();
  content.tiers.clear();
  OrderedMap<std::string, std::string> texts;
  texts[std::string(TitleDataKey::Season)] = WriteJson(content);
  TitleData::instance().Deserialize(texts);
  // The returned popup isn't kept, because it is expected to close again.
  Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](SeasonPopup& shown) { shown.Bind(); });
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "");
}

/// The reason can be missing crowns, a tier that isn't open yet, or a missing season pass.
TEST_F(RewardClaims, TappingALockedTierShowsTheReason) {
  auto& popup = Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](SeasonPopup& shown) { shown.Bind(); });
  Wait(0.5f);
  const auto rewards = AllActiveIn<SeasonRewardButton>(popup.Object());
  // The free reward of the last tier. With 10 buttons this is button 8, and button 9 is the pass
  // reward beside it.
  const std::size_t last = rewards.size() - 2;
  // Each case has the number of tiers that the crowns pay for, the button and the expected
  // message. With no crowns the last tier lacks crowns. With plenty it is still closed, as the
  // earlier tiers are unclaimed. Button 1 is the pass reward of the first tier.
  const std::tuple<int, std::size_t, std::string_view> cases[] = {
      {0, last, Texts::toastInsufficientCrowns()},
      {1'000, last, Texts::toastNotAvailableSeasonTier()},
      {1'000, 1, Texts::toastNeedPassQuori()}};
  for (const auto& [tiers, reward, reason] : cases) {
    PlayerData_Season season = player.season;
    season.Crowns = tiers * TitleData::instance().season().crownsPerReward;
    ChangeRecord(PlayerDataKey::season, season);
    rewards[reward]->OnTapped();
    Wait(0.1f);
    EXPECT_EQ(ToastMessage::instance()->Object().GetHereOrBelow<Label>()->text.GetDisplayedText(), reason);
  }
}

TEST_F(RewardClaims, EachFinishedDailyQuestCanBeClaimed) {
  QuestComponent::CheckQuestDaily();
  Wait(0.3f);
  PlayerGameProgress progress = player.gameProgress;
  for (const auto& [type, name] : kValues<ProgressType>) progress.Set(type, 1'000);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  auto& popup = Spotlight::sceneCommand()->OpenPopup<QuestMainPopup>(
      [](QuestMainPopup& quests) { quests.OpenWithSetup(0); });
  Wait(0.5f);
  // The size is signed, like the counter of the loop and the result of count.
  const auto all = std::ssize(player.quest_daily->quests);
  const auto rows = AllActiveIn<QuestBasicItem>(popup.Object());
  for (int done = 1; done <= all; ++done) {
    // Claimed quests keep their place in the list until the player selects a tab.
    rows[static_cast<std::size_t>(done - 1)]->OnClickComplete();
    Wait(0.5f);
    // Some rewards open a popup of their own, which must be closed before the next claim.
    if (FrontPopupName() != "QuestMainPopup") Spotlight::sceneCommand()->CloseCurrentPopup();
    Wait(0.5f);
    // Each round must finish exactly one more quest. It stops at the first failure, as the later
    // counts would be wrong too.
    ASSERT_EQ(std::ranges::count(player.quest_daily->quests, true, &QuestDaily::isDone), done);
  }
}

TEST_F(RewardClaims, TappingAnUnfinishedQuestsRewardExplainsIt) {
  QuestComponent::CheckQuestDaily();
  Wait(0.5f);
  auto& popup = Spotlight::sceneCommand()->OpenPopup<QuestMainPopup>(
      [](QuestMainPopup& quests) { quests.OpenWithSetup(0); });
  Wait(0.5f);
  // The icon of the reward in the first row, whose quest isn't finished because no progress was
  // made.
  const SceneObject& reward = AllActiveIn<QuestBasicItem>(popup.Object())
                                  .front()
                                  ->Object()
                                  .GetHereOrBelow<ShopRewardIcon>()
                                  ->Object();
  Tap(reward);
  Wait(0.2f);
  const Label& message = *ToastMessage::instance()->Object().GetHereOrBelow<Label>(true);
  EXPECT_EQ(message.text.GetDisplayedText(), Texts::yetCompletedText());
  EXPECT_TRUE(ToastMessage::IsShown());
  EXPECT_TRUE(CommonTooltip::instance()->IsAboveTarget());
  // The tooltip is above the reward, so the message has to be below it.
  EXPECT_LT(message.Object().WorldPosition().y, reward.WorldPosition().y) << "it would cover the tooltip";
  Tap(ScreenSize() * 0.5f);
  EXPECT_FALSE(ToastMessage::IsShown()) << "the next touch should close the message";
}

TEST_F(RewardClaims, AQuestWhoseReplyWasLostShowsAsDone) {
  QuestComponent::CheckQuestDaily();
  PlayerGameProgress progress = player.gameProgress;
  for (const auto& [type, name] : kValues<ProgressType>) progress.Set(type, 1'000);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  const std::string before = ReloadBelongings();
  // Requests still reach the server, so the quest is paid. For the claim, an empty reply is passed
  // on instead of the real one.
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
    // The quotes are part of the search, so a longer name that merely contains questDone doesn't
    // match.
    const bool isLost = request.body.find("\"questDone\"") != std::string::npos;
    // The reply comes after this function has returned, so the inner lambda keeps copies of done
    // and isLost.
    services.QueueRequest(request, [=](const ServiceReply& reply) { done(isLost ? ServiceReply() : reply); });
  });
  bool hasFailed = false;
  int reportedChanges = 0;
  player.QuestDailyChanged.Add(&NewObject("Listener"), [&] { ++reportedChanges; });
  QuestComponent::RequestQuestDone_New(NewQuestFrequencyType::Daily, player.quest_daily->quests[0].id, {},
                                       [&] {
                                         hasFailed = true;
                                         // When the failure is reported, the quest must already be
                                         // marked as done, though its own reply never brought that
                                         // news.
                                         EXPECT_TRUE(player.quest_daily->quests[0].isDone);
                                       });
  Wait(21);
  EXPECT_TRUE(hasFailed);
  // The listeners must hear of the change once, not once for the failure and again for the new
  // data.
  EXPECT_EQ(reportedChanges, 1);
  // The reward is in the account although the client was told that the request had failed.
  EXPECT_NE(ReloadBelongings(), before);
}

}  // namespace
}  // namespace Viza
