/*
 * Plays the login as a player on a new device would, from the first start through account, age,
 * terms and server to a character in the game. The fixture holds both sides: the client's stage,
 * the account and resource service in web, and the game server in server. A test taps and types by
 * path, then waits for a text in a hint or notice. Faults are set on web.http, web.accounts or
 * server, and those that last have to be cleared before the way goes on. The last test needs none
 * of this and checks only how forms are packed.
 */
#include <SDL_keycode.h>
#include <unistd.h>

#include <filesystem>

#include "config/encrypter.h"
#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "engine/Assets.h"
#include "http/AssetCfg.h"
#include "http/HttpTransfer.h"
#include "http/NetRequest.h"
#include "login/SetaPasswordPanel.h"
#include "login/age.h"
#include "net/AppConst.h"
#include "net/Connection.h"
#include "net/LogicModel.h"
#include "newdevice.h"
#include "player/records/MailData.h"
#include "protocol/fight.h"
#include "protocol/frame.h"
#include "protocol/kinds.h"
#include "rules/accounts.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "ui/SureDialoguePanel.h"

namespace fs = std::filesystem;
using namespace std::string_literals;

namespace {

// Stands in for the player's identity number wherever a form asks for one.
constexpr const char* card = "110101199003074514";
// The second is the part of the login page that shows once an account is logged in, with the
// server's name and the button into the game.
const std::string screen = "Pages/LoginPanel/", half = screen + "LoginFinshBG/";

// Follows one player through the first start, a second start with broken connections, and a logout
// after which another account logs in. The parts build on each other: the restart needs the saved
// account, and the logout needs a game full of data.
TEST_F(Login, LeadsFromTheFirstStartIntoTheGame) {
  Start();
  web.accounts.Create("yunzhong", "secret1");
  LogIn("yunzhong", "secret1");
  ASSERT_TRUE(Tap("Dialogs/LoginGongGaoPanel/sureBtn"));
  ProveAge();
  // The terms aren't accepted yet, so this tap must lead to a notice and not into the game.
  ASSERT_TRUE(Tap(half + "Button"));
  EXPECT_TRUE(Says(notice, "请先认真阅读并且同意")) << "the player has to accept the terms himself";
  ASSERT_TRUE(Tap(closeNotice));
  ASSERT_TRUE(Tap(half + "Toggle"));
  EXPECT_TRUE(Says(half + "currentBtn/Text", "电信一区  照影(新)")) << "the newest that is open";
  ASSERT_TRUE(Tap(half + "currentBtn"));
  // Picks a server other than the one offered, so that the next start can show that the choice was
  // kept.
  ASSERT_TRUE(Tap("Dialogs/ChosenServerPanel/zones/btn02"));
  ASSERT_TRUE(Tap("Dialogs/ChosenServerPanel/list/server(Clone)"));
  EXPECT_TRUE(Says(half + "currentBtn/Text", "天劫区  归墟"));
  ASSERT_TRUE(Tap(half + "Button"));

  const std::string panel = "Pages/CreateCharacterPanel/Bg/";
  ASSERT_TRUE(Tap(panel + "startBtn"));
  EXPECT_TRUE(Says(panel + "Tips", "请点击输入框输入姓名"));
  // Seven characters are one too many, the second name holds a forbidden word, and the third
  // consists of blanks, one of them a full-width space that must count as empty too.
  for (const auto& [name, tip] : {std::pair("一二三四五六七", "不能超过六个字"),
                                  {"管理员", "包含敏感字"},
                                  {" 　", "请点击输入框输入姓名"}}) {
    ASSERT_TRUE(Type(panel + "nameInput/InputField", name));
    ASSERT_TRUE(Tap(panel + "startBtn"));
    EXPECT_TRUE(Says(panel + "Tips", tip));
  }
  ASSERT_TRUE(Type(panel + "nameInput/InputField", "云舟"));
  ASSERT_TRUE(Tap(panel + "startBtn"));
  // Each tap goes on by one line of the opening story.
  for (int line = 0; line < 9; ++line) ASSERT_TRUE(Tap("Pages/DramaStartGame/btnPanel/btn"));
  ASSERT_TRUE(IsInGame());
  EXPECT_EQ(PlayerInfoForSocket::_instance->playerName, "云舟");

  // Gifts of the account service go into the offline version of the game, which the device saves.
  const auto pills = [] {
    const Ref<PlayerInfoManager>& store = PlayerInfoManager::_instance;
    // Before the offline version has been made there is no store, which counts as no pills, so
    // Until can ask from the start.
    return store ? store->ComputeInventoryNum(25, store->daojuItemList) : 0;
  };
  // The code brings five pieces of item 25.
  NetManager::_instance->PostCDKReward("LANXIJI");
  EXPECT_TRUE(Until([&] { return pills() == 5; }));
  MyLauncher::Show("EmailPanel");
  // Only the mail with state 0 adds its two pills, 5 + 2 = 7. If the claimed one paid again there
  // would be 9.
  for (const int state : {2, 0})  // the first was claimed before
    NetManager::_instance->PostMailReward(
        {.state = state, .inventoryIDs = {25}, .inventoryNums = {2}}, true);
  EXPECT_TRUE(Until([&] { return pills() == 7; }));
  EXPECT_TRUE(Says("Dialogs/EmailPanel/emailNumText", "邮件数量：3"))
      << "the account's own was claimed";
  const std::string ranking = "Dialogs/PaihangPanel/";
  MyLauncher::Show("PaihangPanel");
  EXPECT_TRUE(Says(ranking + "own/myPaimingText", "我的排名：")) << "on the game server";
  // Now the list is filled from the account service, which knows the player by the name of his
  // account and not by that of his character.
  NetManager::_instance->PostPaihangPower(2, false, 0);
  EXPECT_TRUE(Says(ranking + "list/row(Clone)/who/PlayerLine/texts/nameText", "1级 yunzhong"));

  // The saved file may show the account's name, but not the password as it was typed.
  const std::string kept = Files::Read(Files::DataFolder() + "accountInfo.txt").value();
  EXPECT_NE(kept.find("yunzhong"), kept.npos);
  EXPECT_EQ(kept.find("secret1"), kept.npos);

  // The next start logs in by itself, and knows the server.
  Restart();
  EXPECT_TRUE(Says(half + "LgoinfInfoBtn/Text", "yunzhong"));
  EXPECT_TRUE(Says(half + "currentBtn/Text", "归墟"));
  EXPECT_EQ(web.http.asked["/res/files"], 0) << "nothing has changed";
  ASSERT_TRUE(Tap("Dialogs/LoginGongGaoPanel/sureBtn"));
  // The connection breaks before the first byte, or among the player's data. It does so again if
  // the client has noticed it early enough for another try.
  for (const int bytes : {0, 1000}) {
    // With 0 the connection breaks before anything arrives, with 1000 in the middle of the data.
    // Both must end in the same notice.
    server.cutAfter = bytes;
    ASSERT_TRUE(Tap(half + "Button"));
    EXPECT_TRUE(Until([&] {
      // Asks whether a cut is set at all and not whether it is 0, because 0 is a valid place to
      // cut. An empty value means that the cut has happened, so it is set again for the client's
      // next try.
      if (!server.cutAfter) server.cutAfter = bytes;
      return TextOf(notice).find("当前网络无法连接") != std::string::npos;
    })) << bytes;
    // Without this the next login would be cut as well.
    server.cutAfter.reset();
    ASSERT_TRUE(Tap(closeNotice));
  }
  ASSERT_TRUE(Tap(half + "Button"));
  ASSERT_TRUE(IsInGame());

  // A logout leads back without another start, and leaves nothing to the next account.
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  // Makes sure that there is something to lose; otherwise the check for emptiness after the logout
  // would prove nothing.
  EXPECT_FALSE(player.characterData.empty() || player.taskItemDic.empty());
  LocalCacheData::dongfuStrList = {"云舟闭关"};
  web.accounts.readyMade = {"another"};  // the first login makes it
  // Saves another account in place of the present one, so the login page that follows the logout
  // logs in with it.
  LocalCacheData::sdkuser = SDKUser{.userName = "another1", .password = "secret2"};
  LocalCacheData::SaveAccountInfo();
  // The last argument tells the dialog what its button does, here the logout.
  SureDialoguePanel::Show("退出", "确定退出游戏吗？", "zhuxiao");
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  // "001" is the scene of the login.
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "001"; }));
  EXPECT_TRUE(Says(half + "LgoinfInfoBtn/Text", "another1"));
  EXPECT_TRUE(player.characterData.empty() && player.taskItemDic.empty());
  // This account is new, so its first try asks for the age and only the second leads on. The terms
  // were accepted before the logout and aren't asked for again.
  ASSERT_TRUE(Tap(half + "Button"));
  ProveAge();
  ASSERT_TRUE(Tap(half + "Button"));
  EXPECT_TRUE(Sees("Pages/CreateCharacterPanel"));
  // The line that the first account left must not appear in the second one's game.
  EXPECT_TRUE(LocalCacheData::dongfuStrList.empty());
}

// The player has deleted his character, but the answer was lost with the connection.
TEST_F(Login, AnAccountWithoutItsCharacterLeavesTheGame) {
  Start();
  web.accounts.Create("yunzhong", "secret1");
  LogIn("yunzhong", "secret1");
  ASSERT_TRUE(Tap("Dialogs/LoginGongGaoPanel/sureBtn"));
  ProveAge();
  ASSERT_TRUE(Tap(half + "Toggle"));
  ASSERT_TRUE(Tap(half + "Button"));
  ASSERT_TRUE(Type("Pages/CreateCharacterPanel/Bg/nameInput/InputField", "云舟"));
  ASSERT_TRUE(Tap("Pages/CreateCharacterPanel/Bg/startBtn"));
  for (int line = 0; line < 9; ++line) ASSERT_TRUE(Tap("Pages/DramaStartGame/btnPanel/btn"));
  ASSERT_TRUE(IsInGame());

  LogicModel::Instance->CTosQingHaoChongLai();
  // A single byte still gets through, so the client never reads the answer and takes this for an
  // ordinary break.
  server.cutAfter = 1;
  ASSERT_TRUE(Says("Questions/SureDialoguePanel/basedescText", "是否重新连接"));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  // The reconnect finds no character, and the client must go back to the login instead of waiting
  // for a game.
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "001"; }));
  ASSERT_TRUE(Tap(half + "Button"));
  EXPECT_TRUE(Sees("Pages/CreateCharacterPanel"));
}

// Goes through the whole life of an account: registered by phone, tied to a second phone, then
// given a new password. The account keeps the first number as its name throughout, while the bound
// phone changes.
TEST_F(Login, AnAccountIsMadeFoundAgainAndTiedToAPhone) {
  Start();
  const std::string phone = "13800138000", form = "Dialogs/NewRegistePanel/bg/";
  ASSERT_TRUE(Tap(screen + "loginChoseShowPanel/shenheLoginBtn"));
  ASSERT_TRUE(Tap("Dialogs/BrennicPanel/methods/youkeLoginBtn"));
  // No number has been typed yet, so no code may be sent.
  ASSERT_TRUE(Tap(form + "verifyCode/#countDown"));
  EXPECT_TRUE(Says(hint, "请输入正确的手机号"));
  ASSERT_TRUE(Type(form + "phone/#phone", phone));
  ASSERT_TRUE(Tap(form + "verifyCode/#countDown"));
  // The service has to have made the code before the test can read it there, in place of a message
  // on the phone.
  ASSERT_TRUE(Until([&] { return web.accounts.codes.contains(phone); }));
  EXPECT_TRUE(Says(form + "verifyCode/#countDown", "重新发送59)"));
  // While the button counts down, a second code can't be asked for.
  EXPECT_FALSE(stage.pointer.CanTap(form + "verifyCode/#countDown/Text"));

  ASSERT_TRUE(Type(form + "verifyCode/#verifyCode", web.accounts.codes[phone]));
  ASSERT_TRUE(Type(form + "password/#password", "secret1"));
  // Differs from the first password on purpose; the form must notice it and keep the rest of what
  // was typed.
  ASSERT_TRUE(Type(form + "password02/#passwordTwo", "secret2"));
  EXPECT_TRUE(IsShown(form + "password02/#passwordTwo02")) << "the frame around it";
  ASSERT_TRUE(Tap(form + "#sureBtn"));
  EXPECT_FALSE(IsShown(form + "password02/#passwordTwo02")) << "he no longer types there";
  EXPECT_TRUE(Says(hint, "两次密码不一致"));
  ASSERT_TRUE(Type(form + "password02/#passwordTwo", "secret1"));
  ASSERT_TRUE(Tap(form + "tiaokuan/#Toggle"));
  ASSERT_TRUE(Tap(form + "#sureBtn"));
  EXPECT_TRUE(Says(hint, "注册成功"));
  // The phone number is the name of the new account.
  ASSERT_TRUE(web.accounts.Find(phone));

  ASSERT_TRUE(Tap("Dialogs/BrennicPanel/input/sureBtn")) << "the new account is filled in";
  ASSERT_TRUE(Tap("Dialogs/LoginGongGaoPanel/sureBtn"));
  ProveAge();

  // The account gets another phone, which the present one has to confirm.
  const std::string next = "13900139000", binding = "Dialogs/IphoneBindPanel/bg/";
  // Puts the service's clock ahead by more than the minute between two codes, so the test needn't
  // wait for it.
  web.accounts.now = [] { return time(nullptr) + 100; };
  ASSERT_TRUE(Tap(half + "changeUIBtn"));
  ASSERT_TRUE(Tap("Dialogs/AccountInfoPanel/go/#bangdingBtn"));
  // Tries the new number first, which isn't bound yet. Only the bound one may be confirmed.
  ASSERT_TRUE(Type("Dialogs/ChongZhiMiMaPanel/userMobile", next));
  ASSERT_TRUE(Tap("Dialogs/ChongZhiMiMaPanel/sureBtn"));
  EXPECT_TRUE(Says(hint, "请输入绑定的手机号"));
  ASSERT_TRUE(Type("Dialogs/ChongZhiMiMaPanel/userMobile", phone));
  ASSERT_TRUE(Tap("Dialogs/ChongZhiMiMaPanel/sureBtn"));
  // The page hides the four digits in the middle of the number.
  EXPECT_TRUE(Says("Dialogs/InputCodePanel/desc01", "138****8000"));
  ASSERT_TRUE(Type("Dialogs/InputCodePanel/code", web.accounts.codes[phone]));
  ASSERT_TRUE(Tap("Dialogs/InputCodePanel/sureBtn"));
  ASSERT_TRUE(Type(binding + "phone/#phone", next));
  ASSERT_TRUE(Tap(binding + "verifyCode/#countDown"));
  ASSERT_TRUE(Until([&] { return web.accounts.codes.contains(next); }));
  ASSERT_TRUE(Type(binding + "verifyCode/#verifyCode", web.accounts.codes[next]));
  // The name and the number given here are kept with the account, and the forgotten password is
  // checked against them below.
  ASSERT_TRUE(Type(binding + "userName/#userName", "云舟"));
  ASSERT_TRUE(Type(binding + "identity/#identity", card));
  ASSERT_TRUE(Tap(binding + "#sureBtn"));
  EXPECT_TRUE(Says(hint, "绑定手机成功"));
  // Found by its old name, the account now has the new phone.
  EXPECT_EQ(web.accounts.Find(phone)->phone, next);

  // A forgotten password is set anew with the phone that is bound now.
  const std::string forgotten = "Dialogs/ForgetPassPanel/bg/";
  // Another 100 seconds on, as this is one more code for a phone that just had one.
  web.accounts.now = [] { return time(nullptr) + 200; };
  ASSERT_TRUE(Tap(half + "changeUIBtn"));
  ASSERT_TRUE(Tap("Dialogs/AccountInfoPanel/go/#changeBtn"));
  // The account is named by its first number but the code goes to the second, so mixing them up
  // would fail here.
  ASSERT_TRUE(Type(forgotten + "account/#accounts", phone));
  ASSERT_TRUE(Type(forgotten + "phone/#phone", next));
  ASSERT_TRUE(Tap(forgotten + "verifyCode/#countDown"));
  ASSERT_TRUE(Until([&] { return web.accounts.codes.contains(next); }));
  ASSERT_TRUE(Type(forgotten + "verifyCode/#verifyCode", web.accounts.codes[next]));
  // Not the name that was given when the phone was bound, so the password must stay as it is.
  ASSERT_TRUE(Type(forgotten + "userName/#userName", "云中"));
  ASSERT_TRUE(Type(forgotten + "identity/#identity", card));
  ASSERT_TRUE(Type(forgotten + "password/#password", "another1"));
  ASSERT_TRUE(Type(forgotten + "password02/#passwordTwo", "another1"));
  ASSERT_TRUE(Tap(forgotten + "#sureBtn"));
  EXPECT_TRUE(Says(hint, "实名信息与注册填写不符"));
  ASSERT_TRUE(Type(forgotten + "userName/#userName", "云舟"));
  // The refusal must not have used up the code, for no other is asked for.
  ASSERT_TRUE(Tap(forgotten + "#sureBtn")) << "with the same code";
  EXPECT_TRUE(Says(hint, "修改密码成功"));
  // Reads the saved file anew, so that the check sees what a restart would see and not what is
  // still in memory.
  ASSERT_TRUE(LocalCacheData::ReadAccountInfo());
  EXPECT_EQ(LocalCacheData::sdkuser->password, "another1") << "the next start logs in with it";
  ASSERT_TRUE(Tap("Dialogs/BrennicPanel/input/sureBtn")) << "the new password is filled in";
  EXPECT_TRUE(Until([&] { return !IsShown("Dialogs/BrennicPanel"); }));
}

// A guest who wants to stay registers in three steps, and can ask for the code once more.
TEST_F(Login, AGuestRegistersStepByStep) {
  Start();
  const std::string phone = "13800138000", enter = "Dialogs/InputCodePanel/",
                    choose = "Dialogs/SetaPasswordPanel/";
  // Presses the return key in a field, which must do the same as the button that confirms the
  // form.
  const auto pressReturn = [&](const std::string& path) {
    stage.Root().At(path).Get<TextField>()->Press(SDLK_RETURN, 0);
  };
  ASSERT_TRUE(Tap(screen + "loginChoseShowPanel/shenheLoginBtn"));
  ASSERT_TRUE(Tap("Dialogs/BrennicPanel/shiwanBtn"));
  ASSERT_TRUE(Tap("Dialogs/YouKeShiWanPanel/Button"));
  ASSERT_TRUE(Type("Dialogs/EnrollPanel/form/userName", phone));
  pressReturn("Dialogs/EnrollPanel/form/userName");
  // The return key must not get past the terms either.
  EXPECT_TRUE(Says(hint, "请先同意用户协议"));
  ASSERT_TRUE(Tap("Dialogs/EnrollPanel/form/Toggle"));
  ASSERT_TRUE(Tap("Dialogs/EnrollPanel/form/sureBtn"));
  // The first code was sent with the form, so the button is locked for a minute. The wait of 70 is
  // a little longer than that.
  ASSERT_TRUE(Until([&] { return stage.pointer.CanTap(enter + "getcodeBtn"); }, 70));
  // The client's minute passes in frames that run faster than real time, so the service's clock
  // has to be moved as well.
  web.accounts.now = [] { return time(nullptr) + 70; };
  ASSERT_TRUE(Tap(enter + "getcodeBtn"));
  // The countdown starts afresh with the second code.
  EXPECT_TRUE(Says(enter + "dowanTiemText", "重新发送（59）"));
  ASSERT_TRUE(Type(enter + "code", web.accounts.codes[phone]));
  ASSERT_TRUE(Tap(enter + "sureBtn"));
  ASSERT_TRUE(Tap(choose + "closeBtn"));
  ASSERT_TRUE(Tap(enter + "sureBtn")) << "the way back leads here again";
  // In this form the field called userName takes the password, and userPassword takes it once
  // more.
  ASSERT_TRUE(Type(choose + "form/userName", "secret1"));
  ASSERT_TRUE(Type(choose + "form/userPassword", "secret1"));
  pressReturn(choose + "form/userPassword");
  ASSERT_TRUE(Tap("Dialogs/BrennicPanel/input/sureBtn"));
  EXPECT_TRUE(Says(half + "LgoinfInfoBtn/Text", phone));

  // Opens the same dialog for another purpose; the fields of the registration must have been
  // cleared.
  SetaPasswordPanel::Instance().Show(phone, AccoutHandleType::forgetPass);
  EXPECT_EQ(TextOf(choose + "form/userPassword"), "") << "nothing is left of the last password";
}

// Each fault stops the update with a notice, whose button goes on where the update stood.
TEST_F(Login, FaultsOfTheUpdateAreMended) {
  const std::string parameters = "cb/gameparam.txt";
  // One more row makes the table differ from the one the client brings, so the update has to fetch
  // it.
  const std::string changed = Files::Read("assets/" + parameters).value() + "99\t新参数\t0\t\n";
  // The last two names lead out of the folder for resources, and the client must not write them.
  web.resources = {{parameters, changed}, {"../outside.txt", "?"}, {"//etc/outside", "?"}};
  struct Case {
    const char* path;
    HttpServer::Fault fault;
    const char* text;
  };
  const std::string file = "/res/" + parameters;
  bool isFirst = true;
  // Each case fails one step further on: at the hash, at the list of files, and twice at the file
  // itself. A fault that breaks or lacks the answer is an error, one that hangs is a timeout.
  for (const auto& [path, fault, text] :
       {Case{"/res/hash", HttpServer::Fault::Cut, "更新资源错误"},
        {"/res/files", HttpServer::Fault::Silent, "更新资源超时"},
        {file.c_str(), HttpServer::Fault::Missing, "更新资源错误"},
        {file.c_str(), HttpServer::Fault::Stalls, "更新资源超时"}}) {
    SCOPED_TRACE(path);
    // Replaces the fault of the round before, so the tap that follows gets past it and meets the
    // next one.
    web.http.faults = {{path, fault}};
    // The first update starts when the player accepts the privacy terms; the later ones start from
    // the button of the last notice.
    if (std::exchange(isFirst, false))
      ASSERT_TRUE(Tap("Dialogs/NewYinSiPanel/#sureBtn"));
    else
      ASSERT_TRUE(Tap(closeNotice));
    ASSERT_TRUE(Says(notice, text));
  }
  web.http.faults.clear();
  // Now the answers arrive, but with damaged content, first the table and then the list itself.
  // The client must notice both and ask again.
  for (const std::string& damaged : {parameters, "files"s}) {
    web.damagedResource = damaged;
    ASSERT_TRUE(Tap(closeNotice));
    ASSERT_TRUE(Says(notice, "更新资源丢失")) << damaged;
  }
  web.damagedResource.clear();
  ASSERT_TRUE(Tap(closeNotice));
  ASSERT_TRUE(Sees(screen + "loginChoseShowPanel/shenheLoginBtn"));
  EXPECT_EQ(Files::Read(RawFolder() + parameters), changed);
  // Had the names been followed, one file would lie beside the folder of resources and the other
  // in a new folder within it.
  EXPECT_FALSE(fs::exists(Files::DataFolder() + "outside.txt"));
  EXPECT_FALSE(fs::exists(RawFolder() + "etc"));

  // A table that broke on the device is fetched again.
  Files::Write(RawFolder() + parameters, "id\tname\tparam1\tdesc\nfive\t\t\t\n");
  Restart();
  EXPECT_TRUE(Until([&] { return IsShown(screen + "loginChoseShowPanel/shenheLoginBtn"); }, 60));
  // The broken row is gone, and the file is again the one that the service offers.
  EXPECT_EQ(Files::Read(RawFolder() + parameters), changed);
}

// Whatever the account service refuses, the player is told why and can go on.
TEST_F(Login, RefusalsSayWhy) {
  Start();
  web.accounts.Create("yunzhong", "secret1");
  struct Case {
    const char *code, *text;
    bool isNotice;
  };
  // Some refusals come as a notice that has to be closed. Others are a passing hint over the login
  // dialog, which stays open and is closed here so that LogIn can start from the beginning.
  for (const auto& [code, text, isNotice] : {Case{"10000", "版本过低", true},
                                             {"10001", "山门正在修葺", true},
                                             {"-2", "账号或者密码错误", false},
                                             {"-7", "账号或者密码错误", false}}) {
    SCOPED_TRACE(code);
    web.accounts.refuseWith = {{"Account/login", code}};
    LogIn("yunzhong", "secret1");
    ASSERT_TRUE(Says(isNotice ? notice : hint, text));
    if (isNotice)
      ASSERT_TRUE(Tap(closeNotice));
    else
      ASSERT_TRUE(Tap("Dialogs/BrennicPanel/closeBtn"));
  }
  web.accounts.refuseWith.clear();
  // The service now gives no answer at all, which must end in a hint and not in endless waiting.
  web.http.faults = {{"/dios/brennicAccount/login", HttpServer::Fault::Silent}};
  LogIn("yunzhong", "secret1");
  ASSERT_TRUE(Says(hint, "网络错误"));
  web.http.faults.clear();
  // The dialog has stayed open with what was typed, so its button is enough for another try.
  ASSERT_TRUE(Tap("Dialogs/BrennicPanel/input/sureBtn"));
  ASSERT_TRUE(Tap("Dialogs/LoginGongGaoPanel/sureBtn"));
  ProveAge();
  ASSERT_TRUE(Tap(half + "Toggle"));

  // These refusals come later, when the player is logged in and enters a game server.
  for (const auto& [code, text, isNotice] : {Case{"-102", "系统正在维护中", true},
                                             {"-108", "转移了充值数据", true},
                                             {"-1", "你选择的服务器不存在", true}}) {
    SCOPED_TRACE(code);
    web.accounts.refuseWith = {{"Account/loginForLsUpdate", code}};
    ASSERT_TRUE(Tap(half + "Button"));
    ASSERT_TRUE(Says(notice, text));
    ASSERT_TRUE(Tap(closeNotice));
  }
  web.accounts.refuseWith.clear();
  // A reference to the service's counter, set to 0 because the rounds above have already asked for
  // this path.
  int& asked = web.http.asked["/dios/brennicAccount/loginForLsUpdate"];
  asked = 0;
  web.http.faults = {{"/dios/brennicAccount/loginForLsUpdate", HttpServer::Fault::Cut}};
  ASSERT_TRUE(Tap(half + "Button"));
  ASSERT_TRUE(Says(hint, "网络错误"));
  EXPECT_EQ(asked, 1) << "a request that may have been carried out isn't repeated";
  web.http.faults.clear();

  // The account service agrees this time, but the game server doesn't answer.
  server.isSilent = true;
  ASSERT_TRUE(Tap(half + "Button"));
  ASSERT_TRUE(Says(notice, "进入游戏服务器失败"));
  ASSERT_TRUE(Tap(closeNotice));
  server.isSilent = false;
  ASSERT_TRUE(Tap(half + "Button"));
  ASSERT_TRUE(Sees("Pages/CreateCharacterPanel"));

  // The connection breaks while the player thinks about a name.
  const std::string question = "Questions/SureDialoguePanel/";
  server.cutAfter = 0;
  ASSERT_TRUE(Says(question + "basedescText", "是否重新连接"));
  // The account service fails as well, so the reconnect itself breaks down. The question must come
  // back, or the player would be stuck.
  web.http.faults = {{"/dios/brennicAccount/loginForLsUpdate", HttpServer::Fault::Cut}};
  ASSERT_TRUE(Tap(question + "keys/sureBtn"));
  EXPECT_TRUE(Says(hint, "网络错误"));
  EXPECT_TRUE(Says(question + "basedescText", "是否重新连接")) << "he can try again";
  web.http.faults.clear();
  ASSERT_TRUE(Tap(question + "keys/sureBtn"));

  // It breaks again in the opening story, which he hears to its end.
  ASSERT_TRUE(Type("Pages/CreateCharacterPanel/Bg/nameInput/InputField", "云舟"));
  ASSERT_TRUE(Tap("Pages/CreateCharacterPanel/Bg/startBtn"));
  ASSERT_TRUE(Sees("Pages/DramaStartGame"));
  // The character exists already, but the story must not be interrupted: the question is answered
  // only after its nine lines, and then leads into the game.
  server.cutAfter = 0;
  for (int line = 0; line < 9; ++line) ASSERT_TRUE(Tap("Pages/DramaStartGame/btnPanel/btn"));
  ASSERT_TRUE(Tap(question + "keys/sureBtn"));
  EXPECT_TRUE(IsInGame());
}

// A stranger who asks the stand-in servers for more than what is his gets nothing, and they go on
// running.
TEST_F(Login, StrangersGetNothingFromTheServers) {
  // Posts a form straight to the service, without the client, and returns the HTTP status.
  const auto ask = [&](const std::string& path, const std::string& form) {
    HttpTransfer transfer(web.http.Address() + path, form, "application/x-www-form-urlencoded");
    EXPECT_TRUE(Until([&] { return transfer.IsDone(); })) << path;
    return transfer.Status();
  };
  const std::string outside = "../build.ninja";
  // The file has to exist, or the 404 below would only mean that there is nothing to send.
  ASSERT_TRUE(Assets::Read("raw/" + outside)) << "the way leads to a file";
  // %2f is an escaped slash, so the path leads out of the folder just as a plain one would.
  EXPECT_EQ(ask("res/..%2fbuild.ninja", ""), 404);
  // The first form lacks the field that the service reads, the second ends in the middle of an
  // escape. Both are bad requests, and the good one after them shows that the service still runs.
  EXPECT_EQ(ask("server/p.php", "a=b"), 400);
  EXPECT_EQ(ask("server/p.php", "x1=%"), 400);
  EXPECT_EQ(ask("res/hash", ""), 200);

  // Lets the game server ask the account service whether the keys of a login are right.
  server.hasKeys = [&](int userID, const std::string& mtKey, const std::string& sKey) {
    return web.accounts.HasKeys(userID, mtKey, sKey);
  };
  Account& account = web.accounts.Create("yunzhong", "secret1");
  const int userID = account.uid * 100;
  // Logs in to the game server with a bare connection and returns the errCode of its answer.
  const auto enter = [&](const std::string& mtKey, const std::string& sKey) {
    using namespace GameServerMessage;
    Connection connection("127.0.0.1", server.Port());
    FrameWriter writer;
    std::string frame;
    writer.Append(frame, envelopeOf<TosEnterGame>.header,
                  Encode(TosEnterGame{.UserID = userID, .mtKey = mtKey, .sKey = sKey}));
    // Send is repeated until it succeeds, as the connection may not be ready at once. The pause of
    // a millisecond leaves the server time between two tries.
    EXPECT_TRUE(Until([&] { return usleep(1000), connection.Send(frame); }));
    // No answer has come yet. Any code from 0 up ends the wait below, so a login that succeeds
    // would end it too.
    int code = -1;
    EXPECT_TRUE(Until([&] {
      usleep(1000);
      // Other messages may come along with the answer and are passed over.
      for (const Received& reply : connection.Collect())
        if (reply.sub == envelopeOf<TocEnterGame>.sub)
          code = static_cast<const TocEnterGame*>(reply.message.get())->errCode;
      return code >= 0;
    }));
    return code;
  };
  EXPECT_EQ(enter("", ""), EnterRefusal::LoginIsOver) << "nobody has logged in";
  // From this key follow the two that a client must show, "mt7" and "s7". One right key isn't
  // enough.
  account.key = "7";
  EXPECT_EQ(enter("mt7", "made up"), EnterRefusal::LoginIsOver);
  // With both keys right the server goes on to look for a character, and this account has none
  // yet.
  EXPECT_EQ(enter("mt7", "s7"), EnterRefusal::NoCharacter);
}

// A login by a store's SDK reaches the account service once, whichever screen is open.
TEST_F(Login, ALoginOfTheStoresSDKIsPostedOnce) {
  ASSERT_TRUE(Tap("Dialogs/NewYinSiPanel/#sureBtn"));
  const SDKUser user{.userName = "道友", .token = "t1", .sdkType = AppConst::SDK_TYPE_QQ};
  ChannelSDK::listener->OnSDKLoginSuccess(user);
  EXPECT_TRUE(Sees("Dialogs/LoginGongGaoPanel")) << "it waited for the tables";
  ChannelSDK::listener->OnSDKInitSuccess();
  // Runs for the whole time and expects that no second request comes, so it would also find a late
  // one.
  EXPECT_FALSE(Until([&] { return web.http.asked["/dios/brennicAccount/login"] > 1; }, 5));
  ChannelSDK::listener->OnSDKLoginFailed("7");
  EXPECT_TRUE(Says(notice, "请重新尝试，error:7"));
}

// Sets the game's time to a fixed moment and reads the age from the identity number, with
// birthdays on that very day and on the day after it.
TEST_F(Login, AgesFollowTheBirthdayInTheIdentityNumber) {
  Start();
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  struct Case {
    const char* identity;
    int age;
    PlayerYearState state;
  };
  // Has to come before SetAge, which counts from this time. In UTC it is still the evening before,
  // so counting there would make the first player 17 and not 18.
  Main::_instance->SetGameServerTime(1700000000);  // 2023-11-15 in China
  // Whoever has his birthday today is already a year older; a day later he isn't. The limits lie
  // at 18, 16 and 8, and the state names the lowest one he is below. One number ends in X, and the
  // last is of the older kind with 15 digits and a year of two.
  for (const auto& [identity, age, state] : {Case{"110101200511154514", 18, PlayerYearState::OK},
                                             {"110101200511164514", 17, PlayerYearState::No18},
                                             {"11010120071201451X", 15, PlayerYearState::No16},
                                             {"110101201511154514", 8, PlayerYearState::No16},
                                             {"110101201511164514", 7, PlayerYearState::No8},
                                             {"110101900307451", 33, PlayerYearState::OK}}) {
    SetAge(BirthdayOf(identity));
    EXPECT_EQ(player.playerYear, age) << identity;
    EXPECT_EQ(player.ZhenShiYear, state) << identity;
  }
}

// A form is written as JSON, packed with gzip and then scrambled with XOR. UnpackBody goes the
// same way back.
TEST(AccountChannel, FormsTravelPackedAndScrambled) {
  std::string body = PackForm({{"name", "道友"}, {"ctype", 1}});
  EXPECT_EQ(UnpackBody(body), R"({"name":"道友","ctype":1})") << "in the order of the form";
  // XOR undoes itself, so scrambling the body again lays the packed bytes open.
  Encrypter::EncodeXor(body);
  // These two bytes begin every gzip stream.
  EXPECT_TRUE(body.starts_with("\x1f\x8b"));
  // Bytes 4 to 7 of a gzip header hold a time. Left at zero, they don't make two equal forms
  // differ.
  EXPECT_EQ(body.substr(4, 4), std::string(4, '\0')) << "the same form is always the same";

  // Scrambled but not packed, so UnpackBody has to tell by the content whether there is anything
  // to unpack.
  std::string plain = R"({"_t":1})";
  Encrypter::EncodeXor(plain);
  EXPECT_EQ(UnpackBody(plain), R"({"_t":1})") << "an answer need not be packed";
}

}  // namespace
