#pragma once
#include <functional>
#include <string>
#include <vector>

#include "rules/rewards/gacha.h"

namespace Viza {

class PendingCover;
struct UserGachaInfo;

/// A gacha's chest as the shop offers it: what it says, what it costs, and how it is opened.
class GachaOffer {
 public:
  explicit GachaOffer(GachaChestType type);

  std::string_view Name() const;
  /// The rarities that can lie in it, in the player's words.
  std::string Contents() const;
  /// A line for each rarity that comes for certain: after how many openings at the latest.
  std::vector<std::string> Guarantees() const;
  std::vector<VizaType> ChanceUpTowers() const;  // today
  const UserGachaInfo& Player() const { return *m_player; }

  /// The price of so many at once; without one in the title data nothing, and the server decides.
  PriceAmount GetSafeCost(int amount) const;
  /// What the player has of the currency that they cost.
  int Owned(int amount) const;
  bool IsEnough(int amount) const { return Owned(amount) >= GetSafeCost(amount).amount; }

  /// The chance of each of its towers, in a popup.
  void ShowProbabilities() const;
  /// Opens so many for their price, or one for a watched advertisement.
  void Open(int amount, bool isAdWatched, PendingCover& cover) const;

 private:
  const GachaChestType m_type;
  const GachaInfo* m_info;
  const UserGachaInfo* m_player;
};

}  // namespace Viza
