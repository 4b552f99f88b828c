#include "features/home/LianDanPanel.h"

#include <ranges>

#include "config/guide.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/typed.h"
#include "features/home/InquireElixirPanel.h"
#include "features/home/SelectHerbsPanel.h"
#include "features/home/herbs.h"
#include "features/home/home.h"
#include "net/reachable.h"
#include "player/LocalCacheData.h"
#include "player/elements.h"
#include "player/state/Find.h"
#include "protocol/ruins.h"
#include "rules/furnace.h"
#include "ui/HelpPanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int mostTimes = 999, brewingSeconds = 3;
constexpr size_t herbsOnPage = 18;
constexpr int brew = 1;  // the only type of TosLianHuaLuOP

int CountInBag(const Shared<InventoryItem>& stack) {
  const auto now = Find(Player().skillItemList, stack->index);
  return now ? now->count : 0;
}

void TellFull() {
  MessageManger::Show(fmt::format("丹炉最多存放{}株药材", mostHerbsInFurnace));
}

// Tells the player what he has brewed, and saves the recipe on the device.
void TellBrewed(const TocLianHuaLuOP& reply) {
  if (reply.resultItems.empty()) {
    MessageManger::Show("丹药灵气无法凝聚，炼丹失败");
    const bool isRightMixture = reply.blianhuaSuccess;
    if (isRightMixture) MessageManger::Show("药性已合，只差火候，不妨再试");
  }
  for (const ItemInfo& elixir : reply.resultItems) {
    const Inventory* kind = Tables().inventory.Find(elixir.id);
    if (!kind) continue;
    MessageManger::Show("获得：" + kind->name);
    LocalCacheData::LocalAddDanYao(reply.items, elixir.id);
  }
}

}  // namespace

// Shows the herbs in one place of the panel, or an empty place if there are none.
void MaterialsItemPanel::SetInfo(const Placed& herbs) {
  countText.SetActive(herbs.stack != nullptr);
  if (herbs.stack) {
    const Inventory& kind = *herbs.stack->invetory;
    InventoryIcon.Show(kind);
    nameText.SetText(kind.name);
    countText.SetText("{}", herbs.count);
  } else {
    InventoryIcon.Clear("草");
    nameText.SetText("");
  }
}

void LianDanPanel::OnCreate() {
  UpdateOn({PlayerChange::Bag});
  timesInput.SetMask(TextField::Mask::Digits);
  timesInput.OnChange({this, &LianDanPanel::OnTimesTyped});
}

void LianDanPanel::Show() {
  Reset();
  page = 0;
  SinglePanel::Show();
}

void LianDanPanel::Hide() {
  Reset();
  SinglePanel::Hide();
}

void LianDanPanel::Reset() {
  isCountingDown = isRepeating = hasBrewed = false;
  SetTimes(0);
  slots = {};
  ShowSlots();
  ShowCountdown();
}

// Returns the stacks of herbs in the bag, in the same order as the bag shows them.
std::vector<Shared<InventoryItem>> LianDanPanel::HerbsInBag() const {
  std::vector<Shared<InventoryItem>> found;
  for (const auto& [index, stack] : Player().skillItemList)
    if (IsHerb(*stack->invetory)) found.push_back(stack);
  std::ranges::stable_sort(found,
                           [](const auto& a, const auto& b) { return a->CompareTo(*b) < 0; });
  return found;
}

int LianDanPanel::LastPage() const {
  return int((std::max<size_t>(HerbsInBag().size(), 1) - 1) / herbsOnPage);
}

void LianDanPanel::Turn(int by) {
  page = std::clamp(page + by, 0, LastPage());
  UpdateShow();
}

// Shows one page of the herbs in the bag, which the player can put into the furnace.
void LianDanPanel::UpdateShow() {
  page = std::min(page, LastPage());
  const auto owned = HerbsInBag();
  std::vector<Placed> shown;
  for (const auto& stack :
       owned | std::views::drop(size_t(page) * herbsOnPage) | std::views::take(herbsOnPage))
    shown.push_back({stack, stack->count});
  herbs.Fill(shown, &MaterialsItemPanel::SetInfo);
  noneText.SetText(owned.empty() ? "背包中没有药草" : "");
  pager.SetActive(LastPage() > 0);
  pageText.SetText("第{}页", page + 1);
}

// Asks the player how many herbs of the tapped stack he wants to put into the furnace.
void LianDanPanel::OnHerbTap(int index) {
  const auto owned = HerbsInBag();
  const size_t place = size_t(page) * herbsOnPage + size_t(index);
  if (IsBusy() || place >= owned.size()) return;
  const Shared<InventoryItem>& stack = owned[place];
  const bool isAllInFurnace = stack->count < 1;
  if (isAllInFurnace) return MessageManger::Show("该道具已放入锻造台");
  if (!RowOfHerb(*stack->invetory)) return;  // nothing can be brewed from this herb
  const bool hasEmptySlot = std::ranges::count(slots, nullptr, &Placed::stack) > 0;
  if (!hasEmptySlot) return MessageManger::Show("格子已满，不可叠加");
  if (RoomForHerbs() < 1) return TellFull();  // all slots together only take a few herbs
  SelectHerbsPanel::Show(stack, RoomForHerbs(),
                         {this, [this, stack](int amount) { AddItem(stack, amount); }});
}

int LianDanPanel::RoomForHerbs() const {
  int room = mostHerbsInFurnace;
  for (const Placed& slot : slots) room -= slot.count;
  return room;
}

// Puts herbs of this stack into the slot that has some of them already, or else into an empty one.
void LianDanPanel::AddItem(const Shared<InventoryItem>& stack, int amount) {
  if (IsBusy()) return;
  if (amount > RoomForHerbs()) return TellFull();
  auto slot = std::ranges::find_if(
      slots, [&](const Placed& each) { return each.stack && each.stack->index == stack->index; });
  if (slot == slots.end()) slot = std::ranges::find(slots, nullptr, &Placed::stack);
  if (slot == slots.end()) return MessageManger::Show("格子已满，不可叠加");
  if (slot->count + amount > CountInBag(stack)) return MessageManger::Show("背包药材数量不足");
  slot->stack = stack;
  slot->count += amount;
  hasBrewed = false;  // not yet with these herbs
  ShowSlots();
}

void LianDanPanel::OnSlotTap(int index) {
  if (IsBusy()) return;
  slots.at(size_t(index)) = {};
  ShowSlots();
}

// Shows the herbs in the furnace, and how strong each element is in their mixture.
void LianDanPanel::ShowSlots() {
  listLianDan.Fill(slots, &MaterialsItemPanel::SetInfo);
  std::vector<std::pair<int32_t, int32_t>> put;
  for (const Placed& slot : slots)
    if (slot.stack) put.emplace_back(slot.stack->invetory->id, slot.count);
  const auto [metal, water, wood, fire, earth] = Mix(Tables(), put);
  animaText.SetText("金：{}\n水：{}\n木：{}\n火：{}\n土：{}", metal, water, wood, fire, earth);
}

// Puts the herbs for this elixir into the furnace, by the recipe that is saved on the device. Takes
// out the herbs that were there, because together they would make something else.
void LianDanPanel::AddPeiFang(int elixir) {
  if (IsBusy()) return MessageManger::Show("当前正在炼制丹药");
  const auto recipe = LocalCacheData::dic_WuXingLianDanLocalInfo.find(elixir);
  if (recipe == LocalCacheData::dic_WuXingLianDanLocalInfo.end())
    return MessageManger::Show("您没有学会此丹药的配方");
  // Adds up equal herbs, because the recipe lists a herb twice if it came from two stacks.
  Dictionary<std::string, int> wanted;
  for (const auto& part : recipe->second) wanted[part.InventoryName] += int(part.count);
  std::vector<Placed> found;
  for (const auto& [name, count] : wanted)
    if (!FindInBag(name, count, found)) return MessageManger::Show(name + "不足");
  slots = {};
  for (const Placed& part : found) AddItem(part.stack, part.count);
}

// Appends stacks with so many herbs of this name to `found`. Returns false if the bag has too few.
bool LianDanPanel::FindInBag(const std::string& name, int count, std::vector<Placed>& found) const {
  auto stacks = HerbsInBag();
  std::erase_if(stacks, [&](const auto& stack) { return stack->invetory->name != name; });
  // If the bag has two stacks of the herb, prefers the one that is large enough.
  std::ranges::stable_partition(stacks, [=](const auto& stack) { return stack->count >= count; });
  int missing = count;
  for (const auto& stack : stacks) {
    const int taken = std::min(missing, stack->count);
    if (taken > 0) found.push_back({stack, taken});
    missing -= taken;
  }
  return missing <= 0;
}

void LianDanPanel::SetTimes(int amount) {
  times = std::clamp(amount, 0, mostTimes);
  timesInput.SetText(std::to_string(times));
}

std::string LianDanPanel::WhyNoHerbs() const {
  if (hasBrewed && (isRepeating || Model().Awaits<TosLianHuaLuOP>())) return "当前正在炼制丹药";
  return RoomForHerbs() == mostHerbsInFurnace ? "请先放入药草" : "";
}

void LianDanPanel::OnTimesTyped(const std::string& text) {
  const int amount = ReadWhole(text).value_or(0);  // none if the player has emptied the field
  times = std::clamp(amount, 0, mostTimes);
  if (times != amount) SetTimes(times);
}

// Returns why the player can't brew now, or an empty text if he can.
std::string LianDanPanel::WhyNoBrew() const {
  if (times < 1) return "炼丹次数不能为0";
  // A new elixir needs a free place in this bag.
  if (std::ssize(Player().daojuItemList) >= Player().inventoryNumMax) return "背包已满";
  if (RoomForHerbs() == mostHerbsInFurnace) return "无药草炼制";
  const bool isShort = std::ranges::any_of(
      slots, [](const Placed& slot) { return slot.stack && CountInBag(slot.stack) < slot.count; });
  return isShort ? "道具不足" : "";
}

// If the player can't brew, tells him why and takes the herbs out of the furnace.
bool LianDanPanel::CanBrew() {
  const std::string why = WhyNoBrew();
  if (why.empty()) return true;
  MessageManger::Show(why);
  Reset();
  return false;
}

void LianDanPanel::Begin() {
  if (isCountingDown) return;
  isCountingDown = isRepeating = CanBrew();
  elapsed = 0;
  ShowCountdown();
}

void LianDanPanel::ShowCountdown() {
  sliderBg.SetActive(IsBusy());
  slider.Set(int(elapsed), brewingSeconds);
  sliderText.SetText("剩余时间:{}", std::max(brewingSeconds - int(elapsed), 0));
}

// Each brew begins with a countdown. If isRepeating is set, the next one follows by itself.
void LianDanPanel::OnFrame(float seconds) {
  const bool isReplyMissing = Model().Awaits<TosLianHuaLuOP>();
  if (isRepeating && !isCountingDown && !isReplyMissing) {
    if (times > 0)
      Begin();
    else
      Reset();
  }
  if (!isCountingDown) return;
  const int before = int(elapsed);
  elapsed = std::min(elapsed + seconds, float(brewingSeconds));
  if (int(elapsed) != before) ShowCountdown();
  // The next request needs a connection, and the server's reply to the previous one.
  if (elapsed >= brewingSeconds && IsServerReachable() && !isReplyMissing) Send();
}

// Asks the server to brew, after the countdown.
void LianDanPanel::Send() {
  isCountingDown = false;
  // The previous brew may have used up herbs that this one needs.
  if (!CanBrew()) {
    isRepeating = false;
    return ShowCountdown();
  }
  std::vector<PackageItemInfo> paid;
  for (const Placed& slot : slots)
    if (slot.stack)
      paid.push_back({.index = slot.stack->index,
                      .configID = slot.stack->invetory->id,
                      .count = slot.count,
                      .bindFlag = slot.stack->bindFlag});
  Model().CTosLianHuaLuOP(paid, brew);
  hasBrewed = true;
  SetTimes(times - 1);
  ShowCountdown();
}

// Empties the furnace after the last brew. Until then, every brew uses the same herbs.
void LianDanPanel::OnAnswer() {
  if (hasBrewed && times == 0) Reset();
  UpdateShow();
}

void LianDanPanel::OnRecipesClick() {
  InquireElixirPanel::Instance().Show(InquireElixirPanel::ForFurnace);
}

// Explains to the player how the elements of the herbs decide which elixir he gets.
void LianDanPanel::OnHelpClick() {
  HelpPanel::Instance().Show(
      "炼丹",
      fmt::format(
          "1、熔炼炉玩法，投入数量不定的药草（最大投入{}株），会生成药草携带灵气的文本显示。"
          "游戏会根据相生相克的规则，进行计算，最后生成一个五行灵气值。\n"
          "2、成丹玩法，服务器会根据药草的五行灵气值，寻找在这个区间内的丹药，当然也有可能找不到"
          "。\n"
          "3、炼制规则，如果生我的灵气大于我，我则增加自己的灵气，如果生我的灵气小于我，我则增加生"
          "我的灵气。如果克我的灵气大于我，我的灵气则归0，如果克我的灵气小于我，我则减去克我的灵气"
          "。\n"
          "4、举例：金（2株1阶）、水（1株1阶）、木（1株1阶），\n\t金：20，水：10，木：10。\n"
          "\t金生水：10 + 10 = 20；\n\t金克木：10 - 10 = 0; \n\t水生木：10 + 0 = 10；\n"
          "\t灵气等于 金：20，水：20，木：10，火：0，土：0",
          mostHerbsInFurnace),
      HelpTextLoadType::LianDanHelp);  // gives the window its caption
}

void LogicModel::STocLianHuaLuOP(const TocLianHuaLuOP& reply) {
  if (!reply.bSuccess)
    MessageManger::Show("操作失败");
  else if (reply.type == brew)
    TellBrewed(reply);
  if (LianDanPanel::_instance) LianDanPanel::_instance->OnAnswer();
}

void RegisterElixirs() {
  MyLauncher::Add<LianDanPanel>("LianDanPanel", "八卦炉");
}
