#pragma once
#include "engine/base/Callback.h"
#include "engine/base/Dictionary.h"
#include "engine/input/KeyCode.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace engine {
class Label;
class ScrollView;
class TextInput;
}  // namespace engine

namespace Ashgrove::Terminal {

using TerminalCommandCallback = engine::Callback<const std::vector<std::string>&>;

// A command line under a log, kept across scenes. Control, Alt and T give the line the focus; the arrows go through
// what was entered. Its only own command is "clear".
//
//   RuntimeTerminal::I()->RegistCommand("say", [](const auto& words) { RuntimeTerminal::I()->Print(words.at(0)); });
class RuntimeTerminal : public Common::Singleton::ComponentSingletonBase<RuntimeTerminal> {
 public:
  // Its descendants "Panel", "Scroll View", "LogText" and "CommandInput".
  engine::Ref<engine::SceneObject> Panel;
  engine::Ref<engine::ScrollView> ScrollRect;
  engine::Ref<engine::Label> LogText;
  engine::Ref<engine::TextInput> CommandInput;

  // A name that is taken keeps its action.
  void RegistCommand(const std::string& cmd, TerminalCommandCallback action) {
    commands.TryAdd(cmd, std::move(action));
  }
  void Print(const std::string& str);
  void Clear();
  void ExecuteCommand();
  void ShowNextCommand() { ShowEntry(current + 1); }
  void ShowFormerCommand() { ShowEntry(current - 1); }
  void ShowTerminal() { Panel->SetActive(true); }
  void HideTerminal() { Panel->SetActive(false); }

 protected:
  void OnWake() override;

 private:
  void OnKeyDown(engine::KeyCode key);
  std::vector<std::string> TakeWords();
  void Run(const std::vector<std::string>& words);
  void ShowEntry(int position);
  void ShowLog(std::string text);

  engine::Dictionary<std::string, TerminalCommandCallback> commands;
  std::vector<std::string> history;
  int current = 0;  // the entry that is shown; behind the last, none

  DESCRIBED(RuntimeTerminal)
};

}  // namespace Ashgrove::Terminal
