#pragma once
#include <array>
#include <string>
#include <vector>

#include "rules/towers/tower_types.h"
#include "rules/towers/viza_type.h"
#include "tools/debug_panel_scene.h"

namespace Viza {

/// The panel on which a developer sets up a test battle: mode, deck, king and language. It can also save
/// decks.
class InGameBalanceReady : public DebugPanelScene {
 public:
  struct TowerInfo {
    VizaType Type{};
    int ClassLevel = 1;
    void Equip(VizaType type);  // keeps the class level if the new tower can have it
    void LevelUp();             // stops at the tower's highest class level
    void LevelDown() { ClassLevel = std::max(1, ClassLevel - 1); }
    BOOST_DESCRIBE_CLASS(TowerInfo, (), (Type, ClassLevel), (), ())
  };
  struct PresetDeck {
    std::vector<TowerInfo> deck;
    bool HasSameTowers(const PresetDeck& other) const;
    BOOST_DESCRIBE_CLASS(PresetDeck, (), (deck), (), ())
  };
  /// The data in the preferences under "IGBReadyData".
  struct Data {
    std::vector<TowerInfo> deck{
        {VizaType::Fire}, {VizaType::Frozen}, {VizaType::Wind}, {VizaType::Electric}, {VizaType::Soul}};
    std::vector<PresetDeck> presets;
    int selectedKingTower = 0, selectedL10n = 0;
    // Adds the deck to the presets, unless one of them has the same towers in the same order.
    void AddPreset();
    void UpdateDeck(const PresetDeck& preset);  // keeps each slot's class level if possible
    BOOST_DESCRIBE_CLASS(Data, (), (deck, presets, selectedKingTower, selectedL10n), (), ())
  };

  void OnCreated() override;

 protected:
  void OnDrawPanel() override;

 private:
  void Load();
  void Save() const;
  void DrawSwitches();
  void DrawPresets();
  void DrawDeck();
  void DrawTowerList();
  void DrawKingAndLanguage();
  void Ready();

  Data m_data;
  int m_gameModeToolbarIndex = 0, m_selectedIndex = -1;
  bool m_minimizeGameUI = false, m_loadingScene = false;
  float m_cursor = 0;
  Vec2 m_listScroll, m_presetScroll;
  std::vector<VizaType> m_towerTypes;
  COMPONENT(InGameBalanceReady, DebugPanelScene)
};

}  // namespace Viza
