#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "rules/rewards/chest.h"

namespace Viza {

/// A reward for players. Seasons, quests, achievements and calendars refer to it by its id.
struct RewardItem {
  int id = 0;
  RewardType type{};
  int amount = 0;

  virtual ~RewardItem() = default;
};
BOOST_DESCRIBE_STRUCT(RewardItem, (), (id, type, amount))

struct CurrencyReward : RewardItem {};
BOOST_DESCRIBE_STRUCT(CurrencyReward, (RewardItem), ())

struct VizaReward : RewardItem {
  VizaType vizaType{};
};
BOOST_DESCRIBE_STRUCT(VizaReward, (RewardItem), (vizaType))

struct KingTowerReward : RewardItem {
  KingTowerType kingTowerType{};
};
BOOST_DESCRIBE_STRUCT(KingTowerReward, (RewardItem), (kingTowerType))

struct ChestReward : RewardItem {
  std::string name;
  int coin = 0;
  std::vector<ChestViza> towers;
  std::vector<ChestKingTower> kingTowers;
};
BOOST_DESCRIBE_STRUCT(ChestReward, (RewardItem), (name, coin, towers, kingTowers))

struct EmoticonReward : RewardItem {
  Emoticon::Types emoticonType{};
};
BOOST_DESCRIBE_STRUCT(EmoticonReward, (RewardItem), (emoticonType))

/// All rewards that other content refers to by id.
class Shop {
 public:
  Shop() = default;
  Shop(const Shop&) = delete;  // `all` points into the lists
  Shop& operator=(const Shop&) = delete;

  std::vector<CurrencyReward> currencyRewards;
  std::vector<VizaReward> vizaRewards;
  std::vector<KingTowerReward> kingTowerRewards;
  std::vector<ChestReward> chestRewards;
  std::vector<EmoticonReward> emoticonRewards;

  /// The rewards by id. Use dynamic_cast to get their type. The pointers are valid until the lists change.
  std::unordered_map<int, const RewardItem*> all;

  /// Null if no reward has the id.
  const RewardItem* Find(int id) const;

  /// Fills `all` again. If two rewards have the same id, the one in the earlier list is used.
  void UpdateAll();
};
BOOST_DESCRIBE_STRUCT(Shop, (),
                      (currencyRewards, vizaRewards, kingTowerRewards, chestRewards, emoticonRewards))

}  // namespace Viza
