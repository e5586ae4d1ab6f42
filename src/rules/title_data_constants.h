#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "rules/constants_towers.h"
#include "rules/towers/tower_types.h"

// Balance values that the operators tune without a new build. Every value has a default, so the JSON text
// needn't contain all of them.

namespace Viza {

/// Towers that are unlocked by a trophy tier.
struct ConstantsTierUnlock {
  int tier = 0;
  std::vector<VizaType> cards;
};
BOOST_DESCRIBE_STRUCT(ConstantsTierUnlock, (), (tier, cards))

struct ConstantsGeneral {
  // Estimated seconds until an opponent or partner is found. For `GameMode::Battle`: `jetpert` for each
  // trophy, but at least `minjet` and at most `maxjet`.
  int djet = 6;
  float jetpert = 0.01f;
  int maxjet = 16;
  int minjet = 5;
  int ejet = 16;

  // The game doesn't use these five values
  float botwtpert = 0.0025f;
  int botwb = 2;
  int botfs1 = -2;
  int botfs2 = -3;
  int botfs3 = -4;

  // The shop's legend deals. `hdo` isn't used.
  bool sldo = true;   // whether they are shown
  int minsldt = 600;  // the player's highest trophy count of the season must reach this
  bool hdo = false;

  // Waves of a co-op game: growth factor of the hit points, seconds after which new monsters are stronger,
  // seconds during which monsters appear. `ctt` is also the minimum length of most dungeon waves.
  float chf = 1.0f;
  float clt = 1.5f;
  float ctt = 20.0f;

  std::vector<VizaType> exts;  // towers that players can't collect
  std::vector<VizaType> nts;   // new towers, which aren't given as random rewards yet
  std::vector<ConstantsTierUnlock> ctus;

  int mrtpd = 0;     // once a player has won this many co-op tickets in a day, games give no more
  bool wst = false;  // whether a winning streak adds trophies
  float mmsir = 0;   // maximum speed increase of monsters by Flood towers, as a fraction
  float gsc = 0;     // probability that a wave adds no obstacles

  // Wave number w of a duel
  float bwit = 12;  // seconds between two normal monsters: bwit - 2 * w, but at least 2
  float bwba = 9;   // how many seconds longer this takes for big monsters
  float bwsa = 4;   // the same for fast monsters
  // Added hit points of each further normal monster: 100 * (w + bwa) * (w + bwb), but at least bwm
  int bwa = 8;
  int bwb = -1;
  int bwm = 100;
  // Hit points of the boss: 10,000 * (w + bwbsa) * (w + bwbsb), but at least bwbsm. It also gets half the hit
  // points of the monsters that are left
  int bwbsa = 3;
  int bwbsb = -1;
  int bwbsm = 20000;
};
BOOST_DESCRIBE_STRUCT(ConstantsGeneral, (),
                      (djet, jetpert, maxjet, minjet, ejet, botwtpert, botwb, botfs1, botfs2, botfs3, sldo,
                       minsldt, hdo, chf, clt, ctt, exts, nts, ctus, mrtpd, wst, mmsir, gsc, bwit, bwba, bwsa,
                       bwa, bwb, bwm, bwbsa, bwbsb, bwbsm))

/// How a boss uses its skill.
struct ConstantsBossFactor {
  float intv = 0;     // seconds between two uses
  float iniIntv = 0;  // seconds until the first use; some bosses use `intv` for this too
  float radius = 0;   // for Healer: how far it reaches along the path; adjacent dice are 0.8 apart
  float rate = 0;     // for Healer: fraction of a monster's full hit points that it restores
  float intvChg = 0;  // for Matrix: seconds between replacing one die and the next
};
BOOST_DESCRIBE_STRUCT(ConstantsBossFactor, (), (intv, iniIntv, radius, rate, intvChg))

struct ConstantsBoss {
  ConstantsBossFactor beholder{.intv = 4, .iniIntv = 2};
  ConstantsBossFactor grimReaper{.intv = 5.5f, .iniIntv = 4};
  ConstantsBossFactor healer{.intv = 2, .radius = 1.5f, .rate = 0.1f};
  ConstantsBossFactor hunter{.intv = 4, .iniIntv = 2};
  ConstantsBossFactor matrix{.intv = 7, .iniIntv = 3, .intvChg = 0.08f};
  ConstantsBossFactor reinforcer{.intv = 1};
  ConstantsBossFactor silencer{.intv = 3};
  ConstantsBossFactor snake{.intv = 2};
  ConstantsBossFactor souler{.intv = 2};
};
BOOST_DESCRIBE_STRUCT(ConstantsBoss, (),
                      (beholder, grimReaper, healer, hunter, matrix, reinforcer, silencer, snake, souler))

/// Limits for two suggestions: to replace a tower of the deck by a newly acquired one, and to upgrade a
/// tower.
struct TitleData_ConstantsGrowthPopup {
  int rts = 21600;  // maximum seconds since the tower was acquired
  int mrt = 1000;   // maximum trophies for suggesting a replacement
  int mut = 5000;   // maximum trophies for suggesting an upgrade

  bool IsReplacableTime(int afterAcquiredSec) const { return afterAcquiredSec <= rts; }
  bool IsReplacable(int trophy) const { return trophy <= mrt; }
  bool IsUpgradable(int trophy) const { return trophy <= mut; }
};
BOOST_DESCRIBE_STRUCT(TitleData_ConstantsGrowthPopup, (), (rts, mrt, mut))

/// The expected damage per second of a tower: base value, and what each class level and power-up adds.
struct TitleDataDPS {
  VizaType t{};
  std::int64_t v = 0;
  std::int64_t cl = 0;
  std::int64_t pu = 0;
};
BOOST_DESCRIBE_STRUCT(TitleDataDPS, (), (t, v, cl, pu))

struct TitleData_Constants {
  ConstantsGeneral general;
  ConstantsBoss boss;
  ConstantsTowers towers;
  TitleData_ConstantsGrowthPopup gp;
  std::vector<TitleDataDPS> dps;

  /// Returns 0 for a tower without an entry.
  std::int64_t GetDPS(VizaType towerType, int classLevel, int powerUp) const;

  /// Lists all values for the log of a development build.
  std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(TitleData_Constants, (), (general, boss, towers, gp, dps))

}  // namespace Viza
