#include "battle/scene/share_result.h"

#include "battle/core/battle.h"
#include "battle/ui/results/room_result.h"
#include "player/clans/chat_manager.h"
#include "rules/constants/board.h"
#include "rules/waves/monster_spawner.h"

namespace Viza {

static bool HasWon(const Player& player) {
  return player.battle.Result() && GetResultFor(player).Outcome() == BattleOutcome::Won;
}

static ShareGamePlayer ToShareGamePlayer(const Player& player) {
  ShareGamePlayer shown{.nickname = player.GetNickName(),
                        .trophy = player.GetTrophy(),
                        .deck = {.kingTower = player.KingType, .decks = {}},
                        .win = HasWon(player)};
  for (int slot = 0; slot < Constants::handVizaCount; ++slot) {
    const VizaType type = player.GetVizaType(slot);
    shown.deck.decks.push_back({type, player.GetVizaClassLevel(type), player.GetTowerLimited(slot) > 0});
  }
  return shown;
}

void PostResultToClanChat(const Battle& battle, const Player& winner) {
  const Player& loser = *winner.other;
  const Player& guest = winner.IsSharedGameJoiner() ? winner : loser;
  ShareGameResultMessage result;
  result.sharer = ToShareGamePlayer(guest);
  result.joiner = ToShareGamePlayer(*guest.other);
  result.waveRound = battle.GSM->gameStateInfo.waveRound;
  switch (battle.gameMode) {
    case GameMode::Battle:
      result.contentsType = ContentsMessageTypes::ShareBattleResult;
      break;
    case GameMode::Coop:
      result.contentsType = ContentsMessageTypes::ShareCoopResult;
      break;
    case GameMode::Dungeon:
      result.contentsType = ContentsMessageTypes::ShareWeeklyDungeonResult;
      result.finalWave = winner.MonsterManager.monsterSpawner->GetFinalWave();
      result.cleared = HasWon(winner);
      result.winnerSoul = winner.SP();
      result.loserSoul = loser.SP();
      break;
    default:
      return;
  }
  ChatManager::instance()->SendShareGameResult(std::move(result));
}

}  // namespace Viza
