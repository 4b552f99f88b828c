#include "features/welfare/LibaoPanel.h"

#include "config/vip.h"
#include "core/Bootstrap.h"
#include "core/Main.h"
#include "features/welfare/chests.h"
#include "features/welfare/welfare.h"
#include "protocol/enums.h"
#include "ui/screen.h"

namespace {

bool IsWeekend() {
  if (!Main::_instance) return false;
  const int day = Main::_instance->GetGameServerTimeDateTime().DayOfWeek();
  return day == 0 || day == 6;
}

bool HasFirstRechargeGift() {
  const GetTreasure* chest = Tables().getTreasure.Find(firstRechargeChest);
  return chest && StateOf(*chest) != ChestState::Claimed;
}

// Pages that could look like gambling are hidden while an app store reviews the game.
enum InReview { Stays, Hidden };

struct Entry {
  int number;
  const char *caption, *panel, *ground;
  InReview inReview = Stays;
  bool (*isOpen)() = nullptr;
  void (*ask)() = nullptr;       // requests the data of the page before it opens
  bool (*hasGifts)() = nullptr;  // without gifts, the page is hidden
};
const Entry entries[] = {
    {1, "登录", "shop01", "listBg"},
    {2, "等级", "shop02", "listBg"},
    {20, "首充", "shouchongPanel", "listBg", Stays, nullptr, nullptr, HasFirstRechargeGift},
    {4, "日充", "meiriChongzhi", "listBg"},
    {5, "累充", "shopleijizanzhu", "listBg"},
    {18, "无限", "WuxianLeiChongPanel", "tianshuBg", Hidden},
    {21, "月充", "YueDuLeiChong200Panel", "listBg"},
    {3, "月卡", "YueKaPanel", "listBg"},
    {16, "仙缘", "XianYuanKaPanel", "xianyuanBg", Hidden},
    {17, "周末", "ZhouMoLiBaoPanel", "", Hidden, IsWeekend},
    {13, "特惠", "HuoDongZhuanXiangPanel", "huodonglibaoBg", Hidden},
    {14, "节日", "GuoQinHuoDongPanel", "listBg", Stays, IsFestivalOn},
    {6, "转盘", "LingShiZhuanpanPanel", "listBg", Hidden},
    {7, "灵签", "GuanyingLingqianPanel", "guanyinBg"},
    {10, "分享", "MeiriFenxiangPanel", "listBg", Hidden, [] { return !Bootstrap::bZelphu; }},
    {8, "重来", "QinghaoChonglaiChongzhiPanel", "listBg", Hidden, nullptr,
     [] { Model().CTosUpdateQingHaoLingShiInfo(); }},
    {9, "转移", "ZanZhuZhuanyiPanel", "listBg", Stays, nullptr, nullptr,
     [] { return Player().zhuanyiedu > 0; }}};

std::vector<Hub::Page> Pages() {
  std::vector<Hub::Page> pages;
  for (const Entry& entry : entries)
    pages.push_back({fmt::format("menuBtnBg/list/Viewport/Content/Button{:02}", entry.number),
                     entry.caption, entry.panel, entry.ground, entry.ask});
  return pages;
}

bool IsOpen(const Entry& entry) {
  return MyLauncher::Find(entry.panel) && (!entry.isOpen || entry.isOpen()) &&
         (entry.inReview == Stays || !Player().CheckAppStoreShenhe());
}

bool HasGifts(const Entry& entry) {
  return !entry.hasGifts || entry.hasGifts();
}

}  // namespace

LibaoPanel::LibaoPanel() : pages(this, "content", Pages()) {}

void LibaoPanel::OnCreate() {
  UpdateOn({GameServerMessage::VQPROPTYPE_ZHUANYIJIFEN, PlayerChange::Chests});
}

void LibaoPanel::Show() {
  SinglePanel::Show();
  pages.Choose(0);
  UpdateShow();  // hides the page that was open the last time, if it has no gifts left
}

// Shows a button for each page that is available now. If the open page no longer is, opens the
// first one (gifts for login days), which always is. But the player stays on a page from which he
// has just claimed the last gift.
void LibaoPanel::UpdateShow() {
  for (int i = 0; i < std::ssize(entries); ++i) {
    const Toggle& button = pages.ButtonOf(i);
    const bool wasOpen = button.IsActive(), isOpen = IsOpen(entries[i]);
    const bool isChosen = pages.Chosen() == i;
    button.SetActive(isOpen && (isChosen || HasGifts(entries[i])));
    if (wasOpen && !isOpen && isChosen) pages.Choose(0);
  }
}

void LibaoPanel::Open(const std::string& page) {
  const auto entry = std::ranges::find(entries, page, &Entry::panel);
  if (entry != std::end(entries) && MyLauncher::Find(page))
    pages.Choose(static_cast<int>(entry - entries));
}

void RegisterWelfareHub() {
  MyLauncher::Add<LibaoPanel>("LibaoPanel", "礼包");
}
