#include "popups/modes/quorin_coop_mode.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/toast_message.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "popups/modes/pre_matching_popup.h"
#include "popups/season/season_pass_quori_popup.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"
#include "texts/failures.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(QuorinCoopMode);

static bool HasPass() { return IsSeasonOngoing() && PlayerData::instance().season.PassQuori; }
bool QuorinCoopMode::HasAdmission() { return HasPass() || PlayerData::instance().CoopAdmissionTickets() > 0; }

/// Updates the card. If the player has neither an admission ticket nor the season pass, it shows the time
/// until the next ticket. During a season, it then also offers the pass, with which no tickets are needed.
void QuorinCoopMode::SetupValues() {
  const PlayerData& player = PlayerData::instance();
  const int next = player.ticket.CoopTicketNextRefreshTimestamp;
  coopTicketCountText->text = HasPass() && TitleData::instance().garage().misc.infCoop
                                  ? "<size=70>∞</size>"
                                  : Format("{0}/{1}", player.CoopAdmissionTickets(), Constants::MaxCoopHeart);
  timeObject->SetActive(!HasAdmission() && next > 0);
  timeCountText->text = TimeHelper::GetRemainingText(next);
  seasonPassButton->SetActive(!HasAdmission() && IsSeasonOngoing());
  const bool isTicketLimitReached = GameModeHelper::IsFullRewardQuorinChestTicket();
  fulledTicketsObject->SetActive(isTicketLimitReached);
  bodyText->SetActive(!isTicketLimitReached);
}

Routine QuorinCoopMode::UpdateRegularly() {
  while (true) {
    SetupValues();
    co_await Seconds{0.5f};
  }
}

void QuorinCoopMode::OnPlayClicked() {
  if (!HasAdmission())
    return ToastMessage::instance()->ShowMessageWithSound(Texts::alertPopupFailedWithTicket());
  PreMatchingPopup::Open(GameMode::Coop);
}

void QuorinCoopMode::OnPurchasePassQuoriButtonClicked() {
  if (!IsSeasonOngoing() || HasPass()) return;
  AppService::Tracking().Event("act_season_openPassQuori_coop");
  Spotlight::sceneCommand()->OpenPopup<SeasonPassQuoriPopup>();
}

}  // namespace Viza
