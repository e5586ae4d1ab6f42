/*
 * Fills the deck view that BaseDeck keeps up to date, and handles the taps and presses on it.
 * ShowDeck combines the deck's towers and king with the player's levels, and calls ShowSkill where
 * the view has a skill badge. A count of the presses links OnSkillPressed with the delayed hiding
 * in OnSkillReleased.
 */
#include "widgets/decks/main_page_deck.h"

#include "battle/ui/towers/skill_row.h"
#include "core/components/skill_data_container.h"
#include "core/images/picture_names.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "texts/towers.h"
#include "widgets/cards/simple_viza.h"
#include "widgets/cards/ui_deck_skill_icon.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

REGISTER_COMPONENT(MainPageDeck);

void MainPageDeck::ShowDeck(const Deck& deck) {
  const PlayerData& player = PlayerData::instance();
  // Stops at the end of the shorter list, so further slots keep their former content.
  for (std::size_t slot = 0; slot < std::min(dices.size(), deck.Dices.size()); ++slot) {
    const VizaType type = deck.Dices[slot];
    dices[slot]->SetViza(type, player.GetTower(type).ClassLevel);
    dices[slot]->SetLimited(player.IsLimited(type));
  }
  kingIcon->sprite = UIPools::GetKingHeroSprite(deck.KingTower);
  if (kingEyelids) kingEyelids->sprite = PictureNames::King(deck.KingTower) + "_lids";
  // The badge stands for the explanation, icon and row as well: ShowSkill uses them without a
  // check, so they must be set together.
  if (skillBadge) ShowSkill(deck.KingTower);
  criticalText->text = Format(Texts::deckPanelCriticalDamageFormat(), player.criticalDamage());
}

void MainPageDeck::ShowSkill(KingTowerType king) {
  const auto skills = SkillDataContainer::SkillsOf(king);
  skillBadge->SetActive(!skills.empty());
  skillExplanation->SetActive(false);
  if (skills.empty()) return;
  const auto owned = PlayerData::instance().GetKing(king);
  skillIcon->SetIconImage(skills.front());
  // For a king that the player doesn't own, the skill is shown at level 1.
  skillRow->Show(skills.front(), owned ? owned->ClassLevel : 1);
}

void MainPageDeck::OnSkillPressed() {
  ++m_skillPressCount;
  skillExplanation->SetActive(true);
}

void MainPageDeck::OnSkillReleased() {
  constexpr float kReadingSeconds = 2;
  // After a release at count 1 and another press within two seconds, the count is 2 but this call
  // still holds 1, so the explanation stays open until the later release has run its own delay.
  CallAfter(this, kReadingSeconds, [this, press = m_skillPressCount] {
    if (press == m_skillPressCount) skillExplanation->SetActive(false);
  });
}

void MainPageDeck::OnTapped() {
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->GoToInventory();
}

}  // namespace Viza
