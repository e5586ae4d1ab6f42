#pragma once
#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/field/laser_gauge.h"
#include "battle/ui/field/pictures.h"
#include "battle/ui/field/viza_clock.h"
#include "battle/ui/field/viza_cover.h"
#include "battle/ui/field/viza_lights.h"
#include "core/components/world_text.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/animator.h"

namespace Viza {

/// A die: its face, its pips, which jump when they shoot, and how strong it is just now.
class VizaView : public ViewOf<NormalTowerBase> {
 public:
  void Show(const NormalTowerBase& viza) override;
  void Play(const Cue& cue) override;
  void OnFrame() override;
  void OnDisabled() override { m_type = VizaType{}; }

 private:
  void Dress(const NormalTowerBase& viza, int ofFace);
  void Raise(bool isDragged);
  void ShowStrength(const VizaLook& look);
  void ShowRainbow(bool isOn);
  void ShowMotion(const Player& side, const VizaLook& look);

  Ref<SceneObject> body;    // what creations and merges move
  Ref<SceneObject> motif;   // the emblem that moves by itself
  Ref<SceneObject> cannon;  // of a full die
  Ref<SpriteRenderer> face, emblem, glow, barrel;
  std::vector<Ref<SpriteRenderer>> dots;  // the seventh is the star of a full die
  Ref<VizaClock> clock;
  Ref<VizaLights> lights;
  Ref<VizaCover> cover;
  Ref<WorldText> numberText;
  Ref<LaserGauge> lamps;
  Ref<Animator> animator;

  VizaType m_type{};
  int m_pips = 0, m_face = 0, m_number = 0;
  std::array<float, 7> m_fired{};  // how much each pip still jumps
  float m_counted = 0;             // how much its number still jumps
  float m_strength = 0;
  float m_fit = 1;  // of a die on this board
  bool m_isRaised = false, m_isRainbow = false;
  COMPONENT(VizaView, Component, body, motif, cannon, face, emblem, glow, barrel, dots, clock, lights, cover,
            numberText, lamps, animator)
};

}  // namespace Viza
