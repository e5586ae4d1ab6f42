#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "rules/battles/battle_outcome.h"

namespace Viza {

class ResultColumn;
class RewardSet;
class RoomTable;
class TierGauge;
class TierIcon;
class UIBattleRankResult;
class UIBattleStatResult;
class WheelOfFortune;
class WinnerBoostButton;

/// Shows how a duel has ended.
class ResultScreen : public BattleWidget {
 public:
  void OnEnabled() override;
  void OnFrame() override;
  void Preview();
  void PreviewLost();
  void PreviewVoid();

  // ---- Called by the animation, except `ShowConfirm`
  void PlayWinMusic();
  void PlayLoseMusic();
  void ShowDetail();
  void ShowBoosted();       // starts the animation of the bonuses, if there are any
  void ChangeDetailText();  // shows the rewards with the bonuses
  void ShowConfirm() { animator->SetBool("ShowConfirm", true); }

  // ---- Called by the buttons and by UIBattleRankResult
  void ShowStat();
  void ShowRank();  // shows the player's new rank if they have risen in the league; otherwise leaves
  void Leave();

 private:
  bool HasWon() const { return m_outcome == BattleOutcome::Won; }
  void Setup(const RoomTable& result);
  void SetupStreak(const Player& winner);
  void SetupBoost(bool isOffered);
  void SetupHint();
  void AnimateTierProgress(int from, int to, float delay);

  Ref<ResultColumn> winner, loser;
  Ref<Label> resultText, resultDetailText, streakLabel, streakTrophyCount, hint;
  Ref<Image> king, ribbon;
  Ref<SceneObject> streakRoot, tierRoot, hintRoot, nextButton;
  Ref<TierIcon> tierIcon;
  Ref<TierGauge> tierGauge;
  Ref<RewardSet> reward;
  Ref<WinnerBoostButton> winnerBoost;
  Ref<WheelOfFortune> wheelOfFortune;
  Ref<UIBattleStatResult> statResult;
  Ref<UIBattleRankResult> rankResult;
  Ref<Animator> animator;

  BattleOutcome m_outcome = BattleOutcome::Void;
  bool m_isCounted = false, m_isDetailShown = false;
  double showDetailStartTime = 0;
  int soundState = 0;
  int m_winnerTrophyDiff = 0;    // trophies that the winner has won, including bonuses
  int m_opponentTrophyDiff = 0;  // trophies that the opponent has won or lost
  bool winnerBattleTrophyBonus = false, winnerBattleCoinBonus = false;
  COMPONENT(ResultScreen, BattleWidget, winner, loser, resultText, resultDetailText, streakLabel,
            streakTrophyCount, streakRoot, tierRoot, hint, hintRoot, tierIcon, tierGauge, nextButton, king,
            ribbon, reward, winnerBoost, wheelOfFortune, statResult, rankResult, animator, PlayWinMusic,
            PlayLoseMusic, ShowDetail, ShowBoosted, ChangeDetailText, ShowConfirm, ShowStat, ShowRank, Leave,
            Preview, PreviewLost, PreviewVoid)
};

}  // namespace Viza
