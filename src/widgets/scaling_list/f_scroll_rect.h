#pragma once
#include <limits>
#include <vector>

#include "engine/ui/scroll_view.h"

namespace Viza {

class FScrollItem;

/// A short list that is looked through item by item: each learns how near it is to the middle, and counts as
/// viewed once it has come close.
class FScrollRect : public ScrollView {
 public:
  Event<> OnItemViewed, OnAllItemViewed;

  /// Begins with the items that lie in the content now.
  void Init();
  /// Destroys them and goes back to the start.
  void Clear();
  /// Glides until the item is in the middle.
  void SetFocus(int index);
  /// The item nearest to the middle, or to a place so far on.
  int Nearest(float ahead = 0) const;

  int ViewedCount() const { return m_viewedCount; }
  bool AllItemViewed() const { return m_viewedCount == static_cast<int>(scrollItems.size()); }

  void OnDragEnd(PointerEvent& event) override;
  void OnLateFrame() override;

 private:
  void FitEnds();
  void Settle();
  float FromMiddle(const FScrollItem& item) const;
  void SatisfiedViewCondition();

  static constexpr float kNever = std::numeric_limits<float>::lowest();
  std::vector<Ref<FScrollItem>> scrollItems;
  float m_prevPosition = kNever;
  int m_viewedCount = 0;
  COMPONENT(FScrollRect, ScrollView, OnItemViewed, OnAllItemViewed)
};

}  // namespace Viza
