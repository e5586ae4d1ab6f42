#pragma once
#include <cstdint>

#include "bots/bot_config.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class RoomMember;
struct BattleProfile;

/// As whom a bot meets its opponent: with a deck, a name and trophies of the opponent's strength.
struct BotOutfit {
  /// What the opponent's trophies ask for. In a mirror game the decks are given, and only the name changes.
  static void ResetHandVizaLocal(const BotKnowledge& knowledge, const RoomMember& opponent, GameMode mode,
                                 BattleProfile& profile);
  /// Of a dungeon's helper.
  static void ResetHandVizaForDungeon(BattleProfile& profile);
  /// How it plays against somebody with so many trophies.
  static const BotStrategy& StrategyAgainst(const BotKnowledge& knowledge, int trophy);
};

}  // namespace Viza
