#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "lobby/shop/gacha_offer.h"
#include "rules/time_helper.h"

namespace Viza {

/// A chest that is opened with tickets, or once a day for an advertisement.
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
  int AdvertisementUnlocksAt() const;  // in Unix seconds; 0 if it is available now
  void UpdateAdButtonLabel();

  Ref<Image> chestImage, ticketImage;
  Ref<Label> titleLabel, probabilityLabel, guaranteesLabel, ticketLabel, adCountdownLabel;
  Ref<SceneObject> watchAdsCover;
  Ref<PendingCover> pendingCover;  // shown while the chest is being opened
  GachaChestType m_type = GachaChestType::Quorin;
  TimeHelper::SecondTicker m_updateTimer;
  COMPONENT(TicketChest, Component, chestImage, ticketImage, titleLabel, probabilityLabel, guaranteesLabel,
            ticketLabel, adCountdownLabel, watchAdsCover, pendingCover, OpenGacha, OnClickAdButton,
            OnClickedInfoButton)
};

}  // namespace Viza
