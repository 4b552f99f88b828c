#include "features/home/XiulianPanel.h"

#include "config/cultivationrows.h"
#include "config/guide.h"
#include "config/home.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/guide/YinDaoManager.h"
#include "features/home/DongfuChooseListPanel.h"
#include "features/home/home.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "player/records/dress.h"
#include "player/terms.h"
#include "rules/practice.h"
#include "rules/retreat.h"
#include "rules/titles.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

namespace {

constexpr int cloneQueue = 1;

// A time span in the game's calendar, in which an hour counts as a year.
struct Span {
  explicit Span(int seconds)
      : years(seconds / 3600), months(seconds % 3600 / 300), days(seconds % 300 / 10) {}
  int years, months, days;
};

// The player can study several things at the same time, each in its own queue. Returns what he is
// doing in this queue, or an empty text for nothing.
std::string getStateStr(const CanWuInfo& queue) {
  static const std::map<DongfuType, const char*> texts = {
      {DongfuType::Juling, "闭关聚灵中..."}, {DongfuType::XiuLian, "闭关修炼中..."},
      {DongfuType::Fuqin, "抚琴中..."},      {DongfuType::Yinshi, "吟诗中..."},
      {DongfuType::Canwu, "闭关参悟中..."},  {DongfuType::Liandan, "闭关炼丹中..."},
      {DongfuType::Rumeng, "入梦中..."},     {DongfuType::Jiasi, "假死中..."}};
  if (XiulianPanel::IsStudying(queue)) return texts.at(DongfuType::Canwu);
  const DongfuData* row = Tables().dongfuData.Find(queue.id);
  const auto text = row ? texts.find(row->type) : texts.end();
  return text == texts.end() ? "" : text->second;
}

CanWuInfo QueueAt(size_t index) {
  const auto& infos = Player().dongFuCanWuInfo->infos;
  return index < infos.size() ? infos[index] : CanWuInfo{};
}

int PriceOfDream() {
  return DreamPrice(Player().rumengTimes);
}

}  // namespace

int XiulianPanel::Elapsed(const CanWuInfo& queue) {
  // The server's clock may be slightly ahead, which would give a negative time.
  return std::max(Main::_instance->GetCurrentTime() + queue.addTime - queue.startTime, 0);
}

bool XiulianPanel::IsStudying(const CanWuInfo& queue) {
  const DongfuData* row = Tables().dongfuData.Find(queue.id);
  return queue.bIsLearn && row && row->type != DongfuType::Yinshi;
}

bool XiulianPanel::IsStudied(const CanWuInfo& queue) {
  return IsStudying(queue) && Elapsed(queue) / 3600 >= Tables().dongfuData[queue.id].canwuHours;
}

bool XiulianPanel::IsBusyWith(int study) {
  return std::ranges::count(Player().dongFuCanWuInfo->infos, study, &CanWuInfo::id) > 0;
}

bool XiulianPanel::IsBeginning() {
  using namespace GameServerMessage;
  return Model().Awaits<TosDongFuCanWu>() || Model().Awaits<TosDongFuLearn>();
}

void XiulianPanel::OnCreate() {
  const char* captions[] = {"灵石",   "修为",   "阅历",     "金钱",       "文采",  "培元丹",
                            "灵犀丹", "养神丹", "不在参悟", "九转唤魂丹", "进化丹"};
  int number = 1;
  for (const char* caption : captions) infoTexts[number++].SetText(caption);
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::CanWu, btn05,
                               {this, [] { Offer(DongfuType::Canwu); }});
  UpdateOn({GameServerMessage::VQPROPTYPE_XIUWEI, PlayerChange::Cave});
}

void XiulianPanel::Show() {
  queues.Choose(0);
  if (LocalCacheData::dongfuStrList.empty()) AddShowText("你来到了洞府，是打算闭关吗？");
  ShowDiary();
  SinglePanel::Show();
}

void XiulianPanel::OnSecond() {
  UpdateShow();
}

void XiulianPanel::UpdateShow() {
  const PlayerInfoForSocket& player = Player();
  if (const JingJieData* realm = Tables().jingJieData.Find(player.jingjieLevel))
    jingjieText.SetText(ToolManager::GetJingjieRateStr(
        realm->name, float(player.jingjieCurrentXiuwei) / float(realm->exp)));
  xiuweiText.SetText("修为：{}", player.jingjieCurrentXiuwei);
  const Span age(Main::_instance->GetCurrentTime() - player.chushengTime);
  suiyueText.SetText("修真岁月：修真已经{}载{}月{}天了", age.years, age.months, age.days);
  lingqiText.SetText("灵气浓度：{}", player.dongfulingqivalue);

  ShowQueue();
  for (int row = 1; row <= 11; ++row) infoTexts_speed[row].SetText("0");
  infoTexts[9].SetText("不在参悟");
  infoTexts_speed[9].SetText("空闲");
  infoTexts[10].SetText("九转唤魂丹");
  infoTexts_speed[10].SetText("空闲");
  for (const size_t index : {0, 1}) ShowGains(QueueAt(index));
  ShowQueueNames();
}

void XiulianPanel::ShowQueue() {
  const CanWuInfo queue = Chosen();
  stopBtn.SetActive(queue.id > 0);
  if (queue.id < 1) {
    const bool isLocked = queues.Chosen() == cloneQueue && Player().fenshenshu == 0;
    stateText.SetText("");
    biguanTimeText.SetText(isLocked ? "学习分身术后激活(奇缘商店)" : "空闲状态");
    return;
  }
  if (IsStudied(queue)) {
    stateText.SetText(Tables().dongfuData[queue.id].name);
    biguanTimeText.SetText("参悟成功，请出关");
    return;
  }
  const Span span(Elapsed(queue));
  stateText.SetText(getStateStr(queue));
  biguanTimeText.SetText("已闭关{}年{}月{}天", span.years, span.months, span.days);
}

// Shows what the player gains in an hour, such as cultivation or coins.
void XiulianPanel::ShowGains(const CanWuInfo& queue) {
  const DongfuData* row = Tables().dongfuData.Find(queue.id);
  if (!row) return;
  constexpr int study = 9, rarePill = 10;
  if (IsStudying(queue)) {
    infoTexts[study].SetText(row->name);
    const int hours = std::min(Elapsed(queue) / 3600, row->canwuHours);
    infoTexts_speed[study].SetText("{}/{}", hours * 5, row->canwuHours * 5);
    return;
  }
  const auto show = [this](int number, auto amount) {
    if (amount > 0) infoTexts_speed[number].SetText("+{:.7g}", double(amount));
  };
  show(1, row->lingshi);
  const int realm = Player().jingjieLevel;
  const LingGenData* root = Tables().lingGenData.Find(Player().linggenLv);
  show(2, int64_t(RetreatCultivation(row->xiuwei, realm, root, Player().dazuoProUp)));
  show(3, RetreatInsight(row->yueli, realm));
  if (row->coin > 0) {
    const double coins = RetreatCoins(row->coin, Player().character01->lv, Player().qishuyinshiPro);
    infoTexts_speed[4].SetText("+{}", ToolManager::NumShow(int64_t(coins)));
  }
  show(5, row->wencai);
  show(6, row->xiuyuandan);
  show(7, row->ningpodan);
  show(8, row->xianlingdan);
  show(11, row->chengzhangdan);
  const bool isRebirth = row->jiuzhuanjindan > 0;
  if (const float perPill = isRebirth ? row->jiuzhuanjindan : row->butiandan; perPill > 0) {
    infoTexts[rarePill].SetText(isRebirth ? "九转唤魂丹" : "补天丹");
    infoTexts_speed[rarePill].SetText("+1/{:.7g}", perPill);
  }
}

void XiulianPanel::ShowQueueNames() {
  for (const int index : {0, 1}) {
    const CanWuInfo queue = QueueAt(size_t(index));
    std::string state = IsStudied(queue) ? "参悟成功"
                        : queue.bIsLearn ? "参悟中..."
                                         : getStateStr(queue);
    constexpr std::string_view closed = "闭关";
    if (const size_t at = state.find(closed); at != state.npos) state.erase(at, closed.size());
    if (queue.id < 1)
      state = index == cloneQueue && Player().fenshenshu != 1 ? "尚未解锁" : "空闲状态";
    queues[size_t(index)].SetText("队列{}：{}", index + 1, state);
  }
}

CanWuInfo XiulianPanel::Chosen() const {
  return QueueAt(size_t(queues.Chosen()));
}

int XiulianPanel::ChosenToAskAbout() const {
  return Chosen().id > 0 ? queues.Chosen() : -1;
}

void XiulianPanel::Offer(DongfuType kind) {
  DongfuChooseListPanel::Instance().Show(kind);
}

void XiulianPanel::OnHelpBtnClick() {
  HelpPanel::Instance().Show("洞府潜修", "dongfuqianxiu", HelpTextLoadType::HelpTextPath);
}

std::string XiulianPanel::WhyNoQueue() {
  return Player().dongFuCanWuInfo->GetEmptyDuiLie() < 0 ? "当前洞府队列已满" : "";
}

std::string XiulianPanel::WhyNoRetreat(const char* wish) const {
  if (Chosen().id == 0) return fmt::format("当前尚未闭关，无法{}！", wish);
  return IsStudied(Chosen()) ? "参悟已成，请先出关" : "";
}

std::string XiulianPanel::WhyNoDream() const {
  const std::string why = WhyNoRetreat("入梦");
  return why.empty() && Player().diamond < PriceOfDream() ? "灵石不足，无法加速" : why;
}

std::string XiulianPanel::WhyNoEpiphany() const {
  return Player().dongfulingqivalue < epiphanyPrice
             ? fmt::format("灵气浓度不足{}点，无法顿悟！", epiphanyPrice)
             : WhyNoRetreat("顿悟");
}

void XiulianPanel::OnYinshiClick() {
  if (IsBeginning()) return;
  constexpr int firstPoem = 1401;
  const int poem = ToolManager::RandomRange(0, int(Tables().shiciData.size()));
  Model().CTosDongFuCanWu(firstPoem + poem, Player().dongFuCanWuInfo->GetEmptyDuiLie());
}

void XiulianPanel::OnRumengClick() {
  // Each purchase raises the price, so taps are ignored until the server has replied to the
  // previous purchase.
  if (Model().Awaits<GameServerMessage::TosDongFuQuick>()) return;
  SureDialoguePanel::Show(
      "黄粱一梦", fmt::format("是否愿意花费 {} 个灵石入梦{}年", PriceOfDream(), hoursOfDream),
      "rumengJiasu", {.parama = ChosenToAskAbout()});
}

void XiulianPanel::OnDunwuClick() {
  SureDialoguePanel::Show(
      "顿悟",
      fmt::format("确定要进行顿悟吗？需要消耗{}点灵气浓度进行顿悟，每天可成功顿悟{}次，"
                  "顿悟成功会大幅度加快当前修炼的进度。",
                  epiphanyPrice, Numeral(epiphaniesADay + HasTitle(Title::enlightened))),
      "dongfudunwu");
}

void XiulianPanel::OnStopBtnClick() {
  const int queue = ChosenToAskAbout();
  if (queue < 0) return MessageManger::Show("当前队列没有修炼在进行");
  const bool isWasted = IsStudying(Chosen()) && !IsStudied(Chosen());
  SureDialoguePanel::Show("闭关选择",
                          fmt::format("你当前正在进行闭关修炼，确定要停止当前闭关吗？{}",
                                      isWasted ? "参悟未满时限，此时出关，前功尽弃。" : ""),
                          "changeDongfuState", {.parama = queue});
}

void XiulianPanel::OnBackBtnClick() {
  LocalCacheData::SaveDongFu();
  Hide();
}

void RegisterRetreat() {
  MyLauncher::Add<XiulianPanel>("XiulianPanel", "潜修室");
  HinderItemUse(InfoType::DongfuShuji, [](const Inventory& row) {
    const auto known = Player().dongfuDataItem.find(ValueOf(row));
    const bool isKnown = known != Player().dongfuDataItem.end() && known->second->isCanwu;
    return isKnown                                  ? "已经领悟，无需再领悟"
           : XiulianPanel::IsBusyWith(ValueOf(row)) ? "正在参悟"
                                                    : "";
  });
  OnItemUse(InfoType::DongfuShuji, [](const auto& it) {
    const int study = ValueOf(*it->invetory);
    MyUiManger::CloseBtnClick("InventoryUI");
    MyLauncher::Show("JiaYuanPanel");
    MyLauncher::Show("XiulianPanel");
    const int queue = Player().dongFuCanWuInfo->GetEmptyDuiLie();
    if (queue < 0)
      MessageManger::Show("当前洞府队列已满");
    else
      Model().CTosDongFuLearn(study, queue);
    return ItemUsed::Done;
  });
  HinderItemUse(InfoType::RuMengCard, [](const auto&) {
    const auto goesOn = [](const CanWuInfo& queue) {
      return queue.id != 0 && !XiulianPanel::IsStudied(queue);
    };
    const bool isAtIt = std::ranges::any_of(Player().dongFuCanWuInfo->infos, goesOn);
    return isAtIt ? "" : "当前尚未闭关，无法入梦！";
  });
  SureDialoguePanel::AddAction(
      "changeDongfuState", [](const Question& about) { Model().CTosDongFuFinish(about.parama); });
  SureDialoguePanel::AddAction("rumengJiasu", [](const Question& about) {
    if (about.parama < 0) return MessageManger::Show("没有闭关啊亲，无法加速");
    if (Cost().Diamond(PriceOfDream()).CanPay("{}不足，无法加速"))
      Model().CTosDongFuQuick(about.parama);
  });
  SureDialoguePanel::AddAction("dongfudunwu", [] { Model().CTosDongfuDunWu(); });
}
