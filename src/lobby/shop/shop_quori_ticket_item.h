#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

class PendingCover;
class VizaGauge;

/// A chest that costs co-op tickets. Its level rises with the number of these chests that the player has
/// bought.
class ShopQuoriTicketItem : public Component {
 public:
  void SetItem();
  void OnClick();
  void OnStarted() override;

 private:
  void SetTitleAndGauge();
  void SetTicketCount();
  void Buy(int count, int tickets);

  Ref<PendingCover> pendingCover;
  Ref<Label> chestLevelLabel, towersLabel, ticketCount;
  Ref<Image> mainChestImage;
  Ref<VizaGauge> gauge;
  COMPONENT(ShopQuoriTicketItem, Component, pendingCover, chestLevelLabel, towersLabel, ticketCount,
            mainChestImage, gauge, OnClick)
};

}  // namespace Viza
