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
  m_leftSprite = sprite.Name() + "_left";
  m_rightSprite = sprite.Name() + "_right";
}

void FieldGround::Draw(Painter& painter) {
  // Very tall windows need larger pictures.
  const float scale = std::max(1.0f, Object().Size().y / sprite.Size().y);
  const auto draw = [&](const Sprite& part, float left, bool isMirrored = false) {
    const auto [width, height] = part.Size() * scale;
    const Box box{left * scale, -height / 2, width, height};
    if (painter.IsVisible(box)) painter.DrawPicture(part, box, kWhite, isMirrored);
  };
  constexpr float kOverlap = 12;  // of neighbouring pictures
  const float half = sprite.Size().x / 2, side = m_leftSprite.Size().x - kOverlap;
  draw(m_leftSprite, -half - 2 * side, true);  // the widest windows show the side pictures twice
  draw(m_rightSprite, half - kOverlap + side, true);
  draw(m_leftSprite, -half - side);
  draw(m_rightSprite, half - kOverlap);
  draw(sprite, -half);
}

static constexpr int s_dungeonStagesInChapter = 3;

static std::string_view ModeName(const Battle& battle) {
  if (GlobalCommon::dungeonLevelEnv) return "Dungeon";
  return battle.gameType == GameType::Tutorial ? "Tutorial" : NameOf(battle.gameMode);
}

/// Returns the index of a dungeon's background. The dungeons of the chapters use the backgrounds in turn.
/// Weekly and clan dungeons use the first one.
static std::size_t DungeonBackgroundIndex(const std::string& id) {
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
  // The same on both clients.
  std::size_t field = room ? static_cast<std::uint32_t>(room->NameHash()) % count : 0;
  if (battle.gameMode == GameMode::Dungeon && !GlobalCommon::dungeonLevelEnv)
    field = std::min(DungeonBackgroundIndex(battle.dungeon.id), count - 1);
  for (const SceneObject* one : Object().Children())
    for (SceneObject* child : one->Children()) child->SetActive(one == mode && child == mode->Child(field));
  if (const auto* ground = mode->Child(field)->Get<FieldGround>()) FieldColor = ground->colour;
}

}  // namespace Viza
