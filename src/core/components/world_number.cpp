#include "core/components/world_number.h"

#include <algorithm>

#include "engine/draw/painter.h"
#include "engine/draw/sprite.h"

namespace Viza {

REGISTER_COMPONENT(WorldNumber);

static constexpr std::string_view kCharacters = "0123456789KMBT.+";
// Overlap of neighbouring characters, in pixels of their pictures.
static constexpr float kCharacterOverlapPixels = 13;

using CharacterPictures = std::array<Sprite, kCharacters.size()>;
static CharacterPictures LoadCharacterPictures(const std::string& folder) {
  CharacterPictures pictures;
  const char* const names[] = {"k", "m", "b", "t", "dot", "plus"};
  for (std::size_t i = 0; i < pictures.size(); ++i)
    pictures[i] = folder + (i < 10 ? std::to_string(i) : names[i - 10]);
  return pictures;
}

std::string ShortNumber(std::int64_t number) {
  if (number < 1'000) return std::to_string(number);
  if (number < 1'000'000) return std::to_string(number / 1'000) + "K";
  constexpr std::array<std::pair<std::int64_t, char>, 3> kUnits{
      {{1'000'000'000'000, 'T'}, {1'000'000'000, 'B'}, {1'000'000, 'M'}}};
  const auto [size, letter] =
      *std::ranges::find_if(kUnits, [&](const auto& unit) { return number >= unit.first; });
  const std::int64_t tenths = number / (size / 10);
  return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10) + letter;
}

void WorldNumber::SetNumber(std::int64_t number, char sign) {
  m_characterCount = 0;
  const auto add = [&](char letter) {
    const std::size_t at = kCharacters.find(letter);
    if (at != kCharacters.npos && m_characterCount < m_pictureIndexes.size())
      m_pictureIndexes[m_characterCount++] = static_cast<std::uint8_t>(at);
  };
  if (sign) add(sign);
  for (const char letter : ShortNumber(number)) add(letter);
}

void WorldNumber::Draw(Painter& painter) {
  static const CharacterPictures white = LoadCharacterPictures("digit/"),
                                 gold = LoadCharacterPictures("digit/gold_");
  const CharacterPictures& pictures = golden ? gold : white;
  const float scale = height / pictures[0].Size().y;
  float width = kCharacterOverlapPixels * scale;
  for (std::size_t i = 0; i < m_characterCount; ++i)
    width += (pictures[m_pictureIndexes[i]].Size().x - kCharacterOverlapPixels) * scale;
  float x = -width / 2;
  for (std::size_t i = 0; i < m_characterCount; ++i) {
    const Vec2 size = pictures[m_pictureIndexes[i]].Size() * scale;
    painter.DrawPicture(pictures[m_pictureIndexes[i]], {x, -size.y / 2, size.x, size.y}, colour);
    x += size.x - kCharacterOverlapPixels * scale;
  }
}

}  // namespace Viza
