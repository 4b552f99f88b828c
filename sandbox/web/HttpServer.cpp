#include "sandbox/web/HttpServer.h"

#include <arpa/inet.h>
#include <fmt/core.h>
#include <microhttpd.h>

#include <cstring>
#include <optional>
#include <stdexcept>
#include <utility>

namespace {

// Gives the HTTP library the next part of a reply's body (`whole`), but nothing of its second half.
ssize_t ReadHalf(void* whole, uint64_t from, char* to, size_t room) {
  const std::string& body = *static_cast<std::string*>(whole);
  const size_t half = body.size() / 2;
  const size_t size = std::min<size_t>(room, half - std::min<size_t>(half, from));
  std::memcpy(to, body.data() + from, size);
  return ssize_t(size);
}

// If `stalls` is true, the client gets only half of the body, and the connection stays open. Tests
// check that it doesn't wait for the rest forever.
MHD_Response* MakeResponse(std::string body, bool stalls) {
  if (!stalls)
    return MHD_create_response_from_buffer(body.size(), body.data(), MHD_RESPMEM_MUST_COPY);
  constexpr size_t mostAtOnce = 4096;
  auto* whole = new std::string(std::move(body));
  const auto forget = [](void* given) { delete static_cast<std::string*>(given); };
  return MHD_create_response_from_callback(whole->size(), mostAtOnce, &ReadHalf, whole, forget);
}

}  // namespace

// The body of a request. The HTTP library calls Hear for each part of it, and once more at the end.
struct HttpServer::Upload {
  std::string body;
  bool isCounted = false;

  static MHD_Result Hear(void* server, MHD_Connection* connection, const char* path, const char*,
                         const char*, const char* piece, size_t* size, void** upload) {
    if (!*upload) {
      *upload = new Upload;
      return MHD_YES;
    }
    auto& request = *static_cast<Upload*>(*upload);
    request.body.append(piece, *size);
    if (std::exchange(*size, 0) > 0) return MHD_YES;
    return request.Reply(*static_cast<HttpServer*>(server), connection, path);
  }

  // Replies to a request, or fails in the way that `faults` has for this path.
  MHD_Result Reply(HttpServer& server, MHD_Connection* connection, const std::string& path) {
    // The library calls this again and again while a request stays without a reply.
    if (!isCounted) ++server.asked[path];
    isCounted = true;
    const auto known = server.faults.find(path);
    const auto fault = known == server.faults.end() ? std::optional<Fault>() : known->second;
    if (fault == Fault::Silent) return MHD_YES;
    if (fault == Fault::Cut) return MHD_NO;
    Answer answer = fault == Fault::Missing ? Answer{404, ""} : server.AnswerSafely(path, body);
    MHD_Response* response = MakeResponse(std::move(answer.body), fault == Fault::Stalls);
    const MHD_Result result = MHD_queue_response(connection, unsigned(answer.status), response);
    MHD_destroy_response(response);
    return result;
  }

  static void Forget(void*, MHD_Connection*, void** upload, MHD_RequestTerminationCode) {
    delete static_cast<Upload*>(*upload);
  }
};

HttpServer::HttpServer(Handler handler, int port) : handler(std::move(handler)) {
  sockaddr_in address{.sin_family = AF_INET,
                      .sin_port = htons(uint16_t(port)),
                      .sin_addr = {htonl(INADDR_LOOPBACK)}};
  daemon = MHD_start_daemon(MHD_USE_ERROR_LOG, 0, nullptr, nullptr, &Upload::Hear, this,
                            MHD_OPTION_SOCK_ADDR, &address, MHD_OPTION_NOTIFY_COMPLETED,
                            &Upload::Forget, nullptr, MHD_OPTION_END);
  if (!daemon) throw std::runtime_error("no HTTP server on port " + std::to_string(port));
  this->port = MHD_get_daemon_info(daemon, MHD_DAEMON_INFO_BIND_PORT)->port;
}

// Returns the handler's reply, or an error if it throws.
HttpServer::Answer HttpServer::AnswerSafely(const std::string& path, const std::string& body) {
  try {
    return handler(path, body);
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}: {}\n", path, error.what());
  } catch (...) {  // a Refusal of the game server, which is no fault
  }
  return {400, ""};
}

HttpServer::~HttpServer() {
  MHD_stop_daemon(daemon);
}

std::string HttpServer::Address() const {
  return "http://127.0.0.1:" + std::to_string(port) + "/";
}

void HttpServer::Step() {
  MHD_run(daemon);
}
