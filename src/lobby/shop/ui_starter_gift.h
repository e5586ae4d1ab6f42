#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/slider.h"

namespace Viza {

class ShopRewardIcon;

/// One of a beginner's first gifts, with the main quest that gives it and whether it was claimed.
class UIStarterGiftItem : public Component {
 public:
  /// Shows the gift of the main quest with this index. Returns false if there is no such quest.
  bool Init(std::size_t index);
  bool IsClaimed() const { return _isClaimed; }

 private:
  Ref<Label> _titleText, _statusText;
  Ref<Image> _statusBG;
  Ref<ShopRewardIcon> _rewardIcon;
  bool _isClaimed = false;
  COMPONENT(UIStarterGiftItem, Component, _titleText, _statusText, _statusBG, _rewardIcon)
};

/// Shows a beginner's first gifts, and how many of them were claimed. A section for the shop, which doesn't
/// contain it yet.
class UIStarterGift : public Component {
 public:
  static constexpr int STARTER_GIFT_PROGRESS_MAX = 5;

  void Init();
  void Preview();

 private:
  Ref<Slider> _slider;
  Ref<Label> _progressText;
  std::vector<Ref<UIStarterGiftItem>> _items;
  COMPONENT(UIStarterGift, Component, _slider, _progressText, _items, Preview)
};

}  // namespace Viza
