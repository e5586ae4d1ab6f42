#include "core/components/clan_badge.h"
#include "core/popups/toast_message.h"
#include "core/popups/yes_no_popup.h"
#include "engine/ui/text_field.h"
#include "fixtures/in_the_lobby.h"
#include "online/accounts/account_client.h"
#include "player/backend/clan_component.h"
#include "popups/clans/clan_badge_popup.h"
#include "popups/clans/clan_information_popup.h"
#include "popups/clans/create_clan_popup.h"
#include "rules/rewards/reward_type.h"
#include "texts/clans.h"

namespace Viza {
namespace {

/// A player who founds a clan in the popups, with a real server.
class OwnClan : public InTheLobby {
 protected:
  /// Calls the popup's operation. Returns the toast message that it shows, or an empty text.
  std::string Press(Popup& popup, const char* operation) {
    ToastMessage::instance()->ShowMessage("");
    CallOperation(popup, operation);
    Wait(0.5f);
    return ToastMessage::instance()->Object().GetHereOrBelow<Label>(true)->text.GetDisplayedText();
  }
  std::string PressAndSayYes(Popup& popup, const char* operation) {
    Press(popup, operation);
    return Press(*Spotlight::sceneCommand()->GetCurrentPopup(), "OnYes");
  }
};

TEST_F(OwnClan, IsCreatedAndDeleted) {
  Grant(RewardType::Coin, 20'000);
  const int coins = player.Coins();
  auto& create = Spotlight::sceneCommand()->OpenPopup<CreateClanPopup>();
  EXPECT_EQ(Press(create, "OnCreateButtonClicked"), Texts::toastInputClanName());
  TextField& name = *create.Object().GetHereOrBelow<TextField>();
  name.SetText("   ");
  EXPECT_EQ(Press(create, "OnCreateButtonClicked"), Texts::toastSetupClanBadge());
  Press(create, "OnEditBadgeButtonClicked");
  auto& badges = dynamic_cast<ClanBadgePopup&>(*Spotlight::sceneCommand()->GetCurrentPopup());
  badges.Object().GetHereOrBelow<ClanEmblemScrollList>()->Select(7);
  Press(badges, "OnSavedButtonClicked");
  EXPECT_EQ(Press(create, "OnCreateButtonClicked"), Texts::clanError_needClanName());
  EXPECT_EQ(FrontPopupName(), "CreateClanPopup");
  name.SetText("Night Watch ");
  EXPECT_EQ(Press(create, "OnCreateButtonClicked"), "");
  ASSERT_TRUE(ClanComponent::Joined());
  EXPECT_TRUE(ClanComponent::IsMyClanByName("Night Watch")) << "the server trims the name";
  EXPECT_EQ(FrontPopupName(), "");
  EXPECT_EQ(player.Coins(), coins - 20'000);
  EXPECT_EQ((*ClanComponent::Data)->Info.emblemIndex, 7);

  auto& clan = Spotlight::sceneCommand()->OpenPopup<ClanInformationPopup>(
      [](ClanInformationPopup& popup) { popup.Bind(ClanComponent::Data); });
  EXPECT_EQ(PressAndSayYes(clan, "OnDeleteButtonClicked"), "");
  EXPECT_FALSE(ClanComponent::Joined());
  EXPECT_EQ(FrontPopupName(), "");
}

TEST_F(OwnClan, IsCreatedOnceDespiteALostReply) {
  Grant(RewardType::Coin, 20'000);
  const int coins = player.Coins();
  auto& create = Spotlight::sceneCommand()->OpenPopup<CreateClanPopup>();
  create.Object().GetHereOrBelow<TextField>()->SetText("Night Watch");
  Press(create, "OnEditBadgeButtonClicked");
  Spotlight::sceneCommand()->CloseCurrentPopup();
  AccountClient::Instance().SetTransport(
      [this, isHeard = false](ServiceRequest request, const auto& done) mutable {
        const bool isLost =
            request.body.find("\"createClan\"") != std::string::npos && !std::exchange(isHeard, true);
        services.QueueRequest(std::move(request),
                              [=](ServiceReply reply) { done(isLost ? ServiceReply() : std::move(reply)); });
      });
  EXPECT_EQ(Press(create, "OnCreateButtonClicked"), "");
  Wait(1);
  EXPECT_TRUE(ClanComponent::Joined());
  EXPECT_EQ(FrontPopupName(), "");
  EXPECT_EQ(player.Coins(), coins - 20'000);
}

}  // namespace
}  // namespace Viza
