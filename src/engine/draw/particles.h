#pragma once
#include <vector>

#include "engine/draw/sorted_graphic.h"
#include "engine/draw/sprite.h"
#include "engine/event.h"

namespace Engine {

/// Copies of a picture that burst from the object's position and shrink until they vanish. Each time the
/// component is enabled, one burst starts.
class Particles : public SortedGraphic {
 public:
  Sprite sprite;
  int count = 8;
  float seconds = 0.5f;
  float speed = 300;   // initial speed, in units per second; varies between particles
  float gravity = 0;   // in units per second squared
  float spread = 360;  // width of the burst in degrees; its middle is the object's up direction
  float from = 0;      // distance from the centre at the start
  float enlarged = 1;  // scale of the picture at the start; differs between particles, and shrinks to 0

  void OnEnabled() override;
  void OnFrame() override;
  void Draw(Painter& painter) override;

 private:
  struct Particle {
    Vec2 position, speed;
    float size;
  };
  std::vector<Particle> m_particles;
  float m_age = 0;
  COMPONENT(Particles, SortedGraphic, sprite, count, seconds, speed, gravity, spread, from, enlarged)
};

}  // namespace Engine
