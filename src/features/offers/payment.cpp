#include "features/offers/payment.h"

#include "config/NetManager.h"
#include "config/columns.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/WaitServerDataRet.h"
#include "engine/Preferences.h"
#include "features/offers/offers.h"
#include "http/AccountReply.h"
#include "net/GlobleIPConfig.h"
#include "protocol/partner.h"
#include "ui/screen.h"

using GameServerMessage::TosGetChongZhiLingShi;

namespace {

bool isAsking = false;           // the payment service
Callback<Payment::End> waiting;  // for the end of this payment
bool isDelivered = false;        // whether the order that was just answered brought something

void Finish(Payment::End end) {
  std::exchange(waiting, {})(end);
}

// Orders that were paid and not delivered yet. The device keeps them, since the connection may
// break or the game end in between.
std::string Buyer() {
  return fmt::format("orders {} {}", Varne::GlobleIPConfig::currentServerData.id, Player().userID);
}

std::vector<std::string> OrdersOf(const std::string& buyer) {
  const std::string kept = Preferences::Get(buyer, std::string());
  return kept.empty() ? std::vector<std::string>() : config::Texts(kept);
}

void Keep(const std::string& buyer, const std::vector<std::string>& orders) {
  std::string text;
  for (const std::string& order : orders) text += (text.empty() ? "" : "#") + order;
  Preferences::Set(buyer, text);
}

void Forget(const std::string& buyer, const std::string& order) {
  std::vector<std::string> orders = OrdersOf(buyer);
  std::erase(orders, order);
  Keep(buyer, orders);
}

void HandOver(const std::string& order) {
  const auto delivered = [order, buyer = Buyer()] {
    Forget(buyer, order);
    Finish(isDelivered ? Payment::End::Paid : Payment::End::Refused);
  };
  Model().Send(TosGetChongZhiLingShi{.orderID = order}).ShowWait().Then({&Model(), delivered});
}

// After a login: what the server delivered already brings nothing.
void HandOverOpenOrders() {
  if (isAsking || Model().Awaits<TosGetChongZhiLingShi>()) return;
  for (const std::string& order : OrdersOf(Buyer())) HandOver(order);
}

void OnRefused() {
  if (!isAsking && waiting) Finish(Payment::End::Refused);
}

void OnOrder(const std::string& buyer, const std::string& error, const nlohmann::json& reply) {
  isAsking = false;
  WaitServerDataRet::Hide();
  if (!error.empty()) {
    MessageManger::Show("暂时无法连接支付服务，请稍后再试");
    return Finish(Payment::End::Refused);
  }
  const AccountReply answer(reply);
  if (answer.ret == "-2") {
    MessageManger::Show("支付已取消");
    return Finish(Payment::End::Cancelled);
  }
  if (!answer.IsOk()) {
    MessageManger::Show("支付失败");
    return Finish(Payment::End::Refused);
  }
  std::vector<std::string> orders = OrdersOf(buyer);
  orders.push_back(answer.Text("orderID"));
  Keep(buyer, orders);
  if (buyer == Buyer()) HandOver(orders.back());  // else he has left, and finds it when he is back
}

}  // namespace

bool Payment::IsUnderWay() {
  return isAsking || Model().Awaits<TosGetChongZhiLingShi>();
}

void Payment::Start(const ShopItemData& offer, Callback<End> ended) {
  if (IsUnderWay()) return MessageManger::Show("有正在进行中的充值流程，请稍后！");
  NetManager& service = *NetManager::_instance;
  waiting = std::move(ended);
  isAsking = true;
  WaitServerDataRet::Show();
  service.Post(service.url_verifyServer() + "pay/order",
               {{"version", NetManager::version},
                {"serverID", Varne::GlobleIPConfig::currentServerData.id},
                {"userID", Player().userID},
                {"mtKey", Player().mtKey},
                {"sKey", Player().sKey},
                {"shopID", offer.id},
                {"price", offer.price}},
               {&service, [buyer = Buyer()](const std::string& error, const nlohmann::json& reply) {
                  OnOrder(buyer, error, reply);
                }});
}

// The goods have come with the messages before. An order that the server has delivered already, or
// doesn't know, brings none.
void LogicModel::STocGetChongZhiLingShi(const TocGetChongZhiLingShi& reply) {
  isDelivered = reply.itemID != 0;
}

void RegisterPayment() {
  isAsking = false;
  waiting = {};
  Living* role = PlayerInfoForSocket::_instance.Get();
  Notifier::Reg("refused", {role, OnRefused});
  // The server tells how often everything was bought at each login.
  Notifier::Reg(PlayerChange::Purchases, {role, HandOverOpenOrders});
}
