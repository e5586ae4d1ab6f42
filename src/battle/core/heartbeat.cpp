#include "battle/core/heartbeat.h"

#include <algorithm>

#include "battle/core/battle.h"
#include "online/rooms/room_client.h"
#include "rules/constants/online.h"

namespace Viza {

static const RoomPropertyKey kPingKey{StringCache::Ping}, kHasStalledBattleKey{StringCache::StalledBattleKey};
static constexpr int kPingIntervalMilliseconds = 250;  // between two reports of a client's ping

Heartbeat::Ping Heartbeat::GetPlayerPing(const RoomMember& member) {
  const RoomValue* property = member.Properties().Find(kPingKey);
  const RoomTable* ping = property ? property->As<RoomTable>() : nullptr;
  if (!ping) return {};
  // The other client could send any values.
  constexpr int kMaxRoundTripMilliseconds = 60'000;
  return {std::clamp(ping->Get<int>("rtt"), 0, kMaxRoundTripMilliseconds),
          std::max(ping->Get<int>("stt"), 0)};
}

int Heartbeat::MaxDeliveryMilliseconds(const RoomMember& member) {
  const Ping ping = GetPlayerPing(member);
  const int oneWayMilliseconds = (RoomClient::Instance().RoundTripTime() + ping.roundTripMilliseconds) / 2;
  return World::Current().GetClock().RoomMilliseconds() - ping.reportedAt + oneWayMilliseconds;
}

void Heartbeat::OnFixedStep() {
  CheckCommon();
  if (battle.IsMaster()) {
    CheckNetworkAsMaster();
  } else {
    masterHighRTTCount = 0;
  }
}

void Heartbeat::CheckCommon() {
  RoomClient& client = RoomClient::Instance();
  const int now = World::Current().GetClock().RoomMilliseconds();
  if (!client.IsOffline() &&
      (lastCheckRTTTimestamp == 0 || now - lastCheckRTTTimestamp > kPingIntervalMilliseconds)) {
    lastCheckRTTTimestamp = now;
    client.CurrentRoom()->LocalMember()->SetProperties(
        {{kPingKey.Name(), RoomTable{{"rtt", client.RoundTripTime()}, {"stt", now}}}});
  }
  // The first client that notices the end of the pause resumes the battle for both.
  if (battle.GSM->pause && battle.GSM->pauseReason == Constants::pauseResonMasterSwitch &&
      SecondsUntilResume() == 0)
    battle.GSM->SetPause(false, Constants::pauseReasonOther);
}

int Heartbeat::SecondsUntilResume() const {
  const GameStateMachine& GSM = *battle.GSM;
  if (!GSM.pause || GSM.pauseReason != Constants::pauseResonMasterSwitch) return 0;
  const int paused = World::Current().GetClock().RoomMilliseconds() - GSM.pauseStartServerTimestamp;
  return std::max(0, Constants::pauseSecMasterSwitch - paused / 1000);
}

void Heartbeat::CheckNetworkAsMaster() {
  RoomClient& client = RoomClient::Instance();
  const RoomMember* other = client.CurrentRoom()->LocalMember()->NextMember();
  if (!other || other->IsInactive() || battle.GSM->pause || other->Properties().Find(kHasStalledBattleKey))
    return;
  const Ping ping = GetPlayerPing(*other);
  // Doesn't make the other client the master if it has stopped reporting its ping. It may be asleep or
  // disconnected, and would stall the battle.
  const int age = World::Current().GetClock().RoomMilliseconds() - ping.reportedAt;
  const bool isSilent =
      ping.reportedAt != 0 &&
      age > (client.RoundTripTime() + ping.roundTripMilliseconds) / 2 + 3 * kPingIntervalMilliseconds;
  if (isSilent || client.RoundTripTime() - ping.roundTripMilliseconds < Constants::limitMasterSlaveRTTGap) {
    masterHighRTTCount = std::max(masterHighRTTCount - 1, 0);
  } else if (++masterHighRTTCount > Constants::masterHighRTTCountLimit) {
    masterHighRTTCount = 0;
    client.CurrentRoom()->SetMaster(*other);
    battle.GSM->SetPause(true, Constants::pauseResonMasterSwitch);
    client.SendAllNow();
  }
}

}  // namespace Viza
