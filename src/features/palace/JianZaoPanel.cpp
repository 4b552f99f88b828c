#include "features/palace/JianZaoPanel.h"

#include "config/cultivationrows.h"
#include "core/MessageManger.h"
#include "engine/Stage.h"
#include "features/palace/grounds.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "ui/PagesAbove.h"
#include "ui/screen.h"

namespace {

using Cell = JianZaoPanel::Cell;

constexpr int gridsize = JianZaoPanel::gridsize;
// The offset from PointOf(cell) to the lower left corner of the square that is drawn for the cell.
constexpr Vec2 cornerOfCell{-5, 15};

Vec2 PointOf(Cell cell) {
  return {float(cell.x * gridsize), float(cell.y * gridsize)};
}

bool IsBuildable(Cell cell) {
  const auto column = Tables().jianzaoPostion.find(cell.x);
  return column != Tables().jianzaoPostion.end() && std::ranges::count(column->second, cell.y);
}

// Returns the lower left corner of a building's picture, relative to PointOf its upper left cell.
// The picture is centred on the building's cells: 15 is half the width of one cell, 45 of three.
Vec2 CornerOfPicture(const JIanZaoData& row, Vec2 size) {
  const float middle = row.artUnit == 1 ? 15 : 45;
  return {middle - size.x / 2, -cornerOfCell.y};
}

}  // namespace

// --- A building ---

// Shows a building. Some have a second picture, of their lights, which fades out and in again.
void GongDianItem::SetInfo(const JIanZaoData& row) {
  icon.SetPicture("GongDian/" + row.Icon);
  name.SetText(row.name);
  const std::string& lights = row.SecondLevel;
  const bool hasLights = !lights.empty() && lights != "0";
  light.SetActive(hasLights);
  if (!hasLights) return;
  light.SetPicture("GongDian/" + lights);
  if (isGlowing) return;
  isGlowing = true;
  Sequence(this)
      .Wait(0.5f)
      .Append(FadeTo(light, 0, 5))
      .Wait(0.5f)
      .Append(FadeTo(light, 1, 3))
      .SetLoops(Tween::forever);
}

void GongDianItem::StandAt(const JIanZaoData& row, Vec2 point) {
  constexpr Vec2 hall{140, 154}, pavilion{92, 106};
  const Vec2 size = row.unit > 1 ? hall : pavilion;
  Object().SetSize(size);
  Object().SetPosition(point + CornerOfPicture(row, size));
  SetInfo(row);
}

// Draws a plain light square, the picture "flash", on each cell where the player can build.
void BuildingGround::OnDraw(Screen& screen, float alpha) {
  constexpr float gap = 2, side = JianZaoPanel::gridsize - gap;
  const Vec2 zero = Object().ScreenRect().min;
  const auto square =
      Stage::Get().pictures.Get("flash", Vec2{side, side} * screen.PixelsPerUnit(), screen);
  if (!square) return;  // the window is too small to draw squares
  for (const auto& [x, column] : Tables().jianzaoPostion)
    for (const int y : column) {
      const Rect where{zero + PointOf({x, y}) + cornerOfCell, {side, side}};
      if (screen.CanSee(where)) square->Draw(screen, where, {.alpha = alpha});
    }
}

// --- Opening and closing ---

// Prepares the map of the palace: its buildings, and the clouds above them.
void JianZaoPanel::OnCreate() {
  UpdateOn({PlayerChange::Palace});
  view->leastZoom = view->mostZoom = 1;  // the player can scroll the map, but not zoom it
  view->Object().Get<TouchArea>()->tapped.Add({this, [this] { OnClick(CellAtPointer()); }});
  for (const auto& [id, item] : FixedBuildings()) {
    auto& area = item->Object().GetOrAdd<TouchArea>();
    area.isShrinking = true;
    area.tapped.Add({this, [this, id = id] { OnFixedClick(id); }});
  }
  messenger.SetActive(false);
  huodongImg.SetActive(false);
  // The icon of the button to the player's home turns pale and back, again and again.
  FadeTo(DongFuIcon, /*alpha=*/0.5f, /*seconds=*/3).SetLoops(Tween::forever, /*backAndForth=*/true);
  for (int cloud = 1; cloud <= 3; ++cloud) Drift(cloud);
}

// Moves a cloud (from 1) across the sky again and again, each time with another picture.
void JianZaoPanel::Drift(int cloud) {
  struct Way {
    Vec2 from;
    float to, seconds;
  };
  constexpr Way ways[] = {
      {{-300, 1180}, 1900, 95}, {{-700, 620}, 1900, 130}, {{-500, 900}, 1900, 75}};
  constexpr int pictures = 4;
  const Way& way = ways[cloud - 1];
  SceneObject& object = clouds[cloud];
  object.SetPosition(way.from);
  MoveTo(object, {way.to, way.from.y}, way.seconds)
      .SetEase(Ease::Linear)
      .Then({this, [this, cloud] {
               clouds[cloud].SetPicture(fmt::format("cloud {}", ++passes % pictures));
               Drift(cloud);
             }});
}

std::array<std::pair<int, GongDianItem*>, 4> JianZaoPanel::FixedBuildings() const {
  return {{{Building::Beasts, &*yushouyuan},
           {Building::Peaches, &*pantaoyuan},
           {Building::Immortals, &*wanxianlou},
           {Building::Passage, &*sanjietongdao}}};
}

// isOwn is false in another player's palace. It is empty if the player returns here from a fight.
void JianZaoPanel::OnShow(Any isOwn, Any, Args) {
  const bool comesBack = std::exchange(wasEntered, true) && !isOwn.has_value();
  if (!comesBack) return Enter(Param<bool>(isOwn, true));
  UpdateShow();
  if (!Grounds::HaveName()) StartTaiBai();
}

// Shows the player's own palace or one that he visits. If his own has no name yet, a messenger from
// heaven (TaiBai) comes to let him choose one.
void JianZaoPanel::Enter(bool isOwn) {
  SetPattern(isOwn ? JianZaoPattern::None : JianZaoPattern::Enjoy);
  UpdateShow();
  // He first sees parts of several islands with buildings, and so notices that he can scroll.
  view->ShowPoint({455, 240});
  if (!isOwn) return MessageManger::Show("欢迎来到" + PlainText(Player().EnjoyName) + "道场");
  MessageManger::Show("道主回归");
  if (!Grounds::HaveName()) StartTaiBai();
}

void JianZaoPanel::OnHide(Any) {
  arrival.Stop();  // the ceremony starts again when the player comes back
  messenger.SetActive(false);
  huodongImg.SetActive(false);
  SetPattern(JianZaoPattern::None);
}

// Shows the palace that the player visits, or his own.
void JianZaoPanel::OnUpdateShow(Any, Args) {
  const std::string ownName = Grounds::HaveName() ? Player().daochangName : "无名氏";
  daochangName.SetText("{}道场", PlainText(IsVisit() ? Player().EnjoyName : ownName));
  // After the player has named his palace, the messenger from heaven stands there as a button.
  const bool isStillFlying = messenger.IsActive();
  taibaiBtn.SetActive(!IsVisit() && Grounds::HaveName() && !isStillFlying);
  ShowFixedBuildings();
  ShowHalls();
}

// Shows the buildings beside the grid. An unbuilt one is pale, or hidden if it's the beast garden.
void JianZaoPanel::ShowFixedBuildings() {
  constexpr float pale = 0.55f;
  for (const auto& [id, item] : FixedBuildings()) {
    const JIanZaoData* row = Tables().jianzaodata.Find(id);
    const bool isBuilt = Grounds::Find(id) != nullptr;
    item->Object().SetActive(row && (isBuilt || id != Building::Beasts));
    item->Object().SetAlpha(isBuilt ? 1 : pale);
    if (row) item->SetInfo(*row);
  }
}

// Shows the buildings on the grid, except the one that the player is moving.
void JianZaoPanel::ShowHalls() {
  shown.clear();
  for (const auto& [id, building] : Grounds::Shown().JianZaoInfos)
    if (!Building::IsFixed(id) && building->data != data) shown.push_back(building);
  // Buildings with a smaller y are nearer to the viewer, so they are drawn last.
  std::ranges::stable_sort(shown, std::greater(),
                           [](const auto& building) { return building->cell.y; });
  halls.Fill(shown, [](GongDianItem& hall, const Shared<JianZaoInfo>& building) {
    hall.StandAt(*building->data, PointOf(building->cell));
  });
}

// --- Building ---

// Changes what the player does: look around, choose a building (Edit) or place it (EditJianZao).
void JianZaoPanel::SetPattern(JianZaoPattern value) {
  pattern = value;
  const bool isEditing = value == JianZaoPattern::Edit || value == JianZaoPattern::EditJianZao;
  if (value != JianZaoPattern::EditJianZao) data = nullptr;
  ground.SetActive(isEditing);
  footprint.SetActive(data != nullptr);
  view->movesOnlySideways = isEditing;
  const char* whenLooking = IsVisit() ? "退出" : "编辑";
  editBtn.SetText(isEditing ? "退出编辑" : whenLooking);
}

// Lets the player choose a place for a building, either a new one or one that he moves. Until then,
// OnFrame moves `footprint` with the pointer, and `inHand`, the building's picture, lies on it.
void JianZaoPanel::JianZaoGongDian(const JIanZaoData& row) {
  data = &row;
  moved = Grounds::Find(row.id);
  SetPattern(JianZaoPattern::EditJianZao);
  inHand->StandAt(row, {0, 0});  // at the origin of `footprint`
  UpdateShow();                  // removes the building from its old place
  MessageManger::Show("点选空地放置");
}

void JianZaoPanel::EndEditing() {
  if (!IsVisit()) SetPattern(JianZaoPattern::None);
  UpdateShow();
}

// Leaves the edit mode if the server has placed the building but its reply was lost.
void JianZaoPanel::CatchUp() {
  if (!data) return;
  const auto building = Grounds::Find(data->id);
  if (building && (!moved || building->cell != moved->cell)) EndEditing();
}

// This button ends a visit, and begins or ends the editing of the player's own palace.
void JianZaoPanel::OnEditBtnClick() {
  if (IsVisit()) return Enter(/*isOwn=*/true);  // the visitor returns to his own palace
  if (pattern == JianZaoPattern::None) {
    SetPattern(JianZaoPattern::Edit);
    return MyLauncher::BaseCreatorShow("GongDianTuZhiPanel");
  }
  EndEditing();  // a building that was picked up stays where it was, and a new one isn't built
}

JianZaoPanel::Cell JianZaoPanel::CellAtPointer() const {
  const Vec2 at =
      Stage::Get().pointer.Position() - _Conent.Object().ScreenRect().min - cornerOfCell;
  return {int(at.x / gridsize), int(at.y / gridsize)};
}

bool JianZaoPanel::IsOccupied(Cell cell) const {
  return std::ranges::any_of(shown, [=](const Shared<JianZaoInfo>& building) {
    return std::ranges::count(CellsOf(*building->data, building->cell), cell) > 0;
  });
}

// Moves the chosen building with the pointer. Its cells are red where the player can't build it.
void JianZaoPanel::OnFrame(float) {
  // After a tap, the building stays there until the server has replied.
  if (!data || Model().Awaits<GameServerMessage::TosBuildingOP>()) return;
  const Cell first = CellAtPointer();
  footprint.Object().SetPosition(PointOf(first));
  markers.Fill(CellsOf(*data, first), [&](Picture& marker, Cell cell) {
    constexpr Color Red{255, 0, 0, 77}, Green{66, 255, 74, 102};
    marker.SetTint(IsBuildable(cell) && !IsOccupied(cell) ? Green : Red);
    marker.Object().SetPosition(PointOf({cell.x - first.x, cell.y - first.y}) + cornerOfCell);
  });
}

// Builds the chosen building on this cell, or moves it there if the player already has it.
void JianZaoPanel::OnClick(Cell cell) {
  if (!data) return;
  for (const Cell covered : CellsOf(*data, cell)) {
    if (!IsBuildable(covered)) return MessageManger::Show("此地不可建造");
    if (IsOccupied(covered)) return MessageManger::Show("建筑物重叠");
  }
  const int what = Grounds::Find(data->id) ? BuildingOp::Move : BuildingOp::Build;
  Model().CtosBuildingOP(what, data->id, /*actorID=*/0, {cell.x, cell.y}).ShowMask();
}

void JianZaoPanel::OnHallClick(int index) {
  const Shared<JianZaoInfo> building = shown.at(size_t(index));
  if (data) return OnClick(CellAtPointer());
  if (pattern == JianZaoPattern::Edit) return JianZaoGongDian(*building->data);
  Open(building);
}

// Opens the tapped building, unless the player is choosing a place for another one.
void JianZaoPanel::OnFixedClick(int id) {
  if (data) return OnClick(CellAtPointer());
  if (pattern == JianZaoPattern::Edit) return;
  const Shared<JianZaoInfo> building = Grounds::Find(id);
  if (!building) return MessageManger::Show(IsVisit() ? "尚未激活" : "尚未激活，可点“编辑”建造");
  Open(building);
}

// Opens the page of a building. The table says which kind of page it has.
void JianZaoPanel::Open(const Shared<JianZaoInfo>& building) {
  constexpr int towerOfTwins = 401;
  const JIanZaoData& row = *building->data;
  if (row.type == JianZaoType::Passive)
    MyLauncher::BaseCreatorShow("XianJieGongDianAbilityPanel", building);
  else if (row.type == JianZaoType::TanChuang)
    MyLauncher::BaseCreatorShow(row.param2, building);  // param2 is the panel's name
  else if (row.type == JianZaoType::SheJiaoPanel)       // only the tower of the twins has this type
    MyLauncher::BaseCreatorShow("ChallengeCommonPanel", towerOfTwins);
}

// --- The messenger, and the button to the home ---

constexpr Vec2 away{-460, 60};

// Starts the scene in which a messenger from heaven lets the player name his palace.
void JianZaoPanel::StartTaiBai() {
  if (messenger.IsActive()) return;
  // He flies to his place, and then the decree rises from his hand and unfolds.
  constexpr Vec2 place{-190, -255}, hand{-120, -220}, unfolded{0, 70};
  decreeTitle.SetText("奉昊天金阙无上至尊自然妙有弥罗至真玉皇上帝敕命:");
  decree.SetText(
      "尔{0}昔为凡俗，于风陵渡出生，今修行岁月万载，终证道混沌，虽目前任处仙人境界，但资质中上，"
      "不日便可为一方将才，特敕封尔{0}为御马监力士，赐道号:",
      Player().playerName);
  taibaiBtn.SetActive(false);
  messenger.SetActive(true);
  messenger.Object().SetPosition(away);
  huodongImg.Object().SetPosition(hand);
  huodongImg.Object().SetScale(0.05f);
  arrival = Sequence(this)
                .Append(MoveTo(messenger, place, 0.8f))
                .Call({this, [this] { huodongImg.SetActive(true); }})
                .Append(ScaleTo(huodongImg, 1, 1))
                .Join(MoveTo(huodongImg, unfolded, 1));
}

// The messenger leaves, and the player can name his palace.
void JianZaoPanel::OnDecreeClick() {
  huodongImg.SetActive(false);
  MoveTo(messenger, away, 0.8f).Then({this, [this] {
                                        messenger.SetActive(false);
                                        UpdateShow();
                                      }});
  MyLauncher::BaseCreatorShow("FaZhiPanel");
}

void JianZaoPanel::OnTaiBaiBtnClick() {
  const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel);
  MessageManger::Show(
      fmt::format("剩余灵气:{}/{}", Player().daochangAnima, realm ? realm->lingqi : 0));
}

void JianZaoPanel::OnButton_dongfuBtnClick() {
  Hide();
  PagesAbove::Open("JiaYuanPanel");
}

void RegisterGrid() {
  MyLauncher::Add<JianZaoPanel>("JianZaoPanel", "道场");
}
