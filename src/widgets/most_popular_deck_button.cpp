/*
 * Reports a tap to the analytics, then opens the page for the tier that follows from the player's
 * trophies at that moment.
 */
#include "widgets/most_popular_deck_button.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/platform/web_view_helper.h"
#include "player/player_data.h"
#include "rules/global_common.h"
#include "rules/ranks/trophy_rule.h"

namespace Viza {

REGISTER_COMPONENT(MostPopularDeckButton);

// The address is checked only on creation, so setting it later doesn't make the button appear.
void MostPopularDeckButton::OnCreated() { Object().SetActive(!GlobalCommon::webEndpoint->empty()); }

void MostPopularDeckButton::OnClicked(std::string trackedEvent) {
  AppService::Tracking().Event(trackedEvent);
  WebViewHelper::OpenMostPopularDecks(TrophyRule::GetTier(PlayerData::instance().BattleTrophy()));
}

}  // namespace Viza
