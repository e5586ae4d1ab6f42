#include "player/clans/chat_manager.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/debug_extension.h"
#include "core/scenes/spotlight.h"
#include "engine/json.h"
#include "player/backend/clan_component.h"
#include "player/backend/room_service_request.h"
#include "player/clans/clan_commands.h"

namespace Viza {

const ClanChannel* ChatManager::FindJoinedChannel(const std::string& clanId) const {
  return m_channel && m_channel->Name == clanId ? &*m_channel : nullptr;
}

std::vector<std::string> ChatManager::Subscribers(const std::string& clanId) const {
  const ChatChannel* channel = m_client.TryGetChannel(clanId);
  return channel ? channel->Subscribers : std::vector<std::string>();
}

/// Sets the member's last login to the current time, and notifies the scene.
static void OnSubscriberChanged(EventSourceTypes event, const std::string& user) {
  if (ClanComponent::Joined()) (*ClanComponent::Data)->UpdateLastLogin(user);
  if (BaseScene* scene = Spotlight::sceneCommand()) {
    scene->EventBus().Input(EventSourceTypes::UpdatedSubscribers);
    scene->EventBus().Input(event, user);
  }
}
void ChatManager::OnUserSubscribed(const std::string&, const std::string& user) {
  OnSubscriberChanged(EventSourceTypes::AddSubscribers, user);
}
void ChatManager::OnUserUnsubscribed(const std::string&, const std::string& user) {
  OnSubscriberChanged(EventSourceTypes::RemoveSubscribers, user);
}

// ---- New messages

/// Handles a message that has arrived in the clan's channel. The same message can arrive twice, because its
/// sender sends it again after a lost connection. It is only displayed once.
void ChatManager::OnMessageReceived(const std::string& channel, const std::string& text) {
  const ClanMessagePtr message = ClanMessage::Parse(text);
  if (!message || !FindJoinedChannel(channel)) return;
  const std::string id = message->GetId();
  OnDelivered(id);
  const bool shouldDisplay = !m_channel->HasReceived(id) && ShouldDisplay(*message);
  ExecuteCommandIn(*message);
  if (!shouldDisplay) return;
  if (m_channel->Append(message)) {
    UpdateUnreadMessages(*message);
    UpdateUnreadBadge();
    MessageReceived.Raise(message);
  } else if (const auto* end = dynamic_cast<const ContentsMessage*>(message.get())) {
    UpdateUnreadBadge();
    if (BaseScene* scene = Spotlight::sceneCommand())
      scene->EventBus().Input(EventSourceTypes::RemovedContents, end->targetId);
  }
}

// ---- Older messages

Routine ChatManager::GetClanChat(std::string clanId,
                                 std::function<void(std::vector<ClanMessagePtr>)> onSuccess,
                                 std::function<void()> onFailed) {
  const bool hasOlderPage = FindJoinedChannel(clanId) && !m_channel->ExclusiveStartKey.clanId.empty();
  if (!hasOlderPage) co_return onFailed();
  co_await LoadPage(clanId, onSuccess, onFailed);
}

static std::vector<ClanMessagePtr> ParsePage(GetClanChatResponse::DataField data) {
  std::ranges::stable_sort(data.Data, {}, &GetClanChatResponse::ClanChat::RegisteredAt_user);
  std::vector<ClanMessagePtr> page;
  for (const auto& row : data.Data)
    if (ClanMessagePtr message = ClanMessage::Parse(row.Body)) page.push_back(std::move(message));
  return page;
}

/// Loads the newest page, or the next older one. Until the first reply has arrived, OnFrame sends no queued
/// messages, because the page may already contain some of them.
Routine ChatManager::LoadPage(std::string clanId, std::function<void(std::vector<ClanMessagePtr>)> onSuccess,
                              std::function<void()> onFailed) {
  constexpr int kMaxAgeSeconds = 28 * 24 * 60 * 60;
  constexpr float kTimeoutSeconds = 180;
  const GetClanChatResponse::RequestParam request{
      .clanId = clanId,
      .registeredAt_user = std::to_string(TimeHelper::NowTimestamp() - kMaxAgeSeconds),
      .exclusiveStartKey = m_channel->ExclusiveStartKey};
  // Whether this is still the next page to load. After a new subscription, loading starts with the newest
  // page again.
  const auto isNextPage = [this, request] {
    return FindJoinedChannel(request.clanId) &&
           m_channel->ExclusiveStartKey.registeredAt_user == request.exclusiveStartKey.registeredAt_user;
  };
  const auto requestMarker = std::make_shared<std::shared_ptr<char>>(m_pageRequestMarker);
  const auto handleReply = [=, this](const WebReply& answer) {
    requestMarker->reset();
    const auto reply = ReadJson<GetClanChatResponse>(answer.body);
    if (answer.IsError()) DebugExtension::LogChat(answer.error);
    if (answer.IsError() || !reply || !reply->success || !isNextPage()) return RequestResult::NoReply;
    m_channel->ExclusiveStartKey = reply->data.ExclusiveStartKey;
    onSuccess(m_channel->InsertPage(ParsePage(reply->data)));
    return RequestResult::Succeeded;
  };
  co_await CallRoomService(
      "/getclanchat", WriteJson(request), {.isStillNeeded = isNextPage}, handleReply,
      [onFailed](RequestResult result) {
        if (result != RequestResult::Succeeded) onFailed();
      },
      kTimeoutSeconds);
}

// ---- Unread messages

void ChatManager::Read() {
  m_unreadIds.clear();
  UpdateUnreadBadge();
}

/// Counts a new message as unread. But if the player is on the clan's page or has written the message, all
/// messages count as read.
void ChatManager::UpdateUnreadMessages(const ClanMessage& message) {
  const std::string id = message.GetId();
  if (!m_receivedIds.insert(id).second) return;
  const BaseScene* scene = Spotlight::sceneCommand();
  const bool isClanPageOpen = scene && scene->CurrentPage() == PageType::Guild;
  if (isClanPageOpen || message.sender == m_accountId)
    m_unreadIds.clear();
  else
    m_unreadIds.insert(id);
}

/// Updates the badge for unread messages. Invitations that have ended don't count.
void ChatManager::UpdateUnreadBadge() {
  if (m_channel)
    std::erase_if(m_unreadIds, [this](const std::string& id) { return m_channel->HasInvitationEnded(id); });
  AppService::UINotification().Publish(NotificationType::NewClanMessage, 0, HasNewMessage() ? 1 : 0);
  if (BaseScene* scene = Spotlight::sceneCommand()) scene->ChangedHasNewMessage(HasNewMessage());
}

/// Handles the newest page of messages after the client has joined the clan's channel. The first time, all
/// its messages count as read. After a lost connection, missed messages are treated like new ones.
void ChatManager::FinishSubscribing(const std::vector<ClanMessagePtr>& page) {
  std::erase_if(m_queue, [this](const PublishMessageInfo& sent) { return m_channel->HasReceived(sent.Id); });
  for (const ClanMessagePtr& message : page)
    m_hasLoadedNewestPage ? UpdateUnreadMessages(*message) : void(m_receivedIds.insert(message->GetId()));
  m_hasLoadedNewestPage = true;
  UpdateUnreadBadge();
  Subscribed.Raise();
}

}  // namespace Viza
