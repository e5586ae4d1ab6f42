#pragma once
#include <string>
#include <vector>

#include "engine/ui/scroll_view.h"
#include "popups/modes/dungeon_entries.h"

namespace Viza {

class DungeonBubble;
class DungeonChapter;
class DungeonItem;
struct PlayerData_Dungeon;

/// The list of dungeons: the chapters, then the weekly and clan dungeons. It updates itself when the player's
/// data changes, and when a weekly or clan dungeon begins or ends.
class DungeonList : public Component {
 public:
  void Open(const QuorinPopupFlow& flow);
  /// Scrolls smoothly to the stage after the last cleared one. If it isn't listed, scrolls to the running
  /// weekly dungeon.
  void ScrollToNextStage();
  void OnCreated() override;
  void OnFrame() override;

 private:
  void OnClickDungeonInfoButton();
  void Refresh();
  void OnDungeonRewarded(const PlayerData_Dungeon& player, const std::string& id);
  DungeonItem* FindItem(std::string_view dungeonId) const;
  void ExpandChapterOf(std::string_view dungeonId);
  /// Returns the scroll position of the dungeon or chapter; 0 if it isn't listed.
  float PositionOf(std::string_view id) const;

  Ref<ScrollView> scroll;
  Ref<DungeonBubble> bubble;
  std::vector<Ref<DungeonChapter>> m_chapters;
  DateTime m_nextChangeAt{};
  TimeHelper::SecondTicker m_updateTimer;
  COMPONENT(DungeonList, Component, scroll, bubble, OnClickDungeonInfoButton)
};

}  // namespace Viza
