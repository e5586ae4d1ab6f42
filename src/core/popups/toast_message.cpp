/*
 * Fills one label, places it and plays its animations. A message can end by its time limit, by the
 * expiry of an optional owner or, if it came with a sound, at the next press. Show starts each
 * message without an owner, and callers that want one set it afterwards. OnFrame checks the press
 * before the owner, so a press takes effect in the same frame.
 */
#include "core/popups/toast_message.h"

#include <cmath>

#include "core/sound/play_sound.h"
#include "engine/clock.h"
#include "engine/ui/input.h"
#include "engine/ui/selection.h"
#include "engine/world.h"
#include "texts/clans.h"
#include "texts/failures.h"
#include "texts/session.h"

namespace Viza {

REGISTER_COMPONENT(ToastMessage);

static constexpr float kDefaultOffsetY = 260;  // in canvas units above the centre of the window

/// Created by ShowMessageWithSound, and deleted at the next press, which hides the message.
struct HideAtPressToken {
  double createdAt = World::Current().GetClock().GameTime();
};
static PerWorld<std::shared_ptr<const HideAtPressToken>> s_hideAtPressToken;

void ToastMessage::ShowMessage(std::string_view text) { Show(text, kDefaultOffsetY); }
void ToastMessage::ShowMessage(std::string_view text, const std::weak_ptr<const void>& owner) {
  ShowMessage(text);
  // Show has just cleared the owner, so this must come after it. If the owner has already expired,
  // OnFrame ends the message early.
  m_owner = owner;
}

/// Shows the message for a time that depends on its number of lines.
void ToastMessage::Show(std::string_view text, float offsetY) {
  constexpr float kSecondsPerLine = 2, kLineHeight = 1.36f;  // the height is relative to the font size
  m_owner.reset();
  messageText->text = text;
  // Measures the text wrapped at the label's width, so the new text must be set first. With font
  // size 50 a line is 68 high: a height of 136 gives 2 lines, hence 4 seconds.
  const float height = messageText->PreferredSize(messageText->Object().Size().x).y;
  const float lines = std::round(height / (kLineHeight * messageText->fontSize));
  m_hideAt = World::Current().GetClock().GameTime() + kSecondsPerLine * lines;
  animator->Object().SetLocalPosition({0, offsetY});
  animator->Play("Shown");
}

void ToastMessage::OnFrame() {
  std::shared_ptr<const HideAtPressToken>& token = *s_hideAtPressToken;
  // The strict comparison keeps the press that caused the message from hiding it while the game
  // time is still that of its creation.
  if (token && token->createdAt < World::Current().GetClock().GameTime() && CurrentInput().HasTouchBegan())
    token.reset();
  // An expired owner stays in m_owner, so without IsShown the leaving animation would be started
  // again in later frames.
  if (m_owner && m_owner->expired() && IsShown()) animator->Play("Leaving");
  animator->SetBool("Unread", World::Current().GetClock().GameTime() < m_hideAt);
}

void ToastMessage::PreviewUpdate() { ShowMessage(Texts::updateFromHostText()); }

bool ToastMessage::IsShown() { return IsValueCreated() && instance()->animator->CurrentState() == "Shown"; }

void ToastMessage::ShowMessageWithSound(std::string_view text, bool isFreeAbove) {
  constexpr float kGap = 20;
  float offsetY = kDefaultOffsetY;
  if (const SceneObject* pressed = Selection::Current()) {
    const Affine toLocal = Object().ToWorld().Inverse() * pressed->ToWorld();
    const Box box = pressed->LocalBox();
    const float bottom = (toLocal * Vec2{box.x, box.y}).y,
                top = (toLocal * Vec2{box.x, box.y + box.height}).y;
    const float half = animator->Object().Size().y / 2 + kGap, edge = Object().Size().y / 2;
    // The message needs its own height plus a gap on both sides. With a height of 100, half is 70.
    // If edge is 500, a top of 300 fits, since 440 < 500, and the centre goes to 370. A top of 400
    // gives 540, so the space below is tried.
    if (isFreeAbove && top + 2 * half < edge) {
      offsetY = top + half;
    } else if (bottom - 2 * half > -edge) {
      offsetY = bottom - half;
    }
  }
  Show(text, offsetY);
  // The static pointer holds the only lasting strong reference, so its reset in OnFrame expires
  // m_owner. This must follow Show, which clears m_owner.
  m_owner = *s_hideAtPressToken = std::make_shared<const HideAtPressToken>();
  PlaySound("Error");
}

std::string_view ToastMessage::TextOf(ClanErrorCode code) {
  switch (code) {
    case ClanErrorCode::Unknown:
      return {};
    case ClanErrorCode::NeedClanName:
      return Texts::clanError_needClanName();
    case ClanErrorCode::FailedSetInfoObject:
      return Texts::clanError_failedSetInfoObject();
    case ClanErrorCode::FailedCreateDynamoDB:
      return Texts::clanError_failedCreateDynamoDB();
    case ClanErrorCode::JoinedAlready:
      return Texts::clanError_joinedAlready();
    case ClanErrorCode::NotClanMember:
      return Texts::clanError_notClanMember();
    case ClanErrorCode::Banned:
      return Texts::clanError_banned();
    case ClanErrorCode::ApplicationIsNeeded:
      return Texts::clanError_applicationIsNeeded();
    case ClanErrorCode::ApplicationNotAllowed:
      return Texts::clanError_applicationNotAllowed();
    case ClanErrorCode::AlreadyApplied:
      return Texts::clanError_alreadyApplied();
    case ClanErrorCode::InviteIsNeeded:
      return Texts::clanError_inviteIsNeeded();
    case ClanErrorCode::FailedCreateRole:
      return Texts::clanError_failedCreateRole();
    case ClanErrorCode::InvalidRoleId:
      return Texts::clanError_invalidRoleId();
    case ClanErrorCode::UnchangeableRoleId:
      return Texts::clanError_unchangeableRoleId();
    case ClanErrorCode::MembersAreFull:
      return Texts::clanError_membersAreFull();
    case ClanErrorCode::NotEnoughTrophies:
      return Texts::clanError_notEnoughTrophies();
    default:
      return {};  // the other codes have no text
  }
}

// A nonzero code leaves a message that is already shown as it is.
void ToastMessage::ShowMessage(std::int32_t serverErrorCode) {
  if (serverErrorCode == 0) ShowMessage(Texts::alertPopupFailedWithUnknown());
}

}  // namespace Viza
