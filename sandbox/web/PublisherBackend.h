#pragma once

#include <map>
#include <string>
#include <vector>

#include "sandbox/web/HttpServer.h"

// One build of the client is for a publisher, and requests its news and gifts from the publisher's
// own server. This is the stand-in for that server, at the path /server/p.php.
class PublisherBackend {
 public:
  HttpServer::Answer Answer(const std::string& body);

  enum class Way { Plain, Enciphered, Stray /* one character too many in front */ };
  Way way = Way::Enciphered;
  int status = 200;  // HTTP status of the replies; they are empty unless it is 200
  bool saysNothing = false;

  // The requests that have arrived, each with its fields. The key is the number of the type of
  // request, such as "2000" for a login.
  std::map<std::string, std::vector<std::map<std::string, std::string>>> heard;
  // The replies that a test has set. The key is the number of the type of request. Requests of all
  // other types get an empty object.
  std::map<std::string, std::string> answers;

  PublisherBackend();
};
