#include "battle/core/towers/kinds/pattern_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Shoots faster while no other Solo is next to it. Does more damage the more Solos are on the board.
class Solo : public PatternTower<ConstantsSoloFactor> {
 public:
  Solo() : PatternTower(Tuning().towers.solo) {}

 private:
  static constexpr int MAX_SOLO_TOWER_COUNT = 8;

  TowerStats Stats() const override {
    return {tdFactor.bc, tdFactor.clc, tdFactor.puc, tdFactor.bd, tdFactor.cld, tdFactor.pud};
  }
  AdditionalStat AdditionalAlpha() const override {
    constexpr float kMaxOtherSolos = MAX_SOLO_TOWER_COUNT - 1;
    return MakeStat(AdditionalType::MaxDamageAddRate,
                    UpgradeValue{kMaxOtherSolos * tdFactor.bdar, kMaxOtherSolos * tdFactor.cldar,
                                 kMaxOtherSolos * tdFactor.pudar},
                    Unit::Percent);
  }
  std::vector<TowerSkill> TowerSkills() const override {
    return {
        {3,
         NormalTowerSkillType::SoloRampage,
         {{tdFactor.nssrd, Unit::Float}, {tdFactor.nssrc, Unit::Float}, {tdFactor.nssrcir, Unit::Percent}}}};
  }
  TowerDotType GetTowerDotType() const override { return TowerDotType::Solo; }
  VizaLook Look() const override {
    return {.strong = _isStrongMode,
            .skillActive = IsRampageActive(),
            .litLampCount = _soloTowerCount,
            .lampCount = MAX_SOLO_TOWER_COUNT,
            .pulsesPerSecond = _isStrongMode ? GetAnimatorSpeed() / 2 : 0};
  }

  void OnVizaFieldUpdated() override {
    const int row = fieldPosition.x, column = fieldPosition.y;
    _soloTowerCount = static_cast<int>(
        std::ranges::count_if(player->VizaField.VizaSlots(), [this](const VizaField::Slot& slot) {
          return slot.viza && slot.viza->vizaType == vizaType;  // including those that aren't ready
        }));
    const auto beside = fieldPosition.GetNSEW();
    SetStrongMode(!IsCreatedAndReady() ||
                  std::ranges::none_of(beside, [this](FieldPosition at) { return FindSameTypeAt(at); }));
    m_diagonalSolos.clear();
    for (const FieldPosition at : {FieldPosition{row - 1, column - 1}, FieldPosition{row - 1, column + 1},
                                   FieldPosition{row + 1, column - 1}, FieldPosition{row + 1, column + 1}})
      if (FindSameTypeAt(at)) m_diagonalSolos.push_back(at);
  }

  void SetStrongMode(bool isOn) { _isStrongMode = isOn; }
  /// Returns a speed factor for its pulse, which grows with the number of Solos.
  float GetAnimatorSpeed() const {
    static constexpr std::array<float, MAX_SOLO_TOWER_COUNT> kSpeeds{1.8f, 2,    2.2f, 2.5f,
                                                                     2.9f, 3.4f, 4,    4.7f};
    return kSpeeds[static_cast<std::size_t>(std::clamp(_soloTowerCount, 1, MAX_SOLO_TOWER_COUNT) - 1)];
  }

  std::int64_t GetDamage(int powerUp) const override {
    const std::int64_t damage = PatternTower::GetDamage(powerUp);
    const int others = std::min(_soloTowerCount, MAX_SOLO_TOWER_COUNT) - 1;
    const float rate = others < 1 ? 0 : GetDamageIncreaseRate(powerUp) * static_cast<float>(others);
    return damage + static_cast<std::int64_t>(static_cast<float>(damage) * rate);
  }
  float GetRealCoolTime(int powerUp) const override {
    return tdFactor.bc / (_isStrongMode ? GetSpeedUpRate(powerUp) : 1);
  }

  /// Whether its skill is active: for some seconds in each period, while no other Solo is next to it. The
  /// skill gives a buff to diagonally adjacent Solos.
  bool IsRampageActive() const {
    if (!IsCreatedAndReady() || !_isStrongMode || !HasSkill(NormalTowerSkillType::SoloRampage)) return false;
    const int age = GetBattle().GSM->GameTimestamp() - creationServerTimestamp;
    const float second = std::fmod(static_cast<float>(age) / 1000, tdFactor.nssrc + tdFactor.nssrd);
    return second >= 0 && second <= tdFactor.nssrd;
  }
  void ApplyStaticBuff() override {
    if (m_diagonalSolos.empty() || !IsRampageActive()) return;
    for (const FieldPosition at : m_diagonalSolos)
      player->VizaField.FindSlot(at)->buff.AddBuffInThisFrame(SlotBuffType::CriticalRateUp, tdFactor.nssrcir);
  }

  int _soloTowerCount = 1;
  bool _isStrongMode = false;
  /// Positions of diagonally adjacent Solos.
  boost::container::static_vector<FieldPosition, 4> m_diagonalSolos;
};
const TowerFactory::Registration<Solo> s_solo{VizaType::Solo};

}  // namespace
}  // namespace Viza
