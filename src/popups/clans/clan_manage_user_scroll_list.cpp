#include "popups/clans/clan_manage_user_scroll_list.h"

#include <algorithm>

#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(ClanManageUserScrollList);
REGISTER_COMPONENT(ClanManageUserView);

void ClanManageUserScrollList::SetEditMode(bool on) {
  m_editMode = on;
  std::vector<ClanManageUser> users = Data.All();
  for (ClanManageUser& user : users) user.Selected = false;
  Data.ResetItems(std::move(users));
  SelectionChanged.Raise();
}

std::vector<ClanManageUser> ClanManageUserScrollList::SelectedUsers() const {
  std::vector<ClanManageUser> selected;
  std::ranges::copy_if(Data.All(), std::back_inserter(selected), &ClanManageUser::Selected);
  return selected;
}

void ClanManageUserScrollList::Remove(const std::string& userId) {
  const auto& users = Data.All();
  const auto removedUser =
      std::ranges::find(users, userId, [](const ClanManageUser& u) { return u.Entity.Id; });
  if (removedUser != users.end()) Data.RemoveItems(static_cast<int>(removedUser - users.begin()));
}

void ClanManageUserScrollList::Toggle(int index) {
  if (!m_editMode) SetEditMode(true);
  ClanManageUser user = Data[index];
  if (!user.Selected && SelectedUsers().size() >= kMaxSelected) return;
  user.Selected = !user.Selected;
  Data.ReplaceItem(index, std::move(user));
  SelectionChanged.Raise();
}

void ClanManageUserScrollList::UpdateViewsHolder(ViewsHolder& holder) {
  holder.View<ClanManageUserView>().Bind(holder.itemIndex, *this);
}

void ClanManageUserView::Bind(int index, ClanManageUserScrollList& list) {
  m_index = index;
  m_list = &list;
  const ClanManageUser& user = list.Data[index];
  nicknameLabel->text = user.player ? user.player->nickname : "(no name)";
  trophyLabel->text = Texts::GetCommonInt(user.player ? user.player->battle_trophy : 0);
  selectToggle->SetActive(list.EditMode());
  selectedMark->SetActive(user.Selected);
}

}  // namespace Viza
