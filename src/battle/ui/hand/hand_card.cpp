#include "battle/ui/hand/hand_card.h"

#include <algorithm>

#include "battle/ui/hand/player_hand.h"
#include "battle/ui/hand/purse.h"
#include "battle/ui/hand/summon_button.h"
#include "core/images/picture_names.h"
#include "engine/format.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"

namespace Viza {

REGISTER_COMPONENT(HandCard);

static constexpr Colour kAffordableColour = Colour::FromBytes(0x7D, 0xF5, 0xC4),
                        kUnaffordableColour = Colour::FromBytes(0xA9, 0x9B, 0xD6),
                        kDisabledTint = Colour::FromBytes(0xB9, 0xB0, 0xD0);

void HandCard::SetSlot(Owner handOwner, int handSlot) {
  side = handOwner;
  slot = handSlot;
}

void HandCard::OnFrame() {
  const Player* player = GetPlayer();
  if (!player) return;
  if (player->GetVizaType(slot) != m_towerType) ShowTower(*player);
  if (player->HandPowerUp.At(slot) != m_powerUp) ShowPowerUp(*player);
  if (side != Owner::Player) return;
  UpdateAvailability(*player);
  UpdatePipCount(*player);
}

void HandCard::ShowTower(const Player& player) {
  m_towerType = player.GetVizaType(slot);
  card->sprite = PictureNames::InFolder("tower", m_towerType) + "_card";
  if (cover) cover->sprite = PictureNames::InFolder("card", RarityRule::GetRarity(m_towerType));
  if (limitedTag) limitedTag->Object().SetActive(player.GetTowerLimited(slot) > 0);
}

void HandCard::ShowPowerUp(const Player& player) {
  if (m_powerUp > 0 && animator) animator->Play("Bump");
  m_powerUp = player.HandPowerUp.At(slot);
  powerGauge->fillAmount = std::clamp(static_cast<float>(m_powerUp) * 0.2f, 0.2f, 1.0f);
  if (!spCost) return;
  const int price = player.GetPowerUpCost(slot);
  spMax->SetActive(price == 0);
  spCost->Object().SetActive(price > 0);
  spImage->Object().SetActive(price > 0);
  spCost->text = ToText(price);
}

void HandCard::UpdateAvailability(const Player& player) {
  const int price = player.GetPowerUpCost(slot);
  const bool isAffordable = price > 0 && player.SP() >= price;
  const bool isAllowedByTutorial =
      player.battle.gameType != GameType::Tutorial || player.IsPowerUpEnabled(m_towerType);
  button->interactable = isAffordable && isAllowedByTutorial && player.HasSummonedAtLeastOnce();
  spCost->colour = isAffordable ? kAffordableColour : kUnaffordableColour;
  card->colour = limitedTag->colour = button->interactable || price == 0 ? kWhite : kDisabledTint;
}

void HandCard::UpdatePipCount(const Player& player) {
  if (player.GetFieldTowerCount(slot) == m_pipCountOnBoard) return;
  m_pipCountOnBoard = player.GetFieldTowerCount(slot);
  towerCount->text = Format("×{0}", m_pipCountOnBoard);
}

void HandCard::OnClick() {
  if (Player* player = GetPlayer()) player->PowerUp(slot);
}

void HandCard::OnPressedWhileDisabled() {
  animator->Play("Shake");
  const Player* player = GetPlayer();
  const int price = player ? player->GetPowerUpCost(slot) : 0;
  if (price == 0) return;  // the card already shows MAX
  if (player->SP() < price) return Object().GetHereOrAbove<PlayerHand>()->purse->ShakeForLackOfPoints();
  if (!player->HasSummonedAtLeastOnce()) Object().GetHereOrAbove<PlayerHand>()->summonButton->Highlight();
}

}  // namespace Viza
