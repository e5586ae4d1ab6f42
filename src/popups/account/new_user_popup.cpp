/*
 * Runs a timed welcome sequence. SetPopup stores the name, resets the flags, fills in the digits
 * and starts the routine that reveals the dice one by one. Touches are remembered from the start,
 * but OnFrame acts on them once the routine has set `m_canClose`. Both the touch and the timeout
 * end in OnConfirm.
 */
#include "popups/account/new_user_popup.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/sound/play_sound.h"
#include "engine/ui/input.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(NewUserPopup);

void NewUserPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
}

void NewUserPopup::SetPopup(const std::string& nickName) {
  m_nickName = nickName;
  m_isCloseRequested = m_canClose = m_confirmed = false;
  // Without a digit, find_first_of returns npos, which min turns into the length, so the labels
  // become empty. In "Player 482913" the digits start at index 7.
  const std::size_t first = std::min(nickName.find_first_of("0123456789"), nickName.size());
  for (std::size_t i = 0; i < digits.size(); ++i)
    digits[i]->text = first + i < nickName.size() ? nickName.substr(first + i, 1) : "";
  ShowNumbers(0);
  PlaySound("NewUserPopupOpen");
  StartRoutine(RevealDigitsAndClose());
}

void NewUserPopup::ShowNumbers(std::size_t count) {
  for (std::size_t i = 0; i < dice.size(); ++i) dice[i]->Object().SetActive(i < count);
}

Routine NewUserPopup::RevealDigitsAndClose() {
  constexpr float kStartDelay = 0.5f, kDigitInterval = 0.18f, kReadingDelay = 0.5f, kAutoCloseDelay = 4;
  co_await Seconds{kStartDelay};
  for (std::size_t i = 1; i <= dice.size(); ++i) {
    ShowNumbers(i);
    dice[i - 1]->Play("Stamp");
    PlaySound("ChestUnboxLand", 0.5f);
    co_await Seconds{kDigitInterval};
  }
  co_await Seconds{kReadingDelay};
  // With six dice, this is reached after 0.5 + 6 * 0.18 + 0.5 = 2.08 seconds.
  m_canClose = true;
  co_await Seconds{kAutoCloseDelay};
  OnConfirm();
}

/// A touch closes the popup, but not before all digits of the new nickname have appeared.
void NewUserPopup::OnFrame() {
  m_isCloseRequested |= CurrentInput().HasTouchBegan();
  if (m_isCloseRequested && m_canClose) OnConfirm();
}

void NewUserPopup::OnConfirm() {
  // A touch and the timeout can both lead here, but the event must be sent once.
  if (std::exchange(m_confirmed, true)) return;
  AppService::Tracking().Event("set_nickname", {{"NickName", m_nickName}});
  Close();
}

void NewUserPopup::Preview() {
  SetPopup("Player 482913");
  ShowNumbers(dice.size());
}

}  // namespace Viza
