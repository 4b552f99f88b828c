#include "features/trade/trade.h"

#include "ui/BuyPanel.h"

void RegisterTrade() {
  MyLauncher::Add<BuyPanel>("BuyPanel", "购买");
  RegisterMarket();
  RegisterJuBaoge();
  RegisterShops();
  RegisterLuck();
  RegisterExchanges();
  RegisterStorehouse();
  RegisterAuction();
}
