#pragma once
#include "core/popups/popup.h"
#include "engine/ui/toggle.h"

namespace Viza {

/// Asks the player to rate the game in the store.
class ReviewPopup : public Popup {
 public:
  void OnCreated() override;
  void OpenByManager() override;
  void OnEscapeButtonClicked() override { OnNoButtonClicked(); }
  void OnYesButtonClicked();
  /// If the toggle is on, the player isn't asked again.
  void OnNoButtonClicked();

 private:
  Ref<Toggle> skipToggle;
  COMPONENT(ReviewPopup, Popup, skipToggle, OnYesButtonClicked, OnNoButtonClicked)
};

}  // namespace Viza
