#include <sstream>

#include "battle/core/towers/normal_tower_base.h"
#include "battle/scene/game_scene.h"
#include "rules/towers/viza_type.h"
#include "tutorial/timeline.h"
#include "tutorial/tutorial_state_machine.h"

namespace Viza {

/// A die on a slot of the puzzle: one that is placed at the start, or the one that solves it.
struct PuzzleDie {
  FieldPosition at;
  VizaType type{};
  int dotCount = 0;
  float waitingTime = 0;  // delay in seconds before the die is placed at the start of the puzzle

  /// Reads the row, column, kind, pips and optionally the waiting time, as in "1 2 Fire 1 0.5".
  static PuzzleDie FromText(std::string_view text);
};

PuzzleDie PuzzleDie::FromText(std::string_view text) {
  std::istringstream words{std::string(text)};
  PuzzleDie info;
  std::string type;
  words >> info.at.x >> info.at.y >> type >> info.dotCount;
  const auto known = ValueOf<VizaType>(type);
  if (!words || !known)
    throw std::runtime_error("expected a tower such as \"1 2 Fire 1\", not " + std::string(text));
  info.type = *known;
  words >> info.waitingTime;
  return info;
}

/// A list of dice, separated by commas, as in "1 2 Fire 1,1 3 Fire 1".
struct PuzzleDiceList {
  std::vector<PuzzleDie> list;
  static PuzzleDiceList FromText(std::string_view text) {
    PuzzleDiceList infos;
    std::istringstream parts{std::string(text)};
    for (std::string part; std::getline(parts, part, ',');) infos.list.push_back(PuzzleDie::FromText(part));
    return infos;
  }
};

static bool IsOnBoard(VizaField& field, const PuzzleDie& wanted) {
  const NormalTowerBase* tower = field.GetNormalTowerFromSlot(wanted.at);
  return tower && tower->vizaType == wanted.type && tower->dotCount == wanted.dotCount;
}

static void SummonDices(VizaField& field, const std::vector<PuzzleDie>& infos) {
  for (const PuzzleDie& info : infos)
    if (!IsOnBoard(field, info))
      field.PlaceNormalTower(info.at, info.type, info.dotCount, VizaCreationType::PlayerSummon);
}

/// A puzzle: dice are placed on the board, and the player merges them until the right one is on the right
/// slot. If a wrong merge leaves the slot `conditionEmptyFail` empty, the dice are placed again. The puzzle
/// continues after the clip has ended.
class VizaLevelClip : public OneShotClip {
  void Act() override { GameScene::Instance()->StartRoutine(Level(conditionSuccess, vizaInfos.list)); }

  Routine Level(PuzzleDie wanted, std::vector<PuzzleDie> infos) {
    Player& player = GameScene::Instance()->battle->Player;
    VizaField& field = player.VizaField;
    const FieldPosition watched{static_cast<int>(conditionEmptyFail.x),
                                static_cast<int>(conditionEmptyFail.y)};
    player.SetNextRandomVizaType(wanted.type);
    for (const PuzzleDie& info : infos) {
      if (IsOnBoard(field, info)) continue;
      co_await Seconds{info.waitingTime};
      SummonDices(field, {info});
    }
    while (!justSummon) {
      if (!field.GetNormalTowerFromSlot(watched)) {
        co_await Seconds{0.4f};
        player.SetNextRandomVizaType(wanted.type);
        SummonDices(field, infos);
      } else if (IsOnBoard(field, wanted)) {
        if (auto* machine = TutorialStateMachine::Instance())
          machine->SetTutorialGameState(StateOf(nextStep), ProgressOf(nextStep));
        co_return;
      } else {
        co_await Seconds{0.1f};
      }
    }
  }

  PuzzleDie conditionSuccess;
  Vec2 conditionEmptyFail;  // row and column
  TutorialStep nextStep{};
  bool justSummon = false;
  PuzzleDiceList vizaInfos;
  COMPONENT(VizaLevelClip, OneShotClip, conditionSuccess, conditionEmptyFail, nextStep, justSummon, vizaInfos)
};
REGISTER_COMPONENT(VizaLevelClip);

}  // namespace Viza
