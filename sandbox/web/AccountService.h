#pragma once

#include <ctime>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

// A player's order. `offer` is the id of the offer that he buys, or 0 if the order was canceled.
struct Order {
  int userID = 0, offer = 0;
  bool isDelivered = false;
};

// An account, as it is saved in accounts.json.
struct Account {
  int uid = 0;
  std::string name, password;  // `password` is a digest of the name and the password.
  std::string phone = "0", realName, cardNo;
  int server = 0, serverBefore = 0;     // the last two that he entered
  std::string key;                      // of the present login
  bool hasWelcome = false;              // has claimed the gift of the first mail
  std::map<std::string, Order> orders;  // by the numbers that the client gave them

  // Returns whether these are the login keys from the last login to this account.
  bool HasKeys(const std::string& mtKey, const std::string& sKey) const;
};

// The stand-in account service for local play and tests. Each path has a function that answers it.
class AccountService {
 public:
  AccountService(std::string folder, int gamePort);

  // Answers a request. `body` and the reply are compressed and scrambled.
  std::string Answer(const std::string& path, const std::string& body);

  // The codes that were sent by SMS. The key is the phone number.
  std::map<std::string, std::string> codes;
  std::function<void(const std::string& phone, const std::string& code)> onSms = [](auto&...) {};
  // Accounts whose names begin with one of these words are created at their first login.
  std::vector<std::string> readyMade;
  Account* Find(const std::string& name);
  const Account* OwnerOf(int userID) const;  // the account of a player on any server, or nullptr
  bool HasKeys(int userID, const std::string& mtKey, const std::string& sKey) const;
  Account& Create(const std::string& name, const std::string& password);

  // The requests that tests let fail: the end of the path, such as "pay/order", and the error code.
  std::map<std::string, std::string> refuseWith;

  int TakeOrder(int userID, const std::string& order);
  // Returns the paid orders of a player that TakeOrder hasn't returned yet.
  std::vector<std::string> OpenOrders(int userID) const;
  // Runs when a player takes items out of a mail, so that the game server can give him these.
  std::function<void(int userID, const std::string& goods)> onGift = [](int, auto&) {};
  // The reply to payments: "0" accepts, "-1" refuses, "-2" means the player has canceled.
  std::string payAnswer = "0";

  std::function<time_t()> now = [] { return time(nullptr); };
  nlohmann::json servers;  // the list of servers in the login's reply
  nlohmann::json extra;    // fields that replace those of the login's reply, for tests

 private:
  using json = nlohmann::json;
  struct Route {
    const char* path;
    void (AccountService::*answer)(const json& ask, json& reply);
  };
  static const Route routes[];

  std::string Run(const Route& route, const std::string& body, json& reply);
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

  Account& AccountFor(const struct SDKUser& user);
  Account& LoggedIn(const json& ask);  // refuses a wrong key
  Account* WhoAsks(const json& ask);
  Account& Payer(const json& ask);  // like LoggedIn, but `userID` is one of the account's players
  void UseConfirmation(const std::string& phone);
  int PlayerOn(int server, const Account& account) const;
  void Save() const;

  std::string folder;
  std::vector<Account> accounts;
  std::map<std::string, time_t> sentAt;
  std::map<std::string, bool> transferred;  // players whose points were transferred
  std::map<std::string, bool> verified;     // phones whose code was entered correctly
};
