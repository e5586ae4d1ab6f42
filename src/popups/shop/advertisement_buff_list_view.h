#pragma once
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "rules/player_types.h"

namespace Viza {

class AdvertisementBuffIcon;
struct AdvertisementBuff;

/// Shows a battle buff: its effect, how often it was used today, and the button to activate it with an
/// advertisement. While the buff is active, the remaining time replaces the button. Afterwards, a check mark
/// replaces it if the buff can't be used again today.
class AdvertisementBuffListView : public Component {
 public:
  void Bind(AdBuffTypes type);
  void OnActivateButtonClicked();
  void OnFrame() override;

 private:
  AdvertisementBuff& Buff() const;
  /// Updates the displayed number of uses, and resets it on a new day.
  void BindCount();
  void ShowTimeLeft(int end);
  void RequestActivation();

  Ref<AdvertisementBuffIcon> icon;
  Ref<Label> titleText, descText, durationText, countText, remainTimerText;
  Ref<Button> activateButton;
  Ref<SceneObject> unavailableObject, ongoingObject, usedUpObject;
  AdBuffTypes m_type{};
  COMPONENT(AdvertisementBuffListView, Component, icon, titleText, descText, durationText, countText,
            remainTimerText, activateButton, unavailableObject, ongoingObject, usedUpObject,
            OnActivateButtonClicked)
};

}  // namespace Viza
