#pragma once
#include <unordered_set>

#include "engine/assets/Asset.h"
#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

namespace engine {
class Canvas;
}

DESCRIBED_ENUM(UISortLayer, Default, NormalUI, Pop, Guide, Lock);

// A scene object or a component.
struct ObjectRefKV {
  std::string Key;
  engine::Ref<engine::Object> Value;

  DESCRIBED(ObjectRefKV)
};

// On a script-driven panel: gives it its layer and sorting, and lists all that is in it. A key is the class, "_" and
// the object's name ("Button_Btn_Close"); its repeats end in "_1", "_2" and so on.
class LuaUIMGR : public engine::Component {
 public:
  using ObjectMap = engine::Dictionary<std::string, engine::Ref<engine::Object>>;

  std::string m_UIName;
  int m_SortOrder = 0;
  bool m_CanvasOn = true;    // whether the panel has a canvas of its own
  bool ResetRectOn = false;  // for the scripts
  UISortLayer m_SortLayer = UISortLayer::Default;

  engine::Ref<engine::Canvas> m_Canvas;
  // The objects, then the components, each depth first.
  std::vector<ObjectRefKV> ListRef;
  engine::Dictionary<std::string, int> m_RepeatNameCounterMap;

  void Init();
  void Init(const std::string& name);

  int GetRepeatNameCount(const std::string& key) { return ++m_RepeatNameCounterMap[key]; }
  void AddCompenentKVToMap(engine::Ref<engine::Object> obj);
  void AddCompenentToMap(engine::Ref<engine::Object> obj, ObjectMap& map);

 private:
  std::string Repeated(const std::string& key);
  void BuildIndex();
  void SetUpCanvas();

  std::unordered_set<std::string> listedKeys_;

  DESCRIBED(LuaUIMGR)
};

struct LuaPathConfig {
  std::string name, path;

  DESCRIBED(LuaPathConfig)
};

// The scripts' paths by their names.
class LuaConfig : public engine::Asset {
 public:
  std::vector<LuaPathConfig> mLuaPathConfigs;

  // The first of that name; empty when there is none.
  std::string GetLuaPathByName(const std::string& name) const;

  DESCRIBED(LuaConfig)
};
