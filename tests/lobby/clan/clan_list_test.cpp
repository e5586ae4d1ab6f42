#include "lobby/clan/clan_list.h"

#include <algorithm>

#include "engine/device/web.h"
#include "engine/draw/label.h"
#include "engine/format.h"
#include "fixtures/in_the_lobby.h"
#include "fixtures/signed_in_player.h"
#include "lobby/clan/clan_view.h"
#include "lobby/scene/main_scene.h"
#include "player/player_progress.h"
#include "rules/constants/lobby.h"
#include "rules/global_common.h"
#include "rules/quests/quest_kinds.h"
#include "texts/clans.h"

namespace Viza {
namespace {

/// Returns a page of 20 clans, with the key of the next page if there is one.
std::string MakeClansReply(int number, bool hasNextPage) {
  std::string rows, last;
  for (int i = 0; i < 20; ++i) {
    last = "C" + std::to_string(number * 20 + i);
    rows += (i > 0 ? "," : "") + (R"({"Type": "Public", "Id": ")" + last) + "\"}";
  }
  return R"({"success": true, "data": {"Data": [)" + rows + R"(], "ExclusiveStartKey": {"id": ")" +
         (hasNextPage ? last : "") + R"("}}})";
}

bool ShowsSpinner(const SceneObject& shown) {
  std::vector<Image*> images;
  shown.CollectHereAndBelow(images);
  return std::ranges::any_of(images, [](auto* image) { return image->sprite.Name() == "icon/spinner"; });
}

TEST_F(SignedInPlayer, ListsEachClanOnceHoweverOftenTheListIsPulled) {
  std::vector<WebReplyCallback> requests;
  AddWebHandler(*GlobalCommon::roomServerEndpoint + "/clan",
                [&](const WebRequest&, const WebReplyCallback& reply) { requests.push_back(reply); });
  SceneObject& shown = Instantiate("lobby/ClanList", &NewObject("Canvas"));
  RunFrames(2);
  shown.Get<ClanList>()->Populate();
  RunFrames(5);
  ClanScrollList& list = *shown.GetHereOrBelow<ClanScrollList>(true);
  for (int page = 0; page < 3; ++page) {
    ASSERT_EQ(std::ssize(requests), page + 1);
    list.onOverscrolled.Raise(-1);  // ignored while the page is being loaded
    EXPECT_TRUE(ShowsSpinner(shown));
    requests.back()(200, MakeClansReply(page, true));
    RunFrames(5);
    EXPECT_FALSE(ShowsSpinner(shown));
    EXPECT_EQ(list.Data.Count(), 20 * (page + 1));
    for (int pull = 0; pull < 2; ++pull) {
      list.onOverscrolled.Raise(-1);
      RunFrames(5);
    }
  }
  RunFrames(300);  // no reply arrives, so the request is repeated
  list.onOverscrolled.Raise(-1);
  EXPECT_EQ(requests.size(), 5u);
  shown.Get<ClanList>()->OnSearchClicked();
  RunFrames(5);
  requests[4](200, MakeClansReply(3, true));
  RunFrames(5);
  EXPECT_TRUE(ShowsSpinner(shown))
      << "the reply belongs to the previous list, so the new one should still be loading";
}

/// After a search, pulling the list loads the recommended clans that follow those already seen.
TEST_F(SignedInPlayer, LoadsMoreClansAfterASearchWithoutDuplicates) {
  const std::string found = R"({"success": true, "data": {"Data": [{"Id": "C25", "Name": "Wolves"}]}})";
  int requests = 0;
  AddWebHandler(*GlobalCommon::roomServerEndpoint + "/clan", [&](const WebRequest& request,
                                                                 const WebReplyCallback& reply) {
    ++requests;
    const auto has = [&](std::string_view text) { return request.body->find(text) != std::string::npos; };
    if (has("Nobody")) return reply(200, R"({"success": true, "data": {"Data": []}})");
    if (has("Wolves")) return reply(200, found);
    const int page = has("C39") ? 2 : has("C19") ? 1 : 0;
    reply(200, MakeClansReply(page, page < 2));
  });
  SceneObject& shown = Instantiate("lobby/ClanList", &NewObject("Canvas"));
  RunFrames(2);
  ClanList& clans = *shown.Get<ClanList>();
  clans.Populate();
  RunFrames(5);
  ClanScrollList& list = *shown.GetHereOrBelow<ClanScrollList>(true);
  const auto search = [&](std::string_view name) {
    shown.GetHereOrBelow<TextField>()->SetSilently(name);
    clans.OnSearchClicked();
    RunFrames(5);
  };
  const auto showsNothingFound = [&] {
    std::vector<Label*> labels;
    shown.CollectHereAndBelow(labels);
    return std::ranges::any_of(labels, [](const Label* label) {
      return label->text.GetDisplayedText() == Format(Texts::clanList_nothingFound(), "Nobody");
    });
  };
  const auto pull = [&] {
    list.onOverscrolled.Raise(-1);
    RunFrames(5);
  };
  search("Wolves");
  pull();
  EXPECT_EQ(list.Data.Count(), 20) << "the clan from the search must not be listed twice";
  search("Nobody");
  EXPECT_TRUE(showsNothingFound());
  pull();
  EXPECT_EQ(list.Data.Count(), 20);
  EXPECT_FALSE(showsNothingFound()) << "the message must not cover the clans";
  pull();
  EXPECT_FALSE(ShowsSpinner(shown)) << "there are no more clans to load";

  clans.Populate();  // the player returns to the page
  RunFrames(5);
  EXPECT_EQ(list.Data[0].Id, "C0");
  EXPECT_EQ(requests, 6);
}

TEST_F(SignedInPlayer, ALongClanNameFitsNextToItsIcons) {
  SceneObject& row = Instantiate("lobby/ClanRow", &NewObject("Canvas"));
  std::string name;
  for (int i = 0; i < Constants::ClanNameCharacterLimit; ++i) name += "Щ";
  row.Get<ClanView>()->Bind({.Name = name, .Type = "PublicApply"}, {});
  RunFrames(2);
  const auto horizontalRangeOf = [](const Component& shown) {
    const Box box = shown.Object().LocalBox();
    const Affine toWorld = shown.Object().ToWorld();
    return std::pair((toWorld * Vec2{box.x, 0}).x, (toWorld * Vec2{box.x + box.width, 0}).x);
  };
  std::vector<Label*> labels;
  row.CollectHereAndBelow(labels);
  const Label& shown =
      **std::ranges::find_if(labels, [&](auto* label) { return label->text.GetDisplayedText() == name; });
  EXPECT_FALSE(shown.Overflows());
  std::vector<Image*> images;
  row.CollectHereAndBelow(images);
  for (const Image* image : images) {
    if (&image->Object() == &row) continue;
    const auto [left, right] = horizontalRangeOf(*image);
    EXPECT_TRUE(right <= horizontalRangeOf(shown).first || left >= horizontalRangeOf(shown).second)
        << image->sprite.Name();
  }
}

/// Loading the clan page must not cover the lobby. Many players only pass this page on their way to another
/// one.
TEST_F(InTheLobby, LoadingTheClansDoesNotBlockTheLobby) {
  PlayerGameProgress progress;
  progress.Set(ProgressType::GamePlayed, 20);
  ChangeRecord(PlayerDataKey::gameProgress, progress);
  world.GetStage().LoadScene("MainScene");
  Wait(1);
  std::vector<WebReplyCallback> requests;
  *GlobalCommon::roomServerEndpoint = "http://slow";
  AddWebHandler("http://slow/clan",
                [&](const WebRequest&, const WebReplyCallback& reply) { requests.push_back(reply); });
  MainScene::Instance()->GoToClan();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "") << "the request must not block the lobby";
  ASSERT_EQ(requests.size(), 1u);
  requests.back()(500, "");
  Wait(1);
  ASSERT_EQ(requests.size(), 2u) << "the failed request should be repeated";
  requests.back()(200, MakeClansReply(0, false));
  Wait(0.1f);
  EXPECT_EQ(AllActiveIn<ClanScrollList>(MainScene::Instance()->Object()).front()->Data.Count(), 20);

  TextField& searched =
      *AllActiveIn<ClanList>(MainScene::Instance()->Object()).front()->Object().GetHereOrBelow<TextField>();
  searched.SetSilently("Nig");
  MainScene::Instance()->StartRoutine(MainScene::Instance()->UpdateForNewDay());
  Wait(1);
  EXPECT_EQ(searched.Text(), "Nig") << "a new day must not delete what the player is typing";
}

}  // namespace
}  // namespace Viza
