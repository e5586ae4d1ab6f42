#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "player/backend/clan_component.h"

namespace Viza {

/// A menu of actions for a member of a clan. It opens at the height of the member's row.
class ClanMemberTooltip : public Popup {
 public:
  void Bind(const std::string& clanId, const ClanMember& member, Vec2 rowPosition);
  void Preview();
  void PreviewLeader();

 private:
  /// An operation of the ClanComponent on a member.
  using Operation = Routine (*)(ClanMember, std::function<void()>, ClanComponent::OnFailed);

  void OnProfileButtonClicked();
  void OnKickoutButtonClicked();
  void OnBanButtonClicked();
  void OnToMemberButtonClicked();
  void OnToCo_adminButtonClicked();
  void OnToAdminButtonClicked();
  // These act after the player has confirmed it.
  void AskToRemoveMember(std::string_view title, std::string_view question, Operation operation);
  void ChangeRole(ClanRoles newRole, Operation operation);

  Ref<Label> nickNameLabel, toMemberText, toCo_adminText, toAdminText;
  Ref<SceneObject> rolesObject, kickoutObject, toMemberButton, toCo_adminButton, toAdminButton;
  std::string m_clanId;
  ClanMember m_member;
  COMPONENT(ClanMemberTooltip, Popup, nickNameLabel, toMemberText, toCo_adminText, toAdminText, rolesObject,
            kickoutObject, toMemberButton, toCo_adminButton, toAdminButton, OnProfileButtonClicked,
            OnKickoutButtonClicked, OnBanButtonClicked, OnToMemberButtonClicked, OnToCo_adminButtonClicked,
            OnToAdminButtonClicked, Preview, PreviewLeader)
};

}  // namespace Viza
