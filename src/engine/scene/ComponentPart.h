#pragma once
#include <any>

#include "engine/scene/Component.h"

namespace engine {

// A record that works for a component and lives as long as it does: a tree's task, a state's action. It is no Object,
// so whatever may call it later gets a callback from Guarded or Listener, which goes dead with the component.
class ComponentPart : public Polymorphic, public ComponentLookups<ComponentPart> {
 public:
  ComponentPart() = default;
  ComponentPart(const ComponentPart&) = delete;
  ComponentPart& operator=(const ComponentPart&) = delete;

  // All throw MissingObject before the component has taken the part up, and once it is destroyed.
  Component& Host() const { return *host_; }
  SceneObject& Owner() const { return host_->Owner(); }
  Transform& GetTransform() const { return host_->GetTransform(); }

 protected:
  void SetHost(Component& host) { host_ = host; }
  bool HasHost() const { return static_cast<bool>(host_); }

  // Guarded([this] { done_ = true; })
  template <class F>
  Callback<> Guarded(F function) const {
    return {&Host(), std::move(function)};
  }

  // Listener<&IsHit::OnHit>(this). Always the same callback for one method: adding it twice counts once.
  template <auto Method, class T>
  auto Listener(T* self) {
    using Result = decltype(On<Method>(self));
    const Result unguarded = On<Method>(self);
    for (const auto& [identity, listener] : listeners_) {
      if (identity == unguarded.Identity()) return std::any_cast<Result>(listener);
    }
    const Result listener(&Host(), [unguarded](auto&&... values) { return unguarded(values...); });
    listeners_.emplace_back(unguarded.Identity(), listener);
    return listener;
  }

 private:
  friend class ComponentLookups<ComponentPart>;
  const SceneObject& Searched() const { return Owner(); }

  Ref<Component> host_;
  std::vector<std::pair<CallbackIdentity, std::any>> listeners_;
};

}  // namespace engine
