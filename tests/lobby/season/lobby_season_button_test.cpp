#include "lobby/season/lobby_season_button.h"

#include "engine/json.h"
#include "fixtures/one_scene.h"
#include "player/player_data_ready.h"
#include "rules/title_data.h"

namespace Viza {
namespace {

/// The game starts with the content that is cached on the device, and then receives a newer season. The
/// button must show the new season's name.
TEST_F(OneScene, TheSeasonButtonShowsTheNewestSeason) {
  const auto receive = [](int number, const std::string& name) {
    const Season season{.number = number, .name = name};
    TitleData::instance().Deserialize({{std::string(TitleDataKey::Season), WriteJson(season)},
                                       {std::string(TitleDataKey::HashCode), std::to_string(number)}});
  };
  receive(3, "Old");
  isPlayerDataReady = true;
  const SceneObject& button = Instantiate("lobby/SeasonButton", Scene().Object().Find("Canvas"));
  const auto shows = [&](std::string_view name) {
    std::vector<Label*> labels;
    button.CollectHereAndBelow(labels, true);
    return std::ranges::any_of(labels,
                               [&](const Label* label) { return label->text.GetDisplayedText() == name; });
  };
  RunFrames();
  EXPECT_TRUE(shows("Old"));
  receive(4, "New");
  RunFrames();
  EXPECT_TRUE(shows("New"));
}

}  // namespace
}  // namespace Viza
