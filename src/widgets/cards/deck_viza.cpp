#include "widgets/cards/deck_viza.h"

#include "player/player_data.h"
#include "widgets/cards/viza_gauge.h"

namespace Viza {

REGISTER_COMPONENT(DeckViza);

void DeckViza::SetCount(int newCount, bool hideGauge, bool showEffect) {
  const int gained = showEffect ? newCount - count : 0;
  count = newCount;
  if (!gauge) return;
  gauge->Object().SetActive(count > 0 && !hideGauge);
  if (count > 0) gauge->SetGauge(rarity, level, count, {.gained = gained});
}

void DeckViza::SetIsUsingOnDeck() {
  if (onDeckObject) onDeckObject->SetActive(PlayerData::instance().IsOnCurrentDeck(vizaType));
}

}  // namespace Viza
