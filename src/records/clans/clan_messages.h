#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "records/clans/clan_message_types.h"
#include "rules/battles/battle_types.h"
#include "rules/towers/tower_types.h"

// What is said in a clan's chat. One message travels as one JSON text; its kinds are told apart by numbers.
// What no game can read the services refuse.

namespace Viza {

DEFINE_ENUM(ShareContentsStatus, Waiting, Cancel, Closed)
DEFINE_ENUM(BoastMessageTypes, UnlockedLegend, PurchasedPassQuorin)
enum class ContentsMessageTypes {
  ShareBattle,
  ShareCoop,
  ShareWeeklyDungeon,
  ShareBattleResult = 100,
  ShareCoopResult,
  ShareWeeklyDungeonResult,
};
DESCRIBE_ENUM(ContentsMessageTypes, ShareBattle, ShareCoop, ShareWeeklyDungeon, ShareBattleResult,
              ShareCoopResult, ShareWeeklyDungeonResult)

struct ClanMessage {
  std::string createdAt;         // the sender's date and time with its offset
  std::string sender, photonId;  // by account, and as the chat knows him
  ClanMessageTypes type{};
  std::string msg;  // the text, or the emoticon's name

  virtual ~ClanMessage() = default;
  /// The same for everybody who has the message; empty when it tells of no sender.
  std::string GetId() const;
  virtual std::string Write() const = 0;
  /// Some only tell the members' games something.
  virtual bool IsReadable() const { return true; }
  /// Null for what is no message.
  static std::shared_ptr<ClanMessage> Parse(std::string_view text);
};
BOOST_DESCRIBE_STRUCT(ClanMessage, (), (createdAt, sender, photonId, type, msg))
using SharedClanMessage = std::shared_ptr<const ClanMessage>;

/// A member's text or emoticon.
struct MemberMessage : ClanMessage {
  std::string nickname;

  std::string Write() const override;
};
BOOST_DESCRIBE_STRUCT(MemberMessage, (ClanMessage), (nickname))

/// Tells the members' games what has happened to the clan.
struct CommandMessage : ClanMessage {
  CommandMessageTypes commandType{};
  std::vector<std::string> commandArgs;  // what the games act on
  std::vector<std::string> textArgs;     // what fills the text that is shown

  /// Whether the message belongs to the history that members read later.
  bool ForwardAsWebhook() const { return commandType != CommandMessageTypes::ChangedRole; }
  std::string Write() const override;
  bool IsReadable() const override;
};
BOOST_DESCRIBE_STRUCT(CommandMessage, (ClanMessage), (commandType, commandArgs, textArgs))

struct ShareGameNormalTowerInfo {
  VizaType type{};
  int classLevel = 0;
  bool limited = false;
};
BOOST_DESCRIBE_STRUCT(ShareGameNormalTowerInfo, (), (type, classLevel, limited))
struct ShareGameTowerInfo {
  KingTowerType kingTower{};
  std::vector<ShareGameNormalTowerInfo> decks;
};
BOOST_DESCRIBE_STRUCT(ShareGameTowerInfo, (), (kingTower, decks))
struct ShareGamePlayer {
  std::string nickname;
  int trophy = 0;
  ShareGameTowerInfo deck;
  bool win = false;
};
BOOST_DESCRIBE_STRUCT(ShareGamePlayer, (), (nickname, trophy, deck, win))

struct ContentsMessage : ClanMessage {
  ContentsMessageTypes contentsType{};
  std::string targetId;  // the invitation that this one ends
};
BOOST_DESCRIBE_STRUCT(ContentsMessage, (ClanMessage), (contentsType, targetId))

/// An invitation to a room, or its end.
struct ShareGameMessage : ContentsMessage {
  std::string nickname;
  ShareContentsStatus status{};
  GameMode gameMode{};
  std::string roomId;
  ShareGameTowerInfo deck;
  std::string dungeonId;  // only for a dungeon

  std::string Write() const override;
};
BOOST_DESCRIBE_STRUCT(ShareGameMessage, (ContentsMessage),
                      (nickname, status, gameMode, roomId, deck, dungeonId))

/// How a battle ended that began with an invitation.
struct ShareGameResultMessage : ContentsMessage {
  ShareGamePlayer sharer, joiner;
  int waveRound = 0, finalWave = 0, winnerSoul = 0, loserSoul = 0;  // without a duel
  bool cleared = false;                                             // a dungeon

  int ticketCount() const;
  std::string Write() const override;
};
BOOST_DESCRIBE_STRUCT(ShareGameResultMessage, (ContentsMessage),
                      (sharer, joiner, waveRound, finalWave, winnerSoul, loserSoul, cleared))

struct BoastMessage : ClanMessage {
  BoastMessageTypes boastType{};
  std::string nickname;
  ShareGameNormalTowerInfo tower;  // the new legendary one
  std::string seasonBanner;        // of the pass

  std::string Write() const override;
  bool IsReadable() const override;
};
BOOST_DESCRIBE_STRUCT(BoastMessage, (ClanMessage), (boastType, nickname, tower, seasonBanner))

}  // namespace Viza
