#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "rules/rewards/chest.h"
#include "rules/rewards/chest_types.h"

namespace Viza {

struct ChestItem;
struct Garage;
struct Leaderboard;

/// A player's trophies determine their tier, from 1 to 18. Most chests contain more in higher tiers.
/// `buyCount` is the number of card chests that the player has bought. It determines the level of the next
/// one.
namespace TrophyRule {

inline constexpr int MaxTier = 18;

int GetTier(int trophy);
/// Whether a tier begins at exactly this count.
bool IsTier(int trophy);
/// The first trophy count of a tier.
int GetBaseTrophy(int tier);
/// Returns the first trophy count of the next tier. For the last tier, returns its own first count.
int GetNextTrophy(int tier);

/// Interpolates between the two values of the range, which are for the lowest and the highest tier.
int RevaluateRange(const std::vector<int>& range, int trophy);

/// Returns the contents of a chest for a player with these trophies.
Chest GetRevaluateChest(std::string_view chestId, const ChestItem& chestItem, int trophy, int chestLevel);
// Returns nullopt if the garage doesn't contain the chest.
std::optional<Chest> GetChest(const Garage& garage, std::string_view chestId, int trophy, int buyCount);
std::optional<Chest> GetChest(const Garage& garage, ChestType chestType, int trophy, int buyCount);

/// Returns the rewards of the trophy road, sorted by the number of trophies that they require.
std::vector<TrophyReward> GetTrophyRewards(const Garage& garage, int trophy, int buyCount);
/// The permanent chests of the shop.
std::vector<QuoriChest> GetQuoriChests(const Garage& garage, int trophy, int buyCount);
/// The tier from which the shop sells the chest. 0 if it is sold to all players.
int GetRequiredTier(std::string_view chestId);
/// Returns the card chest, which costs co-op tickets.
QuoriChest GetCardChest(const Garage& garage, int trophy, int buyCount);

/// Returns the id of the chest that a rank of a leaderboard group wins, or "class1" if its rewards don't
/// begin with a chest. The part of the group's name before the first "-" selects the rewards, as in
/// "tr5-20818-1".
std::string GetChestId(const Leaderboard& leaderboard, std::string_view group, int position);

}  // namespace TrophyRule

/// The level of the card chest, from 1 to 15.
namespace QuorinChestRule {

inline constexpr std::string_view CHEST_ID = "card";
inline constexpr int MAX_CHEST_LEVEL = 15;

int GetChestLevel(int buyCount);
/// Returns the number of bought chests at which the next level begins.
int GetChestBuyCount(int chestLevel);

}  // namespace QuorinChestRule
}  // namespace Viza
