#include "engine/lua/Lua.h"
#include "engine/ui/graphics/Image.h"
#include "support/EngineTest.h"

using namespace engine;

using TweenScriptTest = EngineTest;

TEST_F(TweenScriptTest, ScriptsChainTweensAndKeepTheirHandles) {
  const Ref<Image> image = SceneObject::Create("Icon")->AddComponent<Image>();
  Lua::Globals().Set("image", image);
  Lua::Run(R"(
    local Tweens, body = Types.Tweens, image.Transform
    number, notes = 0, ""
    Types.Sequence.Create()
        :Append(Tweens.LocalMove(body, {1, 2, 3}, 0.1):SetEase(Types.Ease.InBack))
        :Join(Tweens.Scale(body, 2, 0.1):SetEase(1))
        :Append(Tweens.Fade(image, 0.5, 0.1))
        :AppendCallback(function() notes = notes .. "call " end)
        :SetUnscaled():OnComplete(function() notes = notes .. "done" end)
    Tweens.To(function() return number end, function(now) number = now end, 4, 0.1)
    Tweens.To(function() return Types.Vector3.Zero end, function(now) point = now end, Types.Vector3.Up, 0.1)
    shake = Tweens.ShakePosition(body, 1):SetLoops(-1)
    assert(shake.IsActive and Tweens.Kill(body) == 1 and not shake.IsActive))",
           "test");
  Step(10);
  Lua::Run("assert(notes == 'call done' and number == 4 and point.y == 1); shake:Kill()", "test");
  EXPECT_EQ(image->GetTransform().LocalPosition(), (Vector3{1, 2, 3}));
  EXPECT_EQ(image->GetTransform().LocalScale(), Vector3::One * 2);
  EXPECT_EQ(image->Alpha(), 0.5f);
}
