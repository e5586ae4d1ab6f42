#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/label.h"

namespace Viza {

/// The wave that two partners have reached, and the tickets that it brings.
class CoopGameInfo : public BattleWidget {
 public:
  void OnFrame() override;
  void Preview() { Show(123); }

 protected:
  virtual int WonTicket(int wave) const;
  virtual int FinalWave() const { return 0; }  // 0: the waves never end

 private:
  void Show(int wave);
  Ref<Label> waveCount, rewardCount;
  int prevWave = -1;
  COMPONENT(CoopGameInfo, BattleWidget, waveCount, rewardCount, Preview)
};

/// In a dungeon also how many waves there are.
class DungeonGameInfo : public CoopGameInfo {
 protected:
  int WonTicket(int wave) const override;
  int FinalWave() const override;
  COMPONENT(DungeonGameInfo, CoopGameInfo)
};

}  // namespace Viza
