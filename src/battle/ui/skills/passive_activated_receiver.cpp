#include "battle/ui/skills/passive_activated_receiver.h"

#include "battle/core/read_values.h"
#include "battle/core/rpc_message_sender.h"

namespace Viza {

REGISTER_COMPONENT(PassiveActivatedReceiver);

void PassiveActivatedReceiver::OnRemoteCall(const std::string& name, const RoomValues& values, RoomMember*) {
  if (name != RPCMessageSender::PassiveActivated) return;
  const auto received = ReadValues<std::int32_t, std::uint8_t, std::int32_t, std::int32_t>(values);
  if (!received) return;
  const auto [king, skill, gained, unused] = *received;
  Object().Get<UIPassiveSkillButton>()->PassiveActivated(
      {static_cast<KingTowerType>(king), static_cast<VimoSkill>(skill), gained, unused});
}

}  // namespace Viza
