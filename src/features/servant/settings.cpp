#include <numeric>

#include "config/boss.h"
#include "config/monster.h"
#include "config/vip.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/combat/Adventure.h"
#include "features/dungeons/FloorChallenge.h"
#include "features/servant/LingPuPanel.h"
#include "features/servant/servant.h"
#include "player/OfRole.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/adventure.h"
#include "rules/dungeons.h"
#include "rules/realms.h"
#include "ui/ItemRows.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

OfRole<std::vector<int32_t>> sent;

// Returns the servant's settings, including changes that the server hasn't confirmed yet.
const std::vector<int32_t>& Settings() {
  const auto known = ToolManager::GetLingPuInfoArray();
  if (sent->empty() || !Model().Awaits<TosJiaYuanOP>()) sent->assign(known.begin(), known.end());
  return *sent;
}

// The dialog where the player sets how many fights his servant (lingpu) may buy each day.
class LingPuTimeTiaoZheng final : public SinglePanel<LingPuTimeTiaoZheng, BaseUI> {
 private:
  void OnShow(Any param1, Any param2, Args args) override;
  void OnUpdateShow(Any, Args) override;
  void Step(int by) {
    times = std::clamp(times + by, 0, std::max(maxTimes, 0));
    number.SetText("{}", times);
  }
  void OnSureClick() {
    ChangeSetting(which, times);
    Hide({});
  }

  Label title{this, "title"};
  Button minusBtn{this, "numbers/minusBtn", [this] { Step(-1); }, "－"};
  Label number{this, "numbers/number"};
  Button plusBtn{this, "numbers/plusBtn", [this] { Step(1); }, "＋"};
  Label most{this, "most"};
  Button sureBtn{this, "sureBtn", &LingPuTimeTiaoZheng::OnSureClick, "确定"};
  Button closeBtn{this, "closeBtn", &LingPuTimeTiaoZheng::Panel::Hide};

  ServantSetting which = ServantSetting::QuickFights;
  int times = 0, maxTimes = 0;
};

void LingPuTimeTiaoZheng::OnShow(Any param1, Any param2, Args args) {
  which = Param<ServantSetting>(param1, which);
  times = SettingOf(which);
  BaseUI::OnShow(param1, param2, args);
}

// Lets the player choose how many quick fights or additional dungeon visits the servant may buy.
void LingPuTimeTiaoZheng::OnUpdateShow(Any, Args) {
  std::string price;
  if (which == ServantSetting::QuickFights) {
    title.SetText("快速战斗次数");
    maxTimes = Player().saodangTimesLimit;
    const int cheapest = quickFightPrices[1];  // after the free one
    price =
        fmt::format("首次免费，其后每次{}至{}灵石", cheapest, std::ranges::max(quickFightPrices));
  } else {
    title.SetText("购买副本次数");
    const VipData* vip = Tables().vipData.Find(Player().vipLevel);
    maxTimes = vip ? vip->fubenTimes : 0;
    price = fmt::format("每次{}灵石", dungeonAttemptPrice);
  }
  most.SetText("最大次数:{}\n{}", maxTimes, price);
  Step(0);  // keeps the number within the new limit
}

// The settings of the player's servant.
class LingpuSetPanel final : public SinglePanel<LingpuSetPanel, BaseUI> {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Home}); }
  void OnUpdateShow(Any, Args) override {
    fights.SetText("{}次", SettingOf(ServantSetting::QuickFights));
    entries.SetText("{}次", SettingOf(ServantSetting::DungeonEntries));
    smelting.Set(SettingOf(ServantSetting::Smelting) == 1);
    jadeBed.Set(SettingOf(ServantSetting::JadeBed) == 1);
  }
  static void Ask(ServantSetting which) {
    MyLauncher::BaseCreatorShow("LingPuTimeTiaoZheng", which);
  }

  Label fights{this, "fights/value"};
  Button fightsBtn{this, "fights/btn", [] { Ask(ServantSetting::QuickFights); }, "调整"};
  Label entries{this, "entries/value"};
  Button entriesBtn{this, "entries/btn", [] { Ask(ServantSetting::DungeonEntries); }, "调整"};
  Toggle smelting{this, "smelting",
                  [](bool isOn) { ChangeSetting(ServantSetting::Smelting, isOn); },
                  "自动炼化闲置装备"};
  Toggle jadeBed{this, "jadeBed", [](bool isOn) { ChangeSetting(ServantSetting::JadeBed, isOn); },
                 "寒玉床自动收功"};
  Button sureBtn{this, "sureBtn", &LingpuSetPanel::Panel::Hide, "确定"};
  Button closeBtn{this, "closeBtn", &LingpuSetPanel::Panel::Hide};
};

// Some towers stand in the mortal world, but are meant for immortals from their first floor on.
bool IsForImmortals(const FloorChallenge& tower) {
  const std::vector<int32_t>& monsters = tower.Point(1).monsteridArray;
  const Monster* first = monsters.empty() ? nullptr : Tables().monster.Find(monsters[0]);
  return tower.IsOfImmortals() || (first && first->jingjieLv >= GreatRealm::immortal);
}

// A row with a tower, and how often the player can still reset it today.
class ItemLingPuAtkUI final : public Component {
 public:
  void SetInfo(int tower) {
    const FloorChallenge challenge(tower);
    view.SetPicture("banner " + challenge.Row().name);
    title.SetText((IsForImmortals(challenge) ? "仙界·" : "") + challenge.Row().name);
    const int resets = challenge.State().leftChongzhiTimes;
    count.SetText(TextManager::SetColor(fmt::format("（剩余次数：{}）", resets),
                                        resets < 1 ? ColorMySelf::Dark : ColorMySelf::Green));
  }

 private:
  Image view{this, "view"};
  Label title{this, "title"};
  Label count{this, "count"};
};

// The list of towers. If the player taps a tower, he gets its rewards without a fight.
class LingPuAutoTiaoZHanPanel final : public SinglePanel<LingPuAutoTiaoZHanPanel, BaseUI> {
 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Challenge, VQPROPTYPE_TIAOZHANBUYTIMES, PropCouple::xiantiaozhanBuy});
  }
  void OnUpdateShow(Any, Args) override;
  void setValue(int tower);

  ItemRows<ItemLingPuAtkUI, int> list{this, "list", &LingPuAutoTiaoZHanPanel::setValue};
  Label purchases{this, "purchases"};
  Button closeBtn{this, "closeBtn", &LingPuAutoTiaoZHanPanel::Panel::Hide};
};

// Lists the towers whose rewards the servant can get without fights. Immortals have another one.
void LingPuAutoTiaoZHanPanel::OnUpdateShow(Any, Args) {
  std::vector<int> towers(homeTowers);
  std::iota(towers.begin(), towers.end(), 1);
  const FloorChallenge anyHomeTower(1);  // they share the number of resets that he can buy
  std::string left = fmt::format("剩余重置购买次数:{}", anyHomeTower.PurchasesLeft());
  if (Player().jingjieLevel > lastMortalRealm) {
    towers.push_back(towerOfImmortals);
    left +=
        fmt::format("\n仙界剩余重置购买次数:{}", FloorChallenge(towerOfImmortals).PurchasesLeft());
  }
  std::erase_if(towers, [](int tower) { return !FloorChallenge(tower).Exists(); });
  list.Fill(towers, &ItemLingPuAtkUI::SetInfo);
  purchases.SetText(std::move(left));
}

// The servant sweeps a tower (takes its rewards without fights), resets it, sweeps it again and so
// on. Returns why he can't, or an empty text. `allResets` includes those that the player can buy.
std::string WhyNoAutoSweep(const FloorChallenge& tower, int allResets) {
  // Without a reset, there is nothing to repeat. The tower's own page offers a single sweep.
  if (allResets < 1) return "次数不足";
  if (Adventure::Manner() == CombatManner::Challenge) return "正在挑战中，无法扫荡";
  const bool beginsWithReset = !tower.CanSweep();
  if (!beginsWithReset) return "";
  // If the player has never got beyond the first floor, a reset would bring nothing.
  if (tower.State().historyFloor < 2) return "已扫荡到历史最高层";
  const bool mustBuyReset = tower.State().leftChongzhiTimes < 1;
  return mustBuyReset && Player().diamond < towerResetPrice ? "灵石不足，无法增加次数" : "";
}

// Asks whether the servant shall sweep this tower and reset it, until no reset is left.
void LingPuAutoTiaoZHanPanel::setValue(int tower) {
  const FloorChallenge challenge(tower);
  const int resetsLeft = ToolManager::GetChallengeDataTimes(challenge.Row());
  if (const std::string why = WhyNoAutoSweep(challenge, resetsLeft); !why.empty())
    return MessageManger::Show(why);
  std::string text =
      fmt::format("您将自动挑战 - {}，剩余重置次数:{}", challenge.Row().name, resetsLeft);
  if (const int toBuy = challenge.PurchasesLeft(); toBuy > 0)
    text += fmt::format("\n其中{}次须购买，每次{}灵石，灵石用尽即止", toBuy, towerResetPrice);
  SureDialoguePanel::Show("自动挑战", text, {&LingPuPanel::Instance(), [tower] {
                                               LingPuPanel::Instance().ChallegeData(tower);
                                             }});
  Hide({});
}

}  // namespace

int SettingOf(ServantSetting which) {
  return Player().lingPuInfo ? Settings().at(static_cast<size_t>(which)) : 0;
}

void ChangeSetting(ServantSetting which, int value) {
  if (!Player().lingPuInfo) return;
  std::vector<int32_t> next = Settings();
  next.at(static_cast<size_t>(which)) = value;
  *sent = next;
  Model().CTosJiaYuanOP(HomeOp::SetServant, std::move(next)).InBackground();
}

void RegisterServantSettings() {
  MyLauncher::Add<LingpuSetPanel>("LingpuSetPanel", "灵仆设置");
  MyLauncher::Add<LingPuTimeTiaoZheng>("LingPuTimeTiaoZheng", "次数调整");
  MyLauncher::Add<LingPuAutoTiaoZHanPanel>("LingPuAutoTiaoZHanPanel", "自动闯塔");
}
