#include "battle/ui/field/battle_views.h"

#include "battle/core/gimmicks/gimmick_base.h"
#include "battle/core/monsters/aid.h"
#include "battle/core/monsters/mono_installation.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "battle/scene/game_scene.h"
#include "battle/ui/effects/cue_effect.h"
#include "battle/ui/effects/effect_text.h"
#include "battle/ui/field/battle_sounds.h"
#include "core/sound/play_sound.h"
#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(BattleViews);

void BattleViews::OnStarted() {
  if (const GameScene* scene = Object().GetHereOrAbove<GameScene>(); scene && scene->battle)
    SetBattle(*scene->battle);
}
void BattleViews::SetBattle(Battle& shown) {
  battle = &shown;
  for (const auto& drawing : fieldGraphics) drawing->battle = battle;
  shown.cueQueue = &m_cues;
  background->Show(shown);
}
void BattleViews::OnDestroyed() {
  if (battle) battle->cueQueue = nullptr;
}

void BattleViews::OnFrame() {
  if (!battle) return;
  for (const Cue& cue : m_cues) Show(cue);
  m_cues.clear();
  m_hitNumbers.ShowDueNumbers(
      World::Current().GetClock().GameTime(), [&](const Cue& hit) { ShowEffect(hit); },
      EffectText::PositionOf);
  for (const Player* side : battle->sides) Show(*side);
  m_dice.RemoveUnshown();
  m_gimmicks.RemoveUnshown();
  m_kings.RemoveUnshown();
  m_monsters.RemoveUnshown();
  m_installations.RemoveUnshown();
  m_frostWaves.RemoveUnshown();
  m_aids.RemoveUnshown();
}

void BattleViews::Show(const Player& side) {
  ShowBoard(side);
  ShowObjectsOnPath(side);
  for (const Aid* aid : side.Support) m_aids.Show(*aid, *pools, "Support/Aid");
}

void BattleViews::ShowBoard(const Player& side) {
  for (const VizaField::Slot& slot : side.VizaField.VizaSlots()) {
    if (slot.viza) m_dice.Show(*slot.viza, *pools, "Viza/Die");
    if (slot.gimmick) m_gimmicks.Show(*slot.gimmick, *pools, "Viza/Gimmick");
  }
  if (const KingTowerBase* king = side.VizaField.KingTower()) m_kings.Show(*king, *pools, "KingTower/King");
}

void BattleViews::ShowObjectsOnPath(const Player& side) {
  for (const Monster* monster : side.MonsterManager.Monsters())
    if (monster->IsActive())
      m_monsters.Show(*monster, *pools,
                      monster->monsterType == MonsterType::Boss ? "Boss/Boss" : "Enemy/Monster");
  ShowInstallations(side);
  for (const IInstallation* wave : side.InstallationManager.movingInstallations)
    m_frostWaves.Show(*wave, *pools, "Installation/Freeze");
}

/// Many mines can pile up at one place, so only one of them is shown there. When it explodes, the next one
/// appears.
void BattleViews::ShowInstallations(const Player& side) {
  constexpr float kMinDistance = 0.19f;
  m_shownInstallations.clear();
  for (const auto& installation : side.InstallationManager.Installations()) {
    const bool isCovered = std::ranges::any_of(m_shownInstallations, [&](const MonoInstallation* shown) {
      return shown->type == installation->type &&
             (shown->position - installation->position).Length() < kMinDistance;
    });
    if (isCovered) continue;
    m_shownInstallations.push_back(installation.get());
    m_installations.Show(*installation, *pools, "Installation/Installation");
  }
}

// ---- Dragging

void BattleViews::MovePicture(const NormalTowerBase& viza, Vec2 position) {
  if (SceneObject* picture = m_dice.Find(viza)) picture->SetLocalPosition(ToCanvasUnits(position));
}

// ---- Cues

void BattleViews::Show(const Cue& cue) {
  switch (cue.kind) {
    case Cue::Sound:
      PlaySound(cue.name, cue.volumeOrScale);
      break;
    case Cue::Animation:
      m_dice.Play(cue);
      m_kings.Play(cue);
      m_monsters.Play(cue);
      m_frostWaves.Play(cue);
      break;
    case Cue::Effect:
      ShowEffect(cue);
      break;
    case Cue::Number:
      m_hitNumbers.Add(cue);
      break;
  }
}

void BattleViews::ShowEffect(const Cue& cue) {
  PlayEffectSound(cue);
  SceneObject* object = pools->Instantiate(cue.name);
  // The pool may be used up: the number of frequent effects is limited, so that the battle stays readable.
  if (!object) return;
  object->SetLocalPosition(ToCanvasUnits(cue.at));
  if (cue.kind == Cue::Effect) object->scale = {cue.volumeOrScale, cue.volumeOrScale};
  object->SetActive(true);
  if (auto* effect = object->GetHereOrBelow<ICueEffect>()) effect->Play(cue);
}

}  // namespace Viza
