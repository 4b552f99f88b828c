#pragma once

#include <map>
#include <string>

#include "sandbox/web/AccountService.h"
#include "sandbox/web/HttpServer.h"
#include "sandbox/web/PublisherBackend.h"

// Serves all that the client requests over HTTP: accounts, resources and help pages.
class WebServer {
 public:
  WebServer(std::string folder, int gamePort, int port = 0);

  void Join(class GameServer& game);

  AccountService accounts;
  PublisherBackend publisher;
  // Files, by their names, that tests put here for the client to download as an update.
  std::map<std::string, std::string> resources;
  std::string damagedResource;  // the key of a file that is sent with wrong content
  std::string updateSwitch;     // begins with "no-update01" to skip the update
  HttpServer http;

 private:
  HttpServer::Answer Answer(const std::string& path, const std::string& body);
  HttpServer::Answer Resource(const std::string& key) const;
  std::string ResourceList() const;
};
