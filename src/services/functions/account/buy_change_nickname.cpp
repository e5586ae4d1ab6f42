#include "engine/string_utils.h"
#include "records/functions/account.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/naming.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

// ValidateNickName accepts shorter names, because clients also call it while the player is typing.
constexpr int kMinNewNicknameLength = 3;

bool IsValidNickname(const std::string& name) {
  return Naming::GetLength(name) >= kMinNewNicknameLength && Naming::ValidateNickName(name);
}

ChangeNicknameReply Handle(FunctionCall& call, const BuyChangeNickname& request) {
  const std::string nickname(Trim(request.nickname));
  if (!IsValidNickname(nickname)) throw Refused("invalid nickname");
  auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  // This may be a repeated call after a lost reply, so don't charge twice.
  if (player.nickname == nickname) return {nickname, true};
  const auto progress = call.account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  const bool isFirst = player.nickname.empty();
  const bool isFree = isFirst || progress.GetProgressValue(ProgressType::NicknameChanged) < 1;
  if (!isFree) Pay(call, PriceType::Diamond, TitleData::instance().garage().misc.diamondForChangeNickname);
  if (!isFirst) call.account.AddProgress(ProgressType::NicknameChanged, 1);
  player.nickname = nickname;
  call.account.Write(PlayerDataKey::player, player);
  return {nickname, isFree};
}
REGISTER_SERVER_FUNCTION(BuyChangeNickname)

}  // namespace
}  // namespace Viza::Functions
