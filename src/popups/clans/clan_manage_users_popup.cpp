#include "popups/clans/clan_manage_users_popup.h"

#include "popups/clans/clan_manage_user_scroll_list.h"
#include "popups/clans/clan_request.h"
#include "texts/clans.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(ClanManageUsersPopup);

void ClanManageUsersPopup::OpenByManager() {
  Popup::OpenByManager();
  const auto closeUnlessManager = [this] {
    if (!ClanComponent::Joined() || (*ClanComponent::Data)->MyRole() == ClanRoles::members) Close();
  };
  SceneEventBus& bus = Spotlight::sceneCommand()->EventBus();
  m_subscribeKeys = {
      bus.Subscribe(EventSourceTypes::UpdatedClan, [=](const std::any&) { closeUnlessManager(); }),
      bus.Subscribe(EventSourceTypes::LeftClan, closeUnlessManager)};
}

void ClanManageUsersPopup::CloseByManager() {
  Popup::CloseByManager();
  for (const SceneEventSubscribeKey& key : m_subscribeKeys)
    Spotlight::sceneCommand()->EventBus().Unsubscribe(key);
  m_subscribeKeys.clear();
}

void ClanManageUsersPopup::Bind(Args args) {
  m_args = std::move(args);
  titleLabel->text = m_args.title;
  deleteLabel->text = m_args.deleteButtonText;
  userScrollList->SetPosition(0);
  userScrollList->Data.ResetItems(m_args.users);
  userScrollList->SelectionChanged.RemoveCodeHandlers();
  userScrollList->SelectionChanged.Add(this, &ClanManageUsersPopup::ShowButtons);
  SetEditMode(false);
}

void ClanManageUsersPopup::RemoveFromList(const Users& users) {
  for (const ClanManageUser& user : users) userScrollList->Remove(user.Entity.Id);
  SetEditMode(userScrollList->EditMode() && userScrollList->Data.Count() > 0);
}

void ClanManageUsersPopup::SetEditMode(bool on) { userScrollList->SetEditMode(on); }

void ClanManageUsersPopup::ShowButtons() {
  const int count = userScrollList->Data.Count();
  const auto selected = userScrollList->SelectedUsers().size();
  const bool isSelecting = userScrollList->EditMode();
  usersLabel->text = Texts::GetCommonInt(count);
  emptyMessage->SetActive(count == 0);
  selectButton->Object().SetActive(!isSelecting);
  selectButton->interactable = count > 0;
  cancelButton->Object().SetActive(isSelecting);
  acceptButton->Object().SetActive(selected > 0 && m_args.acceptUser);
  acceptButton->interactable = selected == 1;
  deleteButton->Object().SetActive(selected > 0);
}

void ClanManageUsersPopup::OnAcceptClicked() {
  const Users selected = userScrollList->SelectedUsers();
  if (selected.size() == 1) m_args.acceptUser(selected.front());
}
void ClanManageUsersPopup::OnDeleteClicked() { m_args.removeUsers(userScrollList->SelectedUsers()); }

// ---- Opening the popup, and previews

/// Converts the users to the type that ClanComponent expects.
template <class User>
static std::vector<User> ConvertUsers(const std::vector<ClanManageUser>& users) {
  std::vector<User> result(users.size());
  for (std::size_t i = 0; i < users.size(); ++i) static_cast<ClanManageUser&>(result[i]) = users[i];
  return result;
}

void OpenClanApplications(const std::vector<ClanApplicationUser>& users) {
  using Users = ClanManageUsersPopup::Users;
  Spotlight::sceneCommand()->OpenPopup<ClanManageUsersPopup>([&](ClanManageUsersPopup& popup) {
    const auto done = [=, self = Ref<ClanManageUsersPopup>(&popup)](const Users& removed) {
      ClanComponent::Refresh();
      if (self) self->RemoveFromList(removed);
    };
    const auto accept = [done](const ClanManageUser& user) {
      RunClanRequest(
          [&](auto... callbacks) {
            return ClanComponent::Accept(ConvertUsers<ClanApplicationUser>({user}).front(), callbacks...);
          },
          [=] { done({user}); }, {{ClanErrorCode::JoinedAlready, Texts::clanError_applicantJoinedAlready}},
          [=](ClanErrorCode reason) {
            using enum ClanErrorCode;
            // With these errors, the application no longer exists.
            if (reason == JoinedAlready || reason == ArgumentException) done({user});
          });
    };
    const auto reject = [done, owner = &popup](const Users& selected) {
      AskForConfirmation(
          Texts::clan_manageUserPopup_reject(), Texts::clan_Popup_rejectApplicationsBody(), owner, [=] {
            RunClanRequest(
                [&](auto... callbacks) {
                  return ClanComponent::Rejects(ConvertUsers<ClanApplicationUser>(selected), callbacks...);
                },
                [=] { done(selected); });
          });
    };
    popup.Bind({Texts::clan_manageUserPopup_applicationTitle(), Users(users.begin(), users.end()), accept,
                Texts::clan_manageUserPopup_reject(), reject});
  });
}

void OpenClanBlocks(const std::vector<ClanBlockUser>& users) {
  using Users = ClanManageUsersPopup::Users;
  Spotlight::sceneCommand()->OpenPopup<ClanManageUsersPopup>([&](ClanManageUsersPopup& popup) {
    const auto unblock = [self = Ref<ClanManageUsersPopup>(&popup)](const Users& selected) {
      RunClanRequest(
          [&](auto... callbacks) {
            return ClanComponent::Unblocks(ConvertUsers<ClanBlockUser>(selected), callbacks...);
          },
          [=] {
            if (self) self->RemoveFromList(selected);
          });
    };
    popup.Bind({Texts::clan_manageUserPopup_banTitle(),
                Users(users.begin(), users.end()),
                {},
                Texts::clanInfo_delete(),
                unblock});
  });
}

void ClanManageUsersPopup::Preview() {
  Users users;
  for (const char* name : {"Mira", "Jun", "Αλέξης", "Würfelkönigin", "Олег"})
    users.push_back(
        {.Entity = {name, ""},
         .player = {{.nickname = name, .battle_trophy = 900 + 120 * static_cast<int>(users.size())}}});
  Bind({Texts::clan_manageUserPopup_applicationTitle(), users, [](const ClanManageUser&) {},
        Texts::clan_manageUserPopup_reject(), [](const Users&) {}});
  SetEditMode(true);
  userScrollList->Toggle(1);
}
void ClanManageUsersPopup::PreviewEmpty() {
  Bind({.title = Texts::clan_manageUserPopup_banTitle(),
        .users = {},
        .acceptUser = {},
        .deleteButtonText = {},
        .removeUsers = {}});
}

}  // namespace Viza
