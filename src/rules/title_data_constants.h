#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "rules/constants_towers.h"
#include "rules/towers/tower_types.h"

// The balance that the operators tune without a new build. Every value has a default, so a text that names
// only some of them is enough.

namespace Viza {

/// Towers that open at a trophy tier.
struct ConstantsTierUnlock {
  int tier = 0;
  std::vector<VizaType> cards;
};
BOOST_DESCRIBE_STRUCT(ConstantsTierUnlock, (), (tier, cards))

struct ConstantsGeneral {
  // Estimated seconds until an opponent is found
  int djet = 6;
  float jetpert = 0.01f;  // in a battle, for each trophy
  int maxjet = 16;
  int minjet = 5;
  int ejet = 16;  // in co-op games and dungeons

  // Carried for the operators
  float botwtpert = 0.0025f;
  int botwb = 2;
  int botfs1 = -2;
  int botfs2 = -3;
  int botfs3 = -4;

  // The shop's legend deals
  bool sldo = true;   // shown at all
  int minsldt = 600;  // from this many trophies on
  bool hdo = false;

  // Waves of a co-op game: factor of the hit points, seconds of a level, seconds of a wave
  float chf = 1.0f;
  float clt = 1.5f;
  float ctt = 20.0f;

  std::vector<VizaType> exts;             // left out of the lists of all towers
  std::vector<VizaType> nts;              // marked new
  std::vector<ConstantsTierUnlock> ctus;  // the others are open from the start

  int mrtpd = 0;     // rewards in tickets a day
  bool wst = false;  // a winning streak adds trophies
  float mmsir = 0;   // the most that Flood towers speed monsters up
  float gsc = 0;     // the chance that a wave brings no obstacles

  // Waves of a battle
  float bwit = 12;
  float bwba = 9;
  float bwsa = 4;
  int bwa = 8;
  int bwb = -1;
  int bwm = 100;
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
  float iniIntv = 0;  // seconds until the first
  float radius = 0;
  float rate = 0;
  float intvChg = 0;  // how the interval changes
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

/// When a newly acquired tower is offered for the deck, or an upgrade suggested.
struct TitleData_ConstantsGrowthPopup {
  int rts = 21600;  // seconds after acquiring it
  int mrt = 1000;   // the most trophies for a replacement
  int mut = 5000;   // … for an upgrade

  bool IsReplacableTime(int afterAcquiredSec) const { return afterAcquiredSec <= rts; }
  bool IsReplacable(int trophy) const { return trophy <= mrt; }
  bool IsUpgradable(int trophy) const { return trophy <= mut; }
};
BOOST_DESCRIBE_STRUCT(TitleData_ConstantsGrowthPopup, (), (rts, mrt, mut))

/// The damage per second that a tower is expected to do, with what each class level and power-up adds.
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

  /// 0 for a tower without an entry.
  std::int64_t GetDPS(VizaType towerType, int classLevel, int powerUp) const;

  /// All values, for the log of a development build.
  std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(TitleData_Constants, (), (general, boss, towers, gp, dps))

}  // namespace Viza
