#include "popups/modes/event_private_mirror_mode.h"

#include "engine/device/web.h"
#include "fixtures/one_world.h"
#include "player/lobby/event_mode_checker.h"
#include "rules/global_common.h"
#include "texts/common.h"

namespace Viza {
namespace {

/// The card of an event that begins in ten seconds and lasts ten more.
class MirrorEvent : public OneWorld {
 protected:
  MirrorEvent() {
    AddWebHandler(GlobalCommon::s3Endpoint, [](const WebRequest&, const WebReplyCallback& reply) {
      reply(200, R"({"privateMirror": {"activatedAt": 1700000010, "expiredAt": 1700000020,
                                       "messageInterval": 3.9, "messages": ["Tonight", "With Mira, )"
                 R"(who has a crown for each of you who beats her before the evening is over"]}})");
    });
    SceneObject& canvas = NewObject("canvas");
    canvas.Add<Component>().StartRoutine(checker.Check(false));
    RunFrames(2);
    card = Instantiate("popups/PrivateMirrorCard", &canvas).Get<EventPrivateMirrorMode>();
    card->Object().SetActive(false);
    card->UpdateContent();
  }
  /// Returns the texts on the card; empty while it is hidden.
  std::string ListTexts() const {
    std::vector<Label*> labels;
    card->Object().CollectHereAndBelow(labels);
    std::string texts;
    if (card->Object().IsActiveInScene())
      for (const Label* label : labels) texts += label->text.GetDisplayedText() + "|";
    return texts;
  }
  bool IsTextShown(std::string_view text) const { return ListTexts().find(text) != std::string::npos; }

  EventModeChecker checker;
  EventPrivateMirrorMode* card;
};

TEST_F(MirrorEvent, ShowsACountdownUntilItsEnd) {
  RunFrames(5 * 50);
  EXPECT_TRUE(IsTextShown(Texts::timeStartsInText())) << ListTexts();
  EXPECT_FALSE(IsTextShown("twitchLive")) << "the link should only appear when the event begins";
  RunFrames(8 * 50);
  EXPECT_TRUE(IsTextShown(Texts::timeEndsInText())) << ListTexts();
  EXPECT_TRUE(IsTextShown("twitchLive"));
  RunFrames(10 * 50);
  EXPECT_EQ(ListTexts(), "");
  card->UpdateContent();
  EXPECT_EQ(ListTexts(), "");
}

TEST_F(MirrorEvent, ShowsItsMessagesInTurn) {
  std::string shownMessages;
  std::vector<Label*> labels;
  card->Object().CollectHereAndBelow(labels);
  for (int second = 0; second < 7; ++second, RunFrames(50)) {
    shownMessages += IsTextShown("With Mira") ? 'M' : 'T';
    for (const Label* label : labels) EXPECT_FALSE(label->Overflows()) << label->text.GetDisplayedText();
  }
  EXPECT_EQ(shownMessages, "TTTMMMT");
}

}  // namespace
}  // namespace Viza
