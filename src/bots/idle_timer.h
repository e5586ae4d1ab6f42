#pragma once
#include <optional>
#include <utility>

namespace Viza {

class NormalTowerBase;
class Player;
class VizaField;

/// Returns the pair of dice with the fewest pips. Considers only pairs whose merge would usually free a slot.
std::optional<std::pair<NormalTowerBase*, NormalTowerBase*>> FindWeakestPair(const VizaField& field);
/// Returns the slot of the hand with the cheapest power-up. Nothing if the player can't pay for any.
std::optional<int> FindCheapestPowerUp(const Player& side);

/// Measures how long a player has done nothing although they could have bought something. Such a player looks
/// frozen.
class IdleTimer {
 public:
  /// Returns for how many milliseconds the player could have bought something but has done nothing. Must be
  /// called regularly. `buysPowerUpsFreely` is false for players who only power up if nothing else is
  /// possible.
  int MeasureIdleMilliseconds(const Player& side, bool buysPowerUpsFreely);

 private:
  int m_actionCount = 0, m_idleSince = 0;
};

}  // namespace Viza
