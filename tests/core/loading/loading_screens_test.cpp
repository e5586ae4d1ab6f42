/*
 * Tests the screens and fades that cover a change of scene. The lobby screen and the transitions
 * load the scene themselves and have to cover the change, while the title and progress screens
 * show what their callers report. The tests advance the world by a few frames at a time, because
 * the order of covering, loading and uncovering can be seen only between frames.
 */
#include "core/loading/home_loading_screen.h"
#include "core/loading/loading_screen.h"
#include "core/loading/progress_loading_screen.h"
#include "core/loading/transition.h"
#include "fixtures/one_scene.h"

namespace Viza {
namespace {

class LoadingScreens : public OneScene {
 protected:
  /// Returns the width of a screen's progress bar as a fraction of its track.
  static float BarFraction(const Component& screen) {
    std::vector<Image*> images;
    screen.Object().CollectHereAndBelow(images);
    // The bar is recognised by its sprite, and its parent is the track. A screen passed to this
    // function must contain such an image, as the search result is dereferenced directly.
    const auto isBar = [](const Image* image) { return image->sprite.Name() == "bar/gold"; };
    const SceneObject& bar = (*std::ranges::find_if(images, isBar))->Object();
    return bar.Size().x / bar.Parent()->Size().x;
  }
  bool IsInScene(std::string_view name) { return world.GetStage().SceneName() == name; }
};

TEST_F(LoadingScreens, LobbyScreenStaysUntilTheSceneIsReady) {
  AddTemplate("scenes/Lobby", "<Object/>");
  LoadingScreen& screen = *LoadingScreen::instance();
  screen.LoadScene("Lobby");
  RunFrames(3);
  EXPECT_TRUE(screen.isActive) << "the loading screen should appear before the scene changes";
  EXPECT_FALSE(IsInScene("Lobby"));
  RunFrames(60);
  EXPECT_TRUE(IsInScene("Lobby"));
  EXPECT_TRUE(screen.isActive);
  // The bar waits at 0.89 until `SetSceneReady` is called; a loaded scene alone isn't enough to
  // close the screen.
  EXPECT_NEAR(BarFraction(screen), 0.89f, 0.001f);
  screen.SetSceneReady(1);
  RunFrames(4);
  EXPECT_FALSE(screen.isActive);
}

TEST_F(LoadingScreens, LobbyScreenClosesWhenTheSessionRestarts) {
  for (const char* scene : {"scenes/Lobby", "scenes/Title"}) AddTemplate(scene, "<Object/>");
  LoadingScreen& screen = *LoadingScreen::instance();
  screen.LoadScene("Lobby");
  RunFrames(3);
  // Loads another scene while the screen is still on its way to the lobby. No call of
  // `SetSceneReady` follows, so the screen has to close by itself.
  world.GetStage().LoadScene("Title");
  RunFrames(60);
  EXPECT_TRUE(IsInScene("Title"));
  EXPECT_FALSE(screen.isActive);
}

TEST_F(LoadingScreens, TitleProgressNeverDecreases) {
  Instantiate("loading/HomeLoadingScreen");
  HomeLoadingScreen& title = *HomeLoadingScreen::instance();
  title.SetProgress(0);
  // Even at a progress of 0 a small part of the bar is filled.
  EXPECT_NEAR(BarFraction(title), 0.07f, 0.001f);
  title.SetProgress(0.65f);
  const float share = BarFraction(title);
  // The lower value is ignored, so the width stays exactly as it was at 0.65.
  title.SetProgress(0.6f);
  EXPECT_EQ(BarFraction(title), share);

  Instantiate("loading/HomeLoadingScreen");
  RunFrames(2);
  // Compares addresses only, because `title` may refer to a destroyed screen by now.
  EXPECT_NE(HomeLoadingScreen::instance(), &title) << "the new screen should replace the old one";
}

TEST_F(LoadingScreens, ProgressScreenStaysUntilAllRequestsEnd) {
  ProgressLoadingScreen& screen = *ProgressLoadingScreen::instance();
  const auto isShown = [&] { return screen.Object().Child(0)->IsSelfActive(); };
  EXPECT_FALSE(isShown());
  const std::int64_t first = screen.Append();
  EXPECT_EQ(screen.Append(), first) << "requests in the same frame should share a number";
  RunFrames();
  const std::int64_t second = screen.Append();
  // Both requests of the first frame are withdrawn by the number they share, and `second` keeps
  // the screen on.
  screen.Remove(first);
  screen.Remove(first);
  EXPECT_TRUE(isShown());
  screen.Remove(second);
  EXPECT_FALSE(isShown());
  screen.Append();
  // `ForceOff` needs no number, so it also ends the request whose number was just dropped.
  screen.ForceOff();
  EXPECT_FALSE(isShown());
}

TEST_F(LoadingScreens, AsyncTransitionsWaitUntilTheScreenIsDark) {
  AddTemplate("scenes/Next", "<Object/>");
  const auto load = Transition::LoadLevelAsync("Next", 0.2f, kBlack);
  RunFrames(4);
  EXPECT_FALSE(load->done) << "the scene must not change before the screen is dark";
  RunFrames(10);
  EXPECT_TRUE(load->done);
  EXPECT_TRUE(IsInScene("Next"));
}

TEST_F(LoadingScreens, ATransitionChangesTheSceneInTheDark) {
  AddTemplate("scenes/Next", "<Object/>");
  const auto darkness = [this] {
    const SceneObject* overlay = world.GetStage().Root().Find("TransitionCanvas/Transition");
    // -1 marks a missing overlay, as no opacity can be negative.
    return overlay ? overlay->Get<Image>()->colour.a : -1;
  };
  Transition::LoadLevel("Next", 0.2f, kBlack);
  RunFrames(3);
  // 0.6 after three frames means about 0.2 a frame, so the tolerance allows for one frame more or
  // less.
  EXPECT_NEAR(darkness(), 0.6f, 0.21f);
  EXPECT_FALSE(IsInScene("Next"));
  RunFrames(4);
  EXPECT_TRUE(IsInScene("Next"));
  // The overlay has to be still mostly dark just after the change, or the new scene would appear
  // abruptly.
  EXPECT_GT(darkness(), 0.5f);
  RunFrames(10);
  EXPECT_EQ(darkness(), -1) << "the overlay should be removed after the transition";
}

}  // namespace
}  // namespace Viza
