#include "popups/clans/clan_member_tooltip.h"

#include "engine/format.h"
#include "popups/account/player_tooltip.h"
#include "popups/account/profile_popup.h"
#include "popups/clans/clan_request.h"
#include "texts/clans.h"

namespace Viza {

REGISTER_COMPONENT(ClanMemberTooltip);

void ClanMemberTooltip::Bind(const std::string& clanId, const ClanMember& member, Vec2 rowPosition) {
  m_clanId = clanId;
  m_member = member;
  nickNameLabel->text = member.player ? member.player->nickname : "";
  for (const auto& [label, role] :
       {std::pair(toMemberText, ClanRoles::members), std::pair(toCo_adminText, ClanRoles::co_admins),
        std::pair(toAdminText, ClanRoles::admins)})
    label->text = Format(Texts::clanInfo_members_toRole(), Texts::GetClanRole(role));

  // Only members with a higher role can remove a member. Only the leader can change roles.
  const ClanRoles memberRole = member.GetRole();
  const ClanRoles myRole =
      ClanComponent::IsMyClan(clanId) ? (*ClanComponent::Data)->MyRole() : ClanRoles::members;
  const bool isLeader = myRole == ClanRoles::admins;
  kickoutObject->SetActive(myRole != ClanRoles::members && myRole < memberRole);
  rolesObject->SetActive(isLeader && memberRole != ClanRoles::admins);
  toMemberButton->SetActive(isLeader && memberRole == ClanRoles::co_admins);
  toAdminButton->SetActive(isLeader && memberRole == ClanRoles::co_admins);
  toCo_adminButton->SetActive(isLeader && memberRole == ClanRoles::members);
  PlaceAtRow(Object(), rowPosition);
}

void ClanMemberTooltip::OnProfileButtonClicked() {
  Close();
  OpenProfile(m_member.MasterId, {ProfilePopupCaller::Types::ClanMemberTooltip, m_clanId});
}

// ---- Removing a member

void ClanMemberTooltip::OnKickoutButtonClicked() {
  AskToRemoveMember(Texts::clan_Popup_kickoutTitle(), Texts::clan_Popup_kickoutBody(),
                    ClanComponent::Kickout);
}
void ClanMemberTooltip::OnBanButtonClicked() {
  AskToRemoveMember(Texts::clan_Popup_banTitle(), Texts::clan_Popup_banBody(), ClanComponent::Ban);
}

void ClanMemberTooltip::AskToRemoveMember(std::string_view title, std::string_view question,
                                          Operation operation) {
  AskForConfirmation(title, Format(question, nickNameLabel->text.GetDisplayedText()), this, [=, this] {
    RunClanRequest([=, this](auto... callbacks) { return operation(m_member, callbacks...); },
                   [self = Ref<Popup>(this), id = m_member.Entity.Id] {
                     Spotlight::sceneCommand()->EventBus().Input(EventSourceTypes::RemovedClanMember, id);
                     CloseSafely(self.Get());
                   },
                   {{ClanErrorCode::MembersDenied, Texts::clanError_membersCannotKickout},
                    {ClanErrorCode::AdminDenied, Texts::clanError_kickoutAdminNotAvailable}});
  });
}

// ---- Roles

void ClanMemberTooltip::OnToMemberButtonClicked() {
  ChangeRole(ClanRoles::members, ClanComponent::Co_adminToMember);
}
void ClanMemberTooltip::OnToCo_adminButtonClicked() {
  ChangeRole(ClanRoles::co_admins, ClanComponent::MemberToCo_admin);
}
void ClanMemberTooltip::OnToAdminButtonClicked() {
  ChangeRole(ClanRoles::admins, ClanComponent::Co_adminToAdmin);
}

void ClanMemberTooltip::ChangeRole(ClanRoles newRole, Operation operation) {
  std::string question = Format(Texts::clan_Popup_changeRoleBody(), nickNameLabel->text.GetDisplayedText(),
                                Texts::GetClanRole(m_member.GetRole()), Texts::GetClanRole(newRole));
  if (newRole == ClanRoles::admins)  // the present leader becomes a co-leader
    question += "\n(" +
                Format(Texts::clan_Popup_warning_handOverAdmin(), Texts::GetClanRole(ClanRoles::co_admins)) +
                ")";
  AskForConfirmation(Texts::clan_Popup_changeRoleTitle(), question, this, [=, this] {
    RunClanRequest([=, this](auto... callbacks) { return operation(m_member, callbacks...); },
                   [self = Ref<Popup>(this)] { CloseSafely(self.Get()); });
  });
}

void ClanMemberTooltip::Preview() {
  Bind("", {.RoleId = "co_admins", .player = {{.nickname = "Mira"}}}, Object().WorldPosition());
  for (SceneObject* shown :
       {rolesObject.Get(), kickoutObject.Get(), toMemberButton.Get(), toAdminButton.Get()})
    shown->SetActive(true);
}
void ClanMemberTooltip::PreviewLeader() {
  Bind("", {.RoleId = "admins", .player = {{.nickname = "Mira"}}}, Object().WorldPosition());
}

}  // namespace Viza
