#include "battle/scene/wave_report.h"

#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "engine/format.h"
#include "engine/json.h"
#include "online/rooms/room_client.h"
#include "player/backend/game_component.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"

namespace Viza {

// The structures of the reports. Their member names appear in the JSON text.

struct HandTower {
  std::string n;  // tower kind
  int c;          // class level
  int pl, pc;     // power-up level, and the cost of the next one
};
BOOST_DESCRIBE_STRUCT(HandTower, (), (n, c, pl, pc))

struct FieldTower {
  int x, y;
  std::string n;
  int dc;              // pips
  std::string tb, sb;  // active buffs of the die and of its slot
  double s;            // state specific to the kind
};
BOOST_DESCRIBE_STRUCT(FieldTower, (), (x, y, n, dc, tb, sb, s))

struct PlayerSnapshot {
  std::string id;
  int sp, sc, hp;
  int c1, c2;      // combo counters
  std::string kn;  // the king; `kc` is its class level
  int kc;
  std::vector<HandTower> ht;
};
BOOST_DESCRIBE_STRUCT(PlayerSnapshot, (), (id, sp, sc, hp, c1, c2, kn, kc, ht))

template <class Side>
struct Snapshot {
  int r = 2;      // version of the format
  std::string i;  // name of the room
  int w, g;       // wave, and milliseconds on the battle's clock
  Side p, o;
  BOOST_DESCRIBE_CLASS(Snapshot, (), (r, i, w, g, p, o), (), ())
};

static PlayerSnapshot GetPlayerDataShort(const Player& side) {
  PlayerSnapshot snapshot{.id = side.UserId(),
                          .sp = side.SP(),
                          .sc = side.SCost,
                          .hp = side.HP,
                          .c1 = side.Combo,
                          .c2 = side.ComboII,
                          .kn = std::string(NameOf(side.KingType)),
                          .kc = side.GetKingTowerClassLevel(),
                          .ht = {}};
  for (int slot = 0; slot < Constants::handVizaCount; ++slot) {
    const VizaType type = side.GetVizaType(slot);
    const int powerUp = side.HandPowerUp.At(slot);
    if (type == VizaType::None || powerUp == 0) continue;
    snapshot.ht.push_back(
        {std::string(NameOf(type)), side.GetVizaClassLevel(type), powerUp, side.GetPowerUpCost(slot)});
  }
  return snapshot;
}

// ---- The detailed snapshot

/// Returns "Name;value" for each value that `isActive` accepts, separated by "|".
template <class Type, class Values, class IsActive>
static std::string FormatBuffs(const Values& values, IsActive isActive) {
  std::string text;
  for (std::size_t i = 0; i < values.size(); ++i) {
    if (!isActive(values[i])) continue;
    if (!text.empty()) text += '|';
    text += Format("{0};{1}", NameOf(static_cast<Type>(i)), values[i]);
  }
  return text;
}

/// Returns a side's detailed snapshot as JSON. Also resets the damage that the side has recorded since the
/// last snapshot.
static std::string GetPlayerData(Player& side) {
  std::vector<FieldTower> towers;
  for (const VizaField::Slot& slot : side.VizaField.VizaSlots()) {
    if (!slot.viza) continue;
    towers.push_back(
        {slot.position.x, slot.position.y, std::string(NameOf(slot.viza->vizaType)), slot.viza->dotCount,
         FormatBuffs<VizaBuffType>(slot.viza->vizaBuff.GetAllBuffs(),
                                   [](int start) { return start != VizaBuff::kNoTime; }),
         FormatBuffs<SlotBuffType>(slot.buff.GetAllBuffs(), [](float value) { return value != 0; }),
         slot.viza->State()});
  }
  auto record = std::get<JsonObject>(ToJson(GetPlayerDataShort(side)));
  record.members.insert(record.members.begin() + 1,
                        {"dmg", side.MonsterManager.DPSCalculator.FlushDamageRecord()});
  record.Add("ft", ToJson(towers));
  return WriteJsonText(record);
}

// ---- The report

template <class Side>
static Snapshot<Side> MakeSnapshot(const Battle& battle, Side player, Side opponent) {
  return {.i = RoomClient::Instance().CurrentRoom()->Name(),
          .w = battle.GSM->gameStateInfo.waveRound,
          .g = battle.GSM->GameTimestamp(),
          .p = std::move(player),
          .o = std::move(opponent)};
}

void OnWaveChanged(Battle& battle) {
  if (battle.gameType != GameType::Online) return;
  const int wave = battle.GSM->gameStateInfo.waveRound;
  GameComponent::GameWave(
      battle.gameMode, wave,
      ToJson(MakeSnapshot(battle, GetPlayerDataShort(battle.Player), GetPlayerDataShort(battle.Opponent))));
  if (battle.gameMode != GameMode::Coop || (wave % 5 != 0 && wave <= 299)) return;
  // GetPlayerData also resets the damage that a side has recorded.
  GameComponent::CoopModeIntermission(
      WriteJson(MakeSnapshot(battle, GetPlayerData(battle.Player), GetPlayerData(battle.Opponent))));
}

}  // namespace Viza
