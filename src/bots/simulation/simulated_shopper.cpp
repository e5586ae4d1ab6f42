#include "bots/simulation/simulated_shopper.h"

#include "battle/core/battle.h"
#include "battle/core/dungeon_store_goods.h"

namespace Viza {

void SimulatedShopper::OnFixedStep() {
  constexpr float kSecondsToChoose = 3;
  const GameStateMachine& gsm = *player->battle.GSM;
  const int wave = gsm.gameStateInfo.waveRound;
  if (gsm.Is(GameState::Wave) && player->BuyWave != wave &&
      player->MonsterManager.TickInWave() >= player->battle.SecondsToTicks(kSecondsToChoose))
    Buy(wave);
}

void SimulatedShopper::Buy(int wave) const {
  using enum DungeonStoreGoodsType;
  std::array<DungeonStoreGoods, 3> offers;
  for (DungeonStoreGoods& offer : offers) offer = DungeonStoreGoodsList::GetRandom(*player);
  const auto points = std::ranges::find_if(offers, [](const DungeonStoreGoods& offer) {
    return offer.type == SoulAdd || offer.type == ConsumableSoulX10;
  });
  BuyItem(*player, points == offers.end() ? offers[0] : *points, wave);
}

}  // namespace Viza
