#pragma once
#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/field/circuit_lights.h"
#include "battle/ui/field/laser_gauge.h"
#include "battle/ui/field/pooled_views.h"
#include "battle/ui/field/viza_clock.h"
#include "battle/ui/field/viza_cover.h"
#include "core/components/world_number.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/animator.h"

namespace Viza {

class VizaView : public ViewOf<NormalTowerBase> {
 public:
  void Show(const NormalTowerBase& viza) override;
  void Play(const Cue& cue) override;
  void OnFrame() override;
  void OnDisabled() override { m_type = VizaType{}; }

 private:
  void SetSprites(const NormalTowerBase& viza, int imageIndex);
  void SetRaised(bool isDragged);
  void ShowIndicators(const VizaLook& look);
  void AnimateRainbow();
  void UpdateMotion(const Player& side, const VizaLook& look);

  Ref<SceneObject> body;          // the animated part of the die
  Ref<SceneObject> movingEmblem;  // turns or beats for some kinds
  Ref<SceneObject> cannon;
  Ref<SpriteRenderer> face, emblem, glow, barrel;
  std::vector<Ref<SpriteRenderer>> dots;  // the seventh is the star that replaces seven pips
  Ref<VizaClock> clock;
  Ref<CircuitLights> lights;
  Ref<VizaCover> cover;
  Ref<WorldNumber> numberText;
  Ref<LaserGauge> lamps;
  Ref<Animator> animator;

  VizaType m_type{};
  int m_pips = 0, m_imageIndex = 0, m_shownNumber = 0;
  std::array<float, 7> m_pipPulses{};  // how much each pip is still swollen after a shot: 1 to 0
  float m_numberPulse = 0;             // how much the number is still enlarged after a change: 1 to 0
  float m_emblemAlpha = 0;
  float m_boardScale = 1;  // scale of the dice on this board
  bool m_isRaised = false, m_isRainbow = false;
  COMPONENT(VizaView, Component, body, movingEmblem, cannon, face, emblem, glow, barrel, dots, clock, lights,
            cover, numberText, lamps, animator)
};

}  // namespace Viza
