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

/// Base of the developers' panels. They are told anew in each frame: every call shows something at a place
/// from the upper left corner, and a button says at once whether it was pressed.
class DebugPanelScene : public Component, public ITapped, public IDraggable, public IWheelTurned {
 public:
  void OnFrame() override;
  void OnTapped(PointerEvent& event) override { m_tap = ToPanel(event.position); }
  void OnDragMove(PointerEvent& event) override;
  void OnWheelTurned(float notches) override { m_wheeled -= notches * 10 * HeightUnit; }

 protected:
  virtual void OnDrawPanel() = 0;

  float WidthUnit = 0, HeightUnit = 0;  // a hundredth of the screen
  int FontSize = 0;
  Vec2 ScreenSize() const { return Object().Size(); }
  /// The corner that puts a box of this size in the middle.
  Vec2 CalcScreenCenter(Vec2 size) const { return (ScreenSize() - size) * 0.5f; }

  void DrawLabel(Box at, std::string_view text, Alignment alignment = {});
  void DrawPicture(Box at, const Sprite& sprite);
  void DrawPlate(Box at, Colour colour);
  bool DrawButton(Box at, std::string_view text, const Sprite& picture = {});
  /// A button that shows nothing.
  bool IsPressed(Box at);
  /// A row of buttons, one of which is chosen. Gives the choice after this frame.
  int DrawToolbar(Box at, int chosen, const std::vector<std::string>& labels,
                  const std::vector<Sprite>& pictures = {});
  bool DrawCheckBox(Box at, std::string_view text, bool isOn);
  /// What follows is moved by `position` and shown where it lies wholly in the view, until EndScroll.
  void BeginScroll(Box view, Vec2 content, Vec2& position);
  void EndScroll() { m_view.reset(); }

 private:
  struct Piece {
    SceneObject* object;
    Image* image;
    Label* label;
  };
  Piece* Next(Box at);  // none: it lies outside the view
  Image* NextImage(Box at, const Sprite& sprite, Colour colour);
  Vec2 ToPanel(Vec2 screen) const;

  std::vector<Piece> m_pieces;  // used again in each frame
  std::size_t m_used = 0;
  std::optional<Vec2> m_tap;
  Vec2 m_dragged, m_pointer;
  float m_wheeled = 0;
  std::optional<Box> m_view;
  Vec2 m_offset;
  COMPONENT(DebugPanelScene, Component)
};

}  // namespace Viza
