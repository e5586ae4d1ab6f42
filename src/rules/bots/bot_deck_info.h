#pragma once
#include <string>
#include <vector>

#include "rules/battles/battle_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// The room service's reply to "/getbotdeck". It describes a bot, but without its deck and strength, which
/// PelkBotDeckInfo::MakeBotDeckInfo adds.
struct BotDeckInfo {
  struct Tower {
    std::string towerType;  // the name of a VizaType
    int classLevel = 0;
    BOOST_DESCRIBE_CLASS(Tower, (), (towerType, classLevel), (), ())
  };
  struct KingTower {
    std::string kingTowerType;
    int classLevel = 0;
    BOOST_DESCRIBE_CLASS(KingTower, (), (kingTowerType, classLevel), (), ())
  };
  /// The request. It describes the player with whom the bot will play.
  struct RequestParam {
    std::string roomName, gameMode, opponentId;
    int trophy = 0, winCount = 0, loseCount = 0, winStreak = 0;
    KingTower kingTower;
    std::vector<Tower> towers;
    BOOST_DESCRIBE_CLASS(RequestParam, (),
                         (roomName, gameMode, opponentId, trophy, winCount, loseCount, winStreak, kingTower,
                          towers),
                         (), ())
  };
  struct Data {
    bool ddbBased = false;
    int trophy = 0, groupId = 0, criticalDamage = 0;
    KingTower kingTower;
    std::vector<Tower> towers;
    int winCount = 0, loseCount = 0, winStreak = 0;
    float epsilon = 0;  // probability of a random action, from 0 to 1
    int botLevel = 0;   // from 1 to 10
    std::string nickname;
    BOOST_DESCRIBE_CLASS(Data, (),
                         (ddbBased, trophy, groupId, criticalDamage, kingTower, towers, winCount, loseCount,
                          winStreak, epsilon, botLevel, nickname),
                         (), ())
  };

  bool success = false;
  std::string reason;
  Data data;
  BOOST_DESCRIBE_CLASS(BotDeckInfo, (), (success, reason, data), (), ())
};

/// The decks that the play service offers for a bot.
struct PelkBotDeckInfo {
  struct Deck {
    std::string deck_id;
    int trophy = 0;
    float prob = 0;
    /// Towers with their class levels, king and critical damage:
    /// "Fire3,Frozen2,Wind1,Electric4,Soul2-Iron5-130".
    std::string note;
    BOOST_DESCRIBE_CLASS(Deck, (), (deck_id, trophy, prob, note), (), ())
  };
  std::vector<Deck> decks;

  /// How well a bot plays. It depends on the trophies and the critical damage of its deck.
  struct Strength {
    float epsilon = 0;
    int botLevel = 0;
  };
  static Strength GetStrength(int trophy, int criticalDamage);

  /// Returns no decks if the text isn't a list of them.
  static PelkBotDeckInfo CreateFromJSON(std::string_view list);
  /// Picks a random deck by the decks' probabilities. `decks` must not be empty.
  const Deck& PickDeck() const;
  /// Sets the deck from the note, and the bot's trophies and strength. If the note can't be parsed, returns
  /// false and changes nothing.
  static bool MakeBotDeckInfo(GameMode mode, const Deck& deck, BotDeckInfo::Data& data);
};

}  // namespace Viza
