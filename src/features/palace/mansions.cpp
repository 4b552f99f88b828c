// Ruined mansions of immortals (xianfu), each with a dungeon. The player can own five.

#include "rules/mansions.h"

#include "config/boss.h"
#include "config/cultivationrows.h"
#include "config/home.h"
#include "config/taskrows.h"
#include "features/combat/Fights.h"
#include "features/dungeons/FubenBtn.h"
#include "features/palace/BuildingPage.h"
#include "features/palace/grounds.h"
#include "player/records/dungeonrecords.h"
#include "player/records/palacerecords.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

void Ask(int what, int ruin) {
  Model()
      .CtosBuildingOP(BuildingOp::Ruin, Building::Mansions, /*actorID=*/0, {what, ruin})
      .ShowMask();
}

const LocalXianFuInfo& Ruins() {
  static const LocalXianFuInfo none;
  const auto& known = Grounds::Shown().LocalXianFuInfo;
  return known ? *known : none;
}

// A row for a ruined mansion that the player owns or can buy.
class XianFuYiZhiItem final : public Component {
 public:
  void SetOwned(int id) { SetInfo(id, true); }
  void SetOffered(int id) { SetInfo(id, false); }

 private:
  void SetInfo(int id, bool owned);
  bool IsCleared() const {
    const auto dungeon = Find(Player().fubenListData, _data->fubenID);
    return dungeon && dungeon->passFlag != 0;
  }
  std::string WhyNoMansion() const;
  std::string WhyNoEntry() const;
  std::string WhyNoPurchase() const;
  void OnEnterBtnClick() {
    const StartedFight fight = Fights::OnFigthFubenBtnClick(_data->fubenID);
    fight.Watch();
    if (fight) MyLauncher::HideUi("XianFuYiZhiPanel");
  }
  void OnSaoDangBtnClick() {
    constexpr int alone = 1;
    Model().CTosSaoDangFuBen(alone, _data->fubenID).ShowMask();
  }
  void OnSelectBtnClick() {
    SureDialoguePanel::Show(
        "仙府选择", fmt::format("是否花费灵石x{}选择当前仙府·{}", _data->diamond, _data->name),
        {this, [id = _data->id] { Ask(RuinChoice::Choose, id); }});
  }
  void OnYiWangBtnClick() {
    SureDialoguePanel::Show("仙府遗忘", "是否遗忘当前仙府·" + _data->name,
                            {this, [id = _data->id] { Ask(RuinChoice::Forget, id); }});
  }

  Image yizhiIcon{this, "#yizhiIcon"};
  Label xianfuText{this, "xianfuText"};
  Label jingjieText{this, "jingjie"};
  Label rewardText{this, "reward"};
  Button enterBtn{this, "#enterBtn",
                  [this] {
                    if (!isOwned) return OnSelectBtnClick();
                    if (IsCleared()) return OnSaoDangBtnClick();
                    OnEnterBtnClick();
                  },
                  "进入", &XianFuYiZhiItem::WhyNoMansion};
  Button yiwangBtn{this, "#yiwangBtn", &XianFuYiZhiItem::OnYiWangBtnClick, "遗忘",
                   Grounds::AsGuest};

  const XianFuData* _data = nullptr;
  bool isOwned = false;
};

// Shows a ruined mansion, which leads to a dungeon. The player must buy it before he can enter.
void XianFuYiZhiItem::SetInfo(int id, bool owned) {
  _data = &Tables().XianFuDatas[id];
  isOwned = owned;
  const JingJieData* realm = Tables().jingJieData.Find(_data->jingJie);
  const FubenData* dungeon = Tables().fubendata.Find(_data->fubenID);
  yizhiIcon.SetPicture("banner " + _data->name);
  xianfuText.SetText("仙府：" + _data->name);
  jingjieText.SetText("境界：" + (realm ? realm->name : ""));
  rewardText.SetText("掉落：" + (dungeon ? dungeon->desc : ""));
  enterBtn.SetText(!isOwned ? "选择" : IsCleared() ? "扫荡" : "进入");
  yiwangBtn.SetActive(isOwned);
}

std::string XianFuYiZhiItem::WhyNoMansion() const {
  if (Grounds::AreVisited()) return Grounds::AsGuest();
  if (!_data) return "";  // no mansion is shown yet
  return isOwned ? WhyNoEntry() : WhyNoPurchase();
}

// If the player has already cleared the mansion, he gets its rewards at once, without a fight (he
// sweeps it). That needs room in his bag.
std::string XianFuYiZhiItem::WhyNoEntry() const {
  if (Ruins().times < 1) return "次数不足";
  return IsCleared() ? NoRoomForSweep() : "";
}

std::string XianFuYiZhiItem::WhyNoPurchase() const {
  if (Ruins().infos.size() >= mostMansions) return "请先遗忘任意一个仙府遗址";
  if (Player().jingjieLevel < _data->jingJie)
    return ToolManager::RealmName(_data->jingJie) + "方可选择";
  return Player().diamond < _data->diamond ? "灵石不足" : "";
}

// The page with the ruined mansions that the player owns.
class XianFuYiZhiPanel final : public BuildingPage {
 public:
  XianFuYiZhiPanel() : BuildingPage(Building::Mansions) {}

 private:
  void OnCreate() override {
    BuildingPage::OnCreate();
    UpdateOn({PlayerChange::Fuben});
  }
  void Draw(const JianZaoInfo&) override {
    times.SetText("剩余次数：{}", Ruins().times);
    list_Items.Fill(Ruins().infos, &XianFuYiZhiItem::SetOwned);
    noneText.SetActive(Ruins().infos.empty());
  }
  void Clear() override { list_Items.Fill(std::vector<int>(), &XianFuYiZhiItem::SetOwned); }

  Label tileName{this, "#tileName"};
  Label times{this, "#times"};
  Rows<XianFuYiZhiItem> list_Items{this, "list"};
  Label noneText{this, "noneText"};
  Button ChaiChuBtn{this, "keys/#chaichuBtn", &XianFuYiZhiPanel::PullDown, "拆除",
                    Grounds::AsGuest};
  Button Xiang{this, "keys/#xiangBtn", [] { MyLauncher::Show("XianFuTuJianPanel"); }, "仙府图鉴"};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};

// Returns the mansions that the player has found, and those of stories whose task he has finished.
std::vector<int> FoundMansions() {
  std::vector<int> ids = Ruins().activeIDs;
  for (const auto [id, row] : Tables().XianFuDatas) {
    const auto task = Find(Player().taskItemDic, row->param1);
    const bool isFinished = task && task->step == GameServerMessage::VQTASKSTATUS_REWARD;
    if (IsFoundByStory(*row) && isFinished) ids.push_back(id);
  }
  return ids;
}

// The page where the player can buy one of the ruined mansions that he has found.
class XianFuTuJianPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Palace}); }
  void OnShow(Any, Any, Args) override {
    _list = FoundMansions();
    UpdateShow();
  }
  void OnUpdateShow(Any, Args) override {
    std::vector<int> offered = _list;
    std::erase_if(offered, [](int id) { return std::ranges::count(Ruins().infos, id) > 0; });
    items.Fill(offered, &XianFuYiZhiItem::SetOffered);
    scene.SetActive(offered.empty());
  }

  Label tileName{this, "#tileName"};
  Rows<XianFuYiZhiItem> items{this, "list"};
  Group scene{this, "scene"};
  Label noneText{this, "scene/noneText"};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};

  std::vector<int> _list;
};

}  // namespace

void RegisterMansions() {
  MyLauncher::Add<XianFuYiZhiPanel>("XianFuYiZhiPanel", "仙府遗址");
  MyLauncher::Add<XianFuTuJianPanel>("XianFuTuJianPanel", "仙府图鉴");
}
