#include "features/offers/payment.h"

#include <random>

#include "config/NetManager.h"
#include "config/columns.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/WaitServerDataRet.h"
#include "engine/Preferences.h"
#include "engine/Schedule.h"
#include "features/offers/offers.h"
#include "http/AccountReply.h"
#include "net/GlobleIPConfig.h"
#include "player/OfRole.h"
#include "protocol/partner.h"
#include "rules/recharge.h"
#include "ui/screen.h"

using GameServerMessage::TosGetChongZhiLingShi;

namespace {

constexpr int noOffer = 0;

// An order is saved on the device until its goods arrive.
struct Order {
  std::string number;
  int offer = noOffer;  // the id of the offer until the order is paid
  bool IsPaid() const { return offer == noOffer; }
};

// Returns the key under which the orders of the current player are saved.
std::string Buyer() {
  return fmt::format("orders {} {}", Varne::GlobleIPConfig::currentServerData.id, Player().userID);
}

// Returns the saved orders, such as LX7-1f (paid) and LX7-2e:4001 (unpaid, for offer 4001).
std::vector<Order> OrdersOf(const std::string& buyer) {
  std::vector<Order> orders;
  const std::string kept = Preferences::Get(buyer, std::string());
  for (const std::string_view entry : config::Split(kept)) {
    if (entry.empty()) continue;
    const auto parts = config::Split(entry, ':');
    orders.push_back({std::string(parts[0]), parts.size() < 2 ? 0 : config::Int(parts[1])});
  }
  return orders;
}

void Write(const std::string& buyer, const std::vector<Order>& orders) {
  std::string text;
  for (const auto& [number, offer] : orders)
    text += (text.empty() ? "" : "#") + number + (offer ? fmt::format(":{}", offer) : "");
  Preferences::Set(buyer, text);
}

void Forget(const std::string& buyer, const std::string& number) {
  std::vector<Order> orders = OrdersOf(buyer);
  if (std::erase_if(orders, [&](const Order& order) { return order.number == number; }))
    Write(buyer, orders);
}

// Saves the order at the end of the list. The client always checks the first unpaid order, so next
// time it checks another one. Returns false if the device can't save the order.
bool Keep(const std::string& buyer, const Order& order) {
  Forget(buyer, order.number);
  std::vector<Order> orders = OrdersOf(buyer);
  orders.push_back(order);
  Write(buyer, orders);
  return std::ranges::count(OrdersOf(buyer), order.number, &Order::number) > 0;
}

// If it isn't clear yet whether the player has paid an earlier order for this offer, uses that
// order again, so that he can't pay twice. Otherwise creates a new order.
Order OrderFor(const ShopItemData& offer) {
  const std::vector<Order> orders = OrdersOf(Buyer());
  const auto open = std::ranges::find(orders, offer.id, &Order::offer);
  if (open != orders.end()) return *open;
  std::random_device random;
  return {fmt::format("LX{}-{:08x}{:08x}", Player().userID, random(), random()), offer.id};
}

// Returns why a minor can't pay this price in yuan, or an empty text if he can.
std::string BeyondHisAge(int price) {
  const auto limit = [price](int atOnce, int inMonth) -> std::string {
    const int paidInMonth = Player().MonthChongZhiValue / stonesPerYuan;
    if (price > atOnce) return fmt::format("未成年人单次充值不超过{}元", atOnce);
    if (paidInMonth + price > inMonth)
      return fmt::format("未成年人每月累计充值不超过{}元", inMonth);
    return "";
  };
  switch (Player().ZhenShiYear) {
    case PlayerYearState::No8:
      return "未满八周岁的用户不能付费";
    case PlayerYearState::No16:
      return limit(/*atOnce=*/50, /*inMonth=*/200);
    case PlayerYearState::No18:
      return limit(/*atOnce=*/100, /*inMonth=*/400);
    default:
      return "";
  }
}

// What the payment service replies about an order. A missing reply counts as `unknown`.
constexpr const char *paid = "0", *refused = "-1", *cancelled = "-2", *unknown = "";

bool isAsking = false;  // whether a request to the payment service is waiting for its reply
struct Awaited {
  int offer = 0;  // 0 while the player pays for nothing
  Callback<Payment::End> ended;
  bool isDelivered = false;
};
OfRole<Awaited> waiting;
Delay nextLook;

void Finish(Payment::End end) {
  std::exchange(*waiting, {}).ended(end);
}

// Shows a toast only for earlier orders, because the current payment reports its own result.
void OnDelivered(int offer) {
  if (waiting->offer == offer)
    waiting->isDelivered = true;
  else
    MessageManger::Show(fmt::format("先前付款的{}已到账", Tables().shopItemData[offer].name));
}

// Requests the goods of a paid order. Repeating this is safe: the server delivers them only once.
void HandOver(const std::string& number) {
  const auto delivered = [number, buyer = Buyer()] {
    Forget(buyer, number);
    Finish(waiting->isDelivered ? Payment::End::Paid : Payment::End::Refused);
  };
  Model().Send(TosGetChongZhiLingShi{.orderID = number}).ShowWait().Then({&Model(), delivered});
}

std::string VerdictIn(const std::string& error, const nlohmann::json& reply) try {
  const std::string ret = error.empty() ? AccountReply(reply).ret : unknown;
  return ret == paid || ret == refused || ret == cancelled ? ret : unknown;
} catch (const nlohmann::json::exception& damaged) {
  Log::Error("payment: {}", damaged.what());
  return unknown;
}

// Saves what the payment service has replied about an order. An order that isn't refused is kept
// until its goods arrive. Once paid, it no longer names its offer, which can then be bought again.
void SaveVerdict(const std::string& buyer, const Order& order, const std::string& verdict) {
  if (verdict == refused || verdict == cancelled) return Forget(buyer, order.number);
  Keep(buyer, {.number = order.number, .offer = verdict == paid ? noOffer : order.offer});
}

// Sends an order to the payment service. `tell` says to the player what the service has replied.
void AskService(const char* route, const Order& order, int price,
                void (*tell)(const std::string& verdict)) {
  const auto hear = [=, buyer = Buyer()](const std::string& error, const nlohmann::json& reply) {
    isAsking = false;
    const std::string verdict = VerdictIn(error, reply);
    SaveVerdict(buyer, order, verdict);
    tell(verdict);
    // A player who has logged out meanwhile gets the goods at his next login.
    if (verdict == paid && buyer == Buyer()) HandOver(order.number);
  };
  NetManager& service = *NetManager::_instance;
  isAsking = true;
  service.Post(service.url_verifyServer() + route,
               {{"version", NetManager::version},
                {"serverID", Varne::GlobleIPConfig::currentServerData.id},
                {"userID", Player().userID},
                {"mtKey", Player().mtKey},
                {"sKey", Player().sKey},
                {"orderID", order.number},
                {"shopID", order.offer},
                {"price", price}},
               {&service, hear});
}

// Tells the player how the payment service has answered his order.
void TellOfPayment(const std::string& verdict) {
  WaitServerDataRet::ForceHide();
  if (verdict == paid) return;  // The payment only ends when the goods arrive.
  if (verdict == cancelled)
    MessageManger::Show("支付已取消");
  else if (verdict == refused)
    MessageManger::Show("支付失败");
  else
    MessageManger::Show("支付服务暂无回应，若已付款，商品稍后自动送达");
  // Whoever waits for the payment goes on. If the goods come after all, they are handed over then.
  Finish(verdict == cancelled ? Payment::End::Cancelled : Payment::End::Refused);
}

void TellOfCheck(const std::string& verdict) {
  if (verdict == refused || verdict == cancelled)
    MessageManger::Show("先前未确认的订单并未付款，已为道友取消");
}

void CheckOrders();

void CheckOrdersLater() {
  constexpr float pause = 30;  // in seconds
  nextLook.Stop();
  nextLook = After(pause, {&Model(), CheckOrders});
}

// Completes interrupted payments and deliveries, and checks again until there are no more orders.
void CheckOrders() {
  const std::vector<Order> orders = OrdersOf(Buyer());
  if (orders.empty()) return;
  CheckOrdersLater();
  if (Payment::IsUnderWay()) return;
  for (const Order& order : orders)
    if (order.IsPaid()) HandOver(order.number);
  // Only one request can wait for its reply, so the others follow later. A check charges nothing.
  const auto unpaid = std::ranges::find_if_not(orders, &Order::IsPaid);
  if (unpaid != orders.end()) AskService("pay/check", *unpaid, /*price=*/0, TellOfCheck);
}

void OnRefused() {
  if (!isAsking && waiting->offer) Finish(Payment::End::Refused);
}

}  // namespace

bool Payment::IsUnderWay() {
  return isAsking || Model().Awaits<TosGetChongZhiLingShi>();
}

// Starts the payment for an offer, and calls `ended` afterwards. The order is saved before it is
// sent, so that it can be completed even if the program ends in between.
void Payment::Start(const ShopItemData& offer, Callback<End> ended) {
  if (IsUnderWay()) return MessageManger::Show("有正在进行中的充值流程，请稍后！");
  if (const std::string why = BeyondHisAge(offer.price); !why.empty())
    return MessageManger::Show(why);
  const Order order = OrderFor(offer);
  if (!Keep(Buyer(), order)) return MessageManger::Show("无法保存订单，请检查设备的存储空间");
  *waiting = {.offer = offer.id, .ended = std::move(ended)};
  WaitServerDataRet::Show();
  AskService("pay/order", order, offer.price, TellOfPayment);
  CheckOrdersLater();
}

// Does nothing, because the server also sends TocShopBuy with the goods.
void LogicModel::STocGetChongZhiLingShi(const TocGetChongZhiLingShi&) {}

// Prepares payments when the game starts.
void RegisterPayment() {
  isAsking = false;
  *waiting = {};
  Living* owner = PlayerInfoForSocket::_instance.Get();  // exists until the game ends
  Notifier::Reg("refused", {owner, OnRefused});
  Notifier::Reg<int>("delivered", {owner, OnDelivered});
  // The server sends the purchases at each login. CheckOrders then completes interrupted orders.
  Notifier::Reg(PlayerChange::Purchases, {owner, CheckOrders});
}
