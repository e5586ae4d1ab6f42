/*
 * Covers three ways in which the game talks to the outside: tracking events, push messages and
 * reminders. The simulated services hand over what they receive through callbacks, which the
 * fixtures store for comparison. Tracking events combine their own parameters with the current
 * PlayerFacts, and reminders depend on those facts too, so tests replace PlayerFacts::read to
 * change the player. Several tests run frames first, because the start-up checks finish there.
 */
#include "core/platform/player_facts.h"
#include "core/platform/push_messaging_manager.h"
#include "core/platform/push_scheduler.h"
#include "core/platform/tracking_manager.h"
#include "engine/device/application.h"
#include "engine/device/screen.h"
#include "fixtures/one_world.h"
#include "fixtures/temporary_folder.h"
#include "online/platform/analytics.h"
#include "online/platform/push_service.h"
#include "rules/global_common.h"
#include "texts/lobby.h"

namespace Viza {
namespace {

class Tracking : public OneWorld {
 protected:
  Tracking() {
    // Names add up over a whole test, while analytics and social hold the data of the latest
    // event.
    AnalyticsService::Instance().onSent = [this](std::string_view event, const auto& parameters) {
      names.emplace_back(event);
      analytics = parameters;
    };
    SocialEvents::Instance().onSent = [this](std::string_view, const JsonObject& table) { social = table; };
  }
  std::vector<std::string> names;
  AnalyticsService::Parameters analytics;
  JsonObject social;
};

TEST_F(Tracking, ConvertsEventsForEachService) {
  Application::current->version = "1.2.3";
  TrackingManager tracking;
  tracking.Event("early");
  EXPECT_TRUE(names.empty()) << "events before the end of the start-up check should be dropped";
  RunFrames();
  tracking.Event("e", {{"Coins", 5}, {"flag", true}, {"rate", 1.5f}, {"none", {}}, {"mode", GameMode::Coop}});
  using namespace std::string_literals;
  // Values are converted for this service: 5 becomes a 64-bit integer, true becomes the text
  // "True", an empty value becomes an empty text and a game mode becomes its name. The event's own
  // parameters come before those of the player, so Coins is listed twice, as 5 and as 0.
  EXPECT_EQ(analytics, (AnalyticsService::Parameters{{"Coins", std::int64_t{5}},
                                                     {"flag", "True"s},
                                                     {"rate", 1.5},
                                                     {"none", ""s},
                                                     {"mode", "Coop"s},
                                                     {"Nickname", ""s},
                                                     {"Trophy", std::int64_t{0}},
                                                     {"WinStreak", std::int64_t{0}},
                                                     {"Coins", std::int64_t{0}},
                                                     {"Diamonds", std::int64_t{0}},
                                                     {"Ruby", std::int64_t{0}},
                                                     {"CriticalDamage", std::int64_t{0}},
                                                     {"Version", "1.2.3"s}}));
  // The JSON table starts with the player's data and holds each key once. The player's Coins of 0
  // therefore wins over the event's 5. Unlike above, true and null keep their JSON types.
  EXPECT_EQ(WriteJsonText(social),
            R"({"Nickname":"","Trophy":0,"WinStreak":0,"Coins":0,"Diamonds":0,"Ruby":0,"CriticalDamage":0,)"
            R"("Version":"1.2.3","flag":true,"rate":1.5,"none":null,"mode":"Coop"})");

  // The nickname without a value is left out of the table, whereas it was an empty text before.
  // The player's 7 coins win over the 5 of the event again.
  PlayerFacts::read.Get() = [] { return PlayerFacts{.playFabId = "P1", .nickname = {}, .coins = 7}; };
  tracking.Event("e", {{"Coins", 5}});
  EXPECT_EQ(*social.Find("Coins"), JsonValue(std::int64_t{7}));
  EXPECT_EQ(*social.Find("PlayFabID"), JsonValue("P1"s));
  EXPECT_EQ(social.Find("Nickname"), nullptr);
}

TEST_F(Tracking, NamesItsEvents) {
  TrackingManager tracking;
  // Events are dropped until the start-up check has ended, so this frame must come before the
  // first one.
  RunFrames();
  tracking.EventMainQuestComplete(12);
  tracking.EventHomeLoadingState(LoadingStates::ConnectedToMaster, 12);
  tracking.EventHomeLoadingState(LoadingStates::Disconnected, 12);
  tracking.EventJoinButton(JoinButtons::Join_Mirror);
  tracking.EventJoinButton(GameMode::Battle);
  tracking.EventPlayInClanButton(GameMode::Dungeon);
  tracking.TrackAdRevenueEvent(std::nullopt);
  tracking.TrackAdRevenueEvent(AdImpression{"net", "unit", "instance", {}});
  // Eight calls give six names: losing the connection and an advertisement without revenue data
  // send nothing.
  EXPECT_EQ(names,
            (std::vector<std::string>{"main_quest_complete_12", "connected_to_master", "join_mirror",
                                      "join_quick_battle", "join_play_in_clan_dungeon", "ad_impression"}));
}

TEST_F(Tracking, ASimulationSendsNothing) {
  GlobalCommon::SetSimulation();
  TrackingManager tracking;
  // Gives the start-up check its time, so that an empty list can't be explained by events that
  // came too early.
  RunFrames();
  tracking.Event("e");
  EXPECT_TRUE(names.empty());
  EXPECT_FALSE(PushMessagingManager::instance().ValidApp());
}

class PushMessages : public OneWorld {
 protected:
  void Receive(PushService::Data data) {
    // The data is handed over as if the platform had delivered it; the frame after it lets the
    // manager react before the caller checks the result.
    PushService::Instance().OnMessageArrived(std::move(data));
    RunFrames();
  }
  PushMessagingManager& push = PushMessagingManager::instance();
};

TEST_F(PushMessages, WaitForTheLobbyWhileTheGameStarts) {
  std::string events;
  push.InboxReceived.Add(&NewObject("lobby"), [&] { events += "inbox "; });
  push.CoopWithFriendReceived.Add(&NewObject("lobby"), [&](const std::string& room) { events += room; });
  push.Initialize();
  RunFrames();
  EXPECT_TRUE(push.ValidApp());
  EXPECT_NE(push.initializeToken(), "");
  Receive({{"Transfer", "a"}});
  Receive({{"inbox", ""}, {"7", ""}, {"3", "b"}});
  // The listeners are already registered, but messages wait until the game has asked for the
  // action that opened it.
  EXPECT_EQ(events, "");
  EXPECT_EQ(push.GetPushOpenAction(), std::pair(PushAction::Inbox, std::string("b")))
      << "the last message should replace the earlier one";
  // Fetching the action also removed it. From now on, messages go straight to the listeners.
  EXPECT_FALSE(push.GetPushOpenAction());
  // One message may contain several actions, and each of them calls its own listener.
  Receive({{"Inbox", ""}, {"CoopWithFriend", "r"}});
  EXPECT_EQ(events, "inbox r");
}

TEST_F(PushMessages, AreDisabledAfterAFailedCheck) {
  std::string log;
  SetLogSink([&](LogLevel, std::string_view line) { log += line; });
  PushService::Instance().calls.SetResponse(SimulatedResponse::Fail);
  push.Initialize();
  RunFrames();
  EXPECT_FALSE(push.ValidApp());
  EXPECT_NE(log.find("UnavailableOther"), std::string::npos);
}

TEST_F(PushMessages, TheTokenIsNotLogged) {
  std::string log;
  SetLogSink([&](LogLevel, std::string_view line) { log += line; });
  push.Initialize();
  RunFrames();
  EXPECT_NE(log.find("Received Registration Token"), std::string::npos);
  // The check above shows that the line about the token was really logged, so this search has
  // something to look through. An empty token would be found at position 0 and fail the test as
  // well.
  EXPECT_EQ(log.find(push.initializeToken()), std::string::npos);
}

// ---- Reminders

using std::chrono::hours, std::chrono::minutes;

/// Returns this time of a day, in a time zone that is nine hours ahead of UTC.
static ZonedTime At(std::string_view time) {
  // The result is dereferenced at once, so the time must be complete, as in "12:00:30".
  return *FromIso8601("2024-05-01T" + std::string(time) + "+09:00");
}

TEST(Reminders, AreScheduledFromMidnightOrNow) {
  // An additive reminder simply waits for its minutes. The targets count from midnight, move to
  // the next day if they have passed, and get whole minutes plus one: from 12:00:30 to 19:00
  // tomorrow it is 30 h 59.5 min, which gives 30 h 59 min + 1 = 31 h. In the last case, 12:00 is
  // 3:00 UTC, so 4:00 UTC is 60 + 1 minutes away.
  const std::tuple<PeriodType, int, std::string_view, int> cases[] = {
      {PeriodType::Additive, 180, "12:00:00", 180},
      {PeriodType::LocalTarget, 2580, "12:00:30", 31 * 60},  // tomorrow at 19:00
      {PeriodType::LocalTarget, 60, "12:00:00", 13 * 60 + 1},
      {PeriodType::UTCTarget, 240, "12:00:00", 61}};
  for (const auto& [period, minute, now, delay] : cases)
    EXPECT_EQ(PushScheduler::DelayOf({{}, period, minute}, At(now)), minutes(delay)) << minute;
}

TEST(Reminders, AreNotShownAtNight) {
  // The quiet time lasts from 23:00 to 9:00. A reminder within it is delayed by another 10 h 1
  // min, for example from 4 h 30 min to 14 h 31 min, so reminders keep their distance from each
  // other. The first and last cases lie just outside it and stay unchanged.
  const std::tuple<std::string_view, int, int> cases[] = {
      {"19:00:00", 3 * 60 + 59, 3 * 60 + 59},   // 22:59
      {"19:00:00", 4 * 60 + 30, 14 * 60 + 31},  // 23:30 becomes 9:31
      {"19:00:00", 13 * 60, 23 * 60 + 1},       // 8:00 (23:00 + 9 h) becomes 18:01 (9:01 + 9 h)
      {"19:00:00", 14 * 60, 14 * 60}};          // 9:00 stays
  for (const auto& [now, delay, quiet] : cases)
    EXPECT_EQ(PushScheduler::SkipQuietHours(minutes(delay), At(now)), minutes(quiet)) << delay;
}

class RemindersOnTheDesktop : public OneWorld {
 protected:
  RemindersOnTheDesktop() {
    SetDesktop({.showNotification =
                    [this](const std::string& title, const std::string&) {
                      shown.push_back(title);
                      return "id " + std::to_string(shown.size());
                    },
                .withdrawNotification = [this](const std::string&) { ++withdrawn; }});
    // The member is read at each call, so a test can change the facts between two pauses.
    PlayerFacts::read.Get() = [this] { return facts; };
  }
  std::vector<std::string> ShowRemindersAfter(hours away) {
    shown.clear();
    // Passing a later time makes the reminders due without waiting. The list is cleared first, so
    // the result contains just what this call has shown.
    PushService::Instance().ShowDueNotifications(std::chrono::system_clock::now() + away);
    return shown;
  }
  PlayerFacts facts{.hasPlayerRecord = true, .coopAdmission = 3};
  std::vector<std::string> shown;
  std::size_t withdrawn = 0;
};

TEST_F(RemindersOnTheDesktop, AppearWhileThePlayerIsAway) {
  PushScheduler scheduler;
  EXPECT_EQ(PushService::Instance().channel.name, "Default Channel");
  scheduler.OnPauseChanged(true);
  // A repeated pause must not schedule the reminders again; there would be eight instead of four
  // below.
  scheduler.OnPauseChanged(true);
  EXPECT_EQ(ShowRemindersAfter(hours(1)).size(), 0u);
  EXPECT_EQ(ShowRemindersAfter(hours(24 * 6)),
            std::vector<std::string>(4, std::string(Texts::genericNotficationTitle())))
      << "expected one reminder a day for four days";
  scheduler.OnPauseChanged(false);
  EXPECT_EQ(withdrawn, 4u) << "the reminders should be withdrawn when the player returns";

  facts.hasClaimableMainQuest = true;
  facts.coopAdmission = 0;
  scheduler.OnPauseChanged(true);
  // The four daily reminders, one for the claimable quest and one for the tickets.
  EXPECT_EQ(ShowRemindersAfter(hours(24 * 6)).size(), 6u)
      << "there should also be reminders about the quest and the tickets";
  scheduler.OnPauseChanged(false);
  scheduler.OnPauseChanged(true);
  scheduler.OnPauseChanged(false);
  EXPECT_EQ(ShowRemindersAfter(hours(24 * 6)).size(), 0u)
      << "the player returned before the reminders were due";

  facts.wantsReminders = false;
  scheduler.OnPauseChanged(true);
  EXPECT_EQ(ShowRemindersAfter(hours(24 * 6)).size(), 0u) << "the player has switched reminders off";
  // Ends this pause, so that the next one counts as new and reads the changed facts.
  scheduler.OnPauseChanged(false);

  facts.wantsReminders = true;
  facts.hasPlayerRecord = false;
  scheduler.OnPauseChanged(true);
  EXPECT_EQ(ShowRemindersAfter(hours(24 * 6)).size(), 0u) << "no player has signed in";
}

/// The first run still exists during the second one, as if it had been killed without saving anything else.
TEST(Reminders, AreWithdrawnAfterTheNextStart) {
  // Declared before the worlds, so that the folder is deleted after they are gone.
  const TemporaryFolder folder;
  std::string withdrawn;
  World runs[] = {World({.dataFolder = folder.path}), World({.dataFolder = folder.path})};
  for (World& run : runs) {
    // Makes this run the current world, so the desktop and the push service used below belong to
    // it.
    const World::Scope scope(run);
    SetDesktop({.showNotification = [](auto&, auto&) { return "id 1"; },
                .withdrawNotification = [&](const std::string& id) { withdrawn += id; }});
    // In the second run, the scheduler has to withdraw the notification of the first, whose ID it
    // can only know from the shared data folder.
    const PushScheduler scheduler;
    PushService::Instance().ScheduleNotification("title", "text", minutes(0));
    PushService::Instance().ShowDueNotifications();
  }
  // The ID appears once: the first run found nothing to withdraw, and the second one's own
  // notification is still showing.
  EXPECT_EQ(withdrawn, "id 1");
}

}  // namespace
}  // namespace Viza
