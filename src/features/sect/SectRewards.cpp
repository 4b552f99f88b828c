// Two panels: one where the player claims the salary of his office, and the sect's shop.

#include "config/counted.h"
#include "config/item.h"
#include "config/menpai.h"
#include "core/MessageManger.h"
#include "features/sect/SectFacts.h"
#include "features/sect/sect.h"
#include "player/terms.h"
#include "protocol/contest.h"
#include "protocol/marriage.h"
#include "rules/goods.h"
#include "rules/sects.h"
#include "ui/Rows.h"
#include "ui/ShopItemUI.h"
#include "ui/SinglePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel where the player claims the salary of his office once a day.
class MenPaiFengLuPanel final : public SinglePanel<MenPaiFengLuPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override {
    // UpdateShow reads the claim flag, the sect and the office, so a change to one of these three
    // has to redraw the panel.
    UpdateOn({PropCouple::menPaiFenglu, PlayerChange::Sect, VQPROPTYPE_MENPAIJOBINDEX});
  }
  // Only sends the request. The answer comes to STocRewardMenPaiFengLu, which closes the panel on
  // success.
  static void OnprodeBtnClick() { Model().CTosRewardMenPaiFengLu().ShowMask(); }

  Label nameText{this, "nameText"};
  Label posText{this, "posText"};
  Image fengluIcon{this, "fenglu/icon"};
  Label fengluText{this, "fenglu/fengluText"};
  Image ewaiIcon{this, "ewai/icon"};
  Label ewaifengluText{this, "ewai/ewaifengluText"};
  Label ziyuanText{this, "ziyuanText"};
  Image yilingqu{this, "yilingqu"};
  Button prodeBtn{this, "prodeBtn", OnprodeBtnClick, "领取俸禄", [] {
                    const MenpaiJobData* post = OwnPost();
                    // The order of the tests matters: the player may have no office, and an office
                    // may have an empty list. Only the first id decides, so a list like {0, 7}
                    // counts as no salary even though its second entry is filled.
                    const bool isPaid = post && !post->idArray.empty() && post->idArray[0] > 0;
                    return isPaid ? "" : "该职位没有俸禄，无法领取！";
                  }};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

using Salary = std::vector<std::pair<int32_t, int32_t>>;  // the ids and counts of items

// A part beyond the end of the list and an id that the inventory table doesn't know are treated
// alike: no icon, and the text 无. With the single entry {7, 3}, part 0 shows the item's name
// followed by "x3", and part 1 shows 无.
void ShowPart(const Salary& salary, size_t part, const Image& icon, const Label& text) {
  const Inventory* item =
      part < salary.size() ? Tables().inventory.Find(salary[part].first) : nullptr;
  icon.SetActive(item != nullptr);
  if (item) icon.SetItem(item->name, item->quality);
  text.SetText(item ? fmt::format("{}x{}", item->name, salary[part].second) : "无");
}

// Returns how much of the sect's supplies the salary uses up. Only its pills come from there.
std::string SuppliesFor(const Salary& salary) {
  // Counts in the salary are pills, while the sect's store holds supplies, hence the factor
  // storesPerPill: 3 pills use up 3 * storesPerPill. A salary without pills gives an empty text.
  constexpr auto store = VQMenPaiSourceType_danyaodu;
  std::string text;
  for (const auto& [id, count] : salary)
    if (id == Goods::sectPill)
      text += fmt::format("门派{}x{}（当前拥有：{}）", ToolManager::GetMenpaiSourceTypeStr(store),
                          storesPerPill * count, InStore(*Player().menpaiInfo, store));
  return text;
}

// Shows the salary that the player's office in the sect brings him.
void MenPaiFengLuPanel::UpdateShow() {
  // The button and the mark yilingqu depend on the same flag, so exactly one of them is visible.
  prodeBtn.SetActive(!Player().bGetMenPaiFenglu);
  yilingqu.SetActive(Player().bGetMenPaiFenglu);
  const MenpaiData* sect = Tables().menpaiData.Find(Player().menpaiId);
  const MenpaiJobData* post = OwnPost();
  nameText.SetText(sect ? sect->name : "");
  posText.SetText(post ? post->name : "");
  // Without an office the salary is empty, which makes both parts below show 无 and leaves the line
  // about supplies blank.
  const Salary salary = post ? Counted(post->idArray, post->numArray) : Salary();
  ShowPart(salary, 0, fengluIcon, fengluText);
  ShowPart(salary, 1, ewaiIcon, ewaifengluText);
  ziyuanText.SetText(SuppliesFor(salary));
}

// The sect's shop, where members pay with the merit (gongxian) that they have earned.
class MenpaiShopPanel final : public SinglePanel<MenpaiShopPanel> {
 public:
  void UpdateShow() override {
    constexpr int treasury = 105;
    titleText.SetText("当前门派贡献：{}", Player().menpaiGongxian);
    goods.Fill(OffersOf(treasury), &ShopItemUITwo::SetInfo);
  }

 private:
  void OnCreate() override { UpdateOn({VQPROPTYPE_GONGXIAN, PlayerChange::Purchases}); }

  Label titleText{this, "titleText"};
  Rows<ShopItemUITwo> goods{this, "list"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

void CloseSalary() {
  // The instance is null if the panel doesn't exist, and a reply can arrive then too.
  if (MenPaiFengLuPanel::_instance) MenPaiFengLuPanel::_instance->Hide();
}

}  // namespace

void LogicModel::STocRewardMenPaiFengLu(const TocRewardMenPaiFengLu& reply) {
  if (!reply.bSuccess) return;
  // A successful reply without items skips this message but still closes the panel.
  if (!reply.items.empty()) MessageManger::Show("领取俸禄成功！");
  MessageManger::ShowInventory(reply.items);
  CloseSalary();
}

void LogicModel::STocOnRewardMenPaiFuLi(const TocOnRewardMenPaiFuLi& reply) {
  if (!reply.bSuccess) return;
  MessageManger::ShowInventory(reply.itemRewards);
  CloseSalary();
}

void RegisterSectRewards() {
  // The scene's table of buildings opens both panels by these exact names, so they must be changed
  // together.
  MyLauncher::Add<MenPaiFengLuPanel>("MenPaiFengLuPanel", "俸禄");
  MyLauncher::Add<MenpaiShopPanel>("NewMenpaiShopPanel", "门派宝库").Alias("MenpaiShopPanel");
}
