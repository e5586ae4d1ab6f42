#include "lobby/season/lobby_season_button.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/toast_message.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "lobby/counters/flying_unit.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "popups/season/season_popup.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "texts/localization_manager.h"
#include "texts/season.h"

namespace Viza {

REGISTER_COMPONENT(LobbySeasonButton);

void LobbySeasonButton::OnCreated() {
  m_bannerBinder = std::make_unique<CloudSpriteBinder>(this, banner.Get());
}

void LobbySeasonButton::ShowTitleAndBanner() {
  const Season& season = TitleData::instance().season();
  openedTitleLabel->text =
      LocalizationManager::GetLocalizedText(PlayerData::instance().Language(), season.titles, season.name);
  m_bannerBinder->Bind(season.banner.lobby);
}

/// Checks for changes in each frame, because new title data or the next season may arrive at any time.
void LobbySeasonButton::OnLateFrame() {
  if (isPlayerDataReady) {
    const int content = TitleData::instance().HashCode();
    if (std::exchange(m_shownContentHash, content) != content) ShowTitleAndBanner();
  }
  const bool isOngoing = TitleData::instance().season().ongoing();
  openObj->SetActive(isOngoing);
  closeObj->SetActive(!isOngoing);
  if (isOngoing && isPlayerDataReady) UpdateCrowns();
}

/// Whether the server has entered the player into this season. Until then, the player's data belongs to an
/// earlier season.
static bool HasPlayerEntered(const Season& season) {
  return PlayerData::instance().season.Number == season.number;
}

/// Updates the gauge. Doesn't count the crowns whose icons are still flying to this button.
void LobbySeasonButton::UpdateCrowns() {
  const FlyingUnit* counter = FlyingUnit::FindActive(AddAmountType::Crown);
  if (!counter || !counter->IsAnimating())
    m_crowns = PlayerDataManager::instance().InitialPlayerData().crowns;
  const Season& season = TitleData::instance().season();
  if (!HasPlayerEntered(season)) m_crowns = 0;
  const int crowns = season.GetRemainsCrowns(m_crowns);
  if (season.GetEarnableIndex(m_crowns) + 1 >= std::ssize(season.tiers)) {
    slider->SetSilently(1);
    crownsLabel->text = Texts::seasonAllGathered();
    return;
  }
  slider->SetSilently(static_cast<float>(crowns) / static_cast<float>(season.crownsPerReward));
  crownsLabel->text = Format("{0}/{1}", crowns, season.crownsPerReward);
}

void LobbySeasonButton::PreviewEnded() {
  TitleData::instance().Deserialize({{std::string(TitleDataKey::Season), R"({"startTimestamp": 0})"}});
}

int LobbySeasonButton::SeasonUnlockAtTier() { return TitleData::instance().garage().misc.seasonUnlockAtTier; }

void LobbySeasonButton::OnClicked() {
  const Season& season = TitleData::instance().season();
  if (!season.ongoing() || !HasPlayerEntered(season))
    return ToastMessage::instance()->ShowMessage(Texts::toastPreparingSeason());
  AppService::Tracking().Event("act_battle_openSeason");
  Spotlight::sceneCommand()->OpenPopup<SeasonPopup>([](SeasonPopup& popup) { popup.Bind(); });
}

}  // namespace Viza
