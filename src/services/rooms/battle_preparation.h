#pragma once
#include <cstdint>
#include <map>

#include "services/rooms/room_state.h"

namespace Viza {

/// How the two players of a room prepare their battle, from the arrival of the second player until both have
/// loaded it. Their clients take the steps of HandshakeRule, and each step waits for the other client's
/// previous one. The room refuses all other steps, so it always knows whose turn it is, whatever a client
/// claims.
///
/// If the battle hasn't begun in time, the room sends the players away. No message can extend that time.
class BattlePreparation {
 public:
  explicit BattlePreparation(const RoomState& room) : m_room(room) {}
  BattlePreparation(const BattlePreparation&) = delete;

  /// Call it when a player has entered the room. If there are two now, the preparation begins, and this
  /// returns true. Its time counts from `matchedAtMilliseconds`, on the server's clock.
  bool TryBegin(std::int64_t matchedAtMilliseconds, std::int64_t nowMilliseconds);
  /// Call it when a player has left the room or has lost the connection.
  void OnMemberLeft();
  /// Call it when the master loads the battle's scene. The other player's client then loads it, too.
  void OnSceneOpened() {
    if (m_stage == Stage::Handshake) m_stage = Stage::Loading;
  }
  /// Ends the preparation if both players have loaded the battle. Returns whether it did.
  bool TryComplete();
  /// Call it once a second, to find out who delays the battle.
  void RecordDelay();

  /// Whether the writer may change these properties of a member now.
  bool AcceptsChange(const RoomSeat& writer, const RoomSeat& owner, const RoomTable& change) const;
  /// Whether the member has published the data for the battle. From then on, the rules for properties are
  /// those of a battle.
  bool HasPublished(const RoomSeat& member) const;
  /// Whether the master may open this scene now.
  bool AcceptsScene(const RoomValue& scene) const;
  /// Whether another player may enter the room.
  bool AcceptsNewPlayers() const { return m_stage <= Stage::Handshake; }
  bool IsRunning() const { return m_stage == Stage::Handshake || m_stage == Stage::Loading; }
  bool IsLoading() const { return m_stage == Stage::Loading; }
  /// Whether the battle can't begin any more: its time is over, or a player has left while it was loading.
  bool HasFailed(std::int64_t nowMilliseconds) const;
  /// The player who has delayed the battle more than the other; null if neither has for long.
  const RoomSeat* FindDelayingMember() const;

 private:
  enum class Stage { Waiting, Handshake, Loading, Complete };
  int CountSteps(const RoomTable& properties) const;
  const RoomSeat& OtherOf(const RoomSeat& member) const;
  bool IsTurnOf(const RoomSeat& member) const;

  const RoomState& m_room;
  Stage m_stage{};
  std::int64_t m_endsAtMilliseconds = 0;
  std::map<int, int> m_delaySeconds;  // how long the other player has waited for each one, by actor number
};

}  // namespace Viza
