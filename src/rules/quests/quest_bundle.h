#pragma once
#include <string>
#include <vector>

#include "rules/quests/quest_types.h"

// The quests that every player meets, one after the other. A rewardId is the id of a reward in the shop.

namespace Viza {

/// A goal: what counts toward it, and how much of it is wanted.
struct QuestBase {
  int id = 0;
  QuestType type{};
  int targetId = 0;  // a boss, for the quests that are about one
  int targetValue = 0;
  bool recount = false;  // counts from its start instead of all the player has ever done
};
BOOST_DESCRIBE_STRUCT(QuestBase, (), (id, type, targetId, targetValue, recount))

struct MainQuest : QuestBase {
  int questSequence = 0;
  int eventId = 0;
  int rewardId = 0;
};
BOOST_DESCRIBE_STRUCT(MainQuest, (QuestBase), (questSequence, eventId, rewardId))

struct QuestBundle {
  std::vector<MainQuest> mainQuests;
};
BOOST_DESCRIBE_STRUCT(QuestBundle, (), (mainQuests))

}  // namespace Viza
