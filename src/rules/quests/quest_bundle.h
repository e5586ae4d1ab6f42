#pragma once
#include <string>
#include <vector>

#include "rules/quests/quest_types.h"

// The main quests. The game doesn't use the daily quests and the quest shop in these records. A rewardId is
// the id of a reward in Shop.

namespace Viza {

/// The goal of a quest: what is counted, and the number that is required.
struct QuestBase {
  int id = 0;
  QuestType type{};
  int targetId = 0;  // the BossType, for quests about a specific boss
  int targetValue = 0;
  bool recount = false;  // if true, only progress since the start of the quest counts
};
BOOST_DESCRIBE_STRUCT(QuestBase, (), (id, type, targetId, targetValue, recount))

struct MainQuest : QuestBase {
  int questSequence = 0;
  int eventId = 0;  // not used by the game
  int rewardId = 0;
};
BOOST_DESCRIBE_STRUCT(MainQuest, (QuestBase), (questSequence, eventId, rewardId))

struct DailyQuest : QuestBase {
  int reqTrophy = 0;
  int rewardId = 0;

  int ReqTrophy() const { return reqTrophy; }
  int RewardId() const { return rewardId; }
};
BOOST_DESCRIBE_STRUCT(DailyQuest, (QuestBase), (reqTrophy, rewardId))

struct DailyQuestGroup {
  int groupId = 0;
  std::vector<DailyQuest> dailyQuests;

  int GroupId() const { return groupId; }
  const std::vector<DailyQuest>& DailyQuests() const { return dailyQuests; }
};
BOOST_DESCRIBE_STRUCT(DailyQuestGroup, (), (groupId, dailyQuests))

struct DailyQuestShopItem {
  int itemId = 0;
  int rewardId = 0;
  int cost = 0;

  int ItemId() const { return itemId; }
  int RewardId() const { return rewardId; }
  int Cost() const { return cost; }
};
BOOST_DESCRIBE_STRUCT(DailyQuestShopItem, (), (itemId, rewardId, cost))

/// The offers of the quest shop until `expiredAt`.
struct DailyQuestShopItemCatalog {
  int dailyShopCatalogId = 0;
  std::vector<DailyQuestShopItem> shopItems;
  int expiredAt = 0;  // Unix seconds

  int DailyShopCatalogId() const { return dailyShopCatalogId; }
  const std::vector<DailyQuestShopItem>& ShopItems() const { return shopItems; }
  int ExpiredAt() const { return expiredAt; }
};
BOOST_DESCRIBE_STRUCT(DailyQuestShopItemCatalog, (), (dailyShopCatalogId, shopItems, expiredAt))

struct QuestBundle {
  std::vector<MainQuest> mainQuests;
  std::vector<DailyQuestGroup> dailyQuestGroups;
  std::vector<Viza::DailyQuestShopItemCatalog> dailyQuestShopItemCatalogs;

  const std::vector<Viza::DailyQuestShopItemCatalog>& DailyQuestShopItemCatalogs() const {
    return dailyQuestShopItemCatalogs;
  }
  /// Returns the first catalog that hasn't expired. If all have expired, returns the first one. Null if there
  /// are no catalogs.
  const Viza::DailyQuestShopItemCatalog* DailyQuestShopItemCatalog() const;

  std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(QuestBundle, (), (mainQuests, dailyQuestGroups, dailyQuestShopItemCatalogs))

}  // namespace Viza
