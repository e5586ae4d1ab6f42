#include "tools/debug_panel_scene.h"

#include <algorithm>

#include "engine/draw/camera.h"

namespace Viza {

static constexpr Colour kButtonColour = Colour::FromBytes(0x5D, 0x48, 0xB8),
                        kChosenButtonColour = Colour::FromBytes(0xC9, 0x7A, 0x12);

void DebugPanelScene::OnFrame() {
  WidthUnit = ScreenSize().x * 0.01f;
  HeightUnit = ScreenSize().y * 0.01f;
  FontSize = static_cast<int>(WidthUnit * 3);
  m_usedElements = 0;
  OnDrawPanel();
  for (std::size_t i = m_usedElements; i < m_elements.size(); ++i) m_elements[i].object->SetActive(false);
  m_tap.reset();
  m_dragOffset = {};
  m_wheelOffset = 0;
}

/// Returns the position relative to the upper left corner of the panel.
Vec2 DebugPanelScene::ToPanel(Vec2 screen) const {
  const Box box = Object().LocalBox();
  const Vec2 at = Camera::Main().ScreenToObject(screen, Object());
  return {at.x - box.x, box.y + box.height - at.y};
}
void DebugPanelScene::OnDragMove(PointerEvent& event) {
  m_pointer = ToPanel(event.position);
  m_dragOffset = m_dragOffset + ToPanel(event.position - event.delta) - m_pointer;
}

static bool ContainsBox(const Box& view, const Box& at) {
  return at.x >= view.x && at.y >= view.y && at.x + at.width <= view.x + view.width &&
         at.y + at.height <= view.y + view.height;
}
DebugPanelScene::Element* DebugPanelScene::AddElement(Box at) {
  if (m_scrollView) {
    at.x -= m_scrollOffset.x;
    at.y -= m_scrollOffset.y;
    if (!ContainsBox(*m_scrollView, at)) return nullptr;
  }
  if (m_usedElements == m_elements.size()) {
    SceneObject& object = Object().AddChild("Piece");
    SceneObject& text = object.AddChild("Text");
    m_elements.push_back({&object, &object.Add<Image>(), &text.Add<Label>()});
    for (SceneObject* part : {&object, &text}) part->GetOrAddRect();
    text.GetOrAddRect().anchorMin = {0, 0};
    text.GetOrAddRect().anchorMax = {1, 1};
  }
  Element& piece = m_elements[m_usedElements++];
  Rect& rect = piece.object->GetOrAddRect();
  rect.anchorMin = rect.anchorMax = rect.pivot = {0, 1};
  rect.position = {at.x, -at.y};
  rect.sizeDelta = {at.width, at.height};
  piece.object->SetActive(true);
  piece.image->SetEnabled(false);
  piece.label->text = std::string();
  return &piece;
}

void DebugPanelScene::DrawLabel(Box at, std::string_view text, Alignment alignment) {
  const Element* piece = AddElement(at);
  if (!piece) return;
  Label& label = *piece->label;
  label.text = text;
  label.fontSize = static_cast<float>(FontSize);
  label.minFontSize = 12;
  label.outline = 0.12f;
  label.alignment = alignment;
}

Image* DebugPanelScene::AddImage(Box at, const Sprite& sprite, Colour colour) {
  const Element* piece = AddElement(at);
  if (!piece) return nullptr;
  piece->image->SetEnabled(true);
  piece->image->sprite = sprite;
  piece->image->colour = colour;
  return piece->image;
}
void DebugPanelScene::DrawPicture(Box at, const Sprite& sprite) {
  if (Image* image = AddImage(at, sprite, {})) image->keepsAspect = true;
}
void DebugPanelScene::DrawPlate(Box at, Colour colour) {
  if (Image* image = AddImage(at, "panel/plate", colour)) image->keepsAspect = false;
}

bool DebugPanelScene::ConsumeTap(Box at) {
  at.x -= m_scrollView ? m_scrollOffset.x : 0;
  at.y -= m_scrollView ? m_scrollOffset.y : 0;
  if (!m_tap || !at.Contains(*m_tap) || (m_scrollView && !m_scrollView->Contains(*m_tap))) return false;
  m_tap.reset();
  return true;
}
bool DebugPanelScene::DrawButton(Box at, std::string_view text, const Sprite& picture) {
  if (picture) {
    DrawPicture(at, picture);
  } else {
    DrawPlate(at, kButtonColour);
  }
  if (!text.empty()) DrawLabel(at, text);
  return ConsumeTap(at);
}

int DebugPanelScene::DrawToolbar(Box at, int chosen, const std::vector<std::string>& labels,
                                 const std::vector<Sprite>& pictures) {
  const std::size_t count = std::max(labels.size(), pictures.size());
  at.width /= static_cast<float>(std::max<std::size_t>(1, count));
  for (std::size_t i = 0; i < count; ++i, at.x += at.width) {
    const Box inner{at.x + 2, at.y, at.width - 4, at.height};
    DrawPlate(inner, static_cast<int>(i) == chosen ? kChosenButtonColour : kButtonColour);
    if (i < pictures.size()) DrawPicture(inner, pictures[i]);
    if (i < labels.size()) DrawLabel(inner, labels[i]);
    if (ConsumeTap(inner)) chosen = static_cast<int>(i);
  }
  return chosen;
}

bool DebugPanelScene::DrawCheckBox(Box at, std::string_view text, bool isOn) {
  const float width = 1.5f * at.height;
  DrawPlate(at, Colour().WithAlpha(0));  // invisible; receives the taps on the text
  DrawPicture({at.x, at.y, width, at.height}, isOn ? "toggle/on" : "toggle/off");
  DrawLabel({at.x + 1.2f * width, at.y, at.width - 1.2f * width, at.height}, text, {0, 0.5f});
  return ConsumeTap(at) ? !isOn : isOn;
}

void DebugPanelScene::BeginScroll(Box view, Vec2 content, Vec2& position) {
  const Vec2 moved = view.Contains(m_pointer) ? m_dragOffset : Vec2();
  position = {
      std::clamp(position.x + moved.x, 0.0f, std::max(0.0f, content.x - view.width)),
      std::clamp(position.y + moved.y + m_wheelOffset, 0.0f, std::max(0.0f, content.y - view.height))};
  m_scrollView = view;
  m_scrollOffset = position;
}

}  // namespace Viza
