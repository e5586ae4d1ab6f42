/*
 * Gathers changed texts by key and sends them to the account in batches. Add() only stores;
 * SendNext() sends unless a batch is under way or in its pause. Success and failure both lead to
 * the pause, which clears the busy flag and calls SendNext() again.
 */
#include "playerdata/player_save_queue.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "session/play_fab_auth_service.h"

namespace Viza {

constexpr float kPauseSeconds = 2;

void PlayerSaveQueue::Add(std::string_view key, std::string text) {
  m_next[std::string(key)] = {std::move(text), PlayFabAuthService::PlayFabId};
}

void PlayerSaveQueue::SendNext() {
  if (!m_isBusy) Send();
}

void PlayerSaveQueue::Send() {
  UpdateUserData call;
  for (const auto& [key, change] : m_next)
    if (change.playFabId == PlayFabAuthService::PlayFabId.Get()) call.Data[key] = change.text;
  // Emptied before the call, so changes made while it runs gather for the next batch. Another
  // account's changes, skipped above, are dropped here.
  const Changes sent = std::exchange(m_next, {});
  if (call.Data.IsEmpty()) return;
  m_isBusy = true;
  AccountClient::Instance().Send(
      call,
      [this](const EmptyResult&) {
        Log("online save success");
        Start(RestThenSendNext());
      },
      [this, sent](const AccountError& error) {
        LogWarning("online save error : " + error.GenerateErrorReport());
        // Only a lost connection keeps the batch; after other errors it is dropped.
        if (error.Error == AccountErrorCode::ConnectionError) KeepForNextBatch(sent);
        Start(RestThenSendNext());
      });
}

void PlayerSaveQueue::KeepForNextBatch(const Changes& unsent) {
  for (const auto& [key, change] : unsent)
    if (!m_next.Contains(key)) m_next[key] = change;  // else the player has changed it again
}

Routine PlayerSaveQueue::RestThenSendNext() {
  const float end = World::Current().GetClock().RealTime() + kPauseSeconds;
  co_await Until{[end] { return World::Current().GetClock().RealTime() >= end; }};
  m_isBusy = false;
  SendNext();
}

}  // namespace Viza
