#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

class ClanBadge;
class Player;
class ResultStreakIcon;
class VizaSet;

/// Shows a player of a finished game with their deck and trophies.
class ResultColumn : public Component {
 public:
  void Show(const Player& player);
  /// Like `Show`, but for a duel: also shows the win rate and the streak.
  void ShowDuel(const Player& player, bool hasWon, bool isCounted);
  void HideTrophies() { trophyRow->SetActive(false); }
  /// Hides everything about the player except the name and the deck.
  void HideProfileDetails();

  /// Sets by how much `AdvanceTrophyAnimation` changes the trophies, and the text for the change.
  void SetTrophyDiff(int diff, std::string_view text);
  /// Continues counting the trophies at this speed, with a pulsing number. Call it every frame. Returns false
  /// when the final number is reached.
  bool AdvanceTrophyAnimation(float trophiesPerSecond);

 private:
  Ref<Image> board, flag;
  Ref<Label> nickName, trophy, trophyDiff, desc;
  Ref<SceneObject> seasonPass, trophyRow;
  Ref<ClanBadge> clanBadge;
  Ref<ResultStreakIcon> streakIcon;
  Ref<VizaSet> vizaSet;

  float m_shownTrophies = 0;
  int m_newTrophies = 0, m_oldTrophies = 0;
  COMPONENT(ResultColumn, Component, board, flag, nickName, trophy, trophyDiff, desc, seasonPass, trophyRow,
            clanBadge, streakIcon, vizaSet)
};

/// Returns the win rate in percent. If `isCounted`, it includes the game that has just ended.
int GetWinRateAfterGame(int wins, int losses, bool hasWon, bool isCounted = true);

}  // namespace Viza
