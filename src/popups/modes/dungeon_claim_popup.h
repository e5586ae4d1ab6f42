#pragma once
#include <functional>
#include <span>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "popups/modes/dungeon_entries.h"

namespace Viza {

class DungeonRewards;

/// Selects the picture of the chest: Stage for a floor of a chapter, Chapter for the other rewards.
DEFINE_ENUM(DungeonRewardType, Stage, Chapter)

/// Shows the rewards of a dungeon or chapter, and lets the player claim them.
class DungeonClaimPopup : public Popup {
 public:
  /// Coins and other amounts that the player claims fly from `rewardButton` to their counters.
  static void Open(const DungeonEntry& entry, SceneObject& rewardButton);
  /// If `claim` is empty, the rewards are only shown.
  void SetPopupReward(std::string_view title, DungeonRewardType type,
                      std::span<const MailReward> shownRewards, std::function<void()> claim);
  void Preview();
  void PreviewChapter();

 private:
  void OnClaimButtonPressed();

  Ref<Image> mainImage;
  Ref<Label> titleText, confirmText;
  Ref<DungeonRewards> rewards;
  std::function<void()> m_onClaim;
  COMPONENT(DungeonClaimPopup, Popup, mainImage, titleText, confirmText, rewards, OnClaimButtonPressed,
            Preview, PreviewChapter)
};

}  // namespace Viza
