// The steps of the guides. In the templates, the sequence-number of a GuidanceTarget is the number of its
// step.
#include "engine/format.h"
#include "lobby/guidance/guide_command.h"
#include "player/player_data.h"
#include "popups/quests/attendance_popup.h"
#include "records/quests/attendance_helper.h"
#include "rules/time_helper.h"
#include "texts/lobby.h"

namespace Viza {

namespace Guides {

using enum GuidanceTargetTypes;
using enum GuideFingerAnchor;
using Step = GuideCommand;

/// Leads from the lobby into the first real battle.
static std::deque<GuideCommand> FirstGuide() {
  // The Focus step is number 2, so its button needs a target with the trigger First and the number
  // 2. The first funnel event follows as soon as that step ends. The last one is sent after the
  // scene has changed, because WaitChangedScene clears the queue when its time runs out.
  return {
      Step::Dialogue(FixedMessages(
          {Texts::guideText_StartingMainQuest_2_1(), Texts::guideText_StartingMainQuest_2_2()})),
      Step::Focus(GuidanceTrigger::First, Button),
      Step::WriteTrackingFunnel(GuidanceFunnelTypes::StartingMainQuest_QuickJoin),
      Step::WaitChangedScene(),
      Step::WriteTrackingFunnel(GuidanceFunnelTypes::StartingMainQuest_ChangedActiveScene),
  };
}

/// Shows how to claim the main quest's reward and the free deal of the daily market. Then opens the
/// attendance book if today's reward hasn't been claimed yet.
static std::deque<GuideCommand> SecondGuide() {
  constexpr GuidanceTrigger kTrigger = GuidanceTrigger::Second;
  // The steps that look up their target by number are 2, 4, 6 and 8. Inserting or removing a step
  // shifts the numbers after it, and the targets in the templates must then be changed too. Step 7
  // finds its shop item by the deal instead, so its target's number doesn't matter.
  std::deque<GuideCommand> steps{
      Step::Dialogue(
          FixedMessages({Texts::guideText_SecondMainQuest_1_1(), Texts::guideText_SecondMainQuest_1_2()})),
      Step::Focus(kTrigger, Button),
      Step::Dialogue(
          FixedMessages({Texts::guideText_SecondMainQuest_2_1(), Texts::guideText_SecondMainQuest_2_2(),
                         Texts::guideText_SecondMainQuest_2_3()})),
      Step::Focus(kTrigger, Button, CenterCenter),
      Step::FocusPanelContent(PanelContentType::ShopDaily),
      Step::HighlightDialogue(
          kTrigger, Rect,
          FixedMessages({Texts::guideText_SecondMainQuest_3_1(), Texts::guideText_SecondMainQuest_3_2(),
                         Texts::guideText_SecondMainQuest_3_3(), Texts::guideText_SecondMainQuest_3_4()})),
      Step::WaitFreeDailyDeal(),
      Step::FocusDialogue(kTrigger, Button, FixedMessages({Texts::guideText_SecondMainQuest_4_1()}).front(),
                          CenterCenter),
      Step::Dialogue({[] {
                        // Uses a function instead of FixedMessages, so that the nickname is read
                        // when the message is shown and not when the guide is built.
                        return Format(Texts::guideText_SecondMainQuest_5_1(),
                                      PlayerData::instance().player.nickname);
                      },
                      [] { return std::string(Texts::guideText_SecondMainQuest_5_2()); }}),
  };
  // Checked when the guide is built, so a reward claimed while the guide runs doesn't remove the
  // step. The step comes last, as number 10, and leaving it out doesn't shift any other number.
  // The popup must be an AttendancePopup, because the cast to a reference throws std::bad_cast
  // otherwise.
  if (!AttendanceHelper::IsPlayerAttendancedToday(PlayerData::instance().attendance,
                                                  TimeHelper::NowTimestamp()))
    steps.push_back(Step::OpenPopup("AttendancePopup",
                                    [](Popup& popup) { dynamic_cast<AttendancePopup&>(popup).Setup(); }));
  return steps;
}

/// Explains the open attendance book.
static std::deque<GuideCommand> AttendanceGuide() {
  constexpr GuidanceTrigger kTrigger = GuidanceTrigger::Attendance;
  constexpr float kNoDelay = 0;
  // Steps 1 and 3 each need a Rect target with their own number, while step 2 takes the first
  // AttendanceRewardItem. With a duration of 0, HighlightGuide::Play skips its animation and puts
  // the frame around the area at full size. An empty duration would use the view's own one
  // instead.
  return {
      Step::HighlightDialogue(kTrigger, Rect, FixedMessages({Texts::guideText_attendance_1_1()})),
      Step::WaitClaimAttendanceReward({[] { return std::string(Texts::guideText_attendance_2_1()); }}),
      Step::HighlightDialogue(kTrigger, Rect, FixedMessages({Texts::guideText_attendance_3_1()}), kNoDelay),
  };
}

/// The guide of the scene in which guides are tested.
static std::deque<GuideCommand> TestGuide() {
  constexpr GuidanceTrigger kTrigger = GuidanceTrigger::Test;
  // The two Focus steps need separate Button targets, numbered 2 and 3. They show the finger at
  // the lower edge and in the middle.
  return {
      Step::HighlightDialogue(
          kTrigger, Rect,
          FixedMessages({"안녕하세요. Player 999999 님", "배틀 모드를 실행하여 PVP 전투를 시작 해 보세요."})),
      Step::Focus(kTrigger, Button),
      Step::Focus(kTrigger, Button, CenterCenter),
  };
}

}  // namespace Guides

// Builds a new guide on each call, so the attendance check in SecondGuide is made at this moment.
GuideSequence GuideSequenceData::GetSequences(GuidanceTrigger trigger) {
  switch (trigger) {
    case GuidanceTrigger::First:
      return {trigger, Guides::FirstGuide()};
    case GuidanceTrigger::Second:
      return {trigger, Guides::SecondGuide()};
    case GuidanceTrigger::Attendance:
      return {trigger, Guides::AttendanceGuide()};
    case GuidanceTrigger::Test:
      return {trigger, Guides::TestGuide()};
    default:
      // The guide has no steps, but still a trigger, because GuideAsync dereferences the trigger
      // before it looks at the queue.
      return {GuidanceTrigger::Nothing, {}};
  }
}

}  // namespace Viza
