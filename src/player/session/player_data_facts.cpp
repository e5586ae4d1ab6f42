#include "core/platform/player_facts.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/player_progress.h"
#include "player/session/auth_manager.h"
#include "rules/ranks/trophy_rule.h"

namespace Viza {

PlayerFacts PlayerData::ReadFacts() {
  const PlayerData& data = instance();
  PlayerFacts facts;
  if (!signedInPlayFabId->empty()) facts.playFabId = signedInPlayFabId;
  facts.signInId = AuthManager::instance().ServiceIdWithPlatform();
  facts.hasPlayerRecord = data.hasPlayerRecord;
  facts.nickname = data.player.nickname;
  facts.tier = TrophyRule::GetTier(data.BattleTrophy());
  facts.trophy = data.BattleTrophy();
  facts.winStreak = data.WinStreak();
  facts.coins = data.Coins();
  facts.diamonds = data.Diamonds();
  facts.ruby = data.Ruby();
  facts.criticalDamage = data.criticalDamage();
  facts.wantsReminders = data.AdmitPushNotification();
  const MainQuest* quest = QuestHelper::GetCurrentMainQuest();
  facts.hasClaimableMainQuest = quest && QuestHelper::IsMainQuestGoalSatisfied(*quest);
  facts.coopAdmission = data.CoopAdmissionTickets();
  facts.coopTicketsRefreshAt = data.ticket.CoopTicketNextRefreshTimestamp;
  return facts;
}

}  // namespace Viza
