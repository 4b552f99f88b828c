#include "config/guide.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/combat/Fights.h"
#include "features/contests/contests.h"
#include "features/mainscreen/DoufaPanel.h"
#include "player/terms.h"
#include "protocol/contest.h"
#include "protocol/operations.h"
#include "rules/eveningposts.h"
#include "ui/CatchesUp.h"
#include "ui/HelpPanel.h"
#include "ui/PlayerLine.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// A row with a public office and the player who holds it. Other players can fight him for it.
class ZhiWeiBtnItemUI final : public Component {
 public:
  void SetInfo(const ZhiWeiFightMemberInfo& holder, int index, int lastChallenge);

 private:
  void ShowHolder(const ZhiWeiFightMemberInfo& holder);
  static void OnFightBtnClick(int holder, const std::string& name, int index);

  Nested<PlayerLine> who{this, "who"};
};

bool IsOpen(const DateTime& now) {
  return now.hour == hourOfPosts;
}

DateTime Now() {
  return DateTime::InChina(Main::_instance->GetCurrentTime());
}

int RestLeft(int lastChallenge) {
  if (lastChallenge < 1) return 0;
  return std::max(0, restAfterPostFight - (Main::_instance->GetCurrentTime() - lastChallenge));
}

std::string RestText(int seconds) {
  return fmt::format("挑战冷却时间：{}秒", seconds);
}

std::string WhyNoFight(int lastChallenge) {
  if (!IsOpen(Now())) return "活动尚未开启";
  const int left = RestLeft(lastChallenge);
  return left > 0 ? RestText(left) : "";
}

// Shows an office and who holds it. `lastChallenge` is when the player last fought for an office.
void ZhiWeiBtnItemUI::SetInfo(const ZhiWeiFightMemberInfo& holder, int index, int lastChallenge) {
  const bool isVacant = holder.id == 0;
  if (isVacant)
    who->ShowVacant(TextManager::SetColor("可占领", ColorMySelf::Green));
  else
    ShowHolder(holder);
  if (holder.id == Player().actorID) return who->SetNote("在任");
  // A tap also works while the button is pale. It says then why the player can't fight.
  const auto fight = [=, id = holder.id, name = ToolManager::GetUTF8Str(holder.name)] {
    if (const std::string why = WhyNoFight(lastChallenge); !why.empty())
      return MessageManger::Show(why);
    OnFightBtnClick(id, name, index);
  };
  who->SetButton(/*number=*/1, isVacant ? "占领" : "挑战", {this, fight},
                 WhyNoFight(lastChallenge).empty());
}

void ZhiWeiBtnItemUI::ShowHolder(const ZhiWeiFightMemberInfo& holder) {
  who->Show({.actorID = holder.id,
             .name = ToolManager::GetUTF8Str(holder.name),
             .sex = holder.sex,
             .costume = holder.shizhuangID,
             .realm = holder.jingjieLv,
             .chivalry = holder.xiayiLv});
  who->SetSubtitle(ToolManager::RealmName(holder.jingjieLv));
}

void ZhiWeiBtnItemUI::OnFightBtnClick(int holder, const std::string& name, int index) {
  if (holder &&
      !Fights::Start(
          {.manner = CombatManner::MenpaiDiweiPk, .text = "准备争夺职位", .opponent = name}))
    return;
  Model().CTosZhiWeiFight(holder, index, /*isNpc=*/false, PostFight::OfEvening).ShowMask();
}

// The page with six offices, for which players fight each evening between nine and ten.
class ZhiWeiFightPanel final : public SinglePanel<ZhiWeiFightPanel>, public CatchesUp {
 public:
  void Show(const TocGetZhiWeiFightInfo& info) {
    known = info;
    Panel::Show();
  }
  void UpdateShow() override;

 private:
  using Panel::Show;
  void OnCreate() override { UpdateOn({PropCouple::yushiJobFlag}); }
  void CatchUp() override { Model().CTosGetZhiWeiFightInfo().ShowMask(); }
  void OnSecond() override { MayFight() == couldFight ? SetTimeTextInfo() : UpdateShow(); }
  bool MayFight() const { return WhyNoFight(known.myLastChallengeTime).empty(); }
  void SetTimeTextInfo();
  static std::string GetEndTimeStr();
  void OnBackBtnClick() {
    Hide();
    DoufaPanel::Instance().OnMenuBtnClick();
  }

  Many<Nested<ZhiWeiBtnItemUI>> buttons{this, "list/post01", eveningPosts};
  Label timetips{this, "Image/Image/#timetips"};
  Label lengqueTime{this, "InfoBg/#lengqueTime"};
  Button clearBtn{this, "InfoBg/clearBtn",
                  [] { Model().CTosZhiWeiFight(0, -1, false, PostFight::OfEvening).ShowMask(); },
                  "放弃职位"};
  Button helpBtn{this, "#helpBtn",
                 [] {
                   HelpPanel::Instance().Show("职位争夺赛", "zhiweifight",
                                              HelpTextLoadType::HelpTextPath);
                 },
                 "?"};
  Button backBtn{this, "#backBtn", &ZhiWeiFightPanel::OnBackBtnClick};

  TocGetZhiWeiFightInfo known;
  bool couldFight = false;
};

void ZhiWeiFightPanel::UpdateShow() {
  couldFight = MayFight();
  SetTimeTextInfo();
  std::vector<ZhiWeiFightMemberInfo> holders = known.infos;
  holders.resize(eveningPosts);  // the server can leave out vacant offices
  for (int index = 0; index < eveningPosts; ++index) {
    const auto& row = buttons[index + 1];  // the rows are counted from 1, the offices from 0
    row->SetInfo(holders[size_t(index)], index, known.myLastChallengeTime);
  }
  clearBtn.SetActive(Player().yushiJobFlag == 1);  // gives up the office that the player holds
}

// Returns how long the fights for the offices go on. They end at the full hour.
std::string ZhiWeiFightPanel::GetEndTimeStr() {
  const DateTime now = Now();
  if (!IsOpen(now)) return TextManager::SetColor("活动尚未开启", ColorMySelf::Red);
  const std::string left = now.minute == 59 ? fmt::format("{}秒", 60 - now.second)
                                            : fmt::format("{}分", 60 - now.minute);
  return TextManager::SetColor("争夺赛活动" + left + "后结束", ColorMySelf::Green);
}

void ZhiWeiFightPanel::SetTimeTextInfo() {
  const int left = RestLeft(known.myLastChallengeTime);
  lengqueTime.SetActive(left > 0);
  lengqueTime.SetText(RestText(left));
  timetips.SetText(GetEndTimeStr());
}

}  // namespace

void LogicModel::STocGetZhiWeiFightInfo(const TocGetZhiWeiFightInfo& reply) {
  ZhiWeiFightPanel::Instance().Show(reply);
}

// If nobody held the office, `reply.id` is 0, and there was no fight.
void LogicModel::STocZhiWeiFight(const TocZhiWeiFight& reply) {
  if (reply.type < 0) return MessageManger::Show("你放弃了职位！");
  if (reply.id < 1 || (reply.fightInfos && reply.fightInfos->IsSuccess))
    MessageManger::Show("恭喜你，成功占领职位！");
  if (reply.id > 0 && reply.fightInfos)
    WatchContest(CombatManner::MenpaiDiweiPk, *reply.fightInfos);
}

void RegisterEveningPosts() {
  MyLauncher::Add<ZhiWeiFightPanel>("ZhiWeiFightPanel", "职位争夺");
}
