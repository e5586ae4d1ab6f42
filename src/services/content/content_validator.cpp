#include "services/content/find_mistakes.h"

#include <utility>

#include "engine/json.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/products_list.h"
#include "rules/rewards/reward_amounts.h"
#include "rules/rewards/reward_type.h"
#include "rules/sealed_contents.h"
#include "rules/towers/king_skills.h"
#include "rules/towers/viza_type.h"
#include "services/content/content_validator.h"
#include "services/content_files.h"
#include "services/functions/mail/mails.h"
#include "services/service_tables.h"

namespace Viza {

void ContentValidator::ExpectPrice(PriceType price, std::initializer_list<PriceType> accepted,
                                   const std::string& location) {
  std::string names;
  for (const PriceType each : accepted) names += (names.empty() ? "" : " or ") + std::string(NameOf(each));
  Expect(std::ranges::count(accepted, price) > 0, location, names + ", not " + std::string(NameOf(price)));
}

void ContentValidator::ExpectReward(int id, const std::string& location) {
  Expect(title.shop().all.contains(id), location,
         "the id of a reward in shop.json, not " + std::to_string(id));
}

void ContentValidator::ExpectDiamondReward(int id, const std::string& location) {
  const RewardItem* reward = title.shop().Find(id);
  Expect(reward && reward->id == id && reward->type == RewardType::Diamond, location,
         "the id of a diamond reward in shop.json, not " + std::to_string(id));
}

void ContentValidator::ExpectChest(const std::string& id, const std::string& location) {
  usedChests.insert(id);
  Expect(std::ranges::count(title.garage().chestItems, id, &ChestItem::id) == 1, location,
         "the id of a chest in garage.json, not \"" + id + '"');
}

/// Expects at most 100 chests. The server opens them all in one call, and the other players have to wait
/// until it ends.
void ContentValidator::ExpectAmount(RewardType type, int amount, const std::string& location) {
  constexpr int kMaxChests = 100;
  Expect(!ChestTypeHelper::IsChest(type) || amount <= kMaxChests, location + ".amount",
         "at most " + std::to_string(kMaxChests) + " chests");
  Expect(type != RewardType::Emoticon || amount == 1, location + ".amount",
         "1, because a player can own an emoticon only once");
}

void ContentValidator::ExpectPrize(const MailReward& prize, const std::string& location) {
  if (prize.type == RewardType::Chest) ExpectChest(prize.chestId, location + ".chestId");
  const bool isTower = prize.type == RewardType::Tower || prize.type == RewardType::Viza;
  Expect(!isTower || prize.towerType != VizaType{}, location + ".towerType", "a tower");
  const bool isKing = prize.type == RewardType::KingTower;
  Expect(!isKing || prize.kingTowerType != KingTowerType::None, location + ".kingTowerType", "a king");
  Expect(FindRewardAmountField(prize.type) || prize.type == RewardType::Chest || isTower || isKing ||
             prize.type == RewardType::Emoticon,
         location + ".type", "a currency, chest, tower, king tower or emoticon");
  Expect(prize.type != RewardType::Emoticon || !EmoticonExtensions::IsBuiltin(prize.emoticonType),
         location + ".emoticonType", "an emoticon that players don't have from the start");
  ExpectAmount(prize.type, prize.amount, location);
}

void ContentValidator::ExpectPrizes(const std::vector<MailReward>& prizes, const std::string& location) {
  ForEachRequired(prizes, location,
                  [&](const MailReward& prize, const std::string& at) { ExpectPrize(prize, at); });
}

void ContentValidator::ExpectProduct(const std::string& id, const std::string& location) {
  Expect(ProductsList::IsValid(id), location, "a product id from ProductsList, not \"" + id + '"');
}

// ---- Single values

namespace {

/// Members whose values must be above 0, such as prices, goals and gifts.
constexpr std::string_view kPositiveMembers[] = {"Amount",
                                                 "amount",
                                                 "BaseValue",
                                                 "cardChestPerCoopTicket",
                                                 "cost",
                                                 "count",
                                                 "crownsPerReward",
                                                 "dayLimitCount",
                                                 "diamondForChangeNickname",
                                                 "endValue",
                                                 "finalWave",
                                                 "GamePlayedToUnseal",
                                                 "increment",
                                                 "LimitCount",
                                                 "maxStepPoint",
                                                 "maxValue",
                                                 "missionCondition1",
                                                 "missionPoint",
                                                 "missionStepPoint",
                                                 "number",
                                                 "order",
                                                 "p",
                                                 "position",
                                                 "priceAmount",
                                                 "priceForUnlock",
                                                 "questSequence",
                                                 "repeat",
                                                 "startValue",
                                                 "targetValue",
                                                 "trophy",
                                                 "windowSize",
                                                 "winnerBoostSlots",
                                                 "winningRate"};
constexpr int kMaxValue = 100'000'000;  // the sum of a few such values must fit into an int

/// Coordinates, which can be negative.
constexpr std::string_view kCoordinates[] = {"x", "y"};

}  // namespace

/// Returns what is expected of a value with this name; empty if the value is right.
std::string ContentValidator::DescribeExpectedValue(std::string_view name, const JsonValue& value,
                                                    int min) const {
  if (const auto* kind = std::get_if<std::string>(&value)) {
    const bool isNone = kind->empty() || *kind == "None";
    if (name.starts_with("towerType") || name.starts_with("vizaType")) {
      const bool isOwned =
          std::ranges::count(maxedOutPlayer.normalTowers, ValueOf<VizaType>(*kind).value_or(VizaType{}),
                             &InventoryViza::VizaType) > 0;
      return isNone || isOwned ? "" : "a tower that players can own";
    }
    const bool isKind = name == "type" || name == "Type" || name == "rarity";
    return isKind && isNone ? "a value other than None" : "";
  }
  const auto number = FromJson<double>(value);
  if (!number || std::ranges::count(kCoordinates, name) > 0) return "";
  const bool isTime = name.ends_with("At") || name.ends_with("Timestamp");
  const bool isTier = name == "tier" || name == "seasonUnlockAtTier";
  const int max = isTier                ? TrophyRule::MaxTier
                  : name == "reqTrophy" ? TrophyRule::GetBaseTrophy(TrophyRule::MaxTier)
                                        : kMaxValue;
  const bool isAmount = std::ranges::count(kPositiveMembers, name) > 0;
  if (isAmount ? *number > 0 : *number >= min)
    if (isTime || *number <= max) return "";
  return (isAmount ? "more than 0" : std::to_string(min) + " or more") + ", and at most " +
         std::to_string(max);
}

void ContentValidator::CheckNestedValues(std::string_view name, const JsonValue& value,
                                         const std::string& location, int min) {
  const std::string dot = location.ends_with(' ') ? "" : ".";
  if (const auto* object = std::get_if<JsonObject>(&value)) {
    for (const auto& [member, value] : object->members)
      CheckNestedValues(member, value, location + dot + member, min);
  } else if (const auto* list = std::get_if<JsonList>(&value)) {
    for (std::size_t i = 0; i < list->size(); ++i)
      CheckNestedValues(name, (*list)[i], location + dot + std::to_string(i), min);
  } else if (const std::string problem = DescribeExpectedValue(name, value, min); !problem.empty()) {
    mistakes.push_back(location + ": expected " + problem);
  }
}

void ContentValidator::CheckValues() {
  const auto look = [&](const char* file, const auto& record, int min = 0) {
    CheckNestedValues("", ToJson(record), file + std::string(": "), min);
  };
  look("shop.json", title.shop());
  look("garage.json", title.garage());
  look("gacha.json", title.gacha());
  look("questBundle.json", title.questBundle());
  look("attendanceBundle.json", title.attendanceBundle());
  look("achievement.json", title.achievement());
  look("season.json", title.season());
  look("leaderboard.json", title.leaderboard());
  look("dungeon.json", title.dungeon());
  look("notice.json", title.notice());
  look("constants.json: boss", title.constants().boss);
  look("constants.json: dps", title.constants().dps);
  // Some of these values can be negative, such as `bwa`.
  look("constants.json: general", title.constants().general, -kMaxValue);
  look("constants.json: towers", title.constants().towers, -kMaxValue);
  look("quests.json", tables.quests);
  look("seven_days_mission.json", tables.sevenDaysMission);
  look("sealedContents.json", SealedContentsData::Current());
  for (const auto& [skill, numbers] : KingSkills::All())
    CheckNestedValues("", ToJson(numbers), "skills.json: " + std::string(NameOf(skill)));
  const JsonValue towers = ToJson(title.constants().towers);
  for (const auto& [tower, numbers] : std::get<JsonObject>(towers).members)
    Expect(std::get<JsonObject>(numbers).Get<int>("bd", 1) > 0, "constants.json: towers." + tower + ".bd",
           "more than 0");
  for (const TitleDataDPS& damage : title.constants().dps)
    Expect(damage.t != VizaType{} && damage.v > 0, "constants.json: dps",
           "entries with a tower (t) and its damage (v)");
  const ConstantsGeneral& general = title.constants().general;
  for (const ConstantsTierUnlock& unlock : general.ctus)
    Expect(unlock.tier > 0 && !unlock.cards.empty(), "constants.json: general.ctus",
           "entries with a tier and its cards");
  Expect(std::min({general.bwit, general.clt, general.ctt, general.chf}) > 0 && general.bwm > 0,
         "constants.json: general", "more than 0 for bwit, bwm, clt, ctt and chf");
}

// ---- Other content, and the function that runs all checks

/// Expects an entry for each feature. Without one, the feature would never open.
void ContentValidator::CheckSealedContents() {
  const std::vector<SealedContents>& rows = SealedContentsData::Current().data;
  for (const auto& [type, name] : kValues<SealedContentsTypes>)
    Expect(std::ranges::count(rows, type, &SealedContents::Type) == 1, "sealedContents.json: data",
           "exactly one entry for " + std::string(name));
}

/// Checks that the build contains the pictures for the banners and the notice.
void ContentValidator::CheckPictures(const ContentFiles& generatedContent) {
  const auto expect = [&](const std::string& name, const std::string& location) {
    Expect(name.empty() || generatedContent.Get("/images/" + name + ".png").status == 200, location,
           "a picture from pictures/remote.py, not \"" + name + '"');
  };
  for (const std::string& banner : title.season().banner.ToArray()) expect(banner, "season.json: banner");
  for (const GarageSeasonPackage& package : title.garage().seasonPackages)
    expect(package.banner, "garage.json: seasonPackages.banner");
  const ImageNotice& notice = title.notice().imageNotice;
  if (notice.cloudSprite.empty()) return;
  for (const auto& [language, name] : kValues<VimoLanguage>) {
    expect(notice.GetTitleSpriteName(language), "notice.json: imageNotice.cloudSprite, titleL10ns");
    expect(notice.GetBgSpriteName(language), "notice.json: imageNotice.cloudSprite, bgL10ns");
  }
  expect(notice.linkButton.cloudSprite, "notice.json: imageNotice.linkButton.cloudSprite");
}

void ContentValidator::CheckKings() {
  for (const auto& [king, name] : kValues<KingTowerType>) {
    const std::vector<VimoSkill>* skills = KingSkills::FindByKing(king);
    const auto isKnown = [](VimoSkill skill) { return KingSkills::All().contains(skill); };
    Expect(
        king == KingTowerType::None || (skills && !skills->empty() && std::ranges::all_of(*skills, isKnown)),
        "skills.json: kingWithSkills", "skills from skillList for " + std::string(name));
  }
}

void ContentValidator::CheckMails() {
  std::string sent;
  for (const auto& [mail, name] : kValues<MailName>) {
    Expect(tables.mails.Contains(std::string(name)), "mails.json", "an entry named " + std::string(name));
    sent += (sent.empty() ? "" : ", ") + std::string(name);
  }
  for (const auto& [name, mail] : tables.mails) {
    Expect(ValueOf<MailName>(name).has_value(), "mails.json: " + name, "one of " + sent);
    for (const auto& [part, texts] : {std::pair("title", &mail.title), std::pair("message", &mail.message)}) {
      const std::string location = "mails.json: " + name + "." + part;
      Expect(texts->Contains("en-US"), location, "a text for en-US, which is shown if a language has none");
      for (const auto& [locale, text] : *texts) Expect(!text.empty(), location, "a text for " + locale);
    }
  }
}

std::vector<std::string> FindMistakes(const TitleData& title, const ServiceTables& tables,
                                      const ContentFiles* generatedContent) {
  ContentValidator validator(title, tables);
  validator.CheckValues();
  validator.CheckChests();
  validator.CheckChestOffers();
  validator.CheckTrophyRoad();
  validator.CheckPackages();
  validator.CheckPrices();
  validator.CheckGacha();
  validator.CheckQuests();
  validator.CheckMissions();
  validator.CheckCalendars();
  validator.CheckSeason();
  validator.CheckLeaderboardPrizes();
  validator.CheckDungeons(generatedContent);
  validator.ReportUnusedChests();
  if (generatedContent) validator.CheckPictures(*generatedContent);
  validator.CheckSealedContents();
  validator.CheckKings();
  validator.CheckMails();
  return std::move(validator.mistakes);
}

}  // namespace Viza
