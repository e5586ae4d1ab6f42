/*
 * Checks when the lobby opens an image notice by itself and which links its button follows. The
 * notice reaches the lobby through the title data, which is filled just before the main scene is
 * loaded, so changes to the account, the cache or the web handlers have to be made before that.
 * The tests vary these conditions and then look at the name of the front popup to see whether the
 * notice was shown, put off or held back.
 */
#include "popups/account/image_notice_popup.h"

#include <fstream>
#include <sstream>

#include "core/scenes/bridge.h"
#include "engine/device/data_files.h"
#include "engine/device/screen.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"

namespace Viza {
namespace {

class Notices : public InTheLobby {
 protected:
  /// Puts the title picture into the cache, as if an earlier run had loaded it.
  Notices() {
    std::ostringstream picture;
    picture << std::ifstream(ASSETS_BUILT "/pictures/remote/titleLogo_theme.png").rdbuf();
    // Four bytes precede the picture data in the cached file. The count is passed explicitly
    // because a string built from a plain literal would end at its first zero byte.
    DataFiles::Write("party_title_english", std::string(4, '\0') + picture.str());
  }
  void UnlockAllFeatures() {
    PlayerGameProgress progress = player.gameProgress;
    // The tests rely on 100 played games being enough to unlock the feature that the notice names
    // in "tellsOf".
    progress.Set(ProgressType::GamePlayed, 100);
    ChangeRecord(PlayerDataKey::gameProgress, progress);
  }
  void OpenLobbyWithNotice(const std::string& link) {
    // The link is inserted without escaping, so it must not contain quotes or backslashes. The
    // notice became active 10 seconds ago and lasts 600, which leaves 590 seconds for the test.
    const std::string notice =
        R"({"imageNotice": {"cloudSprite": "party", "tellsOf": "Clan", "duration": 600, "linkButton": {"width": 300,
            "height": 120, "cloudSprite": "more", "linkURL": ")" +
        link + R"("}, "activatedAt": )" + std::to_string(TimeHelper::NowTimestamp() - 10) + "}}";
    TitleData::instance().Deserialize({{"notice", notice}});
    // Has to be set before the scene loads, so that the lobby keeps the title data from above.
    lobbyBridge->Set(DontLoadTitleDataKey, true);
    world.GetStage().LoadScene("MainScene");
    Wait(3);
  }
};

TEST_F(Notices, AreShownOnceAndOpenOnlyWebPages) {
  UnlockAllFeatures();
  std::vector<std::string> opened;
  // Records the addresses instead of opening them, so that the test can see which ones got
  // through.
  SetDesktop({.setSleepAllowed = {}, .openAddress = [&](const std::string& address) {
                opened.push_back(address);
                return true;
              }});
  OpenLobbyWithNotice("file:///etc/passwd");
  ASSERT_EQ(FrontPopupName(), "ImageNoticePopup");
  auto& popup = dynamic_cast<ImageNoticePopup&>(*Spotlight::sceneCommand()->GetCurrentPopup());
  popup.OnLinkButtonClick();
  EXPECT_TRUE(opened.empty());
  // Changes the link in the popup that is already open. The notice is shown once per account, so
  // loading the lobby again would not bring it back.
  ImageNotice notice = TitleData::instance().notice().imageNotice;
  notice.linkButton.linkURL = "https://example.com/party";
  popup.SetPopup(notice, VimoLanguage::English);
  popup.OnLinkButtonClick();
  EXPECT_EQ(opened, std::vector<std::string>{"https://example.com/party"});
  popup.Close();
  Wait(0.5f);
  // The account has already seen this notice, so a second visit must not show it, even though its
  // link has changed.
  OpenLobbyWithNotice("https://example.com/party");
  EXPECT_EQ(FrontPopupName(), "");
}

TEST_F(Notices, WaitUntilTheirFeatureIsUnlocked) {
  // The visit with the locked feature must not use up the notice, because it still has to open on
  // the next one.
  OpenLobbyWithNotice("");
  EXPECT_EQ(FrontPopupName(), "");
  UnlockAllFeatures();
  OpenLobbyWithNotice("");
  EXPECT_EQ(FrontPopupName(), "ImageNoticePopup");
}

TEST_F(Notices, AreDelayedWhenTheirTitlePictureIsMissing) {
  UnlockAllFeatures();
  DataFiles::Remove("party_title_english");
  OpenLobbyWithNotice("");
  EXPECT_EQ(FrontPopupName(), "");
  // The notice is put off and not used up, so it can still appear once the picture is there.
  EXPECT_TRUE(player.notice.HasNotice());
}

/// One of the notice's pictures takes long to load. The parameter is a part of its address.
class SlowNotices : public Notices, public testing::WithParamInterface<const char*> {};

/// The notice appears only once, so it must wait for all of its pictures, including the link button's.
TEST_P(SlowNotices, OpenAfterAllPictureRequestsHaveEnded) {
  UnlockAllFeatures();
  std::vector<WebReplyCallback> delayedReplies;
  GlobalCommon::s3Endpoint = "http://slow";
  // Requests for the slow picture are held back, and others are answered at once. The 404 replies
  // also show that a failed picture doesn't keep the notice from opening.
  AddWebHandler("http://slow", [&](const WebRequest& request, const WebReplyCallback& reply) {
    const bool isSlow = request.address.find(GetParam()) != std::string::npos;
    isSlow ? delayedReplies.push_back(reply) : reply(404, "");
  });
  OpenLobbyWithNotice("https://example.com/party");
  EXPECT_EQ(FrontPopupName(), "");
  // A picture needs up to two requests: for its revision, and for the picture itself.
  for (int i = 0; i < 2; ++i) {
    // A reply can trigger the next request, which the handler appends to delayedReplies. The list
    // is therefore swapped for an empty one first, as growing it during the loop would invalidate
    // the iteration.
    for (const WebReplyCallback& reply : std::exchange(delayedReplies, {})) reply(404, "");
    Wait(0.5f);
  }
  EXPECT_EQ(FrontPopupName(), "ImageNoticePopup");
}
INSTANTIATE_TEST_SUITE_P(Each, SlowNotices, testing::Values("party_title", "party_bg", "more"));

}  // namespace
}  // namespace Viza
