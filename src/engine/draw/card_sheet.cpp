#include "engine/draw/card_sheet.h"

#include <SDL.h>

#include <algorithm>
#include <tuple>
#include <vector>

namespace Engine {

namespace {
struct CardTexture : Texture {
  CardTexture(const Bitmap& bitmap, SDL_Texture* texture)
      : Texture(bitmap.width, bitmap.height, bitmap.IsOpaque()), onCard(texture) {}
  ~CardTexture() override { SDL_DestroyTexture(onCard); }
  SDL_Texture* onCard;
};
SDL_Texture* OnCard(const Texture* texture) {
  return texture ? static_cast<const CardTexture*>(texture)->onCard : nullptr;
}
}  // namespace

CardSheet::~CardSheet() {
  if (m_group) SDL_DestroyTexture(m_group);
}

SDL_Point CardSheet::Size() {
  SDL_Point size{};
  SDL_GetRendererOutputSize(m_renderer, &size.x, &size.y);
  return size;
}

std::unique_ptr<Texture> CardSheet::Make(const Bitmap& bitmap) {
  SDL_Texture* texture = SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                           bitmap.width, bitmap.height);
  if (!texture) return nullptr;
  SDL_UpdateTexture(texture, nullptr, bitmap.pixels.data(), bitmap.width * 4);
  return std::make_unique<CardTexture>(bitmap, texture);
}

void CardSheet::Change(Texture& texture, const SDL_Rect& part, const std::uint32_t* pixels) {
  SDL_UpdateTexture(OnCard(&texture), &part, pixels, part.w * 4);
}

void CardSheet::Paint(const Stroke& stroke, const SDL_Rect& seen) {
  const SDL_Color& colour = stroke.colours[0];
  SDL_RenderSetClipRect(m_renderer, &seen);
  SDL_SetRenderDrawBlendMode(m_renderer, SDL_BLENDMODE_BLEND);
  switch (stroke.kind) {
    case Stroke::Kind::Rectangle:
      SDL_SetRenderDrawColor(m_renderer, colour.r, colour.g, colour.b, colour.a);
      SDL_RenderFillRect(m_renderer, &seen);
      break;
    case Stroke::Kind::Picture:
    case Stroke::Kind::Triangles:
      PaintTriangles(stroke);
      break;
    case Stroke::Kind::GroupBegin:
      if (!HasGroupTexture()) break;  // no room for it: the group shows without fading
      SDL_SetRenderTarget(m_renderer, m_group);
      SDL_RenderSetClipRect(m_renderer, &seen);
      SDL_SetRenderDrawBlendMode(m_renderer, SDL_BLENDMODE_NONE);
      SDL_SetRenderDrawColor(m_renderer, 0, 0, 0, 0);
      SDL_RenderFillRect(m_renderer, &seen);
      break;
    case Stroke::Kind::GroupEnd:
      if (m_group) PaintGroup(colour.a, seen);
      break;
  }
}

void CardSheet::PaintTriangles(const Stroke& stroke) {
  const auto& [texture, source, corners] = std::tie(stroke.texture, stroke.source, stroke.corners);
  std::vector<SDL_Vertex> vertices;
  const auto add = [&](Vec2 at, SDL_Color colour, Vec2 share) {
    share = {std::clamp(share.x, 0.0f, 1.0f),
             std::clamp(share.y, 0.0f, 1.0f)};  // SDL refuses the slightest more
    SDL_FPoint inTexture{};
    if (texture)
      inTexture = {(static_cast<float>(source.x) + share.x * static_cast<float>(source.w)) /
                       static_cast<float>(texture->width),
                   (static_cast<float>(source.y) + share.y * static_cast<float>(source.h)) /
                       static_cast<float>(texture->height)};
    vertices.push_back({{at.x, at.y}, colour, inTexture});
  };
  if (stroke.kind == Stroke::Kind::Picture) {
    for (const std::size_t i : {0, 1, 2, 1, 3, 2})
      add(corners[i], stroke.colours[i], {static_cast<float>(i % 2), static_cast<float>(i / 2)});
  } else {
    const Vec2 right = corners[1] - corners[0], down = corners[2] - corners[0];
    const Affine toShares = Affine{right.x, right.y, down.x, down.y, corners[0].x, corners[0].y}.Inverse();
    for (const Vec2 point : stroke.triangles) add(point, stroke.colours[0], toShares * point);
  }
  if (texture)
    SDL_SetTextureBlendMode(OnCard(texture), stroke.isSolid ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  SDL_RenderGeometry(m_renderer, OnCard(texture), vertices.data(), static_cast<int>(vertices.size()), nullptr,
                     0);
}

bool CardSheet::HasGroupTexture() {
  const SDL_Point size = Size();
  int width = 0, height = 0;
  if (m_group) SDL_QueryTexture(m_group, nullptr, nullptr, &width, &height);
  if (width != size.x || height != size.y) {
    if (m_group) SDL_DestroyTexture(m_group);
    m_group =
        SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, size.x, size.y);
  }
  return m_group != nullptr;
}

void CardSheet::PaintGroup(std::uint8_t alpha, const SDL_Rect& seen) {
  SDL_SetRenderTarget(m_renderer, nullptr);
  SDL_RenderSetClipRect(m_renderer, &seen);
  // The group's pixels are multiplied by their alpha already. Cards that know no such blending come close
  // with the usual one: only what shines through is a little darker.
  const SDL_BlendMode multiplied = SDL_ComposeCustomBlendMode(
      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
      SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
  const bool isKnown = SDL_SetTextureBlendMode(m_group, multiplied) == 0;
  if (!isKnown) SDL_SetTextureBlendMode(m_group, SDL_BLENDMODE_BLEND);
  const Uint8 share = isKnown ? alpha : 255;
  SDL_SetTextureColorMod(m_group, share, share, share);
  SDL_SetTextureAlphaMod(m_group, alpha);
  SDL_RenderCopy(m_renderer, m_group, &seen, &seen);
}

}  // namespace Engine
