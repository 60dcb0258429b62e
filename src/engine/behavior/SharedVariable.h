#pragma once
#include <optional>

#include "engine/scene/Component.h"

namespace engine {

class Material;
class TreeVariables;

// What a tree sees of a task's shared fields.
class SharedField {
 public:
  // Throws when the variable is unknown or of another type.
  virtual void Bind(TreeVariables& variables) = 0;

 protected:
  ~SharedField() = default;
  static std::shared_ptr<void> MemoryOf(TreeVariables& variables, const std::string& name, const TypeInfo& type);
};

// A task's field that content binds to a variable of the tree (`Speed: $AtkSpeed`) or to a constant (`Speed: 2`).
// One that is left out and has no default is unbound, and reads as zero or empty. Writing changes the tree's variable,
// or else the field's own constant.
//
//   SharedFloat Speed = 1;          position += *Direction * (*Speed * Time::Delta());
//   SharedObject Target;            if (*Target) Target.Set(nullptr);
template <class T>
class SharedVariable : public SharedField {
 public:
  SharedVariable() = default;
  template <std::convertible_to<T> U>
  SharedVariable(U constant) : constant_(std::move(constant)) {}

  bool IsBound() const { return variable_ || constant_; }
  const T& operator*() const {
    static const T nothing{};
    return variable_ ? *variable_ : constant_ ? *constant_ : nothing;
  }
  const T* operator->() const { return &**this; }
  T ValueOr(T unbound) const { return IsBound() ? **this : unbound; }

  void Set(T value) { Edit() = std::move(value); }
  // To change it in place.
  T& Edit() { return variable_ ? *variable_ : constant_ ? *constant_ : constant_.emplace(); }

  void Bind(TreeVariables& variables) override {
    if (!name_.empty()) variable_ = std::static_pointer_cast<T>(MemoryOf(variables, name_, TypeOf<T>()));
  }

  template <class Self>
  static void DescribeInherited(TypeBuilder<Self>& type);

 protected:
  ~SharedVariable() = default;

 private:
  template <class Self>
  static std::optional<Self> TryParseName(std::string_view text);

  std::optional<T> constant_;
  std::string name_;
  std::shared_ptr<T> variable_;
};

#define ENGINE_SHARED_VARIABLE(Name, Type)   \
  struct Name final : SharedVariable<Type> { \
    using SharedVariable::SharedVariable;    \
    DESCRIBED(Name)                          \
  }
ENGINE_SHARED_VARIABLE(SharedBool, bool);
ENGINE_SHARED_VARIABLE(SharedInt, int32_t);
ENGINE_SHARED_VARIABLE(SharedFloat, float);
ENGINE_SHARED_VARIABLE(SharedString, std::string);
ENGINE_SHARED_VARIABLE(SharedVector2, Vector2);
ENGINE_SHARED_VARIABLE(SharedVector3, Vector3);
ENGINE_SHARED_VARIABLE(SharedObject, Ref<SceneObject>);
ENGINE_SHARED_VARIABLE(SharedTransform, Ref<Transform>);
ENGINE_SHARED_VARIABLE(SharedMaterial, Ref<Material>);
ENGINE_SHARED_VARIABLE(SharedObjectList, std::vector<Ref<SceneObject>>);
ENGINE_SHARED_VARIABLE(SharedTransformList, std::vector<Ref<Transform>>);
ENGINE_SHARED_VARIABLE(SharedVector2List, std::vector<Vector2>);
#undef ENGINE_SHARED_VARIABLE

}  // namespace engine
