#include <cctype>

#include "engine/format.h"
#include "engine/read_number.h"
#include "rules/color_helper.h"
#include "rules/player_types.h"
#include "rules/rewards/advertisement_types.h"
#include "rules/time_helper.h"
#include "rules/towers/viza_type.h"
#include "texts/texts.h"
#include "texts/time_texts.h"

namespace Viza {
namespace {

std::string Colored(std::string_view color, std::string_view text) {
  return Format("<color={0}>{1}</color>", color, text);
}

std::string Countdown(std::string_view label, std::int32_t timestamp) {
  return Format("<size=80%>{0}:<size=100%> {1}", label,
                TimeHelper::ToString(TimeHelper::LeftTicks(timestamp)));
}

std::string_view SkillText(NormalTowerSkillType skill, bool isDesc) {
  switch (skill) {
#define SKILL(value, key)           \
  case NormalTowerSkillType::value: \
    return Texts::Get(isDesc ? TextKey::towerSkill_##key##_desc : TextKey::towerSkill_##key##_title);
    SKILL(AdditionalSummon, additionalSummon)
    SKILL(EquivalentSummon, equivalentSummon)
    SKILL(RapidGrowth, rapidGrowth)
    SKILL(UnlimitedGrowth, unlimitedGrowth)
    SKILL(DoubleCombo, doubleCombo)
    SKILL(UnlimitedCombo, unlimitedCombo)
    SKILL(ContinuousTransformation, continuousTransformation)
    SKILL(GhostlyTouch, ghostlyTouch)
    SKILL(StunPunch, stunPunch)
    SKILL(SupersonicBullet, supersonicBullet)
    SKILL(DeadlyBoomerang, deadlyBoomerang)
    SKILL(BondOfSeven, bondOfSeven)
    SKILL(DoubleIncrease, doubleIncrease)
    SKILL(LandmineEnhancement, landmineEnhancement)
    SKILL(SoloRampage, soloRampage)
    SKILL(NanoMagnet, nanoMagnet)
#undef SKILL
    case NormalTowerSkillType::None:
      break;
  }
  return {};
}

}  // namespace

std::string Texts::GetSizeTagged(std::string_view text, float scale) {
  const float percent = scale * 100;  // in single precision 1.4 gives 140, not 139
  return Format("<size={0}%>{1}</size>", static_cast<int>(percent), text);
}

std::string Texts::GetCommonInt(std::int32_t value, bool richText) {
  const std::string plain = ToText(value, "N0");
  if (!richText) return plain;
  std::string text;
  for (const char letter : plain) {
    if (letter == ',')
      text += "<size=70%>,<size=100%>";
    else
      text += letter;
  }
  return text;
}

std::string Texts::ToRoman(std::int32_t number) {
  static constexpr std::string_view kThousands[] = {"", "M", "MM", "MMM"};
  static constexpr std::string_view kHundreds[] = {"",  "C",  "CC",  "CCC",  "CD",
                                                   "D", "DC", "DCC", "DCCC", "CM"};
  static constexpr std::string_view kTens[] = {"", "X", "XX", "XXX", "XL", "L", "LX", "LXX", "LXXX", "XC"};
  static constexpr std::string_view kOnes[] = {"", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX"};
  if (number < 1 || number > 3999) return {};
  return Format("{0}{1}{2}{3}", kThousands[number / 1000], kHundreds[number % 1000 / 100],
                kTens[number % 100 / 10], kOnes[number % 10]);
}

std::string Texts::SplitCamelCase(std::string_view name) {
  // Bytes of other scripts count as lower case, so no letter is torn apart.
  const auto isLower = [](unsigned char letter) { return letter >= 0x80 || std::islower(letter); };
  std::string words;
  for (std::size_t i = 0; i < name.size(); ++i) {
    const bool isStart = i > 0 && !isLower(name[i]);
    const bool endsWord = isStart && isLower(name[i - 1]);
    const bool endsCapitals = isStart && i + 1 < name.size() && isLower(name[i + 1]);
    if (endsWord || endsCapitals) words += ' ';
    words += name[i];
  }
  return words;
}

std::string Texts::RemoveLineFeed(std::string_view text) {
  std::string line(text);
  std::ranges::replace(line, '\n', ' ');
  return line;
}

std::string_view Texts::GetRarity(Rarity rarity) {
  switch (rarity) {
    case Rarity::Common:
      return Get(TextKey::rarityCommon);
    case Rarity::Rare:
      return Get(TextKey::rarityRare);
    case Rarity::Epic:
      return Get(TextKey::rarityEpic);
    case Rarity::Legend:
      return Get(TextKey::rarityLegend);
    default:
      return {};
  }
}

std::string Texts::GetRarityTower(Rarity rarity) {
  const std::string_view name = GetRarity(rarity);
  return name.empty() ? std::string() : Format("{0} {1}", name, Get(TextKey::towerText));
}

std::string Texts::GetColorTagged(Rarity rarity, std::string_view customString) {
  const std::string_view text = customString.empty() ? GetRarity(rarity) : customString;
  if (GetGradientEnabled(rarity)) return std::string(text);
  return Colored(ColorHelper::GetRarityColorHex(rarity), text);
}

std::string Texts::GetColorTaggedAlt(Rarity rarity, std::string_view customString) {
  return Colored(ColorHelper::GetRarityColorHexAlt(rarity),
                 customString.empty() ? GetRarity(rarity) : customString);
}

std::string Texts::GetRarityRichText(std::span<const Rarity> rarities) {
  std::string text;
  for (const Rarity rarity : rarities) {
    text += GetColorTaggedAlt(rarity);
    if (rarity == rarities.back()) break;
    text += common_commaOr();
  }
  return text;
}

void Texts::GetRarityRichTextAlt(std::span<const Rarity> rarities, std::string& first, std::string& last,
                                 float scale) {
  first.clear();
  last.clear();
  for (const Rarity rarity : rarities) {
    const std::string name = GetSizeTagged(GetColorTaggedAlt(rarity), scale);
    if (rarity == rarities.back()) {
      last = name;
      break;
    }
    first += name;
    if (rarity != rarities[rarities.size() - 2]) first += common_commaOr();
  }
}

std::string Texts::GetTimeLeft(std::int32_t seconds) {
  if (seconds < 0) return Format("<size=100%>--<size=80%>{0}", timeLeftSeconds());
  std::string text;
  if (seconds >= 3600) text += Format("<size=100%>{0:N0}<size=80%>{1} ", seconds / 3600, timeLeftHours());
  if (seconds >= 60) text += Format("<size=100%>{0:00}<size=80%>{1} ", seconds / 60 % 60, timeLeftMinutes());
  return text + Format("<size=100%>{0:00}<size=80%>{1}", seconds % 60, timeLeftSeconds());
}

std::string Texts::GetExpiredText(std::int32_t timestamp) { return Countdown(timeLeftText(), timestamp); }
std::string Texts::GetEndsInText(std::int32_t timestamp) { return Countdown(timeEndsInText(), timestamp); }
std::string Texts::GetStartsInText(std::int32_t timestamp) {
  return Countdown(timeStartsInText(), timestamp);
}

/// Words stand apart from their number, signs such as those of Chinese don't. Some texts bring the blank
/// along.
static std::string Ago(std::int64_t count, std::string_view text) {
  constexpr unsigned char kFirstOfSigns = 0xE0;  // in UTF-8
  const auto first = static_cast<unsigned char>(text.empty() ? ' ' : text.front());
  return ToText(count) + (first != ' ' && first < kFirstOfSigns ? " " : "") + std::string(text);
}

std::string Texts::GetEndedAtString(std::int32_t timestamp) {
  const std::int64_t elapsed = std::int64_t{TimeHelper::NowTimestamp()} - timestamp;
  if (elapsed < 60) return Ago(elapsed, secondsBefore());
  if (elapsed < 3600) return Ago(elapsed / 60, minutesBefore());
  if (elapsed < 86400) return Ago(elapsed / 3600, hoursBefore());
  return Ago(elapsed / 86400, daysBefore());
}

std::string Texts::GetOridinalRank(std::int32_t rank) {
  if (rank < 1) return "-";
  const std::string_view suffix = [rank] {
    const int digit = rank / 10 % 10 == 1 ? 0 : rank % 10;  // 11th, 112th
    if (rank > 20 && digit >= 1 && digit <= 3)
      return digit == 1 ? rankX1st() : digit == 2 ? rankX2nd() : rankX3rd();
    return rank == 1 ? rank1st() : rank == 2 ? rank2nd() : rank == 3 ? rank3rd() : rankOther();
  }();
  return Format(rankOrdinal(), rank, suffix);
}

std::string_view Texts::GetClanRole(ClanRoles role) {
  switch (role) {
    case ClanRoles::admins:
      return clanRole_admins();
    case ClanRoles::co_admins:
      return clanRole_co_admins();
    default:
      return clanRole_members();
  }
}

std::string_view Texts::GetClanRole(std::string_view roleId) {
  if (const auto role = ValueOf<ClanRoles>(roleId)) return GetClanRole(*role);
  const auto number = ReadNumber<int>(roleId);
  return GetClanRole(number ? static_cast<ClanRoles>(*number) : ClanRoles::members);
}

std::string_view Texts::GetClanTypeText(ClanTypes type) {
  return type == ClanTypes::PublicApply ? clanTypes_publicApply() : clanTypes_public();
}

std::string Texts::GetGameModeString(GameMode mode) {
  switch (mode) {
    case GameMode::Battle:
      return std::string(popupPreMatchingTitleBattleMode());
    case GameMode::Coop:
      return std::string(popupPreMatchingTitleCoopMode());
    case GameMode::Mirror:
      return std::string(mirrorMode());
    case GameMode::Dungeon:
      return std::string(dungeon());
    default:
      return ToText(mode);
  }
}

std::string_view Texts::GetDiamondItemName(std::int32_t amount) {
  switch (amount) {
    case 200:
      return diaHandful();
    case 500:
      return diaPouch();
    case 1200:
      return diaBucket();
    case 2500:
      return diaCart();
    case 6500:
      return diaChest();
    case 14000:
      return diaMountain();
    default:
      return diamondText();
  }
}

std::string_view Texts::GetCoinItemName(std::int32_t amount) {
  switch (amount) {
    case 1000:
      return coinPouch();
    case 10000:
      return coinBucket();
    case 100000:
      return coinChest();
    default:
      return coinText();
  }
}

std::string Texts::GetTierPackageName(std::int32_t tier) { return Format(tierPackage(), tier); }
std::string Texts::GetSpecialPackageName(std::int32_t level) {
  return Format(specialPackage(), ToRoman(level));
}

std::string_view Texts::GetOncePackageName(std::string_view packageId) {
  return packageId == "starter" ? starterPackage() : invalidPackage();
}

std::string_view Texts::GetSeasonPackageName(std::int32_t id) {
  return id == 1 ? seasonPackage2() : id == 2 ? seasonPackage3() : seasonPackage1();
}

std::string_view Texts::GetNormalTowerSkillTitle(NormalTowerSkillType skill) {
  return SkillText(skill, false);
}
std::string_view Texts::GetNormalTowerSkillDesc(NormalTowerSkillType skill) { return SkillText(skill, true); }

std::string_view Texts::GetAdBuffTitle(AdBuffTypes buff) {
  switch (buff) {
    case AdBuffTypes::BattleTrophyBonus:
      return Get(TextKey::adBuff_title_BattleTrophyBonus);
    case AdBuffTypes::BattleCoinBonus:
      return Get(TextKey::adBuff_title_BattleCoinBonus);
    case AdBuffTypes::DungeonQuorinTicketBonus:
      return Get(TextKey::adBuff_title_DungeonQuorinTicketBonus);
    case AdBuffTypes::DungeonStartSoulBonus:
      return Get(TextKey::adBuff_title_DungeonStartSoulBonus);
    default:
      return {};
  }
}

std::string Texts::GetAdBuffDesc(AdBuffTypes buff, float factor) {
  const float percent = factor * 100;
  switch (buff) {
    case AdBuffTypes::BattleTrophyBonus:
      return Format(Get(TextKey::adBuff_desc_BattleTrophyBonus), percent);
    case AdBuffTypes::BattleCoinBonus:
      return Format(Get(TextKey::adBuff_desc_BattleCoinBonus), percent);
    case AdBuffTypes::DungeonQuorinTicketBonus:
      return Format(Get(TextKey::adBuff_desc_DungeonQuorinTicketBonus), percent);
    case AdBuffTypes::DungeonStartSoulBonus:
      return Format(Get(TextKey::adBuff_desc_DungeonStartSoulBonus), percent);
    default:
      return {};
  }
}

std::string Texts::GetAdProductTitle(AdProductTypes product) {
  switch (product) {
    case AdProductTypes::Coin:
      return std::string(coinText());
    case AdProductTypes::Diamond:
      return std::string(diamondText());
    case AdProductTypes::Ruby:
      return std::string(ruby());
    case AdProductTypes::DungeonHeart:
      return std::string(dungeonHeart());
    case AdProductTypes::CoopAdmission:
      return std::string(coopAdmissionTicket());
    case AdProductTypes::MirrorTicket:
      return std::string(mirrorAdmissionTicket());
    case AdProductTypes::QuorinTicket:
      return std::string(quorinTicket());
    default:
      return ToText(product);
  }
}

}  // namespace Viza
