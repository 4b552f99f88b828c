#include "config/calendar.h"
#include "core/MessageManger.h"
#include "engine/Layout.h"
#include "engine/Stage.h"
#include "features/festivals/fair.h"
#include "features/festivals/festivals.h"
#include "net/Answers.h"
#include "protocol/treasure.h"
#include "rules/lanternstreet.h"
#include "ui/BaseUI.h"
#include "ui/CatchesUp.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

const HuaDengData* NextPuzzle() {
  return Tables().huadengDatas.Find(NextLanternStreet(Player().huadengStartID));
}

// A cell of a puzzle in which the player must light all lanterns. A Gap has no lantern.
class HuaDengItemUI final : public Component {
 public:
  enum Light { Out, Lit, Gap };

  void SetInfo(const std::string& lantern, Light light, Vec2 size) {
    Object().SetSize(size);
    select.SetPicture("floating-lantern lit " + lantern);
    noSelect.SetPicture("floating-lantern unlit " + lantern);
    select.SetActive(light == Lit);
    noSelect.SetActive(light == Out);
  }

 private:
  Image select{this, "select"};
  Image noSelect{this, "noSelect"};
};

// A puzzle with lanterns that must all be lit. A tap switches a lantern and its neighbours.
class ShangHuaDengPanel final : public SinglePanel<ShangHuaDengPanel, BaseUI>, public CatchesUp {
 public:
  // Called when the server has told the reward of a puzzle. If the connection was lost, it tells it
  // again, and the page may already show the next puzzle.
  void OpenNextBtn() {
    if (shownID != Player().huadengStartID) return;
    isSolved = true;
    shopBtn.SetActive(NextPuzzle());
  }

 private:
  using enum HuaDengItemUI::Light;

  void OnCreate() override;
  void OnShow(Any, Any, Args) override;
  void OnUpdateShow(Any, Args) override;
  void CatchUp() override { HandInAgain(); }
  // Claims the reward of a solved puzzle if it is still due, for example for lack of a ticket.
  void HandInAgain() {
    UpdateShow();
    if (IsLit() && !isSolved && HasTicket()) HandIn();
  }
  void Begin(const HuaDengData& puzzle);
  void GetHuaDeng(int index);
  bool IsLit() const { return !dicItems.empty() && std::ranges::count(dicItems, Out) == 0; }
  void HandIn() {
    Model().CTosMiaoHuiOP(SolveStage, {NextLanternStreet(Player().huadengStartID)}).ShowMask();
  }
  // Switches the lantern in this cell on or off, if the grid has such a cell.
  void Turn(int index) {
    if (index < 0 || index >= std::ssize(dicItems)) return;
    HuaDengItemUI::Light& light = dicItems[static_cast<size_t>(index)];
    if (light != Gap) light = light == Lit ? Out : Lit;
  }
  void ShowLanterns();

  Label huodongTimeText{this, "#huodongTimeText"};
  Label guankanValue{this, "#guankanValue"};
  Label nameText{this, "nameText"};
  Rows<HuaDengItemUI> lanterns{this, "list", &ShangHuaDengPanel::GetHuaDeng};
  Button paihangBang{this, "keys/#paihangBang",
                     [] { Model().CTosMiaoHuiOP(RankStages, {0}).ShowWait(); }, "排行榜"};
  Button shopBtn{this, "keys/#shopBtn", [this] { UpdateShow(); }, "下一关"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  std::vector<HuaDengItemUI::Light> dicItems;  // the cells of the puzzle, row by row
  int shownID = 0;                             // the id of the puzzle that is shown
  int columns = 0;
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
  const bool isToClaim = IsLit() && !isSolved && NextPuzzle();
  if (!isToClaim) shownID = 0;
  HandInAgain();
}

// Returns 关卡进度：1/30关卡 for the first puzzle, 关卡进度：第2/30关卡 for the second, and so on.
std::string ProgressText(const HuaDengData& puzzle) {
  const int firstID = NextLanternStreet(/*solved=*/0), number = puzzle.id - firstID + 1;
  return fmt::format("关卡进度：{}{}/{}关卡", number == 1 ? "" : "第", number,
                     Tables().huadengDatas.size());
}

// Shows the next puzzle. A player who has solved all sees the last one.
void ShangHuaDengPanel::OnUpdateShow(Any, Args) {
  constexpr int activity = 132;  // its id in huodongData
  const int lastSolved = Player().huadengStartID;
  const HuaDengData* next = NextPuzzle();
  const HuaDengData* puzzle = next ? next : Tables().huadengDatas.Find(lastSolved);
  const bool hasGrid = puzzle && puzzle->stages.size() >= 2;  // the numbers of rows and columns
  if (!hasGrid) return Log::Error("there is no street of lanterns after {}", lastSolved);
  nameText.SetText(puzzle->name);
  guankanValue.SetText(ProgressText(*puzzle));
  huodongTimeText.SetText(FairPeriod(activity) + "，每关门票一张");
  // If this puzzle is already shown, its lanterns keep their state.
  if (shownID != puzzle->id) Begin(*puzzle);
}

// Begins a puzzle, in which the player must light all lanterns of a grid with gaps.
void ShangHuaDengPanel::Begin(const HuaDengData& puzzle) {
  shownID = puzzle.id;
  const int rows = puzzle.stages[0];
  columns = puzzle.stages[1];
  dicItems.assign(static_cast<size_t>(rows * columns), Out);
  for (const int gap : puzzle.emptys)  // counted from 1; a 0 means that there is none
    if (gap > 0) dicItems.at(static_cast<size_t>(gap) - 1) = Gap;
  isSolved = false;
  shopBtn.SetActive(false);
  ShowLanterns();
}

// Returns how large a lantern is, so that a row with so many lanterns fits on the page.
Vec2 SizeOfLantern(int columns) {
  if (columns <= 3) return {140, 170};
  if (columns == 4) return {108, 131};
  if (columns == 5) return {89, 108};
  return {75, 91};
}

void ShangHuaDengPanel::ShowLanterns() {
  auto& grid = *lanterns.Object().Get<Layout>();
  Layout::Settings settings = grid.Get();
  settings.columns = columns;
  grid.Set(settings);
  const Vec2 size = SizeOfLantern(columns);
  const std::string& name = Tables().huadengDatas.Find(shownID)->name;
  lanterns.Fill(dicItems, [&](HuaDengItemUI& lantern, HuaDengItemUI::Light light) {
    lantern.SetInfo(name, light, size);
  });
}

// Switches the tapped lantern and its neighbours on or off. When all are lit, claims the reward.
void ShangHuaDengPanel::GetHuaDeng(int index) {
  if (isSolved || dicItems.at(static_cast<size_t>(index)) == Gap) return;
  const bool isFirstInRow = index % columns == 0, isLastInRow = (index + 1) % columns == 0;
  Turn(index);
  Turn(index - columns);  // does nothing above the first row and below the last one
  Turn(index + columns);
  if (!isFirstInRow) Turn(index - 1);
  if (!isLastInRow) Turn(index + 1);
  ShowLanterns();
  if (!IsLit()) return;
  const bool hasSolvedAll = !NextPuzzle();  // then he plays the last puzzle again, for no reward
  if (hasSolvedAll) return MessageManger::Show("满街花灯，已全部点亮");
  if (!HasTicket()) return MessageManger::Show("庙会门票不足,无法提交领奖");
  HandIn();
}

}  // namespace

void RegisterLanternStreet() {
  MyLauncher::Add<ShangHuaDengPanel>("ShangHuaDengPanel", "赏花灯");
  using Fair = Answers<TocMiaoHuiOP>;
  Fair::On({SolveStage}, [](const TocMiaoHuiOP& reply) {
    if (!reply.bSuccess) return;
    MessageManger::ShowInventory(reply.items);
    if (auto& page = ShangHuaDengPanel::_instance) page->OpenNextBtn();
  });
  Fair::On({RankStages}, [](const TocMiaoHuiOP& reply) {
    constexpr FairRanking ranking{"HuaDengPaiHangPanel", "赏花灯排行", "关"};
    if (reply.bSuccess) ranking.Open(reply.infos);
  });
}
