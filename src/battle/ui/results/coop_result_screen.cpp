#include "battle/ui/results/coop_result_screen.h"

#include "battle/scene/game_scene.h"
#include "battle/ui/results/result_column.h"
#include "battle/ui/results/room_result.h"
#include "battle/ui/results/ui_battle_stat_result.h"
#include "core/images/picture_names.h"
#include "core/sound/background_music.h"
#include "engine/format.h"
#include "player/changes/player_cache.h"
#include "player/player_progress.h"
#include "rules/battles/coop_rule.h"
#include "texts/battle.h"

namespace Viza {

REGISTER_COMPONENT(CoopResultScreen);

static void ShowKing(Image& picture, const Player& player) {
  if (player.KingType != KingTowerType::None) picture.sprite = PictureNames::King(player.KingType) + "_hero";
}

void CoopResultScreen::OnEnabled() {
  if (!GetBattle() || !GetBattle()->Result()) return;
  player->Show(GetBattle()->Player);
  partner->Show(GetBattle()->Opponent);
  ShowKing(*playerKing, GetBattle()->Player);
  ShowKing(*partnerKing, GetBattle()->Opponent);
  Setup(GetResultFor(GetBattle()->Player));
}

/// Returns coopResultWaveText without its tags and its number. The number has its own label.
static std::string WaveTextWithoutNumber() {
  std::string word;
  bool isInTag = false;
  for (const char letter : Format(Texts::coopResultWaveText(), "")) {
    isInTag = isInTag || letter == '<';
    if (!isInTag && letter != '\n') word += letter;
    isInTag = isInTag && letter != '>';
  }
  return word;
}

void CoopResultScreen::ShowWave(int wave) {
  resultText->text = ToText(wave);
  waveText->text = WaveTextWithoutNumber();
}

/// Shows the number of won tickets, or a message if the game doesn't count.
void CoopResultScreen::ShowTickets() {
  if (GetResultFor(GetBattle()->Player).Outcome() == BattleOutcome::Void) return ShowVoidGame();
  const auto& game = PlayerCache::instance().lastHistory;
  resultDetailText->text = Format(Texts::coopRewardText(), game ? game->wonTicket : 0);
}
void CoopResultScreen::ShowVoidGame() {
  ticket->Object().SetActive(false);
  resultDetailText->text = Texts::battleVoidText();
  resultDetailText->Object().GetOrAddRect() = {.sizeDelta = {440, 100}};
}

void CoopResultScreen::Setup(const GameResultInformation& game) {
  ShowWave(game.ReachedWave());
  ShowTickets();
  animator->SetTrigger("Result");
}

void CoopResultScreen::PlayMusic() {
  if (BackgroundMusic::IsValueCreated()) BackgroundMusic::instance()->PlayMusic("CoopResult");
}

void CoopResultScreen::ShowStat() {
  if (GetBattle()) statResult->Setup(GetBattle()->Player, GetBattle()->Opponent, BattleOutcome::Won);
}

void CoopResultScreen::Leave() {
  if (GameScene* scene = GameScene::Instance()) scene->LeaveGame();
}

void CoopResultScreen::PreviewVoid() {
  Preview();
  ShowVoidGame();
}
void CoopResultScreen::Preview() {
  ShowWave(123);
  resultDetailText->text = Format(Texts::coopRewardText(), 45);
  animator->SetTrigger("Result");
}

}  // namespace Viza
