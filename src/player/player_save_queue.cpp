#include "player/player_save_queue.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "player/player_data_ready.h"

namespace Viza {

constexpr float kPauseSeconds = 2;

void PlayerSaveQueue::Add(std::string_view key, std::string text) {
  m_next[std::string(key)] = {std::move(text), signedInPlayFabId};
}

void PlayerSaveQueue::SendNext() {
  if (!m_isBusy) Send();
}

void PlayerSaveQueue::AddUnsaved(UserDataMap& data) const {
  for (const Changes* changes : {&m_sent, &m_next})
    for (const auto& [key, change] : *changes)
      if (change.playFabId == signedInPlayFabId.Get()) data[key].Value = change.text;
}

void PlayerSaveQueue::Send() {
  UpdateUserData call;
  for (const auto& [key, change] : m_next)
    if (change.playFabId == signedInPlayFabId.Get()) call.Data[key] = change.text;
  m_sent = std::exchange(m_next, {});
  if (call.Data.IsEmpty()) return;
  m_isBusy = true;
  AccountClient::Instance().Send(
      call,
      [this](const EmptyResult&) {
        Log("online save success");
        m_sent.Clear();
        Start(RestThenSendNext());
      },
      [this](const AccountError& error) {
        LogWarning("online save error : " + error.GenerateErrorReport());
        m_sent.Clear();
        Start(RestThenSendNext());
      });
}

Routine PlayerSaveQueue::RestThenSendNext() {
  const float end = World::Current().GetClock().RealTime() + kPauseSeconds;
  co_await Until{[end] { return World::Current().GetClock().RealTime() >= end; }};
  m_isBusy = false;
  SendNext();
}

}  // namespace Viza
