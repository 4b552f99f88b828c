/*
 * Declares the account page, whose buttons are tied to their handlers right here. UpdateShow sets
 * the two labels and the one caption that depend on the account and the config, while the other
 * captions stay as given.
 */
#pragma once

#include "login/XieYiPanel.h"
#include "ui/SinglePanel.h"

// The page where a player can change his password or his phone, or log out.
class AccountInfoPanel final : public SinglePanel<AccountInfoPanel> {
 private:
  void UpdateShow() override;
  void OnChangeBtnClick();
  void OnBangdingBtnClick();
  void OnZhuxiaoBtnClick();
  void OnExitBtnClick();

  Label Text_account{this, "go/#account"};
  Button Button_changeBtn{this, "go/#changeBtn", &AccountInfoPanel::OnChangeBtnClick,
                          "修 改 密 码"};
  // This caption is only the first one: UpdateShow replaces it with 更 换 手 机 if a phone is bound.
  Button Button_bangdingBtn{this, "go/#bangdingBtn", &AccountInfoPanel::OnBangdingBtnClick,
                            "手 机 绑 定"};
  Button Button_zhuxiaoBtn{this, "go/#zhuxiaoBtn", &AccountInfoPanel::OnZhuxiaoBtnClick,
                           "注 销 账 号"};
  Button Button_exitBtn{this, "go/#exitBtn", &AccountInfoPanel::OnExitBtnClick, "退 出 登 录"};
  Label Text_qq{this, "go/qqBg/#qq"};
  // Here 0 is the terms of service and 1 the privacy terms, but BrennicPanel's agreement page
  // counts them from 1.
  Button Button_fuwuBtn{this, "go/tiaokuan/#fuwuBtn", [] { XieYiPanel::Instance().ShowType(0); },
                        "《服务条款》"};
  Button Button_siyinBtn{this, "go/tiaokuan/#siyinBtn", [] { XieYiPanel::Instance().ShowType(1); },
                         "《隐私条款》"};
};
