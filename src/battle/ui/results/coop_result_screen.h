#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

struct GameResultInformation;
class ResultColumn;
class UIBattleStatResult;

/// Shows which wave two partners have reached, and how many tickets the player has won.
class CoopResultScreen : public BattleWidget {
 public:
  void OnEnabled() override;
  void ShowStat();
  void Leave();
  virtual void Preview();
  void PreviewVoid();

  // ---- Called by the animation
  virtual void PlayMusic();
  void ShowConfirm() { animator->SetBool("ShowConfirm", true); }

 protected:
  virtual void Setup(const GameResultInformation& game);
  void ShowWave(int wave);
  void ShowTickets();
  virtual void ShowVoidGame();

  Ref<ResultColumn> player, partner;
  Ref<Image> playerKing, partnerKing, ticket;
  Ref<Label> resultText, resultDetailText;
  Ref<Label> waveText;  // the word "Wave"; null in dungeons
  Ref<Animator> animator;

 private:
  Ref<UIBattleStatResult> statResult;
  COMPONENT(CoopResultScreen, BattleWidget, player, partner, playerKing, partnerKing, ticket, resultText,
            resultDetailText, waveText, animator, statResult, ShowStat, Leave, Preview, PreviewVoid,
            PlayMusic, ShowConfirm)
};

}  // namespace Viza
