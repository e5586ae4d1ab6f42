#pragma once
#include "lobby/scene/scroll_target_content.h"
#include "rules/quests/quest_types.h"

namespace Viza {

/// The side of the target where the quest pointer appears. The values are bits, so that each side can be
/// tested.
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

/// The types of quests that are done at one place. In templates, they are separated by spaces.
struct QuestTypes {
  std::vector<QuestType> list;
  static QuestTypes FromText(std::string_view names);
};

/// Marks the place where quests of some types are done. The quest pointer appears there.
class GuideTargetComponent : public ScrollTargetContent {
 public:
  float positionPaddingX = 0, positionPaddingY = 0;  // added to the pointer's position
  GuideTargetPosition guideTargetPosition{};
  std::vector<std::string> GetPanelTypeStrings() const override;

 private:
  QuestTypes questTypes;
  COMPONENT(GuideTargetComponent, ScrollTargetContent, positionPaddingX, positionPaddingY,
            guideTargetPosition, questTypes)
};

}  // namespace Viza
