#pragma once
#include <cstdint>

#include "engine/describe.h"

// Default values of towers. assets/content/titledata/constants.json replaces many of them. Other values, such
// as the damage of a Sniper, are in battle/core/towers/kinds/.
//
// In most names, the prefix b means the base value, and the prefixes cl and pu mean the increase with each
// class level and each power-up. For example, `bd`, `cld` and `pud` are the values of the damage.
//
// Comments explain the base values and those without a prefix. `bc` is the time between two shots of a pip.
// Names with ns belong to the skill that the tower gets at class level 3. Times are in seconds. Increases,
// decreases and chances are fractions: 0.1 is 10 %.

namespace Viza {

// Added damage: bcd * (merges of Combos + 1) ^ be. nsdcp: chance that a merge counts twice
struct ConstantsComboFactor {
  int bd = 30, cld = 10, pud = 10, bcd = 15, clcd = 1, pucd = 1;
  float be = 1.26f, cle = 0, pue = 0.1f, nsdcp = 0.2f;
};
BOOST_DESCRIBE_STRUCT(ConstantsComboFactor, (), (bd, cld, pud, bcd, clcd, pucd, be, cle, pue, nsdcp))

// Added damage: bcd * (merges on the board + 1) ^ be
struct ConstantsComboIIFactor {
  int bd = 30, cld = 10, pud = 10, bcd = 10, clcd = 1, pucd = 1;
  float be = 1.2f, cle = 0, pue = 0.1f;
};
BOOST_DESCRIBE_STRUCT(ConstantsComboIIFactor, (), (bd, cld, pud, bcd, clcd, pucd, be, cle, pue))

// bdar: increase of the damage with each hit on the same monster, up to maxdar. nsspp: chance of a stun.
// nsspd is only shown: boxer_stun_debuff.cpp sets the duration of the stun
struct ConstantsBoxerFactor {
  int bd = 75, cld = 25, pud = 45;
  float bdar = 0.4f, cldar = 0.04f, pudar = 0.05f, maxdar = 20, nsspp = 0.03f, nsspd = 1.5f;
};
BOOST_DESCRIBE_STRUCT(ConstantsBoxerFactor, (), (bd, cld, pud, bdar, cldar, pudar, maxdar, nsspp, nsspd))

// bsur, bdar: increase of the speed and of the damage by filled lines. hm: with two filled lines, the damage
// is multiplied by this and by the number of pips
struct ConstantsCrossFactor {
  int bd = 60, cld = 10, pud = 20;
  float bsur = 1.2f, clsur = 0.2f, pusur = 0.2f, bdar = 2, pudar = 0.3f, cldar = 0.25f;
  std::int64_t hm = 5;
};
BOOST_DESCRIBE_STRUCT(ConstantsCrossFactor, (), (bd, cld, pud, bsur, clsur, pusur, bdar, pudar, cldar, hm))

// With 1, 4 or 7 Digitals on the board, bsur is the increase of the speed, and bsd the damage around the
// target. nsbsf: factor of the damage with nsbscdc (1, 4 or 7) Digitals, for those with at least nsbsmml pips
struct ConstantsDigitalFactor {
  int bd = 30, cld = 10, pud = 10, bsd = 30, clsd = 10, pusd = 10;
  float bsur = 1.5f, clsur = 0, pusur = 0, nsbsf = 3;
  int nsbsmml = 4, nsbscdc = 7;
};
BOOST_DESCRIBE_STRUCT(ConstantsDigitalFactor, (),
                      (bd, cld, pud, bsd, clsd, pusd, bsur, clsur, pusur, nsbsf, nsbsmml, nsbscdc))

// npd, fpd, spd: duration of the slow, fast and critical phase. fct, sct: like `bc`, in the last two phases.
// Skill: ctncr is the decrease of npd, ctr2p the chance that the critical phase repeats
struct ConstantsSolarWindFactor {
  int bd = 30, cld = 2, pud = 40;
  float fct = 0.1f, sct = 0.1f, npd = 6, fpd = 3.5f, spd = 1.5f, ctncr = 0.5f, ctr2p = 0.3f;
};
BOOST_DESCRIBE_STRUCT(ConstantsSolarWindFactor, (), (bd, cld, pud, fct, sct, npd, fpd, spd, ctncr, ctr2p))

// bdrr: decrease of the damage with each bounce, unless the throw was critical. nscur: added critical chance,
// with at least nsmml pips
struct ConstantsBoomerangFactor {
  int bd = 600, cld = 150, pud = 600;
  float bdrr = 0.5f, cldrr = -0.005f, pudrr = -0.01f, nscur = 0.2f;
  int nsmml = 3;
};
BOOST_DESCRIBE_STRUCT(ConstantsBoomerangFactor, (), (bd, cld, pud, bdrr, cldrr, pudrr, nscur, nsmml))

// Damage to fast monsters is multiplied by 1 + (nsscf * speed / normal speed - 1) * (1 + bdar).
// If the monster survives and another one is close behind it, nsprr is the decrease of the damage to both,
// and nspp the chance that the shot flies on to the other
struct ConstantsRailgunFactor {
  int bd = 400, cld = 150, pud = 400;
  float bdar = 0, pudar = 0.5f, cldar = 0.25f, nsscf = 2, nspp = 0.7f, nsprr = 0.1f;
};
BOOST_DESCRIBE_STRUCT(ConstantsRailgunFactor, (), (bd, cld, pud, bdar, pudar, cldar, nsscf, nspp, nsprr))

// badr: part of a monster's remaining hit points that a satellite takes. brp: time of a full turn
struct ConstantsReactorFactor {
  int bd = 50, cld = 5, pud = 40;
  float badr = 0.04f, puadr = 0.005f, cladr = 0.002f, brp = 6.2f, purp = -0.8f;
};
BOOST_DESCRIBE_STRUCT(ConstantsReactorFactor, (), (bd, cld, pud, badr, puadr, cladr, brp, purp))

using ConstantsRedCrossFactor = ConstantsCrossFactor;

// bsppp: summon points for each pip when the die is merged, removed or replaced
struct ConstantsSoulFactor {
  int bsppp = 100, clsppp = 0, pusppp = 10;
};
BOOST_DESCRIBE_STRUCT(ConstantsSoulFactor, (), (bsppp, clsppp, pusppp))

// nssp: chance of a special mine. nssdf: factor of its damage. nssbdf: further factor for bosses
struct ConstantsLandmineFactor {
  int bd = 1100, cld = 300, pud = 1100;
  float nssp = 0.1f, nssdf = 3, nssbdf = 2;
};
BOOST_DESCRIBE_STRUCT(ConstantsLandmineFactor, (), (bd, cld, pud, nssp, nssdf, nssbdf))

// bbd: time for which a block stays. bbi: time between two blocks
struct ConstantsBlockFactor {
  int bd = 40, cld = 5, pud = 10;
  float bbd = 4, clbd = 0.4f, pubd = 0.4f, bbi = 10, clbi = -0.1f, pubi = -0.1f;
};
BOOST_DESCRIBE_STRUCT(ConstantsBlockFactor, (), (bd, cld, pud, bbd, clbd, pubd, bbi, clbi, pubi))

// bpd: duration of the fast phase
struct ConstantsTyphoonFactor {
  int bd = 25, cld = 5, pud = 30;
  float bpd = 3, clpd = 0.3f, pupd = 0.3f;
};
BOOST_DESCRIBE_STRUCT(ConstantsTyphoonFactor, (), (bd, cld, pud, bpd, clpd, pupd))

// drr: decrease of the damage in each second, down to a tenth
struct ConstantsThermoFactor {
  int bd = 500, cld = 50, pud = 100;
  float drr = 0.01f;
};
BOOST_DESCRIBE_STRUCT(ConstantsThermoFactor, (), (bd, cld, pud, drr))

// bcd: damage to each monster that the lightning strikes. The first one also gets bd
struct ConstantsTeslaFactor {
  int bd = 99, cld = 33, pud = 66, bcd = 150, clcd = 15, pucd = 150;
};
BOOST_DESCRIBE_STRUCT(ConstantsTeslaFactor, (), (bd, cld, pud, bcd, clcd, pucd))

// bdcr: chance that a hit kills at once, except for bosses
struct ConstantsSniperFactor {
  float bdcr = 0.04f, cldcr = 0.002f, pudcr = 0.005f;
};
BOOST_DESCRIBE_STRUCT(ConstantsSniperFactor, (), (bdcr, cldcr, pudcr))

// bld: damage of a beam. bldu: its duration
struct ConstantsLaserFactor {
  int bld = 400, clld = 100, puld = 200;
  float bldu = 1, clldu = 0.05f, puldu = 0.2f;
};
BOOST_DESCRIBE_STRUCT(ConstantsLaserFactor, (), (bld, clld, puld, bldu, clldu, puldu))

// bmad: damage that is added gradually. btime: time until all of it is added
struct ConstantsInfernoFactor {
  int bd = 35, cld = 7, pud = 5, bmad = 160, clmad = 17, pumad = 25;
  float btime = 120;
};
BOOST_DESCRIBE_STRUCT(ConstantsInfernoFactor, (), (bd, cld, pud, bmad, clmad, pumad, btime))

// bdar, bsur: increase of the damage and of the speed with each connected Circuit
struct ConstantsCircuitFactor {
  int bd = 256, cld = 16, pud = 64;
  float bdar = 0.02f, cldar = 0.002f, pudar = 0.01f, bsur = 0.002f, clsur = 0.002f, pusur = 0.02f;
};
BOOST_DESCRIBE_STRUCT(ConstantsCircuitFactor, (), (bd, cld, pud, bdar, cldar, pudar, bsur, clsur, pusur))

// bct: repair time. bgsp: summon points for replacing a die. brk: whether this also hits adjacent obstacles
struct ConstantsArchitectFactor {
  float bc = 1.5f, clc = 0, puc = 0;
  int bd = 300, cld = 100, pud = 100;
  float bct = 12, clct = -0.9f, puct = -1;
  int bgsp = 30, clgsp = 5, pugsp = 10;
  bool brk = true;
};
BOOST_DESCRIBE_STRUCT(ConstantsArchitectFactor, (),
                      (bc, clc, puc, bd, cld, pud, bct, clct, puct, bgsp, clgsp, pugsp, brk))

// bsir: increase of the monsters' speed for each pip. `mmsir` in ConstantsGeneral is the maximum
struct ConstantsFloodFactor {
  float bsir = 0.04f, clsir = 0.005f, pusir = 0.01f;
};
BOOST_DESCRIBE_STRUCT(ConstantsFloodFactor, (), (bsir, clsir, pusir))

// fd, nd: time until the ghost reaches the first die, and each further one
struct ConstantsRebuilderFactor {
  int bd = 99, cld = 11, pud = 33;
  float fd = 0.8f, nd = 0.4f;
};
BOOST_DESCRIBE_STRUCT(ConstantsRebuilderFactor, (), (bd, cld, pud, fd, nd))

// aakt: time until the shuriken reaches the die
struct ConstantsNinjaFactor {
  int bd = 10, cld = 10, pud = 10;
  float aakt = 1.5f;
};
BOOST_DESCRIBE_STRUCT(ConstantsNinjaFactor, (), (bd, cld, pud, aakt))

// bect: time between two slow effects. bse is only shown: blizzard_debuff.cpp sets the effect of each pip
struct ConstantsBlizzardFactor {
  int bd = 40, cld = 5, pud = 10;
  float bse = 0.05f, clse = 0.005f, puse = 0.01f, bect = 8, clect = 0, puect = -0.05f;
};
BOOST_DESCRIBE_STRUCT(ConstantsBlizzardFactor, (), (bd, cld, pud, bse, clse, puse, bect, clect, puect))

// bsur: factor of the speed while no Solo is beside it. bdar: increase of the damage with each other Solo.
// Skill: active for nssrd, then inactive for nssrc; adds nssrcir to the critical chance of diagonal Solos.
// clc and puc have no effect in battles
struct ConstantsSoloFactor {
  float bc = 1.2f, clc = 0, puc = 0;
  int bd = 300, cld = 100, pud = 100;
  float bsur = 1.8f, clsur = 0, pusur = 0.1f, bdar = 1.5f, cldar = 0, pudar = 0.3f, nssrd = 3, nssrc = 7,
        nssrcir = 0.05f;
};
BOOST_DESCRIBE_STRUCT(ConstantsSoloFactor, (),
                      (bc, clc, puc, bd, cld, pud, bsur, clsur, pusur, bdar, cldar, pudar, nssrd, nssrc,
                       nssrcir))

// prob1, prob2, prob3: added to the chance of 1, 2 and 3 pips, and subtracted from that of 7, 6 and 5
struct ConstantsLuckyFactor {
  float prob1 = 0.1f, prob2 = 0.075f, prob3 = 0.05f;
};
BOOST_DESCRIBE_STRUCT(ConstantsLuckyFactor, (), (prob1, prob2, prob3))

// bdar: increase of the damage with each connected Magnet. bsur, hm: increase of the speed and factor of the
// damage if it is connected on all four sides
struct ConstantsMagnetFactor {
  int bd = 80, cld = 10, pud = 20;
  float bsur = 1.4f, clsur = 0.2f, pusur = 0.2f, bdar = 2, pudar = 0.3f, cldar = 0.25f;
  std::int64_t hm = 3;
};
BOOST_DESCRIBE_STRUCT(ConstantsMagnetFactor, (), (bd, cld, pud, bsur, clsur, pusur, bdar, pudar, cldar, hm))

// baur: chance that a second die gets a pip too
struct ConstantsBlenderFactor {
  float bc = 1, clc = 0, puc = 0;
  int bd = 150, cld = 30, pud = 30;
  float baur = 0.22f, claur = 0.04f, puaur = 0.01f;
};
BOOST_DESCRIBE_STRUCT(ConstantsBlenderFactor, (), (bc, clc, puc, bd, cld, pud, baur, claur, puaur))

struct ConstantsTowers {
  ConstantsComboFactor combo;
  ConstantsComboIIFactor comboii;
  ConstantsBoxerFactor boxer;
  ConstantsCrossFactor cross;
  ConstantsDigitalFactor digital;
  ConstantsSolarWindFactor solarWind;
  ConstantsBoomerangFactor boomerang;
  ConstantsRailgunFactor railgun;
  ConstantsReactorFactor reactor;
  ConstantsRedCrossFactor redCross;
  ConstantsSoulFactor soul;
  ConstantsLandmineFactor landmine;
  ConstantsBlockFactor block;
  ConstantsTyphoonFactor typhoon;
  ConstantsThermoFactor thermo;
  ConstantsTeslaFactor tesla;
  ConstantsSniperFactor sniper;
  ConstantsLaserFactor laser;
  ConstantsInfernoFactor inferno;
  ConstantsCircuitFactor circuit;
  ConstantsArchitectFactor architect;
  ConstantsFloodFactor flood;
  ConstantsRebuilderFactor rebuilder;
  ConstantsNinjaFactor ninja;
  ConstantsBlizzardFactor blizzard;
  ConstantsSoloFactor solo;
  ConstantsLuckyFactor lucky;
  ConstantsMagnetFactor magnet;
  ConstantsBlenderFactor blender;
};
BOOST_DESCRIBE_STRUCT(ConstantsTowers, (),
                      (combo, comboii, boxer, cross, digital, solarWind, boomerang, railgun, reactor,
                       redCross, soul, landmine, block, typhoon, thermo, tesla, sniper, laser, inferno,
                       circuit, architect, flood, rebuilder, ninja, blizzard, solo, lucky, magnet, blender))

}  // namespace Viza
