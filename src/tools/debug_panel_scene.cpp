#include "tools/debug_panel_scene.h"

#include <algorithm>

#include "engine/draw/camera.h"

namespace Viza {

static constexpr Colour kButton = Colour::Bytes(0x3A, 0x2F, 0x6B), kChosen = Colour::Bytes(0xC9, 0x7A, 0x12);

void DebugPanelScene::OnFrame() {
  WidthUnit = ScreenSize().x * 0.01f;
  HeightUnit = ScreenSize().y * 0.01f;
  FontSize = static_cast<int>(WidthUnit * 3);
  m_used = 0;
  OnDrawPanel();
  for (std::size_t i = m_used; i < m_pieces.size(); ++i) m_pieces[i].object->SetActive(false);
  m_tap.reset();
  m_scrolled = {};
}

/// From the upper left corner.
Vec2 DebugPanelScene::ToPanel(Vec2 screen) const {
  const Box box = Object().LocalBox();
  const Vec2 at = Camera::Main().ScreenToObject(screen, Object());
  return {at.x - box.x, box.y + box.height - at.y};
}
void DebugPanelScene::OnDragMove(PointerEvent& event) {
  m_pointer = ToPanel(event.position);
  m_scrolled = m_scrolled + ToPanel(event.position - event.delta) - m_pointer;
}

DebugPanelScene::Piece* DebugPanelScene::Next(Box& at) {
  if (m_view) {
    at.y -= m_offset;
    if (at.y < m_view->y || at.y + at.height > m_view->y + m_view->height) return nullptr;
  }
  if (m_used == m_pieces.size()) {
    SceneObject& object = Object().AddChild("Piece");
    SceneObject& text = object.AddChild("Text");
    m_pieces.push_back({&object, &object.Add<Image>(), &text.Add<Label>()});
    for (SceneObject* part : {&object, &text}) part->GetRect();
    text.GetRect().anchorMin = {0, 0};
    text.GetRect().anchorMax = {1, 1};
  }
  Piece& piece = m_pieces[m_used++];
  Rect& rect = piece.object->GetRect();
  rect.anchorMin = rect.anchorMax = rect.pivot = {0, 1};
  rect.position = {at.x, -at.y};
  rect.sizeDelta = {at.width, at.height};
  piece.object->SetActive(true);
  piece.image->takesTouches = false;
  piece.image->SetEnabled(false);
  piece.image->keepsAspect = false;
  piece.label->text = std::string();
  piece.label->fontSize = static_cast<float>(FontSize);
  piece.label->minFontSize = 12;
  return &piece;
}

void DebugPanelScene::DrawLabel(Box at, std::string_view text) {
  if (Piece* piece = Next(at)) piece->label->text = text;
}
void DebugPanelScene::DrawPicture(Box at, const Sprite& sprite, Colour colour) {
  Piece* piece = Next(at);
  if (!piece) return;
  piece->image->SetEnabled(true);
  piece->image->takesTouches = true;
  piece->image->sprite = sprite;
  piece->image->colour = colour;
  piece->image->keepsAspect = static_cast<bool>(sprite);
}

bool DebugPanelScene::IsPressed(Box at) {
  if (m_view) at.y -= m_offset;
  if (!m_tap || !at.Contains(*m_tap) || (m_view && !m_view->Contains(*m_tap))) return false;
  m_tap.reset();
  return true;
}
bool DebugPanelScene::DrawButton(Box at, std::string_view text, const Sprite& picture) {
  DrawPicture(at, picture, picture ? Colour() : kButton);
  if (!text.empty()) DrawLabel(at, text);
  return IsPressed(at);
}

int DebugPanelScene::DrawToolbar(Box at, int chosen, const std::vector<std::string>& labels,
                                 const std::vector<Sprite>& pictures) {
  const std::size_t count = std::max(labels.size(), pictures.size());
  at.width /= static_cast<float>(std::max<std::size_t>(1, count));
  for (std::size_t i = 0; i < count; ++i, at.x += at.width) {
    const Box inner{at.x + 2, at.y, at.width - 4, at.height};
    DrawPicture(inner, {}, static_cast<int>(i) == chosen ? kChosen : kButton);
    if (i < pictures.size()) DrawPicture(inner, pictures[i]);
    if (i < labels.size()) DrawLabel(inner, labels[i]);
    if (IsPressed(inner)) chosen = static_cast<int>(i);
  }
  return chosen;
}

bool DebugPanelScene::DrawCheckBox(Box at, std::string_view text, bool isOn) {
  DrawPicture({at.x, at.y, at.height, at.height}, isOn ? "toggle/on" : "toggle/off");
  DrawLabel({at.x + 1.2f * at.height, at.y, at.width - 1.2f * at.height, at.height}, text);
  return IsPressed(at) ? !isOn : isOn;
}

void DebugPanelScene::BeginScroll(Box view, float contentHeight, float& position) {
  position = std::clamp(position + m_scrolled.y, 0.0f, std::max(0.0f, contentHeight - view.height));
  m_view = view;
  m_offset = position;
}

}  // namespace Viza
