// The panels for stargazing: the invitation of another player, and the night sky.

#include "rules/stars.h"

#include "battle/Dice.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "features/bonds/bonds.h"
#include "features/cultivation/Portrait.h"
#include "player/records/dress.h"
#include "protocol/friends.h"
#include "protocol/lines.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "rules/goods.h"
#include "ui/BaseUI.h"
#include "ui/PlayerLine.h"
#include "ui/Rows.h"
#include "ui/SureDialoguePanel.h"
#include "ui/Typewriter.h"
#include "ui/screen.h"

using namespace GameServerMessage;
using namespace Stars;
using namespace StarsWith;

namespace {

constexpr int dreamer = 1'000'000;  // the id of an NPC who always accepts
constexpr int sexOfDemons = 2;      // hers; men have 0 and women 1
constexpr const char* dreamerName = "梦蝶";

std::string KeyOf(int actorID) {
  return fmt::format("{}_{}", ToolManager::GetServerID(Player().actorKey()), actorID);
}

// --- Inviting another player ---

struct Guest {
  int actorID = 0;
  std::string name;
};

// The list of online friends, from which the player chooses a guest for stargazing.
class HaoYouYaoQingPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Friends}); }
  void OnShow(Any param1, Any, Args) override {
    chosen = Param<Callback<const Guest&>>(param1);
    realmOfDreamer = Dice().Draw(1, 81);
    OnUpdateShow({}, {});
  }
  void OnUpdateShow(Any, Args) override;
  void OnHide(Any) override { chosen = {}; }

  Label Text_Count{this, "Text_Count"};
  Rows<PlayerLine> list{this, "list"};

  Callback<const Guest&> chosen;
  int realmOfDreamer = 1;  // a new one each time the list opens
};

// Lists whom the player can invite: the dreamer, who is an NPC, and his friends who are online.
void HaoYouYaoQingPanel::OnUpdateShow(Any, Args) {
  std::vector<FriendInfo> online{
      {.actorID = dreamer, .name = dreamerName, .sex = sexOfDemons, .jingjielv = realmOfDreamer}};
  for (const auto& [id, info] : Player().friendInfoDic)
    if (info->offlinetime == 0) online.push_back(*info);
  Text_Count.SetText("在线好友：{}", online.size());
  list.Fill(online, [this](PlayerLine& line, const FriendInfo& info) {
    const bool hasProfile = info.actorID != dreamer;
    line.Show({.actorID = hasProfile ? info.actorID : 0,  // with 0, a tap opens no profile
               .name = info.name,
               .level = info.lv,
               .sex = info.sex,
               .costume = info.shizhuangID,
               .realm = info.jingjielv,
               .sect = info.menpaiid});
    line.SetButton(/*number=*/1, "邀请", {this, [this, guest = Guest{info.actorID, info.name}] {
                                            chosen(guest);
                                            BaseUI::Hide();
                                          }});
  });
}

// The panel where the player invites a friend, or anybody, to stargazing.
class GuanXingYaoQingPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Bag}); }
  void OnShow(Any param1, Any param2, Args args) override {
    InputField_InputField.SetText("");
    modes.Choose(0);
    BaseUI::OnShow(param1, param2, args);
  }
  void OnUpdateShow(Any, Args) override {
    sandText.SetText("{}：{}　七星连珠须备{}，大满贯须备{}",
                     Tables().inventory[Goods::starSand].name, OwnSand(),
                     SandAtHandFor(SevenInARow), SandAtHandFor(Whole));
  }
  void OnMode(int mode);
  static int OwnSand() { return Player().ComputeInventoryNum(Goods::starSand); }
  std::string TooLittleSand() const {
    return OwnSand() < SandAtHandFor(modes.Chosen()) ? "道具不足" : "";
  }
  void OnButton_sureBtnClick();
  void OnButton_yaoqingBtnClick();
  void Invite(int type, const std::string& key = {}, const std::string& name = {}) {
    Model().CTosResqInviteGuanXing(type, key, Player().actorKey(), name, Player().playerName,
                                   modes.Chosen());
  }

  Input InputField_InputField{this, "InputField", "道友的ID"};
  Button Button_yaoqingBtn{this, "yaoqingBtn", &GuanXingYaoQingPanel::OnButton_yaoqingBtnClick,
                           "好友"};
  Choice modes{this,
               {{"modes/tog1", "随缘"}, {"modes/tog2", "七星连珠"}, {"modes/tog3", "大满贯"}},
               &GuanXingYaoQingPanel::OnMode};
  Button Button_sureBtn{this, "sureBtn", &GuanXingYaoQingPanel::OnButton_sureBtnClick, "邀请",
                        &GuanXingYaoQingPanel::TooLittleSand};
  Label sandText{this, "sand"};
  Button Button_benfuBtn{this, "keys/benfuBtn", [this] { Invite(OwnServer); }, "本服随机",
                         &GuanXingYaoQingPanel::TooLittleSand};
  Button Button_kuafuBtn{this, "keys/kuafuBtn", [this] { Invite(AllServers); }, "跨服随机",
                         &GuanXingYaoQingPanel::TooLittleSand};

  Guest chosenFriend;  // the last one whom the player has chosen from the list
};

void GuanXingYaoQingPanel::OnMode(int mode) {
  if (mode == AsItComes) return MessageManger::Show("系统随机");
  MessageManger::Show(fmt::format("消耗{}x{},必定{}", Tables().inventory[Goods::starSand].name,
                                  SandFor(mode), mode == SevenInARow ? "七星连珠" : "大满贯"));
}

// Opens a list of the player's friends. His choice fills in the field for the guest's id.
void GuanXingYaoQingPanel::OnButton_yaoqingBtnClick() {
  const auto choose = [this](const Guest& chosen) {
    chosenFriend = chosen;
    InputField_InputField.SetText(std::to_string(chosen.actorID));
  };
  const auto showFriends = [this, choose] {
    if (IsShown())
      MyLauncher::BaseCreatorShow("HaoYouYaoQingPanel", Callback<const Guest&>(this, choose));
  };
  Model().CTosUpdateFriendList().ShowWait().Then({this, showFriends});
}

// Returns the id that the player has typed, or nothing if nobody can have this id.
std::optional<int> ReadPlayerId(const std::string& typed) {
  constexpr size_t fewestDigits = 7;  // The dreamer has the lowest id.
  const bool hasOnlyDigits = typed.find_first_not_of("0123456789") == typed.npos;
  return hasOnlyDigits && typed.size() >= fewestDigits ? ReadWhole(typed) : std::nullopt;
}

// Invites the player whose id stands in the field. The request also tells his name, if the client
// knows it: it knows that of a friend from the list, but not that of somebody whose id was typed.
void GuanXingYaoQingPanel::OnButton_sureBtnClick() {
  const auto id = ReadPlayerId(InputField_InputField.GetText());
  if (!id) return MessageManger::Show("请输入正确的数字ID");
  if (*id == Player().actorID) return MessageManger::Show("不能邀请自己！");
  const bool isDreamer = *id == dreamer;  // a person of the game, who always accepts
  std::string name = isDreamer ? dreamerName : "";
  if (*id == chosenFriend.actorID) name = chosenFriend.name;
  Invite(isDreamer ? Dreamer : Chosen, KeyOf(*id), name);
}

// --- The night sky ---

// A constellation whose stars light up one after the other.
class XingXiangItemUI final : public Component {
 public:
  void Show(const Callback<>& whenOver);

 private:
  Group stars{this, "stars"};
  Group line{this, "line"};
  Label titleText{this, "titleText"};
  Tween reveal;
};

// Lights up the stars of this pattern one after the other, and then its lines and its name.
void XingXiangItemUI::Show(const Callback<>& whenOver) {
  Object().SetActive(true);
  reveal.Stop();
  for (SceneObject* star : stars.Object().Children()) star->SetAlpha(0);
  line.Object().SetAlpha(0);
  titleText.Object().SetAlpha(0);
  Sequence sequence(this);
  for (SceneObject* star : stars.Object().Children()) sequence.Append(FadeTo(*star, 1, 0.2f));
  sequence.Wait(1).Append(FadeTo(line, 1, 1)).Append(FadeTo(titleText, 1, 1));
  if (whenOver) sequence.Call(whenOver);
  reveal = sequence;
}

constexpr const char* verses[] = {
    "你也是一个人吗？\n好巧，我也是，\n不过也没什么不好呢~",
    "当年我们也是三个人\n如今你们在哪里？\n我想你们。",
    "我的路在哪里\n天下之大，\n何处能容我？\n值得吗？\n值得。",
    "如果能重来一次\n或许我会变得更好\n但是没有如果\n我也不会后悔\n这样就挺好的",
    "仙路漫漫\n何处是终点？\n传说中的仙人，\n真的存在吗？\n我不想就此老死。",
    "我不会后退\n哪怕前方是万丈深渊\n我别无选择，\n更不会再次逃避。"};
constexpr const char* fullVerse =
    "今天\n我好像看见她了\n不过又有点不像\n我记得她是个笑颜如花的女生啊";

void TellFinds(const std::vector<ItemInfo>& items) {
  MessageManger::ShowInventory(items);
  if (items.empty()) MessageManger::Show("今日随缘所得已尽");
}

// The panel with the night sky, which two players watch together.
class GuanXingPanel final : public BaseUI {
  void OnShow(Any param1, Any, Args) override;
  std::string LooksOfOther(int sex) const;
  void ShowPeople();
  void ShowNames() const;
  void ShowPatterns();
  void ShowText();
  void OnButton_backBtnClick() {
    if (night.sendKey == Player().actorKey()) TellFinds(night.Items);
    BaseUI::Hide();
  }

  Image left{this, "left/photo"};
  Image right{this, "right/photo"};
  Label Text_name01{this, "left/name"};
  Label Text_name02{this, "right/name"};
  std::vector<Nested<XingXiangItemUI>> listItem;
  Label Text_desc{this, "Text_desc"};
  Button Button_backBtn{this, "backBtn", &GuanXingPanel::OnButton_backBtnClick, "离开"};

  TocResponseInviteGuanXing night;  // who watches the stars, what they see, and what they find
  Typewriter writer;

  void OnCreate() override {
    for (int pattern = 1; pattern <= patternCount; ++pattern)
      listItem.emplace_back(this, fmt::format("sky/pattern{}", pattern));
  }
};

// The dreamer, an NPC, always accepts. The server doesn't send her answer, so this creates it.
TocResponseInviteGuanXing AnswerOfDreamer(const TocResqInviteGuanXing& invitation) {
  return {.type = invitation.type,
          .key = invitation.key,
          .sendKey = invitation.sendKey,
          .name = invitation.name.empty() ? dreamerName : invitation.name,
          .sendName = invitation.sendName,
          .param = invitation.param,
          .Items = invitation.Items,
          .sex = sexOfDemons,
          .sendSex = Player().sexIndex};
}

// A guest has accepted an invitation to watch the stars, and `param1` is his answer. Only the
// dreamer, an NPC, sends none. If she was invited, `param1` is the invitation itself.
void GuanXingPanel::OnShow(Any param1, Any, Args) {
  const auto* invitation = std::any_cast<TocResqInviteGuanXing>(&param1);
  night = invitation ? AnswerOfDreamer(*invitation) : Param<TocResponseInviteGuanXing>(param1);
  writer.LeaveTypeWriter();
  Text_desc.SetText("");
  Button_backBtn.SetActive(false);
  ShowPeople();
  ShowNames();
  ShowPatterns();
}

// Returns how the one looks who watches the stars with the player. Of other players, the server
// only tells the sex. So they wear a costume in which they don't look like the player.
std::string GuanXingPanel::LooksOfOther(int sex) const {
  if (night.type == Dreamer) return dreamerName;
  constexpr int scholar = 1001;  // a costume
  const std::string asScholar = Portrait::Looks(scholar, sex);
  const bool isLikePlayer = asScholar == Portrait::LooksOfPlayer();
  return isLikePlayer ? Portrait::Looks(ShizhuangItem::standard, sex) : asScholar;
}

// Shows both players. The one who was invited sits on the right and points at the stars.
void GuanXingPanel::ShowPeople() {
  const bool hasAsked = night.sendKey == Player().actorKey();
  const std::string player = Portrait::LooksOfPlayer();
  const std::string other = LooksOfOther(hasAsked ? night.sex : night.sendSex);
  left.SetPicture("stargazer " + (hasAsked ? player : other));
  right.SetPicture("pointing-stargazer " + (hasAsked ? other : player));
}

// Lights up one pattern of stars, or all of them, and then writes the verse.
void GuanXingPanel::ShowPatterns() {
  const int chosen = night.param;
  const bool showsAll = chosen == Stars::allPatterns;
  for (const auto& item : listItem) {
    item.SetActive(false);
    item.Object().SetScale(showsAll ? 1 : 1.5f);  // a single pattern is shown larger
  }
  const Callback<> writeVerse(this, &GuanXingPanel::ShowText);
  if (!showsAll)
    return listItem.at(size_t(std::clamp(chosen, 0, patternCount - 1)))->Show(writeVerse);
  // The verse is written only once, so only the last pattern begins it.
  for (const auto& item : listItem)
    item->Show(&item == &listItem.back() ? writeVerse : Callback<>());
}

// Shows the names of both players. They begin with the players' servers if these can differ.
void GuanXingPanel::ShowNames() const {
  const auto name = [&](const std::string& key, const std::string& who) {
    const std::string server =
        night.type == AllServers ? fmt::format("s{}.", ToolManager::GetServerID(key)) : "";
    return server + PlayerName(who);
  };
  Text_name01.SetText(name(night.sendKey, night.sendName));
  Text_name02.SetText(name(night.key, night.name));
}

void GuanXingPanel::ShowText() {
  const char* verse =
      night.param == allPatterns ? fullVerse : verses[std::clamp(night.param, 0, patternCount - 1)];
  writer.EnterTypeWriter(Text_desc, verse, {this, [this] { Button_backBtn.SetActive(true); }});
}

// Posts a message in the world chat that invites any player to watch the stars. If one taps it, his
// client accepts the invitation. For this it reads the numbers in braces, in this order.
void PostInChat(const TocResqInviteGuanXing& call) {
  const bool isFar = call.type == AllServers;
  const std::string text =
      TextManager::SetColor(PlayerName(call.sendName) + "邀请你一起前往观星台观星",
                            ColorMySelf::Green) +
      (isFar ? "（跨服）" : "");
  Model()
      .CTosTextInfos(VQTEXTINFOTYPE_WORLD, text, /*receiveActorID=*/0, ChatLine::StarsCall, isFar,
                     {call.reqID, call.type, ToolManager::GetServerID(call.sendKey),
                      Player().actorID, call.rateGuanXIng})
      .Then({&Model(), [] { MessageManger::Show("消息发送成功！"); }});
}

}  // namespace

// The server confirms the player's invitation to watch the stars, or passes on somebody else's.
void LogicModel::STocResqInviteGuanXing(const TocResqInviteGuanXing& reply) {
  const bool isOwn = reply.sendKey == Player().actorKey();
  if (isOwn && !reply.bSuccess) return;  // a toast has already said why
  // With AllServers but without bSuccess, somebody from another server invites only this player.
  const bool isForAll = reply.type == OwnServer || (reply.type == AllServers && reply.bSuccess);
  const bool isForOnePlayer = !isForAll && reply.type != Dreamer;
  // The panel for inviting stays open: if the guest declines, the player can choose another one.
  if (isOwn && isForOnePlayer) return MessageManger::Show("发送邀请成功");
  if (isForAll) {
    PostInChat(reply);
  } else if (reply.type == Dreamer) {  // an NPC, who accepts at once, so the night sky opens
    if (HasPlayerLeft()) return TellFinds(reply.Items);  // it would disturb him on another page
    MyLauncher::BaseCreatorShow("GuanXingPanel", reply);
  } else {  // somebody else invites this player
    SureDialoguePanel::Show("观星邀请", PlayerName(reply.sendName) + "邀请你一起观星，是否接受？",
                            "GuanXingYaoQing", {.obj = reply});
  }
  MyLauncher::HideUi("GuanXingYaoQingPanel");  // the panel for inviting
}

// A player has answered an invitation to watch the stars. Both get this message.
void LogicModel::STocResponseInviteGuanXing(const TocResponseInviteGuanXing& reply) {
  const bool hasAsked = reply.sendKey == Player().actorKey();
  if (!reply.agree)
    return MessageManger::Show(hasAsked ? "对方拒绝你的邀请" : "你拒绝了对方的邀请");
  // In a ruin, the night sky would disturb the one who has asked. So he only reads what he finds.
  const bool isInRuin = Player().TilePlayerPosInfo.enterYiJiID != 0;
  if (hasAsked && isInRuin) return TellFinds(reply.Items);
  if (HasPlayerLeft()) return;  // the guest has gone to another page since his answer
  MyLauncher::BaseCreatorShow("GuanXingPanel", reply);  // the night sky
}

void RegisterStars() {
  MyLauncher::Add<GuanXingYaoQingPanel>("GuanXingYaoQingPanel", "观星台");
  MyLauncher::Add<HaoYouYaoQingPanel>("HaoYouYaoQingPanel", "邀请好友");
  MyLauncher::Add<GuanXingPanel>("GuanXingPanel", "观星");
}
