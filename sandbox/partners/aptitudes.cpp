#include "config/csvmanager.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "rules/goods.h"
#include "rules/partneraptitudes.h"
#include "sandbox/partners/parts.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

Drawn TakeDrawn(std::vector<Drawn>& all, int32_t charIndex) {
  Drawn drawn = Find(all, &Drawn::charIndex, charIndex, RET_FAIL);
  std::erase_if(all, [=](const Drawn& each) { return each.charIndex == charIndex; });
  return drawn;
}

// Draws new aptitudes for a reborn partner. He gets them only if the player then accepts them.
void DrawAptitudes(Visit& visit, const TosNewShenTongGuiJie& ask, TocNewShenTongGuiJie& reply) {
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  CharMainData& main = *partner.mainData;
  if (main.zhuanshengLv < 1) throw Refusal{RET_SHENTONG_DAOLVHAVENOTZHUANSHENG};
  const bool untilNextGrade = ask.shengjiFlag;
  const int32_t times =
      untilNextGrade ? Aptitudes::DrawsLeft(main.daotaiGuijieLv, main.daotaiGuijieTimes) : 1;
  if (times < 1) throw Refusal{RET_FAIL};  // he already has the highest grade
  visit.Take(Goods::returnPill, times);
  main.daotaiGuijieTimes += times;
  main.daotaiGuijieLv = Aptitudes::GradeAfter(main.daotaiGuijieTimes);
  PushMain(visit, partner);
  Drawn& drawn = FindOrAdd(visit.player.Of<Partners>().aptitudes, &Drawn::charIndex, main.id);
  drawn = RandomAptitudes(visit.server.tables, main);  // the player only sees the last draw
  reply.ids = drawn.ids;
  reply.values = drawn.values;
}

void AcceptAptitudes(Visit& visit, const TosShenTongGuiJieConfirm& ask, TocShenTongGuiJieConfirm&) {
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  const Drawn drawn = TakeDrawn(visit.player.Of<Partners>().aptitudes, ask.charIndex);
  partner.mainData->daotaiProIds = drawn.ids;
  partner.mainData->daotaiProNums = drawn.values;
  ForgetWashed(visit.player, ask.charIndex);  // these values were drawn for the old aptitudes
  PushGrowth(visit, partner);
}

// The player washes a partner's aptitudes to get new values, once or ten times at once. After a
// reset of the values, he can repeat the earlier washes for free, but gets no experience for them.
// If the free ones aren't enough for all `times`, he pays for all, and keeps them for later.
void PayForWashes(Visit& visit, CharMainData& partner, int32_t times) {
  int32_t& freeWashes = partner.daotaiFanhuiLingqi;
  if (freeWashes >= times) {
    freeWashes -= times;
  } else {
    visit.Take(Goods::marrowPill, times);
    partner.daotaiExp += Aptitudes::expPerPill * times;
  }
}

// Draws new values for a partner's aptitudes (washing). He gets them only if the player accepts.
void Wash(Visit& visit, const TosShenTongLianXin& ask, TocShenTongLianXin& reply) {
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  CharMainData& main = *partner.mainData;
  const bool isTimesAllowed = ask.times == 1 || ask.times == Aptitudes::washesAtOnce;
  const bool hasAptitudes = !main.daotaiProIds.empty();  // he gets them when he is first reborn
  if (!isTimesAllowed || !hasAptitudes) throw Refusal{RET_FAIL};
  PayForWashes(visit, main, ask.times);
  main.daotaiLingqi += ask.times;  // all washes so far
  PushMain(visit, partner);
  Drawn& drawn = FindOrAdd(visit.player.Of<Partners>().washed, &Drawn::charIndex, main.id);
  drawn.values = ToCharacterData(visit.server.tables, main).ShenTongRndProNumValue(ask.times);
  for (int32_t& value : drawn.values) value = std::max(value, 0);  // washing may lower a value
  reply.values = drawn.values;
}

void AcceptWashed(Visit& visit, const TosShenTongLianXinConfirm& ask, TocShenTongLianXinConfirm&) {
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  partner.mainData->daotaiProNums =
      TakeDrawn(visit.player.Of<Partners>().washed, ask.charIndex).values;
  PushGrowth(visit, partner);
}

// Sends again what was drawn for partners and isn't accepted yet. The player may not have seen it.
void PushUndecided(Visit& visit) {
  const Partners& partners = visit.player.Of<Partners>();
  for (const Drawn& drawn : partners.aptitudes)
    visit.Push(TocNewShenTongGuiJie{
        .charIndex = drawn.charIndex, .ids = drawn.ids, .values = drawn.values, .bSuccess = true});
  for (const Drawn& drawn : partners.washed)
    visit.Push(
        TocShenTongLianXin{.charIndex = drawn.charIndex, .values = drawn.values, .bSuccess = true});
}

// Puts an aptitude at this position. If it was drawn for another position, the two change places.
void PutAt(const CsvManager& tables, Drawn& drawn, size_t position, int32_t aptitude) {
  const auto found = std::ranges::find(drawn.ids, aptitude);
  if (found == drawn.ids.end()) {
    drawn.values[position] = tables.passiveSkillData[aptitude].value1;  // its lowest value
    drawn.ids[position] = aptitude;
  } else {
    std::swap(drawn.values[position], drawn.values[size_t(found - drawn.ids.begin())]);
    std::swap(drawn.ids[position], *found);
  }
}

}  // namespace

void ForgetWashed(const Player& player, int32_t charIndex) {
  std::erase_if(player.Of<Partners>().washed,
                [=](const Drawn& each) { return each.charIndex == charIndex; });
}

// Returns random aptitudes for a partner. Those that the player has chosen replace some of them.
Drawn RandomAptitudes(const CsvManager& tables, const CharMainData& partner) {
  CharacterData described = ToCharacterData(tables, partner);
  described.PrudceShenTongGuiJie();  // draws the aptitudes
  Drawn drawn{.charIndex = partner.id, .ids = {}, .values = described.daotaiProNums};
  for (const PassiveSkillData* kind : described.daotaiProIds) drawn.ids.push_back(kind->id);
  for (size_t i = 0; i < drawn.ids.size() && i < partner.daotaiDingZhiIds.size(); ++i) {
    const int32_t chosen = partner.daotaiDingZhiIds[i];
    if (chosen > 0 && drawn.ids[i] != chosen) PutAt(tables, drawn, i, chosen);
  }
  return drawn;
}

void AnswerAptitudes(GameServer& server) {
  server.AtLogin(PushUndecided);
  server.On(DrawAptitudes);
  server.On(AcceptAptitudes);
  server.On(Wash);
  server.On(AcceptWashed);
}
