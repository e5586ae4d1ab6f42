#include "lobby/clan/clan_list.h"

#include "engine/device/web.h"
#include "rules/global_common.h"
#include "worlds/signed_in_player.h"

namespace Viza {
namespace {

class ClanPages : public SignedInPlayer {
 protected:
  /// Twenty clans; the last one of a page leads to the next.
  static std::string Page(int number, bool hasNext) {
    std::string rows, last;
    for (int i = 0; i < 20; ++i) {
      last = "C" + std::to_string(number * 20 + i);
      rows += (i > 0 ? "," : "") + (R"({"Type": "Public", "Id": ")" + last) + "\"}";
    }
    return R"({"success": true, "data": {"Data": [)" + rows + R"(], "ExclusiveStartKey": {"id": ")" +
           (hasNext ? last : "") + R"("}}})";
  }
};

TEST_F(ClanPages, ComeOnceHoweverOftenTheListIsPulled) {
  std::vector<WebReplier> asked;
  AnswerWebRequests(*GlobalCommon::roomServerEndpoint + "/clan",
                    [&](const WebRequest&, const WebReplier& reply) { asked.push_back(reply); });
  SceneObject& shown = Instantiate("lobby/ClanList", &NewObject("Canvas"));
  Frames(2);
  shown.Get<ClanList>()->Populate();
  Frames(5);
  ClanScrollList& list = *shown.GetBelow<ClanScrollList>(true);
  for (int page = 0; page < 3; ++page) {
    ASSERT_EQ(std::ssize(asked), page + 1);
    asked.back()(200, Page(page, true));
    Frames(5);
    EXPECT_EQ(list.Data.Count(), 20 * (page + 1));
    for (int pull = 0; pull < 2; ++pull) {
      list.onPullReleased.Raise(-1);
      Frames(5);
    }
  }
  Frames(300);  // no answer comes
  list.onPullReleased.Raise(-1);
  EXPECT_EQ(asked.size(), 5u);
}

}  // namespace
}  // namespace Viza
