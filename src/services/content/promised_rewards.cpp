#include "services/content/promised_rewards.h"

#include <algorithm>

#include "engine/json.h"
#include "engine/log.h"
#include "rules/title_data.h"
#include "services/database.h"
#include "services/served_title_data.h"

namespace Viza {

/// Adds the rewards of `promised` whose ids are missing in `shop`. They go before the others.
static void AddMissing(Shop& shop, const Shop& promised) {
  shop.UpdateAll();
  const auto add = [&](auto Shop::* list) {
    std::ranges::copy_if(promised.*list, std::inserter(shop.*list, (shop.*list).begin()),
                         [&](const RewardItem& reward) { return !shop.all.contains(reward.id); });
  };
  add(&Shop::currencyRewards);
  add(&Shop::vizaRewards);
  add(&Shop::kingTowerRewards);
  add(&Shop::chestRewards);
  add(&Shop::emoticonRewards);
}

template <class Entry>
static void AddMissing(std::vector<Entry>& entries, const std::vector<Entry>& promised,
                       std::string Entry::* name) {
  for (const Entry& each : promised)
    if (!std::ranges::count(entries, each.*name, name)) entries.push_back(each);
}
static void AddMissing(Leaderboard& prizes, const Leaderboard& promised) {
  AddMissing(prizes.weekly, promised.weekly, &LeaderboardGroup::group);
}
static void AddMissing(Garage& garage, const Garage& promised) {
  AddMissing(garage.chestItems, promised.chestItems, &ChestItem::id);
}

template <class Record>
static void RestoreAndSave(Database& database, ServedTitleData& titleData, std::string_view key) {
  const auto written = titleData.GetTexts().find(std::string(key));
  if (written == titleData.GetTexts().end()) return;
  Record record, promised;
  FillFromJson(record, written->second);
  std::string before;
  if (Rows rows = database.Query("SELECT text FROM promised_rewards WHERE key=?", key); rows.Next())
    before = rows.Text(0);
  FillFromJson(promised, before);
  AddMissing(record, promised);
  const std::string text = WriteJson(record);
  titleData.ReplaceText(key, text);
  if (text == before) return;
  CatchAndLog("Cannot save the promised rewards", [&] {  // if it fails, the next start tries again
    database.Run("INSERT OR REPLACE INTO promised_rewards VALUES(?, ?)", key, text);
  });
}

void RestorePromisedRewards(Database& database, ServedTitleData& titleData) {
  database.EnsureTables(
      "CREATE TABLE IF NOT EXISTS promised_rewards(key TEXT PRIMARY KEY, text TEXT NOT NULL) STRICT");
  RestoreAndSave<Shop>(database, titleData, TitleDataKey::Shop);
  RestoreAndSave<Leaderboard>(database, titleData, TitleDataKey::Leaderboard);
  RestoreAndSave<Garage>(database, titleData, TitleDataKey::Garage);
}

}  // namespace Viza
