#pragma once
#include "engine/describe.h"

namespace Viza {

DEFINE_ENUM(MailType, None, Notice, Reward, Quest)

DEFINE_ENUM(MailTargetType, All, Specific)

/// Whether ReadInbox reads one mail or all unread mail.
DEFINE_ENUM(MailReadType, Single, All)

/// Why the player's displayed values change.
DEFINE_ENUM(PlayerDataReasonChanged, Initial, Lobby, Battle, Coop, Mirror)

/// The buffs that players get for watching an advertisement.
DEFINE_ENUM(AdBuffTypes, BattleTrophyBonus, BattleCoinBonus, DungeonQuorinTicketBonus, DungeonStartSoulBonus)

/// The lobby's features that open after a number of games.
DEFINE_ENUM(SealedContentsTypes, QuorinModeDungeon, SevenDaysMission, LeagueMode, AdStore, AdBuff,
            QuorinModeClassic, Clan, Season, QuorinModeWeeklyDungeon, Quest, StarterPack)

/// The packages that the lobby offers by opening a popup.
DEFINE_ENUM(OfferedPackage, StarterPack, TierPackage, SupportPackageLegend1)

/// `Nothing` means no guide.
enum class GuidanceTrigger { First = 0, Second = 1, Attendance = 100, Test = 2000, Nothing = 2001 };
DESCRIBE_ENUM(GuidanceTrigger, First, Second, Attendance, Test, Nothing)

}  // namespace Viza
