/*
 * Shows one buff and activates it after an advertisement. Bind sets the fixed texts, while OnFrame
 * reads the buff's record from the player data anew, so a new activation or an expiry appears
 * without any notification. A tap leads from OnActivateButtonClicked through the advertisement to
 * RequestActivation, which asks the backend and reports the outcome. Bind has to come first,
 * because the record is looked up by the type it stores.
 */
#include "popups/shop/advertisement_buff_list_view.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/platform/watch_advertisement.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/backend/cloud_script_error.h"
#include "player/backend/failure_text.h"
#include "player/backend/in_app_ad_component.h"
#include "player/player_data.h"
#include "rules/constants/in_app_ad.h"
#include "rules/title_data.h"
#include "texts/shop.h"
#include "texts/time_texts.h"
#include "widgets/goods/advertisement_buff_icon.h"

namespace Viza {

REGISTER_COMPONENT(AdvertisementBuffListView);

using namespace Constants::InAppAd;

AdvertisementBuff& AdvertisementBuffListView::Buff() const {
  return PlayerData::instance().inAppAd.GetBuff(m_type);
}

void AdvertisementBuffListView::Bind(AdBuffTypes type) {
  m_type = type;
  icon->Bind(type);
  titleText->text = Texts::GetAdBuffTitle(type);
  descText->text = Texts::GetAdBuffDesc(type, BuffBonusRate);
  durationText->text = TimeHelper::ToString(std::chrono::seconds(BuffDurationSeconds));
  activateButton->interactable = true;
  BindCount();
}

void AdvertisementBuffListView::BindCount() {
  // The reset comes before the text is built, so that yesterday's uses aren't shown as today's.
  Buff().ResetActiveCount();
  countText->text = PlayerData_Season::PassAdvertisement()
                        ? std::string(Texts::adBuff_pass())
                        : Format("{0}/{1}", Buff().ActivateCount, LimitedBuffCountDaily);
}

void AdvertisementBuffListView::OnFrame() {
  // Runs before the checks below, so that they see the record after a possible reset.
  BindCount();
  const AdvertisementBuff& buff = Buff();
  const bool hasPass = PlayerData_Season::PassAdvertisement(), isAvailable = buff.Available(hasPass);
  activateButton->Object().SetActive(isAvailable);
  unavailableObject->SetActive(!isAvailable);
  const bool isOngoing = buff.Ongoing(hasPass);
  ongoingObject->SetActive(isOngoing);
  // Exactly one of these two objects is switched on, even while the buff is available.
  usedUpObject->SetActive(!isOngoing);
  // With a pass, the time runs to the end of the season. Otherwise it runs from the last
  // activation: with a duration of 1,800 seconds, a start at 10,000 gives an end at 11,800.
  if (isOngoing)
    ShowTimeLeft(hasPass ? TimeHelper::ToTimestamp(TitleData::instance().season().EndDate())
                         : buff.LastActivateTimestamp + BuffDurationSeconds);
}

/// Shows the remaining time. If PassAdvertisement() is true, a buff can last for days.
void AdvertisementBuffListView::ShowTimeLeft(int end) {
  // 86,400 seconds are one day. Exactly one day left still counts as days; one second less
  // switches to the other format.
  const bool hasDaysLeft = end - TimeHelper::NowTimestamp() >= 86'400;
  remainTimerText->text =
      hasDaysLeft ? TimeHelper::ToString(TimeHelper::LeftTicks(end)) : TimeHelper::GetRemainingText(end);
}

void AdvertisementBuffListView::OnActivateButtonClicked() {
  // Checked again, because the button shows the state of the last frame.
  if (!Buff().Available(PlayerData_Season::PassAdvertisement())) return;
  // Keeps further taps from starting a second advertisement. The last callback below lifts this,
  // and so does Bind.
  activateButton->interactable = false;
  // The callbacks run after this method has returned, when the view may be gone, so they test this
  // reference before using it.
  const Ref<AdvertisementBuffListView> self = this;
  const std::string type(NameOf(m_type));
  WatchAdvertisement(
      "AdBuff_" + type,
      {"ad_buff_start", "ad_buff_completed", "ad_buff_fail", "ad_buff_Closed", {{"type", type}}},
      [self] {
        if (self) self->RequestActivation();
      },
      [self] {
        if (self) self->activateButton->interactable = true;
      });
}

void AdvertisementBuffListView::RequestActivation() {
  const auto hideSpinner = ShowSpinner();
  // A local copy, so that neither callback needs the view: the spinner is hidden and the outcome
  // reported even if the popup was closed meanwhile.
  const auto type = m_type;
  Spotlight::sceneCommand()->StartRoutine(InAppAdComponent::ActiveAdBuffAsync(
      type,
      [=] {
        hideSpinner();
        AppService::Tracking().Event("ad_buff_activated", {{"type", std::string(NameOf(type))}});
        PlayerData::instance().ActivedAdBuff(type);
      },
      [=](const CloudScriptError& error) {
        hideSpinner();
        ToastMessage::instance()->ShowMessage(FailureText(error.Reason));
        AppService::Tracking().Event("ad_buff_failed_activated",
                                     {{"errorCode", error.ErrorCode}, {"type", std::string(NameOf(type))}});
      }));
}

}  // namespace Viza
