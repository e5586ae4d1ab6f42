#include "core/app_service.h"

#include <thread>

#include "core/device/input_manager.h"
#include "engine/device/preferences.h"
#include "engine/ui/input.h"
#include "fixtures/games_needed_to_unlock.h"
#include "fixtures/one_scene.h"
#include "online/platform/analytics.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/player_data.h"
#include "rules/quests/quest_kinds.h"
#include "texts/common.h"
#include "texts/localization_manager.h"

namespace Viza {
namespace {

using AppServiceTest = OneScene;

TEST_F(AppServiceTest, TasksOfOtherThreadsRunInOrderInOneFrame) {
  AppService* service = AppService::instance();
  std::string ran;
  std::thread([&] {
    service->EnqueueTask([&] {
      ran += "a";
      service->EnqueueTask([&] { ran += "c"; });
      throw std::runtime_error("test exception: the other tasks should still run");
    });
    service->EnqueueTask([&] { ran += "b"; });
  }).join();
  EXPECT_EQ(ran, "");
  RunFrames();
  EXPECT_EQ(ran, "abc");
  EXPECT_EQ(std::exchange(errors, {}).size(), 1u);
}

TEST_F(AppServiceTest, ReportsTouchesByFingerAndMouse) {
  InputManager& input = AppService::Input();
  std::string events;
  const auto note = [&](std::string what) {
    return [&events, what](Vec2 at) { events += what + std::to_string(static_cast<int>(at.x)) + " "; };
  };
  input.BindAction(InputType::Touch, InputEvent::OnStarted, note("s"));
  const int finished = input.BindAction(InputType::Touch, InputEvent::OnFinished, note("f"));

  NextInput().MouseDown({10, 0});
  RunFrames(3);
  NextInput().MouseUp({20, 0});
  RunFrames();
  EXPECT_EQ(std::exchange(events, {}), "s10 f20 ");

  NextInput().FingerDown(1, {5, 0});
  RunFrames(2);
  NextInput().FingerUp(1);
  RunFrames(3);
  EXPECT_EQ(std::exchange(events, {}), "s5 s5 f0 ")
      << "a finger should be reported in every frame, and its release once without a position";

  input.BindAction(InputType::Touch, InputEvent::OnStarted, [&](Vec2) { input.UnbindAction(finished); });
  NextInput().FingerDown(1, {5, 0});
  RunFrames();
  NextInput().FingerUp(1);
  RunFrames(2);
  EXPECT_EQ(events.find('f'), std::string::npos);

  input.ResetAction();
  events.clear();
  NextInput().FingerDown(1, {5, 0});
  RunFrames(2);
  EXPECT_EQ(events, "");
}

TEST_F(AppServiceTest, ReportsPausesToAnalytics) {
  std::string events;
  AnalyticsService::Instance().onSent = [&](std::string_view name,
                                            const AnalyticsService::Parameters& parameters) {
    if (name == "OnApplicationPause") events += std::get<std::string>(parameters[0].second) + " ";
  };
  for (const bool paused : {true, false}) world.GetStage().NotifyPauseChanged(paused);
  EXPECT_EQ(events, "True False ");
}

TEST_F(AppServiceTest, FeaturesOpenAfterEnoughGames) {
  SealedContentsManager& contents = SealedContentsManager::instance();
  PlayerData& player = PlayerData::instance();
  const auto playGamesUpTo = [&](int games) {
    while (player.GamePlayed() < games) player.AddProgress(ProgressType::GamePlayed, 1);
  };
  constexpr auto kQuest = SealedContentsTypes::Quest;
  EXPECT_FALSE(contents.IsUnsealed(kQuest).Unsealed);
  const int first = GamesNeededToUnlock(kQuest);
  playGamesUpTo(first);
  EXPECT_TRUE(contents.IsUnsealed(kQuest).Unsealed);
  EXPECT_FALSE(contents.IsUnsealed(kQuest).Confirmed());
  EXPECT_EQ(contents.GetUnsealedContentsTypes(first), std::vector{kQuest});
  EXPECT_TRUE(contents.Confirm(kQuest));
  EXPECT_FALSE(contents.Confirm(kQuest));
  EXPECT_TRUE(contents.GetUnsealedContentsTypes(first).empty());
  playGamesUpTo(GamesNeededToUnlock(SealedContentsTypes::SevenDaysMission));
  contents.Init();
  EXPECT_TRUE(contents.CheckConfirmed(SealedContentsTypes::QuorinModeDungeon))
      << "it was unlocked earlier, so it should be shown without an effect";
  EXPECT_FALSE(contents.CheckConfirmed(SealedContentsTypes::SevenDaysMission));
}

class StartLanguage : public OneWorld {};
TEST_F(StartLanguage, IsTheLastChosenLanguage) {
  Preferences::SetText(LocalizationManager::PrefsKey, "French");
  AppService::CreateInstance();
  EXPECT_EQ(Texts::yesText(), "Oui");
}

}  // namespace
}  // namespace Viza
