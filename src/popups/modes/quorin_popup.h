#pragma once
#include "core/popups/popup.h"
#include "core/scenes/quorin_popup_flow.h"
#include "engine/draw/label.h"
#include "widgets/badges/red_badge.h"

namespace Viza {

class DungeonList;
class EventPrivateMirrorMode;
class TabGroup;

/// The game modes other than the normal duel: a tab for dungeons, and one for co-op games, mirror duels and
/// games with a friend.
class QuorinPopup : public Popup {
 public:
  /// Updates the popup and selects the tab of dungeons. The initial position of the dungeon list depends on
  /// `flow`.
  void SetFlow(const QuorinPopupFlow& flow);
  void OnCreated() override;
  void CloseByManager() override;
  void Preview();
  void PreviewTimeLimitedDungeons();
  void PreviewClassic();

 private:
  void OnDungeonTabSelected();
  void OnMirrorClicked();
  void OnMirrorInfoClicked();
  void OnFriendClicked();
  void OnQuorinChestClicked();
  void OnInventoryClicked();
  void BindBottoms();  // updates the tickets and the buttons at the bottom

  Ref<TabGroup> tabGroup;
  Ref<DungeonList> dungeons;
  Ref<EventPrivateMirrorMode> privateMirrorMode;
  Ref<Label> titleText, quorinChestTicketLabel;
  Ref<Label> holdingTicketCount, price, prizeDiamondAmount;  // shown for mirror duels
  Ref<Animator> quorinChestAnimator, inventoryAnimator;      // for the buttons at the bottom
  Ref<RedBadge> inventoryBadge;
  COMPONENT(QuorinPopup, Popup, tabGroup, dungeons, privateMirrorMode, titleText, quorinChestTicketLabel,
            holdingTicketCount, price, prizeDiamondAmount, quorinChestAnimator, inventoryAnimator,
            inventoryBadge, OnDungeonTabSelected, OnMirrorClicked, OnMirrorInfoClicked, OnFriendClicked,
            OnQuorinChestClicked, OnInventoryClicked, Preview, PreviewTimeLimitedDungeons, PreviewClassic)
};

}  // namespace Viza
