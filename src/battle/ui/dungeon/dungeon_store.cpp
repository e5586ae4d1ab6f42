#include "battle/ui/dungeon/dungeon_store.h"

#include "battle/ui/dungeon/dungeon_store_item.h"
#include "core/sound/play_sound.h"

namespace Viza {

REGISTER_COMPONENT(DungeonStore);

void DungeonStore::OnFixedStep() {
  const Player* player = GetPlayer();
  if (!player) return;
  const GameStateMachine& gsm = *GetBattle()->GSM;
  const int wave = gsm.gameStateInfo.waveRound;
  if (gsm.Is(GameState::Wave) && wave != storeOpenedWave) {
    storeOpenedWave = wave;
    SetItems(*player);
  }
  animator->SetBool("Open", gsm.Is(GameState::Wave) && player->BuyWave != storeOpenedWave);
}

void DungeonStore::SetItems(const Player& player) {
  const std::string& bought = player.BuyList;
  for (const Ref<DungeonStoreItem>& item : storeItems)
    item->SetItem(DungeonStoreGoodsList::GetRandom(player.GetHands(), bought));
}

void DungeonStore::OnBuy(int item) {
  Player* player = GetPlayer();
  if (!player || player->BuyWave == storeOpenedWave) return;  // the second of two quick taps
  BuyItem(*player, storeItems[static_cast<std::size_t>(item)]->Goods(), storeOpenedWave);
  PlaySound("PowerUp");
}

void DungeonStore::Preview() {
  using enum DungeonStoreGoodsType;
  storeItems[0]->SetItem({KingTowerSkillCooltimeDecrease, 0.1f});
  storeItems[1]->SetItem(
      {.type = TowerColumnCooltimeDecrease, .effectiveValue = 0.07f, .level = 4, .targetN = 6});
  storeItems[2]->SetItem(
      {.type = TowerTypeDamageIncrease, .effectiveValue = 0.1f, .targetTowerType = VizaType::Fire});
  animator->SetBool("Open", true);
}

}  // namespace Viza
