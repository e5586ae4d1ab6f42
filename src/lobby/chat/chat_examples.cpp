/*
 * Builds sample messages for the previews of ChatMessageScrollList. Each maker fills in the fields
 * of its own message class and hands the result to MakeMessage, which adds the common fields and
 * wraps it in a shared, constant pointer. The two public functions put these messages together
 * into lists, oldest first.
 */
#include "lobby/chat/chat_examples.h"

#include "rules/towers/viza_type.h"
#include "widgets/decks/share_game_player_deck.h"

namespace Viza::ChatExamples {

static constexpr const char *kOwnId = "", *kOtherMemberId = "other";

// Creates the object as its concrete class, not as a plain ClanMessage, because the rows use
// dynamic_cast and static_cast to get back to that class.
template <class Message>
static ClanMessagePtr MakeMessage(Message message, ClanMessageTypes type,
                                  const char* sender = kOtherMemberId) {
  message.createdAt = "2023-11-14T20:10:00Z";
  message.sender = sender;
  message.type = type;
  return std::make_shared<const Message>(std::move(message));
}

static ClanMessagePtr MakeTextMessage(const char* text, const char* sender = kOtherMemberId) {
  MemberMessage message;
  // This compares pointers, not text, so callers must pass kOwnId itself to get the player's own
  // name.
  message.nickname = sender == kOwnId ? "Mira" : "Captain Quill";
  message.msg = text;
  // The prefix decides the type: "emo_3" becomes a MemberEmoji message, "In ten minutes!" a Member
  // message.
  const bool isEmoticon = std::string_view(text).starts_with("emo_");
  return MakeMessage(message, isEmoticon ? ClanMessageTypes::MemberEmoji : ClanMessageTypes::Member, sender);
}

static ClanMessagePtr MakeEventMessage(CommandMessageTypes type) {
  CommandMessage message;
  message.commandType = type;
  message.textArgs = {"Captain Quill of Ulm", "Würfelkönigin Thea"};
  return MakeMessage(message, ClanMessageTypes::System);
}

// The tower is filled in for both kinds, but BoastMessageComponent reads it only for
// UnlockedLegend.
static ClanMessagePtr MakeBoastMessage(BoastMessageTypes type) {
  BoastMessage message;
  message.boastType = type;
  message.nickname = "Captain Quill";
  message.tower = {VizaType::SolarWind, 0, false};
  return MakeMessage(message, ClanMessageTypes::Boast);
}

// Has the same message type as MakeGameResult; ChatMessageView tells the two apart by their class.
static ClanMessagePtr MakeInvitation(GameMode mode, const char* sender = kOtherMemberId) {
  ShareGameMessage message;
  message.nickname = "Captain Quill";
  message.gameMode = mode;
  message.deck = ShareGamePlayerDeck::MakeExample();
  return MakeMessage(message, ClanMessageTypes::Contents, sender);
}

// Both players get the same example deck, and the round is 30 for each kind of result; only the
// type and `cleared` vary.
static ClanMessagePtr MakeGameResult(ContentsMessageTypes type, bool cleared = false) {
  const ShareGameTowerInfo deck = ShareGamePlayerDeck::MakeExample();
  ShareGameResultMessage message;
  message.contentsType = type;
  message.sharer = {"Mira", 1'284, deck, true};
  message.joiner = {"Captain Quill", 3'020, deck, false};
  message.waveRound = 30;
  message.cleared = cleared;
  return MakeMessage(message, ClanMessageTypes::Contents);
}

std::vector<ClanMessagePtr> MakeConversation() {
  return {MakeBoastMessage(BoastMessageTypes::PurchasedPassQuorin),
          MakeEventMessage(CommandMessageTypes::Kickedout),
          MakeBoastMessage(BoastMessageTypes::UnlockedLegend),
          MakeEventMessage(CommandMessageTypes::Accepted),
          MakeTextMessage(
              "Anybody up for the clan's dungeon tonight? Floor 30 must fall at last, and I have three "
              "hearts left!"),
          MakeTextMessage("In ten minutes!", kOwnId),
          MakeTextMessage("emo_3")};
}

std::vector<ClanMessagePtr> MakeGameMessages() {
  return {MakeGameResult(ContentsMessageTypes::ShareCoopResult),
          MakeGameResult(ContentsMessageTypes::ShareBattleResult),
          MakeGameResult(ContentsMessageTypes::ShareWeeklyDungeonResult, true),
          MakeInvitation(GameMode::Dungeon), MakeInvitation(GameMode::Coop, kOwnId)};
}

}  // namespace Viza::ChatExamples
