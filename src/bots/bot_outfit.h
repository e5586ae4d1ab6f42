#pragma once
#include <memory>
#include <optional>
#include <string>

#include "bots/bot_config.h"
#include "engine/ref.h"
#include "engine/routine.h"
#include "player/session/battle_profile.h"
#include "rules/battles/battle_types.h"
#include "rules/bots/bot_deck_info.h"
#include "rules/constants/bots.h"

namespace Viza {

class RoomMember;

/// How a bot appears to its opponent: its deck, name and trophies, which match the opponent's strength. Also
/// contains how well it plays with the deck.
class BotOutfit {
 public:
  explicit BotOutfit(std::shared_ptr<const BotKnowledge> knowledge) : m_knowledge(std::move(knowledge)) {}

  /// Chooses a name and trophies before the opponent is known. The later the name is in the list, the more
  /// trophies the bot has. The trophies remain if the bot doesn't get a deck of its own.
  void Introduce();

  /// Chooses the deck, name and skill level for an opponent. They come from the server, or are drawn here if
  /// it has no suitable reply. In a mirror game, the deck is already given. In a dungeon, the bot gets the
  /// deck of a helper.
  Routine ResetHandViza(std::string roomName, GameMode gameMode, Ref<RoomMember> opponent);
  void ResetHandVizaLocal(int opponentTrophy, GameMode gameMode);
  /// Sets the deck of a helper in dungeons.
  void ResetHandVizaForDungeon();
  /// Sets the highest skill level.
  void ResetBotLevel();
  /// Replaces the values of the bot's account in the profile.
  void PutOn(BattleProfile& profile) const;

  float botEpsilon = 0;
  int botLevel = Constants::botDefaultLevel;
  std::string deckId;  // id of the play service's deck; empty: another deck
  const BotKnowledge& Knowledge() const { return *m_knowledge; }

 private:
  void Install(const BotDeckInfo::Data& data, GameMode gameMode);

  std::shared_ptr<const BotKnowledge> m_knowledge;
  BattleProfile m_self;                 // trophies and record, used without `m_deck`
  std::optional<BattleProfile> m_deck;  // its values in the battle; nothing: the account's own deck
  std::string m_nickName;
};

}  // namespace Viza
