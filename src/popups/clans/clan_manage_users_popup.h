#pragma once
#include "core/popups/popup.h"
#include "core/scenes/scene_event_bus.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "records/clans/clan_records.h"

namespace Viza {

class ClanManageUserScrollList;

/// Players whom the clan decides about: who wants to join, or whom it keeps out. Some are selected, then one
/// of two buttons says what becomes of them. It closes when the player may decide no longer.
class ClanManageUsersPopup : public Popup {
 public:
  using Users = std::vector<ClanManageUser>;
  struct Args {
    std::string_view title;
    Users users;
    std::function<void(const ClanManageUser&)> onAccepted;  // one at a time; absent: nobody can be
    std::string_view deleteTitle;
    std::function<void(const Users&)> onDeleted;
  };
  void Bind(Args args);
  /// Takes these off the list: it is decided about them.
  void Deleted(const Users& users);

  void OpenByManager() override;
  void CloseByManager() override;
  void Preview();
  void PreviewEmpty();

 private:
  void SetEditMode(bool on);
  void ShowButtons();
  void OnAccept();
  void OnDelete();
  void OnSelectButtonClicked() { SetEditMode(true); }
  void OnCancelButtonClicked() { SetEditMode(false); }

  Ref<ClanManageUserScrollList> userScrollList;
  Ref<Label> titleLabel, usersLabel, deleteLabel;
  Ref<Button> selectButton, cancelButton, acceptButton, deleteButton;
  Ref<SceneObject> nobody;
  Args m_args;
  std::vector<SceneEventSubscribeKey> m_subscribeKeys;
  COMPONENT(ClanManageUsersPopup, Popup, userScrollList, titleLabel, usersLabel, deleteLabel, selectButton,
            cancelButton, acceptButton, deleteButton, nobody, OnAccept, OnDelete, OnSelectButtonClicked,
            OnCancelButtonClicked, Preview, PreviewEmpty)
};

/// Lists those who wait to join.
void OpenClanApplications(const std::vector<ClanApplicationUser>& users);
/// Lists those who may not join again until they are taken off the list.
void OpenClanBlocks(const std::vector<ClanBlockUser>& users);

}  // namespace Viza
