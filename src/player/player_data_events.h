#pragma once
#include <string>

#include "engine/event.h"
#include "records/inbox.h"
#include "records/player_dungeon.h"
#include "rules/language.h"
#include "rules/quests/quest_types.h"

namespace Viza {

/// What can be heard of the player's records. Whoever stores a server's reply raises the event of the record.
/// The events with an operation in PlayerData are raised through that: it does more.
struct PlayerDataEvents {
  Event<int> SelectDeckIndexChanged;        // also when the selected deck's contents change
  Event<const Inbox&> InboxChanged;         // through InvokeInboxChanged
  Event<ProgressType> GameProgressChanged;  // through InvokeGameProgressChanged
  Event<QuestType> QuestFactorChanged;      // QuestType::All: every kind
  Event<NewQuestFrequencyType> QuestStatusChanged;
  Event<int> MainQuestCompleted;  // the quest's id
  Event<VimoLanguage> LanguageChanged;
  Event<const std::string&> CountryCodeChanged;
  Event<const PlayerData_Dungeon&> DungeonChanged;
  Event<const PlayerData_Dungeon&, const std::string&> DungeonRewarded;  // the dungeon's id
  Event<const std::string&> SpecialDealChanged;                          // for what reason
  Event<> DailyDealChanged, FreeDiamondDealChanged, HotDealChanged, SupportDealChanged, LegendDealChanged,
      BonusPromotionChanged;
  Event<> AttendanceChanged, QuestDailyChanged, QuestWeeklyChanged, QuestLargeAdBoxChanged,
      SevenDaysMissionChanged, GachaChanged;
};

}  // namespace Viza
