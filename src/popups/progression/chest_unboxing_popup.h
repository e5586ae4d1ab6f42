#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "popups/rewards/collected_rewards.h"

namespace Viza {

/// Shows chests one after another with what lay in them.
class ChestUnboxingPopup : public FullPopup {
 public:
  void SetContents(std::vector<ChestUnboxingContentParam> contents);
  void OnCreated() override;
  /// The next chest; after the last one the popup closes.
  void OnNextPressed();
  void Preview();

 private:
  void ShowChest();

  Ref<Image> chestImage;
  Ref<Label> titleText, contentText;
  std::vector<ChestUnboxingContentParam> m_contents;
  std::size_t m_shown = 0;
  COMPONENT(ChestUnboxingPopup, FullPopup, chestImage, titleText, contentText, OnNextPressed, Preview)
};

}  // namespace Viza
