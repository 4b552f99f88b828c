/*
 * Listens on a port of the loopback interface and cuts what a client sends into requests, without
 * ever writing back. TakeUntil does all the work in the caller's thread: it accepts the client,
 * reads without blocking and keeps an incomplete frame in received for the next round.
 */
#pragma once

#include <arpa/inet.h>
#include <fcntl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>
#include <string>
#include <vector>

#include "protocol/codec.h"
#include "protocol/envelopes.h"
#include "protocol/frame.h"

// A game server that hears every request and answers none.
class Ear {
 public:
  Ear() {
    // The port stays 0, so the system chooses a free one, and getsockname tells which.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t length = sizeof address;
    bind(listener, reinterpret_cast<sockaddr*>(&address), length);
    listen(listener, 4);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
    port = ntohs(address.sin_port);
  }
  ~Ear() {
    close(listener);
    if (client >= 0) close(client);
  }
  Ear(const Ear&) = delete;

  int Port() const { return port; }

  struct Request {
    uint16_t sub;
    std::string body;

    template <class T>
    bool Is() const {
      return sub == GameServerMessage::envelopeOf<T>.sub;
    }
  };

  // Waits for a request of type `Last`, and returns those that came before it since the last call.
  template <class Last>
  std::vector<Request> TakeUntil() {
    std::vector<Request> requests;
    char bytes[4096];
    constexpr int mostMilliseconds = 5000;
    for (int waited = 0; waited < mostMilliseconds; ++waited) {
      if (client < 0) client = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK);
      for (ssize_t count; client >= 0 && (count = recv(client, bytes, sizeof bytes, 0)) > 0;)
        received.append(bytes, count);
      std::span<char> left(received);
      while (const auto frame = TakeFrame(left))
        requests.push_back({ReadNumber<uint16_t>(*frame, 4), std::string(frame->substr(6))});
      // TakeFrame has moved left past the whole frames, so the difference in size is what was
      // used: of 30 bytes with 8 left, 22 go. As left points into received, this must come after
      // the loop.
      received.erase(0, received.size() - left.size());
      if (!requests.empty() && requests.back().Is<Last>()) {
        requests.pop_back();
        return requests;
      }
      usleep(1000);
    }
    throw std::runtime_error("the client sends nothing");
  }

 private:
  int listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0), client = -1, port = 0;
  std::string received;  // what isn't a whole request yet
};
