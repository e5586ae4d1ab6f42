/*
 * Keeps the rows in step with the clan's channel. Subscribing or enabling rebuilds the list from
 * the messages the channel holds, new messages are appended, and FetchItems inserts older pages at
 * the front. Held and fetched messages first pass a filter that drops outdated invitations and
 * cancels them for the clan; newly received ones skip it. Scene events remove single invitations
 * later.
 */
#include "lobby/chat/chat_message_scroll_list.h"

#include <algorithm>

#include "core/scenes/spotlight.h"
#include "lobby/chat/chat_examples.h"
#include "lobby/chat/chat_message_view.h"
#include "player/backend/clan_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/clans/chat_manager.h"

namespace Viza {

REGISTER_COMPONENT(ChatMessageScrollList);

/// Returns the channel of the player's clan. Null if the player has no clan, or if the game hasn't joined the
/// channel.
static const ClanChannel* CurrentChannel() {
  // Joined must be tested first, because the id is read through the clan data.
  return ClanComponent::Joined() ? ChatManager::instance()->FindJoinedChannel((*ClanComponent::Data)->Key.Id)
                                 : nullptr;
}

void ChatMessageScrollList::OnCreated() {
  RecyclingList::OnCreated();
  ChatManager& chat = *ChatManager::instance();
  chat.Subscribed.Add(this, &ChatMessageScrollList::OnSubscribed);
  chat.MessageReceived.Add(this, &ChatMessageScrollList::OnMessageReceived);
  BaseScene* scene = Spotlight::sceneCommand();
  // The chat events are registered above, so without a scene messages still arrive; only the
  // removal of invitations by scene events is missing.
  if (!scene) return;
  // `idOf` picks the field to compare with the event's id: the message's id for removed contents,
  // the sender for a removed member. The handler copies `idOf` because it outlives this call. The
  // event must carry a std::string, or any_cast throws.
  const auto removeInvitationOn = [&](EventSourceTypes event, auto idOf) {
    m_subscribeKeys.push_back(scene->EventBus().Subscribe(event, [=, this](const std::any& id) {
      RemoveInvitation(
          [&](const ShareGameMessage& each) { return idOf(each) == std::any_cast<std::string>(id); });
    }));
  };
  removeInvitationOn(EventSourceTypes::RemovedContents,
                     [](const ShareGameMessage& each) { return each.GetId(); });
  removeInvitationOn(EventSourceTypes::RemovedClanMember,
                     [](const ShareGameMessage& each) { return each.sender; });
}

void ChatMessageScrollList::OnDestroyed() {
  BaseScene* scene = Spotlight::sceneCommand();
  for (const SceneEventSubscribeKey& key : m_subscribeKeys)
    if (scene) scene->EventBus().Unsubscribe(key);
}

void ChatMessageScrollList::OnDisabled() {
  RecyclingList::OnDisabled();
  Data.Clear();
}

// ---- Messages

/// Returns whether this is an outdated invitation: its sender is offline, or the player sent it and has since
/// ended it or restarted the game.
static bool IsStaleInvitation(const ClanMessage& message) {
  const auto* invitation = dynamic_cast<const ShareGameMessage*>(&message);
  if (!invitation) return false;
  if (invitation->sender == PlayFabCommunicator::TitlePlayerAccount->Id)
    return !ChatManager::instance()->IsOwnInvitationOpen(invitation->GetId());
  // Subscribers are matched by photonId, not by the sender's id that is used above.
  const auto onlineMembers = ChatManager::instance()->Subscribers((*ClanComponent::Data)->Key.Id);
  return std::ranges::find(onlineMembers, invitation->photonId) == onlineMembers.end();
}

/// Cancels the invitation for the whole clan, so that other members don't try it.
static void CancelInvitation(const ShareGameMessage& invitation) {
  ChatManager::instance()->SendShareGameCancel(invitation.gameMode, invitation.roomId, invitation.GetId());
}

// Keeps the order of the remaining messages. This is more than a filter: each dropped invitation
// also sends a cancellation to the clan.
static std::vector<ClanMessagePtr> CancelAndFilterStaleInvitations(
    const std::vector<ClanMessagePtr>& messages) {
  std::vector<ClanMessagePtr> validMessages;
  for (const ClanMessagePtr& message : messages) {
    if (IsStaleInvitation(*message)) {
      // The static_cast holds because IsStaleInvitation returns true only for a ShareGameMessage.
      CancelInvitation(static_cast<const ShareGameMessage&>(*message));
    } else {
      validMessages.push_back(message);
    }
  }
  return validMessages;
}

void ChatMessageScrollList::OnSubscribed() {
  m_channelRoutine.Stop();  // the routine loads a page of the old list
  const ClanChannel* channel = CurrentChannel();
  Data.ResetItems(channel ? CancelAndFilterStaleInvitations(channel->Messages)
                          : std::vector<ClanMessagePtr>());
  UpdateEmptyNotice();
  // Loading is otherwise started by rows being shown, so an empty list has to ask for its first
  // older page itself. This also happens when the filter has dropped every message.
  if (Data.Count() == 0) FetchItems();
}

/// Shows `emptyObject` if the list is empty and there are no older messages to load.
void ChatMessageScrollList::UpdateEmptyNotice() {
  const ClanChannel* channel = CurrentChannel();
  // Without a clan nothing can load, so the notice may appear. With a clan whose channel isn't
  // joined yet this is false, which keeps the notice from appearing too early.
  const bool isFullyLoaded = channel ? channel->IsFullyLoaded() : !ClanComponent::Joined();
  emptyObject->SetActive(Data.Count() == 0 && isFullyLoaded);
}

/// Adds the message. If the player has sent it, scrolls to it.
void ChatMessageScrollList::OnMessageReceived(const ClanMessagePtr& message) {
  // Messages that arrive while the list is disabled are skipped; OnEnabled rebuilds the list from
  // the channel.
  if (!IsActiveAndEnabled()) return;
  Data.Append(message);
  if (message->sender == PlayFabCommunicator::TitlePlayerAccount->Id) ScrollTo(Data.Count() - 1);
  UpdateEmptyNotice();
}

// Removes the first invitation that matches. If none does, the rows stay as they are.
void ChatMessageScrollList::RemoveInvitation(const std::function<bool(const ShareGameMessage&)>& matches) {
  const auto found = std::ranges::find_if(Data.All(), [&](const ClanMessagePtr& message) {
    const auto* invitation = dynamic_cast<const ShareGameMessage*>(message.get());
    return invitation && matches(*invitation);
  });
  if (found != Data.All().end()) Data.RemoveItems(static_cast<int>(found - Data.All().begin()));
  UpdateEmptyNotice();
}

// ---- Rows, older pages and previews

void ChatMessageScrollList::UpdateViewsHolder(ViewsHolder& holder) {
  constexpr int kPreloadRows = 5;
  holder.View<ChatMessageView>().Bind(Data[holder.itemIndex]);
  // Showing any of rows 0 to 5 starts a load, row 6 doesn't. Several of these rows are bound in
  // turn, so the check of the routine prevents a second load while one is running.
  if (holder.itemIndex <= kPreloadRows && !m_channelRoutine.IsRunning()) FetchItems();
}

void ChatMessageScrollList::FetchItems() {
  const ClanChannel* channel = CurrentChannel();
  // Older pages are loaded only once the channel has its newest page. The check for a fully loaded
  // channel also ends the repeated calls from the callback below.
  if (!channel || !channel->HasNewestPage || channel->IsFullyLoaded()) return;
  // The page arrives later, so the callback holds this reference and checks it before it touches
  // the list.
  const Ref<ChatMessageScrollList> self = this;
  StartRoutine(ChatManager::instance()->GetClanChat(
                   channel->Name,
                   [self](const std::vector<ClanMessagePtr>& page) {
                     if (!self) return;
                     const auto validMessages = CancelAndFilterStaleInvitations(page);
                     self->Data.InsertItems(0, validMessages);
                     self->UpdateEmptyNotice();
                     // A page of nothing but outdated invitations adds no rows, and so no row
                     // would ask for the next page. Fetching goes on until a page leaves something
                     // to show or the channel is fully loaded.
                     if (validMessages.empty()) self->FetchItems();
                   },
                   [] {}),
               m_channelRoutine);
}

// The previews bypass the filter, so example invitations stay visible and no cancellations are
// sent for them.
void ChatMessageScrollList::Preview() {
  Data.ResetItems(ChatExamples::MakeConversation());
  UpdateEmptyNotice();
}
void ChatMessageScrollList::PreviewGames() {
  Data.ResetItems(ChatExamples::MakeGameMessages());
  UpdateEmptyNotice();
}
void ChatMessageScrollList::PreviewEmpty() {
  Data.Clear();
  UpdateEmptyNotice();
}

}  // namespace Viza
