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

// What a confirm dialog is about. The registered action gets this data.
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
// Capture the item by value, because the panel may show another one by then.
//
// A dialog that several places show has a key, for which AddAction registers the action:
//
//   SureDialoguePanel::Show("背包扩充", text, "kuochongbeibao");
class SureDialoguePanel final : public SinglePanel<SureDialoguePanel> {
 public:
  static void Show(const std::string& tipsName, const std::string& tips, Callback<> action);
  static void Show(const std::string& tipsName, const std::string& tips,
                   const std::string& methodName, Question about = {});
  // Shows a dialog that the player can switch off until the next login.
  static void ShowCheckLoginAction(const std::string& tipsName, const std::string& tips,
                                   const std::string& checkLoginKey, Callback<> action);
  void Hide() override;

  // Log the player out: Zhuxiao by a request to the server, ZhuxiaoRightNow after `seconds`.
  static void Zhuxiao();
  static void ZhuxiaoRightNow(float seconds = 0);

  // Returns whether the dialog with this key is open.
  static bool Asks(std::string_view methodName);

  using Action = std::function<bool(const Question& about)>;
  using Refusal = std::function<void(const Question& about)>;
  // Registers what OK and Cancel do. The dialog stays open if the OK function returns false.
  template <class Sure>
  static void AddAction(const std::string& methodName, Sure sure, Refusal cancel = {}) {
    Add(methodName, Wrap(std::move(sure)), std::move(cancel), false);
  }
  // For invitations by other players, which wait until no other dialog is open.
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
  unsigned number = 0;  // counts the dialogs, to recognize the one that is open
  std::deque<Asked> waiting;
  std::set<std::string> loginCheckDic;  // the keys of the dialogs that the player has switched off
};

// Shows a toast, and returns false so that the dialog stays open.
inline bool Refuse(std::string_view toast) {
  MessageManger::Show(toast);
  return false;
}
