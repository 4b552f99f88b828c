// What a couple can do together: the wedding night, sweet talk, outings and poems.

#include "battle/Dice.h"
#include "config/columns.h"
#include "config/couple.h"
#include "config/guide.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/bonds/bonds.h"
#include "features/bonds/couple.h"
#include "features/bonds/logs.h"
#include "net/IfDone.h"
#include "player/records/dress.h"
#include "protocol/castle.h"
#include "protocol/marriage.h"
#include "rules/couple.h"
#include "rules/titlegains.h"
#include "rules/titles.h"
#include "ui/HelpPanel.h"
#include "ui/PagesAbove.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

enum Kind { Outing = 1, Poem, Rite, SweetTalk };
constexpr const char* kindNames[] = {"", "游玩", "吟诗", "夫妻之礼", "情话"};

// Returns a text that says what the couple is doing together now.
std::string NowDoing(const KangLiData& activity) {
  if (activity.type == Outing) return "当前正在游玩" + activity.name;
  if (activity.type == Poem) return "当前正在吟诵" + activity.name;
  return activity.type == Rite ? "当前正在行夫妻之礼" : "当前正在双修";
}

std::string WhyNoActivity(const KangLiData& activity) {
  if (const KangLiData* running = Couple::Running()) return NowDoing(*running);
  return Couple::CounterOf(activity.id).count >= activity.costTimes ? "" : "次数不足";
}

// --- The list of outings or poems ---

class YouWanMapItemUi final : public Component {
 public:
  void SetInfo(const KangLiData& entry);

 private:
  void OnBtnClick() {
    if (Couple::Running() == temp)
      End();
    else
      Propose();
  }
  void Propose();
  void End();
  bool IsOuting() const { return temp->kangLiType == KangLiType::Youwan; }

  Image image{this, "image"};
  Label mapName{this, "mapName"};
  Label mapDesc{this, "mapDesc"};
  Label youwanTime{this, "youwanTime"};
  Label times{this, "times"};
  Label schedule{this, "schedule"};
  Button btn{this, "btn", &YouWanMapItemUi::OnBtnClick, "",
             [this] { return !temp || Couple::Running() == temp ? "" : WhyNoActivity(*temp); }};

  const KangLiData* temp = nullptr;
};

// Shows something that a couple can do together for some time: an outing, or reciting a poem.
void YouWanMapItemUi::SetInfo(const KangLiData& entry) {
  temp = &entry;
  const KangLiInfo counter = Couple::CounterOf(entry.id);
  const char* what = IsOuting() ? "游玩" : "吟诗";
  image.SetPicture(
      fmt::format("{} {} {}", IsOuting() ? "outing" : "poem", entry.quality, entry.name));
  mapName.SetText(entry.name);
  mapDesc.SetText(entry.desc);
  times.SetText("{}次数：{}", what, counter.count);
  schedule.SetActive(IsOuting());
  schedule.SetText("探索度：{}%", counter.exploresNum);
  if (Couple::Running() == &entry) {
    const int begin = Player().loverData->fuQiShiwuParam;
    const int spent = std::max(Main::_instance->GetCurrentTime() - begin, 0);
    youwanTime.SetText("历时：{:.2f}年/{}年", 1.0 * spent / Couple::year, entry.timeConsuming);
    btn.SetText("结束{}", what);
  } else {
    const bool isPossible = counter.count >= entry.costTimes;
    youwanTime.SetText("历时：0年/{}年{}", entry.timeConsuming,
                       entry.costTimes > 1 ? fmt::format("（用去{}次）", entry.costTimes) : "");
    btn.SetText(isPossible ? what : TextManager::SetColor("次数不足", ColorMySelf::Dark));
  }
}

void YouWanMapItemUi::Propose() {
  Model()
      .CTosRequestStartFuQiShiWu(Couple::LoverID(), temp->id, Player().playerName)
      .Then({this, IfDone([isOuting = IsOuting()] {
               MessageManger::Show(isOuting ? "发送游玩邀请成功" : "发送吟诗邀请成功");
             })});
}

void YouWanMapItemUi::End() {
  const std::string what = IsOuting() ? "结束游玩" : "结束吟诗";
  SureDialoguePanel::Show(what, "您确定" + what + "吗？如果没有达到游玩时间需求，是没有奖励的！",
                          "jieshuyouwan");
}

class YouWanPanel final : public SinglePanel<YouWanPanel> {
 public:
  void Show(KangLiType shown) {
    type = shown;
    list.ScrollToTop();
    Panel::Show();
  }
  // Lists the outings or the poems that a couple can choose, depending on `type`.
  void UpdateShow() override {
    const char* title = type == KangLiType::Youwan ? "游山玩水" : "吟诗作对";
    titleName.SetText(title);
    PagesAbove::SetTitle("YouWanPanel", title);
    std::vector<const KangLiData*> entries;
    for (const auto [id, row] : Tables().kangliData)
      if (row->kangLiType == type) entries.push_back(row);
    list.Fill(entries, [](YouWanMapItemUi& item, const KangLiData* row) { item.SetInfo(*row); });
  }

 private:
  using Panel::Show;

  void OnCreate() override { UpdateOn({PlayerChange::Couple}); }
  void OnSecond() override {
    if (Couple::Running()) UpdateShow();  // the row shows how long it has lasted
  }
  void OnHelpClick();

  Label titleName{this, "titleName"};
  Rows<YouWanMapItemUi> list{this, "list"};
  Button helpBtn{this, "helpBtn", &YouWanPanel::OnHelpClick, "说明"};

  KangLiType type = KangLiType::Youwan;
};

// Shows the rules for what the page offers: outings of the couple, or reading poems together.
void YouWanPanel::OnHelpClick() {
  constexpr const char* outings =
      "1、游山玩水，可以随机获得情缘值，情缘货币，杨枝甘露水，生生造化丹奖励。\n"
      "2、如果玩家没有满足游玩时间，直接结束游玩，则没有奖励获得。\n"
      "3、游玩必须双方同意，才可以游玩，结束则只需要一个人结束。\n"
      "4、游玩地图会出产子女道具，子女道具可以增加子女技能天赋值。\n"
      "5、子女技能书，游玩地图不会出产。";
  constexpr const char* poems =
      "1、吟诵诗词，可以获得情缘值，情缘货币，杨枝甘露水，生生造化丹奖励。\n"
      "2、吟诵诗词的诗集，在游山玩水地图随机获得。\n"
      "3、吟诵诗词的级别越高，获得的生生造化丹和杨枝甘露水奖励越丰厚。\n"
      "4、吟诵诗词，必须满足该诗词需求的时间，否则无法获得吟诵奖励，并且结束也会丢失该次数。\n"
      "5、吟诵诗词，必须对方同意，才可以开启玩法。结束，则只需要一方结束。";
  HelpPanel::Instance().Show("游玩帮助", type == KangLiType::Youwan ? outings : poems,
                             HelpTextLoadType::KangLiQingShen);
}

// --- The panel with a button for each activity ---

class KangLiQingShenPanel final : public SinglePanel<KangLiQingShenPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Couple}); }
  void OnDongfangBtnClick() {
    SureDialoguePanel::Show("夫妻之礼", "良辰吉日，何不行夫妻之礼？春宵一刻值千金！", "fuqizhili",
                            {.parama = Couple::rite});
  }
  void OnQingyuanBtnClick() {
    MessageManger::Show(Couple::Stands() == Couple::Married ? "打开情缘商店"
                                                            : "情缘值太低，无法打开情缘商店");
  }
  void OnQinghuaBtnClick() {
    SureDialoguePanel::Show("情话", "恩爱有加，情深似海，不知前方路途如何，愿道友与爱人长相厮守",
                            "shuangxiu", {.parama = Couple::sweetTalk});
  }
  void OnEventsClick() {
    HelpPanel::Instance().Tell("记录", "情深似海", OutingLog(Player().loverData->events));
  }
  static std::string WhyNoRite();
  static std::string WhyNoSweetTalk();
  static Hindrance Alone(const char* refusal) {
    return [=] { return Couple::Stands() == Couple::None ? refusal : ""; };
  }

  Button dongfangBtn{this, "list/dongfangBtn", &KangLiQingShenPanel::OnDongfangBtnClick, "夫妻之礼",
                     WhyNoRite};
  Button youwanBtn{this, "list/youwanBtn", [] { YouWanPanel::Instance().Show(KangLiType::Youwan); },
                   "游山玩水", Alone("道友您没有结婚，无法游玩")};
  Button yinshiBtn{this, "list/yinshiBtn", [] { YouWanPanel::Instance().Show(KangLiType::Yinshi); },
                   "吟诗作对", Alone("道友您没有结婚，无法吟诗作对")};
  Button qinghuaBtn{this, "list/qinghuaBtn", &KangLiQingShenPanel::OnQinghuaBtnClick, "情  话",
                    WhyNoSweetTalk};
  Button qingyuanBtn{this, "list/qingyuanShopBtn", &KangLiQingShenPanel::OnQingyuanBtnClick,
                     "情缘商店"};
  Button events{this, "list/events", &KangLiQingShenPanel::OnEventsClick, "记  录",
                Alone("道友您没有结婚\n无法查看情深记录")};
  Label running{this, "running"};
};

// Shows the menu of what a couple can do together, and what it is doing now.
void KangLiQingShenPanel::UpdateShow() {
  qingyuanBtn.SetReady(false);  // there is no such shop yet
  const KangLiData* now = Couple::Running();
  running.SetText(now ? fmt::format("你和{}正在《{}》", Couple::LoverName(), now->name) : "");
}

std::string KangLiQingShenPanel::WhyNoRite() {
  if (Couple::Stands() != Couple::Married || !Couple::LoverID())
    return "道友您没有结婚，无法行夫妻之礼";
  return WhyNoActivity(Tables().kangliData[Couple::rite]);
}

std::string KangLiQingShenPanel::WhyNoSweetTalk() {
  if (Couple::Stands() == Couple::None) return "道友您没有结婚，无法双修";
  return WhyNoActivity(Tables().kangliData[Couple::sweetTalk]);
}

// Shows a random phrase of sweet talk. Each # in the phrase begins a new toast.
void ShowSweetTalk() {
  constexpr int forLovers = 1;
  const auto found = Tables().qinghuaData.find(forLovers);
  if (found == Tables().qinghuaData.end() || found->second.empty()) return;
  const auto& phrases = found->second;
  const std::string& phrase = phrases[size_t(Dice().Draw(0, int(phrases.size())))]->word;
  for (const std::string_view line : config::Split(phrase, '#')) MessageManger::Show(line);
}

// Returns what both players read when their activity begins.
std::string BeginningOf(const KangLiData& activity, const std::string& what) {
  // Only the player's name, because the phrases of sweet talk follow.
  if (activity.type == SweetTalk) return PlainText(Player().playerName);
  const std::string lover = Couple::LoverName();
  if (lover.empty()) return "";
  return activity.type == Rite ? "你和" + lover + "进行了夫妻之礼" : "你和" + lover + "开始" + what;
}

std::string EndOfRite(const KangLiData& rite, bool isDone, const std::string& result) {
  const bool mayHaveConceived = isDone && !(Player().children && Player().children->index > 0);
  return rite.name + "事务完成，" + (mayHaveConceived ? "请找神医问诊，查看是否怀孕" : result);
}

std::string EndOfSweetTalk(const KangLiData& talk, bool isDone, const std::string& result) {
  const int ofTitle = HasTitle(Title::sweetTalker) ? GainsOf(Title::sweetTalker).affection : 0;
  return "情话成功" + talk.name + "," +
         (isDone ? fmt::format("你们感情得到了升温，获得{}", talk.qingyuanValue + ofTitle)
                 : result);
}

}  // namespace

// --- Messages from the server ---

// When a player invites his lover, for example to an outing, both get this message. Only the lover
// sees the dialog. `answer` is the name under which AddActivities registers how his answer is sent.
void LogicModel::STocRequestStartFuQiShiWu(const TocRequestStartFuQiShiWu& reply) {
  const KangLiData* row = Tables().kangliData.Find(reply.shiwuID);
  if (!reply.isSuccess || reply.targetID != Player().actorID || !row) return;
  const auto ask = [&](const char* title, const char* answer, const std::string& text) {
    SureDialoguePanel::Show(title, PlayerName(reply.reqName) + "希望与您" + text + "，是否同意？",
                            answer, {.parama = reply.shiwuID});
  };
  if (row->type == Outing) ask("请求游玩", "qingqiuyouwan", "在" + row->name + "地图游玩");
  if (row->type == Poem) ask("请求吟诗", "qingqiuyinshi", "吟诵《" + row->name + "》");
  if (row->type == Rite) ask("夫妻之礼", "qingqiufuqizhili", "行" + row->name);
  if (row->type == SweetTalk) ask("请求情话", "qingqiushuangxiu", row->name);
}

// A player has answered his lover's invitation, for example to an outing.
void LogicModel::STocAnswerStartFuQiShiWu(const TocAnswerStartFuQiShiWu& reply) {
  if (!Player().loverData) return MessageManger::Show("致命错误，没有夫妻信息");
  const KangLiData* row = Tables().kangliData.Find(reply.shiwuID);
  if (!row || row->type < Outing || row->type > SweetTalk) return;
  if (reply.bAgree && !reply.isSuccess) return;  // the couple is already doing something else
  const std::string what = kindNames[row->type], beginning = BeginningOf(*row, what);
  Agreement{.askerYes = beginning,
            .askerNo = "对方拒绝和您的" + what + "请求",
            .otherYes = beginning,
            .otherNo = "您拒绝了对方的" + what + "请求"}
      .Tell(reply.reqID == Player().actorID, reply.bAgree);
  if (reply.bAgree && row->type == SweetTalk) ShowSweetTalk();
}

// Something that the couple did together, for example an outing, has ended.
void LogicModel::STocCancelFuQiShiWu(const TocCancelFuQiShiWu& reply) {
  const KangLiData* row = Tables().kangliData.Find(reply.shiwuID);
  if (!row) return;
  const bool isDone = reply.isSuccess;
  // If one of the two has ended it too early, targetID is the one who hasn't.
  if (!isDone && reply.targetID != Player().actorID)
    return MessageManger::Show("您已结束了" + row->name + "事务，没有获得任何奖励");
  const std::string result = isDone ? "奖励已下发" : "没有获得任何奖励";
  if (row->type == Outing) MessageManger::Show("游玩《" + row->name + "》地图已结束，" + result);
  if (row->type == Poem) MessageManger::Show("吟诵《" + row->name + "》诗词已结束，" + result);
  if (row->type == Rite) MessageManger::Show(EndOfRite(*row, isDone, result));
  if (row->type == SweetTalk) MessageManger::Show(EndOfSweetTalk(*row, isDone, result));
}

void RegisterOutings() {
  MyLauncher::Add<KangLiQingShenPanel>("KangLiQingShenPanel", "伉俪情深");
  MyLauncher::Add<YouWanPanel>("YouWanPanel", "游山玩水");
}
