#include "tools/in_game_preset_hands.h"

#include "rules/towers/viza_type.h"

#include <array>

namespace Viza {

const InGamePresetHands::Deck& InGamePresetHands::GetDeckPreset(DeckTypes type) {
  using enum VizaType;
  static const std::array<Deck, kValues<DeckTypes>.size()> kDecks{{
      {{{Fire, 3}, {Frozen, 1}, {Wind, 3}, {Electric, 3}, {Soul, 1}}, KingTowerType::Iron, 129},
      {{{Fire, 5}, {Frozen, 3}, {Wind, 6}, {Steel, 5}, {Soul, 2}}, KingTowerType::Iron, 250},
      {{{Inferno, 2}, {Frozen, 4}, {Typhoon, 2}, {Steel, 6}, {Soul, 3}}, KingTowerType::Iron, 350},
      {{{Inferno, 4}, {Circuit, 4}, {Typhoon, 4}, {Tesla, 4}, {Frozen, 8}}, KingTowerType::Iron, 450},
      {{{Inferno, 4}, {Frozen, 8}, {Tesla, 4}, {SolarWind, 1}, {Speed, 4}}, KingTowerType::Iron, 500},
      {{{Inferno, 4}, {Sniper, 4}, {Tesla, 4}, {SolarWind, 1}, {Blizzard, 1}}, KingTowerType::Iron, 650},
      {{{Joker, 1}, {Growth, 1}, {Tesla, 5}, {SolarWind, 1}, {Blizzard, 1}}, KingTowerType::Iron, 700},
      {{{SolarWind, 3}, {Growth, 3}, {Joker, 3}, {Reactor, 3}, {Blizzard, 3}}, KingTowerType::Iron, 1000},
      {{{Digital, 3}, {Flood, 3}, {Growth, 3}, {Joker, 3}, {Railgun, 3}}, KingTowerType::Iron, 1000},
      {{{Joker, 3}, {Summoner, 3}, {Fusion, 5}, {Soul, 7}, {ComboII, 3}}, KingTowerType::Soul, 1000},
      {{{VizaType::Cross, 3}, {Joker, 3}, {Increment, 3}, {Switch, 5}, {SolarWind, 3}},
       KingTowerType::Frozen,
       1000},
  }};
  const auto index = static_cast<std::size_t>(type);
  return kDecks[index < kDecks.size() ? index : 0];
}

}  // namespace Viza
