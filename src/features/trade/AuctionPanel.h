#pragma once

#include <optional>

#include "config/shop.h"
#include "core/ToolManager.h"
#include "protocol/castle.h"
#include "ui/MyLauncher.h"
#include "ui/Pager.h"
#include "ui/Rows.h"

// The button that shows all goods of one type.
class AuctionTypeItemUI final : public Component {
 public:
  void SetInfo(const std::string& desc) {
    text.SetText(desc);
    icon.SetPicture("exhibit " + desc);
  }

 private:
  Label text{this, "Text"};
  Image icon{this, "icon"};
};

// A row with an item that another player sells at the auction house.
class AuctionEquipItemUI final : public Component {
 public:
  void SetInfo(const GameServerMessage::PaiMaiItemInfo& info);

 private:
  Image equipIcon{this, "ItemUI/equipedIcon"};
  Label nameText{this, "nameText"};
  Label palyerTextName{this, "playerNameText"};
  Label lv{this, "lvText"};
  Label moneyText{this, "Text"};
  Label timeText{this, "timeText"};
};

// Returns the categories of goods that players can trade at the auction house.
std::vector<const AuctionData*> ShownCategories();

// How the player filters and sorts the goods. `lv` is the required realm (jingjie). A realm or
// quality of 0 stands for all of them.
struct AuctionFilter {
  int lv = 0, quality = 0;
  int price = 0;       // 0 shows the cheapest goods first, 1 the most expensive
  int time = 0;        // among goods of the same price, 0 shows the oldest first, 1 the newest
  bool stunt = false;  // shows only equipment with special skills
  bool isUnsealed = false, isSealed = false;
  std::string name;  // part of the item's name; if it is set, lv and quality are ignored
};

// The goods at the auction house, divided into categories and types.
class AuctionPanel final : public Component {
 public:
  using Listings = std::vector<GameServerMessage::PaiMaiItemInfo>;
  static inline Ref<AuctionPanel> _instance;

  void Show() {
    Object().SetActive(true);
    ShowKinds();
  }
  void Hide() { Object().SetActive(false); }
  void CatchUp() {
    if (goodsList.IsActive()) AskForGoods();
  }
  // Returns whether the goods of this category and type were requested last.
  bool Awaits(int category, int kind) const { return int(type) == category && childType == kind; }
  void OpenAuction(const Listings& listings);
  void DeleInfo(int64_t index);  // removes an offer that the player has bought
  void PaiXuRule(const AuctionFilter& chosen);

  SubType type = SubType::None;  // the category of the goods that were requested last
  int childType = 0;

 private:
  void OnCreate() override;
  void ShowKinds();
  void OnTypeClick(int chosen);
  void AskForGoods() const;
  void OnGoodsClick(int row);
  void OnTurn();
  void UpdateShow();
  void ShowNothingFound();
  void SortByPrice();
  void SortByTime();

  static std::vector<Choice::Option> Categories();

  Choice group{this, Categories(), [] {}};
  Group rootTypeList{this, "rootTypeList"};
  Rows<AuctionTypeItemUI> listItemType{this, "rootTypeList", &AuctionPanel::OnTypeClick, 3};
  Image antiques{this, "rootTypeList/antiques"};
  Group goodsList{this, "goodsList"};
  Rows<AuctionEquipItemUI> listEqu{this, "goodsList/list", &AuctionPanel::OnGoodsClick};
  Label noneText{this, "goodsList/noneText"};
  Button priceBtn{this, "goodsList/keys/priceBtn", &AuctionPanel::SortByPrice, "价格"};
  Button timeBtn{this, "goodsList/keys/timeBtn", &AuctionPanel::SortByTime, "时间"};
  Button paixuBtn{this, "goodsList/keys/paixuBtn", [] { MyLauncher::Show("PaiXuPanel"); }, "筛选"};
  Pager pages{this,
              20,
              "goodsList/pages/upBtn",
              "goodsList/pages/pageText",
              "goodsList/pages/nextBtn",
              &AuctionPanel::OnTurn};

  Listings infos;        // all goods of the chosen type
  Listings select_info;  // those that fit the filter, in the order that the player has chosen
  std::optional<AuctionFilter> filter;
  decltype(&ToolManager::CompareByTimeMin) order = nullptr;
  bool isDearFirst = false, isNewFirst = false;  // the order after the next tap on the button
};
