#include "sandbox/cultivation/growth.h"

#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "rules/realms.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

bool HasInsightLeft(const CsvManager& tables, const ActorProps& props) {
  return tables.xiuweiData.Find(props.ActorLevel + 1) &&
         props.ActorLevel < LastInsightIn(props.JingjieLevel);
}

void TellLevel(Visit& visit, const CharMainData& main) {
  visit.Push(TocActorCharSingle{
      .charIndex = main.id,
      .types = {CharacterPart::Exp, CharacterPart::Level, CharacterPart::ArtPoints},
      .charExp = main.exp,
      .charLv = main.lv,
      .skillPosPoint = main.skillPoint});
}

constexpr int32_t levelPill = 531;  // gives the main character one level

// Raises `ActorLevel`, which is the player's insight and not the level of his main character.
// Returns 0 or an error code, and sets `rewards` to the items that the new level brings.
int32_t RaiseInsight(Visit& visit, std::vector<ItemInfo>& rewards) {
  const CsvManager& tables = visit.server.tables;
  ActorProps& props = *visit.player.props;
  const XiuweiData* level = tables.xiuweiData.Find(props.ActorLevel);
  if (!level || !HasInsightLeft(tables, props)) return RET_LEVELOP_YUELIMAXLIMIT;
  if (props.Exp < level->upExp) return RET_LEVELOP_YUELILIMIT;
  props.Exp -= level->upExp;
  ++props.ActorLevel;
  rewards = ToItems(Counted(level->inventoryIDs, level->inventoryNums));
  return 0;
}

// Raises the level of the player's main character. Returns 0 or an error code.
int32_t RaiseHero(Visit& visit) {
  const CsvManager& tables = visit.server.tables;
  CharMainData& hero = *visit.MainCharacter().mainData;
  const UpGradeData* level = tables.upGradeData.Find(hero.lv);
  if (!level || !tables.upGradeData.Find(hero.lv + 1)) return RET_LEVELOP_YUELIMAXLIMIT;
  if (hero.exp < level->upExp) return RET_LEVELOP_YUELILIMIT;
  hero.exp -= level->upExp;
  ++hero.lv;
  ++hero.skillPoint;
  return 0;
}

// Raises either the player's insight (yueli) or the level of his main character.
void RaiseLevel(Visit& visit, const TosOPLevelUP& ask, TocOPLevelUP& reply) {
  std::vector<ItemInfo> rewards;
  switch (ask.type) {
    case VQPROPTYPE_LEVEL:
      reply.errCode = RaiseInsight(visit, rewards);
      break;
    case VQPROPTYPE_MAINCHARLEVEL:
      reply.errCode = RaiseHero(visit);
      // After a refusal, too: the client had wrong numbers, or it would not have asked.
      TellLevel(visit, *visit.MainCharacter().mainData);
      break;
    default:
      throw Refusal{RET_FAIL};
  }
  if (reply.errCode) return;
  visit.PushProps({VQPROPTYPE_LEVEL, VQPROPTYPE_EXP});
  visit.PushStats(visit.MainCharacter());
  visit.Give(rewards);
}

void UseLevelPill(Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
  CharTotalData& hero = visit.MainCharacter();
  if (!visit.server.tables.upGradeData.Find(hero.mainData->lv + 1))
    throw Refusal{RET_LEVELOP_YUELIMAXLIMIT};
  visit.Take(levelPill);
  ++hero.mainData->lv;
  ++hero.mainData->skillPoint;
  TellLevel(visit, *hero.mainData);
  visit.PushStats(hero);
}

}  // namespace

const LingGenData* RootOf(const CsvManager& tables, const Player& player) {
  return tables.lingGenData.Find(player.ValueOf(Paired::linggenLv));
}

int32_t RealmUpTo(const CsvManager& tables, int32_t wanted) {
  int32_t last = 0;
  for (const auto [key, row] : tables.jingJieData)
    if (key <= wanted) last = std::max(last, key);
  return last;
}

// Registers all that the server does about levels.
void AnswerGrowth(GameServer& server) {
  server.On(RaiseLevel);
  server.On(&TosUsePackageItem::configID, levelPill, UseLevelPill);
  server.On([](Visit& visit, const TosSetMainCharAutoLevelUp& ask, TocSetMainCharAutoLevelUp&) {
    visit.player.props->IsAotoUpgrade = ask.bAuto;
    visit.PushProps({VQPROPTYPE_MAINCHARAUTOLEVELUPFLAG});
  });
}
