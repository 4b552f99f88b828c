// The palaces in the immortal worlds. Players fight each other to become a palace's lord.

#include "config/worldmap.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "features/combat/Fights.h"
#include "features/contests/contests.h"
#include "features/map/mapplaces.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "protocol/friends.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "rules/realms.h"
#include "rules/years.h"
#include "ui/BaseUI.h"
#include "ui/NumberInput.h"
#include "ui/PlayerLine.h"
#include "ui/Rows.h"
#include "ui/SetAllActive.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using Post = Shared<GameServerMessage::XianZhiInfo>;

using namespace PostLevel;
using namespace PostOp;

Request Ask(PostOp::Type what, std::vector<int32_t> params = {}) {
  return Model().CtosXianZhiOP(Player().actorID, what, std::move(params));
}

std::string PortraitOf(const GameServerMessage::XianZhiInfo& post) {
  return "head " + PlayerInfoForSocket::GetSexIndexIconName(post.shizhuangID, post.sexID);
}

// Returns the title of an office, such as 青华宫左护法 (left guardian of that palace).
std::string TitleOf(const GameServerMessage::XianZhiInfo& post) {
  const CastleData* palace = Tables().castleData.Find(post.gongdianID);
  const WorldMapData* realm = palace ? Tables().worldMapDatas.Find(palace->worldmapID) : nullptr;
  const std::string name = palace ? palace->name : "";
  switch (post.lv) {
    case LordOfCourt:
      return "天庭之主";
    case LordOfWorld:
      return (realm ? realm->mapName : "") + "主";
    case LordOfPalace:
      return name + "主";
    case LeftGuardian:
      return name + "左护法";
    case RightGuardian:
      return name + "右护法";
    default:
      return "";
  }
}

// Returns the lord of a palace, or nullptr if there is none or the server hasn't sent him yet.
Post HolderOf(int palace) {
  const CastleData* row = Tables().castleData.Find(palace);
  const auto lords = Player().XianZhiInfos.find(row ? row->worldmapID : 0);
  return lords == Player().XianZhiInfos.end() ? nullptr : Find(lords->second, palace);
}

bool IsOwn(const Post& post) {
  return post && post->actorID == Player().actorID;
}

constexpr PropCouple todaysPay{payTakenToday};

std::string WhyNoPay() {
  return Player().ValueOf(todaysPay) ? "今日俸禄已领取" : "";
}
void AskForPay() {
  Ask(TakePay).ShowMask();
}

void AskToResign() {
  SureDialoguePanel::Show("退职", "确定退职吗？", {&Model(), [] {
                                                     if (Player().MyXianZhiInfo)
                                                       Ask(Resign).ShowMask();
                                                   }});
}

// A card that shows the lord of a palace or one of his guardians.
class XianZhiItem final : public Component {
 public:
  void SetInfo(const CastleData& palace, const Post& post, const Post& higher, int place);

 private:
  void ShowHolder();
  void ShowVacant();
  void SetButton(const std::string& caption, Callback<> onTap, const std::string& why = "") {
    chifengBtn.SetActive(true);
    chifengBtn.SetText(caption);
    action = std::move(onTap);
    hindrance = why;
  }
  std::string WhyNoAppointment() const {
    if (!superior) return "操作失败";
    if (!IsOwn(superior)) return "权限不足";
    return castle->IsGiven() ? "" : "当前仙职，无法被敕封";
  }
  std::string WhyNoFight() const;
  void OnTap() { MyLauncher::BaseCreatorShow("XianZhiPanel", 3, castle->id); }
  void OnChiFengBtnClick() { MyLauncher::BaseCreatorShow("ChiFengIDPanel", pos, castle->id); }
  void OnFightBtnClick();
  void OnCheXiaoBtnClick() { Ask(Dismiss, {0, holder->actorID}).ShowMask(); }

  Image icon{this, "icon"};
  Label playerName{this, "playerName"};
  Button card{this, "", &XianZhiItem::OnTap};
  Button chifengBtn{this, "keys/chifengBtn", [this] { action(); }, "敕封",
                    [this] { return hindrance; }};
  Button tuizhiBtn{this, "keys/tuizhiBtn", [] { AskToResign(); }, "退职"};

  const CastleData* castle = nullptr;
  Post holder, superior;  // who holds the office on this card, and who holds the next higher one
  int pos = 0;
  Callback<> action;
  std::string hindrance;
};

// Shows a palace's lord (`place` 0) or guardian (1 or 2). `higher` holds the next higher office.
void XianZhiItem::SetInfo(const CastleData& palace, const Post& post, const Post& higher,
                          int place) {
  castle = &palace;
  holder = post;
  superior = higher;
  pos = place;
  chifengBtn.SetActive(false);
  tuizhiBtn.SetActive(IsOwn(holder));
  if (holder) return ShowHolder();
  ShowVacant();
}

// Shows who holds the office. The player can take his own pay, dismiss whom he has appointed, or
// challenge the lord of a palace for which players fight. Otherwise the button stays hidden.
void XianZhiItem::ShowHolder() {
  icon.SetPicture(PortraitOf(*holder));
  playerName.SetText("{}\n·\n{}", TitleOf(*holder), PlayerName(holder->name));
  const bool isLord = holder->lv < LeftGuardian;  // higher offices have lower numbers
  const bool isByAppointment = castle->IsGiven();
  if (IsOwn(holder))
    SetButton("领取俸禄", {this, AskForPay}, WhyNoPay());
  else if (isByAppointment && IsOwn(superior))
    SetButton("撤销", {this, &XianZhiItem::OnCheXiaoBtnClick});
  else if (!isByAppointment && isLord)
    SetButton("挑战", {this, &XianZhiItem::OnFightBtnClick}, WhyNoFight());
}

// Shows a vacant office. A higher lord gives some palaces away. The others are free for the player.
void XianZhiItem::ShowVacant() {
  constexpr const char* titles[] = {"主", "左护法", "右护法"};
  icon.SetPicture("slot hero");
  playerName.SetText("{}{}\n·\n空缺", castle->name, titles[pos]);
  const bool isGuardian = pos != 0;  // players can neither claim nor give such an office
  const WorldMapData* realm = Tables().worldMapDatas.Find(castle->worldmapID);
  // The button that claims the main palace stands above the cards.
  const bool isMain = realm && realm->major == castle->id;
  if (isGuardian || isMain) return;
  if (castle->IsGiven())
    SetButton("敕封", {this, &XianZhiItem::OnChiFengBtnClick}, WhyNoAppointment());
  else
    SetButton("入主", {this, &XianZhiItem::OnFightBtnClick}, WhyNoFight());
}

std::string XianZhiItem::WhyNoFight() const {
  if (Player().MyXianZhiInfo) return "您已有仙职";
  if (castle->IsGiven()) return "当前仙职属于敕封职位";
  const auto place = Player().GetCastleInfo(castle->id);
  return place ? WhyLocked(*place) : "";
}

// Fights the lord of a palace for his office.
void ChallengeLord(const GameServerMessage::XianZhiInfo& lord) {
  if (!Fights::Start(
          {.manner = CombatManner::MenpaiDiweiPk, .text = "准备争夺仙职", .opponent = lord.name}))
    return;
  MyLauncher::HideUi("XianZhiPanel");
  Model()
      .CTosZhiWeiFight(lord.actorID, /*type=*/0, /*isNpc=*/false, PostFight::OfPalaces)
      .ShowMask();
}

void XianZhiItem::OnFightBtnClick() {
  if (holder)
    ChallengeLord(*holder);
  else
    Ask(Settle, {castle->id}).ShowMask();
}

// The page with the palaces of an immortal world and their lords.
class XianZhiPanel final : public BaseUI {
  enum View { OfRealm = 2, OfPalace };

  void OnCreate() override { UpdateOn({PlayerChange::Castles, todaysPay}); }
  void OnShow(Any view, Any palace, Args) override;
  void OnUpdateShow(Any, Args) override;
  void ShowOwnPost();
  void ShowHead(const WorldMapData& realm);
  void ShowHeadButton();
  void ShowVacantHead(const WorldMapData& realm);
  void ShowPalaces(const WorldMapData& realm);
  void ShowGuardians();
  void SetHeadButton(const std::string& caption, Callback<> onTap) {
    headBtn.SetText(caption);
    action = std::move(onTap);
  }
  std::string WhyNoAction() const;  // for the button at the top of the page
  void OnTiaoZhanClick() {
    if (!_info) return MessageManger::Show("无人入驻此仙职，无法挑战");
    ChallengeLord(*_info);
  }
  void OnRuZhuBtnClick() {
    const int major = Tables().worldMapDatas[Player().newworldID].major;
    if (HolderOf(major)) return MessageManger::Show("请先击败当前仙职玩家");
    Ask(Settle, {major}).ShowMask();
  }

  Image icon{this, "GameObject/bg/#icon"};
  Label name{this, "GameObject/bg/#bag/#name"};
  Label jingjie{this, "GameObject/bg/#jingjie"};
  Label daohang{this, "GameObject/bg/#daohang"};
  Button leave{this, "GameObject/bg/keys/#leave", [] { AskToResign(); }, "退职"};
  Button headBtn{this, "GameObject/bg/keys/#rewardBtn", [this] { action(); }, "挑战",
                 &XianZhiPanel::WhyNoAction};
  Button closeBtn{this, "GameObject/#closeBtn", [this] { Show(int{OfRealm}); }, "返回仙境"};
  Rows<XianZhiItem> palaces{this, "palaces", 3};
  Rows<XianZhiItem> guardians{this, "guardians", 2};
  Group MyGo{this, "MyGo"};
  Label MyXianZhi{this, "MyGo/#MyXianZhi"};
  Button MyFengLu{this, "MyGo/#MyFengLu", [] { AskForPay(); }, "领取俸禄", WhyNoPay};
  Button tuizhi{this, "MyGo/#tuizhi", [] { AskToResign(); }, "退职"};
  Group Hint{this, "Hint"};
  Button backBtn{this, "Bg/backBtn", [this] { Hide(); }};

  int xianJieVip = OfRealm;
  const CastleData* castle = nullptr;  // the palace that is shown with its guardians
  Post _info;                          // who is shown at the top of the page
  Callback<> action;
};

void XianZhiPanel::OnShow(Any view, Any palace, Args) {
  xianJieVip = Param<int>(view, OfRealm);
  castle = Tables().castleData.Find(Param<int>(palace));
  if (!castle) xianJieVip = OfRealm;
  OnUpdateShow({}, {});
}

// Shows who holds the offices of the whole world (OfRealm) or of a single palace (OfPalace). Until
// the server has sent them, shows only the player's own office.
void XianZhiPanel::OnUpdateShow(Any, Args) {
  ShowOwnPost();
  const bool isOfPalace = xianJieVip == OfPalace;
  closeBtn.SetActive(isOfPalace);
  const WorldMapData* realm = Tables().worldMapDatas.Find(Player().newworldID);
  const bool isKnown = realm && Player().XianZhiInfos.contains(realm->id);
  if (!isKnown) return SetAllActive({&palaces, &guardians, &headBtn, &leave}, false);
  _info = HolderOf(isOfPalace ? castle->id : realm->major);  // major: the world lord's palace
  ShowHead(*realm);
  palaces.SetActive(!isOfPalace);
  guardians.SetActive(isOfPalace);
  if (isOfPalace) return ShowGuardians();
  ShowPalaces(*realm);
}

void XianZhiPanel::ShowOwnPost() {
  const Post& own = Player().MyXianZhiInfo;
  MyGo.SetActive(bool(own));
  Hint.SetActive(!own);
  if (own) MyXianZhi.SetText("{}·{}", TitleOf(*own), PlayerName(own->name));
}

// Shows the lord of this world, or of the chosen palace, at the top of the page.
void XianZhiPanel::ShowHead(const WorldMapData& realm) {
  icon.SetPicture(_info ? PortraitOf(*_info) : "slot hero");
  leave.SetActive(IsOwn(_info));
  if (!_info) return ShowVacantHead(realm);
  const CastleData* palace = Tables().castleData.Find(_info->gongdianID);
  name.SetText("{}主 {}", palace ? palace->name : "", PlayerName(_info->name));
  jingjie.SetText("境界：" + ToolManager::RealmName(_info->jingJieLv));
  daohang.SetText("道行：{}载",
                  (Main::_instance->GetCurrentTime() - _info->chushengTime) / secondsPerYear);
  ShowHeadButton();
}

// The player gets his pay with this button if he is the lord at the top of the page. Otherwise he
// challenges the lord of the world with it. The lords of palaces have such a button on their cards.
void XianZhiPanel::ShowHeadButton() {
  const bool isOwnOffice = IsOwn(_info), isPageOfWorld = xianJieVip == OfRealm;
  headBtn.SetActive(isOwnOffice || isPageOfWorld);
  if (isOwnOffice) return SetHeadButton("领取俸禄", {this, AskForPay});
  SetHeadButton("挑战", {this, &XianZhiPanel::OnTiaoZhanClick});
}

// Shows that this world, or the chosen palace, has no lord.
void XianZhiPanel::ShowVacantHead(const WorldMapData& realm) {
  name.SetText("{}主：空缺", xianJieVip == OfPalace ? castle->name : realm.mapName);
  jingjie.SetText("境界：空");
  daohang.SetText("道行：空");
  // This button makes the player lord of the whole world, so the page of a palace doesn't have it.
  headBtn.SetActive(xianJieVip == OfRealm);
  SetHeadButton("入主仙位", {this, &XianZhiPanel::OnRuZhuBtnClick});
}

void XianZhiPanel::ShowPalaces(const WorldMapData& realm) {
  constexpr int placeOfLord = 0;
  palaces.Fill(realm.gongdianIDs, [this](XianZhiItem& item, int palace) {
    item.SetInfo(Tables().castleData[palace], HolderOf(palace), _info, placeOfLord);
  });
}

// Shows the left and the right guardian of the chosen palace.
void XianZhiPanel::ShowGuardians() {
  const auto known = Player().xianzhiHufaInfos.find(castle->id);
  std::vector<Post> pair(2);
  if (known != Player().xianzhiHufaInfos.end()) pair = known->second;
  guardians.Fill(std::array{1, 2}, [&](XianZhiItem& item, int place) {
    item.SetInfo(*castle, pair.at(size_t(place) - 1), _info, place);
  });
}

std::string XianZhiPanel::WhyNoAction() const {
  if (IsOwn(_info)) return WhyNoPay();
  if (!Player().MyXianZhiInfo) return "";
  return _info ? "你已经拥有有仙职，无法挑战" : "您已有仙职";
}

// The panel where the lord of a world appoints another player as lord of a palace.
class ChiFengIDPanel final : public BaseUI {
  void OnCreate() override {
    InputField.OnChange({this, [this](const std::string&) { ShowReady(); }});
  }
  // Asks to whom the player gives an office. He types an id, or chooses an immortal friend.
  void OnShow(Any place, Any palace, Args) override {
    pos = Param<int>(place);
    castID = Param<int>(palace);
    SetID("");
    std::vector<Shared<FriendInfo>> immortals;
    for (const auto& [id, info] : Player().friendInfoDic)
      if (info->jingjielv > lastMortalRealm) immortals.push_back(info);
    friends.Fill(immortals, [this](PlayerLine& line, const Shared<FriendInfo>& info) {
      line.ShowFriend(*info);
      line.SetButton(/*number=*/1, "选择",
                     {this, [this, id = info->actorID] { SetID(std::to_string(id)); }});
    });
    orText.SetActive(!immortals.empty());
  }
  void SetID(std::string id) {
    InputField.SetText(std::move(id));
    ShowReady();
  }
  bool IsWhole() const {
    constexpr size_t digits = 7;
    return InputField.GetText().size() == digits;
  }
  void ShowReady() { Button_sureBtn.SetReady(IsWhole()); }
  void OnButton_sureBtnClick() {
    if (!IsWhole()) return;
    if (const auto id = InputField.Read("", "ID只能是纯数字"))
      Ask(Appoint, {pos, *id, castID}).ShowMask();
  }

  Label Text_tileName{this, "#tileName"};
  NumberInput InputField{this, "#InputField", &ChiFengIDPanel::OnButton_sureBtnClick,
                         "请输入对方的ID"};
  Button Button_sureBtn{this, "#sureBtn", &ChiFengIDPanel::OnButton_sureBtnClick, "敕封"};
  Label orText{this, "or"};
  Rows<PlayerLine> friends{this, "list"};  // without mortals, who can't hold a palace
  Button Button_closeBtn{this, "#closeBtn", [this] { Hide(); }};

  int pos = 0, castID = 0;
};

// Called when somebody else has appointed or dismissed the lord of a palace. If the player is this
// lord, he loses his office or is congratulated. His new office comes in a message of its own.
void OnDecreeOfOther(const TocXianZhiOP& reply) {
  enum { Place, Person, Palace };
  const std::vector<int32_t>& params = reply.params;
  if (params.size() <= Person || params[Person] != Player().actorID) return;
  if (reply.type == Dismiss) return PlayerInfoForSocket::_instance->MyXianZhiInfo.reset();
  if (params.size() <= Palace) return;
  if (const CastleData* palace = Tables().castleData.Find(params[Palace]))
    MessageManger::Show("恭喜你，成为" + palace->name + "主");
}

// Saves the player's own office, or forgets it if `post` says that somebody else holds it now.
void KeepOwn(const Post& post) {
  Post& own = PlayerInfoForSocket::_instance->MyXianZhiInfo;
  const bool isHisOffice = own && own->gongdianID == post->gongdianID && own->lv == post->lv;
  if (IsOwn(post))
    own = post;
  else if (isHisOffice)
    own.reset();
}

void ForgetOwnPostIn(int world) {
  Post& own = PlayerInfoForSocket::_instance->MyXianZhiInfo;
  const CastleData* palace = own ? Tables().castleData.Find(own->gongdianID) : nullptr;
  if (palace && palace->worldmapID == world) own.reset();
}

// Saves who holds an office in a palace of this world.
void Keep(const GameServerMessage::XianZhiInfo& info, int world) {
  auto& player = *PlayerInfoForSocket::_instance;
  const Post post = std::make_shared<GameServerMessage::XianZhiInfo>(info);
  KeepOwn(post);
  // A world's page shows the lords of its palaces, and a palace's page shows its guardians.
  if (info.lv == LordOfWorld || info.lv == LordOfPalace)
    player.XianZhiInfos[world][info.gongdianID] = post;
  if (info.lv == LeftGuardian || info.lv == RightGuardian) {
    std::vector<Post>& guardians = player.xianzhiHufaInfos[info.gongdianID];
    guardians.resize(2);  // the left and the right one; either office can be vacant
    guardians[info.lv == LeftGuardian ? 0 : 1] = post;
  }
}

// Says that the server has done what the player asked for.
void ConfirmOwnAction(const TocXianZhiOP& reply) {
  if (reply.type == TakePay) {
    MessageManger::Show("领取俸禄成功");
    MessageManger::ShowInventory(reply.items);
  } else if (reply.type == Resign) {
    PlayerInfoForSocket::_instance->MyXianZhiInfo.reset();
    MessageManger::Show("退出职位成功");
  } else if (reply.type == Appoint) {
    MessageManger::Show("敕封成功");
    MyLauncher::HideUi("ChiFengIDPanel");
  } else if (reply.type == Dismiss) {
    MessageManger::Show("撤销成功");
  }
}

}  // namespace

// Saves who holds the offices in one of the immortal worlds.
void LogicModel::STocUpdateXianZhiInfos(const TocUpdateXianZhiInfos& reply) {
  auto& player = *PlayerInfoForSocket::_instance;
  const int world = reply.worldMapID;
  if (reply.updateType == PostNews::Anew) {
    player.XianZhiInfos.clear();
    player.xianzhiHufaInfos.clear();
  }
  // The first message about a world lists everybody who has an office there. If the player is still
  // among them, Keep saves his office again.
  if (!player.XianZhiInfos.contains(world)) ForgetOwnPostIn(world);
  player.XianZhiInfos.try_emplace(world);  // it is known now, even if nobody has an office there
  for (const GameServerMessage::XianZhiInfo& info : reply.infos) Keep(info, world);
  Notifier::Notify(PlayerChange::Castles);
}

// An office of the immortal worlds has been given, taken away or left, or its holder has got his
// pay. Players whom somebody else has appointed or dismissed get this message, too.
void LogicModel::STocXianZhiOP(const TocXianZhiOP& reply) {
  if (!reply.isSuccess) return MessageManger::Show("仙职功能操作错误");
  const bool isDecree = reply.type == Appoint || reply.type == Dismiss;
  const int decreedBy = reply.id;
  if (isDecree && decreedBy != Player().actorID)
    OnDecreeOfOther(reply);
  else
    ConfirmOwnAction(reply);
  Notifier::Notify(PlayerChange::Castles);  // the pages with palaces also show their lords
}

void RegisterPalacePosts() {
  MyLauncher::Add<XianZhiPanel>("XianZhiPanel", "仙职");
  MyLauncher::Add<ChiFengIDPanel>("ChiFengIDPanel", "敕封");
}
