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

// Returns how much cultivation the player gains from one rest on his bed of cold jade.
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

void AnswerBed(GameServer& server) {
  server.On(&TosJiaYuanOP::type, HomeOp::StartBed,
            [&server](Visit& visit, const TosJiaYuanOP&, TocJiaYuanOP&) {
              HanYuChuangInfo& bed = *visit.player.Of<TocUpdateJiaYuanInfo>().hanyuchuang;
              if (bed.startTime || bed.leftTimes < 1 || GainOfBed(server.tables, visit.player) < 1)
                throw Refusal{RET_FAIL};
              --bed.leftTimes;
              bed.startTime = int32_t(server.now());
              TellHome(visit, HomePart::Bed);
            });
  server.On(&TosJiaYuanOP::type, HomeOp::CollectBed,
            [&server](Visit& visit, const TosJiaYuanOP&, TocJiaYuanOP&) {
              HanYuChuangInfo& bed = *visit.player.Of<TocUpdateJiaYuanInfo>().hanyuchuang;
              if (!bed.startTime || server.now() < bed.startTime + secondsOnBed)
                throw Refusal{RET_DONGFU_NOTENOUGHTIME};
              bed.startTime = 0;
              TellHome(visit, HomePart::Bed);
              visit.Gain(VQPROPTYPE_XIUWEI, GainOfBed(server.tables, visit.player));
            });
}

// Immortals turn cultivation points into essence, which they need for the next realm.
void AnswerEssence(GameServer& server) {
  server.On(&TosJiaYuanOP::type, HomeOp::CondenseEssence,
            [&server](Visit& visit, const TosJiaYuanOP& ask, TocJiaYuanOP& reply) {
              const int32_t kind = ask.params.empty() ? 0 : ask.params[0];
              if (kind < 1 || kind > std::ssize(essencePortions)) throw Refusal{RET_FAIL};
              CharMainData& hero = *visit.player.chars.at(0).mainData;
              const JingJieData& realm =
                  server.tables.jingJieData[visit.player.props->JingjieLevel];
              const int32_t room = realm.reqXianYuan - hero.xianyuan;
              // Essence is only needed for reaching the next realm, so a player in the highest
              // realm can't get any.
              if (room < 1 || !server.tables.jingJieData.Find(realm.lv + 1))
                throw Refusal{RET_OTHER3_MAXLEVEL};
              const LingGenData* root = RootOf(server.tables, visit.player);
              const int64_t each = cultivationPerEssence *
                                   int64_t{10'000 - (root ? root->xianYuanRate : 0)} / 10'000;
              const int32_t amount = std::min(essencePortions[kind - 1], room);
              visit.Pay(VQPROPTYPE_XIUWEI, each * amount);
              hero.xianyuan += amount;
              reply.params.push_back(amount);
              visit.Push(TocActorCharSingle{
                  .charIndex = hero.id, .types = {CharacterPart::Main}, .mainData = hero});
            });
}

}  // namespace

int32_t LevelOf(const CsvManager& tables, const Player& player, Craft craft) {
  for (const CharLearnedSkillData& learned : player.chars.at(0).skills)
    if (const Skill* row = tables.skillData.Find(learned.skillID);
        row && row->skillPosTypeId == craft)
      return row->lv;
  return 0;
}

void Practise(Visit& visit, Craft craft, int32_t effort) {
  const auto& skills = visit.server.tables.skillData;
  for (CharLearnedSkillData& learned : visit.Character(1).skills) {
    const Skill* row = skills.Find(learned.skillID);
    if (!row || row->skillPosTypeId != craft) continue;
    const Skill* next = skills.Find(row->nextSkillID);
    if (!next) return;
    learned.exp += effort;
    while (next && learned.exp >= row->upExp &&
           visit.player.props->JingjieLevel >= next->jingjieLv) {
      learned.exp -= row->upExp;
      learned.skillID = next->id;
      row = next;
      next = skills.Find(row->nextSkillID);
    }
    learned.exp = next ? std::min(learned.exp, row->upExp) : 0;
    return visit.Push(TocUpdateCharInfo{
        .Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .charIndex = 1, .skills = {learned}});
  }
}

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
  AnswerBed(server);
  AnswerEssence(server);

  server.On(&TosJiaYuanOP::type, HomeOp::UnlockServant,
            [](Visit& visit, const TosJiaYuanOP&, TocJiaYuanOP&) {
              auto& servant = visit.player.Of<TocUpdateJiaYuanInfo>().lingpu;
              if (servant) throw Refusal{RET_FAIL};
              if (visit.Character(1).mainData->lv < firstLevelWithServant &&
                  visit.player.props->JingjieLevel < firstRealmWithServant)
                throw Refusal{RET_LEVEL_NOT_ENOUGH};
              visit.Pay(VQPROPTYPE_DIAMOND, priceOfServant);
              servant = LingPuInfo{.lv = 1};
              TellHome(visit, HomePart::Servant);
            });
  server.On(&TosJiaYuanOP::type, HomeOp::SetServant,
            [](Visit& visit, const TosJiaYuanOP& ask, TocJiaYuanOP&) {
              auto& servant = visit.player.Of<TocUpdateJiaYuanInfo>().lingpu;
              if (!servant || ask.params.size() < 4) throw Refusal{RET_FAIL};
              servant->auToRongLian = ask.params[0];
              servant->auToHanYuChuang = ask.params[1];
              servant->quicFightAutoBuyTimesc = ask.params[2];
              servant->singleFubenAutoBuyTimes = ask.params[3];
              TellHome(visit, HomePart::Servant);
            });
}
