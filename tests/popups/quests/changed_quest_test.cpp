/*
 * Checks what happens to a quest replacement when the day ends or the player closes the window.
 * The fixture creates the quests, opens their popup and asks to replace the first one, so each
 * test starts with the confirmation in front.
 */
#include "fixtures/in_the_lobby.h"
#include "online/accounts/account_client.h"
#include "player/backend/quest_component.h"
#include "popups/quests/quest_ad_confirm_popup.h"
#include "popups/quests/quest_basic_item.h"
#include "popups/quests/quest_main_popup.h"

namespace Viza {
namespace {

/// The player has asked to replace a quest, and must confirm it.
class QuestReplacement : public InTheLobby {
 protected:
  QuestReplacement() {
    // The quests must exist before the popup opens, because the constructor then presses a button
    // on the first item.
    QuestComponent::CheckQuestDaily();
    QuestComponent::CheckQuestLargeAdBox();
    Wait(0.5f);
    const auto& quests =
        Spotlight::sceneCommand()->OpenPopup<QuestMainPopup>([](auto& shown) { shown.OpenWithSetup(0); });
    Wait(1);
    AllActiveIn<QuestBasicItem>(quests.Object()).front()->OnClickRefreshQuest();
    Wait(0.5f);
  }
  static QuestAdConfirmPopup* FindConfirmation() {
    // Gives null if another popup or none is in front, so the tests can also check that the
    // confirmation is gone.
    return dynamic_cast<QuestAdConfirmPopup*>(Spotlight::sceneCommand()->GetCurrentPopup());
  }
};

TEST_F(QuestReplacement, ClosesWithItsWindowWhenTheDayEnds) {
  ASSERT_TRUE(FindConfirmation());
  world.RunFrame(86'400);
  Wait(5);
  EXPECT_FALSE(FindConfirmation());
  EXPECT_TRUE(Spotlight::sceneCommand()->GetPoups<QuestMainPopup>().empty());
}

/// The game waits for the new quest even if the popup with the quests is closed.
TEST_F(QuestReplacement, ContinuesAfterThePopupIsClosed) {
  const std::string before = WriteJson(player.quest_daily);
  std::vector<std::function<void()>> delayedRequests;
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& done) {
    // Stores the request instead of sending it. The lambda copies `request` and `done`, since both
    // references end with this call.
    delayedRequests.push_back([=, this] { services.QueueRequest(request, done); });
  });
  FindConfirmation()->OnYes();
  for (QuestMainPopup* quests : Spotlight::sceneCommand()->GetPoups<QuestMainPopup>()) quests->Close();
  Wait(2);
  // The request is still held back, so the game must keep waiting although the quest popup has
  // closed.
  EXPECT_EQ(FrontPopupName(), "SpinnerPopup");
  services.Connect(world);
  // Hands the stored requests to the server now. Only their replies may end the waiting and
  // replace the quest.
  for (const auto& ask : delayedRequests) ask();
  Wait(1);
  EXPECT_EQ(FrontPopupName(), "");
  EXPECT_NE(WriteJson(player.quest_daily), before);
}

}  // namespace
}  // namespace Viza
