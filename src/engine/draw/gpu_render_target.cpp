#include "engine/draw/gpu_render_target.h"

#include <SDL.h>

#include <algorithm>
#include <tuple>
#include <vector>

namespace Engine {

namespace {

struct DestroyTexture {
  void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
};

/// SDL interpolates between four pixels at most, so thin lines would break in pictures that are shown much
/// smaller. Therefore pictures are also stored at half their size, a quarter, and so on.
struct GpuTexture : Texture {
  using Texture::Texture;
  /// Returns the smallest stored size that needn't be enlarged, or else the largest one.
  SDL_Texture* MipmapFor(float scale) const {
    std::size_t i = 0;
    for (; i + 1 < mipmaps.size() && (scale <= 0.5f || !mipmaps[i]); ++i) scale *= 2;
    return mipmaps[i].get();
  }
  /// Null if too large for the graphics card.
  std::vector<std::unique_ptr<SDL_Texture, DestroyTexture>> mipmaps;
};

Bitmap Halved(const Bitmap& bitmap) {
  Bitmap half{(bitmap.width + 1) / 2, (bitmap.height + 1) / 2, {}};
  half.pixels.reserve(static_cast<std::size_t>(half.width) * static_cast<std::size_t>(half.height));
  for (int y = 0; y < bitmap.height; y += 2) {
    const std::uint32_t* upper = bitmap.pixels.data() + y * bitmap.width;
    const std::uint32_t* lower = y + 1 < bitmap.height ? upper + bitmap.width : upper;
    for (int x = 0; x < bitmap.width; x += 2) {
      const int next = std::min(x + 1, bitmap.width - 1);
      // Two of the four channels, with space for their sums.
      constexpr std::uint32_t kAlternateChannels = 0x00FF00FF;
      std::uint32_t parts[] = {0x00020002, 0x00020002};
      for (const std::uint32_t pixel : {upper[x], upper[next], lower[x], lower[next]}) {
        parts[0] += pixel & kAlternateChannels;
        parts[1] += pixel >> 8 & kAlternateChannels;
      }
      half.pixels.push_back((parts[0] >> 2 & kAlternateChannels) | (parts[1] >> 2 & kAlternateChannels) << 8);
    }
  }
  return half;
}

/// Returns the mode that blends premultiplied colours.
SDL_BlendMode PremultipliedBlendMode() {
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                    SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                    SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

SDL_Color PremultipliedColour(SDL_Color colour) {
  const auto part = [&](int value) { return static_cast<Uint8>((value * colour.a + 127) / 255); };
  return {part(colour.r), part(colour.g), part(colour.b), colour.a};
}

}  // namespace

bool GpuRenderTarget::IsSupported(SDL_Renderer* renderer) {
  return SDL_SetRenderDrawBlendMode(renderer, PremultipliedBlendMode()) == 0;
}

GpuRenderTarget::~GpuRenderTarget() {
  if (m_groupTexture) SDL_DestroyTexture(m_groupTexture);
}

SDL_Point GpuRenderTarget::Size() {
  SDL_Point size{};
  SDL_GetRendererOutputSize(m_renderer, &size.x, &size.y);
  return size;
}

std::unique_ptr<Texture> GpuRenderTarget::CreateTexture(Bitmap bitmap) {
  constexpr int kMinMipmapSide = 16;
  auto texture = std::make_unique<GpuTexture>(bitmap.width, bitmap.height, bitmap.IsOpaque());
  std::ranges::transform(bitmap.pixels, bitmap.pixels.begin(), Premultiplied);
  while (true) {
    const auto& [width, height, pixels] = bitmap;
    SDL_Texture* gpuTexture = texture->mipmaps
                                  .emplace_back(SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888,
                                                                  SDL_TEXTUREACCESS_STATIC, width, height))
                                  .get();
    if (gpuTexture) SDL_UpdateTexture(gpuTexture, nullptr, pixels.data(), width * 4);
    if (std::min(width, height) <= kMinMipmapSide) break;
    bitmap = Halved(bitmap);
  }
  return texture->mipmaps.back() ? std::move(texture) : nullptr;
}

void GpuRenderTarget::UpdateTexture(Texture& texture, const SDL_Rect& part, const std::uint32_t* pixels) {
  auto& sizes = static_cast<GpuTexture&>(texture).mipmaps;
  sizes.resize(1);  // the smaller ones are outdated
  std::vector<std::uint32_t> multiplied(pixels, pixels + part.w * part.h);
  std::ranges::transform(multiplied, multiplied.begin(), Premultiplied);
  SDL_UpdateTexture(sizes[0].get(), &part, multiplied.data(), part.w * 4);
}

void GpuRenderTarget::Paint(const DrawCommand& command, const SDL_Rect& visibleArea) {
  const SDL_Color& colour = command.colours[0];
  SDL_RenderSetClipRect(m_renderer, &visibleArea);
  SDL_SetRenderDrawBlendMode(m_renderer, SDL_BLENDMODE_BLEND);
  switch (command.kind) {
    case DrawCommand::Kind::Rectangle:
      SDL_SetRenderDrawColor(m_renderer, colour.r, colour.g, colour.b, colour.a);
      SDL_RenderFillRect(m_renderer, &visibleArea);
      break;
    case DrawCommand::Kind::Picture:
    case DrawCommand::Kind::Triangles:
      PaintTriangles(command);
      break;
    case DrawCommand::Kind::GroupBegin:
      if (!TryPrepareGroupTexture()) break;  // if there is no texture, the group is drawn without fading
      SDL_SetRenderTarget(m_renderer, m_groupTexture);
      SDL_RenderSetClipRect(m_renderer, &visibleArea);
      SDL_SetRenderDrawBlendMode(m_renderer, SDL_BLENDMODE_NONE);
      SDL_SetRenderDrawColor(m_renderer, 0, 0, 0, 0);
      SDL_RenderFillRect(m_renderer, &visibleArea);
      break;
    case DrawCommand::Kind::GroupEnd:
      if (m_groupTexture) PaintGroup(colour.a, visibleArea);
      break;
  }
}

void GpuRenderTarget::PaintTriangles(const DrawCommand& command) {
  const auto& [texture, source, corners] = std::tie(command.texture, command.sourceRect, command.corners);
  const Vec2 right = corners[1] - corners[0], down = corners[2] - corners[0];
  std::vector<SDL_Vertex> vertices;
  const auto add = [&](Vec2 at, SDL_Color colour, Vec2 fraction) {
    fraction = {std::clamp(fraction.x, 0.0f, 1.0f),
                // SDL rejects points outside the texture, even by a rounding error
                std::clamp(fraction.y, 0.0f, 1.0f)};
    SDL_FPoint textureCoordinates{};
    if (texture)
      textureCoordinates = {(static_cast<float>(source.x) + fraction.x * static_cast<float>(source.w)) /
                                static_cast<float>(texture->width),
                            (static_cast<float>(source.y) + fraction.y * static_cast<float>(source.h)) /
                                static_cast<float>(texture->height)};
    vertices.push_back({{at.x, at.y}, texture ? PremultipliedColour(colour) : colour, textureCoordinates});
  };
  if (command.kind == DrawCommand::Kind::Picture) {
    for (const std::size_t i : {0, 1, 2, 1, 3, 2})
      add(corners[i], command.colours[i], {static_cast<float>(i % 2), static_cast<float>(i / 2)});
  } else {
    const Affine toFractions = Affine{right.x, right.y, down.x, down.y, corners[0].x, corners[0].y}.Inverse();
    for (const Vec2 point : command.triangles) add(point, command.colours[0], toFractions * point);
  }
  SDL_Texture* gpuTexture = nullptr;
  if (texture) {
    float scale = command.scale;
    if (scale == 0)
      scale = std::max(right.Length() / static_cast<float>(source.w),
                       down.Length() / static_cast<float>(source.h));
    gpuTexture = static_cast<const GpuTexture*>(texture)->MipmapFor(scale);
    SDL_SetTextureBlendMode(gpuTexture, command.isOpaque ? SDL_BLENDMODE_NONE : PremultipliedBlendMode());
  }
  SDL_RenderGeometry(m_renderer, gpuTexture, vertices.data(), static_cast<int>(vertices.size()), nullptr, 0);
}

bool GpuRenderTarget::TryPrepareGroupTexture() {
  if (!SDL_RenderTargetSupported(m_renderer)) return false;
  const SDL_Point size = Size();
  int width = 0, height = 0;
  if (m_groupTexture) SDL_QueryTexture(m_groupTexture, nullptr, nullptr, &width, &height);
  if (width != size.x || height != size.y) {
    if (m_groupTexture) SDL_DestroyTexture(m_groupTexture);
    m_groupTexture =
        SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, size.x, size.y);
  }
  return m_groupTexture != nullptr;
}

void GpuRenderTarget::PaintGroup(std::uint8_t alpha, const SDL_Rect& visibleArea) {
  SDL_SetRenderTarget(m_renderer, nullptr);
  SDL_RenderSetClipRect(m_renderer, &visibleArea);
  SDL_SetTextureBlendMode(m_groupTexture, PremultipliedBlendMode());
  SDL_SetTextureColorMod(m_groupTexture, alpha, alpha, alpha);
  SDL_SetTextureAlphaMod(m_groupTexture, alpha);
  SDL_RenderCopy(m_renderer, m_groupTexture, &visibleArea, &visibleArea);
}

}  // namespace Engine
