#include <algorithm>

#include "config/character.h"
#include "config/enhancement.h"
#include "config/guide.h"
#include "config/item.h"
#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/sect/MenpanLogPanel.h"
#include "features/trade/trade.h"
#include "features/treasures/DaojuTimesShowPanel.h"
#include "features/treasures/treasures.h"
#include "net/Answers.h"
#include "player/CharacterData.h"
#include "player/gameparam.h"
#include "player/records/artsrecords.h"
#include "player/state/Find.h"
#include "protocol/arts.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "rules/appraisals.h"
#include "rules/fortunes.h"
#include "rules/goods.h"
#include "rules/inn.h"
#include "rules/parameters.h"
#include "rules/quality.h"
#include "ui/BuyPanel.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/WindowDialogueData.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace GameServerMessage;

namespace {

void OfferTickets() {
  constexpr int ticketOffer = 1007;
  MessageManger::Show("通灵券不足，是否购买");
  BuyPanel::Show(Tables().shopItemData[ticketOffer]);
}

std::string LineOfTickets() {
  return fmt::format("拥有通灵券：{}", Player().ComputeInventoryNum(Goods::spiritTicket));
}

// --- The house of appraisal ---

struct Grade {
  const char *name, *stone;
  int quality;
};
constexpr Grade grades[] = {{"初级鉴宝", "低级", Quality::Blue},
                            {"中级鉴宝", "中级", Quality::Violet},
                            {"高级鉴宝", "高级", Quality::Red}};

// The panel where the player pays for raw stones to be cut open. Jade brings a profit.
class FangShiPanel final : public SinglePanel<FangShiPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({VQPROPTYPE_DUSHITIMES}); }
  void OnGradeClick(int chosen);
  void OnShilianBtnClick();
  void OnyijianBtnClick();
  void OnaddBtnClick();
  const Grade& Chosen() const { return grades[index - 1]; }
  int Price() const { return stoneGrades[index - 1].coins; }
  std::string WhyNoAppraisal() const {
    return Player().leftDushiTimes < 1 ? "今日鉴宝次数已满，请明日再来！"
                                       : Cost().Coin(Price()).Lack("{}不足，攒够钱再来吧");
  }

  Label tipsText{this, "tipsText"};
  Image dushiImage{this, "dushiImage"};
  Label costText{this, "costText"};
  Label leftTimesText{this, "LeftTimesBg/Text"};
  Button addBtn{this, "LeftTimesBg/addBtn", &FangShiPanel::OnaddBtnClick};
  Choice levels{
      this,
      {{"levels/chujiBtn", "初级"}, {"levels/zhongjiBtn", "中级"}, {"levels/gaojiBtn", "高级"}},
      &FangShiPanel::OnGradeClick};
  Button dushiBtn{this, "keys/dushiBtn",
                  [this] {
                    Model().CTosDuShi(index, VQDuShiKeZhan_OneTimes, /*yijianFlag=*/0,
                                      /*times=*/1);
                  },
                  "鉴宝", &FangShiPanel::WhyNoAppraisal};
  Button shilianBtn{this, "keys/shilianBtn", &FangShiPanel::OnShilianBtnClick, "多次鉴宝", [this] {
                      return Player().leftDushiTimes < 10 ? "今日可鉴宝次数少于10次，无法操作！"
                                                          : WhyNoAppraisal();
                    }};
  Button yijianBtn{this, "keys/yijianBtn", &FangShiPanel::OnyijianBtnClick, "一键鉴宝",
                   &FangShiPanel::WhyNoAppraisal};
  Button helpBtn{
      this, "helpBtn",
      [] { HelpPanel::Instance().Show("鉴宝阁", "jianbaolou", HelpTextLoadType::HelpTextPath); },
      "?"};

  int index = 1;  // the grade of the stones
};

// On this page, the player has stones cut open, and may find gems in them.
void FangShiPanel::UpdateShow() {
  tipsText.SetText(Chosen().name);
  dushiImage.SetItem("璞石", Chosen().quality);
  costText.SetText("赌石消耗：\n金钱*{}\n\n有几率获得：{}淬炼宝石", Price(), Chosen().stone);
  const int left = Player().leftDushiTimes;
  leftTimesText.SetText("今日剩余次数：{}", left);
  addBtn.SetActive(left < 1);
}

// Selects a grade of stones, if the player's level allows it. Tabs count from 0, grades from 1.
void FangShiPanel::OnGradeClick(int chosen) {
  const int level = stoneGrades[chosen].level;
  if (!Player().character01 || Player().character01->lv < level) {
    levels.Choose(index - 1);  // marks the previous grade again
    return MessageManger::Show(fmt::format("等级不足，{}功能{}级开放", grades[chosen].name, level));
  }
  index = chosen + 1;
  UpdateShow();
}

void FangShiPanel::OnShilianBtnClick() {
  if (Model().Awaits<TosDuShi>()) return;  // its reply changes how many are left
  MyLauncher::BaseCreatorShow(
      "WindowDiloagueSlider",
      WindowDialogueData{"鉴宝", "请滑动进度条，选择鉴宝次数。", "鉴宝", Appraisals(index)});
}

// Asks whether to use all of today's attempts at once, or as many as the player can pay for. The
// button can only be tapped if that is at least one.
void FangShiPanel::OnyijianBtnClick() {
  if (Model().Awaits<TosDuShi>()) return;  // its reply changes how many are left
  const int64_t price = Price();
  const int64_t times = std::min<int64_t>(Player().leftDushiTimes, Player().coin / price);
  SureDialoguePanel::Show("一键鉴宝",
                          fmt::format("是否一次性消耗剩余的鉴宝次数，进行 {} 次{}。共花费{}金钱。",
                                      times, Chosen().name, ToolManager::NumShow(times * price)),
                          "yijianjianbao", {.parama = index});
}

// Uses a ticket, if possible one that can't be traded, so that the player keeps those to sell.
void UseRefreshTicket() {
  constexpr int untradable = 0, tradable = 1;
  Shared<InventoryItem> ticket = Player().GetInventoryInfo(Goods::appraisalTicket, untradable);
  if (!ticket) ticket = Player().GetInventoryInfo(Goods::appraisalTicket, tradable);
  if (!ticket || ticket->count < 1) return MessageManger::Show("道具不足，无法使用！");
  Model().CTosUsePackageItem(*ticket, /*count=*/1);
}

void FangShiPanel::OnaddBtnClick() {
  if (Player().leftDushiTimes >= 1) return MessageManger::Show("当前还有次数不需要刷新");
  if (Player().ComputeInventoryNum(Goods::appraisalTicket) < 1)
    return MessageManger::Show("道具不足，无法使用！");
  SureDialoguePanel::Show("鉴宝刷新", "是否消耗1张鉴宝刷新券刷新当前的鉴宝次数", "usejianbaoquan");
}

// Returns what the player reads when a stone is worth so many times its price.
std::string_view StoneText(float multiple) {
  constexpr std::pair<int, std::string_view> texts[] = {
      {5, "运气不佳，开出了碎石，金钱折损一半"},
      {20, "运气尚可，开出了初等玉石，金钱两倍返还"},
      {50, "运气不错，开出了中等玉石，金钱五倍返还"},
      {100, "运气非常好，开出了高等玉石，金钱十倍返还"},
      {1000, "运气逆天，开出了极品玉石，金钱百倍返还"}};
  const int tenths = static_cast<int>(multiple * 10);  // because the smallest multiple is 0.5
  for (const auto& [multipleInTenths, text] : texts)
    if (multipleInTenths == tenths) return text;
  return "";
}

// --- The inn ---

class KezhanHeroItemUI final : public Component {
 public:
  // Shows a hero who comes to the inn, and how often the player has helped him.
  void SetInfo(const CharacterLocalInfo* hero) {
    const auto guest = Find(Player().kezhanItem, hero->id);
    const int times = guest ? guest->times : 0;
    photo.SetPicture(fmt::format("head {} {}", hero->quality, hero->name));
    nameText.SetText(hero->name);
    timesBg.SetActive(times >= 1);
    timesText.SetText("{}次", times);
    if (hero == shown && times > helps) Thank();
    shown = hero;
    helps = times;
  }

 private:
  // Whom the player has just helped comes forward for a moment.
  void Thank() {
    Sequence(this).Append(ScaleTo(photo, 1.12f, 0.15f)).Wait(0.2f).Append(ScaleTo(photo, 1, 0.25f));
  }

  const CharacterLocalInfo* shown = nullptr;
  int helps = 0;  // how often the player had helped him when he was last shown

  Image photo{this, "icon"};
  Label nameText{this, "nameText"};
  Image timesBg{this, "timesBg"};
  Label timesText{this, "timesBg/Text"};
};

// The inn, where the player pays tickets to help random heroes, who reward him with items.
class KezhanPanel final : public SinglePanel<KezhanPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Bag, PlayerChange::Inn, VQPROPTYPE_KEZHANFREETIMES,
              PropCouple::todayKeZhanTimes});
  }
  void OnZhurenBtnClick() {
    Help(VQDuShiKeZhan_OneTimes, ticketsForHelp, Player().kezhanFreeTimes > 0);
  }
  void OnShilianBtnClick() {
    constexpr int tickets = ticketsForHelp * helpsInARow;
    if (Player().ComputeInventoryNum(Goods::spiritTicket) < tickets) return OfferTickets();
    const auto help = [] { Help(VQDuShiKeZhan_TenTimes, tickets, false); };
    Cost().Item(Goods::spiritTicket, tickets).Ask("助人为乐", "连续十次", {this, help});
  }
  static Hindrance TooMany(int more) {
    return [more] {
      return TooManyToday("助人为乐", Parameter::HelpsADay, Player().todayKeZhanTimes, more);
    };
  }
  static void Help(CmdDuShiKeZhanType type, int tickets, bool isFree) {
    if (!isFree && Player().ComputeInventoryNum(Goods::spiritTicket) < tickets)
      return OfferTickets();
    Model().CTosKeZhan(type);
  }

  Rows<KezhanHeroItemUI> heroList{this, "heroList", 4};
  Label freeTimesText{this, "freeTimesText"};
  Label TextTimes{this, "TextTimes"};
  Button zhurenBtn{this, "keys/zhurenBtn", &KezhanPanel::OnZhurenBtnClick, "助人为乐", TooMany(1)};
  Button shilianBtn{this, "keys/shilianBtn", &KezhanPanel::OnShilianBtnClick, "连续十次",
                    TooMany(helpsInARow)};
};

// Returns the heroes whom the player can meet at the inn, in the order of the page.
std::vector<const CharacterLocalInfo*> HeroesOfInn() {
  // Hero 109 never comes there (neverAtInn).
  constexpr int guests[] = {102, 103, 104, 112, 105, 106, 113, 107, 108, 110, 111};
  std::vector<const CharacterLocalInfo*> heroes;
  for (const int id : guests) {
    const CharacterLocalInfo* hero = Tables().characterLocalInfo.Find(id);
    // If the table gives a hero red or higher quality, he doesn't come either.
    if (hero && hero->quality < Quality::Red) heroes.push_back(hero);
  }
  return heroes;
}

// Lists the heroes of the inn. The player can help them, and they may join him for it.
void KezhanPanel::UpdateShow() {
  heroList.Fill(HeroesOfInn(), &KezhanHeroItemUI::SetInfo);
  const int free = Player().kezhanFreeTimes;
  if (free > 0)
    freeTimesText.SetText("剩余免费刷新次数：{}", free);
  else
    freeTimesText.SetText("每次通灵券x{}，{}", ticketsForHelp, LineOfTickets());
  TextTimes.SetText("每日上限：{}/{}", Player().todayKeZhanTimes,
                    GameParamNumber(Parameter::HelpsADay));
}

std::string NameOfHero(int id) {
  const CharacterLocalInfo* hero = Tables().characterLocalInfo.Find(id);
  return hero ? hero->name : "";
}

// --- The fortune-teller ---

struct Trigram {
  const char *name, *miss, *partner, *hit;
};
constexpr Trigram trigrams[] = {
    {"乾", "初级淬炼宝石10-15个", "中级淬炼宝石6-8个", "高级淬炼宝石4-6个"},
    {"震", "1级宝石x1", "2级宝石x1", "3级宝石x1"},
    {"坎", "真龙魔血x50，进化丹x3", "真龙魔血x200，进化丹x8", "真龙魔血x500，会员成长卡x1"},
    {"艮", "炼魂石x2", "炼魂石x5，下品好人卡x3，并且返回玩家灵石消耗",
     "炼魂石x10，有几率获得会员成长卡x1"},
    {"坤", "太一秘文石x1、玄真秘文石x1", "太一秘文石x3、玄真秘文石x3",
     "太一秘文石x5、玄真秘文石x5"},
    {"巽", "法宝元魂x2", "法宝元魂x5", "法宝元魂x10，法宝辅件"},
    {"离", "刹那芳华x2，咫尺天涯x2", "刹那芳华x5，咫尺天涯x5",
     "刹那芳华x10，咫尺天涯x10，法宝秘笈"},
    {"兑", "熔炼药水x1，有几率获得会员成长卡x1", "熔炼药水x2", "珍稀法宝"}};

// Returns how many spirit tickets the player pays to bet on this trigram once.
int PriceOf(int trigram) {
  return Tables().suanguaData[Fortune::Missed + trigram].costNum;
}

// The fortune-teller's panel, where the player bets on one of eight trigrams.
class SuanGuaPanel final : public SinglePanel<SuanGuaPanel> {
 public:
  void UpdateShow() override;
  void OnShilianBtnClick() { Cast(Fortune::inARow); }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PropCouple::todaySuanGuaTimes}); }
  const Trigram& Chosen() const { return trigrams[toggles.Chosen()]; }
  void OnBuGuaBtnClick() { Cast(1); }
  void Cast(int times);
  static void OnLunhuizhiBtnClick() {
    MenpanLogPanel::Instance().ShowFanwei("上月枫奇遇",
                                          Tables().ReadLocalStr("MenpaiLog/fanwei101001"));
  }

  Choice toggles{this,
                 {{"ChooseToggle/Toggle01", "乾卦"},
                  {"ChooseToggle/Toggle02", "震卦"},
                  {"ChooseToggle/Toggle03", "坎卦"},
                  {"ChooseToggle/Toggle04", "艮卦"},
                  {"ChooseToggle/Toggle05", "坤卦"},
                  {"ChooseToggle/Toggle06", "巽卦"},
                  {"ChooseToggle/Toggle07", "离卦"},
                  {"ChooseToggle/Toggle08", "兑卦"}},
                 &SuanGuaPanel::UpdateShow};
  Image sign{this, "Bg/sign"};
  Label costText{this, "Bg/costText"};
  Label leftTimesText{this, "LeftTimesBg/Text"};
  Label TextTimes{this, "TextTimes"};
  Button buguaBtn{this, "keys/buguaBtn", &SuanGuaPanel::OnBuGuaBtnClick, "卜卦",
                  [] { return TooManyDraws(1); }};
  Button shilianBtn{this, "keys/shilianBtn", &SuanGuaPanel::OnShilianBtnClick, "卜卦十次",
                    [] { return TooManyDraws(Fortune::inARow); }};
  Button lunhuizhiBtn{this, "keys/lunhuizhiBtn", &SuanGuaPanel::OnLunhuizhiBtnClick, "番外篇"};
};

// On this page, the player bets on a trigram (卦). Shows the prizes for the chosen one.
void SuanGuaPanel::UpdateShow() {
  const Trigram& chosen = Chosen();
  sign.SetPicture(fmt::format("trigram {}", chosen.name));
  costText.SetText(
      "{0}卦\n未中有几率获得：{1}\n阴阳互补卦获得：{2}\n中卦有几率获得：{3}\n"
      "{0}卦消耗：通灵券x{4}（聚宝阁购买金钱礼包赠送通灵券）",
      chosen.name, chosen.miss, chosen.partner, chosen.hit, PriceOf(toggles.Chosen() + 1));
  leftTimesText.SetText(LineOfTickets());
  TextTimes.SetText("每日上限：{}/{}", Player().todaySuanGuaTimes,
                    GameParamNumber(Parameter::DrawsADay));
}

void SuanGuaPanel::Cast(int times) {
  const bool isPaid =
      Player().ComputeInventoryNum(Goods::spiritTicket) >= times * PriceOf(toggles.Chosen() + 1);
  if (!isPaid && TooManyDraws(times).empty()) return OfferTickets();
  Model().CTosSuanGua(toggles.Chosen() + 1, times, DrawOf::Fortunes);
}

// Shows the prizes of ten draws in a window, or as toasts if the player has left SuanGuaPanel.
void ShowTenFortunes(const TocSuanGua& reply) {
  MessageManger::Show("您成功进行了十次卜卦");
  if (!SuanGuaPanel::_instance || Model().HasPlayerLeft())
    return MessageManger::ShowInventory(reply.itemRewards);
  // PriceOf would throw if the server named a trigram that doesn't exist.
  const int trigram = std::clamp(reply.index, 1, Fortune::trigrams);
  DaojuTimesShowPanel::Show(reply.itemRewards, Goods::spiritTicket, PriceOf(trigram),
                            {SuanGuaPanel::_instance.Get(), &SuanGuaPanel::OnShilianBtnClick});
}

std::string_view TextOf(Fortune::Result fortune) {
  if (fortune == Fortune::Hit) return "恭喜你中卦了";
  return fortune == Fortune::Opposite ? "恭喜你中了阴阳卦" : "没有中卦";
}

// Tells the player which trigram was drawn, and what his bet has won.
void ShowFortune(const TocSuanGua& reply) {
  if (reply.count != 1) return ShowTenFortunes(reply);
  const int bet = reply.index, drawn = reply.randomNums.empty() ? 0 : reply.randomNums[0];
  if (drawn >= 1 && drawn <= std::ssize(trigrams))
    MessageManger::Show(
        fmt::format("开卦为{}卦,{}", trigrams[drawn - 1].name, TextOf(Fortune::Of(bet, drawn))));
  MessageManger::ShowInventory(reply.itemRewards);
}

}  // namespace

// Returns how many stones of this grade the player can have cut open, and what that costs.
QuantityOffer Appraisals(int grade) {
  if (grade < 1 || grade > std::ssize(stoneGrades)) return {};
  const int64_t price = stoneGrades[grade - 1].coins;
  const auto costLine = [=](int times) {
    return fmt::format("消耗:鉴宝次数x{}，金钱:{}万", times, times * price / 10'000);
  };
  const auto refusal = [=](int times) {
    return Player().coin < price * times ? "金钱不足，攒够钱再来吧" : "";
  };
  const auto send = [=](int times) {
    // With the flag 1, the server cuts open several stones (`times`) at once.
    Model().CTosDuShi(grade, VQDuShiKeZhan_OneTimes, /*yijianFlag=*/1, times);
  };
  const int64_t most = std::min<int64_t>(Player().leftDushiTimes, Cost().Coin(price).Times());
  return {most, costLine, refusal, send};
}

// Tells the player what was in the stones that he had cut open.
void LogicModel::STocDuShi(const TocDuShi& reply) {
  if (!reply.bSuccess) return;
  for (const float multiple : reply.results)
    if (const std::string_view text = StoneText(multiple); !text.empty()) MessageManger::Show(text);
  if (reply.coin > 0) MessageManger::Show("总返还金钱 " + ToolManager::NumShow(reply.coin));
  if (reply.items.empty()) return;
  int64_t gems = 0;  // They are all of the same kind, which depends on the grade of the stones.
  for (const ItemInfo& item : reply.items) gems += item.count;
  const std::string found = ItemName(reply.items.back().id, gems);
  if (!found.empty()) MessageManger::Show("额外开出了 " + found);
}

// Tells the player which heroes he has helped at the inn, and who joins him.
void LogicModel::STocKeZhan(const TocKeZhan& reply) {
  const auto& helped = reply.datas;
  if (helped.size() == 1) {
    for (const ItemInfo& item : reply.items)
      MessageManger::Show(fmt::format("你帮助了{}，获得 {}", NameOfHero(helped[0].id),
                                      ItemName(item.id, int64_t{item.count})));
  } else if (helped.size() > 1) {  // then it is always helpsInARow
    MessageManger::Show("简直豪爽，你进行了连续10次助人为乐");
    MessageManger::ShowInventory(reply.items);
  }
  for (const ItemInfo& hero : reply.charItems)
    MessageManger::Show(fmt::format("恭喜你，感动了{},直接对你以身相许", NameOfHero(hero.id)));
  if (KezhanPanel::_instance) KezhanPanel::_instance->UpdateShow();
}

// Registers the tickets (鉴宝刷新券) that let the player have more stones cut open on the same day.
static void RegisterRefreshTicket() {
  HinderItemUse(InfoType::JianBao, [](const auto&) {
    return Player().leftDushiTimes > 0 ? "当前还有次数不需要刷新" : "";
  });
  OnItemUse(InfoType::JianBao, [](const auto& it) {
    SureDialoguePanel::Show("鉴宝刷新券",
                            "确定要使用鉴宝刷新券，刷新鉴宝次数吗？最好先把鉴宝次数用光在使用。",
                            "jianbaoshuaxinquan", {.it = it});
    return ItemUsed::Done;
  });
  // The player has chosen this ticket in his bag, and confirms that he uses it.
  SureDialoguePanel::AddAction("jianbaoshuaxinquan", [](const Question& about) {
    Model().CTosUsePackageItem(*about.it, /*count=*/1);
  });
  // He has tapped a button on FangShiPanel, and confirms that he uses any of his tickets.
  SureDialoguePanel::AddAction("usejianbaoquan", UseRefreshTicket);
}

void RegisterLuck() {
  MyLauncher::Add<FangShiPanel>("FangShiPanel", "鉴宝阁");
  MyLauncher::Add<KezhanPanel>("KezhanPanel", "客栈");
  MyLauncher::Add<SuanGuaPanel>("SuanGuaPanel", "算卦摊");
  RegisterRefreshTicket();
  Answers<TocSuanGua>::On({DrawOf::Fortunes}, ShowFortune);
  SureDialoguePanel::AddAction("yijianjianbao", [](const Question& about) {
    // In spite of its name, TenTimes uses as many attempts as possible, so `times` isn't needed.
    Model().CTosDuShi(about.parama, VQDuShiKeZhan_TenTimes, /*yijianFlag=*/1, /*times=*/0);
  });
}
