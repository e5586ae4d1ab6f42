#include "popups/progression/chest_result_popup.h"

#include <utility>

#include "core/sound/play_sound.h"
#include "player/changes/player_cache.h"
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
  for (const Ref<ResultCard>& card : dices) card->Object().SetActive(false);
  for (std::size_t i = 0; i < added.towers.size(); ++i) {
    dices[i]->SetAsViza(added.towers[i]);
    CallAfter(baseDelay + eachDelay * static_cast<float>(i), [card = dices[i]] {
      card->Object().SetActive(true);
      PlaySound("ChestUnboxLand", 0.5f);
    });
  }
  m_coins = added.coin;
  m_diamonds = added.diamond;
  money->SetActive(m_coins > 0 || m_diamonds > 0);
  coinObject->SetActive(m_coins > 0);
  coinAmountText->text = Texts::GetCommonInt(m_coins);
  diamondObject->SetActive(m_diamonds > 0);
  diamondAmountText->text = Texts::GetCommonInt(m_diamonds);
  CallAfter(baseDelay, [this] { AddToCounters(); });
  onClose.Add(this, &ChestResultPopup::AddToCounters);  // who is in haste gets them too
}

void ChestResultPopup::AddToCounters() {
  const auto add = [](int& amount, const SceneObject& from, PlayerCache::UpdateCounter update) {
    if (const int left = std::exchange(amount, 0); left > 0)
      update(left, from.WorldPosition(), true, false, FlyingType::Mass);
  };
  add(m_coins, *coinObject, PlayerCache::UpdateCoins);
  add(m_diamonds, *diamondObject, PlayerCache::UpdateDiamonds);
}

void ChestResultPopup::Preview() {
  SetTitle(Texts::gainedItem());
  SetContent({.coin = 1'500,
              .diamond = 30,
              .towers = {{VizaType::Fire, 40}, {VizaType::Sniper, 12}, {VizaType::SolarWind, 1}}});
}

}  // namespace Viza
