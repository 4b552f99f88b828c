/*
 * Builds a page of captions and buttons with a list of rows, where each row shows one soul and can
 * request its removal. A row has to receive its soul through SetInfo before its button sends
 * anything, and it keeps the soul and its element because the request carries both. The page
 * itself passes an empty list, so it shows only fixed texts.
 */
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/treasures/treasures.h"
#include "player/InventoryItem.h"
#include "protocol/operations.h"
#include "rules/attackrange.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/MyLauncher.h"
#include "ui/Rows.h"
#include "ui/screen.h"

namespace {

// The request to take out a soul sends these as numbers, from Jin = 0 to Tu = 4, so a new order
// would change what is sent.
enum class LingPoType { Jin, Mu, Shui, Huo, Tu };

// A spirit soul (lingpo) that strengthens equipment, and a button to take it out of there.
class MyLingPoItemUI final : public Component {
 public:
  void SetInfo(const Shared<InventoryItem>& soul, LingPoType element) {
    // Without a soul, the row keeps what it showed before, and its button still refers to that.
    if (!soul) return;
    item = soul;
    type = element;
    icon.Show(*item->invetory);
    attribute.SetText(GetProText(*item->invetory));
  }

 private:
  static std::string GetProText(const Inventory& it);
  void OnBtnClick() {
    if (!item) return MessageManger::Show("选择为空");
    Model().CTosSpecialEquipOp(0, *item, GearOp::TakeSoul, {int(type), item->invetory->id});
  }

  ItemIcon icon{this, "icon"};
  Label attribute{this, "attribute"};
  Button btn{this, "btn", &MyLingPoItemUI::OnBtnClick, "卸下"};

  Shared<InventoryItem> item;
  LingPoType type{};
};

std::string MyLingPoItemUI::GetProText(const Inventory& it) {
  std::string text = TextManager::SetQualityColor("名称：" + it.name + "\n", it.quality) + "属性：";
  // The second number is printed before the first: proNums {30, 20} reads 攻击:20-30.
  if (HasAttackRange(it)) return text + fmt::format("攻击:{}-{}\n", it.proNums[1], it.proNums[0]);
  // The two lists can differ in length. With three types and two numbers, two lines are printed
  // and nothing is read past the end.
  for (size_t i = 0; i < std::min(it.proTypes.size(), it.proNums.size()); ++i)
    text += fmt::format("{} {}\n", ToolManager::BattleProToString(it.proTypes[i]), it.proNums[i]);
  return text + "描述：" + it.des;
}

// The pavilion of spirit treasures (lingbao). It isn't finished, and nothing opens this page yet.
class LingBaoGePanel final : public BaseUI {
 private:
  void OnUpdateShow(Any, Args) override {
    infoText.SetText("灵宝阁尚未开启。");
    fabaoText.SetText("法宝");
    qilingText.SetText("器灵");
    // The list has no elements, so there is no soul for which the callback would need its element.
    souls.Fill(std::vector<Shared<InventoryItem>>{},
               [](MyLingPoItemUI& row, const auto& soul) { row.SetInfo(soul, LingPoType::Jin); });
  }

  Label infoText{this, "infoText"};
  Button gongdianBtn{this, "tabs/gongdianBtn", "宫殿"};
  Button feishengBtn{this, "tabs/feishengBtn", "飞升"};
  Button keyinBtn{this, "tabs/keyinBtn", "刻印"};
  Button fabaoBtn{this, "slots/fabaoBtn"};
  Label fabaoText{this, "slots/fabaoBtn/Text"};
  Button qilingBtn{this, "slots/qilingBtn"};
  Label qilingText{this, "slots/qilingBtn/Text"};
  Rows<MyLingPoItemUI> souls{this, "souls"};
  Button shanchuBtn{this, "keys/shanchuBtn", "拆除"};
  Button shengjiBtn{this, "keys/shengjiBtn", "升级"};
  Button xiexiaBtn{this, "keys/xiexiaBtn", "卸下"};
  Button kaiqiBtn{this, "keys/kaiqiBtn", "开启"};
  Button helpBtn{this, "keys/helpBtn", "说明"};
};

}  // namespace

void RegisterPavilion() {
  MyLauncher::Add<LingBaoGePanel>("LingBaoGePanel", "灵宝阁");
}
