#include "core/Main.h"
#include "features/realm/realm.h"
#include "net/Answers.h"
#include "protocol/contest.h"
#include "protocol/operations.h"
#include "rules/years.h"
#include "ui/BaseUI.h"
#include "ui/MenuBtn.h"
#include "ui/MyLauncher.h"
#include "ui/Typewriter.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// A text of the story that a new immortal reads.
struct LocalYinDaoXianJieData {
  // The button after the First texts gives the player an immortal body. The one after the Last text
  // founds his palace.
  enum Type { First = 1, Last };

  const char* str;
  Type type;
  bool hasNext;  // true if a tap leads to the next text, and there is no button
};

constexpr LocalYinDaoXianJieData descs[] = {
    {"鱼戏潜水,龙游九渊\n"
     "昔日山中一樵子\n"
     "于古观中拾得残卷三两篇\n"
     "从此寒来暑往，不问人间\n"
     "剑起时，斩断红尘万丈\n"
     "丹成时，照破黑夜千年\n"
     "九重天雷，一重一重尽落在你肩上\n"
     "你未曾低头，天便低下了头\n"
     "云开处，有金桥自天门垂下\n"
     "万山齐鸣，百川倒流，凡尘草木皆俯首\n"
     "这世间所有生灵呐喊:“请道友飞升！”",
     LocalYinDaoXianJieData::First, true},
    {"转眼间千年既逝去\n"
     "故人坟前的松，已合抱成林\n"
     "你踏上金桥，最后一次回望来时的路\n"
     "灯火万家，却再无一盏是为你而留\n"
     "桥的尽头，不是传说中的琼楼玉宇\n"
     "而是一片无天无地、无始无终的混沌\n"
     "清者未升，浊者未降\n"
     "日月尚未点亮，星辰还没有名字\n"
     "只有你的心跳，一声一声\n"
     "像是这世间敲响的第一声鼓\n"
     "那一刻你忽然明白\n"
     "仙，从来不是别人给的名号\n"
     "既然此处空空，本无一物\n"
     "何不在这混沌中凝聚仙体，成就长生？",
     LocalYinDaoXianJieData::First, false},
    {"寸寸经脉断，丝丝仙元散\n"
     "痛到极处，反而听见花开\n"
     "旧的血肉一点点化作尘土\n"
     "新的骨骼一寸寸生出微光\n"
     "想起第一次握剑的清晨\n"
     "想起断魂桥上的风\n"
     "想起炉边与你说话的人\n"
     "他们的名字，一个也没忘\n"
     "忘情原来不是无情\n"
     "是放在心里，仍往前走\n"
     "混沌裂开一线\n"
     "清气为天，浊气为地\n"
     "一粒种子落在你的掌心\n"
     "霞光自九天外而来\n"
     "仙鹤绕你三匝，鸣而去\n"
     "修行{0}载，我{1}，今日终成仙体，从此这世间将再多一位长生不老仙！\n"
     "天门在身后缓缓合上\n"
     "前方云海茫茫，尚无主人\n"
     "你伸手一指，云便停了下来\n"
     "今日借此混沌宝地，不若开辟一方道场，修一个自在安稳",
     LocalYinDaoXianJieData::Last, false}};

// The story that a player reads when he enters the immortal world for the first time.
class YinDaoXianJiePanel final : public BaseUI {
 public:
  // Ends the story. The pages behind it then look as they do in the immortal world.
  void End() {
    _action();
    Hide();
  }

 private:
  void OnShow(Any param1, Any, Args) override {
    _action = Param<Callback<>>(param1);
    index = 0;
    GoOn();
  }

  // Writes the next text of the story, and then shows the button that belongs to it.
  void GoOn() {
    if (index >= std::size(descs)) return;
    const LocalYinDaoXianJieData& entry = descs[index++];
    Button_xiantiBtn.SetActive(false);
    Button_kaipiBtn.SetActive(false);
    hint.SetActive(false);
    // The last text names the player and his age.
    const int years = (Main::_instance->GetCurrentTime() - Player().chushengTime) / secondsPerYear;
    writer.EnterTypeWriter(Text_desc,
                           fmt::format(fmt::runtime(entry.str), years, Player().playerName),
                           {this, [this, &entry] { Offer(entry); }});
  }

  // Shows how the story goes on, after the text was typed.
  void Offer(const LocalYinDaoXianJieData& entry) {
    hint.SetActive(entry.hasNext);
    Button_xiantiBtn.SetActive(!entry.hasNext && entry.type == LocalYinDaoXianJieData::First);
    Button_kaipiBtn.SetActive(!entry.hasNext && entry.type == LocalYinDaoXianJieData::Last);
  }

  // The story appears letter by letter. A tap completes the text, and the next one continues.
  void OnButton_descClick() {
    if (writer.IsTyping()) return writer.Finish();
    if (hint.IsActive()) GoOn();
  }
  void OnButton_kaipiBtnClick() {
    _action();
    Model().CTosDuJieDeal(ThunderOp::FoundDojo, ThunderOp::Dojo, "");
  }

  Callback<> _action;  // changes the pages that look different in the immortal world
  size_t index = 0;    // of the next text
  Typewriter writer;

  Button Button_desc{this, "maskBg", &YinDaoXianJiePanel::OnButton_descClick};
  Label Text_desc{this, "maskBg/#desc"};
  Label hint{this, "maskBg/hint"};
  Button Button_xiantiBtn{this, "maskBg/yindaoGo/#xiantiBtn", [this] { GoOn(); }, "凝聚仙体"};
  Button Button_kaipiBtn{this, "maskBg/yindaoGo/#kaipiBtn",
                         &YinDaoXianJiePanel::OnButton_kaipiBtnClick, "开辟道场"};
};

// Leads the player from the story to his new palace (道场), where he gives it a name. The palace
// opens above the home page. The world map from which he has come closes, if it is still open.
void OnPalaceFounded(const TocDuJieDeal& reply) {
  const bool isNew = reply.daochangName.empty();  // an older palace has a name already
  if (reply.id != ThunderOp::FoundDojo || !isNew) return;
  if (auto* story = dynamic_cast<YinDaoXianJiePanel*>(MyUiManger::GetUI("YinDaoXianJiePanel")))
    story->End();
  MenuBtn::OnHomeClick();
  MyLauncher::BaseCreatorShow("JianZaoPanel", /*isOwn=*/true);
  MyUiManger::CloseBtnClick("MapChoosePanel");
}

}  // namespace

void RegisterAscension() {
  MyLauncher::Add<YinDaoXianJiePanel>("YinDaoXianJiePanel", "飞升");
  Answers<TocDuJieDeal>::On({ThunderOp::Dojo}, OnPalaceFounded);
}
