/*
 * Lets the player start, follow, finish or give up a partner's rebirth. UpdateShow is the hub: it
 * compares the partner with the player's state and shows either the preparation view, with a
 * warning or an obstacle, or the list of tasks. The buttons mostly just send requests to the
 * server, and the page redraws when the player's data changes, not from the replies handled here.
 * The partner must be set before the page can draw anything, which ShowPartnerRebirth takes care
 * of.
 */
#include "config/NetManager.h"
#include "config/columns.h"
#include "config/interface.h"
#include "core/MessageManger.h"
#include "features/partners/partners.h"
#include "features/realm/JingJieTaskItemUI.h"
#include "player/CharacterData.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "rules/partnerrebirth.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

bool IsPhone() {
  return NetManager::severPlatForm == SeverPlatForm::Iphone;
}

// Returns a description of the advantages that a partner has after this many rebirths.
std::string DescriptionOf(int reborn) {
  // The index isn't checked here, so `reborn` must be 0 to 4. UpdateShow also asks for reborn + 1,
  // and keeps that in range by leaving first at PartnerRebirth::last. A partner with one rebirth
  // gets rows 17 and 18.
  constexpr int ids[] = {16, 17, 18, 19, 23};  // in gameparam
  const GameParam* row = Tables().gameparam.Find(ids[reborn]);
  return row ? config::Lines(row->desc) : "";
}

// The player reads this before he begins the rebirth.
constexpr char warning[] =
    "点击开始接受转生，由于你分身乏术，每一次你只能带一个道侣前往转生，在接受转生后，其它道侣无法再"
    "进行转生。且一旦接受转生后，因果缠身，你也无法逃脱，必须一直坚持直到道侣转生成功，你方可从因果"
    "中脱离。道友千万慎重，三思而后行。";

using PartnerRebirth::priceOfQuitting;

std::string WhyNoQuit() {
  return Player().jingjieCurrentXiuwei < priceOfQuitting ? "修为不足，无法消除因果！" : "";
}

// The page for the rebirth of a partner, after which he can evolve further.
class ZhuanShengPanel final : public SinglePanel<ZhuanShengPanel> {
 public:
  using SinglePanel::Show;
  void Show(const Shared<CharacterData>& partner) {
    character = partner;
    SinglePanel::Show();
  }
  void UpdateShow() override;

 private:
  void OnCreate() override {
    UpdateOn(
        {PlayerChange::Tasks, PlayerChange::Characters, PlayerChange::Title, PlayerChange::Level});
    // The choice between the two views depends on which partner is in rebirth, so a change of that
    // property must redraw the page too.
    UpdateOn({GameServerMessage::VQPROPTYPE_ZHUANSHENGCHARACTERID});
    taskView.SetActive(false);
  }
  std::string Obstacle() const;
  void ShowRebirthTasks() {
    // Kept in a member so that WhyNoTask judges the same tasks that the rows show.
    asked = OwnTasks(RebirthTasks(character->id, character->zhuanshengLv, IsPhone()));
    tasks.Fill(asked, &JingJieTaskItemUI::SetInfo);
  }
  std::string WhyNoLevel() const;
  std::string WhyNoTask() const;
  void OnQuitBtnClick();
  void DealQuitZhuansheng() {
    // Checked again, although the button has the same condition, because the player's xiuwei may
    // have changed while the question was open.
    if (const std::string why = WhyNoQuit(); !why.empty()) return MessageManger::Show(why);
    Model().CTosDaoLvCancelZhuanSheng().ShowMask();
  }

  Label name01{this, "now/name"}, desc01{this, "now/desc"};
  Label name02{this, "next/name"}, desc02{this, "next/desc"};
  Group preparation{this, "preparation"};
  Label tips{this, "preparation/tips"};
  Button zhunbeiBtn{this, "preparation/zhunbeiBtn",
                    [this] { Model().CTosDaoLvStartZhuanSheng(character->index).ShowMask(); },
                    "接受转生", &ZhuanShengPanel::WhyNoLevel};
  Group taskView{this, "taskView"};
  Rows<JingJieTaskItemUI> tasks{this, "taskView/list"};
  // The request names only the way of finishing, not the partner.
  Button zhuanshengBtn{this, "taskView/keys/zhuanshengBtn",
                       [] { Model().CTosDaoLvFinishZhuanSheng(RebirthBy::Tasks).ShowMask(); },
                       "转生", &ZhuanShengPanel::WhyNoTask};
  Button kuaijieBtn{this, "taskView/keys/kuaijieBtn",
                    [this] { MyLauncher::BaseCreatorShow("KuaiSuZhuanShengPanel", character); },
                    "快捷转生",
                    [this] {
                      return !character || Player().GetZhuanshengCharacterId() != character->id
                                 ? "当前道侣不在转生，无法使用！"
                                 : "";
                    }};
  Button quitBtn{this, "taskView/keys/quitBtn", &ZhuanShengPanel::OnQuitBtnClick, "放弃",
                 WhyNoQuit};

  Shared<CharacterData> character;
  std::vector<Shared<TaskItem>> asked;  // the tasks that the player must complete for the rebirth
};

// Shows what the partner's next rebirth brings, and its tasks as soon as it has begun.
void ZhuanShengPanel::UpdateShow() {
  if (!character) return;
  const int reborn = character->zhuanshengLv;
  if (reborn >= PartnerRebirth::last) return Hide();  // there is no further rebirth
  name01.SetText("{}{}转", character->name, reborn);
  name02.SetText("{}{}转", character->name, reborn + 1);
  desc01.SetText(DescriptionOf(reborn));
  desc02.SetText(DescriptionOf(reborn + 1));

  const std::string obstacle = Obstacle();
  // An id of 0 means that no partner is in rebirth. An obstacle hides the tasks even if this
  // partner is the one.
  const bool showsTasks = obstacle.empty() && Player().GetZhuanshengCharacterId() == character->id;
  preparation.SetActive(!showsTasks);
  taskView.SetActive(showsTasks);
  if (showsTasks) return ShowRebirthTasks();
  // A level that is too low isn't an obstacle here: the warning and the button stay, and
  // WhyNoLevel gives the button its reason.
  zhunbeiBtn.SetActive(obstacle.empty());
  tips.SetText(obstacle.empty() ? warning : obstacle);
}

// Returns why the partner's rebirth can't begin now, or an empty text.
std::string ZhuanShengPanel::Obstacle() const {
  // The first obstacle found is the one shown. With reborn = 1, the partner's second rebirth is
  // next, and he must have ascended before the player's realm is even looked at.
  const int reborn = character->zhuanshengLv, realm = PartnerRebirth::LeastRealm(reborn);
  const bool hasAscended = character->feishengFlag == 1;
  if (reborn == 1 && !hasAscended)
    return "2转需道侣飞升后方可转生，目前条件不足，无法开启！\n（玩家飞升后，可在道场建立接引池，"
           "接引道侣飞升）";
  if (Player().jingjieLevel < realm)
    return fmt::format("{}转需主角境界达到{}期方可转生，目前条件不足，无法开启！", reborn + 1,
                       ToolManager::GetBigJingJieStr(realm));
  const int inRebirth = Player().GetZhuanshengCharacterId();
  // The partner's own rebirth is no obstacle, or UpdateShow could never show his tasks. Any other
  // id must be a key of characterData, since `at` throws otherwise.
  if (inRebirth != 0 && inRebirth != character->id)
    return Player().characterData.at(inRebirth)->name + " 正在转生，需其转生完毕，其它角色方可转生";
  return "";
}

std::string ZhuanShengPanel::WhyNoLevel() const {
  if (!character) return "请先选择道侣";
  return character->lv < PartnerRebirth::leastLevel
             ? fmt::format("等级不足，道侣等级{}级以上方可转生", PartnerRebirth::leastLevel)
             : "";
}

std::string ZhuanShengPanel::WhyNoTask() const {
  // Names only the first unfinished task, in the order of the list. An empty list gives no reason.
  const auto undone = std::ranges::find_if(
      asked, [](const Shared<TaskItem>& item) { return !item->PanduanWancheng(); });
  return undone == asked.end() ? "" : "尚未完成：" + (*undone)->task->desc;
}

// Asks whether to break off the partner's rebirth. The player loses what he has paid for it.
void ZhuanShengPanel::OnQuitBtnClick() {
  // The price is shown in units of 万 (10,000), and the division drops any remainder: 1,250,000
  // would read as 125万.
  SureDialoguePanel::Show(
      "放弃转生",
      fmt::format("确认放弃转生吗？你提交任务的消耗不会返回哦！且需消耗{}万修为来消弭因果，请慎重"
                  "考虑！",
                  priceOfQuitting / 10'000),
      {this, &ZhuanShengPanel::DealQuitZhuansheng});
}

}  // namespace

void ShowPartnerRebirth(const Shared<CharacterData>& partner) {
  ZhuanShengPanel::Instance().Show(partner);
}

// Nothing is left to do: the tasks for the rebirth have already arrived in another message.
void LogicModel::STocDaoLvStartZhuanSheng(const GameServerMessage::TocDaoLvStartZhuanSheng&) {}

void LogicModel::STocDaoLvCancelZhuanSheng(
    const GameServerMessage::TocDaoLvCancelZhuanSheng& reply) {
  // The name must match the one in RegisterPartnerRebirth, which is spelled differently from the
  // class. If the server refuses, the page stays open.
  if (reply.bSuccess) MyUiManger::CloseBtnClick("ZhuanshengPanel");
}

void RegisterPartnerRebirth() {
  MyLauncher::Add<ZhuanShengPanel>("ZhuanshengPanel", "转生");
}
