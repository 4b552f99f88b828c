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

// Draws new aptitudes for a reborn partner, once or as often as his next grade takes. He gets them
// only if the player then accepts them.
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
  Drawn& drawn = FindOrAdd(visit.player.Of<Partners>().wombs, &Drawn::charIndex, main.id);
  DrawWomb(visit.server.tables, main, drawn);  // he only sees the last of several draws
  reply.ids = drawn.ids;
  reply.values = drawn.values;
}

// The player accepts the aptitudes that he has drawn for a partner.
void KeepAptitudes(Visit& visit, const TosShenTongGuiJieConfirm& ask, TocShenTongGuiJieConfirm&) {
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  const Drawn drawn = TakeDrawn(visit.player.Of<Partners>().wombs, ask.charIndex);
  partner.mainData->daotaiProIds = drawn.ids;
  partner.mainData->daotaiProNums = drawn.values;
  ForgetWashed(visit.player, ask.charIndex);  // these values were drawn for the old aptitudes
  PushGrowth(visit, partner);
}

// Draws new values for a partner's aptitudes, which is called washing. He gets them only if the
// player then accepts them.
void Wash(Visit& visit, const TosShenTongLianXin& ask, TocShenTongLianXin& reply) {
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  CharMainData& main = *partner.mainData;
  const bool isTimesAllowed = ask.times == 1 || ask.times == Aptitudes::washesAtOnce;
  if (!isTimesAllowed || main.daotaiProIds.empty()) throw Refusal{RET_FAIL};
  // After a new start, the earlier washes are free, but bring no experience a second time.
  int32_t& freeWashes = main.daotaiFanhuiLingqi;
  if (freeWashes >= ask.times) {
    freeWashes -= ask.times;
  } else {
    visit.Take(Goods::marrowPill, ask.times);
    main.daotaiExp += Aptitudes::expPerPill * ask.times;
  }
  main.daotaiLingqi += ask.times;
  PushMain(visit, partner);
  Drawn& drawn = FindOrAdd(visit.player.Of<Partners>().marrows, &Drawn::charIndex, main.id);
  drawn.values = Described(visit.server.tables, main).ShenTongRndProNumValue(ask.times);
  for (int32_t& value : drawn.values) value = std::max(value, 0);
  reply.values = drawn.values;
}

void KeepWashed(Visit& visit, const TosShenTongLianXinConfirm& ask, TocShenTongLianXinConfirm&) {
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  partner.mainData->daotaiProNums =
      TakeDrawn(visit.player.Of<Partners>().marrows, ask.charIndex).values;
  PushGrowth(visit, partner);
}

// The player draws random aptitudes for a partner and then decides whether to keep them. If he
// hasn't decided yet, sends them again, because he may not have seen them.
void PushUndecided(Visit& visit) {
  const Partners& partners = visit.player.Of<Partners>();
  for (const Drawn& drawn : partners.wombs)  // new aptitudes
    visit.Push(TocNewShenTongGuiJie{
        .charIndex = drawn.charIndex, .ids = drawn.ids, .values = drawn.values, .bSuccess = true});
  for (const Drawn& drawn : partners.marrows)  // new values for the old ones
    visit.Push(
        TocShenTongLianXin{.charIndex = drawn.charIndex, .values = drawn.values, .bSuccess = true});
}

}  // namespace

void ForgetWashed(const Player& player, int32_t charIndex) {
  std::erase_if(player.Of<Partners>().marrows,
                [=](const Drawn& each) { return each.charIndex == charIndex; });
}

// Draws new aptitudes for a partner. He gets them only if the player accepts them.
void DrawWomb(const CsvManager& tables, const CharMainData& partner, Drawn& drawn) {
  CharacterData described = Described(tables, partner);
  described.PrudceShenTongGuiJie();  // draws the aptitudes
  drawn = {.charIndex = partner.id, .ids = {}, .values = described.daotaiProNums};
  for (const PassiveSkillData* kind : described.daotaiProIds) drawn.ids.push_back(kind->id);
  // The player may have chosen some of the partner's aptitudes. They replace the random aptitudes
  // at the same positions.
  for (size_t i = 0; i < drawn.ids.size() && i < partner.daotaiDingZhiIds.size(); ++i) {
    const int32_t wish = partner.daotaiDingZhiIds[i];
    if (wish < 1 || drawn.ids[i] == wish) continue;
    const auto elsewhere = std::ranges::find(drawn.ids, wish);
    if (elsewhere != drawn.ids.end()) {
      std::swap(drawn.values[i], drawn.values[size_t(elsewhere - drawn.ids.begin())]);
      *elsewhere = drawn.ids[i];
    } else {
      drawn.values[i] = tables.passiveSkillData[wish].value1;
    }
    drawn.ids[i] = wish;
  }
}

// Registers all that the server does about the aptitudes of partners.
void AnswerAptitudes(GameServer& server) {
  server.AtLogin(PushUndecided);
  server.On(DrawAptitudes);
  server.On(KeepAptitudes);
  server.On(Wash);
  server.On(KeepWashed);
}
