#include "battle/ui/panels/coop_game_info.h"

#include "engine/format.h"
#include "player/player_progress.h"
#include "rules/battles/coop_rule.h"
#include "rules/dungeons/dungeon_rule.h"
#include "rules/waves/monster_spawner.h"
#include "texts/battle.h"

namespace Viza {

REGISTER_COMPONENT(CoopGameInfo);
REGISTER_COMPONENT(DungeonGameInfo);

void CoopGameInfo::OnFrame() {
  const Battle* battle = GetBattle();
  if (battle && battle->GSM->gameStateInfo.waveRound != prevWave) Show(battle->GSM->gameStateInfo.waveRound);
}

void CoopGameInfo::Show(int wave) {
  prevWave = wave;
  reward->SetActive(wave >= 1);
  if (wave < 1) {
    waveCount->text = "READY";
    return;
  }
  std::string text = Format("WAVE <size=53>{0}</size>", wave);
  if (const int finalWave = FinalWave(); finalWave > 0) text += Format("/<size=53>{0}</size>", finalWave);
  waveCount->text = text;
  const int tickets = GameModeHelper::IsFullRewardQuorinChestTicket() ? 0 : GetWonTickets(wave);
  rewardCount->text = Format(Texts::coopRewardText(), tickets);
}

int CoopGameInfo::GetWonTickets(int wave) const { return CoopRule::wonTicket(wave); }

int DungeonGameInfo::GetWonTickets(int wave) const {
  return DungeonRule::wonTicket(wave, FinalWave(), false);
}

int DungeonGameInfo::FinalWave() const {
  Battle* battle = GetBattle();
  return battle ? battle->Player.MonsterManager.monsterSpawner->GetFinalWave() : 10;
}

}  // namespace Viza
