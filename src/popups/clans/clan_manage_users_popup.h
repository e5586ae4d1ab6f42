#pragma once
#include "core/popups/popup.h"
#include "core/scenes/scene_event_bus.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "records/clans/clan_records.h"

namespace Viza {

class ClanManageUserScrollList;

/// Lists players who have applied to the clan, or who are banned from it. The player selects some of them and
/// then presses a button. The popup closes when the player loses the right to manage the clan.
class ClanManageUsersPopup : public Popup {
 public:
  using Users = std::vector<ClanManageUser>;
  struct Args {
    std::string_view title;
    Users users;
    // Accepts a single player. If it is empty, there is no accept button.
    std::function<void(const ClanManageUser&)> acceptUser;
    std::string_view deleteButtonText;
    std::function<void(const Users&)> removeUsers;
  };
  void Bind(Args args);
  /// Removes the players from the list.
  void RemoveFromList(const Users& users);

  void OpenByManager() override;
  void CloseByManager() override;
  void Preview();
  void PreviewEmpty();

 private:
  void SetEditMode(bool on);
  void ShowButtons();
  void OnAcceptClicked();
  void OnDeleteClicked();
  void OnSelectButtonClicked() { SetEditMode(true); }
  void OnCancelButtonClicked() { SetEditMode(false); }

  Ref<ClanManageUserScrollList> userScrollList;
  Ref<Label> titleLabel, usersLabel, deleteLabel;
  Ref<Button> selectButton, cancelButton, acceptButton, deleteButton;
  Ref<SceneObject> emptyMessage;
  Args m_args;
  std::vector<SceneEventSubscribeKey> m_subscribeKeys;
  COMPONENT(ClanManageUsersPopup, Popup, userScrollList, titleLabel, usersLabel, deleteLabel, selectButton,
            cancelButton, acceptButton, deleteButton, emptyMessage, OnAcceptClicked, OnDeleteClicked,
            OnSelectButtonClicked, OnCancelButtonClicked, Preview, PreviewEmpty)
};

void OpenClanApplications(const std::vector<ClanApplicationUser>& users);
/// Lists the banned players, so that they can be unblocked.
void OpenClanBlocks(const std::vector<ClanBlockUser>& users);

}  // namespace Viza
