#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/scene/Component.h"

namespace engine {
class Toggle;
}

struct ToggleSelect {
  engine::Ref<engine::Toggle> toggle;
  engine::BindableEvent<> onToggleSelected;

  DESCRIBED(ToggleSelect)
};

// Tabs, of which one is current: at first the first, and then the one whose toggle changed last, either way. It shows
// its toggle's selected picture, and one that was current its highlighted picture.
class ToggleSelectBt : public engine::Component {
 public:
  std::vector<ToggleSelect> toggleSelects;
  engine::Ref<engine::Toggle> Current;

  // All toggles but the current one.
  std::vector<engine::Ref<engine::Toggle>> Other() const;
  // Leaves the toggles' values as they are. Throws std::out_of_range.
  void Select(int index, bool bForce = false);
  void OnToggleValueChanged(const ToggleSelect& ts);

 protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDestroy() override;

 private:
  void MakeCurrent(const ToggleSelect& tab);
  void ResetScales();

  DESCRIBED(ToggleSelectBt)
};
