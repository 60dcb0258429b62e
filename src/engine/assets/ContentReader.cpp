/*
 * Builds scene objects, components and assets from a ContentNode tree with the help of type
 * information. Templates and scenes take two passes: the hierarchy is made first, while the fields
 * of components are queued in unfilled_, and FillComponents then fills them, so that a path can
 * lead to an object written further down. Fill chooses by the kind of a type how a node becomes a
 * value and calls itself for what is inside. During the second pass current_ is the object from
 * which relative paths start. Attempt wraps single entries, so a bad one is logged and its
 * neighbours are still read.
 */
#include "engine/assets/ContentReader.h"

#include <set>

#include "engine/assets/Assets.h"
#include "engine/assets/LoadBounds.h"
#include "engine/assets/NamedParts.h"
#include "engine/assets/Palette.h"
#include "engine/assets/TemplateParameters.h"
#include "engine/assets/WrittenAsFirstField.h"
#include "engine/base/text/Parse.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Layers.h"

namespace engine {
namespace {

using Form = ContentNode::Form;

// Marks a file as being read, because a template that is not finished cannot be built upon.
class Reading {
 public:
  explicit Reading(const std::string& address) : entry_(Addresses().insert(address)) {}
  // Erases one entry by iterator, so when an address is being read twice at once, the end of the
  // inner reading leaves the outer one marked.
  ~Reading() { Addresses().erase(entry_); }
  static bool Is(const std::string& address) { return Addresses().contains(address.substr(0, address.find('#'))); }

 private:
  static std::multiset<std::string>& Addresses() {
    static std::multiset<std::string> addresses;
    return addresses;
  }
  std::multiset<std::string>::iterator entry_;
};

// An empty file gives Form::Nothing and is refused like a list. The callers run this outside
// Attempt, so the exception leaves them instead of being logged here.
ContentNode ParseMap(const std::string& text) {
  ContentNode root = ContentNode::Parse(text);
  if (root.Is != Form::Map) throw std::runtime_error("line 1, column 1: the file must hold names with values");
  return root;
}

}  // namespace

// Runs one step and logs what it throws, at the Problem's own place or else at `node`. What the
// step did before it threw stays done. LoadBounds::Exceeded passes through the enclosing attempts
// too, so it ends the whole reading and not just one entry.
template <class F>
void ContentReader::Attempt(const ContentNode& node, F step) {
  const auto report = [this](const ContentNode& place, std::string_view text) {
    Log::Error("{0}: line {1}, column {2}: {3}", address_, place.Line, place.Column, text);
  };
  try {
    const LoadBounds deeper;
    step();
  } catch (const LoadBounds::Exceeded&) {
    throw;
  } catch (const Problem& problem) {
    report(problem.Place, problem.Text);
  } catch (const std::exception& error) {
    report(node, error.what());
  }
}

void ContentReader::ReadTemplate(const std::string& text) {
  const Reading reading(address_);
  // Must outlive FillComponents, because unfilled_ points into this tree.
  const ContentNode root = ParseMap(text);
  std::vector<Ref<Transform>> none;
  Attempt(root, [&] { BuildObject(root, nullptr, none); });
  FillComponents();
}

void ContentReader::ReadScene(const std::string& text) {
  const Reading reading(address_);
  const ContentNode root = ParseMap(text);
  const Ref<SceneObject> holder = SceneObject::CreateTemplate(name_);
  result_.Main = holder;
  for (const ContentNode& entry : root.Items) {
    Attempt(entry, [&] {
      if (entry.Key != "Objects") throw Problem{entry, "a scene has no " + entry.Key};
      BuildChildren(entry, *holder);
    });
  }
  FillComponents();
}

void ContentReader::ReadAsset(const std::string& text) {
  const ContentNode root = ParseMap(text);
  Attempt(root, [&] {
    if (!root.Find("Class")) throw Problem{root, "the asset does not name its Class"};
    const Ref<Asset> asset = NewAsset(root, TypeOf<Asset>());
    asset->Name = name_;
    // Set before the fields are filled, so an asset with a bad field is still the result.
    result_.Main = asset;
    FillObject(root, *asset);
    asset->OnLoaded();
  });
}

// Takes the object from a Template, else from an inherited child of the same name, else makes a
// new one, and then applies the entries of the node.
Ref<SceneObject> ContentReader::BuildObject(const ContentNode& node, SceneObject* parent,
                                            std::vector<Ref<Transform>>& inherited) {
  if (node.Is != Form::Map) throw Problem{node, "an object was expected"};
  const ContentNode* name = node.Find("Name");
  Transform* const under = parent ? &parent->GetTransform() : nullptr;

  Ref<SceneObject> object;
  if (const ContentNode* base = node.Find("Template")) {
    object = CopyTemplate(*base, under);
  } else if (const auto same = std::ranges::find_if(
                 inherited, [&](auto& child) { return name && child->Owner().Name() == name->Text; });
             same != inherited.end()) {
    object = (*same)->Owner();
    // A child can be taken once. If a template brought one Handle, the first item named Handle
    // changes it and a second makes a new object.
    inherited.erase(same);
  } else {
    object = parent ? SceneObject::Create("Object", under) : SceneObject::CreateTemplate(name_);
  }
  if (!parent) {
    object->SetName(name_);
    result_.Main = object;
  }

  BuildEntries(node, *object);
  return object;
}

Ref<SceneObject> ContentReader::CopyTemplate(const ContentNode& address, Transform* parent) {
  // "props/Door" becomes "props/Door.prefab", while an address with a dot anywhere stays as it is.
  const std::string file = address.Text + (address.Text.find('.') == std::string::npos ? ".prefab" : "");
  // Has to come before the Load. If A is built on B and B on A, A is still marked while B is read,
  // and the second use of A is reported instead of being followed.
  if (Reading::Is(file)) throw Problem{address, "the template " + file + " depends on this file"};
  const Ref<SceneObject> original = Assets::Load<SceneObject>(file);
  if (!original) throw Problem{address, "there is no template " + file};
  LoadBounds::CountCopyOf(*original);
  const Ref<SceneObject> copy = Instantiation::CopyAsTemplate(*original, parent);
  // SetParameter looks names up on the copy, so this must be done before BuildEntries runs on it.
  TemplateParameters::PassOn(*original, *copy);
  return copy;
}

// Entries take effect in the order of the file, but Parameters wait until the end, wherever they
// are written, so that their targets can lie in children made by this same map.
void ContentReader::BuildEntries(const ContentNode& node, SceneObject& object) {
  for (const ContentNode& entry : node.Items) Attempt(entry, [&] { BuildPart(entry, object); });
  if (const ContentNode* parameters = node.Find("Parameters")) DeclareParameters(*parameters, object);
}

void ContentReader::ChangeParts(const ContentNode& parts, SceneObject& object) {
  if (parts.Is != Form::Map) throw Problem{parts, "Parts must hold names with values"};
  for (const ContentNode& entry : parts.Items) {
    Attempt(entry, [&] {
      const Ref<SceneObject> part = NamedParts::Nearest(object, entry.Key);
      if (!part) throw Problem{entry, "there is no part " + entry.Key};
      // "Handle: {Active: false}" changes the part, "Handle: Knob" renames it.
      entry.Is == Form::Map ? BuildEntries(entry, *part) : part->SetName(Read<std::string>(entry));
    });
  }
}

void ContentReader::DeclareParameters(const ContentNode& parameters, SceneObject& object) {
  for (const ContentNode& entry : parameters.Items) {
    Attempt(entry, [&] {
      std::vector<TemplateParameters::Target> targets;
      // A single target is treated as a list of one. Declare follows the loop, so a target that
      // throws leaves the whole parameter undeclared.
      for (const ContentNode& item : entry.Is == Form::List ? std::span(entry.Items) : std::span(&entry, 1))
        targets.push_back(TemplateParameters::Target::Parse(object, item.Text));
      TemplateParameters::Declare(object, entry.Key, std::move(targets));
    });
  }
}

// Passes the value to the targets of a parameter. False means that the object has no parameter of
// that name, which tells BuildPart to take the entry as an ordinary one.
bool ContentReader::SetParameter(const ContentNode& entry, SceneObject& object) {
  const std::vector<TemplateParameters::Target> targets = TemplateParameters::Find(object, entry.Key);
  for (const TemplateParameters::Target& target : targets) {
    SceneObject& part = target.PartOf(object);
    // Switches on the part and what is above it, up to but without `object`, so giving a value
    // makes an inactive part appear.
    for (Ref<Transform> shown = part.GetTransform(); shown != &object.GetTransform(); shown = shown->Parent())
      shown->Owner().SetActive(true);
    if (!target.Class) {
      BuildChildren(entry, part);
    } else if (const auto component = ObjectOrComponent(part, *target.Class).As<Component>()) {
      // These fields are not in the file's tree, so parameterFields_ keeps them, and it must not
      // move them as it grows, because unfilled_ holds their addresses. `object` goes along as the
      // writer, so paths in the value start from it and not from the part.
      unfilled_.push_back({&parameterFields_.emplace_back(target.AsFields(entry)), component, object});
    } else {
      throw Problem{entry, Format("{0} has no {1}", part.Name(), target.Class->Name)};
    }
  }
  return !targets.empty();
}

void ContentReader::BuildPart(const ContentNode& entry, SceneObject& object) {
  const auto readVector = [&] {
    const auto vector = Read<Vector3>(entry);
    return vector.IsFinite() ? vector : throw Problem{entry, entry.Key + " is not finite"};
  };
  // Comes first, so a parameter called Scale takes the entry before the built-in Scale does.
  if (SetParameter(entry, object)) return;
  if (entry.Key == "Name") return object.SetName(Read<std::string>(entry));
  if (entry.Key == "Tag") return object.SetTag(Read<std::string>(entry));
  if (entry.Key == "Layer") return object.SetLayer(Layers::IndexOf(Read<std::string>(entry)));
  if (entry.Key == "Active") return object.SetActive(Read<bool>(entry));
  if (entry.Key == "Position") return object.GetTransform().SetLocalPosition(readVector());
  if (entry.Key == "Rotation") return object.GetTransform().SetLocalEulerAngles(readVector());
  if (entry.Key == "Scale") return object.GetTransform().SetLocalScale(readVector());
  if (entry.Key == "Children") return BuildChildren(entry, object);
  if (entry.Key == "Parts") return ChangeParts(entry, object);
  if (entry.Key == "Template" || entry.Key == "Parameters") return;
  if (entry.Key != "Components") throw Problem{entry, "an object has no " + entry.Key};
  if (entry.Is != Form::List) throw Problem{entry, "Components must be a list"};
  // Shared by the items of the list, so that two of one class cannot fill the same component.
  std::vector<Component*> unclaimed = object.Components();
  for (const ContentNode& item : entry.Items) Attempt(item, [&] { BuildComponent(item, object, unclaimed); });
}

void ContentReader::BuildChildren(const ContentNode& list, SceneObject& parent) {
  if (list.Is != Form::List) throw Problem{list, list.Key + " must be a list"};
  // Taken before the first item is built, so it holds no object made here. Children that no item
  // names stay as they were.
  std::vector<Ref<Transform>> inherited = parent.GetTransform().Children();
  for (const ContentNode& item : list.Items) Attempt(item, [&] { BuildObject(item, &parent, inherited); });
}

// `unclaimed` are the components that a template or a requirement brought; an entry of their class fills them.
void ContentReader::BuildComponent(const ContentNode& node, SceneObject& object, std::vector<Component*>& unclaimed) {
  const bool hasFields = node.Is == Form::Map && node.Items.size() == 1;
  if (!hasFields && node.Is != Form::Scalar)
    throw Problem{node, "a component is written \"Class\" or \"Class: {fields}\""};
  const std::string& className = hasFields ? node.Items[0].Key : node.Text;
  const TypeInfo* type = Types::Find(className);
  if (!type) throw Problem{node, "there is no class " + className};

  Ref<Component> component;
  if (const auto present = std::ranges::find(unclaimed, type, [](Component* one) { return &one->GetType(); });
      present != unclaimed.end()) {
    component = *present;
    unclaimed.erase(present);
  } else {
    const size_t before = object.Components().size();
    component = object.AddComponent(*type);
    // Counts on AddComponent to put the new component ahead of those it requires. With 2
    // components before, the new one is at index 2, and those from 3 on are left for later entries
    // of their class to claim.
    unclaimed.insert(unclaimed.end(), object.Components().begin() + before + 1, object.Components().end());
  }
  if (hasFields && node.Items[0].Is != Form::Nothing) unfilled_.push_back({&node.Items[0], component, object});
}

void ContentReader::FillComponents() {
  for (const auto& [node, component, writer] : unfilled_) {
    current_ = writer;
    Attempt(*node, [&] {
      FillObject(*node, *component);
      if (const ContentNode* byName = node->Find("ByName"); byName && Read<bool>(*byName)) NamedParts::Wire(*component);
    });
  }
}

void ContentReader::FillObject(const ContentNode& node, Object& object) {
  const Instance instance = TypeOf<Object>().Resolve(&object);
  if (node.Is != Form::Map) throw Problem{node, "the fields of " + instance.Type->Name + " were expected"};
  FillRecord(node, *instance.Type, instance.Address);
}

// Writes a node into `value`, which must point to a live value of exactly `type`. A name with
// nothing after it empties an Optional, a Shared or a Ref.
void ContentReader::Fill(const ContentNode& node, const TypeInfo& type, void* value) {
  const bool isNothing = node.Is == Form::Nothing;
  switch (type.Kind) {
    case Kind::List:
      return FillList(node, type, value);
    case Kind::Map:
      return FillMap(node, type, value);
    case Kind::Optional:
      return isNothing ? type.Holder->Reset(value) : Fill(node, *type.Element, type.Holder->Emplace(value));
    case Kind::Shared:
      return isNothing ? type.Holder->Reset(value) : FillShared(node, type, value);
    case Kind::Any:
      *static_cast<Value*>(value) = ReadValue(node);
      return;
    case Kind::Ref:
      if (!type.SetRef(value, isNothing ? nullptr : ReadReference(node, *type.Element).Get())) {
        throw Problem{node, node.Text + " is no " + type.Name};
      }
      return;
    case Kind::Signal: {
      if (!type.Signal->BoundCalls || node.Is != Form::List) break;
      auto& calls = *static_cast<std::vector<BoundCall>*>(type.Signal->BoundCalls(value));
      // Written calls replace those that a template brought, and a call that fails is left out.
      calls.clear();
      for (const ContentNode& item : node.Items) Attempt(item, [&] { calls.push_back(ReadCall(item)); });
      return;
    }
    case Kind::Record:
      if (type.Attributes.Find<WrittenAsFirstField>()) {
        // Unquoted text is first tried as the whole record. If that fails, or the node is anything
        // else, it is written to the first field.
        if (node.Is == Form::Scalar && !node.IsQuoted && type.FromText && type.FromText(node.Text, value)) return;
        return Fill(node, *type.Fields.at(0).Type, type.Fields[0].At(value));
      }
      if (node.Is == Form::Map || node.Is == Form::List) return FillRecord(node, type, value);
      if (const auto color = &type == &TypeOf<Color>() ? Palette::Find(node.Text) : std::nullopt) {
        *static_cast<Color*>(value) = *color;
        return;
      }
      break;
    default:
      break;
  }
  // YAML reads a bare Null as nothing, but some enumerations have that name.
  const std::string_view text = isNothing && type.Kind == Kind::Enum ? "Null" : std::string_view(node.Text);
  if ((node.Is != Form::Scalar && !isNothing) || !type.Parse(text, value)) {
    throw Problem{node, Format("{0} is no {1}", node.Key.empty() ? node.Text : node.Key + ": " + node.Text, type.Name)};
  }
}

// A list gives the fields in their order.
void ContentReader::FillRecord(const ContentNode& node, const TypeInfo& type, void* record) {
  for (size_t i = 0; i < node.Items.size(); ++i) {
    const ContentNode& entry = node.Items[i];
    Attempt(entry, [&] {
      // Fields that are not written keep their values: [1, 2] for a record of three fields leaves
      // the third alone.
      const FieldInfo* field = node.Is == Form::Map     ? type.FindField(entry.Key)
                               : i < type.Fields.size() ? &type.Fields[i]
                                                        : nullptr;
      if (field) return Fill(entry, *field->Type, field->At(record));
      if (node.Is == Form::List) throw Problem{entry, Format("{0} has only {1} fields", type.Name, type.Fields.size())};
      if (entry.Key == "ByName" && type.Is(TypeOf<Component>())) return;
      if (entry.Key != "Class") throw Problem{entry, Format("{0} has no field {1}", type.Name, entry.Key)};
    });
  }
}

void ContentReader::FillList(const ContentNode& node, const TypeInfo& type, void* list) {
  if (node.Is != Form::List && node.Is != Form::Nothing) throw Problem{node, node.Key + " must be a list"};
  const ListOperations& operations = *type.List;
  if (operations.Resize) {
    // Going through 0 drops the old elements, so that no item is filled over a leftover one. A
    // list without Resize has fixed places, and those beyond the items keep what they had.
    operations.Resize(list, 0);
    operations.Resize(list, node.Items.size());
  }
  for (size_t i = 0; i < node.Items.size(); ++i) {
    const ContentNode& item = node.Items[i];
    if (i == operations.Size(list)) throw Problem{item, Format("{0} has only {1} places", node.Key, i)};
    Attempt(item, [&] {
      if (operations.At) return Fill(item, *type.Element, operations.At(list, i));
      // Without At the elements have no address to fill, as in std::vector<bool>, and are set by
      // value.
      const bool flag = Read<bool>(item);
      operations.Set(list, i, &flag);
    });
  }
}

void ContentReader::FillMap(const ContentNode& node, const TypeInfo& type, void* map) {
  if (node.Is != Form::Map && node.Is != Form::Nothing) throw Problem{node, node.Key + " must hold names with values"};
  type.Map->Clear(map);
  for (const ContentNode& entry : node.Items) {
    Attempt(entry, [&] {
      const Temporary key(*type.Key);
      if (!type.Key->Parse(entry.Key, key.Get())) throw Problem{entry, entry.Key + " is no " + type.Key->Name};
      // The key is added before its value is read, so an entry with a bad value stays in the map.
      // A repeated key fills the same value again.
      Fill(entry, *type.Element, type.Map->FindOrAdd(map, key.Get()));
    });
  }
}

const TypeInfo& ContentReader::ClassOf(const ContentNode& node, const TypeInfo& base) {
  // Where the base has a field called Class, the entry is data for it and chooses no type.
  const ContentNode* name = base.FindField("Class") ? nullptr : node.Find("Class");
  if (!name) return base;
  const TypeInfo* type = Types::Find(name->Text);
  if (!type) throw Problem{*name, "there is no class " + name->Text};
  if (type->Is(base)) return *type;
  // Classes of different families may have the same short name.
  for (const TypeInfo* derived : Types::DerivedFrom(base)) {
    if (derived->Name == name->Text) return *derived;
  }
  throw Problem{*name, name->Text + " is no " + base.Name};
}

void ContentReader::FillShared(const ContentNode& node, const TypeInfo& type, void* holder) {
  const TypeInfo& actual = ClassOf(node, *type.Element);
  if (!actual.NewShared) throw Problem{node, "a " + actual.Name + " cannot be made; name a Class that can"};
  std::shared_ptr<void> target = actual.NewShared();
  // The holder changes only after this, so if it throws, the old value stays.
  Fill(node, actual, target.get());
  void* part = actual.CastTo(*type.Element, target.get());
  // The pointer shares ownership of the whole object but points to its base part, which may lie at
  // another address and is found before `target` is moved away.
  type.Holder->Adopt(holder, {std::move(target), part});
}

Value ContentReader::ReadValue(const ContentNode& node) {
  if (node.Is == Form::Nothing) return {};
  if (node.Is == Form::List) return Read<Args>(node);
  if (node.Is == Form::Map) {
    // {Vector3: [1, 2, 3]}, {SceneObject: ../Door}
    const TypeInfo* type = node.Items.size() == 1 ? Types::Find(node.Items[0].Key) : nullptr;
    if (type && type->IsObject) return ReadReference(node.Items[0], *type);
    if (!type || !type->NewShared) throw Problem{node, "such a value is written {Class: value}"};
    std::shared_ptr<void> value = type->NewShared();
    Fill(node.Items[0], *type, value.get());
    return Value::Adopt(*type, std::move(value));
  }
  if (node.IsQuoted) return node.Text;
  // The order decides the type: 7 is an int32_t, 3000000000 is too large for that and becomes an
  // int64_t, 1.5 is a float, and the rest is text.
  if (const auto flag = TryParse<bool>(node.Text)) return *flag;
  if (const auto whole = TryParse<int32_t>(node.Text)) return *whole;
  if (const auto large = TryParse<int64_t>(node.Text)) return *large;
  if (const auto real = TryParse<float>(node.Text)) return *real;
  return node.Text;
}

BoundCall ContentReader::ReadCall(const ContentNode& node) {
  BoundCall call{.Target = current_};
  // Argument is passed over here, because its type depends on the Target and the Method, which may
  // be written after it.
  for (const ContentNode& entry : node.Items) {
    if (entry.Key == "Target") {
      call.Target = ReadReference(entry, TypeOf<Object>());
    } else if (entry.Key == "Method") {
      call.Method = Read<std::string>(entry);
    } else if (entry.Key != "Argument") {
      throw Problem{entry, "a call has no " + entry.Key};
    }
  }
  // Of an object, the first component that has the method is meant, and only then the object itself.
  if (const auto object = call.Target.As<SceneObject>()) {
    const auto& components = object->Components();
    const auto able = std::ranges::find_if(components, [&](Component* one) {
      // Methods that Component itself has would match any component, so they are not looked for
      // here and the object stays the target.
      return one->GetType().FindMethod(call.Method) && !TypeOf<Component>().FindMethod(call.Method);
    });
    if (able != components.end()) call.Target = *able;
  }
  const MethodInfo* method = call.Target ? call.Target->GetType().FindMethod(call.Method) : nullptr;
  if (!method) throw Problem{node, "the target has no method " + call.Method};

  if (const ContentNode* argument = node.Find("Argument")) {
    const auto& methods = call.Target->GetType().Methods;
    // Of several methods with this name, the last listed one that takes anything is used, and its
    // first parameter gives the type of the argument.
    const auto taker = std::find_if(methods.rbegin(), methods.rend(),
                                    [&](auto& one) { return one.Name == call.Method && !one.Parameters.empty(); });
    if (taker == methods.rend()) throw Problem{*argument, call.Method + " takes no argument"};
    const TypeInfo& type = *taker->Parameters[0].Type;
    if (type.IsObject) {
      call.Argument = ReadReference(*argument, type);
    } else if (type.Kind == Kind::TextView) {
      // Kept as a string that owns its text, because a view would point into the tree, which the
      // call outlives.
      call.Argument = Read<std::string>(*argument);
    } else {
      const Temporary value(type);
      Fill(*argument, type, value.Get());
      call.Argument = Value::Copy(type, value.Get());
    }
  }
  return call;
}

Ref<Object> ContentReader::ObjectOrComponent(SceneObject& object, const TypeInfo& type) {
  if (object.GetType().Is(type)) return object;
  return object.FindFirst({detail::Reach::Self, Inactive::Include, nullptr, &type});
}

Ref<Asset> ContentReader::NewAsset(const ContentNode& node, const TypeInfo& base) {
  const TypeInfo& type = ClassOf(node, base);
  // ReadReference may pass a base that is no Asset, so the cast below is valid only after this
  // check.
  if (!type.NewObject || !type.Is(TypeOf<Asset>())) throw Problem{node, type.Name + " is no asset that can be made"};
  return static_cast<Asset*>(type.NewObject());
}

Ref<Object> ContentReader::ReadReference(const ContentNode& node, const TypeInfo& type) {
  if (node.Is == Form::Map) {
    // Copies the Ref instead of referring to the element, because FillObject can add further inner
    // assets to the same list.
    const Ref<Asset> asset = result_.Inner.emplace_back(NewAsset(node, type));
    FillObject(node, *asset);
    asset->OnLoaded();
    return asset;
  }
  if (node.Is != Form::Scalar) throw Problem{node, node.Key + " must be a path, an address or an asset's fields"};

  // "../Door:Light" is the path "../Door" and the class Light. Without a colon, npos makes the
  // whole text the path, and the type asked for is wanted.
  const size_t colon = node.Text.rfind(':');
  const std::string path = node.Text.substr(0, colon);
  const TypeInfo* wanted = colon == std::string::npos ? &type : Types::Find(node.Text.substr(colon + 1));
  if (!wanted) throw Problem{node, "there is no class " + node.Text.substr(colon + 1)};

  Ref<Object> found;
  // A text that begins with neither is an address, while "." starts at current_ and "/" at its
  // root. Without current_ such a path finds nothing and is reported below.
  if (!path.starts_with('.') && !path.starts_with('/')) {
    found = Assets::Load(path, *wanted);
  } else if (current_) {
    Transform& start = path.starts_with('/') ? current_->GetTransform().Root() : current_->GetTransform();
    if (const Ref<Transform> target = start.Find(path)) found = ObjectOrComponent(target->Owner(), *wanted);
  }
  return found ? found : throw Problem{node, Format("there is no {0} at {1}", wanted->Name, path)};
}

}  // namespace engine
