// Blessed lands (dongtian) have spirit eyes (lingyan), where players gain cultivation every hour.

#include "config/home.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/combat/Fights.h"
#include "features/contests/contests.h"
#include "features/palace/grounds.h"
#include "features/palace/palace.h"
#include "player/CharacterData.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "ui/BaseUI.h"
#include "ui/CatchesUp.h"
#include "ui/MyLauncher.h"
#include "ui/Rows.h"
#include "ui/screen.h"

using namespace GameServerMessage;
using namespace EyeOp;

namespace {

using Holder = Shared<FuDiInfo>;

constexpr int secondsPerYear = 3600, levels = 4;

// All fights for a post or a place are of this kind, which is named after the posts in a sect.
constexpr CombatManner fightForEye = CombatManner::MenpaiDiweiPk;

const DongTianData* LandOf(int eye) {
  const LingYanData* row = Tables().lingYanData.Find(eye);
  return row ? Tables().dongTianData.Find(row->_dongTianId) : nullptr;
}

// Returns data about this player's stay at his spirit eye, or nullptr if he has none.
Holder OwnStay() {
  const auto& player = Player();
  if (player.lingyanID == 0) return {};
  FuDiInfo own{.actorID = player.actorID,
               .name = player.playerName,
               .startTime = player.lingyanTime,
               .weekLeftTime = player.lingyanWeekLeftTime,
               .fudiId = player.lingyanID,
               .jingJie = player.jingjieLevel,
               .menpaiID = player.menpaiId};
  if (player.character01) own.lv = player.character01->lv;
  return std::make_shared<FuDiInfo>(own);
}

// Returns the players who occupy spirit eyes of this land. Whether this player is among them is
// told by his own data, because the list from the server may be older.
std::vector<Holder> HoldersIn(const DongTianData& land) {
  std::vector<Holder> holders;
  for (const Holder& holder : Player().fudiInfos)
    if (holder->actorID != Player().actorID && LandOf(holder->fudiId) == &land)
      holders.push_back(holder);
  if (const Holder own = OwnStay(); own && LandOf(own->fudiId) == &land) holders.push_back(own);
  return holders;
}

void FinishStay() {
  const int eye = Player().lingyanID;
  if (const DongTianData* land = LandOf(eye))
    Model().CTosFuDiOP(land->_id, Finish, {eye}).ShowMask();
}

// A spirit eye. `holder` is nullptr if nobody occupies it.
struct Place {
  const LingYanData* eye = nullptr;
  Holder holder;
};

// --- The page of a blessed land ---

class LingYanItemUI final : public Component {
 public:
  void SetInfo(const Place& place) {
    img.SetActive(place.holder != nullptr);
    text.SetText(place.holder ? PlayerName(place.holder->name) : place.eye->_name);
    icon.SetPicture(fmt::format("spring {}", place.eye->_lv));
  }

 private:
  Image icon{this, "icon"};
  Image img{this, "taken"};
  Label text{this, "text"};
};

// The page of a blessed land, with its spirit eyes and the players who occupy them.
class DongTianPanel final : public BaseUI, public CatchesUp {
  void OnCreate() override {
    UpdateOn({PropCouple::lingyanID, PropCouple::lingyanTime, PropCouple::lingyanWeekLeftTime});
  }
  void OnShow(Any land, Any, Args) override {
    dongtianId = Param<int>(land, dongtianId);
    UpdateShow();
  }
  void OnUpdateShow(Any, Args) override;
  // After a reconnect and on a new day, requests again who occupies the spirit eyes.
  void CatchUp() override { Model().CTosUpdateDongTianInfos(dongtianId).ShowMask(); }
  void ShowEyes(const DongTianData& land);
  void ShowOwn(const DongTianData& land);
  template <int level>
  void OnEyeClick(int index) {
    const Place& place = places[level - 1].at(size_t(index));
    MyLauncher::BaseCreatorShow("LingYanInfoPanel", place.holder, place.eye);
  }
  void OnGoBtnClick() {
    if (const DongTianData* land = LandOf(Player().lingyanID))
      Model().CTosUpdateDongTianInfos(land->_id).ShowMask().Then(
          {this, [this, id = land->_id] { Show(id); }});
  }

  Label name{this, "#name"};
  Label jingJie{this, "info/jingJie"};
  Label count{this, "info/count"};
  Label oneText{this, "info/#oneText"};
  Rows<LingYanItemUI> FourList{this, "four", &DongTianPanel::OnEyeClick<4>, 4};
  Rows<LingYanItemUI> ThreeList{this, "three", &DongTianPanel::OnEyeClick<3>, 4};
  Rows<LingYanItemUI> TwoList{this, "two", &DongTianPanel::OnEyeClick<2>, 6};
  Rows<LingYanItemUI> OneList{this, "one", &DongTianPanel::OnEyeClick<1>, 4};
  Label myLingYan{this, "own/myLingYan"};
  Button goBtn{this, "own/goBtn", &DongTianPanel::OnGoBtnClick, "前往"};
  Button forceRewardBtn{this, "own/forceRewardBtn", [] { FinishStay(); }, "结束修行"};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};

  int dongtianId = 1;
  std::array<std::vector<Place>, levels> places;
};

// Shows a blessed land. Its spirit eyes (灵眼) are places where players practise.
void DongTianPanel::OnUpdateShow(Any, Args) {
  const DongTianData* land = Tables().dongTianData.Find(dongtianId);
  if (!land) return;
  name.SetText(land->_name);
  count.SetText("当前人数:{}", HoldersIn(*land).size());
  jingJie.SetText("境界：{}-{}", ToolManager::RealmName(land->_minJingJieLv),
                  ToolManager::RealmName(land->_maxJingJieLV));
  ShowEyes(*land);
  ShowOwn(*land);
}

// Lists the land's spirit eyes by their level: all that are occupied, but free ones only among the
// first `_num` of their level. The text counts all eyes, also those that aren't listed.
void DongTianPanel::ShowEyes(const DongTianData& land) {
  constexpr int unlimited = -1;
  const std::vector<Holder> holders = HoldersIn(land);
  const int firstEye = land._ids.at(0), lastEye = land._ids.at(1);
  std::array<int, levels> all{}, occupied{};
  for (auto& list : places) list.clear();
  for (int id = firstEye; id <= lastEye; ++id) {
    const LingYanData* eye = Tables().lingYanData.Find(id);
    if (!eye || eye->_lv < 1 || eye->_lv > levels) continue;
    const size_t level = size_t(eye->_lv) - 1;
    const auto found = std::ranges::find(holders, id, &FuDiInfo::fudiId);
    const Holder holder = found == holders.end() ? nullptr : *found;
    ++all[level];
    if (holder) ++occupied[level];
    const bool isAmongFirst = eye->_num == unlimited || all[level] <= eye->_num;
    if (holder || isAmongFirst) places[level].push_back({eye, holder});
  }
  OneList.Fill(places[0], &LingYanItemUI::SetInfo);
  TwoList.Fill(places[1], &LingYanItemUI::SetInfo);
  ThreeList.Fill(places[2], &LingYanItemUI::SetInfo);
  FourList.Fill(places[3], &LingYanItemUI::SetInfo);
  oneText.SetText("1级灵眼：{}/{}    2级灵眼:{}/{}\n3级灵眼:{}/{}    4级灵眼:{}/{}", occupied[0],
                  all[0], occupied[1], all[1], occupied[2], all[2], occupied[3], all[3]);
}

// Shows in which land the player occupies a spirit eye (灵眼), a place to practise.
void DongTianPanel::ShowOwn(const DongTianData& land) {
  const DongTianData* own = LandOf(Player().lingyanID);
  myLingYan.SetText("我的灵眼：" +
                    (own ? TextManager::SetColor(own->_name, ColorMySelf::Battle_Pink)
                         : TextManager::SetColor("无", ColorMySelf::Dark)));
  goBtn.SetActive(own && own != &land);
  forceRewardBtn.SetActive(own == &land);
}

// --- The details window of a spirit eye ---

class LingYanInfoPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PropCouple::lingyanID, PropCouple::lingyanWeekLeftTime}); }
  void OnShow(Any holder, Any eye, Args) override {
    fuDiInfo = Param<Holder>(holder);
    data = Param<const LingYanData*>(eye);
    UpdateShow();
  }
  void OnSecond() override { UpdateShow(); }
  void OnUpdateShow(Any, Args) override;
  void ShowFree();
  void ShowHeld();
  std::string OwnYield() const;
  std::string WhyNoStay() const;  // why the player can't occupy this spirit eye, or ""
  void OnAtkBtnClick();
  void OnChakanBtnClick() {
    if (fuDiInfo) Model().CTosViewOtherInfo(fuDiInfo->actorID, 1, 0);
  }

  Label lingYanName{this, "#lingyanName"};
  Image lingyanImg{this, "#lingyanImg"};
  Label name{this, "baseInfo/#name"};
  Label lv{this, "baseInfo/#lv"};
  Label playerName{this, "baseInfo/#playerName"};
  Label reward{this, "baseInfo/#reward"};
  Label time{this, "baseInfo/#time"};
  Label desc{this, "#desc"};
  Button atkBtn{this, "keys/#atkBtn", &LingYanInfoPanel::OnAtkBtnClick, "入驻",
                &LingYanInfoPanel::WhyNoStay};
  Button chakanBtn{this, "keys/#chakanBtn", &LingYanInfoPanel::OnChakanBtnClick, "查看"};
  Button RewardBtn{this, "keys/#rewardBtn", [] { FinishStay(); }, "结束修行"};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};

  Holder fuDiInfo;
  const LingYanData* data = nullptr;
};

// Describes a spirit eye (灵眼), where one player at a time can practise.
void LingYanInfoPanel::OnUpdateShow(Any, Args) {
  if (!data) return;
  // The player may have occupied this spirit eye after the window was opened.
  if (Player().lingyanID == data->_id) fuDiInfo = OwnStay();
  const int quality = data->_lv + 1;  // level 1 is shown in blue, the colour of quality 2
  lingYanName.SetText(TextManager::SetQualityColor(data->_name, quality));
  lingyanImg.SetPicture(fmt::format("spring {}", data->_lv));
  name.SetText("修为单产：" +
               TextManager::SetColor(fmt::format("{}/年", data->_xiuwei), ColorMySelf::Blue));
  lv.SetText("灵眼等级：" + TextManager::SetQualityColor(fmt::format("{}级", data->_lv), quality));
  desc.SetText(data->_desc);
  const bool isOwn = fuDiInfo && fuDiInfo->actorID == Player().actorID;
  atkBtn.SetActive(!isOwn);
  atkBtn.SetText(fuDiInfo ? "挑战" : "入驻");
  chakanBtn.SetActive(fuDiInfo && !isOwn);
  RewardBtn.SetActive(isOwn);
  if (fuDiInfo)
    ShowHeld();
  else
    ShowFree();
}

void LingYanInfoPanel::ShowFree() {
  const std::string none = TextManager::SetColor("无", ColorMySelf::Dark);
  const std::string left = ToolManager::GetCommonTimeStateStrs(Player().lingyanWeekLeftTime);
  playerName.SetText("占领玩家：" + none);
  reward.SetText("累计收益：" + none);
  time.SetText("我此周剩余时间：" + (left.empty() ? "0" : left));
}

// Shows who occupies the spirit eye. A player can practise there only for a limited time each week.
void LingYanInfoPanel::ShowHeld() {
  const FuDiInfo& info = *fuDiInfo;
  playerName.SetText("占领玩家：" +
                     TextManager::SetColor(PlayerName(info.name), ColorMySelf::Green));
  const int elapsed = std::max(0, Main::_instance->GetCurrentTime() - info.startTime);
  const std::string left =
      ToolManager::GetCommonTimeStateStrs(std::max(0, info.weekLeftTime - elapsed));
  time.SetText("该玩家此周剩余时间：" + (left.empty() ? "0" : left));
  if (info.actorID == Player().actorID) {
    reward.SetText("累计收益：" + TextManager::SetColor(OwnYield(), ColorMySelf::Battle_Pink));
    return;
  }
  const char* limit = info.weekLeftTime < elapsed ? "（修炼上限）" : "";
  const std::string years = fmt::format("{:.2f}年{}", float(elapsed) / secondsPerYear, limit);
  reward.SetText("修炼时间：" + TextManager::SetColor(years, ColorMySelf::Battle_Yellow));
}

std::string LingYanInfoPanel::OwnYield() const {
  const int elapsed = std::max(0, Main::_instance->GetCurrentTime() - fuDiInfo->startTime);
  const bool isOver = fuDiInfo->weekLeftTime < elapsed;
  const float years = float(isOver ? fuDiInfo->weekLeftTime : elapsed) / secondsPerYear;
  return fmt::format("{:.7g}点修为{}", years * float(data->_xiuwei), isOver ? "（修炼上限）" : "");
}

// Returns why the player can't occupy this spirit eye (灵眼), or an empty text.
std::string LingYanInfoPanel::WhyNoStay() const {
  const DongTianData* land = data ? LandOf(data->_id) : nullptr;
  if (!land) return "";  // a tap does nothing then
  const int realm = Player().jingjieLevel;
  if (realm < land->_minJingJieLv || realm > land->_maxJingJieLV)
    return fmt::format("仅限{}-{}进入", ToolManager::RealmName(land->_minJingJieLv),
                       ToolManager::RealmName(land->_maxJingJieLV));
  if (Player().lingyanID != 0) return "当前已有灵眼";
  return Player().lingyanWeekLeftTime <= 0 ? "剩余时间不足，无法入驻" : "";
}

// Occupies the spirit eye. If another player holds it, the server lets the two fight for it.
void LingYanInfoPanel::OnAtkBtnClick() {
  const DongTianData* land = data ? LandOf(data->_id) : nullptr;
  if (!land) return;
  if (fuDiInfo &&
      !Fights::Start({.manner = fightForEye, .text = "准备争夺灵眼", .opponent = fuDiInfo->name}))
    return;
  Model().CTosFuDiOP(land->_id, Settle, {data->_id}).ShowMask();
  Hide();
}

}  // namespace

void VisitBlessedLand(int land) {
  Model().CTosUpdateDongTianInfos(land).Then(
      {&Model(), [land] { MyLauncher::BaseCreatorShow("DongTianPanel", land); }});
}

void LogicModel::STocUpdateDongTianInfos(const TocUpdateDongTianInfos& reply) {
  auto& known = PlayerInfoForSocket::_instance->fudiInfos;
  known.clear();
  for (const FuDiInfo& info : reply.infos) known.push_back(std::make_shared<FuDiInfo>(info));
  if (MyLauncher::isShow("DongTianPanel")) MyLauncher::BaseUpdateShow("DongTianPanel");
}

// The player has tried to occupy a spirit eye, or has finished his practice there.
void LogicModel::STocFuDiOP(const TocFuDiOP& reply) {
  if (!reply.isSuccess) return MessageManger::Show("操作错误");
  if (reply.type == Settle && reply.fightInfos) {
    MessageManger::Show(reply.fightInfos->IsSuccess ? "占领成功" : "自取其辱，挑战失败！");
    // The fight closes the land's page, which gets a new list when it is opened again.
    return WatchContest(fightForEye, *reply.fightInfos);
  }
  if (reply.type == Finish) {
    MessageManger::Show("修行完毕");
    MessageManger::Show(fmt::format("获得修为{}", reply.xiuwei));
    MyLauncher::HideUi("LingYanInfoPanel");
  }
  // The list of the land's holders has changed, so the open page needs a new one.
  if (MyLauncher::isShow("DongTianPanel")) CTosUpdateDongTianInfos(reply.id);
}

void RegisterBlessedLand() {
  MyLauncher::Add<DongTianPanel>("DongTianPanel", "洞天福地");
  MyLauncher::Add<LingYanInfoPanel>("LingYanInfoPanel", "灵眼");
}
