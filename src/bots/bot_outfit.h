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

/// As whom a bot meets its opponent: with a deck, a name and trophies of the opponent's strength, and how
/// well it plays with them.
class BotOutfit {
 public:
  explicit BotOutfit(std::shared_ptr<const BotKnowledge> knowledge) : m_knowledge(std::move(knowledge)) {}

  /// Who it is before it knows its opponent: the later its name stands in the list, the stronger it claims
  /// to be. Where it gets no deck of its own, it stays so.
  void Introduce();

  /// Asks the services; without their answer it draws a deck itself. In a mirror game the decks are given,
  /// and only name and skill change.
  Routine ResetHandViza(std::string roomName, GameMode gameMode, Ref<RoomMember> opponent);
  void ResetHandVizaLocal(int opponentTrophy, GameMode gameMode);
  /// That of a dungeon's helper.
  void ResetHandVizaForDungeon();
  /// As good as a bot can be.
  void ResetBotLevel();
  /// In place of what its account would tell.
  void PutOn(BattleProfile& profile) const;

  float botEpsilon = 0;
  int botLevel = Constants::botDefaultLevel;
  std::string deckId;  // of the play service's deck; empty: it has another
  const BotKnowledge& Knowledge() const { return *m_knowledge; }

 private:
  void Install(const BotDeckInfo::Data& data, GameMode gameMode);

  std::shared_ptr<const BotKnowledge> m_knowledge;
  BattleProfile m_self;                 // as it came
  std::optional<BattleProfile> m_deck;  // its battle values; none: the account's own deck
  std::string m_nickName;
};

}  // namespace Viza
