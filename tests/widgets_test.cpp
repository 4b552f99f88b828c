/*
 * Tries the widgets of which pages are made, on small panels built for the purpose and worked with
 * the pointer. A panel is added to MyLauncher under a name, shown, and then reached both through
 * Instance and through its path below Pages. Handlers append a word to a string named heard, which
 * is compared as a whole, so that a missing, doubled or misplaced call shows. What the widgets log
 * is found in errors, and several tests require exactly the expected lines or none.
 */
#include <fmt/ranges.h>

#include <optional>

#include "engine/Layout.h"
#include "engine/ScrollView.h"
#include "look.h"
#include "stage.h"
#include "ui/BaseUI.h"
#include "ui/Dropdown.h"
#include "ui/Pager.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

namespace {

using WidgetTest = StageTest;

// Two components on the same object ask for the same missing widget, yet one line is logged. The
// label can still be used: it has an object, which stays inactive even after SetActive(true).
TEST_F(WidgetTest, AMissingWidgetIsLoggedOnceAndHarmless) {
  struct Lost : Component {
    Label gone{this, "Bg/gone"};
  };
  SceneObject& panel = stage.Root().Make("panel");
  for (int i = 0; i < 2; ++i) {
    const auto& lost = panel.Add<Lost>();
    lost.gone.SetText("{} of {}", i, 2);
    lost.gone.SetActive(true);
    EXPECT_FALSE(lost.gone.Object().IsActiveInTree());
  }
  EXPECT_EQ(errors, std::vector<std::string>{"panel has no widget Bg/gone"});
}

// A row that refuses the number 2, to try what a list does when one of its items cannot be shown.
class TestRow final : public Component {
 public:
  void SetInfo(int number) {
    // Thrown before the text is set, so a refused row still holds what it showed before.
    if (number == 2) throw std::runtime_error("no such item");
    name.SetText("{}", number);
  }
  const std::string& Shown() const { return name.GetText(); }

 private:
  Label name{this, "name"};
};

// heard is declared after the widgets that write to it, so no handler may run while the panel is
// being built.
class TestPanel final : public SinglePanel<TestPanel> {
 public:
  Toggle lock{this, "lock", [this](bool on) { heard += on ? "lock " : "unlock "; }, "锁定"};
  Choice tabs{this, {{"tab1", "一"}, {"tab2", "二"}}, [this](int tab) { Hear("tab", tab); }};
  // The names count on from the first one: slot09, then slot10. The handler gets the number in the
  // name and not the place in the list, so a tap on the second slot is heard as slot10.
  Many<Button> slots{this, "slots/slot09", {"九", "十"}, [this](int slot) { Hear("slot", slot); }};
  Rows<TestRow> rows{this, "rows", [this](int row) { Hear("row", row); }};
  // Optional, so that a test can destroy this choice while the panel and its widgets live on.
  std::optional<Choice> moreTabs;
  std::string heard;

 private:
  void Hear(const char* what, int value) { heard += fmt::format("{}{} ", what, value); }
};

TEST_F(WidgetTest, HandlersHearThePlayerAndNotThePanel) {
  MyLauncher::Add<TestPanel>("TestPanel", "");
  MyLauncher::Show("TestPanel");
  TestPanel& panel = TestPanel::Instance();
  // Changes made by the program are not reported to the handlers, hence the empty string below.
  panel.lock.Set(true);
  panel.tabs.Choose(1);
  EXPECT_EQ(panel.heard, "");
  // The lock was set, so the tap releases it. tab2 was chosen already and says nothing; tab1 is
  // heard at the first tap but not at the second.
  for (const char* widget : {"lock", "tab2", "tab1", "tab1", "slots/slot10"})
    EXPECT_TRUE(Tap(std::string("Pages/TestPanel/") + widget));
  EXPECT_EQ(panel.heard, "unlock tab0 slot10 ");
  EXPECT_TRUE(panel.tabs[0].IsOn() && !panel.tabs[1].IsOn());
  // The choice is gone after reset, but its buttons remain and can be tapped. A handler left on
  // them would reach into a destroyed object.
  panel.moreTabs.emplace(&panel, std::vector<Choice::Option>{{"tab3", "三"}, {"tab4", "四"}},
                         [] {});
  panel.moreTabs.reset();
  EXPECT_TRUE(Tap("Pages/TestPanel/tab4")) << "nobody listens any more";
}

TEST_F(WidgetTest, AnItemThatCannotBeShownCostsOnlyItsRow) {
  MyLauncher::Add<TestPanel>("TestPanel", "");
  MyLauncher::Show("TestPanel");
  TestPanel& panel = TestPanel::Instance();
  // In the first list the second row stays hidden, in the second list the only one does. The third
  // list shows that a row which failed once is used again.
  for (const std::vector<int>& items : {std::vector{1, 2, 3}, {2}, {4, 5, 6}}) {
    panel.rows.Fill(items, &TestRow::SetInfo);
    for (size_t i = 0; i < 3; ++i)
      EXPECT_EQ(panel.rows[i].Object().IsActive(), i < items.size() && items[i] != 2);
  }
  stage.pointer.Tap("Pages/TestPanel/rows/row");
  EXPECT_EQ(panel.heard, "row0 ");
  // The item 2 occurs in two of the three lists. Both failures are logged under the same path,
  // though they hit different rows.
  EXPECT_EQ(errors,
            std::vector<std::string>(2, "filling of Pages/TestPanel/rows/row: no such item"));
  // A row destroyed from outside must be replaced, and the new one must stand before the second
  // row, not at the end.
  panel.rows[0].Object().Destroy();
  panel.rows.Fill(std::vector{7, 8}, &TestRow::SetInfo);
  Settle();
  EXPECT_LT(panel.rows[0].Object().Index(), panel.rows[1].Object().Index());

  // The first two of the five rows are there at once and two more come with each frame: 2, 4, 5.
  // The last 5 shows that it stops there.
  panel.rows.FillInSteps(std::vector{1, 3, 4, 5, 6}, &TestRow::SetInfo, 2);
  for (const size_t shown : {2, 4, 5, 5}) {
    EXPECT_EQ(panel.rows.Count(), shown);
    stage.Frame(0.01f);
  }
  // One row of this filling is still to come when Fill replaces the list. If it came after all,
  // there would be two rows in the end.
  panel.rows.FillInSteps(std::vector{1, 3, 4}, &TestRow::SetInfo, 2);
  panel.rows.Fill(std::vector{7}, &TestRow::SetInfo);
  Settle();
  EXPECT_EQ(panel.rows.Count(), 1u) << "the rest was given up";
}

// A list of goods. A tap on a row sells one of them.
class Shop final : public SinglePanel<Shop> {
 public:
  // Rows are filled in the order of goods, so a row's index is also the index of what it sells.
  void UpdateShow() override {
    rows.Fill(goods, [](Text& row, const auto& kind) {
      row.Set(fmt::format("{} {}", kind.first, kind.second));
    });
  }
  std::vector<std::pair<std::string, int>> goods{{"sword", 2}, {"bell", 1}, {"fan", 1}};

 private:
  // Selling the last piece erases its kind, and the kinds behind it move up by one row, to where
  // the finger just was.
  void Sell(int row) {
    if (--goods.at(size_t(row)).second == 0) goods.erase(goods.begin() + row);
    UpdateShow();
  }
  Rows<Text> rows{this, "rows", &Shop::Sell};
};

// Five taps on the same spot, 0.12 seconds apart. The first two sell both swords, which brings the
// bell under the finger. The next two come too soon after that and are ignored; the fifth sells
// the bell.
TEST_F(WidgetTest, AHurriedTapIsNotForTheRowThatMovesUp) {
  MyLauncher::Add<Shop>("Shop", "");
  MyLauncher::Show("Shop");
  Settle();
  const Vec2 first = stage.Root().At("Pages/Shop/rows/row").ScreenRect().Center();
  // Whoever goes on tapping wants to sell the next one, too.
  for (const size_t left : {3, 2, 2, 2, 1}) {
    stage.pointer.Press(first);
    stage.pointer.Release();
    stage.Frame(0.12f);
    EXPECT_EQ(Shop::Instance().goods.size(), left);
  }
}

// However a list or a grid is scrolled, the rows in sight show what belongs there.
TEST_F(WidgetTest, ALongListMakesOnlyTheRowsInSight) {
  // The same checks run for a plain column and for a grid of three.
  for (const int columns : {1, 3}) {
    SCOPED_TRACE(columns);
    int filled = 0, tapped = -1;
    struct Panel : Component {};
    SceneObject& object = stage.Root().Make("panel");
    auto& panel = object.Add<Panel>();
    SceneObject& list = object.Make("list");
    // Rows of 40 with gaps of 10 repeat every 50, so ten lines fit into a height of 500. The 50
    // and the 10 in the checks come from here and must change with it.
    list.SetSize({300, 500});
    list.Add<Layout>().Set(
        {columns > 1 ? Layout::Kind::Grid : Layout::Kind::Column, 10, {}, columns});
    auto& view = list.Add<ScrollView>();
    SceneObject& pattern = list.Make("row");
    pattern.SetSize({0, 40});
    pattern.Make("name").Add<Text>();
    // Counts how often a row is filled. The 3 is added because TestRow throws at the number 2,
    // which index 2 would otherwise show.
    const auto fill = [&](TestRow& row, int index) {
      ++filled;
      row.SetInfo(index + 3);
    };
    LongRows<TestRow> rows(
        &panel, "list", fill, [&](int index) { tapped = index; }, columns);

    // Works out from a row's place on the screen, with the scrolled distance added, which item
    // belongs there, and compares that with its text. It then counts the rows that overlap the
    // list.
    const auto check = [&](int count, int firstInSight) {
      stage.Frame(0.1f);
      int seen = 0;
      for (SceneObject* row : list.Children()) {
        if (!row->IsActive()) continue;
        const Rect rect = row->ScreenRect(), sight = list.ScreenRect();
        const int line = static_cast<int>(
            std::lround((sight.Max().y - rect.Max().y + list.Get<Layout>()->Shift().y) / 50));
        // The 1 that is added keeps a left edge that lies a fraction short of its column from
        // being counted to the one before.
        const int column = static_cast<int>((rect.min.x - sight.min.x + 1) * columns / 300);
        EXPECT_EQ(row->Get<TestRow>()->Shown(), std::to_string(line * columns + column + 3));
        seen += rect.Overlaps(sight);
      }
      EXPECT_EQ(seen, std::min(count - firstInSight, 10 * columns));
    };
    rows.SetCount(1000);
    check(1000, 0);
    // A thousand items, but no more objects than thirteen lines need.
    EXPECT_LE(list.Children().size(), 13u * columns);
    view.SetPosition({0, 1});
    // In three columns a thousand items take 334 lines, the last of which holds a single item. The
    // ten lines at the end therefore show 9 * 3 + 1 = 28 items.
    check(1000, 1000 - (columns == 1 ? 10 : 28));
    const int before = filled;
    // A drag by 60 is a little more than one line of 50, so at most two new lines come into sight.
    stage.pointer.Press(list.ScreenRect().Center());
    stage.pointer.Move(list.ScreenRect().Center() - Vec2{0, 60});
    stage.pointer.Release();
    stage.Frame(0.1f);
    EXPECT_LE(filled - before, 2 * columns) << "what stays in sight is not filled again";
    view.ScrollToTop();
    check(1000, 0);
    // 245 above the centre is 5 below the upper edge, thus in the first line. The horizontal
    // middle lies in column 0 of one and in column 1 of three, which is columns / 2.
    stage.pointer.Press(list.ScreenRect().Center() + Vec2{0, 245});
    rows.SetCount(1000);  // fills the rows again while the finger is on one of them
    stage.pointer.Release();
    EXPECT_EQ(tapped, columns / 2);
    // Scrolled to the end first, so that the shorter lists below begin from a position far beyond
    // their own length. The count 0 must leave no row in sight.
    view.ScrollToEnd();
    stage.Frame(0.1f);
    for (const int count : {20, 2, 0, 5}) {
      rows.SetCount(count);
      view.ScrollToTop();
      check(count, 0);
    }
    // Removed at once, because the next round makes another object of the same name.
    object.DestroyNow();
  }
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// Makes a handler that writes its word and its arguments. The types are given explicitly since
// they become the handler's parameters: Note<float> writes "amount50 ", Note<> just the word. The
// string is kept as a pointer and must outlive the handler.
template <class... A>
auto Note(std::string* heard, const char* word) {
  return [=](A... values) {
    *heard += fmt::format("{}{} ", word, fmt::join(std::tuple(values...), ""));
  };
}

// One widget of each kind, on a panel without a template.
class EveryWidget final : public SinglePanel<EveryWidget> {
 public:
  void UpdateShow() override {
    // The text carries a colour and a link, so that marked-up text is on the picture as well.
    news.SetText("欢迎回来，<color=#FF9A03>云舟</color>！今日奇遇：<link=cave>无名洞府</link>");
    seal.SetItem("剑", 5);
    life.Set(620, 1000);
    // The range from 1 to 99 has 50 in its middle, where a tap on the slider lands. Setting 30 is
    // not heard.
    amount.SetRange(1, 99, true);
    amount.Set(30);
    sect.SetOptions({"栖云门", "万佛寺", "百草谷"});
    bag.Fill(std::vector{"丹", "符", "甲", "剑", "鼎", "琴"},
             [](BagCell& cell, const char* name) { cell.Set(name); });
    ranks.SetCount(500);
  }

  // Stands before the widgets, so that it exists when they are built and is destroyed after them.
  std::string heard;

 private:
  struct BagCell final : Component {
    void Set(const char* name) {
      icon.SetItem(name, 3);
      label.SetText("{}", name);
    }
    Image icon{this, "icon"};
    Label label{this, "label"};
  };
  struct RankRow final : Component {
    void Set(int index) { label.SetText("第{}名 · 修士", index + 1); }
    Label label{this, "label"};
  };

  Label news{this, "news"};
  Image seal{this, "head/seal"};
  Bar life{this, "head/life"};
  Slider amount{this, "amount", Note<float>(&heard, "amount")};
  Input name{this, "name", Note<>(&heard, "name"), "请输入道号"};
  Toggle lock{this, "lock", Note<bool>(&heard, "lock"), "锁定"};
  Choice tabs{this, {{"tab1", "背包"}, {"tab2", "仓库"}}, Note<int>(&heard, "tab")};
  Dropdown sect{this, "sect"};
  Many<Button> keys{this, "keys/key01", {"炼丹", "炼器", "制符"}, Note<int>(&heard, "key")};
  Rows<BagCell> bag{this, "bag", Note<int>(&heard, "bag"), 5};
  LongRows<RankRow> ranks{this, "ranks", [](RankRow& row, int index) { row.Set(index); },
                          Note<int>(&heard, "rank")};
};

TEST_F(WidgetTest, EveryKindShowsAndAnswers) {
  MyLauncher::Add<EveryWidget>("EveryWidget", "百宝");
  MyLauncher::Show("EveryWidget");
  Settle();
  // Leaves a picture for the eye; the checks below don't use it.
  stage.SavePicture(testing::TempDir() + "widgets.png");
  const std::string panel = "Pages/EveryWidget/";
  ExpectReadable(*stage.Root().Find("Pages/EveryWidget"));
  for (const char* widget :
       {"amount", "name", "lock", "tab2", "keys/key03", "bag/cell", "ranks/row"})
    EXPECT_TRUE(Tap(panel + widget)) << widget;
  // Tabs and rows are counted from 0, so tab2 is heard as tab1, whereas key03 reports the number
  // in its name. The tap on the input is not heard.
  EXPECT_EQ(EveryWidget::Instance().heard, "amount50 locktrue tab1 key3 bag0 rank0 ");
  stage.pointer.Type("厉飞羽");
  EXPECT_TRUE(errors.empty()) << errors.front();
}

class PagedPanel final : public SinglePanel<PagedPanel> {
 public:
  // The pager picks the part of the list that belongs to the current page and calls this again
  // when a page is turned.
  void UpdateShow() override { rows.Fill(pages.Of(items), &TestRow::SetInfo); }

  std::vector<int> items;
  Rows<TestRow> rows{this, "rows"};
  Pager pages{this, 20, "keys/lastBtn", "keys/pageText", "keys/nextBtn", &PagedPanel::UpdateShow};
};

TEST_F(WidgetTest, PagesAreTurnedUpToTheLastThatHoldsAnItem) {
  MyLauncher::Add<PagedPanel>("PagedPanel", "");
  PagedPanel& panel = PagedPanel::Instance();
  const std::string next = "Pages/PagedPanel/keys/nextBtn", last = "Pages/PagedPanel/keys/lastBtn";
  // Pairs of items and pages, chosen around the limit of 20: a full page opens no second one, a
  // single item more does, and an empty list still has one page.
  for (const auto& [count, pages] : {std::pair{0, 1}, {20, 1}, {21, 2}, {40, 2}, {45, 3}}) {
    SCOPED_TRACE(count);
    panel.items.assign(count, 1);
    panel.pages.ToFirst();
    panel.Show();
    EXPECT_EQ(IsShown(next), pages > 1);
    // The rows of the pages are added up, so an item that is skipped or shown twice between two
    // pages is noticed.
    size_t seen = panel.rows.Count();
    for (int page = 1; page < pages; ++page) {
      EXPECT_TRUE(Tap(next));
      seen += panel.rows.Count();
    }
    EXPECT_EQ(seen, panel.items.size());
  }
  EXPECT_TRUE(Tap(next));
  EXPECT_EQ(panel.rows.Count(), 5u) << "there is none after the last";
  // The third page is open when the list shrinks to 21 items. The panel must fall back to the
  // second page, which then holds one.
  panel.items.resize(21);
  panel.UpdateShow();
  EXPECT_EQ(panel.rows.Count(), 1u) << "the list has shrunk";
  EXPECT_TRUE(Tap(last));
  EXPECT_EQ(panel.rows.Count(), 20u);
}

}  // namespace
