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

/// A bot's deck, name and trophies in a battle, and how well it plays.
class BotPersona {
 public:
  explicit BotPersona(std::shared_ptr<const BotContent> botContent) : m_botContent(std::move(botContent)) {}

  /// Chooses a random name, trophies and numbers of won and lost games, before the opponent is known.
  void ChooseNameAndTrophies();

  /// Sets a deck, name and skill level that suit the opponent. Requests them from the server. If that fails,
  /// chooses a random deck locally. In mirror games, the deck doesn't change. In dungeons, it is always the
  /// same.
  Routine ResetHandViza(std::string roomName, GameMode gameMode, Ref<RoomMember> opponent);
  /// Chooses a random deck, name and skill level that suit an opponent with this many trophies.
  void ResetHandVizaLocal(int opponentTrophy, GameMode gameMode);
  /// Sets the deck, name and skill level for dungeons.
  void ResetHandVizaForDungeon();
  /// Sets the highest skill level.
  void ResetBotLevel();
  /// Replaces the account's values in the profile with those of this persona.
  void ApplyTo(BattleProfile& profile) const;

  float botEpsilon = 0;
  int botLevel = Constants::botDefaultLevel;
  std::string deckId;  // the play service's id of the deck; empty if the deck isn't from the service
  const BotContent& Content() const { return *m_botContent; }

 private:
  void ApplyDeckInfo(const BotDeckInfo::Data& data, GameMode gameMode);

  std::shared_ptr<const BotContent> m_botContent;
  BattleProfile m_initialProfile;  // the trophies and record to use while `m_deckProfile` is empty
  /// Deck, trophies and record; empty while the account's deck is used.
  std::optional<BattleProfile> m_deckProfile;
  std::string m_nickName;
};

}  // namespace Viza
