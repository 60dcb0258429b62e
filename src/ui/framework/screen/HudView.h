#pragma once
#include <utility>

#include "engine/scene/Component.h"
#include "ui/framework/screen/Wired.h"

// The base of views: a screen's widgets, or a cell's. A view is passive and shows what it is given. It has one typed
// function that does the work, and Refresh only unpacks for it:
//
//   void Show(const std::string& title, int count);
//   void Refresh(const Args& args) override { Unpack(args, &RewardView::Show); }
//
// It may be refreshed before Init has run. A subclass that overrides OnWake or OnDestroy calls the base's.
class HudView : public Wired<> {
 public:
  bool IsInitRedDotListener = false;

  // When the view starts.
  virtual void Init() {}
  // At waking or the first refresh, and at destruction. Overrides call these first.
  virtual void AddRedDotInvokeCall() { IsInitRedDotListener = true; }
  virtual void RemoveRedDotInvokeCall() { IsInitRedDotListener = false; }
  virtual void StateCodeUpdate() {}

  // An override begins with this one, or with Unpack.
  virtual void Refresh(const engine::Args& args);
  virtual void RefreshActive(const engine::Args& args);

 protected:
  void OnWake() override;
  void OnStart() override { Init(); }
  void OnDestroy() override;

  // The base's refresh, then `show` with the arguments. Missing ones are their types' defaults, and anything can be
  // read as a text. Throws InvalidCast.
  template <class View, class Result, class... Parameters>
  void Unpack(const engine::Args& args, Result (View::*show)(Parameters...)) {
    HudView::Refresh(args);
    [&]<size_t... Index>(std::index_sequence<Index...>) {
      (static_cast<View*>(this)->*show)(ArgumentAt<std::remove_cvref_t<Parameters>>(args, Index)...);
    }(std::index_sequence_for<Parameters...>());
  }

 private:
  template <class T>
  static T ArgumentAt(const engine::Args& args, size_t index) {
    if (index >= args.size() || args[index].IsNone()) return T{};
    if constexpr (std::same_as<T, std::string>) {
      return args[index].ToString();
    } else if constexpr (std::same_as<T, engine::Value>) {
      return args[index];
    } else {
      T value{};
      return args[index].ConvertTo(engine::TypeOf<T>(), &value) ? value : args[index].As<T>();
    }
  }

  DESCRIBED(HudView)
};
