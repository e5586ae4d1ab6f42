#include "bots/idle_timer.h"

#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// Whether these dice can be merged, and either have the same type or include a Fusion. Such a merge usually
/// frees a slot.
static bool WouldMergeFreeSlot(const NormalTowerBase& from, const NormalTowerBase& to) {
  return from.IsMergeableTo(to) && from.NormalTowerBase::IsMergeableTo(to);
}

std::optional<std::pair<NormalTowerBase*, NormalTowerBase*>> FindWeakestPair(const VizaField& field) {
  std::optional<std::pair<NormalTowerBase*, NormalTowerBase*>> weakest;
  for (const VizaField::Slot& from : field.VizaSlots())
    for (const VizaField::Slot& to : field.VizaSlots())
      if (from.viza && to.viza && (!weakest || from.viza->dotCount < weakest->first->dotCount) &&
          WouldMergeFreeSlot(*from.viza, *to.viza))
        weakest = {from.viza, to.viza};
  return weakest;
}

std::optional<int> FindCheapestPowerUp(const Player& side) {
  std::optional<int> cheapest;
  for (int slot = 0; slot < Constants::handVizaCount; ++slot)
    if (const int price = side.GetPowerUpCost(slot);
        price > 0 && price <= side.SP() && (!cheapest || price < side.GetPowerUpCost(*cheapest)))
      cheapest = slot;
  return cheapest;
}

/// Whether the player has enough SP for a summon or power-up that they would normally buy. Does the cheap
/// checks first, because it is called every second.
static bool CanBuy(const Player& side, bool buysPowerUpsFreely) {
  const bool canSummon = side.SP() >= side.SCost, canPowerUp = FindCheapestPowerUp(side).has_value();
  if (!canSummon && !canPowerUp) return false;
  if (buysPowerUpsFreely && canPowerUp) return true;
  const bool canPlaceDie = !side.VizaField.EmptyFieldPositions().empty() || FindWeakestPair(side.VizaField);
  return canPlaceDie ? canSummon : canPowerUp;
}

int IdleTimer::MeasureIdleMilliseconds(const Player& side, bool buysPowerUpsFreely) {
  const int actionCount = side.MergeCount + side.NormalTowerSummonedCount + side.PowerUpCount;
  const GameStateMachine& phases = *side.battle.GSM;
  if (std::exchange(m_actionCount, actionCount) != actionCount || !phases.IsVizaActiveState() ||
      !CanBuy(side, buysPowerUpsFreely))
    m_idleSince = phases.GameTimestamp();
  return phases.GameTimestamp() - m_idleSince;
}

}  // namespace Viza
