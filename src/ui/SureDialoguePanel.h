#pragma once

#include <any>
#include <deque>
#include <functional>
#include <set>

#include "core/MessageManger.h"
#include "engine/Shared.h"
#include "ui/SinglePanel.h"

class CharacterData;
class InventoryItem;
struct CharacterLocalInfo;

// Data for the function that runs when the player taps OK, for example the item to sell.
struct Question {
  int parama = 0;
  std::vector<int> args;
  int64_t index = 0;  // of an offer in a list
  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // the character who wears `it`
  const CharacterLocalInfo* charCfg = nullptr;
  std::any obj;  // a message from the server
  Callback<> action;
};

// A confirm dialog with the buttons OK and Cancel:
//
//   SureDialoguePanel::Show("出售", "确定出售吗？", {this, [this, item = it] { Sell(item); }});
//
// Capture the item by value: when the player taps OK, the panel may already show another one.
//
// If several panels show the same dialog, give the dialog a name (methodName). Pass this name in
// place of the function, and register with AddAction what OK does:
//
//   SureDialoguePanel::Show("背包扩充", text, "kuochongbeibao");
class SureDialoguePanel final : public SinglePanel<SureDialoguePanel> {
 public:
  static void Show(const std::string& tipsName, const std::string& tips, Callback<> action);
  static void Show(const std::string& tipsName, const std::string& tips,
                   const std::string& methodName, Question about = {});
  // Shows a dialog with a check box. If the player ticks the box and taps OK, later calls with the
  // same checkLoginKey run `action` immediately, without a dialog. That ends with the next login.
  static void ShowCheckLoginAction(const std::string& tipsName, const std::string& tips,
                                   const std::string& checkLoginKey, Callback<> action);
  void Hide() override;

  // Zhuxiao asks the server to log the player out. ZhuxiaoRightNow does it without the server.
  static void Zhuxiao();
  static void ZhuxiaoRightNow(float seconds = 0);

  // Returns whether the dialog is open that was shown with this `methodName`.
  static bool Asks(std::string_view methodName);

  using Action = std::function<bool(const Question& about)>;
  using Refusal = std::function<void(const Question& about)>;
  // Registers what OK and Cancel do in the dialogs that panels show with this `methodName`. If
  // `sure` returns false, the dialog stays open.
  template <class Sure>
  static void AddAction(const std::string& methodName, Sure sure, Refusal cancel = {}) {
    Add(methodName, Wrap(std::move(sure)), std::move(cancel), false);
  }
  // The same for an invitation by another player. It waits until no other dialog is shown.
  template <class Sure>
  static void AddInvitation(const std::string& methodName, Sure sure, Refusal cancel = {}) {
    Add(methodName, Wrap(std::move(sure)), std::move(cancel), true);
  }

 private:
  using Panel::Show;

  struct Asked {
    std::string title, text, methodName, checkLoginKey;
    Question about;
    bool hasAction = false;
  };

  static void Add(const std::string& methodName, Action sure, Refusal cancel, bool isInvitation);
  // Gives all actions the same form. Some have no parameter, or no result, which counts as true.
  template <class Sure>
  static Action Wrap(Sure sure) {
    return [sure = std::move(sure)](const Question& about) {
      const auto call = [&] {
        if constexpr (std::is_invocable_v<Sure, const Question&>)
          return sure(about);
        else
          return sure();
      };
      if constexpr (std::is_same_v<decltype(call()), bool>) return call();
      call();
      return true;
    };
  }

  void PutBackInvitation();
  void Open(Asked next);
  void OpenNext();
  void LockFor(float seconds, const Button& button);
  void OnFrame(float seconds) override;
  void OnSureBtnClick();
  void OnCancelBtnClick();

  Label textName{this, "inventoryName"};
  Label textTips{this, "basedescText"};
  Toggle loginToggle{this, "Toggle", "不再提示"};
  Button closeBtn{this, "closeBtn", &SureDialoguePanel::OnCancelBtnClick};
  Button cancelBtn{this, "keys/cancleBtn", &SureDialoguePanel::OnCancelBtnClick, "取消"};
  Button sureBtn{this, "keys/sureBtn", &SureDialoguePanel::OnSureBtnClick, "确定"};

  Asked asked;
  unsigned questionNumber = 0;  // counts the questions, to recognize the one that is open
  std::deque<Asked> waiting;
  std::set<std::string> loginCheckDic;  // the keys of the dialogs that the player has switched off
};

// If the function of an OK button ends with `return Refuse("…")`, the dialog stays open.
inline bool Refuse(std::string_view toast) {
  MessageManger::Show(toast);
  return false;
}
