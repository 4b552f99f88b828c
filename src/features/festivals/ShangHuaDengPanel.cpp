#include "config/calendar.h"
#include "core/MessageManger.h"
#include "engine/Layout.h"
#include "engine/Stage.h"
#include "features/festivals/fair.h"
#include "features/festivals/festivals.h"
#include "net/Answers.h"
#include "protocol/bag.h"
#include "protocol/treasure.h"
#include "rules/lanternstreet.h"
#include "ui/BaseUI.h"
#include "ui/CatchesUp.h"
#include "ui/Rows.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

const HuaDengData* NextStreet() {
  return Tables().huadengDatas.Find(NextLanternStreet(Player().huadengStartID));
}

// A cell of a puzzle in which the player must light all lanterns. A Gap is a cell without a
// lantern.
class HuaDengItemUI final : public Component {
 public:
  enum Light { Out, Lit, Gap };

  void SetInfo(Light light, Vec2 size) {
    Object().SetSize(size);
    select.SetActive(light == Lit);
    noSelect.SetActive(light == Out);
  }

 private:
  Image select{this, "select"};
  Image noSelect{this, "noSelect"};
};

// A puzzle with lanterns. A tap switches a lantern and its neighbours on or off. The player must
// light all of them.
class ShangHuaDengPanel final : public BaseUI, public CatchesUp {
 public:
  void OpenNextBtn() {
    isSolved = true;
    shopBtn.SetActive(NextStreet());
  }

 private:
  using enum HuaDengItemUI::Light;

  void OnCreate() override;
  void OnShow(Any, Any, Args) override;
  void OnUpdateShow(Any, Args) override;
  void CatchUp() override { HandInAgain(); }
  void HandInAgain();
  void Begin(const HuaDengData& puzzle);
  void GetHuaDeng(int index);
  bool IsLit() const { return !dicItems.empty() && std::ranges::count(dicItems, Out) == 0; }
  void HandIn();
  void Turn(int index);
  void ShowLanterns();

  Label huodongTimeText{this, "#huodongTimeText"};
  Label guankanValue{this, "#guankanValue"};
  Label nameText{this, "nameText"};
  Rows<HuaDengItemUI> lanterns{this, "list", &ShangHuaDengPanel::GetHuaDeng};
  Button paihangBang{this, "keys/#paihangBang",
                     [] { Model().CTosMiaoHuiOP(RankStages, {0}).ShowWait(); }, "排行榜"};
  Button shopBtn{this, "keys/#shopBtn", [this] { UpdateShow(); }, "下一关"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  std::vector<HuaDengItemUI::Light> dicItems;  // the cells of the street, row by row
  int street = 0;                              // the id of the street that is shown
  int column = 0;
  bool isSolved = false;
};

// This is a cheat: the key K hands in the puzzle, even if the player hasn't solved it.
void ShangHuaDengPanel::OnCreate() {
  Stage::Get().keyPressed.Add({this, [this](int key) {
                                 if (key == 'k' && IsShown()) HandIn();
                               }});
}

// Begins the puzzle anew, unless it's solved and its reward hasn't been claimed yet.
void ShangHuaDengPanel::OnShow(Any, Any, Args) {
  const bool isToClaim = IsLit() && !isSolved && NextStreet();
  if (!isToClaim) street = 0;
  HandInAgain();
}

// Claims the reward if the puzzle is solved but the reward hasn't arrived yet, for example because
// the player had no ticket for the fair.
void ShangHuaDengPanel::HandInAgain() {
  UpdateShow();
  if (IsLit() && !isSolved && HasTicket()) HandIn();
}

// Shows the next puzzle. A player who has solved all sees the last one.
void ShangHuaDengPanel::OnUpdateShow(Any, Args) {
  constexpr int activity = 132;  // its id in huodongData
  const int solved = Player().huadengStartID;
  const HuaDengData* next = NextStreet();
  const HuaDengData* row = next ? next : Tables().huadengDatas.Find(solved);
  if (!row || row->stages.size() < 2)
    return Log::Error("there is no street of lanterns after {}", solved);
  const int firstStreet = NextLanternStreet(/*solved=*/0), number = row->id - firstStreet + 1;
  nameText.SetText(row->name);
  // The text calls the first puzzle 1, but the later ones 第2, 第3 and so on.
  guankanValue.SetText("关卡进度：{}{}/{}关卡", number == 1 ? "" : "第", number,
                       Tables().huadengDatas.size());
  huodongTimeText.SetText(FairPeriod(activity) + "，每关门票一张");
  // If this puzzle is already shown, its lanterns keep their state.
  if (street != row->id) Begin(*row);
}

// Begins a puzzle, in which the player must light all lanterns of a grid with gaps.
void ShangHuaDengPanel::Begin(const HuaDengData& puzzle) {
  street = puzzle.id;
  const int rows = puzzle.stages[0];
  column = puzzle.stages[1];
  dicItems.assign(static_cast<size_t>(rows * column), Out);
  for (const int gap : puzzle.emptys)  // counted from 1; a 0 means that there is none
    if (gap > 0) dicItems.at(static_cast<size_t>(gap) - 1) = Gap;
  isSolved = false;
  shopBtn.SetActive(false);
  ShowLanterns();
}

// Returns how large a lantern is, so that a row with so many lanterns fits on the page.
Vec2 SizeOfLantern(int columns) {
  if (columns <= 3) return {140, 180};
  if (columns == 4) return {108, 140};
  if (columns == 5) return {89, 115};
  return {75, 100};
}

// Shows the lanterns of the puzzle in a grid with `column` columns.
void ShangHuaDengPanel::ShowLanterns() {
  auto& grid = *lanterns.Object().Get<Layout>();
  Layout::Settings settings = grid.Get();
  settings.columns = column;
  grid.Set(settings);
  const Vec2 size = SizeOfLantern(column);
  lanterns.Fill(dicItems, [=](HuaDengItemUI& lantern, HuaDengItemUI::Light light) {
    lantern.SetInfo(light, size);
  });
}

void ShangHuaDengPanel::Turn(int index) {
  if (index < 0 || index >= std::ssize(dicItems)) return;
  HuaDengItemUI::Light& light = dicItems[static_cast<size_t>(index)];
  if (light != Gap) light = light == Lit ? Out : Lit;
}

// Switches the lantern that the player has tapped, and its neighbours, on or off. When all are lit,
// claims the reward.
void ShangHuaDengPanel::GetHuaDeng(int index) {
  if (isSolved || dicItems.at(static_cast<size_t>(index)) == Gap) return;
  const bool isFirstInRow = index % column == 0, isLastInRow = (index + 1) % column == 0;
  Turn(index);
  Turn(index - column);
  Turn(index + column);
  if (!isFirstInRow) Turn(index - 1);
  if (!isLastInRow) Turn(index + 1);
  ShowLanterns();
  if (!IsLit()) return;
  if (!NextStreet()) return MessageManger::Show("满街花灯，已全部点亮");
  if (!HasTicket()) return MessageManger::Show("庙会门票不足,无法提交领奖");
  HandIn();
}

void ShangHuaDengPanel::HandIn() {
  Model().CTosMiaoHuiOP(SolveStage, {NextLanternStreet(Player().huadengStartID)}).ShowMask();
}

}  // namespace

// Registers the page with the puzzles, and what happens after the server has accepted a solution or
// sent the ranking.
void RegisterLanternStreet() {
  MyLauncher::Add<ShangHuaDengPanel>("ShangHuaDengPanel", "赏花灯");
  using Fair = Answers<TocMiaoHuiOP>;
  Fair::On({SolveStage}, [](const TocMiaoHuiOP& reply) {
    if (!reply.bSuccess) return;
    MessageManger::ShowInventory(reply.items);
    if (auto* street = dynamic_cast<ShangHuaDengPanel*>(MyUiManger::GetUI("ShangHuaDengPanel")))
      street->OpenNextBtn();
  });
  Fair::On({RankStages}, [](const TocMiaoHuiOP& reply) {
    constexpr FairRanking ranking{"HuaDengPaiHangPanel", "赏花灯排行", "关"};
    if (reply.bSuccess) ranking.Open(reply.infos);
  });
}
