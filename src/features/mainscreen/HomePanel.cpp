#include "features/mainscreen/HomePanel.h"

#include "config/NetManager.h"
#include "config/menpai.h"
#include "config/vip.h"
#include "core/Bootstrap.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "engine/Screen.h"
#include "features/bosses/QiyuPanel.h"
#include "features/cultivation/Portrait.h"
#include "features/guide/YinDaoManager.h"
#include "features/realm/XianJieChangeManager.h"
#include "player/worlds.h"
#include "protocol/operations.h"
#include "rules/films.h"
#include "rules/realms.h"
#include "sdk/AdHelper.h"
#include "ui/screen.h"

namespace {

// Ids in the table huodongData: the festival that changes the background, and the temple fair.
constexpr int festival = 136, templeFair = 130;
constexpr int secondsBetweenBgs = 5, secondsBetweenLeaves = 24;
constexpr float leafSeconds = 9;

// Returns the year in the game's calendar, in which 20 years pass each real day. The years count
// from the day when the game opened on this platform.
int CultivationYear() {
  constexpr int yearSeconds = 86400 / 20;
  const DateTime usualOpening = {2016, 9, 1};
  static const std::map<SeverPlatForm, DateTime> openings = {
      {SeverPlatForm::Iphone, {2016, 12, 1}},
      {SeverPlatForm::Test, {2016, 3, 1}},
      {SeverPlatForm::Android02, {2017, 3, 1}}};
  const auto opening = openings.find(NetManager::severPlatForm);
  const DateTime start = opening == openings.end() ? usualOpening : opening->second;
  const int64_t now = Main::_instance ? Main::_instance->GetGameServerTimeDateTime().Seconds() : 0;
  return static_cast<int>(std::max<int64_t>(now - start.Seconds(), 0) / yearSeconds);
}

bool HasAscended() {
  return Player().jingjieLevel > lastMortalRealm;
}

bool IsReviewedByStore() {
  return Player().CheckAppStoreShenhe();
}

// Returns whether this version of the game rewards the player for watching advertising films.
bool HasFilms() {
  return Bootstrap::admode == ADSDKMODE::ADTessal && AdHelper::adEnable;
}

}  // namespace

void huabanTiemUI::SetInfo(bool bStart) {
  age = 0;
  Object().SetActive(bStart);
}

// Moves the drifting leaf down and to the left, as in a changing wind.
void huabanTiemUI::OnFrame(float seconds) {
  age += seconds;
  if (age > leafSeconds) return SetInfo(false);
  huaban.SetPicture(fmt::format("leaf {}", static_cast<int>(age * 4) % 8));
  huaban.Object().SetPosition(
      {-78 * age - 26 * std::sin(age * 1.7f), -52 * age + 15 * std::sin(age * 2.9f)});
}

// Connects the buttons of the main page with their handlers.
void HomePanel::OnCreate() {
  // Lets a tutorial point at the button, and calls onClick after a tap, if the button is unlocked.
  const auto guide = [this](YinDaoBtnName key, const Button& button, void (HomePanel::*onClick)()) {
    YinDaoManager::AddYingDaoBtn(key, button, {this, onClick});
  };
  guide(YinDaoBtnName::LianHua, lianQiBtn, &HomePanel::OnLianQiBtnClick);
  guide(YinDaoBtnName::FangShi, fangshiBtn, &HomePanel::OnFangshiBtnClick);
  guide(YinDaoBtnName::FuBen, fubenBtn, &HomePanel::OnFubenBtnClick);
  guide(YinDaoBtnName::TiaoZhan, tiaozhanBtn, &HomePanel::OnTiaozhanBtnClick);
  guide(YinDaoBtnName::DongFu, xiulianBtn, &HomePanel::OnXiulianBtnClick);
  guide(YinDaoBtnName::MenPai, menpaiBtn, &HomePanel::OnMenpaiBtnClick);
  guide(YinDaoBtnName::SheJiao, doufaBtn, &HomePanel::OnDoufaBtnClick);
  guide(YinDaoBtnName::DuJie, dramaBtn, &HomePanel::OnDramaBtnClick);
  Notifier::Reg(PlayerChange::Title, {this, &HomePanel::UpdateShowHuiyuan});
  heroHeight = hero.Object().GetPlacement().position.y;
  SpreadRoundButtons();
  // While an app store reviews the game, the pages for events and for new players are hidden.
  huodongBtn.SetActive(!IsReviewedByStore());
  MengXinBtn.SetActive(!IsReviewedByStore());
}

// Moves the round buttons in the columns at both sides further apart on tall screens, and a little
// closer together on the lowest ones, where the roof begins right below them.
void HomePanel::SpreadRoundButtons() {
  constexpr float leastApart = 0.985f, mostApart = 1.3f;
  const float apart =
      std::min(leastApart * MyUiManger::HeightOfPage(Object()) / Screen::leastHeight, mostApart);
  const float highest = qiandaoBtn.Object().GetPlacement().position.y;
  for (const Button* button : {&libaoBtn, &treasureBtn, &tianshuBtn, &miaohuiBtn, &MengXinBtn,
                               &shipinBtn, &biluofuBtn, &pixiuBtn, &huiyuanBtn}) {
    const Vec2 place = button->Object().GetPlacement().position;
    button->Object().SetPosition({place.x, highest + (place.y - highest) * apart});
  }
}

// Lets the player's flying sword rise and sink gently.
void HomePanel::OnFrame(float seconds) {
  constexpr float most = 6, wavesPerSecond = 0.22f, fullTurn = 6.2832f;
  hoverSeconds += seconds;
  const float height = most * std::sin(hoverSeconds * wavesPerSecond * fullTurn);
  hero.Object().SetPosition({hero.Object().GetPlacement().position.x, heroHeight + height});
}

void HomePanel::Show() {
  bADBtnShow = !Bootstrap::bZelphu && AdHelper::IsStoneAdReady();
  UpdateShowHuiyuan();
  onUpdateBg();
  leaf->SetInfo(/*bStart=*/true);
  SinglePanel::Show();
}

// Shows the buttons that fit the player's state. While an app store reviews the game, some differ.
void HomePanel::UpdateShow() {
  hero.SetPicture("rider " + Portrait::LooksOfPlayer());
  timeText.SetText("修真纪元{}年", CultivationYear());
  const bool offersFilm = HasFilms() && bADBtnShow && Player().rewardViewMediaTimes < filmsADay;
  shipinBtn.SetActive(offersFilm && !IsReviewedByStore());
  // While no film is offered, this button is shown instead.
  biluofuBtn.SetActive(!offersFilm && !IsReviewedByStore());
  // This button leads to the palace of an immortal or, during a review, to the story.
  dramaBtn.SetReady(HasAscended() || IsReviewedByStore());
}

// Shows the player's rank as a supporter, and the gown that belongs to it.
void HomePanel::UpdateShowHuiyuan() {
  const VipData* row = Tables().vipData.Find(Player().vipLevel);
  huiyuanText.SetText(row ? row->name : "");
  huiyuanBtn.Object().Get<Picture>()->SetName("roundel " + (row ? row->name : "特权"));
}

// From time to time, updates the background and lets a leaf fall. Also looks for advertising films.
void HomePanel::OnSecond() {
  if (++secondsSinceBg >= secondsBetweenBgs) onUpdateBg();  // which resets the count
  if (++secondsSinceLeaf >= secondsBetweenLeaves) {
    secondsSinceLeaf = 0;
    leaf->SetInfo(/*bStart=*/true);
  }
  if (!HasFilms()) return;
  bADBtnShow = AdHelper::IsStoneAdReady();
  UpdateShow();
}

// During the festival, the page has another background and a button for the temple fair. Immortals
// don't see them, because the festival is only held in the mortal world.
void HomePanel::onUpdateBg() {
  secondsSinceBg = 0;
  constexpr int open = 0;
  const bool isFestival =
      !IsInImmortalWorld() && ToolManager::GetHuoDongStartEndStateIndex(festival) == open;
  xinnianBg.SetActive(isFestival);
  miaohuiBtn.SetActive(isFestival);
  normBg.SetActive(!isFestival);
}

// The button of the palace. While an app store reviews the game, it leads to the story instead.
void HomePanel::OnDramaBtnClick() {
  if (IsReviewedByStore()) return PagesAbove::Open("DramaListPanel");
  const bool hasPalace = Player().XianJieStep >= 1;
  if (hasPalace) return MyLauncher::BaseCreatorShow("JianZaoPanel", /*isOwn=*/true);
  if (!HasAscended() || !XianJieChangeManager::_instance)
    return MessageManger::Show("成仙后方开放道场！");
  // In this story, the new immortal founds his palace. He may have missed it when he ascended.
  XianJieChangeManager::_instance->TellStory();
}

void HomePanel::OnMenpaiBtnClick() {
  const int sect = Player().menpaiId;
  if (sect < 1) return PagesAbove::Open("NewMenpaiListPanel");
  const MenpaiData* row = Tables().menpaiData.Find(sect);
  PagesAbove::Open("menpaiChangJingPanel", row ? row->name : "门派");
}

// Takes the player to the temple fair, which is a world of its own, if it is open now.
void HomePanel::OnmiaohuiBtnClick() {
  constexpr int fairWorld = 7;
  if (IsInImmortalWorld()) return MessageManger::Show("只有在人间可以参加庙会活动！");
  ToolManager::HuoDongReturnVerify(ToolManager::GetHuoDongStartEndStateIndex(templeFair), [] {
    Model().CTosCastleNpcOP(PeopleOp::ChangeWorld, {PeopleOp::ferryman, fairWorld}, {});
  });
}

// Opens the battle pass. Its button shows a pixiu, a mythical beast.
void HomePanel::OnPixiuBtnClick() {
  PagesAbove::Open("QiyuPanel");
  QiyuPanel::Instance().OpenZhanLing();
}

void HomePanel::onTianShuClick() {
  if (IsInImmortalWorld()) return MessageManger::Show("只有在人间可以参加天书奇谈活动！");
  MyLauncher::BaseCreatorShow("TianShuQiTanPanel");
}
