#pragma once
#include <string>
#include <vector>

#include "engine/ui/scroll_view.h"
#include "popups/modes/dungeon_entries.h"

namespace Viza {

class DungeonChapter;
class DungeonItem;
struct PlayerData_Dungeon;

/// All dungeons by their chapters, and those of the week. It follows what is won there, and the time.
class DungeonList : public Component {
 public:
  void Open(const QuorinPopupFlow& flow);
  void OnCreated() override;
  void OnFrame() override;

 private:
  void OnClickDungeonInfoButton();
  void Refresh();
  void OnDungeonRewarded(const PlayerData_Dungeon& player, const std::string& id);
  DungeonItem* Find(std::string_view dungeonId) const;
  /// How far a dungeon, or the head of a chapter, lies below the list's top; 0 for unknown ones.
  float GetPosition(std::string_view id) const;

  Ref<ScrollView> scroll;
  std::vector<Ref<DungeonChapter>> m_chapters;
  DateTime m_nextChange{};
  TimeHelper::EachSecond m_second;
  COMPONENT(DungeonList, Component, scroll, OnClickDungeonInfoButton)
};

}  // namespace Viza
