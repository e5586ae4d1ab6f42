/*
 * Groups the decks, statistics and clan of one player into a single profile record.
 * PlayerProfileData holds the other structs by value, so copying it copies the whole profile.
 * Boost.Describe sees only the members listed in the macros, so a new member must be added to its
 * struct's list too.
 */
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "records/clans/clan_records.h"
#include "rules/towers/tower_records.h"

// The part of a player's data that other players can see.

namespace Viza {

struct PlayerProfileDecks {
  std::vector<Deck> decks;
  int selected_deck = 0;
  std::vector<InventoryViza> dices;  // all towers that the player owns
  std::vector<AdditionalTowerInfo> tower_infos;
};
BOOST_DESCRIBE_STRUCT(PlayerProfileDecks, (), (decks, selected_deck, dices, tower_infos))

struct PlayerProfileStats {
  int win = 0;
  int lose = 0;
  int win_streak = 0;
  int battle_trophy = 0;
  int max_battle_trophy = 0;
  int max_coop_wave = 0;
  int best_trophy = 0;
  int best_season_trophy = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerProfileStats, (),
                      (win, lose, win_streak, battle_trophy, max_battle_trophy, max_coop_wave, best_trophy,
                       best_season_trophy))

struct PlayerProfileClan {
  std::string Id, Name;
  ClanInfoObject Info;

  // Builds the key from the id and the fixed type "group", so it is only meaningful once Id is
  // filled.
  EntityKey GetKey() const { return {Id, "group"}; }
};
BOOST_DESCRIBE_STRUCT(PlayerProfileClan, (), (Id, Name, Info))

struct PlayerProfileData {
  std::string Id;
  std::string nickname;
  bool PassQuori = false;
  int Level = 0;
  // Empty if the profile has no clan, so check it before calling GetKey.
  std::optional<PlayerProfileClan> clan;
  PlayerProfileDecks deck;
  PlayerProfileStats stats;
};
BOOST_DESCRIBE_STRUCT(PlayerProfileData, (), (Id, nickname, PassQuori, Level, clan, deck, stats))

}  // namespace Viza
