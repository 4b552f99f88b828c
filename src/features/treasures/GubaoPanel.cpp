#include <algorithm>

#include "config/guide.h"
#include "core/TextManager.h"
#include "features/treasures/ancient.h"
#include "features/treasures/treasures.h"
#include "player/itemtexts.h"
#include "rules/quality.h"
#include "ui/BaseUI.h"
#include "ui/HelpPanel.h"
#include "ui/Rows.h"
#include "ui/screen.h"

namespace {

// A cell with an ancient treasure (gubao), or with the number of its fragments.
class ItemGuBao final : public Component {
 public:
  void Set(int id, GubaoTab tab);

 private:
  Image picture{this, "icon/picture"};
  Image mask{this, "icon/mask"};
  Label typeText{this, "icon/typeText"};
  Label countText{this, "icon/countText"};
  Label starText{this, "starText"};
  Bar bar{this, "bar"};
  Label nameText{this, "nameText"};
  Button btn{this, "", [this] { ShowAncientTreasure(gubaoID, panelIndex); }};

  int gubaoID = 0;
  GubaoTab panelIndex = GubaoTab::Mine;
};

// Shows an ancient treasure (古宝) in the list of the tab.
void ItemGuBao::Set(int id, GubaoTab tab) {
  gubaoID = id;
  panelIndex = tab;
  const AncientTreasure treasure(id);
  const bool isMine = treasure.info.bActive;
  const std::string stars = TextManager::Stars(treasure.info.star, isMine ? "★" : "☆");
  std::string look = "missing-treasure";
  if (isMine) look = stars.empty() ? "treasure" : "treasure-with-stars";
  picture.SetPicture(fmt::format("{} {} {}", look, treasure.row.quality, treasure.row.name));
  mask.SetActive(!isMine);
  constexpr int activeType = 1;  // the other type helps passively
  typeText.SetText(treasure.row.type == activeType ? "主" : "被");
  // If the player hasn't even a fragment of the treasure, the cell promises how far it can evolve.
  const bool hasNothing = !Player().gubaoInfos.contains(id);
  countText.SetText(hasNothing ? fmt::format("+{}", Ancient::lastEvolution) : "");
  starText.SetText(isMine && !stars.empty() ? TextManager::SetColor(stars, ColorMySelf::Orange)
                                            : stars);
  starText.SetActive(!stars.empty());
  bar.SetActive(!isMine);
  bar.SetCount(treasure.fragments, treasure.row.activeNum);
  // His own have golden niches. Those of the others have the colour of the quality already.
  nameText.SetText(isMine ? treasure.Name() : treasure.row.name);
}

// Some ancient treasures of the same grade or set.
struct GubaoGroup {
  std::string title, text;
  std::vector<int> ids;
  std::vector<int> missing;  // seen in the dark
  int quality = 0;           // of all, or 0 if they differ
};

// Shows such a group on a shelf.
class ItemGuBaoList final : public Component {
 public:
  void Set(const GubaoGroup& group, GubaoTab tab) {
    titleText.SetText(group.title);
    descText.SetText(group.text);
    ShowShapes(group);
    tiles.Fill(group.ids, [tab](ItemGuBao& tile, int id) { tile.Set(id, tab); });
  }

 private:
  void ShowShapes(const GubaoGroup& group) const;

  Label titleText{this, "title"};
  Label descText{this, "desc"};
  Image emptyShelf{this, "emptyShelf"};
  Rows<ItemGuBao> tiles{this, "tiles", 4};
  Image shelf{this, "tiles"};
};

// Shows the missing treasures in the niches on the right of the player's own ones. All shelves have
// the same four places.
void ItemGuBaoList::ShowShapes(const GubaoGroup& group) const {
  std::string picture = fmt::format("niches {} {}", group.ids.size(), group.quality);
  for (const int id : group.missing) picture += " " + Tables().guBaoDatas[id].name;
  emptyShelf.SetActive(group.ids.empty());
  for (const Image* image : {&emptyShelf, &shelf}) image->SetPicture(picture);
}

// The panel with the collection of ancient treasures (gubao), which strengthen the player's heroes.
class GubaoPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PlayerChange::Treasures}); }
  void OnUpdateShow(Any, Args) override;
  static std::vector<GubaoGroup> ByGrade(bool onlyMine);
  static std::vector<GubaoGroup> Suits();

  Choice tabs{
      this, {{"tabs/tab01", "已拥有"}, {"tabs/tab02", "全部"}, {"tabs/tab03", "套装"}}, [this] {
        page.ScrollToTop();
        UpdateShow();
      }};
  Group page{this, "list"};
  Rows<ItemGuBaoList> groups{this, "list"};
  Button helpBtn{
      this, "helpBtn",
      [] { HelpPanel::Instance().Show("古宝系统", "gubao", HelpTextLoadType::HelpTextPath); },
      "说明"};
};

// Groups all treasures by their quality, or only those that the player has activated (onlyMine).
// The order is odd, but players are used to it: blue (2), violet (4), orange (5) and so on come
// first, even if they are empty. Green (3) comes last, and only if there are such treasures.
std::vector<GubaoGroup> GubaoPanel::ByGrade(bool onlyMine) {
  int best = 0;
  for (const auto [id, row] : Tables().guBaoDatas) best = std::max(best, row->quality);
  Dictionary<int, std::vector<int>> grades;  // keeps the order in which the groups are added
  std::map<int, std::vector<int>> missing;
  for (int quality = Quality::Blue; quality <= best; ++quality)
    if (quality != Quality::Green) grades[quality] = {};
  std::map<int, int> active;
  for (const auto [id, row] : Tables().guBaoDatas) {
    const bool isMine = AncientTreasure(id).info.bActive;
    if (isMine) ++active[row->quality];
    if (isMine || !onlyMine)
      grades[row->quality].push_back(id);  // adds the green group if needed
    else
      missing[row->quality].push_back(id);
  }
  std::vector<GubaoGroup> groups;
  for (const auto& [quality, ids] : grades) {
    std::string title = ToolManager::GetGuBaoQuality(quality);
    if (!onlyMine) title += fmt::format("({}/{})", active[quality], ids.size());
    groups.push_back(
        {std::move(title), ids.empty() ? "尚未拥有" : "", ids, missing[quality], quality});
  }
  return groups;
}

// Returns the sets with their treasures, and a text with the up to three bonuses of each set.
std::vector<GubaoGroup> GubaoPanel::Suits() {
  const auto bonus = [](const std::string& label, int ability) {
    const auto* row = ability > 0 ? Tables().abilityExtraDatas.Find(ability) : nullptr;
    return row ? label + row->desc : "";
  };
  std::vector<GubaoGroup> groups;
  for (const auto [id, suit] : Tables().gubaoSuitDatas) {
    const int starsForSecond = Ancient::starsOfSuit[1];  // each treasure of the set needs so many
    const std::string text =
        bonus("[收集套装]：", suit->abilityExtraID01) +
        bonus(fmt::format("\n[{}星套装]：", starsForSecond), suit->abilityExtraID02) +
        bonus("\n[觉醒套装]：", suit->abilityExtraID03);
    groups.push_back({suit->name, text, suit->gubaoIDs});
  }
  return groups;
}

void GubaoPanel::OnUpdateShow(Any, Args) {
  const GubaoTab tab = GubaoTab(tabs.Chosen() + 1);
  groups.Fill(tab == GubaoTab::Suits ? Suits() : ByGrade(tab == GubaoTab::Mine),
              [tab](ItemGuBaoList& list, const GubaoGroup& group) { list.Set(group, tab); });
}

}  // namespace

void RegisterAncientTreasures() {
  MyLauncher::Add<GubaoPanel>("GubaoPanel", "古宝");
  RegisterAncientSheet();
}
