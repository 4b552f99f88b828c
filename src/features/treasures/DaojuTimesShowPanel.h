#pragma once

#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

namespace GameServerMessage {
struct ItemInfo;
}

// Shows an item that the player has won in a draw.
class DaojuTimesItemUI final : public Component {
 public:
  void SetInfo(const GameServerMessage::ItemInfo& won);

 private:
  ItemIcon icon{this, "icon"};
  Label infoText{this, "infoText"};
};

// The panel with the prizes of ten random draws, and a button for ten more:
//
//   DaojuTimesShowPanel::Show(reply.itemRewards, Goods::spiritTicket, ticketsPerDraw,
//                             {this, &SuanGuaPanel::OnShilianBtnClick});
class DaojuTimesShowPanel final : public SinglePanel<DaojuTimesShowPanel> {
 public:
  static void Show(const std::vector<GameServerMessage::ItemInfo>& rewards, int ticket,
                   int ticketsPerDraw, Callback<> again);
  void UpdateShow() override;

 private:
  using Panel::Show;
  void OnCreate() override;

  Rows<DaojuTimesItemUI> list{this, "list", 4};
  Label infoText{this, "infoText"};
  Button againBtn{this, "keys/againBtn",
                  [this] {
                    if (tapLock.IsWaiting()) return;
                    isAsked = true;
                    again();
                  },
                  "再来十次"};
  Button sureBtn{this, "keys/sureBtn", [this] { Hide(); }, "确定"};
  Button closeBtn{this, "backBtn", [this] { Hide(); }};

  Callback<> again;
  int ticket = 0;         // the id of the item that pays for the draws
  int ticketsNeeded = 0;  // for ten more draws
  bool isAsked = false;   // the player has tapped the button for ten more draws
  Delay tapLock;          // while this runs, that button ignores taps
};
