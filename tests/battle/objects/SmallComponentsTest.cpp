#include "battle/actors/FloatingJoystick.h"
#include "battle/actors/PlayerControls.h"
#include "battle/actors/attacks/ChainLightningComponent.h"
#include "battle/objects/looks/ActorEffectComponent.h"
#include "battle/objects/looks/BulletAmplification.h"
#include "battle/objects/looks/GodFX_DelayAndLife.h"
#include "battle/objects/looks/ScreenFitting.h"
#include "battle/objects/looks/Variations.h"
#include "battle/objects/parts/Turning.h"
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/text/Text.h"
#include "engine/render/Graphics.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/render/textures/RenderTexture.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Application.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Time.h"
#include "framework/core/Holdings.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/pool/ObjectPool.h"
#include "support/EngineTest.h"

using namespace engine;

namespace {

class SmallBattleComponents : public GameTest {
 protected:
  static Ref<SceneObject> Make(const std::string& yaml) {
    Sandbox::AddContent({{"Made.prefab", yaml}});
    return Instantiate(Assets::Load<SceneObject>("Made.prefab"));
  }
};

TEST_F(SmallBattleComponents, ADelayedEffectShowsAndHidesAgainAtEachEnabling) {
  const Ref<SceneObject> effect = Make("Components: [GodFX_DelayAndLife: {StartDelay: 1, life: 3}]");
  for (int round = 0; round < 2; ++round) {
    Advance(0.9f);
    EXPECT_FALSE(effect->ActiveSelf());
    Advance(2);
    EXPECT_TRUE(effect->ActiveSelf());
    Advance(0.2f);
    EXPECT_FALSE(effect->ActiveSelf());
    effect->SetActive(true);
  }
}

TEST_F(SmallBattleComponents, ASharedEffectIsParkedWithItsLastUser) {
  const Ref<SceneObject> original = SceneObject::CreateTemplate("Aura");
  const auto effects = SceneObject::Create("Actor")->AddComponent<ActorEffectComponent>();
  const Ref<SceneObject> aura = effects->AddEffectSingle(original);
  EXPECT_EQ(effects->AddEffectSingle(original), aura);
  effects->RemoveEffect(aura);
  EXPECT_TRUE(aura->ActiveSelf());
  effects->RemoveEffect(aura);
  EXPECT_TRUE(ObjectPool::Instance().Holds(*aura));
}

TEST_F(SmallBattleComponents, GrowthAndLifetimeEndWithTheFlight) {
  const Ref<SceneObject> bullet = Make("Components: [BulletAmplification]");
  const auto chain = SceneObject::Create("Chain")->AddComponent<ChainLightningComponent>();
  const Ref<SceneObject> start = SceneObject::Create("Start"), end = SceneObject::Create("End");
  end->GetTransform().SetPosition({3, 7, 4});
  chain->Init(start, end, 1);
  EXPECT_FLOAT_EQ(chain->GetTransform().LocalScale().z, 5);
  Advance(0.5f);
  EXPECT_GT(bullet->GetTransform().LocalScale().x, 2);

  for (const Ref<SceneObject>& object : {bullet, Ref(&chain->Owner())}) ObjectPool::Instance().RecycleObj(object);
  ObjectPool::Instance().GetObj("Chain");
  chain->Init(start, end, 1);
  end->Destroy();
  Advance(0.8f);
  EXPECT_THAT(bullet->GetTransform().LocalScale(), IsNear(Vector3::One));
  EXPECT_TRUE(chain->Owner().ActiveSelf());
  Advance(0.3f);
  EXPECT_FALSE(chain->Owner().ActiveSelf());
}

TEST_F(SmallBattleComponents, CopiesOfASourceDrawClipsOfTheirOwn) {
  std::vector<std::string> clips;
  for (const char* name : {"A", "B", "C", "D", "E", "F", "G", "H"}) {
    clips.push_back(Format("{0}.wav", name));
    Sandbox::AddContent({{clips.back() + ".asset", "{Class: ToneClip, Tones: [[440, 1]]}"}});
  }
  std::vector<Ref<SceneObject>> sources;
  const std::string source =
      Format("Components: [AudioPlayer, AudioRandomSampling: {{audioClips: [{0}]}}]", Text::Join(clips, ", "));
  for (int i = 0; i < 20; ++i) sources.push_back(Make(source));
  Step();
  std::set<std::string> drawn;
  for (const auto& made : sources) drawn.insert(made->GetComponent<AudioRandomSampling>()->randomResult->Name);
  EXPECT_GT(drawn.size(), 1u);
}

TEST_F(SmallBattleComponents, ATurretTurnsBackTheShorterWayAndAlsoEndsWithoutSpeed) {
  const auto turn = Make("Children: [{Name: Head, Rotation: [0, 270, 0], Components: [ResetToUpParent]}]")
                        ->GetComponentInChildren<ResetToUpParent>();
  int ends = 0;
  turn->Init(0, [&] { ++ends; });
  Step(2);
  turn->Init(0.5f, [&] { ++ends; });
  Advance(0.6f);
  EXPECT_EQ(ends, 2);
  EXPECT_THAT(turn->GetTransform().Forward(), IsNear(Vector3::Forward, 0.08f));
}

TEST_F(SmallBattleComponents, ContentReachesTheFieldsWithChineseNames) {
  const Ref<SceneObject> mecha = Make(R"(
Components: [LayerSetting: {Layer: 高}, MeshRenderer, SpawnDecoration: {在什么时候触发: 每次激活时}]
Children: [{Name: Drone, Components: [DecorationFloat: {偏移坐标: [0, 2, 0]}]}])");
  const Ref<Transform> drone = mecha->GetTransform().Find("Drone");
  EXPECT_EQ(mecha->GetComponent<MeshRenderer>()->SortingOrder, 1000);
  Step();
  EXPECT_THAT(drone->Position(), IsNear({0, 0.5f, 0}));
  mecha->Destroy();
  Step(2);
  EXPECT_FALSE(drone);
}

TEST_F(SmallBattleComponents, ASpriteCharacterLooksWhereItGoes) {
  using enum KeyCode;
  const Ref<PlayerCtrl2D> hero = Make(R"(
Children:
  - {Name: Stick, Components: [RectTransform, FloatingJoystick]}
  - {Name: Hero, Components: [PlayerCtrl2D: {Joystick: /Stick, Velocity: 2}], Children: [{Components: [SpriteRenderer]}]})")
                                     ->GetComponentInChildren<PlayerCtrl2D>();
  for (int i = 0; i < 8; ++i) hero->Sprites.push_back(New<Sprite>());
  const std::vector<KeyCode> ways[] = {{S}, {S, A}, {A}, {A, W}, {W}, {W, D}, {D}, {D, S}, {W}};
  for (size_t way = 0; way < std::size(ways); ++way) {
    for (const KeyCode key : ways[way]) hero->Joystick->OnKeyboardDown(key);
    Advance(1);
    EXPECT_EQ(hero->PlayerSprite->Sprite, hero->Sprites[way < 8 ? way : 4]);
    hero->Joystick->OnKeyboardAllUp();
  }
  Advance(1);
  EXPECT_EQ(hero->PlayerSprite->Sprite, hero->Sprites[4]);
  EXPECT_THAT(hero->GetTransform().Position(), IsNear({0, 0, 2}, 0.2f));
}

TEST_F(SmallBattleComponents, AClipsEventsReachTheScriptsAndItPlaysOnInAPause) {
  std::vector<std::string> heard;
  Holdings held;
  held.Listen<OnAnimationTriggerEvent>([&](const auto& event) { heard.push_back(event.name + ToString(event.frame)); });
  Time::SetScale(0);
  const Ref<SceneObject> menu = Make(R"(
Components:
  - RoleMenuAniEvent
  - AnimationEvent
  - ClipPlayer:
      PlayOnEnable: false
      DefaultClip:
        Name: Rise
        Tracks: [{Property: Position.y, Curve: {Keys: [[0, 0], [0.2, 2], [1, 2]]}}]
        Events: [{Time: 0.1, Method: OnEventTrigger, Argument: 6}, {Time: 0.2, Method: _}]
  - IEnumeratorPlayAnimtion: {animation: .})");
  Advance(0.5f);
  EXPECT_FLOAT_EQ(menu->GetTransform().Position().y, 2);
  Time::SetScale(1);
  menu->SetActive(false);
  menu->SetActive(true);
  Advance(0.5f);
  EventManager::Instance().Drain();
  EXPECT_THAT(heard, testing::ElementsAre("RoleMenu6"));
}

TEST_F(SmallBattleComponents, OrnamentsKeepMoving) {
  const std::tuple<std::string, Vector3, Vector3> cases[] = {
      {"ProjectileSwing: {axis: Y, offsetValue: 2}", {1, 2 * std::sin(1.f), 3}, Vector3::Forward},
      {"Rotate_self", {1, 2, 3}, Vector3::Down},
      {"RotateSeeker: {Speed: 90}", {1, 2, 3}, Vector3::Right}};
  for (const auto& [component, place, forward] : cases) {
    const Ref<SceneObject> ornament = Make("{Position: [1, 2, 3], Components: [" + component + "]}");
    Advance(1);
    EXPECT_THAT(ornament->GetTransform().Position(), IsNear(place, 0.05f)) << component;
    EXPECT_THAT(ornament->GetTransform().Forward(), IsNear(forward, 0.05f)) << component;
  }
}

TEST_F(SmallBattleComponents, AHeaddressLendsTheEyesItsTextureWhileItIsWorn) {
  const Ref<SceneObject> head = Make(R"(
Children:
  - Name: Player_01_Base-Eyes
    Components: [MeshRenderer: {Materials: [{Textures: {_MainTex: {Name: Calm, Width: 4, Height: 4}}}]}]
  - {Name: Visor, Components: [EyesFollowHead: {newTexture: {Name: Fierce, Width: 4, Height: 4}}]})");
  const auto look = [&] { return head->GetComponentInChildren<MeshRenderer>()->OwnMaterial()->MainTexture()->Name; };
  Step();
  EXPECT_EQ(look(), "Fierce");
  head->GetTransform().Find("Visor")->Owner().DestroyNow();
  EXPECT_EQ(look(), "Calm");
}

TEST_F(SmallBattleComponents, OneMemberIsShownAtEachEnabling) {
  const Ref<SceneObject> crate = Make(R"(
Components: [RandomSetActive: {randomObjPoll: [./A, ./B, ./C]}]
Children: [{Name: A}, {Name: B}, {Name: C}])");
  std::set<std::string> seen;
  for (int round = 0; round < 40; ++round) {
    int shown = 0;
    for (int i = 0; i < 3; ++i) {
      const SceneObject& member = crate->GetTransform().GetChild(i).Owner();
      if (!member.ActiveSelf()) continue;
      ++shown;
      seen.insert(member.Name());
    }
    EXPECT_EQ(shown, 1);
    crate->SetActive(false);
    crate->SetActive(true);
  }
  EXPECT_EQ(seen.size(), 3);
}

TEST_F(SmallBattleComponents, AnIsolatedSignFollowsWithoutTurningAndStaysWhenItsTargetGoes) {
  const Ref<SceneObject> bearer = Make("Children: [{Name: Sign, Components: [IsolateComponent: {bAuto: true}]}]");
  const Ref<Transform> sign = bearer->GetTransform().GetChild(0);
  Step();
  bearer->GetTransform().SetPosition({3, 0, 4});
  bearer->GetTransform().SetForward(Vector3::Right);
  Step(2);
  EXPECT_THAT(sign->Position(), IsNear({3, 0, 4}));
  EXPECT_THAT(sign->Forward(), IsNear(Vector3::Forward));
  bearer->Destroy();
  Step(2);
  EXPECT_THAT(sign->Position(), IsNear({3, 0, 4}));
}

TEST_F(SmallBattleComponents, TheBattlesPictureForTheUiShowsWhatIsNearer) {
  Application::Settings().ScreenWidth = Application::Settings().ScreenHeight = 100;
  ASSERT_TRUE(Graphics::DrawOffScreen());
  Instantiate(Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/UISystem/UISystem.prefab"));
  const Ref<BattleCamToRt> picture = Make(R"(
Children:
  - {Name: Shown, Components: [RectTransform, RawImage]}
  - {Scale: [2, 2, 1], Components: [MeshRenderer: {Color: red, Materials: [{Shader: Unlit}]}]}
  - {Position: [0, 0, 4], Scale: [6, 6, 1], Components: [MeshRenderer: {Color: "#0F0", Materials: [{Shader: Unlit}]}]}
  - Name: Eye
    Position: [0, 0, -10]
    Components: [Camera: {Orthographic: true, PostProcessing: false}, BattleCamToRt: {rawImage: /Shown}])")
                                         ->GetComponentInChildren<BattleCamToRt>();
  picture->Init();
  Step();
  const Picture shot = picture->rt->Read();
  EXPECT_GT(shot.At(50, 50).r, 0.9f);
  EXPECT_GT(shot.At(75, 50).g, 0.9f);
}

}  // namespace
