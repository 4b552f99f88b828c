#include "sandbox/home/home.h"

#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/home.h"
#include "config/skill.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "rules/essence.h"
#include "rules/practice.h"
#include "rules/servant.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/growth.h"

using namespace GameServerMessage;
using namespace QuorinProto;

void TellHome(Visit& visit, HomePart part) {
  TocUpdateJiaYuanInfo& home = visit.player.Of<TocUpdateJiaYuanInfo>();
  home.type = int32_t(part);
  visit.Push(home);
}

namespace {

// Returns the cultivation that one rest on the bed brings. The player's best technique adds most.
int64_t GainOfBed(const CsvManager& tables, const Player& player) {
  int32_t best = 0, sum = 0;
  for (const DongFuData& known : player.Of<TocUpdateDongFuActiveInfo>().infos) {
    const DongfuData* method = tables.dongfuData.Find(known.id);
    if (!known.bActive || !method || method->type != DongfuType::XiuLian) continue;
    best = std::max(best, method->xiuwei);
    sum += method->xiuwei;
  }
  return BedGain(best, sum - best, player.props->JingjieLevel, RootOf(tables, player));
}

HanYuChuangInfo& BedOf(const Visit& visit) {
  return *visit.player.Of<TocUpdateJiaYuanInfo>().hanyuchuang;
}

// The player lies down on his bed of cold jade, where he gains cultivation points.
void RestOnBed(Visit& visit, const TosJiaYuanOP&, TocJiaYuanOP&) {
  HanYuChuangInfo& bed = BedOf(visit);
  const bool isResting = bed.startTime != 0;
  if (isResting || bed.leftTimes < 1 || GainOfBed(visit.server.tables, visit.player) < 1)
    throw Refusal{RET_FAIL};
  --bed.leftTimes;
  bed.startTime = int32_t(visit.server.now());
  TellHome(visit, HomePart::Bed);
}

// Gives the player the cultivation points for his rest, if it has been long enough.
void GetUpFromBed(Visit& visit, const TosJiaYuanOP&, TocJiaYuanOP&) {
  HanYuChuangInfo& bed = BedOf(visit);
  if (!bed.startTime || visit.server.now() < bed.startTime + secondsOnBed)
    throw Refusal{RET_DONGFU_NOTENOUGHTIME};
  bed.startTime = 0;
  TellHome(visit, HomePart::Bed);
  visit.Gain(VQPROPTYPE_XIUWEI, GainOfBed(visit.server.tables, visit.player));
}

// Returns the cultivation points that a point of essence costs: fewer with a good spirit root.
int64_t PriceOfEssence(const CsvManager& tables, const Player& player) {
  constexpr int32_t whole = 10'000;
  const LingGenData* root = RootOf(tables, player);
  const int32_t discount = root ? root->xianYuanRate : 0;
  return cultivationPerEssence * int64_t{whole - discount} / whole;
}

// Immortals turn cultivation points into the essence that they need for the next realm.
void CondenseEssence(Visit& visit, const TosJiaYuanOP& ask, TocJiaYuanOP& reply) {
  const CsvManager& tables = visit.server.tables;
  const int32_t choice = ask.params.empty() ? 0 : ask.params[0];  // in essencePortions, from 1
  if (choice < 1 || choice > std::ssize(essencePortions)) throw Refusal{RET_FAIL};
  CharMainData& hero = *visit.player.chars.at(0).mainData;
  const JingJieData& realm = tables.jingJieData[visit.player.props->JingjieLevel];
  const int32_t missing = realm.reqXianYuan - hero.xianyuan;
  if (missing < 1 || !tables.jingJieData.Find(realm.lv + 1)) throw Refusal{RET_OTHER3_MAXLEVEL};
  const int32_t amount = std::min(essencePortions[choice - 1], missing);
  visit.Pay(VQPROPTYPE_XIUWEI, PriceOfEssence(tables, visit.player) * amount);
  hero.xianyuan += amount;
  reply.params.push_back(amount);
  visit.Push(
      TocActorCharSingle{.charIndex = hero.id, .types = {CharacterPart::Main}, .mainData = hero});
}

// The player buys a servant, who can do some things for him without being asked.
void BuyServant(Visit& visit, const TosJiaYuanOP&, TocJiaYuanOP&) {
  auto& servant = visit.player.Of<TocUpdateJiaYuanInfo>().lingpu;
  if (servant) throw Refusal{RET_FAIL};
  const bool hasLevel = visit.MainCharacter().mainData->lv >= firstLevelWithServant;
  const bool hasRealm = visit.player.props->JingjieLevel >= firstRealmWithServant;
  if (!hasLevel && !hasRealm) throw Refusal{RET_LEVEL_NOT_ENOUGH};
  visit.Pay(VQPROPTYPE_DIAMOND, priceOfServant);
  servant = LingPuInfo{.lv = 1};
  TellHome(visit, HomePart::Servant);
}

void InstructServant(Visit& visit, const TosJiaYuanOP& ask, TocJiaYuanOP&) {
  auto& servant = visit.player.Of<TocUpdateJiaYuanInfo>().lingpu;
  if (!servant || ask.params.size() < 4) throw Refusal{RET_FAIL};
  servant->auToRongLian = ask.params[0];
  servant->auToHanYuChuang = ask.params[1];
  servant->quicFightAutoBuyTimesc = ask.params[2];
  servant->singleFubenAutoBuyTimes = ask.params[3];
  TellHome(visit, HomePart::Servant);
}

bool IsSkillIn(const CsvManager& tables, Craft craft, const CharLearnedSkillData& skill) {
  const Skill* level = tables.skillData.Find(skill.skillID);
  return level && level->skillPosTypeId == craft;
}

}  // namespace

int32_t LevelOf(const CsvManager& tables, const Player& player, Craft craft) {
  for (const CharLearnedSkillData& skill : player.chars.at(0).skills)
    if (IsSkillIn(tables, craft, skill)) return tables.skillData[skill.skillID].lv;
  return 0;
}

// Adds experience in a craft. Higher levels also require a certain realm of cultivation.
void Practise(Visit& visit, Craft craft, int32_t effort) {
  const CsvManager& tables = visit.server.tables;
  CharTotalData& hero = visit.MainCharacter();
  const auto skill = std::ranges::find_if(
      hero.skills, [&](const auto& each) { return IsSkillIn(tables, craft, each); });
  if (skill == hero.skills.end()) return;
  const Skill* level = tables.skillData.Find(skill->skillID);
  const Skill* next = tables.skillData.Find(level->nextSkillID);
  if (!next) return;  // there is nothing more to learn
  skill->exp += effort;
  while (next && skill->exp >= level->upExp &&
         visit.player.props->JingjieLevel >= next->jingjieLv) {
    skill->exp -= level->upExp;
    skill->skillID = next->id;
    level = next;
    next = tables.skillData.Find(level->nextSkillID);
  }
  // While the player's realm is too low for the next level, he can't gain more than it costs.
  skill->exp = next ? std::min(skill->exp, level->upExp) : 0;
  visit.Push(TocUpdateCharInfo{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                               .charIndex = hero.mainData->id,
                               .skills = {*skill}});
}

// Registers all that the server does about the player's home.
void AnswerHome(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    TocUpdateJiaYuanInfo& home = player.Of<TocUpdateJiaYuanInfo>();
    home.hanyuchuang = HanYuChuangInfo{.leftTimes = bedTimesADay};
    constexpr int32_t bambooScreen = 522;
    if (progress != Progress::Beginner && server.tables.inventory.Find(bambooScreen))
      home.jiajuIDs = {bambooScreen};
  });
  server.AtNewDay([](Player& player) {
    if (auto& bed = player.Of<TocUpdateJiaYuanInfo>().hanyuchuang) bed->leftTimes = bedTimesADay;
  });
  server.AtLogin([](Visit& visit) { TellHome(visit, HomePart::All); });
  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosJiaYuanOP::type, operation, answer);
  };
  on(HomeOp::StartBed, RestOnBed);
  on(HomeOp::CollectBed, GetUpFromBed);
  on(HomeOp::CondenseEssence, CondenseEssence);
  on(HomeOp::UnlockServant, BuyServant);
  on(HomeOp::SetServant, InstructServant);
}
