#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include "rules/player_types.h"

namespace Viza {

/// From how many games on a feature is open.
struct SealedContents {
  SealedContentsTypes Type{};
  int GamePlayedToUnseal = 0;
};
BOOST_DESCRIBE_STRUCT(SealedContents, (), (Type, GamePlayedToUnseal))

/// Features without a row stay sealed.
struct SealedContentsData {
  std::vector<SealedContents> data;

  /// As the title data tell them; before that, those that came with the game.
  static SealedContentsData& Current();
  bool IsOpen(SealedContentsTypes type, std::int64_t gamesPlayed) const {
    return std::ranges::any_of(data, [&](const SealedContents& row) {
      return row.Type == type && row.GamePlayedToUnseal <= gamesPlayed;
    });
  }
};
BOOST_DESCRIBE_STRUCT(SealedContentsData, (), (data))

}  // namespace Viza
