#include "popups/progression/chest_unboxing_popup.h"

#include "core/images/picture_names.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "player/changes/player_cache.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(ChestUnboxingPopup);

void ChestUnboxingPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
}

void ChestUnboxingPopup::SetContent(ChestType chestType, const AddedResult& added) {
  SetContents({{chestType, added.towers, added.kingTowers, added.coin, added.diamond}});
}

void ChestUnboxingPopup::SetContents(std::vector<ChestUnboxingContentParam> contents) {
  m_contents = std::move(contents);
  m_shown = 0;
  onClose.Add(this, &ChestUnboxingPopup::AddToCounters);
  ShowChest();
}

void ChestUnboxingPopup::AddToCounters() {
  PlayerCache& cache = PlayerCache::instance();
  for (const ChestUnboxingContentParam& chest : m_contents) {
    if (chest.addedCoins > 0)
      cache.UpdateCoins(chest.addedCoins, m_effectPosition, true, chest.granted.IsCounted(),
                        FlyingType::Mass);
    if (chest.addedDiamonds > 0)
      cache.UpdateDiamonds(chest.addedDiamonds, m_effectPosition, true, chest.granted.IsCounted(),
                           FlyingType::Mass);
  }
}

void ChestUnboxingPopup::OnNextPressed() {
  if (++m_shown < m_contents.size()) return ShowChest();
  Close();
}

void ChestUnboxingPopup::Preview() {
  SetContents({{.chestType = ChestType::KingsDeath,
                .addedTowers = {{.towerType = VizaType::Sniper, .amount = 12},
                                {.towerType = VizaType::SolarWind, .amount = 8},
                                {.towerType = VizaType::Architect, .amount = 1}},
                .addedKingTowers = {{.kingTowerType = KingTowerType::Frozen, .amount = 1}},
                .addedCoins = 1'500,
                .addedDiamonds = 30}});
}

void ChestUnboxingPopup::ShowChest() {
  const ChestUnboxingContentParam& chest = m_contents[m_shown];
  std::string lines;
  const auto add = [&](std::string_view name, int amount) {
    if (amount <= 0) return;
    if (!lines.empty()) lines += '\n';
    lines += Format("{0} × {1:N0}", name, amount);
  };
  for (const AddedTower& tower : chest.addedTowers)
    add(Texts::GetVizaInfo(tower.towerType).fullName, tower.amount);
  for (const AddedKingTower& king : chest.addedKingTowers)
    add(Texts::GetKingTextInfo(king.kingTowerType).fullName, king.amount);
  add(Texts::tooltip_coin_name(), chest.addedCoins);
  add(Texts::tooltip_diamond_name(), chest.addedDiamonds);
  PlaySound("ChestUnboxLand");
  chestImage->sprite = PictureNames::Chest(chest.chestType);
  titleText->text = Texts::chestNames[chest.chestType];
  contentText->text = lines;
}

}  // namespace Viza
