/*
 * Pairs a reason for opening the list of dungeons with the dungeon concerned, through one factory
 * function for each reason.
 */
#pragma once
#include <string>

#include "engine/describe.h"

namespace Viza {

DEFINE_ENUM(QuorinPopupMovement, None, DungeonMatchCancel, DungeonPlayed, Released)

/// Determines to which dungeon the list of dungeons scrolls when it opens.
struct QuorinPopupFlow {
  QuorinPopupMovement Movement = QuorinPopupMovement::None;
  std::string LastPlayedDungeonId;

  static QuorinPopupFlow Init() { return {}; }
  static QuorinPopupFlow Match(std::string dungeonId) {
    return {QuorinPopupMovement::DungeonMatchCancel, std::move(dungeonId)};
  }
  static QuorinPopupFlow Played(std::string dungeonId) {
    return {QuorinPopupMovement::DungeonPlayed, std::move(dungeonId)};
  }
  // Has no dungeon, so the id stays empty, as with Init.
  static QuorinPopupFlow Released() { return {QuorinPopupMovement::Released, {}}; }
};
// Boost.Describe knows only the members listed here, so a new field must be added to the list.
BOOST_DESCRIBE_STRUCT(QuorinPopupFlow, (), (Movement, LastPlayedDungeonId))

}  // namespace Viza
