#include "features/realm/WuXing.h"

#include "config/cultivationrows.h"
#include "core/MessageManger.h"
#include "features/realm/realm.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

// Returns the five elements (五行) by their ids, each with the resistance that belongs to it.
std::map<int, WuxingData> WuxingData::All() {
  std::map<int, WuxingData> all;
  const std::pair<const char*, const char*> elements[] = {{"金", "眩晕抗性"},
                                                          {"木", "虚弱抗性"},
                                                          {"水", "魅惑抗性"},
                                                          {"火", "昏睡抗性"},
                                                          {"土", "禁法抗性"}};
  for (const auto& [name, desc] : elements) {
    const int id = int(all.size()) + 1;
    all[id] = {.WuXingId = id, .WuXingName = name, .WuXingDesc = desc};
  }
  return all;
}

int WuxingData::Unlocked() {
  const LingGenData* root = Tables().lingGenData.Find(Player().linggenLv);
  return root ? root->num : 0;
}

namespace {

// One of the player's resistances, which he can bind to one of the five elements (wuxing).
struct KangXingDataItem {
  int id = 0;
  bool bTrue = false;  // whether it is already bound
};

class WuXingItemUI final : public Component {
 public:
  void SetWuXingInFO(WuxingData& chosen, KangXingDataItem& resistance) {
    wuxingData = &chosen;
    kangXingDataItem = &resistance;
    Object().SetActive(!resistance.bTrue);
  }

 private:
  std::string WhyNoBinding() const {
    if (!wuxingData) return "";
    if (wuxingData->bTrue) return "道友您已经绑定过属性";
    if (kangXingDataItem->bTrue) return "该属性已经被绑定";
    return wuxingData->WuXingId > WuxingData::Unlocked() ? "您当前尚未解锁该五行" : "";
  }
  void OnBtnClick() {
    if (!wuxingData) return;
    wuxingData->WuXingName = wuxingData->WuXingDesc = text.GetText();
    wuxingData->AddWuXingId = kangXingDataItem->id;
    wuxingData->bTrue = kangXingDataItem->bTrue = true;
    Object().SetActive(false);
  }

  WuxingData* wuxingData = nullptr;
  KangXingDataItem* kangXingDataItem = nullptr;

  Label text{this, "Text"};
  Button btn{this, "", &WuXingItemUI::OnBtnClick, "", &WuXingItemUI::WhyNoBinding};
};

// The dialog where the player binds one of his resistances to one of the five elements (wuxing).
class WuXingPanel final : public SinglePanel<WuXingPanel> {
 public:
  using SinglePanel::Show;
  void Show(WuXingItem& widget) {
    item = &widget;
    for (int id = 1; id <= 5; ++id) ListGo[id]->SetWuXingInFO(item->Element(), KangXingDic[id]);
    Show();
  }
  void Hide() override {
    SinglePanel::Hide();
    if (item) item->SetWuXingGridInfo(item->Element());
  }

 private:
  std::map<int, KangXingDataItem> KangXingDic{{1, {1}}, {2, {2}}, {3, {3}}, {4, {4}}, {5, {5}}};
  Ref<WuXingItem> item;  // the element on the page below

  Many<Nested<WuXingItemUI>> ListGo{this, "list/item1", 5};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

}  // namespace

// Shows one of the five elements. Its bTrue says whether it is bound to a resistance.
void WuXingItem::SetWuXingGridInfo(WuxingData& element) {
  wuxingData = &element;
  const bool isLocked = WuxingData::Unlocked() < element.WuXingId;
  icon.SetActive(!isLocked);
  bangdingTips.SetActive(!isLocked && element.bTrue);
  maskBg.SetActive(isLocked);
}

void WuXingItem::OnWuXingGridClick() {
  if (!wuxingData) return;
  if (WuxingData::Unlocked() < wuxingData->WuXingId)
    return MessageManger::Show("您当前尚未解锁该五行");
  if (wuxingData->bTrue) return MessageManger::Show("您绑定了" + wuxingData->WuXingDesc);
  WuXingPanel::Instance().Show(*this);
}

void RegisterElements() {
  MyLauncher::Add<WuXingPanel>("WuXingPanel", "五行绑定");
}
