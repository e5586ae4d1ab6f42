#include "tools/in_game_balance_scene.h"

#include "battle/core/gimmicks/gimmick_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "battle/scene/game_scene.h"
#include "battle/ui/field/gimmick_picture.h"
#include "core/app_service.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/templates.h"
#include "engine/ui/input.h"
#include "online/rooms/room_client.h"
#include "rules/constants/battle.h"
#include "rules/constants/board.h"
#include "rules/language.h"
#include "rules/towers/viza_type.h"
#include "start/loader.h"
#include "texts/localization_manager.h"
#include "tools/balance_bridge.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

static constexpr Colour kPlayerPanelColour{0.3019f, 0.7607f, 1, 0.8235f},
    kOpponentPanelColour{1, 0.5686f, 0.5686f, 0.8235f};
static constexpr Colour kCellColour{0.9f, 0.9f, 0.9f, 1};

// ---- Setup and queries

void InGameBalanceScene::ApplyDebugSetup() {
  if (!Loader::Loaded()) Instantiate("loader");
  AppService::instance();  // created first, because it also sets the language, which is replaced below
  std::vector<ForDebug::DeckTowerInfo> deck;
  if (testBattleBridge->TryGet(BRIDGE_READY_DECKS, deck) && deck.size() == NormalTowers.size())
    NormalTowers = deck;
  if (KingTowerType king; testBattleBridge->TryGet(BRIDGE_READY_KINGTOWER, king)) kingTower = king;
  VimoLanguage language;
  if (!testBattleBridge->TryGet(BRIDGE_READY_L10N, language)) language = VimoLanguage::Korean;
  LocalizationManager::SetupTextData(language);
  ApplyForceSummon();
  ForDebug::devSingleMode = ForDebug::devLongLiveMode = ForDebug::towerTest = true;
  ForDebug::devCritical = criticalDamage;
  ForDebug::SetTestInfo(kingTower, NormalTowers);
}

void InGameBalanceScene::ApplyForceSummon() const {
  const bool isInHand = ForceSummonIndex >= 0 && ForceSummonIndex < std::ssize(NormalTowers);
  if (!isInHand) LogError("강제소환 핸드설정이 잘못되었읍니다");
  ForDebug::DevSummonOnly = ForceSummon && isInHand
                                ? NormalTowers[static_cast<std::size_t>(ForceSummonIndex)].vizaType
                                : VizaType::None;
}

void InGameBalanceScene::OpenBattleThenReturn(const std::string& scene) {
  constexpr float kReturnDelaySeconds = 3;
  Instantiate("scenes/" + scene);
  GameScene* game = GameScene::Instance();
  game->battle->Finished.Add(
      game, [game] { CallAfter(game, kReturnDelaySeconds, [game] { game->ReturnToTestSetup(); }); });
}

Player* InGameBalanceScene::GetPlayer() const {
  GameScene* scene = GameScene::Instance();
  return scene && scene->battle && scene->battle->Player.photonPlayer ? &scene->battle->Player : nullptr;
}
Player* InGameBalanceScene::EditedSide() const {
  Player* own = GetPlayer();
  return own && m_editingOtherDeck ? own->other : own;
}
int InGameBalanceScene::Columns() const {
  const Player* player = GetPlayer();
  return player ? player->VizaField.Columns() : Constants::vizaFieldColumnForBattle;
}

InGameBalanceScene::FieldInfo InGameBalanceScene::InfoOf(Player* side, FieldPosition at) {
  const VizaField::Slot* slot = side ? side->VizaField.FindSlot(at) : nullptr;
  FieldInfo info;
  if (slot && slot->viza) info.TowerType = slot->viza->vizaType;
  if (slot && slot->gimmick) info.GimmickType = slot->gimmick->Type;
  return info;
}
InGameBalanceScene::FieldInfo InGameBalanceScene::GetOtherInfo(FieldPosition at) const {
  const Player* own = GetPlayer();
  return InfoOf(own ? own->other : nullptr, at);
}

// ---- Changes to the boards

template <class F>
void InGameBalanceScene::ForEachSelectedSlot(F change) {
  Player* side = EditedSide();
  if (!side) return;
  for (const auto& [row, column] : std::set(m_selectedSlots))
    if (VizaField::Slot* slot = side->VizaField.FindSlot({row, column})) change(side->VizaField, *slot);
}
static void ChangePips(VizaField& field, const VizaField::Slot& slot, int step) {
  if (!slot.viza) return;
  const int pips = std::clamp(slot.viza->dotCount + step, 1, Constants::maxDotCount);
  field.PlaceNormalTower(slot.position, slot.viza->vizaType, pips, VizaCreationType::Default);
}

void InGameBalanceScene::Summon(VizaType type) {
  ForEachSelectedSlot([type](VizaField& field, VizaField::Slot& slot) {
    if (slot.IsEmpty()) field.PlaceNormalTower(slot.position, type, 1, VizaCreationType::PlayerSummon);
  });
}
void InGameBalanceScene::ChangeSelectedPips(int step) {
  ForEachSelectedSlot([step](VizaField& field, VizaField::Slot& slot) { ChangePips(field, slot, step); });
}
void InGameBalanceScene::RemoveSelected() {
  ForEachSelectedSlot([](VizaField& field, VizaField::Slot& slot) {
    if (slot.viza) return field.RemoveNormalTower(slot.position, VizaCreationType::Default);
    field.RemoveGimmickLocally(slot.position);
  });
}
void InGameBalanceScene::LevelUpTowers(int step) {
  if (Player* side = EditedSide())
    for (VizaField::Slot& slot : side->VizaField.VizaSlots()) ChangePips(side->VizaField, slot, step);
}
/// Also removes the objects on the path, such as traps.
void InGameBalanceScene::RemoveAllTowers() {
  Player* side = EditedSide();
  if (!side) return;
  for (VizaField::Slot& slot : side->VizaField.VizaSlots())
    if (slot.viza) side->VizaField.RemoveNormalTower(slot.position, VizaCreationType::Default);
  side->InstallationManager.Clear();
}
void InGameBalanceScene::RemoveAllGimmicks() {
  if (Player* side = EditedSide())
    for (VizaField::Slot& slot : side->VizaField.VizaSlots())
      side->VizaField.RemoveGimmickLocally(slot.position);
}

// ---- Selection

void InGameBalanceScene::SelectGrid(FieldPosition at) {
  const bool wasSelected = IsSelectedGrid(at);
  if (!m_multiSelection) m_selectedSlots.clear();
  if (wasSelected) {
    m_selectedSlots.erase({at.x, at.y});
  } else {
    m_selectedSlots.insert({at.x, at.y});
  }
}
void InGameBalanceScene::ReleaseSelection() {
  m_multiSelection = false;
  m_selectedSlots.clear();
}
void InGameBalanceScene::SetEditedSide(bool isOpponent) {
  m_editingOtherDeck = isOpponent;
  ReleaseSelection();
}
std::optional<InGameBalanceScene::FieldInfo> InGameBalanceScene::GetFirstSelectedInfo() const {
  if (!EditedSide() || m_selectedSlots.empty()) return {};
  return InfoOf(EditedSide(), {m_selectedSlots.begin()->first, m_selectedSlots.begin()->second});
}

// ---- The panel

void InGameBalanceScene::OnDrawPanel() {
  if (CurrentInput().escapeReleased) m_unfoldDevGUI ? Fold() : void(m_unfoldDevGUI = true);
  if (!m_unfoldDevGUI) {
    const Box strip{0, 0, ScreenSize().x, 1.5f * HeightUnit};
    DrawPlate(strip, kPlayerPanelColour);
    if (ConsumeTap(strip)) m_unfoldDevGUI = true;
    return;
  }
  const float height = 40 * HeightUnit;
  const Box panel{0, m_editingOtherDeck ? ScreenSize().y - height : 0, ScreenSize().x, height};
  DrawPlate(panel, m_editingOtherDeck ? kOpponentPanelColour : kPlayerPanelColour);
  DrawField(panel);
  DrawBottomRow();
}

void InGameBalanceScene::DrawField(Box panel) {
  const int columns = Columns();
  const float left = 20 * WidthUnit, top = 5 * HeightUnit, bottom = 14 * HeightUnit;
  const Box field{panel.x + left, panel.y + top, panel.width - left - WidthUnit, panel.height - top - bottom};
  const float pitch = std::min(field.width / static_cast<float>(columns), field.height / 3),
              gap = 0.05f * pitch;
  const Box button{panel.x + 0.1f * left, field.y, 0.8f * left, 0.45f * pitch};
  DrawSelectionButtons(button);
  DrawExtraButtons({button.x, field.y + 1.7f * pitch, button.width, 1.5f * pitch});
  Player* side = EditedSide();
  for (int row = 0; row < Constants::vizaFieldRow; ++row) {
    for (int column = 0; column < columns; ++column) {
      // Shows the opponent's board as in the battle: rotated in a duel, and mirrored vertically in other
      // modes.
      const bool isRotated = m_editingOtherDeck && columns == Constants::vizaFieldColumnForBattle;
      const FieldPosition at{m_editingOtherDeck ? 2 - row : row, isRotated ? columns - 1 - column : column};
      const Box cell{field.x + gap + pitch * static_cast<float>(column),
                     field.y + gap + pitch * static_cast<float>(row), pitch - gap, pitch - gap};
      DrawPlate(cell, IsSelectedGrid(at)
                          ? (m_editingOtherDeck ? kPlayerPanelColour : kOpponentPanelColour).WithAlpha(1)
                          : kCellColour);
      const VizaField::Slot* slot = side ? side->VizaField.FindSlot(at) : nullptr;
      const Box inner{cell.x + gap * 2, cell.y + gap * 2, cell.width - gap * 4, cell.height - gap * 4};
      if (slot && slot->viza) DrawPicture(inner, UIPools::GetVizaCardSprite(slot->viza->vizaType));
      if (slot && slot->viza)
        DrawLabel({cell.x, cell.y + cell.height * 0.6f, cell.width, cell.height * 0.4f},
                  ToText(slot->viza->dotCount));
      if (slot && slot->gimmick) DrawPicture(inner, PictureOf(*slot->gimmick));
      if (ConsumeTap(cell)) SelectGrid(at);
    }
  }
  DrawBoardButtons({field.x, field.y + 3 * pitch + 0.5f * HeightUnit, field.width, 4 * HeightUnit});
}

void InGameBalanceScene::DrawSelectionButtons(Box at) {
  const float step = at.height + 0.5f * HeightUnit;
  if (!m_multiSelection) {
    if (!DrawButton(at, "Select")) return;
    ReleaseSelection();
    m_multiSelection = true;
    return;
  }
  if (DrawButton(at, "Cancel")) return ReleaseSelection();
  at.y += step;
  const bool isAllPressed = DrawButton(at, "All");
  at.y += step;
  const bool isReversePressed = DrawButton(at, "Reverse");
  for (int row = 0; row < Constants::vizaFieldRow; ++row)
    for (int column = 0; column < Columns(); ++column)
      if (isReversePressed || (isAllPressed && !IsSelectedGrid({row, column}))) SelectGrid({row, column});
}

/// Draws the buttons for the selected slots, and below them those for the whole board.
void InGameBalanceScene::DrawBoardButtons(Box row) {
  const auto part = [row](int place, int parts) {
    const float width = row.width / static_cast<float>(parts);
    return Box{row.x + width * static_cast<float>(place), row.y, width * 0.95f, row.height};
  };
  const std::optional<FieldInfo> first = GetFirstSelectedInfo();
  if (first && (m_multiSelection || first->EmptyField())) {
    for (int i = 0; i < Constants::handVizaCount; ++i) {
      const VizaType type = NormalTowers[static_cast<std::size_t>(i)].vizaType;
      if (DrawButton(part(i, m_multiSelection ? 8 : 5), "", UIPools::GetVizaCardSprite(type))) Summon(type);
    }
  }
  if (first && (m_multiSelection || !first->EmptyField())) {
    const int parts = m_multiSelection ? 8 : 3, start = m_multiSelection ? 5 : 0;
    if (DrawButton(part(start, parts), "레벨 ↑")) ChangeSelectedPips(1);
    if (DrawButton(part(start + 1, parts), "레벨 ↓")) ChangeSelectedPips(-1);
    if (DrawButton(part(start + 2, parts), "제거")) RemoveSelected();
  }
  row.y += row.height * 1.1f;
  const auto below = [&, part](int place) {
    Box at = part(place, 4);
    at.y = row.y;
    return at;
  };
  if (DrawButton(below(0), "모든 타워 레벨 ↑")) LevelUpTowers(1);
  if (DrawButton(below(1), "모든 타워 레벨 ↓")) LevelUpTowers(-1);
  if (DrawButton(below(2), "모든 타워 제거")) RemoveAllTowers();
  if (DrawButton(below(3), "모든 기믹 제거")) RemoveAllGimmicks();
}

void InGameBalanceScene::DrawBottomRow() {
  const float side = 4 * HeightUnit, y = 35.5f * HeightUnit, exit = ScreenSize().x - 16 * WidthUnit;
  if (DrawButton({WidthUnit, y, side, side}, "▲")) return Fold();
  if (DrawButton({2 * WidthUnit + side, y, 30 * WidthUnit, side},
                 m_editingOtherDeck ? "Edit My Deck" : "Edit Other Deck"))
    SetEditedSide(!m_editingOtherDeck);
  const float cell = 7.5f * WidthUnit, speed = exit - 3 * cell - WidthUnit;
  if (DrawButton({speed, y, cell, side}, "↑")) Constants::AddDevMonsterSpeed(1);
  DrawLabel({speed + cell, y, cell, side}, ToText(Constants::DevMonsterSpeed()));
  if (DrawButton({speed + 2 * cell, y, cell, side}, "↓")) Constants::AddDevMonsterSpeed(-1);
  if (DrawButton({exit, y, 15 * WidthUnit, side}, "Exit")) Exit();
}

void InGameBalanceScene::Fold() {
  m_unfoldDevGUI = false;
  SetEditedSide(false);
}

/// Returns to the scene in which the test was set up. A battle that began elsewhere continues.
void InGameBalanceScene::Exit() {
  Fold();
  GameScene* scene = GameScene::Instance();
  if (!scene || !ForDebug::towerTest || !ForDebug::towerTestStartFromReady) return;
  for (Player* side : scene->battle->sides) side->FlushQueuedProperties();
  scene->battle->GSM->SetGameStateEnd();
  scene->ReturnToTestSetup();
}

}  // namespace Viza
