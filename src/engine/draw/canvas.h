#pragma once
#include "engine/component_type.h"
#include "engine/draw/sorting.h"

namespace Engine {

/// Draws the interface objects inside it. A disabled canvas draws nothing and receives no touches, except for
/// canvases inside it that override their order.
///
/// A canvas that isn't inside another one fills the window: it is 1920 units high, and its width depends on
/// the window's shape. In narrow windows it keeps a width of 1080 units, so that popups fit, and becomes
/// higher. A canvas inside another one is drawn at its place in the tree, unless it overrides its order.
class Canvas : public Component {
 public:
  static constexpr float kMinHeight = 1920, kMinWidth = 1080;
  static constexpr float kUnitsPerWorldUnit = 192;

  bool overridesOrder = false;
  int order = 0;
  SortingLayer layer = SortingLayer::UI;
  bool takesTouches = true;

  /// Gives this canvas its own place in the drawing order, even if it is inside another canvas.
  void SetOrder(int newOrder) {
    overridesOrder = true;
    order = newOrder;
  }
  /// Whether it isn't inside another canvas.
  bool IsOutermost() const;
  /// Returns the nearest canvas at or above an object, or null outside the interface.
  static Canvas* Of(const SceneObject& object);

  /// Fits an outermost canvas to the window.
  void FitToWindow();
  void OnCreated() override;
  void OnEnabled() override { FitToWindow(); }
  void OnDestroyed() override;
  COMPONENT(Canvas, Component, overridesOrder, order, layer, takesTouches)
};

/// Fits the outermost canvases to the window. Called in each frame before the layout, because the window and
/// the camera can change.
void FitCanvases();

}  // namespace Engine
