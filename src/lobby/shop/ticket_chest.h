#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "lobby/shop/gacha_offer.h"
#include "rules/time_helper.h"

namespace Viza {

/// A chest that a ticket opens, or once a day an advertisement.
class TicketChest : public Component {
 public:
  void Bind(GachaChestType type);
  void BindTicketLabel();

  void OpenGacha();
  void OnClickAdButton();
  void OnClickedInfoButton() { GachaOffer(m_type).ShowProbabilities(); }
  void OnFrame() override;

 private:
  void Open(bool isAdWatched) const;
  int AdvertisementUnlocksAt() const;  // 0 while there is one for today
  void UpdateAdButtonLabel();

  Ref<Image> chestImage, ticketImage;
  Ref<Label> titleLabel, probabilityLabel, guaranteesLabel, ticketLabel, watchAdsLabel;
  Ref<SceneObject> watchAdsCover;
  Ref<PendingCover> pendingCover;  // while it is being opened
  GachaChestType m_type = GachaChestType::Quorin;
  TimeHelper::EachSecond m_second;
  COMPONENT(TicketChest, Component, chestImage, ticketImage, titleLabel, probabilityLabel, guaranteesLabel,
            ticketLabel, watchAdsLabel, watchAdsCover, pendingCover, OpenGacha, OnClickAdButton,
            OnClickedInfoButton)
};

}  // namespace Viza
