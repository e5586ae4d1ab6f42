#pragma once
#include "core/components/clan_badge.h"
#include "core/popups/popup.h"
#include "core/scenes/scene_event_bus.h"
#include "engine/draw/canvas_group.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "player/clans/clan_data.h"

namespace Viza {

class ClanMemberScrollList;
class TabGroup;

/// Who offers a clan to the player hears by this whether he has joined it, or applied.
struct IJoinClanHandlers {
  virtual void Joined() = 0;
  virtual void Applied() = 0;

 protected:
  ~IJoinClanHandlers() = default;
};

/// A clan with its members, and what the player can do there: join or apply where it was offered to him;
/// leave and manage his own.
class ClanInformationPopup : public Popup {
 public:
  void Bind(const SharedClan& clan, const Ref<IJoinClanHandlers>& handlers = {});
  void Refresh() { Bind(m_clan, m_joinClanHandlers); }
  const SharedClan& Clan() const { return m_clan; }

  void OpenByManager() override;
  void CloseByManager() override;
  void Preview();
  void PreviewOffered();
  void PreviewMenu();

 private:
  void ShowActions();
  void ShowMemberCount();
  void ShowApplications();
  bool IsMine() const;
  /// The player is its leader, or one of the co-leaders.
  bool CanManage() const { return IsMine() && m_clan->MyRole() != ClanRoles::members; }

  std::function<void(ClanErrorCode)> RefreshAfterRefusal();  // after a refusal
  void OnJoinButtonClicked();
  void OnApplyButtonClicked();
  void OnLeaveButtonClicked();
  void OnEditButtonClicked();
  void CloseEditPanel();
  void OnEditInformationButtonClicked();
  void OnManageApplicationsClicked();
  void OnManageBlocksClicked();
  void OnDeleteButtonClicked();

  Ref<ClanBadge> badge;
  Ref<Label> nameLabel, noticeLabel, activePointsLabel, l10nLabel, requiredTrophiesLabel, memberCountLabel,
      applyText;
  Ref<TabGroup> tabGroup;  // the members, and what is still to come
  Ref<ClanMemberScrollList> memberScrollList;
  Ref<Button> joinButton, applyButton, leaveButton, editMenuButton;
  Ref<SceneObject> editPanel;                        // the menu of those who manage the clan
  Ref<CanvasGroup> leadersMenu;                      // what only the leader may choose there
  std::vector<Ref<SceneObject>> applicationReddots;  // somebody waits to be accepted
  SharedClan m_clan;
  Ref<IJoinClanHandlers> m_joinClanHandlers;
  std::vector<SceneEventSubscribeKey> m_subscribeKeys;
  COMPONENT(ClanInformationPopup, Popup, badge, nameLabel, noticeLabel, activePointsLabel, l10nLabel,
            requiredTrophiesLabel, memberCountLabel, applyText, tabGroup, memberScrollList, joinButton,
            applyButton, leaveButton, editMenuButton, editPanel, leadersMenu, applicationReddots,
            OnJoinButtonClicked, OnApplyButtonClicked, OnLeaveButtonClicked, OnEditButtonClicked,
            CloseEditPanel, OnEditInformationButtonClicked, OnManageApplicationsClicked,
            OnManageBlocksClicked, OnDeleteButtonClicked, Preview, PreviewOffered, PreviewMenu)
};

/// Opens a clan that the player has tapped somewhere; it is fetched unless that was done minutes ago.
void OpenClan(const EntityKey& clan, const std::string& name, const Ref<IJoinClanHandlers>& handlers = {},
              const std::function<void()>& onOpened = {});

}  // namespace Viza
