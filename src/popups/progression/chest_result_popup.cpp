/*
 * Fills a pooled popup with the received towers, coins and diamonds, reusing the cards of earlier
 * contents and hiding them until their turn.
 */
#include "popups/progression/chest_result_popup.h"

#include "core/sound/play_sound.h"
#include "rules/towers/viza_type.h"
#include "texts/common.h"
#include "texts/text_formats.h"
#include "widgets/cards/result_card.h"

namespace Viza {

REGISTER_COMPONENT(ChestResultPopup);

void ChestResultPopup::SetContent(const AddedResult& added) {
  constexpr float baseDelay = 0.5f, eachDelay = 0.1f;  // seconds
  while (dices.size() < added.towers.size())
    dices.emplace_back(Instantiate("cards/ResultCard", cards.Get()).Get<ResultCard>());
  // Cards from a longer earlier result would otherwise stay visible beside the new ones.
  for (const Ref<ResultCard>& card : dices) card->Object().SetActive(false);
  for (std::size_t i = 0; i < added.towers.size(); ++i) {
    dices[i]->SetAsViza(added.towers[i]);
    // The first card appears after 0.5 seconds and the third after 0.5 + 2 * 0.1 = 0.7.
    CallAfter(baseDelay + eachDelay * static_cast<float>(i), [card = dices[i]] {
      card->Object().SetActive(true);
      PlaySound("ChestUnboxLand", 0.5f);
    });
  }
  // The panel is shown for either currency, but each part only for its own.
  moneyPanel->SetActive(added.coin > 0 || added.diamond > 0);
  coinObject->SetActive(added.coin > 0);
  coinAmountText->text = Texts::GetCommonInt(added.coin);
  diamondObject->SetActive(added.diamond > 0);
  diamondAmountText->text = Texts::GetCommonInt(added.diamond);
}

void ChestResultPopup::Preview() {
  SetTitle(Texts::gainedItem());
  SetContent({.coin = 1'500,
              .diamond = 30,
              .towers = {{VizaType::Fire, 40}, {VizaType::Sniper, 12}, {VizaType::SolarWind, 1}}});
}

}  // namespace Viza
