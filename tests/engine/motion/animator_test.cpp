#include "engine/motion/animator.h"

#include "engine/draw/image.h"
#include "fixtures/one_world.h"

namespace Engine {

/// Provides operations for animations to call.
struct MotionLog : Component {
  std::string log;
  void Say(const std::string& text) { log += text + " "; }
  void Count(int number) { log += std::to_string(number * 2) + " "; }
  void Switch(bool on) { log += on ? "on " : "off "; }
  void SetTrigger(const std::string& trigger) { Object().Get<Animator>()->SetTrigger(trigger); }
  COMPONENT(MotionLog, Component, Say, Count, Switch, SetTrigger)
};
REGISTER_COMPONENT(MotionLog);

namespace {

class Animators : public OneWorld {
 protected:
  Animator& CreateAnimator(std::string controller) {
    AddController("test", std::move(controller));
    AddTemplate("Moving", R"x(
      <Object scale="2" at="10 0">
        <Add component="MotionLog"/>
        <Add component="Animator" controller="test"/>
        <Object name="Body"><Image name="Icon" colour="#FF0000" size="10 10"/></Object>
      </Object>)x");
    object = &Instantiate("Moving");
    log = object->Get<MotionLog>();
    return *object->Get<Animator>();
  }
  SceneObject* object = nullptr;
  MotionLog* log = nullptr;
};

TEST_F(Animators, ChangeStatesAccordingToParameters) {
  Animator& animator = CreateAnimator(R"x(
    <Animator>
      <Trigger name="Show"/><Bool name="Show"/><Float name="Level" value="0.5"/>
      <State name="Idle"><Go to="Shown" on="Show"/><Go to="Open" if="Show and Level = 2"/></State>
      <State name="Shown"/>
      <State name="Open"><Go to="Idle" if="!Show"/></State>
    </Animator>)x");
  animator.SetBool("Show", true);
  animator.SetTrigger("Unknown");
  RunFrames();
  EXPECT_EQ(animator.CurrentState(), "Idle");
  animator.SetFloat("Level", 2);
  RunFrames();
  EXPECT_EQ(animator.CurrentState(), "Open");

  animator.SetTrigger("Show");  // stays set, because no transition from this state uses the trigger
  RunFrames(3);
  EXPECT_EQ(animator.CurrentState(), "Open");
  animator.SetBool("Show", false);
  RunFrames(2);
  EXPECT_EQ(animator.CurrentState(), "Shown");
  animator.Play("Idle");
  RunFrames(2);
  EXPECT_EQ(animator.CurrentState(), "Idle");  // the trigger has been used
}

TEST_F(Animators, RestartOnActivationButPauseWhenDisabled) {
  Animator& animator = CreateAnimator(R"x(
    <Animator>
      <Trigger name="Go"/><Bool name="Far"/>
      <State name="First" length="0.1"><Go to="Second"/></State>
      <State name="Second" length="1"><Go to="Third" on="Go"/></State>
      <State name="Third"/>
    </Animator>)x");
  RunFrames(10);
  EXPECT_EQ(animator.CurrentState(), "Second");
  const float fraction = animator.CurrentProgress();
  animator.SetEnabled(false);
  RunFrames(10);
  animator.SetEnabled(true);
  EXPECT_EQ(animator.CurrentProgress(), fraction);
  EXPECT_GT(fraction, 0);

  object->SetActive(false);
  animator.SetTrigger("Go");
  animator.SetBool("Far", true);
  object->SetActive(true);
  EXPECT_EQ(animator.CurrentState(), "First");
  EXPECT_TRUE(animator.GetBool("Far"));
  RunFrames(10);
  EXPECT_EQ(animator.CurrentState(), "Second");  // the trigger was dropped
}

TEST_F(Animators, CallOperationsInOrderDuringLongFrames) {
  const char* controller = R"x(
    <Animator>
      <State name="One">
        <Call at="0.1" operation="Count" argument="4"/>
        <Call at="end" operation="Say" argument="end"/>
        <Call at="0" operation="Switch" argument="true"/>
        <Call at="leave" operation="Say" argument="left"/>
        <Go to="Two"/>
      </State>
      <State name="Two" repeats="true" length="0.1"><Call at="0.04" operation="Say" argument="round"/></State>
    </Animator>)x";
  CreateAnimator(controller);
  RunFrames(5 + 13);
  const std::string shortFrameLog = log->log;
  EXPECT_EQ(shortFrameLog, "on 8 end left round round round ");

  Animator& animator = CreateAnimator(controller);
  world.RunFrame(0.36f);
  EXPECT_EQ(log->log, shortFrameLog);
  EXPECT_EQ(animator.CurrentState(), "Two");
  EXPECT_NEAR(animator.CurrentProgress(), 2.6f, 0.01f);
  EXPECT_TRUE(animator.CallsOperation("Switch"));
  EXPECT_FALSE(animator.CallsOperation("Missing"));

  world.RunFrame(200 * 86'400);  // the machine was asleep
  EXPECT_EQ(animator.CurrentState(), "Two");
}

TEST_F(Animators, AnimateFieldsAndRestoreThemAfterwards) {
  Animator& animator = CreateAnimator(R"x(
    <Animator>
      <Bool name="closable"/><Float name="glow"/>
      <State name="Idle"/>
      <State name="Run" length="0.1">
        <Curve field="move" keys="0 0 0, 0.1 6 -2"/>
        <Curve field="scale" keys="0 1, 0.1 1.5"/>
        <Curve of="Body" field="turn" keys="0 0, 0.1 45"/>
        <Curve of="Body/Icon" field="Image.colour.a" keys="0 0"/>
        <Curve of="Body/Icon" field="Image.fillAmount" keys="0 0, 0.1 0.25"/>
        <Curve of="Body/Icon" field="active" keys="0 true, 0.06 false"/>
        <Curve of="Missing" field="scale" keys="0 7"/>
        <Curve field="Image.colour" keys="0 #000"/>
        <Curve parameter="closable" keys="0 false, 0.08 true"/>
        <Curve parameter="glow" keys="0 0, 0.1 3"/>
      </State>
    </Animator>)x");
  SceneObject &body = *object->Find("Body"), &icon = *object->Find("Body/Icon");
  animator.Play("Run");
  // The animation applies at once, so that no frame shows the object without it.
  EXPECT_EQ(icon.Get<Image>()->colour, (Colour{1, 0, 0, 0}));
  RunFrames(2);
  EXPECT_TRUE(icon.IsSelfActive());
  EXPECT_FALSE(animator.GetBool("closable"));
  RunFrames(3);
  EXPECT_EQ(object->LocalPosition(), (Vec2{16, -2}));
  EXPECT_EQ(object->scale, (Vec2{3, 3}));
  EXPECT_EQ(body.rotation, 45);
  EXPECT_EQ(icon.Get<Image>()->fillAmount, 0.25f);
  EXPECT_FALSE(icon.IsSelfActive());
  EXPECT_TRUE(animator.GetBool("closable"));
  EXPECT_EQ(animator.GetFloat("glow"), 3);

  body.rotation = 10;  // set by the game, so the animator must not restore it
  animator.Play("Idle");
  EXPECT_EQ(object->LocalPosition(), (Vec2{10, 0}));
  EXPECT_EQ(object->scale, (Vec2{2, 2}));
  EXPECT_EQ(body.rotation, 10);
  EXPECT_EQ(icon.Get<Image>()->colour, (Colour{1, 0, 0, 1}));
  EXPECT_TRUE(icon.IsSelfActive());
}

TEST_F(Animators, ApplyTriggersOfAnimationsInTheSameFrame) {
  CreateAnimator(R"x(
    <Animator>
      <Trigger name="Appear"/>
      <State name="Unseen"><Call at="0" operation="SetTrigger" argument="Appear"/></State>
      <State name="Appearing"><Curve field="scale" keys="0 0, 1 1"/></State>
      <Go to="Appearing" on="Appear"/>
    </Animator>)x");
  RunFrames();
  EXPECT_EQ(object->scale, (Vec2{0, 0}))
      << "the new state should apply in the same frame, or the object would flash up";
  RunFrames(50);
  EXPECT_EQ(object->scale, (Vec2{2, 2}));
}

TEST_F(Animators, KeepTheFinalValuesOfParameterCurves) {
  Animator& animator = CreateAnimator(R"x(
    <Animator>
      <Bool name="closable"/>
      <State name="Open"><Curve parameter="closable" keys="0 false, 0.1 true"/><Go to="Idle"/></State>
      <State name="Idle" length="1"/>
    </Animator>)x");
  world.RunFrame(0.3f);
  EXPECT_EQ(animator.CurrentState(), "Idle");
  EXPECT_TRUE(animator.GetBool("closable"));
}

TEST_F(Animators, KeepAStateSetBeforeTheyAreEnabled) {
  struct Starter : Component {
    void OnEnabled() override { Object().GetHereOrBelow<Animator>()->Play("Second"); }
  };
  AddController("two", "<Animator><State name='First'/><State name='Second'/></Animator>");
  SceneObject& parent = NewObject("parent");
  parent.SetActive(false);
  parent.Add<Starter>();
  auto& animator = parent.AddChild("child").Add<Animator>();
  animator.SetController("two");
  parent.SetActive(true);
  EXPECT_EQ(animator.CurrentState(), "Second");
}

TEST_F(Animators, PlayLayersSideBySideAtTheirSpeed) {
  Animator& animator = CreateAnimator(R"x(
    <Animator>
      <Float name="Speed" value="2"/>
      <State name="Base" length="1" speed-by="Speed"/>
      <Layer><State name="Off"/><State name="Light" length="1"/></Layer>
    </Animator>)x");
  EXPECT_FALSE(animator.HasState("Light"));
  EXPECT_TRUE(animator.HasState("Light", 1));
  animator.Play("Light", 1, 0.5f);
  animator.Play("Light", 7);
  RunFrames(10);
  EXPECT_NEAR(animator.CurrentProgress(0), 0.4f, 0.001f);
  EXPECT_NEAR(animator.CurrentProgress(1), 0.7f, 0.001f);
  animator.speed = 0;
  RunFrames(5);
  EXPECT_NEAR(animator.CurrentProgress(1), 0.7f, 0.001f);
}

TEST_F(Animators, CanSwitchOffOrDestroyTheirObject) {
  CreateAnimator(R"x(<Animator><State name="A" length="0.1"><Deactivate at="end"/></State></Animator>)x");
  RunFrames(4);
  EXPECT_TRUE(object->IsSelfActive());
  RunFrames();
  EXPECT_FALSE(object->IsSelfActive());

  Animator& animator = *object->Get<Animator>();
  AddController("other", R"x(
    <Animator><State name="A"><Destroy at="leave"/></State><State name="B"/></Animator>)x");
  animator.SetController("other");
  object->SetActive(true);
  const Ref<SceneObject> ref(object);
  animator.Play("B");
  RunFrames();
  EXPECT_FALSE(ref);
}

TEST_F(Animators, ReportErrorsInTheirFile) {
  const std::pair<const char*, const char*> kInvalidControllers[] = {
      {"<Animator>\n<State name='A'>\n</Animator>", "line 3"},
      {"<Animator/>", "line 1: <Animator>: it needs at least one State"},
      {"<Animator>\n<State name='A'><Go to='B'/></State></Animator>", "line 2: <Go>: to: unknown state B"},
      {"<Animator><State name='A'/><Go to='A' on='X'/></Animator>", "on: unknown parameter X"},
      {"<Animator><Bool name='X'/><State name='A'/><Go to='A' if='X = '/></Animator>", "if: "},
      {"<Animator><State name='A'><Curve field='Image.size' keys='0 1'/></State></Animator>",
       "unknown field"},
      {"<Animator><State name='A'><Curve field='scale' keys='0 1, 0 2'/></State></Animator>",
       "order of time"},
      {"<Animator><State name='A' repeats='true'/></Animator>", "needs a length"},
      {"<Animator><State name='A'><Call at='1'/></State></Animator>", "needs an operation"},
  };
  int i = 0;
  for (const auto& [text, cause] : kInvalidControllers) {
    const std::string name = "broken" + std::to_string(i++);
    AddController(name, text);
    try {
      AnimatorController::FromText(name);
      ADD_FAILURE() << "no error for " << text;
    } catch (const std::exception& e) {
      EXPECT_NE(std::string(e.what()).find("animations/" + name + ".xml, line "), std::string::npos)
          << e.what();
      EXPECT_NE(std::string(e.what()).find(cause), std::string::npos) << e.what();
    }
  }
  EXPECT_THROW(AnimatorController::FromText("missing"), std::runtime_error);
}

TEST_F(Animators, SharedPopupAnimationOpensAndCloses) {
  AddTemplate("Window", R"x(<Animator controller="popup"/>)x");
  SceneObject& window = Instantiate("Window");
  EXPECT_LT(window.scale.x, 0.7f);  // the window must not appear at full size first
  float largest = 0;
  for (int i = 0; i < 10; ++i) {
    RunFrames();
    largest = std::max(largest, window.scale.x);
  }
  EXPECT_GT(largest, 1.02f);
  EXPECT_EQ(window.scale.x, 1);
  window.Get<Animator>()->Play("Close");
  RunFrames(7);
  EXPECT_EQ(window.scale.x, 0);
  window.SetActive(false);
  window.SetActive(true);
  RunFrames(10);
  EXPECT_EQ(window.scale.x, 1);
}

TEST_F(Animators, SharedAnimationsRestorePositionAndScale) {
  const std::pair<const char*, const char*> kSharedAnimations[] = {
      {"shake", "Shake"}, {"bump", "Bump"}, {"toast", "Show"}, {"pulse", ""}};
  for (const auto& [controller, trigger] : kSharedAnimations) {
    SceneObject& moving = NewObject(controller);
    auto& animator = moving.Add<Animator>();
    animator.SetController(controller);
    const Vec2 scale = moving.scale;
    animator.SetTrigger(trigger);
    bool hasChanged = false;
    for (int i = 0; i < 20; ++i) {
      RunFrames();
      hasChanged |= moving.scale != scale || moving.LocalPosition() != Vec2{};
    }
    EXPECT_TRUE(hasChanged) << controller;
    RunFrames(26 + 90);  // until the third round of the pulse ends
    EXPECT_NEAR(moving.scale.x, scale.x, 0.001f) << controller;
    EXPECT_EQ(moving.LocalPosition(), Vec2{}) << controller;
  }
}

}  // namespace
}  // namespace Engine
