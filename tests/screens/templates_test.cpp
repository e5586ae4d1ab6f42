#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

#include "core/app_service.h"
#include "core/components/name_label.h"
#include "core/components/previews.h"
#include "core/popups/popup.h"
#include "engine/draw/canvas.h"
#include "engine/draw/label.h"
#include "engine/log.h"
#include "engine/motion/animator.h"
#include "engine/stage.h"
#include "engine/ui/button.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text_field.h"
#include "engine/world.h"
#include "fixtures/one_scene.h"
#include "player/player_data.h"
#include "screens/text_overlaps.h"
#include "texts/label_texts.h"

namespace Viza {
namespace {

namespace Files = std::filesystem;

/// Returns the names of the templates that the tests open.
const std::vector<std::string>& TemplateNames() {
  static const std::vector<std::string> all = [] {
    const Files::path folder = ASSETS_SOURCE "/templates";
    std::vector<std::string> names;
    for (const auto& file : Files::recursive_directory_iterator(folder)) {
      const std::string name = file.path().lexically_relative(folder).replace_extension().string();
      const auto isInFolder = [&](std::string_view other) { return name.starts_with(other); };
      if (file.is_regular_file() && !isInFolder("animations/") && !isInFolder("samples/") &&
          !isInFolder("sound/") && name != "styles" && name != "loader" && name != "global_pools")
        names.push_back(name);
    }
    std::ranges::sort(names);
    return names;
  }();
  return all;
}

/// A running application that opens one template after the other. Logged errors fail the test, and so do
/// warnings about missing pictures, sounds, animation parameters or operations.
class TemplateViewer {
 public:
  explicit TemplateViewer(VimoLanguage language = VimoLanguage::English) : m_language(language) {
    SetLogSink([this](LogLevel level, std::string_view line) {
      const auto has = [&](std::string_view words) { return line.find(words) != line.npos; };
      const bool isAssetMissing = has("Picture not found") || has("Sound not found") ||
                                  has(" has no sound") || has("Unknown animation ") ||
                                  has(": unknown operation ");
      const bool isServiceMissing = has("The server did not answer");  // there is no server in this test
      if ((level == LogLevel::Error && !isServiceMissing) || isAssetMissing)
        ADD_FAILURE() << m_openTemplate << ": " << line;
    });
    AppService::instance();  // sets the start language
    AddTemplate("scenes/Blank", kSmallSceneTemplate);
    Instantiate("loader");
    PlayerData::instance().SetLanguage(language);
  }

  SceneObject& Open(const std::string& name, const std::string& state = {}) {
    m_openTemplate = name + " " + state;
    ApplyLanguage(m_language);  // the previous scene may have changed the language
    Stage& stage = m_world.GetStage();
    const bool isScene = name.starts_with("scenes/");
    stage.LoadScene(isScene ? name.substr(7) : "Blank");
    RunFrames(1);
    SceneObject& scene = stage.ActiveScene();
    if (isScene) return scene;
    const bool fillsWindow = GetTemplate(name).Get<Canvas>() != nullptr;
    SceneObject& shown = Instantiate(name, fillsWindow ? nullptr : scene.Find("Canvas"));
    ShowPreview(shown, state);
    RunFrames(1);
    return shown;
  }
  void RunFrames(int count) {
    while (count-- > 0) m_world.RunFrame(0.02f);
  }

 private:
  const VimoLanguage m_language;
  std::string m_openTemplate = "loader";
  World m_world{{.dataFolder = {}, .virtualUtc = 1'700'000'000}};
  World::Scope m_scope{m_world};
};

template <class T>
std::vector<T*> AllIn(const SceneObject& shown) {
  std::vector<T*> found;
  shown.CollectHereAndBelow(found, true);
  return found;
}

/// Returns what is wrong with the label as the player sees it; empty if nothing is.
std::string FindFault(const Label& label) {
  const std::string text = label.text.GetDisplayedText();
  if (label.text.IsKey() && !FindText(std::string(label.text))) return "there is no text " + text;
  if (label.Overflows()) return "too long for its label: " + text;
  if (!label.rich && text.find('<') != text.npos) return "a label without rich text shows tags: " + text;
  if (text.find("{0}") != text.npos) return "an unfilled placeholder: " + text;
  return "";
}

/// Finds buttons that can't be scrolled into view completely.
std::vector<std::string> FindUnreachableButtons(const SceneObject& shown) {
  std::vector<std::string> faults;
  std::vector<ScrollView*> lists;
  shown.CollectHereAndBelow(lists);
  for (const ScrollView* list : lists) {
    std::vector<Button*> buttons;
    list->content->CollectHereAndBelow(buttons);
    const Box all = list->content->LocalBox();
    for (const Button* button : buttons) {
      const Box box = button->Object().LocalBox();
      const Affine toList = list->content->ToWorld().Inverse() * button->Object().ToWorld();
      const Vec2 from = toList * Vec2{box.x, box.y},
                 to = toList * Vec2{box.x + box.width, box.y + box.height};
      const bool isWithinList = list->horizontal ? from.x > all.x - 1 && to.x < all.x + all.width + 1
                                                 : from.y > all.y - 1 && to.y < all.y + all.height + 1;
      if (!isWithinList) faults.push_back("a button is beyond the end of its list: " + button->Object().name);
    }
  }
  return faults;
}

/// Finds rows that take up space although all their children are hidden.
std::vector<std::string> FindEmptyRows(const SceneObject& shown) {
  std::vector<std::string> faults;
  std::vector<LayoutGroup*> groups;
  shown.CollectHereAndBelow(groups);
  for (const LayoutGroup* group : groups) {
    const SceneObject& row = group->Object();
    const auto isHidden = [](const SceneObject* child) { return !child->IsSelfActive(); };
    if (!row.Children().empty() && std::ranges::all_of(row.Children(), isHidden) && row.Parent() &&
        row.Parent()->Get<LayoutGroup>() && row.Size().y > 0)
      faults.push_back("a row is empty: " + row.name);
  }
  return faults;
}

class InLanguage : public testing::TestWithParam<EnumValue<VimoLanguage>> {};
TEST_P(InLanguage, ScreensShowWholeTextsAndLists) {
  if (GetParam().value == VimoLanguage::None) return;
  TemplateViewer viewer(GetParam().value);
  for (const std::string& name : TemplateNames())
    for (const std::string& state : PreviewStatesOf(viewer.Open(name))) {
      const SceneObject& shown = viewer.Open(name, state);
      if (name.starts_with("scenes/") && ShowPreview(shown, state)) viewer.RunFrames(1);
      std::vector<std::string> faults = FindTouchingTexts(shown);
      std::ranges::copy(FindUnreachableButtons(shown), std::back_inserter(faults));
      std::ranges::copy(FindEmptyRows(shown), std::back_inserter(faults));
      for (const Label* label : AllIn<Label>(shown))
        if (const std::string fault = FindFault(*label); !fault.empty()) faults.push_back(fault);
      for (const std::string& fault : faults)
        ADD_FAILURE() << name << " " << state << " in " << GetParam().name << ": " << fault;
    }
}
INSTANTIATE_TEST_SUITE_P(Each, InLanguage, testing::ValuesIn(kValues<VimoLanguage>),
                         [](const auto& language) { return std::string(language.param.name); });

/// Fills in the longest possible names: 20 wide letters, 10 Korean characters or a long word. They must fit
/// on every screen.
TEST(Screens, HaveSpaceForTheLongestNames) {
  TemplateViewer viewer;
  for (const std::string& name : TemplateNames())
    for (const std::string& state : PreviewStatesOf(viewer.Open(name)))
      for (const char* player : {"WWWWWWWWWWWWWWWWWWWW", "대한민국만세우리나라", "Donaudampfschifffahr"}) {
        const SceneObject& shown = viewer.Open(name, state);
        const auto labels = AllIn<NameLabel>(shown);
        if (labels.empty()) break;
        for (NameLabel* label : labels) label->text = player;
        viewer.RunFrames(1);
        std::vector<std::string> faults = FindTouchingTexts(shown);
        std::ranges::copy(FindOverlappedNames(shown), std::back_inserter(faults));
        for (const std::string& fault : faults) ADD_FAILURE() << name << " " << state << ": " << fault;
      }
}

class Screen : public testing::TestWithParam<std::string> {};
TEST_P(Screen, HasButtonsThatDoSomething) {
  const std::string& name = GetParam();
  TemplateViewer viewer;
  const std::size_t count = AllIn<Button>(viewer.Open(name)).size();
  for (std::size_t i = 0; i < count; ++i) {
    SCOPED_TRACE(name + ", button " + std::to_string(i + 1));
    const Button& button = *AllIn<Button>(viewer.Open(name))[i];
    EXPECT_TRUE(button.onClick.HasHandlers());
    button.onClick.Raise();
    viewer.RunFrames(10);
  }
}
INSTANTIATE_TEST_SUITE_P(Each, Screen, testing::ValuesIn(TemplateNames()));

TEST(Screens, ConfirmASingleTextFieldWithEnter) {
  TemplateViewer viewer;
  for (const std::string& name : TemplateNames()) {
    const SceneObject& shown = viewer.Open(name);
    if (shown.Get<Popup>() && AllIn<TextField>(shown).size() == 1)
      EXPECT_EQ(std::ranges::count_if(AllIn<Button>(shown), &Button::takesEnter), 1)
          << name << ": set takes-enter=\"true\" for its confirm button";
  }
}

/// COMPONENT must name every preview function of its class, because the other tests only show the previews
/// that it names.
TEST(Screens, DeclareAllTheirPreviews) {
  const std::regex declaration("void (Preview\\w*)\\(|COMPONENT\\(([^)]*)\\)");
  for (const auto& file : Files::recursive_directory_iterator(ASSETS_SOURCE "/../src")) {
    if (file.path().extension() != ".h") continue;
    std::ifstream in(file.path());
    const std::string text(std::istreambuf_iterator<char>(in), {});
    std::vector<std::string> previews;
    for (std::sregex_iterator found(text.begin(), text.end(), declaration), end; found != end; ++found) {
      if ((*found)[1].matched) {
        previews.push_back((*found)[1]);
        continue;
      }
      for (const std::string& preview : std::exchange(previews, {}))
        EXPECT_TRUE(std::regex_search((*found)[2].str(), std::regex("\\b" + preview + "\\b")))
            << file.path() << ": COMPONENT doesn't name " << preview;
    }
  }
}

/// These screens rely on their animations to call these operations.
TEST(Screens, HaveAnimationsThatCallTheirOperations) {
  const std::pair<const char*, std::vector<const char*>> cases[] = {
      {"loading/HomeLoadingScreen", {"CheckStartLoad", "CheckStartMusic", "LoadHint", "Close"}},
      {"tutorial/DialogueForm", {"Hide"}},
  };
  TemplateViewer viewer;
  for (const auto& [name, operations] : cases) {
    const auto* animator = viewer.Open(name).Get<Animator>();
    for (const char* operation : operations)
      EXPECT_TRUE(animator->CallsOperation(operation)) << name << ": " << operation;
  }
}

}  // namespace
}  // namespace Viza
