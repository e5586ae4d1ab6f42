#include "lobby/quests/seven_days_mission_toast.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(SevenDaysMissionToast);

void SevenDaysMissionToast::Show(std::string_view text, float duration) {
  messageText->text = text;
  Dismiss();
  StartRoutine(FadeInOut(duration), m_fade);
}

void SevenDaysMissionToast::Dismiss() {
  m_fade.Stop();
  mainObject->alpha = 0;
}

Routine SevenDaysMissionToast::FadeInOut(float duration) {
  const float end = duration + 2 * FadeDuration;
  for (float time = 0; time < end; time += World::Current().GetClock().DeltaTime()) {
    mainObject->alpha = std::min({time / FadeDuration, 1.0f, (end - time) / FadeDuration});
    co_await NextFrame{};
  }
  mainObject->alpha = 0;
}

}  // namespace Viza
