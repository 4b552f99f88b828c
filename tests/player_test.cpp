/*
 * Checks how the client's player state follows server messages, how fighters and gear derive their
 * numbers, and how caches are kept on the device. The Player fixture fills the config tables with
 * a few rows, then feeds protocol messages to a PlayerInfoForSocket and reads its public fields.
 * Much of it depends on order: SetPlayerInfo stands for a login or a reconnect, the bags follow
 * it, and EndBags finishes them. Many tests hold a shared pointer across a message to see whether
 * an object is updated in place or replaced. The DeviceFiles fixture works in a temporary folder
 * and switches accounts, because the account decides which cache files are used.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <list>
#include <regex>

#include "config/ability.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/encrypter.h"
#include "config/enhancement.h"
#include "config/equipmentrows.h"
#include "config/home.h"
#include "config/interface.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "config/menpai.h"
#include "config/monster.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "core/Main.h"
#include "core/Notifier.h"
#include "engine/Files.h"
#include "net/GlobleIPConfig.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/bagsatlogin.h"
#include "player/itemtexts.h"
#include "player/records/MailData.h"
#include "player/records/MenPaiInfo.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "player/records/dress.h"
#include "player/records/palacerecords.h"
#include "player/terms.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/dungeon.h"
#include "protocol/fight.h"
#include "protocol/friends.h"
#include "protocol/gearwork.h"
#include "protocol/kinds.h"
#include "protocol/marriage.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/sect.h"
#include "protocol/task.h"
#include "protocol/welfare.h"

using namespace GameServerMessage;
using enum BattleInfoType;

namespace {

TEST(BattleProperty, StatsBringOthersWithThem) {
  BattleProperty fighter{._hp = 10, ._hpMax = 100, ._critRate = 50};
  // One stat feeds others at its own rate: 100000 Str adds 330 to the critical rate, and 200000
  // Agi adds 200 to both dodge and hit, which is one per 1000.
  fighter.ChangeCharacterPro(Str, 100000);
  EXPECT_EQ(fighter._final_CriteRate, 50 + 330);
  fighter.ChangeCharacterPro(Agi, 200000);
  EXPECT_EQ(fighter._final_DodgeRate, 200);
  EXPECT_EQ(fighter._final_HitRate, 200);
  EXPECT_EQ(fighter._speed, 200000);
  // A raised maximum fills the fighter up. It grows from 100 to 600, and _hp goes from 10 to 600,
  // not to 510.
  fighter.ChangeCharacterPro(HpMax, 500);
  EXPECT_EQ(fighter._hp, 600);
  EXPECT_EQ(fighter._atkMax, 0) << "it has no job";
  // Str turns into attack only once a job is set. These 100 points give 125, and the 100000 from
  // before aren't added afterwards.
  fighter.job = 1;
  fighter.ChangeCharacterPro(Str, 100);
  EXPECT_EQ(fighter._atkMax, 125);

  // xianyuanliMax was never set here, and the value stays 0.
  fighter.ChangeCharacterPro(XianYuanLi, 50);
  EXPECT_EQ(fighter.xianyuanli, 0);
  fighter.fanjirate = 7;
  // The getter gives 0 for this kind although the field holds 7, just as it does for an unknown
  // kind. A result of 0 therefore doesn't prove that the stat is empty.
  EXPECT_EQ(fighter.GetCharacterProValue(FanJiRate), 0);
  EXPECT_EQ(fighter.GetCharacterProValue(BattleInfoType(1000)), 0);
}

TEST(BattleProperty, PercentsCountFromTheSavedStats) {
  BattleProperty fighter{._con = 5000, ._hp = 400, ._hpMax = 1000};
  // The percentages below are taken from this snapshot, so it must come before them. They are
  // given in parts of 10000: 1000 means 10%, which adds 40 to the saved 400.
  fighter.SaveInitCombatCharacterData();
  fighter.ChangeCharacterProPercent(Hp, 1000);
  EXPECT_EQ(fighter._hp, 440);
  // A change of zero still recomputes what hangs on the stat: 5000 Con gives a block rate of 500.
  // It must leave _hp alone.
  fighter.ChangeCharacterProPercent(Con, 0);
  EXPECT_EQ(fighter._final_BlockRate, 500);
  EXPECT_EQ(fighter._hp, 440);
  fighter.ChangeCharacterProPercent(HpMax, 1000);
  // The second 10% also counts from the saved 1000 and not from 1100, so the maximum is 1200 and
  // not 1210. This is what lets -2000 return to exactly 1000.
  fighter.ChangeCharacterProPercent(HpMax, 1000);
  EXPECT_EQ(fighter._hpMax, 1200) << "they add up";
  EXPECT_EQ(fighter._hp, 1200);
  fighter.ChangeCharacterProPercent(HpMax, -2000);
  EXPECT_EQ(fighter._hpMax, 1000) << "a negative change takes them back";
}

TEST(BattleProperty, FightersStartWithAllTheyHave) {
  CharacterData character;
  character.battleProperty = {._hp = 1, ._hpMax = 90, ._magicMax = 70, .xianyuanliMax = 5};
  BattleProperty unit;
  // The current values start from the maxima: the character has _hp 1, but the unit enters with
  // 90.
  unit.SetCharacterInfo(character);
  EXPECT_EQ(unit._hp, 90);
  EXPECT_EQ(unit._magic, 70);
  EXPECT_EQ(unit.xianyuanli, 5);
  EXPECT_EQ(unit.initDataCharacter->_hpMax, 90);

  // The attack spreads around 15. The limits 13 and 16 fit 13.5 and 16.5 with the fraction cut
  // off.
  unit.SetMonster({.atk = 15, .hp = 30, .proTypeArray = {201}, .proNumArray = {9}});
  EXPECT_EQ(unit._hp, 30);
  EXPECT_EQ(unit._atkMin, 13);
  EXPECT_EQ(unit._atkMax, 16);
  EXPECT_EQ(unit._xuanyunKangxing, 0) << "a single resistance is ignored";
  // The two arrays are read in pairs: type 202 at the second place takes the 8 at the second
  // place.
  unit.SetMonster({.proTypeArray = {201, 202}, .proNumArray = {9, 8}});
  EXPECT_EQ(unit._xuruoKangxing, 8);
  EXPECT_EQ(unit._meihuoKangxing, 0) << "a short list gives what it has";
}

// Returns a text without the tags that colour it.
std::string Plain(const std::string& text) {
  // Removes everything between angle brackets, so a name that is itself written in brackets
  // disappears too.
  return std::regex_replace(text, std::regex("<[^>]*>"), "");
}

// The few items and characters that these tests need.
enum Id { pill = 1, herb, gem, sword, ring, crown, book, unknownItem = 999 };

// Gives each test its own tables and its own player, with a few items and two heroes. Rows that
// only one test needs are added in that test.
class Player : public testing::Test {
 protected:
  // The table only gets a pointer to the row, so the row is also put into rows, which keeps it
  // alive. The row is taken by value, and the caller may change and reuse its own.
  template <class Row>
  void Add(config::Table<Row>& table, int id, Row row) {
    auto kept = std::make_shared<Row>(std::move(row));
    table.Add(id, kept.get());
    rows.push_back(kept);
  }

  Player() {
    const auto item = [this](Inventory row) { Add(tables.inventory, row.id, row); };
    // The pill has orderIndex 3 and the book 1, so the book comes first in the bag whatever their
    // server indexes are.
    item({.id = pill, .name = "丹药", .InventoryType = InventoryType::Drag, .orderIndex = 3});
    item({.id = herb, .name = "草药", .InventoryType = InventoryType::Herbs});
    item({.id = gem, .name = "宝石", .InventoryType = InventoryType::Jewel, .lv = 16});
    item({.id = sword,
          .name = "剑",
          .InventoryType = InventoryType::Equip,
          .EquipType = EquipType::Weapon,
          .suitID = 1});
    item({.id = ring,
          .name = "戒",
          .InventoryType = InventoryType::Equip,
          .EquipType = EquipType::Ring,
          .suitID = 1});
    item({.id = crown, .InventoryType = InventoryType::Equip, .EquipType = EquipType::Shenbing});
    item({.id = book, .InventoryType = InventoryType::SkillBook, .orderIndex = 1});
    Add(tables.characterLocalInfo, 101, {.id = 101, .job = 1});
    // Only this hero has an abilityArray. Its 7 is the key into tianfuPosData that the ability
    // test fills.
    Add(tables.characterLocalInfo, 102,
        {.id = 102, .name = "南宫晓", .job = 2, .abilityArray = {7}});
    player.inventoryNumMax = 100;
  }

  // The server's id is the config id plus 5000, so hero 101 is addressed as 5101 in messages about
  // a single character.
  static CharTotalData Character(int hero, int pos, std::vector<EquipInCharData> equips = {},
                                 std::vector<CharLearnedSkillData> skills = {}) {
    return {.mainData = CharMainData{.id = hero + 5000, .configID = hero, .pos = pos, .lv = 10},
            .equips = std::move(equips),
            .skills = std::move(skills)};
  }
  void Send(std::vector<CharTotalData> chars) {
    player.UpdateCharacterData(
        TocActorCharData{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .chars = std::move(chars)});
  }

  // Declared before tables and player and therefore destroyed after them, so their pointers to
  // rows stay valid to the end. A shared_ptr<void> still deletes the row with its real type.
  std::list<std::shared_ptr<void>> rows;
  CsvManager tables{"assets"};
  PlayerInfoForSocket player;
};

TEST_F(Player, BagsFollowTheServer) {
  // The item without a config row is dropped, and the rest of the message still counts. An index
  // of 1 << 33 would become 0 if it were cut to 32 bits.
  player.InitKnapsackAllInventory(
      {.Items = {{.index = 1, .configID = pill, .count = 5},
                 {.index = 2, .configID = unknownItem, .count = 1},
                 {.index = 3, .configID = book, .count = 1}},
       .Equips = {{.index = 5, .configID = sword}, {.index = int64_t{1} << 33, .configID = ring}}});
  const auto indexes = [](const PlayerBags::Bag& bag) {
    std::vector<int64_t> found;
    for (const auto& [index, item] : bag) found.push_back(index);
    return found;
  };
  EXPECT_EQ(indexes(player.daojuItemList), (std::vector<int64_t>{3, 1})) << "in the table's order";
  EXPECT_EQ(indexes(player.inventoryItemlist), (std::vector<int64_t>{int64_t{1} << 33, 5}))
      << "the newest first";

  const Shared<InventoryItem> held = player.daojuItemList.at(1);
  // The update names another configID for the same index. The count is taken over, but the stack
  // keeps its row and stays a pill.
  player.UpdateInventoryToKnapsack(
      {.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
       .type = VQPACKAGETYPE_ITEM,
       .Item = PackageItemInfo{.index = 1, .configID = herb, .count = 7}});
  EXPECT_EQ(held->count, 7) << "the page that holds this stack sees the change";
  EXPECT_EQ(held->invetory->id, pill);
  // One message removes from two bags. Index 77 isn't there and must not stop the removals after
  // it.
  player.UpdateMulInventory({.Updatetype = VQPACKAGEUPDATETYPE_DEL,
                             .Items = {{.index = 77}, {.index = 1}},
                             .Equips = {{.index = 5}}});
  EXPECT_EQ(indexes(player.daojuItemList), std::vector<int64_t>{3});
  EXPECT_EQ(player.inventoryItemlist.size(), 1);

  // After a reconnect the server sends all bags again, in several messages. Pages that hold a stack
  // keep it.
  player.UpdateMulInventory({.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                             .Equips = {{.index = 6, .configID = sword}},
                             .SkillBooks = {{.index = 4, .configID = herb, .count = 1}}});
  const Shared<InventoryItem> kept = player.daojuItemList.at(3),
                              late = player.inventoryItemlist.at(6),
                              another = player.skillItemList.at(4);
  // Starts the second login. Stacks stay in their bags while the messages arrive, so equipment 6
  // is still there after a message that names only item 3.
  player.SetPlayerInfo({.Info = RoleInfo{}});
  player.InitKnapsackAllInventory({.Items = {{.index = 3, .configID = book, .count = 2}}});
  EXPECT_TRUE(player.inventoryItemlist.contains(6));
  player.UpdateMulInventory({.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                             .Equips = {{.index = 6, .configID = sword, .strengthLevel = 2}},
                             .SkillBooks = {{.index = 4, .configID = book, .count = 1}}});
  // Drops what the messages since the login didn't name. The ring at 1 << 33 goes, and equipment 6
  // is left alone in its bag.
  EndBags(player);
  EXPECT_EQ(player.daojuItemList.at(3), kept);
  EXPECT_EQ(kept->count, 2);
  EXPECT_EQ(player.inventoryItemlist.at(6), late);
  EXPECT_EQ(late->strengthLevel, 2);
  EXPECT_EQ(player.inventoryItemlist.size(), 1) << "what was used up meanwhile is gone";
  // An index that returns with another item gets a new object. A page that still holds the old one
  // goes on showing the herb and doesn't turn into a book.
  EXPECT_EQ(player.skillItemList.at(4)->invetory->id, book)
      << "the server has given this number to another item";
  EXPECT_EQ(another->invetory->id, herb);
}

TEST_F(Player, TheStorehouseFollowsConfirmedMoves) {
  player.InitKnapsackAllInventory({.Items = {{.index = 1, .configID = pill, .count = 5}}});
  player.UpdateChuWu({.Items = {{.index = 8, .configID = pill, .count = 2}}});
  player.UpdateChuWu({.Items = {{.index = 9, .configID = pill, .count = 2}}});
  EXPECT_EQ(player.daojuchuwuguiList.size(), 1)
      << "the storehouse comes only once, so the second message is ignored";
  // A confirmed move carries the stack over with its index and count: index 1 leaves the bag and
  // appears as index 1 in the storehouse.
  player.NextOutItem(VQPACKAGETYPE_ITEM, CangKuOpType::Put, 1);
  EXPECT_TRUE(player.daojuItemList.empty());
  EXPECT_EQ(player.daojuchuwuguiList.at(1)->count, 5);
  player.NextOutItem(VQPACKAGETYPE_ITEM, CangKuOpType::Out, 8);
  EXPECT_EQ(player.daojuchuwuguiList.size(), 1);
  // An unknown bag type and an index that isn't there both leave the storehouse as it was.
  player.NextOutItem(CmdPackageType(9), CangKuOpType::Put, 1);
  player.NextOutItem(VQPACKAGETYPE_ITEM, CangKuOpType::Put, 55);
  EXPECT_EQ(player.daojuchuwuguiList.size(), 1);
  // The login allows one storehouse message again. It replaces the content, so only index 9
  // remains and the pill at index 1 is gone.
  player.SetPlayerInfo({.Info = RoleInfo{}});
  player.UpdateChuWu({.Items = {{.index = 9, .configID = pill, .count = 2}}});
  EXPECT_EQ(player.daojuchuwuguiList.size(), 1) << "a reconnect brings it anew";
  EXPECT_TRUE(player.daojuchuwuguiList.contains(9));
}

TEST_F(Player, CostsTakeBoundOrFreeStacksFirst) {
  struct Case {
    int bound, unbound, need;
    bool useBound;
    std::vector<int> parts;  // how many come from each stack; empty if there aren't enough
    int bindType;
  };
  // bindType tells what the player holds, not what is taken: 2 for both kinds, 1 for bound only
  // and 0 for unbound only. The second case takes 4 unbound pills and still reports 2. The last
  // case fails with 3 of 4 pills, but bindType is set all the same.
  for (const Case& each : std::initializer_list<Case>{{3, 5, 4, true, {3, 1}, 2},
                                                      {3, 5, 4, false, {4}, 2},
                                                      {0, 5, 4, true, {4}, 0},
                                                      {5, 0, 4, false, {4}, 1},
                                                      {3, 0, 4, true, {}, 1}}) {
    // The cases reuse the indexes 10 and 11, so a stack left by the case before would change the
    // count.
    player.daojuItemList.clear();
    // A count of zero adds no stack. The flag is 0 for bound and 1 for unbound, and it also makes
    // the index differ.
    const auto have = [&](int count, int bindFlag) {
      if (count > 0)
        player.UpdateInventoryToKnapsack(
            {.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
             .type = VQPACKAGETYPE_ITEM,
             .Item = PackageItemInfo{
                 .index = 10 + bindFlag, .configID = pill, .count = count, .bindFlag = bindFlag}});
    };
    have(each.bound, 0);
    have(each.unbound, 1);
    // No case expects -1, so the comparison below also proves that the call has written a value.
    int bindType = -1;
    const auto cost =
        player.GetCostItemsForUseBind(each.useBound, {pill}, {each.need}, 1, bindType);
    ASSERT_EQ(cost.has_value(), !each.parts.empty());
    EXPECT_EQ(bindType, each.bindType);
    if (!cost) continue;
    std::vector<int> parts;
    for (const PackageItemInfo& part : *cost) parts.push_back(part.count);
    EXPECT_EQ(parts, each.parts);
  }
  int bindType = 0;
  EXPECT_FALSE(player.GetCostItemForUseBind(true, unknownItem, 1, bindType));
  player.UpdateMulInventory(
      {.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
       .Items = {{.index = 1, .configID = pill, .count = 5, .bindFlag = Binding::Unbound}}});
  // Five unbound pills would pay the price alone. The 3 bound ones left by the last case are
  // listed as well, unlike in the result of GetCostItemsForUseBind, which holds only what is
  // taken.
  EXPECT_EQ(player.GetCostItemForUseBind(false, pill, 5, bindType)->size(), 2)
      << "the price lists both stacks";
}

TEST_F(Player, KnowsWhenRewardsDontFit) {
  // Fills 99 of the 100 places directly. One more pill fits and two don't, while the sword and the
  // herb take no place in this bag. Id 0 and the unknown id are passed over.
  for (int i = 0; i < 99; ++i)
    player.daojuItemList[i] = InventoryItem::From(PackageItemInfo{.index = i, .configID = pill});
  EXPECT_FALSE(player.CheckKnapsackFull({pill, sword, 0, unknownItem, herb}));
  EXPECT_TRUE(player.CheckKnapsackFull({pill, pill}));
  // The stacks were made without a count, so 99 stacks add up to zero pills.
  EXPECT_EQ(player.ComputeInventoryNum(pill), 0);
  // Here an unknown id throws, while CheckKnapsackFull above accepts it.
  EXPECT_THROW(player.ComputeInventoryNum(unknownItem), std::exception);
}

TEST_F(Player, ValuesComeAsTheyAreNamed) {
  Add(tables.gameparam, 12, {.param1 = "3"});
  Add(tables.vipData, 2, {.fubenTimes = 8});
  struct Watcher : Living {
    int titles = 0;
    int fubenTimes = 0;
  } watcher;
  Notifier::Reg(PlayerChange::Title, {&watcher, [&] { ++watcher.titles; }});
  // The listener copies the limit when it is told, and so records what the player looked like at
  // that moment.
  Notifier::Reg(VQPROPTYPE_POWER, {&watcher, [&] { watcher.fubenTimes = player.fubenTimesLimit; }});

  ActorProps props{.Coin = 9, .Power = 4, .SexIndex = 1, .XiayiLv = 0, .QishuIndex = 0};
  props.VipLevel = 2;
  props.LeftDushiTimes = 1;
  props.MainCharAutoLevelUpFlag = 1;
  // Only the values listed here are taken from props. Coin holds 9 but isn't listed, so the
  // player's coin stays 0. The unknown type 25 is passed over.
  props.propTypes = {VQPROPTYPE_SEX, VQPROPTYPE_MAINCHARLEVEL, VQPROPTYPE_LIANHUATOREDADDRATE,
                     CmdPropType(25)};
  player.UpdateProValue({.props = props});
  EXPECT_EQ(player.sexIndex, 1);
  EXPECT_EQ(player.coin, 0) << "the message doesn't list this value";
  EXPECT_EQ(watcher.titles, 1);
  // POWER comes before VIPLV on purpose. Its listener already reads the limit of 8 that belongs to
  // VIP level 2, so the values must be stored before the first listener is told.
  props.propTypes = {VQPROPTYPE_POWER,      VQPROPTYPE_VIPLV,
                     VQPROPTYPE_XIAYILEVEL, VQPROPTYPE_QISHUINDEX,
                     VQPROPTYPE_DUSHITIMES, VQPROPTYPE_MAINCHARAUTOLEVELUPFLAG};
  player.UpdateProValue({.props = props});
  // These two levels count from 1 for the client, so the 0 in the message becomes 1.
  EXPECT_EQ(player.xiayiLv, 1);
  EXPECT_EQ(player.qishuIndex, 1);
  EXPECT_EQ(player.leftDushiTimes, 2);
  // The flag is inverted: 1 in the message switches the automatic upgrade off.
  EXPECT_FALSE(player.isAotoUpgrade);
  EXPECT_EQ(watcher.fubenTimes, 8) << "a listener of one value already sees all new values";

  // These values come as pairs of numbers: 25 sets the salary flag, 111 the first entry of
  // wujinlianyufloors and 15 the size of the storehouse. The types -3 and 999 lie outside the
  // known range and must not be used as an index.
  player.UpdatePropCoupleInfo({.infos = {{.proType = 25, .proNum = 1},
                                         {.proType = 111, .proNum = 7},
                                         {.proType = 15, .proNum = 60},
                                         {.proType = 19, .proNum = 5},
                                         {.proType = -3, .proNum = 5},
                                         {.proType = 999, .proNum = 5}}});
  EXPECT_TRUE(player.bGetMenPaiFenglu);
  EXPECT_EQ(player.wujinlianyufloors.at(0), 7);
  EXPECT_EQ(player.CangKuMaxGrid, 60);
}

TEST_F(Player, CharactersWearWhatTheServerSays) {
  const EquipInCharData blade{.index = int64_t{1} << 40, .configID = sword};
  const EquipInCharData band{.index = 2, .configID = ring};
  const EquipInCharData divine{.index = 3, .configID = crown};
  Send({Character(101, 1, {blade, {.index = 9, .configID = unknownItem}, band}),
        Character(unknownItem, 2), Character(102, 3)});
  ASSERT_EQ(player.characterData.size(), 2) << "an unknown hero is left out, and nothing else";
  // A reference to the object itself, not to the shared pointer. The checks below only hold if
  // later messages update this object instead of replacing it.
  const CharacterData& hero = *player.character01;
  EXPECT_EQ(player.character03->name, "南宫晓");
  EXPECT_EQ(hero.equipInCharacterItemData.size(), 2);
  EXPECT_EQ(hero.weaponInventoryItem->index, blade.index);

  // A full message replaces the gear, so the blade is gone and the divine weapon takes the
  // weapon's place.
  Send({Character(101, 1, {band, divine})});
  EXPECT_EQ(hero.weaponInventoryItem->index, divine.index) << "a divine weapon is a weapon";
  const Shared<CharacterData> changed = player.character01;
  // While a weapon is exchanged, the new one arrives before the old one is removed. The removal
  // may clear the place only if it still holds the removed index.
  changed->UpdateCharInfo({.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .equips = {blade}});
  changed->UpdateCharInfo({.Updatetype = VQPACKAGEUPDATETYPE_DEL, .equips = {divine}});
  EXPECT_EQ(hero.weaponInventoryItem->index, blade.index)
      << "the new one stays when the old one goes";

  // The character is found by the server id 5101, and types lists the parts to take. The unknown
  // part 99 must not keep the experience after it from being read.
  player.UpdateCharacterData(
      TocActorCharSingle{.charIndex = 5101,
                         .types = {CharacterPart::Level, 99, CharacterPart::Exp},
                         .charExp = 70,
                         .charLv = 12});
  EXPECT_EQ(hero.lv, 12);
  EXPECT_EQ(hero.exp, 70);
  // Position 0 means that the partner rests. The message doesn't mention hero 101, who keeps his
  // object.
  Send({Character(102, 0)});
  EXPECT_FALSE(player.character03) << "a partner who rests leaves his place";
  EXPECT_EQ(player.character01.get(), &hero);
}

TEST_F(Player, SkillsSitInOneSlot) {
  // Skill and line share one number here, so lineAt shows directly which skill sits in a slot.
  for (int line : {100, 200}) {
    Add(tables.skillData, line, {.id = line, .skillPosTypeId = line});
    Add(tables.skillPosTypeData, line, {.skillPosTypeId = line});
  }
  // Position 70 lies outside the ten slots. The skill counts as learned, but it isn't put into a
  // slot and the slots don't grow.
  Send({Character(101, 1, {}, {{.pos = 2, .skillID = 100}, {.pos = 70, .skillID = 200}})});
  CharacterData& hero = *player.character01;
  const auto lineAt = [&](int slot) {
    const auto& skill = hero.posSkillItemDic.at(slot);
    return skill ? skill->skillPosTypeId : 0;
  };
  EXPECT_EQ(hero.posSkillItemDic.size(), 10);
  EXPECT_EQ(lineAt(2), 100);
  // Skill 100 moves to slot 5 while skill 200 takes slot 2. A skill must leave its old slot first,
  // and it must not clear a slot that another skill has just taken.
  hero.UpdateCharInfo({.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                       .skills = {{.pos = 5, .skillID = 100}, {.pos = 2, .skillID = 200}}});
  EXPECT_EQ(lineAt(2), 200);
  EXPECT_EQ(lineAt(5), 100);
  // Position -1 only takes the skill out of its slot. It stays learned, so after skill 100 is
  // deleted the list still has one entry.
  hero.UpdateCharInfo(
      {.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .skills = {{.pos = -1, .skillID = 200}}});
  EXPECT_EQ(lineAt(2), 0);
  hero.UpdateCharInfo({.Updatetype = VQPACKAGEUPDATETYPE_DEL, .skills = {{.skillID = 100}}});
  EXPECT_EQ(lineAt(5), 0);
  EXPECT_EQ(hero.learnedSkillList.size(), 1);
}

TEST_F(Player, AbilitiesComeFromWhatIsWornAndWhoItIs) {
  // Two pieces of the set give passive skill 11, which leads to ability 21. Four pieces would give
  // skill 12, but sword and ring are only two.
  Add(tables.equipSuitData, 1, {.needNum = {2, 4}, .skillIDs = {11, 12}});
  Add(tables.passiveSkillData, 11, {.abilityID = 21});
  Add(tables.passiveSkillData, 12, {.abilityID = 22});
  Add(tables.abilityData, 21,
      {.abilityID = 21,
       .abilityEffectType = AbilityEffectType::ChangeNormalSkillID,
       .effectParam1 = 55,
       .isCombat = true});
  Add(tables.abilityData, 22, {.abilityID = 22, .isCombat = true});
  Add(tables.abilityData, 23, {.abilityID = 23, .isCombat = true});
  // The abilities of the talent open with the evolution level. At level 0 ability 23 is open,
  // while 22 waits for level 5.
  Add(tables.tianfuPosData, 7,
      {.jinhuaLv1 = 0, .abilityId1 = 23, .jinhuaLv2 = 5, .abilityId2 = 22, .jinhuaLv3 = 9});
  // The level of 35 exceeds this blade's maximum of 30 and counts as 30. With the ring at 32 the
  // lowest level is therefore 30.
  const EquipInCharData blade{
      .index = 1, .configID = sword, .strengthLevel = 35, .strengthMax = 30};
  const EquipInCharData band{.index = 2, .configID = ring, .strengthLevel = 32, .strengthMax = 40};
  Send({Character(101, 1, {blade, band}), Character(102, 2, {blade, band})});

  const auto ids = [](const CharacterData& character) {
    std::vector<int> found;
    for (const Ability* ability : character.abilityList) found.push_back(ability->abilityID);
    return found;
  };
  EXPECT_EQ(ids(*player.character01), std::vector{21});
  EXPECT_EQ(ids(*player.character02), (std::vector{21, 23}));
  EXPECT_EQ(player.character01->minStrongLv, 0) << "the hero needs eight enhanced pieces for this";
  EXPECT_EQ(player.character02->minStrongLv, 30);
  EquipInCharData weaker = blade;
  weaker.strengthLevel = 10;
  // Replaces one piece and computes the lowest level again, now from 10 and 32.
  player.character02->SetCharSingle({.types = {CharacterPart::Gear}, .equip = weaker});
  EXPECT_EQ(player.character02->minStrongLv, 10);
  EXPECT_EQ(player.normalAttackSkillID, 55);
  // The hero wears nothing now and the partner has only one piece, so ability 21 ends for both and
  // the normal attack returns to skill 1.
  Send({Character(101, 1), Character(102, 2, {blade})});
  EXPECT_EQ(player.normalAttackSkillID, 1);

  Add(tables.powerData, 1, {.powerValue = {3, 2}});
  Add(tables.powerData, 103, {.powerValue = {3, 2}});
  // The table's pair {3, 2} works as the fraction 3/2: 10 gives 15. The 12.9 is cut to 12 before
  // it is weighted and gives 18, while 12.9 itself would give 19.
  player.character01->battleProperty = {._str = 10, ._crdt = 12.9f};
  EXPECT_EQ(player.character01->GetOverAllPower(), 15 + 18);
}

TEST_F(Player, LevelsAndPlatformsFollowTheirTables) {
  CharacterData character;
  // Evolution levels outside the table fall back to its ends: -1 gives 30, and 20 gives the same
  // 155 as 8.
  for (auto [evolved, most] :
       {std::pair(-1, 30), {2, 90}, {3, 100}, {7, 140}, {8, 155}, {20, 155}}) {
    character.jinhuaLv = evolved;
    character.Jinhua();
    EXPECT_EQ(character.lvMax, most) << evolved;
  }
  // The times add up, and the grade follows the sum: 9 is still grade 1, 10 is grade 2, and 12010
  // gives grade 7, which the draw further down uses.
  character.AddDataoGuijieTime(9);
  EXPECT_EQ(character.daotaiGuijieLv, 1);
  character.AddDataoGuijieTime(1);
  EXPECT_EQ(character.daotaiGuijieLv, 2);
  character.AddDataoGuijieTime(12000);
  EXPECT_EQ(character.daotaiGuijieLv, 7);
  character.lv = 120;
  character.zhuanshengLv = 1;
  EXPECT_EQ(character.GetCharacterSingleCost(), 1600000);

  const PassiveSkillData property{.value1 = 10, .value2 = 1000};
  character.daotaiProIds = {&property, &property};
  // The first property stands at value2, its upper end, and the second at 0. The result of 10000
  // comes from the first alone.
  character.daotaiProNums = {1000, 0};
  EXPECT_EQ(character.GetZizhiValue(), 10000);
  // The new values are random, so the range is checked many times. The property that is already at
  // 1000 must not rise above it, and the one at 0 must land between 10 and 50.
  for (int i = 0; i < 50; ++i) {
    const auto washed = character.ShenTongRndProNumValue(1);
    EXPECT_EQ(washed[0], 1000);
    EXPECT_TRUE(washed[1] >= 10 && washed[1] <= 50);
  }

  // Grade 7 needs more properties than this pool of three has, so the draw must be able to give
  // the same one again instead of searching for a new one forever.
  Add(tables.proPoolData, 4001, {.skillIDs = {11, 12, 13}, .weight = {1, 5, 1}});
  for (int id : {11, 12, 13})
    Add(tables.passiveSkillData, id, {.id = id, .value1 = 10, .value2 = 1000});
  character.PrudceShenTongGuiJie();
  EXPECT_GE(character.daotaiProIds.size(), 7) << "the grade gives that many";
  EXPECT_TRUE(std::ranges::all_of(character.daotaiProNums, [](int value) { return value >= 10; }));
}

TEST_F(Player, SectsAndFriendsFollowTheServer) {
  GameServerMessage::MenPaiInfo sect{
      .id = 3, .tasks = {{.id = 1}}, .members = {{.type = 1601, .id = 77}, {.id = 78}}};
  player.UpdateMenPaiInfo({.info = sect});
  // Pages keep this pointer, so later messages have to change the object behind it, even when the
  // player joins another sect.
  const auto held = player.menpaiInfo;
  // The leader is found by the member's type, 1601, and not by a field of the sect.
  EXPECT_EQ(held->zhangmen, 77);
  sect.members.clear();
  player.UpdateMenPaiInfo({.info = sect});
  EXPECT_EQ(held->membersDic.size(), 2) << "the same sect keeps whom the message leaves out";
  // Member 79 isn't in the list and is passed over, so only 78 goes.
  player.UpdateMenPaiSingleInfo({.updateType = VQPACKAGEUPDATETYPE_DEL,
                                 .type = VQMenPaiInfoType_Member,
                                 .members = {{.id = 78}, {.id = 79}}});
  EXPECT_EQ(held->membersDic.size(), 1);
  // A different id means a different sect, so the members, the tasks and the leader of the old one
  // must not remain.
  player.UpdateMenPaiInfo({.info = GameServerMessage::MenPaiInfo{.id = 4}});
  EXPECT_EQ(held->id, 4);
  EXPECT_EQ(held->zhangmen, 0);
  EXPECT_TRUE(held->membersDic.empty() && held->taskDic.empty());

  player.UpdateRequestFriendList(
      {.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .reqInfos = {{.reqID = 5}}});
  EXPECT_EQ(player.requestMakeFriendInfoDic.size(), 1);
  // The removal names request 9, and still request 5 is gone afterwards: the list is emptied as a
  // whole.
  player.UpdateRequestFriendList(
      {.Updatetype = VQPACKAGEUPDATETYPE_DEL, .reqInfos = {{.reqID = 9}}});
  EXPECT_TRUE(player.requestMakeFriendInfoDic.empty());

  const auto mails = [&](CmdPackageUpdateType type, std::vector<MailInfo> infos) {
    player.UpdateMailData({.Updatetype = type, .infos = std::move(infos)});
  };
  mails(VQPACKAGEUPDATETYPE_UPDATE, {{.index = 1, .state = VQMAILSTATETYPE_READ},
                                     {.index = 2, .state = VQMAILSTATETYPE_UNREAD}});
  // Only unread mails count for the red dot. Once mail 2 is removed, the read mail 1 stays without
  // a dot.
  EXPECT_EQ(player.mailTipsNum, 1);
  mails(VQPACKAGEUPDATETYPE_DEL, {{.index = 2}});
  EXPECT_EQ(player.mailTipsNum, 0);
}

TEST_F(Player, TasksAreKeptByChain) {
  // The chain number is ten times the task's id, so task 1 is found under 10 in taskItemDic and
  // not under 1.
  const auto task = [this](int id, TaskType type, int npc = 0) {
    Add(tables.taskData, id,
        {.id = id, .type = type, .npcID = npc, .taskItemid = id * 10, .recNpcID = 8});
  };
  task(1, TaskType::Achieve);
  task(2, TaskType::LuckyDayly, 6);
  task(3, TaskType::PanTaoYuanDayTask);
  const auto send = [&](CmdPackageUpdateType type, std::vector<TaskInfo> infos) {
    player.UpdateTaskItemData({.Updatetype = type, .tasks = std::move(infos)});
  };
  send(VQPACKAGEUPDATETYPE_UPDATE, {{.taskID = 1, .status = VQTASKSTATUS_FINISH},
                                    {.taskID = 404},
                                    {.taskID = 2, .status = VQTASKSTATUS_ACTIVE},
                                    {.taskID = 3}});
  // Task 404 has no row and is dropped. The finished achievement counts as a tip of its own kind
  // and not among the others.
  EXPECT_EQ(player.taskItemDic.size(), 3);
  EXPECT_EQ(player.achiveTaskTipsNum, 1);
  EXPECT_EQ(player.otherTaskTipsNum, 0);
  // The active task hangs on its npcID 6 and not on its recNpcID 8.
  EXPECT_TRUE(player.NpcTaskItemDic.at(6).contains(20));
  EXPECT_TRUE(player.CheckFinishTask(0));
  EXPECT_FALSE(player.CheckFinishTask(1)) << "its reward is still there";
  // An achievement stays in the list when its task is deleted, while the daily task goes. The
  // login further down makes the same distinction.
  send(VQPACKAGEUPDATETYPE_DEL, {{.taskID = 1}, {.taskID = 3}});
  EXPECT_TRUE(player.taskItemDic.contains(10));
  EXPECT_FALSE(player.taskItemDic.contains(30));
  send(VQPACKAGEUPDATETYPE_UPDATE, {{.taskID = 3}});
  player.SetPlayerInfo({.Info = RoleInfo{}});
  EXPECT_TRUE(player.taskItemDic.contains(10));
  EXPECT_FALSE(player.taskItemDic.contains(30))
      << "it may have ended while the connection was lost";
}

TEST_F(Player, ALoginTellsWhatHisMembershipAllows) {
  Add(tables.vipData, 3, {.fubenTimes = 2, .saodangTimes = 14});
  // The login has to look up the limits itself, because no UpdateProValue message with the VIP
  // level follows here.
  player.SetPlayerInfo({.Info = RoleInfo{.VipLevel = 3}});
  EXPECT_EQ(player.fubenTimesLimit, 2);
  EXPECT_EQ(player.saodangTimesLimit, 14);
}

// After all mails were claimed, the next login sends none, so the red dot must go even if the
// answers were lost.
TEST_F(Player, NoDotStaysOfMailsThatAreGone) {
  player.UpdateMailData({.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                         .infos = {{.index = 1, .state = VQMAILSTATETYPE_UNREAD}}});
  EXPECT_EQ(player.mailTipsNum, 1);
  player.SetPlayerInfo({.Info = RoleInfo{}});
  EXPECT_EQ(player.mailTipsNum, 0);
}

TEST_F(Player, ATitleThatIsTakenOffIsOff) {
  Add(tables.chenghaoData, 5, {.id = 5});
  const auto send = [&](int id, bool isWorn) {
    player.UpdateChenghaoItem({.infos = {{.id = id, .bActive = true, .bDress = isWorn}}});
  };
  send(5, true);
  EXPECT_EQ(player.dressChenghaoItem->id, 5);
  // A title without a row changes nothing, so title 5 is still worn. Only a message for title 5
  // itself takes it off.
  send(404, true);
  EXPECT_EQ(player.dressChenghaoItem->id, 5);
  send(5, false);
  EXPECT_FALSE(player.dressChenghaoItem);
}

TEST_F(Player, TheContestLineUpClosesUp) {
  const auto positions = [&] {
    std::map<int, int> found;
    for (const auto& [index, data] : player.chosenDataDic) found[index] = data->pos;
    return found;
  };
  for (int pos : {1, 2, 3}) player.SetChosenDataList(pos * 10, pos);
  EXPECT_EQ(positions(), (std::map<int, int>{{10, 1}, {20, 2}, {30, 3}}));
  // Sending the same fighter for the same position again takes him out. The ones behind move up,
  // so the positions run on from 1 without a gap.
  player.SetChosenDataList(10, 1);
  EXPECT_EQ(positions(), (std::map<int, int>{{20, 1}, {30, 2}}));
}

// Fills fields of many kinds and then logs out. ClearData has to reset the state of the game but
// keep what belongs to the account, so a new field of the player belongs to one side or the other.
TEST_F(Player, ALogoutLeavesOnlyTheAccount) {
  player.SetLoginData("mt", "s", 345, true, false);
  player.worldLevel = 60;
  player.SetPlayerInfo(
      {.Info = RoleInfo{.ActorID = 7, .ActorName = "云舟", .Coin = 5, .QishuIndex = 0}});
  EXPECT_EQ(player.qishuIndex, 1);
  EXPECT_EQ(player.coin, 5);
  EXPECT_EQ(player.worldLevel, 60) << "the login doesn't tell it";
  player.InitKnapsackAllInventory({.Items = {{.index = 1, .configID = pill, .count = 5}}});
  Send({Character(101, 1)});
  player.loverData = std::make_shared<LoverData>();
  player.children = std::make_shared<ChildrenInfo>();
  player.TilePlayerPosInfo.enterYiJiID = 4;
  player.mapCastleInfos[1][2] = std::make_shared<CastleInfo>();
  player.wujinlianyufloors[0] = 9;
  player.shideLeijiValue = 8;
  player.isEnterGame = true;
  // Holding the old sect keeps its memory in use. The comparison at the end could otherwise meet a
  // new object at the same address.
  const auto sect = player.menpaiInfo;

  EXPECT_TRUE(player.ClearData());
  EXPECT_EQ(player.mtKey, "mt");
  EXPECT_EQ(player.platMainID, 345);
  EXPECT_TRUE(player.bShiMing);
  EXPECT_EQ(player.actorID, 7) << "until the next one enters";
  // The storehouse returns to its initial size of 48 and not to 0.
  EXPECT_EQ(player.CangKuMaxGrid, 48);
  EXPECT_FALSE(player.isEnterGame || player.loverData || player.children || player.character01);
  EXPECT_TRUE(player.daojuItemList.empty() && player.characterData.empty() &&
              player.mapCastleInfos.empty() && player.wujinlianyufloors.empty());
  EXPECT_EQ(player.TilePlayerPosInfo.enterYiJiID, 0);
  EXPECT_EQ(player.shideLeijiValue, 0);
  EXPECT_TRUE(player.menpaiInfo && player.menpaiInfo != sect);
}

TEST_F(Player, WhatIsTypedIsChecked) {
  using P = PlayerInfoForSocket;
  // The checks are static functions, so plain pointers can stand in the table. A handset number
  // has 11 digits and doesn't start with 12, a code has six digits, and an identity number has 15
  // digits or 18 places with an x allowed at the end. A name needs at least one character and
  // accepts no Latin letters.
  for (auto [check, text, isRight] : {std::tuple(&P::IsHandset, "13912345678", true),
                                      {&P::IsHandset, "12912345678", false},
                                      {&P::IsHandset, "139123456789", false},
                                      {&P::IsCode, "012345", true},
                                      {&P::IsCode, "01234a", false},
                                      {&P::IsIdentity, "12345678901234567x", true},
                                      {&P::IsIdentity, "123456789012345", true},
                                      {&P::IsIdentity, "1234567890123456", false},
                                      {&P::IsIdentityName, "云舟", true},
                                      {&P::IsIdentityName, "", false},
                                      {&P::IsIdentityName, "云舟a", false},
                                      {&P::IsIdentityName, "abc", false}})
    EXPECT_EQ(check(text), isRight) << text;
}

TEST_F(Player, GearTellsAllAboutItself) {
  // The maximum comes before the minimum here, but the text has to show the smaller value first.
  Add(tables.inventory, 3011011,
      {.id = 3011011,
       .name = "寒光剑",
       .InventoryType = InventoryType::Equip,
       .EquipType = EquipType::Weapon,
       .quality = 3,
       .lv = 20,
       .proTypes = {AtkMax, AtkMin},
       .proNums = {200, 100},
       .suitID = 1});
  // Enhancement level 1 adds 1000 parts of 10000, so 100 and 200 become 110 and 220.
  Add(tables.strongData, 1, {.proRate = 1000});
  Add(tables.strongBackData, 1, {.lingzhu01 = 7, .lingzhu02 = 0});
  // With units of 1000 the value is shown as a percentage: 25 becomes 2.5%. Skill 12 has no units,
  // so its 7 is shown as it is.
  Add(tables.passiveSkillData, 11, {.value1 = 25, .desc = "破甲", .units = 1000});
  Add(tables.passiveSkillData, 12, {.value1 = 25, .desc = "身轻"});
  Add(tables.equipSuitData, 1, {.name = "寒光", .needNum = {2}, .skillIDs = {11}});
  // The middle attribute has id 0 and must show as an empty place, without shifting the value of
  // the one after it.
  InventoryItem blade{.invetory = &tables.inventory[3011011],
                      .extraProIDs = {11, 0, 12},
                      .extraProValues = {25, 0, 7},
                      .strengthLevel = 1,
                      .strengthMax = 1};
  // Without a wearer the set counts no worn pieces, which gives 0/2.
  const std::string text = Plain(ToolManager::GetEquipProDescText(blade, nullptr, "云舟"));
  EXPECT_TRUE(
      text.starts_with("基础属性：攻击 110-220\n"
                       "附加属性：破甲+2.5% 无身轻+7 \n"
                       "宝石效果：无\n"
                       "\n寒光（0/2）\n2件效果：破甲\n灵力："))
      << text;
  blade.extraProIDs = {404};
  EXPECT_NO_THROW(ToolManager::GetEquipProDescText(blade, nullptr, ""))
      << "an unknown attribute throws nothing";

  std::string limit, name;
  ToolManager::SetEquipStr(blade, limit, name);
  EXPECT_EQ(limit, "装备等级：20");
  EXPECT_EQ(Plain(name), "20级 寒光剑+1");
  // lingzhu02 is 0, so this kind is left out of the list instead of appearing as x0.
  EXPECT_EQ(Plain(ToolManager::GetEquipFenJieStr(blade)), "低级灵珠x7、混元天晶x1");
  EXPECT_EQ(ToolManager::GetBaoShiTaoZhuangLvStr(blade, 3), "穿透+0%");

  // The signature has two stars, and each counts value1 once: 2 x 25 gives +50, or +5% for the
  // skill with units of 1000.
  blade.specialSkillLv = 2;
  blade.specialSkillIDs = {12, 11};
  CharacterData wearer;
  // A lowest level of 35 reaches the steps at 10, 20 and 30 but not the one at 40.
  wearer.minStrongLv = 35;
  EXPECT_EQ(Plain(ToolManager::GetQianmingSpecialSkillStr(blade, &wearer, "云舟")),
            "云舟签名·灵 2星\n身轻 +50\n破甲 +5%\n"
            "全身强化+10追加50%已激活\n全身强化+20追加50%已激活\n全身强化+30追加100%已激活\n"
            "全身强化+40追加100%未激活\n");
}

TEST_F(Player, GearOfPartnersLeavesWhatWentIntoIt) {
  constexpr int unborn = 3016060, fourth = unborn + 400'000, guardian = 6016120;
  Inventory row{.name = "灵剑", .job = EquipJobType::HuoBan};
  // The same row is changed and added three times, which works because Add takes its own copy.
  // Only the fourth gets a xiyouIndex of 1.
  for (const int id : {unborn, fourth, guardian}) {
    row.id = id;
    row.xiyouIndex = id == fourth;
    Add(tables.inventory, id, row);
  }
  const InventoryItem sword{.invetory = &tables.inventory[fourth]};
  const std::string parts = ToolManager::GetEquipFenJieStr(sword);
  EXPECT_NE(parts.find("乾元金母x1"), parts.npos) << parts;
  // Searched in the raw text, because Plain would take the bracketed name for a tag and remove it.
  EXPECT_NE(parts.find("<灵剑>x16"), parts.npos) << parts;
  // The 3 in specialSkillExp comes back as three pieces of the material.
  const InventoryItem signedOne{.invetory = &tables.inventory[guardian], .specialSkillExp = 3};
  EXPECT_EQ(Plain(ToolManager::GetEquipFenJieStr(signedOne)), "乾元金母x3");
}

TEST_F(Player, TreasuresGrowByTheirNumbers) {
  // The treasure only points to its kind, so the kind has to live at least as long.
  const MagicWeapon kind{.xianyuanli = 100, .skillPosTypeId = 100};
  MagicWeaopnItem treasure{.magicWeapon = &kind,
                           .lv = 11,
                           .groupTimesArray = {2},
                           .startProArray = {10, 0, 0, 0, 0, 0, 0, 0, 0}};
  EXPECT_EQ(treasure.NowProArray()[0], 256);
  // The starting values may be missing, and the computation must not read beyond the empty array.
  treasure.startProArray.clear();
  EXPECT_EQ(treasure.NowProArray()[1], 64) << "without starting values, only the weights count";
  treasure.lv = 1;
  treasure.specialLv = 2;
  // Nine entries, one for each property. With the starting values at 0, the result of 2560 depends
  // on the star level and the rates alone.
  treasure.startProArray.assign(9, 0);
  treasure.proRateArray.assign(9, 5000);
  EXPECT_EQ(treasure.NowProArray()[0], 640 + 6 * 320);
  EXPECT_EQ(ToolManager::ComputDuJieLingQi(HpMax, 1000), 100);
  // Only the maximum of health counts. The current health gives nothing, since it changes in every
  // fight.
  EXPECT_EQ(ToolManager::ComputDuJieLingQi(Hp, 1000), 0);
  EXPECT_EQ(ToolManager::GetAbilityStr(1, 0, {}, 1), "");
}

TEST_F(Player, TheGameHasItsWords) {
  using namespace ToolManager;
  // Realm 9 still belongs to the first group, and 72 is the last one before 73 begins the
  // immortals. Numbers outside the table on either side give an empty text.
  for (auto [realm, name] :
       {std::pair(0, "炼气"), {9, "炼气"}, {72, "渡劫"}, {73, "仙人"}, {118, ""}, {-20, ""}})
    EXPECT_EQ(GetBigJingJieStr(realm), name) << realm;
  EXPECT_EQ(GetJingjieRateStr("筑基", 0.3f), "筑基中期");
  // The two indexes are joined into one comparison: 11 is the last of the elders, and 12 already
  // gives the lowest rank.
  EXPECT_EQ(MenpaiJobIndex(11) + MenpaiJobIndex(12), "太上长老杂役");
  EXPECT_EQ(Plain(GetMingshengStr(-100)), "名声不好");
  EXPECT_EQ(GetQinMuValueStr(100), "");
  EXPECT_EQ(GetMenpaiSourceTypeStr(CmdMenPaiSourceType(48)), "俸禄");
  EXPECT_EQ(GetMenpaiSourceTypeStr(CmdMenPaiSourceType(13)), "");
  EXPECT_TRUE(CheckSexCanMarry(2, 0));
  EXPECT_FALSE(CheckSexCanMarry(1, 1) || CheckSexCanMarry(3, 0));
  EXPECT_EQ(GetTileFlyTextType(TextDirection::Right, FlyTextType::MpDamged),
            TileMapFlyTextType::Right_ReduceMp);
  // There is no separate text for this damage on the right, so even the right side gets Left_Dot.
  EXPECT_EQ(GetTileFlyTextType(TextDirection::Right, FlyTextType::XpDamged),
            TileMapFlyTextType::Left_Dot);
  EXPECT_EQ(GetGameAi(7).size(), 32);
}

TEST_F(Player, WhatOthersSeeOfThePlayer) {
  Add(tables.shizhuangData, 200, {.id = 200, .bigSprite = "photo", .spriteName = "head"});
  Add(tables.jingJieData, 72, {.name = "渡劫九层"});
  // Below realm 73 the flag decides between two frames, while at 73 the frame is the immortal one
  // even without the flag.
  EXPECT_EQ(player.GetXianFlagKuang(72, 0), "kuang_fan");
  EXPECT_EQ(player.GetXianFlagKuang(72, 1), "kuang_sanxian");
  EXPECT_EQ(player.GetXianFlagKuang(73, 0), "kuang_xian");
  EXPECT_EQ(PlayerInfoForSocket::GetSexIndexIconName(500, 3), "");
  // Sex index 1 adds "nv" to the name of the picture, for icons and for photos. An unknown dress
  // gives an empty name.
  EXPECT_EQ(PlayerInfoForSocket::GetSexIndexIconName(101, 1), "pifutouxiang01nv");
  EXPECT_EQ(player.GetPlayerIconName(), "headIcon6");
  // The dress that is worn replaces the default icon, and its name comes from the spriteName of
  // the row.
  player.UpdateShizhuangItem({.infos = {{.id = 200, .bDress = true}}});
  EXPECT_EQ(player.GetPlayerIconName(), "head");
  EXPECT_EQ(PlayerInfoForSocket::GetSexIndexPhotoName(200, 1), "photonv");

  player.jingjieLevel = 72;
  EXPECT_EQ(player.GetJingJieStr(false), "渡劫九层");
  // The number of rebirths is appended to the name of the realm. Once DaChengFlag is set, its own
  // title replaces both.
  player.duJiePlayerinfo =
      std::make_shared<DuJiePlayerInfo>(DuJiePlayerInfo{.ZhuanShiFlag = 1, .ZhuanShiTimes = 2});
  EXPECT_EQ(player.GetJingJieStr(false), "渡劫九层[2转]");
  player.duJiePlayerinfo->DaChengFlag = 1;
  EXPECT_EQ(player.GetJingJieStr(false), "大乘期");

  for (int id : {1069, 1070, 1071, 1120}) Add(tables.chenghaoData, id, {.id = id});
  player.xianyuanKaFlag = 1;
  player.UpdateChenghaoItem({.infos = {{.id = 1069, .bActive = true},
                                       {.id = 1070},
                                       {.id = 1071, .bActive = true},
                                       {.id = 1120, .bActive = true}}});
  EXPECT_EQ(player.yewaiMaxTimes(), 30);
  EXPECT_EQ(player.GetChengHaoExpCoinUP(), 150);

  player.actorID = 7;
  EXPECT_EQ(player.GetMarryTargetID(), 0);
  // The couple holds both ids, and the target is the one that isn't the player's own: he is 7, so
  // the answer is 8.
  player.loverData = std::make_shared<LoverData>(LoverData{.manID = 8, .womenID = 7});
  EXPECT_EQ(player.GetMarryTargetID(), 8);
}

TEST_F(Player, PalacesAreKeptApart) {
  Add(tables.jianzaodata, 5001, {.animaValue = 3});
  Add(tables.jianzaodata, 5003, {.arrayParam = {4}, .animaValue = 9});
  Add(tables.jingJieData, 1, {.lingqi = 100});
  Add(tables.LingShouDatas, 6, {.id = 6});
  // The later entry for building 5001 replaces the first. Its addLv of 2 leads to row 5003, whose
  // 9 is taken from the realm's 100, which leaves 91. Building 404 has no row and costs nothing.
  player.SetJianZaoInfo({{.cfgID = 5001}, {.cfgID = 404}, {.cfgID = 5001, .addLv = 2}}, true,
                        false);
  EXPECT_EQ(player.daochangAnima, 91);
  const GameServerMessage::LingShouYuanInfo garden{
      .lingshous = {{.index = 1, .baoShiValue = 30, .chanChuValue = 4, .cfgID = 6},
                    {.index = 2, .cfgID = 404}}};
  player.SetLingShouYuanInfo(garden, true, false);
  // The last argument marks data of another player's palace. The empty garden must go there and
  // leave the own garden with its one animal.
  player.SetLingShouYuanInfo({}, true, true);
  player.SetXunTianInfo({.Times = 3, .infos = {{.dbID = 1}}}, false);
  player.SetXunTianInfo({.Times = 8}, true);
  ASSERT_EQ(player.palace->_LingShouYuan->LingShouInfo.size(), 1);
  EXPECT_EQ(player.palace->_LingShouYuan->LingShouInfo.at(1)->JinJieLv, 4);
  EXPECT_EQ(player.palace->localXunTianJingInfo->infos.size(), 1);
  // With false as the second argument the building is removed, and its share of 9 comes back.
  player.SetJianZaoInfo({{.cfgID = 5001}}, false, false);
  EXPECT_EQ(player.daochangAnima, 100);
  Add(tables.jingJieData, 2, {.lingqi = 140});
  player.UpdateProValue(
      {.props = ActorProps{.propTypes = {VQPROPTYPE_JINGJIELV}, .JingjieLevel = 2}});
  EXPECT_EQ(player.daochangAnima, 140) << "a higher realm brings more at once";
}

// The files of this device, in a folder of their own.
class DeviceFiles : public testing::Test {
 protected:
  DeviceFiles() {
    // Clears the folder before the test and not after it, so files that an aborted run left behind
    // do no harm.
    std::filesystem::remove_all(folder);
    Files::SetDataFolder(folder);
    Encrypter::Keys = "0123456789abcde";
    LogIn(12, 345);
  }

  // Server and account together form the start of the file names: 12 and 345 give
  // 12_345dongfu.txt.
  void LogIn(int server, int account) {
    Varne::GlobleIPConfig::currentServerData.id = server;
    player.platMainID = account;
  }
  // A missing file reads like an empty one, so this can't tell the two apart.
  std::string Content(const std::string& name) { return Files::Read(folder + name).value_or(""); }

  const std::string folder = testing::TempDir() + "device/";
  PlayerInfoForSocket player;
};

TEST_F(DeviceFiles, CachesBelongToOneAccount) {
  using Cache = LocalCacheData;
  player.actorID = 7;
  EXPECT_TRUE(Cache::ReadChatCache() && Cache::ReadDongFu() && Cache::ReadLingPuShop());
  // The text holds a tab, a line break and a byte that isn't valid UTF-8. The first two must
  // return unchanged, and the byte returns as the replacement character.
  Cache::privateTalks[8] = {{.actorID = 8, .content = "道友\t请了\n\xff"}};
  Cache::privateTalks[7] = {{.actorID = 7}};
  for (int partner : {8, 7})
    Cache::privateTalkPhotoList.push_back(
        std::make_shared<PrivateTalkPhotoInfo>(PrivateTalkPhotoInfo{.sendActorID = partner}));
  // The empty lines, above all the one at the end, show whether the file format keeps the exact
  // number of lines.
  const std::vector<std::string> diary{"一", "", "二", ""};
  Cache::dongfuStrList = diary;
  Cache::lingpuShop[3][30] = true;
  Cache::lingpuShop[3][31] = false;

  // Reading for another account first saves the caches of the last one and then replaces them. The
  // reads are joined by &&, so a chat cache that fails leaves the other two unread.
  const auto turnTo = [this](int account) {
    LogIn(12, account);
    return Cache::ReadChatCache() && Cache::ReadDongFu() && Cache::ReadLingPuShop();
  };
  EXPECT_TRUE(turnTo(345));
  EXPECT_EQ(Cache::dongfuStrList, diary) << "a reconnect loses nothing";
  EXPECT_TRUE(turnTo(400));
  EXPECT_TRUE(std::filesystem::exists(folder + "12_345dongfu.txt"))
      << "the diary of the last player was saved";
  EXPECT_TRUE(Cache::privateTalks.empty() && Cache::privateTalkPhotoList.empty());
  EXPECT_TRUE(Cache::dongfuStrList.empty() && Cache::lingpuShop.empty());
  EXPECT_TRUE(turnTo(345));
  ASSERT_EQ(Cache::privateTalks.size(), 1) << "lines to oneself aren't kept";
  EXPECT_EQ(Cache::privateTalks.at(8)[0].content, "道友\t请了\n\uFFFD");
  EXPECT_EQ(Cache::privateTalkPhotoList.size(), 1);
  EXPECT_EQ(Cache::dongfuStrList, diary);
  EXPECT_TRUE(Cache::lingpuShop.at(3).at(30));
  EXPECT_FALSE(Cache::lingpuShop.at(3).at(31));

  // The emptied lists must be written as well. Otherwise the older file would bring the talks back
  // on the next visit to this account.
  Cache::privateTalks.clear();
  Cache::privateTalkPhotoList.clear();
  EXPECT_TRUE(turnTo(400) && turnTo(345));
  EXPECT_TRUE(Cache::privateTalks.empty()) << "what was emptied stays empty";

  // Account 345 has to be left before its file is overwritten. Leaving it saves its caches, and
  // that would replace the damaged text.
  EXPECT_TRUE(turnTo(400));
  Files::Write(folder + "12_345chatCache.txt", "no cache at all");
  EXPECT_FALSE(turnTo(345));
  EXPECT_EQ(Content("12_345chatCache.txt.damaged"), "no cache at all");
}

TEST_F(DeviceFiles, AClientThatWasLoggedOutElsewhereHasOlderCaches) {
  using Cache = LocalCacheData;
  Cache::ReadDongFu();
  Cache::dongfuStrList = {"新"};
  Cache::SaveDongFu();
  Cache::dongfuStrList = {"旧"};
  // With this flag set, saving reports success but leaves the file alone, and reading takes the
  // file even though the account is the same. The newer diary of the other client therefore wins.
  Main::m_bIsOtherLogin = true;
  EXPECT_TRUE(Cache::SaveDongFu() && Cache::ReadDongFu());
  // The flag is static, so it has to be reset for the tests that follow.
  Main::m_bIsOtherLogin = false;
  EXPECT_EQ(Cache::dongfuStrList, std::vector<std::string>{"新"});
}

TEST_F(DeviceFiles, TheAccountFileKeepsSecretsAndOthersRows) {
  using Cache = LocalCacheData;
  EXPECT_FALSE(Cache::ReadAccountInfo());
  EXPECT_FALSE(Cache::canLocalLogin);
  // A file with plain values, as tab-separated rows below a header. It has to be readable, and the
  // next save writes the password in its encrypted form.
  Files::Write(folder + "accountInfo.txt",
               "dataName\tvalue\nacc\thanli\npassword\tplain\nuid\t5\nmengxinBtn\ttrue\n"
               "heimingdan\ta#b\n");
  EXPECT_TRUE(Cache::ReadAccountInfo());
  EXPECT_EQ(Cache::sdkuser->password, "plain");
  EXPECT_TRUE(Cache::Is_CloseMengXinBtn);
  // Tab and line break separate the columns and rows of this file, so a name that holds them has
  // to be escaped when it is written.
  Cache::nickName = "云\t舟\n";
  Cache::openid = "secret";
  EXPECT_TRUE(Cache::SaveAccountInfo());
  const std::string file = Content("accountInfo.txt");
  EXPECT_EQ(file.find("plain"), file.npos);
  EXPECT_EQ(file.find("secret"), file.npos);

  // Empties the fields in memory, so that the values compared below can only come from the file.
  Cache::cachepwd = Cache::openid = Cache::nickName = "";
  Cache::sdkuser.reset();
  Cache::heimingdan.clear();
  EXPECT_TRUE(Cache::ReadAccountInfo());
  EXPECT_EQ(Cache::cachepwd, "plain");
  EXPECT_EQ(Cache::openid, "secret");
  EXPECT_EQ(Cache::nickName, "云\t舟\n");
  EXPECT_EQ(Cache::sdkuser->password, "plain");
  EXPECT_EQ(Cache::heimingdan, (std::vector<std::string>{"a", "b"}));
  // The row uid has to survive the save along with the fields that have a place of their own.
  EXPECT_EQ(Cache::AccountInfo.at("uid"), "5");

  // With another key the stored values can't be decrypted. Reading still succeeds, and only the
  // secret fields stay empty.
  Files::Write(folder + "device.key", std::string(32, '?'));
  EXPECT_TRUE(Cache::ReadAccountInfo());
  EXPECT_EQ(Cache::cachepwd, "") << "another device can't read it";
  EXPECT_TRUE(Cache::SaveAccountInfo()) << "but it has a key of its own";
  EXPECT_EQ(std::filesystem::status(folder + "device.key").permissions(),
            std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);

  // An empty file and one with noise must both be refused. The noise comes last, so it is what the
  // .damaged copy holds at the end.
  for (const char* damaged : {"", "\x01\x02 noise"}) {
    Files::Write(folder + "accountInfo.txt", damaged);
    EXPECT_FALSE(Cache::ReadAccountInfo());
  }
  EXPECT_EQ(Content("accountInfo.txt.damaged"), "\x01\x02 noise");
}

}  // namespace
