#pragma once
#include <limits>
#include <vector>

#include "engine/ui/scroll_view.h"

namespace Viza {

class FScrollItem;

/// A short list that the player views item by item. Each item is informed how near it is to the middle, and
/// counts as viewed once it has been close.
class FScrollRect : public ScrollView {
 public:
  Event<> OnItemViewed, OnAllItemViewed;

  /// Registers the items that are in the content now. Call this after adding items.
  void Init();
  /// Destroys the items and scrolls back to the start.
  void Clear();
  /// Scrolls until the item is in the middle.
  void SetFocus(int index);
  /// Returns the index of the item nearest to the middle. `ahead` moves this point further along the list, in
  /// canvas units.
  int FindNearestItem(float ahead = 0) const;

  int ViewedCount() const { return m_viewedCount; }
  bool AllItemViewed() const { return m_viewedCount == static_cast<int>(scrollItems.size()); }

  void OnDragEnd(PointerEvent& event) override;
  void OnLateFrame() override;

 private:
  void PadEndsToCentreItems();
  void SnapToNearest();
  float DistanceFromMiddle(const FScrollItem& item) const;
  void SatisfiedViewCondition();  // called when an item is viewed for the first time

  static constexpr float kNoPosition = std::numeric_limits<float>::lowest();
  std::vector<Ref<FScrollItem>> scrollItems;
  float m_prevPosition = kNoPosition;
  int m_viewedCount = 0;
  COMPONENT(FScrollRect, ScrollView, OnItemViewed, OnAllItemViewed)
};

}  // namespace Viza
