#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

struct MHD_Daemon;

// An HTTP server for programs on this machine. Call Step repeatedly, because it handles requests.
class HttpServer {
 public:
  struct Answer {
    int status = 200;
    std::string body;
  };
  using Handler = std::function<Answer(const std::string& path, const std::string& body)>;

  explicit HttpServer(Handler handler, int port = 0);
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;

  int Port() const { return port; }
  std::string Address() const;  // such as http://127.0.0.1:4002/
  void Step();

  enum class Fault {
    Missing,  // not found
    Silent,   // received, but gets no reply
    Stalls,   // only half of the reply arrives
    Cut,      // the connection ends without a reply
  };
  std::map<std::string, Fault> faults;
  std::map<std::string, int> asked;  // how often each path was requested

 private:
  struct Upload;

  Answer AnswerSafely(const std::string& path, const std::string& body);

  Handler handler;
  MHD_Daemon* daemon = nullptr;
  int port = 0;
};
