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
  /// Returns a text with the rarities that the chest can contain.
  std::string GetContentsText() const;
  /// Returns a line for each guaranteed rarity, with the number of openings within which the player gets a
  /// tower of that rarity.
  std::vector<std::string> GetGuaranteeTexts() const;
  std::vector<VizaType> ChanceUpTowers() const;  // towers with a higher chance today
  const UserGachaInfo& PlayerInfo() const { return *m_playerInfo; }

  /// The price of `amount` chests. Empty if the title data has no price for this amount.
  PriceAmount GetSafeCost(int amount) const;
  /// How much the player has of the currency that `amount` chests cost.
  int GetOwnedAmount(int amount) const;
  bool CanAfford(int amount) const { return GetOwnedAmount(amount) >= GetSafeCost(amount).amount; }

  /// Opens a popup with the chances of the chest's contents.
  void ShowProbabilities() const;
  /// Opens `amount` chests, for their price or for a watched advertisement.
  void Open(int amount, bool isAdWatched, PendingCover& cover) const;

 private:
  const GachaChestType m_type;
  const GachaInfo* m_info;
  const UserGachaInfo* m_playerInfo;
};

}  // namespace Viza
