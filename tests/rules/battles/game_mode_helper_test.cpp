#include "rules/battles/game_mode_helper.h"

#include <gtest/gtest.h>

#include "records/player_records.h"
#include "rules/battles/field_position.h"
#include "rules/constants/board.h"
#include "rules/title_data_constants.h"

namespace Viza {

using namespace GameModeHelper;

TEST(GameModeHelper, WritesAndReadsRoomNames) {
  const struct {
    GameMode mode;
    const char* name;
    DungeonSelection dungeon;
  } kCases[] = {{GameMode::Battle, "kr-1.2.3-GBWF-77", {}},
                {GameMode::Coop, "kr-1.2.3-GCWF-77", {}},
                {GameMode::Mirror, "kr-1.2.3-GMWF-77", {}},
                {GameMode::Dungeon, "kr-1.2.3-GDWFd7_3-77", {"d7", 3}}};
  for (const auto& [mode, name, dungeon] : kCases) {
    EXPECT_EQ(GetRoomNameWF("kr", "1.2.3", mode, "d7", 3, "77"), name);
    EXPECT_EQ(GetGameModeFromRoomName(name), mode);
    EXPECT_EQ(GetDungeonIdFromRoomName(name), dungeon);
    EXPECT_EQ(IsBattleWF(name), mode == GameMode::Battle);
  }
}

TEST(GameModeHelper, ReadsNamesOfQuickMatches) {
  const struct {
    const char* name;
    GameMode mode;
    DungeonSelection dungeon;
  } kCases[] = {{"kr-1.0-GM-9", GameMode::Mirror, {}},
                {"kr-1.0-GDd7-55", GameMode::Dungeon, {"d7", 0}},
                {"kr-1.0-GDd7_x-55", GameMode::Dungeon, {"d7", 0}},
                {"kr-1.0-GDd7_4", GameMode::Dungeon, {"d7", 4}},
                {"kr-1.0-GX12", GameMode::Battle, {}},
                {"kr-1.0-G", GameMode::Battle, {}},
                {"kr-1.0", GameMode::Battle, {}},
                {"", GameMode::Battle, {}}};
  for (const auto& [name, mode, dungeon] : kCases) {
    EXPECT_EQ(GetGameModeFromRoomName(name), mode) << name;
    EXPECT_EQ(GetDungeonIdFromRoomName(name), dungeon) << name;
    EXPECT_FALSE(IsBattleWF(name)) << name;
  }
}

TEST(GameModeHelper, NamesModesForThePlayService) {
  EXPECT_EQ(GetModeForAPI(GameMode::Dungeon), "Coop");
  EXPECT_EQ(GetModeForAPI("Dungeon"), "Coop");
  EXPECT_EQ(GetModeForAPI(GameMode::Mirror), "Mirror");
}

TEST(GameModeHelper, LimitsTheTicketsOfADay) {
  EXPECT_TRUE(IsFullRewardQuorinChestTicket(0, {}));
  EXPECT_FALSE(IsFullRewardQuorinChestTicket(299, {.mrtpd = 300}));
  EXPECT_TRUE(IsFullRewardQuorinChestTicket(300, {.mrtpd = 300}));
}

TEST(FieldPosition, ConvertsToAndFromANumber) {
  EXPECT_EQ((FieldPosition{2, 4}.GetHashCode()), 2004);
  for (const FieldPosition position : {FieldPosition{0, 0}, {2, 5}, {Constants::vizaFieldRowForKingTower, 0}})
    EXPECT_EQ(FieldPosition::Parse(position.GetHashCode()), position);
}

TEST(FieldPosition, HasNeighboursInsideTheField) {
  const auto neighbours = [](FieldPosition at) {
    const auto found = at.GetNSEW();
    return std::vector<FieldPosition>(found.begin(), found.end());
  };
  EXPECT_EQ(neighbours({0, 0}), (std::vector<FieldPosition>{{1, 0}, {0, 1}}));
  EXPECT_EQ(neighbours({1, 5}), (std::vector<FieldPosition>{{2, 5}, {0, 5}, {1, 4}}));
  EXPECT_FALSE(FieldPosition::Validate(3, 0));
  EXPECT_FALSE(FieldPosition::Validate(0, 6));
  EXPECT_FALSE(FieldPosition::Validate(-1, 0));
}

}  // namespace Viza
