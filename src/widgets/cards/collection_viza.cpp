#include "widgets/cards/collection_viza.h"

#include "texts/enum_texts.h"
#include "widgets/badges/red_badge.h"
#include "widgets/cards/rarity_back.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(CollectionViza);
REGISTER_COMPONENT(LockedViza);

void CollectionViza::SetViza(VizaType type, int classLevel, bool cardImage) {
  DeckViza::SetViza(type, classLevel, cardImage);
  if (back) back->SetRarity(rarity);
  if (badge) badge->SetIndex(static_cast<int>(type));
}

void CollectionViza::SetCount(int newCount, bool hideGauge, bool showEffect) {
  DeckViza::SetCount(newCount, hideGauge, showEffect);
  if (newText) newText->Object().SetActive(count == 0);
}

void CollectionViza::SetFocused(bool focused) {
  if (animator && m_isFocused != focused) animator->SetBool("Focused", focused);
  m_isFocused = focused;
}

void CollectionViza::SetGaugeAnimationEnabled(bool playing) {
  if (gauge) gauge->SetAnimationEnabled(playing);
}

void CollectionViza::OnTapped() {
  if (OnVizaSelected) OnVizaSelected(*this);
}

void LockedViza::SetViza(VizaType type, int classLevel, bool cardImage) {
  SimpleViza::SetViza(type, classLevel, cardImage);
  if (back) back->SetRarity(rarity);
  levelText->colour = kWhite;
  RewardDisplay::WriteName(*levelText, rarity, Texts::GetVizaInfo(type).name);
}

void LockedViza::OnTapped() {
  if (OnVizaSelected) OnVizaSelected(*this);
}

}  // namespace Viza
