// The wishing tree, whose fruit may contain the item for which the player has wished.

#include "rules/wishingtree.h"

#include <array>

#include "config/itemnames.h"
#include "config/ruinsrows.h"
#include "core/MessageManger.h"
#include "features/bosses/QiyuPanel.h"
#include "features/cultivation/Portrait.h"
#include "features/festivals/festivals.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "ui/BaseUI.h"
#include "ui/CatchesUp.h"
#include "ui/Cost.h"
#include "ui/Countdown.h"
#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using namespace WishOp;
using namespace TreeState;
using namespace WishingTree;

void Ask(WishOp::Type what, std::vector<int32_t> params = {}) {
  // While the client waits for the tree's new state, the page is outdated, so taps are ignored.
  if (Model().Awaits<TosGetXuYuanShuMainInfo>()) return;
  Model().CTosXuYuanShuOP(what, Player().actorKey(), std::move(params)).ShowMask();
}

// Returns the player's tree, or a bare one before the server sends it.
const TocGetXuYuanShuMainInfo& Tree() {
  static const TocGetXuYuanShuMainInfo none;
  const auto& tree = Player().XuYuanShuMainInfo;
  return tree ? *tree : none;
}

// Returns the items for which the player can wish. Each fruit of the tree contains one.
const std::vector<XuYuanShuYuanWangInfo>& Fruits() {
  return Tree().infos;
}

// Returns the items in the storehouse. They stay in the fruits that the player has picked.
std::vector<ItemInfo> StoredItems() {
  std::vector<ItemInfo> items;
  for (const XuYuanShuYuanWangInfo& fruit : Fruits())
    std::ranges::copy_if(fruit.Items, std::back_inserter(items), &ItemInfo::id);
  return items;
}

int StateOfTree() {
  return Fruits().size() > wholeTree ? Fruits()[wholeTree].State : Bare;
}

// Returns the chance to get this reward, in percent. `more` is a bonus in hundredths of a percent.
int Percent(const XuYuanData& reward, int more = 0) {
  return (reward._successRate + more) / 100;
}

// Returns the item for which the player wishes with this wish, or nullptr if there is none.
const XuYuanData* RewardOf(int wish) {
  return Tables().xuYuandata.Find(wish);
}

// A fruit on the tree. If the player taps it, he picks it.
class XuYuanGuoShiItem final : public Component {
 public:
  void SetInfo(int wish) {
    const XuYuanData* row = RewardOf(wish);
    id = wish;
    name.SetText(row ? row->_name : "");
    Object().SetActive(true);
  }
  void Hide() { Object().SetActive(false); }

 private:
  Button btn{this, "Button", [this] { Ask(Pick, {id}); }};
  Label name{this, "Text"};

  int id = 0;
};

std::string WisherOf(const std::string& actorKey, const std::string& name) {
  return fmt::format("s{}.{}", actorKey.substr(0, actorKey.find('_')), PlainText(name));
}

// The page of the wishing tree, with the player's wish and the ripe fruits.
class XuYuanShuPanel final : public BaseUI, public CatchesUp {
  void OnCreate() override {
    reward.SetText("成熟时间：");
    count.SetText("累计许愿");
  }
  void CatchUp() override { Model().CTosGetXuYuanShuMainInfo(); }
  // While the tree is bare, the player can make a wish. When its fruits are ripe, he can pick one.
  void OnUpdateShow(Any, Args) override {
    self.SetPicture("stargazer " + Portrait::LooksOfPlayer());
    const int ownWish = Tree().mainID;  // 0 if he hasn't made one
    xuyuanBtn.SetActive(StateOfTree() == Bare);
    ShowWish(ownWish);
    UpDateGuoShi(/*canPick=*/ownWish != 0 && StateOfTree() == Ripe);
    listString.Fill(Tree().userInfos, &SetTextInfo);
    ShowRipening(Tree().starTtime);
  }
  // Counts down to the time at which the fruits will be ripe.
  void ShowRipening(int end) {
    const int state = StateOfTree();
    reward.SetActive(state != Bare);
    ripening.SetActive(state != Bare);
    if (state != Bare && state != Ripe) return ripening.Start(end);
    ripening.Stop();
    ripening.SetText("已成熟");
  }
  // Blessings by other players bring points (`rate`), and 100 points raise the chance by 1%.
  void ShowWish(int id) {
    const auto fruit = std::ranges::find(Fruits(), id, &XuYuanShuYuanWangInfo::id);
    const XuYuanData* item = fruit == Fruits().end() ? nullptr : RewardOf(id);
    if (!item) {
      wish.SetText("树上还没有你的心愿");
      for (const Label* line : {&chance, &blessings, &chanceByBlessings}) line->SetText("");
      return;
    }
    wish.SetText("心愿：" + item->_name);
    chance.SetText("孕育率：{}%", Percent(*item, fruit->rate));
    blessings.SetText("祝福次数：{}", fruit->wishTimes);
    chanceByBlessings.SetText("祝福几率：{}", fruit->rate);
  }
  void UpDateGuoShi(bool canPick) {
    for (int number = 1; number <= fruitsPerTree; ++number)
      if (canPick && number <= std::ssize(Fruits()))
        listGuoShiItem[number]->SetInfo(Fruits()[static_cast<size_t>(number) - 1].id);
      else
        listGuoShiItem[number]->Hide();
  }
  static void SetTextInfo(Text& line, const XuYuanShuRewardInfo& granted) {
    const XuYuanData* row = RewardOf(granted.mainID);
    line.Set(fmt::format("{}许下心愿，获得{}", WisherOf(granted.actorKey, granted.name),
                         row ? row->_name : ""));
  }
  static void Open(const char* page) { MyLauncher::BaseCreatorShow(page); }

  Label wish{this, "GameObject/wish"};
  Label chance{this, "GameObject/#sacrifice"};
  Label blessings{this, "GameObject/#blessing"};
  Label chanceByBlessings{this, "GameObject/#variation"};
  Label reward{this, "GameObject/#Reward"};
  Countdown ripening{this, "GameObject/ripening", [] { Model().CTosGetXuYuanShuMainInfo(); }};
  Many<Nested<XuYuanGuoShiItem>> listGuoShiItem{this, "tree/fruit1", fruitsPerTree};
  Image self{this, "self"};  // the player, who sits below the tree and looks up
  Label count{this, "#count"};
  Rows<Text> listString{this, "ListText"};
  Button xuyuanBtn{this, "#xuyuanBtn", [] { Open("XuYuanPanel"); }, "许愿"};
  Button listBtn{this, "keys/#listBtn",
                 [] { Model().CTosXuYuanShuOP(ListWishes, "", {}).ShowWait(); }, "愿望列表"};
  Button xinyuanBtn{this, "keys/#xinyuanBtn", [] { Open("XuYuanShuCangKuPanel"); }, "仓库"};
  Button rewardBtn{this, "keys/#rewardBtn", [] { Open("XuYuanShuRewardListPanel"); }, "奖励预览"};
};

// The dialog in which the player makes a wish.
class XuYuanPanel final : public BaseUI {
  static const XuYuanData* Offer(int number) {
    const size_t place = static_cast<size_t>(number) - 1;
    return place < Fruits().size() ? RewardOf(Fruits()[place].id) : nullptr;
  }
  void OnShow(Any, Any, Args) override {
    offered = {};
    UpdateShow();
  }
  // Lists the items that the player can wish for now, each with its chance.
  void OnUpdateShow(Any, Args) override {
    for (int number = 1; number <= fruitsPerTree; ++number) {
      const XuYuanData* item = Offer(number);
      const XuYuanData*& shown = offered[size_t(number) - 1];
      // If another item is offered here now, the tick of the previous one must go.
      if (shown != item) toggles[number].Set(false);
      shown = item;
      toggles[number].SetActive(item != nullptr);
      const int listed = number - 1;  // the player sees numbers from 0
      if (item) toggles[number].SetText("{}.{}({}%)", listed, item->_name, Percent(*item));
    }
  }
  // Clears the other ticks, because the player can make only one wish at a time.
  void OnToggleClick(int chosen) {
    for (int number = 1; number <= fruitsPerTree; ++number)
      if (number != chosen) toggles[number].Set(false);
  }
  void OnButton_xuyuanBtnClick() {
    for (int number = 1; number <= fruitsPerTree; ++number)
      if (toggles[number].IsOn() && Offer(number)) return Ask(MakeWish, {Offer(number)->_id});
    MessageManger::Show("请勾选主要愿望");
  }
  void OnButton_UpdateShowBtnClick() {
    SureDialoguePanel::Show(
        "愿望刷新",
        fmt::format("是否愿意消耗灵石x{}，刷新愿望？心愿仓库中的物品会一并取出。",
                    priceOfNewWishes),
        {this, [] { Ask(NewOffers); }});
  }

  Many<Toggle> toggles{
      this, "GameObject/#Toggle01", {"", "", "", "", "", "", "", ""}, &XuYuanPanel::OnToggleClick};
  Button updateShowBtn{this, "keys/#UpdateShowBtn", &XuYuanPanel::OnButton_UpdateShowBtnClick,
                       "刷新愿望", [] { return Cost().Diamond(priceOfNewWishes).Lack(); }};
  Button xuyuanBtn{this, "keys/#xuyuanBtn", &XuYuanPanel::OnButton_xuyuanBtnClick, "许愿"};
  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};

  std::array<const XuYuanData*, fruitsPerTree> offered{};
};

// A wish in the list. The player can bless those of others.
class xuyuanInfoItem final : public Component {
 public:
  void SetInfo(const Shared<XuYuanShuWishYuanWangInfo>& wish) {
    info = *wish;
    const XuYuanData& row = Tables().xuYuandata[info.info->id];
    desc.SetText("{}许下心愿，希望获得{}", WisherOf(info.actorKey, info.name), row._name);
    rate.SetText("成功率：{}%", Percent(row, info.info->rate));
    times.SetText("祝福次数：{}", info.info->wishTimes);
  }

 private:
  std::string WhyNoBlessing() const {
    if (info.actorKey == Player().actorKey()) return "不能祝福自己";
    return info.info && info.info->wishTimes >= mostBlessings ? "愿望祝福次数上限" : "";
  }

  Label desc{this, "desc"};
  Label rate{this, "rate"};
  Label times{this, "times"};
  Button btn{this, "Btn", [this] { Model().CTosXuYuanShuOP(Bless, info.actorKey, {}).ShowMask(); },
             "祝福", &xuyuanInfoItem::WhyNoBlessing};

  XuYuanShuWishYuanWangInfo info;
};

// The list of other players' wishes, which the player can bless.
class XuYuanShuWishListPanel final : public BaseUI, public CatchesUp {
  enum Whose : int32_t { Here, Everywhere };

  void OnUpdateShow(Any, Args) override {
    listItems.Fill(Player().xuYuanShuWishYuanWangInfo, &xuyuanInfoItem::SetInfo);
  }
  void CatchUp() override { AskFor(whose); }
  void OnHide(Any) override { whose = Here; }
  void AskFor(Whose server) {
    whose = server;
    Model().CTosXuYuanShuOP(ListWishes, "", {server}).ShowWait();
  }

  Rows<xuyuanInfoItem> listItems{this, "list"};
  Button benfuBtn{this, "keys/#benfuBtn", [this] { AskFor(Here); }, "本服"};
  Button kuafuBtn{this, "keys/#kuafuBtn", [this] { AskFor(Everywhere); }, "跨服"};
  Button updateBtn{this, "keys/#updateBtn", [this] { AskFor(Here); }, "刷新"};
  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};

  Whose whose = Here;
};

// An item that the player can get from the wishing tree.
class xuyuanshuReardItem final : public Component {
 public:
  void SetInfo(const ItemInfo& reward) {
    icon.Show(Tables().inventory[reward.id]);
    count.SetText("x{}", reward.count);
  }

 private:
  ItemIcon icon{this, "Icon"};
  Label count{this, "Count"};
};

// Base class of pages that list ordinary and rare items from the wishing tree.
class RewardPage : public BaseUI {
 protected:
  RewardClass clickIndex = Ordinary;

  void MarkTab() const {
    ordinaryTab.Set(clickIndex == Ordinary);
    rareTab.Set(clickIndex == Rare);
  }

 private:
  void Choose(RewardClass which) {
    clickIndex = which;
    UpdateShow();
  }

  Toggle ordinaryTab{this, "tabs/#xiyouBtn", [this](bool) { Choose(Ordinary); }, "普通"};
  Toggle rareTab{this, "tabs/#putongBtn", [this](bool) { Choose(Rare); }, "稀有"};
};

// The storehouse for the items from the wishing tree, which the player can take or sell.
class XuYuanShuCangKuPanel final : public RewardPage {
  // Lists the picked fruits of the chosen kind (clickIndex), which the player hasn't taken out yet.
  void OnUpdateShow(Any, Args) override {
    MarkTab();
    std::vector<ItemInfo> ofTab;
    for (const XuYuanShuYuanWangInfo& fruit : Fruits()) {
      const XuYuanData* row = RewardOf(fruit.id);
      const bool isOfTab = row && row->_type == clickIndex;
      const bool isPicked = !fruit.Items.empty() && fruit.Items[0].id != 0;
      if (isOfTab && isPicked) ofTab.push_back(fruit.Items[0]);
    }
    listItems.Fill(ofTab, &xuyuanshuReardItem::SetInfo);
    const bool isBare = StoredItems().empty();  // on both tabs
    noneText.SetActive(ofTab.empty());
    noneText.SetText(isBare ? "仓库空空，果子成熟后可摘入" : "此类暂无道具，请看另一类");
    keys.SetActive(!isBare);
  }
  static int StonesForStored() {
    int stones = 0;
    for (const XuYuanShuYuanWangInfo& fruit : Fruits())
      if (const XuYuanData* row = RewardOf(fruit.id))
        for (const ItemInfo& item : fruit.Items) stones += StonesFor(*row, item.count);
    return stones;
  }
  void OnFenjieBtnClick() {
    SureDialoguePanel::Show("心愿仓库",
                            fmt::format("是否将仓库中的{}全部分解？\n分解后仅得灵石x{}。",
                                        ItemNames(StoredItems(), Ink::Quality), StonesForStored()),
                            {this, [] { Ask(BreakDown); }});
  }

  Label noneText{this, "noneText"};
  Rows<xuyuanshuReardItem> listItems{this, "list", 4};
  Group keys{this, "keys"};
  Button fenjieBtn{this, "keys/#fenjieBtn", &XuYuanShuCangKuPanel::OnFenjieBtnClick, "分解"};
  Button lingquBtn{this, "keys/#lingquBtn", [] { Ask(TakeOut); }, "领取"};
  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};
};

// Lists everything that a player can wish for at the wishing tree.
class XuYuanShuRewardListPanel final : public RewardPage {
  // Lists the tree's rewards of the chosen kind (clickIndex), and describes the tapped one.
  void OnUpdateShow(Any, Args) override {
    MarkTab();
    rewards.clear();
    for (const auto [id, row] : Tables().xuYuandata)
      if (row->_type == clickIndex) rewards.push_back(row);
    listItems.Fill(rewards, [](xuyuanshuReardItem& place, const XuYuanData* row) {
      place.SetInfo({.id = row->_rewardId, .count = row->_rewardNum});
    });
    const bool isTappedListed = tapped && tapped->_type == clickIndex;
    if (!isTappedListed) return basedescText.SetText("请选择查看道具");
    basedescText.SetText("{}道具，{}，许愿成功率{}%", clickIndex == Ordinary ? "普通" : "稀有",
                         tapped->_name, Percent(*tapped));
  }
  void OnTap(int index) {
    tapped = rewards.at(static_cast<size_t>(index));
    UpdateShow();
  }

  Rows<xuyuanshuReardItem> listItems{this, "list", &XuYuanShuRewardListPanel::OnTap, 4};
  Label basedescText{this, "ditu/#basedescText"};
  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};

  std::vector<const XuYuanData*> rewards;
  const XuYuanData* tapped = nullptr;  // the reward that the text describes
};

void Redraw(const char* page) {
  if (Panel* panel = MyUiManger::GetUI(page); panel && panel->IsShown()) panel->UpdateShow();
}

void TellPicked(const XuYuanShuWishYuanWangInfo* fruit) {
  const XuYuanData* row = fruit && fruit->info ? RewardOf(fruit->info->id) : nullptr;
  MessageManger::Show(row ? row->_name + "已放入心愿仓库" : "果子是空的，心愿没有成真");
}

// Tells the player which items he has taken out of the storehouse.
void TellTakenOut(const std::vector<XuYuanShuWishYuanWangInfo>& fruits) {
  std::vector<ItemInfo> items;
  for (const XuYuanShuWishYuanWangInfo& fruit : fruits)
    if (fruit.info) std::ranges::copy(fruit.info->Items, std::back_inserter(items));
  MessageManger::ShowInventory(items);
}

void KeepNewOffers(const std::vector<XuYuanShuWishYuanWangInfo>& offers) {
  auto& kept = PlayerInfoForSocket::_instance->XuYuanShuMainInfo->infos;
  kept.clear();
  for (const XuYuanShuWishYuanWangInfo& offer : offers)
    if (offer.info) kept.push_back(*offer.info);
}

void KeepWishes(const std::vector<XuYuanShuWishYuanWangInfo>& wishes) {
  auto& kept = PlayerInfoForSocket::_instance->xuYuanShuWishYuanWangInfo;
  kept.clear();
  for (const XuYuanShuWishYuanWangInfo& wish : wishes)
    kept.push_back(std::make_shared<XuYuanShuWishYuanWangInfo>(wish));
}

void KeepBlessed(const std::vector<XuYuanShuWishYuanWangInfo>& blessedWishes) {
  for (const XuYuanShuWishYuanWangInfo& blessed : blessedWishes)
    for (const auto& wish : PlayerInfoForSocket::_instance->xuYuanShuWishYuanWangInfo)
      if (wish->actorKey == blessed.actorKey) *wish = blessed;
}

}  // namespace

void LogicModel::STocGetXuYuanShuMainInfo(const TocGetXuYuanShuMainInfo& reply) {
  PlayerInfoForSocket::_instance->XuYuanShuMainInfo =
      std::make_shared<TocGetXuYuanShuMainInfo>(reply);
  if (QiyuPanel::_instance) QiyuPanel::_instance->Answered("XuYuanShuPanel");
  for (const char* page : {"XuYuanPanel", "XuYuanShuCangKuPanel"}) Redraw(page);
}

// The server has done what the player wanted from the wishing tree, on which rewards ripen.
void LogicModel::STocXuYuanShuOP(const TocXuYuanShuOP& reply) {
  if (!reply.dealSuccess) return;
  switch (reply.type) {
    case NewOffers:
      if (!Player().XuYuanShuMainInfo) return;
      // With new wishes he also gets all items from the storehouse, which KeepNewOffers empties.
      MessageManger::ShowInventory(StoredItems());
      KeepNewOffers(reply.infos);
      MessageManger::Show("刷新成功");
      return Redraw("XuYuanPanel");
    case ListWishes:  // the list may have new blessings of the player's own wish
      KeepWishes(reply.infos);
      MyLauncher::BaseCreatorShow("XuYuanShuWishListPanel");
      break;
    case Bless:  // the wish of somebody else, so the player's own tree stays as it is
      KeepBlessed(reply.infos);
      return Redraw("XuYuanShuWishListPanel");
    case MakeWish:
      MyLauncher::HideUi("XuYuanPanel");
      break;
    case Pick:
      TellPicked(reply.infos.empty() ? nullptr : &reply.infos[0]);
      break;
    case BreakDown:
      MessageManger::Show("分解成功");
      break;
    case TakeOut:
      TellTakenOut(reply.infos);
      break;
    default:
      return;
  }
  CTosGetXuYuanShuMainInfo();  // the server doesn't send the tree's changes by itself
}

void RegisterWishingTree() {
  MyLauncher::Add<XuYuanShuPanel>("XuYuanShuPanel", "许愿树");
  MyLauncher::Add<XuYuanPanel>("XuYuanPanel", "许愿");
  MyLauncher::Add<XuYuanShuWishListPanel>("XuYuanShuWishListPanel", "愿望列表");
  MyLauncher::Add<XuYuanShuCangKuPanel>("XuYuanShuCangKuPanel", "心愿仓库");
  MyLauncher::Add<XuYuanShuRewardListPanel>("XuYuanShuRewardListPanel", "奖励预览");
}
