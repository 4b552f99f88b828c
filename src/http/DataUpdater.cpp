#include "http/DataUpdater.h"

#include "core/Bootstrap.h"
#include "core/Notifier.h"
#include "core/digests.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "http/NetRequest.h"

constexpr char LOCAL_FILES_NAME[] = "files";

void DataUpdater::Start(SceneObject& go, Progress onProgress, Callback<> onFinish) {
  if (_inst) return;
  _inst = &go.Make("DataUpdater").Add<DataUpdater>();
  _inst->onProgress = std::move(onProgress);
  _inst->onFinish = std::move(onFinish);
}

// Reads the list of the resources on this device. The login screen shows its version.
void DataUpdater::OnCreate() {
  mDownloader.OnProgress = [this](int64_t number) {
    if (step == Step::Update)
      onProgress(mUpdateQueue.front().key, mUpdatedSize + number, mTotalUpdateSize);
  };
  ours = Files::Read(RawFolder() + LOCAL_FILES_NAME).value_or("");
  if (!ours.empty()) Bootstrap::resVersion = AssetList::Read(ours).version;
}

// Handles many files in each frame, but stops in time so that the screen doesn't freeze.
void DataUpdater::OnFrame(float seconds) {
  if (step == Step::Finish) return Finish();
  const auto timeLeft = [start = Device::Ticks()] {
    constexpr int frameShare = 25;  // milliseconds
    return std::max(frameShare - int(Device::Ticks() - start), 0);
  };
  while (!mPause && step != Step::Finish && timeLeft() > 0) {
    Advance(seconds);
    seconds = 0;  // the time since the last frame counts only once
    mDownloader.Wait(timeLeft());
  }
}

// Does the next piece of work. `step` says how far the update is.
void DataUpdater::Advance(float seconds) {
  if (step == Step::Check) return CheckNext();
  if (step == Step::Patch) return SaveList();
  // The other steps download something.
  mDownloader.OnFrame(seconds);
  switch (mDownloader.State) {
    case AssetDownloaderState::Idle:
      return Fetch();
    case AssetDownloaderState::Work:
      return;
    case AssetDownloaderState::Succeed:
      return Take(std::exchange(mDownloader.Data, {}));
    case AssetDownloaderState::Error:
      return Fail(AssetDownloadCode::Error, mDownloader.Error);
    case AssetDownloaderState::Timeout:
      return Fail(AssetDownloadCode::Timeout, "");
    case AssetDownloaderState::LossData:
      return Fail(AssetDownloadCode::LossData, "");
  }
}

// Requests what this step needs: the hash of the server's list, the list itself, or the next file.
void DataUpdater::Fetch() {
  constexpr int64_t longestList = 4 << 20, longestFile = 64 << 20;  // in bytes
  const std::string& base = Bootstrap::hfsUrl;
  if (step == Step::HashmapHash)
    return mDownloader.DoWork(UrlUtil::Combine(base, "hash"), "", longestList);
  if (step == Step::Hashmap)
    return mDownloader.DoWork(UrlUtil::Combine(base, LOCAL_FILES_NAME), "", longestList);
  const AssetCfg& file = mUpdateQueue.front();
  mDownloader.DoWork(UrlUtil::Combine(base, file.key), file.hash,
                     std::min<int64_t>(file.size, longestFile));
}

// Takes over what Fetch() has requested in this step.
void DataUpdater::Take(std::string data) {
  mDownloader.Free();
  if (step == Step::HashmapHash) return TakeListHash(data);
  if (step == Step::Hashmap) return ReadList(std::move(data));
  TakeFile(data);
}

// If the hash shows that the server's list has changed, the next step downloads it.
void DataUpdater::TakeListHash(const std::string& hash) {
  const bool hasChanged = ours.empty() || hash != Hasher::CalcHash(ours);
  if (!hasChanged) return ReadList(ours);
  step = Step::Hashmap;
}

void DataUpdater::TakeFile(const std::string& data) {
  const AssetCfg file = mUpdateQueue.front();
  if (!Files::Write(RawFolder() + file.key, data))
    return Fail(AssetDownloadCode::NoSpace, file.key + " can't be written");
  mUpdateQueue.pop_front();
  mUpdatedSize += file.size;
  if (mUpdateQueue.empty()) step = Step::Patch;
  onProgress(file.key, mUpdatedSize, mTotalUpdateSize);
}

// Takes over the list of resources. Next, each file on the device is compared with it.
void DataUpdater::ReadList(std::string data) {
  list = AssetList::Read(data);
  // The Wi-Fi of a hotel, for example, can send its login page in place of any file.
  if (list.files.empty()) return Fail(AssetDownloadCode::LossData, "this is no list of resources");
  mServerFiles = std::move(data);
  Bootstrap::resVersion = list.version;
  mUpdateQueue.clear();
  mUpdatedSize = mTotalUpdateSize = 0;
  checked = 0;
  step = Step::Check;
}

// Queues the next file for download if it differs from the server's. Hashes the file itself,
// because it may be damaged. The saved list of files doesn't show that.
void DataUpdater::CheckNext() {
  const AssetCfg& file = list.files[checked++];
  if (Hasher::CalcFileHash(RawFolder() + file.key) != file.hash) {
    mUpdateQueue.push_back(file);
    mTotalUpdateSize += file.size;
  }
  if (checked < list.files.size()) return;
  step = mUpdateQueue.empty() ? Step::Patch : Step::Update;
  onProgress("", 0, mTotalUpdateSize);
}

// All files are up to date, so the server's list becomes that of the device.
void DataUpdater::SaveList() {
  if (mServerFiles != ours && !Files::Write(RawFolder() + LOCAL_FILES_NAME, mServerFiles))
    return Fail(AssetDownloadCode::NoSpace, "the list of resources can't be written");
  step = Step::Finish;
}

// Pauses the update until the player tries again. Then the step that failed is repeated. Only after
// LossData, the update begins again with its first step.
void DataUpdater::Fail(AssetDownloadCode code, const std::string& error) {
  Log::Warning("{}: {}", mDownloader.Url, error);
  mDownloader.Free();
  mPause = true;
  if (code == AssetDownloadCode::LossData) step = Step::HashmapHash;
  Notifier::Notify<Callback<>>(code, {this, &DataUpdater::Retry});
}

void DataUpdater::Retry() {
  mPause = false;
}

void DataUpdater::Finish() {
  Object().Destroy();
  onProgress("", mUpdatedSize, mTotalUpdateSize);
  onFinish();
}
