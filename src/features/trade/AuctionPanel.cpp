#include "features/trade/AuctionPanel.h"

#include <algorithm>

#include "config/cultivationrows.h"
#include "config/item.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/trade/listings.h"
#include "player/InventoryItem.h"
#include "protocol/gearwork.h"
#include "ui/screen.h"

using namespace GameServerMessage;

std::vector<const AuctionData*> ShownCategories() {
  std::vector<const AuctionData*> shown;
  for (const auto [type, row] : Tables().auctiondata)
    if (row->isShow) shown.push_back(row);
  return shown;
}

namespace {

Shared<InventoryItem> PieceOf(const PaiMaiItemInfo& listing) {
  return listing.equipInfo ? InventoryItem::From(*listing.equipInfo) : nullptr;
}

bool FitsSeal(const PaiMaiItemInfo& listing, const AuctionFilter& filter) {
  if (!filter.isUnsealed && !filter.isSealed) return true;
  const Shared<InventoryItem> piece = PieceOf(listing);
  return piece && piece->fengYinFlag == (filter.isUnsealed ? Seal::Broken : Seal::Closed);
}

// If the player has typed a name, his choice of realm and quality is ignored.
bool FitsNameOrKind(const PaiMaiItemInfo& listing, const AuctionFilter& filter) {
  if (!filter.name.empty())
    return std::string_view(listing.name).find(filter.name) != std::string::npos;
  const Inventory& row = Tables().inventory[listing.cfgID];
  const bool fitsRealm = filter.lv == 0 || row.jingJieLv == filter.lv;
  const bool fitsQuality = filter.quality == 0 || row.quality == filter.quality;
  return fitsRealm && fitsQuality;
}

// Only unsealed equipment fits if the player looks for special skills, because others hide theirs.
bool FitsSkills(const PaiMaiItemInfo& listing, const AuctionFilter& filter) {
  if (!filter.stunt) return true;
  const Shared<InventoryItem> piece = PieceOf(listing);
  return filter.isUnsealed && piece && !piece->fengYinSkillIDs.empty();
}

bool Fits(const PaiMaiItemInfo& listing, const AuctionFilter& filter) {
  return FitsNameOrKind(listing, filter) && FitsSeal(listing, filter) &&
         FitsSkills(listing, filter);
}

void Filter(AuctionPanel::Listings& listings, const AuctionFilter& filter) {
  std::erase_if(listings, [&](const PaiMaiItemInfo& listing) { return !Fits(listing, filter); });
  std::ranges::stable_sort(
      listings, filter.time ? ToolManager::CompareByTimeMax : ToolManager::CompareByTimeMin);
  std::ranges::stable_sort(
      listings, filter.price ? ToolManager::CompareByPriceMax : ToolManager::CompareByPriceMin);
}

// Shows how many pages these goods fill. A Pager does this whenever it is asked for a page.
void ShowPageCount(Pager& pages, const AuctionPanel::Listings& goods) {
  pages.Of(goods);
}

}  // namespace

// Shows goods that a player sells at the auction house.
void AuctionEquipItemUI::SetInfo(const PaiMaiItemInfo& info) {
  const Inventory& row = Tables().inventory[info.cfgID];
  const JingJieData* realm = Tables().jingJieData.Find(row.jingJieLv);
  equipIcon.SetItem(row.name, row.quality);
  const std::string count = info.count > 1 ? fmt::format("x{}", info.count) : "";
  nameText.SetText(TextManager::SetQualityColor(row.name + count, row.quality));
  palyerTextName.SetText(OwnerOf(info));
  lv.SetText(row.jingJieLv > 0 && realm ? realm->name : "");
  moneyText.SetText("{}", info.price);
  timeText.SetText(TimeLeftOf(info));
}

std::vector<Choice::Option> AuctionPanel::Categories() {
  std::vector<Choice::Option> options;
  for (const AuctionData* category : ShownCategories())
    options.push_back({fmt::format("group/tog{:02}", options.size() + 1), category->name});
  return options;
}

// Prepares the page where the player buys goods from others.
void AuctionPanel::OnCreate() {
  _instance = this;
  pages.SayAtEnds("当前已最小页", "当前已最大页");
  // `changed` also reports a tap on the chosen category, which leads back to its types of goods.
  for (size_t i = 0; i < ShownCategories().size(); ++i)
    group[i].Object().Get<CheckBox>()->changed.Add({this, &AuctionPanel::ShowKinds});
}

// Shows a button for each type of goods in the chosen category.
void AuctionPanel::ShowKinds() {
  const auto categories = ShownCategories();
  if (group.Chosen() >= std::ssize(categories)) return;
  constexpr size_t buttons = 9;  // for which the panel has room
  std::vector<std::string> kinds = categories[group.Chosen()]->descs;
  kinds.resize(std::min(kinds.size(), buttons));
  listItemType.Fill(kinds, &AuctionTypeItemUI::SetInfo);
  constexpr size_t onFirstShelf = 3;
  antiques.SetActive(kinds.size() <= onFirstShelf);  // else these kinds need the other shelves
  rootTypeList.SetActive(true);
  goodsList.SetActive(false);
}

// Requests the goods of this type, and forgets the filter and the order of the previous ones.
void AuctionPanel::OnTypeClick(int chosen) {
  const AuctionData& category = *ShownCategories().at(group.Chosen());
  infos.clear();
  filter.reset();
  order = nullptr;
  pages.ToFirst();
  listEqu.ScrollToTop();
  type = category.subType;
  // In spite of its name, rootType lists the types of goods within the category.
  childType = category.rootType.at(chosen);
  AskForGoods();
}

void AuctionPanel::AskForGoods() const {
  Model().CTosGetPaiMaiHangItems(0, int(type), childType).ShowWait();
}

// Shows new goods, but keeps the player's filter and sort order.
void AuctionPanel::OpenAuction(const Listings& listings) {
  infos = listings;
  rootTypeList.SetActive(false);
  goodsList.SetActive(true);
  UpdateShow();
}

// Shows one page of the goods that fit the player's filter, in his order.
void AuctionPanel::UpdateShow() {
  select_info = infos;
  if (filter) Filter(select_info, *filter);
  if (order) std::ranges::stable_sort(select_info, order);
  noneText.SetActive(select_info.empty());
  if (select_info.empty()) return ShowNothingFound();
  listEqu.Fill(pages.Of(select_info), &AuctionEquipItemUI::SetInfo);
}

// No goods fit the filter. The keys for the pages of all goods stay in sight, because they lead the
// player back to these: OnTurn then removes his filter.
void AuctionPanel::ShowNothingFound() {
  listEqu.Fill(Listings(), &AuctionEquipItemUI::SetInfo);
  ShowPageCount(pages, infos);
}

void AuctionPanel::DeleInfo(int64_t index) {
  std::erase_if(infos, [=](const PaiMaiItemInfo& listing) { return listing.index == index; });
  UpdateShow();
}

// Called when the player turns the page or sorts the goods. Removes a filter that no goods fit.
void AuctionPanel::OnTurn() {
  if (select_info.empty()) filter.reset();
  listEqu.ScrollToTop();
  UpdateShow();
}

// Each tap on the button reverses the order.
void AuctionPanel::SortByPrice() {
  order = isDearFirst ? ToolManager::CompareByPriceMax : ToolManager::CompareByPriceMin;
  isDearFirst = !isDearFirst;
  OnTurn();
}

void AuctionPanel::SortByTime() {
  order = isNewFirst ? ToolManager::CompareByTimeMax : ToolManager::CompareByTimeMin;
  isNewFirst = !isNewFirst;
  OnTurn();
}

void AuctionPanel::PaiXuRule(const AuctionFilter& chosen) {
  filter = chosen;
  order = nullptr;
  listEqu.ScrollToTop();
  UpdateShow();
}

// Opens the window that describes these goods.
void AuctionPanel::OnGoodsClick(int row) {
  const auto shown = pages.Of(select_info);
  if (row >= std::ssize(shown)) return;
  const PaiMaiItemInfo& listing = shown[row];
  switch (Tables().inventory[listing.cfgID].InventoryType) {
    using enum InventoryType;
    case Equip:
      return MyLauncher::BaseCreatorShow("AuctionEquInfoPanel", listing);
    case MagicWeapon:
    case MagicWeaponPart:
      return;  // treasures and their parts can't be traded
    default:
      return MyLauncher::BaseCreatorShow("AuctionInventoryInfoPanel", listing);
  }
}
