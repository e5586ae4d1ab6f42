#include "battle/loading/room_loading_screen.h"

#include <algorithm>

#include "core/loading/loading_helpers.h"
#include "engine/clock.h"
#include "engine/random_index.h"
#include "online/rooms/room_client.h"
#include "player/session/current_game.h"
#include "rules/battles/string_cache.h"
#include "rules/for_debug.h"
#include "rules/global_common.h"
#include "texts/loading_hints.h"

namespace Viza {

void RoomLoadingScreen::AfterCreated() {
  SingletonLoaderBase::AfterCreated();
  animator = Object().Get<Animator>();
  m_backgroundBinder = std::make_unique<CloudSpriteBinder>(background.Get());
  m_backgroundBinder->SetTheme("loading_theme");
}

void RoomLoadingScreen::OnFrame() {
  if (GlobalCommon::simulation || ForDebug::devSingleMode || !IsUsedInMode(currentGameMode)) return;
  const RoomClient& client = RoomClient::Instance();
  if (!client.IsInRoom()) return SetProgress(0);
  const float scene = client.SceneLoadProgress();  // 0 while waiting for the other player
  SetProgress(scene > 0 ? scene * 0.9f + (isBattleReady ? 0.1f : 0.0f) : 0);
}

void RoomLoadingScreen::SetProgress(float progress) {
  if (progress <= 0 || progress >= 1) {
    if (isActive) TurnOn(false, progress <= 0);
    return;
  }
  if (!isActive) TurnOn(true, true);
  const float shown = std::clamp(progress + 0.1f, 0.0f, 1.0f);
  SetBarProgress(progressBar->Object(), shown, 6);
  rate->text = PercentText(shown);
}

void RoomLoadingScreen::Preview() { SetScreenActive(*Object().Get<Animator>(), true, true); }

void RoomLoadingScreen::TurnOn(bool active, bool fast) {
  // The battle can't begin before the room's clock is known. Keep the screen until then.
  if (!active && World::Current().GetClock().RoomMilliseconds() == 0) return;
  if (active && !isActive) {
    isBattleReady = false;
    Setup();
  }
  isActive = active;
  SetScreenActive(*animator, active, fast);
}

void RoomLoadingScreen::ShowRandomHint() {
  const auto hints = Texts::loadingHints();
  hint->text = hints[RandomIndex(hints.size())]();
}

std::string RoomLoadingScreen::NicknameOf(const RoomMember& member) {
  return member.Properties().Get<std::string>(StringCache::NickName);
}

const RoomMember* RoomLoadingScreen::Opponent() {
  const Room* room = RoomClient::Instance().CurrentRoom();
  if (!room) return nullptr;
  for (const auto& member : room->Members())
    if (!member->IsLocal()) return member.get();
  return nullptr;
}

}  // namespace Viza
