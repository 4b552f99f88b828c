#include "config/home.h"
#include "core/MessageManger.h"
#include "features/cultivation/ModelPreviewItemUI.h"
#include "features/home/Furniture.h"
#include "features/home/home.h"
#include "net/IfDone.h"
#include "player/records/artsrecords.h"
#include "protocol/operations.h"
#include "ui/PagesAbove.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel of the player's cave (dongfu), with a furnace and other things that he can tap.
class DongFuPanel final : public SinglePanel<DongFuPanel> {
 public:
  void UpdateShow() override {
    constexpr int guest = 1009;  // A player who owns this costume sees its figure in his cave.
    const bool hasGuest = Player().shizhuangItem.contains(guest);
    if (hasGuest) figure->SetModel02(Tables().shizhuangData.Find(guest));
    figure.SetActive(hasGuest);
    furniture.Show();
  }

 private:
  // A long press on the furnace opens the panel where the player can brew any mix of herbs.
  void OnCreate() override {
    btn05.Object().Get<TouchArea>()->held.Add({this, [] { PagesAbove::Open("LianDanPanel"); }});
  }
  void OnFurnaceClick() {
    if (Player().listPeiFangIDs.empty()) {
      MessageManger::Show("丹药配方为空");
      return MessageManger::Show("参详丹方残页可得配方，长按丹炉可自行投药");
    }
    PagesAbove::Open("LianHuaLuPanel");
  }

  // Makes the fire below the cave glow brighter and dimmer.
  void OnFrame(float seconds) override {
    constexpr float speed = 1, dimmest = 0.3f;
    alpha += isdihuoAdd ? seconds * speed : -seconds * speed;
    if (isdihuoAdd && alpha >= 1) isdihuoAdd = false;
    if (!isdihuoAdd && alpha <= dimmest) isdihuoAdd = true;
    Img_Dihuo.Object().SetAlpha(std::clamp(alpha, 0.0f, 1.0f));
  }

  // Opens the storage cabinet. The server sends what is in it only once, after the first request.
  // For this request, the index and the bag (the last two parameters) don't matter.
  void OnChuWuClick() {
    const auto open = [] { PagesAbove::Open("ChuWuGuiPanel"); };
    if (Player().isChuWuUpdate) return open();
    Model()
        .CTosCangKuOp(int(CangKuOpType::RequesAllPackage), /*index=*/0, VQPACKAGETYPE_BAOSHI)
        .ShowWait()
        .Then({this, IfDone(open)});
  }

  static std::string WhyNoMusic() {
    const bool knowsMusic = std::ranges::any_of(Player().dongfuDataItem, [](const auto& known) {
      const DongfuData* row = Tables().dongfuData.Find(known.first);
      return known.second->isCanwu && row && row->type == DongfuType::Fuqin;
    });
    return knowsMusic ? "" : "尚未领悟琴谱，无法使用此功能";
  }

  Image Img_Dihuo{this, "Bg/dihuoImg"};
  Nested<ModelPreviewItemUI> figure{this, "figure"};
  Furniture furniture{this, "zhuangshi"};
  Button btn01{this, "btn01", [] { MyLauncher::Show("HanYuChuangPanel"); }, "寒玉床"};
  Button btn02{this, "btn02", &DongFuPanel::OnChuWuClick, "储物柜"};
  Button btn03{this, "btn03", [] { MyLauncher::BaseCreatorShow("ShiQinPanel"); }, "古琴",
               WhyNoMusic};
  Button btn04{this, "btn04", [] { PagesAbove::Open("LianQiPanel"); }, "锻造台"};
  Button btn05{this, "btn05", &DongFuPanel::OnFurnaceClick, "丹炉"};
  Button btn06{this, "btn06", [] { PagesAbove::Open("TianShuPanel"); }, "天书"};
  Button closeBtn{this, "backBtn", [this] { Hide(); }};

  float alpha = 1;
  bool isdihuoAdd = false;
};

}  // namespace

void RegisterCave() {
  MyLauncher::Add<DongFuPanel>("DongFuPanel", "洞府");
}
