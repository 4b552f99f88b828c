#include "rules/auction.h"

#include <algorithm>

#include "config/columns.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/latertable.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/trade/AuctionPanel.h"
#include "features/trade/listings.h"
#include "features/trade/trade.h"
#include "ui/BaseUI.h"
#include "ui/CatchesUp.h"
#include "ui/Dropdown.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// --- The player's own offers at the auction house ---

bool IsSold(const PaiMaiItemInfo& listing) {
  return listing.dealTime >= 1;
}

class DengJiItemUI final : public Component {
 public:
  void SetInfo(const PaiMaiItemInfo& listing);
  void OnBtnClick();

 private:
  void OnSecond() override {
    if (info.cfgID) timeText.SetText(StateText());
  }
  std::string StateText() const;

  Image equipedIcon{this, "ItemUI/equipedIcon"};
  Label nameText{this, "nameText"};
  Label moneyText{this, "Text"};
  Label timeText{this, "timeText"};

  PaiMaiItemInfo info;
};

// Shows an item that the player himself has offered for sale.
void DengJiItemUI::SetInfo(const PaiMaiItemInfo& listing) {
  info = listing;
  const Inventory& row = Tables().inventory[info.cfgID];
  equipedIcon.SetItem(row.name, row.quality);
  nameText.SetText(NameOf(info) + (info.count > 1 ? fmt::format("x{}", info.count) : ""));
  moneyText.SetText("{}", info.price);
  timeText.SetText(StateText());
}

// Returns whether the player's offer is sold, has expired, or how long it stays.
std::string DengJiItemUI::StateText() const {
  if (IsSold(info)) return TextManager::SetColor("已出售", ColorMySelf::Green);
  const std::optional<int> term = TermOf(info.putOnType);  // how long the offer stays
  if (!term) return "";
  const int secondsLeft = *term + info.putOnTime - Main::_instance->GetCurrentTime();
  if (secondsLeft < 0) return TextManager::SetColor("已过期", ColorMySelf::Red);
  return fmt::format("剩余{}小时到期", secondsLeft / 3600);
}

// Asks whether the player wants to withdraw his offer (xiajia), or to collect the money (jiesuan).
void DengJiItemUI::OnBtnClick() {
  if (!IsSold(info))
    return SureDialoguePanel::Show("商品下架", "确认下架商品嘛？商品登记费用不会返还", "xiajia",
                                   {.index = info.index});
  const int income = AuctionHouse::IncomeFrom(info.price);
  SureDialoguePanel::Show("商品结算",
                          fmt::format("当前商品售出价格为{},扣除手续费{},最终收益为{}", info.price,
                                      info.price - income, income),
                          "jiesuan", {.index = info.index});
}

// The tab of the auction house with the player's own offers, where he can add new ones.
class DengJiPanel final : public Component {
 public:
  static inline Ref<DengJiPanel> _instance;
  void Show(const std::vector<PaiMaiItemInfo>& listings);
  void Hide() { Object().SetActive(false); }
  void Remove(int64_t index) {
    std::erase_if(own, [=](const PaiMaiItemInfo& listing) { return listing.index == index; });
    UpdateShow();
  }

 private:
  void OnCreate() override {
    _instance = this;
    Hide();
  }
  void UpdateShow();
  bool HasRoom() const { return int(rows.Count()) < AuctionHouse::mostListings; }
  void OnDengjiBtnClick() {
    if (!HasRoom()) return MessageManger::Show("登记已满，请先结算或下架商品");
    MyLauncher::Show("PutawayPanel");
  }

  Label countText{this, "countText"};
  Label noneText{this, "noneText"};
  Button dengjiBtn{this, "dengjiBtn", &DengJiPanel::OnDengjiBtnClick, "登记物品"};
  Rows<DengJiItemUI> rows{this, "list", [this](int row) { rows[row].OnBtnClick(); }};

  std::vector<PaiMaiItemInfo> own;
};

void DengJiPanel::Show(const std::vector<PaiMaiItemInfo>& listings) {
  own = listings;
  if (std::ranges::any_of(own, IsSold)) MessageManger::Show("你有一件物品售出");
  UpdateShow();
  Object().SetActive(true);
}

void DengJiPanel::UpdateShow() {
  countText.SetText("可登记物品：{}/{}", own.size(), AuctionHouse::mostListings);
  rows.Fill(own, &DengJiItemUI::SetInfo);
  noneText.SetActive(own.empty());
  dengjiBtn.SetReady(HasRoom());
}

// The auction house, where players sell items to each other for a special currency.
class PaiMaiHangPanel final : public SinglePanel<PaiMaiHangPanel, BaseUI>, public CatchesUp {
 public:
  void ShowOwn(const std::vector<PaiMaiItemInfo>& listings) {
    if (tabs.Chosen() != OwnOffers) return;  // the player has gone back to the goods
    browser->Hide();
    own->Show(listings);
  }

 private:
  enum Tab { Goods, OwnOffers };

  void OnCreate() override { UpdateOn({PropCouple::dealMoney}); }
  // Requests the list again after a reconnect, because items may have been sold.
  void CatchUp() override {
    if (tabs.Chosen() == OwnOffers)
      Model().CTosUpdateMyJiShouItems();
    else
      browser->CatchUp();
  }
  void OnShow(Any, Any, Args) override {
    tabs.Choose(Goods);
    OnTab(Goods);
    OnUpdateShow({}, {});
  }
  void OnUpdateShow(Any, Args) override { moneyText.SetText("{}", Player().dealMoney); }
  void OnTab(int tab) {
    if (tab == OwnOffers) return AskForOwnOffers();
    own->Hide();
    browser->Show();
  }
  // Until the reply comes, the goods stay visible, but not for long.
  void AskForOwnOffers() {
    const auto hideGoods = [this] {
      if (tabs.Chosen() == OwnOffers) browser->Hide();
    };
    Model().CTosUpdateMyJiShouItems().ShowWait().WhenSlow({this, hideGoods});
  }

  Choice tabs{
      this, {{"menuBtn/Btn01", "浏览"}, {"menuBtn/Btn02", "登记"}}, &PaiMaiHangPanel::OnTab};
  Label moneyText{this, "myHuoBiText/moneyText"};
  Nested<AuctionPanel> browser{this, "AuctionPanel"};
  Nested<DengJiPanel> own{this, "DengJiPanel"};
};

// --- The filter for goods ---

// A dropdown of the auction's filter. selectNumber has the value of each choice.
struct SelectData {
  static constexpr const char* file = "selectData";
  int32_t id{};
  std::vector<int32_t> selectNumber;
  std::vector<std::string> descs;
  static const config::RowType rowType;
};
ROWS(SelectData, id, COLS(id), COL(selectNumber, "selctNumber"), COLS(descs));

struct Options {
  std::vector<std::string> labels;
  std::vector<int> values;

  explicit Options(int id) {
    const SelectData* row = TableOf<SelectData>().Find(id);
    if (!row) return;
    values = row->selectNumber;
    labels = row->descs;
    labels.resize(std::min(labels.size(), values.size()));
  }
  int At(int chosen) const {
    return chosen >= 0 && chosen < std::ssize(values) ? values[chosen] : 0;
  }
};

// The panel with the filter for the auction house, for example by name or quality.
class PaiXuPanel final : public BaseUI {
  void OnShow(Any, Any, Args) override;
  // If the player looks for special skills (stuntTog), he can only look for unsealed equipment
  // (YesAuthenticateTog), because sealed equipment (NoAuthenticateTog) hides its skills.
  void OnStunt(bool isOn) {
    if (isOn) YesAuthenticateTog.Set(true), NoAuthenticateTog.Set(false);
  }
  void OnUnsealed(bool isOn) { (isOn ? NoAuthenticateTog : stuntTog).Set(false); }
  void OnSealed(bool isOn) {
    if (isOn) YesAuthenticateTog.Set(false), stuntTog.Set(false);
  }
  void OnSpeelBtnClick();

  Input speekInput{this, "speekInput", &PaiXuPanel::OnSpeelBtnClick, "物品名称"};
  Dropdown lvDropdoan{this, "lvText/Dropdown"};
  Dropdown qualityDropdoan{this, "qualityText/Dropdown"};
  Dropdown priceDropdoan{this, "priceText/Dropdown"};
  Dropdown timeDropdoan{this, "timeText/Dropdown"};
  Toggle stuntTog{this, "toggles/stuntTog", &PaiXuPanel::OnStunt, "特效"};
  Toggle YesAuthenticateTog{this, "toggles/YesAuthenticateTog", &PaiXuPanel::OnUnsealed, "已解封"};
  Toggle NoAuthenticateTog{this, "toggles/NoAuthenticateTog", &PaiXuPanel::OnSealed, "未解封"};
  Button seekBtn{this, "seekBtn", &PaiXuPanel::OnSpeelBtnClick, "搜索"};
};

enum Lists { Realms = 1, Prices, Qualities, Times };

// Returns the names of the realms by which the player can filter. Each choice is the first step
// (一阶) of a great realm, and is named after the great realm. The choice 0 stands for all realms.
std::vector<std::string> RealmNames() {
  constexpr std::string_view firstStep = "一阶";
  std::vector<std::string> names;
  for (const int realm : Options(Realms).values) {
    const JingJieData* row = Tables().jingJieData.Find(realm);
    std::string name = row ? row->name : "全部";
    if (const size_t at = name.find(firstStep); at != name.npos) name.erase(at, firstStep.size());
    names.push_back(name);
  }
  return names;
}

// Begins with an empty filter for the goods of the auction house.
void PaiXuPanel::OnShow(Any, Any, Args) {
  lvDropdoan.SetOptions(RealmNames());
  qualityDropdoan.SetOptions(Options(Qualities).labels);
  priceDropdoan.SetOptions(Options(Prices).labels);
  timeDropdoan.SetOptions(Options(Times).labels);
  speekInput.SetText("");
  for (const Toggle* toggle : {&stuntTog, &YesAuthenticateTog, &NoAuthenticateTog})
    toggle->Set(false);
}

// Hands the chosen filter and order to the panel that lists the goods.
void PaiXuPanel::OnSpeelBtnClick() {
  if (AuctionPanel::_instance)
    AuctionPanel::_instance->PaiXuRule({.lv = Options(Realms).At(lvDropdoan.Chosen()),
                                        .quality = Options(Qualities).At(qualityDropdoan.Chosen()),
                                        .price = Options(Prices).At(priceDropdoan.Chosen()),
                                        .time = Options(Times).At(timeDropdoan.Chosen()),
                                        .stunt = stuntTog.IsOn(),
                                        .isUnsealed = YesAuthenticateTog.IsOn(),
                                        .isSealed = NoAuthenticateTog.IsOn(),
                                        .name = speekInput.GetText()});
  Hide();
}

}  // namespace

// --- Replies ---

// The goods can come in several replies, and are shown when all have arrived.
void LogicModel::STocGetPaiMaiHangItems(const TocGetPaiMaiHangItems& reply) {
  if (reply.pageIndex == 1) paiMaiInfos.clear();  // the first reply begins a new list
  if (!reply.bSuccess) return MessageManger::Show("请求商品信息失败");
  paiMaiInfos.insert(paiMaiInfos.end(), reply.infos.begin(), reply.infos.end());
  if (std::ssize(paiMaiInfos) < reply.sum) return;
  const auto all = std::exchange(paiMaiInfos, {});
  const auto& browser = AuctionPanel::_instance;
  // The player may have chosen another type of goods meanwhile. Then these aren't shown.
  if (browser && browser->Awaits(reply.subType, reply.rootType)) browser->OpenAuction(all);
}

void LogicModel::STocUpdateMyJiShouItems(const TocUpdateMyJiShouItems& reply) {
  if (PaiMaiHangPanel::_instance) PaiMaiHangPanel::_instance->ShowOwn(reply.infos);
}

void LogicModel::STocJieSuanJiShouItem(const TocJieSuanJiShouItem& reply) {
  if (!reply.bSuccess) return MessageManger::Show("结算操作异常");
  MessageManger::Show("结算成功");
  if (DengJiPanel::_instance) DengJiPanel::_instance->Remove(reply.Index);
  CTosUpdateMyJiShouItems();
}

void LogicModel::STocPullOffJiShouItem(const TocPullOffJiShouItem& reply) {
  MessageManger::Show(reply.bSuccess ? "下架商品成功" : "下架商品操作异常");
  if (!reply.bSuccess) return;
  if (DengJiPanel::_instance) DengJiPanel::_instance->Remove(reply.Index);
  CTosUpdateMyJiShouItems();
}

void LogicModel::STocBuyPaiMaiHangItem(const TocBuyPaiMaiHangItem& reply) {
  if (reply.bSuccess && AuctionPanel::_instance) AuctionPanel::_instance->DeleInfo(reply.index);
  MessageManger::Show(reply.bSuccess ? "购买成功" : "购买失败");
}

void RegisterAuction() {
  MyLauncher::Add<PaiMaiHangPanel>("PaiMaiHangPanel", "拍卖行");
  MyLauncher::Add<PaiXuPanel>("PaiXuPanel", "筛选");
  RegisterListingSheets();
  RegisterPutaway();
  // The player confirms that he withdraws his goods (xiajia) or collects the money (jiesuan).
  SureDialoguePanel::AddAction(
      "xiajia", [](const Question& about) { Model().CTosPullOffJiShouItem(about.index); });
  SureDialoguePanel::AddAction(
      "jiesuan", [](const Question& about) { Model().CTosJieSuanJiShouItem(about.index); });
}
