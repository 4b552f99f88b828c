#pragma once

#include <algorithm>
#include <any>
#include <compare>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <typeinfo>
#include <vector>

#include "engine/Callback.h"
#include "engine/Living.h"
#include "engine/Log.h"

// An event, such as a change of the player's level. An enum value or a text identifies it.
class EventCode {
 public:
  EventCode(std::string text) : text(std::move(text)) {}
  EventCode(const char* text) : text(text) {}
  template <class E>
  requires std::is_enum_v<E> EventCode(E member)
      : kind(typeid(E)), number(static_cast<int64_t>(member)) {}

  friend auto operator<=>(const EventCode&, const EventCode&) = default;

 private:
  std::type_index kind = typeid(std::string);
  int64_t number = 0;
  std::string text;
};

// A function that is called when an event happens, until its owner is destroyed.
template <class... A>
class Observer {
 public:
  Observer() = default;

  template <class Base, std::derived_from<Base> T, class R, class... P>
  Observer(T* owner, R (Base::*member)(P...))
      : owner(owner), work(std::make_shared<MemberCall<Base, R, P...>>(owner, member)) {}

  template <class F>
  Observer(Living* owner, F function)
      : owner(owner), work(std::make_shared<FunctionCall<F>>(std::move(function))) {}

  explicit operator bool() const { return work && owner; }

  bool operator()(const EventCode& code, const A&... values) const {
    bool isHandled = false;
    if (*this) Log::Guard(*owner, "observer", [&] { isHandled = work->Run(code, values...); });
    return isHandled;
  }

  friend bool operator==(const Observer& a, const Observer& b) {
    return a.work == b.work || (a.work && b.work && a.work->Equals(*b.work));
  }

 private:
  struct Work {
    virtual ~Work() = default;
    virtual bool Run(const EventCode& code, const A&... values) = 0;
    virtual bool Equals(const Work&) const { return false; }
  };

  // Calls the function with the arguments that it takes: the event and its values, only the values,
  // or none. Returns true if the function does, which means that it has handled the event.
  template <class F>
  static bool Call(F&& function, const EventCode& code, const A&... values) {
    if constexpr (std::is_invocable_v<F, const EventCode&, const A&...>)
      return IsHandled([&] { return function(code, values...); });
    else if constexpr (std::is_invocable_v<F, const A&...>)
      return IsHandled([&] { return function(values...); });
    else
      return IsHandled(function);
  }

  template <class F>
  static bool IsHandled(F&& call) {
    if constexpr (std::is_same_v<decltype(call()), bool>)
      return call();
    else
      return call(), false;
  }

  template <class T, class R, class... P>
  struct MemberCall final : Work {
    MemberCall(T* target, R (T::*member)(P...)) : target(target), member(member) {}
    bool Run(const EventCode& code, const A&... values) override {
      return Call(std::bind_front(member, target), code, values...);
    }
    bool Equals(const Work& other) const override {
      const auto* call = dynamic_cast<const MemberCall*>(&other);
      return call && call->target == target && call->member == member;
    }
    T* target;
    R (T::*member)(P...);
  };

  template <class F>
  struct FunctionCall final : Work {
    explicit FunctionCall(F function) : function(std::move(function)) {}
    bool Run(const EventCode& code, const A&... values) override {
      return Call(function, code, values...);
    }
    F function;
  };

  Ref<Living> owner;
  std::shared_ptr<Work> work;
};

// Sends events between parts of the game that don't know each other. If an event has values, both
// calls must name the same types for them:
//
//   Notifier::Reg(PlayerChange::Bag, {this, &PackagePanel::UpdateShow});
//   Notifier::Notify(PlayerChange::Bag);
//   Notifier::Reg<SDKUser>("__sdk_login_ok", {this, &RegisterPanel::OnSDKLogin});
//   Notifier::Notify<SDKUser>("__sdk_login_ok", user);
class Notifier {
 public:
  // Adds an observer, who is called at each such event. Returns false if it was added before.
  template <class... A>
  static bool Reg(const EventCode& code, std::type_identity_t<Observer<A...>> observer) {
    if (!observer) throw std::invalid_argument("observer can not be null!");
    auto& observers = dicObserver[code];
    std::erase_if(observers, [](const std::any& each) { return IsGone<A...>(each); });
    if (Find(observers, observer) != observers.end()) return false;
    observers.emplace_back(std::move(observer));
    return true;
  }

  static void Unreg() { dicObserver.clear(); }
  static void Unreg(const EventCode& code) { dicObserver.erase(code); }
  template <class... A>
  static void Unreg(const EventCode& code, const std::type_identity_t<Observer<A...>>& observer) {
    const auto observers = dicObserver.find(code);
    if (observers == dicObserver.end()) return;
    const auto found = Find(observers->second, observer);
    if (found != observers->second.end()) observers->second.erase(found);
  }

  template <class... A>
  static void Notify(const EventCode& code, const std::type_identity_t<A>&... values) {
    ++happenings;
    for (const Observer<A...>& observer : ObserversOf<A...>(code)) observer(code, values...);
  }
  template <class... A>
  static void NotifyOrdered(const EventCode& code, const std::type_identity_t<A>&... values) {
    ++happenings;
    for (const Observer<A...>& observer : ObserversOf<A...>(code))
      if (observer(code, values...)) return;
  }

 private:
  using Observers = std::vector<std::any>;  // each an Observer<…>

  template <class... A>
  static bool IsGone(const std::any& each) {
    const auto* observer = std::any_cast<Observer<A...>>(&each);
    return observer && !*observer;
  }

  template <class... A>
  static Observers::iterator Find(Observers& observers, const Observer<A...>& wanted) {
    return std::ranges::find_if(observers, [&](const std::any& each) {
      const auto* observer = std::any_cast<Observer<A...>>(&each);
      return observer && *observer == wanted;
    });
  }

  // Returns those that take values of these types. A copy, because they may change the list.
  template <class... A>
  static std::vector<Observer<A...>> ObserversOf(const EventCode& code) {
    std::vector<Observer<A...>> found;
    const auto observers = dicObserver.find(code);
    if (observers == dicObserver.end()) return found;
    for (const std::any& each : observers->second)
      if (const auto* observer = std::any_cast<Observer<A...>>(&each)) found.push_back(*observer);
    return found;
  }

  static inline std::map<EventCode, Observers> dicObserver;
};
