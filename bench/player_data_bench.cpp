#include <benchmark/benchmark.h>

#include "engine/json.h"
#include "engine/log.h"
#include "engine/world.h"
#include "online/accounts/account_calls.h"
#include "player/player_data.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/towers/viza_type.h"

namespace Viza {

constexpr int kNow = 1'700'000'000;

/// An account after years of play, with every tower and long lists.
static UserDataMap FullAccount() {
  std::vector<InventoryViza> towers;
  for (const auto& [type, _] : kValues<VizaType>) {
    InventoryViza& tower = towers.emplace_back();
    tower.VizaType = type;
    tower.ClassLevel = 9;
    tower.Count = 12345;
  }
  PlayerGameProgress progress;
  for (const auto& [type, _] : kValues<ProgressType>) progress.Set(type, 1'000'000);

  const std::vector hand{VizaType::Arrow, VizaType::Fire, VizaType::Frozen, VizaType::Web, VizaType::Infect};
  PlayerData_History game{.gameId = "kr-1.0.0-GB-123456789",
                          .winnerVizaTypes = hand,
                          .winnerVizaAttrs = std::vector<TowerAttr>(5),
                          .loserVizaTypes = hand,
                          .loserVizaAttrs = std::vector<TowerAttr>(5)};
  Mail mail{.id = "0123456789abcdef", .rewards = std::vector<MailReward>(3)};
  for (const char* locale : {"ko-KR", "en-US", "zh-CN", "zh-TW", "ja-JP", "de-DE", "fr-FR", "es-ES"})
    mail.message[locale] = std::string(300, 'x');

  PlayerData_DailyDeal daily{.nextRefreshTimestamp = kNow + 60, .deals = std::vector<CommonReward>(6)};
  PlayerData_LegendDeal legend{.nextRefreshTimestamp = kNow + 60, .deals = std::vector<LegendDeal>(3)};
  PlayerData_EmoticonDeal emoticons{.nextRefreshTimestamp = kNow + 60,
                                    .deals = std::vector(3, Emoticon::Types::girl_1)};
  return {{"player", {R"({"nickname": "Quorin", "battle_trophy": 7000})"}},
          {"dices", {WriteJson(towers)}},
          {"decks", {WriteJson(std::vector(5, Deck{KingTowerType::Iron, hand}))}},
          {"gameProgress", {WriteJson(progress)}},
          {"history", {WriteJson(std::vector(50, game))}},
          {"inbox", {WriteJson(Inbox{.unread = std::vector(30, mail)})}},
          {"settings", {WriteJson(PlayerData_Settings{.language = 2})}},
          {"daily_deal", {WriteJson(daily)}},
          {"free_diamond_deal", {WriteJson(PlayerData_FreeDiamondDeal{.nextTimestamp = kNow + 60})}},
          {"hot_deal", {"{}"}},
          {"legend_deal", {WriteJson(legend)}},
          {"emoticon_deal", {WriteJson(emoticons)}}};
}

/// Measures how long it takes to fill the player's data from the records of a full account.
void ReadPlayerData(benchmark::State& state) {
  World world({.virtualUtc = kNow});
  const World::Scope scope(world);
  SetLogSink([](LogLevel, std::string_view) {});
  PlayerData& player = PlayerData::instance();
  PlayerData::SetPlayerCombinedInfo({.UserReadOnlyData = FullAccount()});
  for (auto _ : state) {
    player.specialDeal = {.updatedAt = kNow, .lastTier = 17};
    benchmark::DoNotOptimize(player.Refresh());
  }
}
BENCHMARK(ReadPlayerData)->Unit(benchmark::kMillisecond);

}  // namespace Viza
