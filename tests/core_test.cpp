/*
 * Checks the basic services: text for numbers and times, the server's clock, digests and ciphers,
 * observers, timers, pools, folders and the calendar of activities. Expectations are mostly exact
 * strings or edge values, so a change in wording, rounding or a limit shows up here. Tests that
 * depend on the time set the server's clock first and then move the stage frame by frame.
 * Observers and timers are judged by what a listener has heard afterwards, including one that was
 * destroyed in between. The calendar tests put their own rows into the tables and read the result
 * back through the ordinary functions.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "config/calendar.h"
#include "config/interface.h"
#include "config/item.h"
#include "config/taskrows.h"
#include "core/Bootstrap.h"
#include "core/Main.h"
#include "core/Notifier.h"
#include "core/TextManager.h"
#include "core/TimeManager.h"
#include "core/ToolManager.h"
#include "core/digests.h"
#include "core/pools.h"
#include "core/words.h"
#include "engine/Files.h"
#include "game.h"
#include "protocol/welfare.h"
#include "rules/days.h"
#include "spare/FileUtils.h"

using namespace ToolManager;
using namespace std::string_literals;

namespace {

class Core : public StageTest {
 protected:
  void SetTime(int time) { main.SetGameServerTime(time); }

  // Declared before main, because members are built in this order and the network runtime is then
  // there when Main is added.
  Varne::NetRunTime net;
  Main& main = stage.Root().Make("Main").Add<Main>();
};

TEST_F(Core, ShowsNumbersAndTimesAsThePlayerReadsThem) {
  // The pairs sit on both sides of each change of unit. NumShow cuts off instead of rounding
  // (99'999'999 is 9999万) and leaves a negative number unabridged. FightNumShow lifts 0.4 to 1, so
  // that a small positive value doesn't read as nothing, yet 999'999.4 isn't rounded up. Numbers
  // outside a table give an empty name, as GetNumCN(10) does, or plain digits, as Numeral(100)
  // does. The last three fit a game day of 12 seconds: 11 seconds are no day yet, and 359 / 12
  // gives 29 whole days.
  const std::pair<std::string, std::string> cases[] = {
      {NumShow(99'999), "99999"},
      {NumShow(100'000), "10万"},
      {NumShow(99'999'999), "9999万"},
      {NumShow(150'000'000), "1.50亿"},
      {NumShow(1'000'000'000'000), "1.00万亿"},
      {NumShow(-500'000), "-500000"},
      {FightNumShow(0), "0"},
      {FightNumShow(-0.3f), "0"},
      {FightNumShow(0.4f), "1"},
      {FightNumShow(999'999.4f), "999999"},
      {FightNumShow(1e6f), "100.00万"},
      {FightNumShow(123'456'789), "1.23亿"},
      {GetNumCN(9) + GetNumCN(10), "九"},
      {Numeral(0) + Numeral(9) + Numeral(10) + Numeral(19), "0九十十九"},
      {Numeral(40) + Numeral(99) + Numeral(100), "四十九十九100"},
      {GetShiKe(11, 3), "亥时四刻"},
      {GetShiKe(12, 9), "时刻"},
      {GetCommonTimeStateStr(59), "59秒"},
      {GetCommonTimeStateStr(86'399), "23小时"},
      {GetCommonTimeStateStrs(3'725), "1时2分"},
      {GetGameTimeStrForSub(11), ""},
      {GetGameTimeStrForSub(359), "29天"},
      {GetGameTimeStrForSub(4'379), "12个月"},
  };
  for (const auto& [shown, expected] : cases) EXPECT_EQ(shown, expected);

  // The texts are relative to this moment. A creation time in the future and an expiry that has
  // just been reached both give an empty text.
  SetTime(2'000'000);
  EXPECT_EQ(GetTimeCreateStr(2'000'000 - 30), "0分钟前");
  EXPECT_EQ(GetTimeExpireStr(2'000'000 + 7'200), "2小时后");
  EXPECT_EQ(GetTimeCreateStr(2'000'001) + GetTimeExpireStr(2'000'000), "");
  // Zero isn't a time here but means that the player is online. The value 1 lies about 23 days
  // back and still reads 10天前, so longer absences are capped at ten days.
  EXPECT_EQ(GetTimeStateStr(0), "<color=#00FF41FF>在线</color>");
  EXPECT_EQ(GetTimeStateStr(1), "<color=#838383FF>10天前</color>");
  EXPECT_EQ(GetTimeStateStr(2'000'000), "<color=#838383FF>离线</color>");
}

TEST_F(Core, KeepsTheServersClockAndCalendar) {
  SetTime(1'700'000'000);
  // The clock is shown eight hours ahead of UTC: this second is 22:13:20 on 14 November in UTC.
  EXPECT_EQ(main.GetGameServerTimeDateTime().Text(), "2023-11-15 06:13:20");
  EXPECT_EQ(main.GetGameServerWeekDay(), 3);
  // Fourteen minutes earlier it is 05:59:20 on Wednesday. The server's weekday still counts as
  // Tuesday, while GetWeek follows the calendar and gives 3.
  SetTime(1'700'000'000 - 14 * 60);
  EXPECT_EQ(main.GetGameServerWeekDay(), 2) << "the day begins at six";
  EXPECT_EQ(GetWeek(), 3);

  // The clock moves on by at most one second a frame and keeps the rest. Of these 3.5 seconds one
  // is counted now, two more follow in the empty frames below, and the last half waits.
  stage.Frame(3.5f);
  EXPECT_EQ(main.GetCurrentTime() - main.GetGameServerTime(), 1);
  for (int i = 0; i < 5; ++i) stage.Frame(0);
  EXPECT_EQ(main.GetCurrentTime() - main.GetGameServerTime(), 3);
  const DateTime leapDay{2024, 2, 29, 23, 59, 59};
  EXPECT_EQ(DateTime::FromSeconds(leapDay.Seconds() + 1), (DateTime{2024, 3, 1}));
}

TEST_F(Core, JudgesWhatPlayersAndServersWrite) {
  // Parts are compared as numbers, so 10 beats 9. If one version is the beginning of the other,
  // the shorter one is older.
  EXPECT_EQ(CompareVersions("1.2", "1.2.0"), -1);
  EXPECT_EQ(CompareVersions("1.10", "1.9"), 1);
  EXPECT_EQ(CompareVersions("1.0.3", "1.0.3"), 0);
  EXPECT_THROW(CompareVersions("1.x", "1.2"), std::invalid_argument);
  // A key must be two parts joined by one underscore, the first a positive number. Whatever breaks
  // this gives 0 and doesn't throw.
  EXPECT_EQ(GetServerID("12_345"), 12);
  for (const char* key : {"12", "1_2_3", "0_5", "-3_5", "x_5", "_5"})
    EXPECT_EQ(GetServerID(key), 0);
  EXPECT_EQ(GetUTF8Str("云\xffx"), "云\uFFFDx");
  // A Chinese character counts as two, so the sum is 1 + 1 + 2.
  EXPECT_EQ(CaculateStrLen("ab云"), 4);
  EXPECT_TRUE(FnIsDigitOrLetter("aZ09", 0, 12, "密码"));
  EXPECT_TRUE(FnIsDigitOrLetter("", 0, 12, "密码"));
  EXPECT_FALSE(FnIsDigitOrLetter("a_b", 0, 12, "密码"));
  EXPECT_FALSE(FnIsDigitOrLetter("abcdefghijklm", 0, 12, "密码"));
  const int32_t ids[] = {7, 8}, weights[] = {0, 5}, none[] = {0, 0};
  // If no id has any weight, the first one is returned. The bound below is loose on purpose of
  // chance: it asks for a clear majority of eights, not for all 1000.
  EXPECT_EQ(RandomFromWeight(ids, none), 7);
  int eights = 0;
  for (int i = 0; i < 1000; ++i) eights += RandomFromWeight(ids, weights) == 8;
  EXPECT_GT(eights, 700);
}

TEST(Digests, AreThePublishedOnes) {
  // The letter case is part of each contract: CalcHash and Sha256 give capitals, CMd5 and
  // EncryptToSHA1 small letters. Comparing the results as plain strings depends on it.
  EXPECT_EQ(Hasher::CalcHash(""), "D41D8CD98F00B204E9800998ECF8427E");
  EXPECT_EQ(Varne::CMd5::HashString("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(EncryptToSHA1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
  EXPECT_EQ(Sha256("abc"), "BA7816BF8F01CFEA414140DE5DAE2223B00361A396177A9CB410FF61F20015AD");
  EXPECT_TRUE(Hasher::CompareFileHash("", testing::TempDir() + "no such file"));
  // The lengths 0 to 4 cover every remainder of a division by three, and so each form of padding.
  for (const char* text : {"", "f", "fo", "foo", "foob"})
    EXPECT_EQ(FromBase64(ToBase64(text)), text);
  EXPECT_EQ(ToBase64("foob"), "Zm9vYg==");
  EXPECT_THROW(FromBase64("Zm9v!"), std::invalid_argument);
}

TEST(Digests, PackAndEncipherBothWays) {
  // The zero byte at the end shows that the length is carried along and the text isn't cut at the
  // first zero.
  const std::string text = std::string(100'000, 'x') + "云舟\0"s;
  const std::string packed = GZipUtil::Compression(text);
  EXPECT_LT(packed.size(), 1000);
  // These four bytes of a gzip header hold the time of packing. Left at zero, they don't make the
  // packed bytes depend on the clock.
  EXPECT_EQ(packed.substr(4, 4), "\0\0\0\0"s);
  // Text that is already packed isn't packed again, and text that isn't packed comes back
  // unchanged, so callers may apply either function without checking first. Half a stream throws
  // instead of giving half a text.
  EXPECT_EQ(GZipUtil::Compression(packed), packed);
  EXPECT_EQ(GZipUtil::Uncompression(packed), text);
  EXPECT_EQ(GZipUtil::Uncompression("plain"), "plain");
  EXPECT_THROW(GZipUtil::Uncompression(packed.substr(0, packed.size() / 2)), std::runtime_error);

  // A published case of AES-GCM: a zero key, nonce and text.
  const std::string key(32, '0');
  // The encoded message is laid out as nonce (12 bytes), ciphertext (16 here) and tag (16), all in
  // one Base64 string.
  EXPECT_EQ(
      DecryptString(ToBase64(std::string(12, '\0') +
                             "\x03\x88\xda\xce\x60\xb6\xa3\x92\xf3\x28\xc2\xb9\x71\xb2\xfe\x78"
                             "\xab\x6e\x47\xd4\x2c\xec\x13\xbd\xf5\x3a\x67\xb2\x12\x57\xbd\xdf"s),
                    key),
      std::string(16, '\0'));
  // Two encryptions of the same text differ, so stored results can't be compared to find equal
  // texts; they have to be decrypted.
  const std::string secret = EncryptString("云舟", key);
  EXPECT_NE(secret, EncryptString("云舟", key));
  EXPECT_EQ(DecryptString(secret, key), "云舟");
  // A key that doesn't fit is noticed by the tag and gives a runtime_error. Input too short to
  // hold a nonce, or a key of the wrong length, is an invalid_argument.
  EXPECT_THROW(DecryptString(secret, std::string(32, '1')), std::runtime_error);
  EXPECT_THROW(DecryptString("Zm9v", key), std::invalid_argument);
  EXPECT_THROW(EncryptString("x", "12"), std::invalid_argument);

  // The code is long enough that, with 36 characters about equally likely, each is expected some
  // 139 times. A missing one therefore means a wrong alphabet, not bad luck.
  const std::string code = GenerateCheckCode(5000);
  for (const char letter : "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789"s)
    EXPECT_NE(code.find(letter), code.npos) << letter;
  EXPECT_EQ(code.size(), 5000);
}

// Records what reaches it. Take returns true to say that it has used up the event, which matters
// to NotifyOrdered, and Fail throws to show that one bad callback doesn't stop the others.
struct Listener : Living {
  void Hear() { ++heard; }
  bool Take(const std::string& text) {
    last = text;
    return true;
  }
  void Fail() { throw std::runtime_error("it failed"); }
  int heard = 0;
  std::string last;
};

enum class Change { Bag, Mail };

TEST_F(Core, TellsObserversWhatTheyWaitFor) {
  Listener first, second;
  auto gone = std::make_unique<Listener>();
  EXPECT_TRUE(Notifier::Reg(Change::Bag, {&first, &Listener::Fail}));
  EXPECT_TRUE(Notifier::Reg(Change::Bag, {&first, &Listener::Hear}));
  // An object and method already registered for the event are refused with false, so nobody hears
  // an event twice by registering twice.
  EXPECT_FALSE(Notifier::Reg(Change::Bag, {&first, &Listener::Hear}));
  EXPECT_TRUE(Notifier::Reg(Change::Bag, {&second, &Listener::Hear}));
  EXPECT_TRUE(Notifier::Reg(Change::Bag, {gone.get(), &Listener::Hear}));
  // This observer changes the list while it is being walked. It runs after first has heard the
  // first event, so first misses just the second one.
  EXPECT_TRUE(Notifier::Reg(Change::Bag, {&second, [&] {
                                            Notifier::Unreg(Change::Bag, {&first, &Listener::Hear});
                                          }}));
  // Destroyed without being unregistered. The notifications below have to skip it instead of
  // calling into freed memory.
  gone.reset();
  Notifier::Notify(Change::Mail);
  Notifier::Notify(Change::Bag);
  Notifier::Notify(Change::Bag);
  EXPECT_EQ(first.heard, 1) << "it was removed during the first notification";
  EXPECT_EQ(second.heard, 2);
  // One error for each of the two notifications, both from Fail, which stays registered after it
  // has thrown.
  EXPECT_EQ(errors.size(), 2);

  Notifier::Reg<std::string>("talk", {&first, &Listener::Take});
  Notifier::Reg<std::string>("talk", {&second, &Listener::Take});
  Notifier::Reg("talk", {&second, &Listener::Hear});
  Notifier::NotifyOrdered<std::string>("talk", "a");
  EXPECT_EQ(first.last + "|" + second.last, "a|")
      << "the first listener took the event, so the second didn't get it";
  Notifier::Notify<std::string>("talk", "b");
  EXPECT_EQ(first.last + second.last, "bb");
  Notifier::Unreg("talk");
  Notifier::Notify<std::string>("talk", "c");
  EXPECT_EQ(second.last, "b");
  EXPECT_EQ(second.heard, 2) << "only events of the same kind are heard";
}

TEST_F(Core, RunsTimersWhileTheirOwnersLive) {
  TimeManager& timers = stage.Root().Make("Timers").Add<TimeManager>();
  Listener thrice, endless, failing;
  auto gone = std::make_unique<Listener>();
  // A count of -1 repeats without end. The second Add of the same endless callback below changes
  // nothing; otherwise it would be heard ten times in five frames, not five.
  timers.Add({1, 3, {&thrice, &Listener::Hear}}).Add({1, -1, {&endless, &Listener::Hear}});
  timers.Add({1, -1, {&endless, &Listener::Hear}}).Add({1, -1, {&failing, &Listener::Fail}});
  timers.Add({1, -1, {gone.get(), &Listener::Hear}});
  float elapsed = 0;
  timers.AddUpdate({&endless, [&](float seconds) { elapsed += seconds; }});
  gone.reset();
  for (int i = 0; i < 5; ++i) stage.Frame(2.5f);
  EXPECT_EQ(thrice.heard, 3);
  EXPECT_EQ(endless.heard, 5) << "once a frame, whatever its length";
  EXPECT_FLOAT_EQ(elapsed, 12.5f);
  EXPECT_EQ(errors.size(), 1) << "a failing timer is logged and ends";

  // Removing a timer and adding it again at once must leave exactly one running: the next frame
  // brings the count from 5 to 6.
  timers.Remove({&endless, &Listener::Hear}).Add({1, -1, {&endless, &Listener::Hear}});
  stage.Frame(1);
  timers.Stop({&endless, &Listener::Hear});
  stage.Frame(1);
  EXPECT_EQ(endless.heard, 6);
}

TEST_F(Core, PoolsHandOutOnlyWhatLives) {
  SceneObject& list = stage.Root().Make("List");
  NodePool pool(&list, &stage.Root().Make("Row"));
  SceneObject *a = pool.getPool(), *b = pool.getPool(), *c = pool.getPool();
  // The node a is returned twice but kept once; handing it out twice would give two users the same
  // row. The destroyed b is passed over, and the rest come back in the order of their return.
  for (SceneObject* each : {a, a, b, c}) pool.returnPool(each);
  EXPECT_FALSE(a->IsActiveInTree());
  b->Destroy();
  stage.Frame(0.1f);
  EXPECT_EQ(pool.getPool(), a);
  EXPECT_EQ(pool.getPool(), c);
  EXPECT_EQ(a->Parent(), &list);
  EXPECT_TRUE(a->IsActiveInTree());
  EXPECT_NE(pool.getPool(), a);

  EXPECT_EQ(PrefabManager::InitFx("no such effect"), nullptr);
}

TEST(FileUtils, EmptiesFolders) {
  const std::string folder = testing::TempDir() + "folders";
  FileUtils::EnsureFile(folder + "/a/b/c.txt");
  FileUtils::DeleteFolder(folder, false);
  // is_empty throws if the folder doesn't exist, so this also shows that the folder itself was
  // kept.
  EXPECT_TRUE(std::filesystem::is_empty(folder));
  FileUtils::DeleteFolder(folder, true);
  EXPECT_FALSE(std::filesystem::exists(folder));
}

class Calendar : public GameTest {};

TEST_F(Calendar, OpensActivitiesInTheirTime) {
  // The table is given a pointer, so the row is static to stay valid, and a later change of bOpen
  // takes effect without another Replace.
  static HuoDongData row{.id = -1, .startTime = 100, .endTime = 200};
  tables->huodongdata.Replace(row.id, &row);
  const auto stateAt = [this](int now, int bOpen) {
    main.SetGameServerTime(now);
    row.bOpen = bOpen;
    return GetHuoDongStartEndStateIndex(row.id);
  };
  // The results are -1 before, 0 during and 1 after the activity. With bOpen 1 the times are
  // seconds and the last one still counts as open; with 3 the activity is open even before its
  // start.
  EXPECT_EQ(stateAt(99, 1), -1);
  EXPECT_EQ(stateAt(200, 1), 0);
  EXPECT_EQ(stateAt(201, 1), 1);
  EXPECT_EQ(stateAt(150, 2), -1);
  EXPECT_EQ(stateAt(0, 3), 0);

  // With bOpen 2 the times are days of the month. On 31 December this month's window is over, so
  // the next one is given, across the turn of the year.
  main.SetGameServerTime(static_cast<int>(DateTime{2023, 12, 31, 12}.Seconds()));
  const auto window = GetAcutivityTime({.startTime = 20, .endTime = 25, .bOpen = 2});
  EXPECT_EQ(window.startTime, (DateTime{2024, 1, 20, 6}));
  EXPECT_EQ(window.endTime, (DateTime{2024, 1, 25, 6}));

  const auto isOpenEachMonth = [](const DateTime& inChina) {
    const HuoDongData monthly{.startTime = 20, .endTime = 25, .bOpen = 2};
    // DateTime knows no time zone, so the eight hours are taken off to get the UTC seconds that
    // Period expects.
    return Period(monthly, static_cast<int>(inChina.Seconds()) - 8 * 3600).IsOpen();
  };
  EXPECT_FALSE(isOpenEachMonth({2024, 1, 20, 5}));
  EXPECT_TRUE(isOpenEachMonth({2024, 1, 20, 6}) && isOpenEachMonth({2024, 1, 25, 5}));
  EXPECT_FALSE(isOpenEachMonth({2024, 1, 25, 7}));
}

TEST_F(Calendar, FestivalsBeginAndEndWithTheDay) {
  // Goes through the real table, so a badly entered row fails here with its id.
  for (const auto [id, festival] : tables->huodongdata) {
    const Period period(*festival);
    EXPECT_TRUE(!period.hasEnd || (period.start.hour == dawn && period.end.hour == dawn)) << id;
  }
}

TEST_F(Calendar, AnnouncesWhatTheServerTells) {
  using GameServerMessage::TocTextInfos;
  // Whichever item the table lists first will do; its name and quality are read from the table as
  // well.
  const int sword = (*tables->inventory.begin()).first;
  const Inventory& item = tables->inventory[sword];
  const std::string name = TextManager::SetQualityColor(item.name + "x2", item.quality);
  static const PaoMaDengData row{.type = 101, .content = "{0}|{1}|{2}"};
  tables->paoMaDengData.Replace(row.type, &row);
  const auto say = TextManager::GetColorTocTextInfos;
  // The placeholders are filled with the parameters first and the items after them. The item with
  // the unknown id -1 leaves no trace.
  EXPECT_EQ(say({.systemParams = {"云舟", "古洞"},
                 .itemParams = {{.id = sword, .count = 2}, {.id = -1, .count = 1}},
                 .systemType = 101}),
            "<color=#00FF41FF>云舟</color>|<color=#FF000FFF>古洞</color>|" + name);
  EXPECT_NE(say({.systemParams = {"", "2"}, .systemType = 102}).find("雪妖"), std::string::npos);
  EXPECT_NE(say({.systemParams = {"魔神"}, .systemType = 102}).find("屠魔"), std::string::npos);
  // If a type is unknown or its parameters make no sense, the server's own content is shown as it
  // came.
  for (const int type : {102, 105, 112, 999})
    EXPECT_EQ(say({.content = "原文", .systemParams = {"a", "3"}, .systemType = type}), "原文")
        << type;
}

}  // namespace
