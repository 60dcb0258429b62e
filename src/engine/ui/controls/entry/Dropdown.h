#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

class Label;

// One of several texts. A click opens a list over everything else, with rows of its own size, in its own graphic's
// colour and its caption's style; a click beside the list closes it.
class Dropdown : public Selectable, public IPointerClickHandler {
 public:
  Ref<Label> Caption;
  int MostRows = 8;  // a longer list scrolls
  // For a click and for code alike, when the index really changes.
  BindableEvent<int> OnValueChanged;

  const std::vector<std::string>& Options() const { return options_; }
  // Keeps the index within them, without a notice.
  void SetOptions(std::vector<std::string> options);
  void AddOption(std::string option);
  void ClearOptions() { SetOptions({}); }

  // Clamped to the options; 0 without any.
  int Index() const { return index_; }
  void SetIndex(int index);
  void SetIndexWithoutNotice(int index);
  // Empty without options.
  std::string ChosenText() const;

  bool IsOpen() const { return bool(popup_); }
  void Open();
  void Close();

  void OnPointerClick(const PointerEvent& event) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void AddList(Transform& popup, RectTransform& screen);
  void AddRow(Transform& content, int index);

  std::vector<std::string> options_;
  int index_ = 0;

  Ref<SceneObject> popup_;

  DESCRIBED(Dropdown)
};

}  // namespace engine
