#include "features/trade/trade.h"

#include "ui/BuyPanel.h"

// Registers the pages where the player buys, sells, exchanges or stores items.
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
