#include "http/AssetUnpacker.h"

#include "engine/Assets.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/SceneObject.h"

namespace Drell {

constexpr char KEY[] = "plomet_cfg_asset_unpacked";
constexpr uint32_t frameShare = 25;  // milliseconds per frame

void AssetUnpacker::Start(SceneObject& go, Progress onProgress, Callback<> onFinish) {
  if (_inst) return;
  _inst = &go.Make("AssetUnpacker").Add<AssetUnpacker>();
  _inst->onProgress = std::move(onProgress);
  _inst->onFinish = std::move(onFinish);
}

void AssetUnpacker::OnFirstFrame() {
  if (Preferences::Has(KEY)) return;
  list = AssetList::Read(Assets::Read("raw/files").value_or(""));
  for (const AssetCfg& file : list.files) mTotalSize += file.size;
  onProgress("", 0);
}

void AssetUnpacker::OnFrame(float) {
  const uint32_t start = Device::Ticks();
  while (next < list.files.size() && Device::Ticks() - start < frameShare)
    Unpack(list.files[next++]);
  if (next == list.files.size()) Finish();
}

// Copies a file from the game's package into the folder for resources.
void AssetUnpacker::Unpack(const AssetCfg& file) {
  const auto content = Assets::Read("raw/" + file.key);
  if (content && Files::Write(RawFolder() + file.key, *content))
    unpacked.files.push_back(file);
  else
    Log::Error("{} can't be unpacked", file.key);
  mUnpackedSize += file.size;
  onProgress(file.key, mTotalSize ? static_cast<float>(mUnpackedSize) / mTotalSize : 0);
}

// Saves a list of the files that were unpacked. DataUpdater compares it with the server's list, and
// downloads the missing files. Later starts unpack nothing, so they leave the saved list as it is.
void AssetUnpacker::Finish() {
  unpacked.version = list.version;
  if (!unpacked.files.empty() && Files::Write(RawFolder() + "files", unpacked.Text()))
    Preferences::Set(KEY, 1);            // otherwise, the next start unpacks all files again
  const Callback<> finished = onFinish;  // a copy, because this object is destroyed next
  Object().DestroyNow();
  finished();
}

}  // namespace Drell
