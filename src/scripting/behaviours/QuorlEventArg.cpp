/*
 * Builds and reads the tree of named values that a script passes to an event. Set with a text or a
 * variable writes the node's own Key and Value, while Append and the Set overloads that take a
 * node add children. A typed model is filled by following each marked field's path to its node.
 * Finish steps the bound script; Bind marks one node and not its children, so that same node must
 * be finished.
 */
#include "scripting/behaviours/QuorlEventArg.h"

#include "engine/base/system/Random.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/exceptions/Exceptions.h"
#include "scripting/behaviours/QuorlBehaviour.h"

using namespace engine;

namespace Ashgrove::Scripts::Quorl {
namespace {

using Node = QuorlEventArg::Node;

Node Leaf(Value value) {
  const Node leaf = QuorlEventArg::Create();
  leaf->Value = std::move(value);
  return leaf;
}

// A missing node puts a fresh value of the field's type in place, so nothing old remains. A Node
// field shares the node itself; any other is given its text, even when the node carries a
// QuorlVariable.
void Store(const Node& node, const TypeInfo& type, void* field) {
  if (!node) return type.Assign(field, Temporary(type).Get());
  const bool takesNode = &type == &TypeOf<Node>();
  if (!(takesNode ? Value(node) : Value(node->ToString())).AssignTo(type, field))
    throw Exceptions::DataConvertException(QuorlEventArg::StaticType(), type);
}

}  // namespace

void QuorlVariable::ThrowIsNot(const TypeInfo& type) {
  // For a Ref or Shared the message names the type it points to, so a failed Get<Ref<Collider>>
  // speaks of Collider.
  const TypeInfo& named = type.Kind == Kind::Ref || type.Kind == Kind::Shared ? *type.Element : type;
  throw std::runtime_error(Format("QuorlVariable is not a {0}", named.FullName));
}

void QuorlEventArg::Set(const std::string& key, const std::string& value) {
  Key = key;
  Value = value;
}

void QuorlEventArg::Set(const std::string& key, const QuorlVariable& value) {
  Key = key;
  Value = value;
}

void QuorlEventArg::Set(const std::string& key, Node value) {
  // The key is written on this node; unlike Append, the child's own Key is left as it is.
  Key = key;
  ArgPairs.Add(key, std::move(value));
}

// Shares the children of value but not its own Key and Value. Those added before a duplicate key
// throws stay.
void QuorlEventArg::Set(Node value) {
  for (const auto& [key, child] : *value) ArgPairs.Add(key, child);
}

void QuorlEventArg::Append(const std::string& key, const std::string& value) { Append(key, Leaf(value)); }
void QuorlEventArg::Append(const std::string& key, const QuorlVariable& value) { Append(key, Leaf(value)); }

// Two texts appended under "-" to an empty node both have the Key "-" but separate random keys in
// ArgPairs, so they are reached as At(0) and At(1). With a taken key the child is not added,
// though its Key has changed.
void QuorlEventArg::Append(const std::string& key, Node value) {
  value->Key = key;
  ArgPairs.TryAdd(key == "-" ? Random::NewGuid() : key, std::move(value));
}

// An empty path gives this node, and the first missing key ends the walk with none. The node must
// be held by a Shared, as Create makes it, for shared_from_this to work.
Node QuorlEventArg::AtPath(const std::vector<std::string>& path) {
  Node node = shared_from_this();
  for (auto key = path.begin(); node && key != path.end(); ++key) node = node->Child(*key);
  return node;
}

Node QuorlEventArg::At(int position) const {
  return position >= 0 && position < Count() ? std::next(begin(), position)->second : nullptr;
}

std::string QuorlEventArg::ToString() const {
  const auto* variable = Value.Find<QuorlVariable>();
  return variable ? variable->ToString() : Value.ToString();
}

void QuorlEventArg::Finish() const {
  if (Quorl) Quorl->Step();
}

void QuorlModelBase::WriteValue() {
  // Resolve finds the model's actual type, so the fields that a subclass marks are reached too.
  const Instance self = StaticType().Resolve(this);
  for (const auto* fields : {&self.Type->Fields, &self.Type->State}) {
    for (const FieldInfo& field : *fields) {
      if (const auto* path = field.Attributes.Find<QuorlValueAttribute>())
        Store(Args->AtPath(path->Name), *field.Type, field.At(self.Address));
    }
  }
}

DESCRIBE(QuorlVariable) {
  using V = QuorlVariable;
  type.Fields<&V::Value>().Methods<&V::Create, &V::ToString, &V::Dispose>();
}

DESCRIBE(QuorlEventArg) {
  using A = QuorlEventArg;
  using Text = const std::string&;
  type.State<&A::Quorl, &A::Key, &A::Value, &A::ArgPairs>()
      .Properties<&A::Count, &A::Keys, &A::Values>()
      .Methods<&A::Create, &A::GetEnumerator, &A::ToString, &A::Bind, &A::Finish>()
      .Method<Overload<void(Text, Text)>(&A::Set)>("Set")
      .Method<Overload<void(Text, const QuorlVariable&)>(&A::Set)>("Set")
      .Method<Overload<void(Text, Node)>(&A::Set)>("Set")
      .Method<Overload<void(Node)>(&A::Set)>("Set")
      .Method<Overload<void(Text, const QuorlVariable&)>(&A::Append)>("Append")
      .Method<Overload<void(Text, Text)>(&A::Append)>("Append")
      .Method<Overload<void(Text, Node)>(&A::Append)>("Append")
      .Method<&A::Child>("Indexer")
      .Method<&A::AtPath>("Indexer")
      .Method<&A::At>("Indexer");
}

DESCRIBE(QuorlModelBase) { type.State<&QuorlModelBase::Args>().Methods<&QuorlModelBase::Finish>(); }

}  // namespace Ashgrove::Scripts::Quorl

namespace Ashgrove::Utility::TypeUtilities {

using Node = Scripts::Quorl::QuorlEventArg::Node;

int ToInt(const Node& arg) { return arg ? Parse<int>(arg->ToString()) : 0; }
float ToFloat(const Node& arg) { return arg ? Parse<float>(arg->ToString()) : 0; }
double ToDouble(const Node& arg) { return arg ? Parse<double>(arg->ToString()) : 0; }

DESCRIBE_NAMESPACE(Ashgrove::Utility::TypeUtilities) {
  type.Method<Overload<int(const Node&)>(&ToInt)>("ToInt")
      .Method<Overload<float(const Node&)>(&ToFloat)>("ToFloat")
      .Method<Overload<double(const Node&)>(&ToDouble)>("ToDouble");
}

}  // namespace Ashgrove::Utility::TypeUtilities
