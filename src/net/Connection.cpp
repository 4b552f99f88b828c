#include "net/Connection.h"

#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>

#include "protocol/frame.h"

namespace {

constexpr size_t longestPiece = 8192;        // how many bytes are read at once
constexpr size_t mostWaiting = 1024 * 1024;  // how many bytes may wait to be sent
constexpr int attemptTime = 5000, shortAttemptTime = 1500, silenceTime = 30000;  // in ms

struct File {
  explicit File(int number = -1) : number(number) {}
  File(File&& other) noexcept : number(std::exchange(other.number, -1)) {}
  ~File() {
    if (number >= 0) close(number);
  }
  int number;
};

[[noreturn]] void ThrowError(int error = errno) {
  throw std::runtime_error(std::strerror(error));
}

void SetOptions(const File& socket) {
  const int yes = 1;
  setsockopt(socket.number, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  // Closes the connection if the server acknowledges no data for this long.
  setsockopt(socket.number, IPPROTO_TCP, TCP_USER_TIMEOUT, &silenceTime, sizeof silenceTime);
}

// Returns why an attempt to connect has failed, or 0 if the socket is connected.
int ErrorOf(const File& socket) {
  int error = 0;
  socklen_t size = sizeof error;
  if (getsockopt(socket.number, SOL_SOCKET, SO_ERROR, &error, &size) < 0) return errno;
  return error;
}

}  // namespace

struct Connection::Link {
  const std::string host;
  const int port;
  const bool ciphers;
  const Open open;
  File bell{eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)};  // wakes the thread when it is waiting

  std::mutex lock;  // protects the members below
  State state = State::Connecting;
  std::string error, outgoing;
  std::vector<Received> arrived;
  bool mayRead = true, isOver = false;

  void Ring() { eventfd_write(bell.number, 1); }
  void Run();
  bool BeginTurn(std::string& output);
  File Connect();
  std::optional<short> Wait(const File& socket, short wanted, int milliseconds);
  void Write(const File& socket, std::string& output);
  void Read(const File& socket, std::string& input);
};

Connection::Connection(const std::string& host, int port, bool ciphers, Open open)
    : link(new Link{host, port, ciphers, open}) {
  std::thread([link = link] { link->Run(); }).detach();
}

// Doesn't wait for the thread, because a DNS look-up may block it for some time.
Connection::~Connection() {
  std::lock_guard guard(link->lock);
  link->isOver = true;
  link->Ring();
}

Connection::State Connection::GetState() const {
  std::lock_guard guard(link->lock);
  return link->arrived.empty() || link->state != State::Closed ? link->state : State::Open;
}

std::string Connection::Error() const {
  std::lock_guard guard(link->lock);
  return link->error;
}

// Hands data to the connection's thread, which sends them. Returns false while the client is
// connecting, or if too many wait already. After the end of the connection, they are lost.
bool Connection::Send(std::string_view frames) {
  std::lock_guard guard(link->lock);
  if (link->state == State::Connecting) return false;
  if (link->outgoing.size() + frames.size() > mostWaiting) return false;
  link->outgoing += frames;
  link->Ring();
  return true;
}

std::vector<Received> Connection::Collect() {
  std::lock_guard guard(link->lock);
  if (!std::exchange(link->mayRead, true)) link->Ring();
  return std::exchange(link->arrived, {});
}

// Takes over what the game wants to send, if all earlier output is sent. Returns whether the thread
// may read. It may not until the game has collected the previous messages.
bool Connection::Link::BeginTurn(std::string& output) {
  std::lock_guard guard(lock);
  state = State::Open;
  if (output.empty()) output.swap(outgoing);
  return mayRead;
}

// Runs in a thread of its own: sends what the game has written, and reads what the server sends,
// until the game ends the connection or a fault does.
void Connection::Link::Run() {
  std::string problem;
  try {
    File socket = Connect();
    std::string input, output;
    while (true) {
      const bool mayRead = BeginTurn(output);  // not until the game has collected earlier messages
      const int wanted = (mayRead ? POLLIN : 0) | (output.empty() ? 0 : POLLOUT);
      // Sleeps until the socket is ready, or until the game wakes the thread, for example to send
      // something.
      const auto ready = Wait(socket, short(wanted), /*milliseconds=*/-1);
      if (!ready) return;                           // the game has ended the connection
      if (*ready & POLLOUT) Write(socket, output);  // drops the output after a fault
      const bool hasInputOrFault = *ready & ~POLLOUT;
      if (mayRead && hasInputOrFault) Read(socket, input);  // throws after a fault
    }
  } catch (const std::exception& failure) {
    problem = failure.what();
  }
  std::lock_guard guard(lock);
  state = State::Closed;
  error = problem;
}

// Returns the flags of poll() for the socket, or nothing if the Connection was destroyed.
std::optional<short> Connection::Link::Wait(const File& socket, short wanted, int milliseconds) {
  // If nothing is wanted from the socket, leaves it out, because a closed one would end the wait.
  pollfd waiting[] = {{bell.number, POLLIN, 0}, {wanted ? socket.number : -1, wanted, 0}};
  while (poll(waiting, 2, milliseconds) < 0)
    if (errno != EINTR) ThrowError();
  // The game rings the bell to end the wait, for example when it has data to send. This resets it.
  eventfd_t rings;
  eventfd_read(bell.number, &rings);  // never blocks, because the bell has EFD_NONBLOCK
  std::lock_guard guard(lock);
  return isOver ? std::nullopt : std::optional(waiting[1].revents);
}

// Connects to the server, and tries its addresses one after the other until one replies. Throws an
// exception if none does, or if the game ends the connection meanwhile.
File Connection::Link::Connect() {
  addrinfo wanted{}, *found = nullptr;
  wanted.ai_socktype = SOCK_STREAM;
  if (int fault = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found))
    throw std::runtime_error(gai_strerror(fault));
  const std::unique_ptr<addrinfo, void (*)(addrinfo*)> addresses(found, freeaddrinfo);

  int failure = 0;  // of the latest attempt
  for (const addrinfo* address = found; address; address = address->ai_next) {
    File socket(::socket(address->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0));
    if (socket.number < 0 || (connect(socket.number, address->ai_addr, address->ai_addrlen) < 0 &&
                              errno != EINPROGRESS)) {
      failure = errno;
      continue;
    }
    SetOptions(socket);
    // All addresses but the last get less time to reply, because the player shouldn't wait long.
    const auto ready = Wait(socket, POLLOUT, address->ai_next ? shortAttemptTime : attemptTime);
    if (!ready) throw std::runtime_error("cancelled by the client");
    const bool isTimeOver = *ready == 0;
    failure = isTimeOver ? ETIMEDOUT : ErrorOf(socket);
    if (failure == 0) return socket;
  }
  ThrowError(failure);
}

void Connection::Link::Write(const File& socket, std::string& output) {
  const ssize_t sent = send(socket.number, output.data(), output.size(), MSG_NOSIGNAL);
  if (sent >= 0)
    output.erase(0, size_t(sent));
  else if (errno != EAGAIN)
    output.clear();  // the connection has ended, but its last replies can still be read
}

// Reads what has arrived. `input` keeps the beginning of a message that isn't complete yet.
void Connection::Link::Read(const File& socket, std::string& input) {
  char piece[longestPiece];
  const ssize_t size = recv(socket.number, piece, sizeof piece, 0);
  if (size < 0 && errno == EAGAIN) return;
  if (size < 0) ThrowError();
  if (size == 0) throw std::runtime_error("the server closed the connection");

  input.append(piece, size_t(size));
  std::span<char> rest(input);
  std::vector<Received> messages;
  while (auto content = TakeFrame(rest, ciphers)) {
    Received message = open(*content);
    // A damaged message has no content, but a `complaint` for the log. If thousands of messages in
    // a row have the same complaint, only the first one is kept, so that the log stays short.
    if (message.complaint.empty() || messages.empty() ||
        message.complaint != messages.back().complaint)
      messages.push_back(std::move(message));
  }
  input.erase(0, input.size() - rest.size());

  std::lock_guard guard(lock);
  mayRead = false;  // until the game has collected these messages
  std::move(messages.begin(), messages.end(), std::back_inserter(arrived));
}
