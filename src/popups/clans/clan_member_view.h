#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "player/clans/clan_data.h"

namespace Viza {

/// A row in a clan's list of members. Tapping it opens a menu of actions.
class ClanMemberView : public Component {
 public:
  void Bind(int index, const std::string& clanId, const ClanMember& member);
  void OnTapped();
  void Preview();

 private:
  bool IsOnline() const;
  void ShowLastLogin(int days);

  Ref<Image> background, numberImage, lastLoginPanel;
  Ref<Label> numberLabel, nicknameLabel, roleLabel, trophyLabel, lastLoginLabel;
  Ref<SceneObject> passQuorinObject, onlineIcon;
  std::string m_clanId;
  ClanMember m_member;
  COMPONENT(ClanMemberView, Component, background, numberImage, lastLoginPanel, numberLabel, nicknameLabel,
            roleLabel, trophyLabel, lastLoginLabel, passQuorinObject, onlineIcon, OnTapped, Preview)
};

}  // namespace Viza
