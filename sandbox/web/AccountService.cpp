#include "sandbox/web/AccountService.h"

#include <fmt/core.h>

#include <algorithm>
#include <fstream>
#include <random>
#include <regex>

#include "config/NetManager.h"
#include "core/ChannelSDK.h"
#include "core/ToolManager.h"
#include "engine/Files.h"
#include "http/NetRequest.h"
#include "rules/accounts.h"
#include "rules/servers.h"

using nlohmann::json;

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Order, userID, offer, isDelivered)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Account, uid, name, password, phone, realName,
                                                cardNo, server, serverBefore, key, hasWelcome,
                                                orders)

namespace {

constexpr int playersPerAccount = 100;  // one on each server

// The error codes of the replies. Some have another meaning for other requests.
namespace Error {
constexpr char phoneIsInvalid[] = "-1";
constexpr char passwordIsTooShort[] = "-2";
constexpr char nameIsTaken[] = "-3";
constexpr char loginIsWrong[] = "-2";
constexpr char codeIsMissing[] = "-6";  // the player hasn't entered the code from the SMS
constexpr char serverIsUnknown[] = "-101";
constexpr char isLoggedOut[] = "-103";
constexpr char accountIsUnknown[] = "-200";
constexpr char hasNoIdentity[] = "-201";
constexpr char identityIsWrong[] = "-203";
constexpr char phoneIsWrong[] = "-205";
constexpr char phoneIsBound[] = "-206";
constexpr char newPhoneIsInvalid[] = "-2";  // when the player binds a phone to his account

// When the player requests a code by SMS.
constexpr char cantSend[] = "-199";
constexpr char phoneIsRegistered[] = "-6";
constexpr char isTooSoon[] = "-3";
// When he enters this code.
constexpr char noCodeWasSent[] = "-2";
constexpr char codeIsWrong[] = "-5";

constexpr char differsFromBefore[] = "-900";
constexpr char isRefused[] = "-1";
constexpr char pathIsUnknown[] = "404";
constexpr char serviceHasFailed[] = "-999";
}  // namespace Error

struct Refused {
  const char* code;
};

void Require(bool isSo, const char* otherwise) {
  if (!isSo) throw Refused{otherwise};
}

// Throws unless the player has entered the name and the identity number of this account.
void CheckOwner(const Account& account, const std::string& name, const std::string& cardNo) {
  Require(!account.cardNo.empty(), Error::hasNoIdentity);
  Require(account.realName == name && account.cardNo == cardNo, Error::identityIsWrong);
}

std::string Digest(const std::string& name, const std::string& password) {
  return ToolManager::Sha256(name + "\n" + password);
}

std::string Text(const json& form, const char* name) {
  const json& value = form.at(name);
  return value.is_string() ? value.get<std::string>() : value.dump();
}

std::string RandomKey(int length) {
  static std::random_device random;
  std::string key;
  while (length-- > 0) key += static_cast<char>('0' + random() % 10);
  return key;
}

bool IsPhone(const std::string& text) {
  return std::regex_match(text, std::regex("1[34578]\\d{9}"));
}

// An app store gives its players a token. This stand-in can't check it, so it serves as their name.
Account& AccountFromStore(AccountService& service, const SDKUser& user) {
  const std::string name = fmt::format("sdk{}:{}", user.sdkType, user.token);
  Account* account = service.Find(name);
  return account ? *account : service.Create(name, /*password=*/RandomKey(32));
}

// Returns the servers for the client's list. All are the same game server, in which the player has
// another character for each. They differ in zone and light, as in a real list.
json ServerList(int gamePort) {
  enum Light { Green = 1, Red, Grey };  // beside the server's name
  constexpr int testZone = 1, secondZone = 2;
  struct Server {
    int id, zone, number;
    const char* name;
    Light light;
  };
  json list = json::array();
  for (const Server& server : {Server{1001, newestZone, 1, "潮生", Green},
                               {1002, newestZone, 2, "听澜", Red},
                               {1003, newestZone, 3, "照影", Green},
                               {2001, secondZone, 1, "归墟", Green},
                               {2002, secondZone, 2, "问劫", Grey},
                               {301, testZone, 1, "试剑石", Green}})
    list.push_back({{"id", server.id},
                    {"applicationType", server.zone},
                    {"index", server.number},
                    {"serverName", server.name},
                    {"ip", "127.0.0.1"},
                    {"port", gamePort},
                    {"isShow", 1},
                    {"state", int(server.light)},
                    {"device", "android"}});
  return list;
}

}  // namespace

AccountService::AccountService(std::string folder, int gamePort)
    : servers(ServerList(gamePort)), folder(std::move(folder)) {
  std::ifstream file(this->folder + "/accounts.json");
  if (file) accounts = json::parse(file).get<std::vector<Account>>();
}

void AccountService::Save() const {
  // The file contains real names. Files::Write hides it from other users of the computer.
  Files::Write(folder + "/accounts.json", json(accounts).dump(1));
}

// The end of a request's path decides which function answers it.
const AccountService::Route AccountService::routes[] = {
    {"Account/login", &AccountService::Login},
    {"Account/create", &AccountService::CreateAccount},
    {"Account/changePhonePassword", &AccountService::ChangePassword},
    {"Account/bindPhone", &AccountService::BindPhone},
    {"Account/loginForLsUpdate", &AccountService::EnterServer},
    {"Account/heartBeat", &AccountService::Nothing},
    {"Account/getErWeiMaTicket", &AccountService::GiveTicket},
    {"sms/get", &AccountService::SendCode},
    {"sms/verify", &AccountService::CheckCode},
    {"account/fangChenMiCheck", &AccountService::CheckIdentity},
    {"account/fangChenMiQuery", &AccountService::CheckIdentity},
    {"account/verifyShiming", &AccountService::CheckIdentity},
    {"platLogin/verify", &AccountService::Nothing},
    {"mail/get", &AccountService::GiveMail},
    {"mail/reward", &AccountService::OpenMail},
    {"notice/get", &AccountService::Nothing},
    {"redeemCode/rewardNew", &AccountService::GiveReward},
    {"rank/get", &AccountService::GiveRanking},
    {"player/del", &AccountService::Nothing},
    {"pay/order", &AccountService::TakePayment},
    {"pay/check", &AccountService::CheckPayment},
    {"m/account/login", &AccountService::LogInOldAccount},
    {"player/getdatazhuanyi", &AccountService::GiveOldSave},
    {"zanzhuzhuanyi/sorvane", &AccountService::TransferPoints},
    {"dataZhuanyi", &AccountService::Nothing},
    {"pk/getData", &AccountService::Nothing},
    {"pk/shangchuanData", &AccountService::Nothing},
};

// Answers a request of the client. `ret` tells whether it has succeeded ("0").
std::string AccountService::Answer(const std::string& path, const std::string& body) {
  const auto route = std::ranges::find_if(
      routes, [&path](const Route& each) { return path.ends_with(each.path); });
  const bool isKnown = route != std::end(routes);
  json reply;
  const std::string code = isKnown ? Run(*route, body, reply) : Error::pathIsUnknown;
  reply["ret"] = code;
  // The client expects these two types of replies without a time stamp.
  if (path.find("/pk/") != std::string::npos || path.ends_with("dataZhuanyi"))
    return PackBody(reply.dump());
  // The time has a fraction, because real services may send one, and tests must cover that.
  return PackBody(json{{"_d", reply}, {"_t", fmt::format("{}.25", now())}}.dump());
}

// Lets the function of this route fill the reply. Returns "0", or the code of the error.
std::string AccountService::Run(const Route& route, const std::string& body, json& reply) {
  const auto chosenByTest = refuseWith.find(route.path);
  if (chosenByTest != refuseWith.end()) return chosenByTest->second;
  try {
    (this->*route.answer)(ReadBody(body), reply);
    Save();
    return "0";
  } catch (const Refused& refused) {
    return refused.code;
  } catch (const std::exception& fault) {
    fmt::print(stderr, "{}: {}\n", route.path, fault.what());
    return Error::serviceHasFailed;
  }
}

Account* AccountService::Find(const std::string& name) {
  for (Account& account : accounts)
    if (account.name == name) return &account;
  return nullptr;
}

bool Account::HasKeys(const std::string& mtKey, const std::string& sKey) const {
  return !key.empty() && mtKey == "mt" + key && sKey == "s" + key;
}

bool AccountService::HasKeys(int userID, const std::string& mtKey, const std::string& sKey) const {
  const Account* owner = OwnerOf(userID);
  return owner && owner->HasKeys(mtKey, sKey);
}

const Account* AccountService::OwnerOf(int userID) const {
  const auto owner = std::ranges::find(accounts, userID / playersPerAccount, &Account::uid);
  return owner == accounts.end() ? nullptr : &*owner;
}

Account& AccountService::Create(const std::string& name, const std::string& password) {
  Account& account = accounts.emplace_back();
  account.uid = 10000 + static_cast<int>(accounts.size());
  account.name = name;
  account.password = Digest(name, password);
  return account;
}

Account& AccountService::LoggedIn(const json& ask) {
  for (Account& account : accounts)
    if (Text(ask, "userID") == std::to_string(account.uid) &&
        account.HasKeys(Text(ask, "mtKey"), Text(ask, "sKey")))
      return account;
  throw Refused{Error::isLoggedOut};
}

// Returns the player's account. Checks his password, unless he has logged in at an app store.
Account& AccountService::AccountFor(const SDKUser& user) {
  if (user.sdkType != 0) return AccountFromStore(*this, user);
  const std::string& name = user.userName;
  Account* account = Find(name);
  // Test players such as "veteran1" needn't register. Their first login creates the account.
  const auto startsName = [&](const std::string& start) { return name.starts_with(start); };
  const bool isTestPlayer = std::ranges::any_of(readyMade, startsName);
  if (!account && isTestPlayer) account = &Create(name, user.password);
  Require(account && account->password == Digest(name, user.password), Error::loginIsWrong);
  return *account;
}

void AccountService::Login(const json& ask, json& reply) {
  const SDKUser user = SDKUser::FromJson(Text(ask, "sdkuser"));
  Account& account = AccountFor(user);
  account.key = RandomKey(24);
  const bool isVerified = !account.cardNo.empty();
  reply = {{"uid", account.uid},
           {"skey", "s" + account.key},
           {"mtkey", "mt" + account.key},
           {"bShiMing", isVerified ? "1" : "0"},
           {"reShiMing", "0"},  // needn't prove his identity again
           {"realName", account.realName},
           {"cardNo", account.cardNo},
           {"phone", account.phone},
           {"daymonyeay", isVerified ? BirthdayOf(account.cardNo) : ""},
           {"playtime", "0"},  // seconds today, which are limited for minors
           {"ctime", "0"},
           {"logininfo", {{"tips", account.name}, {"extras", user.extras}}},
           {"gsconfig", servers},
           {"ServerID01", account.server},
           {"ServerID02", account.serverBefore}};
  if (!extra.is_null()) reply.update(extra);  // values that a test has chosen
}

// Creates an account. Its name can be a phone number, which the player must have confirmed.
void AccountService::CreateAccount(const json& ask, json&) {
  const std::string name = Text(ask, "name"), password = Text(ask, "password");
  const bool isPhone = !ask.contains("ctype") || Text(ask, "ctype") == "1";
  Require(!isPhone || IsPhone(name), Error::phoneIsInvalid);
  Require(password.size() >= shortestPassword, Error::passwordIsTooShort);
  Require(!Find(name), Error::nameIsTaken);
  if (isPhone) UseConfirmation(name);
  Account& account = Create(name, password);
  if (isPhone) account.phone = name;
}

// Changes an account's password. The player needn't know the old one, but must have confirmed the
// account's phone by SMS. If he has forgotten it, he must also enter the number and his identity.
void AccountService::ChangePassword(const json& ask, json&) {
  const bool isForgotten = ask.contains("phoneNo");
  Account* account = Find(Text(ask, isForgotten ? "userName" : "name"));
  Require(account, Error::accountIsUnknown);
  if (isForgotten) {
    // In this form, "name" is the player's real name.
    const std::string realName = Text(ask, "name"), cardNo = Text(ask, "code");
    CheckOwner(*account, realName, cardNo);
    Require(account->phone == Text(ask, "phoneNo"), Error::phoneIsWrong);
  }
  UseConfirmation(account->phone);
  account->password = Digest(account->name, Text(ask, "password"));
}

void AccountService::BindPhone(const json& ask, json&) {
  Account& account = LoggedIn(ask);
  const std::string phone = Text(ask, "phoneNo");
  Require(IsPhone(phone), Error::newPhoneIsInvalid);
  CheckOwner(account, /*name=*/Text(ask, "name"), /*cardNo=*/Text(ask, "code"));
  for (const Account& other : accounts) Require(other.phone != phone, Error::phoneIsBound);
  UseConfirmation(phone);
  account.phone = phone;
}

// Throws unless the player has confirmed this phone with a code. Each confirmation counts once.
void AccountService::UseConfirmation(const std::string& phone) {
  const bool wasConfirmed = verified.erase(phone) > 0;
  Require(wasConfirmed, Error::codeIsMissing);
  codes.erase(phone);
}

// Returns the id of the account's player on a server. It has a different one on each.
int AccountService::PlayerOn(int server, const Account& account) const {
  const auto found =
      std::ranges::find_if(servers, [=](const json& each) { return each["id"] == server; });
  Require(found != servers.end(), Error::serverIsUnknown);
  return account.uid * playersPerAccount + int(found - servers.begin());
}

// Tells the client which id the player has on the game server that he has chosen. The account saves
// the last two servers that he has entered, because the client offers them first.
void AccountService::EnterServer(const json& ask, json& reply) {
  const int server = std::stoi(Text(ask, "ServerID"));
  const auto account = std::ranges::find_if(accounts, [&](const Account& each) {
    return std::to_string(each.uid) == Text(ask, "PlatMainID");
  });
  Require(account != accounts.end(), Error::isLoggedOut);
  reply["userID"] = PlayerOn(server, *account);
  reply["qquin"] = "8001234";  // a made-up chat group for players
  reply["qqkey"] = "group";
  reply["iosqqkey"] = "group";
  if (account->server != server) account->serverBefore = std::exchange(account->server, server);
}

void AccountService::GiveTicket(const json&, json& reply) {
  reply["ticket"] = RandomKey(16);
  reply["appID"] = "lanxiji";
}

// Sends a code by SMS, with which the player confirms his phone number.
void AccountService::SendCode(const json& ask, json&) {
  using enum AccoutHandleType;
  const std::string phone = Text(ask, "mobile");
  const AccoutHandleType type{std::stoi(Text(ask, "ctype"))};
  Require(IsPhone(phone), Error::cantSend);
  const bool isBound = std::ranges::find(accounts, phone, &Account::phone) != accounts.end();
  Require(type != ZhuChe || !isBound, Error::phoneIsRegistered);
  Require(type != BinDing || !isBound, Error::phoneIsBound);
  const bool needsBoundPhone = type == forgetPass || type == ChangedBind;
  Require(!needsBoundPhone || isBound, Error::cantSend);
  const bool isTooSoon = sentAt.contains(phone) && now() - sentAt[phone] < secondsBetweenCodes;
  Require(!isTooSoon, Error::isTooSoon);
  sentAt[phone] = now();
  codes[phone] = RandomKey(digitsOfCode);
  onSms(phone, codes[phone]);
}

// Checks a code from an SMS. It stays valid, because the player may have to send the form again.
void AccountService::CheckCode(const json& ask, json&) {
  const std::string phone = Text(ask, "mobile");
  Require(codes.contains(phone), Error::noCodeWasSent);
  Require(codes[phone] == Text(ask, "code"), Error::codeIsWrong);
  verified[phone] = true;
}

// Saves the player's name and identity number. If he enters them again, they must be the same.
void AccountService::CheckIdentity(const json& ask, json&) {
  Account& account = LoggedIn(ask);
  const std::string name = Text(ask, "name"), code = Text(ask, "code");
  const bool isFirstTime = account.cardNo.empty();
  Require(isFirstTime || (account.realName == name && account.cardNo == code),
          Error::differsFromBefore);
  account.realName = name;
  account.cardNo = code;
}

Account* AccountService::WhoAsks(const json& ask) {
  for (Account& account : accounts)
    if (Text(ask, "_uid2") == std::to_string(account.uid) &&
        account.HasKeys(Text(ask, "_mtkey"), Text(ask, "_skey")))
      return &account;
  return nullptr;
}

constexpr const char* welcome = "25+5;4011001+1";  // items as id+count

void AccountService::GiveMail(const json& ask, json& reply) {
  const Account* account = WhoAsks(ask);
  reply["mails"] = {{{"title", "初入仙途"},
                     {"content", "道友一路辛苦，薄礼奉上。"},
                     {"state", account && account->hasWelcome ? 2 : 0},
                     {"goods", welcome}}};
}

void AccountService::OpenMail(const json& ask, json&) {
  Account* account = WhoAsks(ask);
  Require(account, Error::isLoggedOut);
  if (account->hasWelcome) return;
  onGift(PlayerOn(account->server, *account), welcome);
  account->hasWelcome = true;
}

void AccountService::GiveReward(const json& ask, json& reply) {
  Require(Text(ask, "code") == "LANXIJI", Error::isRefused);
  reply["reward"] = welcome;
}

// This service doesn't know the characters of its accounts, so their values are made up.
void AccountService::GiveRanking(const json&, json& reply) {
  reply["data"] = json::array();
  for (const Account& account : accounts)
    reply["data"].push_back({{"name", account.name},
                             {"uid", account.uid},
                             {"vipLv", 0},
                             {"power", 1000},
                             {"coin", 100},
                             {"lv", 1},
                             {"chongzhizuanshi", 0}});
}

// --- The payment service, which accepts each order at once ---

Account& AccountService::Payer(const json& ask) {
  const int player = std::stoi(Text(ask, "userID"));
  Require(HasKeys(player, Text(ask, "mtKey"), Text(ask, "sKey")), Error::isLoggedOut);
  return *std::ranges::find(accounts, player / playersPerAccount, &Account::uid);
}

// Records that the player has paid an order. The client may repeat this request, without effect.
void AccountService::TakePayment(const json& ask, json& reply) {
  Account& payer = Payer(ask);
  const std::string number = Text(ask, "orderID");
  Require(!number.empty(), Error::isRefused);
  if (!payer.orders.contains(number)) {
    Require(payAnswer == "0", payAnswer.c_str());  // tests can choose the code of an error
    payer.orders[number] = {std::stoi(Text(ask, "userID")), std::stoi(Text(ask, "shopID"))};
  }
  CheckPayment(ask, reply);
}

// Throws if the order isn't paid. For an unknown number, `orders[number]` also adds an unpaid
// order. This is intended, because TakePayment then refuses a payment that arrives late.
void AccountService::CheckPayment(const json& ask, json& reply) {
  const std::string number = Text(ask, "orderID");
  Require(Payer(ask).orders[number].offer, Error::isRefused);
  reply["orderID"] = number;
}

std::vector<std::string> AccountService::OpenOrders(int userID) const {
  std::vector<std::string> open;
  for (const Account& account : accounts)
    for (const auto& [number, order] : account.orders)
      if (order.userID == userID && order.offer && !order.isDelivered) open.push_back(number);
  return open;
}

// Returns the id of the offer that this order has paid for, or 0 if it is unknown or delivered.
int AccountService::TakeOrder(int userID, const std::string& order) {
  for (Account& account : accounts) {
    const auto paid = account.orders.find(order);
    if (paid == account.orders.end() || paid->second.userID != userID) continue;
    if (std::exchange(paid->second.isDelivered, true)) return 0;
    Save();
    return paid->second.offer;
  }
  return 0;
}

// --- Saves that players can transfer from an older game. There is one: laoyou01, 123456 ---

namespace {

constexpr int oldAccount = 77;

const json& OldSave() {
  static const json save = {
      {"playername", "老友"},
      {"level", "12"},
      {"coin", "5000000000"},
      {"diamond", "800"},
      {"jingjieLevel", "12"},
      {"characterData", {{{"id", "101"}, {"pos", "1"}, {"lv", "40"}, {"jinhuaLv", "2"}}}},
      {"daojuItemList", {{{"inventoryID", "25"}, {"count", "30"}}}}};
  return save;
}

}  // namespace

void AccountService::LogInOldAccount(const json& ask, json& reply) {
  Require(Text(ask, "name") == "laoyou01" && Text(ask, "password") == "123456",
          Error::loginIsWrong);
  reply["uid"] = oldAccount;
  reply["allData"] = OldSave();
}

void AccountService::GiveOldSave(const json& ask, json& reply) {
  Require(Text(ask, "uid") == std::to_string(oldAccount), Error::loginIsWrong);
  reply["allData"] = {{"allData", OldSave()}};
}

// Gives a player points for the shop, but only once, because he has paid on an older server.
void AccountService::TransferPoints(const json& ask, json& reply) {
  const std::string who = Text(ask, "UserID");
  constexpr char hasThemAlready[] = "-6";
  Require(!transferred[who], hasThemAlready);
  transferred[who] = true;
  reply["zhuanyijifen"] = 120;
}
