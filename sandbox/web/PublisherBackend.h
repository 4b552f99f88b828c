#pragma once

#include <map>
#include <string>
#include <vector>

#include "sandbox/web/HttpServer.h"

// Imitates the publisher's server, from which some builds of the client get news and gifts.
class PublisherBackend {
 public:
  HttpServer::Answer Answer(const std::string& body);

  enum class Way { Plain, Enciphered, Stray /* one character too many in front */ };
  Way way = Way::Enciphered;
  int status = 200;  // HTTP status of the replies; they are empty unless it is 200
  bool saysNothing = false;

  // The fields of received requests, by the number of their type ("2000" is a login).
  std::map<std::string, std::vector<std::map<std::string, std::string>>> heard;
  // The replies by the type of the request, which tests can change. Others get an empty object.
  std::map<std::string, std::string> answers;

  PublisherBackend();

 private:
  HttpServer::Answer AnswerTo(const std::string& type) const;
};
