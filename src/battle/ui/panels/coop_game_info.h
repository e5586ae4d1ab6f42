#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/label.h"

namespace Viza {

/// Shows which wave two partners have reached, and how many tickets they get for it.
class CoopGameInfo : public BattleWidget {
 public:
  void OnFrame() override;
  void Preview() { Show(123); }

 protected:
  virtual int GetWonTickets(int wave) const;
  virtual int FinalWave() const { return 0; }  // 0: the waves never end

 private:
  void Show(int wave);
  Ref<Label> waveCount, rewardCount;
  Ref<SceneObject> reward;
  int prevWave = -1;
  COMPONENT(CoopGameInfo, BattleWidget, waveCount, rewardCount, reward, Preview)
};

/// Also shows how many waves the dungeon has.
class DungeonGameInfo : public CoopGameInfo {
 protected:
  int GetWonTickets(int wave) const override;
  int FinalWave() const override;
  COMPONENT(DungeonGameInfo, CoopGameInfo)
};

}  // namespace Viza
