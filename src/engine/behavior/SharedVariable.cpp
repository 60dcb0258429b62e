/*
 * Turns written text into shared fields and links them to a tree's variables. Text such as $Speed
 * only stores a name; once Bind has fetched that variable's memory through MemoryOf, reads and
 * writes go there instead of to the constant.
 */
#include "engine/behavior/SharedVariable.h"

#include "engine/assets/WrittenAsFirstField.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/TreeVariables.h"

namespace engine {

std::shared_ptr<void> SharedField::MemoryOf(TreeVariables& variables, const std::string& name, const TypeInfo& type) {
  return variables.Bind(name, type);
}

template <class T>
template <class Self>
std::optional<Self> SharedVariable<T>::TryParseName(std::string_view text) {
  if (!text.starts_with('$')) return std::nullopt;
  Self field;
  // "$AtkSpeed" gives "AtkSpeed". A lone "$" gives an empty name, which Bind treats as no
  // variable.
  field.name_ = text.substr(1);
  return field;
}

template <class T>
template <class Self>
void SharedVariable<T>::DescribeInherited(TypeBuilder<Self>& type) {
  // BindFields finds shared fields by casting to SharedField, so the type has to declare it.
  type.template Implements<SharedField>().Attribute(WrittenAsFirstField());
  type.template Field<&SharedVariable::constant_>("Constant");
  type.template Field<&SharedVariable::name_>("Variable");
  type.template Text<&TryParseName<Self>>();
  type.template Property<&SharedVariable::operator*, &SharedVariable::Set>("Value");
}

DESCRIBE(SharedBool) {}
DESCRIBE(SharedInt) {}
DESCRIBE(SharedFloat) {}
DESCRIBE(SharedString) {}
DESCRIBE(SharedVector2) {}
DESCRIBE(SharedVector3) {}
DESCRIBE(SharedObject) {}
DESCRIBE(SharedTransform) {}
DESCRIBE(SharedMaterial) {}
DESCRIBE(SharedObjectList) {}
DESCRIBE(SharedTransformList) {}
DESCRIBE(SharedVector2List) {}

}  // namespace engine
