#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/types/Value.h"

namespace engine {

// The variables of one running tree. A variable takes the type of the first task field that is bound to it; until then
// it holds whatever it is given. Unknown names and values that don't fit throw std::invalid_argument.
class TreeVariables {
 public:
  void Declare(const std::string& name, Value initial);
  bool Contains(const std::string& name) const { return variables_.Contains(name); }
  Value Get(const std::string& name) const;
  void Set(const std::string& name, const Value& value);
  // The variable's memory, which holds a value of that type from now on.
  std::shared_ptr<void> Bind(const std::string& name, const TypeInfo& type);

 private:
  struct Variable {
    Value Loose;
    const TypeInfo* Type = nullptr;
    std::shared_ptr<void> Memory;
  };

  void Require(const std::string& name) const;

  Dictionary<std::string, Variable> variables_;
};

}  // namespace engine
