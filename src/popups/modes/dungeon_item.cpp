#include "popups/modes/dungeon_item.h"

#include "core/content/example_content.h"
#include "core/content/wave_info_cache.h"
#include "engine/format.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "popups/modes/dungeon_badges.h"
#include "popups/modes/dungeon_boss_waves.h"
#include "popups/modes/dungeon_claim_popup.h"
#include "popups/modes/dungeon_matching_popup.h"
#include "popups/modes/dungeon_reward_button.h"
#include "popups/modes/dungeon_steps.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/waves/dungeon_wave_info.h"
#include "texts/common.h"
#include "texts/localization_manager.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(DungeonItem);

void DungeonItem::SetItem(const DungeonEntry& entry) {
  constexpr Colour kInk = Colour::FromBytes(0x3A, 0x24, 0x88);
  constexpr float kOutline = 0.09f;
  m_entry = entry;
  const bool isOpen = entry.IsPlayable() || entry.IsClaimable();
  openObject->SetActive(isOpen);
  lockedObject->SetActive(!isOpen);
  Object().SetSize({Object().Size().x, isOpen ? openHeight : lockedHeight});
  title->text = entry.title;
  title->colour = isOpen ? kInk : kWhite;  // open dungeons have a light background
  title->outline = isOpen ? 0 : kOutline;
  UpdateTimeText();
  lockedText->text = entry.lockedText;
  steps->SetLevel(entry.done, entry.goal);
  rewardButton->SetButton(entry, {});
  claimButton->SetActive(entry.IsClaimable());
  matchButton->SetActive(isOpen && !entry.IsClaimable());
  InitRewardBadge(*rewardBadge, entry);
  UpdateMatchBtnRedBadge(entry.done >= entry.goal);
  LoadBosses();
}

void DungeonItem::UpdateMatchBtnRedBadge(bool completed) {
  matchBadge->Object().SetActive(!completed);
  matchBadge->Init(RedBadgeType::RedDotOnly, RedBadgeCountType::Each,
                   {NotificationType::DungeonHeartAvailable});
  matchBadge->SetIndex(DungeonHelper::GetDungeonStageUniqueIndex(m_entry.id));
}

// ---- The start and end of weekly and clan dungeons

static std::string TimeText(const DungeonEntry& entry) {
  const VimoLanguage language = PlayerData::instance().Language();
  if (entry.IsPlayable())
    return Format("{0}: {1}", Texts::timeEndsInText(),
                  TimeHelper::ToString(TimeHelper::LeftTicks(entry.end)));
  if (entry.reason == DungeonLockedReason::Preparing)
    return LocalizationManager::GetLocalizedStartDate(language, entry.start);
  return LocalizationManager::GetLocalizedEndDate(language, entry.end);
}

void DungeonItem::UpdateTimeText() {
  if (m_entry.end != DateTime()) title->text = TimeText(m_entry);
}
void DungeonItem::OnFrame() {
  if (m_updateTimer.TryTick()) UpdateTimeText();
}

// ---- Bosses

void DungeonItem::LoadBosses() {
  if (IsActiveAndEnabled() && openObject->IsSelfActive() && !m_entry.id.empty() && !m_bossLoading.IsRunning())
    StartRoutine(SetBossWave(), m_bossLoading);
}

/// Shows the bosses from the dungeon's wave file. Waits for a while if the file is still being downloaded.
Routine DungeonItem::SetBossWave() {
  WaveInfoCache& cache = *WaveInfoCache::instance();
  bossAreaObject->SetActive(m_waves != nullptr);
  for (int attempt = 1; !cache.CheckDungeon(m_entry.id); ++attempt) {
    if (attempt == DUNGEON_CHECK_TRIAL) co_return;
    co_await Seconds{DUNGEON_CHECK_INTERVAL};
  }
  const auto info = cache.GetDungeonWaveInfo(m_entry.id);
  if (!info || info == m_waves) co_return;
  m_waves = info;
  ShowBossWaves(*info);
}

void DungeonItem::ShowBossWaves(const DungeonWaveInfo& info) {
  const auto waves = NomalizeBossTypes(info.bosses);
  auto wave = waves.begin();
  for (const Ref<DungeonBossWave>& shown : bossWaves) {
    shown->Object().SetActive(wave != waves.end());
    if (wave == waves.end()) continue;
    shown->SetItem(wave->first, wave->second, wave + 1 == waves.end());
    ++wave;
  }
  bossAreaObject->SetActive(!waves.IsEmpty());
}

// ---- Input and preview

void DungeonItem::OnMatchButtonClicked() {
  WaveInfoCache::instance()->CheckDungeon(m_entry.id);
  if (m_entry.IsClaimable()) return DungeonClaimPopup::Open(m_entry, rewardButton->Object());
  PlayerDataManager::instance().lastDungeonItem = Object().WorldPosition();
  DungeonMatchingPopup::Open(m_entry.id, m_entry.level);
}

void DungeonItem::OnClickLockedArea() {
  if (m_entry.reason != DungeonLockedReason::Expired)
    DungeonMatchingPopup::OpenLocked(m_entry.id, m_entry.level);
}

void DungeonItem::Preview() {
  LoadExampleContent();
  PlayerData::instance().dungeon.completedDungeonLevels = {{"D001", 2}};
  PlayerData::instance().dungeon.rewardedDungeonLevels = {{"D001", 2}};
  SetItem(ListDungeons(CurrentDungeonFacts(), {}).front().dungeons.front());
  ShowBossWaves(DungeonWaveInfo::Default());
}

}  // namespace Viza
