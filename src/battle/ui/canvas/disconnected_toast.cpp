#include "battle/ui/canvas/disconnected_toast.h"

#include "engine/format.h"
#include "texts/battle.h"

namespace Viza {

REGISTER_COMPONENT(DisconnectedToast);

void DisconnectedToast::Update(int seconds) {
  if (seconds == m_shownSeconds) return;
  const std::string_view all = Texts::opponentDisconnectedToastText();  // the second line counts down
  if (seconds == kUnknownTime) {
    text->text = std::string(all.substr(0, all.find('\n')));
  } else if (seconds != kNotPaused || m_shownSeconds != kUnknownTime) {
    text->text = Format(all, seconds);  // a countdown ends with 0, which stays visible while the toast closes
  }
  m_shownSeconds = seconds;
  if (seconds != kNotPaused) Object().SetActive(true);
  animator->SetBool("Close", seconds == kNotPaused);  // `Close` starts the animation that hides the toast
}

}  // namespace Viza
