#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "engine/ui/text_field.h"
#include "player/backend/callbacks.h"

namespace Viza {

/// Lets the player enter a name, or generate one with a die button. The first change of the name is free.
class MakeNickNamePopup : public Popup {
 public:
  /// Either handler may be empty.
  void SetPopup(bool isNewUser, const std::string& initialNickName,
                std::function<void(bool isFree)> onSuccess, ErrorAction onError = {});
  void OnAuto();  // enters a generated name
  void OnConfirm();

  Vec2 ConfirmButtonPosition() const { return confirmButton->Object().WorldPosition(); }
  static int Price();

  void OnCreated() override;
  void OnFocused() override;
  void OnFrame() override;
  void OnEscapeButtonClicked() override;
  void Preview();
  void PreviewFree() { SetPopup(true, "Player 482913", {}); }

 private:
  void OnValueChanged(const std::string& text);
  void SetPrice(int diamonds);
  void BuyChangeNickname(int diamonds);

  Ref<TextField> inputField;
  Ref<Button> autoButton, confirmButton, closeButton;
  Ref<Label> lengthText, confirmText, priceLabel;
  Ref<SceneObject> pricePanel;
  std::function<void(bool isFree)> m_onSuccess;
  ErrorAction m_onError;
  std::string m_nickName, m_initialNickName;  // the current text, and the name before the change
  int m_price = 0;                            // the displayed price in diamonds; 0 if free
  bool m_canConfirm = false;
  COMPONENT(MakeNickNamePopup, Popup, inputField, autoButton, confirmButton, closeButton, lengthText,
            confirmText, priceLabel, pricePanel, OnAuto, OnConfirm, Preview, PreviewFree)
};

/// Opens the popup for the player's own name, or reports that they have too few diamonds.
void OpenMakeNickNamePopup(std::function<void()> onChanged);

}  // namespace Viza
