// Handles the replies of the account service about accounts, phones and real names.
#include "config/NetManager.h"
#include "engine/Log.h"
#include "http/AccountReply.h"
#include "login/AccountInfoPanel.h"
#include "login/BrennicPanel.h"
#include "login/ChongZhiMiMaPanel.h"
#include "login/EnrollPanel.h"
#include "login/ForgetPassPanel.h"
#include "login/HintPanel.h"
#include "login/InputCodePanel.h"
#include "login/IphoneBindPanel.h"
#include "login/LoginPanel.h"
#include "login/NewRegistePanel.h"
#include "login/SetaPasswordPanel.h"
#include "login/ShiMingRenZhengPanel.h"
#include "login/age.h"
#include "player/LocalCacheData.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/accounts.h"
#include "ui/TipsTanKuangPanel.h"

using enum AccoutHandleType;

namespace {

struct Refusal {
  std::string_view code;
  const char* text;
};

// Refusals that are the same for a forgotten password and for binding a phone.
constexpr Refusal formRefusals[] = {{"-2", "手机号码格式不正确"},
                                    {"-101", "用户验证数据格式错误"},
                                    {"-102", "身份信息名字或身份证格式不正确"},
                                    {"-6", "验证码尚未验证成功"},
                                    {"-7", "验证码验证模式不正确"},
                                    {"-201", "玩家没有实名认证"},
                                    {"-203", "实名信息与注册填写不符"},
                                    {"-204", "微信或QQ平台登录用户暂时无法提供手机绑定功能"}};

// Tells the player why the service has refused his request. `own` are the codes of this request.
void ShowRefusal(const std::string& code, std::span<const Refusal> own,
                 std::span<const Refusal> common = {}) {
  for (const auto& known : {own, common})
    for (const Refusal& each : known)
      if (each.code == code) return HintPanel::Show(each.text);
  HintPanel::Show("未知错误:" + code);
}

template <class P, class... Others>
void HideIfThere() {
  if (P::_instance) P::_instance->Hide();
  if constexpr (sizeof...(Others) > 0) HideIfThere<Others...>();
}

template <class P>
bool IsThereAndShown() {
  return P::_instance && P::_instance->IsShown();
}

void TooOld(const std::string& group) {
  HideIfThere<BrennicPanel>();
  TipsTanKuangPanel::Show(
      TipsShowMethod::BanbenHaoGuoDi, "注册错误",
      "您当前的版本过低，请加qq群：" + group + "，更新到最新版本，加群更有丰厚礼包等着您哦！");
}

// Says why the account service sent no SMS code.
std::string WhyNoCode(const std::string& ret, AccoutHandleType type) {
  const bool needsBoundPhone = type == forgetPass || type == ChangedBind;
  if (ret == "-3") return fmt::format("{}秒内不要频繁发送", secondsBetweenCodes);
  if (ret == "-4") return "业务繁忙";
  if (ret == "-6") return "该手机号码已经被注册";
  if (ret == "-206") return "该手机号码已经绑定过别的账号";
  if (ret == "-199" && needsBoundPhone) return "请输入绑定的手机号码";
  return "请输入正确的手机号码";  // also for unknown codes, because only the phone was sent
}

// Returns whether the player types the SMS code into InputCodePanel. Most forms have a field for
// it, but not EnrollPanel, and not the form where he changes his phone (ChangedBind).
bool UsesCodePanel(AccoutHandleType type) {
  const bool isOpenAlready = IsThereAndShown<InputCodePanel>();  // he has requested another code
  return isOpenAlready || IsThereAndShown<EnrollPanel>() || type == ChangedBind;
}

void LogInWith(const std::string& account, const std::string& password) {
  BrennicPanel::Instance().SetData(account, password);
  BrennicPanel::Instance().Show();
}

// Saves the new password, because the next automatic login needs it.
void Remember(const std::string& account, const std::string& password) {
  auto& user = LocalCacheData::sdkuser;
  if (!user || user->userName != account) return;
  user->password = password;
  LocalCacheData::SaveAccountInfo();
}

}  // namespace

void NetManager::ShowNetworkError() {
  HintPanel::Show("网络错误，error:" + mContent);
}

// --- New accounts and passwords ---

void NetManager::OnRegisterInfo(const AccountReply& reply, const std::string& userName,
                                const std::string& password) {
  if (reply.ret == "10000") return TooOld(qqUIN);
  if (!reply.IsOk()) return HintPanel::Show("该账号已被注册");
  HintPanel::Show("注册成功");
  HideIfThere<SetaPasswordPanel, InputCodePanel, EnrollPanel>();
  LogInWith(userName, password);
}

void NetManager::OnNewZhuCe(const AccountReply& reply, const std::string& phone,
                            const std::string& password) {
  constexpr Refusal refusals[] = {{"-1", "手机格式错误或长度不对"}, {"-2", "密码长度错误"},
                                  {"-3", "该手机号已被注册"},       {"-8", "验证码错误"},
                                  {"-110", "姓名或身份证格式错误"}, {"-901", "实名认证失败"}};
  if (!reply.IsOk()) return ShowRefusal(reply.ret, refusals);
  HintPanel::Show("注册成功");
  HideIfThere<NewRegistePanel>();
  LogInWith(phone, password);
}

void NetManager::OnChangePhonePassword(const AccountReply& reply) {
  if (reply.ret == "10000") return TooOld(qqUIN);
  if (reply.ret == "-204") return HintPanel::Show("非手机验证用户，修改失败！");
  if (!reply.IsOk()) return HintPanel::Show("修改密码失败，ret：" + reply.ret);
  HideIfThere<SetaPasswordPanel>();
  HintPanel::Show("修改密码成功");
}

void NetManager::OnForgetPass(const AccountReply& reply, const std::string& account,
                              const std::string& password) {
  constexpr Refusal refusals[] = {{"-200", "账号不存在"}, {"-205", "手机号核对失败"}};
  if (!reply.IsOk()) return ShowRefusal(reply.ret, refusals, formRefusals);
  HideIfThere<ForgetPassPanel, AccountInfoPanel>();
  Remember(account, password);
  LogInWith(account, password);
  HintPanel::Show("修改密码成功");
}

// --- Phones ---

// Called when the service has answered the request to bind a phone to the account.
void NetManager::OnIphoneBind(const AccountReply& reply, const std::string& phone) {
  constexpr Refusal refusals[] = {{"-103", "用户登录信息验证失败"},
                                  {"-205", "帐号已绑定手机"},
                                  {"-206", "该手机已绑定其他账号"}};
  if (!reply.IsOk()) return ShowRefusal(reply.ret, refusals, formRefusals);
  HideIfThere<IphoneBindPanel>();
  PlayerInfoForSocket::_instance->iphone = phone;
  HintPanel::Show("绑定手机成功");
}

// Called when the service has answered a request for an SMS code.
void NetManager::OnCsmsGet(const AccountReply& reply, const std::string& mobile,
                           AccoutHandleType type, const Callback<>& errCall) {
  if (!reply.IsOk()) {
    HintPanel::Show(WhyNoCode(reply.ret, type));
    return errCall();
  }
  HintPanel::Show("发送成功");
  if (!UsesCodePanel(type)) return;
  HideIfThere<ChongZhiMiMaPanel, EnrollPanel>();  // the forms without a field for the code
  InputCodePanel::Instance().Show(type, mobile);
}

// Called when the service has checked an SMS code. If it was right, goes on with what the player
// wanted to do.
void NetManager::OnCsmsVerify(const AccountReply& reply, const std::string& mobile,
                              AccoutHandleType type) {
  if (reply.ret == "-2") return HintPanel::Show("手机号失效");
  if (reply.ret == "-5") return HintPanel::Show("验证码输入错误");
  if (!reply.IsOk()) return HintPanel::Show("请输入正确的验证码");
  // One way to register has a panel for each step: the phone, the code (InputCodePanel), and now
  // the password. Other forms have a field for the code, so they are complete, and are sent.
  const bool lacksPassword = type == ZhuChe && IsThereAndShown<InputCodePanel>();
  HideIfThere<InputCodePanel>();
  if (lacksPassword) return SetaPasswordPanel::Instance().Show(mobile, type);
  if (type == ZhuChe) return NewRegistePanel::Instance().SendZhuCe();
  if (type == forgetPass) return ForgetPassPanel::Instance().SendZhuCe();
  if (type == BinDing) return IphoneBindPanel::Instance().SendZhuCe();
  // The player has proved that the old phone is his. Now he can bind another one.
  if (type == ChangedBind) IphoneBindPanel::Instance().Show();
}

// --- Real names ---

// Called when the service has checked the player's real name.
void NetManager::OnShiMing(const AccountReply& reply, const std::string& idCardNumber) {
  const bool isPending = reply.ret == "-901";  // counts as a success until the check is finished
  if (!reply.IsOk() && !isPending) {
    Log::Info("验证失败，错误码：{}", reply.ret);
    return HintPanel::Show("姓名和身份证不匹配");
  }
  if (isPending)
    HintPanel::Show("实名认证中，暂时通过！");
  else
    HintPanel::Show(Certification);
  PlayerInfoForSocket::_instance->bShiMing = true;
  if (LoginPanel::_instance) LoginPanel::_instance->ShowShimingBtn(false);
  SetAge(BirthdayOf(idCardNumber));
  HideIfThere<ShiMingRenZhengPanel>();
}
