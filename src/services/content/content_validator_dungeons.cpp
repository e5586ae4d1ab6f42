#include <set>
#include <stdexcept>

#include "engine/device/assets.h"
#include "engine/strict_json.h"
#include "records/dungeons/dungeon_chapter_helper.h"
#include "records/dungeons/dungeon_progress.h"
#include "rules/constants/battle.h"
#include "rules/constants/board.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/read_date.h"
#include "rules/towers/rarity_rule.h"
#include "rules/waves/dungeon_wave_info.h"
#include "rules/waves/formula_json.h"
#include "services/content/content_validator.h"
#include "services/content_files.h"

namespace Viza {

/// Checks that players can reach each dungeon floor. Some floors open only when another one has been cleared.
void ContentValidator::CheckPrerequisites() {
  const std::vector<Dungeon_Dungeon>& dungeons = title.dungeon().dungeons;
  for (const Dungeon_Dungeon& dungeon : dungeons) {
    const Dungeon_Dungeon* before = &dungeon;
    for (std::size_t i = 0; i < dungeons.size() && before && !before->prerequisite.dungeonId.empty(); ++i) {
      const auto found = std::ranges::find(dungeons, before->prerequisite.dungeonId, &Dungeon_Dungeon::id);
      before = found == dungeons.end() ? nullptr : &*found;
    }
    Expect(before && before->prerequisite.dungeonId.empty(), "dungeon.json: prerequisite of " + dungeon.id,
           "a floor that players can reach");
  }
}

/// Expects a readable date. Any other text would be read as the time one hour from now.
void ContentValidator::ExpectDate(const std::string& text, const std::string& location) {
  Expect(TimeHelper::ReadDate(text).has_value(), location, "a date such as 2026-01-05T00:00Z");
}

/// Checks the weekly or the clan dungeons. Each of them must begin when the previous one ends.
template <class Record>
void ContentValidator::CheckDatedDungeons(const std::vector<Record>& dungeons, const std::string& location) {
  const auto time = [](const std::string& date) { return TimeHelper::ToDateTimeIso8601Format(date); };
  const Record* before = nullptr;
  ForEachRequired(dungeons, location, [&](const Record& dungeon, const std::string& at) {
    ExpectDate(dungeon.startDate, at + ".startDate");
    ExpectDate(dungeon.endDate, at + ".endDate");
    Expect(time(dungeon.endDate) > time(dungeon.startDate), at + ".endDate", "a later date than startDate");
    if (before)
      Expect(time(dungeon.startDate) == time(before->endDate), at + ".startDate",
             before->endDate + ", when the previous one ends");
    before = &dungeon;
    const std::string& floor = dungeon.prerequisite.dungeonId;
    Expect(floor.empty() || std::ranges::count(title.dungeon().dungeons, floor, &Dungeon_Dungeon::id) == 1,
           at + ".prerequisite.dungeonId", "the id of a dungeon, not \"" + floor + '"');
    ExpectReachable(dungeon.repeat, DungeonHelper::kMaxRewardedClears, at + ".repeat");
    if (!dungeon.finalRewards.empty()) ExpectPrizes(dungeon.finalRewards, at + ".finalRewards");
    Expect(std::ranges::count(title.leaderboard().weekly, dungeon.rewardId, &LeaderboardGroup::group) == 1,
           at + ".rewardId",
           "a group listed under weekly in leaderboard.json, not \"" + dungeon.rewardId + '"');
  });
}

void ContentValidator::CheckWaves(const std::string& dungeonId, int finalWave,
                                  const ContentFiles& generatedContent) {
  const std::string name = "wave_info_" + dungeonId + ".json";
  const auto text = generatedContent.ReadWaveFile(dungeonId);
  if (!text)
    return Expect(false, "dungeon.json: " + dungeonId,
                  "its waves in " + (GetAssetFolders().source / "content/waves.py").string());
  DungeonWaveInfo waves;
  try {
    waves = ReadStrictly<DungeonWaveInfo>(*text, name, {"hashcode", "variable", "value"});
  } catch (const std::runtime_error& problem) {
    mistakes.emplace_back(problem.what());
    return;
  }
  const std::string file = name + ": ";
  const std::size_t entranceCount = waves.bossScenarios ? waves.bossScenarios->size() : 4;
  for (const auto& [wave, bosses] : waves.bosses)
    Expect(!bosses.empty() && bosses.size() <= entranceCount, file + "bosses." + std::to_string(wave),
           "1 to " + std::to_string(entranceCount) + " bosses. Remove the wave if it has none");
  for (int wave = 1; wave <= waves.GetFinalWave(); ++wave) {
    const WaveInfo info = waves.Get(wave, 0);
    const std::string at = " of wave " + std::to_string(wave);
    Expect(info.initialHP > (wave > 1 ? waves.Get(wave - 1, 0).initialHP : 0), file + "initialHP" + at,
           "more than in the previous wave");
    Expect(info.levelTime > 0.02f && info.totalTime > 0, file + "levelTime, waveTime" + at,
           "a levelTime above 0.02 and a waveTime above 0");
  }

  std::set<std::pair<int, int>> usedSlots;
  const auto expectFreeSlot = [&](const auto& item, const std::string& at) {
    Expect(item.i >= 0 && item.i < Constants::vizaFieldRow && item.j >= 0 &&
               item.j < Constants::vizaFieldColumn && usedSlots.insert({item.i, item.j}).second,
           file + at,
           "a free slot of the board, not " + std::to_string(item.i) + ", " + std::to_string(item.j));
  };
  for (const InstallGimmickInfo& gimmick : waves.gimmickDrawing) {
    expectFreeSlot(gimmick, "gimmickDrawing");
    Expect(gimmick.type != Gimmick::Types::SteelBlock || gimmick.hp < Constants::maxDotCount,
           file + "gimmickDrawing",
           "steel blocks with an hp below " + std::to_string(Constants::maxDotCount) +
               ", so that a merge can break them");
    using enum ItemTypes;
    for (const ItemTypes forOpponents : {Shuriken, Erase, Change, ChangeWithNSEW})
      Expect(gimmick.itemType != forOpponents, file + "gimmickDrawing",
             "no items that affect opponents, because dungeons have none");
  }
  for (const InstallTowerInfo& tower : waves.towerDrawing) expectFreeSlot(tower, "towerDrawing");
  Expect(usedSlots.size() < Constants::vizaFieldRow * Constants::vizaFieldColumn, file + "gimmickDrawing",
         "at least one free slot");
  Expect(waves.GetFinalWave() == finalWave, "dungeon.json: finalWave of " + dungeonId,
         std::to_string(waves.GetFinalWave()) + ", the last wave with a boss");
}

void ContentValidator::CheckDungeons(const ContentFiles* generatedContent) {
  const Dungeon& dungeon = title.dungeon();
  CheckPrerequisites();
  CheckDatedDungeons(dungeon.weeklyDungeons, "dungeon.json: weeklyDungeons");
  CheckDatedDungeons(dungeon.clanDungeons, "dungeon.json: clanDungeons");
  const int criticalDamage = RarityRule::CalcCriticalDamage(maxedOutPlayer.normalTowers);
  const auto all = [&](const auto& records, std::string_view prefix, const std::string& location) {
    ExpectUnique(records, &std::decay_t<decltype(records[0])>::id, location);
    for (const auto& record : records) {
      Expect(record.id == DungeonHelper::MakeId(prefix, DungeonHelper::GetNumber(record.id, prefix)),
             location + ": id",
             "an id such as " + DungeonHelper::MakeId(prefix, 7) + ", not \"" + record.id + '"');
      ExpectPrizes(record.rewards, "dungeon.json: rewards of " + record.id);
      ExpectReachable(record.prerequisite.cd, criticalDamage,
                      "dungeon.json: prerequisite.cd of " + record.id);
      if (generatedContent) CheckWaves(record.id, record.finalWave, *generatedContent);
    }
  };
  all(dungeon.dungeons, DungeonHelper::DUNGEON_PREFIX, "dungeon.json: dungeons");
  all(dungeon.weeklyDungeons, DungeonHelper::WEEKLY_PREFIX, "dungeon.json: weeklyDungeons");
  all(dungeon.clanDungeons, DungeonHelper::CLAN_PREFIX, "dungeon.json: clanDungeons");
  ExpectUnique(dungeon.chapters, &Dungeon_Chapter::id, "dungeon.json: chapters");
  std::vector<std::string> chapterDungeonIds;
  for (const Dungeon_Chapter& chapter : dungeon.chapters) {
    Expect(chapter.id.starts_with(DungeonChapterHelper::CHAPTER_PREFIX) &&
               DungeonChapterHelper::GetDungeonChapterIndex(chapter.id) >= 0,
           "dungeon.json: chapters: id", "an id such as CHAP7, not \"" + chapter.id + '"');
    ExpectPrizes(chapter.rewards, "dungeon.json: rewards of " + chapter.id);
    chapterDungeonIds.insert(chapterDungeonIds.end(), chapter.dungeonIds.begin(), chapter.dungeonIds.end());
  }
  for (const Dungeon_Dungeon& floor : dungeon.dungeons) {
    ExpectPrizes(floor.levelRewards, "dungeon.json: levelRewards of " + floor.id);
    Expect(floor.levelRewards.size() == Constants::MaxDungeonStageLevelCount,
           "dungeon.json: levelRewards of " + floor.id,
           std::to_string(Constants::MaxDungeonStageLevelCount) + " rewards, one for each level");
    Expect(std::ranges::count(chapterDungeonIds, floor.id) == 1, "dungeon.json: chapters",
           floor.id + " in exactly one chapter");
  }
  Expect(chapterDungeonIds.size() == dungeon.dungeons.size(), "dungeon.json: chapters.dungeonIds",
         "only ids that the list of dungeons contains");
}

}  // namespace Viza
