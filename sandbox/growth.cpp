/*
 * Answers two requests: one trades the first character's experience for a single level, the other
 * only stores the player's choice about automatic level-ups.
 */
#include "config/csvmanager.h"
#include "config/equipment.h"
#include "protocol/arts.h"
#include "protocol/ids.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;
using namespace QuorinProto;

void GameServer::AnswerGrowth() {
  On([this](Visit& visit, const TosOPLevelUP& ask, TocOPLevelUP&) {
    CharTotalData& hero = visit.player.chars.at(0);
    CharMainData& main = *hero.mainData;
    const UpGradeData* row = tables.upGradeData.Find(main.lv);
    // The last level is refused too, since no row follows it.
    if (ask.type != VQPROPTYPE_MAINCHARLEVEL || !row || main.exp < row->upExp ||
        !tables.upGradeData.Find(main.lv + 1))
      throw Refusal{RET_FAIL};
    // Surplus experience is kept: 130 at a price of 100 leaves 30 toward the next request.
    main.exp -= row->upExp;
    ++main.lv;
    visit.Push(TocActorCharSingle{
        .charIndex = main.id, .types = {4, 6}, .charExp = main.exp, .charLv = main.lv});
    PushStats(visit, hero);
  });
  On([](Visit& visit, const TosSetMainCharAutoLevelUp& ask, TocSetMainCharAutoLevelUp&) {
    visit.player.props->IsAotoUpgrade = ask.bAuto;
  });
}
