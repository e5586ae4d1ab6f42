#include "screens/text_overlaps.h"

#include <algorithm>
#include <ranges>

#include "core/components/name_label.h"
#include "engine/draw/canvas_group.h"
#include "engine/draw/clip_area.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

namespace {

Box ToWorldBox(const SceneObject& object, Box box) {
  const Affine world = object.ToWorld();
  const Vec2 a = world * Vec2{box.x, box.y}, b = world * Vec2{box.x + box.width, box.y + box.height};
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

/// Returns the width of the picture's shadow and rim on each side, which texts must not touch.
Margins BorderOf(const std::string& picture) {
  if (picture.starts_with("tab/")) return {12, 0, 12, 12};  // its lower edge merges into the page
  if (picture == "panel/plate") return {};
  if (picture == "panel/well" || picture == "panel/row" || picture == "panel/field") return {4, 4, 4, 4};
  if (picture.starts_with("button/")) return {20, 20, 20, 12};
  return {14, 20, 14, 10};
}

/// Returns whether texts must stay inside this image.
bool IsFrame(const Image& image) {
  const std::string& name = image.sprite.Name();
  constexpr std::string_view kFolders[] = {"button/", "card/", "panel/", "tab/", "day/"};
  constexpr std::string_view kOthers[] = {"panel/dim", "panel/shade", "panel/band", "panel/band_red"};
  return image.colour.a > 0.5f && !std::ranges::count(kOthers, name) &&
         std::ranges::any_of(kFolders, [&](std::string_view folder) { return name.starts_with(folder); });
}

/// Returns the area of the label's text in world coordinates, without the empty space above and below the
/// characters.
Box TextBoxOf(const Label& label) {
  // kLineHeight: a line's height relative to the font size. kEmptyFraction: the empty space above the
  // characters, and below them, relative to the line's height.
  constexpr float kLineHeight = 1.36f, kEmptyFraction = 0.2f;
  const Box area = label.Object().LocalBox();
  const Vec2 natural = label.PreferredSize(area.width);
  const float lines = std::max(std::round(natural.y / (label.fontSize * kLineHeight)), 1.0f);
  const Vec2 size{std::min(natural.x, area.width), std::min(natural.y, area.height)};
  const float emptyMargin = size.y / lines * kEmptyFraction;
  return ToWorldBox(label.Object(), {area.x + (area.width - size.x) * label.alignment.x,
                                     area.y + (area.height - size.y) * label.alignment.y + emptyMargin,
                                     size.x, size.y - 2 * emptyMargin});
}

bool ContainsPoint(const Box& box, Vec2 point) {
  return point.x > box.x && point.x < box.x + box.width && point.y > box.y && point.y < box.y + box.height;
}
Vec2 CentreOf(const Box& box) { return {box.x + box.width / 2, box.y + box.height / 2}; }

bool AreOverlapping(const Box& a, const Box& b) {
  return std::abs(CentreOf(a).x - CentreOf(b).x) < (a.width + b.width) / 2 &&
         std::abs(CentreOf(a).y - CentreOf(b).y) < (a.height + b.height) / 2;
}

bool IsInside(const Box& textBox, const Box& frame, const Margins& border, float unit) {
  const float tolerance = 0.1f * unit;  // a label can be exactly as wide as its frame without the rim
  return textBox.x >= frame.x + border.left * unit - tolerance &&
         textBox.y >= frame.y + border.bottom * unit - tolerance &&
         textBox.x + textBox.width <= frame.x + frame.width - border.right * unit + tolerance &&
         textBox.y + textBox.height <= frame.y + frame.height - border.top * unit + tolerance;
}

}  // namespace

std::vector<std::string> FindTouchingTexts(const SceneObject& shown) {
  constexpr float kMinGap = 10;  // between texts beside each other, in canvas units
  struct DrawnGraphic {
    const Graphic* graphic;
    Box worldBox;
  };
  std::vector<Graphic*> graphics;
  shown.CollectHereAndBelow(graphics, false);
  std::vector<DrawnGraphic> frames, texts;
  std::vector<std::string> faults;
  for (const Graphic* graphic : graphics) {
    const SceneObject& object = graphic->Object();
    if (const auto* image = dynamic_cast<const Image*>(graphic); image && IsFrame(*image))
      frames.push_back({image, ToWorldBox(object, object.LocalBox())});
    const auto* label = dynamic_cast<const Label*>(graphic);
    if (!label || label->text.GetDisplayedText().empty()) continue;
    const Affine toWorld = object.ToWorld();
    // The box of a rotated label isn't upright, so it can't be compared.
    if (std::abs(toWorld.b) > 0.01f * std::abs(toWorld.a)) continue;
    const DrawnGraphic drawn{label, TextBoxOf(*label)};
    const float unit = ToWorldBox(object, {0, 0, 1, 1}).width;
    const auto reportTouch = [&](const std::string& what) {
      faults.push_back(label->text.GetDisplayedText() + " touches " + what);
    };
    Box withGap = drawn.worldBox;  // without a gap, two texts beside each other look like one
    withGap.x -= kMinGap * unit;
    withGap.width += 2 * kMinGap * unit;
    for (const DrawnGraphic& other : texts)
      if (other.graphic->Object().Parent() == object.Parent() && AreOverlapping(other.worldBox, withGap))
        reportTouch(static_cast<const Label*>(other.graphic)->text.GetDisplayedText());
    texts.push_back(drawn);
    const auto isBelow = [&](const DrawnGraphic& frame) {
      return ContainsPoint(frame.worldBox, CentreOf(drawn.worldBox));
    };
    const auto frame = std::ranges::find_if(frames | std::views::reverse, isBelow);
    if (frame == frames.rend()) continue;
    const std::string& picture = static_cast<const Image*>(frame->graphic)->sprite.Name();
    if (!IsInside(drawn.worldBox, frame->worldBox, BorderOf(picture), unit))
      reportTouch("the rim of " + picture);
  }
  return faults;
}

/// Returns the visible part of the box: it ends at clip areas, and is empty if the object is nearly
/// transparent.
static Box VisiblePartOf(const Graphic& graphic, Box box) {
  if (graphic.colour.a < 0.3f) return {};
  for (const SceneObject* above = &graphic.Object(); above; above = above->Parent()) {
    if (const auto* group = above->Get<CanvasGroup>(); group && group->alpha < 0.3f) return {};
    if (above->Get<ClipArea>()) box = Overlap(box, ToWorldBox(*above, above->LocalBox()));
  }
  return box.width > 0 && box.height > 0 ? box : Box{};
}

std::vector<std::string> FindOverlappedNames(const SceneObject& shown) {
  constexpr float kEmptyFraction = 0.12f;  // the share of a picture that is empty at each edge
  // A picture this many times as high as the characters is a background.
  constexpr float kMinBackgroundHeight = 3.2f;
  std::vector<Graphic*> graphics;
  shown.CollectHereAndBelow(graphics, false);
  std::vector<std::string> faults;
  for (auto at = graphics.begin(); at != graphics.end(); ++at) {
    if (!dynamic_cast<const NameLabel*>(*at)) continue;
    const auto& name = static_cast<const Label&>(**at);
    const Box textBox = VisiblePartOf(name, TextBoxOf(name));
    for (auto other = graphics.begin(); other != graphics.end(); ++other) {
      const auto* image = dynamic_cast<const Image*>(*other);
      const auto* label = dynamic_cast<const Label*>(*other);
      if (other == at || (!image && (!label || label->text.GetDisplayedText().empty()))) continue;
      const SceneObject& object = (*other)->Object();
      const Box box =
          VisiblePartOf(**other, image ? ToWorldBox(object, object.LocalBox()) : TextBoxOf(*label));
      const Vec2 emptyMargin = image ? Vec2{box.width, box.height} * kEmptyFraction : Vec2{};
      if (textBox == Box{} || box == Box{}) continue;
      if (!AreOverlapping(textBox, {box.x + emptyMargin.x, box.y + emptyMargin.y,
                                    box.width - 2 * emptyMargin.x, box.height - 2 * emptyMargin.y}))
        continue;
      const bool isBackground = image && box.height > kMinBackgroundHeight * textBox.height;
      if (isBackground && IsFrame(*image) && other > at) break;  // this panel covers the name
      const bool isWiderThanText = box.x <= textBox.x && box.x + box.width >= textBox.x + textBox.width;
      if (isBackground || (image && isWiderThanText)) continue;
      faults.push_back(name.text.GetDisplayedText() + " overlaps " +
                       (image ? image->sprite.Name() : label->text.GetDisplayedText()));
    }
  }
  return faults;
}

}  // namespace Viza
