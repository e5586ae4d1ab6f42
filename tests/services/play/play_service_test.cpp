#include "services/play/play_service.h"
#include "engine/json.h"
#include "fixtures/content_copy.h"
#include "fixtures/one_world.h"
#include "rules/bots/bot_deck_info.h"
#include "rules/bots/bot_level.h"
#include "rules/bots/play_snapshot.h"
#include "services/random_source.h"
#include "services/services.h"

namespace Viza {
namespace {

class PlayServiceTest : public OneWorld {
 protected:
  std::string SendRequest(const std::string& path, const std::string& query, const std::string& body = {}) {
    return services.Handle({path, {}, body, query}, 0).body;
  }
  std::vector<std::string> RequestActions(const PlaySnapshotData& snapshot, const std::string& query = {}) {
    const auto result =
        ReadJson<PlayActionResult>(SendRequest("/play/ai-play/play/x/1/2", query, WriteJson(snapshot)))
            .value();
    std::vector<std::string> names;
    for (const PlayAction& action : result.actions.value()) names.push_back(action.action + action.tower);
    return names;
  }
  static PlaySnapshotData MakeSnapshot(int points, int summonCost) {
    PlaySnapshotData snapshot{.gameMode = "Battle", .botLevel = 10};
    snapshot.player.soul = points;
    snapshot.player.summonCost = summonCost;
    for (const char* name : {"Fire", "Wind", "Electric", "Frozen", "Soul"})
      snapshot.player.handTowers.push_back({name, 1, 1, 100});
    return snapshot;
  }
  static void AddDice(PlaySnapshotData& snapshot, const char* name, int pips, int count) {
    auto& towers = snapshot.player.fieldTowers;
    for (int i = 0; i < count; ++i) {
      const int index = static_cast<int>(towers.size());
      towers.push_back({.coordinate = std::vector{index / 5, index % 5}, .name = name, .dotCount = pips});
    }
  }
  Services services{{.content = ContentFolderForTestClock(), .seed = 1, .logSink = [](auto, auto) {}}};
};

TEST_F(PlayServiceTest, SummonsThenPowersUpThenMerges) {
  using Actions = std::vector<std::string>;
  EXPECT_EQ(RequestActions(MakeSnapshot(35, 10)), (Actions{"Summon", "Summon"}));
  EXPECT_EQ(RequestActions(MakeSnapshot(35, 10), "soul_penalty=30"), Actions{"NoAction"});

  PlaySnapshotData snapshotWithPoints = MakeSnapshot(100, 100);
  AddDice(snapshotWithPoints, "Fire", 3, 5);
  EXPECT_EQ(RequestActions(snapshotWithPoints), Actions{"PowerUpFire"});

  PlaySnapshotData fullBoard = MakeSnapshot(0, 100);
  AddDice(fullBoard, "Fire", 2, 2);
  AddDice(fullBoard, "Wind", 1, 2);
  AddDice(fullBoard, "Electric", 3, 11);
  EXPECT_EQ(RequestActions(fullBoard), Actions{"Merge"});
}

TEST_F(PlayServiceTest, OnlyTheStrongestBotsPowerUpEarly) {
  PlaySnapshotData snapshotWithPoints = MakeSnapshot(100, 100);
  AddDice(snapshotWithPoints, "Fire", 3, 5);
  for (const int level : {8, 9}) {
    snapshotWithPoints.botLevel = level;
    EXPECT_EQ(RequestActions(snapshotWithPoints), std::vector<std::string>{"Summon"}) << level;
  }
  AddDice(snapshotWithPoints, "Fire", 3, 7);
  EXPECT_EQ(RequestActions(snapshotWithPoints)[0], "PowerUpFire");
  snapshotWithPoints.botLevel = 8;
  EXPECT_NE(RequestActions(snapshotWithPoints)[0], "PowerUpFire")
      << "at this level, the bot would pay without getting the power-up";
}

TEST_F(PlayServiceTest, HandicapsWeakenTheBot) {
  for (int i = 0; i < 20; ++i)
    EXPECT_LE(RequestActions(MakeSnapshot(35, 10), "epsilon=1").size(), 1U) << "the bot should act at random";

  PlaySnapshotData attacked = MakeSnapshot(0, 100);
  AddDice(attacked, "Growth", 1, 2);
  attacked.player.attackStates.push_back({.name = "Assassin", .targetCoord = std::vector{0, 0}});
  EXPECT_EQ(RequestActions(attacked, "dodge_prob=100"), std::vector<std::string>{"Merge"});
  EXPECT_EQ(RequestActions(attacked, "dodge_prob=0"), std::vector<std::string>{"NoAction"});
}

/// Bots that act at random ignore `soul_penalty`, and merge when the board is full.
TEST_F(PlayServiceTest, RandomBotsKeepPlaying) {
  PlaySnapshotData snapshotWithPoints = MakeSnapshot(200, 100), fullBoard = MakeSnapshot(0, 100);
  AddDice(snapshotWithPoints, "Fire", 1, 2);
  AddDice(fullBoard, "Fire", 1, 15);
  for (int i = 0; i < 20; ++i) {
    EXPECT_NE(RequestActions(snapshotWithPoints, "epsilon=1&soul_penalty=1000"),
              std::vector<std::string>{"NoAction"});
    EXPECT_EQ(RequestActions(fullBoard, "epsilon=1"), std::vector<std::string>{"Merge"});
  }
}

/// A bot merges even at a loss if its board is full, there is nothing to power up, and it can pay for new
/// dice.
TEST_F(PlayServiceTest, MergesAtALossToFreeASlot) {
  PlaySnapshotData fullBoard = MakeSnapshot(2'000, 300);
  AddDice(fullBoard, "Growth", 3, 2);  // worth more if they aren't merged
  for (const char* name : {"Fire", "Wind", "Electric", "Frozen"})
    for (const int pips : {4, 5, 6}) AddDice(fullBoard, name, pips, 1);
  AddDice(fullBoard, "Fire", 7, 1);
  fullBoard.player.handTowers[4].name = "Growth";
  for (auto& tower : fullBoard.player.handTowers) tower.powerUpCost = 0;
  EXPECT_EQ(RequestActions(fullBoard), std::vector<std::string>{"Merge"});
  fullBoard.player.soul = 200;
  EXPECT_EQ(RequestActions(fullBoard), std::vector<std::string>{"NoAction"})
      << "there are no points left for another tower";
}

TEST_F(PlayServiceTest, BotsHaveTheirOpponentsTrophies) {
  RandomSource random(1);
  const BotDeckInfo bot =
      PlayService(ASSETS_SOURCE "/content/bots", random).CreateBotProfile({.trophy = 1234});
  EXPECT_TRUE(bot.success);
  EXPECT_EQ(bot.data.trophy, 1234);
  EXPECT_NE(bot.data.nickname, "");
}

TEST_F(PlayServiceTest, MergesOnlySomeKindsWhileThereIsSpace) {
  const auto merges = [&](const char* kind) {
    PlaySnapshotData snapshot = MakeSnapshot(0, 100);
    snapshot.player.handTowers[3].name = kind;
    AddDice(snapshot, kind, 1, 2);
    return RequestActions(snapshot) == std::vector<std::string>{"Merge"};
  };
  for (const char* kind : {"Soul", "Power", "Speed", "Summoner"}) EXPECT_TRUE(merges(kind)) << kind;
  for (const char* kind : {"Growth", "Lucky"}) EXPECT_FALSE(merges(kind)) << kind;
}

TEST_F(PlayServiceTest, UsesTheSkillWhenABossComes) {
  PlaySnapshotData snapshot = MakeSnapshot(0, 100);
  snapshot.player.skillStates.push_back({PlaySnapshot::SkillStateType::Ready, "FrostNova", 0});
  EXPECT_EQ(RequestActions(snapshot), std::vector<std::string>{"NoAction"});
  snapshot.player.monsters.push_back({.type = "Boss", .bossName = "Snake"});
  EXPECT_EQ(RequestActions(snapshot), std::vector<std::string>{"UseSkill"});
}

TEST_F(PlayServiceTest, OffersDecksForAnyTrophyCount) {
  for (const char* trophy : {"0", "999", "5000", "2147483647", "-7", "many"}) {
    const auto offered = PelkBotDeckInfo::CreateFromJSON(
        SendRequest("/play/bot-deck/x", std::string("game_mode=Battle&trophy=") + trophy + "&win_streak=99"));
    ASSERT_FALSE(offered.decks.empty()) << trophy;
    for (const auto& deck : offered.decks) {
      BotDeckInfo::Data data;
      EXPECT_TRUE(PelkBotDeckInfo::MakeBotDeckInfo(GameMode::Battle, deck, data)) << deck.note;
    }
  }
}

/// Experienced players don't meet bots that never power up, because these are much weaker: a player who wins
/// half of the duels against other bots wins nine of ten against them.
TEST_F(PlayServiceTest, ExperiencedPlayersMeetBotsThatPowerUp) {
  for (const int trophy : {2'300, 3'000, 4'000, 5'000, 7'000})
    for (int times = 0; times < 10; ++times)
      for (const auto& deck :
           PelkBotDeckInfo::CreateFromJSON(
               SendRequest("/play/bot-deck/x", "game_mode=Battle&trophy=" + std::to_string(trophy)))
               .decks) {
        BotDeckInfo::Data data;
        ASSERT_TRUE(PelkBotDeckInfo::MakeBotDeckInfo(GameMode::Battle, deck, data));
        EXPECT_GE(data.botLevel, kMinBotLevelToPowerUp) << trophy << ": " << deck.note;
      }
}

TEST_F(PlayServiceTest, AdjustsTheDifficultyToTheWinStreak) {
  const auto getDeckTrophies = [&](const char* streak) {
    std::vector<int> trophies;
    const auto offered = PelkBotDeckInfo::CreateFromJSON(
        SendRequest("/play/bot-deck/x", std::string("game_mode=Battle&trophy=500&win_streak=") + streak));
    for (const auto& deck : offered.decks) trophies.push_back(deck.trophy);
    return trophies;
  };
  EXPECT_EQ(getDeckTrophies("0"), (std::vector{450, 1000, 1000, 1000}))
      << "some decks should have more trophies, because weaker ones don't play well";
  EXPECT_EQ(getDeckTrophies("-1"), (std::vector{200, 1000, 1000, 1000}));
  EXPECT_EQ(getDeckTrophies("-3"), (std::vector{0, 0, 0, 200}));
  EXPECT_GE(getDeckTrophies("4")[0], 1400);
}

TEST_F(PlayServiceTest, FirstTimePlayersMeetEasierBots) {
  const auto strongest = [&](const char* streak) {
    const auto offered = PelkBotDeckInfo::CreateFromJSON(
        SendRequest("/play/bot-deck/x", std::string("game_mode=Battle&trophy=0&win_streak=") + streak));
    BotDeckInfo::Data data;
    EXPECT_TRUE(PelkBotDeckInfo::MakeBotDeckInfo(GameMode::Battle, offered.decks.back(), data));
    return data.criticalDamage;
  };
  EXPECT_LT(strongest("0"), strongest("1"));
}

TEST_F(PlayServiceTest, RefusesInvalidRequests) {
  PlaySnapshotData endless = MakeSnapshot(0, 100);
  AddDice(endless, "Fire", 1, 19);
  for (const std::string& body : {std::string("[]"), WriteJson(endless)})
    EXPECT_EQ(services.Handle({"/play/ai-play/play/x/1/2", {}, body, {}}, 0).status, 400);
  EXPECT_EQ(services.Handle({"/play/other", {}, {}, {}}, 0).status, 404);
}

}  // namespace
}  // namespace Viza
