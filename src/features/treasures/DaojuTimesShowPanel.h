#pragma once

#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

namespace GameServerMessage {
struct ItemInfo;
}

// A reward of the draws.
class DaojuTimesItemUI final : public Component {
 public:
  void SetInfo(const GameServerMessage::ItemInfo& won);

 private:
  ItemIcon icon{this, "icon"};
  Label infoText{this, "infoText"};
};

// The rewards of ten draws, and the button for ten more:
//
//   DaojuTimesShowPanel::Show(reply.itemRewards, 205, cost,
//                             {this, &SuanGuaPanel::OnShilianBtnClick});
class DaojuTimesShowPanel final : public SinglePanel<DaojuTimesShowPanel> {
 public:
  // `cost` is how many of the item one draw takes. The panel stays open and shows the next rewards.
  static void Show(const std::vector<GameServerMessage::ItemInfo>& rewards, int id, int cost,
                   Callback<> again);

 private:
  using Panel::Show;

  Rows<DaojuTimesItemUI> list{this, "list", 4};
  Label infoText{this, "infoText"};
  Button againBtn{this, "keys/againBtn",
                  [this] {
                    if (justShown.IsWaiting()) return;
                    isAsked = true;
                    again();
                  },
                  "再来十次"};
  Button sureBtn{this, "keys/sureBtn", [this] { Hide(); }, "确定"};
  Button closeBtn{this, "backBtn", [this] { Hide(); }};

  Callback<> again;
  bool isAsked = false;  // ten more draws were requested
  Delay justShown;       // while it runs, a hurried second tap doesn't pay for ten more
};
