#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

class GameGuideNumber;

/// Shows hints in a new player's first battle. When there are no hints, shows each side's kills during waves.
/// Also explains why no monsters come while only the opponent still fights a boss.
class GameGuide : public BattleWidget {
 public:
  void Init();
  void OnFrame() override;
  void Preview();

 private:
  Routine ShowFirstBattleHints();
  void UpdateEmptyRoadNotice(const Battle& battle);
  void ShowNotice(std::string_view text, bool isOnOwnRoad = false);
  void HideNotice() { animator->SetBool("Notice", false); }

  Ref<SceneObject> notice;
  Ref<Label> noticeText;
  Ref<GameGuideNumber> playerNumber, oppNumber;
  Ref<Animator> animator;
  RoutineHandle m_hintsRoutine;
  float waitingTime = 0;  // seconds for which only the opponent has had a boss
  bool isEmptyRoadNoticeShown = false;
  COMPONENT(GameGuide, BattleWidget, notice, noticeText, playerNumber, oppNumber, animator, Preview)
};

}  // namespace Viza
