#include "rules/arttrial.h"

#include <algorithm>

#include "config/enhancement.h"
#include "config/home.h"
#include "config/item.h"
#include "config/shop.h"
#include "config/vip.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/skills/skills.h"
#include "features/treasures/treasures.h"
#include "net/Answers.h"
#include "player/OfRole.h"
#include "player/gameparam.h"
#include "player/records/palacerecords.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "protocol/welfare.h"
#include "rules/goods.h"
#include "rules/parameters.h"
#include "rules/quality.h"
#include "ui/BaseUI.h"
#include "ui/BuyPanel.h"
#include "ui/TextLog.h"
#include "ui/offers.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The dialog that tells the chance of a prize.
class ShenTongItemInfoPanel final : public BaseUI {
 private:
  // Shows how likely it is to draw the prize `param1` from the pool `param2`, or the usual pool.
  void OnShow(Any param1, Any param2, Args) override {
    const auto* prize = Param<const ShopItemData*>(param1);
    if (!prize) return;
    const SuanguaData& pool = Tables().suanguaData[Param<int>(param2, ArtTrial::pool)];
    const std::vector<int>& chances = pool.numArray;  // in hundredths of a percent
    for (size_t i = 0; i < std::min(pool.idArray.size(), chances.size()); ++i)
      if (pool.idArray[i] == prize->id)
        text.SetText("{}，获得概率{}%", prize->name, float(chances[i]) / 100);
  }

  Label text{this, "text"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

// A prize that the player has drawn.
class ShiLianRewardItem final : public Component {
 public:
  void SetInfo(const ShopItemData* prize) {
    icon.SetItem(prize->name, prize->iconQuality);
    text.SetText(TextManager::SetQualityColor(prize->name, prize->iconQuality));
  }

 private:
  Image icon{this, "icon"};
  Label text{this, "text"};
};

// The panel where the prizes that the player has drawn (`param1`) appear one after the other.
class ShiLianPanel final : public BaseUI {
 public:
  using Prizes = std::vector<const ShopItemData*>;

 private:
  void OnShow(Any param1, Any, Args) override {
    listIt = Param<Prizes>(param1);
    showIndex = 0;
    fTime = 0;
    start = true;
    sureBtn.SetActive(false);
    againBtn.SetActive(false);
    againBtn.SetText(listIt.size() == 1 ? "再抽1次" : "再抽10次");
    Reveal();
  }
  void OnHide(Any) override { start = false; }

  void OnFrame(float seconds) override {
    constexpr float pause = 0.1f;
    if (start && (fTime += seconds) >= float(showIndex) * pause) Reveal();
  }
  // Shows one more prize. After the last one, the buttons appear.
  void Reveal() {
    showIndex = std::min(showIndex + 1, listIt.size());
    items.Fill(std::span(listIt).first(showIndex), &ShiLianRewardItem::SetInfo);
    if (showIndex < listIt.size()) return;
    start = false;  // so that OnFrame doesn't call this again
    sureBtn.SetActive(true);
    againBtn.SetActive(!listIt.empty());  // it is empty if the panel was opened without a draw
  }
  void OnAgainClick();

  Rows<ShiLianRewardItem> items{this, "items", 5};
  Button sureBtn{this, "keys/sureBtn", [this] { Hide(); }, "确定"};
  Button againBtn{this, "keys/againBtn", &ShiLianPanel::OnAgainClick};

  Prizes listIt;
  size_t showIndex = 0;
  float fTime = 0;
  bool start = false;
};

// A cell with a possible prize, which lights up during the animation of a draw.
class ShiLianItem final : public Component {
 public:
  void SetInfo(const ShopItemData* prize, int fromPool) {
    it = prize;
    pool = fromPool;
    icon.SetItem(prize->name, prize->iconQuality);
    name.SetText(prize->name);
    SetLit(false);
  }
  void SetLit(bool isLit) const { lit.SetActive(isLit); }

 private:
  Image lit{this, "lit"};
  Image icon{this, "icon"};
  Button btn{this, "icon",
             [this] { MyLauncher::BaseCreatorShow("ShenTongItemInfoPanel", it, pool); }};
  Label name{this, "name"};

  const ShopItemData* it = nullptr;
  int pool = ArtTrial::pool;
};

// A gift that the player can claim after a certain number of draws.
class ShenTongLeiJiItem final : public Component {
 public:
  // The gift swings to and fro while the player can claim it.
  void SetInfo(const GetTreayreItem& item) {
    chest = &Tables().getTreasure[item.id];
    const bool isReached = Player().XianJieChouJiangTimes >= chest->value;
    canClaim = isReached && !item.isFinished;
    icon.SetItem(isReached ? "宝" : "匣", isReached ? Quality::Red : Quality::White);
    done.SetActive(item.isFinished);
    text.SetText("{}次", chest->value);
    if (!canClaim) {
      swing.Stop();
      icon.Object().SetRotation(0);
    } else if (!swing.IsRunning()) {
      swing = TurnTo(icon, 15, 0.3f).SetLoops(Tween::forever, true);
    }
  }

 private:
  void OnCreate() override { icon.Object().Get<TouchArea>()->isShrinking = true; }
  void OnClick() {
    if (canClaim)
      Model().CTosOpBoxOpen(chest->id).ShowMask();
    else if (!done.IsActive())
      MessageManger::Show(chest->desc);
  }

  Image icon{this, "icon"};
  Button btn{this, "icon", &ShenTongLeiJiItem::OnClick};
  Image done{this, "icon/done"};
  Label text{this, "text"};

  const GetTreasure* chest = nullptr;
  bool canClaim = false;
  Tween swing;
};

// The panel where the player pays tickets to draw random prizes, mostly skill books.
class ShenTongShiLianPanel final : public BaseUI {
 public:
  static inline Ref<ShenTongShiLianPanel> _instance;
  static inline OfRole<TextLog::Lines> announcements;

  void Draw(int count);
  static int LeftToday();
  static std::string WhyNoDraw(int count);
  bool IsDrawing() const { return !drawn.empty(); }
  void OpenAnimation(const TocSuanGua& reply);
  void Announce(std::string line) {
    std::erase(winners, line);
    winners.push_back(std::move(line));
    NameWinners();
  }

 private:
  static constexpr int hopCount = 10, blinkCount = 10;
  static constexpr float secondsPerHop = 1 / 3.0f, secondsPerBlink = 0.15f;

  void OnCreate() override {
    _instance = this;
    UpdateOn({PlayerChange::Bag, PlayerChange::Chests, PropCouple::XianJieMianFeiCiShu,
              PropCouple::XianJieChouJiangTimes, PropCouple::XianJieChouJiangLeftTimes,
              PropCouple::todaySuanGuaTimes});
  }
  // The building that the player has tapped names the pool of prizes. Otherwise it's the usual one.
  void OnShow(Any param1, Any, Args) override {
    const auto building = Param<Shared<JianZaoInfo>>(param1);
    index = building && building->data ? building->data->param1 : ArtTrial::pool;
    skipToggle.Set(false);
    Clear();
    cells.Fill(Prizes(), [this](ShiLianItem& cell, const ShopItemData* prize) {
      cell.SetInfo(prize, index);
    });
    UpdateShow();
    NameWinners();
  }
  // If the panel is closed before a draw's animation ends, toasts show the prizes.
  void OnHide(Any) override { MessageManger::ShowInventory(std::exchange(untold, {})); }
  void OnDisable() override {
    step.Stop();
    drawn.clear();
  }
  void OnUpdateShow(Any, Args) override;
  void ShowRewards();
  void ShowProgress(int goal);

  ShiLianPanel::Prizes Prizes() const {
    ShiLianPanel::Prizes prizes;
    for (const int id : Tables().suanguaData[index].idArray)
      if (const ShopItemData* prize = Tables().shopItemData.Find(id)) prizes.push_back(prize);
    return prizes;
  }

  void Clear() {
    OnDisable();
    Light({});
  }
  void Light(const std::vector<int>& places) const {
    for (size_t i = 0; i < cells.Count(); ++i)
      cells[i].SetLit(std::ranges::count(places, int(i)) > 0);
  }
  void Hop(int number);
  void Blink(int number);
  void ShowPrizes();
  // Adds the latest winners to the log, but not during a draw. The player may be one of them, and
  // the log would reveal his prize before the animation does.
  void NameWinners() {
    if (IsDrawing() || Model().Awaits<TosSuanGua>()) return;
    for (std::string& line : std::exchange(winners, {})) log.Add(std::move(line));
  }

  Label tonglingCount{this, "tonglingCount"};
  Label suipianCount{this, "suipianCount"};
  Rows<ShiLianItem> cells{this, "cells", 5};
  Label lefttimesText{this, "lefttimesText"};
  Toggle skipToggle{this, "skipToggle", "跳过动画"};
  Bar slider{this, "leiji/slider"};
  Label leijiTimes{this, "leiji/leijiTimes"};
  Rows<ShenTongLeiJiItem> rewards{this, "leiji/list"};
  TextLog log{this, "log", 20, *announcements};
  Button danchouBtn{this, "keys/danchouBtn", [this] { Draw(1); }, "", [] { return WhyNoDraw(1); }};
  Button shilianBtn{this, "keys/shilianBtn", [this] { Draw(10); }, "抽取10次",
                    [] { return WhyNoDraw(10); }};
  Button duiHuanBtn{this, "keys/duiHuanBtn",
                    [] { MyLauncher::BaseCreatorShow("ShenTongDuiHuanPanel"); }, "兑换"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  int index = ArtTrial::pool;
  ShiLianPanel::Prizes drawn;  // empty unless the animation of a draw is running
  std::vector<int> goals;      // the indices of the cells with those prizes
  std::vector<ItemInfo> untold;
  std::vector<std::string> winners;  // lines about winners that aren't in the log yet
  Delay step;
};

void ShenTongShiLianPanel::OnUpdateShow(Any, Args) {
  suipianCount.SetText("仙晶:{}", Player().XianJingCount());
  tonglingCount.SetText("拥有通灵券:{}（1次{}，10次{}）",
                        Player().ComputeInventoryNum(Goods::spiritTicket), ArtTrial::priceOfOne,
                        ArtTrial::priceOfTen);
  lefttimesText.SetText("今日剩余可抽取次数：{}", LeftToday());
  danchouBtn.SetText(Player().XianJieMianFeiCiShu != 0 ? "免费1次" : "抽取1次");
  ShowRewards();
}

// The player gets gifts after certain numbers of draws. Shows the first four gifts, and then the
// next one that he hasn't claimed yet, or the last one.
void ShenTongShiLianPanel::ShowRewards() {
  std::vector<const GetTreayreItem*> gifts;
  for (const auto& [id, item] : Player().getTreasureItemList()) {
    const GetTreasure* chest = Tables().getTreasure.Find(id);
    if (chest && chest->getTreaSureType == GetTreasureType::ZhuanPaneLeiJi)
      gifts.push_back(item.get());
  }
  constexpr size_t firstGifts = 4, shownGifts = firstGifts + 1;
  while (gifts.size() > shownGifts && gifts[firstGifts]->isFinished)
    gifts.erase(gifts.begin() + firstGifts);
  gifts.resize(std::min(gifts.size(), shownGifts));
  rewards.Fill(gifts,
               [](ShenTongLeiJiItem& cell, const GetTreayreItem* item) { cell.SetInfo(*item); });
  // The bar leads to the fifth gift that is shown. If there is none, or the player has claimed it,
  // the bar leads to the last gift in the table.
  constexpr int lastInTable = 9107;  // for 700 draws
  const bool hasNextGift = gifts.size() == shownGifts && !gifts.back()->isFinished;
  ShowProgress(Tables().getTreasure[hasNextGift ? gifts.back()->id : lastInTable].value);
}

// Shows how many draws the player has made, and how many he needs for the next gift.
void ShenTongShiLianPanel::ShowProgress(int goal) {
  const int times = Player().XianJieChouJiangTimes;
  const double part = double(times) / std::max(goal, 1);
  // After the first 100 draws, three quarters of the bar stay full, and only the last one moves.
  slider.Set(goal <= 100 ? part : 0.75 + 0.25 * part);
  leijiTimes.SetText("{}/{}", times, goal);
}

// Returns how many draws the player has left today. There is a limit for this panel, and another
// one that also counts his draws on other panels, such as fortune-telling.
int ShenTongShiLianPanel::LeftToday() {
  return std::min(ArtTrial::drawsADay - Player().XianJieChouJiangLeftTimes,
                  GameParamNumber(Parameter::DrawsADay) - Player().todaySuanGuaTimes);
}

// Returns why the player can't draw, or an empty text. If he lacks tickets, he can buy them.
std::string ShenTongShiLianPanel::WhyNoDraw(int count) {
  if (count > LeftToday()) return "今日可抽取次数不足";
  return Player().inventoryNumMax - std::ssize(Player().daojuItemList) < count
             ? fmt::format("道具背包小于{}", count)
             : "";
}

// Draws once or ten times. If the player has too few tickets, offers them to him.
void ShenTongShiLianPanel::Draw(int count) {
  if (IsDrawing()) return;
  const int price = count == 1 ? ArtTrial::priceOfOne : ArtTrial::priceOfTen;
  const bool isFree = count == 1 && Player().XianJieMianFeiCiShu > 0;
  if (!isFree && Player().ComputeInventoryNum(Goods::spiritTicket) < price) {
    constexpr int offerOfTickets = 1008;  // with as many tickets as one draw costs
    MessageManger::Show(
        fmt::format("{}不足{}", Tables().inventory[Goods::spiritTicket].name, price));
    return BuyPanel::Show(Tables().shopItemData[offerOfTickets]);
  }
  if (const std::string obstacle = WhyNoDraw(count); !obstacle.empty())
    return MessageManger::Show(obstacle);
  AskForDraws(index, count, DrawOf::Arts);
}

// Returns the index of the cell with this prize. If no cell has it, the first one stands for it.
int CellOf(const ShiLianPanel::Prizes& cells, int prize) {
  const auto cell = std::ranges::find(cells, prize, &ShopItemData::id);
  return cell == cells.end() ? 0 : int(cell - cells.begin());
}

// Random cells light up (Hop), then those with the prizes (Blink). Then a panel shows the prizes.
void ShenTongShiLianPanel::OpenAnimation(const TocSuanGua& reply) {
  Clear();  // also forgets the prizes of an earlier draw
  const ShiLianPanel::Prizes prizes = Prizes();
  if (prizes.empty()) return;
  goals.clear();
  for (const int id : reply.randomNums) {
    goals.push_back(CellOf(prizes, id));
    drawn.push_back(prizes[size_t(goals.back())]);
  }
  if (drawn.empty()) return;
  untold = reply.itemRewards;  // if the player closes the panel early, OnHide tells them
  if (skipToggle.IsOn()) return ShowPrizes();
  Light({0});
  step = After(secondsPerHop, {this, [this] { Hop(1); }});
}

// Lights up as many random cells as there are prizes. `number` counts these hops from 1.
void ShenTongShiLianPanel::Hop(int number) {
  if (number > hopCount) return Blink(1);
  std::vector<int> places;
  for (size_t i = 0; i < drawn.size(); ++i)
    places.push_back(ToolManager::RandomRange(0, int(cells.Count())));
  Light(places);
  step = After(secondsPerHop, {this, [this, number] { Hop(number + 1); }});
}

// Lights up the cells with the prizes at each odd `number`, and darkens them at each even one.
void ShenTongShiLianPanel::Blink(int number) {
  if (number > blinkCount) return ShowPrizes();
  Light(number % 2 == 1 ? goals : std::vector<int>());
  step = After(secondsPerBlink, {this, [this, number] { Blink(number + 1); }});
}

void ShenTongShiLianPanel::ShowPrizes() {
  const ShiLianPanel::Prizes prizes = drawn;
  untold.clear();
  Clear();
  NameWinners();
  MyLauncher::BaseCreatorShow("ShiLianPanel", prizes);
}

void ShiLianPanel::OnAgainClick() {
  const int count = listIt.size() == 1 ? 1 : 10;
  Hide();
  if (const auto& board = ShenTongShiLianPanel::_instance) board->Draw(count);
}

}  // namespace

// Logs who has recently won a prize. If the panel doesn't exist yet, keeps the lines for later.
void LogicModel::STocUpdateTianJiangHongFuRewardInfos(
    const TocUpdateTianJiangHongFuRewardInfos& reply) {
  constexpr size_t most = 20;
  for (const auto& info : std::span(reply.infos).first(std::min(reply.infos.size(), most))) {
    const ShopItemData* prize = Tables().shopItemData.Find(info.param);
    std::string line =
        fmt::format("恭喜 <color=orange>{}</color> 获得 <color=red>{}</color>",
                    PlayerName(info.name), prize ? prize->name : std::to_string(info.param));
    auto& lines = *ShenTongShiLianPanel::announcements;
    std::erase(lines, line);  // the latest lines are sent again at each login and each new day
    if (const auto& board = ShenTongShiLianPanel::_instance) {
      board->Announce(std::move(line));
    } else {
      if (lines.size() == most) lines.pop_front();
      lines.push_back(std::move(line));
    }
  }
}

void RegisterArtTrial() {
  MyLauncher::Add<ShenTongShiLianPanel>("ShenTongShiLianPanel", "神通试炼");
  MyLauncher::Add<ShiLianPanel>("ShiLianPanel", "试炼所得");
  MyLauncher::Add<ShenTongItemInfoPanel>("ShenTongItemInfoPanel");
  // Usually an animation on the panel reveals the prizes. If the player has closed the panel or is
  // watching another draw, toasts show the prizes instead.
  Answers<TocSuanGua>::On({DrawOf::Arts}, [](const TocSuanGua& reply) {
    const auto& board = ShenTongShiLianPanel::_instance;
    const Panel* prizes = MyUiManger::GetUI("ShiLianPanel");
    if (!board || !board->IsShown() || board->IsDrawing() || (prizes && prizes->IsShown()))
      return MessageManger::ShowInventory(reply.itemRewards);
    board->OpenAnimation(reply);
  });
}
