#include "battle/ui/panels/game_info.h"

#include "battle/ui/field/monster_picture.h"
#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(GameInfo);

void GameInfo::OnFrame() {
  if (!GetBattle() || GetBattle()->GSM->IsEndSquenceState()) return;
  UpdateTimeLeft();
  UpdateBossIcon();
}

void GameInfo::UpdateTimeLeft() {
  const GameStateMachine& gsm = *GetBattle()->GSM;
  const int round = gsm.gameStateInfo.waveRound;
  if (round != prevWave) {
    prevWave = round;
    wave->text = round > 0 ? Format("WAVE {0}", round) : std::string();
  }
  if (round > 0 && gsm.Is(GameState::Wave)) {
    const int milliseconds = gsm.gameStateInfo.endServerTimestamp - gsm.GameTimestamp();
    const int left = milliseconds > 0 ? (milliseconds + 999) / 1000 : milliseconds / 1000;
    if (left == prevSeconds) return;
    prevSeconds = left;
    timeLeft->text = left < 0 ? std::string() : Format("{0:D2}:{1:D2}", left / 60, left % 60);
    animator->SetBool("show", left >= 0);
    return;
  }
  prevSeconds.reset();
  animator->SetBool("show", false);
  timeLeft->text = gsm.Is(GameState::Boss) ? "BOSS" : "READY";
}

void GameInfo::UpdateBossIcon() {
  const BossType boss = GetBattle()->GSM->FirstBoss();
  if (boss == prevBoss) return;
  prevBoss = boss;
  icon->SetEnabled(boss != BossType::None);
  if (boss != BossType::None) icon->sprite = BossImage(boss);
}

}  // namespace Viza
