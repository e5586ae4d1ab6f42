#include "popups/modes/dungeon_list.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/platform/customer_support_manager.h"
#include "engine/ui/layout.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "player/session/auth_manager.h"
#include "popups/modes/dungeon_bubble.h"
#include "popups/modes/dungeon_chapter.h"
#include "popups/modes/dungeon_item.h"
#include "records/dungeons/dungeon_access.h"
#include "records/dungeons/dungeon_progress.h"
#include "records/player_dungeon.h"
#include "rules/dungeons/dungeon.h"

namespace Viza {

REGISTER_COMPONENT(DungeonList);

void DungeonList::OnCreated() {
  AuthManager::instance().OnPlayerDataChanged.Add(this, &DungeonList::Refresh);
  PlayerData::instance().DungeonRewarded.Add(this, &DungeonList::OnDungeonRewarded);
}

void DungeonList::OnClickDungeonInfoButton() { AppService::CustomerSupport().OpenDungeonInfo(); }

void DungeonList::OnFrame() {
  if (!m_updateTimer.TryTick()) return;
  bubble->Show();
  if (TimeHelper::UtcNow() >= m_nextChangeAt) Refresh();  // a weekly or clan dungeon has begun or ended
}

void DungeonList::Refresh() {
  if (!Object().IsActiveInScene()) return;  // Open() refreshes the list when the popup opens
  const DungeonFacts facts = CurrentDungeonFacts();
  m_nextChangeAt = NextDungeonChange(facts);
  const std::vector<DungeonGroup> groups = ListDungeons(facts, DungeonAccess::OfPlayer());
  const auto isSameChapter = [](const Ref<DungeonChapter>& shown, const DungeonGroup& group) {
    return shown->Id() == group.id;
  };
  if (!std::ranges::equal(m_chapters, groups, isSameChapter)) {
    for (const Ref<DungeonChapter>& chapter : std::exchange(m_chapters, {})) {
      chapter->Object().SetActive(false);
      Destroy(&chapter->Object());
    }
    for (std::size_t i = 0; i < groups.size(); ++i)
      m_chapters.emplace_back(
          Instantiate("popups/dungeons/Chapter", scroll->content.Get()).Get<DungeonChapter>());
  }
  for (std::size_t i = 0; i < groups.size(); ++i) m_chapters[i]->SetChapter(groups[i]);
}

void DungeonList::OnDungeonRewarded(const PlayerData_Dungeon&, const std::string& id) {
  if (DungeonItem* item = Object().IsActiveInScene() ? FindItem(id) : nullptr) item->PlayFxRewarded();
}

DungeonItem* DungeonList::FindItem(std::string_view dungeonId) const {
  for (const Ref<DungeonChapter>& chapter : m_chapters)
    if (DungeonItem* item = chapter->FindItem(dungeonId)) return item;
  return nullptr;
}

// ---- Scrolling

void DungeonList::Open(const QuorinPopupFlow& flow) {
  Refresh();
  bubble->Show();
  const std::string id = FindDungeonScrollTarget(flow, CurrentDungeonFacts());
  if (id.empty()) return;
  ExpandChapterOf(id);
  scroll->SetPosition(PositionOf(id));
}

void DungeonList::ScrollToNextStage() {
  const DungeonFacts facts = CurrentDungeonFacts();
  for (const DungeonStageType stage :
       {DungeonHelper::GetNextDungeonStage(facts),
        DungeonHelper::GetDungeonStageType(DungeonHelper::GetCurrentWeekly(facts).id)})
    for (const Ref<DungeonChapter>& chapter : m_chapters)
      if (const DungeonItem* item = chapter->FindItem(stage)) {
        ExpandChapterOf(item->Entry().id);
        return scroll->GlideTo(PositionOf(item->Entry().id));
      }
}

void DungeonList::ExpandChapterOf(std::string_view dungeonId) {
  for (const Ref<DungeonChapter>& chapter : m_chapters)
    if (chapter->FindItem(dungeonId)) chapter->Expand();
  RebuildLayout(*scroll->content);
}

float DungeonList::PositionOf(std::string_view id) const {
  const SceneObject* target = nullptr;
  for (const Ref<DungeonChapter>& chapter : m_chapters) {
    if (chapter->Id() == id) target = &chapter->Object();
    if (const DungeonItem* item = chapter->FindItem(id)) target = &item->Object();
  }
  return target ? std::min(scroll->PositionOf(*target), scroll->MaxPosition()) : 0;
}

}  // namespace Viza
