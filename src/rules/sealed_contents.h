#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include "rules/player_types.h"

namespace Viza {

/// A feature, and the number of played games that opens it.
struct SealedContents {
  SealedContentsTypes Type{};
  int GamePlayedToUnseal = 0;
};
BOOST_DESCRIBE_STRUCT(SealedContents, (), (Type, GamePlayedToUnseal))

/// The features that open after a number of games. IsUnlocked() returns false for a feature without a row.
struct SealedContentsData {
  std::vector<SealedContents> data;

  /// The rows of the title data, or those in the game's assets until the title data is loaded.
  static SealedContentsData& Current();
  bool IsUnlocked(SealedContentsTypes type, std::int64_t gamesPlayed) const {
    return std::ranges::any_of(data, [&](const SealedContents& row) {
      return row.Type == type && row.GamePlayedToUnseal <= gamesPlayed;
    });
  }
};
BOOST_DESCRIBE_STRUCT(SealedContentsData, (), (data))

}  // namespace Viza
