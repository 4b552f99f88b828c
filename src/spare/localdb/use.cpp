// What happens when the player uses an item in the offline version of the game.
#include "config/home.h"
#include "config/monster.h"
#include "player/CharacterData.h"
#include "player/records/artsrecords.h"
#include "rules/goods.h"
#include "spare/localdb/DropInventory.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "ui/MyLauncher.h"

namespace {

// The gift pack for players who sponsor the game contains coins and `count` pieces of these items.
struct Gift {
  int id;
  const char* name;
  int count;
};
constexpr Gift sponsorsGifts[] = {{Goods::evolutionPill, "进化丹", 20},
                                  {Goods::soulStone, "炼魂石", 50}};
constexpr int64_t sponsorsCoins = 90'000'000;

constexpr int sponsorsCard = 14;  // brings VIP experience, and counts as a payment
constexpr int daysOfMonthCard = 30;

// The first value of a skill book says what the player learns from it.
enum Lesson { EndlessTower = 1, EndlessBoss, LongerFights, FasterFights, FasterTower };

// Returns the number, or the nearest one that fits in 32 bits.
int ToInt(int64_t value) {
  return int(std::clamp<int64_t>(value, INT32_MIN, INT32_MAX));
}

// Raises the levels of the party. If the leader has reached the level row.lv, he gets experience
// instead. For these cards, the column lianhuaValue says how much he gets in place of each level.
void UseLevelCards(const Inventory& row, int64_t levels) {
  PlayerInfoManager& game = OfflineGame();
  if (game.character01 && game.character01->lv < row.lv)
    game.ChangeCharacterLv(ToInt(levels));
  else
    game.AddExp(levels * row.lianhuaValue);
}

void FollowTreasureMaps(int dropBox, int maps) {
  for (int i = 0; i < maps; ++i)
    for (const auto& found : DropInventory::DropIt(dropBox, /*isEffectDoubleDrop=*/false))
      OfflineGame().AddReward({found->invetory->id}, {found->count}, "获得");
}

}  // namespace

// Throws if the game lacks data that this item needs, for example the title (chenghao) that it
// gives. Without this check, the player would lose the item and get nothing for it.
void PlayerInfoManager::CheckUse(const Inventory& row) const {
  const auto requireRecord = [](const auto& records, int id) { (void)records.at(id); };
  const auto requireRow = [](const auto& table, int id) { (void)table[id]; };
  for (size_t i = 0; i < row.infoTypes.size(); ++i) {
    using enum InfoType;
    const InfoType effect = row.infoTypes[i];
    const int value = row.values.at(i);
    if (effect == Chenghao) requireRecord(chenghaoItem, value);
    if (effect == DongfuShuji) requireRecord(dongfuDataItem, value);
    if (effect == Yaoqinghan) requireRecord(menpaiItem, row.values[0]);  // as in UseCard
    if (effect == VipExp) requireRow(vipData, vipLv);
    if (effect == JinqianZanzhuLibao)
      for (const Gift& gift : sponsorsGifts) requireRow(inventory, gift.id);
    if (effect == Cangbaotu)
      for (int group : dropbox[row.dropBoxID].itemInfoArray) requireRow(dropGoodGroup, group);
  }
}

// Uses some pieces of an item. A card that the player can't use now stays in his bag. Each card in
// the table has only one effect, so nothing has happened by then.
void PlayerInfoManager::InventoryUse(Shared<InventoryItem> it, int count) {
  count = std::min(count, it->count);
  if (count < 1) return;
  const Inventory& row = *it->invetory;
  if (row.InventoryType == InventoryType::Card) {
    CheckUse(row);  // throws if the game lacks data for the card, which then stays in the bag, too
    for (size_t i = 0; i < row.infoTypes.size(); ++i)
      if (!UseCard(row, row.infoTypes[i], row.values[i], count)) return;
    OnPlayerInfoChanged.Fire(InfoType::All);
  }
  // The game has no effects for potions yet, and says so. They are used up like all other items.
  if (row.InventoryType == InventoryType::Drag) Tell("药水功能正在开发中,暂时没有效果!");
  it->count -= count;
  if (it->count <= 0) std::erase(BagOf(row.InventoryType), it);
}

// Applies one effect of a card. Returns false if the card must stay in the bag. A card whose effect
// the offline game doesn't know is used up, too.
bool PlayerInfoManager::UseCard(const Inventory& row, InfoType effect, int value, int count) {
  using enum InfoType;
  if (effect == Mingyunshou) return ChangeMenpaiJiyuanNum();  // one more invitation
  if (effect == DongfuShuji) {
    MyLauncher::HideUi("InventoryUI");
    MyLauncher::Show("XiulianPanel");
    DongfuShujiUse(value);
    return false;  // the book is used up at the end of the retreat
  }
  const int64_t total = int64_t{value} * count;
  const int number = ToInt(total);
  if (effect == Level) UseLevelCards(row, total);
  if (effect == Exp && character01) character01->exp += total;  // unlike AddExp, brings no level
  if (effect == Coin) ChangeCoin(total);
  if (effect == Diamond) ChangeDiamond(number);
  if (effect == Xiuwei) XiuweiAddExp(number);
  if (effect == JingjieXiuwei) JingJieXiuweiAddExp(number);
  if (effect == LianhuaValue) lianhuaValue += number;
  if (effect == VipExp) AddVipExp(number);
  if (effect == VipExp && row.id == sponsorsCard) chongzhizuanshi += number;  // what he has paid
  if (effect == ShengwangCard) {
    mingshengValue += number;
    Tell(fmt::format("名声值增加 {}", number));
  }
  if (effect == XiayiValue) {
    AddXiaYiValue(number);
    Tell(fmt::format("侠义值+{}", number));
  }
  if (effect == Yueka) {
    yuekaLeftDays += daysOfMonthCard * count;
    Tell(fmt::format("月卡使用成功，特权和福利时效增加{}天", daysOfMonthCard * count));
  }
  if (effect == Cangbaotu) FollowTreasureMaps(row.dropBoxID, count);
  if (effect == JinqianZanzhuLibao) OpenSponsorsGift(count);
  if (effect == Chenghao) SetChengHaoActive(value);  // a title
  if (effect == Chongxinzuoren) ClearReputation();

  // These effects take the card's first value, even if they aren't its first effect.
  const int firstValue = row.values[0];
  if (effect == Yaoqinghan) Meet(firstValue);  // a sect invites him
  if (effect == SkillBook) UseSkillBook(firstValue, count);
  if (effect == ChuanSongFu) {
    chuansongMapID = firstValue;
    MyLauncher::HideUi("PackageInventoryInfo");
  }
  return true;
}

void PlayerInfoManager::ClearReputation() {
  const bool wasFamous = mingshengValue > 0;
  mingshengValue = 0;
  if (!wasFamous) Tell("放下屠刀，立地成佛");
  Tell("你已改头换面，重新做人");
  if (wasFamous) Tell("不为名利所累，做那闲云野鹤的道人");
}

void PlayerInfoManager::OpenSponsorsGift(int count) {
  Tell(fmt::format("金钱 + {}", ChangeCoin(sponsorsCoins * count)));
  for (const Gift& gift : sponsorsGifts)
    if (const int added = Add(gift.id, ToInt(int64_t{gift.count} * count)))
      Tell(fmt::format("获得{} + {}", gift.name, added));
}

// Gives the player the lasting privilege that this book teaches. Only LongerFights adds up.
void PlayerInfoManager::UseSkillBook(int book, int count) {
  constexpr int mostAddedRounds = 10;
  switch (book) {
    case EndlessTower:
      tiaozhanTequan = 1;
      return Tell("连续挑战激活成功");
    case EndlessBoss:
      bosstequan = 1;
      return Tell("个人boss连续战斗激活成功");
    case LongerFights:
      addHuihe = ToInt(std::min<int64_t>(mostAddedRounds, int64_t{addHuihe} + count));
      return Tell("战斗回合数技能书使用成功");
    case FasterFights:
      addSpeed = 1;
      return Tell("战斗速度增加，身随心动技能书使用成功");
    case FasterTower:
      kuaisuTiaozhanTequan = 1;
      return Tell("挑战神速特权激活成功");
  }
}

void PlayerInfoManager::DongfuShujiUse(int id) {
  if (dongfuDataItem.at(id)->isCanwu) return Tell("已经领悟，无需再领悟");
  const Inventory& book = inventory[dongfuData[id].inventoryid];
  if (ComputeInventoryNum(book.id, daojuItemList) < 1)
    return Tell("《" + book.name + "》 不够，无法参悟");
  MyLauncher::HideUi("DongfuChooseListPanel");
}
