#include "tools/panels/RuntimeTerminal.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/text/Label.h"
#include "framework/ashgrove/input/KeyboardListener.h"

using namespace engine;

namespace Ashgrove::Terminal {
namespace {

using Input::KeyboardListener;

SceneObject& Descendant(const Component& root, std::string_view name) {
  for (const Ref<Transform>& part : root.GetComponentsInChildren<Transform>(Inactive::Include)) {
    if (part->Owner().Name() == name) return part->Owner();
  }
  throw std::runtime_error(Format("\"{0}\" has no \"{1}\" to bind", root.Owner().Path(), name));
}

}  // namespace

void RuntimeTerminal::OnWake() {
  ComponentSingletonBase::OnWake();
  Panel = Descendant(*this, "Panel");
  ScrollRect = Descendant(*this, "Scroll View").GetComponent<ScrollView>();
  LogText = Descendant(*this, "LogText").GetComponent<Label>();
  CommandInput = Descendant(*this, "CommandInput").GetComponent<TextInput>();
  KeyboardListener::I()->OnKeyDown.Add(On<&RuntimeTerminal::OnKeyDown>(this));
  // Return is heard through the line: only then has it taken all that was typed, and given up the focus.
  CommandInput->OnSubmit.Add({this, [this](const std::string&) { ExecuteCommand(); }});
  Owner().KeepAcrossScenes();
  RegistCommand("clear", {this, [this](const std::vector<std::string>&) { Clear(); }});
}

void RuntimeTerminal::OnKeyDown(KeyCode key) {
  const Ref<KeyboardListener> keys = KeyboardListener::I();
  if (key == KeyCode::T && keys->Control() && keys->Alter()) return CommandInput->SetFocused(true);
  if (!CommandInput->IsFocused()) return;
  if (key == KeyCode::UpArrow) ShowFormerCommand();
  if (key == KeyCode::DownArrow) ShowNextCommand();
}

void RuntimeTerminal::ExecuteCommand() {
  const std::vector<std::string> words = TakeWords();
  if (!words.empty()) Guard([&] { Run(words); });
  CommandInput->SetFocused(true);
}

std::vector<std::string> RuntimeTerminal::TakeWords() {
  std::vector<std::string> words = Text::Split(history.emplace_back(CommandInput->GetText()), " ");
  std::erase_if(words, Text::IsBlank);
  ShowEntry(static_cast<int>(history.size()));
  return words;
}

void RuntimeTerminal::Run(const std::vector<std::string>& words) {
  if (!commands.Contains(words[0])) return Print("<color=red>Unknown command " + words[0] + "</color>");
  const TerminalCommandCallback action = commands.At(words[0]);
  action({words.begin() + 1, words.end()});
}

void RuntimeTerminal::ShowEntry(int position) {
  current = Clamp(position, 0, static_cast<int>(history.size()));
  const std::string entry = current < std::ssize(history) ? history[current] : "";
  CommandInput->SetText(entry);
  CommandInput->SetCaret(static_cast<int>(Text::Length(entry)));
}

void RuntimeTerminal::Print(const std::string& str) { ShowLog(LogText->GetText() + str + '\n'); }

void RuntimeTerminal::Clear() { ShowLog("Ashgrove Runtime Terminal\n"); }

void RuntimeTerminal::ShowLog(std::string text) {
  LogText->SetText(std::move(text));
  ScrollRect->SetVerticalPosition(0);
}

DESCRIBE(RuntimeTerminal) {
  using T = RuntimeTerminal;
  type.State<&T::LogText, &T::CommandInput, &T::ScrollRect, &T::Panel>()
      .Methods<&T::RegistCommand, &T::Print, &T::Clear, &T::ExecuteCommand, &T::ShowNextCommand, &T::ShowFormerCommand,
               &T::ShowTerminal, &T::HideTerminal>();
}

}  // namespace Ashgrove::Terminal
