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

const ClanChannel* ChatManager::WatchingChannel(const std::string& clanId) const {
  return m_channel && m_channel->Name == clanId ? &*m_channel : nullptr;
}

std::vector<std::string> ChatManager::Subscribers(const std::string& clanId) const {
  const ChatChannel* channel = m_client.TryGetChannel(clanId);
  return channel ? channel->Subscribers : std::vector<std::string>();
}

/// Sets the member's last login to the current time, and notifies the scene.
static void Tell(EventSourceTypes event, const std::string& user) {
  if (ClanComponent::Joined()) (*ClanComponent::Data)->UpdateLastLogin(user);
  if (BaseScene* scene = Spotlight::sceneCommand()) {
    scene->EventBus().Input(EventSourceTypes::UpdatedSubscribers);
    scene->EventBus().Input(event, user);
  }
}
void ChatManager::OnUserSubscribed(const std::string&, const std::string& user) {
  Tell(EventSourceTypes::AddSubscribers, user);
}
void ChatManager::OnUserUnsubscribed(const std::string&, const std::string& user) {
  Tell(EventSourceTypes::RemoveSubscribers, user);
}

// ---- New messages

/// Handles a message that has arrived in the clan's channel. The same message can arrive twice, because its
/// sender sends it again after a lost connection. It is only displayed once.
void ChatManager::OnGetMessage(const std::string& channel, const std::string& text) {
  const SharedClanMessage message = ClanMessage::Parse(text);
  if (!message || !WatchingChannel(channel)) return;
  const std::string id = message->GetId();
  OnDelivered(id);
  const bool isKnown = m_channel->Knows(id);
  if (!ExecuteCommandIn(*message) || isKnown) return;
  if (m_channel->Append(message)) {
    Notice(*message);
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
                                 std::function<void(std::vector<SharedClanMessage>)> onSuccess,
                                 std::function<void()> onFailed) {
  const bool hasMore = WatchingChannel(clanId) && !m_channel->ExclusiveStartKey.clanId.empty();
  if (!hasMore) co_return onFailed();
  co_await LoadPage(clanId, onSuccess, onFailed);
}

static std::vector<SharedClanMessage> ReadPage(GetClanChatResponse::DataField data) {
  std::ranges::stable_sort(data.Data, {}, &GetClanChatResponse::ClanChat::RegisteredAt_user);
  std::vector<SharedClanMessage> page;
  for (const auto& row : data.Data)
    if (SharedClanMessage message = ClanMessage::Parse(row.Body)) page.push_back(std::move(message));
  return page;
}

/// Loads the newest page, or the next older one. Until the first reply has arrived, OnFrame sends no queued
/// messages, because the page may already contain some of them.
Routine ChatManager::LoadPage(std::string clanId,
                              std::function<void(std::vector<SharedClanMessage>)> onSuccess,
                              std::function<void()> onFailed) {
  constexpr int kOldest = 28 * 24 * 60 * 60;
  constexpr float kTimeOut = 180;
  const GetClanChatResponse::RequestParam request{
      .clanId = clanId,
      .registeredAt_user = std::to_string(TimeHelper::NowTimestamp() - kOldest),
      .exclusiveStartKey = m_channel->ExclusiveStartKey};
  // Whether this is still the next page to load. After a new subscription, loading starts with the newest
  // page again.
  const auto isNext = [this, request] {
    return WatchingChannel(request.clanId) &&
           m_channel->ExclusiveStartKey.registeredAt_user == request.exclusiveStartKey.registeredAt_user;
  };
  const auto underWay = std::make_shared<std::shared_ptr<char>>(m_pageRequest);
  const auto take = [=, this](const WebReply& answer) {
    underWay->reset();
    const auto reply = ReadJson<GetClanChatResponse>(answer.bytes);
    if (answer.IsError()) DebugExtension::LogChat(answer.error);
    if (answer.IsError() || !reply || !reply->success || !isNext()) return RequestResult::NoReply;
    m_channel->ExclusiveStartKey = reply->data.ExclusiveStartKey;
    onSuccess(m_channel->InsertPage(ReadPage(reply->data)));
    return RequestResult::Succeeded;
  };
  co_await AskRoomService(
      "/getclanchat", WriteJson(request), {.isWanted = isNext}, take,
      [onFailed](RequestResult heard) {
        if (heard != RequestResult::Succeeded) onFailed();
      },
      kTimeOut);
}

// ---- Unread messages

void ChatManager::Read() {
  m_unread.clear();
  UpdateUnreadBadge();
}

/// Counts a new message as unread. But if the player is on the clan's page or has written the message, all
/// messages count as read.
void ChatManager::Notice(const ClanMessage& message) {
  const std::string id = message.GetId();
  if (!m_heard.insert(id).second) return;
  const BaseScene* scene = Spotlight::sceneCommand();
  const bool isReading = scene && scene->CurrentPage() == PageType::Guild;
  if (isReading || message.sender == m_accountId)
    m_unread.clear();
  else
    m_unread.insert(id);
}

/// Updates the badge for unread messages. Invitations that have ended don't count.
void ChatManager::UpdateUnreadBadge() {
  if (m_channel) std::erase_if(m_unread, [this](const std::string& id) { return m_channel->HasEnded(id); });
  AppService::UINotification().Publish(NotificationType::NewClanMessage, 0, HasNewMessage() ? 1 : 0);
  if (BaseScene* scene = Spotlight::sceneCommand()) scene->ChangedHasNewMessage(HasNewMessage());
}

/// Handles the newest page of messages after the client has joined the clan's channel. The first time, all
/// its messages count as read. After a lost connection, missed messages are treated like new ones.
void ChatManager::OnNewestPage(const std::vector<SharedClanMessage>& page) {
  std::erase_if(m_queue, [this](const PublishMessageInfo& sent) { return m_channel->Knows(sent.Id); });
  for (const SharedClanMessage& message : page)
    m_hasHistory ? Notice(*message) : void(m_heard.insert(message->GetId()));
  m_hasHistory = true;
  UpdateUnreadBadge();
  Subscribed.Raise();
}

}  // namespace Viza
