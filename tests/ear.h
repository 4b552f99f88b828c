#pragma once

#include <arpa/inet.h>
#include <fcntl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <optional>
#include <string>

#include "protocol/codec.h"
#include "protocol/envelopes.h"
#include "protocol/frame.h"

// A game server that hears every request and answers none.
class Ear {
 public:
  Ear() {
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t length = sizeof address;
    bind(door, reinterpret_cast<sockaddr*>(&address), length);
    listen(door, 4);
    getsockname(door, reinterpret_cast<sockaddr*>(&address), &length);
    port = ntohs(address.sin_port);
  }
  ~Ear() {
    close(door);
    if (client >= 0) close(client);
  }
  Ear(const Ear&) = delete;

  int Port() const { return port; }

  // The latest request of that kind since the last call, or nothing. Waits a moment for it.
  template <class T>
  std::optional<T> Heard() {
    std::optional<T> latest;
    char bytes[4096];
    for (int patience = 0; patience < 20 && !latest; ++patience) {
      if (client < 0) client = accept4(door, nullptr, nullptr, SOCK_NONBLOCK);
      for (ssize_t count; client >= 0 && (count = recv(client, bytes, sizeof bytes, 0)) > 0;)
        received.append(bytes, count);
      std::span<char> left(received);
      while (const auto frame = TakeFrame(left))
        if (ReadNumber<uint16_t>(*frame, 4) == GameServerMessage::envelopeOf<T>.sub)
          latest = Decode<T>(frame->substr(6));
      received.erase(0, received.size() - left.size());
      if (!latest) usleep(500);
    }
    return latest;
  }

 private:
  int door = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0), client = -1, port = 0;
  std::string received;
};
