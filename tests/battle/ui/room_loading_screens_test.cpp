#include "battle/loading/battle_loading_screen.h"
#include "battle/loading/mirror_loading_screen.h"
#include "battle/ui/panels/ui_player_info.h"
#include "fixtures/two_worlds.h"
#include "player/session/current_game.h"
#include "start/loader.h"

namespace Viza {
namespace {

/// Tests the screens that are shown while a battle loads. They read the players' names from the properties of
/// the room's members.
class RoomLoadingScreens : public TwoWorlds {
 protected:
  template <class Screen>
  std::string ShowAndReadTexts(GameMode mode) {
    return In(a, [&] {
      currentGameMode = mode;
      Screen::instance()->SetProgress(0.5f);
      std::vector<Label*> labels;
      Screen::instance()->Object().CollectHereAndBelow(labels);
      std::string texts;
      for (const Label* label : labels) texts += std::string(label->text) + "|";
      return texts;
    });
  }
};

TEST_F(RoomLoadingScreens, ShowBothPlayers) {
  EnterSameRoom("kr-1-GB-7");
  for (Player* player : {&a, &b})
    In(*player, [&] {
      RoomTable properties{{"nickName", player == &a ? "Ada" : "Bo"},
                           {"trophy", 1'234},
                           {"isPassQuorin", player == &a ? 0 : 1}};
      for (int slot = 0; slot < 5; ++slot)
        properties.Set("hand" + std::to_string(slot) + "_VizaType", slot + 1);
      RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(std::move(properties));
    });
  RunFrames(3);
  In(a, [] { Instantiate("loader"); });
  const std::string texts[] = {ShowAndReadTexts<BattleLoadingScreen>(GameMode::Battle),
                               ShowAndReadTexts<MirrorLoadingScreen>(GameMode::Mirror)};
  for (const std::string& text : texts)
    for (const char* name : {"Ada", "Bo"}) EXPECT_NE(text.find(name), text.npos) << text;
  In(a, [] {
    std::vector<UIPlayerInfo*> panels;
    BattleLoadingScreen::instance()->Object().CollectHereAndBelow(panels);
    ASSERT_EQ(panels.size(), 2u);
    for (const UIPlayerInfo* panel : panels)
      EXPECT_EQ(panel->Object().Find("SeasonPass")->IsSelfActive(), panel == panels[0])
          << "only the opponent has the season pass";
    currentGameMode = GameMode::Battle;
  });
  RunFrames(5);
  // Simulates the state after a battle, when `isBattleReady` is still true.
  In(a, [] { BattleLoadingScreen::instance()->SetBattleReady(true); });
  RunFrames();
  EXPECT_FALSE(In(a, [] { return BattleLoadingScreen::instance()->isActive; }))
      << "the search for the next opponent is still running";
  In(b, [] { RoomClient::Instance().LeaveRoom(); });
  RunFrames(3);
  const std::string alone = ShowAndReadTexts<BattleLoadingScreen>(GameMode::Battle);
  EXPECT_NE(alone.find("Ada"), alone.npos);
  EXPECT_EQ(alone.find("Bo|"), alone.npos) << "the opponent has left and must not be shown";
}

TEST_F(RoomLoadingScreens, ShowNoExampleTextsAfterTheOpponentLeaves) {
  EnterSameRoom("kr-1-GB-7");
  In(b, [] { RoomClient::Instance().LeaveRoom(); });
  RunFrames(3);
  In(a, [] { Instantiate("loader"); });
  const std::string texts = ShowAndReadTexts<BattleLoadingScreen>(GameMode::Battle);
  for (const char* example : {"Mira", "Night Owls"}) EXPECT_EQ(texts.find(example), texts.npos) << texts;
}

}  // namespace
}  // namespace Viza
