#include "battle/ui/hand/hand_card.h"

#include <algorithm>
#include <optional>

#include "battle/ui/hand/player_hand.h"
#include "battle/ui/hand/purse.h"
#include "battle/ui/hand/summon_button.h"
#include "core/images/picture_names.h"
#include "engine/format.h"
#include "rules/constants.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

REGISTER_COMPONENT(HandCard);

static constexpr Colour kAffordable = Colour::Bytes(0x7D, 0xF5, 0xC4),
                        kTooDear = Colour::Bytes(0xA9, 0x9B, 0xD6), kDim = Colour::Bytes(0xB9, 0xB0, 0xD0);

/// Of the next power-up; none at the highest level.
static std::optional<int> PriceAt(int powerUp) {
  const auto step = static_cast<std::size_t>(std::max(1, powerUp)) - 1;
  if (step >= Constants::powerUpCost.size()) return std::nullopt;
  return Constants::powerUpCost[step];
}

void HandCard::SetSlot(Owner handOf, int handSlot) {
  side = handOf;
  slot = handSlot;
}

void HandCard::OnFrame() {
  const Player* player = GetPlayer();
  if (!player) return;
  if (player->GetVizaType(slot) != m_kind) ShowKind(*player);
  if (player->HandPowerUp.At(slot) != m_powerUp) ShowPowerUp(player->HandPowerUp.At(slot));
  if (side == Owner::Player) ShowWhatCanBeDone(*player);
}

void HandCard::ShowKind(const Player& player) {
  m_kind = player.GetVizaType(slot);
  card->sprite = PictureNames::Named("tower", m_kind) + "_card";
  if (cover) cover->sprite = PictureNames::Named("card", RarityRule::GetRarity(m_kind));
  if (limitedTag) limitedTag->Object().SetActive(player.GetTowerLimited(slot) > 0);
}

void HandCard::ShowPowerUp(int powerUp) {
  if (m_powerUp > 0 && animator) animator->Play("Bump");
  m_powerUp = powerUp;
  powerGauge->fillAmount = std::clamp(static_cast<float>(powerUp) * 0.2f, 0.2f, 1.0f);
  if (!spCost) return;
  const std::optional<int> price = PriceAt(powerUp);
  spMax->SetActive(!price);
  spCost->Object().SetActive(price.has_value());
  spImage->Object().SetActive(price.has_value());
  spCost->text = ToText(price.value_or(0));
}

void HandCard::ShowWhatCanBeDone(const Player& player) {
  const std::optional<int> price = PriceAt(m_powerUp);
  const bool isAffordable = price && player.SP() >= *price;
  button->interactable = isAffordable && player.HasSummonedAtLeastOnce();
  spCost->colour = isAffordable ? kAffordable : kTooDear;
  card->colour = limitedTag->colour = button->interactable || !price ? kWhite : kDim;
  if (player.GetFieldTowerCount(slot) == m_fieldCount) return;
  m_fieldCount = player.GetFieldTowerCount(slot);
  towerCount->text = Format("×{0}", m_fieldCount);
}

void HandCard::OnClick() {
  if (Player* player = GetPlayer()) player->PowerUp(slot);
}

void HandCard::OnRefused() {
  animator->Play("Shake");
  const Player* player = GetPlayer();
  const std::optional<int> price = PriceAt(m_powerUp);
  if (!player || !price) return;  // MAX tells why
  if (player->SP() < *price) return Object().GetAbove<PlayerHand>()->purse->ShowLack();
  if (!player->HasSummonedAtLeastOnce()) Object().GetAbove<PlayerHand>()->summonButton->ShowHelp();
}

}  // namespace Viza
