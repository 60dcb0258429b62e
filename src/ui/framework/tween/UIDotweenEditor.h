#pragma once
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"
#include "framework/core/UIDotweenType.h"
#include "ui/framework/screen/ControlLock.h"

class UIDotweenEffectBase;
class UIDotweenEffectFade;
class UIDotweenEffectLocalMoveX;
class UIDotweenEffectLocalMoveY;
class UIDotweenEffectLocalMoveZ;
class UIDotweenEffectLocalRotate;
class UIDotweenEffectLoclPos;
class UIDotweenEffectScale;
class UIDotweenLocalMoveXFrom;
class UIDotweenLocalMoveYFrom;
class UIDotweenLocalMoveZFrom;
class UIDotweenLocalPosFrom;

// Closes an element after its exit tweens. Until then the element stays active, and a second click on its buttons does
// nothing. Whoever shows or hides it meanwhile closes it at once, so that what is opened again really opens.
class ClosingElement : public engine::Component {
 public:
  engine::Callback<> ExitHandler;

  // Forgets the callback, and puts the tweens back at their start.
  virtual void ExitReset() { ExitHandler = nullptr; }

 protected:
  void BeginClosing();
  // The reset comes before the callback, which may open the element again or destroy it.
  void Close();
  void OnSetActive() override;

 private:
  std::optional<ControlLock> lock_;  // while it closes

  DESCRIBED(ClosingElement)
};

// The effects that play when its element opens, closes or is clicked. On an element tagged "ExitCollector" it acts by
// itself; otherwise a manager drives it. Disabled, it neither plays nor exits. An effect without a target takes this
// element.
//
//   Tag: ExitCollector
//   Components:
//     - UIDotweenEditor: {DotFadeEffect: [0], DotScaleEffect: [{ConfigIndex: 0, mTarget: ./Box}]}
//     - UIDotweenEditor: {dotType: Exit, DotFadeEffect: [1]}
class UIDotweenEditor : public ClosingElement {
 public:
  template <class Effect>
  using List = std::vector<engine::Shared<Effect>>;

  std::string EditorName = "Editor";  // tells variants on one element apart
  UIDotweenType dotType = UIDotweenType::Enter;
  List<UIDotweenEffectLoclPos> DotLocalMoveEffect;
  List<UIDotweenEffectLocalRotate> DotLocalRotateEffect;
  List<UIDotweenEffectLocalMoveX> DotLocalMoveXEffect;
  List<UIDotweenEffectLocalMoveY> DotLocalMoveYEffect;
  List<UIDotweenEffectLocalMoveZ> DotLocalMoveZEffect;
  List<UIDotweenEffectFade> DotFadeEffect;
  List<UIDotweenEffectScale> DotScaleEffect;
  List<UIDotweenLocalMoveXFrom> DotLocalMoveXFromEffect;
  List<UIDotweenLocalMoveYFrom> DotLocalMoveYFromEffect;
  List<UIDotweenLocalMoveZFrom> DotLocalMoveZFromEffect;
  List<UIDotweenLocalPosFrom> DotLocalMoveFromEffect;

  int CurTweenCount = 0;  // the exit tweens that still run
  engine::Callback<> Action_ManagerExit;

  // The object's first one of that role, enabled or not.
  static engine::Ref<UIDotweenEditor> Of(const engine::SceneObject& element, UIDotweenType role);

  void Play();
  void PlayToggle(bool IsOn);
  void EnterPlay();
  // An exit that can never end is warned of: one that is disabled, empty or endless, or has a fade without a tween.
  void Exit(engine::Callback<> pExitCall);
  void OnItemExitCall();
  void ExitReset() override;
  // A click editor listens to its element's button or toggle.
  void OnClick();

  // For authors.
  void SetTargetObj();
  void ExitPreview();

 protected:
  void OnEnable() override;

 private:
  // In the order of playing.
  List<UIDotweenEffectBase> Effects();

  DESCRIBED(UIDotweenEditor)
};

// An element of a managed panel. Content writes it as the element's path.
struct UIDotweenGroup {
  engine::Ref<engine::SceneObject> mTargetObj;

  std::vector<engine::Ref<UIDotweenEditor>> listeditor() const { return mTargetObj->GetComponents<UIDotweenEditor>(); }
  engine::Ref<UIDotweenEditor> mDotEffect() const { return Editor(UIDotweenType::Enter); }
  engine::Ref<UIDotweenEditor> mDotEffectExit() const { return Editor(UIDotweenType::Exit); }
  engine::Ref<UIDotweenEditor> mDotEffectClick() const { return Editor(UIDotweenType::Click); }

 private:
  engine::Ref<UIDotweenEditor> Editor(UIDotweenType role) const;

  DESCRIBED(UIDotweenGroup)
};

// Plays the editors of a panel's elements together, and closes the panel when the last exit has ended. As a collector
// it only tags them, and each acts by itself.
class UIDotweenManager : public ClosingElement {
 public:
  std::string ManagerName = "Manager";
  std::vector<UIDotweenGroup> DotGroupList;
  bool IsCollector = false;

  int CurTweenCount = 0;  // the exit editors that still run

  // The click editors.
  void Play();
  void PlayToggle(bool IsOn);
  void Exit(engine::Callback<> pExitCall);
  void OnExitItem();
  void ExitReset() override;
  // Listens to the panel's own button or toggle.
  void OnClick();
  void ExitPreview();

 protected:
  void OnEnable() override;

  DESCRIBED(UIDotweenManager)
};
