#include "lobby/chat/chat_examples.h"

#include "rules/towers/viza_type.h"
#include "widgets/decks/share_game_player_deck.h"

namespace Viza::ChatExamples {

static constexpr const char *kMe = "", *kOther = "other";

template <class Message>
static SharedClanMessage Sent(Message message, ClanMessageTypes type, const char* sender = kOther) {
  message.createdAt = "2023-11-14T20:10:00Z";
  message.sender = sender;
  message.type = type;
  return std::make_shared<const Message>(std::move(message));
}

static SharedClanMessage Said(const char* text, const char* sender = kOther) {
  MemberMessage message;
  message.nickname = sender == kMe ? "Mira" : "Captain Quill";
  message.msg = text;
  const bool isEmoticon = std::string_view(text).starts_with("emo_");
  return Sent(message, isEmoticon ? ClanMessageTypes::MemberEmoji : ClanMessageTypes::Member, sender);
}

static SharedClanMessage Happened(CommandMessageTypes type) {
  CommandMessage message;
  message.commandType = type;
  message.textArgs = {"Captain Quill of Ulm", "Würfelkönigin Thea"};
  return Sent(message, ClanMessageTypes::System);
}

static SharedClanMessage Boasted(BoastMessageTypes type) {
  BoastMessage message;
  message.boastType = type;
  message.nickname = "Captain Quill";
  message.tower = {VizaType::SolarWind, 0, false};
  return Sent(message, ClanMessageTypes::Boast);
}

static SharedClanMessage Invited(GameMode mode, const char* sender = kOther) {
  ShareGameMessage message;
  message.nickname = "Captain Quill";
  message.gameMode = mode;
  message.deck = ShareGamePlayerDeck::Example();
  return Sent(message, ClanMessageTypes::Contents, sender);
}

static SharedClanMessage Ended(ContentsMessageTypes type, bool cleared = false) {
  const ShareGameTowerInfo deck = ShareGamePlayerDeck::Example();
  ShareGameResultMessage message;
  message.contentsType = type;
  message.sharer = {"Mira", 1'284, deck, true};
  message.joiner = {"Captain Quill", 3'020, deck, false};
  message.waveRound = 30;
  message.cleared = cleared;
  return Sent(message, ClanMessageTypes::Contents);
}

std::vector<SharedClanMessage> Talk() {
  return {Boasted(BoastMessageTypes::PurchasedPassQuorin),
          Happened(CommandMessageTypes::Kickedout),
          Boasted(BoastMessageTypes::UnlockedLegend),
          Happened(CommandMessageTypes::Accepted),
          Said("Anybody up for the clan's dungeon tonight? Floor 30 must fall at last, and I have three "
               "hearts left!"),
          Said("In ten minutes!", kMe),
          Said("emo_3")};
}

std::vector<SharedClanMessage> Games() {
  return {Ended(ContentsMessageTypes::ShareCoopResult), Ended(ContentsMessageTypes::ShareBattleResult),
          Ended(ContentsMessageTypes::ShareWeeklyDungeonResult, true), Invited(GameMode::Dungeon),
          Invited(GameMode::Coop, kMe)};
}

}  // namespace Viza::ChatExamples
