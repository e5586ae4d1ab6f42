#include "popups/modes/event_private_mirror_mode.h"

#include <algorithm>

#include "core/popups/toast_message.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "engine/device/screen.h"
#include "player/lobby/event_mode_checker.h"
#include "rules/time_helper.h"
#include "texts/modes.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(EventPrivateMirrorMode);

/// The event if it has been announced or is running, otherwise null.
static const PrivateMirrorMode* CurrentEvent() {
  const EventMode* mode = EventModeChecker::CurrentMode();
  const bool isAnnounced = mode && mode->privateMirror && mode->privateMirror->activatedAt > 0 &&
                           TimeHelper::NowTimestamp() <= mode->privateMirror->expiredAt;
  return isAnnounced ? &*mode->privateMirror : nullptr;
}

void EventPrivateMirrorMode::UpdateContent() { Object().SetActive(CurrentEvent() != nullptr); }

Routine EventPrivateMirrorMode::UpdateRegularly() {
  for (int seconds = 0; CurrentEvent(); ++seconds) {
    Show(seconds);
    co_await Seconds{1};
  }
  UpdateContent();
}

void EventPrivateMirrorMode::Show(int secondsShown) {
  const PrivateMirrorMode& event = *CurrentEvent();
  const bool isRunning = EventModeChecker::IsPrivateMirrorActivated();
  remainingText->text =
      isRunning ? Texts::GetEndsInText(event.expiredAt) : Texts::GetStartsInText(event.activatedAt);
  for (const Ref<SceneObject>& object : showAtPreparing) object->SetActive(!isRunning);
  for (const Ref<SceneObject>& object : showAtProcessing) object->SetActive(isRunning);

  constexpr float kMaxInterval = 3'600;
  const int interval = static_cast<int>(std::clamp(event.messageInterval, 1.0f, kMaxInterval));
  const auto messageIndex = static_cast<std::size_t>(secondsShown / interval);
  messageText->text = event.messages.empty() ? Texts::seasonPreparing()
                                             : event.messages[messageIndex % event.messages.size()];
}

void EventPrivateMirrorMode::OnPlayClicked() {
  if (!EventModeChecker::IsPrivateMirrorActivated())
    return ToastMessage::instance()->ShowMessageWithSound(Texts::seasonPreparing());
  if (IMatchCommand* lobby = Spotlight::matchCommand()) lobby->OpenFriendMatchUI(GameMode::Mirror);
}

void EventPrivateMirrorMode::OnHelpClicked() {
  if (IMatchCommand* lobby = Spotlight::matchCommand()) lobby->OpenMirrorModeInfoUI();
}

void EventPrivateMirrorMode::OnLinkClicked() {
  const std::string link = EventModeChecker::LinkUrl();
  if (link.empty()) return ToastMessage::instance()->ShowMessageWithSound(Texts::seasonPreparing());
  OpenAddress(link);
}

void EventPrivateMirrorMode::ShowExample(int secondsToStart) {
  const int startsAt = TimeHelper::NowTimestamp() + secondsToStart;
  EventModeChecker::SetModeForPreview({PrivateMirrorMode{
      .activatedAt = startsAt, .expiredAt = startsAt + 5'000, .messages = {"Beat the makers of the game!"}}});
  Object().SetActive(true);
}

}  // namespace Viza
