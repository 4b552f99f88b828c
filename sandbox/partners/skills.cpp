/*
 * Stores which of a partner's skills are locked and where each one is placed, then sends the
 * client the main data or the skills, whichever changed.
 */
#include "player/CharacterData.h"
#include "protocol/arts.h"
#include "protocol/ids.h"
#include "sandbox/partners/parts.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

void LockSkills(Visit& visit, const TosSuoDingDaoLvSkill& ask, TocSuoDingDaoLvSkill&) {
  CharTotalData& partner = PartnerOf(visit, ask.index);
  // The new list replaces the old one, so a skill that is left out is no longer in it.
  partner.mainData->suodingArray = ask.skillids;
  PushMain(visit, partner);
}

// The player chooses the places of a partner's skills. No two can have the same place.
void PlaceSkills(Visit& visit, const TosDaoLvSkillShangZhen& ask, TocDaoLvSkillShangZhen&) {
  CharTotalData& partner = PartnerOf(visit, ask.index);
  // Works on a copy, because a refusal halfway through the loop must leave the partner unchanged.
  std::vector<CharLearnedSkillData> skills = partner.skills;
  std::vector<int32_t> places;
  for (const DaoLvSkillData& placed : ask.skills) {
    const bool isPlace = placed.pos >= 0 && placed.pos < CharacterData::equipSkillMax;
    // If two entries ask for place 0, the second finds it in `places` and the whole request is
    // refused.
    if (!isPlace || std::ranges::count(places, placed.pos)) throw Refusal{RET_FAIL};
    places.push_back(placed.pos);
    Find(skills, &CharLearnedSkillData::skillID, placed.configID, RET_SKILL_SKILLNOTLEARNED).pos =
        placed.pos;
  }
  // This copy must come before the next line, which moves `skills` away.
  partner.skills = skills;
  PushSkills(visit, partner, VQPACKAGEUPDATETYPE_UPDATE, std::move(skills));
}

}  // namespace

void PushSkills(Visit& visit, const CharTotalData& partner, CmdPackageUpdateType type,
                std::vector<CharLearnedSkillData> skills) {
  visit.Push(TocUpdateCharInfo{
      .Updatetype = type, .charIndex = partner.mainData->id, .skills = std::move(skills)});
}

void AnswerPartnerSkills(GameServer& server) {
  server.On(LockSkills);
  server.On(PlaceSkills);
}
