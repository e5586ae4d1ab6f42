#pragma once
#include <string>
#include <vector>

#include "engine/ordered_map.h"
#include "rules/quests/quest_types.h"

// Content that only the server reads. The files are in assets/content/services/.

namespace Viza {

/// A quest that the server can give to a player.
struct QuestTemplate {
  NewQuestType type{};
  int maxValue = 0;
  int reqTrophy = 0;
  int rewardId = 0;  // id of a reward in Shop
};
BOOST_DESCRIBE_STRUCT(QuestTemplate, (), (type, maxValue, reqTrophy, rewardId))

/// The quest to watch `maxValue` advertisements. It is separate from the daily and weekly quests.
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

/// The texts of a mail by locale. Placeholders such as {0} are filled in before it is sent.
struct MailTemplate {
  OrderedMap<std::string, std::string> title;
  OrderedMap<std::string, std::string> message;
};
BOOST_DESCRIBE_STRUCT(MailTemplate, (), (title, message))

struct Promotions {
  // product ids of diamond packs that the shop offers with twice the diamonds
  std::vector<std::string> onePlusOne;
};
BOOST_DESCRIBE_STRUCT(Promotions, (), (onePlusOne))

}  // namespace Viza
