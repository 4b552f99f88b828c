// The palace's garden, where the player hatches spirit beasts that bring him materials.

#include "rules/beasts.h"

#include "config/home.h"
#include "core/Main.h"
#include "features/palace/BuildingPage.h"
#include "features/palace/grounds.h"
#include "net/IfDone.h"
#include "player/records/palacerecords.h"
#include "protocol/bag.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "rules/goods.h"
#include "ui/BuyPanel.h"
#include "ui/ItemRows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using namespace BeastOp;

constexpr int fullTime = 10'000;

using Beast = Shared<LocalLingShouInfo>;
using Nest = Shared<PackageItemInfo>;

Request Ask(BeastOp::Type what, int64_t index) {
  return Model().CTosLingShouOP(index, what, {});
}

const LocalLingShouYuanInfo& Garden() {
  static const LocalLingShouYuanInfo none;
  const auto& known = Grounds::Shown()._LingShouYuan;
  return known ? *known : none;
}

std::vector<Beast> Beasts() {
  std::vector<Beast> beasts;
  for (const auto& [index, beast] : Garden().LingShouInfo) beasts.push_back(beast);
  return beasts;
}
std::vector<Nest> Nests() {
  std::vector<Nest> nests;
  for (const auto& [index, nest] : Garden().items)
    if (Tables().LingShouDatas.Find(nest->configID)) nests.push_back(nest);
  return nests;
}

// What the garden offers to the beasts at one of its levels.
struct GardenLevel {
  int lv = 0;
  int places = 0;               // how many beasts it has room for
  int ripeningTime = fullTime;  // with 8000, a beast ripens in 80% of the usual time
  int Free() const { return places - int(Garden().LingShouInfo.size()); }
  int PercentSaved() const { return (fullTime - ripeningTime) * 100 / fullTime; }
  float YearsSaved(const LingShouData& kind) const {
    return float(fullTime - ripeningTime) / fullTime * float(kind.chanchuTime);
  }
};

// Returns the present level of the garden, which is one of the palace's buildings.
GardenLevel LevelOfGarden() {
  const auto garden = Grounds::Find(Building::Beasts);
  if (!garden) return {};
  const JIanZaoData& row = garden->GetNewData();
  return {.lv = row.lv, .places = row.arrayParam.at(0), .ripeningTime = row.arrayParam.at(1)};
}

int AgeOf(const LocalLingShouInfo& beast) {
  return (Main::_instance->GetCurrentTime() - beast.bornTime) / palaceYear;
}

bool IsRipe(const LocalLingShouInfo& beast) {
  return AgeOf(beast) >= RipeAge(*beast.data, LevelOfGarden().ripeningTime);
}

// Returns the beast's name in the colour of its quality, or an empty text for an unknown quality.
std::string GetQuality(const LingShouData& kind) {
  constexpr const char* colors[] = {"white", "#a8f2ff", "#51bc11", "#ffa1f7", "#ff6a29", "#ff1c41"};
  if (kind.quality < 1 || kind.quality > int(std::size(colors))) return "";
  return fmt::format("<color={}>{}</color>", colors[kind.quality - 1], kind.name);
}

const char* KindOf(const LingShouData& kind) {
  constexpr const char* names[] = {"", "妖兽", "异兽", "仙兽", "凶兽"};
  return names[kind.type >= 1 && kind.type <= 4 ? kind.type : 0];
}

// A row for a beast, a nest or a type of beast.
class ShouYuanItem final : public Component {
 public:
  void SetInfo(const Beast& beast) {
    if (beast) return Show(*beast->data, IsRipe(*beast) ? "可收获" : "");
    playerName.SetText("空");
    count.SetActive(false);
    icon.SetPicture("slot 兽巢");
  }
  void SetNest(const Nest& nest) {
    Show(Tables().LingShouDatas[nest->configID], fmt::format("x{}", nest->count));
  }
  void SetKind(const LingShouData* kind) { Show(*kind, ""); }

 private:
  void Show(const LingShouData& kind, const std::string& note) {
    playerName.SetText(GetQuality(kind));
    count.SetText(note);
    count.SetActive(!note.empty());
    icon.SetPicture(fmt::format("beast {} {}", kind.quality, kind.name));
  }

  Image icon{this, "icon"};
  Label count{this, "count"};
  Label playerName{this, "playerName"};
};

// The details window of a beast, a nest or a type of beast.
class LingShouInfoPanel final : public SinglePanel<LingShouInfoPanel, BaseUI> {
 public:
  enum Mode { None = -1, OfBeast = 1, OfNest, OfKind };

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Palace, PlayerChange::Bag}); }
  void OnSecond() override { UpdateShow(); }  // updates the beast's age
  // `which` depends on `mode`: it is a beast's index, a nest's index or the id of a type of beast.
  void OnShow(Any mode, Any which, Args) override {
    type = Mode(Param<int>(mode, None));
    index = Param<int64_t>(which);
    UpdateShow();
  }
  void OnHide(Any) override { type = None; }
  void OnUpdateShow(Any, Args) override;
  void ShowKind(const LingShouData& kind);
  void ShowBeast(const LocalLingShouInfo& beast);
  Beast Shown() const {
    const auto beast = Garden().LingShouInfo.find(index);
    return type == OfBeast && beast != Garden().LingShouInfo.end() ? beast->second : nullptr;
  }
  const LingShouData* ShownKind() const;

  std::string WhyNoStage() const {
    const Beast beast = Shown();
    if (Grounds::AreVisited() || !beast) return Grounds::AsGuest();
    return beast->JinJieLv >= lastStageOfBeast ? "当前培育已上限" : "";
  }
  std::string WhyNoHarvest() const {
    const Beast beast = Shown();
    if (Grounds::AreVisited() || !beast) return Grounds::AsGuest();
    return IsRipe(*beast) ? "" : "尚在孵化，不可收获";
  }
  static std::string WhyNoPlace() {
    if (Grounds::AreVisited()) return Grounds::AsGuest();
    return LevelOfGarden().Free() < 1 ? "灵兽园孵化上限" : "";
  }
  void OnFangShengBtnClick() {
    SureDialoguePanel::Show("灵兽放生", "是否确认放生当前灵兽？",
                            {this, [index = index] { Ask(Release, index).ShowMask(); }});
  }
  void OnPeiYuBtnClick(BeastOp::Type operation);
  void OnFanYuBtnClick() {
    SureDialoguePanel::Show("灵兽孵化", "是否确认孵化此灵兽，进入您的灵兽园？",
                            {this, [index = index] { Ask(Hatch, index).ShowMask(); }});
  }

  Image icon{this, "#icon"};
  Label playerNameText{this, "infoGo/#playerNameText"};
  Label typeText{this, "infoGo/#typeText"};
  Label stateText{this, "infoGo/#stateText"};
  Label jieduan{this, "growth/#jieduan"};
  Label peiyuValue{this, "growth/#peiyuValue"};
  Label rewardAdd{this, "growth/#rewardAdd"};
  Label FanYuJinDu{this, "growth/#FanYuJinDu"};
  Label desc{this, "#desc"};
  Group forBeasts{this, "forBeasts"};
  Button FangShengBtn{this, "forBeasts/#FangShengBtn", &LingShouInfoPanel::OnFangShengBtnClick,
                      "放生", Grounds::AsGuest};
  Button PeiYuBtn{this, "forBeasts/#PeiYuBtn", [this] { OnPeiYuBtnClick(Raise); }, "培育",
                  &LingShouInfoPanel::WhyNoStage};
  Button YiJianPeiYu{this, "forBeasts/#YiJianPeiYu", [this] { OnPeiYuBtnClick(RaiseFully); },
                     "一键培育", &LingShouInfoPanel::WhyNoStage};
  Button ShouHuoBtn{this, "forBeasts/#ShouHuoBtn", [this] { Ask(Harvest, index).ShowMask(); },
                    "收获", &LingShouInfoPanel::WhyNoHarvest};
  Button FanYu{this, "#FanYu", &LingShouInfoPanel::OnFanYuBtnClick, "孵化", WhyNoPlace};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};

  Mode type = None;
  int64_t index = 0;
};

void LingShouInfoPanel::OnUpdateShow(Any, Args) {
  forBeasts.SetActive(type == OfBeast);
  FanYu.SetActive(type == OfNest);
  if (const Beast beast = Shown()) return ShowBeast(*beast);
  if (const LingShouData* kind = ShownKind()) return ShowKind(*kind);
  if (type != None) Hide();  // the beast or the nest is gone
}

// Returns the type of beast that the window describes, or the type that hatches from its nest.
const LingShouData* LingShouInfoPanel::ShownKind() const {
  if (type == OfKind) return Tables().LingShouDatas.Find(int(index));
  const auto nest = Garden().items.find(index);
  const bool isNest = type == OfNest && nest != Garden().items.end();
  return isNest ? Tables().LingShouDatas.Find(nest->second->configID) : nullptr;
}

// Shows what all beasts of this kind have in common. ShowBeast adds the state of a single one.
void LingShouInfoPanel::ShowKind(const LingShouData& kind) {
  icon.SetPicture(fmt::format("beast {} {}", kind.quality, kind.name));
  const std::string coloredName = GetQuality(kind);
  playerNameText.SetText("灵兽名称：" + coloredName);
  typeText.SetText("类型：{}", KindOf(kind));
  desc.SetText("描述：" + kind.desc);
  stateText.SetText("状态：未知");
  jieduan.SetText("当前阶数：0阶");
  peiyuValue.SetText("培育进度：0%");
  FanYuJinDu.SetText("繁育进度：0/0");
  rewardAdd.SetText("收益增加：0%");
}

// Shows the state of a beast. The garden's level shortens the time that it needs.
void LingShouInfoPanel::ShowBeast(const LocalLingShouInfo& beast) {
  ShowKind(*beast.data);
  const GardenLevel garden = LevelOfGarden();
  stateText.SetText("状态：{}（{}/{}年）", IsRipe(beast) ? "可收获" : "孵化中", AgeOf(beast),
                    RipeAge(*beast.data, garden.ripeningTime));
  jieduan.SetText("当前阶数：{}", beast.JinJieLv);
  peiyuValue.SetText("培育进度：{}%", beast.JinJieValue);
  // Each percent of its progress makes it yield some percent more.
  rewardAdd.SetText("收益增加：{}%", beast.JinJieValue * percentMorePerPercent);
  desc.SetText("描述：{}\n灵兽园{}级，产出时间-{}%，实际效果：-{:.4g}年", beast.data->desc,
               garden.lv, garden.PercentSaved(), garden.YearsSaved(*beast.data));
}

// Asks whether to raise the beast by one stage or to the last one. WhyNoStage has already checked
// that it isn't there yet. If the player has too little grain for it, offers him some.
void LingShouInfoPanel::OnPeiYuBtnClick(BeastOp::Type operation) {
  constexpr int grainOffer = 2014;
  const Beast beast = Shown();
  if (!beast) return;
  const bool isFully = operation == RaiseFully;
  const int stages = isFully ? lastStageOfBeast - beast->JinJieLv : 1;
  const int needed = beast->data->count * stages;
  if (Player().ComputeInventoryNum(Goods::spiritGrain) < needed) {
    MessageManger::Show("灵谷道具不足");
    return BuyPanel::Show(Tables().shopItemData[grainOffer]);
  }
  SureDialoguePanel::Show(
      isFully ? "一键培育" : "灵兽培育",
      isFully ? fmt::format("是否确认培育此灵兽到{}阶？将消耗灵谷x{}", lastStageOfBeast, needed)
              : fmt::format("是否愿意花费灵谷x{}培育此灵兽？", needed),
      {this, [operation, index = index] { Ask(operation, index).ShowMask(); }});
}

void ShowDetails(LingShouInfoPanel::Mode mode, int64_t which) {
  MyLauncher::BaseCreatorShow("LingShouInfoPanel", int(mode), which);
}

// The page of the garden.
class LingShouYuanPanel final : public BuildingPage {
 public:
  LingShouYuanPanel() : BuildingPage(Building::Beasts) {}

 private:
  void OnSecond() override { UpdateShow(); }  // a beast may be ripe now
  void Draw(const JianZaoInfo& building) override;
  void Clear() override { facts->Clear(); }
  void Open(const char* panel) { MyLauncher::BaseCreatorShow(panel, Building()); }
  static std::vector<int64_t> Ripe() {
    std::vector<int64_t> ripe;
    for (const Beast& beast : Beasts())
      if (IsRipe(*beast)) ripe.push_back(beast->index);
    return ripe;
  }
  static std::string WhyNoHarvest() {
    if (Grounds::AreVisited()) return Grounds::AsGuest();
    return Ripe().empty() ? "暂无可收获的灵兽" : "";
  }
  void OnRewardBtnClick() {
    for (const int64_t beast : Ripe()) Ask(Harvest, beast).ShowWait();
  }

  Label PlayerName{this, "bg/#PlayerName"};
  Label Count{this, "bg/#Count"};
  Label shenshouInfo{this, "bg/list/#shenshouInfo"};
  Nested<BuildingFacts> facts{this, "facts"};
  Button peiyuBtn{this, "keys/#peiyuBtn", [this] { Open("PeiYuLingShouPanel"); }, "培育"};
  Button FuHuaBtn{this, "keys/#fuhuaBtn", [this] { Open("LingShouFuHuaPanel"); }, "孵化",
                  Grounds::AsGuest};
  Button rewardBtn{this, "keys/#rewardBtn", &LingShouYuanPanel::OnRewardBtnClick, "一键收获",
                   WhyNoHarvest};
  Button upBtn{this, "keys/#upBtn", [this] { BuildingPage::Raise(); }, "升级",
               &LingShouYuanPanel::WhyNotRaised};
  Button xianbu{this, "keys/#xianbu", [this] { Open("LingShouTuJianPanel"); }, "仙兽图鉴"};
  Button HelpBtn{this, "#helpBtn", [] { MessageManger::Show("巡天镜、万仙楼、仙界遗迹掉落兽窝"); },
                 "?"};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};

const std::string& OwnerName() {
  if (Grounds::AreVisited()) return Player().EnjoyName;
  return Grounds::HaveName() ? Player().daochangName : Player().playerName;
}

// Shows the garden of the spirit beasts, and which of them can be harvested.
void LingShouYuanPanel::Draw(const JianZaoInfo& building) {
  facts->SetInfo(building);
  PlayerName.SetText("园主：{}", PlainText(OwnerName()));
  Count.SetText("数量：{}/{}", Beasts().size(), LevelOfGarden().places);
  std::string lines;
  for (const Beast& beast : Beasts()) {
    const std::string coloredName = GetQuality(*beast->data);
    if (coloredName.empty()) continue;  // the table gives this beast a quality that doesn't exist
    lines += coloredName + (IsRipe(*beast) ? "  可收获\n" : "\n");
  }
  shenshouInfo.SetText(lines.empty() ? "暂无孵化灵兽" : lines);
}

// The page with the beasts in the garden and the nests in the bag.
class PeiYuLingShouPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Palace}); }
  void OnSecond() override { UpdateShow(); }  // a beast may be ripe now
  // Shows the garden's beasts, and the nests in the bag: items with beasts that haven't hatched.
  void OnUpdateShow(Any, Args) override {
    std::vector<Beast> places = Beasts();
    places.resize(std::max(places.size(), size_t(LevelOfGarden().places)));  // adds empty ones
    ShouYuanText.SetText("兽园信息：{}/{}", Beasts().size(), LevelOfGarden().places);
    ShouYuanItems.Fill(places, &ShouYuanItem::SetInfo);
    PackageText.SetText("背包灵兽：{}/{}", Nests().size(), Player().inventoryNumMax);
    PackageItems.Fill(Nests(), &ShouYuanItem::SetNest);
  }
  void OnBeastClick(int place) {
    if (const auto beasts = Beasts(); place < std::ssize(beasts))
      ShowDetails(LingShouInfoPanel::OfBeast, beasts[size_t(place)]->index);
  }
  void OnNestClick(int place) {
    ShowDetails(LingShouInfoPanel::OfNest, Nests().at(size_t(place))->index);
  }

  Label ShouYuanText{this, "#ShouYuanText"};
  Rows<ShouYuanItem> ShouYuanItems{this, "LingShouParent", &PeiYuLingShouPanel::OnBeastClick, 5};
  Label PackageText{this, "#PackageText"};
  Rows<ShouYuanItem> PackageItems{this, "PackageParent", &PeiYuLingShouPanel::OnNestClick, 5};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};

// The page that hatches many nests at once, chosen by the material that their beasts bring.
class LingShouFuHuaPanel final : public BaseUI {
  struct Material {
    int id;
    const char* name;
  };
  static constexpr Material materials[] = {
      {Goods::darkIron, "玄铁"}, {Goods::sacredWood, "神木"}, {Goods::leather, "皮革"}};

  void OnCreate() override { UpdateOn({PlayerChange::Palace}); }
  // Shows the garden's free places, and how many nests bring each material.
  void OnUpdateShow(Any, Args) override {
    const GardenLevel garden = LevelOfGarden();
    places.SetText("空余位置：{}/{}", garden.Free(), garden.places);
    int line = 1;
    for (const Material& material : materials)
      counts[line++].SetText("{}：{}巢", material.name, CountNests(material.id));
  }
  static int CountNests(int material) {
    int nests = 0;
    for (const Nest& stack : GetIndex(material)) nests += stack->count;
    return nests;
  }
  static std::string WhyNoNest(const Material& material) {
    if (LevelOfGarden().Free() < 1) return "灵兽园繁育上限";
    return GetIndex(material.id).empty() ? fmt::format("没有产出{}的兽巢", material.name) : "";
  }
  void OnMaterialClick(int number);
  static std::vector<Nest> GetIndex(int material);
  void FuHua(const std::vector<Nest>& nests);

  Label places{this, "places"};
  Many<Label> counts{this, "counts/count01", 3};
  Many<Button> keys{this,
                    "keys/key01",
                    {"玄铁", "神木", "皮革"},
                    &LingShouFuHuaPanel::OnMaterialClick,
                    [](int number) { return WhyNoNest(materials[number - 1]); }};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};

// Asks whether to hatch the nests whose beasts bring this material.
void LingShouFuHuaPanel::OnMaterialClick(int number) {
  const Material& material = materials[number - 1];
  SureDialoguePanel::Show(
      fmt::format("一键孵化-{}", material.name),
      fmt::format("优先孵化奖励材料为{}类型的灵兽，灵兽不足时，则默认停止", material.name),
      {this, [this, id = material.id] { FuHua(GetIndex(id)); }});
}

// Returns the nests whose beasts bring this material, with the best beasts first.
std::vector<Nest> LingShouFuHuaPanel::GetIndex(int material) {
  const auto kindOf = [](const Nest& nest) -> const LingShouData& {
    return Tables().LingShouDatas[nest->configID];
  };
  std::vector<Nest> nests = Nests();
  std::erase_if(nests, [&](const Nest& nest) { return kindOf(nest).rewardIDs != material; });
  std::ranges::stable_sort(nests, std::greater(),
                           [&](const Nest& nest) { return kindOf(nest).quality; });
  return nests;
}

// Hatches as many of these nests as the garden has room for. A nest in the bag can stand for
// several, and each of them needs its own request.
void LingShouFuHuaPanel::FuHua(const std::vector<Nest>& nests) {
  // Waiting for each reply would take too long, so all requests go out together, but at most these.
  constexpr int mostRequests = 35;
  const int room = std::min(LevelOfGarden().Free(), mostRequests);
  std::vector<int64_t> queue;
  for (const Nest& nest : nests)
    for (int i = 0; i < nest->count && std::ssize(queue) < room; ++i) queue.push_back(nest->index);
  const auto tellIfFull = [] {
    if (LevelOfGarden().Free() < 1) MessageManger::Show("灵兽园繁育上限");
  };
  for (size_t i = 0; i < queue.size(); ++i) {
    Request request = Ask(Hatch, queue[i]).ShowWait();
    const bool isLast = i + 1 == queue.size();
    if (isLast) std::move(request).Then({this, IfDone(tellIfFull)});
  }
}

// The list of all types of beasts.
class LingShouTuJianPanel final : public BaseUI {
  void OnUpdateShow(Any, Args) override {
    std::vector<const LingShouData*> kinds;
    for (const auto [id, kind] : Tables().LingShouDatas) kinds.push_back(kind);
    _items.Fill(kinds, &ShouYuanItem::SetKind);
  }
  void OnItemClick(const LingShouData* kind) { ShowDetails(LingShouInfoPanel::OfKind, kind->id); }

  Label tileName{this, "#tileName"};
  ItemRows<ShouYuanItem, const LingShouData*> _items{this, "list",
                                                     &LingShouTuJianPanel::OnItemClick, 4};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};

}  // namespace

// Tells the player that the server has done what he wanted for a spirit beast.
void LogicModel::STocLingShouOP(const TocLingShouOP& reply) {
  if (!reply.isSuccess) return;
  const auto closeDetails = [](const char* toast) {
    MessageManger::Show(toast);
    MyLauncher::HideUi("LingShouInfoPanel");
  };
  switch (reply.type) {
    case Release:
      return closeDetails("放生成功");
    case Raise:
    case RaiseFully:
      return MessageManger::Show("培育成功");
    case Harvest:
      closeDetails("收获成功");
      return MessageManger::ShowInventory(reply.items);
    case Breed:
      return closeDetails("繁育成功");
    case Hatch:
      return closeDetails("孵化成功");
    default:
      return;
  }
}

void RegisterBeasts() {
  MyLauncher::Add<LingShouYuanPanel>("LingShouYuanPanel", "灵兽园");
  MyLauncher::Add<PeiYuLingShouPanel>("PeiYuLingShouPanel", "培育灵兽");
  MyLauncher::Add<LingShouFuHuaPanel>("LingShouFuHuaPanel", "一键孵化");
  MyLauncher::Add<LingShouInfoPanel>("LingShouInfoPanel", "灵兽");
  MyLauncher::Add<LingShouTuJianPanel>("LingShouTuJianPanel", "仙兽图鉴");
}
