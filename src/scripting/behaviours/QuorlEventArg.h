#pragma once
// What a Quorl script hands to the events of its component.
#include "engine/base/Dictionary.h"
#include "engine/base/types/Value.h"

namespace Ashgrove::Scripts::Quorl {

class QuorlScript;

// Any value, for a node to carry in place of a text.
struct QuorlVariable {
  engine::Value Value;

  static QuorlVariable Create(engine::Value obj) { return {std::move(obj)}; }
  // Throws unless it holds a T.
  template <class T>
  T Get() const {
    if (!Value.Is<T>()) ThrowIsNot(engine::TypeOf<T>());
    return Value.As<T>();
  }
  std::string ToString() const { return Value.ToString(); }
  void Dispose() { Value = {}; }

 private:
  [[noreturn]] static void ThrowIsNot(const engine::TypeInfo& type);

  DESCRIBED(QuorlVariable)
};

// A tree of named values. Children keep the order in which they were added.
class QuorlEventArg : public std::enable_shared_from_this<QuorlEventArg> {
 public:
  using Node = engine::Shared<QuorlEventArg>;

  engine::Ref<QuorlScript> Quorl;
  std::string Key;
  engine::Value Value = "";
  engine::Dictionary<std::string, Node> ArgPairs;

  static Node Create() { return std::make_shared<QuorlEventArg>(); }

  void Set(const std::string& key, const std::string& value);
  void Set(const std::string& key, const QuorlVariable& value);
  // These two add children, and throw DuplicateKey.
  void Set(const std::string& key, Node value);
  void Set(Node value);

  // Adds a child unless the key is taken. Under "-" it gets a key of its own, which is how lists are made.
  void Append(const std::string& key, const std::string& value);
  void Append(const std::string& key, const QuorlVariable& value);
  void Append(const std::string& key, Node value);

  // Each gives none for what is not there. Positions count from 0, also in scripts.
  Node Child(const std::string& key) const { return ArgPairs.ValueOr(key); }
  Node AtPath(const std::vector<std::string>& path);
  Node At(int position) const;

  int Count() const { return static_cast<int>(ArgPairs.size()); }
  std::vector<std::string> Keys() const { return ArgPairs.Keys(); }
  std::vector<Node> Values() const { return ArgPairs.Values(); }
  engine::Dictionary<std::string, Node>& GetEnumerator() { return ArgPairs; }
  auto begin() const { return ArgPairs.begin(); }
  auto end() const { return ArgPairs.end(); }
  std::string ToString() const;

  void Bind(engine::Ref<QuorlScript> quorl) { Quorl = quorl; }
  // Lets the bound script take its next step; nothing without one.
  void Finish() const;

  DESCRIBED(QuorlEventArg)
};

inline namespace Attribute {

// On a model's field: the keys that lead to its node; none for the argument itself.
struct QuorlValueAttribute {
  std::vector<std::string> Name;
};

}  // namespace Attribute

// A typed view of an argument: auto move = QuorlModelBase::Read<MoveModel>(arg). A marked field is a node or a text.
class QuorlModelBase : public engine::Polymorphic {
 public:
  QuorlEventArg::Node Args;

  explicit QuorlModelBase(QuorlEventArg::Node arg) : Args(std::move(arg)) {}

  // A constructor cannot fill its subclass's fields, so models are made here. Throws DataConvertException.
  template <std::derived_from<QuorlModelBase> Model, class... Arguments>
  static Model Read(Arguments&&... arguments) {
    Model model(std::forward<Arguments>(arguments)...);
    model.WriteValue();
    return model;
  }
  void WriteValue();
  void Finish() const { Args->Finish(); }

  DESCRIBED(QuorlModelBase)
};

// A model that knows whom it belongs to.
template <class T>
class QuorlAgentModel : public QuorlModelBase {
 public:
  T agent;

  QuorlAgentModel(T owner, QuorlEventArg::Node arg) : QuorlModelBase(std::move(arg)), agent(std::move(owner)) {}
};

}  // namespace Ashgrove::Scripts::Quorl

// 0 for no node. One whose text is no number throws FormatError.
namespace Ashgrove::Utility::TypeUtilities {

int ToInt(const Scripts::Quorl::QuorlEventArg::Node& arg);
float ToFloat(const Scripts::Quorl::QuorlEventArg::Node& arg);
double ToDouble(const Scripts::Quorl::QuorlEventArg::Node& arg);

}  // namespace Ashgrove::Utility::TypeUtilities
