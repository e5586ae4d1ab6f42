#pragma once
#include <string>
#include <vector>

#include "engine/ui/scroll_view.h"
#include "popups/modes/dungeon_entries.h"

namespace Viza {

class DungeonItem;

/// All dungeons by their chapters, and those of the week.
class DungeonList : public Component {
 public:
  /// Opens at the dungeon that was played last, when there is one.
  void Open(const std::string& lastPlayed);
  /// For a player without dungeon hearts.
  static void OfferTickets();
  void OnCreated() override;

 private:
  void Refresh();
  static void Play(const DungeonEntry& entry);

  Ref<ScrollView> scroll;
  std::vector<Ref<DungeonItem>> m_items;
  std::vector<DungeonEntry> m_entries;
  COMPONENT(DungeonList, Component, scroll)
};

}  // namespace Viza
