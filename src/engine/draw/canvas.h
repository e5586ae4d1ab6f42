#pragma once
#include "engine/component_type.h"
#include "engine/draw/sorting.h"

namespace Engine {

/// Draws the interface objects below it as one unit. A disabled canvas draws nothing and takes no touches;
/// those inside it that have an order of their own go on.
///
/// A canvas without a canvas above it fills the window: 1920 units high and as wide as the window asks for.
/// In a window so narrow that popups would stand over its edges it keeps its least width and gets higher. One
/// inside another is drawn in its place in the tree until it gets an order of its own.
class Canvas : public Component {
 public:
  static constexpr float kHeight = 1920, kLeastWidth = 1080;
  static constexpr float kUnitsPerWorldUnit = 192;

  bool overridesOrder = false;
  int order = 0;
  SortingLayer layer = SortingLayer::UI;
  bool takesTouches = true;

  /// Gives it an order of its own, whatever its parents have.
  void SetOrder(int newOrder) {
    overridesOrder = true;
    order = newOrder;
  }
  /// No canvas lies above it.
  bool IsOutermost() const;
  /// The canvas that an object is drawn by; none outside the interface.
  static Canvas* Of(const SceneObject& object);

  /// Gives an outermost canvas the window's size.
  void FitWindow();
  void OnCreated() override;
  void OnEnabled() override { FitWindow(); }
  void OnDestroyed() override;
  COMPONENT(Canvas, Component, overridesOrder, order, layer, takesTouches)
};

/// Part of each frame, before its layout: windows and cameras change.
void FitCanvases();

}  // namespace Engine
