#pragma once
#include <vector>

#include "engine/draw/sorted_graphic.h"
#include "engine/draw/sprite.h"
#include "engine/event.h"

namespace Engine {

/// A handful of equal pictures that burst from the object's place, fall and fade. One activation is one
/// burst.
class Particles : public SortedGraphic {
 public:
  Sprite sprite;
  int count = 8;
  float seconds = 0.5f;
  float speed = 300;   // at the start, in units a second; each a little different
  float gravity = 0;   // units a second, faster each second
  float spread = 360;  // degrees around the object's up direction
  float from = 0;      // how far from the middle they begin
  float enlarged = 1;  // of the picture's own; they shrink to nothing

  void OnEnabled() override;
  void OnFrame() override;
  void Draw(Painter& painter) override;

 private:
  struct Particle {
    Vec2 at, speed;
    float size;
  };
  std::vector<Particle> m_all;
  float m_age = 0;
  COMPONENT(Particles, SortedGraphic, sprite, count, seconds, speed, gravity, spread, from, enlarged)
};

}  // namespace Engine
