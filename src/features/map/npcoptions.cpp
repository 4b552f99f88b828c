#include "features/map/npcoptions.h"

#include <map>

#include "config/boss.h"
#include "core/MessageManger.h"
#include "features/bosses/bosses.h"
#include "features/combat/Fights.h"
#include "features/map/map.h"
#include "features/map/mapplaces.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/blood.h"
#include "rules/condensing.h"
#include "rules/taskgoals.h"
#include "ui/Cost.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

// Returns whether the player still owes his sect points for earlier lessons in this craft. The
// server sends a number for each craft, which is 0 until he has paid.
bool HasDebtFor(int craft) {
  constexpr int weapons = 2001, jewellery = 2002, armour = 2003;
  const auto& paid = Player().qianfeiInfo;  // if it is missing, he has paid nothing
  if (craft == weapons) return !paid || paid->wuqiGx == 0;
  if (craft == jewellery) return !paid || paid->shipinGx == 0;
  if (craft == armour) return !paid || paid->fangjuGx == 0;
  return false;  // there are no debts for other crafts
}

// Accepts a quest. For a lesson in a craft, the player pays with points that he has earned in his
// sect. If he still owes points for earlier lessons, he pays them, too, and is asked first.
void TakeQuest(const NpcTalk& talk, int taskID) {
  const auto accept = [npc = talk.npcId, taskID] {
    Model().CTosCastleNpcOP(PeopleOp::GiveTask, {npc, taskID}, {});
  };
  const Task* task = talk.taskItem;
  const bool isLesson = task && task->manner == TaskManner::LianQi;
  if (!isLesson || task->recParams.empty()) return accept();
  const auto& prices = task->recParams;  // the usual price, and the one that includes the debt
  const int usual = prices[0], withDebt = prices.size() > 1 ? prices[1] : usual;
  const bool paysDebt = withDebt > usual && HasDebtFor(task->taskItemid);
  const int price = paysDebt ? withDebt : usual;
  const bool costsPoints = task->recDition == forContributions;
  const auto acceptIfAffordable = [=] {
    if (costsPoints && Player().menpaiGongxian < price) return MessageManger::Show("门派贡献不足");
    accept();  // the server then takes the points
  };
  if (!paysDebt) return acceptIfAffordable();
  SureDialoguePanel::Show("贡献欠费",
                          fmt::format("由于之前门派贡献没有扣除，现在学习需要扣除{}点贡献", price),
                          {&Model(), acceptIfAffordable});
}

// Trades experience or coins for cultivation. The price increases with each trade of the day.
void TradeForXiuwei(const NpcTalk& talk, int kind) {
  const bool isForExp = kind == TradeFor::Experience;
  if (!isForExp && kind != TradeFor::Coins) return;
  // Each trade raises the price, so the server must have replied to the previous one.
  if (Model().Awaits<GameServerMessage::TosCastleNpcOP>()) return;
  const int left = isForExp ? Player().ExpTradeXiuwe : Player().CoinTradeXiuwe;
  if (left < 1) return MessageManger::Show("次数不足,无法兑换");
  constexpr int tenThousand = 10'000;
  const int64_t price = CondensingPrice(left, isForExp);
  const int64_t owned = isForExp ? Player().character01->exp : Player().coin;
  if (owned < price) return MessageManger::Show(isForExp ? "经验不足" : "金币不足");
  SureDialoguePanel::Show(
      "凝练修为",
      fmt::format("是否愿意花费{}万{}凝练{}万点修为（剩余次数：{}）", price / tenThousand,
                  isForExp ? "经验" : "金钱", condensedCultivation / tenThousand, left),
      "ninglianxiuwei", {.args = {talk.npcId, kind}});
}

// A person on the map curses players who ask for it, and takes the curse away again. A cursed
// player does only the least damage with each hit, until he logs out.
void AskForBadLuck(int npc) {
  const bool isCursed = Player().eyunFlag != 0;
  SureDialoguePanel::Show(isCursed ? "解除厄运" : "领取厄运",
                          isCursed
                              ? "还是帮你解除吧！闭上眼睛，祈福三秒，我就帮你解除厄运！"
                              : "你要领取厄运吗？从此厄运缠身，伤害永远只能打出下限！（下线消失）",
                          "GetEYun", {.parama = npc});
}

// Fights a person with whom the player talks. `start` requests the fight, which has its own map.
void FightNpc(const NpcTalk& talk, CombatManner manner, StartedFight (*start)(int), int map) {
  if (!Fights::CheckCurrentFight(manner)) return;
  if (map <= 0 || !Tables().mapData.Find(map))
    return MessageManger::Show("请先找到要挑战的NPC，参数错误！");
  start(map).Watch();
  talk.leave();
}

// Fights a boss, unless the player must still rest after his last fight or lacks something.
void FightBoss(int boss) {
  if (!Fights::CheckCurrentFight(CombatManner::SelfBoss)) return;
  if (const int left = Player().GetLengQueLeftTime(); left >= 1)
    return MessageManger::Show(fmt::format("{}秒后方可挑战", left));
  const BossData* row = Tables().bossData.Find(boss);
  if (row && row->type == BossType::YewaiBoss) {
    const std::string why = WhyNoFieldFight(boss);
    if (!why.empty()) return MessageManger::Show(why);
  }
  Fights::OnSelfBossBtnClick(boss, /*menpaiID=*/0).Watch();
}

// Requests the journey to the immortal world (if `isUp` is 1) or to the mortals.
void PassToOtherRealm(int npc, int isUp) {
  const bool isAbove = Player().XianFanMapFlag == 1;
  if (isAbove == (isUp == 1)) return MessageManger::Show(isAbove ? "你已身在仙界" : "你已身在人间");
  if (const std::string why = WhyNotAbove(); !isAbove && !why.empty())
    return MessageManger::Show(why);
  Model().CTosCastleNpcOP(PeopleOp::ChangeRealm, {npc, isUp}, {});
}

// Asks whether to pay cultivation points for dragon blood. `option` is the number that this choice
// has in the table of conversations. The server needs it, too.
void DrawDragonBlood(int npc, int option) {
  Cost()
      .Other("修为", Player().jingjieCurrentXiuwei, bloodPrice)
      .Ask("提取魔血", "提取一份真龙魔血",
           {&Model(), [=] {
              Model().CTosCastleNpcOP(PeopleOp::DrawDragonBlood, {npc, option}, {});
            }});
}

// Asks whether to pay cultivation points for a blood stone.
void AskToDrawBlood(int npc) {
  constexpr int tenThousand = 10'000;
  if (Player().jingjieCurrentXiuwei < bloodPrice) return MessageManger::Show("修为不足");
  SureDialoguePanel::Show(
      "精血凝炼", fmt::format("是否愿意花费{}万修为凝炼一颗精血？", bloodPrice / tenThousand),
      "jingxueninglian", {.parama = npc});
}

// Requests data about a boss whom teams fight. The reply opens his page, and hideIfPageOpened hides
// the conversation until the player closes this page.
void OpenTeamBoss(const NpcTalk& talk, int dungeon) {
  const FubenData* row = Tables().fubendata.Find(dungeon);
  if (!row || row->type != FubenData::TeamBoss) return;
  Model()
      .CTosActorMultipleInstanceBossData(row->fubenid, /*brefresh=*/false)
      .ShowWait()
      .Then(talk.hideIfPageOpened);
}

// The panels that some choices in a conversation open.
const std::map<ChosenType, const char*> screens = {
    {ChosenType::XueJi, "XueJiPanel"},
    {ChosenType::XiangQian, "LingPoXiangQianPanel"},
    {ChosenType::JieFeng, "JieFengPanel"},
    {ChosenType::ZhuiJiaChongZhu, "ChongZhuAddPanel"},
    {ChosenType::OnePersonShop, "JiyuanShopPanel"},
    {ChosenType::ShenBingDianHua, "ShenBingDianHuaPanel"},
    {ChosenType::ZhuRuLingHun, "EquipFengYinSkillPanel"},
    {ChosenType::FaBaoFeiSheng, "FeiShengPanel"},
    {ChosenType::OneDuiHuannShop, "TanKuangDuiHuanPanel"},
    {ChosenType::TeXiaoChuanCheng, "EquipJiChengTeXiaoSkillPanel"},
    {ChosenType::FaBaoZhuanSheng, "FabaoZhuanShengPanel"},
};

}  // namespace

// Does what the player has chosen in a conversation. The meaning of `param` depends on the type.
void RunNpcOption(const NpcTalk& talk, ChosenType type, int param) {
  using enum ChosenType;
  const int npc = talk.npcId;
  // The people on the island have neither bosses nor treasures to offer.
  const bool isAboutBossOrTreasure =
      type == RequestBossInfo || type == AtkBoss || type == AtkBossPaiHang || type == FaBaoFeiSheng;
  if (talk.isIsland && isAboutBossOrTreasure) return;
  if (const char* screen = Find(screens, type)) return MyLauncher::BaseCreatorShow(screen, param);
  switch (type) {
    case None:
    case Back:
      return talk.close();
    case BaseList: {
      const npcDialogueData* next = param > 0 ? Tables().npcDialogueData.Find(param) : nullptr;
      return next ? talk.say(*next) : talk.close();
    }
    case BackHome:
      return talk.back();
    case TakeInTask:
      return TakeQuest(talk, param);
    case FinishTask:
      Model().CTosCastleNpcOP(PeopleOp::EndTask, {npc, param}, {});
      return;
    case BuyShopItemID:
      Model().CTosShopBuy(param, /*count=*/1, /*itemIndex=*/0);
      return;
    case NingLianJingXue:
      return AskToDrawBlood(npc);
    case HuiShouZhen155:
      if (!RarePiece(param)) return MessageManger::Show("你没有该道具");
      return SureDialoguePanel::Show("装备回收", "确定回收装备吗？", "zhenEquipHuiShou",
                                     {.args = {npc, param}});
    case ConsiseXiuWei:
      return TradeForXiuwei(talk, param);
    case TiaoZhanOther:
      return FightNpc(talk, CombatManner::TiaoZhanNpc, Fights::OnTiaoZhanNpcBtnClick, param);
    case GetEYun:
      return AskForBadLuck(npc);
    case TiaoZhanServer:
      return FightNpc(talk, CombatManner::TiaoZhanServerNpc, Fights::OnTiaoZhanServerNpcBtnClick,
                      param);
    case RoomMulInstanceBoss:
      return OpenTeamBoss(talk, param);
    case TiQuMoXue:
      return DrawDragonBlood(npc, param);
    case ShenBingZhuanSheng:
      return MyLauncher::BaseCreatorShow("ShenBingZhuanShengPanel", npc, param);
    case XianFanQieHuan:
      return PassToOtherRealm(npc, param);
    case LingPoZhuanHuan:
      return MyLauncher::BaseCreatorShow("LingPoChangePanel", npc);
    case inquireElixir:
      return MyLauncher::Show("InquireElixirPanel");
    case RequestBossInfo:
      return MessageManger::Show("点击挑战按钮可以挑战该首领");
    case AtkBoss:
      return FightBoss(param);
    case AtkBossPaiHang:
      // The reply opens the ranking, which hides the conversation until it is closed.
      Model().CTosUpdateYeWaiBossRank(param).ShowWait().Then(talk.hideIfPageOpened);
      return;
    default:
      return;
  }
}
