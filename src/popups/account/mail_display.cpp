#include "popups/account/mail_display.h"

#include <algorithm>

#include "engine/read_number.h"
#include "engine/string_utils.h"
#include "rules/rewards/reward_type.h"
#include "texts/languages.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

static constexpr std::string_view kEnglish = "en-US";

std::string MailLooks::InLanguage(const OrderedMap<std::string, std::string>& texts, VimoLanguage language) {
  if (const std::string* text = texts.Find(std::string(InfoOf(language).locale))) return *text;
  return texts.begin() == texts.end() ? std::string() : texts.begin()->second;
}

int MailLooks::ExtractRankFromMessage(std::string_view message) {
  constexpr std::string_view kRank = "Rank ";
  constexpr std::size_t kShortest = 20, kMostDigits = 10;
  const std::size_t place = message.find(kRank);
  if (message.size() < kShortest || place == message.npos) return 0;
  const std::string_view rest = message.substr(place + kRank.size(), kMostDigits);
  return ReadNumber<int>(rest.substr(0, rest.find(' '))).value_or(0);
}

Sprite MailLooks::Picture(const Mail& mail, const MailReward& reward) {
  const bool isForRank =
      reward.type == RewardType::Chest && ToLower(reward.chestId).find("class") != std::string::npos;
  const std::string* message = mail.message.Find(std::string(kEnglish));
  if (isForRank && message) return UIPools::GetRankChestSprite(ExtractRankFromMessage(*message));
  return RewardLooks::Picture(reward);
}

Sprite MailLooks::Icon(const Mail& mail) {
  using enum RewardType;
  constexpr const char* kLetter = "icon/mail";
  if (mail.type == MailType::Notice) return UIPools::GetImageSprite(mail.sender, kLetter);
  for (const RewardType precious : {Chest, Viza, Tower, KingTower, Diamond, Coin, CoopTicket, PlatinumTicket,
                                    MirrorTicket, Emoticon, CoopAdmission, DungeonHeart}) {
    const auto reward = std::ranges::find(mail.rewards, precious, &MailReward::type);
    if (reward != mail.rewards.end()) return Picture(mail, *reward);
  }
  return kLetter;
}

}  // namespace Viza
