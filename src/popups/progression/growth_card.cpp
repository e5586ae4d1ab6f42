/*
 * Fills a deck slot and dims it if unchanged; Show also clears the focus, so set that afterwards.
 */
#include "popups/progression/growth_card.h"

#include "widgets/badges/red_badge.h"
#include "widgets/cards/rarity_back.h"
#include "widgets/cards/viza_gauge.h"

namespace Viza {

REGISTER_COMPONENT(GrowthCard);

void GrowthCard::Show(VizaType type, int classLevel, bool isChanged) {
  SetViza(type, classLevel);
  SetFocus(false);
  disabled->SetActive(!isChanged);
}

}  // namespace Viza
