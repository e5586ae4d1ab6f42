#pragma once
#include "engine/draw/label.h"

namespace Viza {

/// The card to start co-op games. It shows how many admission tickets the player has. With the season pass,
/// the player doesn't need any. Without the pass and tickets, it also shows when the next ticket arrives.
class QuorinCoopMode : public Component {
 public:
  static bool HasAdmission();

  void OnEnabled() override { StartRoutine(UpdateRegularly()); }

 private:
  Routine UpdateRegularly();
  void SetupValues();
  void OnPlayClicked();
  void OnPurchasePassQuoriButtonClicked();

  Ref<Label> coopTicketCountText, timeCountText;
  Ref<SceneObject> timeObject, bodyText, seasonPassButton, fulledTicketsObject;
  COMPONENT(QuorinCoopMode, Component, coopTicketCountText, timeCountText, timeObject, bodyText,
            seasonPassButton, fulledTicketsObject, OnPlayClicked, OnPurchasePassQuoriButtonClicked)
};

}  // namespace Viza
