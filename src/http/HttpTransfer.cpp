#include "http/HttpTransfer.h"

#include <curl/curl.h>

namespace {

// All transfers share their connections, so that a hundred small files need only a few.
struct Connections {
  Connections() : multi((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init())) {}
  ~Connections() { curl_multi_cleanup(multi); }
  CURLM* const multi;
};

std::shared_ptr<Connections> SharedConnections() {
  static const auto shared = std::make_shared<Connections>();
  return shared;
}

}  // namespace

struct HttpTransfer::Line {
  std::shared_ptr<Connections> connections = SharedConnections();
  CURL* handle = curl_easy_init();
  curl_slist* headers = nullptr;
  std::string form, body, error;
  char reason[CURL_ERROR_SIZE] = "";
  int64_t mostSize = 0;
  bool isDone = false;

  static size_t Append(char* bytes, size_t, size_t size, void* to) {
    auto& line = *static_cast<Line*>(to);
    line.body.append(bytes, size);
    return int64_t(line.body.size()) > line.mostSize ? 0 : size;
  }

  ~Line() {
    curl_multi_remove_handle(connections->multi, handle);
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
  }

  // Called when the transfer is over. Only a status from 200 to 299 is a success.
  void Finish(CURLcode result) {
    isDone = true;
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    if (result != CURLE_OK)
      error = *reason ? reason : curl_easy_strerror(result);
    else if (status / 100 != 2)
      error = "the server answered " + std::to_string(status);
  }
};

HttpTransfer::HttpTransfer(const std::string& url, int64_t mostSize)
    : line(std::make_unique<Line>()) {
  line->mostSize = mostSize;
  const auto set = [this](auto option, auto value) {
    curl_easy_setopt(line->handle, option, value);
  };
  set(CURLOPT_URL, url.c_str());
  // The proxy that is set in the environment can't reach a server on this computer.
  if (url.starts_with("http://127.0.0.1")) set(CURLOPT_PROXY, "");
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, 5L);
  set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  set(CURLOPT_FAILONERROR, 1L);  // a status from 400 on counts as an error
  set(CURLOPT_NOSIGNAL, 1L);     // otherwise curl uses signals for its time limits
  set(CURLOPT_QUICK_EXIT, 1L);   // cancelling doesn't wait for the DNS look-up
  set(CURLOPT_PRIVATE, line.get());
  set(CURLOPT_ERRORBUFFER, line->reason);
  set(CURLOPT_WRITEFUNCTION, &Line::Append);
  set(CURLOPT_WRITEDATA, line.get());
  const CURLMcode started = curl_multi_add_handle(line->connections->multi, line->handle);
  if (started != CURLM_OK) line->Finish(CURLE_FAILED_INIT);
}

// Sends a form, which can contain a password.
HttpTransfer::HttpTransfer(const std::string& url, std::string form, const Headers& headers)
    : HttpTransfer(url) {
  line->form = std::move(form);
  for (const auto& [name, value] : headers)
    line->headers = curl_slist_append(line->headers, (name + ": " + value).c_str());
  // Without this, curl would first ask the server whether it may send the form.
  line->headers = curl_slist_append(line->headers, "Expect:");
  curl_easy_setopt(line->handle, CURLOPT_HTTPHEADER, line->headers);
  // Follows no redirects, because another server must not get the password in the form.
  curl_easy_setopt(line->handle, CURLOPT_FOLLOWLOCATION, 0L);
  // On an old connection that the server has closed, curl might send the form twice.
  curl_easy_setopt(line->handle, CURLOPT_FRESH_CONNECT, 1L);
  curl_easy_setopt(line->handle, CURLOPT_POSTFIELDS, line->form.data());
  curl_easy_setopt(line->handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(line->form.size()));
}

HttpTransfer::~HttpTransfer() = default;

// All transfers share their connections, so this also brings the others forward.
bool HttpTransfer::IsDone() {
  if (line->isDone) return true;
  CURLM* multi = line->connections->multi;
  int running = 0, waiting = 0;
  curl_multi_perform(multi, &running);
  while (const CURLMsg* message = curl_multi_info_read(multi, &waiting)) {
    if (message->msg != CURLMSG_DONE) continue;
    void* finished = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &finished);
    static_cast<Line*>(finished)->Finish(message->data.result);
  }
  return line->isDone;
}

void HttpTransfer::Wait(int milliseconds) {
  if (!line->isDone) curl_multi_poll(line->connections->multi, nullptr, 0, milliseconds, nullptr);
}

const std::string& HttpTransfer::Error() const {
  return line->error;
}

int HttpTransfer::Status() const {
  long status = 0;
  curl_easy_getinfo(line->handle, CURLINFO_RESPONSE_CODE, &status);
  return int(status);
}

std::string HttpTransfer::TakeBody() {
  return std::move(line->body);
}

int64_t HttpTransfer::Received() const {
  return int64_t(line->body.size());
}
