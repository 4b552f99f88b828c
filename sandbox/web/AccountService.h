#pragma once

#include <ctime>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

// An order of the payment service. Its offer is 0 when it was given up before it was paid.
struct Order {
  int userID = 0, offer = 0;
  bool isDelivered = false;
};

// What the account service keeps of an account.
struct Account {
  int uid = 0;
  std::string name, password;  // the password's digest, with the name in it
  std::string phone = "0", realName, cardNo;
  int server = 0, serverBefore = 0;     // entered last
  std::string key;                      // of the present login
  bool hasWelcome = false;              // took what the first mail brings
  std::map<std::string, Order> orders;  // by the numbers that the client gave them

  bool HasKeys(const std::string& mtKey, const std::string& sKey) const;  // of the present login
};

// A stand-in for the account service, for local play and for tests. HttpServer brings it the
// requests. An answer gets the fields of the form and fills the reply; it throws a code to refuse.
class AccountService {
 public:
  AccountService(std::string folder, int gamePort);

  // The answer to a packed form, packed again. The path may stand below any address.
  std::string Answer(const std::string& path, const std::string& body);

  // The codes that were sent by SMS, by phone.
  std::map<std::string, std::string> codes;
  std::function<void(const std::string& phone, const std::string& code)> onSms = [](auto&, auto&) {
  };
  // Accounts whose names begin so are made at their first login. No screen registers such a name.
  std::vector<std::string> readyMade;
  Account* Find(const std::string& name);
  const Account* OwnerOf(int userID) const;  // of a player on any server
  // Whether these are the keys that the last login of his account brought.
  bool HasKeys(int userID, const std::string& mtKey, const std::string& sKey) const;
  Account& Create(const std::string& name, const std::string& password);

  // A fault that tests ask for: the code with which a path is answered.
  std::map<std::string, std::string> refuseWith;

  // The offer that a player has paid for with an order. It is told only once, and after that 0.
  int TakeOrder(int userID, const std::string& order);
  // The paid orders of a player that TakeOrder hasn't told yet.
  std::vector<std::string> OpenOrders(int userID) const;
  // Hands over what a mail of the account brings.
  std::function<void(int userID, const std::string& goods)> onGift = [](int, auto&) {};
  // The answer to players who want to pay: "-1" refuses them, with "-2" they have changed their
  // minds.
  std::string payAnswer = "0";

  std::function<time_t()> now = [] { return time(nullptr); };
  nlohmann::json servers;  // the server list, as the login gives it
  nlohmann::json extra;    // members that replace those of the login's reply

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
  Account& Payer(const json& ask);  // the same, for one of his players
  void UseCode(const std::string& phone);
  void Save() const;

  std::string folder;
  std::vector<Account> accounts;
  std::map<std::string, time_t> sentAt;
  std::map<std::string, bool> transferred;  // players whose points came along
  std::map<std::string, bool> verified;     // phones whose code was typed right
};
