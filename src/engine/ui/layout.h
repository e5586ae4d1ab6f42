#pragma once
#include "engine/component_type.h"
#include "engine/draw/label.h"

namespace Engine {

/// A component that sets sizes or positions of objects in the layout phase, parents before children.
///
/// It calls Register() when it is enabled and Unregister() when it is disabled.
struct ILayout {
  /// Sets positions and sizes. Without `force`, a group with an unchanged layout doesn't move its children,
  /// because other code may be moving them.
  virtual void LayOut(bool force) = 0;

 protected:
  ~ILayout() = default;
  static void Register(ILayout* layout, const SceneObject& object);
  static void Unregister(ILayout* layout);
};

/// Lays out the object and its active descendants immediately, so that their sizes and positions can be read.
void RebuildLayout(SceneObject& object);
/// Runs the layouts of all active objects, parents before children. Called in each frame.
void RunLayout();

/// Returns the size that an object needs for its content if it may be `width` wide. With 0, the width isn't
/// limited.
Vec2 ContentSize(const SceneObject& object, float width = 0);

/// Arranges the active children of its object.
class LayoutGroup : public Component, public ILayout {
 public:
  Margins padding;
  Alignment alignment;

  virtual Vec2 ContentSize(float width) const = 0;
  void LayOut(bool force) override;
  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  struct ChildBox {
    Ref<SceneObject> child;
    // In a new plan, relative to the plan's upper left corner. In `m_appliedBoxes`, relative to the group's.
    // y points down.
    Box box;
    friend bool operator==(const ChildBox&, const ChildBox&) = default;
  };
  struct Plan {
    std::vector<ChildBox> childBoxes;
    Vec2 size;  // total size of the places
  };
  virtual Plan MakePlan(Vec2 available) const = 0;
  Vec2 PaddingSize() const { return {padding.left + padding.right, padding.top + padding.bottom}; }
  std::vector<SceneObject*> ArrangedChildren() const;

 private:
  std::vector<ChildBox> m_appliedBoxes;
  Box m_appliedGroupBox;  // the group's own box when `m_appliedBoxes` was applied; the children's positions
                          // depend on it
  COMPONENT(LayoutGroup, Component, padding, alignment)
};

/// A column or a row.
class LinearGroup : public LayoutGroup {
 public:
  float spacing = 0;
  // Whether the children are resized to fill the group. In a column, each gets the full width and an equal
  // share of the height; in a row, an equal share of the width and the full height.
  bool fillsWidth = false, fillsHeight = false;

  Vec2 ContentSize(float width) const override;

 protected:
  explicit LinearGroup(bool isColumn) : m_isColumn(isColumn) {}
  Plan MakePlan(Vec2 available) const override;

 private:
  const bool m_isColumn;
  COMPONENT(LinearGroup, LayoutGroup, spacing, fillsWidth, fillsHeight)
};

class VerticalGroup : public LinearGroup {
 public:
  VerticalGroup() : LinearGroup(true) { alignment = {0.5f, 1}; }
  COMPONENT(VerticalGroup, LinearGroup)
};

class HorizontalGroup : public LinearGroup {
 public:
  HorizontalGroup() : LinearGroup(false) {}
  COMPONENT(HorizontalGroup, LinearGroup)
};

/// Rows of equal cells, filled from the upper left.
class GridGroup : public LayoutGroup {
 public:
  GridGroup() { alignment = {0.5f, 1}; }
  Vec2 cellSize{200, 200}, spacing;
  int columns = 0;  // 0: as many as fit
  bool centresLastRow = false;

  Vec2 ContentSize(float width) const override;

 protected:
  Plan MakePlan(Vec2 available) const override;
  COMPONENT(GridGroup, LayoutGroup, cellSize, spacing, columns, centresLastRow)
};

/// Resizes its object to fit the content.
class ContentFitter : public Component, public ILayout {
 public:
  bool fitsWidth = true, fitsHeight = true;
  void LayOut(bool force) override;
  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(ContentFitter, Component, fitsWidth, fitsHeight)
};

enum class AspectMode { None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent };
DESCRIBE_ENUM(AspectMode, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)

class AspectRatioFitter : public Component, public ILayout {
 public:
  AspectMode aspectMode = AspectMode::None;
  float aspectRatio = 1;  // width / height
  void LayOut(bool force) override;
  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(AspectRatioFitter, Component, aspectMode, aspectRatio)
};

}  // namespace Engine
