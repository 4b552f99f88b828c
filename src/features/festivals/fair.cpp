#include "features/festivals/fair.h"

#include "config/calendar.h"
#include "core/ToolManager.h"
#include "features/festivals/festivals.h"
#include "net/Answers.h"
#include "protocol/treasure.h"
#include "rules/goods.h"
#include "ui/MyLauncher.h"
#include "ui/RankingPanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel for a ranking of the temple fair, for example of solved riddles.
class FairRankingPanel final : public RankingPanel {
 public:
  void Set(const FairRanking& kind, const std::vector<MiaoHuiPaiHangBangInfo>& infos) {
    std::vector<PaihangItem> places;
    int ownRank = 0;
    for (const MiaoHuiPaiHangBangInfo& info : infos) {
      places.push_back({.pos = info.index,
                        .uid = info.actorID,
                        .name = info.name,
                        .serverID = ToolManager::GetServerID(info.actorKey),
                        .data = info.value});
      if (info.actorKey == Player().actorKey() && info.index > 0) ownRank = info.index;
    }
    unit = kind.unit;
    staysOnPage = true;  // whoever opens the ranking again sees the page that he has left
    SetTitle(kind.title);
    SetRanks(std::move(places), Ranking::withoutRewards, notRanked, /*own=*/"");
    // SetRanks only shows the player's own rank among the first 100. Here any rank is shown.
    if (ownRank > 0) myPlace.SetText("我的排名：{}", ownRank);
    myLine.SetActive(kind.isContest);
  }

 private:
  Group myLine{this, "myPaimingTextBg"};
  Label myPlace{this, "myPaimingTextBg/Text"};
};

}  // namespace

bool HasTicket() {
  return Player().ComputeInventoryNum(Goods::fairTicket) > 0;
}

std::string FairPeriod(int activityID) {
  return "1：活动时间：" + Period(activityID).Days();
}

void FairRanking::Open(const std::vector<MiaoHuiPaiHangBangInfo>& infos) const {
  MyLauncher::Register(panel);
  auto* ranking = dynamic_cast<FairRankingPanel*>(MyUiManger::GetUI(panel));
  if (!ranking) return;
  ranking->Set(*this, infos);
  ranking->Show();
}

// All events of the temple fair share this message. Its type decides whose handler is called.
void LogicModel::STocMiaoHuiOP(const TocMiaoHuiOP& reply) {
  Answers<TocMiaoHuiOP>::Give(reply.type, reply);
}

void RegisterFair() {
  MyLauncher::Add<FairRankingPanel>("JinNiuBaoMingPanel");  // Opens as a window above the race.
  for (const char* name : {"DengMiPaiHangPanel", "HuaDengPaiHangPanel"})
    MyLauncher::Add<FairRankingPanel>(name).LooksLike("WorldBossPaihangPanel");
  RegisterRace();
  RegisterRiddles();
  RegisterLanternStreet();
  RegisterSnowmen();
}
