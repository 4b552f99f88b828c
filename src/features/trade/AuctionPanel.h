#pragma once

#include <optional>

#include "config/shop.h"
#include "core/ToolManager.h"
#include "protocol/castle.h"
#include "ui/MyLauncher.h"
#include "ui/Pager.h"
#include "ui/Rows.h"

// A kind of goods within a category.
class AuctionTypeItemUI final : public Component {
 public:
  void SetInfo(const std::string& desc) { text.SetText(desc); }

 private:
  Label text{this, "Text"};
};

// An offer in the list.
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

// The player's filter for the goods of a kind.
struct AuctionFilter {
  int lv = 0, quality = 0;
  int price = 0, time = 0;  // the order: 1 for the most expensive and the newest first
  bool stunt = false;       // only pieces with special skills
  bool isUnsealed = false, isSealed = false;
  std::string name;  // when it is set, level and quality don't count
};

// The goods at the auction house, by category and kind. The server sends all goods of a kind at
// once, and this panel sorts and filters them.
class AuctionPanel final : public Component {
 public:
  using Listings = std::vector<GameServerMessage::PaiMaiItemInfo>;
  static inline Ref<AuctionPanel> _instance;

  void Show();
  void Hide() { Object().SetActive(false); }
  void CatchUp();
  void OpenAuction(const Listings& listings);
  void DeleInfo(int64_t index);  // removes an offer that was sold
  void PaiXuRule(const AuctionFilter& chosen);

  SubType type = SubType::None;  // the category of the requested goods
  int childType = 0;

 private:
  void OnCreate() override;
  void ShowKinds();
  void OnTypeClick(int chosen);
  void AskForGoods() const;
  void OnGoodsClick(int row);
  void OnTurn();
  void UpdateShow();
  void Sort(bool isByPrice, bool isFalling);

  static std::vector<Choice::Option> Categories();

  Choice group{this, Categories(), [] {}};
  Group rootTypeList{this, "rootTypeList"};
  Rows<AuctionTypeItemUI> listItemType{this, "rootTypeList", &AuctionPanel::OnTypeClick, 3};
  Group goodsList{this, "goodsList"};
  Rows<AuctionEquipItemUI> listEqu{this, "goodsList/list", &AuctionPanel::OnGoodsClick};
  Label noneText{this, "goodsList/noneText"};
  Button priceBtn{this, "goodsList/keys/priceBtn",
                  [this] { Sort(true, std::exchange(isDearFirst, !isDearFirst)); }, "价格"};
  Button timeBtn{this, "goodsList/keys/timeBtn",
                 [this] { Sort(false, std::exchange(isNewFirst, !isNewFirst)); }, "时间"};
  Button paixuBtn{this, "goodsList/keys/paixuBtn", [] { MyLauncher::Show("PaiXuPanel"); }, "筛选"};
  Pager pages{this,
              20,
              "goodsList/pages/upBtn",
              "goodsList/pages/pageText",
              "goodsList/pages/nextBtn",
              &AuctionPanel::OnTurn};

  // All goods of the kind, and those that pass the filter in the chosen order.
  Listings infos, select_info;
  std::optional<AuctionFilter> filter;
  decltype(&ToolManager::CompareByTimeMin) order = nullptr;
  bool isDearFirst = false, isNewFirst = false;  // the order that the next tap brings
};
