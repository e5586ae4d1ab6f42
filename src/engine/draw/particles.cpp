#include "engine/draw/particles.h"

#include <random>

#include "engine/clock.h"
#include "engine/draw/painter.h"
#include "engine/world.h"

namespace Engine {

REGISTER_COMPONENT(Particles);

/// Only used for the appearance of particles. The game's rules have their own random numbers.
static PerWorld<std::minstd_rand> s_random;
static float RandomBetween(float low, float high) {
  return std::uniform_real_distribution(low, high)(*s_random);
}

void Particles::OnEnabled() {
  m_age = 0;
  m_particles.clear();
  for (int i = 0; i < count; ++i) {
    const float part = (static_cast<float>(i) + RandomBetween(0, 0.8f)) / static_cast<float>(count) - 0.5f;
    const float angle = (90 + part * spread) * 0.017453293f;
    const Vec2 direction{std::cos(angle), std::sin(angle)};
    m_particles.push_back(
        {direction * from, direction * (speed * RandomBetween(0.6f, 1.1f)), RandomBetween(0.6f, 1.2f)});
  }
}

void Particles::OnFrame() {
  if (m_particles.empty()) return;
  const float deltaSeconds = World::Current().GetClock().DeltaTime();
  m_age += deltaSeconds;
  for (Particle& particle : m_particles) {
    particle.speed.y -= gravity * deltaSeconds;
    particle.position += particle.speed * deltaSeconds;
  }
  if (m_age >= seconds) m_particles.clear();
}

void Particles::Draw(Painter& painter) {
  const float remainingFraction = std::max(0.0f, 1 - m_age / seconds);
  for (const Particle& particle : m_particles) {
    const Vec2 particleSize = sprite.Size() * (enlarged * particle.size * std::sqrt(remainingFraction));
    painter.DrawPicture(sprite,
                        {particle.position.x - particleSize.x / 2, particle.position.y - particleSize.y / 2,
                         particleSize.x, particleSize.y},
                        colour);
  }
}

}  // namespace Engine
