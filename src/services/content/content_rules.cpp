#include "services/content/content_rules.h"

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
#include "services/content/content_review.h"
#include "services/content_files.h"
#include "services/functions/mail/mails.h"
#include "services/service_tables.h"

namespace Viza {

void ContentReview::ExpectPrice(PriceType price, std::initializer_list<PriceType> known,
                                const std::string& place) {
  std::string names;
  for (const PriceType each : known) names += (names.empty() ? "" : " or ") + std::string(NameOf(each));
  Expect(std::ranges::count(known, price) > 0, place, names + ", not " + std::string(NameOf(price)));
}

void ContentReview::ExpectReward(int id, const std::string& place) {
  Expect(title.shop().all.contains(id), place, "the id of a reward in shop.json, not " + std::to_string(id));
}

void ContentReview::ExpectDiamonds(int id, const std::string& place) {
  const RewardItem* reward = title.shop().Find(id);
  Expect(reward && reward->id == id && reward->type == RewardType::Diamond, place,
         "the id of a diamond reward in shop.json, not " + std::to_string(id));
}

void ContentReview::ExpectChest(const std::string& id, const std::string& place) {
  usedChests.insert(id);
  Expect(std::ranges::count(title.garage().chestItems, id, &ChestItem::id) == 1, place,
         "the id of a chest in garage.json, not \"" + id + '"');
}

/// Expects at most 100 chests. The server opens them all in one call, and the other players have to wait
/// until it ends.
void ContentReview::ExpectAmount(RewardType type, int amount, const std::string& place) {
  constexpr int kMostChests = 100;
  Expect(!ChestTypeHelper::IsChest(type) || amount <= kMostChests, place + ".amount",
         "at most " + std::to_string(kMostChests) + " chests");
  Expect(type != RewardType::Emoticon || amount == 1, place + ".amount",
         "1, because a player can own an emoticon only once");
}

void ContentReview::ExpectPrize(const MailReward& prize, const std::string& place) {
  if (prize.type == RewardType::Chest) ExpectChest(prize.chestId, place + ".chestId");
  const bool isTower = prize.type == RewardType::Tower || prize.type == RewardType::Viza;
  Expect(!isTower || prize.towerType != VizaType{}, place + ".towerType", "a tower");
  const bool isKing = prize.type == RewardType::KingTower;
  Expect(!isKing || prize.kingTowerType != KingTowerType::None, place + ".kingTowerType", "a king");
  Expect(AmountOf(prize.type) || prize.type == RewardType::Chest || isTower || isKing ||
             prize.type == RewardType::Emoticon,
         place + ".type", "a currency, chest, tower, king tower or emoticon");
  Expect(prize.type != RewardType::Emoticon || !EmoticonExtensions::IsBuiltin(prize.emoticonType),
         place + ".emoticonType", "an emoticon that players don't have from the start");
  ExpectAmount(prize.type, prize.amount, place);
}

void ContentReview::ExpectPrizes(const std::vector<MailReward>& prizes, const std::string& place) {
  ForAll(prizes, place, [&](const MailReward& prize, const std::string& at) { ExpectPrize(prize, at); });
}

void ContentReview::ExpectProduct(const std::string& id, const std::string& place) {
  Expect(ProductsList::IsValid(id), place, "a product id from ProductsList, not \"" + id + '"');
}

// ---- Single values

namespace {

/// Members whose values must be above 0, such as prices, goals and gifts.
constexpr std::string_view kAmounts[] = {"Amount",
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
constexpr int kMost = 100'000'000;  // the sum of a few such values must fit into an int

/// Coordinates, which can be negative.
constexpr std::string_view kPlaces[] = {"x", "y"};

}  // namespace

/// Returns what is expected of a value with this name; empty if the value is right.
std::string ContentReview::ProblemOf(std::string_view name, const JsonValue& value, int least) const {
  if (const auto* kind = std::get_if<std::string>(&value)) {
    const bool isNone = kind->empty() || *kind == "None";
    if (name.starts_with("towerType") || name.starts_with("vizaType")) {
      const bool isOwned =
          std::ranges::count(veteran.normalTowers, ValueOf<VizaType>(*kind).value_or(VizaType{}),
                             &InventoryViza::VizaType) > 0;
      return isNone || isOwned ? "" : "a tower that players can own";
    }
    const bool isKind = name == "type" || name == "Type" || name == "rarity";
    return isKind && isNone ? "a value other than None" : "";
  }
  const auto number = FromJson<double>(value);
  if (!number || std::ranges::count(kPlaces, name) > 0) return "";
  const bool isTime = name.ends_with("At") || name.ends_with("Timestamp");
  const bool isTier = name == "tier" || name == "seasonUnlockAtTier";
  const int most = isTier                ? TrophyRule::MaxTier
                   : name == "reqTrophy" ? TrophyRule::GetBaseTrophy(TrophyRule::MaxTier)
                                         : kMost;
  const bool isAmount = std::ranges::count(kAmounts, name) > 0;
  if (isAmount ? *number > 0 : *number >= least)
    if (isTime || *number <= most) return "";
  return (isAmount ? "more than 0" : std::to_string(least) + " or more") + ", and at most " +
         std::to_string(most);
}

void ContentReview::FindWrongValues(std::string_view name, const JsonValue& value, const std::string& place,
                                    int least) {
  const std::string dot = place.ends_with(' ') ? "" : ".";
  if (const auto* object = std::get_if<JsonObject>(&value)) {
    for (const auto& [member, held] : object->members)
      FindWrongValues(member, held, place + dot + member, least);
  } else if (const auto* list = std::get_if<JsonList>(&value)) {
    for (std::size_t i = 0; i < list->size(); ++i)
      FindWrongValues(name, (*list)[i], place + dot + std::to_string(i), least);
  } else if (const std::string problem = ProblemOf(name, value, least); !problem.empty()) {
    mistakes.push_back(place + ": expected " + problem);
  }
}

void ContentReview::Values() {
  const auto look = [&](const char* file, const auto& record, int least = 0) {
    FindWrongValues("", ToJson(record), file + std::string(": "), least);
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
  look("constants.json: general", title.constants().general, -kMost);
  look("constants.json: towers", title.constants().towers, -kMost);
  look("quests.json", tables.quests);
  look("seven_days_mission.json", tables.sevenDaysMission);
  look("sealedContents.json", SealedContentsData::Current());
  for (const auto& [skill, numbers] : KingSkills::All())
    FindWrongValues("", ToJson(numbers), "skills.json: " + std::string(NameOf(skill)));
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
void ContentReview::Lobby() {
  const std::vector<SealedContents>& rows = SealedContentsData::Current().data;
  for (const auto& [type, name] : kValues<SealedContentsTypes>)
    Expect(std::ranges::count(rows, type, &SealedContents::Type) == 1, "sealedContents.json: data",
           "exactly one entry for " + std::string(name));
}

/// Checks that the build contains the pictures for the banners and the notice.
void ContentReview::Pictures(const ContentFiles& built) {
  const auto expect = [&](const std::string& name, const std::string& place) {
    Expect(name.empty() || built.Get("/images/" + name + ".png").status == 200, place,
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

void ContentReview::Kings() {
  for (const auto& [king, name] : kValues<KingTowerType>) {
    const std::vector<VimoSkill>* skills = KingSkills::Of(king);
    const auto isKnown = [](VimoSkill skill) { return KingSkills::All().contains(skill); };
    Expect(
        king == KingTowerType::None || (skills && !skills->empty() && std::ranges::all_of(*skills, isKnown)),
        "skills.json: kingWithSkills", "skills from skillList for " + std::string(name));
  }
}

void ContentReview::Mails() {
  std::string sent;
  for (const auto& [mail, name] : kValues<MailName>) {
    Expect(tables.mails.Contains(std::string(name)), "mails.json", "an entry named " + std::string(name));
    sent += (sent.empty() ? "" : ", ") + std::string(name);
  }
  for (const auto& [name, mail] : tables.mails) {
    Expect(ValueOf<MailName>(name).has_value(), "mails.json: " + name, "one of " + sent);
    for (const auto& [part, texts] : {std::pair("title", &mail.title), std::pair("message", &mail.message)}) {
      const std::string place = "mails.json: " + name + "." + part;
      Expect(texts->Contains("en-US"), place, "a text for en-US, which is shown if a language has none");
      for (const auto& [locale, text] : *texts) Expect(!text.empty(), place, "a text for " + locale);
    }
  }
}

std::vector<std::string> FindMistakes(const TitleData& title, const ServiceTables& tables,
                                      const ContentFiles* built) {
  ContentReview review(title, tables);
  review.Values();
  review.Chests();
  review.ChestOffers();
  review.TrophyRoad();
  review.Packages();
  review.Prices();
  review.Gacha();
  review.Quests();
  review.Missions();
  review.Calendars();
  review.Season();
  review.Ranks();
  review.Dungeons(built);
  review.UnusedChests();
  if (built) review.Pictures(*built);
  review.Lobby();
  review.Kings();
  review.Mails();
  return std::move(review.mistakes);
}

}  // namespace Viza
