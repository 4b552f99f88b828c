// The panels where the player finds a lover, proposes marriage, or ends the relationship.

#include "config/boss.h"
#include "config/guide.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/bonds/bonds.h"
#include "features/bonds/couple.h"
#include "features/bonds/logs.h"
#include "features/cultivation/Portrait.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "protocol/operations.h"
#include "rules/couple.h"
#include "rules/goods.h"
#include "ui/HelpPanel.h"
#include "ui/PlayerLine.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace GameServerMessage;
using namespace Wooing;

namespace {

void SendProposal(int actorID, AskFor what, Wedding wedding) {
  Model().CTosRequestMakeLoverRelation(actorID, what, Player().actorID, Player().playerName,
                                       wedding);
}

// One half of the panel for couples, which shows the player or his lover.
class Half final : public Component {
 public:
  void ShowPlayer() {
    photo->ShowPlayer();
    Name(PlainText(Player().playerName), Player().sexIndex);
  }
  void Show(const FriendInfo& info) {
    photo->Show(info.shizhuangID, info.sex);
    Name(PlayerName(info.name), info.sex);
  }
  void Clear() {
    photo.SetActive(false);
    plate.SetActive(false);
    tips.SetActive(false);
  }

 private:
  void Name(std::string who, int whichSex) {
    photo.SetActive(true);
    plate.SetActive(true);
    name.SetText(std::move(who));
    tips.SetActive(true);
    sex.SetText(ToolManager::GetSexString(whichSex));
  }

  Nested<Portrait> photo{this, "icon"};
  Image plate{this, "Image"};
  Label name{this, "Image/nameText"};
  Image tips{this, "tips"};
  Label sex{this, "tips/Text"};
};

std::string WhyNoLover() {
  return Couple::Stands() == Couple::None ? "道友请先结为恋人" : "";
}

std::string WhyNoRite() {
  if (Couple::Stands() == Couple::None) return WhyNoLover();
  return Couple::CounterOf(Couple::rite).adventureTimes < 1 ? "请先行夫妻之礼" : "";
}

std::string WhyNoLock() {
  return Couple::LoverID() && Player().loverData->tongXinSuoMapID >= 1
             ? ""
             : "请先去战斗地图，挂一张同心锁";
}

std::string TooLittleAffinity() {
  return Player().loverData && Player().loverData->qingyuanValue >= Couple::affectionToMarry
             ? ""
             : "情缘值太低，无法受到月老承认，结为夫妻。";
}

std::string NoSecondWedding() {
  const auto& bond = Player().loverData;
  if (bond && bond->marryType > Simple) return "你们已经是豪华婚礼了，无需补办！";
  return Couple::Stands() != Couple::Married ? "尚未成婚，无需补办" : "";
}

// Here the player finds a lover, marries or separates. A menu opens the other panels for couples.
class FuQiPanel final : public SinglePanel<FuQiPanel> {
 public:
  void Show() override {
    chosenId = 0;
    Panel::Show();
  }
  void UpdateShow() override;
  void ShowChooseLianren(int actorID) {
    chosenId = actorID;
    UpdateShow();
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Couple, PlayerChange::Friends}); }
  Shared<FriendInfo> Candidate() const { return Find(Player().friendInfoDic, chosenId); }

  void OnLianrenBtnClick() { SendProposal(chosenId, ToLove, NoWedding); }
  void OnPartnerClick() {
    constexpr int profile = 1;
    if (!Couple::Lover()) return MyLauncher::Show("ChooseLianRenPanel");
    Model().CTosViewOtherInfo(Couple::LoverID(), profile, 0).ShowWait();
  }
  void OnBubanBtnClick();
  void OnJiechuBtnClick();
  void OnShijianBtnClick() {
    HelpPanel::Instance().Tell("事件", "爱情回忆", BondLog(Player().loverData->events));
  }
  void OnTongxinsuoBtnClick();
  void OnHelpBtnClick();

  Nested<Half> self{this, "infoBg/manInfoBg"};
  Nested<Half> other{this, "infoBg/womenInfoBg"};
  Button showStateaddloverBtn{this, "infoBg/womenInfoBg/place", &FuQiPanel::OnPartnerClick};
  Button addloverBtn{this, "infoBg/womenInfoBg/addloverBtn",
                     [] { MyLauncher::Show("ChooseLianRenPanel"); }};
  Image guanxiBg{this, "infoBg/guanxiBg"};
  Label guanxiTxt{this, "infoBg/guanxiBg/Text"};
  Button lianrenBtn{this, "infoBg/lianrenBtn", &FuQiPanel::OnLianrenBtnClick, "结为恋人",
                    [this] { return Candidate() ? "" : "请先选择目标！"; }};
  Group jinduBg{this, "infoBg/jinduBg"};
  Bar qingyuanjinduSli{this, "infoBg/jinduBg/Slider"};
  Label qinyuanzhiText{this, "infoBg/jinduBg/Text"};
  Button qiuhunBtn{this, "infoBg/jinduBg/qiuhunBtn", [] { MyLauncher::Show("QiuHunPanel"); },
                   "求婚", TooLittleAffinity};

  Button qingshenBtn{this, "btnMenu/BtnList/qingshenBtn",
                     [] { MyLauncher::Show("KangLiQingShenPanel"); }, "伉俪情深", WhyNoLover};
  Button huaitaiBtn{this, "btnMenu/BtnList/huaitaiBtn",
                    [] { MyLauncher::Show("HuaiTaiShiYuePanel"); }, "怀胎十月", WhyNoRite};
  Button tongxinsuoBtn{this, "btnMenu/BtnList/tongxinsuoBtn", &FuQiPanel::OnTongxinsuoBtnClick,
                       "夫妻首领", WhyNoLock};
  Button packbackBtn{this, "btnMenu/BtnList/packbackBtn",
                     [] { MyLauncher::Show("FuQiBeiBaoPanel"); }, "夫妻背包", WhyNoLover};
  Button yangyuBtn{this, "btnMenu/BtnList/yangyuBtn", [] { MessageManger::Show("该功能暂未开发"); },
                   "养育"};
  Button xiayiBtn{this, "btnMenu/BtnList/xiayiBtn", [] { MessageManger::Show("该功能暂未开放"); },
                  "侠义"};
  Button shijianBtn{this, "btnMenu/BtnList/shijianBtn", &FuQiPanel::OnShijianBtnClick, "爱情回忆",
                    WhyNoLover};
  Button bubanBtn{this, "btnMenu/BtnList/bubanBtn", &FuQiPanel::OnBubanBtnClick, "补办婚礼",
                  NoSecondWedding};
  Button jiechuBtn{this, "btnMenu/BtnList/jiechuBtn", &FuQiPanel::OnJiechuBtnClick, "解除关系",
                   WhyNoLover};
  Button helpBtn{this, "helpBtn", &FuQiPanel::OnHelpBtnClick, "玩法"};

  int chosenId = 0;  // the friend whom the player may ask to become his lover
};

// Shows the player beside his lover, or beside the friend whom he has chosen to become that.
void FuQiPanel::UpdateShow() {
  for (const Button* notBuiltYet : {&yangyuBtn, &xiayiBtn}) notBuiltYet->SetReady(false);
  self->ShowPlayer();
  const auto lover = Couple::Lover();
  if (lover) chosenId = 0;
  const auto partner = lover ? lover : Candidate();
  if (partner)
    other->Show(*partner);
  else
    other->Clear();
  addloverBtn.SetActive(!partner);
  guanxiBg.SetActive(bool(lover));
  guanxiTxt.SetText(Couple::Stands() == Couple::Married ? "夫妻" : "恋人");
  lianrenBtn.SetActive(!lover);
  jinduBg.SetActive(bool(lover));
  qiuhunBtn.SetActive(Couple::Stands() == Couple::Lovers);
  if (!lover) return;
  const int affinity = Player().loverData->qingyuanValue;
  qinyuanzhiText.SetText("情缘值 {}/{}", affinity, Couple::affectionToMarry);
  qingyuanjinduSli.Set(affinity, Couple::affectionToMarry);
}

// A couple that had only a simple wedding can hold a grand one later.
void FuQiPanel::OnBubanBtnClick() {
  constexpr int roses = Couple::RosesFor(HeldLater);
  if (Player().ComputeInventoryNum(Goods::rose, &Player().daojuItemList) < roses)
    return MessageManger::Show("玫瑰花不足");
  SureDialoguePanel::Show(
      "求婚",
      fmt::format("是否愿意花费{0}朵玫瑰,向{1}求婚？情缘值+{0}", roses, Couple::LoverName()),
      "bubanhunli", {.parama = Couple::LoverID()});
}

// Asks whether the player wants to leave his lover, and names everything that he would lose.
void FuQiPanel::OnJiechuBtnClick() {
  const int money = Player().loverData->money;
  SureDialoguePanel::Show(
      "解除关系",
      fmt::format("您确定要与{}解除关系吗？你们的山盟海誓，就这样弃之不顾了吗？"
                  "道友，请慎重考虑！{}{}{}",
                  Couple::LoverName(),
                  money > 0 ? fmt::format("{}枚情缘货币将一并散去。", money) : "",
                  Couple::Running() ? "两人正在做的事也将作罢。" : "",
                  Couple::Pregnancy() ? "未出世的孩子也将不在。" : ""),
      "JieChuFuQi", {.parama = Couple::LoverID()});
}

void FuQiPanel::OnTongxinsuoBtnClick() {
  std::vector<int32_t> ids;
  for (const auto [id, row] : Tables().bossData)
    if (row->type == BossType::FuQiBoss) ids.push_back(id);
  Model().CTosUpdateTongXinSuoBossInfo(ids).Then({this, [] { MyLauncher::Show("FuqiBossPanel"); }});
}

// Shows the rules for lovers and married players.
void FuQiPanel::OnHelpBtnClick() {
  const std::string rules = fmt::format(
      "玩法介绍：\n"
      "1、结为恋人，双方必须先加为好友并且亲密度大于等于{}。\n"
      "2、结为恋人以后，双方不能删除好友或者屏蔽对方，只有解除关系，才可以操作.\n"
      "3、当恋人双方情缘值大于等于{}点以后，可以向对方求婚，如果对方同意则结为夫妻，"
      "否则关系仍是恋人。\n"
      "4、当双方结为夫妻以后，根据夫妻之间的情缘值，可以解锁更多有趣的玩法，"
      "如夫妻商店，怀孕生子等等等，辅助性趣味玩法。\n"
      "5、相爱不易，愿诸位道友与游戏中或现实中的爱人白首一生。",
      Couple::closenessForLove, Couple::affectionToMarry);
  HelpPanel::Instance().Show("夫妻玩法", rules, HelpTextLoadType::FuQiIntroduction);
}

// --- Choosing a lover from the list of friends ---

class AddLoverPanel final : public SinglePanel<AddLoverPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Friends}); }
  void OnSendBtnClick(int actorID, int closeness);

  Rows<PlayerLine> list{this, "list"};
  Label none{this, "none"};
};

// `offlineTime` is when a friend left the game. It is 0 while he is online, and -1 if nobody knows.
std::string LastSeen(int offlineTime) {
  if (offlineTime == 0) return TextManager::SetColor("在线", ColorMySelf::Green);
  constexpr int minute = 60, hour = 3600;
  const int away = Main::_instance ? Main::_instance->GetGameServerTime() - offlineTime : 0;
  std::string since;
  if (offlineTime == -1 || away < 1)
    since = "离线";
  else if (away >= hour)
    since = fmt::format("{}小时前", away / hour);
  else if (away >= minute)
    since = fmt::format("{}分钟前", away / minute);
  else
    since = fmt::format("{}秒前", away);
  return TextManager::SetColor(since, ColorMySelf::Dark);
}

// Lists the friends who could become the player's lover. He can only choose close ones.
void AddLoverPanel::UpdateShow() {
  std::vector<Shared<FriendInfo>> suited;
  for (const auto& [id, info] : Player().friendInfoDic)
    if (ToolManager::CheckSexCanMarry(Player().sexIndex, info->sex)) suited.push_back(info);
  list.Fill(suited, [this](PlayerLine& line, const Shared<FriendInfo>& info) {
    line.ShowFriend(*info);
    line.SetNote(fmt::format("亲密度：{}  {}", info->qinmivalue, LastSeen(info->offlinetime)));
    line.SetButton(/*number=*/1, "选择",
                   {this, [this, id = info->actorID,
                           closeness = info->qinmivalue] { OnSendBtnClick(id, closeness); }},
                   info->qinmivalue >= Couple::closenessForLove);
  });
  none.SetActive(suited.empty());
}

void AddLoverPanel::OnSendBtnClick(int actorID, int closeness) {
  if (closeness < Couple::closenessForLove)
    return MessageManger::Show(
        fmt::format("亲密度低于{}点，无法结为恋人。", Couple::closenessForLove));
  FuQiPanel::Instance().ShowChooseLianren(actorID);
  Hide();
}

// Shows the rules for lovers. Nothing opens this panel yet.
class LoverePanel final : public SinglePanel<LoverePanel> {
  void OnCreate() override {
    rules.SetText(
        "亲密度达到{}的好友，可以结为恋人。恋人之间不能删除好友，也不能屏蔽对方。"
        "情缘值满{}，便可求婚。",
        Couple::closenessForLove, Couple::affectionToMarry);
  }

  Label rules{this, "Text"};
};

// --- Proposing marriage, with a simple or a grand wedding ---

class QiuHunPanel final : public SinglePanel<QiuHunPanel> {
 public:
  void UpdateShow() override {
    costText.SetText("花费{}朵玫瑰进行求婚", Roses());
    ownedText.SetText("拥有玫瑰：{}朵",
                      Player().ComputeInventoryNum(Goods::rose, &Player().daojuItemList));
  }

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Bag});
    simpleVow.SetText("衔环之约　情缘+{}", Couple::RosesFor(Simple));
    grandVow.SetText("白首之约　情缘+{}", Couple::RosesFor(Grand));
  }
  void OnSureClick();
  Wedding Kind() const { return kinds.Chosen() == 0 ? Simple : Grand; }
  int Roses() const { return Couple::RosesFor(Kind()); }

  Choice kinds{this,
               {{"choose/Toggle01", "普通婚礼"}, {"choose/Toggle02", "豪华婚礼"}},
               &QiuHunPanel::UpdateShow};
  Label simpleVow{this, "choose/vow1"};
  Label grandVow{this, "choose/vow2"};
  Label costText{this, "btnLine/cost"};
  Label ownedText{this, "btnLine/owned"};
  Button cancelBtn{this, "keys/cancelBtn", [this] { Hide(); }, "取消"};
  Button sureBtn{this, "keys/sureBtn", &QiuHunPanel::OnSureClick, "求婚"};
};

// Proposes marriage to the player's lover. This takes enough affection between them, and roses.
void QiuHunPanel::OnSureClick() {
  if (!Player().loverData) return MessageManger::Show("没有恋人，无法求婚");
  if (Couple::Stands() != Couple::Lovers) return MessageManger::Show("不是恋人，无法求婚");
  if (Player().loverData->qingyuanValue < Couple::affectionToMarry)
    return MessageManger::Show("情缘值太低无法求婚");
  if (Player().ComputeInventoryNum(Goods::rose, &Player().daojuItemList) < Roses())
    return MessageManger::Show("玫瑰花不足");
  SendProposal(Couple::LoverID(), ToMarry, Kind());
  Hide();
}

// Asks the player whether he wants to marry his lover, who has brought roses.
void ShowProposal(const TocRequestMakeLoverRelation& proposal) {
  const Wedding wedding = Wedding(proposal.marryType);
  if (wedding < Simple || wedding > HeldLater) return;
  const char* vow = wedding == Simple ? "衔环" : "白首";
  SureDialoguePanel::Show(
      "求婚",
      fmt::format("{}拿出{}朵玫瑰花，向您求婚，他愿意为你许下{}之约，请问你是否答应",
                  PlayerName(proposal.reqName), Couple::RosesFor(wedding), vow),
      "JieWeiFuQi", {.args = {proposal.reqId, wedding}});
}

}  // namespace

// --- Messages from the server ---

// Both players get this message, but only the one who was asked sees the dialog.
void LogicModel::STocRequestMakeLoverRelation(const TocRequestMakeLoverRelation& reply) {
  if (!reply.bSuccess) return;
  if (reply.reqId == Player().actorID) return MessageManger::Show("成功发送请求！");
  if (reply.askType == ToMarry) return ShowProposal(reply);
  if (reply.askType == ToLove)
    SureDialoguePanel::Show("结为恋人", PlayerName(reply.reqName) + "请求跟你结为恋人，是否同意？",
                            "JieWeiLianRen", {.parama = reply.reqId});
}

// A player has answered another one who wants to be his lover or to marry him. Both get this.
void LogicModel::STocAnswerMakeLoverRelation(const TocAnswerMakeLoverRelation& reply) {
  if (!reply.bSuccess) return;
  const std::string what = reply.askType == ToMarry ? "夫妻" : "恋人";
  Agreement{.askerNo = "对方拒绝了你的" + what + "请求！",
            .otherNo = "你拒绝了" + PlayerName(reply.repName) + "的" + what + "请求！"}
      .Tell(reply.actorID == Player().actorID, reply.bAgree);
  if (!reply.bAgree) return;
  // If both have proposed to each other, the panel for this player's own proposal is still open.
  if (QiuHunPanel::_instance) QiuHunPanel::_instance->Hide();
  MessageManger::Show("结为" + what + "成功！");
  MessageManger::Show("祝你们从黑发，走向白头");
  MessageManger::Show("祝你们，恩恩爱爱永牵手");
}

void LogicModel::STocJieChuLoverRelation(const TocJieChuLoverRelation& reply) {
  if (reply.bSuccess)
    MessageManger::Show(reply.targetID == Player().actorID ? "你的恋人关系被解除！" : "解除成功！");
}

void LogicModel::STocSendGift(const TocSendGift& reply) {
  if (!reply.bSuccess) return;
  const bool isMine = reply.actorID == Player().actorID;
  MessageManger::Show(isMine ? PlayerName(reply.sendName) + "送你了您一朵花" : "送花成功");
}

// Does nothing, because no panel lets a couple use items from its shared bag yet.
void LogicModel::STocUseLoverPackageItem(const TocUseLoverPackageItem&) {}

// Registers the panels for lovers, and the items that only they can use.
void RegisterLovers() {
  MyLauncher::Add<FuQiPanel>("FuQiPanel", "情缘");
  MyLauncher::Add<AddLoverPanel>("ChooseLianRenPanel", "选择恋人");
  MyLauncher::Add<LoverePanel>("LoverePanel", "恋人须知");
  MyLauncher::Add<QiuHunPanel>("QiuHunPanel", "求婚");
  const auto requireRelation = [](Couple::Relation relation, InfoType item, const char* refusal) {
    HinderItemUse(item, [=](const auto&) { return Couple::Stands() >= relation ? "" : refusal; });
  };
  requireRelation(Couple::Lovers, InfoType::QingYuanJuanZhou, "请先结为恋人");
  requireRelation(Couple::Married, InfoType::YuanYangDan, "请先结为夫妻");
}
