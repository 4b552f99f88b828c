/*
 * Builds a hub of eleven pages, each with its own menu button, and opens the first one whenever
 * the panel is shown. Pages are addressed by their position in the constructor's list, counted
 * from 0, not by the number in the button's name: Button10 is page 6. A new or moved entry
 * therefore shifts the numbers used in NameButtons and in the header's methods.
 */
#include "features/bosses/QiyuPanel.h"

#include "config/calendar.h"
#include "rules/moonpalace.h"
#include "rules/shops.h"
#include "ui/screen.h"

namespace {

std::string Key(int number) {
  return fmt::format("menuBtnBg/list/Viewport/Content/Button{:02}", number);
}

const std::string entries = "ListBg";

}  // namespace

QiyuPanel::QiyuPanel()
    : pages(this, "content",
            {{Key(4), "膜拜", "MobaiPanel", entries},
             {Key(5), "答题", "DatiPanel", entries},
             {Key(7), "首领", "SelfBossPanel", entries},
             {Key(8), "天机", "RanshaoJindanPanel", entries},
             {Key(9), "兑换", "DuihuanPanel", entries},
             {Key(11), "主宰", "ZhuzaiPanel", entries},
             {Key(10), "月宫", "YueGongPanel", entries},
             {Key(12), "许愿树", "XuYuanShuPanel", entries,
              [] { Model().CTosGetXuYuanShuMainInfo(); }},
             {Key(13), "宝库", "TianDiBaoKuPanel", entries},
             {Key(14), "古卷", "ZhanLingPanel", "zhanlingBg"},
             {Key(15), "七宗罪", "QiZongZuiPanel", entries}}) {}

void QiyuPanel::Show() {
  Panel::Show();
  NameButtons();
  // This replaces a page chosen before Show.
  pages.Choose(0);
}

// Takes the names of two buttons from the table of activities, because the names can change there.
void QiyuPanel::NameButtons() {
  // Without a row, the button keeps its present text.
  if (const HuoDongData* row = Tables().huodongdata.Find(monthlyExchange))
    pages.ButtonOf(4).SetText(row->name);
  if (const HuoDongData* row = Tables().huodongdata.Find(moonPalace);
      row && row->strParams.size() > 1)
    pages.ButtonOf(6).SetText(row->strParams[0]);
}
