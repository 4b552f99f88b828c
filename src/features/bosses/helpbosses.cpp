// Bosses against which players call others for help (yuanzhu).

#include "rules/helpbosses.h"

#include <charconv>

#include "config/boss.h"
#include "config/monster.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "engine/Device.h"
#include "features/bosses/attack.h"
#include "features/bosses/bosses.h"
#include "features/bosses/tuijian.h"
#include "features/combat/Fights.h"
#include "features/mainscreen/DoufaPanel.h"
#include "protocol/dungeon.h"
#include "protocol/lines.h"
#include "protocol/welfare.h"
#include "ui/BossCard.h"
#include "ui/CatchesUp.h"
#include "ui/PagesAbove.h"
#include "ui/SetAllActive.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"
#include "ui/unwatched.h"

using namespace GameServerMessage;

namespace {

std::string IdOf(const YuanZhuBossInfo& boss) {
  return fmt::format("{}_{}", boss.actorID, boss.bossid);
}

void ShowOn(BossCard& card, const YuanZhuBossInfo& info) {
  const BossData* row = Tables().bossData.Find(info.bossid);
  const Monster* monster = row ? MonsterOf(*row) : nullptr;
  if (!monster) return card.Clear("找不到这个怪物");
  card.Show(*row, {.hp = info.hp,
                   .name = fmt::format("{}级 {}", monster->monsterLv, monster->name),
                   .hpText = fmt::format("剩余气血值：{}", info.hp)});
}

// --- The player's own boss ---

class YuanzhuPanel final : public SinglePanel<YuanzhuPanel>, public CatchesUp {
 public:
  using Panel::Show;
  void Set(const TocUpdateYuanZhuBossInfo& boss) {
    info = *boss.info;
    helpers = boss.rankInfos;
  }
  void UpdateShow() override;

 private:
  // After a reconnect, requests the boss again, because it may have changed.
  void CatchUp() override {
    shareTime = 0;  // Lets the player call for help again, because his first call may be lost.
    if (info.bossid) Model().CTosUpdateYuanZhuBossInfo(info.actorID, info.bossid);
  }

  std::string BestHelpers() const;
  void OnFightBtnClick();
  void OnFuzhiBtnClick() {
    Device::CopyText(IdOf(info));
    MessageManger::Show("复制成功！");
  }
  void OnShareToChatBtn();

  Nested<BossCard> card{this, "BossHp"};
  Group title{this, "title"};  // in the place of `source` as long as there is no boss
  Label source{this, "laiyuanBg/Text"};
  Label numText{this, "numText"};
  Label atkList{this, "atkListBg/Text"};
  Label tip{this, "Text"};
  Button fuzhiBtn{this, "keys/fuzhiBtn", &YuanzhuPanel::OnFuzhiBtnClick, "复制"};
  Button shareBtn{this, "keys/shareBtn", &YuanzhuPanel::OnShareToChatBtn, "求援"};
  Button fightBtn{this, "keys/fightBtn", &YuanzhuPanel::OnFightBtnClick, "挑战",
                  [this] { return info.leftTimes < 1 ? "挑战次数不足，无法挑战" : ""; }};
  Button tijiaoBtn{this, "keys/tijiaoBtn",
                   [this] { Model().CTosFinishYuanZhuBoss(info.bossid).ShowMask(); }, "提交"};

  YuanZhuBossInfo info;
  std::vector<WorldBossPaiHangBangInfo> helpers;
  int shareTime = 0;
};

// Shows the player's own boss, against whom he can call other players for help.
void YuanzhuPanel::UpdateShow() {
  const bool hasBoss = info.bossid != 0, isDead = info.hp < 1;
  SetAllActive({&fuzhiBtn, &shareBtn, &fightBtn}, !isDead);
  tijiaoBtn.SetActive(hasBoss && isDead);
  numText.SetText("{}/{}", hasBoss ? attacksOnHelpBoss - info.leftTimes : 0, attacksOnHelpBoss);
  atkList.SetText(helpers.empty() ? "无" : BestHelpers());
  title.SetActive(!hasBoss);
  SetAllActive({&source, &tip}, hasBoss);
  if (!hasBoss) return card->Clear("当前没有援助首领", "援助首领");
  ShowOn(*card, info);
  source.SetText("来源：{}境界突破", PlayerName(info.createrName));
  tip.SetText("援助挑战ID：{}\n如果挑战吃力，可以寻求其它道友的帮助", IdOf(info));
}

// Returns the names of the first three helpers in the list, with their damage to the boss.
std::string YuanzhuPanel::BestHelpers() const {
  constexpr size_t shown = 3;
  std::string lines;
  for (const auto& helper : std::span(helpers).first(std::min(helpers.size(), shown)))
    lines += fmt::format("{}、{} {}\n", helper.index, PlayerName(helper.name),
                         ToolManager::NumShow(helper.damage));
  return lines;
}

// Attacks the player's own boss, and closes the panels that would hide the fight.
void YuanzhuPanel::OnFightBtnClick() {
  const auto fight = Fights::OnYuanZhuBossBtnClick(info.bossid, info.actorID);
  if (!fight) return;
  for (const char* page : {"JingJiePanel", "ZhuanshengPanel"})
    if (Panel* panel = MyUiManger::GetUI(page)) panel->Hide();
  Hide();
  // Despite its name, this request only reloads the boss after the fight. It reopens this panel.
  fight.Watch(UIActionPanelCallType::None, /*param=*/{},
              {&Model(), [boss = info.bossid] { Model().CTosCreateYuanZhuBoss(boss); }});
}

// Asks all players in the world's chat for help against the boss, at most once in three minutes.
void YuanzhuPanel::OnShareToChatBtn() {
  constexpr int minutes = 3;
  const int now = Main::_instance->GetCurrentTime();
  if (shareTime != 0 && now - shareTime <= minutes * 60)
    return MessageManger::Show(fmt::format("{}分钟间隔，你发送太频繁了！", minutes));
  Model()
      .CTosTextInfos(VQTEXTINFOTYPE_WORLD, IdOf(info) + "，帮帮我吧！",
                     /*receiveActorID=*/0, ChatLine::BossCall, /*bKuaFu=*/false,
                     {info.actorID, info.bossid})
      .Then({&Model(), [] { MessageManger::Show("消息发送成功！"); }});
  shareTime = now;
}

// --- The boss of another player ---

class YuanzhuSerchPanel final : public SinglePanel<YuanzhuSerchPanel>, public CatchesUp {
 public:
  void Show() override;
  void UpdateShow() override;
  void YuanzhuInputChoose(const std::string& str) const { InputField.SetText(str); }
  void ShowYuanzhuBossInfoPanel(const YuanZhuBossInfo& boss) {
    found = boss;
    UpdateShow();
  }
  void ShowNotExit();

 private:
  void OnCreate() override { UpdateOn({VQPROPTYPE_YUANZHUBOSSTIAOZHANTIMES}); }
  void CatchUp() override {
    if (found) Model().CTosUpdateYuanZhuBossInfo(found->actorID, found->bossid);
  }
  void OnYuanzhuserchBtnClick();
  void Forget() {
    found.reset();
    UpdateShow();
  }
  std::string WhyNoFight() const;
  void OnYuanzhuFightBtnClick();
  void OnyuanzhuLeftTimesTextBtnClick() {
    MessageManger::Show("援助可获得奖励且扣除领奖次数");
    MessageManger::Show("领奖次数不足时援助无奖励，但可继续援助");
  }
  void OnBackBtnClick() {
    Hide();
    DoufaPanel::Instance().OnMenuBtnClick();
  }

  Input InputField{this, "SerchPanel/InputField", &YuanzhuSerchPanel::OnYuanzhuserchBtnClick,
                   "请输入对方的援助挑战ID"};
  Button serchBtn{this, "SerchPanel/serchBtn", &YuanzhuSerchPanel::OnYuanzhuserchBtnClick, "搜索"};
  Button tuijianBtn{this, "SerchPanel/tuijianBtn",
                    [] { Model().CTosGetSomeYuanZhuBoss(0).ShowWait(); }, "推荐"};
  Label prompt{this, "Text"};
  Group block{this, "boss"};
  Nested<BossCard> card{this, "boss/BossHp"};
  Label source{this, "boss/laiyuanBg/Text"};
  Button leftTimesText{this, "leftTimesText", &YuanzhuSerchPanel::OnyuanzhuLeftTimesTextBtnClick,
                       "可领奖次数"};
  Label NumText{this, "leftTimesText/NumText"};
  Button fightBtn{this, "fightBtn", &YuanzhuSerchPanel::OnYuanzhuFightBtnClick, "援助",
                  &YuanzhuSerchPanel::WhyNoFight};
  Button backBtn{this, "backBtn", &YuanzhuSerchPanel::OnBackBtnClick};

  std::optional<YuanZhuBossInfo> found;
};

void YuanzhuSerchPanel::Show() {
  Panel::Show();
  if (found) OnYuanzhuserchBtnClick();  // requests the current state of the boss
}

// Shows the boss that the player has searched for, to help another player against it.
void YuanzhuSerchPanel::UpdateShow() {
  NumText.SetText("{}次", Player().yuanzhuTimes);
  prompt.SetActive(!found);
  block.SetActive(found.has_value());
  if (!found) return;
  source.SetText("来源：{}", PlayerName(found->createrName));
  ShowOn(*card, *found);
}

// Reads a number that the player has typed. There may be spaces around it.
std::optional<int> ParseNumber(std::string_view text) {
  while (text.starts_with(' ') || text.starts_with('\t')) text.remove_prefix(1);
  while (text.ends_with(' ') || text.ends_with('\t')) text.remove_suffix(1);
  if (text.starts_with('+')) text.remove_prefix(1);
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return value;
}

// Reads an id such as 12_2001 (player 12, boss 2001). Returns nothing for other texts.
std::optional<std::pair<int, int>> ParseId(std::string_view text) {
  const size_t separator = text.find('_');
  if (separator == std::string_view::npos) return {};
  const auto actor = ParseNumber(text.substr(0, separator));
  const auto boss = ParseNumber(text.substr(separator + 1));
  if (!actor || !boss) return {};
  return std::pair(*actor, *boss);
}

void YuanzhuSerchPanel::OnYuanzhuserchBtnClick() {
  const std::string& text = InputField.GetText();
  if (text.empty()) return MessageManger::Show("请输入对方的援助挑战ID");
  const std::string owner = text.substr(0, text.find('_'));
  if (owner == std::to_string(Player().actorID)) return MessageManger::Show("不能援助自己");
  const auto id = ParseId(text);
  if (!id) return MessageManger::Show("输入援助ID格式非法");
  const auto [actor, boss] = *id;
  const bool isShown = found && found->actorID == actor && found->bossid == boss;
  // If the reply takes a while, the boss from the last search mustn't pass for this one.
  const auto hideOldBoss = [this, isShown] {
    if (!isShown) Forget();
  };
  Model().CTosUpdateYuanZhuBossInfo(actor, boss).WhenSlow({this, hideOldBoss});
}

// Tells the player that no boss has the id for which he has searched.
void YuanzhuSerchPanel::ShowNotExit() {
  Forget();
  prompt.SetActive(false);
  MessageManger::Show("你输入的援助ID不存在");
}

std::string YuanzhuSerchPanel::WhyNoFight() const {
  return FirstOf({{MainLevel() < levelForHelping,
                   fmt::format("{}级以下不能援助，请道友努力！", levelForHelping)},
                  {!found, "当前没有可挑战的首领！"},
                  {found && found->hp <= 0, "首领已经死亡，无法攻击"},
                  {found && found->leftTimes < 1, "挑战次数不足，无法挑战"}});
}

// Attacks the boss that the player has searched for, to help its owner.
void YuanzhuSerchPanel::OnYuanzhuFightBtnClick() {
  // He must first leave the far map where he is. The toasts only name the usual one (试剑崖).
  if (Player().chuansongMapID != 0) {
    MessageManger::Show("即将前往或者正在试剑崖都无法进行其它操作");
    return MessageManger::Show("请离开试剑崖后再进行操作");
  }
  Fights::OnYuanZhuBossBtnClick(found->bossid, found->actorID)
      .Watch(UIActionPanelCallType::YuanZhuBoss);
}

}  // namespace

void ChooseHelpBoss(const std::string& searchId) {
  YuanzhuSerchPanel::Instance().YuanzhuInputChoose(searchId);
}

// Shows the boss that the player has summoned or searched for.
void LogicModel::STocUpdateYuanZhuBossInfo(const TocUpdateYuanZhuBossInfo& reply) {
  if (!reply.info) return;
  if (reply.info->actorID != Player().actorID) {
    if (YuanzhuSerchPanel::_instance)
      YuanzhuSerchPanel::_instance->ShowYuanzhuBossInfoPanel(*reply.info);
    return;
  }
  YuanzhuPanel::Instance().Set(reply);
  // If the player has just summoned the boss, STocCreateYuanZhuBoss opens the panel instead.
  if (!Awaits<TosCreateYuanZhuBoss>()) YuanzhuPanel::Instance().Show();
}

void LogicModel::STocCreateYuanZhuBoss(const TocCreateYuanZhuBoss& reply) {
  if (reply.bSuccess) PagesAbove::Open("YuanZhupanel");
}

void LogicModel::STocFinishYuanZhuBoss(const TocFinishYuanZhuBoss& reply) {
  if (!reply.bSuccess) return MessageManger::Show("援助首领提交失败，请检查是否重复提交！");
  if (YuanzhuPanel::_instance) YuanzhuPanel::_instance->Hide();
  for (const char* page : {"JingJiePanel", "ZhuanshengPanel"})
    if (Panel* panel = MyUiManger::GetUI(page)) panel->UpdateShow();
}

// Lets the player's servant attack all these bosses. Returns false if he hasn't asked for the list.
static bool LetServantHelp(const std::vector<TuiJianItem>& list) {
  auto* servant = dynamic_cast<SpiritServant*>(MyUiManger::GetUI("LingPuPanel"));
  std::vector<std::string> ids;
  for (const TuiJianItem& boss : list) ids.push_back(boss.serchId);
  return servant && servant->YuanZhuList(ids);
}

// The server has sent the bosses that other players need help with. If the player's servant has
// asked for them, he attacks them by himself. Otherwise, the player chooses one in a panel.
void LogicModel::STocGetSomeYuanZhuBoss(const TocGetSomeYuanZhuBoss& reply) {
  std::vector<TuiJianItem> list;
  for (const YuanZhuBossInfo& boss : reply.infos) {
    const BossData* row = Tables().bossData.Find(boss.bossid);
    if (boss.hp < 1 || !row) continue;
    list.push_back({.pos = static_cast<int>(list.size()) + 1,
                    .serchId = IdOf(boss),
                    .boss = row->name,
                    .name = fmt::format("{}的{}，剩余血量：{}", PlayerName(boss.createrName),
                                        row->name, ToolManager::NumShow(boss.hp))});
  }
  if (!LetServantHelp(list)) TuijianPanel::Instance().Show(std::move(list));
}

// The server doesn't know a boss, and doesn't say which. It may have nothing to do with these
// panels, so this mustn't create a panel that doesn't exist yet.
static void OnBossMissing() {
  if (YuanzhuPanel::_instance) YuanzhuPanel::_instance->Hide();  // his own boss no longer exists
  // This page stays open, so that he can search for another boss.
  if (YuanzhuSerchPanel::_instance && YuanzhuSerchPanel::_instance->IsShown())
    YuanzhuSerchPanel::_instance->ShowNotExit();
}

void RegisterHelpBosses() {
  MyLauncher::Add<YuanzhuPanel>("YuanZhupanel", "援助首领");
  MyLauncher::Add<YuanzhuSerchPanel>("YuanzhuSerchPanel", "援助首领");
  MyLauncher::Add<TuijianPanel>("TuiJianPanel", "等待援助的首领");
  constexpr int noSuchBoss = 1180;
  LogicModel::OnErrCode(noSuchBoss, OnBossMissing);
}
