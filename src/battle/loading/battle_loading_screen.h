#pragma once
#include "battle/loading/room_loading_screen.h"

namespace Viza {

class UIPlayerInfo;
class VizaSet;

class BattleLoadingScreen : public LazySingletonLoader<BattleLoadingScreen, RoomLoadingScreen> {
 public:
  void Initialize() override;

 private:
  bool IsUsedInMode(GameMode mode) const override { return mode != GameMode::Mirror; }
  void Setup() override;
  void ShowMember(const RoomMember& member, bool asOpponent);

  Ref<SceneObject> opponent, player, coopPicture;
  Ref<VizaSet> opponentDeck, playerDeck;
  Ref<UIPlayerInfo> opponentInfo, playerInfo;
  Ref<Image> centerTower;
  std::unique_ptr<CloudSpriteBinder> m_centerTowerBinder;
  COMPONENT(BattleLoadingScreen, RoomLoadingScreen, opponent, player, coopPicture, opponentDeck, playerDeck,
            opponentInfo, playerInfo, centerTower)
};

}  // namespace Viza
