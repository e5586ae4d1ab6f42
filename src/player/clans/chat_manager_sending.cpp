// Creates messages for the clan's chat and queues them.
#include <algorithm>

#include "engine/device/zoned_time.h"
#include "player/backend/clan_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "rules/title_data.h"

namespace Viza {

/// Sets the message's sender and time. The time is part of the message's id, so each message gets a later
/// millisecond than the one before. If the clock was set back by more than a minute, the new time is used
/// unchanged.
void ChatManager::SetSenderAndTime(ClanMessage& message) {
  using namespace std::chrono;
  ZonedTime now = ZonedTime::Now();
  if (m_lastSentAt - now.utc < minutes(1)) now.utc = std::max(now.utc, m_lastSentAt + milliseconds(1));
  m_lastSentAt = now.utc;
  message.createdAt = ToIso8601(now);
  message.sender = PlayFabCommunicator::TitlePlayerAccount->Id;
  message.photonId = signedInPlayFabId;
}

void ChatManager::Enqueue(const ClanMessage& message, bool forwardAsWebhook) {
  if (!ClanComponent::Joined()) return;
  m_queue.push_back({(*ClanComponent::Data)->Key.Id, message.Write(), forwardAsWebhook, message.GetId()});
}

/// Removes a delivered message from the queue, and all messages before it. The channel delivers messages in
/// the order in which they were sent. Earlier messages that are still missing have therefore been refused.
void ChatManager::OnDelivered(const std::string& messageId) {
  const auto end = m_queue.begin() + static_cast<std::ptrdiff_t>(m_sentCount);
  const auto sent = std::find_if(m_queue.begin(), end, [&](auto& info) { return info.Id == messageId; });
  if (sent == end) return;
  m_sentCount = static_cast<std::size_t>(end - sent - 1);
  m_queue.erase(m_queue.begin(), sent + 1);
}

static const std::string& Nickname() { return PlayerData::instance().player.nickname; }

// ---- Texts, emoticons and boasts

void ChatManager::SendMemberMessage(ClanMessageTypes type, const std::string& text) {
  if (text.empty()) return;
  MemberMessage message;
  message.type = type;
  message.msg = text;
  message.nickname = Nickname();
  SetSenderAndTime(message);
  Enqueue(message);
}
void ChatManager::SendMemberMessage(const std::string& text) {
  SendMemberMessage(ClanMessageTypes::Member, text);
}
void ChatManager::SendEmoji(const std::string& emojiKey) {
  SendMemberMessage(ClanMessageTypes::MemberEmoji, emojiKey);
}

void ChatManager::SendBoast(BoastMessage boast) {
  boast.type = ClanMessageTypes::Boast;
  boast.nickname = Nickname();
  SetSenderAndTime(boast);
  Enqueue(boast);
}
void ChatManager::SendUnlockedLegendMessage(VizaType vizaType, bool limited) {
  BoastMessage boast;
  boast.boastType = BoastMessageTypes::UnlockedLegend;
  boast.tower = {.type = vizaType, .limited = limited};
  SendBoast(std::move(boast));
}
void ChatManager::SendPurchasedPassQuorinMessage() {
  const Season& season = TitleData::instance().season();
  if (!season.ongoing()) return;
  BoastMessage boast;
  boast.boastType = BoastMessageTypes::PurchasedPassQuorin;
  boast.seasonBanner = season.banner.lobby;
  SendBoast(std::move(boast));
}

// ---- Changes of the clan

void ChatManager::SendCommandMessage(CommandMessageTypes commandType, std::vector<std::string> textArgs,
                                     std::vector<std::string> commandArgs) {
  CommandMessage message;
  message.type = ClanMessageTypes::System;
  message.commandType = commandType;
  message.textArgs = std::move(textArgs);
  message.commandArgs = std::move(commandArgs);
  SetSenderAndTime(message);
  Enqueue(message, message.ForwardAsWebhook());
}

// ---- Invitations to games, and their results

static ContentsMessageTypes GetContentsMessageTypes(GameMode gameMode) {
  switch (gameMode) {
    case GameMode::Dungeon:
      return ContentsMessageTypes::ShareWeeklyDungeon;
    case GameMode::Coop:
      return ContentsMessageTypes::ShareCoop;
    default:
      return ContentsMessageTypes::ShareBattle;
  }
}

static ShareGameTowerInfo MyDeck() {
  const PlayerData& player = PlayerData::instance();
  const Deck* current = player.CurrentDeck();
  if (!current) return {};
  ShareGameTowerInfo deck{.kingTower = current->KingTower, .decks = {}};
  for (const VizaType type : current->Dices) {
    const auto tower = player.GetViza(type);
    deck.decks.push_back({type, tower ? tower->ClassLevel : 0, player.IsLimited(type)});
  }
  return deck;
}

std::shared_ptr<ShareGameMessage> ChatManager::SendShareGame(ShareGameMessage invitation) {
  invitation.type = ClanMessageTypes::Contents;
  invitation.contentsType = GetContentsMessageTypes(invitation.gameMode);
  invitation.nickname = Nickname();
  invitation.deck = MyDeck();
  SetSenderAndTime(invitation);
  Enqueue(invitation);
  if (invitation.status == ShareContentsStatus::Waiting)
    m_sentInvitationIds.insert(invitation.GetId());
  else
    m_sentInvitationIds.erase(invitation.targetId);
  return std::make_shared<ShareGameMessage>(std::move(invitation));
}
std::shared_ptr<ShareGameMessage> ChatManager::SendShareGame(GameMode gameMode, const std::string& roomId) {
  ShareGameMessage invitation;
  invitation.gameMode = gameMode;
  invitation.roomId = roomId;
  return SendShareGame(std::move(invitation));
}
std::shared_ptr<ShareGameMessage> ChatManager::SendShareWeeklyDungeon(const std::string& roomId,
                                                                      const std::string& dungeonId) {
  ShareGameMessage invitation;
  invitation.gameMode = GameMode::Dungeon;
  invitation.roomId = roomId;
  invitation.dungeonId = dungeonId;
  return SendShareGame(std::move(invitation));
}

void ChatManager::EndInvitation(ShareContentsStatus status, GameMode gameMode, const std::string& roomId,
                                const std::string& targetId) {
  const bool canBeShared =
      gameMode == GameMode::Battle || gameMode == GameMode::Coop || gameMode == GameMode::Dungeon;
  if (!canBeShared || targetId.empty()) return;
  ShareGameMessage end;
  end.status = status;
  end.gameMode = gameMode;
  end.roomId = roomId;
  end.targetId = targetId;
  SendShareGame(std::move(end));
}
void ChatManager::SendShareGameClose(GameMode gameMode, const std::string& roomId,
                                     const std::string& targetId) {
  EndInvitation(ShareContentsStatus::Closed, gameMode, roomId, targetId);
}
void ChatManager::SendShareGameCancel(GameMode gameMode, const std::string& roomId,
                                      const std::string& targetId) {
  EndInvitation(ShareContentsStatus::Cancel, gameMode, roomId, targetId);
}

void ChatManager::SendShareGameResult(ShareGameResultMessage result) {
  result.type = ClanMessageTypes::Contents;
  SetSenderAndTime(result);
  Enqueue(result);
}

}  // namespace Viza
