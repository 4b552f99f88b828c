// The panels for masters and pupils, with lessons, gifts and the dismissal of pupils.

#include "config/guide.h"
#include "config/vip.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "core/words.h"
#include "features/bonds/bonds.h"
#include "features/bonds/logs.h"
#include "features/bonds/shitu.h"
#include "features/bosses/attack.h"
#include "features/cultivation/Portrait.h"
#include "features/guide/YinDaoManager.h"
#include "features/welfare/GetTreasureItemUI.h"
#include "features/welfare/chests.h"
#include "player/LocalCacheData.h"
#include "player/terms.h"
#include "protocol/friends.h"
#include "rules/mentors.h"
#include "ui/CatchesUp.h"
#include "ui/HelpPanel.h"
#include "ui/PlayerLine.h"
#include "ui/RedDotRegister.h"
#include "ui/Rows.h"
#include "ui/SetAllActive.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns the question before the player leaves his master or pupil. He pays only if the other one
// has logged in during the last days.
std::string PriceOfParting(const char* who, int lastSeen) {
  const int secondsAway = Main::_instance->GetCurrentTime() - lastSeen;
  const std::string days = Numeral(daysUntilFreeParting);
  return secondsAway >= daysUntilFreeParting * 24 * 3600
             ? fmt::format("你的{}{}天没有上线了，可免费解除师徒关系？", who, days)
             : fmt::format("你的{}近{}天有上线过，如果单方面解除，需要花费{}灵石，是否愿意？", who,
                           days, partingPrice);
}

std::string WhyNoMaster() {
  return HasMaster() ? "" : "暂无师傅";
}

// --- The master and the pupils of any player ---

TocGetActorShiTuInfo lastTold;

// Requests the master and the pupils of a player. If the player has asked about two people,
// `lastTold` may contain the reply about the other one, so this checks whom it is about.
void AskForSchool(int actorID, const Callback<const TocGetActorShiTuInfo&>& whoAsked) {
  const auto passOn = [=] {
    if (lastTold.selfInfo && lastTold.selfInfo->actorID == actorID) whoAsked(lastTold);
  };
  Model().CTosGetActorShiTuInfo(actorID).Then({&Model(), passOn});
}

// --- Dismissing a pupil ---

class JieChuShiTuPanel final : public SinglePanel<JieChuShiTuPanel> {
 public:
  void UpdateShow() override;
  void ForgetInput() { inputField.SetText(""); }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::ShiTu}); }
  void OnBtnClick();
  void DealJieChu(const TocGetActorShiTuInfo& pupil) {
    if (!IsShown()) return;
    SureDialoguePanel::Show("解除关系", PriceOfParting("徒弟", pupil.selfLogoutTime), "jiechushitu",
                            {.args = {pupil.selfInfo->actorID, Player().actorID}});
  }

  Label text{this, "text"};
  Input inputField{this, "inputField", &JieChuShiTuPanel::OnBtnClick, "请输入徒弟ID"};
  Button sureBtnClick{this, "sureBtnClick", &JieChuShiTuPanel::OnBtnClick, "确定"};
};

void JieChuShiTuPanel::UpdateShow() {
  std::string list;
  if (const auto school = SchoolOfPlayer())
    for (const ShiTuInfo& pupil : school->tudiInfo)
      list += fmt::format("{}:{}  ", PlayerName(pupil.name), pupil.actorID);
  text.SetText(list);
}

// Asks whether to dismiss the pupil whose id the player has typed.
void JieChuShiTuPanel::OnBtnClick() {
  const std::string& typed = inputField.GetText();
  if (typed.empty()) return MessageManger::Show("徒弟ID不能为空！");
  // Shows a toast if the text is too long or contains signs. Letters get another toast below.
  if (!ToolManager::FnIsDigitOrLetter(typed, /*iMinLong=*/0, /*iMaxLong=*/8, "徒弟ID")) return;
  const auto id = ReadWhole(typed);
  if (!id) return MessageManger::Show("输入内容非法只能输入数字！");
  if (*id <= 0) return MessageManger::Show("徒弟ID不能为0！");
  const auto school = SchoolOfPlayer();
  if (!school || !std::ranges::count(school->tudiInfo, *id, &ShiTuInfo::actorID))
    return MessageManger::Show("他不是你的弟子");
  AskForSchool(*id, {this, &JieChuShiTuPanel::DealJieChu});
}

// --- The gifts that a pupil gets at certain levels ---

class TanKuangLibaoPanel final : public SinglePanel<TanKuangLibaoPanel> {
 public:
  void UpdateShow() override {
    rows.Fill(ChestsOf([](const GetTreasure& chest) {
                return chest.getTreaSureType == GetTreasureType::ShituTreasure;
              }),
              [](GetTreasureItemUI& row, const GetTreasure* chest) { row.SetItemData(*chest); });
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Chests, PlayerChange::Level}); }

  Rows<GetTreasureItemUI> rows{this, "list"};
};

// --- The daily lesson ---

class ShouYePanel final : public SinglePanel<ShouYePanel> {
 public:
  void UpdateShow() override {
    const bool isDone = HasMaster() && Player().shiTuMoBaiTimes != 0;
    qiandaoBtn.SetText(isDone ? "已研习" : "研习");
    seal.SetPicture(isDone ? "medallion" : "red-medallion");
    master.SetPicture(PictureOfMaster());
    pupil.SetPicture("listener " + Portrait::LooksOfPlayer());
  }

 private:
  void OnCreate() override { UpdateOn({VQPROPTYPE_SHITUMOBAITIMES, PlayerChange::ShiTu}); }
  static std::string PictureOfMaster() {
    if (!HasMaster()) return "drawing places/free-seat";
    const ShiTuInfo& shifu = *SchoolOfPlayer()->shifuInfo;
    return "meditating " + Portrait::Looks(shifu.shizhuangID, shifu.sex);
  }
  static void OnQiandaoBtnClick() { Model().CTosShiTuMoBai().ShowMask(); }
  static std::string WhyNoLesson() {
    if (!HasMaster()) return WhyNoMaster();
    return Player().shiTuMoBaiTimes ? "今日已研习" : "";
  }

  Button qiandaoBtn{this, "qiandaoBtn", &ShouYePanel::OnQiandaoBtnClick, "", WhyNoLesson};
  Image seal{this, "qiandaoBtn"};
  Image master{this, "master"};
  Image pupil{this, "pupil"};  // the player, who listens to his master
};

// --- The overview ---

// Shows the player's master and fellow pupils, and on a second tab his own pupils.
class ShiTuPanel final : public SinglePanel<ShiTuPanel>, public CatchesUp {
 public:
  void Show() override;
  void UpdateShow() override;
  void Refresh();  // Requests the master's current data.

 private:
  enum View { Shimen, Tudi };

  void OnCreate() override {
    UpdateOn({PlayerChange::ShiTu, VQPROPTYPE_SHIDE});
    shoutuBtn.SetReady(false);  // pupils are invited from their profiles, not here
  }
  void CatchUp() override { Refresh(); }
  void UpdateShowGetServerShifuInfo(const TocGetActorShiTuInfo& reply) {
    masterSchool = reply;
    UpdateShow();
  }
  void UpdateShimen();
  void UpdateShow02();
  void UpdateShowScrollView(std::vector<ShiTuInfo> list, bool isMeShifu);

  void OnCardClick();
  static void ShowGifts() { MyLauncher::Show("TanKuangLibaoPanel"); }
  static std::string WhyNoBoss() {
    if (!HasMaster()) return WhyNoMaster();
    return Player().shituBossIndex >= bossesOfPupils ? "师徒首领已全部击败" : "";
  }
  static std::string WhyNoGraduation() {
    return MainLevel() < levelToGraduate ? fmt::format("等级不足{}，无法出师！", levelToGraduate)
                                         : WhyNoMaster();
  }
  void OnChushiBtnClick();
  void OnTudiJiechuBtnClick();
  void ShowEvents();

  Choice tabs{this, {{"menu/menuBtn01", "师门"}, {"menu/menuBtn02", "徒弟"}}, &ShiTuPanel::Refresh};
  Image tips02{this, "menu/menuBtn02/tips"};
  Button shifuBtn{this, "shifuInfoBg", &ShiTuPanel::OnCardClick};
  Image icon{this, "shifuInfoBg/icon"};
  Label nameText{this, "shifuInfoBg/nameText"};
  Label lvText{this, "shifuInfoBg/lvText"};
  Label mingshiLvText{this, "shifuInfoBg/mingshiLvText"};
  Label tudiNumText{this, "shifuInfoBg/tudiNumText"};
  Label taoliNumText{this, "shifuInfoBg/taoliNumText"};
  Rows<PlayerLine> list{this, "list"};
  Label none{this, "none"};

  Group panel_shimen{this, "panelForShimen"};
  Button meirishouyeBtn{this, "panelForShimen/BtnList/meirishouyeBtn",
                        [] { MyLauncher::Show("ShouyePanel"); }, "每日授业"};
  Button shengjilibaoBtn{this, "panelForShimen/BtnList/shengjilibaoBtn", ShowGifts, "升级礼包",
                         WhyNoMaster};
  Button chushiBtn{this, "panelForShimen/BtnList/chushiBtn", &ShiTuPanel::OnChushiBtnClick, "出师",
                   WhyNoGraduation};
  Button ownBossBtn{this, "panelForShimen/BtnList/shitushoulingBtn", RaiseNextBoss, "师徒首领",
                    WhyNoBoss};
  Button eventsBtn{this, "panelForShimen/BtnList/shijianBtn", &ShiTuPanel::ShowEvents, "事件",
                   WhyNoMaster};
  Button leaveBtn{this, "panelForShimen/BtnList/jiechuBtn", &ShiTuPanel::OnTudiJiechuBtnClick,
                  "离开师门", WhyNoMaster};
  Group shichengPanel{this, "shichengPanel"};
  Button linshiShengjiBtn{this, "shichengPanel/shengjilibaoBtn", ShowGifts, "升级礼包"};

  Group panel_tudi{this, "panelForTudi"};
  Label shideText{this, "panelForTudi/shideText"};
  Button shideBtn{this, "panelForTudi/shideBtn",
                  [] { MyLauncher::BaseCreatorShow("JiyuanShopPanel", 112); }, "师德兑换"};
  Button bossesBtn{this, "panelForTudi/BtnList/shitushoulingBtn", [] { ShowBossesOfPupils(); },
                   "徒弟首领"};
  Image tips03{this, "panelForTudi/BtnList/shitushoulingBtn/tips"};
  Button pupilEventsBtn{this, "panelForTudi/BtnList/shijianBtn", &ShiTuPanel::ShowEvents, "事件"};
  Button shoutuBtn{this, "panelForTudi/BtnList/shoutuBtn",
                   [] { MessageManger::Show("当前不可招收徒弟！"); }, "收徒"};
  Button jiechuBtn{this, "panelForTudi/BtnList/jiechuBtn",
                   [] { MyLauncher::Show("JieChuShituPanel"); }, "解除关系",
                   [] {
                     const auto school = SchoolOfPlayer();
                     const bool isMaster = school && !school->tudiInfo.empty();
                     return isMaster ? "" : "你不是师傅，无法解除！";
                   }};

  Button helpBtn{this, "helpBtn",
                 [] {
                   HelpPanel::Instance().Show("师徒系统详解", "shituHelp",
                                              HelpTextLoadType::HelpTextPath);
                 },
                 "说明"};

  TocGetActorShiTuInfo masterSchool;  // the master and his pupils
};

void ShiTuPanel::Show() {
  tabs.Choose(MainLevel() < lowestLevelOfMasters ? Shimen : Tudi);
  Panel::Show();
  Refresh();
}

void ShiTuPanel::Refresh() {
  if (tabs.Chosen() == Shimen && HasMaster())
    AskForSchool(MasterID(), {this, &ShiTuPanel::UpdateShowGetServerShifuInfo});
  UpdateShow();
}

void ShiTuPanel::UpdateShow() {
  const bool showsMaster = tabs.Chosen() == Shimen;
  const bool hasGraduated = HasMaster() && SchoolOfPlayer()->bSelfChuShi;
  panel_shimen.SetActive(showsMaster && !hasGraduated);
  shichengPanel.SetActive(showsMaster && hasGraduated);
  panel_tudi.SetActive(!showsMaster);
  SetAllActive({&tips02, &tips03}, Player().shituBossNum > 0);  // a pupil needs help
  if (showsMaster)
    UpdateShimen();
  else
    UpdateShow02();
}

// Shows the player's master, and the master's pupils.
void ShiTuPanel::UpdateShimen() {
  SetAllActive({&icon, &shifuBtn}, HasMaster());
  if (!HasMaster()) return UpdateShowScrollView({}, /*isMeShifu=*/false);
  const ShiTuInfo& shifu = *SchoolOfPlayer()->shifuInfo;
  const int grade = Player().GetMingshiLv(shifu.leijishide);
  icon.SetPicture("head " + Player().GetSexIndexIconName(shifu.shizhuangID, shifu.sex));
  nameText.SetText(PlayerName(shifu.name));
  lvText.SetText("{}级 {}修士", shifu.lv, ToolManager::RealmName(shifu.jingjielv));
  mingshiLvText.SetText(grade < 1 ? "名师等级：无" : fmt::format("名师等级：{}级", grade));
  taoliNumText.SetText("真传弟子：{}", shifu.taoliValue);
  // The master's pupils are requested when the panel opens, and arrive later.
  const bool hasArrived = masterSchool.selfInfo && masterSchool.selfInfo->actorID == shifu.actorID;
  const auto pupils = hasArrived ? masterSchool.tudiInfo : std::vector<ShiTuInfo>();
  tudiNumText.SetText(hasArrived ? fmt::format("徒弟：{}/{}", pupils.size(), PupilsOf(grade)) : "");
  UpdateShowScrollView(pupils, /*isMeShifu=*/false);
}

// Shows the player himself as a master, with his own pupils.
void ShiTuPanel::UpdateShow02() {
  const auto school = SchoolOfPlayer();
  const std::vector<ShiTuInfo> pupils = school ? school->tudiInfo : std::vector<ShiTuInfo>();
  const int grade = Player().GetMingshiLv(Player().shideValue);
  shideText.SetText("当前师德：{}\n累计获得：{}", Player().shideValue, Player().shideLeijiValue);
  SetAllActive({&shifuBtn, &icon}, true);
  icon.SetPicture("head " + Player().GetPlayerIconName());
  nameText.SetText(PlainText(Player().playerName));
  lvText.SetText("{}级 {}修士", MainLevel(), ToolManager::RealmName(Player().jingjieLevel));
  mingshiLvText.SetText("名师等级：{}级", grade);
  tudiNumText.SetText("徒弟：{}/{}", pupils.size(), PupilsOf(grade));
  taoliNumText.SetText("真传弟子：{}", Player().taoliValue);
  UpdateShowScrollView(pupils, /*isMeShifu=*/true);
}

// A master sees all his pupils called elders (师兄 or 师姐). A pupil sees only himself called so.
std::string TitleAmongPupils(const ShiTuInfo& pupil, bool isMeShifu) {
  const bool isElder = isMeShifu || pupil.actorID == Player().actorID, isWoman = pupil.sex == 1;
  if (isElder) return isWoman ? "师姐" : "师兄";
  return isWoman ? "师妹" : "师弟";
}

std::string HowToBeginSchool(bool isMeShifu) {
  if (isMeShifu)
    return fmt::format("还没有徒弟。{}级以后，从道友的资料里收徒。", lowestLevelOfMasters);
  const bool mayBePupil = MainLevel() >= lowestLevelOfPupils && MainLevel() <= highestLevelOfPupils;
  return mayBePupil
             ? fmt::format("还没有师父。给一位{}级以上的道友写信，说说“收徒”。",
                           lowestLevelOfMasters)
             : fmt::format("{}级至{}级方可拜师。", lowestLevelOfPupils, highestLevelOfPupils);
}

// Lists a master's pupils, the highest realm first. isMeShifu: whether the player is this master.
void ShiTuPanel::UpdateShowScrollView(std::vector<ShiTuInfo> pupils, bool isMeShifu) {
  std::ranges::stable_sort(pupils, std::greater(), &ShiTuInfo::jingjielv);
  int place = 0;
  list.Fill(pupils, [&](PlayerLine& line, const ShiTuInfo& info) {
    line.Show({.actorID = info.actorID,
               .name = info.name,
               .level = info.lv,
               .sex = info.sex,
               .costume = info.shizhuangID,
               .realm = info.jingjielv});
    line.SetSubtitle(fmt::format("{}{}  {}", ToolManager::GetStringPosForIntPos(++place),
                                 TitleAmongPupils(info, isMeShifu),
                                 ToolManager::RealmName(info.jingjielv)));
    line.SetNote(fmt::format("师徒值：{}  {}", info.shituValue,
                             ToolManager::GetTimeStateStr(info.offlineTime)));
  });
  // The player is one of his master's pupils, so that list is only empty until it has arrived.
  const bool isAwaited = !isMeShifu && HasMaster();
  none.SetActive(pupils.empty() && !isAwaited);
  none.SetText(HowToBeginSchool(isMeShifu));
}

void RefreshSchool() {
  if (const auto& page = ShiTuPanel::_instance; page && page->IsShown()) page->Refresh();
}

// --- The buttons of the overview ---

void ShiTuPanel::OnCardClick() {
  constexpr int profile = 1;
  if (tabs.Chosen() != Shimen) return;
  if (!HasMaster()) return MessageManger::Show("暂无师傅");
  Model().CTosViewOtherInfo(MasterID(), profile, 0).ShowWait();
}

// The player wants to graduate from his master's school. For that he must defeat a last boss.
void ShiTuPanel::OnChushiBtnClick() {
  const bool hasDefeatedLastBoss = Player().shiTuChuShiBoss != 0;
  if (hasDefeatedLastBoss)
    return SureDialoguePanel::Show("出师", "你将自动出师，得到丰厚的奖励。", "shituChushi");
  if (Player().shituBossIndex >= bossesOfPupils) return RaiseGraduationBoss();
  SureDialoguePanel::Show("师徒首领",
                          "你还存在师徒首领尚未击杀，确定出师吗？出师后将无法再挑战师徒首领！",
                          "sureshitushouling");
}

// Asks whether the player wants to leave his master. This costs something, unless the master hasn't
// logged in for some days. Until the client knows when he did, the question assumes that it costs.
void ShiTuPanel::OnTudiJiechuBtnClick() {
  const bool isKnown = masterSchool.selfInfo && masterSchool.selfInfo->actorID == MasterID();
  const int lastSeen = isKnown ? masterSchool.selfLogoutTime : Main::_instance->GetCurrentTime();
  std::string question = PriceOfParting("师傅", lastSeen);
  if (MainLevel() > highestLevelOfPupils)
    question += fmt::format("{}级以上不可再拜师。", highestLevelOfPupils);
  SureDialoguePanel::Show("解除关系", question, "jiechushitu");
}

// Shows the log of the school on the chosen tab: the one where the player is a pupil, or his own.
void ShiTuPanel::ShowEvents() {
  std::vector<ShiTuEvent> events;
  if (tabs.Chosen() == Shimen)
    events = masterSchool.events;
  else if (const auto school = SchoolOfPlayer())
    events = school->events;
  HelpPanel::Instance().Tell("事件", "师门事件", SchoolLog(events));
}

}  // namespace

const TocUpdateShiTuInfo* SchoolOfPlayer() {
  return Player().tocUpdateShiTuInfo.get();
}

int MasterID() {
  const auto school = SchoolOfPlayer();
  return school && school->shifuInfo ? std::max(school->shifuInfo->actorID, 0) : 0;
}

bool HasMaster() {
  return MasterID() > 0;
}

// --- Messages from the server ---

void LogicModel::STocGetActorShiTuInfo(const TocGetActorShiTuInfo& reply) {
  lastTold = reply;
}

// A master has invited a player to become his pupil. Both get this message.
void LogicModel::STocShouTuRequest(const TocShouTuRequest& reply) {
  if (!reply.bSuccess) return;
  if (reply.shifuID == Player().actorID) return MessageManger::Show("成功发出收徒邀请！");
  if (!LocalCacheData::isInvite) return;  // the player has switched invitations off
  SureDialoguePanel::Show("收徒邀请",
                          PlayerName(reply.shifuName) + "想收你为入门弟子，你是否愿意？",
                          "shoutuYaoqing", {.obj = reply});
}

// A player has answered the master who wants him as a pupil. Both get this message.
void LogicModel::STocShouTuAnswer(const TocShouTuAnswer& reply) {
  if (!reply.bSuccess) return;
  const std::string pupil = PlayerName(reply.tudiName);
  // The player himself can only ignore an invitation, not refuse it. So here he is the master.
  if (!reply.bAgree) return MessageManger::Show(pupil + "拒绝了你的请求！");
  const bool isMaster = reply.shifuID == Player().actorID;
  if (isMaster) {
    MessageManger::Show(pupil + "答应了你的收徒邀请！");
    MessageManger::Show(pupil + "成为了你的徒弟！");
  } else {
    MessageManger::Show("恭喜你，成为了 " + PlayerName(reply.shifuName) + " 的弟子！");
  }
  RefreshSchool();
}

// These handlers do nothing, because no panel lets a player ask another one to be his master.
void LogicModel::STocBaiShiRequest(const TocBaiShiRequest&) {}
void LogicModel::STocBaiShiAnswer(const TocBaiShiAnswer&) {}

// A pupil has left his master, or was dismissed by him. Both get this message. OPID has ended it.
void LogicModel::STocJieChuShiTu(const TocJieChuShiTu& reply) {
  if (!reply.bSuccess) return;
  const bool byMaster = reply.shifuID == reply.OPID;
  const std::string pupil = PlayerName(reply.tudiName), shifu = PlayerName(reply.shifuName);
  if (reply.OPID == Player().actorID)
    MessageManger::Show("你和" + (byMaster ? pupil : shifu) + "解除了师徒关系！");
  else
    MessageManger::Show((byMaster ? shifu : pupil) + "和你解除了师徒关系！");
  if (reply.cost > 0) MessageManger::Show(fmt::format("这次解除花费了{}灵石！", reply.cost));
  if (JieChuShiTuPanel::_instance) JieChuShiTuPanel::_instance->ForgetInput();
  RefreshSchool();
}

void LogicModel::STocShiTuChuShi(const TocShiTuChuShi& reply) {
  if (!reply.bSuccess) return;
  for (const char* page : {"ShituBossPanel", "ShiTuPanel"})
    if (Panel* panel = MyUiManger::GetUI(page)) panel->Hide();
  MessageManger::Show("出师成功！");
}

void LogicModel::STocShiTuMoBai(const TocShiTuMoBai& reply) {
  if (!reply.bSuccess) return;
  if (reply.exp > 0) MessageManger::Show("等级+1 ");
  MessageManger::ShowInventory(reply.itemRewards);
  MessageManger::Show("授业成功");
  RefreshSchool();
}

void RegisterSchool() {
  MyLauncher::Add<ShiTuPanel>("ShiTuPanel", "师徒");
  MyLauncher::Add<JieChuShiTuPanel>("JieChuShituPanel", "解除师徒关系");
  MyLauncher::Add<TanKuangLibaoPanel>("TanKuangLibaoPanel", "升级礼包");
  MyLauncher::Add<ShouYePanel>("ShouyePanel", "每日授业");
  constexpr int pupilNeedsHelp = 26;
  RedDotRegister::Add(pupilNeedsHelp, [] {
    return Player().shituBossNum > 0 && YinDaoManager::IsOpen(YinDaoBtnName::SheJiao);
  });
}
