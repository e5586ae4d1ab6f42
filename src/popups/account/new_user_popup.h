#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

/// Welcomes a new player by showing the number in their generated name, one die for each digit.
class NewUserPopup : public FullPopup {
 public:
  void SetPopup(const std::string& nickName);
  void OnConfirm();

  void OnCreated() override;
  void OnFrame() override;
  void OnEscapeButtonClicked() override { m_isCloseRequested = true; }
  void Preview();

 private:
  void ShowNumbers(std::size_t count);
  Routine RevealDigitsAndClose();

  std::vector<Ref<Animator>> dice;
  std::vector<Ref<Label>> digits;
  std::string m_nickName;
  bool m_isCloseRequested = false, m_canClose = false, m_confirmed = false;
  COMPONENT(NewUserPopup, FullPopup, dice, digits, OnConfirm, Preview)
};

}  // namespace Viza
