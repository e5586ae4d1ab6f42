#include "popups/clans/clan_member_view.h"

#include <algorithm>

#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/backend/clan_component.h"
#include "player/clans/chat_manager.h"
#include "popups/clans/clan_member_tooltip.h"
#include "texts/clans.h"
#include "texts/text_formats.h"
#include "texts/text_getter.h"
#include "widgets/ranks/rank_pictures.h"

namespace Viza {

REGISTER_COMPONENT(ClanMemberView);

void ClanMemberView::Bind(int index, const std::string& clanId, const ClanMember& member) {
  m_clanId = clanId;
  m_member = member;
  const PlayerData_Player player = member.player.value_or(PlayerData_Player{});
  background->sprite = RankPictures::Row(index + 1, CheckItsMe(member));
  numberImage->sprite = RankPictures::Medal(index + 1);
  numberLabel->text = ToText(index + 1);
  nicknameLabel->text = player.nickname;
  roleLabel->text = Texts::GetClanRole(member.RoleId);
  trophyLabel->text = Texts::GetCommonInt(player.battle_trophy);
  passQuorinObject->SetActive(member.PassQuori);
  onlineIcon->SetActive(IsOnline());
  ShowLastLogin(member.GetLastLoginDays());
}

/// Whether the member is online. Always false for members of other clans, as their status is unknown.
bool ClanMemberView::IsOnline() const {
  if (!ClanComponent::IsMyClan(m_clanId)) return false;
  const std::vector<std::string> online = ChatManager::instance()->Subscribers(m_clanId);
  return std::ranges::find(online, m_member.MasterId) != online.end();
}

/// Shows how long the member has been away, if at least five days.
void ClanMemberView::ShowLastLogin(int days) {
  struct Look {
    int minDays;
    Texts::TextGetter text;
    int daysPerUnit;
    Colour colour;
  };
  static const Look kLastLoginLooks[] = {
      {360, Texts::clanInfo_members_lastLogin_overYears, 360, Colour::FromBytes(0xC4, 0x29, 0x1B)},
      {30, Texts::clanInfo_members_lastLogin_month, 30, Colour::FromBytes(0xE8, 0x8A, 0x00)},
      {5, Texts::clanInfo_members_lastLogin_days, 1, Colour::FromBytes(0x6A, 0x52, 0xBE)},
  };
  const auto* look =
      std::ranges::find_if(kLastLoginLooks, [=](const Look& one) { return days >= one.minDays; });
  const bool isAway = look != std::end(kLastLoginLooks);
  lastLoginPanel->Object().SetActive(isAway);
  if (!isAway) return;
  lastLoginPanel->colour = look->colour;
  lastLoginLabel->text = Format(look->text(), days / look->daysPerUnit);
}

void ClanMemberView::OnTapped() {
  constexpr int kCoverAlpha = 64;
  Spotlight::sceneCommand()->OpenPopup<ClanMemberTooltip>(
      [this](ClanMemberTooltip& tooltip) { tooltip.Bind(m_clanId, m_member, Object().WorldPosition()); },
      PopupManager::kOrderInFront, kCoverAlpha);
}

void ClanMemberView::Preview() {
  Bind(0, "",
       {.MasterId = "another",
        .Entity = {"another", ""},
        .RoleId = "co_admins",
        .player = {{.nickname = "Mira", .battle_trophy = 1'284}},
        .PassQuori = true,
        .LastLogin = "2020-01-01T00:00:00+00:00"});
  onlineIcon->SetActive(true);
}

}  // namespace Viza
