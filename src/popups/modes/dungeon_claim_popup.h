#pragma once
#include <functional>
#include <span>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "popups/modes/dungeon_entries.h"

namespace Viza {

class DungeonRewards;

/// Which chest stands for a reward: that of one dungeon, or of all that belong together.
DEFINE_ENUM(DungeonRewardType, Stage, Chapter)

/// Shows what a dungeon has brought, and hands it over.
class DungeonClaimPopup : public Popup {
 public:
  /// What is claimed flies from `shownAt`.
  static void Open(const DungeonEntry& entry, SceneObject& shownAt);
  /// Without a claim step it only shows.
  void SetPopupReward(std::string_view title, DungeonRewardType type, std::span<const MailReward> given,
                      std::function<void()> claim);
  void Preview();
  void PreviewOfChapter();

 private:
  void OnClaimButtonPressed();

  Ref<Image> mainImage;
  Ref<Label> titleText, confirmText;
  Ref<DungeonRewards> rewards;
  std::function<void()> m_onClaim;
  COMPONENT(DungeonClaimPopup, Popup, mainImage, titleText, confirmText, rewards, OnClaimButtonPressed,
            Preview, PreviewOfChapter)
};

}  // namespace Viza
