#include "battle/ui/towers/gimmick_info.h"

#include "battle/core/player.h"
#include "battle/ui/field/gimmick_picture.h"
#include "core/images/picture_names.h"
#include "engine/format.h"
#include "texts/battle.h"
#include "texts/enum_texts.h"

namespace Viza {

REGISTER_COMPONENT(GimmickInfo);

/// Removes double spaces. The English text has a space on both sides of the placeholder for the level.
static std::string RemoveDoubleSpaces(std::string text) {
  const auto areBothSpaces = [](char left, char right) { return left == ' ' && right == ' '; };
  text.erase(std::unique(text.begin(), text.end(), areBothSpaces), text.end());
  return text;
}

/// Closes the panel at a touch, or if the obstacle is gone. If another obstacle has replaced it, for example
/// a weaker one after a merge, the panel shows that one.
void GimmickInfo::OnFrame() {
  if (m_subject.ConsumeTouch()) return Close();
  if (!m_slot || m_slot->gimmick == m_shown) return;
  m_slot->gimmick ? ShowGimmick(*m_slot->gimmick) : Close();
}

void GimmickInfo::Close() {
  m_subject.Close();
  m_slot = nullptr;
  animator->SetBool("Open", false);
}

void GimmickInfo::OpenWithFieldGimmick(const GimmickBase* gimmick) {
  if (!gimmick || gimmick->Type == Gimmick::Types::None) return Close();
  OnFrame();
  if (!m_subject.TryOpen(gimmick)) return;
  animator->SetBool("Open", true);
  animator->Play("Open");
  const auto* slot = gimmick->player ? gimmick->player->VizaField.FindSlot(gimmick->FieldPosition) : nullptr;
  m_slot = slot && slot->gimmick == gimmick ? slot : nullptr;
  ShowGimmick(*gimmick);
}

void GimmickInfo::ShowGimmick(const GimmickBase& gimmick) {
  m_subject.TryOpen(&gimmick);
  m_shown = &gimmick;
  const bool isRock = gimmick.Type == Gimmick::Types::Rock;
  const std::string title{Texts::gimmickTypes[gimmick.Type]};
  titleText->text = isRock ? Format("{0}({1})", title, gimmick.HP) : title;
  image->sprite = PictureOf(gimmick);
  hpPanel->SetActive(!isRock);
  hpText->text = std::to_string(gimmick.HP);
  const std::string level = isRock ? "" : " " + Format(Texts::gimmick_steelBlockDescForm(), gimmick.HP);
  descText->text = RemoveDoubleSpaces(Format(Texts::gimmick_descForm(), level));
  ShowItem(gimmick);
}

void GimmickInfo::ShowItem(const GimmickBase& gimmick) {
  using enum ItemTypes;
  const ItemTypes item = gimmick.ItemType;
  itemDescPanel->SetActive(item != None);
  if (item == None) return;
  itemImage->sprite = PictureNames::InFolder("obstacle", item);
  const bool isSoul = item == Soul1 || item == Soul2 || item == Soul3;
  const std::string text{Texts::gimmickItemTypes[item]};
  itemDescText->text = isSoul ? Format(text, GimmickBase::GetItemSP(item)) : text;
}

void GimmickInfo::Preview() {
  const auto steel = GimmickBase::Make(Gimmick::Types::SteelBlock);
  steel->Type = Gimmick::Types::SteelBlock;
  steel->HP = 3;
  steel->ItemType = ItemTypes::ChangeWithNSEW;
  OpenWithFieldGimmick(steel.get());
}

}  // namespace Viza
