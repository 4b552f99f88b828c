#include "features/realm/LingGenPanel.h"

#include "config/counted.h"
#include "config/cultivationrows.h"
#include "config/guide.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/realm/JingJiePanel.h"
#include "features/realm/realm.h"
#include "player/CharacterData.h"
#include "player/terms.h"
#include "protocol/marriage.h"
#include "protocol/operations.h"
#include "rules/goods.h"
#include "rules/masters.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

constexpr const char* help =
    "1、灵根品质越高，当前境界带来的属性越多，每一阶段皆算，抗性除外。#"
    "2、灵根可提高基础属性转化为高级属性的上限，此玩法尚未开放。#"
    "3、提升灵根需要消耗大量经验、修为，以及小苦丹与低级淬炼石。#"
    "4、突破需按品质消耗数颗补天丹。丹方学成之后，洞府中每二十年可炼成一颗。#"
    "5、十年化形，可一次性提升灵根，此玩法尚未开放。#"
    "6、每次突破，奇术上限提高{}级。#"
    "7、每次突破将解锁一道属性封印，此玩法尚未开放。##"
    "相传天地初开，五行之气散落凡尘，入胎者为灵根。有人得其一，有人得其五；"
    "得一者易成，得五者难成，而大道往往落在最难的那个人身上。";

constexpr int noValue = 0;  // the request has a field that no operation uses yet

const LingGenData* Root() {
  return Tables().lingGenData.Find(Player().linggenLv);
}

bool IsLast(const LingGenData& root) {
  return !Tables().lingGenData.Find(root.lv + 1);
}

// Returns whether the player's level and realm allow the root to grow.
bool HasLevelFor(const LingGenData& root) {
  return Player().jingjieLevel >= root.reqJingjieLv && Player().character01->lv >= root.reqLv;
}

// Returns whether the root has enough experience to break through to its next quality.
bool HasGrown(const LingGenData& root) {
  return Player().linggenExp >= root.exp;
}

// Returns what the root or the player lacks for a breakthrough, or an empty text.
std::string LackFor(const LingGenData& root) {
  if (!HasGrown(root)) return "灵根经验不足，无法突破";
  return Cost().Item(Goods::skyPill, root.butiandan).Lack("{}不足，无法突破");
}

}  // namespace

void LingGenPanel::OnCreate() {
  UpdateOn({PlayerChange::Title, PlayerChange::Bag});
}

// Shows the player's spirit root (灵根), its bonuses, and what it costs to train it.
void LingGenPanel::UpdateShow() {
  const LingGenData* root = Root();
  if (!root || !Player().character01) return;
  linggenQualite.SetText(TextManager::SetQualityColor("灵根：" + root->name, root->lv));
  linggenAttribute.SetText("灵根属性：无");  // no root has an element yet
  const std::string experience = fmt::format("{}/{}", Player().linggenExp, root->exp);
  linggenExp.SetText("灵根经验：" + experience);
  sliderText.SetText(experience);  // on the progress bar, which shows it too
  jindu.Set(Player().linggenExp, root->exp);
  ShowBonuses(*root);
  ShowCosts(*root);
  for (auto& [id, element] : JingJiePanel::Instance().Elements())
    ListGo[id]->SetWuXingGridInfo(element);
  limit.SetActive(!IsLast(*root) && !HasLevelFor(*root));
  limit.SetText("升级需求：等级{},{}", root->reqLv, ToolManager::RealmName(root->reqJingjieLv));
}

// Shows what the spirit root improves, without the bonuses that it lacks. In the table, 100 is 1%.
void LingGenPanel::ShowBonuses(const LingGenData& root) {
  addJingjie.SetText("增加境界属性：{}%", root.jingjieRate / 100);
  xianyuanzhuanhua.SetActive(root.xianYuanRate >= 1);
  xianyuanzhuanhua.SetText("仙元凝练消耗降低：{}%", root.xianYuanRate / 100);
  fightXiuWei.SetActive(root.addXiuWei >= 1);
  fightXiuWei.SetText("战斗修为额外+{}", root.addXiuWei);
  xiulianAdd.SetActive(root.addXiuLian >= 1);
  xiulianAdd.SetText("洞府修炼速度提升：{}%", root.addXiuLian / 100);
}

// Shows what it costs to train the spirit root once.
void LingGenPanel::ShowCosts(const LingGenData& root) {
  if (IsLast(root)) return exp.SetText("当前已达到灵根极限\n无法再继续突破。");
  using ToolManager::NumShow;
  std::string text = fmt::format("经验：{}(当前拥有{}经验）\n修为：{}(当前拥有{}修为）",
                                 NumShow(root.timesExp), NumShow(Player().character01->exp),
                                 NumShow(root.timesXiuwei), NumShow(Player().jingjieCurrentXiuwei));
  for (const auto& [id, count] : Counted(root.idArray, root.numArray))
    if (const Inventory* pill = Tables().inventory.Find(id))
      text +=
          fmt::format("\n{}：{}(当前拥有{}）", pill->name, count, Player().ComputeInventoryNum(id));
  exp.SetText(std::move(text));
}

// Returns why the player can't train his spirit root, or an empty text.
std::string LingGenPanel::WhyNoRaise() {
  const LingGenData* root = Root();
  if (!root || !Player().character01) return "尚无灵根";
  if (IsLast(*root)) return "当前已达到灵根极限";
  if (!HasLevelFor(*root))
    return fmt::format("境界需求{},等级需求{}", Tables().jingJieData[root->reqJingjieLv].name,
                       root->reqLv);
  if (HasGrown(*root)) return "经验上限，请突破";
  if (Player().character01->exp < root->timesExp ||
      Player().jingjieCurrentXiuwei < root->timesXiuwei)
    return "资源不足，无法提升";
  return Cost().Items(root->idArray, root->numArray).Missing().empty() ? "" : "丹药不足，无法提升";
}

// Returns why the player's spirit root can't rise to its next level, or an empty text.
std::string LingGenPanel::WhyNoBreakThrough() {
  const LingGenData* root = Root();
  if (!root || !Player().character01) return "尚无灵根";
  if (IsLast(*root)) return "当前已达到灵根极限";
  if (Player().jingjieLevel < root->reqJingjieLv)
    return Tables().jingJieData[root->reqJingjieLv].name + "方可突破";
  if (Player().character01->lv < root->reqLv) return fmt::format("{}级方可突破", root->reqLv);
  return LackFor(*root);
}

void LingGenPanel::OnTiShengBtnClick() {
  Model().CTosLingGenOp(RootOp::Raise, noValue);
}

void LingGenPanel::OnToPoBtnClick() {
  SureDialoguePanel::Show(
      "突破", fmt::format("道友您确定消耗{}颗补天丹,突破当前灵根限制吗？", Root()->butiandan),
      "tupolinggen");
}

void LingGenPanel::OnHelpBtnClick() {
  HelpPanel::Instance().Show("灵根玩法", fmt::format(help, artLevelsPerRoot),
                             HelpTextLoadType::LingGenPanel);
}

void LogicModel::STocLingGenOp(const TocLingGenOp& reply) {
  if (reply.opType == RootOp::Raise)
    MessageManger::Show(reply.bSuccess ? "提升成功" : "资源不足，无法提升");
  if (reply.opType == RootOp::BreakThrough)
    MessageManger::Show(reply.bSuccess ? "突破成功" : "尚未满足突破条件");
  if (reply.bSuccess && LingGenPanel::_instance) LingGenPanel::_instance->UpdateShow();
}

// Registers the page of the player's spirit root (灵根), and the question before its breakthrough.
void RegisterSpiritRoot() {
  MyLauncher::Add<LingGenPanel>("LingGenPanel", "灵根");
  RegisterElements();
  SureDialoguePanel::AddAction("tupolinggen", [] {
    const std::string obstacle = LackFor(*Root());
    if (!obstacle.empty()) return Refuse(obstacle);  // shows a toast; the dialog stays open
    Model().CTosLingGenOp(RootOp::BreakThrough, noValue);
    return true;
  });
}
