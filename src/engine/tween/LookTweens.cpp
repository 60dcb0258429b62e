/*
 * Describes a motion as a getter and a setter for one value of the target and hands them, with the
 * end and the duration, to the builders shared by the tweens. Values behind accessor methods go
 * through Property or PartOf, plain fields through Member, and material values, which are found by
 * name, through Named. The alpha of a material needs closures of its own, because it is one
 * channel of a colour that can only be read and written whole.
 */
#include "engine/tween/LookTweens.h"

#include "engine/base/types/Describe.h"

namespace engine::Tweens {
namespace {

// `value` is a member of the target.
template <class T>
Tween Member(Ref<Object> target, T& value, T end, float duration) {
  // Both closures hold a bare reference into the target and do not keep it alive, so they must not
  // run after it is gone. The target is therefore passed along as well.
  return To([&value] { return value; }, [&value](T now) { value = now; }, end, duration, target);
}

template <auto Get, auto Set, class T>
Tween Named(Material& target, const std::string& name, T end, float duration) {
  // bind_front stores its own copy of the name, so the caller's string may go away, but only a
  // pointer to the material.
  return To(std::bind_front(Get, &target, name), std::bind_front(Set, &target, name), end, duration, target);
}

Tween AnchoredAxis(const Ref<RectTransform>& target, float Vector2::*axis, float end, float duration) {
  return PartOf<&RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>(target, axis, end, duration);
}

}  // namespace

Tween Fade(Ref<CanvasGroup> target, float end, float duration) {
  return Property<&CanvasGroup::Alpha, &CanvasGroup::SetAlpha>(target, end, duration);
}

Tween Fade(Ref<Graphic> target, float end, float duration) {
  return Property<&Graphic::Alpha, &Graphic::SetAlpha>(target, end, duration);
}

Tween Fade(Ref<SpriteRenderer> target, float end, float duration) {
  // Refers to the alpha alone, so the other channels can change meanwhile. A Tint of the same
  // sprite writes all four and would compete for the alpha.
  return Member(target, target->Color.a, end, duration);
}

Tween Tint(Ref<Graphic> target, Color end, float duration) {
  return Property<&Graphic::GetColor, &Graphic::SetColor>(target, end, duration);
}

Tween Tint(Ref<SpriteRenderer> target, Color end, float duration) {
  return Member(target, target->Color, end, duration);
}

Tween Fill(Ref<Image> target, float end, float duration) {
  return Property<&Image::FillAmount, &Image::SetFillAmount>(target, end, duration);
}

Tween AnchoredMove(Ref<RectTransform> target, Vector2 end, float duration) {
  return Property<&RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>(target, end, duration);
}

Tween AnchoredMoveX(Ref<RectTransform> target, float end, float duration) {
  return AnchoredAxis(target, &Vector2::x, end, duration);
}

Tween AnchoredMoveY(Ref<RectTransform> target, float end, float duration) {
  return AnchoredAxis(target, &Vector2::y, end, duration);
}

Tween Resize(Ref<RectTransform> target, Vector2 sizeDelta, float duration) {
  return Property<&RectTransform::SizeDelta, &RectTransform::SetSizeDelta>(target, sizeDelta, duration);
}

Tween Resize(Ref<SpriteRenderer> target, Vector2 size, float duration) {
  return Member(target, target->Size, size, duration);
}

Tween Fade(Ref<Material> target, float end, float duration, std::string name) {
  Material& material = *target;
  const auto set = [&material, name](float alpha) {
    // The colour is read anew at each step, so a change of red, green or blue during the fade is
    // kept: (1, 0.5, 0, 1) at alpha 0.5 becomes (1, 0.5, 0, 0.5). A name that the material lacks
    // is built up from Color::Clear without asking GetColor for it.
    material.SetColor(name, (material.HasProperty(name) ? material.GetColor(name) : Color::Clear).WithAlpha(alpha));
  };
  return To([&material, name] { return material.GetColor(name).a; }, set, end, duration, target);
}

Tween Tint(Ref<Material> target, Color end, float duration, std::string name) {
  return Named<&Material::GetColor, &Material::SetColor>(*target, name, end, duration);
}

Tween MaterialFloat(Ref<Material> target, float end, float duration, std::string name) {
  return Named<&Material::GetFloat, &Material::SetFloat>(*target, name, end, duration);
}

Tween MaterialVector(Ref<Material> target, Vector4 end, float duration, std::string name) {
  return Named<&Material::GetVector, &Material::SetVector>(*target, name, end, duration);
}

Tween FieldOfView(Ref<Camera> target, float degrees, float duration) {
  return Member(target, target->FieldOfView, degrees, duration);
}

DESCRIBE_NAMESPACE(Tweens) {
  type.Methods<&Fill, &AnchoredMove, &AnchoredMoveX, &AnchoredMoveY, &MaterialFloat, &MaterialVector, &FieldOfView>();
  // An overloaded name has no single address, so each signature is picked by a cast and named by
  // hand.
  type.Method<Overload<Tween(Ref<CanvasGroup>, float, float)>(&Fade)>("Fade");
  type.Method<Overload<Tween(Ref<Graphic>, float, float)>(&Fade)>("Fade");
  type.Method<Overload<Tween(Ref<SpriteRenderer>, float, float)>(&Fade)>("Fade");
  // Default arguments are not part of a function's type, so the "_Color" of the header is repeated
  // here and must change with it.
  type.Method<Overload<Tween(Ref<Material>, float, float, std::string)>(&Fade)>("Fade").Defaults({"_Color"});
  type.Method<Overload<Tween(Ref<Graphic>, Color, float)>(&Tint)>("Tint");
  type.Method<Overload<Tween(Ref<SpriteRenderer>, Color, float)>(&Tint)>("Tint");
  type.Method<Overload<Tween(Ref<Material>, Color, float, std::string)>(&Tint)>("Tint").Defaults({"_Color"});
  type.Method<Overload<Tween(Ref<RectTransform>, Vector2, float)>(&Resize)>("Resize");
  type.Method<Overload<Tween(Ref<SpriteRenderer>, Vector2, float)>(&Resize)>("Resize");
}

}  // namespace engine::Tweens
