#include "battle/ui/hand/summon_button.h"

#include "battle/ui/hand/player_hand.h"
#include "battle/ui/hand/purse.h"
#include "core/sound/play_sound.h"
#include "engine/clock.h"
#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(SummonButton);

void SummonButton::RestartHighlightDelay() {
  constexpr float highlightDelaySec = 1.5f;
  highlightTime = World::Current().GetClock().GameTime() + highlightDelaySec;
}

void SummonButton::Transit(std::string_view current, std::string_view next) {
  if (animator->CurrentState() == current) animator->Play(next);
}

void SummonButton::OnFrame() {
  const Player* player = GetPlayer();
  if (!player) return;
  if (player->SCost != m_shownCost) {
    m_shownCost = player->SCost;
    cost->text = ToText(m_shownCost, "N0");
  }
  if (const bool isSummonable = player->IsSummonable(); isSummonable != button->interactable) {
    button->interactable = isSummonable;
    RestartHighlightDelay();
  }
  if (GetBattle()->gameType == GameType::Tutorial) return;
  if (!button->interactable) return Transit("Help", "Normal");
  if (World::Current().GetClock().GameTime() <= highlightTime) return;
  RestartHighlightDelay();
  const bool isBoardFull =
      player->VizaField.GetTotalObjectCount() >= std::ssize(player->VizaField.VizaSlots());
  if (isBoardFull) {
    Transit("Help", "Normal");
  } else {
    Transit("Normal", "Help");
  }
}

void SummonButton::OnClick() {
  RestartHighlightDelay();
  Player* player = GetPlayer();
  if (player && player->Summon()) return void(PlaySound("TC_Default"));
  PlaySound("Error1");  // the summon failed, usually because there is no free slot
  animator->Play("Shake");
}

void SummonButton::OnPressedWhileDisabled() {
  const Player* player = GetPlayer();
  animator->Play("Shake");
  if (player && player->SP() < player->SCost)
    Object().GetHereOrAbove<PlayerHand>()->purse->ShakeForLackOfPoints();
}

}  // namespace Viza
