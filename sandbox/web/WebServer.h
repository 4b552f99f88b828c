#pragma once

#include <map>
#include <string>

#include "sandbox/web/AccountService.h"
#include "sandbox/web/HttpServer.h"
#include "sandbox/web/PublisherBackend.h"

// All that the client requests over HTTP, on one port: the account service, the resources and the
// help pages.
class WebServer {
 public:
  WebServer(std::string folder, int gamePort, int port = 0);

  // Connects the game server with the account service, so that it can check logins and payments and
  // receives the gifts of mails.
  void Join(class GameServer& game);

  AccountService accounts;
  PublisherBackend publisher;
  // Files that are newer than those that ship with the client, so that it downloads them. The keys
  // are their names in the client's list of files.
  std::map<std::string, std::string> resources;
  std::string damagedResource;  // the key of a file that is sent with wrong content
  std::string updateSwitch;     // begins with "no-update01" to skip the update
  HttpServer http;

 private:
  HttpServer::Answer Answer(const std::string& path, const std::string& body);
  std::string ResourceList() const;
};
