#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/draw/sprite_renderer.h"

namespace Viza {

/// A number in few characters, never rounded up: 999, 12K, 1.2M, 3.4B, 5.6T.
std::string ShortNumber(std::int64_t number);

/// A number in the world, made of digit pictures: hit points over monsters.
class SpriteNumber : public Component {
 public:
  static constexpr std::size_t MAX_DIGIT = 9;

  float maxScale = 1, totalWidth = 1, charWidth = 0.2f;  // of the row, in world units
  float alpha = 1;                                       // for animations
  bool enableAutoSizing = false;

  void SetNumber(std::int64_t number);
  Colour GetColor() const { return digits.empty() ? Colour() : digits[0]->colour; }
  void SetColor(Colour colour);

  void OnFrame() override;

 private:
  std::size_t MaxDigits() const { return std::min(MAX_DIGIT, digits.size()); }
  void FitRow(std::size_t length);

  std::vector<Ref<SpriteRenderer>> digits;  // from the left
  Ref<SceneObject> digitsParent;
  int appliedAlpha = 1000;  // thousandths
  COMPONENT(SpriteNumber, Component, maxScale, totalWidth, charWidth, alpha, enableAutoSizing, digits,
            digitsParent)
};

}  // namespace Viza
