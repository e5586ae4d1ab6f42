#include "player/player_save_queue.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "player/player_data_ready.h"

namespace Viza {

constexpr float kPauseSeconds = 2;

void PlayerSaveQueue::Add(std::string_view key, std::string text) {
  m_next[*signedInPlayFabId][std::string(key)] = std::move(text);
}

void PlayerSaveQueue::Replace(std::string_view key, std::string text) {
  for (const auto* changes : {&m_sent, &m_next})
    if (const Changes* own = changes->Find(*signedInPlayFabId); own && own->Contains(std::string(key)))
      return Add(key, std::move(text));
}

void PlayerSaveQueue::OnQuit() {
  Send();
  AccountClient::Instance().SendWaitingCalls();
}

void PlayerSaveQueue::SendNext() {
  if (!m_isBusy) Send();
}

void PlayerSaveQueue::AddUnsaved(UserDataMap& data) const {
  for (const auto* changes : {&m_sent, &m_next})
    if (const Changes* own = changes->Find(*signedInPlayFabId))
      for (const auto& [key, text] : *own) data[key].Value = text;
}

void PlayerSaveQueue::Send() {
  const UpdateUserData call{std::exchange(m_next[*signedInPlayFabId], {})};
  if (call.Data.IsEmpty()) return;
  m_sent[*signedInPlayFabId] = call.Data;
  m_isBusy = true;
  m_rest.Stop();
  AccountClient::Instance().Send(
      call,
      [this](const EmptyResult&) {
        Log("online save success");
        m_sent.Clear();
        Start(RestThenSendNext(), m_rest);
      },
      [this](const AccountError& error) {
        LogWarning("online save error : " + error.GenerateErrorReport());
        if (IsOutage(error.Error)) TakeBack();
        m_sent.Clear();
        Start(RestThenSendNext(), m_rest);
      });
}

/// Queues the failed batch again, except for records that have changed since.
void PlayerSaveQueue::TakeBack() {
  for (const auto& [player, changes] : m_sent)
    for (const auto& [key, text] : changes)
      if (!m_next[player].Contains(key)) m_next[player][key] = text;
}

Routine PlayerSaveQueue::RestThenSendNext() {
  const double end = World::Current().GetClock().RealTime() + kPauseSeconds;
  co_await Until{[end] { return World::Current().GetClock().RealTime() >= end; }};
  m_isBusy = false;
  SendNext();
}

}  // namespace Viza
