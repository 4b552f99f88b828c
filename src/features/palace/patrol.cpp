// The panels of the palace's magic mirror (xuntianjing), which finds worlds that bring rewards.

#include "rules/patrol.h"

#include "config/home.h"
#include "core/Main.h"
#include "core/words.h"
#include "features/palace/BuildingPage.h"
#include "features/palace/grounds.h"
#include "player/records/palacerecords.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "ui/CatchesUp.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using namespace PatrolOp;

constexpr int occupied = 1;  // the flag of a small world that a player has occupied

Request Ask(PatrolOp::Type what, int index, std::vector<int32_t> params = {}) {
  return Model().CtosXunTianJingOP(index, what, std::move(params));
}

// The reply, of type Patrol, replaces the stored worlds and opens XunTianJingWorldPanel, so
// callers don't open that page themselves.
void AskForWorlds() {
  constexpr int last = 1;
  Ask(Patrol, /*index=*/0, {last}).ShowMask();
}

// Returns a copy, which callers may shorten without changing the palace. A palace without mirror
// data counts as one without occupied worlds.
std::vector<LocalSmallWorldInfo> OccupiedWorlds(const PalaceInfo& palace) {
  return palace.localXunTianJingInfo ? palace.localXunTianJingInfo->infos
                                     : std::vector<LocalSmallWorldInfo>();
}

// The number of places is the first entry of arrayParam in the row of the mirror's present level.
// A row without entries gives 0 places.
int PlacesOf(const JianZaoInfo& mirror) {
  const auto& params = mirror.GetNewData().arrayParam;
  return params.empty() ? 0 : params[0];
}

std::string GlobeOf(const SmallWorldData& world) {
  return fmt::format("globe {} {}", world.lv, world.name);
}

void ShowWorld(const Image& icon, const Label& name, const SmallWorldData& world) {
  icon.SetPicture(GlobeOf(world));
  name.SetText(world.name);
}

// --- The mirror ---

class XiaoShiJieItem final : public Component {
 public:
  void SetInfo(const LocalSmallWorldInfo& info) { ShowWorld(icon, playerName, info.GetData()); }

 private:
  Image icon{this, "icon"};
  Label playerName{this, "playerName"};
};

// The page of the palace's mirror, a building that finds other worlds.
class XunTianJingPanel final : public BuildingPage {
 public:
  XunTianJingPanel() : BuildingPage(Building::Mirror) {}

 private:
  // Lists the small worlds that this building's owner has occupied, up to its number of places.
  void Draw(const JianZaoInfo& building) override {
    tileText.SetText(building.data->name);
    facts->SetInfo(building);
    std::vector<LocalSmallWorldInfo> worlds = OccupiedWorlds(Grounds::Shown());
    const size_t places = size_t(PlacesOf(building));
    // Cuts only the end of the list, so an item's index here is also its index in the full list,
    // which XunChaRewardPanel relies on. With 3 worlds and 2 places, the page lists the first two
    // and shows 2/2.
    if (worlds.size() > places) worlds.resize(places);
    worldsText.SetText("小世界：{}/{}", worlds.size(), places);
    listItems.Fill(worlds, &XiaoShiJieItem::SetInfo);
    noneText.SetActive(worlds.empty());
  }
  void Clear() override {
    facts->Clear();
    listItems.Fill(std::vector<LocalSmallWorldInfo>(), &XiaoShiJieItem::SetInfo);
  }
  // The index arrives as `slot` in XunChaRewardPanel::OnShow.
  void OnItemClick(int index) { MyLauncher::BaseCreatorShow("XunChaRewardPanel", {}, index); }
  void OnXunchaBtnClick() {
    // Worlds that are already stored are shown without a request. Otherwise the page has to wait
    // for the reply, which opens it.
    if (!Player().LocalSmallWorldInfos.empty())
      return MyLauncher::BaseCreatorShow("XunTianJingWorldPanel");
    AskForWorlds();
  }

  Label tileText{this, "#tileText"};
  Label worldsText{this, "worlds/count"};
  Rows<XiaoShiJieItem> listItems{this, "worlds/list", &XunTianJingPanel::OnItemClick, 5};
  Label noneText{this, "worlds/none"};
  Nested<BuildingFacts> facts{this, "facts"};
  Button deleBtn{this, "keys/#deleBtn", [this] { PullDown(); }, "拆除", Grounds::AsGuest};
  Button upBtn{this, "keys/#upBtn", [this] { Raise(); }, "升级", &XunTianJingPanel::WhyNotRaised};
  Button xunchaBtn{this, "keys/#xunchaBtn", &XunTianJingPanel::OnXunchaBtnClick, "巡查三界",
                   Grounds::AsGuest};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};

// --- The worlds that the last search has found ---

class xunchaMapItem final : public Component {
 public:
  void SetInfo(const LocalSmallWorldInfo& info) {
    ShowWorld(icon, playerName, info.GetData());
    taken.SetActive(info.flag == occupied);
  }
  void SetGo(bool isChosen) const { dituBg.SetActive(isChosen); }

 private:
  Image dituBg{this, "dituBg"};
  Image icon{this, "icon"};
  Image taken{this, "taken"};
  Label playerName{this, "playerName"};
};

// The page where the player chooses a small world to occupy.
class XunTianJingWorldPanel final : public BaseUI, public CatchesUp {
  void OnUpdateShow(Any, Args) override;
  // Forgets the choice, so that it doesn't carry over to the next time the page opens.
  void OnHide(Any) override { chosen = 0; }
  void CatchUp() override { AskForWorlds(); }
  void OnItemClick(int index);
  int Chosen() const;  // the index of the chosen world, or -1
  static std::string WhyNoPatrol() {
    // Reads the player's own palace, not Grounds::Shown(), because a patrol uses up his own times.
    // Missing mirror data counts as no times left.
    const auto& mirror = Player().palace->localXunTianJingInfo;
    const bool hasTimes = mirror && mirror->times >= 1;
    return hasTimes ? "" : fmt::format("每天只能巡查{}次", Numeral(patrolsADay));
  }
  std::string WhyNoPlace() const;
  void OnXunchaBtnClick() {
    constexpr int again = 0;
    SureDialoguePanel::Show("巡查三界", "是否确认舍弃当前小世界坐标，重新获取新的世界坐标？",
                            {this, [] { Ask(Patrol, /*index=*/0, {again}).ShowMask(); }});
  }
  // Sends both the position in the list and the dbID. The handler of the reply uses an index to
  // mark the occupied world in the stored list. WhyNoPlace() gives a reason while Chosen() is -1.
  void OnZhanlingBtnClick() { Ask(Occupy, Chosen(), {chosen}).ShowMask(); }

  Rows<xunchaMapItem> items{this, "items", &XunTianJingWorldPanel::OnItemClick};
  Label proText{this, "Image/#proText"};
  Button xunchaBtn{this, "keys/#xunchaBtn", &XunTianJingWorldPanel::OnXunchaBtnClick, "再次巡查",
                   WhyNoPatrol};
  Button zhanlingBtn{this, "keys/#zhanlingBtn", &XunTianJingWorldPanel::OnZhanlingBtnClick, "占领",
                     &XunTianJingWorldPanel::WhyNoPlace};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};

  int chosen = 0;  // the dbID of the chosen world
};

// Shows the small worlds that the patrol has found, each at its place in the sky.
void XunTianJingWorldPanel::OnUpdateShow(Any, Args) {
  constexpr Vec2 places[worldsOfPatrol] = {{-190, 150}, {20, 210},  {200, 110},
                                           {-110, -30}, {110, -60}, {-210, -190}};
  std::vector<LocalSmallWorldInfo> found = Player().LocalSmallWorldInfos;
  // Each world needs an entry in `places`, so worlds beyond the end of that table are left out.
  if (found.size() > std::size(places)) found.resize(std::size(places));
  items.Fill(found, &xunchaMapItem::SetInfo);
  const int chosenWorld = Chosen();
  for (size_t i = 0; i < items.Count(); ++i) {
    items[i].Object().SetPosition(places[i]);
    items[i].SetGo(int(i) == chosenWorld);
  }
  // Chosen() gives an index into the player's stored list, not into the shortened copy `found`, so
  // the description is read from the stored list.
  proText.SetText(chosenWorld < 0
                      ? "星河之中，每一点光都是一方世界。"
                      : Player().LocalSmallWorldInfos[size_t(chosenWorld)].GetData().desc);
}

// Looks the world up by dbID each time instead of keeping an index, so the choice stays right if
// the list is replaced. A world that is gone or has become occupied gives -1, even while `chosen`
// still holds its dbID.
int XunTianJingWorldPanel::Chosen() const {
  const auto& found = Player().LocalSmallWorldInfos;
  const auto world = std::ranges::find(found, chosen, &LocalSmallWorldInfo::dbID);
  return world == found.end() || world->flag == occupied ? -1 : int(world - found.begin());
}

void XunTianJingWorldPanel::OnItemClick(int index) {
  const LocalSmallWorldInfo& world = Player().LocalSmallWorldInfos.at(size_t(index));
  // A tap on an occupied world leaves the earlier choice as it is.
  if (world.flag == occupied) return MessageManger::Show("当前小世界已经被占领");
  chosen = world.dbID;
  // Moves the mark to the new choice and shows that world's description.
  UpdateShow();
}

// Returns why the player can't occupy the chosen small world, or an empty text.
std::string XunTianJingWorldPanel::WhyNoPlace() const {
  const PalaceInfo& own = *Player().palace;
  if (Chosen() < 0) return "请选择要占领的小世界";
  const auto mirror = Find(own.JianZaoInfos, Building::Mirror);
  const int places = mirror ? PlacesOf(*mirror) : 0;
  // A player without a mirror has 0 places, and 0 >= 0 already blocks him. With 2 places, one
  // occupied world leaves room for another, but two don't.
  return std::ssize(OccupiedWorlds(own)) >= places ? "小世界上限，请先遗弃一个小世界" : "";
}

// --- The details window of a world that the player occupies ---

int SecondsExplored(const LocalSmallWorldInfo& info) {
  return Main::_instance->GetCurrentTime() - info.createTime - info.value;
}

// Shows one occupied world, known only by its position in the list of the palace on display. The
// world is looked up again at each update, so the page follows changes to that list.
class XunChaRewardPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Palace}); }
  void OnShow(Any, Any slot, Args) override {
    index = Param<int>(slot, 0);
    UpdateShow();
  }
  void OnUpdateShow(Any, Args) override;
  std::string WhyNoReward() const;  // why the reward can't be claimed, or ""
  void OnYiqiBtnClick() {
    SureDialoguePanel::Show("遗弃世界",
                            "是否确认遗弃当前小世界？您将会失去所有已探索的时间，并且不会获得奖励",
                            {this, [slot = index] { Ask(GiveUp, slot).ShowMask(); }});
  }

  Image icon{this, "#icon"};
  Label playerName{this, "facts/#playerName"};
  Label quality{this, "facts/#quality"};
  Label time{this, "facts/#time"};
  Label proText{this, "#proText"};
  Button rewardBtn{this, "keys/#rewardBtn", [this] { Ask(Claim, index).ShowMask(); }, "领取奖励",
                   &XunChaRewardPanel::WhyNoReward};
  Button yiqiBtn{this, "keys/#yiqiBtn", &XunChaRewardPanel::OnYiqiBtnClick, "遗弃",
                 Grounds::AsGuest};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};

  int index = 0;
};

// Shows one of the small worlds that the palace's owner has occupied.
void XunChaRewardPanel::OnUpdateShow(Any, Args) {
  const std::vector<LocalSmallWorldInfo> worlds = OccupiedWorlds(Grounds::Shown());
  // The list may have become shorter since the page opened, for example after a world was given
  // up. The page then keeps its last texts.
  if (index < 0 || index >= std::ssize(worlds)) return;
  const LocalSmallWorldInfo& info = worlds[size_t(index)];
  const SmallWorldData& world = info.GetData();
  icon.SetPicture(GlobeOf(world));
  playerName.SetText("世界名称：" + world.name);
  quality.SetText("世界品质：{}", world.lv);
  // After SumTime seconds a world is completely explored, and brings nothing more.
  const int seconds = std::min(SecondsExplored(info), world.SumTime);
  // Whole years only, since the division drops the rest. The cap above makes the test for equality
  // enough: with a SumTime of 7200, 9000 explored seconds become 7200, and the world is marked as
  // full.
  time.SetText("探索时间：{}年{}", seconds / palaceYear,
               seconds == world.SumTime ? "（已满）" : "");
  proText.SetText(world.desc);
}

std::string XunChaRewardPanel::WhyNoReward() const {
  const std::vector<LocalSmallWorldInfo> worlds = OccupiedWorlds(Grounds::Shown());
  // Must come before worlds[index], which would otherwise read past the end of a shortened list.
  // AsGuest() gives a visitor his message, and "" in the player's own palace.
  if (Grounds::AreVisited() || index >= std::ssize(worlds)) return Grounds::AsGuest();
  const LocalSmallWorldInfo& info = worlds[size_t(index)];
  // Uses the uncapped time. With a chanchuTime of 3600, a reason is given at 3599 seconds, but
  // none from 3600 on.
  return SecondsExplored(info) < info.GetData().chanchuTime ? "探索时间太短，尚无收获" : "";
}

}  // namespace

// Handles the replies about small worlds, which a patrol finds and the player can occupy.
void LogicModel::STocXunTianJingOP(const TocXunTianJingOP& reply) {
  if (!reply.isSuccess) return;
  auto& found = PlayerInfoForSocket::_instance->LocalSmallWorldInfos;
  switch (reply.type) {
    case Patrol:
      // A patrol's reply holds the whole list, so the old worlds must go first. Otherwise both
      // would be shown together.
      found.clear();
      for (const SmallWorldInfo& info : reply.infos)
        found.push_back({info.dbID, info.cfgID, info.createTime, info.rate, info.value, info.flag});
      return MyLauncher::BaseCreatorShow("XunTianJingWorldPanel");
    case Occupy:
      // Marks the world in the stored list, because that list isn't requested again while it has
      // entries. The palace's own list of occupied worlds isn't changed here; it comes with
      // STocUpdateDaoChangInfo.
      if (reply.index >= 0 && reply.index < std::ssize(found))
        found[size_t(reply.index)].flag = occupied;
      return MyLauncher::HideUi("XunTianJingWorldPanel");
    case Claim:
      return MessageManger::ShowInventory(reply.items);
    case GiveUp:
      // The page's index may belong to another world once this one has left the list, so the page
      // closes.
      return MyLauncher::HideUi("XunChaRewardPanel");
    default:
      return;
  }
}

// The first argument is the key by which BaseCreatorShow and HideUi find these pages above, so a
// renamed key must change there too.
void RegisterPatrol() {
  MyLauncher::Add<XunTianJingPanel>("XunTianJingPanel", "巡天镜");
  MyLauncher::Add<XunTianJingWorldPanel>("XunTianJingWorldPanel", "巡查三界");
  MyLauncher::Add<XunChaRewardPanel>("XunChaRewardPanel", "小世界");
}
