#include "battle/ui/dungeon/dungeon_store.h"

#include "battle/ui/dungeon/dungeon_store_item.h"
#include "core/sound/play_sound.h"
#include "rules/towers/viza_type.h"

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
  for (const Ref<DungeonStoreItem>& item : storeItems) item->UpdateUI(player->SP());
  animator->SetBool("Open", gsm.Is(GameState::Wave) && player->BuyWave != storeOpenedWave);
}

void DungeonStore::SetItems(const Player& player) {
  for (const Ref<DungeonStoreItem>& item : storeItems)
    item->SetItem(DungeonStoreGoodsList::GetRandom(player));
}

void DungeonStore::OnBuy(int item) {
  Player* player = GetPlayer();
  if (!player || player->BuyWave == storeOpenedWave) return;  // ignores the second of two quick taps
  BuyItem(*player, storeItems[static_cast<std::size_t>(item)]->Goods(), storeOpenedWave);
  PlaySound("PowerUp");
}

void DungeonStore::Preview() {
  using enum DungeonStoreGoodsType;
  DungeonStoreGoods column = DungeonStoreGoodsList::GetSingle(TowerColumnCooltimeDecrease);
  column.level = 4;
  column.targetN = 6;
  DungeonStoreGoods fire = DungeonStoreGoodsList::GetSingle(TowerTypeDamageIncrease);
  fire.targetTowerType = VizaType::Fire;
  storeItems[0]->SetItem(DungeonStoreGoodsList::GetSingle(KingTowerSkillCooltimeDecrease));
  storeItems[1]->SetItem(column);
  storeItems[2]->SetItem(fire);
  animator->SetBool("Open", true);
}

}  // namespace Viza
