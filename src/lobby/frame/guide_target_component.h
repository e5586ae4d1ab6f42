#pragma once
#include "lobby/frame/scroll_target_content.h"
#include "rules/quests/quest_types.h"

namespace Viza {

/// The side of a target at which the pointer stands. Bits, so that sides can be asked for singly.
enum class GuideTargetPosition {
  Center = 0,
  Top = 1,
  Bottom = 2,
  Left = 4,
  Right = 8,
  TopLeft = Top | Left,
  TopRight = Top | Right,
  BottomLeft = Bottom | Left,
  BottomRight = Bottom | Right,
};
DESCRIBE_ENUM(GuideTargetPosition, Center, Top, Bottom, Left, Right, TopLeft, TopRight, BottomLeft,
              BottomRight)

/// The quests that are done at one place: "Deck UpgradeTower".
struct QuestTypes {
  std::vector<QuestType> list;
  static QuestTypes FromText(std::string_view names);
};

/// The place where quests of some types are done: their pointer shows the player to it.
class GuideTargetComponent : public ScrollTargetContent {
 public:
  float positionPaddingX = 0, positionPaddingY = 0;  // of the pointer
  GuideTargetPosition guideTargetPosition{};
  std::vector<std::string> GetPanelTypeStrings() const override;

 private:
  QuestTypes questTypes;
  COMPONENT(GuideTargetComponent, ScrollTargetContent, positionPaddingX, positionPaddingY,
            guideTargetPosition, questTypes)
};

}  // namespace Viza
