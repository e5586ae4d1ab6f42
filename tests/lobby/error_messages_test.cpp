#include <algorithm>

#include "core/content/version_checker.h"
#include "core/scenes/spotlight.h"
#include "engine/device/application.h"
#include "engine/draw/label.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "player/backend/failure_text.h"
#include "player/backend/shop_component.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "popups/modes/matching_popup.h"
#include "rules/battles/coop_rule.h"
#include "rules/title_data.h"
#include "texts/failures.h"
#include "texts/session.h"

namespace Viza {
namespace {

class ErrorMessages : public InTheLobby {
 protected:
  static bool IsShown(std::string_view text) {
    return std::ranges::any_of(AllActiveIn<Label>(Spotlight::sceneCommand()->GetCurrentPopup()->Object()),
                               [=](const Label* label) { return label->text.GetDisplayedText() == text; });
  }
};

TEST_F(ErrorMessages, ASearchEndsWhenTheGameIsTooOld) {
  Application::current->version = "0.9.0";
  MainScene::Instance()->PlayBattle();
  EXPECT_EQ(FrontPopupName(), "MatchingPopup");
  Wait(1);
  EXPECT_TRUE(IsShown(GameOutdatedText()));
  EXPECT_TRUE(Spotlight::sceneCommand()->GetPoups<MatchingPopup>().empty());
  EXPECT_FALSE(OnlineManager::instance->search->IsRunning());
}

/// The server refuses these purchases, as if another device had just used up the diamonds and tickets. The
/// message must name what is missing.
TEST_F(ErrorMessages, MissingDiamondsOrTicketsAreNamed) {
  std::string_view message;
  const ErrorAction storeMessage = [&](const std::string& reason) { message = FailureText(reason); };
  ShopComponent::BuyCoins(TitleData::instance().garage().misc.coinShopCoins.back().diamond, {}, {},
                          storeMessage);
  Wait(1);
  EXPECT_EQ(message, Texts::alertPopupFailedWithDiamond());
  ShopComponent::BuyCardCoopChest(
      1, {PriceType::CoopTicket, CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), 1)}, {}, {},
      storeMessage);
  Wait(1);
  EXPECT_EQ(message, Texts::alertPopupFailedWithTicket());
}

}  // namespace
}  // namespace Viza
