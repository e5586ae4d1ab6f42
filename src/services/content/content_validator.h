#pragma once
#include <algorithm>
#include <set>
#include <string>
#include <vector>

#include "engine/json.h"
#include "rules/title_data.h"
#include "services/content/find_mistakes.h"
#include "services/content/maxed_out_player.h"

namespace Viza {

/// Looks for mistakes in the content.
class ContentValidator {
 public:
  ContentValidator(const TitleData& titleData, const ServiceTables& serviceTables)
      : title(titleData), tables(serviceTables) {}

  /// Checks numbers and type names one by one. The rule depends on the name of the member that contains the
  /// value.
  void CheckValues();
  void CheckChests();
  void CheckChestOffers();
  /// Finds unused chests: no offer or reward contains them, and FindChestType() doesn't know their id. Call
  /// it after the checks of offers and rewards, which collect the chests in use.
  void ReportUnusedChests();
  void CheckTrophyRoad();
  void CheckPackages();
  void CheckPrices();
  void CheckGacha();
  void CheckQuests();
  void CheckMissions();
  void CheckCalendars();
  void CheckSeason();
  void CheckLeaderboardPrizes();
  void CheckDungeons(const ContentFiles* generatedContent);
  void CheckPictures(const ContentFiles& generatedContent);
  void CheckSealedContents();
  void CheckKings();
  void CheckMails();

  std::vector<std::string> mistakes;

 private:
  void Expect(bool isValid, const std::string& location, const std::string& expected) {
    if (!isValid) mistakes.push_back(location + ": expected " + expected);
  }
  /// Calls `use` with each entry of a list and the entry's place in the content, such as "garage.json:
  /// chestItems.0".
  template <class List, class Use>
  void ForEach(const List& list, const std::string& location, const Use& use) {
    for (std::size_t i = 0; i < list.size(); ++i) use(list[i], location + "." + std::to_string(i));
  }
  /// Like `ForEach`, but an empty list is a mistake.
  template <class List, class Use>
  void ForEachRequired(const List& list, const std::string& location, const Use& use) {
    Expect(!list.empty(), location, "at least one entry");
    ForEach(list, location, use);
  }
  /// Expects the member `key` to identify an entry: its value must be different in each, and not an empty
  /// text.
  template <class List, class Key>
  void ExpectUnique(const List& list, Key key, const std::string& location) {
    ForEach(list, location, [&](const auto& entry, const std::string& at) {
      const std::string value = WriteJson(entry.*key);
      Expect(value != R"("")" && std::ranges::count(list, entry.*key, key) == 1,
             at + "." + NameOfMember(entry, key), "a unique value, not " + value);
    });
  }
  /// Returns the name that a member has in the file.
  template <class Entry, class Key>
  static std::string NameOfMember(Entry entry, Key key) {
    for (const auto& field : JsonTypeOf<Entry>::fields)
      if (field.at(&entry) == &(entry.*key)) return std::string(field.name);
    return {};
  }
  /// Expects a goal that players can reach. `max` is the highest possible value.
  void ExpectReachable(std::int64_t goal, std::int64_t max, const std::string& location) {
    Expect(goal <= max, location, "at most " + std::to_string(max) + ", which is all a player can reach");
  }
  void ExpectPrice(PriceType price, std::initializer_list<PriceType> accepted, const std::string& location);
  void ExpectReward(int id, const std::string& location);
  /// Expects the id of a reward of diamonds.
  void ExpectDiamondReward(int id, const std::string& location);
  /// Expects the id of a chest. Also adds it to `usedChests`.
  void ExpectChest(const std::string& id, const std::string& location);
  void ExpectChestName(const ChestItem& chest, const std::string& location);
  void ExpectAmount(RewardType type, int amount, const std::string& location);
  void ExpectPrize(const MailReward& prize, const std::string& location);
  void ExpectPrizes(const std::vector<MailReward>& prizes, const std::string& location);
  void ExpectProduct(const std::string& id, const std::string& location);
  void ExpectDate(const std::string& text, const std::string& location);

  void CheckNestedValues(std::string_view name, const JsonValue& value, const std::string& location,
                         int min = 0);
  std::string DescribeExpectedValue(std::string_view name, const JsonValue& value, int min) const;
  void CheckGacha(const GachaInfo& gacha, const std::string& file);
  void CheckAchievements();
  void CheckPrerequisites();
  template <class Record>
  void CheckDatedDungeons(const std::vector<Record>& dungeons, const std::string& location);
  void CheckWaves(const std::string& dungeonId, int finalWave, const ContentFiles& generatedContent);

  const TitleData& title;
  const ServiceTables& tables;
  std::set<std::string> usedChests;  // ids of the chests that other content refers to
  const PlayerDataRecords maxedOutPlayer = MakeMaxedOutPlayer();
};

}  // namespace Viza
