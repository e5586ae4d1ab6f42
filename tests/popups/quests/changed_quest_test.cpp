#include "fixtures/in_the_lobby.h"
#include "online/accounts/account_client.h"
#include "player/backend/quest_component.h"
#include "popups/quests/quest_ad_confirm_popup.h"
#include "popups/quests/quest_basic_item.h"
#include "popups/quests/quest_main_popup.h"

namespace Viza {
namespace {

/// The player has asked to replace a quest, and must confirm it.
class ChangedQuest : public InTheLobby {
 protected:
  ChangedQuest() {
    QuestComponent::CheckQuestDaily();
    QuestComponent::CheckQuestLargeAdBox();
    Wait(0.5f);
    const auto& quests =
        Spotlight::sceneCommand()->OpenPopup<QuestMainPopup>([](auto& shown) { shown.OpenWithSetup(0); });
    Wait(1);
    AllIn<QuestBasicItem>(quests.Object()).front()->OnClickRefreshQuest();
    Wait(0.5f);
  }
  static QuestAdConfirmPopup* FindQuestion() {
    return dynamic_cast<QuestAdConfirmPopup*>(Spotlight::sceneCommand()->GetCurrentPopup());
  }
};

TEST_F(ChangedQuest, ConfirmationClosesWhenTheDayEnds) {
  ASSERT_TRUE(FindQuestion());
  world.RunFrame(86'400);
  Wait(5);
  EXPECT_FALSE(FindQuestion());
}

/// The game waits for the new quest even if the popup with the quests is closed.
TEST_F(ChangedQuest, IsAwaitedAfterThePopupIsClosed) {
  const std::string before = WriteJson(player.quest_daily);
  std::vector<std::function<void()>> late;
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
    late.push_back([=, this] { services.QueueRequest(request, done); });
  });
  FindQuestion()->OnYes();
  for (QuestMainPopup* quests : Spotlight::sceneCommand()->GetPoups<QuestMainPopup>()) quests->Close();
  Wait(2);
  EXPECT_EQ(FrontPopupName(), "SpinnerPopup");
  services.Connect(world);
  for (const auto& ask : late) ask();
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "");
  EXPECT_NE(WriteJson(player.quest_daily), before);
}

}  // namespace
}  // namespace Viza
