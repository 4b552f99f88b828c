#include "features/realm/JingJiePanel.h"

#include <cmath>

#include "config/cultivationrows.h"
#include "config/guide.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/cultivation/Portrait.h"
#include "features/realm/DuJiePanel.h"
#include "features/realm/DuJieSurePanel.h"
#include "features/realm/realm.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "protocol/arts.h"
#include "protocol/contest.h"
#include "rules/breakthrough.h"
#include "rules/quality.h"
#include "rules/tribulation.h"
#include "rules/years.h"
#include "ui/HelpPanel.h"
#include "ui/PagesAbove.h"
#include "ui/screen.h"

namespace {

const JingJieData& Realm() {
  return Tables().jingJieData[Player().jingjieLevel];
}

std::string Stage(const std::string& name, int need) {
  const float progress = float(Player().jingjieCurrentXiuwei) / float(std::max(need, 1));
  return "阶段：" + ToolManager::GetJingjieRateStr(name, progress);
}

// Writes a remark behind a line in small letters.
std::string Note(const std::string& text) {
  return TextManager::SetSize(text, 18);
}

std::string XiuWei() {
  return fmt::format("修为：{}", Player().jingjieCurrentXiuwei);
}

std::string XiuWeiAndPrice(int64_t price) {
  return fmt::format("{}/{}", XiuWei(), price);
}

std::string XianYuan(const JingJieData& realm) {
  return fmt::format("仙元：{}/{}", Player().character01->xianYuan, realm.reqXianYuan);
}

// Returns the player's level as a bodiless immortal (散仙, see Fate), or nullptr if he isn't one.
const SanxianData* LooseLevel() {
  return Player().jingjieLevel == lastMortalRealm ? Tables().sanxianData.Find(Player().sanxianLv)
                                                  : nullptr;
}

// Returns how much cultivation the next realm costs. Players who have been reborn pay less.
int64_t PriceOfNext(const JingJieData& realm) {
  if (const SanxianData* loose = LooseLevel()) return loose->exp;
  return std::llround(float(realm.exp) / JingJiePanel::GetZhuanShiCostRate());
}

bool HasEnough(const JingJieData& realm) {
  if (Player().character01->xianYuan < realm.reqXianYuan) return false;
  return !TakesCultivation(realm.lv) || Player().jingjieCurrentXiuwei >= PriceOfNext(realm);
}

bool IsLast(const JingJieData& realm) {
  return !Tables().jingJieData.Find(realm.lv + 1);
}

// Opens the page of a tribulation that the player must survive.
void OpenTribulation(int id) {
  // He may have survived it, but left the page before he saw the result. Then it opens again.
  if (DuJiePanel::_instance && DuJiePanel::_instance->GoOn(id)) return;
  if (DuJiePanel::MustWait())
    DuJiePanel::Instance().ShowWaiting();  // says when he can try it again
  else
    DuJieSurePanel::Instance().Show(id);
}

// Returns whether the player must reach another map before he can rise to the next realm.
bool NeedsMap(const JingJieData& realm) {
  return !JingJiePanel::CheckZhuanShi() && std::ranges::any_of(realm.taskIDs, [](int id) {
    const Task* task = Tables().taskData.Find(id);
    return task && task->manner == TaskManner::TavrinMapID && Player().maxMapID < task->value1;
  });
}

int Failures() {
  const auto& state = Player().duJiePlayerinfo;
  return state ? Player().GetDuJieTimes(state->CurDuJieID) : 0;
}

}  // namespace

bool JingJiePanel::IsDuJiePending() {
  const auto& state = Player().duJiePlayerinfo;
  return state && state->CurDuJieID > 0 && state->CurDuJieProcessFlag == 0;
}

bool JingJiePanel::CheckZhuanShi() {
  const auto& state = Player().duJiePlayerinfo;
  return !state || (state->ZhuanShiFlag >= 1 && Player().jingjieLevel <= lastMortalRealm &&
                    state->CurDuJieID == 0);
}

// Returns by how much the price of a realm is divided for a player who was reborn.
float JingJiePanel::GetZhuanShiCostRate() {
  if (!CheckZhuanShi()) return 1;
  const int times = Player().duJiePlayerinfo ? Player().duJiePlayerinfo->ZhuanShiTimes : 0;
  if (times < 1) return 2;
  const int discounts = (std::min(times, 9) - 1) / 2;  // a further one at 3, 5, 7 and 9
  return 2.5f + 0.5f * float(discounts);
}

bool JingJiePanel::IsDaCheng() {
  const auto& state = Player().duJiePlayerinfo;
  return Player().jingjieLevel == lastMortalRealm && state && state->DaChengFlag == 1;
}

// Returns the first task of this realm that the player hasn't done yet, or 0.
int JingJiePanel::CheckTaskOver() {
  for (const int id : Realm().taskIDs) {
    const Task* task = Tables().taskData.Find(id);
    if (!task) continue;
    const auto item = Find(Player().taskItemDic, task->taskItemid);
    if (!item || !item->PanduanWancheng()) return id;
  }
  return 0;
}

void JingJiePanel::OnCreate() {
  UpdateOn({PlayerChange::Title, PlayerChange::Tasks, PlayerChange::Tribulation});
  constexpr int doubleHour = 2 * 3600;
  dujieText.SetText("天劫已在云中。\n渡得过，海阔天空；渡不过，{}个时辰后再来。",
                    Numeral(waitAfterTribulation / doubleHour));
}

// Shows the player's realm and the way to the next one, which depends on his state.
void JingJiePanel::UpdateShow() {
  const JingJieData* found = Tables().jingJieData.Find(Player().jingjieLevel);
  if (!found || !Player().character01) return;
  const JingJieData& realm = *found;
  ShowRealm(realm);
  ShowLingGen();
  if (const SanxianData* loose = LooseLevel())
    ShowLooseImmortal(*loose, realm);
  else if (realm.dujieID > 0 && IsDuJiePending())
    ShowPeak(realm);
  else if (IsDaCheng())
    ShowAscent();
  else if (CheckZhuanShi())
    ShowRebirth(realm);
  else
    ShowNext(realm);
}

// For a player who must survive a tribulation before his next realm.
void JingJiePanel::ShowPeak(const JingJieData& realm) {
  jingjieName.SetText(ToolManager::GetBigJingJieStr(realm.lv) + "期巅峰");
  descText.SetText(realm.desc02);
  ShowDuJie("阶段：准备渡天劫");
  if (realm.lv > lastMortalRealm) xiuweText.SetText(XianYuan(realm));
}

// For a player who has reached all that mortals can.
void JingJiePanel::ShowAscent() {
  jingjieIcon.SetItem("乘", Quality::Gold);
  jingjieName.SetText("大乘期");
  jieduanText.SetText("阶段：准备飞升");
  descText.SetText(
      "你机缘将至，于人间的修行，已达到羽化至飞升天人一统之境，破关飞升羽化登仙就在眼前，"
      "蓬莱仙岛的太上道祖将指引你飞升之路。");
  xiuweText.SetText(XiuWei());
  ShowSection(Section::DaCheng);
}

// For a player who was reborn and climbs the realms again. They cost him less than before. At half
// the price, for example, the page says that he climbs at double speed (2倍速).
void JingJiePanel::ShowRebirth(const JingJieData& realm) {
  jieduanText.SetText(Stage(realm.name, realm.exp));
  const auto& state = Player().duJiePlayerinfo;
  const int rebirths = 1 + (state ? state->ZhuanShiTimes : 0);  // the first isn't counted there
  const std::string note = fmt::format(" (转世{}次{}倍速)", rebirths, GetZhuanShiCostRate());
  xiuweText.SetText(XiuWeiAndPrice(PriceOfNext(realm)) +
                    Note(TextManager::SetColor(note, ColorMySelf::VioletRed)));
  ShowSection(Section::ZhuanShi);
}

// Shows what the next realm costs, and the tasks before it.
void JingJiePanel::ShowNext(const JingJieData& realm) {
  if (IsLast(realm)) {
    xiuweText.SetText(XiuWei());
    jieduanText.SetText("阶段：已至绝顶");
  } else if (realm.lv <= lastMortalRealm) {
    xiuweText.SetText(XiuWeiAndPrice(realm.exp));
    jieduanText.SetText(Stage(realm.name, realm.exp));
  } else {
    // Immortals pay with immortal essence (仙元), and for some realms also with cultivation (修为).
    // So they see both, and no stage.
    xiuweText.SetText(XianYuan(realm));
    jieduanText.SetText(TakesCultivation(realm.lv) ? XiuWeiAndPrice(realm.exp) : XiuWei());
  }
  ShowTasks(realm.taskIDs);
}

// Shows what all realms have in common. Some states of the player replace a part of it afterwards.
void JingJiePanel::ShowRealm(const JingJieData& realm) {
  const int steps = realm.lv - 1;  // the first realm gives no attributes
  proText.SetText(
      "抗性加成：眩晕抗性+{0} 虚弱抗性+{0} 魅惑抗性+{0} 昏睡抗性+{0} 禁法抗性+{0}\n"
      "属性加成：臂力+{1} 身法+{1} 内息+{1} 体魄+{1} 经脉+{1} 罡气+{1}",
      resistancePerRealm * steps, attributesPerRealm * steps);
  jingjieName.SetText(realm.name);
  daohangText.SetText("道行：{}年",
                      (Main::_instance->GetCurrentTime() - Player().chushengTime) / secondsPerYear);
  descText.SetText(realm.desc);
  // The icon's colour changes with every second great realm.
  const int quality = Quality::Blue + (GreatRealmOf(realm.lv) - 1) / 2;
  jingjieIcon.SetItem(realm.bigName, std::min<int>(quality, Quality::DarkRed));
  tupoBtn.SetText("突破");
  getBtn.SetActive(realm.lv < lastMortalRealm);  // explains how mortals get cultivation (修为)
  huiguBtn.SetActive(false);                     // replays a failed tribulation, see ShowDuJie
}

// Shows the player's spirit root (灵根), which raises the attributes that his realm gives.
void JingJiePanel::ShowLingGen() {
  const LingGenData* root = Tables().lingGenData.Find(Player().linggenLv);
  const bool isKnown = Player().xiandaoshu != 0 && root;  // the art xiandaoshu reveals it
  xiulianBtn.SetActive(isKnown);
  lingenTipsText.SetText("");
  if (!isKnown)
    return xiulianText.SetText("灵根：" + TextManager::SetColor("神秘未知状态", ColorMySelf::Dark));
  const bool isLowest = root->lv == 1;  // it has no effect yet
  const auto paint = [&](const std::string& text) {
    return isLowest ? TextManager::SetColor(text, ColorMySelf::Dark)
                    : TextManager::SetQualityColor(text, root->lv);
  };
  xiulianText.SetText("灵根：" + paint(root->name));
  lingenTipsText.SetText(paint(
      isLowest ? "下品灵根境界属性加成：0%"
               : fmt::format("{}提升境界属性加成：{}%", root->name, root->jingjieRate / 100)));
}

// Loose immortals (散仙) have levels of their own in place of realms.
void JingJiePanel::ShowLooseImmortal(const SanxianData& level, const JingJieData& realm) {
  const auto paint = [](const std::string& text) {
    return TextManager::SetColor(text, ColorMySelf::SanXian);
  };
  jingjieIcon.SetItem(level.name, Quality::Gold);
  descText.SetText(level.desc);
  if (IsDuJiePending()) {
    jingjieName.SetText(paint(level.name + "巅峰"));
    return ShowDuJie("阶段：准备渡劫");
  }
  jingjieName.SetText(paint(level.name));
  // He stays in the last mortal realm, whose price still decides which stage is shown.
  jieduanText.SetText(Stage(level.name, realm.exp));
  xiuweText.SetText(XiuWeiAndPrice(level.exp));
  ShowTasks(level.taskIDs);
}

// For a player who must survive a tribulation before he can reach the next realm.
void JingJiePanel::ShowDuJie(const std::string& stage) {
  const int failures = Failures();
  huiguBtn.SetActive(failures > 0);
  std::string note;
  if (failures > 0) note = Note(TextManager::SetRedColor(fmt::format("(失败{}次)", failures)));
  jieduanText.SetText(stage + note);
  xiuweText.SetText(XiuWei());
  tupoBtn.SetText("渡劫");
  const LeiJieData* row = Tables().leiJieData.Find(Player().duJiePlayerinfo->CurDuJieID);
  const int price = row ? DuJieSurePanel::PriceOf(*row) : 0;
  dujiecostText.SetText(price ? "每次渡劫需要消耗修为：" + ToolManager::NumShow(price)
                              : "渡劫不再消耗修为");
  ShowSection(Section::DuJie);
}

// Lists the tasks that the player must do before he can reach the next realm.
void JingJiePanel::ShowTasks(const std::vector<int32_t>& taskIDs) {
  std::vector<Shared<TaskItem>> items;
  for (const int id : taskIDs)
    if (const Task* task = Tables().taskData.Find(id))
      if (const auto item = Find(Player().taskItemDic, task->taskItemid)) items.push_back(item);
  tasks.Fill(items, &JingJieTaskItemUI::SetInfo);
  meditating.SetPicture("meditating " + Portrait::LooksOfPlayer());
  noneText.SetActive(items.empty());
  if (IsLast(Realm())) noneText.SetText("此境之上，再无境界");
  ShowSection(Section::Tasks);
}

void JingJiePanel::ShowSection(Section section) {
  taskPanel.SetActive(section == Section::Tasks);
  zhuanshiPanel.SetActive(section == Section::ZhuanShi);
  dujieFailPanel.SetActive(section == Section::DuJie);
  dachengPanel.SetActive(section == Section::DaCheng);
}

// Returns why the player can't rise to the next realm now, or an empty text.
std::string JingJiePanel::WhyNoBreakthrough() {
  const JingJieData* found = Tables().jingJieData.Find(Player().jingjieLevel);
  if (!found || !Player().character01) return "";  // the player's data haven't arrived yet
  const JingJieData& realm = *found;
  // He has met the conditions already, and only the tribulation is left.
  if (realm.dujieID > 0 && IsDuJiePending())
    return Model().Awaits<GameServerMessage::TosDuJieDeal>() ? "天劫将至，请稍候" : "";
  if (IsLast(realm)) return "已经达到境界上限";
  if (IsDaCheng()) return "请前往探索地图蓬莱仙岛指引飞升之路。";
  // Players who were reborn have done the tasks of these realms before.
  const int undone = CheckZhuanShi() ? 0 : CheckTaskOver();
  if (undone != 0) return fmt::format("任务 {} 尚未完成", Tables().taskData[undone].name);
  if (HasEnough(realm)) return "";
  return Player().character01->xianYuan < realm.reqXianYuan ? "仙元不足，可在洞府仙元池凝聚"
                                                            : "修为不足，无法突破";
}

bool JingJiePanel::IsRipe() {
  const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel);
  return realm && Player().character01 && !IsDuJiePending() && !IsLast(*realm) && !IsDaCheng() &&
         HasEnough(*realm) && !NeedsMap(*realm);
}

// Leads the player to the tribulation before the next realm. If there is none, he rises at once.
void JingJiePanel::OnTupoBtnClick() {
  const JingJieData& realm = Realm();
  if (realm.dujieID > 0 && IsDuJiePending()) {
    OpenTribulation(realm.dujieID);
    return Hide();
  }
  // A second tap before the server's reply doesn't request another rise.
  if (!Model().Awaits<GameServerMessage::TosOPLevelUP>())
    Model().CTosOPLevelUP(GameServerMessage::VQPROPTYPE_JINGJIELV);
}

void JingJiePanel::OnHuiguBtnClick() {
  if (Failures() < 1) return MessageManger::Show("暂无上次渡劫信息");
  Model().CTosViewDuJieInfo(Player().actorID, /*type=*/1);  // there is no other type
}

// Explains how the player gets cultivation (修为).
void JingJiePanel::OnGetBtnClick() {
  HelpPanel::Instance().Show("修为获取", "getxiuwei", HelpTextLoadType::HelpTextPath);
}

// Opens the page of the spirit root, or says what the player needs first.
void JingJiePanel::OnXiulianBtnClick() {
  if (Player().xiandaoshu == 0) return MessageManger::Show("请先学习仙道术，神秘商店可以遇到。");
  const LingGenData& first = Tables().lingGenData[1];
  // Either the level or the realm is enough.
  if (Player().character01->lv < first.reqLv && Player().jingjieLevel < first.reqJingjieLv)
    return MessageManger::Show(fmt::format(
        "{}或等级{}才可以开启灵根玩法", ToolManager::RealmName(first.reqJingjieLv), first.reqLv));
  PagesAbove::Open("LingGenPanel");
}

// Only shows a toast, because the server sends the task's new state before this reply.
void LogicModel::STocFinishCostTypeTask(const TocFinishCostTypeTask& reply) {
  if (reply.bSuccess) MessageManger::Show("操作成功，任务完成");
}

void RegisterRealmPage() {
  MyLauncher::Add<JingJiePanel>("JingJieBg", "境界").Alias("JingJiePanel");
}
