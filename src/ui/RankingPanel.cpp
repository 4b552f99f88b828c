#include "ui/RankingPanel.h"

#include "config/boss.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "ui/screen.h"

namespace {

constexpr int lastFloorRanking = 100;

bool HasMedal(int place) {
  return place >= 1 && place <= 3;
}

// Returns how much higher than others the row for a place is.
float AdditionalHeightOf(int place) {
  return place == 1 ? 36 : HasMedal(place) ? 20 : 0;
}

std::string NameOf(const PaihangItem& item, int type) {
  const std::string name = PlainText(item.name);
  if (type == Ranking::withinSect || type > lastFloorRanking) return name;
  if (type > 0) return fmt::format("{}级{}", item.lv, name);
  return TextManager::SetColor(fmt::format("s{}.", item.serverID), ColorMySelf::Green) + name;
}

}  // namespace

// Returns the reward that a player gets for a rank, or 无 (none).
std::string RankRewardOf(int type, int pos) {
  const RankRewardAllData* rewards =
      type == Ranking::withoutRewards ? nullptr : Tables().rankReward.Find(type);
  if (!rewards) return "无";  // nobody gets a reward in this ranking
  for (const auto [first, band] : rewards->rankRewardData)
    if (band->rankMin <= pos && pos <= band->rankMax) return band->desc;
  return "无奖励";
}

void RankRow::ShowGround(int place) {
  ground.SetPicture(HasMedal(place) ? fmt::format("rank-row {}", place) : "sheet");
}

void RankRow::ShowPlace(int place, Image& sign, Label& number) {
  ShowGround(place);
  const bool hasPicture = HasMedal(place);
  sign.SetPicture(hasPicture ? fmt::format("rank {}", place) : "medallion");
  sign.Object().SetScale(hasPicture ? 1.15f : 1);
  number.SetText(hasPicture ? "" : std::to_string(place));
}

// Shows a player with the floors of a tower that he has climbed, or with a value in `unit`.
void TiaoZhanPaiMingItemUI::SetInfo(const PaihangItem& item, int type, const std::string& unit) {
  const bool isFloor = type > 0 && type <= lastFloorRanking;
  uid = item.uid;
  const bool hasPicture = HasMedal(item.pos);
  ShowGround(item.pos);
  Object().Arrange(
      [&](Placement& row) { row.size.y = usualHeight + AdditionalHeightOf(item.pos); });
  posBg.SetActive(!hasPicture);
  posSpecialBg.SetActive(hasPicture);
  if (hasPicture) posSpecialBg.SetPicture(fmt::format("rank {}", item.pos));
  posText.SetText("{}", item.pos);
  nameText.SetText(NameOf(item, type));
  datatext.SetText(ToolManager::NumShow(item.data) + (isFloor ? "层" : unit));
  const bool hasRewards = type != Ranking::withoutRewards && Tables().rankReward.Find(type);
  reward.SetActive(hasRewards);
  rewardText.SetText(hasRewards ? RankRewardOf(type, item.pos) : "");
  chakanBtn.SetActive(hasRewards);
}

void TiaoZhanPaiMingItemUI::OnChakanBtnClick() {
  constexpr int profile = 1;
  Model().CTosViewOtherInfo(uid, profile, /*friendID=*/0);
}

int RankingPanel::PlaceOf(int actorID, const std::vector<PaihangItem>& places) {
  int place = notRanked;
  for (const PaihangItem& item : places)
    if (item.uid == actorID) place = item.pos;
  return place;
}

// Sets the list. `own` is the result of the logged-in player as a text, such as 伤害：12万.
void RankingPanel::SetRanks(std::vector<PaihangItem> places, int type, int ownPlace,
                            std::string own) {
  listData = std::move(places);
  rankType = type;
  myPlace.SetText("我的排名：" + (ownPlace < notRanked ? std::to_string(ownPlace) : "榜上无名"));
  myValue.SetText(std::move(own));
  if (!staysOnPage) pages.ToFirst();
  listGo.ScrollToTop();
}

void RankingPanel::OnTurn() {
  listGo.ScrollToTop();
  UpdateShow();
}

void RankingPanel::UpdateShow() {
  listGo.Fill(pages.Of(listData), [this](TiaoZhanPaiMingItemUI& row, const PaihangItem& item) {
    row.SetInfo(item, rankType, unit);
  });
  none.SetActive(listData.empty());
}
