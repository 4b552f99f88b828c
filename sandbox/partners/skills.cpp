#include "player/CharacterData.h"
#include "protocol/arts.h"
#include "protocol/ids.h"
#include "sandbox/partners/parts.h"

using namespace GameServerMessage;
using namespace QuorinProto;

void PushSkills(Visit& visit, const CharTotalData& partner, CmdPackageUpdateType type,
                std::vector<CharLearnedSkillData> skills) {
  visit.Push(TocUpdateCharInfo{
      .Updatetype = type, .charIndex = partner.mainData->id, .skills = std::move(skills)});
}

namespace {

void LockSkills(Visit& visit, const TosSuoDingDaoLvSkill& ask, TocSuoDingDaoLvSkill&) {
  CharTotalData& partner = PartnerOf(visit, ask.index);
  partner.mainData->suodingArray = ask.skillids;
  PushMain(visit, partner);
}

// Puts a partner's skills into the slots from which he uses them in fights.
void PlaceSkills(Visit& visit, const TosDaoLvSkillShangZhen& ask, TocDaoLvSkillShangZhen&) {
  CharTotalData& partner = PartnerOf(visit, ask.index);
  std::vector<CharLearnedSkillData> skills = partner.skills;
  std::vector<int32_t> taken;
  for (const DaoLvSkillData& wish : ask.skills) {
    const int32_t slot = wish.pos;
    const bool exists = slot >= 0 && slot < CharacterData::equipSkillMax;
    if (!exists || std::ranges::count(taken, slot)) throw Refusal{RET_FAIL};
    taken.push_back(slot);
    CharLearnedSkillData& skill =
        Find(skills, &CharLearnedSkillData::skillID, wish.configID, RET_SKILL_SKILLNOTLEARNED);
    skill.pos = slot;
  }
  partner.skills = skills;
  PushSkills(visit, partner, VQPACKAGEUPDATETYPE_UPDATE, std::move(skills));
}

}  // namespace

void AnswerPartnerSkills(GameServer& server) {
  server.On(LockSkills);
  server.On(PlaceSkills);
}
