// Connects the game to the chat and keeps it connected.
#include "core/debug_extension.h"
#include "engine/clock.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "player/backend/clan_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/clans/chat_manager.h"
#include "player/player_data_ready.h"

namespace Viza {

static double GameTime() { return World::Current().GetClock().GameTime(); }

void ChatManager::Init() { m_accountId = PlayFabCommunicator::TitlePlayerAccount->Id; }

/// Keeps the chat connected, and sends queued messages, one per frame.
void ChatManager::OnFrame() {
  m_client.Service();
  const bool isLoadingPage = m_pageRequestMarker.use_count() > 1;
  if (!ReconnectIfNeeded() || isLoadingPage || m_sentCount == m_queue.size()) return;
  const PublishMessageInfo& next = m_queue[m_sentCount++];
  m_client.PublishMessage(next.ChannelName, next.Json, next.ForwardAsWebhook);
}

/// Returns whether the clan's channel can be used. If not, starts the next step of connecting. A failed step
/// is repeated after a few seconds.
bool ChatManager::ReconnectIfNeeded() {
  constexpr float limitTimeForConnection = 3;
  if (PlayFabCommunicator::TitlePlayerAccount->Id != m_accountId) OnAccountChanged();
  if (m_channel && !ClanComponent::IsMyClan(m_channel->Name)) LeaveChannel(m_channel->Name);
  if (m_accountId.empty() || GameTime() < m_nextConnectAt) return false;
  if (!m_client.CanChat()) {
    m_nextConnectAt = GameTime() + limitTimeForConnection;
    Connect();
    return false;
  }
  if (!ClanComponent::Joined()) {
    m_status = Status::NotJoined;
    return false;
  }
  const std::string& clanId = (*ClanComponent::Data)->Key.Id;
  if (m_client.CanChatInChannel(clanId)) {
    m_status = Status::Connected;
    return true;
  }
  if (m_client.Subscribe(clanId)) m_nextConnectAt = GameTime() + limitTimeForConnection;
  return false;
}

void ChatManager::Disconnect() {
  m_client.Disconnect();
  m_status = Status::Disconnected;
  m_channel.reset();
}

/// Disconnects, and removes the previous account's token and messages. Called when the signed-in account has
/// changed.
void ChatManager::OnAccountChanged() {
  Disconnect();
  m_accountId = PlayFabCommunicator::TitlePlayerAccount->Id;
  m_token.clear();
  m_nextConnectAt = 0;
  m_queue.clear();
  m_sentCount = 0;
  m_hasLoadedNewestPage = false;
  m_receivedIds.clear();
  m_unreadIds.clear();
}

void ChatManager::Connect() {
  if (m_status == Status::Connecting) return;
  m_status = Status::Connecting;
  if (!m_token.empty()) {
    if (!m_client.Connect(signedInPlayFabId, m_token)) m_status = Status::Disconnected;
    return;
  }
  const auto isSameAccount = [this, accountId = m_accountId] { return m_accountId == accountId; };
  AccountClient::Instance().Send(
      GetPhotonAuthenticationToken{"chat"},
      [=, this](const PhotonAuthenticationToken& token) {
        if (!isSameAccount()) return;
        m_token = token.PhotonCustomAuthenticationToken;
        m_status = Status::Disconnected;
        Connect();
      },
      [=, this](const AccountError& error) {
        if (isSameAccount()) m_status = Status::Disconnected;
        DebugExtension::LogChat("OnPlayFabError in Chat " + error.GenerateErrorReport());
      });
}

void ChatManager::OnConnected() { m_nextConnectAt = 0; }

void ChatManager::OnDisconnected(bool isRefused) {
  DebugExtension::LogChat("disconnected");
  m_status = Status::Disconnected;
  if (isRefused) m_token.clear();
}

// ---- The clan's channel

/// Called when the game has joined the clan's channel. After a lost connection, refreshes the clan, because
/// it may have changed meanwhile. Also resends messages that may not have arrived.
void ChatManager::OnSubscribed(const std::string& channel) {
  m_channel.emplace(channel);
  m_nextConnectAt = 0;
  m_sentCount = 0;
  std::erase_if(m_queue, [&](const PublishMessageInfo& info) { return info.ChannelName != channel; });
  if (m_hasLoadedNewestPage) ClanComponent::Refresh();
  for (const std::string& user : Subscribers(channel)) OnUserSubscribed(channel, user);
  StartRoutine(LoadPage(
                   channel, [this](const auto& page) { FinishSubscribing(page); }, [] {}),
               m_newestPageRoutine);  // replaces an earlier request, which may never be answered
}

/// Called when the player is no longer in a channel, or wasn't admitted. If it is their clan's channel, loads
/// the clan again, because they may have been excluded from the clan while they were offline.
void ChatManager::OnUnsubscribed(const std::string& channel) {
  if (ClanComponent::IsMyClan(channel)) ClanComponent::Load();
}

void ChatManager::LeaveChannel(const std::string& clanId) {
  const auto isForClan = [&](const PublishMessageInfo& info) { return info.ChannelName == clanId; };
  for (; m_sentCount < m_queue.size(); ++m_sentCount)
    if (const PublishMessageInfo& info = m_queue[m_sentCount]; isForClan(info))
      m_client.PublishMessage(clanId, info.Json, info.ForwardAsWebhook);
  std::erase_if(m_queue, isForClan);
  m_sentCount = 0;
  m_client.Unsubscribe(clanId);
  m_channel.reset();
  m_hasLoadedNewestPage = false;
  m_receivedIds.clear();
  Read();
}

}  // namespace Viza
