/*
 * Feeds the button along two separate paths. Player data changes recompute the dungeon title
 * through Setup, while a routine started on enabling polls the badge and switches the animation.
 */
#include "lobby/battle/quorin_button.h"

#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/auth_manager.h"
#include "records/dungeons/dungeon_progress.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"

namespace Viza {

REGISTER_COMPONENT(QuorinButton);

void QuorinButton::OnCreated() {
  AuthManager::instance().OnPlayerDataChanged.Add(this, &QuorinButton::Setup);
}

void QuorinButton::OnEnabled() {
  if (isPlayerDataReady) Setup();
  m_lastBadgeCount = 0;  // The animator has restarted, so PollBadgeCount must set the focus again.
  StartRoutine(PollBadgeCount());
}

void QuorinButton::Setup() {
  const std::string title = DungeonHelper::GetMaxStageTitle(
      {TitleData::instance().dungeon(), PlayerData::instance().dungeon, TimeHelper::UtcNow()});
  maxWaveLabel->text = title;
  maxWaveLabel->Object().SetActive(!title.empty());
}

Routine QuorinButton::PollBadgeCount() {
  while (true) {
    co_await Seconds{2};
    // Skipping leaves m_lastBadgeCount untouched, so a badge that already has a count still starts
    // the animation on the first poll after the guidance.
    if (!isPlayerDataReady || PlayerData::instance().guidance.Available(GuidanceTrigger::Attendance))
      continue;
    const int count = m_redBadge->Count();
    // The exchange stores the new count and returns the old one: 0 to 2 sets the focus, 2 to 2
    // does nothing, 2 to 0 ends it.
    if (std::exchange(m_lastBadgeCount, count) != count) SetFocus(count > 0);
  }
}

void QuorinButton::SetFocus(bool focus) {
  for (const char* trigger : {"Focus", "Idle"}) m_animator->ResetTrigger(trigger);
  m_animator->SetTrigger(focus ? "Focus" : "Idle");
}

}  // namespace Viza
