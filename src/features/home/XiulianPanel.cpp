#include "features/home/XiulianPanel.h"

#include "config/cultivationrows.h"
#include "config/guide.h"
#include "config/home.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/cultivation/Portrait.h"
#include "features/guide/YinDaoManager.h"
#include "features/home/DongfuChooseListPanel.h"
#include "features/home/home.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "player/records/dress.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "rules/practice.h"
#include "rules/retreat.h"
#include "rules/titles.h"
#include "rules/years.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

namespace {

constexpr int cloneQueue = 1;

// Names of questions to the player. RegisterRetreat says what happens when he agrees.
constexpr const char *endRetreat = "changeDongfuState", *payForDream = "rumengJiasu",
                     *tryForEpiphany = "dongfudunwu";

// A time span in the game's calendar.
struct Span {
  explicit Span(int seconds)
      : years(seconds / secondsPerYear),
        months(seconds % secondsPerYear / secondsPerMonth),
        days(seconds % secondsPerMonth / secondsPerDay) {}
  int years, months, days;
};

// The lines of the panel that say what the player gains in an hour, and what he studies.
enum Line {
  SpiritStones = 1,
  Cultivation,
  Insight,
  Coins,
  Culture,
  PeiYuanPill,
  LingXiPill,
  YangShenPill,
  Study,
  RarePill,
  EvolutionPill
};

// Returns what the player does in one of his queues, or an empty text for nothing.
std::string getStateStr(const CanWuInfo& queue) {
  static const std::map<DongfuType, const char*> texts = {
      {DongfuType::Juling, "闭关聚灵中..."}, {DongfuType::XiuLian, "闭关修炼中..."},
      {DongfuType::Fuqin, "抚琴中..."},      {DongfuType::Yinshi, "吟诗中..."},
      {DongfuType::Canwu, "闭关参悟中..."},  {DongfuType::Liandan, "闭关炼丹中..."},
      {DongfuType::Rumeng, "入梦中..."},     {DongfuType::Jiasi, "假死中..."}};
  // He doesn't practise this subject yet, but learns it.
  if (XiulianPanel::IsStudying(queue)) return texts.at(DongfuType::Canwu);
  const DongfuData* row = Tables().dongfuData.Find(queue.id);
  const auto text = row ? texts.find(row->type) : texts.end();
  return text == texts.end() ? "" : text->second;
}

// Writes a number without zeros at its end, such as 2.5.
std::string Short(double number) {
  return fmt::format("{:.7g}", number);
}

CanWuInfo QueueAt(size_t index) {
  const auto& infos = Player().dongFuCanWuInfo->infos;
  return index < infos.size() ? infos[index] : CanWuInfo{};
}

int PriceOfDream() {
  return DreamPrice(Player().rumengTimes);
}

// Returns why the player can't study this book now, or an empty text.
std::string WhyNoStudy(const Inventory& book) {
  const auto subject = Find(Player().dongfuDataItem, ValueOf(book));
  if (subject && subject->isCanwu) return "已经领悟，无需再领悟";
  return XiulianPanel::IsBusyWith(ValueOf(book)) ? "正在参悟" : "";
}

// Opens the panel where the player sees his studies, and begins to study the book.
ItemUsed StudyBook(const Shared<InventoryItem>& book) {
  const int subject = ValueOf(*book->invetory);
  MyUiManger::CloseBtnClick("InventoryUI");
  MyLauncher::Show("JiaYuanPanel");
  MyLauncher::Show("XiulianPanel");
  const int queue = Player().dongFuCanWuInfo->GetEmptyDuiLie();
  if (queue < 0)
    MessageManger::Show("当前洞府队列已满");
  else
    Model().CTosDongFuLearn(subject, queue);
  return ItemUsed::Done;  // there is no other request to send for this item
}

// Returns why a dream, which saves hours of study or practice, would be useless now.
std::string WhyNoDreamCard(const Inventory&) {
  const bool isAnyGoingOn = std::ranges::any_of(
      Player().dongFuCanWuInfo->infos,
      [](const CanWuInfo& queue) { return queue.id != 0 && !XiulianPanel::IsStudied(queue); });
  return isAnyGoingOn ? "" : "当前尚未闭关，无法入梦！";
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

// Names what the player can gain in his retreat. ShowGains writes the amounts beside it.
void XiulianPanel::OnCreate() {
  infoTexts[SpiritStones].SetText("灵石");
  infoTexts[Cultivation].SetText("修为");
  infoTexts[Insight].SetText("阅历");
  infoTexts[Coins].SetText("金钱");
  infoTexts[Culture].SetText("文采");
  infoTexts[PeiYuanPill].SetText("培元丹");
  infoTexts[LingXiPill].SetText("灵犀丹");
  infoTexts[YangShenPill].SetText("养神丹");
  infoTexts[EvolutionPill].SetText("进化丹");
  // This button is locked until the player has reached its feature. Tutorials can point at it.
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

void XiulianPanel::Shine() {
  Sequence(this).Append(FadeTo(light, 1, 0.4f)).Wait(0.5f).Append(FadeTo(light, 0, 1.2f));
}

// Shows how far the player has come, and what he does in his retreat.
void XiulianPanel::UpdateShow() {
  player.SetPicture("seated " + Portrait::LooksOfPlayer());
  if (const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel))
    jingjieText.SetText(ToolManager::GetJingjieRateStr(
        realm->name, float(Player().jingjieCurrentXiuwei) / float(realm->exp)));
  xiuweiText.SetText("修为：{}", Player().jingjieCurrentXiuwei);
  const Span age(Main::_instance->GetCurrentTime() - Player().chushengTime);
  suiyueText.SetText("修真岁月：修真已经{}载{}月{}天了", age.years, age.months, age.days);
  lingqiText.SetText("灵气浓度：{}", Player().dongfulingqivalue);
  ShowQueue();
  ShowGains();
  ShowQueueNames();
}

// Shows what the player does in the chosen queue, and for how long.
void XiulianPanel::ShowQueue() {
  const CanWuInfo queue = Chosen();
  stopBtn.SetActive(queue.id > 0);
  if (queue.id < 1) {
    // The player has no clone until he has learned the art fenshenshu.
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

// Shows what the player studies, and what he gains in an hour by what he practises.
void XiulianPanel::ShowGains() {
  for (int line = SpiritStones; line <= EvolutionPill; ++line) infoTexts_speed[line].SetText("0");
  infoTexts[Study].SetText("不在参悟");
  infoTexts_speed[Study].SetText("空闲");
  infoTexts[RarePill].SetText("九转唤魂丹");  // ShowPractice can put another pill here
  infoTexts_speed[RarePill].SetText("空闲");
  for (const size_t index : {0, 1}) {  // the queues of the player and of his clone
    const CanWuInfo queue = QueueAt(index);
    const DongfuData* row = Tables().dongfuData.Find(queue.id);
    if (row && IsStudying(queue))
      ShowStudy(queue, *row);
    else if (row)
      ShowPractice(*row);
  }
}

void XiulianPanel::ShowStudy(const CanWuInfo& queue, const DongfuData& row) {
  constexpr int pointsPerHour = 5;
  const int hours = std::min(Elapsed(queue) / 3600, row.canwuHours);
  infoTexts[Study].SetText(row.name);
  infoTexts_speed[Study].SetText("{}/{}", hours * pointsPerHour, row.canwuHours * pointsPerHour);
}

// Shows what the player gains in an hour by practising this subject.
void XiulianPanel::ShowPractice(const DongfuData& row) {
  const auto show = [this](Line line, auto amount) {
    if (amount > 0) infoTexts_speed[line].SetText("+" + Short(double(amount)));
  };
  const int realm = Player().jingjieLevel;
  const LingGenData* root = Tables().lingGenData.Find(Player().linggenLv);
  show(SpiritStones, row.lingshi);
  show(Cultivation, int64_t(RetreatCultivation(row.xiuwei, realm, root, Player().dazuoProUp)));
  show(Insight, RetreatInsight(row.yueli, realm));
  if (row.coin > 0) {
    const double coins = RetreatCoins(row.coin, Player().character01->lv, Player().qishuyinshiPro);
    infoTexts_speed[Coins].SetText("+{}", ToolManager::NumShow(int64_t(coins)));  // +12万
  }
  show(Culture, row.wencai);
  show(PeiYuanPill, row.xiuyuandan);
  show(LingXiPill, row.ningpodan);
  show(YangShenPill, row.xianlingdan);
  show(EvolutionPill, row.chengzhangdan);
  // These two pills share a line, because no subject brings both of them.
  if (row.jiuzhuanjindan > 0)
    ShowRarePill("九转唤魂丹", row.jiuzhuanjindan);
  else if (row.butiandan > 0)
    ShowRarePill("补天丹", row.butiandan);
}

// These pills are so rare that the panel shows how many hours one of them takes.
void XiulianPanel::ShowRarePill(const char* name, float hoursPerPill) {
  infoTexts[RarePill].SetText(name);
  infoTexts_speed[RarePill].SetText("+1/" + Short(hoursPerPill));
}

void XiulianPanel::ShowQueueNames() {
  for (const int index : {0, 1})
    queues[size_t(index)].SetText("队列{}：{}", index + 1, ShortState(index));
}

// Returns what the player does in this queue, short enough for its tab.
std::string XiulianPanel::ShortState(int index) {
  const CanWuInfo queue = QueueAt(size_t(index));
  // The player has no clone until he has learned the art fenshenshu.
  if (queue.id < 1)
    return index == cloneQueue && Player().fenshenshu != 1 ? "尚未解锁" : "空闲状态";
  if (IsStudied(queue)) return "参悟成功";
  if (queue.bIsLearn) return "参悟中...";
  const std::string state = getStateStr(queue);
  constexpr std::string_view inSeclusion = "闭关";
  return state.starts_with(inSeclusion) ? state.substr(inSeclusion.size()) : state;
}

CanWuInfo XiulianPanel::Chosen() const {
  return QueueAt(size_t(queues.Chosen()));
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
  if (Player().dongfulingqivalue >= epiphanyPrice) return WhyNoRetreat("顿悟");
  return fmt::format("灵气浓度不足{}点，无法顿悟！", epiphanyPrice);
}

void XiulianPanel::OnYinshiClick() {
  if (IsBeginning()) return;
  constexpr int firstPoem = 1401;
  const int poem = ToolManager::RandomRange(0, int(Tables().shiciData.size()));
  Model().CTosDongFuCanWu(firstPoem + poem, Player().dongFuCanWuInfo->GetEmptyDuiLie());
}

// Asks whether to pay for a dream, which skips hours in this queue. An hour is a year in the game.
void XiulianPanel::OnRumengClick() {
  // Each purchase raises the price, so the next one must wait for the server's reply.
  if (Model().Awaits<GameServerMessage::TosDongFuQuick>()) return;
  SureDialoguePanel::Show(
      "黄粱一梦", fmt::format("是否愿意花费 {} 个灵石入梦{}年", PriceOfDream(), hoursOfDream),
      payForDream, {.parama = ChosenIfBusy()});
}

// Asks whether to try for an epiphany, which can speed up what the player studies.
void XiulianPanel::OnDunwuClick() {
  const int timesADay = epiphaniesADay + (HasTitle(Title::enlightened) ? 1 : 0);
  SureDialoguePanel::Show(
      "顿悟",
      fmt::format("确定要进行顿悟吗？需要消耗{}点灵气浓度进行顿悟，每天可成功顿悟{}次，"
                  "顿悟成功会大幅度加快当前修炼的进度。",
                  epiphanyPrice, Numeral(timesADay)),
      tryForEpiphany);
}

// Asks whether to stop what the player does in the chosen queue. An unfinished study is lost.
void XiulianPanel::OnStopBtnClick() {
  const int queue = ChosenIfBusy();
  if (queue < 0) return MessageManger::Show("当前队列没有修炼在进行");
  const bool isWasted = IsStudying(Chosen()) && !IsStudied(Chosen());
  SureDialoguePanel::Show("闭关选择",
                          fmt::format("你当前正在进行闭关修炼，确定要停止当前闭关吗？{}",
                                      isWasted ? "参悟未满时限，此时出关，前功尽弃。" : ""),
                          endRetreat, {.parama = queue});
}

void XiulianPanel::OnBackBtnClick() {
  LocalCacheData::SaveDongFu();
  Hide();
}

// Registers the page of the retreat, its items, and what happens when the player agrees to end it,
// to skip some hours of it with a dream, or to try for an epiphany.
void RegisterRetreat() {
  MyLauncher::Add<XiulianPanel>("XiulianPanel", "潜修室");
  HinderItemUse(InfoType::DongfuShuji, WhyNoStudy);
  OnItemUse(InfoType::DongfuShuji, StudyBook);
  HinderItemUse(InfoType::RuMengCard, WhyNoDreamCard);
  SureDialoguePanel::AddAction(
      endRetreat, [](const Question& about) { Model().CTosDongFuFinish(about.parama); });
  SureDialoguePanel::AddAction(payForDream, [](const Question& about) {
    const int queue = about.parama;  // the one that the dream speeds up, or -1 for none
    if (queue < 0) return MessageManger::Show("没有闭关啊亲，无法加速");
    if (Cost().Diamond(PriceOfDream()).CanPay("{}不足，无法加速")) Model().CTosDongFuQuick(queue);
  });
  SureDialoguePanel::AddAction(tryForEpiphany, [] { Model().CTosDongfuDunWu(); });
}
