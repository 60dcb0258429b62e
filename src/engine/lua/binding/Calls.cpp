// Scripts calling the host.
#include "engine/lua/binding/Binding.h"

namespace engine::lua {
namespace {

// The values of one call, on the C++ stack where they fit.
class Frame {
 public:
  static constexpr size_t MostValues = 40;

  Frame() = default;
  Frame(const Frame&) = delete;
  ~Frame() {
    while (madeCount_ > 0) {
      const Instance& made = made_[--madeCount_].Value;
      made.Type->Destruct(made.Address);
    }
  }

  void* Reserve(const TypeInfo& type) {
    const size_t size = (type.Size + 15) & ~size_t{15};
    if (size > sizeof bytes_ - used_) [[unlikely]]
      return large_.emplace_back(new char[size]).get();
    return bytes_ + std::exchange(used_, used_ + size);
  }
  // The value there has been constructed.
  void Adopt(const TypeInfo& type, void* value) {
    if (type.Destruct) made_[madeCount_++].Value = {&type, value};
  }
  void* Make(const TypeInfo& type) {
    void* value = Reserve(type);
    type.Construct(value);
    Adopt(type, value);
    return value;
  }

  // Reads the arguments from `first` on.
  void Fill(lua_State* L, int first, const Signature& signature, std::span<const Value> defaults,
            std::string_view name) {
    const int count = static_cast<int>(signature.Parameters.size());
    const int given = lua_gettop(L) - first + 1;
    if (given > count || signature.Parameters.size() >= MostValues) [[unlikely]] {
      throw LuaError(Format("{0}: at most {1} arguments expected, got {2}", name, count, given));
    }
    for (int i = 0; i < count; ++i) {
      const ParameterInfo& parameter = signature.Parameters[i];
      const int fromEnd = count - i;
      if (i < given && parameter.Type->Kind == Kind::Float && lua_type(L, first + i) == LUA_TNUMBER) {
        if (const auto number = static_cast<float>(lua_tonumber(L, first + i)); number == number) {
          Arguments[i] = new (Reserve(*parameter.Type)) float(number);
          continue;
        }
      }
      const bool isOmitted = i >= given || lua_isnil(L, first + i);
      const Value* fallback = isOmitted && fromEnd <= std::ssize(defaults) ? &defaults.end()[-fromEnd] : nullptr;
      Arguments[i] = Pass(L, first + i, parameter, isOmitted, fallback);
      if (!Arguments[i]) throw Misfit(L, first + i, *parameter.Type, Format("argument {0} of {1}", i + 1, name));
    }
  }

  void* Arguments[MostValues];

 private:
  void* Pass(lua_State* L, int index, const ParameterInfo& parameter, bool isOmitted, const Value* fallback) {
    const TypeInfo& type = *parameter.Type;
    if (const Box* box = isOmitted ? nullptr : BoxAt(L, index); box && box->Type->Is(type)) {
      // Enumerators are shared by all scripts and must not be written to.
      if (type.Kind != Kind::Enum) return box->Type->CastTo(type, box->Open());
    }
    if (!type.Construct) return nullptr;
    void* value = Make(type);
    if (fallback) return fallback->ConvertTo(type, value) ? value : nullptr;
    if (isOmitted && parameter.IsWritten) return value;
    // Leaving out an argument is no way to say an empty text or list.
    if (lua_isnone(L, index) && FitOf(L, index, type) < Fit::Close && type.Kind != Kind::Any) return nullptr;
    return Read(L, index, type, value) ? value : nullptr;
  }

  union Made {
    Made() {}
    Instance Value;
  };

  alignas(16) char bytes_[512];
  size_t used_ = 0;
  Made made_[MostValues];
  size_t madeCount_ = 0;
  std::vector<std::unique_ptr<char[]>> large_;
};

// Whether the host has worked on the script's own object. `index` is 0 for what was left out.
bool IsOwnObject(lua_State* L, int index, const TypeInfo& type) {
  return index && BoxAt(L, index) && type.Kind != Kind::Enum;
}

// Makes a script's table hold the list that the host has made of it.
void WriteBack(lua_State* L, int table, const TypeInfo& type, const void* list) {
  const size_t size = type.List->Size(list), former = lua_rawlen(L, table);
  for (size_t i = 0; i < std::max(size, former); ++i) {
    i < size ? PushItem(L, type, list, i) : lua_pushnil(L);
    lua_rawseti(L, table, static_cast<lua_Integer>(i + 1));
  }
}

// As the call has left it: the script's own object or list where it gave one.
void PushArgument(lua_State* L, int index, const TypeInfo& type, const void* value) {
  luaL_checkstack(L, 4, nullptr);
  const bool isTable = index && type.Kind == Kind::List && lua_istable(L, index);
  if (isTable) WriteBack(L, index, type, value);
  isTable || IsOwnObject(L, index, type) ? lua_pushvalue(L, index) : Push(L, type, value);
}

// Which argument a function gives back, as it may do with a list that it has extended; -1 for none.
int FindReturned(const Frame& frame, const Signature& signature, const void* result) {
  if (signature.Result->Kind != Kind::Pointer) return -1;
  for (int i = 0; i < std::ssize(signature.Parameters); ++i) {
    const bool isOfItsType = signature.Parameters[i].Type == signature.Result->Element;
    if (isOfItsType && frame.Arguments[i] == *static_cast<void* const*>(result)) return i;
  }
  return -1;
}

// Runs `invoke(result)` and pushes the result and what was written to.
template <class F>
int Finish(lua_State* L, Frame& frame, const Signature& signature, int first, int selfIndex, F invoke) {
  const int given = lua_gettop(L) - first + 1;
  const auto indexOf = [&](int argument) { return argument < given ? first + argument : 0; };
  int returned = -1;
  int results = signature.Result ? 1 : 0;
  if (!signature.Result) {
    invoke(nullptr);
  } else if (const TypeInfo& type = *signature.Result; !type.IsNumber() && IsBoxed(type)) {
    void* place = PushEmptyBox(L, type);
    invoke(place);
    Filled(*BoxAt(L, -1));
  } else {
    void* place = frame.Reserve(type);
    invoke(place);
    frame.Adopt(type, place);
    returned = FindReturned(frame, signature, place);
    returned < 0 ? Push(L, type, place, selfIndex)
                 : PushArgument(L, indexOf(returned), *type.Element, frame.Arguments[returned]);
  }
  for (int i = 0; const ParameterInfo& parameter : signature.Parameters) {
    if (parameter.IsWritten && i != returned && !IsOwnObject(L, indexOf(i), *parameter.Type)) {
      PushArgument(L, indexOf(i), *parameter.Type, frame.Arguments[i]);
      ++results;
    }
    ++i;
  }
  return results;
}

// Below 0 when the arguments from `first` on don't fit.
int Score(lua_State* L, int first, const MethodInfo& method) {
  const int count = static_cast<int>(method.Parameters.size());
  const int given = lua_gettop(L) - first + 1;
  if (given > count) return -1;
  int score = 100;
  for (int i = 0; i < count; ++i) {
    const ParameterInfo& parameter = method.Parameters[i];
    const bool isOptional = count - i <= std::ssize(method.Defaults) || parameter.IsWritten;
    const Fit fit = isOptional && lua_isnoneornil(L, first + i) ? Fit::Close : FitOf(L, first + i, *parameter.Type);
    if (fit == Fit::None || (i >= given && fit < Fit::Close && parameter.Type->Kind != Kind::Any)) return -1;
    score += i < given ? 10 * static_cast<int>(fit) : -1;
  }
  return score;
}

// Whether a static method is called with ':' on an object of its class that is no argument: its first parameter takes
// no such object, or there is one too many.
bool HasSpareObject(lua_State* L, const MethodInfo& method, const TypeInfo& owner) {
  const Box* box = method.IsStatic && !method.IsExtension ? BoxAt(L, 1) : nullptr;
  if (!box || !box->Type->Is(owner)) return false;
  return lua_gettop(L) > std::ssize(method.Parameters) || FitOf(L, 1, *method.Parameters[0].Type) == Fit::None;
}

// Of equal fits, the most derived class's and within a class the one listed last.
const MethodInfo* Choose(lua_State* L, std::span<const MethodInfo* const> methods, const TypeInfo& owner, int first) {
  const MethodInfo* best = nullptr;
  int bestScore = 0;
  for (const MethodInfo* method : methods) {
    const Box* self = method->IsStatic ? nullptr : BoxAt(L, first);
    if (!method->IsStatic && (!self || !self->Type->Is(owner))) continue;
    const int score = Score(L, first + (self || HasSpareObject(L, *method, owner)), *method);
    const int selfScore = self ? 10 * static_cast<int>(Fit::Exact) : 0;
    if (score >= 0 && score + selfScore >= bestScore) {
      best = method;
      bestScore = score + selfScore;
    }
  }
  return best;
}

// Whether a lone table gives the record's fields by name, rather than being the value of its first field.
bool NamesFields(lua_State* L, int table, const TypeInfo& type) {
  const auto isNamed = [&](const FieldInfo& field) {
    PushText(L, field.Name);
    const bool present = lua_rawget(L, table) != LUA_TNIL;
    lua_pop(L, 1);
    return present;
  };
  return std::ranges::any_of(type.Fields, isNamed) || FitOf(L, table, *type.Fields[0].Type) == Fit::None;
}

// The static property that gives a class's one object, if it has one.
const PropertyInfo* SingleInstanceOf(const TypeInfo& type) {
  const auto found = std::ranges::find_if(type.Properties, [&](const PropertyInfo& property) {
    const TypeInfo* given = property.Getter.Result->Element;
    return (property.Name == "Instance" || property.Name == "I") && property.Getter.IsStatic && given &&
           type.Is(*given);
  });
  return found == type.Properties.end() ? nullptr : &*found;
}

int ConstructFromFields(lua_State* L, const TypeInfo& type) {
  const int given = lua_gettop(L) - 1;
  if (!type.NewShared || type.IsObject || given > std::ssize(type.Fields))
    throw LuaError("no constructor of " + type.Name + " takes these arguments");
  std::shared_ptr<void> record = type.NewShared();
  const Box* original = BoxAt(L, 2);
  const bool isWhole =
      given == 1 && (original ? original->Type == &type : lua_istable(L, 2) && NamesFields(L, 2, type));
  if (isWhole && !Read(L, 2, type, record.get())) throw Misfit(L, 2, type, "the fields given");
  for (int i = 0; i < given && !isWhole; ++i) {
    const FieldInfo& field = type.Fields[i];
    if (!Read(L, i + 2, *field.Type, field.At(record.get())))
      throw Misfit(L, i + 2, *field.Type, type.Name + '.' + field.Name);
  }
  const Instance instance{&type, record.get()};
  PushShared(L, instance, std::move(record));
  return 1;
}

}  // namespace

int CallMethod(lua_State* L, const MethodInfo& method, void* self, int first, int selfIndex) {
  Frame frame;
  frame.Fill(L, first, method, method.Defaults, method.Name);
  return Finish(L, frame, method, first, selfIndex,
                [&](void* result) { method.Invoke(self, frame.Arguments, result); });
}

int CallOverloads(lua_State* L) {
  const Overloads& overloads = Upvalue<Overloads>(L);
  const TypeInfo& owner = *overloads.Owner;
  const MethodInfo* method =
      overloads.Methods.size() == 1 ? overloads.Methods[0] : Choose(L, overloads.Methods, owner, 1);
  if (!method) throw LuaError(Format("no form of {0}.{1} takes these arguments", owner.Name, overloads.Name));
  if (method->IsStatic) return CallMethod(L, *method, nullptr, HasSpareObject(L, *method, owner) ? 2 : 1, 0);

  const Box* box = BoxAt(L, 1);
  // The one thing that a destroyed object still answers.
  if (box && box->Owner.WasDestroyed() && method->Name == "IsAlive") {
    lua_pushboolean(L, false);
    return 1;
  }
  void* self = !box ? nullptr : box->Type == &owner ? box->Open() : box->Type->CastTo(owner, box->Open());
  if (!self) throw Misfit(L, 1, owner, "the object of " + overloads.Name + " (call it with ':')");
  return CallMethod(L, *method, self, 2, 1);
}

int Construct(lua_State* L) {
  const TypeInfo& type = Upvalue<TypeInfo>(L);
  if (const PropertyInfo* instance = SingleInstanceOf(type))
    throw LuaError(Format("there is only one {0}: use {0}.{1}", type.Name, instance->Name));
  std::vector<const MethodInfo*> constructors;
  for (const MethodInfo& constructor : type.Constructors) constructors.push_back(&constructor);
  if (const MethodInfo* constructor = Choose(L, constructors, type, 2))
    return CallMethod(L, *constructor, nullptr, 2, 0);
  return ConstructFromFields(L, type);
}

int CallFunctionBox(lua_State* L) {
  const Box& box = Self(L);
  Frame frame;
  frame.Fill(L, 2, box.Type->Signature, {}, "the function");
  return Finish(L, frame, box.Type->Signature, 2, 0,
                [&](void* result) { box.Type->Function->Invoke(box.Open(), frame.Arguments, result); });
}

int RaiseSignalBox(lua_State* L) {
  const Box& box = Self(L);
  Frame frame;
  frame.Fill(L, 2, box.Type->Element->Signature, {}, "the event");
  box.Type->Signal->Invoke(box.Open(), frame.Arguments);
  return 0;
}

}  // namespace engine::lua
