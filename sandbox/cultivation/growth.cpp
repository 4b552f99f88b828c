#include "sandbox/cultivation/growth.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "config/realms.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/ids.h"
#include "protocol/ruins.h"
#include "sandbox/GameServer.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/realm/tribulation.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

bool HasInsightLeft(const CsvManager& tables, const ActorProps& props) {
  return tables.xiuweiData.Find(props.ActorLevel + 1) &&
         props.ActorLevel < LastInsightIn(props.JingjieLevel);
}

// Immortals break through with essence, and every ninth time with cultivation as well.
bool PayForRealm(Visit& visit, const JingJieData& realm) {
  constexpr int32_t realmsOfOneName = 9;
  int64_t& xiuwei = visit.player.props->JingjieCurrentXiuwei;
  CharMainData& hero = *visit.player.chars.at(0).mainData;
  const bool isImmortal = realm.reqXianYuan > 0;
  const int64_t price = isImmortal && realm.lv % realmsOfOneName ? 0 : realm.exp;
  if (xiuwei < price || hero.xianyuan < realm.reqXianYuan) return false;
  xiuwei -= price;
  if (!isImmortal) return true;
  hero.xianyuan -= realm.reqXianYuan;
  visit.Push(TocActorCharSingle{.charIndex = hero.id, .types = {1}, .mainData = hero});
  return true;
}

void TellLevel(Visit& visit, const CharMainData& main) {
  visit.Push(TocActorCharSingle{.charIndex = main.id,
                                .types = {4, 6, 8},
                                .charExp = main.exp,
                                .charLv = main.lv,
                                .skillPosPoint = main.skillPoint});
}

}  // namespace

const LingGenData* RootOf(const CsvManager& tables, const Player& player) {
  constexpr int32_t rootLevel = 6;
  return tables.lingGenData.Find(player.Pair(rootLevel));
}

int32_t RealmUpTo(const CsvManager& tables, int32_t wanted) {
  int32_t last = 0;
  for (const auto [key, row] : tables.jingJieData)
    if (key <= wanted) last = std::max(last, key);
  return last;
}

void AnswerGrowth(GameServer& server) {
  // The reply says itself why there is no next level.
  server.On([&server](Visit& visit, const TosOPLevelUP& ask, TocOPLevelUP& reply) {
    Player& player = visit.player;
    ActorProps& props = *player.props;
    CharTotalData& hero = player.chars.at(0);
    const auto pay = [&](int64_t& from, int64_t price, int32_t ifPoor) {
      if (from < price) return reply.errCode = ifPoor, false;
      from -= price;
      return true;
    };
    std::vector<ItemInfo> rewards;
    switch (ask.type) {
      case VQPROPTYPE_LEVEL: {
        const XiuweiData* next = server.tables.xiuweiData.Find(props.ActorLevel);
        if (!next || !HasInsightLeft(server.tables, props))
          reply.errCode = RET_LEVELOP_YUELIMAXLIMIT;
        else if (pay(props.Exp, next->upExp, RET_LEVELOP_YUELILIMIT)) {
          ++props.ActorLevel;
          for (size_t i = 0; i < next->inventoryIDs.size() && i < next->inventoryNums.size(); ++i)
            rewards.push_back({.id = next->inventoryIDs[i], .count = next->inventoryNums[i]});
        }
        break;
      }
      case VQPROPTYPE_JINGJIELV: {
        const JingJieData* next = server.tables.jingJieData.Find(props.JingjieLevel);
        if (!next || !server.tables.jingJieData.Find(props.JingjieLevel + 1))
          reply.errCode = RET_LEVELOP_JINGJIEMAXLIMIT;
        else if (IsUnderThunder(player, next->dujieID))
          reply.errCode = RET_FAIL;
        else if (!HasDone(player, next->taskIDs))
          reply.errCode = RET_LEVELOP_TASKUNFINISH;
        else if (!PayForRealm(visit, *next))
          reply.errCode = RET_LEVELOP_XIUWEILIMIT;
        else if (!AwaitThunder(visit, next->dujieID))
          ++props.JingjieLevel;
        // The page shows those of the next realm from now on.
        if (!reply.errCode) Claim(visit, next->taskIDs);
        break;
      }
      case VQPROPTYPE_MAINCHARLEVEL: {
        CharMainData& main = *hero.mainData;
        const UpGradeData* next = server.tables.upGradeData.Find(main.lv);
        if (!next || !server.tables.upGradeData.Find(main.lv + 1))
          reply.errCode = RET_LEVELOP_YUELIMAXLIMIT;
        else if (pay(main.exp, next->upExp, RET_LEVELOP_YUELILIMIT))
          ++main.lv, ++main.skillPoint;
        TellLevel(visit, main);
        break;
      }
      default:
        throw Refusal{RET_FAIL};
    }
    if (reply.errCode) return;
    visit.PushProps({VQPROPTYPE_LEVEL, VQPROPTYPE_EXP, VQPROPTYPE_JINGJIELV, VQPROPTYPE_XIUWEI});
    visit.PushStats(hero);
    visit.Give(rewards);
  });
  constexpr int32_t cloudPill = 531;
  server.On(&TosUsePackageItem::configID, cloudPill,
            [&server](Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
              CharTotalData& hero = visit.Character(1);
              CharMainData& main = *hero.mainData;
              if (!server.tables.upGradeData.Find(main.lv + 1))
                throw Refusal{RET_LEVELOP_YUELIMAXLIMIT};
              visit.Take(cloudPill);
              ++main.lv, ++main.skillPoint;
              TellLevel(visit, main);
              visit.PushStats(hero);
            });
  server.On([](Visit& visit, const TosSetMainCharAutoLevelUp& ask, TocSetMainCharAutoLevelUp&) {
    visit.player.props->IsAotoUpgrade = ask.bAuto;
    visit.PushProps({VQPROPTYPE_MAINCHARAUTOLEVELUPFLAG});
  });
}
