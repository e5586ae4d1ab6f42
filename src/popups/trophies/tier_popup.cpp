/*
 * Plays the change between two tiers as a timed sequence. SetPopup shows the old tier at once and
 * schedules the rest: first the icon's change, then, after a rise, the unlocked cards one by one.
 * The card objects stay in m_cards, and later calls reuse them.
 */
#include "popups/trophies/tier_popup.h"

#include "core/components/tier_icon.h"
#include "core/content/example_content.h"
#include "core/sound/play_sound.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "texts/enum_texts.h"
#include "texts/ranking.h"
#include "widgets/cards/labeled_viza.h"

namespace Viza {

REGISTER_COMPONENT(TierPopup);

void TierPopup::SetPopup(int prevTier, int tier) {
  constexpr float kTierIconDelay = 0.35f, kFirstCardDelay = 0.9f, kCardInterval = 0.1f;  // seconds
  // Equal tiers take the path for a loss.
  const bool isUp = prevTier < tier;
  content->text = isUp ? Texts::tierPopupUpContent() : Texts::tierPopupDownContent();
  rays->SetActive(isUp);
  tierIcon->SetTier(prevTier);
  CallAfter(kTierIconDelay, [=, this] {
    tierIcon->SetTierAnimated(prevTier, tier);
    PlaySound(isUp ? "Purchased" : "ChestUnboxLand");
  });

  std::vector<VizaType> unlocked;
  // After a loss the list stays empty, which hides the section and any cards left from an earlier
  // call.
  if (isUp) unlocked = RarityRule::GetCardsUnlock(TitleData::instance().constants().general.ctus, tier);
  unlockedObject->SetActive(!unlocked.empty());
  while (m_cards.size() < unlocked.size())
    m_cards.emplace_back(Instantiate("cards/LabeledViza", unlockedCards.Get()).Get<LabeledViza>());
  for (std::size_t i = 0; i < m_cards.size(); ++i) {
    const Ref<LabeledViza> card = m_cards[i];
    card->Object().SetActive(i < unlocked.size());
    if (i >= unlocked.size()) continue;
    card->SetViza(unlocked[i], 1);
    card->SetLabel(Texts::GetVizaInfo(unlocked[i]).name);
    card->HideBeforeShow();
    // The third card, with i = 2, appears after 0.9 + 0.1 * 2 = 1.1 seconds. The Ref is captured
    // by value because the loop has long ended by then.
    CallAfter(kFirstCardDelay + kCardInterval * static_cast<float>(i), [card] {
      card->Show();
      PlaySound("UnboxRare", 0.6f);
    });
  }
}

void TierPopup::Preview() {
  LoadExampleContent();
  SetPopup(5, 6);
}

}  // namespace Viza
