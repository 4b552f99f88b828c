#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"

enum class AssetDownloadCode;

// Brings the resources up to date, then loads the tables and prepares the login.
class UpdateChecker final : public Component {
 public:
  static inline Ref<UpdateChecker> _instance;

  void StartLoading();  // skips the update if the start screen was told to

 private:
  void StartUpdate();
  void BeforeCreate() override;
  void OnUpdateDataProgress(const std::string& name, int64_t cur, int64_t max);
  void OnUpdateDataFinish();
  void OnAssetDownloadFault(AssetDownloadCode code, Callback<> retry);
  void LoadTables();
};
