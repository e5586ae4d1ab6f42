#include "engine/ui/button.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/battle/advertisement_buff_lobby.h"
#include "online/platform/rewarded_video.h"
#include "player/player_progress.h"
#include "popups/shop/advertisement_buff_list_view.h"
#include "popups/shop/advertisement_buff_popup.h"
#include "popups/shop/advertisement_product_view.h"
#include "popups/shop/advertisement_store_popup.h"
#include "records/player_keys.h"
#include "records/quests/quest_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "widgets/goods/advertisement_buff_icon.h"

namespace Viza {
namespace {

/// The rewards for watching advertisements in the lobby.
class AdvertisementRewards : public InTheLobby {
 protected:
  AdvertisementRewards() {
    PlayerGameProgress progress = player.gameProgress;
    progress.Set(ProgressType::GamePlayed, 50);
    ChangeRecord(PlayerDataKey::gameProgress, progress);
    world.GetStage().LoadScene("MainScene");
    Wait(2);
  }
  /// Taps the button with this operation, and expects it to open the popup.
  void TapAndExpectPopup(std::string_view operation, std::string_view popup) {
    for (Button* button : AllActiveIn<Button>(world.GetStage().ActiveScene()))
      for (const TemplateHandler& handler : button->onClick.templateHandlers)
        if (handler.operation->name == operation) {
          Tap(button->Object());
          Wait(0.5f);
          EXPECT_EQ(FrontPopupName(), popup);
          return;
        }
    ADD_FAILURE() << "no button for " << operation;
  }
  AdvertisementBuffListView& GetBuffRow() {
    return *AllActiveIn<AdvertisementBuffListView>(Spotlight::sceneCommand()->GetCurrentPopup()->Object())[1];
  }
  Button* ButtonOf(const SceneObject& row) { return row.GetHereOrBelow<Button>(); }
  AdvertisementBuff& Buff() { return player.inAppAd.GetBuff(AdBuffTypes::BattleCoinBonus); }
  std::ptrdiff_t CountRunningBuffsOnPage() {
    return std::ranges::count_if(
        AllActiveIn<AdvertisementBuffIcon>(
            AllActiveIn<AdvertisementBuffLobby>(world.GetStage().ActiveScene())[0]->Object()),
        [](const auto* icon) { return icon->Object().IsActiveInScene(); });
  }
  RewardedVideo& video = RewardedVideo::Instance();
};

TEST_F(AdvertisementRewards, ABuffRunsForHalfAnHourAndFiveTimesADay) {
  MainQuest quest;
  quest.type = QuestType::TryBattleBoost;
  quest.targetValue = 1;
  EXPECT_FALSE(QuestHelper::IsMainQuestGoalSatisfied(quest));
  EXPECT_EQ(CountRunningBuffsOnPage(), 0);
  TapAndExpectPopup("OnAdBuffButtonClicked", "AdvertisementBuffPopup");
  for (int time = 1; time <= 5; ++time) {
    SCOPED_TRACE(time);
    ASSERT_TRUE(ButtonOf(GetBuffRow().Object()));
    Tap(ButtonOf(GetBuffRow().Object())->Object());
    Wait(1);
    EXPECT_EQ(FrontPopupName(), "AdvertisementBuffPopup") << "no other popup should be open";
    ReloadAccount();
    EXPECT_TRUE(Buff().Ongoing(false));
    EXPECT_EQ(Buff().ActivateCount, time);
    EXPECT_EQ(CountRunningBuffsOnPage(), 1);
    EXPECT_FALSE(ButtonOf(GetBuffRow().Object())) << "the remaining time should replace the button";
    Buff().LastActivateTimestamp -= 1'800;
    ChangeRecord(PlayerDataKey::inAppAd, PlayerData_InAppAd(player.inAppAd));
    EXPECT_EQ(CountRunningBuffsOnPage(), 0);
  }
  const SceneObject& row = GetBuffRow().Object();
  EXPECT_FALSE(ButtonOf(row)) << "the limit for today is reached";
  EXPECT_TRUE(QuestHelper::IsMainQuestGoalSatisfied(quest));
  const auto shows = [&](std::string_view count) {
    return std::ranges::any_of(AllActiveIn<Label>(row),
                               [&](const Label* label) { return label->text.GetDisplayedText() == count; });
  };
  EXPECT_TRUE(shows("5/5"));
  world.RunFrame(86'400);
  Wait(0.1f);
  EXPECT_TRUE(ButtonOf(row)) << "the buff should be available again on the next day";
  EXPECT_TRUE(shows("0/5"));
}

TEST_F(AdvertisementRewards, AFailedAdvertisementCanBeRetried) {
  TapAndExpectPopup("OnAdBuffButtonClicked", "AdvertisementBuffPopup");
  const auto expectFailedVideo = [&](const char* what) {
    Tap(ButtonOf(GetBuffRow().Object())->Object());
    Wait(1);
    while (FrontPopupName() != "AdvertisementBuffPopup") Spotlight::sceneCommand()->CloseCurrentPopup();
    Wait(0.5f);
    EXPECT_TRUE(ButtonOf(GetBuffRow().Object())->interactable) << what;
    EXPECT_EQ(Buff().ActivateCount, 0) << what;
  };
  video.isReady = false;
  expectFailedVideo("none is there");
  video.isReady = true;
  video.calls.SetResponse(SimulatedResponse::Fail);
  expectFailedVideo("it fails");
  video.calls.SetResponse(SimulatedResponse::Succeed);
  Tap(ButtonOf(GetBuffRow().Object())->Object());
  Wait(1);
  EXPECT_TRUE(Buff().Ongoing(false));
}

TEST_F(AdvertisementRewards, EachAdvertisementGrantsOneProduct) {
  const auto getBalances = [&] {
    return std::vector{player.Coins(),
                       player.Diamonds(),
                       player.Ruby(),
                       player.DungeonHearts(),
                       player.CoopAdmissionTickets(),
                       player.MirrorTickets(),
                       player.CoopTickets()};
  };
  TapAndExpectPopup("OnAdStoreButtonClicked", "AdvertisementStorePopup");
  const auto views =
      AllActiveIn<AdvertisementProductView>(Spotlight::sceneCommand()->GetCurrentPopup()->Object());
  const auto& products = TitleData::instance().garage().adProducts;
  ASSERT_EQ(views.size(), products.size());
  for (std::size_t i = 0; i < products.size(); ++i) {
    SCOPED_TRACE(NameOf(products[i].Type));
    std::vector<int> expected = getBalances();
    for (int time = 0; time <= products[i].LimitCount; ++time) {  // one time more than allowed
      Tap(views[i]->Object());
      Wait(1);
    }
    expected[static_cast<std::size_t>(products[i].Type)] += products[i].LimitCount * products[i].Amount;
    EXPECT_EQ(getBalances(), expected);
    ReloadAccount();
    EXPECT_EQ(getBalances(), expected) << "the server should have the same amounts";
  }

  const int secondsUntilMidnight =
      TimeHelper::ToTimestamp(TimeHelper::NextDailyTime()) - TimeHelper::NowTimestamp();
  world.RunFrame(static_cast<float>(secondsUntilMidnight + 2));
  Wait(2);
  const std::vector<int> before = getBalances();
  Tap(views.front()->Object());
  Wait(1);
  EXPECT_NE(getBalances(), before) << "the open window should notice the new day";
}

}  // namespace
}  // namespace Viza
