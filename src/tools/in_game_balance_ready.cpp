#include "tools/in_game_balance_ready.h"

#include <algorithm>

#include "core/sound/background_music.h"
#include "engine/clock.h"
#include "engine/device/preferences.h"
#include "engine/format.h"
#include "engine/json.h"
#include "engine/stage.h"
#include "engine/ui/input.h"
#include "rules/battles/battle_types.h"
#include "rules/constants/board.h"
#include "rules/for_debug.h"
#include "rules/global_common.h"
#include "rules/language.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"
#include "start/loader.h"
#include "texts/localization_manager.h"
#include "tools/balance_bridge.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(InGameBalanceReady);

static constexpr std::string_view kPreferencesKey = "IGBReadyData";
static const struct {
  GameMode mode;
  std::string dungeon = {};
} kGames[] = {{GameMode::Battle}, {GameMode::Coop}, {GameMode::Dungeon, "D901"}, {GameMode::Dungeon, "D902"}};
static const std::vector<std::string> kLanguages{"English", "Korean"};
static PerWorld<bool> s_muteBg = false;

void InGameBalanceReady::TowerInfo::Equip(VizaType type) {
  Type = type;
  while (ClassLevel > 1 && RarityRule::IsMaxClassLevel(RarityRule::GetRarity(type), ClassLevel - 1))
    --ClassLevel;
}
void InGameBalanceReady::TowerInfo::LevelUp() {
  const Rarity rarity = RarityRule::GetRarity(Type);
  if (RarityRule::GetVizaLevel(rarity, ClassLevel + 1) != RarityRule::GetVizaLevel(rarity, ClassLevel))
    ++ClassLevel;
}
bool InGameBalanceReady::PresetDeck::HasSameTowers(const PresetDeck& other) const {
  return std::ranges::equal(deck, other.deck, {}, &TowerInfo::Type, &TowerInfo::Type);
}
void InGameBalanceReady::Data::AddPreset() {
  const PresetDeck preset{deck};
  if (std::ranges::none_of(presets, [&](auto& one) { return one.HasSameTowers(preset); }))
    presets.push_back(preset);
}
void InGameBalanceReady::Data::UpdateDeck(const PresetDeck& preset) {
  for (std::size_t i = 0; i < std::min(deck.size(), preset.deck.size()); ++i)
    deck[i].Equip(preset.deck[i].Type);
}

/// Loads the saved data. Removes invalid presets, and replaces an invalid deck with the default one.
void InGameBalanceReady::Load() {
  m_data = ReadJson<Data>(Preferences::GetText(kPreferencesKey)).value_or(Data());
  const auto isValidDeck = [](const std::vector<TowerInfo>& deck) {
    return deck.size() == Constants::handVizaCount && std::ranges::none_of(deck, [](const TowerInfo& tower) {
             return VizaTypeExtensions::InvalidTypes(tower.Type) || tower.ClassLevel < 1;
           });
  };
  std::erase_if(m_data.presets, [&](const PresetDeck& preset) { return !isValidDeck(preset.deck); });
  if (!isValidDeck(m_data.deck)) m_data.deck = Data().deck;
}
void InGameBalanceReady::Save() const {
  Preferences::SetText(kPreferencesKey, WriteJson(m_data, JsonEnumFormat::Numbers));
  Preferences::Save();
}

void InGameBalanceReady::OnCreated() {
  if (!Loader::Loaded()) Instantiate("loader");
  LocalizationManager::SetupTextData(VimoLanguage::Korean);
  ForDebug::towerTestStartFromReady = true;
  GlobalCommon::production = false;
  Load();
  for (const auto& type : kValues<VizaType>)
    if (!VizaTypeExtensions::InvalidTypes(type.value)) m_towerTypes.push_back(type.value);
  std::ranges::sort(m_towerTypes, std::greater<>(),
                    [](VizaType type) { return std::pair(RarityRule::GetRarity(type), type); });
  m_minimizeGameUI = GlobalCommon::MinimizeGameUI;
}

// ---- The panel, from top to bottom

void InGameBalanceReady::OnDrawPanel() {
  if (m_loadingScene) {
    const auto dots = static_cast<std::size_t>(World::Current().GetClock().GameTime() * 10) % 10;
    const Vec2 size{WidthUnit * 60, HeightUnit * 5};
    return DrawLabel({CalcScreenCenter(size).x, CalcScreenCenter(size).y, size.x, size.y},
                     "Loading" + std::string(dots, '.'));
  }
  m_cursor = HeightUnit;
  if (CurrentInput().escapeReleased) m_selectedIndex = -1;
  DrawSwitches();
  DrawPresets();
  DrawDeck();
  if (m_selectedIndex >= 0) {
    DrawTowerList();
  } else {
    DrawKingAndLanguage();
  }
  const float height = (ScreenSize().y - m_cursor) * 0.8f, width = 1.6f * height;
  if (DrawButton({CalcScreenCenter({width, 0}).x, m_cursor + height / 8, width, height}, "Ready")) Ready();
}

void InGameBalanceReady::DrawSwitches() {
  std::vector<std::string> games;
  for (const auto& game : kGames)
    games.push_back(std::string(NameOf(game.mode)) + (game.dungeon.empty() ? "" : " ") + game.dungeon);
  m_gameModeToolbarIndex =
      DrawToolbar({HeightUnit, m_cursor, 60 * WidthUnit, 8 * WidthUnit}, m_gameModeToolbarIndex, games);
  const float x = ScreenSize().x - 31 * WidthUnit;
  const bool isMinimized =
      DrawCheckBox({x, m_cursor, 30 * WidthUnit, 3 * HeightUnit}, "MinimizeGameUI", m_minimizeGameUI);
  if (std::exchange(m_minimizeGameUI, isMinimized) != isMinimized)
    GlobalCommon::SetMinimizeGameUI(isMinimized);
  m_cursor += 4 * HeightUnit;
  s_muteBg = DrawCheckBox({x, m_cursor, 30 * WidthUnit, 3 * HeightUnit}, "Mute BGM", s_muteBg);
  if (BackgroundMusic* music = BackgroundMusic::instance()) music->SetMusicEnabled(!s_muteBg);
  m_cursor += 5 * HeightUnit;
}

void InGameBalanceReady::DrawPresets() {
  const float side = 7.5f * WidthUnit, width = 5 * side;
  const float x = 3 * WidthUnit, last = ScreenSize().x - 18 * WidthUnit;
  std::optional<std::size_t> removed;
  BeginScroll({x, m_cursor, last - WidthUnit - x, side},
              {1.25f * width * static_cast<float>(m_data.presets.size()), side}, m_presetScroll);
  for (std::size_t i = 0; i < m_data.presets.size(); ++i) {
    const float left = x + static_cast<float>(i) * (1.25f * width);
    const PresetDeck& preset = m_data.presets[i];
    for (std::size_t tower = 0; tower < preset.deck.size(); ++tower)
      DrawPicture({left + static_cast<float>(tower) * side, m_cursor, side, side},
                  UIPools::GetVizaCardSprite(preset.deck[tower].Type));
    if (ConsumeTap({left, m_cursor, width, side})) {
      m_data.UpdateDeck(preset);
      Save();
    }
    if (DrawButton({left + width, m_cursor, 0.15f * width, side}, "X")) removed = i;
  }
  EndScroll();
  if (DrawButton({last, m_cursor, 15 * WidthUnit, side}, "Save")) {
    m_data.AddPreset();
    Save();
  }
  if (removed) {
    m_data.presets.erase(m_data.presets.begin() + static_cast<std::ptrdiff_t>(*removed));
    Save();
  }
  m_cursor += 8.5f * HeightUnit;
}

void InGameBalanceReady::DrawDeck() {
  const float side = 13 * WidthUnit, line = 0.33f * side;
  for (int i = 0; i < Constants::handVizaCount; ++i) {
    TowerInfo& tower = m_data.deck[static_cast<std::size_t>(i)];
    const float x = (3.5f + 20 * static_cast<float>(i)) * WidthUnit;
    if (i == m_selectedIndex && DrawButton({x + 0.25f * side, m_cursor - line, 0.5f * side, line}, "▼"))
      m_selectedIndex = -1;
    if (DrawButton({x, m_cursor, side, side}, "", UIPools::GetVizaCardSprite(tower.Type)))
      m_selectedIndex = i;
    const Rarity rarity = RarityRule::GetRarity(tower.Type);
    float y = m_cursor + side;
    DrawLabel({x, y, side, line}, NameOf(rarity));
    DrawLabel({x, y += line, side, line}, ToText(RarityRule::GetVizaLevel(rarity, tower.ClassLevel)));
    const int before = tower.ClassLevel;
    if (DrawButton({x, y += line, line, line}, "▲")) tower.LevelUp();
    if (DrawButton({x + 1.1f * line, y, line, line}, "▼")) tower.LevelDown();
    if (tower.ClassLevel != before) Save();
  }
  m_cursor += side + 3 * line;
}

void InGameBalanceReady::DrawTowerList() {
  constexpr int kColumns = 5;
  m_cursor += HeightUnit;
  const Box view{WidthUnit, m_cursor, ScreenSize().x - 2 * WidthUnit,
                 ScreenSize().y - 10 * HeightUnit - m_cursor};
  const float pitch = 18 * WidthUnit;
  const auto rows = static_cast<float>((std::ssize(m_towerTypes) + kColumns - 1) / kColumns);
  BeginScroll(view, {view.width, pitch * rows - 3 * WidthUnit}, m_listScroll);
  for (std::size_t i = 0; i < m_towerTypes.size() && m_selectedIndex >= 0; ++i) {
    const Box at{view.x + static_cast<float>(i % kColumns) * pitch,
                 view.y + static_cast<float>(i / kColumns) * pitch, 15 * WidthUnit, 15 * WidthUnit};
    if (!DrawButton(at, "", UIPools::GetVizaCardSprite(m_towerTypes[i]))) continue;
    m_data.deck[static_cast<std::size_t>(std::exchange(m_selectedIndex, -1))].Equip(m_towerTypes[i]);
    Save();
  }
  EndScroll();
  m_cursor += view.height;
}

void InGameBalanceReady::DrawKingAndLanguage() {
  using enum KingTowerType;
  const float side = 15 * WidthUnit;
  m_cursor += 2 * HeightUnit;
  const int king = DrawToolbar(
      {WidthUnit, m_cursor, 3 * side, side}, m_data.selectedKingTower, {},
      {UIPools::GetKingSprite(Frozen), UIPools::GetKingSprite(Iron), UIPools::GetKingSprite(Soul)});
  m_cursor += side + 2 * HeightUnit;
  const int language =
      DrawToolbar({WidthUnit, m_cursor, 45 * WidthUnit, side}, m_data.selectedL10n, kLanguages);
  if (king != m_data.selectedKingTower || language != m_data.selectedL10n) {
    m_data.selectedKingTower = king;
    m_data.selectedL10n = language;
    Save();
  }
  m_cursor = 90 * HeightUnit;
}

void InGameBalanceReady::Ready() {
  const auto& [mode, dungeon] = kGames[m_gameModeToolbarIndex];
  std::vector<ForDebug::DeckTowerInfo> deck;
  for (const TowerInfo& tower : m_data.deck) deck.push_back({tower.Type, tower.ClassLevel, 0});
  testBattleBridge->Set(BRIDGE_READY_DECKS, deck);
  testBattleBridge->Set(BRIDGE_READY_KINGTOWER,
                        static_cast<KingTowerType>(std::clamp(m_data.selectedKingTower + 1, 1, 3)));
  testBattleBridge->Set(BRIDGE_READY_L10N,
                        m_data.selectedL10n == 1 ? VimoLanguage::Korean : VimoLanguage::English);
  testBattleBridge->Set(BRIDGE_READY_GAME_MODE, mode);
  if (!dungeon.empty()) testBattleBridge->Set(BRIDGE_READY_DUNGEON_ID, dungeon);
  m_loadingScene = true;
  World::Current().GetStage().LoadScene(mode == GameMode::Dungeon ? "DungeonLevel" : "TowerTestScene");
}

}  // namespace Viza
