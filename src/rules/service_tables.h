#pragma once
#include <string>
#include <vector>

#include "engine/ordered_map.h"
#include "rules/quests/quest_types.h"

// The tables from which the services make each player's quests and mails, as assets/content/services/ holds
// them.

namespace Viza {

/// A quest that a player can be given.
struct QuestTemplate {
  NewQuestType type{};
  int maxValue = 0;
  int reqTrophy = 0;
  int rewardId = 0;  // a reward of the shop, in diamonds
};
BOOST_DESCRIBE_STRUCT(QuestTemplate, (), (type, maxValue, reqTrophy, rewardId))

/// The quest that counts watched advertisements.
struct LargeAdBoxTemplate {
  int reqTrophy = 0;
  int maxValue = 0;
  int dayLimitCount = 0;
  int rewardId = 0;
};
BOOST_DESCRIBE_STRUCT(LargeAdBoxTemplate, (), (reqTrophy, maxValue, dayLimitCount, rewardId))

struct QuestTemplates {
  std::vector<QuestTemplate> daily;
  std::vector<QuestTemplate> weekly;
  LargeAdBoxTemplate largeAdBox;
};
BOOST_DESCRIBE_STRUCT(QuestTemplates, (), (daily, weekly, largeAdBox))

/// A mail by locale; items such as {0} are filled before it is sent.
struct MailTemplate {
  OrderedMap<std::string, std::string> title;
  OrderedMap<std::string, std::string> message;
};
BOOST_DESCRIBE_STRUCT(MailTemplate, (), (title, message))

/// What is cheaper for a while.
struct Promotions {
  std::vector<std::string> onePlusOne;  // packs of diamonds that hold twice as many, by their products
};
BOOST_DESCRIBE_STRUCT(Promotions, (), (onePlusOne))

}  // namespace Viza
