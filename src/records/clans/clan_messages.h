#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "records/clans/clan_message_types.h"
#include "rules/battles/battle_types.h"
#include "rules/towers/tower_types.h"

// The messages of a clan's chat. Each is sent as a JSON text, in which numbers identify its kind. The server
// refuses texts that Parse() can't read.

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
  std::string createdAt;         // time of the message with its UTC offset, as ISO 8601
  std::string sender, photonId;  // the sender's ids as account and as chat user
  ClanMessageTypes type{};
  std::string msg;  // the text, or the emoticon's name

  virtual ~ClanMessage() = default;
  /// The message's id, which is the same on all clients. Empty if the message has no `photonId` or no valid
  /// time.
  std::string GetId() const;
  virtual std::string Write() const = 0;
  /// If false, the chat doesn't display the message, for example because it only informs the members'
  /// clients.
  virtual bool IsDisplayed() const { return true; }
  /// Reads a message. Returns null if the text isn't a valid one.
  static std::shared_ptr<ClanMessage> Parse(std::string_view text);
};
BOOST_DESCRIBE_STRUCT(ClanMessage, (), (createdAt, sender, photonId, type, msg))
using ClanMessagePtr = std::shared_ptr<const ClanMessage>;

/// A member's text or emoticon.
struct MemberMessage : ClanMessage {
  std::string nickname;

  std::string Write() const override;
};
BOOST_DESCRIBE_STRUCT(MemberMessage, (ClanMessage), (nickname))

/// Informs the members' clients about a change in the clan.
struct CommandMessage : ClanMessage {
  CommandMessageTypes commandType{};
  std::vector<std::string> commandArgs;  // ids of accounts, clans or roles
  std::vector<std::string> textArgs;     // names that are inserted into the displayed text

  /// Whether the server keeps the message in the chat's history.
  bool ForwardAsWebhook() const { return commandType != CommandMessageTypes::ChangedRole; }
  std::string Write() const override;
  bool IsDisplayed() const override;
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
  std::string targetId;  // id of the invitation that this message ends
};
BOOST_DESCRIBE_STRUCT(ContentsMessage, (ClanMessage), (contentsType, targetId))

/// Invites the clan's members to a room, or ends such an invitation.
struct ShareGameMessage : ContentsMessage {
  std::string nickname;
  ShareContentsStatus status{};
  GameMode gameMode{};
  std::string roomId;
  ShareGameTowerInfo deck;
  std::string dungeonId;  // only set for dungeons

  std::string Write() const override;
};
BOOST_DESCRIBE_STRUCT(ShareGameMessage, (ContentsMessage),
                      (nickname, status, gameMode, roomId, deck, dungeonId))

/// The result of a battle that began with an invitation.
struct ShareGameResultMessage : ContentsMessage {
  ShareGamePlayer sharer, joiner;
  // finalWave and the souls are only set for dungeons.
  int waveRound = 0, finalWave = 0, winnerSoul = 0, loserSoul = 0;
  bool cleared = false;  // only set for dungeons

  int ticketCount() const;
  std::string Write() const override;
};
BOOST_DESCRIBE_STRUCT(ShareGameResultMessage, (ContentsMessage),
                      (sharer, joiner, waveRound, finalWave, winnerSoul, loserSoul, cleared))

struct BoastMessage : ClanMessage {
  BoastMessageTypes boastType{};
  std::string nickname;
  ShareGameNormalTowerInfo tower;  // the unlocked legendary tower
  std::string seasonBanner;        // image of the season whose pass was bought

  std::string Write() const override;
  bool IsDisplayed() const override;
};
BOOST_DESCRIBE_STRUCT(BoastMessage, (ClanMessage), (boastType, nickname, tower, seasonBanner))

}  // namespace Viza
