/*
 * Declares the mailbox popup and what it remembers between calls: the listed items, the position
 * of the menu button and the timer for remaining times. SetPopup starts a new list, and Show then
 * changes it in place until the next SetPopup.
 */
#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "records/inbox.h"
#include "rules/time_helper.h"

namespace Viza {

class InboxItem;
// A scoped enum declared without a type is based on int, so it can be passed by value here without
// its values being known.
enum class MailReadType;
enum class InboxItemType;

/// The mailbox: letters from the server, and the gifts in them.
class InboxPopup : public Popup {
 public:
  /// Shows the letters. Rewards that arrive after the popup was closed fly from `menuBoxButtonPos`.
  void SetPopup(const Inbox& inbox, Vec2 menuBoxButtonPos = {});
  void OnClickRefresh();
  void OnClickClaimAll();

  void OnCreated() override;
  void OnFrame() override;
  void Preview();
  void PreviewEmpty() { SetPopup({}); }

 private:
  void Show(const Inbox& inbox);
  void AddOrUpdateItem(InboxItemType type, const Mail& mail);
  // Returns null if no listed item has this id. The next SetPopup destroys the item, so the
  // pointer mustn't be kept.
  InboxItem* FindItem(const std::string& mailId) const;
  void OnClickExpand(InboxItem& target);
  void ScrollIntoView(const SceneObject& letter);
  // `mailId` is empty when all letters are claimed.
  void Claim(MailReadType type, const std::string& mailId, Vec2 effectFrom);
  void UpdateRemainingTimes();

  Ref<Label> refreshTimerValue;
  Ref<Button> claimAllButton;
  Ref<SceneObject> itemBase, emptyMessage, refreshPendingCover;
  Ref<ScrollView> scroll;
  TemplateName row;
  // Holds one item for each listed mail id, in order of creation. On screen, new items go to the
  // top instead.
  std::vector<Ref<InboxItem>> m_items;
  Vec2 m_menuButtonPosition;
  TimeHelper::SecondTicker m_updateTimer;
  COMPONENT(InboxPopup, Popup, refreshTimerValue, claimAllButton, itemBase, emptyMessage, refreshPendingCover,
            scroll, row, OnClickRefresh, OnClickClaimAll, Preview, PreviewEmpty)
};

}  // namespace Viza
