#pragma once
#include <functional>
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "records/inbox.h"

namespace Viza {

class MailGift;

DEFINE_ENUM(InboxItemType, None, Unread, Read, Deleted)

/// A letter in the mailbox. When expanded, it also shows its message and gifts. The mailbox handles its
/// buttons.
class InboxItem : public Component {
 public:
  std::function<void()> onExpandClicked, onClaim;

  void SetItem(InboxItemType type, const Mail& mail);
  void SetExpanded(bool expanded);
  void UpdateTimeLeft();

  const Mail& GetMail() const { return m_mail; }
  InboxItemType Type() const { return m_type; }
  bool IsExpanded() const { return expandedPanel->IsSelfActive(); }
  /// The position of the visible claim button, where the rewards start to fly.
  Vec2 ClaimButtonPosition() const;
  void Preview();

 private:
  void OnClickExpand() {
    if (onExpandClicked) onExpandClicked();
  }
  void OnClickClaim() {
    if (onClaim) onClaim();
  }
  void ShowState();

  Ref<Image> icon;
  Ref<Label> title, message, expiredAt;
  Ref<SceneObject> unreadBack, readBack, deletedBack, expandedPanel, rewardsHolder;
  Ref<SceneObject> shortClaimButton, expandClaimButton, shortAlreadyClaimedImage, expandAlreadyClaimedImage;
  std::vector<Ref<MailGift>> gifts;
  Mail m_mail;
  InboxItemType m_type{};
  COMPONENT(InboxItem, Component, icon, title, message, expiredAt, unreadBack, readBack, deletedBack,
            expandedPanel, rewardsHolder, shortClaimButton, expandClaimButton, shortAlreadyClaimedImage,
            expandAlreadyClaimedImage, gifts, OnClickExpand, OnClickClaim, Preview)
};

}  // namespace Viza
