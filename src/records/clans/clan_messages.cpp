#include "records/clans/clan_messages.h"

#include <algorithm>

#include "engine/device/zoned_time.h"
#include "engine/json.h"
#include "engine/log.h"
#include "rules/battles/coop_rule.h"
#include "rules/dungeons/dungeon_rule.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

// ---- Writing

/// Returns the message as JSON. Enumerations are written as numbers.
template <class Message>
static JsonObject ToMessageJson(const Message& message) {
  JsonObject object = std::get<JsonObject>(ToJson(message, JsonEnumFormat::Numbers));
  for (auto& [name, value] : object.members)
    if (value == JsonValue(std::string()) || value == JsonValue(JsonList())) value = {};
  return object;
}

std::string MemberMessage::Write() const { return WriteJsonText(ToMessageJson(*this)); }
std::string ShareGameMessage::Write() const { return WriteJsonText(ToMessageJson(*this)); }
std::string BoastMessage::Write() const { return WriteJsonText(ToMessageJson(*this)); }
std::string CommandMessage::Write() const {
  JsonObject object = ToMessageJson(*this);
  object.Add("ForwardAsWebhook", ForwardAsWebhook());
  return WriteJsonText(std::move(object));
}
std::string ShareGameResultMessage::Write() const {
  JsonObject object = ToMessageJson(*this);
  object.Add("ticketCount", std::int64_t{ticketCount()});
  return WriteJsonText(std::move(object));
}

// ---- Reading, and message ids

template <class Message>
static std::shared_ptr<ClanMessage> Read(const JsonObject& json) {
  std::optional<Message> message = FromJson<Message>(json);
  if (!message || (!message->createdAt.empty() && !FromIso8601(message->createdAt))) return nullptr;
  return std::make_shared<Message>(*std::move(message));
}

static std::shared_ptr<ClanMessage> ReadContentsMessage(const JsonObject& json) {
  const auto kind = json.Get<ContentsMessageTypes>("contentsType");
  const bool isResult = kind >= ContentsMessageTypes::ShareBattleResult &&
                        kind <= ContentsMessageTypes::ShareWeeklyDungeonResult;
  return isResult ? Read<ShareGameResultMessage>(json) : Read<ShareGameMessage>(json);
}

static std::shared_ptr<ClanMessage> ReadMessage(const JsonObject& json) {
  switch (json.Get<ClanMessageTypes>("type")) {
    case ClanMessageTypes::System:
      return Read<CommandMessage>(json);
    case ClanMessageTypes::Contents:
      return ReadContentsMessage(json);
    case ClanMessageTypes::Boast:
      return NameOf(json.Get<BoastMessageTypes>("boastType")).empty() ? nullptr : Read<BoastMessage>(json);
    default:
      return Read<MemberMessage>(json);
  }
}

std::shared_ptr<ClanMessage> ClanMessage::Parse(std::string_view text) {
  const ParsedJson parsed = ParseJson(text);
  const auto* json = parsed.problem.empty() ? std::get_if<JsonObject>(&parsed.value) : nullptr;
  std::shared_ptr<ClanMessage> message = json ? ReadMessage(*json) : nullptr;
  if (!message) Log("Invalid clan message: " + std::string(text));
  return message;
}

std::string ClanMessage::GetId() const {
  const auto time = FromIso8601(createdAt);
  if (photonId.empty() || !time) return {};
  const auto unixMilliseconds =
      std::chrono::duration_cast<std::chrono::milliseconds>(time->utc.time_since_epoch());
  return std::to_string(unixMilliseconds.count()) + "_" + photonId;
}

// ---- Derived values

bool CommandMessage::IsDisplayed() const {
  return commandType != CommandMessageTypes::None && commandType != CommandMessageTypes::ChangedRole &&
         !NameOf(commandType).empty();
}

bool BoastMessage::IsDisplayed() const {
  return boastType != BoastMessageTypes::UnlockedLegend ||
         RarityRule::GetRarity(tower.type) == Rarity::Legend;
}

int ShareGameResultMessage::ticketCount() const {
  // Limits the number of waves, because the rules loop over them, and the number can come from another
  // player's client.
  constexpr int kMaxWaves = 10'000;
  const int wave = std::min(waveRound, kMaxWaves);
  switch (contentsType) {
    case ContentsMessageTypes::ShareCoopResult:
      return CoopRule::wonTicket(wave);
    case ContentsMessageTypes::ShareWeeklyDungeonResult:
      return DungeonRule::wonTicket(wave, finalWave, waveRound == finalWave);
    default:
      return 0;
  }
}

}  // namespace Viza
