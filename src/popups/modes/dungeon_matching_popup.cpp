#include "popups/modes/dungeon_matching_popup.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/platform/watch_advertisement.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/backend/lobby_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "player/session/auth_manager.h"
#include "popups/modes/dungeon_entries.h"
#include "popups/modes/dungeon_hearts.h"
#include "popups/modes/dungeon_rewards.h"
#include "popups/shop/shop_purchase.h"
#include "records/dungeons/dungeon_access.h"
#include "records/dungeons/dungeon_progress.h"
#include "rules/constants/lobby.h"
#include "rules/constants/placements.h"
#include "rules/dungeons/dungeon.h"
#include "rules/title_data.h"
#include "texts/failures.h"
#include "texts/localization_manager.h"
#include "texts/modes.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(DungeonMatchingPopup);

void DungeonMatchingPopup::Open(const std::string& dungeonId, int dungeonLevel) {
  PlayFabCommunicator::LoadTitleData();
  Spotlight::sceneCommand()->OpenPopup<DungeonMatchingPopup>(
      [&](DungeonMatchingPopup& popup) { popup.SetPopup(dungeonId, dungeonLevel); });
}
void DungeonMatchingPopup::OpenLocked(const std::string& dungeonId, int dungeonLevel) {
  Spotlight::sceneCommand()->OpenPopup<DungeonMatchingPopup>(
      [&](DungeonMatchingPopup& popup) { popup.SetPopupWithLockedStage(dungeonId, dungeonLevel); });
}

bool DungeonMatchingPopup::IsLocked(const std::string& dungeonId) {
  const DungeonAccess access = DungeonAccess::OfPlayer();
  Dungeon_Prerequisite required;
  return DungeonHelper::GetLockedReason(dungeonId, access.tier, access.criticalDamage, required.tier,
                                        required.cd, CurrentDungeonFacts()) != DungeonLockedReason::None;
}

// ---- Display

void DungeonMatchingPopup::OnCreated() {
  Popup::OnCreated();
  dungeonHearts->mode = DUNGEON_HEART_MODE::NORMAL_POPUP;
  AuthManager::instance().OnPlayerDataChanged.Add(this, [this] {
    if (IsOpen()) Refresh();
  });
}

void DungeonMatchingPopup::Refresh() {
  if (m_isLocked) return UpdateHeartChanged();
  if (DungeonHelper::GetFinalWaveForUI(m_dungeonId, CurrentDungeonFacts()) > 0)
    return SetPopup(m_dungeonId, m_dungeonLevel);
  ToastMessage::instance()->ShowMessageWithSound(Texts::unlockedByPreparing());
  Close();
}

/// Locks the dungeon when its time is over while the popup is open.
void DungeonMatchingPopup::OnFrame() {
  const auto* timeLimitedDungeon =
      DungeonHelper::FindWeeklyOrClanDungeon(TitleData::instance().dungeon(), m_dungeonId);
  if (!m_isLocked && timeLimitedDungeon && DungeonHelper::IsExpiredWeeklyDungeon(timeLimitedDungeon, 0))
    SetPopupWithLockedStage(m_dungeonId, m_dungeonLevel);
}

void DungeonMatchingPopup::SetPopup(const std::string& dungeonId, int dungeonLevel) {
  Show(dungeonId, dungeonLevel, false);
}
void DungeonMatchingPopup::SetPopupWithLockedStage(const std::string& dungeonId, int dungeonLevel) {
  Show(dungeonId, dungeonLevel, true);
  lockDescText->text = LockDescription();
}

void DungeonMatchingPopup::Show(const std::string& dungeonId, int dungeonLevel, bool isLocked) {
  m_dungeonId = dungeonId;
  m_dungeonLevel = dungeonLevel;
  m_isLocked = isLocked;
  const DungeonFacts facts = CurrentDungeonFacts();
  const int finalWave = DungeonHelper::GetFinalWaveForUI(dungeonId, facts);
  const bool isDone = !isLocked && DungeonHelper::IsDungeonLevelCompleted(dungeonId, facts);
  extraText->text = TitleOfDungeon(dungeonId, dungeonLevel);
  bodyText->text = isDone ? std::string(Texts::dungeonMatchPopupCompletedBodyText())
                          : Format(Texts::dungeonMatchPopupBodyText(), finalWave);
  finalWaveText->text = Format(Texts::historyPopupWaveFormat(), finalWave);
  diaCostText->text = Texts::GetCommonInt(Constants::DungeonHeartDiamondPrice);
  deckSelection->SetActive(!isLocked);
  lockedArea->SetActive(isLocked);
  Object().SetSize({Object().Size().x, isLocked ? lockedHeight : openHeight});
  UpdateRewardBox();
  UpdateHeartChanged();
}

void DungeonMatchingPopup::UpdateRewardBox() {
  const auto next = DungeonHelper::GetNextRewards(m_dungeonId, m_dungeonLevel, CurrentDungeonFacts());
  rewardBox->SetActive(!next.empty());
  noRewardText->Object().SetActive(next.empty());
  if (!next.empty()) rewards->Show(next, m_dungeonId);
}

void DungeonMatchingPopup::UpdateHeartChanged() {
  const bool isClan = DungeonHelper::IsClan(m_dungeonId);
  const bool canPlay = !m_isLocked && PlayerData::instance().DungeonHearts() > 0;
  quickMatchButton->SetActive(canPlay && !isClan);
  friendMatchButton->SetActive(canPlay && !isClan);
  playInClanButton->SetActive(canPlay && isClan);
  bottomPanel->SetActive(!canPlay && !m_isLocked);
  const int watched = PlayerData::instance().watchedTicketAds.CountWatchedToday(&TicketAdvertisements::hearts,
                                                                                TimeHelper::NowTimestamp());
  adFillBtn->SetActive(watched < TicketAdvertisements::kMaxPerDay);
  adCountText->text = Format("{0}/{1}", watched, TicketAdvertisements::kMaxPerDay);
  dungeonHearts->Object().SetActive(!m_isLocked);
  dungeonHearts->Show();
  fulledTicketsObj->SetActive(!m_isLocked && GameModeHelper::IsFullRewardQuorinChestTicket());
}

std::string DungeonMatchingPopup::LockDescription() const {
  const DungeonAccess access = DungeonAccess::OfPlayer();
  Dungeon_Prerequisite required;
  const auto reason = DungeonHelper::GetLockedReason(m_dungeonId, access.tier, access.criticalDamage,
                                                     required.tier, required.cd, CurrentDungeonFacts());
  if (reason == DungeonLockedReason::Tier || reason == DungeonLockedReason::CriticalDamage)
    return LockedText(reason, required);
  if (reason == DungeonLockedReason::Expired) {
    const auto* timeLimitedDungeon =
        DungeonHelper::FindWeeklyOrClanDungeon(TitleData::instance().dungeon(), m_dungeonId);
    return LocalizationManager::GetLocalizedEndDate(
        PlayerData::instance().Language(), TimeHelper::ToDateTimeIso8601Format(timeLimitedDungeon->endDate));
  }
  return std::string(reason == DungeonLockedReason::Preparing ? Texts::seasonPreparing()
                                                              : Texts::dungeonMatchPopupLockedText());
}

// ---- Starting a game, and closing the popup

static void CloseAndOpenMatching(DungeonMatchingPopup& popup, const std::string& dungeonId,
                                 const std::function<void(IMatchCommand&)>& open) {
  popup.Close();
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand())
    lobby->SetQuorinPopupFlow(QuorinPopupFlow::Match(dungeonId));
  if (IMatchCommand* lobby = Spotlight::matchCommand()) open(*lobby);
}

void DungeonMatchingPopup::OnQuickMatchClicked() {
  AppService::Tracking().EventJoinButton(GameMode::Dungeon);
  CloseAndOpenMatching(*this, m_dungeonId, [id = m_dungeonId, level = m_dungeonLevel](IMatchCommand& lobby) {
    lobby.OpenQuickMatchUI(GameMode::Dungeon, id, level);
  });
}
void DungeonMatchingPopup::OnFriendMatchClicked() {
  CloseAndOpenMatching(*this, m_dungeonId, [id = m_dungeonId, level = m_dungeonLevel](IMatchCommand& lobby) {
    lobby.OpenFriendMatchUI(GameMode::Dungeon, id, level);
  });
}
void DungeonMatchingPopup::OnPlayInClanClicked() {
  CloseAndOpenMatching(*this, m_dungeonId, [id = m_dungeonId, level = m_dungeonLevel](IMatchCommand& lobby) {
    lobby.OpenPlayInClan(GameMode::Dungeon, id, level);
  });
}

void DungeonMatchingPopup::OnCloseButtonPressed() {
  Close();
  PlayerData::instance().InvokePlayerDataChanged();
}

// ---- Getting a heart

void DungeonMatchingPopup::OnClickRefillButton() {
  constexpr int kPrice = Constants::DungeonHeartDiamondPrice;
  if (PlayerData::instance().Diamonds() < kPrice)
    return ToastMessage::instance()->ShowMessageWithSound(Texts::alertPopupFailedWithDiamond());
  const Ref<DungeonMatchingPopup> self = this;
  Spotlight::sceneCommand()->OpenDiamondUsePopup(Texts::dungeonHeartPopupDesc(), kPrice, [self] {
    const auto hideSpinner = ShowSpinner();
    LobbyComponent::RefillDungegonHeart(
        self ? self->Object().WorldPosition() : Vec2{},
        [self](bool) {
          if (self) self->UpdateHeartChanged();
          ToastMessage::instance()->ShowMessage(Texts::dungeonHeartTicketAdded());
        },
        ShopPurchase::ShowRequestError, hideSpinner);
  });
}

void DungeonMatchingPopup::OnClickAdButton() {
  const Ref<DungeonMatchingPopup> self = this;
  WatchAdvertisement(Constants::DungeonHeartKey, AdvertisementEventNames::Of("ad_dh"), [self] {
    const auto finish = [self, hideSpinner = ShowSpinner()] {
      if (self) self->UpdateHeartChanged();
      hideSpinner();
    };
    LobbyComponent::EarnDungeonHeart(
        1, true, [](bool) { ToastMessage::instance()->ShowMessage(Texts::dungeonHeartTicketAdded()); },
        ShopPurchase::ShowRequestError, finish);
  });
}

}  // namespace Viza
