/*
 * Checks on which completed quests the game asks for a review, and how a refusal, an opt-out or a
 * failed request affects later quests.
 */
#include "popups/modes/review_popup.h"

#include "engine/device/preferences.h"
#include "fixtures/one_scene.h"
#include "online/platform/review_service.h"
#include "popups/modes/app_review.h"

namespace Viza {
namespace {

class Review : public OneScene {
 protected:
  /// Reports the main quest with this number as completed. Returns the popup that asks for a review, or null
  /// if it isn't open.
  ReviewPopup* CompleteQuest(int questSequence) {
    AppReview::instance()->SetTrigger(questSequence);
    // The cast also gives null when a different popup is in front.
    return dynamic_cast<ReviewPopup*>(Scene().GetCurrentPopup());
  }
  static void Skip(const ReviewPopup& popup) { popup.Object().GetHereOrBelow<Toggle>()->Set(true); }
};

TEST_F(Review, IsRequestedUntilThePlayerOptsOut) {
  EXPECT_FALSE(CompleteQuest(20));
  ReviewPopup* popup = CompleteQuest(21);
  ASSERT_TRUE(popup);
  popup->OnNoButtonClicked();
  RunFrames(20);
  popup = CompleteQuest(42);
  ASSERT_TRUE(popup) << "after a refusal, the game should ask again later";
  // The toggle has to be set before the popup is answered. Otherwise this would be another plain
  // refusal, after which the game asks again.
  Skip(*popup);
  popup->OnNoButtonClicked();
  EXPECT_FALSE(CompleteQuest(55));
  EXPECT_EQ(Preferences::GetInt("AppReview_Done"), 1);
}

TEST_F(Review, IsNotRequestedAgainAfterAFailure) {
  ReviewService::Instance().calls.SetResponse(SimulatedResponse::Fail);
  ReviewPopup* popup = CompleteQuest(21);
  ASSERT_TRUE(popup);
  popup->OnYesButtonClicked();
  EXPECT_TRUE(Scene().GetCurrentPopup()) << "the popup should stay open until the store has replied";
  RunFrames(3);
  EXPECT_FALSE(Scene().GetCurrentPopup());
  // Quest 42 asks again after a refusal, as the test above shows, but a failed request counts as
  // done.
  EXPECT_FALSE(CompleteQuest(42));
}

}  // namespace
}  // namespace Viza
