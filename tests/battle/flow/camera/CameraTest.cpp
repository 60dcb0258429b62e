#include "battle/flow/camera/CameraLineCtrl.h"
#include "battle/flow/camera/CameraMoveCtrl.h"
#include "battle/flow/camera/CameraShake.h"
#include "battle/flow/camera/CameraZoneCtrl.h"
#include "battle/flow/camera/CameraZoom.h"
#include "battle/flow/camera/Followers.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/rig/CameraConfiner.h"
#include "engine/render/rig/CameraFraming.h"
#include "engine/render/rig/TrackCart.h"
#include "engine/scene/loop/Loop.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/Staging.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/state/GameState.h"
#include "support/BattleTest.h"

using namespace engine;

class BattleCamera : public BattleTest {
 protected:
  static CameraLineCtrl& Line() { return *Scenes::FindFirst<CameraLineCtrl>(); }
  static CameraShake& Shake() { return *Scenes::FindFirst<CameraShake>(); }
  static Vector3 SettledAim() {
    Line().damp = 1;
    Step(2);
    return Line().tempTarget->GetTransform().Position().WithY(0);
  }
};

TEST_F(BattleCamera, TheRoomStaysInViewWhereverThePlayerStands) {
  for (const Vector3 place : {Vector3{-5, 0, 0.5}, {5, 0, 0.5}, {5, 0, 21}}) {
    PlacePlayer(place);
    SettledAim();
    for (const Vector3 point : {place, {0, 0, 0}, {-5.5, 0, 22}, {5.5, 0, 22}}) {
      const Vector3 seen = Camera::Main()->WorldToViewportPoint(point);
      EXPECT_TRUE((Rect{0, 0, 1, 0.9f}.Contains(seen.XY()))) << point.ToString() << " at " << seen.ToString();
    }
  }
}

TEST_F(BattleCamera, TheWholeMechaIsSeenAtAllFourWalls) {
  constexpr float Reach = 0.9f, HeightOfItsBar = 3.2f;
  for (const Vector3 place : {Vector3{-5, 0, 0.5}, {5, 0, 0.5}, {-5, 0, 21.5}, {5, 0, 21.5}}) {
    PlacePlayer(place);
    SettledAim();
    for (const Vector3 part :
         {Vector3{-Reach, 0, 0}, {Reach, 0, 0}, {-Reach, HeightOfItsBar, 0}, {Reach, HeightOfItsBar, 0}}) {
      const Vector3 seen = Camera::Main()->WorldToViewportPoint(place + part);
      EXPECT_TRUE((Rect{0.02f, 0.02f, 0.96f, 0.92f}.Contains(seen.XY())))
          << place.ToString() << " at " << seen.ToString();
    }
  }
}

TEST_F(BattleCamera, ItAimsAheadOrAtTheFocusWithinTheMargins) {
  Line().LeftOffse = Line().RightOffse = Line().AfterOffse = Line().BeforeOffse = 2;
  PlacePlayer({5, 0, 10});
  Mecha().GetTransform().SetForward(Vector3::Forward);
  EXPECT_THAT(SettledAim(), IsNear({3.5, 0, 13}, 0.01f));

  GameHelper::CameraFocus = {Staged("Position: [-3, 4, 6]"), Staged("Position: [1, 0, 2]")};
  EXPECT_THAT(SettledAim(), IsNear({-1, 0, 4}, 0.01f));
  for (const auto& object : GameHelper::CameraFocus) object->DestroyNow();
  EXPECT_THAT(SettledAim(), IsNear({3.5, 0, 13}, 0.01f));

  Line().LeftOffse = Line().AfterOffse = 30;
  EXPECT_THAT(SettledAim(), IsNear({0, 0, 11}, 0.01f));
}

TEST_F(BattleCamera, ALargeRoomWidensTheViewUntilTheNextLoad) {
  CameraZoom& zoom = *Scenes::FindFirst<CameraZoom>();
  Advance(zoom.Time + 0.1f);
  EXPECT_EQ(Camera::Main()->FieldOfView, zoom.zoom1.CameraFOV);
  zoom.Length = Battle().CurRoomCtrl->roomLength;
  zoom.Width = Battle().CurRoomCtrl->roomWidth;
  EventManager::QueueEvent(FSMLevelStartEvent());
  Advance(zoom.Time + 0.1f);
  EXPECT_EQ(Camera::Main()->Stack.at(0)->FieldOfView, zoom.zoom2.CameraFOV);
  EXPECT_NEAR(Camera::Main()->GetTransform().EulerAngles().x, zoom.zoom2.CameraRx, 0.01);

  EventManager::QueueEvent(FSMBattleStateChangeEvent(FSMBattleState::LevelLoadEnd, FSMBattleState::LevelLoadBegin));
  Step(2);
  EXPECT_EQ(Camera::Main()->FieldOfView, zoom.zoom1.CameraFOV);
  EventManager::TriggerEvent(UpdateCameraEvent(30, 60));
  EXPECT_NEAR(GameHelper::CamZDepth, 15, 0.01);

  EventManager::QueueEvent(FSMBattleStateChangeEvent(FSMBattleState::LevelLoadEnd, FSMBattleState::LevelLoadBegin));
  Step(2);
  EXPECT_EQ(Line().CameraRx, 60) << "the next room took the player's setting back";
}

TEST_F(BattleCamera, AHitShakesItAsTheSettingSaysAndAPauseFreezesThat) {
  for (const char* stored : {"", "0.3", "much", "NaN"}) {
    PlayerPrefsMgr::SetString("CameraShakeValue", stored);
    Shake().InitOffset();
    EXPECT_FLOAT_EQ(Shake().stability, 1.5f) << stored;
  }
  DamageEvent hit;
  hit.Damage = 10;
  hit.Actor = PlaceMonster({0, 0, 15});
  hit.Actor->Property.MaxHP = 0;
  EventManager::TriggerEvent(hit);
  EXPECT_EQ(Shake().shakeValue, 0);

  hit.bPlayer = true;
  hit.Actor = Mecha();
  Mecha().Property.MaxHP = 100;
  EventManager::TriggerEvent(hit);
  Time::SetScale(0.1f);
  Step(5);
  EXPECT_FLOAT_EQ(Shake().shakeValue, 0.4f);
  EXPECT_EQ(Line().CVC->State().PositionCorrection, Vector3::Zero);
  Time::SetScale(1);
  Step(5);
  EXPECT_NEAR(Shake().shakeValue, 0.4f - 4 * 0.16f * 0.1f, 1e-4);
  EXPECT_GT(Line().CVC->State().PositionCorrection.Magnitude(), 0);
}

class SmallCameras : public GameTest {
 protected:
  Ref<SceneObject> Main = Staged(R"(
Tag: MainCamera
Rotation: [60, 0, 0]
Components: [Camera]
Children: [{Name: Rig, Components: [VirtualCamera, CameraFraming, CameraConfiner]}])");
  SceneObject& Rig = ChildOf(Main, "Rig");
  Ref<SceneObject> Target = SceneObject::Create("Target");
};

TEST_F(SmallCameras, OnlyAStraightWayShiftsTheFraming) {
  Rig.GetComponent<VirtualCamera>()->Follow = Target->GetTransform();
  Rig.AddComponent<CameraMoveCtrl>();
  const CameraFraming& framing = *Rig.GetComponent<CameraFraming>();
  for (const float frameTime : {0.01f, 0.02f, 0.04f}) {
    const auto walk = [&](float turn) {
      Vector3 step{5 * frameTime, 0, 5 * frameTime};
      for (float time = 0; time < 1.2f; time += frameTime, Loop::Step(frameTime))
        Target->GetTransform().Translate(step *= turn);
    };
    walk(-1);
    EXPECT_NEAR(framing.ScreenX, 0.5f, 0.01) << frameTime;
    walk(1);
    EXPECT_LT(framing.ScreenX, 0.45f) << frameTime;
    EXPECT_GT(framing.ScreenY, 0.55f) << frameTime;
    Advance(4);
    EXPECT_NEAR(framing.ScreenX, 0.5f, 0.01) << frameTime;
  }
}

TEST_F(SmallCameras, TheZoneStaysABoxWhateverTheView) {
  const auto zones = Rig.AddComponent<CameraZoneCtrl>();
  const auto box = [&] { return Rig.GetComponent<CameraConfiner>()->BoundingVolume; };
  zones->type = CameraZoneType::Vertical;
  Step();
  EXPECT_THAT(box()->Size(), IsNear({0, 5, 38.1f}, 0.05f));
  EXPECT_THAT(box()->WorldCenter(), IsNear({0, 15.24f, -7.33f}, 0.05f));

  const Ref<BoxCollider> first = box();
  zones->WallHeight = 500;
  zones->DisableZone();
  Step();
  EXPECT_FALSE(first);
  const Ref<BoxCollider> second = box();
  Main->GetTransform().SetEulerAngles({});
  zones->GenZone();
  Step();
  EXPECT_TRUE(second && box() == second);
}

TEST_F(SmallCameras, FollowersKeepUpAndLetGo) {
  Target->GetTransform().SetPosition({3, 0, 0});
  const auto follower = Staged("Position: [0, 2, 0]\nComponents: [FollowTarget]")->GetComponent<FollowTarget>();
  follower->Init(Target, 5, false);
  Advance(2);
  EXPECT_THAT(follower->GetTransform().Position(), IsNear({2.85f, 2, 0}, 0.06f));

  const auto holder =
      Target->AddComponent<AttachToCamera>([](auto& it) { it.mTargetPrefab = TemplateFrom("Name: A"); });
  const Ref<SceneObject> attached = holder->mTargetIns;
  EXPECT_EQ(attached->GetTransform().Parent(), &Main->GetTransform());
  const auto cart = Main->AddComponent<TrackCart>([](auto& it) { it.SetEnabled(false); });
  Target->AddComponent<DollyTrack>();
  EXPECT_TRUE(cart->Enabled());
  Target->DestroyNow();
  EXPECT_TRUE(ObjectPool::Instance().Holds(*attached));
  EXPECT_FALSE(cart->Enabled());
}
