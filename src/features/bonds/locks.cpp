#include "config/monster.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "features/bonds/bonds.h"
#include "features/bonds/couple.h"
#include "protocol/marriage.h"
#include "rules/couple.h"
#include "ui/CatchesUp.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

std::string MapName(int id) {
  const MapData* map = Tables().mapData.Find(id);
  return map ? map->name : "";
}

// A list row with a couple's padlock, which is broken if the two have separated.
class TongXinSuoItemUI final : public Component {
 public:
  void SetInfo(const TongXinSuoData& item) {
    playerName.SetText("情侣：{}、{}", PlayerName(item.manName), PlayerName(item.maleName));
    confession.SetText(item.bBroken ? "关系破裂，同心锁失效" : "山盟海誓：平平淡淡");
    img.SetPicture(item.bBroken ? "heart-lock broken" : "heart-lock");
  }

 private:
  Image img{this, "img"};
  Label playerName{this, "playerName"};
  Label confession{this, "confession"};
};

// The panel where couples hang up padlocks (tongxinsuo) as a sign of their love.
class TongXinSuoPaiHangPanel final : public SinglePanel<TongXinSuoPaiHangPanel>, public CatchesUp {
 public:
  void Show(std::vector<TongXinSuoData> infos) {
    item = std::move(infos);
    Panel::Show();
  }
  void UpdateShow() override;

 private:
  using Panel::Show;

  void OnCreate() override { UpdateOn({PlayerChange::Couple}); }
  void CatchUp() override { Model().CTosOnGetTongXinSuoData(Player().mapID); }
  void SetTongXinSuoTimeInfo();
  static void OnTongXinSuoBtn() {
    SureDialoguePanel::Show("同心锁", "道友，恩爱不易，请珍惜，这锁锁不住不爱你之人。",
                            "tongxinsuo");
  }

  Label mapName{this, "mapName"};
  Image img{this, "own/img"};
  Label chenghao{this, "own/chenghao"};
  Label InfoText{this, "own/InfoText"};
  Button tongxinBtn{this, "own/tongxinBtn", OnTongXinSuoBtn, "挂锁",
                    [] { return Couple::LoverID() ? "" : "请先结为恋人"; }};
  Label pureNuM{this, "pureNuM"};
  Rows<TongXinSuoItemUI> ListGo{this, "list"};
  Label none{this, "none"};

  std::vector<TongXinSuoData> item;
};

void TongXinSuoPaiHangPanel::UpdateShow() {
  constexpr int most = 49;
  SetTongXinSuoTimeInfo();
  ListGo.Fill(item, &TongXinSuoItemUI::SetInfo);
  pureNuM.SetText("同心锁：{}/{}", item.size(), most);
  none.SetActive(item.empty());
}

// Shows where the player and his lover have hung up their padlock, and for how long it has hung.
void TongXinSuoPaiHangPanel::SetTongXinSuoTimeInfo() {
  const auto& bond = Player().loverData;
  // The ids 0 and 1 mean that the couple has no padlock.
  const bool hasLock = Couple::LoverID() && bond->tongXinSuoMapID > 1;
  mapName.SetText("当前地图：" + MapName(Player().mapID));
  img.SetActive(hasLock);
  tongxinBtn.SetActive(!hasLock);
  if (!hasLock) {
    chenghao.SetText("空");
    return InfoText.SetText("我的情缘：{}\n情缘地图：空\n同心时间：0天",
                            Couple::LoverID() ? Couple::LoverName() : "无");
  }
  constexpr int secondsPerDay = 86'400;
  const int days = (Main::_instance->GetCurrentTime() - bond->tongXinSuoStartTime) / secondsPerDay;
  static_assert(Couple::daysUntilLockIsFull == 100);  // The text below says 百日 (a hundred days).
  chenghao.SetText(days >= Couple::daysUntilLockIsFull ? "天赐良缘（满级）"
                                                       : "平平淡淡（百日满级）");
  InfoText.SetText("我的情缘：{}\n情缘地图：{}\n同心时间：{}天", Couple::LoverName(),
                   MapName(bond->tongXinSuoMapID), days);
}

}  // namespace

// A player has asked his lover for a padlock. Both get this message, but only the lover answers.
void LogicModel::STocRequestGuaTongXinSuo(const TocRequestGuaTongXinSuo& reply) {
  if (!reply.isSuccess || reply.targetID != Player().actorID) return;
  SureDialoguePanel::Show("同心锁",
                          fmt::format("{}希望与您在《{}》，挂一把同心锁,是否愿意接受？",
                                      PlayerName(reply.reqName), MapName(reply.mapID)),
                          "qingqiuguatongxinsuo");
}

// Couples hang up a padlock to show their love. One of them has answered whether he wants to.
void LogicModel::STocAnswerGuaTongXinSuo(const TocAnswerGuaTongXinSuo& reply) {
  // If the couple already has a padlock, nothing happens, even if both agree.
  if (reply.bAgree && !reply.isSuccess) return;
  const std::string other = PlayerName(reply.answerName);
  Agreement{.askerYes = other + "同意了您的挂锁请求",
            .askerNo = other + "拒绝了您的同心锁请求",
            .otherYes = "同心锁挂锁成功",
            .otherNo = "您拒绝了对方的同心锁请求"}
      .Tell(reply.reqID == Player().actorID, reply.bAgree);
  const auto& page = TongXinSuoPaiHangPanel::_instance;
  if (reply.bAgree && page && page->IsShown())  // requests the list with the new padlock
    Model().CTosOnGetTongXinSuoData(Player().mapID);
}

void LogicModel::STocOnGetTongXinSuoData(const TocOnGetTongXinSuoData& reply) {
  if (reply.isSuccess) TongXinSuoPaiHangPanel::Instance().Show(reply.infos);
}

void RegisterLocks() {
  MyLauncher::Add<TongXinSuoPaiHangPanel>("TongXinSuoPaiHangPanel", "同心锁");
}
