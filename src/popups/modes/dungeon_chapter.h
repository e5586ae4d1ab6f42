#pragma once
#include <vector>

#include "engine/draw/label.h"
#include "popups/modes/dungeon_entries.h"

namespace Viza {

class DungeonItem;
class DungeonRewardButton;
class DungeonSteps;
class RedBadge;

/// A chapter in the list of dungeons, with its dungeons and its prize. Weekly and clan dungeons are displayed
/// as chapters too, with a button that opens their leaderboard.
class DungeonChapter : public Component {
 public:
  void SetChapter(const DungeonGroup& group);
  const std::string& Id() const { return m_group.id; }
  void Fold() { SetFolded(true); }
  void Expand() { SetFolded(false); }

  /// Null if the dungeon isn't in this chapter.
  DungeonItem* FindItem(std::string_view dungeonId) const;
  DungeonItem* FindItem(DungeonStageType stage) const;

 private:
  DungeonItem* FindItem(const std::function<bool(const std::string& id)>& isWanted) const;
  void SetFolded(bool isFolded);
  void GoToLeaderboard();
  void OpenPrizePopup();

  Ref<Label> title, progressText;
  Ref<DungeonSteps> steps;
  Ref<DungeonRewardButton> rewardButton;
  Ref<RedBadge> redBadge;
  Ref<SceneObject> head, foldButton, expandButton, leaderboardButton, progress, dungeonsObject;
  std::vector<Ref<DungeonItem>> m_items;
  DungeonGroup m_group;
  COMPONENT(DungeonChapter, Component, title, progressText, steps, rewardButton, redBadge, head, foldButton,
            expandButton, leaderboardButton, progress, dungeonsObject, Fold, Expand, GoToLeaderboard)
};

}  // namespace Viza
