/*
 * Checks what CustomerSupportManager passes to the simulated support desk and what it reports
 * back. A listener copies the opened page, so its language and player data can be read afterwards;
 * another collects the unread counts. The last test opens help topics in a real scene and reads
 * the title of the resulting popup.
 */
#include "core/app_service.h"
#include "core/device/prefs.h"
#include "core/platform/customer_support_manager.h"
#include "core/platform/player_facts.h"
#include "core/popups/alert_popup.h"
#include "fixtures/one_scene.h"
#include "texts/common.h"
#include "texts/modes.h"

namespace Viza {
namespace {

class Support : public OneWorld {
 protected:
  // The name must be part of the last opened page, as the result of Find is dereferenced directly.
  std::string PlayerValue(const char* name) { return *page.player.Find(name); }
  CustomerSupportManager support;
  SupportDesk::Page page;
};

TEST_F(Support, SendsPlayerDataToTheSupportDesk) {
  SupportDesk::Instance().opened.Add(
      &NewObject("page"), std::function<void(const SupportDesk::Page&)>([&](auto& p) { page = p; }));
  Prefs::CachedPlayer::Cache("P1", "Google\nann", "Ann", 7, 1234, 5, 6);
  support.OpenCoinMarket();
  RunFrames();
  EXPECT_EQ(page.id, "15");
  EXPECT_EQ(page.language, "en");
  EXPECT_EQ(PlayerValue("PlayFabId"), "P1")
      << "before the sign-in, the page should get the cached data of the player";
  EXPECT_EQ(PlayerValue("Tier"), "7");

  // From here on, these facts replace the cached data: the ID changes from P1 to P2, and
  // Platform/Id, which is not set here, comes out empty.
  PlayerFacts::read.Get() = [] {
    return PlayerFacts{.playFabId = "P2", .hasPlayerRecord = true, .trophy = 9};
  };
  support.ChangeLanguage(VimoLanguage::Traditional);
  support.OpenNotice();
  RunFrames();
  EXPECT_EQ(page.kind, SupportDesk::Kind::Section);
  EXPECT_EQ(page.language, "zh-hant");
  EXPECT_EQ(PlayerValue("PlayFabId"), "P2");
  EXPECT_EQ(PlayerValue("Platform/Id"), "");
  EXPECT_EQ(PlayerValue("Trophy"), "9");
}

TEST_F(Support, CountsUnreadMessages) {
  std::vector<int> counts;
  support.onReceiveCsAction.Add(&NewObject("badge"), [&](std::int32_t count) { counts.push_back(count); });
  support.StartSupport();
  RunFrames();
  // The first 0 in the result arrives before these texts. "12" is reported as 12, and the other
  // three, which are not plain numbers, add a single 0 between them.
  for (const char* text : {"12", "", "many", "3x"}) SupportDesk::Instance().unreadCountReceived.Raise(text);
  EXPECT_EQ(counts, (std::vector<int>{0, 12, 0}));
  SupportDesk::Instance().inAppNotificationCountReceived.Raise("2");
  support.HandlePushNotification({{"unread", "3"}});
  // A message without an unread entry reports 1; it does not add to the 3 before it.
  support.HandlePushNotification({});
  EXPECT_EQ(counts, (std::vector<int>{0, 12, 0, 2, 3, 1}));
}

using SupportAnswer = OneScene;
TEST_F(SupportAnswer, HasTheTitleOfItsTopic) {
  const auto titleAfter = [this](void (CustomerSupportManager::*open)()) {
    (AppService::CustomerSupport().*open)();
    RunFrames(2);
    auto* page = dynamic_cast<AlertPopup*>(Scene().GetCurrentPopup());
    // An empty title makes the comparison fail, instead of a crash, if no alert is in front.
    return page ? page->Object().GetHereOrBelow<Label>()->text.GetDisplayedText() : "";
  };
  EXPECT_EQ(titleAfter(&CustomerSupportManager::OpenMirrorModeInfo), Texts::mirrorMode());
  EXPECT_EQ(titleAfter(&CustomerSupportManager::OpenDungeonInfo), Texts::dungeonMode());
  EXPECT_EQ(titleAfter(&CustomerSupportManager::OpenFAQs), Texts::cs());
}

}  // namespace
}  // namespace Viza
