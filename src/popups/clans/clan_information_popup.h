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

/// Implemented by components that offer clans to the player. They are notified when the player has joined a
/// clan or applied to it.
struct IJoinClanHandlers {
  virtual void Joined() = 0;
  virtual void Applied() = 0;

 protected:
  ~IJoinClanHandlers() = default;
};

/// Shows a clan and its members. In the player's own clan, it has buttons to leave the clan and, for the
/// leader and co-leaders, to manage it. If Bind() received `handlers`, the player can join the displayed clan
/// or apply to it.
class ClanInformationPopup : public Popup {
 public:
  void Bind(const SharedClan& clan, const Ref<IJoinClanHandlers>& handlers = {});
  void Refresh() { Bind(m_clan, m_joinClanHandlers); }
  const SharedClan& Clan() const { return m_clan; }

  void OpenByManager() override;
  void CloseByManager() override;
  void Preview();
  void PreviewJoinable();
  void PreviewMenu();

 private:
  void ShowActionButtons();
  void ShowMemberCount();
  void ShowApplicationBadges();
  bool IsOwnClan() const;
  /// Whether the player is the leader or a co-leader of this clan.
  bool CanManage() const { return IsOwnClan() && m_clan->MyRole() != ClanRoles::members; }

  std::function<void(ClanErrorCode)> MakeRefusalHandler();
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
  Ref<TabGroup> tabGroup;  // the members, and a placeholder for a coming feature
  Ref<ClanMemberScrollList> memberScrollList;
  Ref<Button> joinButton, applyButton, leaveButton, editMenuButton;
  Ref<SceneObject> editPanel;                        // the menu for managing the clan
  Ref<CanvasGroup> leadersMenu;                      // the items for the leader only
  std::vector<Ref<SceneObject>> applicationReddots;  // shown while there are applications
  SharedClan m_clan;
  Ref<IJoinClanHandlers> m_joinClanHandlers;
  std::vector<SceneEventSubscribeKey> m_subscribeKeys;
  COMPONENT(ClanInformationPopup, Popup, badge, nameLabel, noticeLabel, activePointsLabel, l10nLabel,
            requiredTrophiesLabel, memberCountLabel, applyText, tabGroup, memberScrollList, joinButton,
            applyButton, leaveButton, editMenuButton, editPanel, leadersMenu, applicationReddots,
            OnJoinButtonClicked, OnApplyButtonClicked, OnLeaveButtonClicked, OnEditButtonClicked,
            CloseEditPanel, OnEditInformationButtonClicked, OnManageApplicationsClicked,
            OnManageBlocksClicked, OnDeleteButtonClicked, Preview, PreviewJoinable, PreviewMenu)
};

/// Opens the popup of a clan, and loads the clan if necessary.
void OpenClan(const EntityKey& clan, const std::string& name, const Ref<IJoinClanHandlers>& handlers = {},
              const std::function<void()>& onOpened = {});

}  // namespace Viza
