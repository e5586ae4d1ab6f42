#include "battle/ui/field/gimmick_picture.h"
#include "battle/ui/field/pooled_views.h"
#include "core/components/world_number.h"
#include "core/images/picture_names.h"
#include "engine/draw/sprite_renderer.h"

namespace Viza {

/// An obstacle on a slot, with the item that it contains. A steel block also shows a number: it breaks when
/// two dice with that many pips are merged beside it.
class GimmickView : public ViewOf<GimmickBase> {
 public:
  void Show(const GimmickBase& gimmick) override {
    Object().SetLocalPosition(ToCanvasUnits(gimmick.centre));
    if (std::exchange(m_hp, gimmick.HP) == gimmick.HP) return;
    const bool isRock = gimmick.Type == Gimmick::Types::Rock;
    picture->sprite = PictureOf(gimmick);
    hpText->Object().SetActive(!isRock);
    hpText->SetNumber(gimmick.HP);
    item->Object().SetActive(gimmick.ItemType != ItemTypes::None);
    if (gimmick.ItemType != ItemTypes::None)
      item->sprite = PictureNames::InFolder("obstacle", gimmick.ItemType);
  }
  void OnDisabled() override { m_hp = -1; }

 private:
  Ref<SpriteRenderer> picture, item;
  Ref<WorldNumber> hpText;
  int m_hp = -1;
  COMPONENT(GimmickView, Component, picture, item, hpText)
};
REGISTER_COMPONENT(GimmickView);

}  // namespace Viza
