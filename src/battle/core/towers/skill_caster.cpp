#include "battle/core/towers/skill_caster.h"

#include "battle/core/battle.h"

namespace Viza {

SkillImpl* ISkillCaster::GetFirstSkill(SkillCategory category) const {
  for (SkillImpl& skill : GetSkillsBySkillType(category)) return &skill;
  return nullptr;
}

void ISkillCaster::InitSkillTimeStamp(int timestamp, bool wasCast) {
  SkillImpl* skill = GetFirstActiveSkill();
  if (!skill) return;
  skill->LatestUsedTimeStamp = timestamp;
  if (!wasCast) return;
  skill->IsEffecting = true;
  AppliedSkill.push_back(skill);
}

bool ISkillCaster::CanUseSkill(const SkillImpl* skill, int castedTimestamp,
                               float toleranceMilliseconds) const {
  if (!skill || std::ranges::count(AppliedSkill, skill)) return false;
  const float coolTime = SkillHelper::SkillTimeValueAsTimeStampTick(
      skill->GetRealSkillCoolTime(CastPlayer().KingTowerSkillCooltimeDecreaseRate));
  return static_cast<float>(castedTimestamp) - skill->EndTimestamp() >= coolTime - toleranceMilliseconds;
}
bool ISkillCaster::CanUseSkillCheckStrictly(const SkillImpl* skill, int castedTimestamp) const {
  return CanUseSkill(skill, castedTimestamp, 0);
}

bool ISkillCaster::TryCastSkill(SkillImpl* skill, int castedTimestamp) {
  constexpr float allowSkillDelayTimestamp = 5000;
  if (!CanUseSkill(skill, castedTimestamp, allowSkillDelayTimestamp)) return false;
  Apply(*skill, castedTimestamp);
  if (CastPlayer().CanWrite(Writer::ByMember)) CastPlayer().OnUserUseSkill(*skill, castedTimestamp);
  return true;
}

void ISkillCaster::Apply(SkillImpl& skill, int castedTimestamp) {
  skill.OnApplied(*this);
  skill.LatestUsedTimeStamp = castedTimestamp;
  skill.IsEffecting = true;
  skill.wasCastUnderOtherMaster = !CastPlayer().battle.IsMaster();
  if (std::ranges::count(AppliedSkill, &skill) == 0) AppliedSkill.push_back(&skill);
}

void ISkillCaster::RecastUnconfirmedSkill(int maxAgeMilliseconds) {
  SkillImpl* skill = GetFirstActiveSkill();
  const int now = CastPlayer().battle.GSM->GameTimestamp();
  if (skill && skill->wasCastUnderOtherMaster && now - skill->LatestUsedTimeStamp < maxAgeMilliseconds)
    Apply(*skill, now);
}

void ISkillCaster::FinishExpiredSkill() {
  const auto now = static_cast<float>(CastPlayer().battle.GSM->GameTimestamp());
  std::erase_if(AppliedSkill, [=](SkillImpl* skill) {
    if (skill->EndTimestamp() >= now) return false;
    skill->OnFinished();
    skill->IsEffecting = false;
    return true;
  });
}

void ISkillCaster::UpdateSkills() {
  if (AppliedSkill.empty()) return;
  FinishExpiredSkill();
  if (!CastPlayer().battle.IsMaster()) return;
  for (const SkillImpl* skill : AppliedSkill)
    if (skill->data.SkillEffectType == SkillEffectType::SlotBuff)
      CastPlayer().AddTowerSkillSlotBuffInThisFrame(skill->data.SlotBuffType, skill->SkillValue);
}

}  // namespace Viza
