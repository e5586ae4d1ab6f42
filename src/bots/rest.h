#pragma once
#include <optional>
#include <utility>

namespace Viza {

class NormalTowerBase;
class Player;
class VizaField;

/// The two dice with the fewest pips that can be merged, to make room for another.
std::optional<std::pair<NormalTowerBase*, NormalTowerBase*>> FindWeakestPair(const VizaField& field);
/// The slot of the hand that costs least to power up; none when there aren't enough points.
std::optional<int> FindCheapestPowerUp(const Player& side);

/// How long a player has done nothing although his points would buy something: he looks frozen.
class Rest {
 public:
  /// In milliseconds, until now. `powersUp`: whoever is bad at it does so only when nothing else is left.
  int Watch(const Player& side, bool powersUp);

 private:
  int m_deeds = 0, m_since = 0;
};

}  // namespace Viza
