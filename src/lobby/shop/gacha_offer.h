#pragma once
#include <functional>
#include <string>
#include <vector>

#include "rules/rewards/gacha.h"

namespace Viza {

class PendingCover;
struct UserGachaInfo;

/// A gacha chest as the shop offers it, with its texts and prices.
class GachaOffer {
 public:
  explicit GachaOffer(GachaChestType type);

  std::string_view Name() const;
  /// The rarities that the chest can contain, in the player's language.
  std::string Contents() const;
  /// One line for each guaranteed rarity, with the number of openings until it comes at the latest.
  std::vector<std::string> Guarantees() const;
  std::vector<VizaType> ChanceUpTowers() const;  // towers with a higher chance today
  const UserGachaInfo& Player() const { return *m_player; }

  /// The price of `amount` chests. Empty if the title data has no price; the server decides then.
  PriceAmount GetSafeCost(int amount) const;
  /// How much the player has of the currency for `amount` chests.
  int Owned(int amount) const;
  bool IsEnough(int amount) const { return Owned(amount) >= GetSafeCost(amount).amount; }

  /// Shows the chance of each tower in a popup.
  void ShowProbabilities() const;
  /// Opens `amount` chests for their price, or one for a watched advertisement.
  void Open(int amount, bool isAdWatched, PendingCover& cover) const;

 private:
  const GachaChestType m_type;
  const GachaInfo* m_info;
  const UserGachaInfo* m_player;
};

}  // namespace Viza
