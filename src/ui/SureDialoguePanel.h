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

// What a question is about. The action that the player agrees to reads it; nothing in it is left
// from the question before.
struct Question {
  int parama = 0;
  std::vector<int> args;
  int64_t index = 0;  // of a listing
  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // who wears it
  const CharacterLocalInfo* charCfg = nullptr;
  std::any obj;  // a message of the server
  Callback<> action;
};

// The yes/no dialog that the whole game shares. Most questions come with what OK does:
//
//   SureDialoguePanel::Show("出售", "确定出售吗？", {this, [this, item = it] { Sell(item); }});
//
// The action ends with its owner, and the question with it. Capture by value what it acts on: the
// panel may show something else by then. Questions that are asked from several places have a key,
// and their action stands in a table:
//
//   SureDialoguePanel::Show("背包扩充", text, "kuochongbeibao");
//
// Inside a ruin only the second kind is asked, and only about a number, a list or somebody.
class SureDialoguePanel final : public SinglePanel<SureDialoguePanel> {
 public:
  static void Show(const std::string& tipsName, const std::string& tips, Callback<> action);
  static void Show(const std::string& tipsName, const std::string& tips,
                   const std::string& methodName, Question about = {});
  // The player may say that he doesn't want to be asked this again. Until the next login the action
  // then runs at once.
  static void ShowCheckLoginAction(const std::string& tipsName, const std::string& tips,
                                   const std::string& checkLoginKey, Callback<> action);
  void Hide() override;

  // Logs out: with the server's consent, or without. The second one forgets the player at once and
  // goes back to the login after that time.
  static void Zhuxiao();
  static void ZhuxiaoRightNow(float seconds = 0);

  // Whether that question is open.
  static bool Asks(std::string_view methodName);

  using Action = std::function<bool(const Question& about)>;
  using Refusal = std::function<void(const Question& about)>;
  // What OK does for a key, such as [](const Question& about) { … } or [] { … }. It closes the
  // dialog unless it returns false. Cancel may have something to do as well.
  template <class Sure>
  static void AddAction(const std::string& methodName, Sure sure, Refusal cancel = {}) {
    Add(methodName, Wrap(std::move(sure)), std::move(cancel), false);
  }
  // The same for what other players ask: it waits until the open question is closed, so that nobody
  // agrees to something that has just come up under his finger.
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
  unsigned number = 0;  // of the question that is open
  std::deque<Asked> waiting;
  std::set<std::string> loginCheckDic;  // what the player doesn't want to be asked again
};

// For an action that can't be done now: says why, and leaves the question open.
inline bool Refuse(std::string_view toast) {
  MessageManger::Show(toast);
  return false;
}
