/*
 * Chooses the texts and pictures for mail and keeps no state. Icon picks one reward by a fixed
 * order of types and gets its picture from RewardPicture. For rank chests, that picture depends on
 * the number that ExtractRankFromMessage reads from the English message.
 */
#include "popups/account/mail_display.h"

#include <algorithm>

#include "engine/read_number.h"
#include "engine/string_utils.h"
#include "rules/rewards/reward_type.h"
#include "texts/languages.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

static constexpr std::string_view kEnglishLocale = "en-US";

std::string MailDisplay::GetLocalizedText(const OrderedMap<std::string, std::string>& texts,
                                          VimoLanguage language) {
  if (const std::string* text = texts.Find(std::string(GetLanguageInfo(language).locale))) return *text;
  // An empty map has no first text to fall back on, so it gives an empty string.
  return texts.begin() == texts.end() ? std::string() : texts.begin()->second;
}

int MailDisplay::ExtractRankFromMessage(std::string_view message) {
  constexpr std::string_view kRankPrefix = "Rank ";
  constexpr std::size_t kMinLength = 20, kMaxDigits = 10;
  const std::size_t position = message.find(kRankPrefix);
  if (message.size() < kMinLength || position == message.npos) return 0;
  // Looks at up to ten bytes after the prefix and cuts them at the first space. "You reached Rank
  // 12 in class" leaves "12 in clas" and then "12". Without a space, `find` returns npos and the
  // whole piece is kept. What can't be read as a number gives 0.
  const std::string_view rest = message.substr(position + kRankPrefix.size(), kMaxDigits);
  return ReadNumber<int>(rest.substr(0, rest.find(' '))).value_or(0);
}

Sprite MailDisplay::RewardPicture(const Mail& mail, const MailReward& reward) {
  const bool isRankChest =
      reward.type == RewardType::Chest && ToLower(reward.chestId).find("class") != std::string::npos;
  // Takes the English text whatever the player's language is, because the parser searches for an
  // English word. Without that text, the chest gets its ordinary picture.
  const std::string* message = mail.message.Find(std::string(kEnglishLocale));
  if (isRankChest && message) return UIPools::GetRankChestSprite(ExtractRankFromMessage(*message));
  return RewardDisplay::PictureName(reward);
}

Sprite MailDisplay::Icon(const Mail& mail) {
  using enum RewardType;
  constexpr const char* kEnvelopeIcon = "icon/mail";
  if (mail.type == MailType::Notice) return UIPools::GetImageSprite(mail.sender, kEnvelopeIcon);
  // The order of this list decides, not the order in the mail: coins followed by a chest give the
  // chest's picture. A mail with none of these types gets the envelope.
  for (const RewardType type : {Chest, Viza, Tower, KingTower, Diamond, Coin, CoopTicket, PlatinumTicket,
                                MirrorTicket, Emoticon, CoopAdmission, DungeonHeart}) {
    const auto reward = std::ranges::find(mail.rewards, type, &MailReward::type);
    if (reward != mail.rewards.end()) return RewardPicture(mail, *reward);
  }
  return kEnvelopeIcon;
}

}  // namespace Viza
