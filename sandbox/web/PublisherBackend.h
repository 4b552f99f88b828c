#pragma once

#include <map>
#include <string>
#include <vector>

#include "sandbox/web/HttpServer.h"

// The backend of the publisher's build, "/server/p.php".
class PublisherBackend {
 public:
  HttpServer::Answer Answer(const std::string& body);

  enum class Way { Plain, Enciphered, Stray /* one character too many in front */ };
  Way way = Way::Enciphered;
  int status = 200;  // of the answers; other ones than 200 are empty
  bool saysNothing = false;

  // What the calls brought, by their ids.
  std::map<std::string, std::vector<std::map<std::string, std::string>>> heard;
  // The answers by the ids of the calls. Other calls get an empty object.
  std::map<std::string, std::string> answers;

  PublisherBackend();
};
