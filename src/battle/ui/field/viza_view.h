#pragma once
#include "battle/towers/normal_tower_base.h"
#include "battle/ui/field/laser_gauge.h"
#include "battle/ui/field/pictures.h"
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
  void OnDisabled() override { m_type = VizaType::None; }

 private:
  void Dress(const NormalTowerBase& viza);
  void Raise(bool isDragged);
  void ShowStrength(const VizaLook& look);

  Ref<SceneObject> body;  // what creations and merges move
  Ref<SpriteRenderer> face, emblem, glow;
  std::vector<Ref<SpriteRenderer>> dots;  // the seventh is the star of a full die
  Ref<WorldText> numberText;
  Ref<LaserGauge> lamps;
  Ref<Animator> animator;

  VizaType m_type{};
  int m_pips = 0, m_phase = 0, m_number = 0;
  std::array<float, 7> m_fired{};  // how much each pip still jumps
  float m_strength = 0;
  bool m_isRaised = false, m_isCovered = false;
  COMPONENT(VizaView, Component, body, face, emblem, glow, dots, numberText, lamps, animator)
};

}  // namespace Viza
