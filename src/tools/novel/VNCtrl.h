#pragma once
#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

class VN_Database;
class VNView;

// Plays a visual novel, and deactivates its object at the end. Row 0 of the script is the opening scene. After it a
// line's "Type" says what its "Content" is:
//
//   Dia   what "Character" says; a "*" in the column of a position marks the speaker's
//   Ins   #Target%Method: Show, Hide, or Change to the value in the target's column
//   Sel   a choice: Yes@10|No@20
class VNCtrl : public engine::Component {
 public:
  static constexpr float nextDialogDelay = 1;  // of the automatic mode

  engine::Ref<VNView> view;
  engine::Ref<VN_Database> VNData;
  std::string content;
  int currentID = 0;
  bool bInSeletion = false;

  void NextLine();
  void JumpToIDLine(int id);
  // Completes the line, or goes on when it is complete.
  void Click();

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  std::string Cell(const std::string& column) const;
  void Load();
  void Open();
  void Speak();
  void RunInstruction();
  void Change(const std::string& target);
  bool SetBackground(const std::string& name);
  bool SetPortrait(const std::string& position, const std::string& name);
  void OpenChoice();
  void Choose(const std::string& caption, int id);
  engine::Routine AdvanceSoon();

  engine::Dictionary<std::string, engine::Ref<engine::SceneObject>> typeNameToObjs;
  std::vector<engine::Ref<engine::SceneObject>> options_;  // the buttons of the open choice
  engine::RoutineHandle runningCoroutineDialog, runningCoroutineNextLine;
  float timer = 0;

  DESCRIBED(VNCtrl)
};

// For a VNView_V.
class VNCtrl_V : public VNCtrl {
  DESCRIBED(VNCtrl_V)
};
