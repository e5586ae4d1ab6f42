#pragma once
#include <string>

#include "engine/event.h"
#include "records/inbox.h"
#include "records/player_dungeon.h"
#include "rules/language.h"
#include "rules/quests/quest_types.h"

namespace Viza {

/// Events about the player's records, raised by the code that changes a record. If PlayerData has an Invoke
/// function for an event, call that function instead of Raise: it may also update data that depends on the
/// record.
struct PlayerDataEvents {
  // also raised when a tower or the king of the selected deck changes
  Event<int> SelectDeckIndexChanged;
  Event<const Inbox&> InboxChanged;
  Event<ProgressType> GameProgressChanged;
  // the goal whose progress may have changed; QuestType::All: any goal
  Event<QuestType> QuestFactorChanged;
  Event<NewQuestFrequencyType> QuestStatusChanged;
  Event<int> MainQuestCompleted;  // the quest's id
  Event<VimoLanguage> LanguageChanged;
  Event<const std::string&> CountryCodeChanged;
  Event<const PlayerData_Dungeon&> DungeonChanged;
  Event<const PlayerData_Dungeon&, const std::string&> DungeonRewarded;  // the id of the dungeon or chapter
  Event<const std::string&> SpecialDealChanged;                          // what caused the change
  Event<> DailyDealChanged, FreeDiamondDealChanged, HotDealChanged, SupportDealChanged, LegendDealChanged,
      BonusPromotionChanged;
  Event<> AttendanceChanged, QuestDailyChanged, QuestWeeklyChanged, QuestLargeAdBoxChanged,
      SevenDaysMissionChanged, GachaChanged;
};

}  // namespace Viza
