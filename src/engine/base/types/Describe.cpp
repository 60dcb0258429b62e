/*
 * Collects the descriptions of types and makes them searchable by name. Static Registration
 * objects only link themselves into a list; LoadTypes, which every lookup calls first, runs them
 * once, hands extensions to their classes, merges what bases have into each record and fills the
 * name table. Extensions must be in place before Finish copies members down to derived classes.
 * While a description runs, Builder appends to the lists of its TypeInfo and remembers the member
 * added last, which the calls for names, setters, columns, defaults and attributes then change.
 */
#include "engine/base/types/Describe.h"

#include <atomic>
#include <map>
#include <mutex>
#include <unordered_map>
#include <unordered_set>

#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

namespace engine {
namespace {

// Set at compile time, so registrations in other translation units can link themselves in whatever
// order their static objects are constructed.
constinit const detail::Registration* lastRegistration = nullptr;
constinit std::atomic<bool> loaded = false;

// The keys of ByName are views into the names of the types, so a name must not change once it is
// entered. Namespaces is a map because All keeps pointers to its values, which stay put as it
// grows.
struct Registry {
  std::vector<TypeInfo*> All;
  std::unordered_map<std::string_view, const TypeInfo*> ByName;
  std::map<std::string, TypeInfo, std::less<>> Namespaces;
  std::unordered_set<const TypeInfo*> Interfaces;
  std::unordered_set<const TypeInfo*> Finished;
};

Registry& TheRegistry() {
  // Created on first use and never destroyed, so it can still be used while static objects are
  // torn down.
  static Registry& registry = *new Registry;
  return registry;
}

// The names in "... [with auto ...Members = {&A::x, (& A::y), B<int, char>::z}; T = A]" or "[with auto Member =
// &A::x;".
std::vector<std::string_view> MemberNames(std::string_view signature) {
  signature.remove_prefix(signature.find(" = ", signature.find("[with auto")) + 3);
  // A leading brace opens the list of members, except in "{anonymous}", where it belongs to a
  // name.
  if (signature.starts_with('{') && !signature.starts_with("{anonymous}")) signature.remove_prefix(1);

  std::vector<std::string_view> names;
  std::string_view name;
  int depth = 0;
  for (size_t i = 0; i < signature.size(); ++i) {
    const char c = signature[i];
    const auto isNamePart = [](char part) {
      return std::isalnum(static_cast<uint8_t>(part)) || part == '_' || (part & 0x80);
    };
    // Commas within template arguments have a greater depth and don't end a name, so "B<int,
    // char>::z" counts as one member.
    if (depth == 0 && (c == ',' || c == ';' || c == '}' || c == ']')) {
      names.push_back(name);
      if (c != ',') break;
    } else if (c == '<' || c == '{') {
      ++depth;
    } else if (c == '>' || c == '}') {
      --depth;
    } else if (depth == 0 && isNamePart(c)) {
      // Each new word replaces the one before, so only the last survives: "&A::x" gives "A", then
      // "x". A word grows by widening the view, as its characters lie side by side.
      name = i > 0 && isNamePart(signature[i - 1]) ? std::string_view(name.data(), name.size() + 1)
                                                   : signature.substr(i, 1);
    }
  }
  return names;
}

MethodInfo MakeMethod(std::string_view name, const detail::MethodSketch& sketch) {
  MethodInfo method;
  method.Name = name;
  method.Parameters.assign(sketch.Parameters, sketch.Parameters + sketch.ParameterCount);
  method.Result = sketch.Result;
  method.IsStatic = sketch.IsStatic;
  method.Thunk = sketch.Run;
  method.SelfOffset = sketch.SelfOffset;
  std::memcpy(method.Target, sketch.Target, sizeof method.Target);
  return method;
}

// Understands a shift, a hexadecimal number, the name of an earlier enumerator or a plain number;
// anything else throws. "1 << 3" splits into "1 " and " 3", whose blanks Parse ignores, and gives
// 8.
int32_t EnumeratorNumber(const std::string& text, const std::vector<Enumerator>& earlier) {
  if (const size_t shift = text.find("<<"); shift != std::string::npos) {
    return Parse<int32_t>(text.substr(0, shift)) << Parse<int32_t>(text.substr(shift + 2));
  }
  if (text.starts_with("0x")) return static_cast<int32_t>(std::stoul(text, nullptr, 16));
  const auto same = std::ranges::find(earlier, text, &Enumerator::Name);
  return same != earlier.end() ? same->Number : Parse<int32_t>(text);
}

// Counts as C++ does: "A, B = 4, C," gives 0, 4 and 5. The blank entry behind a trailing comma is
// skipped.
std::vector<Enumerator> ParseEnumerators(std::string_view list) {
  std::vector<Enumerator> enumerators;
  for (const std::string& entry : Text::Split(list, ",")) {
    const size_t equals = entry.find('=');
    std::string name = Text::Trim(std::string_view(entry).substr(0, equals));
    if (name.empty()) continue;
    // An enumerator written "None_" is known as "None".
    if (name.ends_with('_')) name.pop_back();
    const int32_t number = equals != std::string::npos
                               ? EnumeratorNumber(Text::Trim(entry.substr(equals + 1)), enumerators)
                           : enumerators.empty() ? 0
                                                 : enumerators.back().Number + 1;
    enumerators.push_back({std::move(name), number});
  }
  return enumerators;
}

void Shift(MethodInfo& method, ptrdiff_t offset) {
  // A static method has no object whose address could need moving.
  if (!method.IsStatic) method.SelfOffset += offset;
}
void Shift(FieldInfo& field, ptrdiff_t offset) {
  field.Offset += offset;
  if (field.Setter) Shift(*field.Setter, offset);
}
void Shift(PropertyInfo& property, ptrdiff_t offset) {
  Shift(property.Getter, offset);
  if (property.Setter) Shift(*property.Setter, offset);
}
void Shift(TypeInfo::BaseInfo& base, ptrdiff_t offset) { base.Offset += offset; }

// Puts copies of the inherited members in front of the type's own and shifts just those, as their
// offsets count from the base. With the base at 16, its field at 8 ends up at 24.
template <class Member>
void Inherit(std::vector<Member>& own, const std::vector<Member>& inherited, ptrdiff_t offset) {
  own.insert(own.begin(), inherited.begin(), inherited.end());
  for (size_t i = 0; i < inherited.size(); ++i) Shift(own[i], offset);
}

// Gives a record what its bases have.
void Finish(TypeInfo& type) {
  // Marked before bases and fields are visited: a second pass would inherit everything twice, and
  // types that lead back to themselves would recurse forever.
  if (!TheRegistry().Finished.insert(&type).second) return;
  // A copy, because the loop below inserts into Ancestors.
  const std::vector<TypeInfo::BaseInfo> direct = type.Ancestors;
  // A class's own field stays writable when an interface reads it under the same name.
  std::vector<std::string> ownFields;
  for (const auto* fields : {&type.Fields, &type.State}) {
    for (const FieldInfo& field : *fields) ownFields.push_back(field.Name);
  }
  const auto isHiddenByField = [&](const PropertyInfo& property) {
    // Only properties without a setter give way; one that can be written is inherited despite the
    // field.
    return !property.Setter && std::ranges::count(ownFields, property.Name) > 0;
  };
  // Backwards, since each base is inserted in front: the members end up in the order in which the
  // bases were declared.
  for (auto entry = direct.rbegin(); entry != direct.rend(); ++entry) {
    TypeInfo& base = const_cast<TypeInfo&>(*entry->Type);
    // The base must be complete first. Its lists then hold what its own bases gave it, so copying
    // from direct bases is enough.
    Finish(base);
    Inherit(type.Ancestors, base.Ancestors, entry->Offset);
    Inherit(type.Fields, base.Fields, entry->Offset);
    Inherit(type.State, base.State, entry->Offset);
    std::vector<PropertyInfo> properties = base.Properties;
    std::erase_if(properties, isHiddenByField);
    Inherit(type.Properties, properties, entry->Offset);
    Inherit(type.Methods, base.Methods, entry->Offset);
    type.Required.insert(type.Required.begin(), base.Required.begin(), base.Required.end());
    // The type's own order wins if it isn't 0, otherwise that of the last declared base that has
    // one.
    if (type.ExecutionOrder == 0) type.ExecutionOrder = base.ExecutionOrder;
  }
  // Can be checked only now, as Object may be a distant ancestor.
  if (type.IsObject && !type.Is(detail::Named<Object>())) {
    throw std::logic_error("the description of " + type.FullName + " lacks Inherits<>()");
  }
  if (type.Kind != Kind::Record || !type.IsPlain) return;
  // Bytes may stand for the fields only when there is nothing else, and no Ref that a copy must redirect.
  size_t stored = 0;
  for (const FieldInfo& field : type.Fields) {
    // A field's type may still lose its IsPlain, so it is settled before it is counted.
    Finish(const_cast<TypeInfo&>(*field.Type));
    if (field.Type->IsPlain) stored += field.Type->Size;
  }
  // Two 4-byte fields fill a record of 8 bytes, which stays plain. An int8_t and an int32_t store
  // 5 of 8, so padding or an undescribed member rules it out, as does a field that isn't plain and
  // adds nothing.
  type.IsPlain = stored == type.Size;
}

// The class of a free function's first parameter.
TypeInfo& ExtendedBy(const MethodInfo& function) {
  // A function may take its class directly or through a Ref, pointer or shared holder. Without any
  // parameter, at() throws.
  const TypeInfo* type = function.Parameters.at(0).Type;
  const bool isHeld = type->Kind == Kind::Ref || type->Kind == Kind::Pointer || type->Kind == Kind::Shared;
  return const_cast<TypeInfo&>(isHeld ? *type->Element : *type);
}

void RunRegistrations() {
  std::vector<const detail::Registration*> registrations;
  // The list starts with the newest registration, so it is run in reverse to get the order of
  // construction.
  for (const auto* one = lastRegistration; one; one = one->Next) registrations.push_back(one);
  for (auto one = registrations.rbegin(); one != registrations.rend(); ++one) {
    if ((*one)->Describe) {
      (*one)->Describe();
    } else if (TypeInfo& type = (*one)->Enumeration(); type.Enumerators.empty()) {
      // An enum that already has enumerators keeps them and isn't entered in All again.
      detail::DescribeEnum(type, ParseEnumerators((*one)->Enumerators));
    }
  }

  Registry& registry = TheRegistry();
  for (auto& [name, table] : registry.Namespaces) {
    for (MethodInfo& method : table.Methods) {
      // The function stays in its namespace as an ordinary one, with the mark cleared, while the
      // copy in the class carries the mark.
      if (std::exchange(method.IsExtension, false)) ExtendedBy(method).Methods.emplace_back(method).IsExtension = true;
    }
    // A namespace has no object, so a getter that takes one is its class's.
    for (const PropertyInfo& property : table.Properties) {
      if (!property.Getter.Parameters.empty()) ExtendedBy(property.Getter).Properties.push_back(property);
    }
  }
  for (TypeInfo* type : registry.All) Finish(*type);

  std::ranges::stable_sort(registry.All, {}, &TypeInfo::FullName);
  // Full names go in before short ones, and emplace keeps the first entry for a name.
  for (const TypeInfo* type : registry.All) registry.ByName.emplace(type->FullName, type);
  for (const TypeInfo* type : registry.All) {
    const TypeInfo*& named = registry.ByName[type->Name];
    // A short name goes to the type nested least: "Timer" finds "A.Timer" before "A.B.Timer". On a
    // tie the first by full name stays.
    if (!named || std::ranges::count(type->FullName, '.') < std::ranges::count(named->FullName, '.')) named = type;
  }
  // Last, so that an interface takes only names that no described type has.
  for (const TypeInfo* type : registry.Interfaces) {
    registry.ByName.emplace(type->FullName, type);
    registry.ByName.emplace(type->Name, type);
  }
}

}  // namespace

namespace detail {

// Only links itself in front of the list; its description waits for LoadTypes. The object must
// therefore live as long as the list is read.
Registration::Registration(void (*describe)()) : Describe(describe), Next(std::exchange(lastRegistration, this)) {}

Registration::Registration(TypeInfo& (*enumeration)(), const char* enumerators)
    : Enumeration(enumeration), Enumerators(enumerators), Next(std::exchange(lastRegistration, this)) {}

void LoadTypes() {
  // Pairs with the release store below: a thread that sees true also sees the finished tables
  // without taking the lock.
  if (loaded.load(std::memory_order_acquire)) return;
  // Descriptions ask for types themselves.
  static std::recursive_mutex mutex;
  static bool begun = false;
  const std::lock_guard lock(mutex);
  // Set before the work starts, so a description that gets back here on the same thread returns at
  // once and sees the tables as far as they are filled. Other threads wait for the lock.
  if (std::exchange(begun, true)) return;
  RunRegistrations();
  loaded.store(true, std::memory_order_release);
}

TypeInfo& BeginRecord(TypeInfo& type, const Life& life, bool isPlain) {
  WithLife(type, life).Kind = Kind::Record;
  // Provisional: Finish clears it when the fields don't account for every byte.
  type.IsPlain = isPlain;
  TheRegistry().All.push_back(&type);
  return type;
}

TypeInfo& BeginNamespace(std::string_view name) {
  // A namespace described in several places shares one table: "engine::ui" is found again as
  // "engine.ui".
  const auto [entry, isNew] = TheRegistry().Namespaces.try_emplace(Text::Replace(name, "::", "."));
  TypeInfo& type = entry->second;
  if (isNew) {
    type.Kind = Kind::Namespace;
    type.FullName = entry->first;
    // Without a dot, rfind gives npos, and npos + 1 wraps to 0, so the whole name is taken.
    type.Name = type.FullName.substr(type.FullName.rfind('.') + 1);
    TheRegistry().All.push_back(&type);
  }
  return type;
}

void DescribeEnum(TypeInfo& type, std::vector<Enumerator> enumerators) {
  WithLife(AsEnum(type), LifeOf<int32_t>::Get()).Enumerators = std::move(enumerators);
  TheRegistry().All.push_back(&type);
}

Instance MostDerivedOf(const Polymorphic& object) {
  const TypeInfo& type = object.GetType();
  // The Polymorphic part need not come first: with an offset of 8, a part at 0x108 belongs to an
  // object at 0x100.
  return {&type, const_cast<char*>(reinterpret_cast<const char*>(&object)) - type.PolymorphicOffset};
}

void Builder::AddBase(const TypeInfo& base, ptrdiff_t offset, bool isInterface) {
  if (!isInterface) type_.Base = &base;
  // An interface needs no description to be found by its name.
  if (isInterface) TheRegistry().Interfaces.insert(&base);
  // A base named twice is entered once, or its members would be inherited twice.
  if (std::ranges::find(type_.Ancestors, &base, &TypeInfo::BaseInfo::Type) == type_.Ancestors.end()) {
    type_.Ancestors.push_back({&base, offset});
  }
}

void Builder::AddFields(const char* signature, std::initializer_list<FieldSketch> fields, bool stored) {
  // Without a signature the names start out empty, and Rename can supply the last one.
  const auto names = signature ? MemberNames(signature) : std::vector<std::string_view>(fields.size());
  for (size_t i = 0; const FieldSketch& sketch : fields) {
    // Static and unstored members go to State, which Copier doesn't walk. The pointer holds only
    // until the list grows, so it is taken anew for each field.
    lastField_ = &(stored && !sketch.StaticAddress ? type_.Fields : type_.State).emplace_back();
    lastField_->Name = names.at(i++);
    lastField_->Type = sketch.Type;
    lastField_->Offset = sketch.Offset;
    lastField_->StaticAddress = const_cast<void*>(sketch.StaticAddress);
    lastField_->IsReadOnly = sketch.IsReadOnly;
  }
  // At most one of the three pointers is set, which is how later calls know the member they apply
  // to.
  lastMethod_ = nullptr;
  lastProperty_ = nullptr;
}

void Builder::AddMethods(const char* signature, std::initializer_list<MethodSketch> methods, Role role) {
  // RunRegistrations looks for extensions only in the tables of namespaces.
  if (role == Role::Extension && type_.Kind != Kind::Namespace)
    throw std::logic_error("extensions belong to a namespace");
  // Without a signature, each method is called after its type.
  const auto names = signature ? MemberNames(signature) : std::vector<std::string_view>(methods.size(), type_.Name);
  for (size_t i = 0; const MethodSketch& sketch : methods) {
    auto& list = role == Role::Constructor ? type_.Constructors : type_.Methods;
    lastMethod_ = &list.emplace_back(MakeMethod(names.at(i++), sketch));
    lastMethod_->IsExtension = role == Role::Extension;
  }
  lastField_ = nullptr;
  lastProperty_ = nullptr;
}

void Builder::AddProperties(const char* signature, std::initializer_list<MethodSketch> getters) {
  const auto names = MemberNames(signature);
  for (size_t i = 0; const MethodSketch& getter : getters) {
    lastProperty_ = &type_.Properties.emplace_back();
    lastProperty_->Name = names.at(i++);
    lastProperty_->Getter = MakeMethod(lastProperty_->Name, getter);
  }
  lastField_ = nullptr;
  lastMethod_ = nullptr;
}

// Needs a member added before it, as do the setters below.
void Builder::Rename(std::string_view name) {
  (lastField_ ? lastField_->Name : lastMethod_ ? lastMethod_->Name : lastProperty_->Name) = name;
}

// The setter takes the name that the member has now; a later Rename doesn't reach it.
void Builder::SetSetter(const MethodSketch& setter) {
  if (lastField_) {
    lastField_->Setter = MakeMethod(lastField_->Name, setter);
  } else {
    lastProperty_->Setter = MakeMethod(lastProperty_->Name, setter);
  }
}

// The member added last must be a field.
void Builder::SetColumn(std::string_view column, bool isKey) {
  lastField_->Column = column;
  lastField_->IsKey = isKey;
}

void Builder::SetDefaults(std::initializer_list<Value> defaults) {
  // Fewer defaults than parameters are fine, more are not.
  if (!lastMethod_ || defaults.size() > lastMethod_->Parameters.size()) {
    throw std::logic_error("the description of " + type_.FullName + " has defaults without their parameters");
  }
  lastMethod_->Defaults = defaults;
}

void Builder::Mark(std::any attribute) {
  if (!lastField_ && !lastMethod_ && !lastProperty_) {
    throw std::logic_error("the description of " + type_.FullName + " has an attribute without its member");
  }
  (lastField_    ? lastField_->Attributes
   : lastMethod_ ? lastMethod_->Attributes
                 : lastProperty_->Attributes)
      .Add(std::move(attribute));
}

}  // namespace detail

// Accepts a full name with dots or a short one, and gives null for an unknown name.
const TypeInfo* Types::Find(std::string_view name) {
  detail::LoadTypes();
  const auto found = TheRegistry().ByName.find(name);
  return found == TheRegistry().ByName.end() ? nullptr : found->second;
}

// Sorted by full name. The span looks into the registry itself, so it holds only while no type is
// added.
std::span<const TypeInfo* const> Types::All() {
  detail::LoadTypes();
  return TheRegistry().All;
}

std::vector<const TypeInfo*> Types::DerivedFrom(const TypeInfo& base) {
  std::vector<const TypeInfo*> derived;
  // The base itself is left out, and the order of All is kept.
  std::ranges::copy_if(All(), std::back_inserter(derived),
                       [&](const TypeInfo* type) { return type != &base && type->Is(base); });
  return derived;
}

}  // namespace engine
