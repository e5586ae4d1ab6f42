#pragma once
#include "engine/draw/label.h"

namespace Viza {

/// The way into games with a partner: how many more the player has, and when there will be another. Who has
/// the season's pass plays as often as he likes.
class QuorinCoopMode : public Component {
 public:
  static bool HasAdmission();

  void OnEnabled() override { Start(Follow()); }

 private:
  Routine Follow();
  void SetupValues();
  void OnPlay();
  void OnPurchasePassQuoriButtonClicked();

  Ref<Label> coopTicketCountText, timeCountText;
  Ref<SceneObject> timeObject, bodyText, seasonPassButton, fulledTicketsObject;
  COMPONENT(QuorinCoopMode, Component, coopTicketCountText, timeCountText, timeObject, bodyText,
            seasonPassButton, fulledTicketsObject, OnPlay, OnPurchasePassQuoriButtonClicked)
};

}  // namespace Viza
