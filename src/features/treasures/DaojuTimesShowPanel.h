#pragma once

#include "ui/ItemIcon.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"

namespace GameServerMessage {
struct ItemInfo;
}

// One thing that was drawn.
class DaojuTimesItemUI final : public Component {
 public:
  void SetInfo(const GameServerMessage::ItemInfo& won);

 private:
  ItemIcon icon{this, "icon"};
  Label infoText{this, "infoText"};
};

// What ten draws brought, and the key for ten more:
//
//   DaojuTimesShowPanel::Show(reply.itemRewards, 205, cost, {this,
//   &SuanGuaPanel::OnShilianBtnClick});
class DaojuTimesShowPanel final : public OlderPanel<DaojuTimesShowPanel> {
 public:
  // One draw costs so many of the item. The page stays open, and shows the next ten.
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
  bool isAsked = false;  // for the next ten
  Delay justShown;       // a hurried second tap doesn't pay for ten more
};
