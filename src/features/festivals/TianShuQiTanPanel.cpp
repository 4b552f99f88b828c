#include <fmt/format.h>

#include "config/copybooks.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/cultivation/Portrait.h"
#include "features/festivals/festivals.h"
#include "features/realm/titletexts.h"
#include "player/records/dress.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "ui/BaseUI.h"
#include "ui/MyLauncher.h"
#include "ui/Rows.h"
#include "ui/offers.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

const char* const noPage = "请刷新字帖，当前参数异常";

// A large Chinese character that the player colours step by step.
class TianShuItemZiTie final : public Component {
 public:
  void SetInfo(const std::string& character, int points) {
    model.SetPicture("large " + character);
    const int percent = 100 * points / pointsOfCopybook;
    active.SetPicture(percent < 100 ? fmt::format("unfinished {} {}", percent, character)
                                    : "large " + character);
    active.SetActive(points > 0);
  }

 private:
  Image model{this, "model"};
  Image active{this, "active"};
};

// The panel of the heavenly book, where the player uses items to increase his attributes.
class TianShuQiTanPanel final : public BaseUI {
  void OnCreate() override {
    UpdateOn({PlayerChange::Copybooks, PlayerChange::Title, PlayerChange::Bag});
  }
  void OnShow(Any, Any, Args) override;
  void OnUpdateShow(Any, Args) override;

  void UpdateZiTie();
  void UpdateShiZhuang();
  std::string CostumeLine();
  std::string TitleLine();
  std::string CopybookLine() const;
  int PointsSoFar() const {
    const auto progress = Find(Player().tianshuqitanItems, data->id);
    return progress ? progress->value : 0;
  }

  std::string WhyUnlit() const {
    if (!data) return noPage;
    if (PointsSoFar() >= PointsOf(*data)) return "此页字帖已全部点亮";
    if (Player().ComputeInventoryNum(data->costID) >= data->costNum) return "";
    return fmt::format("需要消耗道具{}x{}，道具不足", Tables().inventory[data->costID].name,
                       data->costNum);
  }
  void OnDianLiangClick() { Model().CTosTianshuqitanOp(CopybookOp::LightOne, data->id).ShowMask(); }
  void OnEnterClick() {
    constexpr int inkPool = 14;
    if (!data) return MessageManger::Show(noPage);
    Hide();
    Model().CTosCastleNpcOP(PeopleOp::ChangeWorld, {PeopleOp::ferryman, inkPool}, {});
  }

  enum Offer { Title, Costume, Copybook };
  std::string WhyNotSold(Offer which) const;
  void BuyOffer(Offer which) {
    const ShopItemData& offer = Tables().shopItemData[data->shopItemArr.at(which)];
    if (!RefuseIfOwned(offer)) MyLauncher::BaseCreatorShow("BuyRMBPanel", &offer);
  }

  bool HasCostume() const {
    const auto costume = Find(Player().shizhuangItem, data->shizhuangID);
    return costume && costume->isActive;
  }
  bool HasTitle() const { return ::HasTitle(data->chenghaoID); }

  void ChoosePage(int index) {
    data = pages.at(static_cast<size_t>(index));
    UpdateShow();
  }

  Rows<Text> listBtnItem{this, "menuBtnBg/list", &TianShuQiTanPanel::ChoosePage, 3};
  Choice tabs{this,
              {{"chosenBg/#zitieBtn", "字帖"}, {"chosenBg/#shizhuangBtn", "时装"}},
              [this](int) { UpdateShow(); }};
  Label proInfoText{this, "proInfoBg/#proInfoText"};

  Group zitieGo{this, "#zitieGo"};
  Rows<TianShuItemZiTie> lists{this, "#zitieGo/lists", 5};
  Image titleImg{this, "#zitieGo/titleImg"};
  Button dianliangBtn{this, "#zitieGo/dianliangBtn", &TianShuQiTanPanel::OnDianLiangClick, "点亮",
                      &TianShuQiTanPanel::WhyUnlit};
  Label cost{this, "#zitieGo/cost"};
  Button enterBtn{this, "#zitieGo/enterBtn", &TianShuQiTanPanel::OnEnterClick, "进入幻境"};

  Group shizhuangGo{this, "#shizhuangGo"};
  Nested<Portrait> preview{this, "#shizhuangGo/preview"};
  Label costumeName{this, "#shizhuangGo/name"};
  Button buyChengHao{this, "#shizhuangGo/keys/buyChengHao", [this] { BuyOffer(Title); }, "称号",
                     [this] { return WhyNotSold(Title); }};
  Button buyShiZhuang{this, "#shizhuangGo/keys/buyShiZhuang", [this] { BuyOffer(Costume); }, "时装",
                      [this] { return WhyNotSold(Costume); }};
  Button buyzitie{this, "#shizhuangGo/keys/buyzitie", [this] { BuyOffer(Copybook); }, "字帖",
                  [this] { return WhyNotSold(Copybook); }};
  Button backBtn{this, "#backBtn", [this] { Hide(); }};

  std::vector<const TianShuQiTanData*> pages;
  const TianShuQiTanData* data = nullptr;
};

// Opens the first page. Each row of tianshuqitanData is a page with its own tab.
void TianShuQiTanPanel::OnShow(Any, Any, Args) {
  pages.clear();
  for (const auto [id, row] : Tables().tianshuqitanData) pages.push_back(row);
  if (pages.empty()) return MessageManger::Show("点击为空");
  data = pages[0];
  tabs.Choose(0);
  UpdateShow();
}

// Shows a page of the heavenly book. Its copybooks, its costume and its title improve attributes.
void TianShuQiTanPanel::OnUpdateShow(Any, Args) {
  if (!data) return;
  listBtnItem.Fill(pages, [this](Text& key, const TianShuQiTanData* page) {
    key.Set(page->menuName);
    if (auto* picture = key.Object().Get<Picture>())
      picture->SetName(page == data ? "open-tab" : "tab");
  });
  enum { Copybook, Costume };
  const bool isWriting = tabs.Chosen() == Copybook;
  zitieGo.SetActive(isWriting);
  shizhuangGo.SetActive(!isWriting);
  proInfoText.SetText("时装加成:" + CostumeLine() + "\n称号加成:" + TitleLine() +
                      "\n字帖加成:" + CopybookLine());
  UpdateZiTie();
  UpdateShiZhuang();
}

// Returns the first `count` Chinese characters of a text. A shorter text is repeated.
std::vector<std::string> CharactersOf(const std::string& text, int count) {
  constexpr size_t bytes = 3;  // of a Chinese character in UTF-8
  const size_t length = std::max<size_t>(text.size() / bytes, 1);
  std::vector<std::string> characters;
  for (size_t i = 0; std::ssize(characters) < count; ++i)
    characters.push_back(text.substr(i % length * bytes, bytes));
  return characters;
}

// Shows the characters of the page's name. The player's points colour them one after the other.
void TianShuQiTanPanel::UpdateZiTie() {
  const int points = PointsSoFar(), needed = PointsOf(*data);
  int left = points;  // each character takes up to pointsOfCopybook of them
  lists.Fill(CharactersOf(data->name, data->zitieMaxNum),
             [&](TianShuItemZiTie& cell, const std::string& character) {
               cell.SetInfo(character, std::clamp(left, 0, pointsOfCopybook));
               left -= pointsOfCopybook;
             });
  titleImg.SetActive(points >= needed);
  cost.SetText("{}字帖:{}/{}", data->menuName, points, needed);
}

// Shows the costume of the chosen page, and a priced button for each offer that he doesn't own.
void TianShuQiTanPanel::UpdateShiZhuang() {
  const ShizhuangData* costume = Tables().shizhuangData.Find(data->shizhuangID);
  preview->Show(data->shizhuangID, Player().sexIndex);
  costumeName.SetText(costume ? costume->name : "");
  const auto& offers = data->shopItemArr;
  const auto showOffer = [&](const Button& button, Offer which, const char* what, bool isOwned) {
    const ShopItemData* offer =
        offers.size() > which ? Tables().shopItemData.Find(offers[which]) : nullptr;
    button.SetActive(offer && !isOwned);
    if (offer) button.SetText("{} ￥{}", what, offer->price);
  };
  showOffer(buyChengHao, Title, "称号", HasTitle());
  showOffer(buyShiZhuang, Costume, "时装", HasCostume());
  showOffer(buyzitie, Copybook, "字帖", /*isOwned=*/false);
}

std::string Marked(std::string text, bool isActive) {
  std::ranges::replace(text, '#', ' ');
  while (text.ends_with('\n')) text.pop_back();
  std::ranges::replace(text, '\n', ' ');
  return TextManager::SetColor(text + (isActive ? "(已激活)" : "(未激活)"),
                               isActive ? ColorMySelf::Green : ColorMySelf::Dark);
}

std::string TianShuQiTanPanel::CostumeLine() {
  const ShizhuangData* costume = Tables().shizhuangData.Find(data->shizhuangID);
  if (!costume) return MessageManger::Show(data->menuName + "找不到时装"), "";
  return Marked(costume->desc, HasCostume());
}

std::string TianShuQiTanPanel::TitleLine() {
  const ChenghaoData* title = Tables().chenghaoData.Find(data->chenghaoID);
  if (!title) return MessageManger::Show(data->menuName + "找不到称号"), "";
  return Marked(TitleEffect(*title), HasTitle());
}

// Returns the attribute's name without the word 等级 (level).
std::string AttributeName(int type) {
  constexpr std::string_view level = "等级";
  std::string name = ToolManager::BattleProToString(ToolManager::ProType(type));
  if (const size_t at = name.find(level); at != name.npos) name.erase(at, level.size());
  return name;
}

// Groups the attributes by their share of the page's rate, in tenths. 10: 攻击防御, 5: 气血.
tsl::ordered_map<int, std::string> NamesByShare(const TianShuQiTanData& page) {
  tsl::ordered_map<int, std::string> names;
  for (size_t i = 0; i < std::min(page.proTypeArr.size(), page.proNumArr.size()); ++i)
    names[page.proNumArr[i]] += AttributeName(page.proTypeArr[i]);
  return names;
}

// Returns by how much this page improves attributes, such as 攻击防御+8.00%,气血+4.00%. The player
// fills the page's Chinese characters with colour. Each full one raises the rate, here 8%, of which
// 气血 gets only 5 tenths. Nothing is in force before the first one is full.
std::string TianShuQiTanPanel::CopybookLine() const {
  const float rate = static_cast<float>(CopybookRate(*data, PointsSoFar()));
  std::vector<std::string> parts;
  for (const auto& [tenths, names] : NamesByShare(*data))
    parts.push_back(fmt::format("{}+{:.2f}%", names, rate * static_cast<float>(tenths) / 10));
  const char* whose = IsForWholeParty(*data) ? "所有上阵角色" : "所有上阵道侣";
  const bool isFirstFull = PointsSoFar() >= pointsOfCopybook;
  return Marked(fmt::format("{}{}。", whose, fmt::join(parts, ",")), /*isActive=*/isFirstFull);
}

// Returns why the player can't buy this offer of the open page, or an empty text if he can.
std::string TianShuQiTanPanel::WhyNotSold(Offer which) const {
  if (!data) return noPage;
  const ShopItemData& offer = Tables().shopItemData[data->shopItemArr.at(which)];
  if (OfferLimit(offer).MayBuy()) return "";
  if (offer.type == ShopType::DayLimit) return "今日购买次数已达到上限！";
  if (offer.type == ShopType::MonthLimit) return "本月购买次数已达到上限！";
  return "购买次数已达到上限！";
}

}  // namespace

// Does nothing, because the server has already sent the changed data in another message.
void LogicModel::STocTianshuqitanOp(const TocTianshuqitanOp&) {}

void RegisterHeavenlyBook() {
  MyLauncher::Add<TianShuQiTanPanel>("TianShuQiTanPanel", "天书奇谈");
}
