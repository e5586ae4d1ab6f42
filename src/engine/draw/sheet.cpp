#include "engine/draw/sheet.h"

namespace Engine {

static std::uint64_t s_textures = 0;

Texture::Texture(int width, int height, bool isOpaque, bool isWhite)
    : width(width), height(height), isOpaque(isOpaque), isWhite(isWhite), number(++s_textures) {}

}  // namespace Engine
