#pragma once
#include "battle/core/dungeon_store_goods.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

class DungeonStoreItem : public Component {
 public:
  void SetItem(const DungeonStoreGoods& newGoods);
  /// Disables the item if it costs more than the player has.
  void UpdateUI(int playerSP);
  const DungeonStoreGoods& Goods() const { return goods; }

 private:
  Ref<Image> iconImage;
  Ref<Label> titleLabel, levelLabel, commonLabel, costLabel;
  Ref<SceneObject> costObject;
  DungeonStoreGoods goods;
  COMPONENT(DungeonStoreItem, Component, iconImage, titleLabel, levelLabel, commonLabel, costLabel,
            costObject)
};

}  // namespace Viza
