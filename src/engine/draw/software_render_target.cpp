#include "engine/draw/software_render_target.h"

#include <pixman.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <tuple>

namespace Engine {

void SoftwareRenderTarget::Unref::operator()(pixman_image* image) const { pixman_image_unref(image); }

namespace {

using Image = SoftwareRenderTarget::Image;

Image WrapInImage(const std::uint32_t* pixels, int width, int height, int stride, bool isOpaque = false) {
  return Image(pixman_image_create_bits_no_clear(isOpaque ? PIXMAN_x8r8g8b8 : PIXMAN_a8r8g8b8, width, height,
                                                 const_cast<std::uint32_t*>(pixels), stride * 4));
}

std::uint32_t PremultiplyAndPack(SDL_Color colour) {
  return Premultiplied(
      static_cast<std::uint32_t>(colour.a << 24 | colour.r << 16 | colour.g << 8 | colour.b));
}

pixman_color_t ToPixman(SDL_Color colour) {
  const auto part = [&](int value) { return static_cast<std::uint16_t>(value * colour.a * 257 / 255); };
  return {part(colour.r), part(colour.g), part(colour.b), part(255)};
}

struct PixelTexture : Texture {
  PixelTexture(Bitmap multiplied, bool isOpaque)
      : Texture(multiplied.width, multiplied.height, isOpaque), pixels(std::move(multiplied.pixels)) {}
  Image ImageOfPart(const SDL_Rect& part) const {
    return WrapInImage(pixels.data() + part.y * width + part.x, part.w, part.h, width, isOpaque);
  }
  PixelRows<const std::uint32_t> RowsFrom(int x, int y) const { return {&pixels[width * y + x], width}; }
  std::vector<std::uint32_t> pixels;
};

/// Returns the upper left corner of the rectangle around a picture. Pixman gets coordinates relative to this
/// corner, because its numbers end at 32767.
SDL_Point OriginOf(const Corners& corners) {
  const auto [left, right] = std::ranges::minmax(corners, {}, &Vec2::x);
  const auto [top, bottom] = std::ranges::minmax(corners, {}, &Vec2::y);
  return {static_cast<int>(std::floor(left.x)), static_cast<int>(std::floor(top.y))};
}

/// Returns the transform from painted pixels, relative to OriginOf(), into the unit square between the
/// corners.
Affine ScreenToPicture(const Corners& corners) {
  const SDL_Point origin = OriginOf(corners);
  const Vec2 right = corners[1] - corners[0], down = corners[2] - corners[0],
             first = corners[0] - Vec2{static_cast<float>(origin.x), static_cast<float>(origin.y)};
  return Affine{right.x, right.y, down.x, down.y, first.x, first.y}.Inverse();
}

pixman_transform_t ToPixman(const Affine& transform) {
  const auto fixed = [](float value) { return pixman_double_to_fixed(static_cast<double>(value)); };
  return {{{fixed(transform.a), fixed(transform.c), fixed(transform.x)},
           {fixed(transform.b), fixed(transform.d), fixed(transform.y)},
           {0, 0, pixman_fixed_1}}};
}

/// Sets how the image is read when it is painted. `toImage` transforms painted pixels into pixels of the
/// image.
void SetSampling(pixman_image* image, const Affine& toImage, pixman_repeat_t repeatMode) {
  const pixman_transform_t transform = ToPixman(toImage);
  pixman_image_set_transform(image, &transform);
  pixman_image_set_filter(image, PIXMAN_FILTER_BILINEAR, nullptr, 0);
  pixman_image_set_repeat(image, repeatMode);
}

/// Whether the picture is neither rotated nor stretched, and on whole pixels.
bool IsUntransformed(const SDL_Rect& part, const Corners& corners) {
  const Vec2 size{static_cast<float>(part.w), static_cast<float>(part.h)};
  return corners[3] == corners[0] + size && corners[1].y == corners[0].y &&
         corners[0].x == std::round(corners[0].x) && corners[0].y == std::round(corners[0].y);
}

/// Returns the transform from painted pixels, relative to OriginOf(), into pixels of `part`, a part of the
/// texture.
Affine ScreenToPicture(const SDL_Rect& part, const Corners& corners) {
  return Affine{static_cast<float>(part.w), 0, 0, static_cast<float>(part.h), 0, 0} *
         ScreenToPicture(corners);
}

bool IsRotated(const Corners& corners) {
  return corners[0].y != corners[1].y || corners[0].x != corners[2].x;
}

Image TransformedImage(const PixelTexture& texture, const SDL_Rect& part, const Corners& corners) {
  Image image = texture.ImageOfPart(part);
  if (IsUntransformed(part, corners)) return image;
  const bool isPixelAligned = corners[0].y == corners[1].y && corners[0].x == corners[2].x &&
                              std::ranges::all_of(corners, [](Vec2 corner) {
                                return corner.x == std::round(corner.x) && corner.y == std::round(corner.y);
                              });
  SetSampling(image.get(), ScreenToPicture(part, corners),
              isPixelAligned ? PIXMAN_REPEAT_PAD : PIXMAN_REPEAT_NONE);
  return image;
}

void Composite(pixman_op_t operation, pixman_image* source, SDL_Point from, pixman_image* mask,
               SDL_Point maskFrom, pixman_image* target, const SDL_Rect& to) {
  pixman_image_composite32(operation, source, mask, target, from.x, from.y, maskFrom.x, maskFrom.y, to.x,
                           to.y, to.w, to.h);
}

void Fill(pixman_op_t operation, pixman_image* target, SDL_Color colour, const SDL_Rect& area) {
  const pixman_color_t parts = ToPixman(colour);
  const pixman_box32_t box{area.x, area.y, area.x + area.w, area.y + area.h};
  pixman_image_fill_boxes(operation, target, &parts, 1, &box);
}

Bitmap TransparentBitmap(SDL_Point size) {
  return {size.x, size.y, std::vector<std::uint32_t>(static_cast<std::size_t>(size.x * size.y))};
}

}  // namespace

void SoftwareRenderTarget::Layer::Resize(SDL_Point size) {
  if (image && size.x == bitmap.width && size.y == bitmap.height) return;
  bitmap = TransparentBitmap(size);
  image = WrapInImage(bitmap.pixels.data(), size.x, size.y, size.x);
}

PixelRows<std::uint32_t> SoftwareRenderTarget::Layer::RowsFrom(const SDL_Rect& part) {
  return {&bitmap.pixels[bitmap.width * part.y + part.x], bitmap.width};
}

std::unique_ptr<Texture> SoftwareRenderTarget::CreateTexture(Bitmap bitmap) {
  const bool isOpaque = bitmap.IsOpaque();
  if (!isOpaque) std::ranges::transform(bitmap.pixels, bitmap.pixels.begin(), Premultiplied);
  return std::make_unique<PixelTexture>(std::move(bitmap), isOpaque);
}

void SoftwareRenderTarget::UpdateTexture(Texture& texture, const SDL_Rect& part,
                                         const std::uint32_t* pixels) {
  auto& changed = static_cast<PixelTexture&>(texture);
  for (int row = 0; row < part.h; ++row)
    std::transform(pixels + row * part.w, pixels + (row + 1) * part.w,
                   changed.pixels.begin() + (part.y + row) * texture.width + part.x, Premultiplied);
}

/// Returns a stretched copy of a picture. When shrinking, each pixel is the mean of the area that falls into
/// it. When enlarging, it is interpolated between its neighbours.
std::unique_ptr<Texture> SoftwareRenderTarget::CreateStretched(const Texture& texture, const SlicedSize& from,
                                                               const SlicedSize& to) {
  const auto& original = static_cast<const PixelTexture&>(texture);
  Bitmap result = TransparentBitmap({to.width, to.height});
  const Image image = WrapInImage(result.pixels.data(), to.width, to.height, to.width);
  const int sourceEdgesX[] = {0, from.left, from.width - from.right, from.width};
  const int sourceEdgesY[] = {0, from.top, from.height - from.bottom, from.height};
  const int targetEdgesX[] = {0, to.left, to.width - to.right, to.width};
  const int targetEdgesY[] = {0, to.top, to.height - to.bottom, to.height};
  for (int i = 0; i < 9; ++i) {
    const int x = i % 3, y = i / 3;
    const SDL_Rect source{sourceEdgesX[x], sourceEdgesY[y], sourceEdgesX[x + 1] - sourceEdgesX[x],
                          sourceEdgesY[y + 1] - sourceEdgesY[y]};
    const SDL_Rect target{targetEdgesX[x], targetEdgesY[y], targetEdgesX[x + 1] - targetEdgesX[x],
                          targetEdgesY[y + 1] - targetEdgesY[y]};
    if (source.w <= 0 || source.h <= 0 || target.w <= 0 || target.h <= 0) continue;
    const Image part = original.ImageOfPart(source);
    const double across = static_cast<double>(source.w) / target.w,
                 down = static_cast<double>(source.h) / target.h;
    SetSampling(part.get(), {static_cast<float>(across), 0, 0, static_cast<float>(down), 0, 0},
                PIXMAN_REPEAT_PAD);
    if (across > 1 || down > 1) {
      int count = 0;
      const auto kernel = [](double scale) { return scale > 1 ? PIXMAN_KERNEL_BOX : PIXMAN_KERNEL_IMPULSE; };
      pixman_fixed_t* filter = pixman_filter_create_separable_convolution(
          &count, pixman_double_to_fixed(across), pixman_double_to_fixed(down), PIXMAN_KERNEL_LINEAR,
          PIXMAN_KERNEL_LINEAR, kernel(across), kernel(down), 4, 4);
      pixman_image_set_filter(part.get(), PIXMAN_FILTER_SEPARABLE_CONVOLUTION, filter, count);
      std::free(filter);
    }
    Composite(PIXMAN_OP_SRC, part.get(), {}, nullptr, {}, image.get(), target);
  }
  return std::make_unique<PixelTexture>(std::move(result), texture.isOpaque);
}

std::unique_ptr<Texture> SoftwareRenderTarget::CreateRotated(const Texture& texture, float degrees) {
  const Affine rotation = Affine::Of({}, degrees, {1, 1});
  const Vec2 right = rotation * Vec2{static_cast<float>(texture.width), 0},
             down = rotation * Vec2{0, static_cast<float>(texture.height)};
  const auto extent = [](float a, float b) {
    return static_cast<int>(std::ceil(std::abs(a) + std::abs(b) - 0.001f));
  };
  SoftwareRenderTarget target({extent(right.x, down.x), extent(right.y, down.y)});
  const auto [width, height] = target.Size();
  const Vec2 first = (Vec2{static_cast<float>(width), static_cast<float>(height)} - right - down) * 0.5f;
  constexpr SDL_Color kNoTint{255, 255, 255, 255};
  target.PaintPicture({.kind = DrawCommand::Kind::Picture,
                       .texture = &texture,
                       .sourceRect = texture.FullRect(),
                       .corners = {first, first + right, first + down, first + right + down},
                       .colours = {kNoTint, kNoTint, kNoTint, kNoTint}},
                      {0, 0, width, height});
  return std::make_unique<PixelTexture>(std::move(target.GetBitmap()), false);
}

void SoftwareRenderTarget::Paint(const DrawCommand& command, const SDL_Rect& visibleArea) {
  switch (command.kind) {
    case DrawCommand::Kind::Picture:
      PaintPicture(command, visibleArea);
      break;
    case DrawCommand::Kind::Rectangle:
      Fill(PIXMAN_OP_OVER, CurrentLayer().image.get(), command.colours[0], visibleArea);
      break;
    case DrawCommand::Kind::Triangles:
      PaintTriangles(command, visibleArea);
      break;
    case DrawCommand::Kind::GroupBegin:
      m_isInGroup = true;
      m_groupLayer.Resize(Size());
      Fill(PIXMAN_OP_SRC, m_groupLayer.image.get(), {}, visibleArea);
      break;
    case DrawCommand::Kind::GroupEnd:
      m_isInGroup = false;
      BlendPart(m_groupLayer.RowsFrom(visibleArea), visibleArea, PremultiplyAndPack(command.colours[0]));
      break;
  }
}

void SoftwareRenderTarget::BlendPart(PixelRows<const std::uint32_t> picture, const SDL_Rect& visibleArea,
                                     std::uint32_t colour) {
  Blend(CurrentLayer().RowsFrom(visibleArea), picture, {visibleArea.w, visibleArea.h}, colour);
}

void SoftwareRenderTarget::PaintPicture(const DrawCommand& command, const SDL_Rect& visibleArea) {
  const auto& texture = static_cast<const PixelTexture&>(*command.texture);
  const auto& [corners, source] = std::tie(command.corners, command.sourceRect);
  const SDL_Point origin = OriginOf(corners),
                  visibleOffset{visibleArea.x - origin.x, visibleArea.y - origin.y};
  std::uint32_t colours[4];
  std::ranges::transform(command.colours, colours, PremultiplyAndPack);
  const bool hasUniformTint = std::ranges::count(colours, colours[0]) == 4;
  if (hasUniformTint && IsUntransformed(source, corners)) {
    const PixelRows<const std::uint32_t> picture =
        texture.RowsFrom(source.x + visibleOffset.x, source.y + visibleOffset.y);
    if (!texture.isOpaque || colours[0] != 0xFFFFFFFF) return BlendPart(picture, visibleArea, colours[0]);
    const auto [target, targetStride] = CurrentLayer().RowsFrom(visibleArea);
    for (int y = 0; y < visibleArea.h; ++y)
      std::copy_n(picture.first + y * picture.stride, visibleArea.w, target + y * targetStride);
    return;
  }

  if (hasUniformTint && IsRotated(corners))
    return PaintRotated({texture.RowsFrom(source.x, source.y), {source.w, source.h}, texture.isOpaque},
                        ScreenToPicture(source, corners), visibleOffset, visibleArea, colours[0]);

  const Image picture = TransformedImage(texture, source, corners);
  if (hasUniformTint) {
    m_scratchLayer.Resize(Size());
    Composite(PIXMAN_OP_SRC, picture.get(), visibleOffset, nullptr, {}, m_scratchLayer.image.get(),
              visibleArea);
    return BlendPart(m_scratchLayer.RowsFrom(visibleArea), visibleArea, colours[0]);
  }
  const Image colourImage = WrapInImage(colours, 2, 2, 2);
  // Maps the corners to the centres of the four colours.
  SetSampling(colourImage.get(), Affine{1, 0, 0, 1, 0.5f, 0.5f} * ScreenToPicture(corners),
              PIXMAN_REPEAT_PAD);
  pixman_image_set_component_alpha(picture.get(), true);
  Composite(PIXMAN_OP_OVER, colourImage.get(), visibleOffset, picture.get(), visibleOffset,
            CurrentLayer().image.get(), visibleArea);
}

/// Paints a rotated picture. Pixman is slow at that. Here each row is blended right after it was rotated,
/// while it is still in the processor's cache.
void SoftwareRenderTarget::PaintRotated(RotatedPicture picture, const Affine& transform,
                                        SDL_Point visibleOffset, const SDL_Rect& visibleArea,
                                        std::uint32_t colour) {
  // The picture is invisible if one pixel of the screen covers this many of its pixels.
  constexpr float kMaxShrinkFactor = 32'000;
  for (const float part : {transform.a, transform.b, transform.c, transform.d})
    if (!(std::abs(part) < kMaxShrinkFactor)) return;
  const auto fixed = [](float value) {
    return static_cast<std::int64_t>(static_cast<double>(value) * pixman_fixed_1);
  };
  picture.stepX = static_cast<std::int32_t>(fixed(transform.a));
  picture.stepY = static_cast<std::int32_t>(fixed(transform.b));
  const auto start = [&](float across, float down, float from, int row) {
    const std::int64_t twice =
        // Doubled to avoid fractions, because the centre of a pixel is at 0.5.
        fixed(across) * (2 * visibleOffset.x + 1) + fixed(down) * (2 * (visibleOffset.y + row) + 1);
    return ((twice + 1) >> 1) + fixed(from) - pixman_fixed_1 / 2;
  };
  m_rotatedRow.resize(static_cast<std::size_t>(visibleArea.w));
  const auto [target, targetStride] = CurrentLayer().RowsFrom(visibleArea);
  for (int row = 0; row < visibleArea.h; ++row) {
    const auto [first, end] = FillRotatedRow(m_rotatedRow.data(), visibleArea.w, picture,
                                             start(transform.a, transform.c, transform.x, row),
                                             start(transform.b, transform.d, transform.y, row));
    if (first < end)
      Blend({target + row * targetStride + first, targetStride}, {m_rotatedRow.data() + first, visibleArea.w},
            {end - first, 1}, colour);
  }
}

/// Adds to `mask` the fraction of each pixel that a triangle covers, measured along the middle of the row.
/// Pixman would measure along fifteen lines per row.
static void AddTriangleCoverage(std::array<Vec2, 3> corners, const SDL_Rect& area, std::uint8_t* mask,
                                int stride) {
  std::ranges::sort(corners, {}, &Vec2::y);
  const auto [top, middle, bottom] = corners;
  const auto edge = [](Vec2 from, Vec2 to, float y) {
    return from.x + (to.x - from.x) * (y - from.y) / (to.y - from.y);
  };
  const auto width = static_cast<float>(area.w);
  const int first = std::max(area.y, static_cast<int>(std::ceil(top.y - 0.5f))),
            end = std::min(area.y + area.h, static_cast<int>(std::ceil(bottom.y - 0.5f)));
  for (int row = first; row < end; ++row) {
    const float y = static_cast<float>(row) + 0.5f;
    const auto [a, b] =
        std::minmax({edge(top, bottom, y), y < middle.y ? edge(top, middle, y) : edge(middle, bottom, y)});
    const float left = std::clamp(a - static_cast<float>(area.x), 0.0f, width),
                right = std::clamp(b - static_cast<float>(area.x), 0.0f, width);
    std::uint8_t* pixels = mask + (row - area.y) * stride;
    for (int x = static_cast<int>(left); static_cast<float>(x) < right; ++x) {
      const float fraction =
          std::min(right, static_cast<float>(x + 1)) - std::max(left, static_cast<float>(x));
      pixels[x] =
          static_cast<std::uint8_t>(std::min(255, pixels[x] + static_cast<int>(fraction * 255 + 0.5f)));
    }
  }
}

void SoftwareRenderTarget::PaintTriangles(const DrawCommand& command, const SDL_Rect& visibleArea) {
  const int stride = (visibleArea.w + 3) / 4 * 4;
  m_triangleMask.assign(static_cast<std::size_t>(stride * visibleArea.h), 0);
  for (std::size_t i = 0; i < command.triangles.size(); i += 3)
    AddTriangleCoverage({command.triangles[i], command.triangles[i + 1], command.triangles[i + 2]},
                        visibleArea, m_triangleMask.data(), stride);
  const Image mask(pixman_image_create_bits_no_clear(PIXMAN_a8, visibleArea.w, visibleArea.h,
                                                     reinterpret_cast<std::uint32_t*>(m_triangleMask.data()),
                                                     stride));

  Image source;
  SDL_Point visibleOffset{};
  if (command.texture) {
    source = TransformedImage(static_cast<const PixelTexture&>(*command.texture), command.sourceRect,
                              command.corners);
    const SDL_Point origin = OriginOf(command.corners);
    visibleOffset = {visibleArea.x - origin.x, visibleArea.y - origin.y};
  } else {
    constexpr pixman_color_t kOpaqueWhite{0xFFFF, 0xFFFF, 0xFFFF, 0xFFFF};
    source.reset(pixman_image_create_solid_fill(&kOpaqueWhite));
  }
  m_scratchLayer.Resize(Size());
  Composite(PIXMAN_OP_SRC, source.get(), visibleOffset, mask.get(), {}, m_scratchLayer.image.get(),
            visibleArea);
  BlendPart(m_scratchLayer.RowsFrom(visibleArea), visibleArea, PremultiplyAndPack(command.colours[0]));
}

}  // namespace Engine
