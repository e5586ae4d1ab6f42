#include "player/player_save_queue.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "player/player_data_ready.h"

namespace Viza {

constexpr float kBatchPauseSeconds = 2;

void PlayerSaveQueue::Add(std::string_view key, std::string text) {
  m_unsentChanges[*signedInPlayFabId][std::string(key)] = std::move(text);
}

void PlayerSaveQueue::OnQuit() {
  Send();
  AccountClient::Instance().SendWaitingCalls();
}

void PlayerSaveQueue::SendIfIdle() {
  if (!m_isSendingOrPausing) Send();
}

void PlayerSaveQueue::ApplyUnsavedChangesTo(UserDataMap& data) const {
  for (const auto* changes : {&m_sentChanges, &m_unsentChanges})
    if (const Changes* own = changes->Find(*signedInPlayFabId))
      for (const auto& [key, text] : *own) data[key].Value = text;
}

void PlayerSaveQueue::Send() {
  const UpdateUserData call{std::exchange(m_unsentChanges[*signedInPlayFabId], {})};
  if (call.Data.IsEmpty()) return;
  m_sentChanges[*signedInPlayFabId] = call.Data;
  m_isSendingOrPausing = true;
  m_pauseRoutine.Stop();
  AccountClient::Instance().Send(
      call,
      [this](const EmptyResult&) {
        Log("online save success");
        m_sentChanges.Clear();
        StartRoutine(PauseThenSend(), m_pauseRoutine);
      },
      [this](const AccountError& error) {
        LogWarning("online save error : " + error.GenerateErrorReport());
        if (IsOutage(error.Error)) RequeueFailedBatch();
        m_sentChanges.Clear();
        StartRoutine(PauseThenSend(), m_pauseRoutine);
      });
}

/// Queues the failed batch again, except for records that have changed since.
void PlayerSaveQueue::RequeueFailedBatch() {
  for (const auto& [player, changes] : m_sentChanges)
    for (const auto& [key, text] : changes)
      if (!m_unsentChanges[player].Contains(key)) m_unsentChanges[player][key] = text;
}

Routine PlayerSaveQueue::PauseThenSend() {
  const double end = World::Current().GetClock().RealTime() + kBatchPauseSeconds;
  co_await Until{[end] { return World::Current().GetClock().RealTime() >= end; }};
  m_isSendingOrPausing = false;
  SendIfIdle();
}

}  // namespace Viza
