#include "popups/clans/clan_information_popup.h"

#include <algorithm>

#include "core/popups/alert_popup.h"
#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "engine/unicode.h"
#include "player/backend/play_fab_communicator.h"
#include "player/lobby/clan_cache.h"
#include "popups/clans/clan_manage_users_popup.h"
#include "popups/clans/clan_member_scroll_list.h"
#include "popups/clans/clan_request.h"
#include "popups/clans/edit_clan_popup.h"
#include "rules/constants/lobby.h"
#include "texts/clans.h"
#include "texts/localization_manager.h"
#include "texts/text_formats.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

REGISTER_COMPONENT(ClanInformationPopup);

// ---- Display

void ClanInformationPopup::OpenByManager() {
  Popup::OpenByManager();
  ClanComponent::Refresh();  // the server doesn't notify clients of new applications
  CloseEditPanel();
  tabGroup->SetTabs(0);
  memberScrollList->SetPosition(0);
  SceneEventBus& bus = Spotlight::sceneCommand()->EventBus();
  m_subscribeKeys = {
      bus.Subscribe(EventSourceTypes::UpdatedClan,
                    [this](const std::any& payload) {
                      const auto* clan = std::any_cast<SharedClan>(&payload);
                      if (clan && m_clan && (*clan)->Key.Id == m_clan->Key.Id)
                        Bind(*clan, m_joinClanHandlers);
                    }),
      bus.Subscribe(EventSourceTypes::RemovedClanMember,
                    [this](const std::any& payload) {
                      const auto* memberId = std::any_cast<std::string>(&payload);
                      if (!memberId) return;
                      memberScrollList->RemoveMember(*memberId);
                      ShowMemberCount();
                    }),
      bus.Subscribe(EventSourceTypes::UpdatedSubscribers, [this] { memberScrollList->Bind(*m_clan); }),
      bus.Subscribe(EventSourceTypes::LeftClan, [this] { Close(); }),
  };
}

void ClanInformationPopup::CloseByManager() {
  Popup::CloseByManager();
  for (const SceneEventSubscribeKey& key : m_subscribeKeys)
    Spotlight::sceneCommand()->EventBus().Unsubscribe(key);
  m_subscribeKeys.clear();
}

void ClanInformationPopup::Bind(const SharedClan& clan, const Ref<IJoinClanHandlers>& handlers) {
  m_clan = clan;
  m_joinClanHandlers = handlers;
  const ClanInfoObject& info = clan->Info;
  badge->Bind(info.emblemIndex, info.emblemColor);
  nameLabel->text = clan->Name;
  noticeLabel->text = info.notice;
  noticeLabel->isRightToLeft = BeginsRightToLeft(info.notice);
  const VimoLanguage language = ValueOf<VimoLanguage>(info.language).value_or(VimoLanguage::None);
  l10nLabel->text = language == VimoLanguage::None ? "All" : LocalizationManager::GetLanguageText(language);
  requiredTrophiesLabel->text = Texts::GetCommonInt(info.requiredTrophies);
  activePointsLabel->text = Texts::GetCommonInt(info.activePoints);
  memberScrollList->Bind(*clan);
  ShowMemberCount();
  ShowActionButtons();
  ShowApplicationBadges();
}

void ClanInformationPopup::ShowMemberCount() {
  memberCountLabel->text = Format("{0:N0}/{1:N0}", memberScrollList->Data.Count(), Constants::MaxClanMembers);
}

bool ClanInformationPopup::IsOwnClan() const { return m_clan && ClanComponent::IsMyClan(m_clan->Key.Id); }

/// Whether the player has a pending application to the clan.
static bool HasApplied(const ClanData& clan) {
  const auto& applicantIds = clan.Applications;
  return std::ranges::find(applicantIds, PlayFabCommunicator::TitlePlayerAccount->Id) != applicantIds.end();
}

void ClanInformationPopup::ShowActionButtons() {
  // The clan may have accepted the player since the popup was opened.
  const bool canJoin = m_joinClanHandlers && !IsOwnClan();
  const bool mustApply = m_clan->Info.GetClanType() == ClanTypes::PublicApply;
  joinButton->Object().SetActive(canJoin && !mustApply);
  applyButton->Object().SetActive(canJoin && mustApply);
  leaveButton->Object().SetActive(!canJoin && IsOwnClan());
  editMenuButton->Object().SetActive(!canJoin && CanManage());
  if (!CanManage()) CloseEditPanel();
  leadersMenu->interactable = m_clan->IsAdmin();
  leadersMenu->alpha = m_clan->IsAdmin() ? 1 : 0.4f;

  const bool hasApplied = HasApplied(*m_clan);
  applyButton->interactable = !hasApplied;
  applyText->text = hasApplied ? Texts::clan_manageUserPopup_applied() : Texts::clan_manageUserPopup_apply();
}

void ClanInformationPopup::ShowApplicationBadges() {
  for (const Ref<SceneObject>& dot : applicationReddots) dot->SetActive(!m_clan->Applications.empty());
}

// ---- Joining and leaving

/// Reports that the clan no longer exists, and clears the cached lists, which may still contain it.
static void OnClanDeleted(const std::string& name) {
  ToastMessage::instance()->ShowMessage(Format(Texts::clanList_nothingFound(), name));
  ClanCache::instance()->Reset();
}

void ClanInformationPopup::OnJoinButtonClicked() {
  RunClanRequest(
      [this](auto... callbacks) { return ClanComponent::Join(m_clan->Key, m_clan->Name, callbacks...); },
      [self = Ref<ClanInformationPopup>(this), handlers = m_joinClanHandlers] {
        ClanCache::instance()->Reset();  // the lists of clans contain outdated member counts
        if (handlers) handlers->Joined();
        CloseSafely(self.Get());
      },
      {}, MakeRefusalHandler());
}

void ClanInformationPopup::OnApplyButtonClicked() {
  RunClanRequest([this](auto... callbacks) { return ClanComponent::Apply(m_clan, callbacks...); },
                 [self = Ref<ClanInformationPopup>(this), handlers = m_joinClanHandlers] {
                   if (handlers) handlers->Applied();
                   if (self) self->ShowActionButtons();
                 },
                 {}, MakeRefusalHandler());
}

/// Returns a handler for refusals. It loads the clan again, because its type or requirements have probably
/// changed.
std::function<void(ClanErrorCode)> ClanInformationPopup::MakeRefusalHandler() {
  const auto show = [self = Ref<ClanInformationPopup>(this), clan = m_clan](const SharedClan& found) {
    Spotlight::sceneCommand()->Cache().Set(found->Key.Id, found);
    if (self && self->m_clan == clan) self->Bind(found, self->m_joinClanHandlers);
  };
  const auto fail = [self = Ref<Popup>(this), name = m_clan->Name](const CloudScriptError& error) {
    if (error.ClanError != ClanErrorCode::ArgumentException) return;
    OnClanDeleted(name);
    CloseSafely(self.Get());
  };
  return [=, clan = m_clan](ClanErrorCode) {
    Spotlight::sceneCommand()->StartRoutine(ClanComponent::GetClanAsync(clan->Key, clan->Name, show, fail));
  };
}

void ClanInformationPopup::OnLeaveButtonClicked() {
  if (m_clan->IsAdmin())
    return AlertPopup::Open(Texts::clan_Popup_leaveClanTitle(), Texts::clanError_leaveAdminNotAvailable());
  AskForConfirmation(Texts::clan_Popup_leaveClanTitle(), Texts::clan_Popup_leaveClanBody(), this, [this] {
    RunClanRequest([](auto... callbacks) { return ClanComponent::Leave(callbacks...); },
                   [self = Ref<Popup>(this)] { CloseSafely(self.Get()); },
                   {{ClanErrorCode::AdminDenied, Texts::clanError_leaveAdminNotAvailable}});
  });
}

// ---- Managing the clan

void ClanInformationPopup::OnEditButtonClicked() {
  if (CanManage()) editPanel->SetActive(!editPanel->IsSelfActive());
}
void ClanInformationPopup::CloseEditPanel() { editPanel->SetActive(false); }

void ClanInformationPopup::OnEditInformationButtonClicked() {
  CloseEditPanel();
  Spotlight::sceneCommand()->OpenPopup<EditClanPopup>([this](EditClanPopup& popup) { popup.Bind(*m_clan); });
}

void ClanInformationPopup::OnDeleteButtonClicked() {
  CloseEditPanel();
  AskForConfirmation(Texts::clan_Popup_deleteClanTitle(), Texts::clan_Popup_deleteClanBody(), this, [this] {
    RunClanRequest([](auto... callbacks) { return ClanComponent::Delete(callbacks...); },
                   [self = Ref<Popup>(this)] { CloseSafely(self.Get()); },
                   {{ClanErrorCode::MembersDenied, Texts::clanError_membersCannotDelete}});
  });
}

void ClanInformationPopup::OnManageApplicationsClicked() {
  CloseEditPanel();
  RunClanRequest([](auto... callbacks) { return ClanComponent::GetApplications(callbacks...); },
                 [](const std::vector<ClanApplicationUser>& users) { OpenClanApplications(users); });
}

void ClanInformationPopup::OnManageBlocksClicked() {
  CloseEditPanel();
  RunClanRequest([](auto... callbacks) { return ClanComponent::GetBlocks(callbacks...); },
                 [](const std::vector<ClanBlockUser>& users) { OpenClanBlocks(users); });
}

// ---- Opening

void OpenClan(const EntityKey& clan, const std::string& name, const Ref<IJoinClanHandlers>& handlers,
              const std::function<void()>& onOpened) {
  const auto open = [=](const SharedClan& found) {
    Spotlight::sceneCommand()->OpenPopup<ClanInformationPopup>(
        [&](ClanInformationPopup& popup) { popup.Bind(found, handlers); });
    if (onOpened) onOpened();
  };
  SceneCache& cache = Spotlight::sceneCommand()->Cache();
  if (ClanComponent::IsMyClan(clan.Id)) return open(ClanComponent::Data);
  // If the player has applied to the clan, it is loaded again, as it may have accepted or rejected them.
  if (SharedClan known; cache.TryGet(clan.Id, known) && !HasApplied(*known)) return open(known);
  RunClanRequest([&](auto... callbacks) { return ClanComponent::GetClanAsync(clan, name, callbacks...); },
                 [=](const SharedClan& found) {
                   Spotlight::sceneCommand()->Cache().Set(found->Key.Id, found);
                   open(found);
                   // If the clan has accepted the player, loads it as their own clan.
                   if (found->Members.Find(PlayFabCommunicator::TitlePlayerAccount->Id))
                     ClanComponent::Load();
                 },
                 {},
                 [name](ClanErrorCode reason) {
                   if (reason == ClanErrorCode::ArgumentException) OnClanDeleted(name);
                 });
}

}  // namespace Viza
