// The panel for a wife's pregnancy and for the birth, with which her husband can help.

#include "rules/birth.h"

#include "battle/Dice.h"
#include "config/couple.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "features/bonds/bonds.h"
#include "features/bonds/charge.h"
#include "features/bonds/couple.h"
#include "player/OfRole.h"
#include "player/state/Find.h"
#include "protocol/friends.h"
#include "protocol/kinds.h"
#include "protocol/marriage.h"
#include "rules/couple.h"
#include "rules/goods.h"
#include "ui/Countdown.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/TextLog.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

static_assert(midwifesPrice == 10);  // The text below says 十枚 (ten).
constexpr const char* waitForReply = "请稍候……";
constexpr const char* midwifeQuestion =
    "你还没有激活稳婆，是否花费十枚情缘货币激活稳婆？稳婆可以帮助你更好的生产";

bool HasHadRite() {
  return Couple::CounterOf(Couple::rite).adventureTimes > 0;
}

int Steps() {
  return int(Tables().huaiyunActionData.size());
}
const HuaiYunActionData& Step(int index) {
  return Tables().huaiyunActionData[index + 1];
}

// Returns the latest step of the birth at which the husband has helped, or -1 if there is none.
int HelpedStep() {
  const HuaiYunInfo* birth = Couple::Pregnancy();
  const bool hasBegun = birth && birth->shengChanActionIndex >= 0;
  return hasBegun ? Player().ValueOf(PropCouple{stepOfHelp}) - 1 : -1;
}

bool IsGoingOn(const HuaiYunInfo* birth) {
  return birth && birth->shengChanActionIndex >= 0 && birth->shengChanActionIndex < Steps();
}
bool IsBorn(const HuaiYunInfo* birth) {
  return birth && birth->shengChanActionIndex >= Steps();
}

// The protocol calls the wife's strength `maleTiLiValue`.
int WifesStrength(const HuaiYunInfo* birth) {
  return birth ? birth->maleTiLiValue : 0;
}

bool HasMidwife(const HuaiYunInfo* birth) {
  return birth && birth->wenPoFlag > 0;
}
bool NeedsMidwife(const HuaiYunInfo* birth) {
  return birth && !HasMidwife(birth) && !IsBorn(birth);
}

void HireMidwife() {
  if (NeedsMidwife(Couple::Pregnancy()))
    SureDialoguePanel::Show("激活稳婆", midwifeQuestion, "wenpo");
}

// --- The doctor ---

using namespace Examination;

std::string WhyNoDoctor(int /*examination*/) {
  if (!HasHadRite()) return "请先行夫妻之礼";
  const bool isParent = Player().children && Player().children->index > 0;
  return IsBorn(Couple::Pregnancy()) || isParent ? "二位已有子女，无须再问诊" : "";
}

// The page where a doctor tells a married couple whether the wife is pregnant.
class ShenYiPanel final : public Component {
 public:
  void UpdataShow(int examination);
  void ForgetFindings();

 private:
  void OnCreate() override { price.SetText("神医坐诊，每次问诊{}万金钱", doctorsPrice / 10'000); }
  void Examine(int number);
  void ShowWhetherPregnant(const HuaiYunInfo* birth);
  void LookAtWife(const HuaiYunInfo* birth);
  void ListenToChild(const HuaiYunInfo* birth);
  void AskAboutChild(const HuaiYunInfo* birth);
  void FeelHerPulse(const HuaiYunInfo* birth);
  void Say(const std::string& sentence);

  enum Finding {
    IsPregnant = 1,
    ChanceOfPregnancy,
    Difficulty,
    WifesHealth,
    ChildsHealth,
    ChildsGrowth,
    DaysPregnant
  };
  Many<Label> Texts{this, "infoBg/Text01", 7};
  Group opinion{this, "opinion"};
  TextLog log{this, "opinion/log", 10};
  Label price{this, "price"};
  Many<Button> keys{
      this, "keys/Btn01", {"望", "闻", "问", "切"}, &ShenYiPanel::Examine, WhyNoDoctor};
};

// Writes down what the doctor says. Until he has spoken, his sheet of paper isn't there.
void ShenYiPanel::Say(const std::string& sentence) {
  opinion.SetActive(true);
  log.Add("<color=#7AD065FF>神医</color>：\n" + sentence);
}

// Asks whether to pay the doctor, who examines by looking, listening, asking or feeling the pulse.
void ShenYiPanel::Examine(int number) {
  struct Offer {
    const char *title, *purpose, *key;
    Examination::Type index;
  };
  static constexpr Offer offers[] = {
      {"望", "神医观你气色，可测你身体健康，是否怀孕", "wang", Look},
      {"闻", "神医闻你气味，听你内脏声音，可测怀孕与否，胎儿成长", "wen", Listen},
      {"问", "神医问你日常，生活情况，可测你是否怀孕，胎儿健康", "shenyiwen", Ask},
      {"切", "神医把脉摸象，可知你身体健康，怀孕概率。", "qie", FeelPulse}};
  const Offer& offer = offers[number - 1];
  SureDialoguePanel::Show(offer.title,
                          fmt::format("花费{}W金钱，{}", doctorsPrice / 10'000, offer.purpose),
                          offer.key, {.parama = offer.index});
}

int Chance() {
  const auto lover = Couple::Lover();
  const int own = Player().jingjieLevel;
  return ChanceOfChild(RealmOfBoth(own, lover ? lover->jingjielv : own));
}

std::string TimeSince(const HuaiYunInfo& birth) {
  constexpr int year = 3600, month = 300, day = 10;
  const int past = Main::_instance->GetCurrentTime() - birth.huaiYunTime;
  return fmt::format("怀孕月数：{}年{}月{}天", past / year, past % year / month,
                     past % month / day);
}

const char* OneOf(const char* first, const char* second) {
  return Dice().Draw(0, 2) == 0 ? first : second;
}

void ShenYiPanel::ForgetFindings() {
  constexpr const char* findings[] = {"是否怀孕", "怀孕概率", "难产概率", "妻子健康",
                                      "胎儿健康", "胎儿成长", "怀孕天数"};
  for (int line = IsPregnant; line <= DaysPregnant; ++line)
    Texts[line].SetText(std::string(findings[line - 1]) + "：未知");
}

void ShenYiPanel::ShowWhetherPregnant(const HuaiYunInfo* birth) {
  Texts[IsPregnant].SetText(birth ? "是否怀孕：是" : "是否怀孕：否");
  if (birth) Texts[DaysPregnant].SetText(TimeSince(*birth));
}

// If the wife isn't pregnant, `birth` is nullptr, and the doctor can't judge her health.
void ShenYiPanel::LookAtWife(const HuaiYunInfo* birth) {
  ShowWhetherPregnant(birth);
  if (!birth) {
    Texts[WifesHealth].SetText("妻子健康：未知");
    return Say(
        "久看之时，道友面色红润，精气神饱满，步态之中不见疲色，不像是怀孕之人，还需老夫细细查看");
  }
  Texts[WifesHealth].SetText("妻子健康：{}%", WifesStrength(birth));
  Say("道友面色红润，精气神饱满，一道红光从天而降，必定生的麒麟子，可喜可贺，可喜可贺啊");
}

// Shows how the unborn child grows. `birth` is nullptr if the wife isn't pregnant.
void ShenYiPanel::ListenToChild(const HuaiYunInfo* birth) {
  ShowWhetherPregnant(birth);
  if (!birth) {
    Texts[ChildsGrowth].SetText("胎儿成长：未知");
    return Say("未见平平，不知异常，道友，似乎你并没有怀孕？");
  }
  Texts[ChildsGrowth].SetText("胎儿成长：{}", birth->taierZiZhi);
  Say(
      OneOf("奇香扑鼻，仙音袅袅，道友，你这胎非比寻常，九天之上仿佛有仙人在守护，天地都为他祝福，"
            "你看这是古神的印记！",
            "乃生子女，载寝之床，载衣之裳，载弄之璋。其泣喤喤，朱芾斯皇，成仙有望。"));
}

// Shows how healthy the unborn child is. The doctor then warns or comforts the couple by chance.
void ShenYiPanel::AskAboutChild(const HuaiYunInfo* birth) {
  ShowWhetherPregnant(birth);
  if (!birth) {
    Texts[ChildsHealth].SetText("胎儿健康：未知");
    return Say("道友，你这胎不一般，要不，我们先把脉一测？");
  }
  Texts[ChildsHealth].SetText("胎儿健康：{}", birth->taierJianKangValue);
  Say(OneOf("道友，你境界颇深，体质特殊，如不细细调养，恐怕生产之时，便是你悲痛之时",
            "道友，你境界颇深，福缘深厚，此胎必定安然无恙，只要定期检查，必定生的麒麟儿"));
}

// Shows how likely a pregnancy and a hard birth are. `birth` is nullptr without a pregnancy.
void ShenYiPanel::FeelHerPulse(const HuaiYunInfo* birth) {
  const int chance = Chance();
  const bool isFertile = chance > 1;  // couples of a high realm only have 1%
  // The lowest chance is shown without a percent sign, because players know it like that.
  Texts[ChanceOfPregnancy].SetText("怀孕概率：{}{}", chance, isFertile ? "%" : "");
  // The weaker the wife is, the harder the birth will be.
  Texts[Difficulty].SetText(
      "难产概率：{}", birth ? fmt::format("{}%", wholeStrength - WifesStrength(birth)) : "未知");
  Say(isFertile ? "竟然是易孕体质，道友你还想生几胎？"
                : "道友，你境界太高，全身上下被你练的满是仙蕴，似乎子女无望。不过天地有一灵根，食之"
                  "可解决你这隐患，但天尊不出，灵根不显！");
}

// Shows what an examination has found, and what the doctor says about it.
void ShenYiPanel::UpdataShow(int examination) {
  const HuaiYunInfo* birth = Couple::Pregnancy();
  if (examination == Nothing) ForgetFindings();
  if (examination == Look) LookAtWife(birth);
  if (examination == Listen) ListenToChild(birth);
  if (examination == Ask) AskAboutChild(birth);
  if (examination == FeelPulse) FeelHerPulse(birth);
}

// --- The page of the wife, who gives birth ---

class ShengChanPanel final : public Component {
 public:
  void UpdataShow();
  void ResetIndex() {
    zonesHit = 0;
    isAsking = false;
  }

 private:
  void OnCreate() override {
    charge->released.Add({this, &ShengChanPanel::OnCharged});
    // The awaited reply may be lost with the connection. After a reconnect, the step begins again.
    Notifier::Reg("all anew", {this, [this] {
                                 if (isAsking) ResetIndex();
                               }});
  }
  void OnEnable() override { waitingLine = Dice().Draw(0, 5); }
  void OnStartBtnClick();
  void OnCharged(int zone);
  std::string HusbandLine() const;

  Label tiliValue{this, "MouSlider/Text"};
  Bar slider{this, "MouSlider/slider"};
  Label wenpoText{this, "wenpoBg/wenpoText"};
  Button jihuoBtn{this, "wenpoBg/jihuoBtn", HireMidwife, "激活稳婆"};
  Label manDescText{this, "manDescText"};
  Image zinvImg{this, "zinvImg"};
  Countdown daojishiText{this, "daojishiText"};
  Nested<XuLiButton> charge{this, "charge"};
  Button startBtn{this, "startBtn", &ShengChanPanel::OnStartBtnClick};

  int waitingLine = 0;
  int zonesHit = 0;       // in the current step
  bool isAsking = false;  // whether a reply about the step is awaited
};

// Returns a line about the husband, who has helped his wife or is waiting outside.
std::string ShengChanPanel::HusbandLine() const {
  static constexpr const char* waiting[] = {
      "你的丈夫在外面着急等待", "你的丈夫神情异常，有些担忧，却不敢打扰到你",
      "你的丈夫担心你担心的用手不断砸墙", "你的丈夫眼睛通红，好像哭了",
      "你的丈夫焦躁地在产房门前踱来踱去"};
  const int step = HelpedStep();
  const bool hasHelped = step >= 0;
  if (!hasHelped) return waiting[waitingLine];
  const HuaiYunActionData& helped = Step(step);
  return fmt::format("<color=red>{}</color>给你{} 体力值+{}", Couple::LoverName(), helped.desc,
                     helped.manRewardWomenTili);
}

// Returns what the midwife tells the wife or, until the couple hires one, what she is good for.
std::string MidwifeToWife(const HuaiYunInfo* birth) {
  if (IsBorn(birth)) return "恭喜恭喜，你的孩子已经出生，快去领取吧！";
  if (!HasMidwife(birth))
    return "激活稳婆后，会给你的生产过程进行指引帮助，并且关键时刻还能给你丈夫传话，"
           "让他提供帮助！";
  if (!IsGoingOn(birth)) return "做好准备后，就可以开始生产，注意要一气呵成，我会随时给你提示！";
  const int step = birth->shengChanActionIndex;
  return fmt::format("第{}步，请在{}秒内，蓄力：{}", step + 1, Step(step).timeLimit,
                     Step(step).womanActionDesc);
}

// Shows the wife how the birth of her child goes on.
void ShengChanPanel::UpdataShow() {
  const HuaiYunInfo* birth = Couple::Pregnancy();
  tiliValue.SetText("母亲体力值：{}", WifesStrength(birth));
  slider.Set(WifesStrength(birth), wholeStrength);
  jihuoBtn.SetText(HasMidwife(birth) ? "已激活" : "激活稳婆");
  jihuoBtn.SetReady(NeedsMidwife(birth));
  wenpoText.SetText(MidwifeToWife(birth));
  manDescText.SetText(HusbandLine());
  zinvImg.SetActive(IsBorn(birth));
  charge.SetActive(IsGoingOn(birth));
  startBtn.SetActive(birth && !IsGoingOn(birth));
  startBtn.SetText(IsBorn(birth) ? "领取孩子" : "开始蓄力");
  daojishiText.SetActive(IsGoingOn(birth));
  if (IsGoingOn(birth))
    daojishiText.Start(birth->lastShengChanTime + Step(birth->shengChanActionIndex).timeLimit,
                       [](int seconds) { return std::to_string(seconds); });
}

void ShengChanPanel::OnStartBtnClick() {
  if (IsBorn(Couple::Pregnancy()))
    return void(Model().CTosHuaiYunShengChanAction(/*bSuccess=*/true, /*childName=*/"").ShowMask());
  SureDialoguePanel::Show(
      "开始生产", "是否确认开始生产，生产过程需一气呵成，请勿离开此界面，直到生育结束为止！",
      "shengchan");
}

// The player has filled a bar up to this zone. Each step of the birth wants certain zones in turn.
// The server hears when he has reached them all, or as soon as he misses one.
void ShengChanPanel::OnCharged(int zone) {
  if (Model().Awaits<TosHuaiYunShengChanAction>()) return MessageManger::Show(waitForReply);
  const HuaiYunInfo* birth = Couple::Pregnancy();
  if (!IsGoingOn(birth)) return;
  const std::vector<int32_t>& wanted = Step(birth->shengChanActionIndex).womanAction;
  if (zonesHit >= std::ssize(wanted)) {  // the server has refused the step that was done
    zonesHit = 0;
    return MessageManger::Show("索引异常，请重新从头开始！");
  }
  const bool isHit = wanted[size_t(zonesHit)] == zone;
  zonesHit = isHit ? zonesHit + 1 : 0;  // after a miss, the player must repeat the step
  if (isHit && zonesHit < std::ssize(wanted)) return;  // he must hit more zones
  isAsking = true;
  Model().CTosHuaiYunShengChanAction(isHit, /*childName=*/"");
}

// --- The page of the husband, who helps his wife ---

class PeiChanPanel final : public Component {
 public:
  void UpdataShow();

 private:
  static std::string MidwifeToHusband(const HuaiYunInfo& birth);
  std::string WhyNoHelp() const;
  void Help(int number);
  static bool HasHelped(const HuaiYunInfo& birth) {
    return HelpedStep() == birth.shengChanActionIndex;
  }
  static int CountOf(int item) {
    const auto stack = Find(Player().itemInfoMap, item);
    return stack ? stack->count : 0;
  }

  Label wenpoText{this, "wenpoBg/wenpoText"};
  Button jihuoBtn{this, "wenpoBg/jihuoBtn", HireMidwife, "激活稳婆"};
  Label tiliValue{this, "MouSlider/Text"};
  Bar slider{this, "MouSlider/slider"};
  Many<Button> keys{this,
                    "gifts/Btn01",
                    {"递一条毛巾", "送一盆热水", "杨枝甘露水", "生生造化丹"},
                    &PeiChanPanel::Help,
                    [this](int) { return WhyNoHelp(); }};
  Label moneyForTowel{this, "gifts/Btn01/count"};
  Label moneyForWater{this, "gifts/Btn02/count"};
  Label Btn03count{this, "gifts/Btn03/count"};
  Label Btn04count{this, "gifts/Btn04/count"};
};

constexpr const char *waitForHer = "已经送到，请等妻子用力",
                     *childIsBorn = "恭喜相公，恭喜相公，人生大喜事，快去看看你的娘子吧！";

// Returns what the midwife tells the husband, who helps with gifts.
std::string PeiChanPanel::MidwifeToHusband(const HuaiYunInfo& birth) {
  const int step = birth.shengChanActionIndex;
  if (IsBorn(&birth)) return childIsBorn;
  if (!HasMidwife(&birth))
    return "激活稳婆后，可以指引你给妻子的生产过程进行帮助，并且可以帮助妻子进行生产！";
  if (!IsGoingOn(&birth)) return "稳婆已激活，请注意稳婆的指示，随时待命，给妻子提供及时的帮助！";
  if (HasHelped(birth)) return waitForHer;
  return fmt::format("你的妻子进行到了第{}步，请{}给你的妻子", step + 1, Step(step).desc);
}

// Shows the husband how the birth goes on, and what he can give to his wife.
void PeiChanPanel::UpdataShow() {
  const HuaiYunInfo* birth = Couple::Pregnancy();
  if (!birth) return;  // the panel then shows the doctor's page instead of this one
  const int money = Player().loverData->money;
  moneyForTowel.SetText("拥有情缘货币 {}", money);
  moneyForWater.SetText("拥有情缘货币 {}", money);
  Btn03count.SetText("拥有 {}", CountOf(Goods::dew));
  Btn04count.SetText("拥有 {}", CountOf(Goods::creationPill));
  tiliValue.SetText("母亲体力值：{}", WifesStrength(birth));
  slider.Set(WifesStrength(birth), wholeStrength);
  jihuoBtn.SetText(HasMidwife(birth) ? "已激活" : "激活稳婆");
  jihuoBtn.SetReady(NeedsMidwife(birth));
  wenpoText.SetText(MidwifeToHusband(*birth));
}

std::string PeiChanPanel::WhyNoHelp() const {
  const HuaiYunInfo* birth = Couple::Pregnancy();
  if (!birth || birth->shengChanActionIndex < 0) return "请等待妻子生产";
  if (birth->shengChanActionIndex >= Steps()) return childIsBorn;
  if (Model().Awaits<TosHuaiYunPeiChan>()) return waitForReply;
  return HasHelped(*birth) ? waitForHer : "";
}

// Asks the husband whether to give his wife one of four gifts, which strengthen her for the birth.
void PeiChanPanel::Help(int number) {
  const int money = Player().loverData->money;
  const auto buy = [&](const char* what) {
    return fmt::format("是否愿意花费{}枚情缘货币购买{}？当前拥有{}枚", presentsPrice, what, money);
  };
  struct Gift {
    const char* title;
    std::string text;
    const char* key;
  };
  const Gift gifts[] = {{"递一条毛巾", buy("一条毛巾"), "maojing"},
                        {"送一盆热水", buy("一盆热水"), "reshui"},
                        {"杨枝甘露水", "是否愿意消耗一瓶杨枝甘露水给您的妻子？", "ganlushui"},
                        {"生生造化丹", "是否愿意消耗一颗生生造化丹给您的妻子？", "zaohuadan"}};
  const Gift& gift = gifts[number - 1];
  constexpr int firstGift = 101;  // The table of steps numbers the gifts from here on.
  SureDialoguePanel::Show(gift.title, gift.text, gift.key, {.parama = firstGift + number - 1});
}

// --- The panel with a tab for each of these pages ---

class HuaiTaiShiYuePanel final : public SinglePanel<HuaiTaiShiYuePanel> {
 public:
  enum Page { DoctorsPage, WifesPage, HusbandsPage };

  void Show() override { ShowPage(DoctorsPage); }
  void ShowPage(Page page);
  void ShowBirth() { ShowPage(Couple::IsWife() ? WifesPage : HusbandsPage); }
  void UpdateShow() override;

  Nested<ShenYiPanel> doctorsPage{this, "shenyi"};
  Nested<ShengChanPanel> wifesPage{this, "shengchan"};
  Nested<PeiChanPanel> husbandsPage{this, "peichan"};

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Couple, PropCouple{stepOfHelp}}); }
  void OnSecond() override { DimClosedTabs(); }
  void DimClosedTabs() const;
  void OnTab(int page) {
    if (MayEnter(Page(page))) return ShowPage(Page(page));
    tabs.Choose(shown);
  }
  bool MayEnter(Page page) const;
  static std::string WhyClosed(Page page);  // returns an empty text if the page can be opened
  void OnCloseBtnClick() {
    if (IsGoingOn(Couple::Pregnancy()))
      return MessageManger::Show("请勿离开，需生育结束方可离开！");
    Hide();
  }

  Choice tabs{this,
              {{"menu/shenyiBtn", "神  医"},
               {"menu/shengchanBtn", "生  产"},
               {"menu/peichanBtn", "陪  产"}},
              &HuaiTaiShiYuePanel::OnTab};
  Button closeBtn{this, "closeBtn", &HuaiTaiShiYuePanel::OnCloseBtnClick};

  Page shown = DoctorsPage;
};

// An examination whose result came while the doctor's page was closed, so nobody has read it yet.
OfRole<int> unseenExamination;

// Opens the page of the doctor, of the wife, who gives birth, or of the husband, who helps her. The
// doctor's page opens without earlier findings, except for one that the player hasn't seen yet.
void HuaiTaiShiYuePanel::ShowPage(Page page) {
  const bool wasOpenBefore = IsShown() && shown == page;
  shown = page;
  tabs.Choose(page);
  Panel::Show();
  if (wasOpenBefore || page != DoctorsPage) return;
  doctorsPage->ForgetFindings();
  const int unseen = std::exchange(*unseenExamination, Nothing);
  if (unseen != Nothing) doctorsPage->UpdataShow(unseen);
}

// Updates the chosen page. The doctor's page keeps what he has said until he is asked again.
void HuaiTaiShiYuePanel::UpdateShow() {
  if (shown != DoctorsPage && !Couple::Pregnancy()) {  // the birth is over, or they have parted
    shown = DoctorsPage;
    tabs.Choose(DoctorsPage);
    doctorsPage->ForgetFindings();
  }
  doctorsPage.SetActive(shown == DoctorsPage);
  wifesPage.SetActive(shown == WifesPage);
  husbandsPage.SetActive(shown == HusbandsPage);
  if (shown == WifesPage) wifesPage->UpdataShow();
  if (shown == HusbandsPage) husbandsPage->UpdataShow();
  DimClosedTabs();
}

void HuaiTaiShiYuePanel::DimClosedTabs() const {
  for (const Page page : {WifesPage, HusbandsPage})
    tabs[page].Object().SetAlpha(page == shown || WhyClosed(page).empty() ? 1 : 0.5f);
}

bool HuaiTaiShiYuePanel::MayEnter(Page page) const {
  if (page == DoctorsPage)
    return HasHadRite() || (!Player().kangLiInfo.empty() && Refuse("道友请先行夫妻之礼"));
  const std::string why = WhyClosed(page);
  return why.empty() || Refuse(why);
}

// Returns why the player can't open the wife's or the husband's page now, or an empty text.
std::string HuaiTaiShiYuePanel::WhyClosed(Page page) {
  const HuaiYunInfo* pregnancy = Couple::Pregnancy();
  const int secondsLeft =
      pregnancy ? pregnancy->huaiYunTime + secondsWithChild - Main::_instance->GetCurrentTime() : 0;
  if (page == HusbandsPage) {
    if (!pregnancy || secondsLeft > 0) return "请等待妻子生产";
    return Couple::IsHusband() ? "" : "女方不能陪产";
  }
  if (!pregnancy) return "还没有到生产时间，无法生产";
  if (!Couple::IsWife()) return "只有女方才可以生产";
  return secondsLeft > 0 ? fmt::format("你还需要等待{}秒,才可以生产", secondsLeft) : "";
}

HuaiTaiShiYuePanel& BirthPanel() {
  return HuaiTaiShiYuePanel::Instance();
}

// Does nothing while the panel is closed, because the panel is drawn when it opens.
void Redraw() {
  const auto& panel = HuaiTaiShiYuePanel::_instance;
  if (panel && panel->IsShown()) panel->UpdateShow();
}

// The couple has hired a midwife. Updates the panel with her advice, or opens it on the right page.
void WelcomeMidwife() {
  MessageManger::Show(
      fmt::format("有了稳婆的帮助，{}难产概率会大大减少", Couple::IsWife() ? "您的" : "您的妻子"));
  if (BirthPanel().IsShown())
    BirthPanel().UpdateShow();
  else
    BirthPanel().ShowBirth();
}

// Shows what the doctor has found, or keeps it until the player comes back to the doctor's page.
void TellFinding(int examination) {
  const auto& panel = HuaiTaiShiYuePanel::_instance;
  const bool isAtDoctor = panel && panel->doctorsPage->Object().IsActiveInTree();
  if (isAtDoctor)
    panel->doctorsPage->UpdataShow(examination);
  else
    *unseenExamination = examination;
}

// The wife has begun the birth, or has done one of its steps. Now the next step begins.
void GoToNextStep(const HuaiYunInfo& birth) {
  // The panel would disturb a player who is exploring a ruin, so he only sees a toast.
  if (Player().TilePlayerPosInfo.enterYiJiID)
    return MessageManger::Show("您的妻子正在生产，请尽快回城陪产！");
  if (Couple::IsWife()) {
    BirthPanel().ShowBirth();
    return MessageManger::Show("操作成功！");
  }
  // If the husband has left the panel during the birth, it doesn't open again at each step.
  const bool isFirstStep = birth.shengChanActionIndex <= 0;
  if (!isFirstStep && !BirthPanel().IsShown())
    return MessageManger::Show("您的妻子正在生产，请尽快陪产！");
  BirthPanel().ShowBirth();
}

}  // namespace

// --- Replies. The server has already pushed the new state of the couple ---

// The couple has paid for an examination by the doctor, or hired the midwife.
void LogicModel::STocHuaiYunShenQiCheck(const TocHuaiYunShenQiCheck& reply) {
  if (!reply.isSuccess) return;
  if (reply.index == Midwife) return WelcomeMidwife();
  MessageManger::Show("问诊成功");
  TellFinding(reply.index);
}

// Sent to both when the birth begins, after each step, and when the wife has taken the child. The
// message doesn't say which of these it is, but the state of the pregnancy shows it.
void LogicModel::STocHuaiYunShengChanAction(const TocHuaiYunShengChanAction& reply) {
  const auto& panel = HuaiTaiShiYuePanel::_instance;
  if (panel) panel->wifesPage->ResetIndex();  // the next step begins with its first zone
  const HuaiYunInfo* pregnancy = Couple::Pregnancy();
  const bool wasLastStep = reply.actionID > 0 && IsBorn(pregnancy);  // 0: the birth only begins
  if (reply.bYaoZhe) {  // the wife had no strength left, and the child has died
    MessageManger::Show("很不幸，您的孩子在生产过程中夭折了");
    MessageManger::Show("请定期体检，给孩子一个安全的保障");
    if (panel && panel->IsShown()) panel->Show();
  } else if (!pregnancy) {  // it has ended because the wife has taken the child
    MessageManger::Show("领取成功，请前往子女界面查看子女！");
    if (panel) panel->Hide();
  } else if (wasLastStep) {
    MessageManger::Show("恭喜你们，生育完成，请收取宝宝！");
    Redraw();
  } else if (reply.bSuccess) {
    GoToNextStep(*pregnancy);
  } else if (Couple::IsWife()) {  // she has made a mistake in this step
    Redraw();
    MessageManger::Show("操作失败，请重新从头操作！");
  }
}

// During the birth, the husband has given his wife a gift. Both get this message.
void LogicModel::STocHuaiYunPeiChan(const TocHuaiYunPeiChan& reply) {
  const bool isWife = Couple::IsWife();
  const int number = reply.actionID + 1;  // the table counts the steps from 1
  const HuaiYunActionData* step = Tables().huaiyunActionData.Find(number);
  if (!reply.bSuccess) {
    if (!isWife) MessageManger::Show("操作失败，请重新操作！");
  } else if (step && isWife) {
    MessageManger::Show("你的丈夫给你" + step->desc);
    MessageManger::Show(fmt::format("体力值+{}", step->manRewardWomenTili));
  } else if (step) {
    MessageManger::Show("操作成功！");
    MessageManger::Show(fmt::format("女方体力值+{}", step->manRewardWomenTili));
  }
  Redraw();
}

void RegisterBirth() {
  MyLauncher::Add<HuaiTaiShiYuePanel>("HuaiTaiShiYuePanel", "怀胎十月");
  // The wife has missed the time for a step of the birth, so she begins this step again.
  constexpr int pushedTooLate = 1639;
  LogicModel::OnErrCode(pushedTooLate, [] {
    if (HuaiTaiShiYuePanel::_instance) HuaiTaiShiYuePanel::_instance->wifesPage->ResetIndex();
    Redraw();
  });
}
