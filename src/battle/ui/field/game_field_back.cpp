#include "battle/ui/field/game_field_back.h"

#include "battle/core/battle.h"
#include "engine/draw/painter.h"
#include "online/rooms/room.h"
#include "online/rooms/room_client.h"
#include "rules/global_common.h"
#include "rules/title_data.h"

namespace Viza {

REGISTER_COMPONENT(FieldGround);
REGISTER_COMPONENT(GameFieldBack);

void FieldGround::OnCreated() {
  m_left = sprite.Name() + "_left";
  m_right = sprite.Name() + "_right";
}

void FieldGround::Draw(Painter& painter) {
  const Box middle{.x = -sprite.Size().x / 2,
                   .y = -sprite.Size().y / 2,
                   .width = sprite.Size().x,
                   .height = sprite.Size().y};
  constexpr float kUnder = 12;  // so far the sides reach under it
  const Vec2 size = m_left.Size();
  const float step = size.x - kUnder;
  for (const bool isAgain : {true, false}) {  // the widest windows see them once more, mirrored
    const float x = middle.width / 2 - kUnder + (isAgain ? step : 0);
    for (const auto& [side, left] : {std::pair(&m_left, -x - size.x), std::pair(&m_right, x)})
      if (const Box box{left, -size.y / 2, size.x, size.y}; painter.IsInSight(box))
        painter.DrawPicture(*side, box, kWhite, isAgain);
  }
  painter.DrawPicture(sprite, middle, kWhite);
}

static constexpr int s_dungeonStagesInChapter = 3;

static std::string_view ModeName(const Battle& battle) {
  if (GlobalCommon::dungeonLevelEnv) return "Dungeon";
  return battle.gameType == GameType::Tutorial ? "Tutorial" : NameOf(battle.gameMode);
}

/// Stages of a dungeon follow each other through its fields.
static std::size_t DungeonField(const std::string& id) {
  const auto& dungeons = TitleData::instance().dungeon().dungeons;
  const auto found = std::ranges::find(dungeons, id, &Dungeon_Dungeon::id);
  const int order = found == dungeons.end() ? 1 : std::max(1, found->order);
  return static_cast<std::size_t>((order - 1) % s_dungeonStagesInChapter);
}

void GameFieldBack::Show(const Battle& battle) {
  const std::string_view name = ModeName(battle);
  const SceneObject* mode = Object().Find(name);
  if (!mode) mode = Object().Child(0);
  const std::size_t count = mode->Children().size();
  const Room* room = RoomClient::Instance().CurrentRoom();
  std::size_t field =
      room ? static_cast<std::uint32_t>(room->Hash()) % count : 0;  // both clients choose alike
  if (battle.gameMode == GameMode::Dungeon && !GlobalCommon::dungeonLevelEnv)
    field = std::min(DungeonField(battle.dungeon.id), count - 1);
  for (const SceneObject* one : Object().Children())
    for (SceneObject* child : one->Children()) child->SetActive(one == mode && child == mode->Child(field));
  if (const auto* ground = mode->Child(field)->Get<FieldGround>()) FieldColor = ground->colour;
}

}  // namespace Viza
