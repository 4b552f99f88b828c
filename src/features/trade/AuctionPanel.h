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

// One of the goods that players offer.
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

// What the player looks for at the auction house.
struct AuctionFilter {
  int lv = 0, quality = 0;
  int price = 0, time = 0;  // the order: 1 for the dearest and the newest first
  bool stunt = false;       // only what has the skills of a seal
  bool isUnsealed = false, isSealed = false;
  std::string name;  // in place of level and quality
};

// The goods at the auction house, by category and kind. All that are of one kind come at once, and
// are sorted and filtered here.
class AuctionPanel final : public Component {
 public:
  using Listings = std::vector<GameServerMessage::PaiMaiItemInfo>;
  static inline Ref<AuctionPanel> _instance;

  void Show();
  void Hide() { Object().SetActive(false); }
  void CatchUp();
  void OpenAuction(const Listings& listings);
  void DeleInfo(int64_t index);  // it is sold
  void PaiXuRule(const AuctionFilter& chosen);

  SubType type = SubType::None;  // of the goods that were asked for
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

  Listings infos, select_info;  // all of the kind; what he looks for among them, as he sorted it
  std::optional<AuctionFilter> filter;
  decltype(&ToolManager::CompareByTimeMin) order = nullptr;
  bool isDearFirst = false, isNewFirst = false;  // at the next tap
};
