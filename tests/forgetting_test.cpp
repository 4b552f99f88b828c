/*
 * Puts the program's static settings back to their starting values before each test, so that no
 * test depends on the ones before it. A listener, registered while the globals are built, copies
 * the values when the test program starts and assigns the copies again whenever a test starts. The
 * test at the end reads this source and the headers it includes, and fails if a public static
 * setting that it finds there isn't named here after a "::".
 */
#include <gtest/gtest.h>

#include <fstream>
#include <functional>
#include <ranges>
#include <regex>
#include <tuple>

#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "core/Main.h"
#include "features/social/chats.h"
#include "login/LoginPanel.h"
#include "model/FightInfoManager.h"
#include "net/AppConst.h"
#include "net/GlobleIPConfig.h"
#include "player/LocalCacheData.h"
#include "ui/MenuBtn.h"

namespace {

// The program remembers some things until it ends: settings, the chosen server, who has logged in.
// Each test begins as a new program would, whatever the one before it has done.
class Forgetting : public testing::EmptyTestEventListener {
  void OnTestProgramStart(const testing::UnitTest&) override {
    using Device = LocalCacheData;
    Forget(Device::curLoginType, Device::loginagreeXieyi, Device::agreeXieyi, Device::cacheacc,
           Device::cachepwd, Device::zhuanpanShifouChongzhi, Device::finalZhuanpanNum,
           Device::isBgmOpen, Device::isEffectOpen, Device::isSoundOpen, Device::isInvite,
           Device::isQuanPing, Device::isQuanPing02, Device::hideTuiTuReward, Device::deviceToken,
           Device::openid, Device::refresh_token, Device::isGoServer, Device::heimingdan,
           Device::sdkuser, Device::nickName, Device::gender, Device::Is_OpenTianShu,
           Device::Is_CloseMengXinBtn, Device::AccountInfo, Device::canLocalLogin,
           Device::quickFightEffect, Device::privateTalks, Device::privateTalkPhotoList,
           Device::dic_WuXingLianDanLocalInfo, Device::dongfuStrList, Device::lingpuShop,
           Device::menpaiLogText, Device::menpaiTitleText);
    Forget(AppConst::SocketAddress, AppConst::LoginSocketAddress, AppConst::SocketPort,
           AppConst::LoginSocketPort, AppConst::serverID01, AppConst::serverID02,
           AppConst::newServer, AppConst::serverConfigData);
    using Chosen = Varne::GlobleIPConfig;
    Forget(Chosen::s_LoginServer, Chosen::s_GameServerPort, Chosen::s_LoginServerPort,
           Chosen::currentServerData);
    Forget(NetManager::version, NetManager::severPlatForm, NetManager::host,
           NetManager::isTestVersion, NetManager::platToken, NetManager::platReceipt);
    Forget(Bootstrap::bLocalTest, Bootstrap::bQuDaoBaiBao, Bootstrap::bZelphu, Bootstrap::isIphone,
           Bootstrap::admode, Bootstrap::checkUpdateKey, Bootstrap::hfsCheckUrl, Bootstrap::hfsUrl,
           Bootstrap::resVersion, Bootstrap::skipShenHe, Bootstrap::bZelphuChangeAccount,
           Bootstrap::bZelphuZhuXiao);
    Forget(Main::m_bConnect, Main::m_bSendEnterGame, Main::m_bMainUpdateFlag,
           Main::m_bIsOtherLogin);
    Forget(Chats::world, Chats::worldTab, Chats::allServers, Chats::calls, Chats::ruins);
    Forget(LoginPanel::loginedUser, MenuBtn::isCobatPanelShow);
    all.emplace_back(FightInfoManager::Clear);
  }
  void OnTestStart(const testing::TestInfo&) override {
    // GoogleTest calls this before it constructs the fixture, so what a fixture sets in its
    // members or its constructor stays in force during its test.
    for (const auto& work : all) work();
  }

  template <class... T>
  void Forget(T&... values) {
    // The variables are captured by reference, their values as a copy. The copy is assigned and
    // not moved, so it can serve again before the next test.
    all.push_back([&values..., atStart = std::tuple(values...)] { std::tie(values...) = atStart; });
  }

  std::vector<std::function<void()>> all;
};

const bool isListening = [] {
  // GoogleTest owns the listener from here on. It has to be registered before the tests run, or it
  // would miss the start of the program and have nothing to restore.
  testing::UnitTest::GetInstance()->listeners().Append(new Forgetting);
  return true;
}();

std::string TextOf(const std::string& file) {
  std::ifstream text(file);
  return {std::istreambuf_iterator<char>(text), {}};
}

// A setting that is added to the program must also be added above.
TEST(House, NothingOutlastsATest) {
  const std::string here = TextOf("tests/forgetting_test.cpp");
  // A declaration may span several lines, up to its semicolon. In "int a = 1, b" the last pattern
  // finds a and b, but not int, because no comma, end or initial value follows it.
  const std::regex include("#include \"([^\"]+)\""), kept("\n *static inline ([^;]+);"),
      name("(\\w+)( = [^,]+)?(,|$)");
  // The iterators point into the text, so callers keep it in a variable for as long as they loop.
  const auto each = [](const std::string& text, const std::regex& wanted) {
    return std::ranges::subrange(std::sregex_iterator(text.begin(), text.end(), wanted),
                                 std::sregex_iterator());
  };
  for (const std::smatch& header : each(here, include)) {
    std::string text = TextOf("src/" + header[1].str());
    // Without a private part, find returns npos, which exceeds the size, and the whole text stays.
    text.resize(std::min(text.size(), text.find("\n private:")));
    for (const std::smatch& declaration : each(text, kept)) {
      const std::string names = declaration[1];
      if (names.starts_with("const") || names.starts_with("Ref<")) continue;
      // A comma between template arguments would make a type look like a name. Without a '>' the
      // sum npos + 1 is 0, and nothing is cut off.
      const std::string withoutType = names.substr(names.rfind('>') + 1);
      for (const std::smatch& found : each(withoutType, name))
        EXPECT_TRUE(std::regex_search(here, std::regex("::" + found[1].str() + "\\b")))
            << found[1] << " of " << header[1];
    }
  }
}

}  // namespace
