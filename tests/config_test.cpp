/*
 * Checks how the game's tab-separated tables are read from disk into a CsvManager and the linked
 * objects it holds. Most tests write small files below a temporary root, load them through the
 * manager or straight through TableFile::Load, and compare the resulting rows; one reads the
 * shipped assets instead. Bad input must throw BadTable and leave the earlier rows in place, which
 * several tests prove by looking at a table again after a failed load.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "config/ReadAndWriteManager.h"
#include "config/columns.h"
#include "config/csvmanager.h"
#include "config/encrypter.h"
#include "config/enhancement.h"
#include "config/item.h"
#include "config/monster.h"
#include "config/ruinsrows.h"
#include "config/shop.h"
#include "config/skill.h"
#include "config/tablefile.h"
#include "config/vip.h"
#include "config/worldmap.h"
#include "engine/Stage.h"
#include "spare/devicetables.h"

using namespace config;

namespace {

class Config : public testing::Test {
 protected:
  // The output streams used below don't create directories, so these must exist before the first
  // Write. Existing ones are no error, which matters because the tests share the same root and
  // files stay there between them.
  Config() { std::filesystem::create_directories(root + "/cb/InstantiateData"); }

  // Binary mode keeps "\r\n" and "\n" exactly as given. The temporary stream closes at the end of
  // the statement, so the text is on disk before a load follows.
  void Write(const std::string& file, const std::string& text) {
    std::ofstream(root + "/cb/" + file, std::ios::binary) << text;
  }

  std::string root = testing::TempDir() + "config";
  // Must stay below root: members are initialized in order of declaration, and this one is built
  // from root.
  CsvManager tables{root};
};

TEST_F(Config, LoadsEveryTable) {
  // The game's tables, with two rows each.
  std::ifstream all("tests/tables.txt");
  std::ofstream file;
  for (std::string line; std::getline(all, line);) {
    // A line such as "=== cb/x.txt" starts a new file; cutting off its first four characters
    // leaves the path below root. The assignment also closes the file before it.
    if (line.starts_with("=== "))
      file = std::ofstream(root + "/" + line.substr(4));
    else
      file << line << '\n';
  }
  // Without this the end of the last file could still sit in the buffer while the tables are
  // loaded.
  file.close();
  tables.LoadLocalCSVData("1.2.0");
  // A copy, not a reference, or the comparison after the second load would compare the list with
  // itself.
  const auto bosses = tables.yewaiBossIDList;
  tables.LoadLocalCSVData("1.2.0");
  EXPECT_FALSE(bosses.empty());
  EXPECT_EQ(tables.yewaiBossIDList, bosses) << "loading again adds nothing";

  EXPECT_EQ(tables.inventory[1].name, "天地玄黄，宇宙洪荒");
  EXPECT_EQ(tables.inventory[11].magicWeapon, &tables.magicWeapon[11]) << "treasures are items";
  EXPECT_EQ(tables.mapData[1].combatPointIDs, (std::vector{5, 6, 7}));
  EXPECT_EQ(tables.dropbox[1].itemInfoArray, (std::vector{7, 9}))
      << "the 14th item is left out, because the exchange is closed";
  EXPECT_EQ(tables.dropGoodGroup[1].itemInfoArray_weight, (std::vector{10, 15}));
  EXPECT_EQ(tables.skillData[1].desc, "CD:3回合，一剑");
  EXPECT_EQ(tables.npcDialogueData[1].type, std::vector{ChosenType::TileMap});
  EXPECT_EQ(tables.npcDialogueData[1].text.size(), 1u) << "a text without an action is no answer";
  EXPECT_EQ(tables.tileMapData[1].Find(2), tables.tiledata.Find(2));
  EXPECT_EQ(tables.getTreasure[1].jointDesc, "天地玄黄，宇宙洪荒x1、日月盈昃x2");

  // The address is kept, not the contents, so the check below shows that the same object survives
  // the failed load.
  const Inventory* const item = &tables.inventory[1];
  const std::string sound = Files::Read(root + "/cb/inventory.txt").value();
  Write("inventory.txt", sound + "1\tagain\n");
  EXPECT_THROW(tables.LoadLocalCSVData("1.2.0"), BadTable);
  EXPECT_EQ(tables.inventory.Find(1), item) << "a bad file leaves what was read before";
  // The good text has to be back before the next load, which would otherwise throw again.
  Write("inventory.txt", sound);
  const Monster* const monster = &tables.monster[1];
  tables.LoadLocalCSVData("1.2.0");
  EXPECT_EQ(tables.monster.Find(1), monster) << "an unchanged file is not read anew";
}

TEST_F(Config, LoadsTheShippedWorld) {
  CsvManager world("assets");
  ASSERT_NO_THROW(world.LoadLocalCSVData("1.0.0"));
  for (int32_t id = 101; id <= 135; ++id) EXPECT_TRUE(world.characterLocalInfo.Find(id)) << id;
  const StrongData* before = nullptr;
  // Costs are compared just between neighbouring steps paid with the same item; equal costs pass,
  // and a change of item starts a new comparison.
  for (const auto [level, step] : world.strongData) {
    if (before && before->inventoryCostID == step->inventoryCostID) {
      EXPECT_GE(step->costNum, before->costNum) << level;
    }
    before = step;
  }
  for (const auto [id, art] : world.skillData) {
    const std::string& text = art->desc;
    // The chance is stored in hundredths of a percent: 1250 must appear as "12.5%机会", and 2500 as
    // "25%机会", since {:g} drops trailing zeros. From 10000, a full 100%, the text needn't mention
    // it.
    if (art->activeSkillType == ActiveSkillType::SingeleTime && art->stringParam != "0" &&
        art->intParam4 < 10000) {
      EXPECT_NE(text.find(fmt::format("{:g}%机会", art->intParam4 / 100.0)), std::string::npos)
          << id << " " << text;
    }
    // Finds where a closing number begins. For "伤害150%" the rest is "150%", which intParam1 must
    // match with 15000. With no closing number, or an empty text, where npos + 1 wraps to 0, end
    // equals the size and the skill is skipped.
    const size_t end = text.find_last_not_of("0123456789.%") + 1;
    if (end == text.size() || !text.substr(0, end).ends_with("伤害")) continue;
    EXPECT_EQ(text.substr(end), fmt::format("{:g}%", art->intParam1 / 100.0)) << id;
  }
}

TEST_F(Config, NamesTheCellAtFaultAndKeepsTheOldTable) {
  Write("shopData.txt", "id\tname\tshopItemArray\n1\tA\t5\n");
  TableFile::Load(tables.shopData, root + "/cb/shopData");

  // Each complaint is just a part of the expected message. 2147483648 is one more than int32_t
  // holds, and "07" differs from "7" as text but gives the same id, hence its different complaint.
  struct {
    const char *file, *complaint;
  } cases[] = {
      {"id\tname\tshopItemArray\n7\tA\t3#x\n",
       "shopData, row 7, column shopItemArray: \"x\" is no number"},
      {"id\tname\tshopItemArray\n7\tA\t\n", "column shopItemArray: \"\" is no number"},
      {"id\tname\tshopItemArray\n7\tA\t2147483648\n", "is no number"},
      {"id\tname\tshopItemArray\n7\tA\n", "row 7"},
      {"id\tname\n7\tA\n", "there is no column \"shopItemArray\""},
      {"id\tname\tname\tshopItemArray\n7\tA\tB\t1\n", "a column stands there twice"},
      {"id\tname\tshopItemArray\n7\tA\t1\n7\tB\t1\n", "an earlier row has the same first cell"},
      {"id\tname\tshopItemArray\n7\tA\t1\n07\tB\t1\n", "a second row 7"},
  };
  for (auto [file, complaint] : cases) {
    Write("shopData.txt", file);
    try {
      TableFile::Load(tables.shopData, root + "/cb/shopData");
      ADD_FAILURE() << "read: " << file;
    } catch (const BadTable& e) {
      EXPECT_NE(std::string(e.what()).find(complaint), std::string::npos) << e.what();
    }
  }
  // Row 1 from the first load is still there after all the failures, and asking for a missing id
  // throws instead of adding an empty row.
  EXPECT_EQ(tables.shopData[1].name, "A");
  EXPECT_THROW(tables.shopData[2], BadTable);
}

// Covers Windows line ends, a plus sign, blanks around numbers, surplus cells, empty lines, a row
// without an id and a last line without a line break.
TEST_F(Config, ReadsWhatEditorsWrite) {
  Write("shopData.txt",
        "id\tname\tshopItemArray\r\n"
        " +9 \tA\t 4 # 5 \tmore than the header\r\n"
        "\r\n"
        "\tno row\r\n"
        "3\tB\t-1");
  TableFile::Load(tables.shopData, root + "/cb/shopData");
  // Rows come out in the order of the file, 9 before 3, not sorted by id.
  std::vector<int32_t> order;
  for (auto [id, shop] : tables.shopData) order.push_back(id);
  EXPECT_EQ(order, (std::vector{9, 3}));
  EXPECT_EQ(tables.shopData[9].shopItemArray, (std::vector{4, 5}));
}

TEST_F(Config, EachKindOfDeviceMayHaveTablesOfItsOwn) {
  std::filesystem::create_directories(root + "/cb/iosData");
  const std::string ranks =
      "lv\tname\tupexp\tspriteName\tleaveTime\tcombatSpeed\twaitTime\tfubenTimes\tsaodangTimes\t"
      "tiaozhanTimes\tinventoryIDs\tinventoryNums\tproTypeArray\tproNumArray\tdescArray\n"
      "1\t布衣\t60\t0\t8\t1\t6\t0\t10\t0\t0\t0\t0\t0\t甲#乙\n";
  Write("vipData.txt", ranks);
  Write("iosData/vipData.txt", ranks + "2\t青衫\t360\t0\t9\t1\t6\t1\t12\t1\t0\t0\t0\t0\t丙\n");
  // Switching back and forth shows that the second rank goes away again when a device has no table
  // of its own. The device name is case-sensitive: "IOS" gets the common table.
  for (const auto& [device, highest] : {std::pair{"ios", 2}, {"IOS", 1}, {"ios", 2}, {"", 1}}) {
    tables.CheckReLoadCsvForServer(device);
    EXPECT_EQ(tables.maxVipLevel, highest) << device;
  }
  Write("iosData/passiveSkillData.txt",
        "id\tname\tskillType\tbattleType\tquility\tabilityID\tvalue1\tvalue2\tdesc\tunits\n"
        "7\t先声\t2\t0\t5\t101\t1\t1\t先声夺人\t1\n");
  // The last device chosen was the empty one, yet the row expected here was written under iosData.
  ReLoadData(tables);
  EXPECT_EQ(tables.passiveSkillData[7].name, "先声");
}

TEST_F(Config, TheOlderReaderKnowsFewerStats) {
  Write("titles.txt",
        "id\tname\tspriteName\tdesc\tproTypeArray\tproNumArray\tpassiveSkillIDs\r\n"
        "7\t剑痴\tjian\t见剑如见故人\t 6 #135\t3#4\t0\r\r\n");
  Stage stage{Screen::Kind::Hidden};
  auto& reader = stage.Root().Add<ReadAndWriteManager>();
  tsl::ordered_map<int32_t, ChenghaoData> titles;
  reader.LoadChenghaoData(root + "/cb/titles.txt", titles);
  ASSERT_EQ(titles.size(), 1u);
  EXPECT_EQ(titles[7].name, "剑痴");
  // Stat 135 becomes None instead of being dropped, so the list keeps its length and each type
  // still lines up with its number in proNumArray.
  EXPECT_EQ(titles[7].proTypeArray, (std::vector{BattleInfoType::Gangq, BattleInfoType::None}));
  // This reader adds to the map it is given, so reading the same file twice meets id 7 again and
  // throws.
  EXPECT_THROW(reader.LoadChenghaoData(root + "/cb/titles.txt", titles), BadTable);
  EXPECT_TRUE(reader.ReadText("no such text").empty());
}

TEST_F(Config, ReadsScrambledFilesAndPlainOnes) {
  const std::string plain = "id\tname\tshopItemArray\n1\t丹药铺\t5\n";
  // The marker goes in front before encoding, which changes the string in place. TableFile::Load
  // then gets no hint which kind of file it reads.
  std::string scrambled = Encrypter::marker + plain;
  Encrypter::EncodeCsv(scrambled);
  EXPECT_EQ(scrambled.find("name"), scrambled.npos);
  for (const std::string& text : {scrambled, plain}) {
    Write("shopData.txt", text);
    TableFile::Load(tables.shopData, root + "/cb/shopData");
    EXPECT_EQ(tables.shopData[1].name, "丹药铺");
  }
  // A marker with nothing after it has no header row; the load throws and the one row read before
  // remains.
  Write("shopData.txt", Encrypter::marker);
  EXPECT_THROW(TableFile::Load(tables.shopData, root + "/cb/shopData"), BadTable);
  EXPECT_EQ(tables.shopData.size(), 1) << "an empty file is a damaged one";
}

}  // namespace
