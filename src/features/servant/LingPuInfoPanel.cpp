// The panel where the spirit servant (lingpu) reports what his work has brought.

#include <sstream>

#include "config/boss.h"
#include "config/item.h"
#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/benches/smelting.h"
#include "features/combat/LixianPanel.h"
#include "features/combat/rewardtexts.h"
#include "features/servant/LingPuPanel.h"
#include "player/InventoryItem.h"
#include "player/OfRole.h"
#include "player/state/Find.h"
#include "protocol/dungeon.h"
#include "rules/quality.h"
#include "ui/TextLog.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The log of the tasks that the player's servant (lingpu) has done for him.
class LingPuInfoPanel final : public SinglePanel<LingPuInfoPanel, BaseUI> {
 public:
  static void OnInterrupted() {
    isInterrupted = true;
    if (!_instance) return;
    _instance->secondsLeft = 0;
    _instance->state.SetText("任务中断");
  }
  static void ForgetInterruption() { isInterrupted = false; }

 private:
  void OnShow(Any param1, Any param2, Args args) override;
  void OnHide(Any param1) override;
  void OnSecond() override {
    if (secondsLeft > 0) EndIn(secondsLeft - 1);
  }
  void Begin(ServantReport kind);

  void SaoDangFuBtn(const TocFightSaoDangFuBen& gains, const char* heading);
  void SetCombatResult(Any reward, Args args);
  void KuaiSuZhanDou(const TocQuickFight& gains);
  void Add(const std::string& text);

  void ZiDongRongLian(const std::vector<int64_t>& pieces);
  void AddSmelted();
  std::optional<Request> SmeltNext();
  void OnSmelted(Series::End end);

  void EndIn(int seconds);
  void ShowCountdown();

  static constexpr size_t mostLines = 200;
  static inline OfRole<TextLog::Lines> lines;
  static inline bool isInterrupted = false;  // whether the last work was broken off

  Label Text_tileName{this, "title"};
  TextLog textInfo{this, "view", mostLines, *lines};
  Label state{this, "state"};
  Button closeBtn{this, "closeBtn", &LingPuInfoPanel::Panel::Hide};
  Series smelting{this, &LingPuInfoPanel::OnSmelted};

  std::vector<int64_t> indexs;  // the indices of the equipment that will be smelted next
  int64_t ronglianzhi = 0;
  int secondsLeft = 0;
  bool awaitsResult = false;  // the result of the last request isn't added up yet
};

// Ends the previous report, and prepares the panel for a new one.
void LingPuInfoPanel::Begin(ServantReport kind) {
  smelting.Stop();
  secondsLeft = 0;
  state.SetText("");
  // If the servant has stopped, this can be the late result of interrupted work. Then the report
  // must end with 任务中断.
  const auto servant = LingPuPanel::_instance;  // null if the player has never opened it
  const bool hasStopped = servant && !servant->IsWorking();
  if (!hasStopped) isInterrupted = false;
  if (servant) servant->Wait();  // until this report has ended
  // These reports start with an empty log. The others are added to the lines that it has.
  if (kind == ServantReport::QuickFight || kind == ServantReport::Smelting) textInfo.Clear();
}

// Reports what the servant has just done. `param1` says what it was, `param2` what the server sent.
void LingPuInfoPanel::OnShow(Any param1, Any param2, Args args) {
  const ServantReport kind{Param<int>(param1)};
  Begin(kind);
  switch (kind) {
    case ServantReport::Sweep:
      return SaoDangFuBtn(Param<TocFightSaoDangFuBen>(param2), "");
    case ServantReport::Gate: {
      auto gains = Param<TocFightSaoDangFuBen>(param2);
      gains.fubenType = {};  // the heading already names the type
      return SaoDangFuBtn(gains, "扫荡天机之争完毕\n获得资源如下：\n");
    }
    case ServantReport::Boss:
      return SetCombatResult(param2, args);
    case ServantReport::QuickFight:
      return KuaiSuZhanDou(Param<TocQuickFight>(param2));
    case ServantReport::Smelting:
      return ZiDongRongLian(Param<std::vector<int64_t>>(param2));
    default:
      return EndIn(/*seconds=*/0);
  }
}

void LingPuInfoPanel::OnHide(Any) {
  secondsLeft = 0;
  smelting.Stop();
  if (LingPuPanel::_instance) LingPuPanel::_instance->Clear();
}

// Adds each line of the text to the log, without the empty ones.
void LingPuInfoPanel::Add(const std::string& text) {
  std::istringstream stream(text);
  for (std::string line; std::getline(stream, line);)
    if (!line.empty()) textInfo.Add(line);
}

// --- The reports for the different types of work ---

// Reports what a sweep has brought. Then smelts the equipment among it, if the servant may do that.
// A sweep brings the rewards of a dungeon or tower without a fight.
void LingPuInfoPanel::SaoDangFuBtn(const TocFightSaoDangFuBen& gains, const char* heading) {
  if (!MaySmelt()) {
    Add(heading + LixianPanel::GetSweepStr(gains));
    return EndIn(/*seconds=*/0);
  }
  // The report doesn't list equipment, because most of it is smelted immediately.
  TocFightSaoDangFuBen listed = gains;
  std::erase_if(listed.itemRewards, [](const ItemInfo& item) {
    const Inventory* row = Tables().inventory.Find(item.id);
    return row && row->InventoryType == InventoryType::Equip;
  });
  Add(heading + LixianPanel::GetSweepStr(listed));
  const auto redOnes = std::ranges::count_if(gains.indexes, [](int64_t index) {
    const auto piece = Find(Player().inventoryItemlist, index);
    return piece && piece->invetory->quality == Quality::Red;
  });
  if (redOnes > 0)
    Add(TextManager::SetQualityColor(fmt::format("获得红色装备x{}", redOnes), Quality::Red));
  ZiDongRongLian(gains.indexes);
}

// Reports a fight against a boss. `reward` is for a victory. `args` contains the reward for taking
// part, which the player gets even after a defeat, and the boss's id.
void LingPuInfoPanel::SetCombatResult(Any reward, Args args) {
  constexpr int secondsAfterFieldBoss = 20, secondsAfterOthers = 3;
  const auto won = Param<Maybe<TocFightReward>>(reward);
  const auto forTakingPart =
      args.empty() ? Maybe<TocFightReward>() : Param<Maybe<TocFightReward>>(args[0]);
  const BossData* boss = Tables().bossData.Find(args.size() > 1 ? Param<int>(args[1]) : 0);
  const auto report = [this](const std::string& money, const TocFightReward& from) {
    Add(money);
    for (const auto& list : {WonItems(from.itemRewards), SoldItems(from.sellItems)})
      for (const std::string& line : list) Add(line);
  };
  const bool isWon = won && won->IsSuccess;
  Add(fmt::format("挑战{}{}", boss ? boss->name : "", isWon ? "" : "失败"));
  if (isWon) report(ToolManager::GetRewardSourceStr(*won), *won);
  if (forTakingPart) report(TakingPartStr(*forTakingPart), *forTakingPart);
  EndIn(boss && boss->type == BossType::YewaiBoss ? secondsAfterFieldBoss : secondsAfterOthers);
}

// Reports what a quick fight has brought, and smelts equipment if the servant may do that.
void LingPuInfoPanel::KuaiSuZhanDou(const TocQuickFight& gains) {
  Add(LixianPanel::GetQuickFightStr(gains));
  if (!MaySmelt()) return EndIn(/*seconds=*/0);
  // The reply doesn't say which pieces are new, so the servant looks through the whole bag.
  std::vector<int64_t> pieces;
  for (const auto& [index, piece] : Player().inventoryItemlist) pieces.push_back(index);
  ZiDongRongLian(pieces);
}

// --- The furnace ---

// Smelts the suitable ones among these pieces of equipment, which are given by their indices.
void LingPuInfoPanel::ZiDongRongLian(const std::vector<int64_t>& pieces) {
  indexs = pieces;
  ronglianzhi = 0;
  awaitsResult = false;
  state.SetText("熔炼中...");
  smelting.Start([this] { return SmeltNext(); });
}

// Adds up what the furnace has made. New equipment is put into `indexs`, to be smelted next.
void LingPuInfoPanel::AddSmelted() {
  for (const EquipRongLianResult& result : LastSmelting().results) {
    ronglianzhi += result.lianhuaValue;
    indexs.push_back(result.resultIndex);
    for (const int32_t id : result.newEquipIndex) Add("熔炼所得:" + ItemName(id));
  }
}

// Requests to smelt the suitable equipment in `indexs`, or returns nothing if there is none. Called
// again after each reply, because the furnace can make new equipment from the old one.
std::optional<Request> LingPuInfoPanel::SmeltNext() {
  if (awaitsResult) AddSmelted();  // fills `indexs` again
  std::vector<int64_t> next;
  for (const int64_t index : std::exchange(indexs, {})) {
    const auto piece = Find(Player().inventoryItemlist, index);
    if (!piece || !IsSpare(*piece) || IsBetterThanWorn(*piece)) continue;
    const Inventory& row = *piece->invetory;
    Add("熔炼装备:" + TextManager::SetQualityColor(row.name, row.quality));
    next.push_back(index);
  }
  awaitsResult = !next.empty();
  if (next.empty()) return {};
  return Model().CTosEquipRongLian(std::move(next));
}

// Called when nothing is left to smelt, or when smelting has stopped early. If the server hasn't
// answered, the servant also gives up his other tasks.
void LingPuInfoPanel::OnSmelted(Series::End end) {
  if (end == Series::End::Stopped) return;
  if (ronglianzhi > 0) Add(fmt::format("获得熔炼值{}", ronglianzhi));
  if (end != Series::End::Unanswered) return EndIn(/*seconds=*/0);
  if (LingPuPanel::_instance) LingPuPanel::_instance->Clear();
  SayInterrupted(end);
}

// --- The end of a report ---

// Ends the report after this time. Then the servant goes on with his next task.
void LingPuInfoPanel::EndIn(int seconds) {
  secondsLeft = seconds;
  if (seconds > 0) return ShowCountdown();
  state.SetText(isInterrupted ? "任务中断" : "任务完成");
  if (LingPuPanel::_instance) LingPuPanel::_instance->Resume();
}

// Shows how long the servant waits before the next fight, and how many are left today.
void LingPuInfoPanel::ShowCountdown() {
  const int work = LingPuPanel::_instance ? LingPuPanel::_instance->Work() : LingPuPanel::noWork;
  std::string left;
  if (work == HelpBosses) left = fmt::format("剩余援助次数：{}，", Player().yuanzhuTimes);
  if (work == FieldBosses) left = fmt::format("剩余野外次数：{}，", Player().yewaiBossAtkTimes);
  state.SetText("{}倒计时:{}", left, secondsLeft);
}

}  // namespace

void SayInterrupted(Series::End end) {
  if (end == Series::End::Unanswered) MessageManger::Show("连接中断，灵仆已停手，请重新吩咐");
  LingPuInfoPanel::OnInterrupted();
}

void ForgetInterruption() {
  LingPuInfoPanel::ForgetInterruption();
}

void RegisterServantReport() {
  MyLauncher::Add<LingPuInfoPanel>("LingPuInfoPanel", "灵仆回报");
}
