#pragma once
#include <gtest/gtest.h>

#include "engine/device/application.h"
#include "lobby/frame/main_scene.h"
#include "online/rooms/room_client.h"
#include "player/backend/clan_component.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "worlds/edited_content.h"
#include "worlds/in_the_lobby.h"

namespace Viza {

/// Runs two complete clients, whose players have just reached the lobby. Both players have played enough for
/// clans and dungeons to be open.
class TwoLobbies : public ::testing::Test {
 protected:
  template <class F>
  static auto In(World& world, const F& act) {
    const World::Scope scope(world);
    return act();
  }

  void SetUp() override {
    for (World* world : worlds) {
      const World::Scope scope(*world);
      SetLogSink(NoErrors());
      Application::current->deviceId = world == &a ? "device A" : "device B";
      services.Connect(*world);
      world->GetStage().LoadScene("HomeScene");
    }
    Wait(5);
    for (World* world : worlds) In(*world, [] { BecomeExperienced(); });
    Wait(1);
    for (World* world : worlds) In(*world, [] { World::Current().GetStage().LoadScene("MainScene"); });
    Wait(1);
  }

  void Wait(float seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 50 + 0.5f); ++i) Turn();
  }
  void Turn() {
    services.Step(now += 20, a.GetClock().UnixSeconds());
    for (World* world : worlds) {
      world->RunFrame(0.02f);
      In(*world, [] { SkipTutorial(); });
    }
  }

  /// Player A founds a clan, and B joins it.
  void FoundClan() {
    In(a, [] {
      CreateClanArgs args;
      args.name = "Night Watch";
      Run(ClanComponent::Create(
          args, [] {}, NothingFailed));
    });
    Wait(1);
    const SharedClan clan = In(a, [] { return *ClanComponent::Data; });
    In(b, [&] {
      Run(ClanComponent::Join(
          clan->Key, clan->Name, [] {}, NothingFailed));
    });
    Wait(1);
  }
  static void NothingFailed(const CloudScriptError&) { ADD_FAILURE(); }
  static void Run(Routine routine) { MainScene::Instance()->Start(std::move(routine)); }

  /// Changes a record of the current world's player on the server. The game reads the account 0.3 seconds
  /// later.
  template <class T>
  static void Change(std::string_view key, const T& record) {
    JsonObject parameters;
    parameters.Add("key", std::string(key));
    parameters.Add("value", WriteJson(record));
    PlayFabCommunicator::ExecuteCloudScript({"testWrite"}, std::move(parameters), {}, {});
    CallAfter(&AuthManager::instance(), 0.3f, [] { AuthManager::instance().RefreshPlayerData(); });
  }

  std::int64_t now = 1'000;
  EmbeddedServices services{
      {.content = ContentOfThen(), .built = ASSETS_BUILT, .seed = 1, .log = NoErrors()}};
  World a{{.dataFolder = {}, .virtualUtc = 1'700'000'000}},
      b{{.dataFolder = {}, .virtualUtc = 1'700'000'000}};
  const std::array<World*, 2> worlds{&a, &b};

 private:
  static void BecomeExperienced() {
    PlayerGameProgress progress;
    progress.Set(ProgressType::GamePlayed, 20);
    PlayerAttendance attendance = PlayerData::instance().attendance;
    // Marks today's attendance reward as claimed
    attendance.nextRefreshTimestamp = TimeHelper::NowTimestamp() + 86'400;
    Change(PlayerDataKey::attendance, attendance);
    PlayerData_Guidance guidance = PlayerData::instance().guidance;
    guidance.UpdateDone(GuidanceTrigger::First);
    Change(PlayerDataKey::guidance, guidance);
    const MailReward coins{.type = RewardType::Coin, .amount = 50'000};  // pays for founding a clan
    PlayFabCommunicator::ExecuteCloudScript({"testGrant"}, std::get<JsonObject>(ToJson(coins)), {}, {});
    Change(PlayerDataKey::gameProgress, progress);
  }
};

}  // namespace Viza
