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

/// All dungeons by their chapters, and those of the week. It follows what is won there, and the time.
class DungeonList : public Component {
 public:
  void Open(const QuorinPopupFlow& flow);
  /// Glides to a floor, or to a dungeon of the week. For one that isn't listed the list stays where it is.
  void ScrollTo(DungeonStageType stage);
  void OnCreated() override;
  void OnFrame() override;

 private:
  void OnClickDungeonInfoButton();
  void Refresh();
  void OnDungeonRewarded(const PlayerData_Dungeon& player, const std::string& id);
  DungeonItem* Find(std::string_view dungeonId) const;
  float Unfold(std::string_view id);

  Ref<ScrollView> scroll;
  Ref<DungeonBubble> bubble;
  std::vector<Ref<DungeonChapter>> m_chapters;
  DateTime m_nextChange{};
  TimeHelper::EachSecond m_second;
  COMPONENT(DungeonList, Component, scroll, bubble, OnClickDungeonInfoButton)
};

}  // namespace Viza
