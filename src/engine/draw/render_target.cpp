#include "engine/draw/render_target.h"

namespace Engine {

static std::uint64_t s_lastTextureId = 0;

Texture::Texture(int width, int height, bool isOpaque)
    : width(width), height(height), isOpaque(isOpaque), id(++s_lastTextureId) {}

}  // namespace Engine
