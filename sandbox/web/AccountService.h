#pragma once

#include <ctime>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

// An order of the payment service. `offer` is what the player buys, or 0 if the order was cancelled
// before it was paid.
struct Order {
  int userID = 0, offer = 0;
  bool isDelivered = false;
};

// What the account service saves of an account.
struct Account {
  int uid = 0;
  std::string name, password;  // `password` is a digest of the name and the password.
  std::string phone = "0", realName, cardNo;
  int server = 0, serverBefore = 0;     // the last two that he entered
  std::string key;                      // of the present login
  bool hasWelcome = false;              // has claimed the gift of the first mail
  std::map<std::string, Order> orders;  // by the numbers that the client gave them

  // Returns whether these are the login keys that the client got at the last login to this account.
  bool HasKeys(const std::string& mtKey, const std::string& sKey) const;
};

// The stand-in for the account service, for local play and for tests. HttpServer passes the
// requests on to it. Each path has a function that reads the fields of the request and fills the
// reply, or throws an error code.
class AccountService {
 public:
  AccountService(std::string folder, int gamePort);

  // Handles a request and returns the reply. Both are packed as in the client's http/NetRequest.h.
  // Only the end of the path matters, so the service may have any address.
  std::string Answer(const std::string& path, const std::string& body);

  // The codes that were sent by SMS. The key is the phone number.
  std::map<std::string, std::string> codes;
  std::function<void(const std::string& phone, const std::string& code)> onSms = [](auto&, auto&) {
  };
  // An account whose name begins with one of these words is created at its first login. The client
  // has no screen that could register such a name.
  std::vector<std::string> readyMade;
  Account* Find(const std::string& name);
  const Account* OwnerOf(int userID) const;  // the account of a player on any server, or nullptr
  // Returns whether these are the login keys that the client got at the last login to this player's
  // account.
  bool HasKeys(int userID, const std::string& mtKey, const std::string& sKey) const;
  Account& Create(const std::string& name, const std::string& password);

  // Requests that fail in a test. The key is the end of their path, and the value is the error
  // code.
  std::map<std::string, std::string> refuseWith;

  // Returns the offer that a player has paid for with an order. It does so only once, and then
  // returns 0, so that nothing is delivered twice.
  int TakeOrder(int userID, const std::string& order);
  // Returns the paid orders of a player that TakeOrder hasn't returned yet.
  std::vector<std::string> OpenOrders(int userID) const;
  // Called when a player takes the items out of a mail, so that the game server can give them to
  // him.
  std::function<void(int userID, const std::string& goods)> onGift = [](int, auto&) {};
  // The reply when a player wants to pay. "0" accepts the payment, "-1" refuses it, and "-2" means
  // that the player has changed his mind.
  std::string payAnswer = "0";

  std::function<time_t()> now = [] { return time(nullptr); };
  nlohmann::json servers;  // the list of servers in the login's reply
  nlohmann::json extra;    // fields that replace those of the login's reply, for tests

 private:
  using json = nlohmann::json;
  using Reply = void (AccountService::*)(const json& ask, json& reply);

  void Login(const json& ask, json& reply);
  void CreateAccount(const json& ask, json& reply);
  void ChangePassword(const json& ask, json& reply);
  void BindPhone(const json& ask, json& reply);
  void EnterServer(const json& ask, json& reply);
  void GiveTicket(const json& ask, json& reply);
  void SendCode(const json& ask, json& reply);
  void CheckCode(const json& ask, json& reply);
  void CheckIdentity(const json& ask, json& reply);
  void GiveMail(const json& ask, json& reply);
  void OpenMail(const json& ask, json& reply);
  void GiveReward(const json& ask, json& reply);
  void GiveRanking(const json& ask, json& reply);
  void TakePayment(const json& ask, json& reply);
  void CheckPayment(const json& ask, json& reply);
  void LogInOldAccount(const json& ask, json& reply);
  void GiveOldSave(const json& ask, json& reply);
  void TransferPoints(const json& ask, json& reply);
  void Nothing(const json&, json&) {}

  Account& LoggedIn(const json& ask);  // refuses a wrong key
  Account* WhoAsks(const json& ask);
  Account& Payer(const json& ask);  // like LoggedIn, but `userID` is one of the account's players
  void UseCode(const std::string& phone);
  void Save() const;

  std::string folder;
  std::vector<Account> accounts;
  std::map<std::string, time_t> sentAt;
  std::map<std::string, bool> transferred;  // players whose points were transferred
  std::map<std::string, bool> verified;     // phones whose code was entered correctly
};
