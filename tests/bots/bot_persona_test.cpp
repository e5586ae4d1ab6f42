#include "bots/bot_persona.h"

#include "engine/device/web.h"
#include "fixtures/one_world.h"
#include "online/rooms/room_client.h"
#include "rules/global_common.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Tests which deck, name and trophies a bot gets for a battle.
class BotPersonaTest : public OneWorld {
 protected:
  BattleProfile CreateProfile(GameMode mode) {
    RoomClient& client = RoomClient::Instance();
    client.SetOffline(true);
    client.CreateRoom("");
    auto& host = NewObject("Bot").Add<Component>();
    host.StartRoutine(persona.ResetHandViza("room", mode, client.CurrentRoom()->LocalMember()));
    RunFrames(300);
    BattleProfile profile{.nickName = "own"};
    persona.ApplyTo(profile);
    return profile;
  }
  void OfferDeck(const std::string& note, const std::string& name = "Wren") {
    AddWebHandler(*GlobalCommon::roomServerEndpoint, [name](const WebRequest&, auto reply) {
      reply(200, R"({"success":true,"data":{"trophy":1200,"nickname":")" + name + R"("}})");
    });
    AddWebHandler(*GlobalCommon::pelkServerEndpoint, [note](const WebRequest&, auto reply) {
      reply(200, R"([{"deck_id":"7","trophy":1200,"prob":1,"note":")" + note + R"("}])");
    });
  }
  static constexpr const char* kDeckNote = "Fire3,Frozen2,Wind1,Electric4,Soul2-Iron5-130";
  BotPersona persona{BotContent::Read()};
};

TEST_F(BotPersonaTest, UsesTheOfferedDeckAndName) {
  OfferDeck(kDeckNote);
  const BattleProfile profile = CreateProfile(GameMode::Battle);
  EXPECT_EQ(profile.nickName, "Wren");
  ASSERT_EQ(profile.handDices.size(), 5U);
  EXPECT_EQ(profile.handDices[0].VizaType, VizaType::Fire) << "the very first deck should keep its order";
  EXPECT_EQ(profile.handDices[0].ClassLevel, 3);
  EXPECT_EQ(profile.kingTowers[0].ClassLevel, 5);
  EXPECT_NEAR(profile.criticalDamage, 140, 10);
  EXPECT_NEAR(profile.trophy, 1200, 50);
  EXPECT_EQ(persona.deckId, "7");
  EXPECT_EQ(persona.botLevel, 6);
}

TEST_F(BotPersonaTest, HasARecordButNoDeckInMirrorGames) {
  OfferDeck(kDeckNote);
  persona.ChooseNameAndTrophies();
  BattleProfile before;
  persona.ApplyTo(before);
  const BattleProfile profile = CreateProfile(GameMode::Mirror);
  EXPECT_GE(profile.trophy, 1000);
  EXPECT_EQ(profile.trophy, before.trophy);
  EXPECT_GT(profile.winCount, 0);
  EXPECT_GT(profile.loseCount, 0);
  EXPECT_EQ(profile.nickName, "Wren");
  EXPECT_TRUE(profile.handDices.empty());
  EXPECT_EQ(persona.deckId, "");
  EXPECT_EQ(persona.botLevel, 6);
}

TEST_F(BotPersonaTest, CountryMatchesTheScriptOfItsName) {
  OfferDeck(kDeckNote, "のんびり屋");
  EXPECT_EQ(CreateProfile(GameMode::Battle).countryCode, "jp");
}

TEST_F(BotPersonaTest, ChoosesADeckIfTheOfferedOneIsIncomplete) {
  OfferDeck("Fire3-Iron5-130");
  EXPECT_EQ(CreateProfile(GameMode::Battle).handDices.size(), 5U);
  EXPECT_EQ(persona.deckId, "");
  EXPECT_EQ(persona.botLevel, 10);
  EXPECT_EQ(persona.botEpsilon, 0.8f) << "a beginner should get an easy opponent";
}

TEST_F(BotPersonaTest, HelpsInDungeonsWithTheFirstDeck) {
  OfferDeck(kDeckNote);
  const BattleProfile profile = CreateProfile(GameMode::Dungeon);
  EXPECT_EQ(profile.nickName, "Supporter");
  EXPECT_EQ(profile.handDices[0].ClassLevel, 3);
}

}  // namespace
}  // namespace Viza
