#include "services/chat/chat_texts.h"

#include <algorithm>

#include "engine/device/zoned_time.h"
#include "records/clans/clan_messages.h"
#include "services/request_json.h"

namespace Viza {
namespace {

/// The fields of a chat message that the server checks.
struct ChatText {
  std::string sender, photonId;
  std::optional<std::string> nickname, msg, targetId;
  ClanMessageTypes type{};
  CommandMessageTypes commandType{};
  std::vector<std::string> commandArgs, textArgs;

  std::string GetCommandArg(std::size_t i) const {
    return i < commandArgs.size() ? commandArgs[i] : std::string();
  }
};
BOOST_DESCRIBE_STRUCT(ChatText, (),
                      (sender, photonId, nickname, msg, targetId, type, commandType, commandArgs, textArgs))

/// Whether the JSON object has two members with the same name. That is ambiguous: some programs use the first
/// value, others the last.
bool HasDuplicateMember(const JsonObject& json) {
  std::vector<std::string_view> names;
  for (const JsonMember& member : json.members) names.push_back(member.name);
  std::ranges::sort(names);
  return std::ranges::adjacent_find(names) != names.end();
}

bool IsNameOf(const ChatHost::Person& person, const std::string& name) { return name == person.nickname; }

/// Whether a text contains no control characters such as line breaks. With a thousand line breaks, it would
/// push the other texts out of view.
bool IsOneLine(const std::string& text) {
  return std::ranges::none_of(text, [](char letter) { return letter >= 0 && letter < ' '; });
}

/// Whether the speaker may end the invitation `id`. While the inviter is in a room, only the inviter may end
/// it. Otherwise other players may too, for example a member who couldn't join the room. `id` is empty if the
/// message doesn't end an invitation.
bool MayEndInvitation(const std::string& id, const ChatSpeaker& speaker) {
  const std::string inviter = id.substr(id.find('_') + 1);  // an id is the time, "_" and the inviter
  return id.empty() || inviter == speaker.user || !speaker.isInRoom(inviter);
}

/// Whether the clan's current state matches the command in a text. The command announces a change to the clan
/// that has already happened.
bool MatchesClanState(const ChatText& text, const ChatSpeaker& speaker) {
  const ClanMember* self = speaker.FindSelf();
  const bool isManager = self && self->GetRole() != ClanRoles::members;
  const bool namesSelf = !text.textArgs.empty() && IsNameOf(speaker.person, text.textArgs[0]);
  switch (text.commandType) {
    case CommandMessageTypes::Created:
      return self && self->GetRole() == ClanRoles::admins;
    case CommandMessageTypes::MemberJoined:
      return self && namesSelf;
    case CommandMessageTypes::MemberLeft:
      return !self && namesSelf && text.GetCommandArg(0) == speaker.person.account;
    case CommandMessageTypes::Kickedout:
      return isManager && !speaker.FindMember(text.GetCommandArg(0)) && text.GetCommandArg(1) == speaker.clan;
    case CommandMessageTypes::Deleted:
      return speaker.members.empty() && text.GetCommandArg(0) == speaker.clan;
    case CommandMessageTypes::Accepted:
      return isManager && namesSelf;
    case CommandMessageTypes::ChangedRole: {
      const ClanMember* member = speaker.FindMember(text.GetCommandArg(0));
      return self && member && member->RoleId == text.GetCommandArg(1);
    }
    case CommandMessageTypes::None:
      break;
  }
  return false;
}

}  // namespace

const ClanMember* ChatSpeaker::FindMember(const std::string& account) const {
  const auto member = std::ranges::find(members, account, [](auto& other) { return other.Entity.Id; });
  return member == members.end() ? nullptr : &*member;
}

std::optional<CommandMessageTypes> ValidateAndCorrectChatText(const ChatSpeaker& speaker, std::string& json) {
  ParsedJson parsed = ParseRequest(json);
  auto* object = parsed.problem.empty() ? std::get_if<JsonObject>(&parsed.value) : nullptr;
  const auto text = object && !HasDuplicateMember(*object) ? FromJson<ChatText>(parsed.value) : std::nullopt;
  const bool isValid = text && !speaker.person.account.empty() && text->sender == speaker.person.account &&
                       text->photonId == speaker.user && ClanMessage::Parse(json) &&
                       IsOneLine(text->msg.value_or("")) &&
                       MayEndInvitation(text->targetId.value_or(""), speaker);
  if (!isValid) return std::nullopt;
  // Replace an outdated nickname: the player may have just changed it.
  if (text->nickname && !IsNameOf(speaker.person, *text->nickname)) {
    std::ranges::find(object->members, "nickname", &JsonMember::name)->value = speaker.person.nickname;
    json = WriteJsonText(*object);
  }
  if (text->type != ClanMessageTypes::System)
    return speaker.FindSelf() ? std::optional(CommandMessageTypes::None) : std::nullopt;
  return MatchesClanState(*text, speaker) ? std::optional(text->commandType) : std::nullopt;
}

std::string WriteDepartureMessage(const ChatSpeaker& speaker, const ClanDeparture& departure,
                                  int millisecond) {
  using namespace std::chrono;
  JsonObject message;
  message.Add("createdAt", ToIso8601({sys_seconds(seconds(departure.at)) + milliseconds(millisecond)}));
  message.Add("sender", speaker.person.account);
  message.Add("photonId", speaker.user);
  message.Add("type", static_cast<std::int64_t>(ClanMessageTypes::System));
  message.Add("commandType", static_cast<std::int64_t>(departure.command));
  message.Add("commandArgs", ToJson(departure.commandArgs));
  message.Add("textArgs", ToJson(departure.textArgs));
  return WriteJsonText(std::move(message));
}

}  // namespace Viza
