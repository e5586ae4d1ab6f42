/*
 * Tests the path of a picture from a simulated content server through the cache on the device into
 * an image. For a key the cache asks the server for a small revision file, and it downloads the
 * picture if the stored copy is missing or has another revision. The binder shows a stored copy
 * without waiting for the server, and otherwise hides the image until the picture arrives. The
 * tests read `requests` to see what was asked for and `DataFiles` to see what was stored.
 */
#include <map>

#include "core/images/cloud_sprite_binder.h"
#include "core/images/cloud_sprite_cache.h"
#include "core/images/cloud_sprite_scene.h"
#include "engine/device/data_files.h"
#include "engine/device/web.h"
#include "engine/device/whole_file.h"
#include "fixtures/one_world.h"
#include "rules/global_common.h"

namespace Viza {
namespace {

/// A content server whose files the test changes. For a missing file it replies with the status
/// `missingFileStatus`, or not at all if that is `kNoReply`.
class CloudSprites : public OneWorld {
 protected:
  CloudSprites() {
    GlobalCommon::s3Endpoint = "http://content";
    AddWebHandler("http://content/images", [this](const WebRequest& request, WebReplyCallback reply) {
      // `sizeof` counts the closing zero of the literal, hence the - 1.
      const std::string name = request.address.substr(sizeof "http://content/images/" - 1);
      requests += name + " ";
      const auto found = files.find(name);
      if (found != files.end()) return reply(200, found->second);
      // Without a call of `reply` the request stays open, as with a server that hangs.
      if (missingFileStatus != kNoReply) reply(missingFileStatus, "");
    });
  }
  void Serve(const std::string& key, const std::string& revision) {
    files[key + ".png"] = png;
    files[key + ".png.revision"] = revision;
  }
  void StoreOnDevice(const std::string& key, char revision) {
    // A stored copy starts with its revision as four bytes, lowest first, followed by the picture:
    // revision 5 gives 5, 0, 0, 0.
    DataFiles::Write(key, std::string{revision, 0, 0, 0} + png);
  }
  std::string TakeRequests() { return std::exchange(requests, ""); }

  const std::string png = *ReadWholeFile(ASSETS_BUILT "/pictures/remote/leaderboard_title.png");
  std::map<std::string, std::string> files;
  static constexpr int kNoReply = -1;
  int missingFileStatus = 404;
  std::string requests;
  Image& image = NewObject("Banner").Add<Image>();
  // Takes the address of `image`, which therefore has to be declared first.
  CloudSpriteBinder binder{&image};
};

TEST_F(CloudSprites, AnImageIsHiddenUntilItsPictureArrives) {
  // The blank and the line break around the number must be ignored.
  Serve("banner", " 7\n");
  binder.Bind("banner");
  EXPECT_FALSE(image.IsEnabled());
  RunFrames(10);
  EXPECT_TRUE(image.IsEnabled());
  EXPECT_TRUE(image.sprite);
  EXPECT_EQ(binder.BoundKey(), "banner");
  EXPECT_EQ(DataFiles::Read("banner"), (std::string{7, 0, 0, 0} + png));
}

TEST_F(CloudSprites, CheckForNewRevisionsEveryTenMinutes) {
  Serve("banner", "5");
  StoreOnDevice("banner", 5);
  binder.Bind("banner");
  RunFrames(10);
  EXPECT_TRUE(image.IsEnabled());
  // The stored revision 5 equals the one on the server, so the picture itself isn't requested.
  EXPECT_EQ(TakeRequests(), "banner.png.revision ");

  files["banner.png.revision"] = "6";
  binder.Bind("banner");
  RunFrames(10);
  EXPECT_EQ(TakeRequests(), "");
  // One frame of 600 seconds makes the last check old enough. Until then `Bind` sends nothing,
  // although revision 6 is already there.
  world.RunFrame(600);
  binder.Bind("banner");
  RunFrames(10);
  EXPECT_EQ(TakeRequests(), "banner.png.revision banner.png ");
  EXPECT_EQ(CloudSpriteCache::instance()->GetCloudSprite("banner")->Revision(), 6);
}

TEST_F(CloudSprites, ACopyIsShownWhileTheServerIsSlow) {
  missingFileStatus = kNoReply;
  StoreOnDevice("banner", 5);
  binder.Bind("banner");
  RunFrames();
  EXPECT_TRUE(image.IsEnabled());
  EXPECT_EQ(binder.BoundKey(), "banner");
}

TEST_F(CloudSprites, UpdateTheCachedCopyAfterAnOutage) {
  StoreOnDevice("banner", 5);
  // The server has no files yet and replies with 404, which must leave the stored copy in use,
  // unlike 403.
  binder.Bind("banner");
  RunFrames(10);
  EXPECT_TRUE(image.IsEnabled());
  binder.Bind("banner");  // again, after the request for the revision has failed
  RunFrames(10);
  EXPECT_TRUE(image.IsEnabled());

  Serve("banner", "6");
  world.RunFrame(600);
  binder.Bind("banner");
  RunFrames(10);
  EXPECT_EQ(CloudSpriteCache::instance()->GetLocalSprite("banner")->Revision(), 6);
}

TEST_F(CloudSprites, StopWaitingForAServerThatNeverReplies) {
  missingFileStatus = kNoReply;
  const auto picture = CloudSpriteCache::instance()->GetCloudSprite("notice");
  // This is longer than the cache waits for a reply, so it must have given up by then.
  RunFrames(600);
  EXPECT_FALSE(picture->IsBusy());
}

TEST_F(CloudSprites, AFailedDownloadEndsAndTheNextRequestTriesAgain) {
  binder.Bind("banner");
  RunFrames(10);
  EXPECT_FALSE(image.IsEnabled());
  // An empty key shows that nothing is bound, so another `Bind` with the same key can start again.
  EXPECT_EQ(binder.BoundKey(), "");
  Serve("banner", "1");
  binder.Bind("banner");
  RunFrames(10);
  EXPECT_EQ(binder.BoundKey(), "banner");
}

TEST_F(CloudSprites, DeleteTheCachedCopyIfAccessIsRefused) {
  missingFileStatus = 403;
  StoreOnDevice("banner", 5);
  binder.Bind("banner");
  RunFrames(10);
  EXPECT_EQ(DataFiles::Read("banner"), std::nullopt);
  TakeRequests();
  // Enabled by hand, because the second `Bind` is expected to leave the image in whatever state it
  // has. The refused key isn't requested again either.
  image.SetEnabled(true);
  binder.Bind("banner");
  RunFrames(10);
  EXPECT_TRUE(image.IsEnabled());  // `Bind` hasn't changed it
  EXPECT_EQ(TakeRequests(), "");
}

TEST_F(CloudSprites, ShowADownloadedThemeTheNextTime) {
  Serve("theme", "1");
  // Unlike `Bind`, `SetTheme` doesn't show a picture that arrives later; it uses the copy that is
  // there at the time of the call.
  binder.SetTheme("theme");
  RunFrames(10);
  EXPECT_FALSE(image.sprite);
  binder.SetTheme("theme");
  EXPECT_TRUE(image.sprite);
}

TEST_F(CloudSprites, CanBePreviewedInTheDeveloperScene) {
  Serve("titleLogo_theme", "1");
  SceneObject& scene = Instantiate("scenes/CloudSpriteScene");
  auto& component = *scene.Get<CloudSpriteScene>();
  const Image& shown = *scene.GetHereOrBelow<Image>();
  EXPECT_FALSE(shown.IsEnabled());
  component.Next();
  component.Load();
  RunFrames(10);
  EXPECT_TRUE(shown.IsEnabled());
}

TEST_F(CloudSprites, DoNotOverwriteOtherFiles) {
  DataFiles::Write("cache", "title data");
  DataFiles::Write("waveinfo_D001", "waves");
  // The first two keys are the names of the files written above, and `..` is a folder. Their
  // pictures must still appear, but without replacing those files.
  for (const std::string key : {"cache", "waveinfo_D001", "preferences.json", ".."}) {
    Serve(key, "1");
    binder.Bind(key);
    RunFrames(10);
    EXPECT_EQ(binder.BoundKey(), key);
  }
  EXPECT_EQ(DataFiles::Read("cache"), "title data");
  EXPECT_EQ(DataFiles::Read("waveinfo_D001"), "waves");
  TakeRequests();
  binder.Bind("../x");
  RunFrames();
  // The slash becomes %2F, so the key stays a single name below `images`.
  EXPECT_EQ(TakeRequests(), "..%2Fx.png.revision ..%2Fx.png ");
}

}  // namespace
}  // namespace Viza
