#include "battle/core/side_layout.h"

#include "rules/battles/game_mode_helper.h"

namespace Viza {

Path::Path(const std::vector<Vec2>& points) : end(points.back()) {
  for (std::size_t i = 1; i < points.size(); ++i) {
    const Vec2 offset = points[i] - points[i - 1];
    const float length = offset.Length();
    segments.push_back({points[i - 1], length > 0.00001f ? offset * (1 / length) : Vec2{}, length});
    totalDistance += length;
  }
}

// Distances in canvas pixels
static constexpr float kBoardCentreY = 412, kLaneX = 478, kPathTopY = 94, kBendRadius = 66, kPathEndY = 612;
// The first part of a co-op path, which the partner's towers can't reach. Almost 0, so that both players have
// the same targets.
static constexpr float kOutOfReachLength = 1;

/// Adds the points of an arc with the radius `kBendRadius`.
static void AddBend(std::vector<Vec2>& points, Vec2 centre, float fromDegrees, float toDegrees) {
  constexpr int kParts = 4;
  for (int i = 0; i <= kParts; ++i) {
    const float angle =
        (fromDegrees + (toDegrees - fromDegrees) * static_cast<float>(i) / kParts) * 0.017453293f;
    points.push_back(centre + Vec2{std::cos(angle), std::sin(angle)} * kBendRadius);
  }
}

/// Converts the near side's layout from pixels to world units, and rotates or mirrors it for the far side.
static SideLayout MakeLayout(Vec2 axisSigns, Vec2 king, Vec2 centre, std::vector<Vec2> points, int columns,
                             float slotSpacing) {
  const Vec2 units = axisSigns * (1 / 192.0f);
  for (Vec2& point : points) point = point * units;
  return {.kingPosition = king * units,
          .fieldCentre = centre * units,
          .axisSigns = axisSigns,
          .columns = columns,
          .slotSpacing = slotSpacing / 192,
          .path = Path(points)};
}

SideLayout SideLayout::Create(Owner side, GameMode mode) {
  const bool isFar = side != Owner::Player;
  if (!GameModeHelper::IsCoopLike(mode)) {
    const Vec2 axisSigns = isFar ? Vec2{-1, -1} : Vec2{1, 1};
    std::vector<Vec2> points{{-kLaneX, -kPathEndY}};
    AddBend(points, {-kLaneX + kBendRadius, -kPathTopY - kBendRadius}, 180, 90);
    AddBend(points, {kLaneX - kBendRadius, -kPathTopY - kBendRadius}, 90, 0);
    points.push_back({kLaneX, -kPathEndY});
    return MakeLayout(axisSigns, {kLaneX, -kPathEndY}, {0, -kBoardCentreY}, std::move(points), 5, 160);
  }
  const Vec2 axisSigns = isFar ? Vec2{1, -1} : Vec2{1, 1};
  return MakeLayout(axisSigns, {kLaneX - 16, -116}, {-78, -330},
                    {{-kLaneX, 0}, {-kLaneX + kOutOfReachLength, 0}, {kLaneX, 0}}, 6, 140);
}

Vec2 SideLayout::SlotCentre(FieldPosition at) const {
  const float column = static_cast<float>(at.y) - static_cast<float>(columns - 1) / 2;
  return fieldCentre + Vec2{column, 1 - static_cast<float>(at.x)} * axisSigns * slotSpacing;
}

}  // namespace Viza
