#pragma once
#include <deque>

#include "battle/core/BattleEnums.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "framework/core/Holder.h"

class Actor;
class AnimCurveObject;
struct ActorAddStateEvent;

// Lets a picture that names a state pop up over the actor that has gained it.
class PopupStateSystem : public Holder<> {
 public:
  engine::Ref<engine::SceneObject> RootPrefab;  // a world canvas with a row
  engine::Ref<engine::SceneObject> PopPrefab;   // the image that goes into the row
  engine::Vector3 p_Offset;
  float size = 1;
  float mPopCD = 0.2f;  // seconds between two pops of one actor
  engine::Ref<AnimCurveObject> CurveFade, CurveScale, CurveMove;
  float Duration = 0;  // of the punch, of the shrinking and of the fading, each
  float MoveDuration = 0;
  float Hight = 0;

  // The parent of all pops, which the combat texts share. It is made when the scene has none.
  static engine::Ref<engine::Transform> FindRoot();
  engine::Ref<engine::Transform> Root();
  void AddPop(engine::Ref<Actor> actor, const std::string& stateName);
  void ActorPopHandle(const ActorAddStateEvent& event);

 protected:
  void OnWake() override;

 private:
  engine::Ref<engine::Transform> root_;

  DESCRIBED(PopupStateSystem)
};

// One actor's queue of pops, which then go where the actor goes, each on the side where it began. The system puts it on
// the actor's object, and it ends with that.
class PopViewComponent : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> CanvasPrefab, ImagePrefab;
  engine::Ref<engine::Transform> Root;
  float PopTime = 0;
  engine::Vector3 Offset;
  float Size = 1;
  bool Poping = false;  // one was shown less than PopTime ago

  engine::Ref<Actor> GetActor() const;
  void Init(engine::Ref<engine::SceneObject> canvasPrefab, engine::Ref<engine::SceneObject> imagePrefab,
            engine::Ref<engine::Transform> root, float popTime, engine::Vector3 offset, float size);
  void AddPop(const std::string& stateName);
  // Shows the next, and comes back after PopTime.
  void Pop();
  // Does nothing while a lasting state's last pop is still seen.
  void SetPop(const std::string& stateName);
  void PopAnim(engine::Ref<engine::SceneObject> pop, engine::Vector3 start);

 protected:
  void OnLateFrame() override;

 private:
  struct Shown {
    ActorBuffType State{};
    engine::Ref<engine::Transform> Pop;
  };

  engine::Vector3 Beside() const;
  void TakeAlong();
  void EndReading();

  std::deque<std::string> waiting_;
  std::vector<Shown> shown_;
  Shown named_;            // the one that also has its state's name, and stays to be read
  engine::Vector3 place_;  // the actor's in the last frame
  engine::Tween rise_;     // of the last pop

  DESCRIBED(PopViewComponent)
};
