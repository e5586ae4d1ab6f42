#pragma once
#include "battle/core/battle.h"
#include "battle/ui/field/field_graphic.h"
#include "battle/ui/field/game_field_back.h"
#include "battle/ui/field/hit_numbers.h"
#include "battle/ui/field/pooled_views.h"

namespace Viza {

class Aid;
class GimmickBase;
class KingTowerBase;
class NormalTowerBase;

/// Shows a battle. Reads the state of its objects every frame, and receives short events as cues. The battle
/// doesn't depend on this view.
class BattleViews : public Component {
 public:
  Ref<Battle> battle;
  Event<NormalTowerBase&> onDieTapped;  // a die of either side, to show information about it
  Event<GimmickBase&> onGimmickTapped;
  void SetBattle(Battle& shown);
  Colour FieldColor() const { return background->FieldColor; }
  /// The object that contains the pooled pictures, such as those of dice and monsters.
  const SceneObject& PictureRoot() const { return pools->Object(); }
  /// Moves the picture of a dragged die. The battle doesn't change.
  void MovePicture(const NormalTowerBase& viza, Vec2 position);
  void OnStarted() override;  // shows the scene's battle, if there is one
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void Show(const Player& side);
  void ShowBoard(const Player& side);
  void ShowObjectsOnPath(const Player& side);
  void ShowInstallations(const Player& side);
  void Show(const Cue& cue);
  void ShowEffect(const Cue& cue);

  Ref<ObjectPools> pools;
  Ref<GameFieldBack> background;
  std::vector<Ref<FieldGraphic>> fieldGraphics;
  std::vector<Cue> m_cues;
  HitNumbers m_hitNumbers;
  PooledViews<NormalTowerBase> m_dice;
  PooledViews<GimmickBase> m_gimmicks;
  PooledViews<KingTowerBase> m_kings;
  PooledViews<Monster> m_monsters;
  PooledViews<MonoInstallation> m_installations;
  // Reused by ShowInstallations to avoid allocations.
  std::vector<const MonoInstallation*> m_shownInstallations;
  PooledViews<IInstallation> m_frostWaves;
  PooledViews<Aid> m_aids;
  COMPONENT(BattleViews, Component, pools, background, fieldGraphics)
};

}  // namespace Viza
