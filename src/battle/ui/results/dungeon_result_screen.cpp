#include "battle/ui/results/dungeon_result_screen.h"

#include "battle/core/battle.h"
#include "battle/ui/results/result_column.h"
#include "battle/ui/results/room_result.h"
#include "battle/ui/results/ui_battle_stat_result.h"
#include "core/sound/background_music.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "records/dungeons/dungeon_access.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/waves/monster_spawner.h"
#include "texts/battle.h"
#include "texts/common.h"
#include "texts/modes.h"

namespace Viza {

REGISTER_COMPONENT(DungeonResultScreen);

static std::string NameOfDungeon(const std::string& id, int level) {
  if (DungeonHelper::IsWeekly(id)) return std::string(DungeonHelper::GetWeeklyDungeonName(id));
  if (DungeonHelper::IsClan(id)) return std::string(DungeonHelper::GetClanDungeonName(id));
  return DungeonHelper::GetDungeonName(id, level, CurrentDungeonFacts());
}

static std::string FormatWave(int wave, int finalWave) {
  return Format(Texts::historyPopupWaveFormat(), Format("{0}/{1}", wave, finalWave));
}

/// Returns the text for a lost game: "Lose" if the player completed this level earlier, otherwise "Not
/// completed yet".
static std::string_view LossText(const std::string& id, int level) {
  int completed = -1;
  PlayerData::instance().dungeon.TryCompletedStage(id, completed);
  return completed >= level ? Texts::loseText() : Texts::yetCompletedText();
}

void DungeonResultScreen::Setup(const GameResultInformation& game) {
  const int finalWave = GetBattle()->Player.MonsterManager.monsterSpawner->GetFinalWave();
  isCompleted = game.Outcome() == BattleOutcome::Won;
  loseRibbon->SetActive(!isCompleted);
  winMark->SetActive(isCompleted);
  resultText->text = FormatWave(game.ReachedWave(), finalWave);
  const auto& [id, level] = GetBattle()->dungeon;
  outcomeText->text = isCompleted ? Texts::dungeonStageComplete() : LossText(id, level);
  ShowTickets();

  resultDungeonText->text = NameOfDungeon(id, level);
  if (!DungeonHelper::IsClan(id)) {
    player->HideTrophies();
    partner->HideProfileDetails();
  }
  if (!isCompleted) playerKing->colour = partnerKing->colour = Colour::FromBytes(0x9A, 0x8F, 0xB8);
  animator->SetTrigger(isCompleted ? "Clear" : "Fail");
}

void DungeonResultScreen::ShowVoidGame() {
  CoopResultScreen::ShowVoidGame();
  outcomeText->text = Texts::voidText();
}

void DungeonResultScreen::Preview() {
  resultText->text = FormatWave(10, 10);
  outcomeText->text = Texts::yetCompletedText();
  loseRibbon->SetActive(true);
  resultDetailText->text = Format(Texts::coopRewardText(), 45);
  resultDungeonText->text = DungeonHelper::GetDungeonName(21, 3);
  animator->SetTrigger("Fail");
}

void DungeonResultScreen::PlayMusic() {
  if (BackgroundMusic::IsValueCreated())
    BackgroundMusic::instance()->PlayMusic(isCompleted ? "ResultWin" : "CoopResult");
}

}  // namespace Viza
