#include "battle/core/player.h"
#include "battle/ui/screens/ingame_screen.h"
#include "engine/draw/label.h"
#include "engine/format.h"
#include "rules/ranks/trophy_rule.h"

namespace Viza {

/// Shows the names and tiers of both players before the first wave.
class ReadyScreen : public IngameScreen {
 public:
  void Setup() override {
    if (!GetBattle()) return;
    playerName->text = MakeNameWithTier(GetBattle()->Player);
    opponentName->text = MakeNameWithTier(GetBattle()->Opponent);
  }

 private:
  static std::string MakeNameWithTier(const Player& player) {
    return Format("[{0}] {1}", TrophyRule::GetTier(player.GetTrophy()), player.GetNickName());
  }
  Ref<Label> opponentName, playerName;
  COMPONENT(ReadyScreen, IngameScreen, opponentName, playerName)
};
REGISTER_COMPONENT(ReadyScreen);

}  // namespace Viza
