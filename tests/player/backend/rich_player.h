#pragma once
#include "fixtures/apply_login.h"
#include "fixtures/content_copy.h"
#include "online/accounts/account_client.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "records/player_season.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "services/functions/server_functions_fixture.h"

namespace Viza {

/// The game's own client with a real server, and an account with plenty of currencies and trophies. It is the
/// second week of a season.
class RichPlayer : public ServerFunctionsFixture {
 protected:
  RichPlayer()
      : ServerFunctionsFixture({.content = ContentFolderForTestClock(),
                                .seed = 1,
                                .isSeasonPassFree = true,
                                .logSink = MakeFailOnErrorSink()}) {
    const std::int64_t secondWeek = TitleData::instance().season().startTimestamp + 8 * 24 * 3600;
    Wait(secondWeek - now);
    TitleData::instance().Deserialize(Call("getTitleData").Get<OrderedMap<std::string, std::string>>("data"));
    Call("register", R"({"Language":"2"})");
    for (const RewardType type : {RewardType::Coin, RewardType::Diamond, RewardType::CoopTicket,
                                  RewardType::PlatinumTicket, RewardType::MirrorTicket})
      GrantReward(type, 100'000);
    Write(PlayerDataKey::player,
          PlayerData_Player{.nickname = "Rich", .battle_trophy = 8'000, .max_battle_trophy = 8'000});
    auto season = Read<PlayerData_Season>("season");
    season.Crowns = 25;
    season.PassQuori = true;
    Write("season", season);
    AccountClient::Instance().SetTransport([this](const ServiceRequest& request, const auto& done) {
      if (isServerDown) return done({.status = 0});
      done(services.Handle(request, now));
    });
  }

  void StartClient() {
    AccountClient::Instance().Send(
        LoginWithCustomID{.CustomId = "one", .InfoRequestParameters = AuthManager::InfoRequestParams},
        [](const LoginResult& login) {
          ApplyLogin(login);
          PlayerData::Create();
        });
    RunFrames(5);
  }
  /// Adds more progress than any quest requires.
  void CompleteAllProgress() {
    auto progress = Read<PlayerGameProgress>("gameProgress");
    for (const auto& [type, name] : kValues<ProgressType>)
      if (type != ProgressType::All) progress.AddProgress(type, 1'000'000);
    Write(PlayerDataKey::gameProgress, progress);
  }

  PlayerData& player = PlayerData::instance();
  bool isServerDown = false;
};

}  // namespace Viza
