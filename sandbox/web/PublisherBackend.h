#pragma once

#include <map>
#include <string>
#include <vector>

#include "sandbox/web/HttpServer.h"

// The stand-in for the backend of the publisher's build, at the path /server/p.php.
class PublisherBackend {
 public:
  HttpServer::Answer Answer(const std::string& body);

  enum class Way { Plain, Enciphered, Stray /* one character too many in front */ };
  Way way = Way::Enciphered;
  int status = 200;  // HTTP status of the replies; they are empty unless it is 200
  bool saysNothing = false;

  // The fields of all calls that have arrived, by the id of the call.
  std::map<std::string, std::vector<std::map<std::string, std::string>>> heard;
  // The replies, by the id of the call. Other calls get an empty object.
  std::map<std::string, std::string> answers;

  PublisherBackend();
};
