/*
 * Builds scene objects from XML templates and checks that the copies are complete and independent.
 * Small components with fields, an event and operations serve as material, and their COMPONENT
 * lists make these members known to the templates by name. GetTemplate() returns the shared
 * original, and Instantiate() copies it so that references point to the copy's own parts. Faulty
 * XML must produce an error that names its cause.
 */
#include "engine/templates.h"

#include <sys/resource.h>

#include "engine/template_file.h"
#include "fixtures/one_world.h"

namespace Engine {

struct TestLabel : Component {
  std::string text;
  float fontSize = 0;
  COMPONENT(TestLabel, Component, text, fontSize)
};
REGISTER_COMPONENT(TestLabel);

struct TestButton : Component {
  Event<> onClick;
  COMPONENT(TestButton, Component, onClick)
};
REGISTER_COMPONENT(TestButton);

// Holds members that the Popup template uses through the derived class, so inherited fields and
// operations must be found too.
class TestPopupBase : public Component {
 public:
  Ref<TestLabel> titleText;
  std::string log;

 protected:
  void Close() { log += "close "; }
  COMPONENT(TestPopupBase, Component, titleText, Close)
};
class TestPopup : public TestPopupBase {
 public:
  Ref<TestButton> yesButton;
  std::vector<Ref<TestLabel>> rows;
  std::vector<Ref<SceneObject>> buttons;
  int width = 0;

 private:
  void OnTab(int tab) { log += "tab" + std::to_string(tab) + " "; }
  // Runs up to co_await when the event is raised and finishes in the next frame, so the log shows
  // both halves.
  Routine OnWait() {
    log += "wait ";
    co_await NextFrame{};
    log += "waited ";
  }
  COMPONENT(TestPopup, TestPopupBase, yesButton, rows, buttons, width, OnTab, OnWait)
};
REGISTER_COMPONENT(TestPopup);

namespace {

class Templates : public OneWorld {
 protected:
  // Attributes name fields in lower case with hyphens, such as font-size for fontSize. A ref sets
  // a single Ref field but appends to a vector, so the rows get both labels in document order.
  Templates() {
    AddTemplate("Row", R"x(<TestLabel text="row" font-size="2"/>)x");
    AddTemplate("Popup", R"x(
      <Object component="TestPopup" width="900" size="900 560">
        <TestLabel ref="titleText" text="Title &amp; more" size="800 90" anchor="top" at="0 -60"/>
        <Object name="List">
          <Use template="Row" name="first" ref="rows"/>
          <Use template="Row" name="second" ref="rows"/>
        </Object>
        <TestButton name="Yes" ref="yesButton" on-click="OnTab(3)"/>
        <TestButton name="Close" ref="buttons" on-click="Close"/>
        <TestButton name="Wait" on-click="OnWait"/>
      </Object>)x");
  }
};

TEST_F(Templates, CopiesReferToTheirOwnChildren) {
  SceneObject& original = GetTemplate("Popup");
  SceneObject& copy = Instantiate(original);
  auto& popup = *copy.Get<TestPopup>();
  ASSERT_TRUE(popup.titleText && popup.titleText != original.Get<TestPopup>()->titleText);
  EXPECT_EQ(popup.titleText->text, "Title & more");
  // The popup is 560 high, so its top is 280 above the middle, and 60 less gives 220.
  EXPECT_EQ(popup.titleText->Object().LocalPosition(), (Vec2{0, 220}));
  ASSERT_EQ(popup.rows.size(), 2u);
  EXPECT_EQ(&popup.rows[1]->Object(), copy.Find("List/second"));

  // This vector holds objects rather than components, so the ref stores the button's object.
  ASSERT_EQ(popup.buttons, std::vector{Ref<SceneObject>(copy.Find("Close"))});

  popup.yesButton->onClick.RemoveCodeHandlers();  // doesn't remove the handlers that the template has set
  for (const char* button : {"Yes", "Close", "Wait"}) copy.Find(button)->Get<TestButton>()->onClick.Raise();
  RunFrames();
  EXPECT_EQ(popup.log, "tab3 close wait waited ");

  // A copy takes the original's present state, so a change to the original shows in later copies.
  original.Get<TestPopup>()->titleText->text = "changed";
  EXPECT_EQ(Instantiate(original).Get<TestPopup>()->titleText->text, "changed");
  EXPECT_NE(Instantiate(copy).Get<TestPopup>()->titleText, popup.titleText)
      << "a copy of an existing object should have its own parts";
}

/// An update can replace the files while the game is running. It doesn't understand the new ones.
TEST_F(Templates, AreAllReadAtFirstUse) {
  ASSERT_TRUE(HasTemplate("popups/AlertPopup"));
  rlimit limit{};
  getrlimit(RLIMIT_NOFILE, &limit);
  // Keeps the hard limit, because a process without privileges couldn't raise it again.
  const rlimit none{0, limit.rlim_max};
  setrlimit(RLIMIT_NOFILE, &none);  // no file can be opened
  EXPECT_NO_THROW(TemplateFile("popups/AlertPopup"));
  setrlimit(RLIMIT_NOFILE, &limit);
}

TEST_F(Templates, ReportErrorsWithLineAndCause) {
  const std::pair<const char*, const char*> cases[] = {
      {"<Object component='TestPopup'>\n<TestLabel ref='nope'/></Object>",
       "line 2: <TestLabel>: ref: unknown field nope"},
      {"<Object component='TestPopup'><TestLabel ref='yesButton'/></Object>",
       "wrong type for field yesButton"},
      {"<Object component='TestPopup'><TestButton on-click='OnNo'/></Object>", "unknown operation OnNo"},
      {"<TestLabel text='a' font-size='big'/>", "font-size: expected a number, not big"},
      {"<TestButton colour='red'/>", "colour: unknown field"},
      {"<Unknown/>", "unknown component Unknown"},
      {"<Object>\n<Object></Objec>", "line 2: "},
      {"<Object>\n<Use template='Missing'/></Object>", "line 2: <Use>: unknown template Missing"},
      {"<Object>\n<Use template='Bad'/></Object>", "line 2: <Use>: Bad contains itself"},
  };
  for (const auto& [xml, cause] : cases) {
    // Each round replaces the same template. The error is expected from GetTemplate(), so
    // AddTemplate() stays outside the try block.
    AddTemplate("Bad", xml);
    try {
      GetTemplate("Bad");
      ADD_FAILURE() << "no error for " << xml;
    } catch (const std::exception& e) {
      EXPECT_NE(std::string(e.what()).find(cause), std::string::npos) << e.what();
    }
  }
}

}  // namespace
}  // namespace Engine
