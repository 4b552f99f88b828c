#include "http/AssetDownloader.h"

#include "core/digests.h"
#include "http/HttpTransfer.h"

constexpr float TIMEOUT_TIME = 5;

AssetDownloader::AssetDownloader() = default;
AssetDownloader::~AssetDownloader() = default;

// Begins to download a file. An empty `hash` (MD5) means that the content isn't checked.
void AssetDownloader::DoWork(const std::string& url, const std::string& hash, int64_t mostSize) {
  if (url.empty()) throw std::invalid_argument("url can not be null or empty.");
  Free();
  Url = url;
  Hash = hash;
  this->mostSize = mostSize;
  State = AssetDownloaderState::Work;
  transfer = std::make_unique<HttpTransfer>(url, mostSize);
}

void AssetDownloader::Free() {
  transfer.reset();
  State = AssetDownloaderState::Idle;
  Url = Hash = Data = Error = "";
  received = 0;
  stalled = 0;
}

// Watches the download. It fails if the file is too large, or if nothing arrives for too long.
void AssetDownloader::OnFrame(float seconds) {
  if (!transfer) return;
  const bool isDone = transfer->IsDone();  // this call also receives the next part of the file
  if (transfer->Received() > mostSize) {
    State = AssetDownloaderState::LossData;
    return transfer.reset();
  }
  if (isDone) return Finish();
  if (received != transfer->Received()) {
    received = transfer->Received();
    stalled = 0;
    if (OnProgress) OnProgress(received);
  } else {
    stalled += seconds;
    if (stalled <= TIMEOUT_TIME) return;
    State = AssetDownloaderState::Timeout;
    transfer.reset();
  }
}

void AssetDownloader::Wait(int milliseconds) {
  if (transfer) transfer->Wait(milliseconds);
}

// Takes over the file if it has arrived as a whole, which its hash shows.
void AssetDownloader::Finish() {
  const std::unique_ptr<HttpTransfer> done = std::move(transfer);
  if (!done->Error().empty()) {
    Error = "资源下载出错";
    State = AssetDownloaderState::Error;
    return;
  }
  Data = done->TakeBody();
  const bool isWhole = Hash.empty() || Hasher::CalcHash(Data) == Hash;
  if (!isWhole) Data = "";
  State = isWhole ? AssetDownloaderState::Succeed : AssetDownloaderState::LossData;
}
