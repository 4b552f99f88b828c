#include "http/DataUpdater.h"

#include "core/Bootstrap.h"
#include "core/Notifier.h"
#include "core/digests.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "http/NetRequest.h"

namespace {

constexpr char LOCAL_FILES_NAME[] = "files";

}  // namespace

void DataUpdater::Start(SceneObject& go, Progress onProgress, Callback<> onFinish) {
  if (_inst) return;
  _inst = &go.Make("DataUpdater").Add<DataUpdater>();
  _inst->onProgress = std::move(onProgress);
  _inst->onFinish = std::move(onFinish);
}

void DataUpdater::OnCreate() {
  mDownloader.OnProgress = [this](int64_t number) {
    if (step == Step::Update)
      onProgress(mUpdateQueue.front().key, mUpdatedSize + number, mTotalUpdateSize);
  };
  const auto files = Files::Read(RawFolder() + LOCAL_FILES_NAME);
  if (!files) return;
  local = AssetList::Read(*files);
  Bootstrap::resVersion = local.version;
}

void DataUpdater::OnFrame(float seconds) {
  if (mPause) return;
  if (step == Step::Finish) return Finish();
  if (step == Step::Patch) {
    if (!Files::Write(RawFolder() + LOCAL_FILES_NAME, mServerFiles))
      return Fail(AssetDownloadCode::Error, "the list of resources can't be written");
    step = Step::Finish;
    return;
  }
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

void DataUpdater::Fetch() {
  const std::string& base = Bootstrap::hfsUrl;
  if (step == Step::HashmapHash) return mDownloader.DoWork(UrlUtil::Combine(base, "hash"), "");
  if (step == Step::Hashmap)
    return mDownloader.DoWork(UrlUtil::Combine(base, LOCAL_FILES_NAME), "");
  const AssetCfg& file = mUpdateQueue.front();
  mDownloader.DoWork(UrlUtil::Combine(base, file.key), file.hash);
}

void DataUpdater::Take(std::string data) {
  mDownloader.Free();
  if (step == Step::HashmapHash) {
    // A device without a list needs everything, whatever the server says.
    const std::string ours = Hasher::CalcFileHash(RawFolder() + LOCAL_FILES_NAME);
    step = !ours.empty() && data == ours ? Step::Finish : Step::Hashmap;
  } else if (step == Step::Hashmap) {
    ReadList(std::move(data));
  } else {
    const AssetCfg file = mUpdateQueue.front();
    if (!Files::Write(RawFolder() + file.key, data))
      return Fail(AssetDownloadCode::Error, file.key + " can't be written");
    mUpdateQueue.pop_front();
    mUpdatedSize += file.size;
    if (mUpdateQueue.empty()) step = Step::Patch;
    onProgress(file.key, mUpdatedSize, mTotalUpdateSize);
  }
}

void DataUpdater::ReadList(std::string data) {
  const AssetList list = AssetList::Read(data);
  mServerFiles = std::move(data);
  Bootstrap::resVersion = list.version;
  std::map<std::string_view, std::string_view> ours;
  for (const AssetCfg& file : local.files) ours[file.key] = file.hash;
  for (const AssetCfg& file : list.files) {
    if (ours[file.key] == file.hash) continue;
    mUpdateQueue.push_back(file);
    mTotalUpdateSize += file.size;
  }
  step = mUpdateQueue.empty() ? Step::Patch : Step::Update;
  onProgress("", 0, mTotalUpdateSize);
}

// What failed is fetched again; nothing is left out.
void DataUpdater::Fail(AssetDownloadCode code, const std::string& error) {
  Log::Warning("{}: {}", mDownloader.Url, error);
  mDownloader.Free();
  mPause = true;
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
