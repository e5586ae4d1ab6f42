#include "player/session/player_properties.h"

#include "fixtures/two_worlds.h"
#include "player/session/current_game.h"
#include "rules/time_helper.h"

namespace Viza {
namespace {

/// Player `a` sets their own properties in the room, and player `b` reads them.
class PlayerPropertiesTest : public TwoWorlds {
 protected:
  PlayerPropertiesTest() {
    EnterSameRoom();
    for (int i = 0; i < 5; ++i) profile.handDices.push_back({{VizaType(i + 1), 3, 77}, 1, 0});
    profile.kingTowers.push_back({{KingTowerType(1), 2}});
    profile.nickName = "Ann";
  }
  RoomMember& Self() { return *ClientOf(a).CurrentRoom()->LocalMember(); }
  const RoomMember& MemberSeenByB() { return *ClientOf(b).CurrentRoom()->FindMember(1); }
  bool CheckAsB(bool (*check)(const RoomMember&)) {
    RunFrames(2);
    return In(b, [&] { return check(MemberSeenByB()); });
  }
  void Init() {
    In(a, [&] { PlayerProperties::InitProperties(Self(), profile); });
  }
  void Clear() {
    In(a, [&] { PlayerProperties::ClearProperties(Self()); });
  }

  BattleProfile profile;
};

TEST_F(PlayerPropertiesTest, AreReadyOnlyWithValidInitialValues) {
  EXPECT_FALSE(CheckAsB(PlayerProperties::IsInited));
  Init();
  EXPECT_TRUE(CheckAsB(PlayerProperties::IsInited));
  EXPECT_TRUE(CheckAsB(PlayerProperties::CheckUserIds));
  const struct {
    RoomEntry change;
    bool isInited;
  } cases[] = {
      {{"spMine", 150}, true},
      {{"spMine", 120}, false},
      {{"spMine", {}}, false},
      {{"hp", 2}, false},
      {{"ready", 1}, false},
      {{"hand3_LimitedId", {}}, false},
      {{"field12", RoomValues{"die"}}, false},
      {{"userIds", RoomTexts{"one"}}, false},
      {{"nickName", {}}, false},
      {{"countryCode", {}}, true},
  };
  for (const auto& [change, isInited] : cases) {
    Init();
    In(a, [&] { Self().SetProperties({change}); });
    EXPECT_EQ(CheckAsB(PlayerProperties::IsInited), isInited) << change.key;
    In(a, [&] { Self().SetProperties({{change.key, {}}}); });
  }
}

TEST_F(PlayerPropertiesTest, AreClearedBetweenBattles) {
  Init();
  In(a, [&] {
    Self().SetProperties(
        {{"field05", RoomValues{"die"}}, {"BlendMode", 2}, {"Installations", RoomValues{4}}});
  });
  EXPECT_FALSE(CheckAsB(PlayerProperties::IsCleared));
  Clear();
  EXPECT_TRUE(CheckAsB(PlayerProperties::IsCleared));
  EXPECT_EQ(MemberSeenByB().Properties().ToTable(), (RoomTable{{"BlendMode", 0},
                                                               {"BlendPoint", 0},
                                                               {"hand0_AcquiredAt", 77},
                                                               {"hand1_AcquiredAt", 77},
                                                               {"hand2_AcquiredAt", 77},
                                                               {"hand3_AcquiredAt", 77},
                                                               {"hand4_AcquiredAt", 77}}));
}

TEST_F(PlayerPropertiesTest, IncludeActiveAdvertisementBonuses) {
  const auto getPropertiesWithBuff = [&](GameMode mode, int secondsAgo) {
    Clear();
    In(a, [&] {
      currentGameMode = mode;
      profile.adBuff = {
          AdvertisementBuff{AdBuffTypes::DungeonStartSoulBonus, TimeHelper::NowTimestamp() - secondsAgo, 1}};
    });
    Init();
    RunFrames(2);
    return std::pair(MemberSeenByB().Properties().Get<int>("spMine"),
                     MemberSeenByB().Properties().Get<int>("adBuff_DungeonStartSoulBonus"));
  };
  EXPECT_EQ(getPropertiesWithBuff(GameMode::Dungeon, 60), std::pair(150, 1));
  EXPECT_EQ(getPropertiesWithBuff(GameMode::Battle, 60), std::pair(100, 1));
  EXPECT_EQ(getPropertiesWithBuff(GameMode::Dungeon, 3'600), std::pair(100, 0));
}

TEST_F(PlayerPropertiesTest, IgnoreTheLevelOfAnotherRoom) {
  const auto level = [&] {
    RunFrames(2);
    return In(b, [&] { return PlayerProperties::GetInitLevel(MemberSeenByB()); });
  };
  In(a, [&] { PlayerProperties::SetInitLevel(Self(), 2); });
  EXPECT_EQ(level(), 2);
  In(a, [&] { Self().SetProperties({{"initLevel", "12345,2"}}); });
  EXPECT_EQ(level(), 0);
}

}  // namespace
}  // namespace Viza
