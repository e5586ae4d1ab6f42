#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/component_type.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/pointer.h"

namespace Viza {

/// Base class of the developers' panels. They are drawn in immediate mode: each call draws an element for one
/// frame. Positions are relative to the upper left corner. A button returns whether it was pressed.
class DebugPanelScene : public Component, public ITapped, public IDraggable, public IWheelTurned {
 public:
  void OnFrame() override;
  void OnTapped(PointerEvent& event) override { m_tap = ToPanel(event.position); }
  void OnDragMove(PointerEvent& event) override;
  void OnWheelTurned(float notches) override { m_wheelOffset -= notches * 10 * HeightUnit; }

 protected:
  virtual void OnDrawPanel() = 0;

  float WidthUnit = 0, HeightUnit = 0;  // one percent of the screen's width and height
  int FontSize = 0;
  Vec2 ScreenSize() const { return Object().Size(); }
  /// Returns the position that centres a box of this size on the screen.
  Vec2 CalcScreenCenter(Vec2 size) const { return (ScreenSize() - size) * 0.5f; }

  void DrawLabel(Box at, std::string_view text, Alignment alignment = {});
  void DrawPicture(Box at, const Sprite& sprite);
  void DrawPlate(Box at, Colour colour);
  bool DrawButton(Box at, std::string_view text, const Sprite& picture = {});
  /// Returns whether the box was tapped. Draws nothing.
  bool ConsumeTap(Box at);
  /// Draws a row of buttons and marks the one with the index `chosen`. Returns the index of the button that
  /// was pressed, or `chosen` if none was.
  int DrawToolbar(Box at, int chosen, const std::vector<std::string>& labels,
                  const std::vector<Sprite>& pictures = {});
  bool DrawCheckBox(Box at, std::string_view text, bool isOn);
  /// Scrolls the elements that are drawn until EndScroll. Drags and the mouse wheel change `position`. Only
  /// elements that are completely inside `view` are visible.
  void BeginScroll(Box view, Vec2 content, Vec2& position);
  void EndScroll() { m_scrollView.reset(); }

 private:
  struct Element {
    SceneObject* object;
    Image* image;
    Label* label;
  };
  Element* AddElement(Box at);  // null if a part of the box is outside the scrolled view
  Image* AddImage(Box at, const Sprite& sprite, Colour colour);
  Vec2 ToPanel(Vec2 screen) const;

  std::vector<Element> m_elements;  // reused in each frame
  std::size_t m_usedElements = 0;
  std::optional<Vec2> m_tap;
  Vec2 m_dragOffset, m_pointer;
  float m_wheelOffset = 0;
  std::optional<Box> m_scrollView;
  Vec2 m_scrollOffset;
  COMPONENT(DebugPanelScene, Component)
};

}  // namespace Viza
