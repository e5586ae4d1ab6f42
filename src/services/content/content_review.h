#pragma once
#include <algorithm>
#include <set>
#include <string>
#include <vector>

#include "engine/json.h"
#include "rules/title_data.h"
#include "services/content/content_rules.h"
#include "services/content/maxed_out_player.h"

namespace Viza {

/// Looks for mistakes in the content.
class ContentReview {
 public:
  ContentReview(const TitleData& titleData, const ServiceTables& serviceTables)
      : title(titleData), tables(serviceTables) {}

  /// Checks numbers and type names one by one. The rule depends on the name of the member that contains the
  /// value.
  void Values();
  void Chests();
  void ChestOffers();
  /// Finds unused chests: no offer or reward contains them, and FindChestType() doesn't know their id. Call
  /// it after the checks of offers and rewards, which collect the chests in use.
  void UnusedChests();
  void TrophyRoad();
  void Packages();
  void Prices();
  void Gacha();
  void Quests();
  void Missions();
  void Calendars();
  void Season();
  void Ranks();
  void Dungeons(const ContentFiles* built);
  void Pictures(const ContentFiles& built);
  void Lobby();
  void Kings();
  void Mails();

  std::vector<std::string> mistakes;

 private:
  void Expect(bool holds, const std::string& place, const std::string& expected) {
    if (!holds) mistakes.push_back(place + ": expected " + expected);
  }
  /// Calls `use` with each entry of a list and the entry's place in the content, such as "garage.json:
  /// chestItems.0".
  template <class List, class Use>
  void ForEach(const List& list, const std::string& place, const Use& use) {
    for (std::size_t i = 0; i < list.size(); ++i) use(list[i], place + "." + std::to_string(i));
  }
  /// Like `ForEach`, but an empty list is a mistake.
  template <class List, class Use>
  void ForAll(const List& list, const std::string& place, const Use& use) {
    Expect(!list.empty(), place, "at least one entry");
    ForEach(list, place, use);
  }
  /// Expects the member `key` to identify an entry: its value must be different in each, and not an empty
  /// text.
  template <class List, class Key>
  void ExpectOnce(const List& list, Key key, const std::string& place) {
    ForEach(list, place, [&](const auto& entry, const std::string& at) {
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
  /// Expects a goal that players can reach. `most` is the highest possible value.
  void ExpectInReach(std::int64_t goal, std::int64_t most, const std::string& place) {
    Expect(goal <= most, place, "at most " + std::to_string(most) + ", which is all a player can reach");
  }
  void ExpectPrice(PriceType price, std::initializer_list<PriceType> known, const std::string& place);
  void ExpectReward(int id, const std::string& place);
  /// Expects the id of a reward of diamonds.
  void ExpectDiamonds(int id, const std::string& place);
  void ExpectChest(const std::string& id, const std::string& place);
  void ExpectName(const ChestItem& chest, const std::string& place);
  void ExpectAmount(RewardType type, int amount, const std::string& place);
  void ExpectPrize(const MailReward& prize, const std::string& place);
  void ExpectPrizes(const std::vector<MailReward>& prizes, const std::string& place);
  void ExpectProduct(const std::string& id, const std::string& place);
  void ExpectDate(const std::string& text, const std::string& place);

  void FindWrongValues(std::string_view name, const JsonValue& value, const std::string& place,
                       int least = 0);
  std::string ProblemOf(std::string_view name, const JsonValue& value, int least) const;
  void Gacha(const GachaInfo& gacha, const std::string& file);
  void Achievements();
  void Prerequisites();
  template <class Record>
  void Dates(const std::vector<Record>& dungeons, const std::string& place);
  void Waves(const std::string& dungeonId, int finalWave, const ContentFiles& built);

  const TitleData& title;
  const ServiceTables& tables;
  std::set<std::string> usedChests;  // ids of the chests that other content refers to
  const PlayerDataRecords veteran = MakeMaxedOutPlayer();
};

}  // namespace Viza
