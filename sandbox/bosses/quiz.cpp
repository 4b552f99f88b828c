#include "rules/quiz.h"

#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/story.h"
#include "config/taskrows.h"
#include "protocol/arts.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/welfare.h"
#include "rules/goods.h"
#include "rules/titles.h"
#include "rules/worship.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/drops.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

struct Quiz : wire::Message {
  Maybe<TocUpdateTiMu> questions;
  Maybe<TocUpdateDaTiInfo> answers;
  static const wire::Schema schema;
};
MESSAGE(Quiz, OPT(1, questions), OPT(2, answers));

// On how many days in a row the player has given at least ten right answers in the daily quiz
// (`count`), or only right answers (`perfect`), and the latest of these days.
struct GoodDays : wire::Message {
  int32_t count{}, last{}, perfect{}, lastPerfect{};
  static const wire::Schema schema;
};
MESSAGE(GoodDays, OPT(1, count), OPT(2, last), OPT(3, perfect), OPT(4, lastPerfect));

void AddDay(int32_t today, int32_t& count, int32_t& last) {
  count = last == today - 1 ? count + 1 : 1;
  last = today;
}

void CountGoodDay(Visit& visit) {
  GoodDays& days = visit.player.Of<GoodDays>();
  if (days.last == visit.player.today) return;
  AddDay(visit.player.today, days.count, days.last);
  visit.Count(TaskManner::DatiLianxuRightNDays, days.count);
}

void CountPerfectDay(Visit& visit) {
  GoodDays& days = visit.player.Of<GoodDays>();
  AddDay(visit.player.today, days.perfect, days.lastPerfect);
  if (days.perfect >= 7) Award(visit, Title::polymath);
}

// Draws the questions for one day of the quiz.
TocUpdateTiMu DrawQuestions(GameServer& server) {
  std::vector<int32_t> all;
  for (const auto [id, row] : server.tables.questionAnswer) all.push_back(id);
  // Shuffles them. std::shuffle can't use the server's dice.
  for (size_t i = 0; i + 1 < all.size(); ++i)
    std::swap(all[i], all[size_t(server.dice.Draw(int32_t(i), int32_t(all.size())))]);
  all.resize(std::min<size_t>(all.size(), questionsOfDay));
  return {.timus = std::move(all)};
}

// Draws the items for a right answer. `rightToday` counts it, too.
std::vector<ItemInfo> DrawPrize(Dice& dice, int32_t rightToday) {
  // 颜如玉 (a beauty) and 黄金屋 (a golden house) are found in books, as the saying goes.
  constexpr int32_t beauty = 4008, goldenHouse = 4009, memberCard = 10;
  std::vector<ItemInfo> prize;
  if (rightToday % 10 == 0) prize.push_back({.id = Goods::silverChest, .count = 1});
  if (dice.CheckRate(6, 100))
    prize.push_back({.id = dice.CheckRate(70, 100) ? beauty : goldenHouse, .count = 1});
  if (rightToday == questionsOfDay) prize.push_back({.id = memberCard, .count = 1});
  return prize;
}

// Rewards a right answer (`rightToday` counts it, too). Good days count for tasks and a title.
void RewardAnswer(Visit& visit, int32_t rightToday, TocDaTi& reply) {
  visit.Gain(VQPROPTYPE_WENCAIVALUE, MeritOfAnswer(rightToday, GainsOf(visit.player).quiz));
  if (rightToday == 10) CountGoodDay(visit);
  if (rightToday == questionsOfDay) {
    visit.Gain(VQPROPTYPE_WENCAIVALUE, meritForAllRight);
    CountPerfectDay(visit);
  }
  reply.itemRewards = DrawPrize(visit.server.dice, rightToday);
  visit.Give(reply.itemRewards);
}

// The player answers the next question of today's quiz.
void Answer(Visit& visit, const TosDaTi& ask, TocDaTi& reply) {
  Quiz& quiz = visit.player.Of<Quiz>();
  if (!ask.data || !quiz.answers || !quiz.questions) throw Refusal{RET_OTHER4_NOTTHISQUESTION};
  TocUpdateDaTiInfo& answers = *quiz.answers;
  const auto& questions = quiz.questions->timus;
  const size_t place = size_t(answers.finishCount);
  const bool isNext = place < questions.size() && ask.data->index == answers.finishCount &&
                      ask.data->configID == questions[place];
  const bool isChoice = ask.data->selfAnswer >= 1 && ask.data->selfAnswer <= 4;
  if (!isNext || !isChoice) throw Refusal{RET_OTHER4_NOTTHISQUESTION};
  ++answers.finishCount;
  answers.datiDatas.push_back(*ask.data);
  reply.datiDatas = ask.data;
  const bool isRight =
      visit.server.tables.questionAnswer[questions[place]].questionAnswer == ask.data->selfAnswer;
  // The client must get `rightCount` before the reply, because it says which reward to show.
  if (isRight) ++answers.rightCount;
  visit.Push(answers);
  if (isRight) RewardAnswer(visit, answers.rightCount, reply);
}

int32_t ExpOfWorship(const CsvManager& tables, int32_t level) {
  if (level > lastLevelWithWorshipPercent) return fixedWorshipExp;
  const UpGradeData* row = tables.upGradeData.Find(level);
  return row ? int32_t(row->upExp * worshipPercent / 100) : 0;
}

// Once a day the player can honor the strongest player, which brings experience.
void Worship(Visit& visit, const TosMoBai&, TocMoBai& reply) {
  ActorProps& props = *visit.player.props;
  if (props.IsTodayMobai) throw Refusal{RET_OTHER6_TODAYHAVEREWARD};
  props.IsTodayMobai = true;
  visit.PushProps({VQPROPTYPE_ISTODAYMOBAI});
  CountToward(visit, Title::fullOfVigour);
  CharTotalData& hero = visit.MainCharacter();
  reply.exp = ExpOfWorship(visit.server.tables, hero.mainData->lv);
  hero.mainData->exp += reply.exp;
  visit.LevelUpAndPush(hero);
  reply.itemRewards = {{.id = Goods::silverChest, .count = 1},
                       {.id = Goods::spiritTicket, .count = 5}};
  constexpr int32_t redGearOrTreasure = 309;  // usually gives nothing
  for (const ItemInfo& item : Draw(visit.server.tables, visit.server.dice, redGearOrTreasure))
    reply.itemRewards.push_back(item);
  visit.Give(reply.itemRewards);
}

}  // namespace

// Registers the handlers of the daily quiz and of the daily bow to the strongest player.
void AnswerQuiz(GameServer& server) {
  server.AtNewDay([&server](Player& player) {
    player.Of<Quiz>() = {.questions = DrawQuestions(server), .answers = TocUpdateDaTiInfo{}};
    player.props->IsTodayMobai = false;
  });
  server.AtLogin([](Visit& visit) {
    const Quiz& quiz = visit.player.Of<Quiz>();
    if (quiz.questions) visit.Push(*quiz.questions);
    if (quiz.answers) visit.Push(*quiz.answers);
    visit.PushProps({VQPROPTYPE_ISTODAYMOBAI, VQPROPTYPE_WENCAIVALUE});
  });
  server.On(Answer);
  server.On(Worship);
}
