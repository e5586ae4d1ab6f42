#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

class ClanBadge;
class Player;
class ResultStreakIcon;
class VizaSet;

/// A player of a finished game: who it is, the deck, and trophies that count to their new number.
class ResultColumn : public Component {
 public:
  void Show(const Player& player);
  /// After a duel also how often the player wins, and in which row of games it stands.
  void ShowDuel(const Player& player, bool hasWon, bool isCounted);
  void HideTrophies() { trophyRow->SetActive(false); }
  /// A stranger who only lent a hand: the name and the deck are all that counts.
  void ShowAsSupporter();

  /// What the duel changes; the number then counts there.
  void SetTrophyDiff(int diff, std::string_view text);
  /// Moves the number on by so many trophies a second, and lets it pulse. False when it has arrived.
  bool CountOn(float trophiesASecond);

 private:
  Ref<Image> board, flag;
  Ref<Label> nickName, trophy, trophyDiff, desc;
  Ref<SceneObject> nickNameGradient, trophyRow;
  Ref<ClanBadge> clanBadge;
  Ref<ResultStreakIcon> streakIcon;
  Ref<VizaSet> vizaSet;

  float m_count = 0;
  int m_result = 0, m_start = 0;
  COMPONENT(ResultColumn, Component, board, flag, nickName, trophy, trophyDiff, desc, nickNameGradient,
            trophyRow, clanBadge, streakIcon, vizaSet)
};

/// In percent, with the game that has just ended, if it counts.
int GetWinRate(int wins, int losses, bool hasWon, bool isCounted = true);

}  // namespace Viza
