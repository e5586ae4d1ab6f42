#include "services/rooms/battle_preparation.h"

#include <algorithm>

#include "engine/string_utils.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/battles/handshake.h"
#include "rules/battles/string_cache.h"
#include "rules/bots/is_bot.h"

namespace Viza {

// With the time until a bot comes, and the bot's own preparation, a search takes less than half a minute.
static constexpr std::int64_t kTimeLimitMilliseconds = 15'000;
// The slower player has delayed the battle if the other one has waited at least this long for their steps.
// About half of the time limit.
static constexpr int kMinDelaySeconds = 7;

enum Step { Published = 3, Confirmed = 4, Ready = 5 };  // as HandshakeRule::CountCompletedSteps counts them

int BattlePreparation::CountSteps(const RoomTable& properties) const {
  return HandshakeRule::CountCompletedSteps(properties, HashOf(m_room.name));
}

const RoomSeat& BattlePreparation::OtherOf(const RoomSeat& member) const {
  return *m_room.members[m_room.members.front().get() == &member ? 1 : 0];
}

/// Whether the member can take the next step, and the other player waits for it. The master opens the
/// battle's scene before both can get ready.
bool BattlePreparation::IsTurnOf(const RoomSeat& member) const {
  const int own = CountSteps(member.properties), other = CountSteps(OtherOf(member).properties);
  return own < Ready && other >= own && (own < Confirmed || IsLoading() || m_room.master == member.actor);
}

// ---- The course of the preparation

bool BattlePreparation::TryBegin(std::int64_t matchedAtMilliseconds, std::int64_t nowMilliseconds) {
  if (m_stage != Stage::Waiting || !m_room.AreBothActive()) return false;
  m_stage = Stage::Handshake;
  m_endsAtMilliseconds = matchedAtMilliseconds + kTimeLimitMilliseconds;
  // Entering is the guest's first step, and possible once the room exists.
  const std::int64_t guestDelay =
      nowMilliseconds - std::max(matchedAtMilliseconds, m_room.createdAtMilliseconds);
  m_delaySeconds = {{m_room.members.front()->actor, 0},
                    {m_room.members.back()->actor, static_cast<int>(guestDelay / 1'000)}};
  return true;
}

void BattlePreparation::OnMemberLeft() {
  if (m_stage == Stage::Handshake) m_stage = Stage::Waiting;
}

bool BattlePreparation::TryComplete() {
  // The last step: AcceptsChange only accepts it after all others.
  const auto isReady = [](const auto& member) {
    return member->properties.template Get<int>(StringCache::Ready) == 1;
  };
  const bool isComplete =
      m_stage != Stage::Complete && m_room.AreBothActive() && std::ranges::all_of(m_room.members, isReady);
  if (isComplete) m_stage = Stage::Complete;
  return isComplete;
}

/// A bot has its own time limit. Then only the player can be late, for example because of a slow machine.
bool BattlePreparation::HasFailed(std::int64_t nowMilliseconds) const {
  const bool hasBot = std::ranges::any_of(m_room.members, [](auto& member) { return IsBot(member->user); });
  return IsRunning() && (!m_room.AreBothActive() || (nowMilliseconds >= m_endsAtMilliseconds && !hasBot));
}

// ---- What the players may do

/// Each player writes only their own properties, and can't undo or skip a step.
bool BattlePreparation::AcceptsChange(const RoomSeat& writer, const RoomSeat& owner,
                                      const RoomTable& change) const {
  if (!IsRunning() || !m_room.AreBothActive()) return true;
  if (&writer != &owner) return false;
  RoomTable changed = owner.properties;
  changed.Apply(change);
  const int before = CountSteps(owner.properties), after = CountSteps(changed);
  if (after == before) return true;
  if (after != before + 1 || !IsTurnOf(owner)) return false;
  if (after == Ready) return IsLoading();
  const RoomTexts users{owner.user, OtherOf(owner).user};
  return after != Published || changed.Get<RoomTexts>(StringCache::UserIds) == users;
}

bool BattlePreparation::HasPublished(const RoomSeat& member) const {
  return IsRunning() && CountSteps(member.properties) >= Published;
}

/// Only accepts the scene of the room's mode. The other player's client ignores unknown scenes, and would
/// then seem to delay the battle.
bool BattlePreparation::AcceptsScene(const RoomValue& scene) const {
  const auto hasConfirmed = [this](const auto& member) {
    return CountSteps(member->properties) == Confirmed;
  };
  return scene == RoomValue(std::string(GameModeHelper::GetBattleScene(m_room.game.mode))) &&
         (!IsRunning() || (!IsLoading() && std::ranges::all_of(m_room.members, hasConfirmed)));
}

// ---- Delays

void BattlePreparation::RecordDelay() {
  if (!IsRunning() || !m_room.AreBothActive()) return;
  for (const auto& member : m_room.members)
    m_delaySeconds[member->actor] += IsTurnOf(*member) && !IsTurnOf(OtherOf(*member));
}

const RoomSeat* BattlePreparation::FindDelayingMember() const {
  if (!IsRunning() || !m_room.AreBothActive()) return nullptr;
  const auto delay = [this](const RoomSeat& member) { return m_delaySeconds.at(member.actor); };
  const RoomSeat &first = *m_room.members[0], &second = *m_room.members[1];
  const RoomSeat& slower = delay(first) > delay(second) ? first : second;
  return delay(first) != delay(second) && delay(slower) >= kMinDelaySeconds ? &slower : nullptr;
}

}  // namespace Viza
