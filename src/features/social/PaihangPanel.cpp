#include "config/cultivationrows.h"
#include "core/ToolManager.h"
#include "features/social/social.h"
#include "net/Answers.h"
#include "player/CharacterData.h"
#include "player/records/PaihangItem.h"
#include "player/terms.h"
#include "protocol/task.h"
#include "ui/CatchesUp.h"
#include "ui/Pager.h"
#include "ui/PlayerLine.h"
#include "ui/RankingPanel.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int firstMap = 1001, lastMap = 1999;

// In the protocol, COIN means the ranking by map progress, and DIAMOND that by spirit stones.
constexpr CmdRankType rankingByMaps = VQRANKTYPE_COIN, rankingByStones = VQRANKTYPE_DIAMOND;

// Returns the text for the value by which this ranking orders the players. In the ranking by maps,
// the value is the map that a player has reached, and the text says how many lie behind him.
std::string ValueText(CmdRankType type, int64_t data) {
  switch (type) {
    case VQRANKTYPE_POWER:
      return fmt::format("战斗力：{}", data);
    case VQRANKTYPE_LEVEL:
      return fmt::format("等级：{}", data);
    case VQRANKTYPE_JINGJIE:
      return "境界：" + ToolManager::RealmName(int(data));
    case rankingByStones:
      return "灵石：" + ToolManager::NumShow(data);
    case rankingByMaps:
      return data >= firstMap && data <= lastMap ? fmt::format("关卡：{}", data - firstMap)
                                                 : fmt::format("关卡：{}(异常)", data);  // no map
    default:
      return "";
  }
}

// Returns the player's realm, and how far he is on the way to the next one.
std::string OwnRealm() {
  const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel);
  if (!realm) return "";
  const float rate = realm->exp > 0 ? float(Player().jingjieCurrentXiuwei) / float(realm->exp) : 0;
  return ToolManager::GetJingjieRateStr(realm->name, rate);
}

// Returns the text for this player's own value in a ranking.
std::string OwnValue(CmdRankType type) {
  switch (type) {
    case VQRANKTYPE_POWER:
      return fmt::format("战斗力：{}", Player().power);
    case VQRANKTYPE_LEVEL:
      return fmt::format("等级：{}", Player().character01 ? Player().character01->lv : 0);
    case VQRANKTYPE_JINGJIE:
      return "境界：" + OwnRealm();
    case rankingByStones:
      return "灵石：" + ToolManager::NumShow(Player().diamond);
    case rankingByMaps:  // counts the maps before the one that he has reached
      return fmt::format("关卡：{}级地图", Player().maxMapID - firstMap);
    default:
      return "";
  }
}

class PaihangItemUI final : public RankRow {
 public:
  // Shows a player at his place in the ranking, with a button that opens his profile.
  void SetInfo(const PaihangItem& item, CmdRankType type) {
    ShowPlace(item.pos, posBg, posText);
    const int sex = item.headIcon;  // the portrait's number says it
    who->Show({.actorID = item.uid, .name = item.name, .level = item.lv, .sex = sex});
    who->SetSubtitle(ValueText(type, item.data));
    who->SetNote(fmt::format("uid:{}", item.uid));
    const auto showProfile = [id = item.uid] {
      Model().CTosViewOtherInfo(id, ViewedOn::Rankings, /*deleteHaoYouID=*/0);
    };
    who->SetButton(1, "查看", {this, showProfile});
  }

 private:
  Image posBg{this, "posBg"};
  Label posText{this, "posBg/Text"};
  Nested<PlayerLine> who{this, "who"};
};

// The rankings of the server's best players, for example by power or level.
class PaihangPanel final : public SinglePanel<PaihangPanel>, public CatchesUp {
 public:
  void Show() override;
  void Show(std::vector<PaihangItem> items, int myIndex, CmdRankType shown);
  void UpdateShow() override;
  bool IsOfChosenTab(CmdRankType ranking) const { return types[tabs.Chosen()] == ranking; }

 private:
  void OnCreate() override;
  void CatchUp() override { OnQiehuanPaihangBtn(tabs.Chosen()); }
  void OnQiehuanPaihangBtn(int tab);
  void ClearOtherRanking();
  void ToTop() {
    pages.ToFirst();
    listGo.ScrollToTop();
  }

  static constexpr CmdRankType types[] = {VQRANKTYPE_POWER, VQRANKTYPE_LEVEL, VQRANKTYPE_JINGJIE,
                                          rankingByStones, rankingByMaps};

  Choice tabs{this,
              {{"menuBtnList/btn01", "战力榜"},
               {"menuBtnList/btn02", "等级榜"},
               {"menuBtnList/btn03", "境界榜"},
               {"menuBtnList/btn04", "财富榜"},
               {"menuBtnList/btn05", "推图榜"}},
              &PaihangPanel::OnQiehuanPaihangBtn};
  Rows<PaihangItemUI> listGo{this, "list"};
  Label empty{this, "empty"};
  Label myPaimingText{this, "own/myPaimingText"};
  Label powerText{this, "own/powerText"};
  Pager pages{this, 10, "lastBtn", "indexText", "nextBtn", listGo};

  std::vector<PaihangItem> listData;
  CmdRankType type{};  // the ranking that is shown; 0 before the first one has come
};

// Shows the ranking by power when the account service sends it.
void PaihangPanel::OnCreate() {
  Notifier::Reg<std::vector<PaihangItem>, int>(
      "places", {this, [this](const std::vector<PaihangItem>& places, int own) {
                   Show(places, own, VQRANKTYPE_POWER);
                 }});
}

void PaihangPanel::Show() {
  ToTop();
  SinglePanel::Show();
  tabs.Choose(0);
  OnQiehuanPaihangBtn(0);
}

void PaihangPanel::OnQiehuanPaihangBtn(int tab) {
  Model().CTosGetRankInfo(types[tab], 0, 0).WhenSlow({this, &PaihangPanel::ClearOtherRanking});
}

// Called if the server's reply takes long. Empties the list if it still shows that of another tab.
void PaihangPanel::ClearOtherRanking() {
  if (IsOfChosenTab(type)) return;
  type = {};
  listData.clear();
  myPaimingText.SetText("");
  powerText.SetText("");
  UpdateShow();
}

// Shows a ranking, and this player's own place in it.
void PaihangPanel::Show(std::vector<PaihangItem> items, int myIndex, CmdRankType shown) {
  listData = std::move(items);
  // If the same ranking arrives again, the player stays on the page that he is reading.
  if (type != shown) ToTop();
  type = shown;
  myPaimingText.SetText(myIndex >= notRanked ? "我的排名：榜上无名"
                                             : fmt::format("我的排名：{}", myIndex));
  powerText.SetText(OwnValue(type));
  UpdateShow();
}

void PaihangPanel::UpdateShow() {
  listGo.Fill(pages.Of(listData),
              [this](PaihangItemUI& row, const PaihangItem& item) { row.SetInfo(item, type); });
  empty.SetText(IsOfChosenTab(type) && listData.empty() ? "虚位以待" : "");
}

// Shows a ranking that the server has sent, unless the player has chosen another one since.
void OnRanking(const TocGetRankInfo& reply) {
  const auto& panel = PaihangPanel::_instance;
  if (!panel || !panel->IsShown() || !panel->IsOfChosenTab(reply.type)) return;
  std::vector<PaihangItem> items;
  for (size_t i = 0; i < reply.rankDatas.size() && i < reply.viewInfos.size(); ++i)
    items.emplace_back().SetPaihangItem(reply.rankDatas[i], reply.viewInfos[i]);
  const auto own = std::ranges::find(items, Player().actorID, &PaihangItem::uid);
  const int place = own == items.end() ? notRanked : own->pos;
  panel->Show(std::move(items), place, reply.type);
}

}  // namespace

// Registers the page of rankings. A profile requested there opens only if the page is still open.
void RegisterRankings() {
  MyLauncher::Add<PaihangPanel>("PaihangPanel", "排行");
  Answers<TocGetRankInfo>::OnRange(VQRANKTYPE_POWER, VQRANKTYPE_DIAMOND, OnRanking);
  Answers<TocViewOtherInfo>::On({ViewedOn::Rankings}, [](const TocViewOtherInfo& reply) {
    const auto& panel = PaihangPanel::_instance;
    if (panel && panel->IsShown()) Answers<TocViewOtherInfo>::Give(ViewedOn::Profile, reply);
  });
}
