// The daily quiz and the daily worship of the strongest player.

#include "rules/quiz.h"

#include "config/guide.h"
#include "config/story.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/bosses/bosses.h"
#include "features/cultivation/Portrait.h"
#include "net/Answers.h"
#include "player/CharacterData.h"
#include "player/records/PaihangItem.h"
#include "player/records/artsrecords.h"
#include "player/records/dress.h"
#include "protocol/arts.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "rules/quality.h"
#include "rules/titlegains.h"
#include "rules/titles.h"
#include "rules/worship.h"
#include "ui/CatchesUp.h"
#include "ui/HelpPanel.h"
#include "ui/RedDotConfig.h"
#include "ui/RedDotRegister.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int worshipDot = 17;  // the red dot that reminds the player to worship the war god
constexpr int noAnswer = 0;     // the player hasn't chosen one of the four answers yet

class DatiPanel final : public SinglePanel<DatiPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Quiz, VQPROPTYPE_WENCAIVALUE}); }
  static bool IsOver() { return Player().datiFinishCount >= questionsOfDay; }
  std::string WhyNoAnswer() const;
  void OnTijiaoBtnClick();
  void OnHelpBtnClick();
  void Choose(int answer);
  void UpdateChoice();
  void ShowQuestion(const QuestionAnswer& question, int number);

  Label titleText{this, "MainBg/titleTextBg/Text"};
  Label questionDescText{this, "MainBg/questionDescText"};
  Label zuozheText{this, "MainBg/zuozheText"};
  Label infoText{this, "infoText"};
  Many<Button> answers{this, "toggleBg/Toggle01", {"A", "B", "C", "D"}, &DatiPanel::Choose};
  Many<Image> marks{this, "toggleBg/mark01", 4};
  Image maskBg{this, "maskBg"};
  Button kejuBtn{this, "keys/kejuBtn", [] {}, "科举", [] { return "科举老师正在赶来的路上"; }};
  Button helpBtn{this, "keys/helpBtn", &DatiPanel::OnHelpBtnClick, "玩法"};
  Button tijiaoBtn{this, "keys/tijiaoBtn", &DatiPanel::OnTijiaoBtnClick, "提交",
                   &DatiPanel::WhyNoAnswer};

  int ansIndex = noAnswer;
  Shared<DatiItem> currentDatiItem;
  const QuestionAnswer* shown = nullptr;
};

// Shows the next question of the day. When the player has answered all, the last one stays.
void DatiPanel::UpdateShow() {
  const auto& questions = Player().datiItem;
  const int place = std::clamp(Player().datiFinishCount, 0, questionsOfDay - 1);
  currentDatiItem = place < std::ssize(questions) ? questions[size_t(place)] : nullptr;
  maskBg.SetActive(IsOver() || !currentDatiItem);
  infoText.SetText("答对数量：{}/{}\n当前文采值：{}", Player().rightNum, questionsOfDay,
                   Player().wencaiValue);
  UpdateChoice();
  if (!currentDatiItem) {
    titleText.SetText("今日题目");
    questionDescText.SetText("考官还在出题，请稍后再来");
    return zuozheText.SetText("");
  }
  ShowQuestion(*currentDatiItem->question, place + 1);
}

// Decides which of the four answers is marked when the page is drawn.
void DatiPanel::UpdateChoice() {
  const QuestionAnswer* question = currentDatiItem ? currentDatiItem->question : nullptr;
  const bool isNew = question != shown;
  shown = question;
  if (IsOver())  // the last question of the day stays on the page, with the player's answer
    Choose(currentDatiItem ? currentDatiItem->selfAnswer : noAnswer);
  else if (isNew)
    Choose(noAnswer);
  // Otherwise the mark stays, because the player may have chosen an answer without sending it.
}

void DatiPanel::ShowQuestion(const QuestionAnswer& question, int number) {
  titleText.SetText("第{}题", number);
  questionDescText.SetText(question.title);
  answers[1].SetText("A." + question.answer1);
  answers[2].SetText("B." + question.answer2);
  answers[3].SetText("C." + question.answer3);
  answers[4].SetText("D." + question.answer4);
  zuozheText.SetText("出题人：" + question.zuozhe);
}

void DatiPanel::Choose(int answer) {
  ansIndex = answer;
  for (int each = 1; each <= 4; ++each) marks[each].SetActive(each == answer);
}

std::string DatiPanel::WhyNoAnswer() const {
  if (IsOver()) return "今日答题已经完成，请明日再来";
  return !currentDatiItem || ansIndex == noAnswer ? "请先选择答案" : "";
}

void DatiPanel::OnTijiaoBtnClick() {
  Model().CTosDaTi(Player().datiFinishCount, currentDatiItem->id, ansIndex).ShowMask();
}

void DatiPanel::OnHelpBtnClick() {
  HelpPanel::Instance().Show(
      "答题",
      fmt::format("1、玩家每天可以参与{}次答题，答题期间有几率获得颜如玉、黄金屋宝箱#"
                  "2、答题成功次数越多，文采值奖励越高。#3、答题题目基本上为游戏内基础常识",
                  questionsOfDay),
      HelpTextLoadType::DaTi);
}

// Shows how much literary merit (wencai) the player gets for a right answer.
void TellRight() {
  const bool isPolymath = Player().character01 && HasTitle(Title::polymath);
  const int gain = MeritOfAnswer(Player().rightNum, isPolymath ? GainsOf(Title::polymath).quiz : 0);
  MessageManger::Show(fmt::format("恭喜答对了，文采值+{}", gain));
  if (Player().rightNum < questionsOfDay) return;
  MessageManger::Show("既然全对，继续保持！");
  MessageManger::Show(fmt::format("额外奖励文采{}点", meritForAllRight));
  MessageManger::Show("额外奖励会员卡一张");
}

// --- Worshipping the war god, who is the first player in the ranking by power ---

// Returns the picture of a man, a woman or a demon in golden armour.
std::string FigureOfChampion(int sex) {
  return sex == 0   ? "figure champion-man"
         : sex == 1 ? "figure champion-woman"
                    : "figure champion-demon";
}

class MobaiPanel final : public SinglePanel<MobaiPanel>, public CatchesUp {
 public:
  void Show() override {
    Panel::Show();
    CatchUp();
  }
  void UpdateShow() override;
  void SetItem(const PaihangItem& item) { paihangItem = item; }

 private:
  void OnCreate() override;
  void CatchUp() override { Model().CTosGetRankInfo(VQRANKTYPE_POWER, 0, 1); }
  void OnJihuoBtnClick();

  Image icon{this, "Image/icon"};
  Label nameText{this, "Image/nameText"};
  Label infoText{this, "Image/fintoText"};
  Label descText{this, "desc"};
  Label tipsText{this, "tipsText"};
  Button mobaiBtn{
      this, "mobaiBtn", &MobaiPanel::OnJihuoBtnClick, "膜拜",
      [] { return Player().isTodayMobai ? "今天已经膜拜过了，膜拜过于频繁会让人骄傲呢！" : ""; }};

  PaihangItem paihangItem{.pos = 1, .name = "无人上榜", .lv = 1};
};

void MobaiPanel::OnCreate() {
  UpdateOn({VQPROPTYPE_ISTODAYMOBAI});
  Notifier::Reg<std::vector<PaihangItem>, int>(
      "war god", {this, [this](const std::vector<PaihangItem>& places, int) {
                    if (!places.empty()) SetItem(places[0]);
                    UpdateShow();
                  }});
}

// From a certain level on, worship brings a fixed experience instead of a share of the level.
void MobaiPanel::UpdateShow() {
  const std::string name = PlainText(paihangItem.name);
  icon.SetPicture(paihangItem.uid == Player().actorID ? Portrait::OfPlayer()
                                                      : FigureOfChampion(paihangItem.headIcon));
  nameText.SetText("战神：" + name);
  infoText.SetText("名字：{}\n等级：{}\n战斗力：{}\nuid：{}", name, paihangItem.lv,
                   paihangItem.data, paihangItem.uid);
  tipsText.SetText(Player().isTodayMobai ? TextManager::SetRedColor("今日已膜拜过")
                                         : TextManager::SetQualityColor("可膜拜", Quality::Green));
  const bool isHigh =
      Player().character01 && Player().character01->lv > lastLevelWithWorshipPercent;
  descText.SetText(
      "每天可膜拜一次战神，即可获得珍贵宝物，有机会得到红色装备和神级法宝！且必定增加当前{}经验！",
      isHigh ? fmt::format("{}万", fixedWorshipExp / 10'000)
             : fmt::format("等级{}%", worshipPercent));
}

void MobaiPanel::OnJihuoBtnClick() {
  constexpr int gift = 50001;
  if (Player().CheckKnapsackFull({gift})) return;
  Model().CTosMoBai().ShowMask();
}

}  // namespace

// The player has answered a question of the daily quiz.
void LogicModel::STocDaTi(const TocDaTi& reply) {
  if (!reply.bSuccess || !reply.datiDatas) return;
  const QuestionAnswer* question = Tables().questionAnswer.Find(reply.datiDatas->configID);
  if (question && question->questionAnswer == reply.datiDatas->selfAnswer)
    TellRight();
  else
    MessageManger::Show("对不起答错了");
  if (!reply.itemRewards.empty()) MessageManger::Show("福缘深厚，获得了文曲星的赐福");
  MessageManger::ShowInventory(reply.itemRewards);
  if (DatiPanel::_instance) DatiPanel::_instance->UpdateShow();
}

// The player has worshipped the war god, who is the first in the ranking by power.
void LogicModel::STocMoBai(const TocMoBai& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show(
      reply.exp < 1 ? fmt::format("{}级以上玩家膜拜无法获得经验", lastLevelWithWorshipPercent + 1)
                    : fmt::format("经验增加 {}", reply.exp));
  MessageManger::ShowInventory(reply.itemRewards);
  MessageManger::Show("膜拜成功");
  if (MobaiPanel::_instance) MobaiPanel::_instance->UpdateShow();
  RedDotConfig::Leave(worshipDot);
}

void RegisterQuizAndWorship() {
  MyLauncher::Add<DatiPanel>("DatiPanel", "每日答题");
  MyLauncher::Add<MobaiPanel>("MobaiPanel", "膜拜战神");
  RedDotRegister::Add(worshipDot, [] { return !Player().isTodayMobai; });
  constexpr int forWorship = 0;  // in place of a ranking's type
  Answers<TocGetRankInfo>::On({forWorship}, [](const TocGetRankInfo& reply) {
    if (!MobaiPanel::_instance) return;
    if (!reply.rankDatas.empty() && !reply.viewInfos.empty()) {
      PaihangItem first;
      first.SetPaihangItem(reply.rankDatas[0], reply.viewInfos[0]);
      MobaiPanel::_instance->SetItem(first);
    }
    MobaiPanel::_instance->UpdateShow();
  });
}
