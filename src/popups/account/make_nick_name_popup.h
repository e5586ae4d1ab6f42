#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "engine/ui/text_field.h"
#include "player/backend/callbacks.h"

namespace Viza {

/// Lets the player choose a name: typed, or thought up by a die. Until the first change a name costs nothing.
class MakeNickNamePopup : public Popup {
 public:
  /// Either handler may be absent; exactly one comes for each answer of the server.
  void SetPopup(bool isNewUser, const std::string& initialNickName,
                std::function<void(bool isFree)> onSuccess, ErrorAction onError = {});
  void OnAuto();
  void OnConfirm();

  /// Where spent diamonds fly from.
  Vec2 ConfirmPosition() const { return confirmButton->Object().WorldPosition(); }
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
  Ref<Label> confirmText, priceLabel;
  Ref<SceneObject> pricePanel;
  std::function<void(bool isFree)> m_onSuccess;
  ErrorAction m_onError;
  std::string m_nickName, m_initialNickName;  // as typed, and as it was
  int m_price = 0;                            // as shown; 0: free
  bool m_isValid = false;
  COMPONENT(MakeNickNamePopup, Popup, inputField, autoButton, confirmButton, closeButton, confirmText,
            priceLabel, pricePanel, OnAuto, OnConfirm, Preview, PreviewFree)
};

/// For the player's own profile: asks for a new name, or tells that diamonds are missing for it. `onChanged`
/// runs once the name is another.
void OpenMakeNickNamePopup(std::function<void()> onChanged);

}  // namespace Viza
