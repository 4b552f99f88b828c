#include <gtest/gtest.h>

#include <optional>

#include "engine/TemporaryFolder.h"

namespace {

// Several runs may go on side by side, so each keeps its files in a folder of its own.
class OwnFolder final : public testing::Environment {
  void SetUp() override {
    folder.emplace();
    setenv("TEST_TMPDIR", folder->Name().c_str(), true);
  }
  void TearDown() override { folder.reset(); }

  std::optional<TemporaryFolder> folder;
};

[[maybe_unused]] const auto* const own = testing::AddGlobalTestEnvironment(new OwnFolder);

}  // namespace
