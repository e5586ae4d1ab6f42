#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/towers/viza_info.h"
#include "engine/draw/label.h"
#include "fixtures/one_scene.h"
#include "player/player_data.h"
#include "popups/progression/normal_tower_skill_list_popup.h"
#include "popups/progression/viza_info_popup.h"
#include "rules/towers/viza_type.h"
#include "screens/text_overlaps.h"
#include "texts/enum_texts.h"
#include "widgets/cards/labeled_viza.h"

namespace Viza {
namespace {

/// Checks in each language that the texts of all towers fit their labels.
class TowerTexts : public OneScene, public testing::WithParamInterface<EnumValue<VimoLanguage>> {
 protected:
  TowerTexts() { player.SetLanguage(GetParam().value); }
  template <class T>
  T& Open(const std::string& name) {
    return *Instantiate(name, Scene().Object().Find("Canvas")).Get<T>();
  }
  void ExpectWholeTexts(const Component& screen, VizaType tower) {
    RunFrames();
    std::vector<std::string> faults = FindTouchingTexts(screen.Object());
    std::vector<Label*> labels;
    screen.Object().CollectHereAndBelow(labels);
    for (const Label* label : labels)
      if (label->Overflows()) faults.push_back("too long for its label: " + label->text.GetDisplayedText());
    for (const std::string& fault : faults)
      ADD_FAILURE() << ClassName(typeid(screen)) << " of " << NameOf(tower) << ": " << fault;
  }
  PlayerData& player = PlayerData::instance();
};

TEST_P(TowerTexts, FitTheirLabels) {
  if (GetParam().value == VimoLanguage::None) return;
  auto& info = Open<VizaInfoPopup>("popups/VizaInfoPopup");
  auto& skills = Open<NormalTowerSkillListPopup>("popups/NormalTowerSkillListPopup");
  auto& card = Open<LabeledViza>("cards/LabeledViza");
  auto& battleInfo = Open<VizaInfo>("battle/VizaInfo");
  for (const auto& [type, name] : kValues<VizaType>) {
    const auto tower = NormalTowerBase::Make(type);
    if (!tower) continue;
    for (const int level : {3, 9}) {
      player.normalTowers = {{{type, level, 0}, 400}};
      info.SetPopup(type, false, [] {});
      ExpectWholeTexts(info, type);
    }
    card.SetLabel(Texts::GetVizaInfo(type).name);
    ExpectWholeTexts(card, type);
    skills.Setup(type, 3);
    ExpectWholeTexts(skills, type);
    battleInfo.ShowExample(type);
    ExpectWholeTexts(battleInfo, type);
  }
}
INSTANTIATE_TEST_SUITE_P(Each, TowerTexts, testing::ValuesIn(kValues<VimoLanguage>));

}  // namespace
}  // namespace Viza
