// The wishing tree, whose fruit may contain the item for which the player has wished.

#include "rules/wishingtree.h"

#include <array>

#include "config/item.h"
#include "config/itemnames.h"
#include "config/ruinsrows.h"
#include "core/MessageManger.h"
#include "features/bosses/QiyuPanel.h"
#include "features/festivals/festivals.h"
#include "protocol/bag.h"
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

// Returns the items for which the player can wish, or nothing before the server sends them.
const std::vector<XuYuanShuYuanWangInfo>& Entries() {
  static const std::vector<XuYuanShuYuanWangInfo> none;
  const auto& tree = Player().XuYuanShuMainInfo;
  return tree ? tree->infos : none;
}

int StateOfTree() {
  return Entries().size() > wholeTree ? Entries()[wholeTree].State : Bare;
}

// Returns the player's chance to get this reward, in percent. `_successRate` and the bonus `more`
// are in hundredths of a percent.
int Percent(const XuYuanData& reward, int more = 0) {
  return (reward._successRate + more) / 100;
}

const XuYuanData* Row(int id) {
  return Tables().xuYuandata.Find(id);
}

// --- The tree ---

class XuYuanGuoShiItem final : public Component {
 public:
  void SetInfo(int wish) {
    const XuYuanData* row = Row(wish);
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
  void CatchUp() override { Model().CTosGetXuYuanShuMainInfo(); }
  void OnUpdateShow(Any, Args) override {
    const auto& tree = Player().XuYuanShuMainInfo;
    reward.SetText("成熟时间：");
    count.SetText("累计许愿");
    xuyuanBtn.SetActive(StateOfTree() == Bare);
    ShowWish(tree ? tree->mainID : 0);
    UpDateGuoShi(tree && tree->mainID != 0 && StateOfTree() == Ripe);
    listString.Fill(tree ? tree->userInfos : std::vector<XuYuanShuRewardInfo>{}, &SetTextInfo);
    ShowRipening(tree ? tree->starTtime : 0);
  }
  void ShowRipening(int end) {
    const bool isRipe = StateOfTree() == Ripe;
    reward.SetActive(StateOfTree() != Bare);
    ripening.SetActive(StateOfTree() != Bare);
    if (!isRipe) return ripening.Start(end);
    ripening.Stop();
    ripening.SetText("已成熟");
  }
  void ShowWish(int id) {
    const auto entry = std::ranges::find(Entries(), id, &XuYuanShuYuanWangInfo::id);
    const XuYuanData* row = entry == Entries().end() ? nullptr : Row(id);
    wish.SetText(row ? "心愿：" + row->_name : "树上还没有你的心愿");
    sacrifice.SetText(row ? fmt::format("孕育率：{}%", Percent(*row, entry->rate)) : "");
    blessing.SetText(row ? fmt::format("祝福次数：{}", entry->wishTimes) : "");
    variation.SetText(row ? fmt::format("祝福几率：{}", entry->rate) : "");
  }
  void UpDateGuoShi(bool isRipe) {
    for (int number = 1; number <= fruits; ++number)
      if (isRipe && number <= std::ssize(Entries()))
        listGuoShiItem[number]->SetInfo(Entries()[static_cast<size_t>(number) - 1].id);
      else
        listGuoShiItem[number]->Hide();
  }
  static void SetTextInfo(Text& line, const XuYuanShuRewardInfo& granted) {
    const XuYuanData* row = Row(granted.mainID);
    line.Set(fmt::format("{}许下心愿，获得{}", WisherOf(granted.actorKey, granted.name),
                         row ? row->_name : ""));
  }
  static void Open(const char* page) { MyLauncher::BaseCreatorShow(page); }

  Label wish{this, "GameObject/wish"};
  Label sacrifice{this, "GameObject/#sacrifice"};
  Label blessing{this, "GameObject/#blessing"};
  Label variation{this, "GameObject/#variation"};
  Label reward{this, "GameObject/#Reward"};
  Countdown ripening{this, "GameObject/ripening", [] { Model().CTosGetXuYuanShuMainInfo(); }};
  Many<Nested<XuYuanGuoShiItem>> listGuoShiItem{this, "tree/fruit1", fruits};
  Label count{this, "#count"};
  Rows<Text> listString{this, "ListText"};
  Button xuyuanBtn{this, "#xuyuanBtn", [] { Open("XuYuanPanel"); }, "许愿"};
  Button listBtn{this, "keys/#listBtn",
                 [] { Model().CTosXuYuanShuOP(ListWishes, "", {}).ShowWait(); }, "愿望列表"};
  Button xinyuanBtn{this, "keys/#xinyuanBtn", [] { Open("XuYuanShuCangKuPanel"); }, "仓库"};
  Button rewardBtn{this, "keys/#rewardBtn", [] { Open("XuYuanShuRewardListPanel"); }, "奖励预览"};
};

// --- Making a wish ---

class XuYuanPanel final : public BaseUI {
  static const XuYuanData* Offer(int number) {
    const size_t place = static_cast<size_t>(number) - 1;
    return place < Entries().size() ? Row(Entries()[place].id) : nullptr;
  }
  void OnShow(Any, Any, Args) override {
    offered = {};
    UpdateShow();
  }
  void OnUpdateShow(Any, Args) override {
    for (int number = 1; number <= fruits; ++number) {
      const XuYuanData* row = Offer(number);
      // If another item is offered here now, the tick of the previous one must go.
      if (std::exchange(offered[size_t(number) - 1], row) != row) toggles[number].Set(false);
      toggles[number].SetActive(row != nullptr);
      if (row) toggles[number].SetText("{}.{}({}%)", number - 1, row->_name, Percent(*row));
    }
  }
  // Clears the other ticks, because the player can make only one wish at a time.
  void OnToggleClick(int chosen) {
    for (int number = 1; number <= fruits; ++number)
      if (number != chosen) toggles[number].Set(false);
  }
  void OnButton_xuyuanBtnClick() {
    for (int number = 1; number <= fruits; ++number)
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

  std::array<const XuYuanData*, fruits> offered{};
};

// --- The wishes of all players ---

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

// --- The storehouse, and the list of all rewards ---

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
  void OnUpdateShow(Any, Args) override {
    MarkTab();
    std::vector<ItemInfo> stored;
    for (const XuYuanShuYuanWangInfo& entry : Entries())
      if (const XuYuanData* row = Row(entry.id);
          row && row->_type == clickIndex && !entry.Items.empty() && entry.Items[0].id != 0)
        stored.push_back(entry.Items[0]);
    listItems.Fill(stored, &xuyuanshuReardItem::SetInfo);
    const bool isBare = Stored().empty();
    noneText.SetActive(stored.empty());
    noneText.SetText(isBare ? "仓库空空，果子成熟后可摘入" : "此类暂无道具，请看另一类");
    keys.SetActive(!isBare);
  }
  // Returns all items in the storehouse, not only those of the chosen tab.
  static std::vector<ItemInfo> Stored() {
    std::vector<ItemInfo> items;
    for (const XuYuanShuYuanWangInfo& entry : Entries())
      std::ranges::copy_if(entry.Items, std::back_inserter(items), &ItemInfo::id);
    return items;
  }
  void OnFenjieBtnClick() {
    int stones = 0;
    for (const XuYuanShuYuanWangInfo& entry : Entries())
      if (const XuYuanData* row = Row(entry.id))
        for (const ItemInfo& item : entry.Items) stones += StonesFor(*row, item.count);
    SureDialoguePanel::Show("心愿仓库",
                            fmt::format("是否将仓库中的{}全部分解？\n分解后仅得灵石x{}。",
                                        ItemNames(Stored(), Ink::Quality), stones),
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
  void OnUpdateShow(Any, Args) override {
    MarkTab();
    rewards.clear();
    for (const auto [id, row] : Tables().xuYuandata)
      if (row->_type == clickIndex) rewards.push_back(row);
    listItems.Fill(rewards, [](xuyuanshuReardItem& place, const XuYuanData* row) {
      place.SetInfo({.id = row->_rewardId, .count = row->_rewardNum});
    });
    const bool isHere = tapped && tapped->_type == clickIndex;
    basedescText.SetText(isHere ? fmt::format("{}道具，{}，许愿成功率{}%",
                                              clickIndex == Ordinary ? "普通" : "稀有",
                                              tapped->_name, Percent(*tapped))
                                : "请选择查看道具");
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

// --- Messages from the server ---

void Redraw(const char* page) {
  if (Panel* panel = MyUiManger::GetUI(page); panel && panel->IsShown()) panel->UpdateShow();
}

void TellPicked(const XuYuanShuWishYuanWangInfo* fruit) {
  const XuYuanData* row = fruit && fruit->info ? Row(fruit->info->id) : nullptr;
  MessageManger::Show(row ? row->_name + "已放入心愿仓库" : "果子是空的，心愿没有成真");
}

// Tells the player what has happened to the items in his storehouse: he has got them (isTaken), or
// they have been broken down. Call this before the client deletes them.
void TellEmptied(bool isTaken) {
  std::vector<ItemInfo> items;
  for (const XuYuanShuYuanWangInfo& entry : Entries())
    items.insert(items.end(), entry.Items.begin(), entry.Items.end());
  if (isTaken)
    MessageManger::ShowInventory(items);
  else
    MessageManger::Show("分解成功");
}

}  // namespace

void LogicModel::STocGetXuYuanShuMainInfo(const TocGetXuYuanShuMainInfo& reply) {
  PlayerInfoForSocket::_instance->XuYuanShuMainInfo =
      std::make_shared<TocGetXuYuanShuMainInfo>(reply);
  if (QiyuPanel::_instance) QiyuPanel::_instance->Answered("XuYuanShuPanel");
  for (const char* page : {"XuYuanPanel", "XuYuanShuCangKuPanel"}) Redraw(page);
}

void LogicModel::STocXuYuanShuOP(const TocXuYuanShuOP& reply) {
  if (!reply.dealSuccess) return;
  PlayerInfoForSocket& state = *PlayerInfoForSocket::_instance;
  auto& wishes = state.xuYuanShuWishYuanWangInfo;
  switch (reply.type) {
    case NewOffers:
      if (!state.XuYuanShuMainInfo) return;
      TellEmptied(true);  // With new wishes the player also gets all items from the storehouse.
      state.XuYuanShuMainInfo->infos.clear();
      for (const XuYuanShuWishYuanWangInfo& offer : reply.infos)
        if (offer.info) state.XuYuanShuMainInfo->infos.push_back(*offer.info);
      MessageManger::Show("刷新成功");
      return Redraw("XuYuanPanel");
    case ListWishes:
      wishes.clear();
      for (const XuYuanShuWishYuanWangInfo& wish : reply.infos)
        wishes.push_back(std::make_shared<XuYuanShuWishYuanWangInfo>(wish));
      MyLauncher::BaseCreatorShow("XuYuanShuWishListPanel");
      break;  // the list may have new blessings of the player's own wish
    case Bless:
      for (const XuYuanShuWishYuanWangInfo& blessed : reply.infos)
        for (auto& wish : wishes)
          if (wish->actorKey == blessed.actorKey) *wish = blessed;
      return Redraw("XuYuanShuWishListPanel");
    case MakeWish:
      MyLauncher::HideUi("XuYuanPanel");
      break;
    case Pick:
      TellPicked(reply.infos.empty() ? nullptr : &reply.infos[0]);
      break;
    case BreakDown:
    case TakeOut:
      TellEmptied(reply.type == TakeOut);
      break;
    default:
      return;
  }
  // Requests the wishing tree again, because the server doesn't send its changes by itself.
  CTosGetXuYuanShuMainInfo();
}

void RegisterWishingTree() {
  MyLauncher::Add<XuYuanShuPanel>("XuYuanShuPanel", "许愿树");
  MyLauncher::Add<XuYuanPanel>("XuYuanPanel", "许愿");
  MyLauncher::Add<XuYuanShuWishListPanel>("XuYuanShuWishListPanel", "愿望列表");
  MyLauncher::Add<XuYuanShuCangKuPanel>("XuYuanShuCangKuPanel", "心愿仓库");
  MyLauncher::Add<XuYuanShuRewardListPanel>("XuYuanShuRewardListPanel", "奖励预览");
}
