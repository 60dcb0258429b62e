#include "ui/widgets/items/IconView.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/render/textures/Texture.h"
#include "engine/scene/Instantiate.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"

using namespace engine;

void IconView::AddBtListener(Callback<bool> action) {
  wired_.OnClick(Button, [this, action] {
    bSelected ? SetDeSelect() : SetSelect();
    action(bSelected);
  });
}

void IconView::SetSelect() {
  if (CurSelectIcon) CurSelectIcon->SetDeSelect();
  bSelected = true;
  Widgets::SetActive(SelectIcon, true);
  CurSelectIcon = this;
}

void IconView::SetDeSelect() {
  bSelected = false;
  Widgets::SetActive(SelectIcon, false);
  CurSelectIcon = nullptr;
}

void IconView::SetInUse(bool inUse) {
  Button->SetInteractable(!inUse);
  Widgets::SetActive(EquipingIcon, inUse);
  LvIcon->SetColor(inUse ? Color::FromBytes(200, 200, 200, 128) : Color::White);
}

void IconView::SetIcon(Ref<Sprite> icon, Ref<Sprite> lvIcon) {
  Widgets::SetSprite(Icon, icon);
  Widgets::SetSprite(LvIcon, lvIcon);
}

Ref<IconView> IconView::Clone() {
  const Ref<IconView> copy = Instantiate(Ref<IconView>(this), GetTransform().Parent());
  copy->bCloned = true;
  return copy;
}

Tween IconView::PlayBlink() {
  const Ref<CanvasGroup> group = Owner().GetOrAddComponent<CanvasGroup>();
  group->SetAlpha(1);
  return Tweens::Fade(group, 0, 0.3f).SetLoops(-1, LoopType::Yoyo).OnKill([group] { group->SetAlpha(1); });
}

void IconView::OnDisable() {
  if (bCloned) Owner().Destroy();
}

void IconSprite::OnWake() {
  if (!Icon) Icon = Sprite::Create(Texture::Create(Picture(50, 50)), {0, 0, 50, 50});
}

DESCRIBE(IconView) {
  using V = IconView;
  type.Inherits<HudView>()
      .Fields<&V::Icon, &V::LvIcon, &V::SelectIcon, &V::EquipingIcon, &V::Button>()
      .State<&V::bCloned, &V::bSelected, &V::Blink, &V::CurSelectIcon>()
      .Methods<&V::AddBtListener, &V::SetSelect, &V::SetDeSelect, &V::SetInteractable, &V::SetDeInteractable,
               &V::SetIcon, &V::Clone, &V::PlayBlink, &V::StopBlink>();
}

DESCRIBE(IconSprite) { type.Inherits<Component>().Fields<&IconSprite::Icon>(); }
