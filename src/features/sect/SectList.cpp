// The list of sects that the player can join, and the panel with a sect's details.

#include "config/guide.h"
#include "config/menpai.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "features/mainscreen/HomePanel.h"
#include "features/sect/SectChoice.h"
#include "features/sect/SectFacts.h"
#include "features/sect/sect.h"
#include "player/CharacterData.h"
#include "player/records/MenPaiInfo.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "protocol/sect.h"
#include "rules/days.h"
#include "rules/goods.h"
#include "rules/quality.h"
#include "rules/sects.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/Ladder.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace GameServerMessage;

namespace {

// Names for the fame that a sect requires. Each applies from its number up to the next one.
constexpr Rung ranksOfFame[] = {
    {-1'000'000'000, "遗臭万年", ColorMySelf::Red}, {-9999, "名声极差", ColorMySelf::Dark},
    {-999, "名声不好", ColorMySelf::Dark},          {-99, ""},
    {100, "名声不错", ColorMySelf::Green},          {1000, "名声极好", ColorMySelf::Violet},
    {10'000, "千古流芳", ColorMySelf::Orange}};

// Returns the text that says which fame a sect requires. It is empty if any fame is enough.
std::string FameCondition(int fame) {
  const Rung& rank = Ladder(ranksOfFame).At(fame);
  if (std::string_view(rank.name).empty()) return "";
  return "名声达到 " + TextManager::SetColor(rank.name, rank.color) + " 方可加入";
}

}  // namespace

// Shows a sect that has invited the player. Fate sects are special: he can meet only a few of them
// (addjiyuanTimes says which sects count), and can remove them from his list.
void MenpaiChooseItemUI::SetInfo(int menpaiID) {
  menpaiData = &Tables().menpaiData[menpaiID];
  const bool isFate = menpaiData->addjiyuanTimes > 0;
  nameText.SetText(menpaiData->name);
  land.SetPicture("banner " + menpaiData->name);
  seal.SetItem(menpaiData->name, isFate ? Quality::Orange : Quality::Green);
  conditionText.SetText(FameCondition(menpaiData->mingshengValue));
  descText.SetText(menpaiData->desc02);
  jiyuan.SetActive(isFate);
  jiyuanTips.SetText(isFate ? "机缘门派" : "");
  deleBtn.SetActive(isFate);
}

// Asks whether to remove the fate sect from the list, which costs arcane stones.
void MenpaiChooseItemUI::OnDeleBtnClick() {
  const Cost cost = Cost().Item(Goods::arcaneStone, stonesToDropFate);
  if (!cost.CanPay()) return;  // a toast has said what the player lacks
  const auto drop = [id = menpaiData->id] {
    Model().CTosActiveMenPaiXianYuan(FateOp::Drop, id).ShowMask();
  };
  SureDialoguePanel::Show("门派移除", "是否愿意花费" + cost.Line() + ",移除" + menpaiData->name,
                          {&Model(), drop});
}

// Lists the discovered sects, except the player's own. The server may have sent some of them twice.
void SectChoice::UpdateShow() {
  std::vector<int> shown;
  for (const int id : Player().activeMenpaiList) {
    const bool isShown = std::ranges::count(shown, id) > 0;
    if (id != Player().menpaiId && !isShown && Tables().menpaiData.Find(id)) shown.push_back(id);
  }
  list.Fill(shown, &MenpaiChooseItemUI::SetInfo);
  tipsText.SetText("当前没有任何门派可加入\n点击右上角帮助按钮了解门派奇遇");
  tipsText.SetActive(shown.empty());
  mingshengText.SetText("我的名声：" + ToolManager::GetMingshengStr(Player().mingshengValue));
  menpaiNumText.SetText("此生奇遇门派机缘命数：{}/{}", Player().menpaiMeetNum, fatesAtMost);
}

void SectChoice::OnRowClick(int id) {
  Model().CTosViewOtherMenPaiInfo(id).ShowMask();
}

namespace {

// The panel with the list of sects that the player can join.
class NewMenpaiListPanel final : public SinglePanel<NewMenpaiListPanel> {
 public:
  void UpdateShow() override { sects->UpdateShow(); }

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Sect, VQPROPTYPE_MENPAIMEETNUM, VQPROPTYPE_MINGSHENGVALUE,
              VQPROPTYPE_MENPAIID});
  }
  void OnBackBtnClick() {
    Hide();
    if (Player().menpaiId > 0 && !MyLauncher::isShow("menpaiChangJingPanel")) OpenSect();
  }

  Nested<SectChoice> sects{this, "sects"};
  Button helpBtn{this, "helpBtn", ShowSectHelp, "?"};
  Button backBtn{this, "#backBtn", &NewMenpaiListPanel::OnBackBtnClick};
};

// The panel with the details of another sect, where the player can join it.
class NewMenPaiChaKanInfoPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({VQPROPTYPE_MENPAIID}); }
  void OnShow(Any param1, Any, Args) override {
    if (const auto info = Param<Shared<::MenPaiInfo>>(param1)) localInfo = info;
    OnUpdateShow({}, {});
  }
  void OnUpdateShow(Any, Args) override;

  Label nameText{this, "nameText"};
  Label zhangmenText{this, "zhangmenText"};
  Label descText{this, "info/descText"};
  Label infoText{this, "info/infoText"};
  Label value06{this, "facts/value06"};
  Label gonggaoText{this, "gonggao/gonggaoText"};
  Label writer{this, "gonggao/writer"};
  Many<Button> features{this,
                        "features/btn01",
                        {"门派战况", "门派盟友", "门派领地", "门派典故"},
                        [] {},
                        [](int) { return "暂未开放"; }};
  Button infoBtn{this, "keys/infoBtn", [this] { ShowChronicle(*localInfo); }, "门派志"};
  Button joinBtn{this, "keys/joinBtn", [this] { JoinSect(localInfo->id, /*isShowDialogue=*/true); },
                 "加入门派", [this] { return WhyNotJoin(localInfo->id); }};
  Button backBtn{this, "backBtn", [this] { Hide(); }};

  Shared<::MenPaiInfo> localInfo = std::make_shared<::MenPaiInfo>();
};

// Describes a sect to a player who may want to join it.
void NewMenPaiChaKanInfoPanel::OnUpdateShow(Any, Args) {
  joinBtn.SetActive(Player().menpaiId < 1 && localInfo->id > 0);
  if (!Tables().menpaiData.Find(localInfo->id)) return;
  const SectFacts facts(*localInfo);
  nameText.SetText(facts.row.name);
  zhangmenText.SetText(PlainText(facts.leader));
  descText.SetText(facts.description);
  infoText.SetText(facts.origins);
  value06.SetText("{}/{}", localInfo->membersDic.size(), facts.row.menpaiNum);
  gonggaoText.SetText(PlainText(localInfo->notice));
  writer.SetText(PlainText(localInfo->writer));
}

}  // namespace

void ShowSectHelp() {
  HelpPanel::Instance().Show("门派系统详解", "menpaiHelp", HelpTextLoadType::HelpTextPath);
}

void OpenSect() {
  HomePanel::Instance().OnMenpaiBtnClick();
}

// Returns why the player can't join this sect, or an empty text. Some sects want a bad name.
std::string WhyNotJoin(int id) {
  const MenpaiData* row = Tables().menpaiData.Find(id);
  const int level = Player().character01 ? Player().character01->lv : 0;
  const int fame = Player().mingshengValue;
  if (Player().menpaiId > 0) return "你已经有门派了";
  if (!row) return "没有该门派";
  if (level < row->addLevel) return fmt::format("{}级方可加入该门派", row->addLevel);
  if (row->mingshengType == MingshengType::Lower && fame > row->mingshengValue)
    return "你的恶名还不足，无法加入";
  if (row->mingshengType == MingshengType::Greater && fame < row->mingshengValue)
    return "名声不足，无法加入";
  const int today = DayOf(Main::_instance->GetGameServerTime());
  return DayOf(Player().joinMenpaiTimes) == today ? "一天只能加入一次门派" : "";
}

// Joins a sect. With isShowDialogue, the player must confirm first.
void JoinSect(int id, bool isShowDialogue) {
  // The list on the screen may still contain a sect that no longer invites the player.
  if (std::ranges::count(Player().activeMenpaiList, id) == 0) {
    MessageManger::Show("你与该门派缘分已了，重新登陆我就会消失");
    return MessageManger::Show("有缘的话下次会继续相遇");
  }
  if (const std::string why = WhyNotJoin(id); !why.empty()) return MessageManger::Show(why);
  if (!isShowDialogue) return void(Model().CTosJoinMenPai(id).ShowMask());
  SureDialoguePanel::Show(
      "加入门派", "加入门派后你就是该门派的一员了，还需一起同心协力发展（一天只能加入一次门派）",
      {&Model(), [id] { JoinSect(id, /*isShowDialogue=*/false); }});
}

// --- Replies and pushes about the sects that the player can join ---

// Opens the scene of the joined sect, unless the player has already closed the list of sects.
void LogicModel::STocJoinMenPai(const TocJoinMenPai& reply) {
  if (!reply.bSuccess) return;
  const bool isAtGate =
      MyLauncher::isShow("NewMenpaiListPanel") || MyLauncher::isShow("NewMenPaiChaKanInfoPanel");
  MyUiManger::CloseBtnClick("NewMenpaiListPanel");
  MyLauncher::HideUi("NewMenPaiChaKanInfoPanel");
  if (isAtGate) OpenSect();
  MessageManger::Show("恭喜你加入了门派");
}

void LogicModel::STocLeaveMenPai(const TocLeaveMenPai& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show("门派中你混的不如意，黯然离开");
  MessageManger::Show("你的名声受损");
}

void LogicModel::STocUpdateMenPaiXianYuanInfo(const TocUpdateMenPaiXianYuanInfo& reply) {
  PlayerInfoForSocket::_instance->activeMenpaiList = reply.actives;
  Notifier::Notify(PlayerChange::Sect);
}

// Tells the player which sects he has just discovered, but not before he has entered the game.
void LogicModel::STocActiveMenPaiXianYuan(const TocActiveMenPaiXianYuan& reply) {
  if (reply.activeType == FateOp::Drop) return;  // this reply lists the sects that are left
  notice_menpaiActives = reply.actives;
  if (Player().isEnterGame) ClearSTocActiveMenPaiXianYuanChacheData();
}

// Names the sects that the player has discovered. Hidden ones greet him with a verse instead.
void LogicModel::ClearSTocActiveMenPaiXianYuanChacheData() {
  struct Verse {
    int sect;
    const char *first, *second;
  };
  constexpr Verse hidden[] = {{1030, "寿同天地言非谬，福比洪波语岂狂。", "道友，请入我佛教。"},
                              {1031, "混沌从来不计年，鸿蒙剖处我居先。", "道友，请入我人教。"},
                              {1032, "山河长宁御道统，总领万仙镇八方。", "道友，请入我阐教。"},
                              {1033, "辟地开天道理明，谈经论法碧游京。", "道友，请入我截教。"}};
  for (const int id : std::exchange(notice_menpaiActives, {})) {
    const MenpaiData* row = Tables().menpaiData.Find(id);
    if (!row) continue;
    const auto verse = std::ranges::find(hidden, id, &Verse::sect);
    if (verse == std::end(hidden)) {
      MessageManger::Show("恭喜道友，机缘来临，遇到了门派 " + row->name + " 的招揽");
      continue;
    }
    MessageManger::Show(verse->first);
    MessageManger::Show(verse->second);
  }
}

// Nothing to do: the server has already sent the new sect in TocUpdateMenPaiXianYuanInfo.
void LogicModel::STocRequestMenpaiActive(const TocRequestMenpaiActive& /*reply*/) {}

void LogicModel::STocViewOtherMenPaiInfo(const TocViewOtherMenPaiInfo& reply) {
  if (!reply.info) return;
  const auto sect = std::make_shared<::MenPaiInfo>();
  sect->SetData(*reply.info);
  MyLauncher::BaseCreatorShow("NewMenPaiChaKanInfoPanel", Shared<::MenPaiInfo>(sect));
}

void RegisterSectList() {
  MyLauncher::Add<NewMenpaiListPanel>("NewMenpaiListPanel", "门派");
  MyLauncher::Add<NewMenPaiChaKanInfoPanel>("NewMenPaiChaKanInfoPanel", "门派");
  HinderItemUse(InfoType::Chongxinzuoren, [](const auto&) {
    return Player().mingshengValue != 0 ? "" : "名声不好不坏，无需从头来过";
  });
}
