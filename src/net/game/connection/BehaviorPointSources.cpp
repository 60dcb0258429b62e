/*
 * Clicks, the showing and hiding of screen elements, and BehaviorPointEvents become queued usage
 * points here. Each source ends in OnTriggerHandler, which stamps the component's own Data and
 * queues a copy, so one component can report its point many times. For events, the listener's Init
 * makes one object per listed id, and an arriving event is matched to its object by that id.
 */
#include "net/game/connection/BehaviorPointSources.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/game/resources/Resources.h"

using namespace engine;

void BehaviorPointModel::OnTriggerHandler() {
  Data.TimeStamp = DateTime::Now();
  BehaviorPointMGR::Instance()->EnqueueBehaviorPoint(Data);
}

void BehaviorPointRecorder::OnWake() {
  // Clicks are hooked up once, on waking, so recordType must be set to Click before then. The
  // other two kinds are checked at each enabling or disabling.
  if (recordType != BehaviorPointRecordType::Click) return;
  if (const Ref<Button> button = GetComponent<Button>()) {
    button->OnClick.Add(On<&BehaviorPointModel::OnTriggerHandler>(this));
  } else if (const Ref<Toggle> toggle = GetComponent<Toggle>()) {
    toggle->OnValueChanged.Add({this, [this](bool on) {
                                  if (on) OnTriggerHandler();
                                }});
  }
}

void BehaviorPointRecorder::OnEnable() {
  if (recordType == BehaviorPointRecordType::OnShow) OnTriggerHandler();
}

// When the application closes its scenes, the last batch has gone.
void BehaviorPointRecorder::OnDisable() {
  if (recordType == BehaviorPointRecordType::OnLeave && !Application::IsQuitting()) OnTriggerHandler();
}

void BehaviorPointInstance::Init(int id) {
  Data.Id = ToString(id);
  // The listener makes these objects once, so they have to outlive the scene that was open at the
  // time.
  Owner().KeepAcrossScenes();
}

void BehaviorPointListener::OnWake() {
  MonoSingleton::OnWake();
  held_.Listen(On<&BehaviorPointListener::OnEventCallListener>(this));
}

Ref<BehaviorPointListener> BehaviorPointListener::Init() {
  Config = GameHelper::LoadResource<BehaviorPointConfig>(ResourceType::Config, "BehaviorPointConfig");
  if (!Config) return nullptr;
  BehaviorPointIdList = Config->BehaviorPointIdList;
  for (const int id : BehaviorPointIdList) {
    // Makes a second Init, or an id listed twice, harmless: the list 3, 3, 7 gives two objects.
    if (InstanceOf(id)) continue;
    const Ref<SceneObject> object = SceneObject::Create(Format("BehaviorPointInstance_{0}", id));
    instanceList.emplace_back(object->AddComponent<BehaviorPointInstance>())->Init(id);
  }
  return this;
}

Ref<BehaviorPointInstance> BehaviorPointListener::InstanceOf(int id) const {
  for (const Ref<BehaviorPointInstance>& point : instanceList) {
    // Ids are compared as text, because Init stored the number that way. A reference that has gone
    // empty is passed over, so Init can make that id's object anew.
    if (point && point->Data.Id == ToString(id)) return point;
  }
  return nullptr;
}

void BehaviorPointListener::OnEventCallListener(const BehaviorPointEvent& event) {
  const Ref<BehaviorPointInstance> point = InstanceOf(event.id);
  if (!point) return;
  // The whole map is replaced, so no keys of an earlier event remain in this point.
  point->UpdateKVMap(event.MapKeyValue);
  point->OnTriggerHandler();
}

DESCRIBE(BehaviorPointModel) {
  using M = BehaviorPointModel;
  type.Inherits<Component>().Fields<&M::Data>().Methods<&M::OnTriggerHandler, &M::ResetKVMap, &M::UpdateKVMap>();
}
DESCRIBE(BehaviorPointRecorder) { type.Inherits<BehaviorPointModel>().Fields<&BehaviorPointRecorder::recordType>(); }
DESCRIBE(BehaviorPointInstance) { type.Inherits<BehaviorPointModel>().Methods<&BehaviorPointInstance::Init>(); }
DESCRIBE(BehaviorPointConfig) { type.Inherits<Asset>().Fields<&BehaviorPointConfig::BehaviorPointIdList>(); }
DESCRIBE(BehaviorPointListener) {
  using L = BehaviorPointListener;
  type.State<&L::BehaviorPointIdList, &L::instanceList, &L::Config>().Methods<&L::OnEventCallListener>();
}
