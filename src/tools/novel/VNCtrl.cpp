#include "tools/novel/VNCtrl.h"

#include "engine/base/system/Files.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/scene/Application.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "tools/novel/CSV.h"
#include "tools/novel/VNView.h"
#include "tools/novel/VN_Database.h"

using namespace engine;

namespace {

const std::string s_background = "Background", s_textBox = "TextBox";
const std::string s_content = "Content", s_character = "Character", s_type = "Type";
constexpr std::string_view s_type_dia = "Dia", s_type_ins = "Ins", s_type_ins_s = "Ins*", s_type_sel = "Sel";
constexpr std::string_view s_ins_show = "Show", s_ins_hide = "Hide", s_ins_change = "Change", s_ins_play = "Play";
constexpr std::string_view s_ins_black = "Black";
constexpr float LetterTime = 0.05f;

}  // namespace

void VNCtrl::OnStart() {
  typeNameToObjs = view->Positions();
  typeNameToObjs.Add(s_background, view->background->Owner());
  typeNameToObjs.Add(s_textBox, view->textBox);
  VNData = GetComponent<VNTestData>()->VN_Data;
  Load();
  Open();
}

// The story is read from a copy among the user's files.
void VNCtrl::Load() {
  const std::string file = std::filesystem::path(VNData->CSVFileName + ".csv").filename();
  const auto& settings = Application::Settings();
  Log::Info("sPath:{0}", settings.StreamingAssetsPath / file);
  try {
    const std::string text = Files::Read(settings.StreamingAssetsPath / file);
    Log::Info("content2:{0}", text);
    Files::Write(settings.PersistentDataPath / file, text);
  } catch (const FileError& error) {
    Log::Warning("{0}", error.what());
  }
  CSV::GetIns().LoadFile(settings.PersistentDataPath, file);
}

void VNCtrl::Open() {
  currentID = 0;
  const std::string place = Cell(s_background);
  view->SetNullBackground();
  if (place == s_ins_black) view->SetBlackBackground();
  if (place != s_ins_black && !place.empty()) SetBackground(place);
  for (const auto& [position, object] : view->Positions()) {
    if (const std::string name = Cell(position); !name.empty()) SetPortrait(position, name);
  }
  view->BeginVN();
  NextLine();
}

std::string VNCtrl::Cell(const std::string& column) const { return CSV::GetIns().GetValue(currentID, column); }

void VNCtrl::OnFrame() {
  if (bInSeletion) return;
  if (Input::ButtonWentDown() && Input::TouchCount() <= 1) {
    if (!Input::IsPointerOverUi()) Click();
  } else if (view->bAutoDialog && view->bDialogAllShow && !runningCoroutineNextLine.IsRunning()) {
    timer += Time::Delta();
    if (timer <= nextDialogDelay) return;
    timer = 0;
    NextLine();
  }
}

void VNCtrl::Click() {
  if (view->bDialogAllShow) return NextLine();
  runningCoroutineDialog.Stop();
  view->SetDialogText(content);
  view->bDialogAllShow = true;
  if (view->bAutoDialog) runningCoroutineNextLine = StartRoutine(AdvanceSoon());
}

Routine VNCtrl::AdvanceSoon() {
  co_await Seconds(nextDialogDelay);
  runningCoroutineNextLine = nullptr;
  NextLine();
}

void VNCtrl::NextLine() {
  runningCoroutineNextLine.Stop();
  for (;;) {
    ++currentID;
    content = Cell(s_content);
    const std::string kind = Cell(s_type);
    if (kind.empty()) return Owner().SetActive(false);
    if (kind == s_type_dia) return Speak();
    if (kind == s_type_sel) return OpenChoice();
    if (kind != s_type_ins && kind != s_type_ins_s) break;
    RunInstruction();
  }
  view->bDialogAllShow = true;
}

void VNCtrl::JumpToIDLine(int id) {
  currentID = std::max(id, 1) - 1;
  NextLine();
}

void VNCtrl::Speak() {
  runningCoroutineDialog.Stop();
  runningCoroutineDialog = StartRoutine(view->dialogEachChar(content, LetterTime));
  const std::string speaker = Cell(s_character);
  if (speaker.empty()) view->ResetPosDialog();
  for (const auto& [position, object] : view->Positions()) {
    if (speaker.empty() || Cell(position) != "*") continue;
    view->SetPosDialog(object);
    break;
  }
  view->SetNameText(speaker);
  view->AddLogText(speaker, content);
  view->ScrollLogTextToEnd();
}

void VNCtrl::RunInstruction() {
  const std::vector<std::string> parts = Text::Split(content, "%");
  if (!content.starts_with('#') || parts.size() < 2) return Log::Error("Instruction form not right!");
  const std::string name = parts[0].substr(1), &method = parts[1];
  if (method == s_ins_play) return;
  if (method == s_ins_change) return Change(name);
  if (method != s_ins_show && method != s_ins_hide) return Log::Error("Can not find the method!");
  const Ref<SceneObject> target = typeNameToObjs.ValueOr(name);
  if (!target) return Log::Error("Line {0} of the story has no target \"{1}\"", currentID, name);
  method == s_ins_show ? view->Show(target) : view->Hide(target);
}

void VNCtrl::Change(const std::string& target) {
  const std::string value = Cell(target);
  if (target == s_background && value == s_ins_black) return view->ChangeToBlackBackground();
  const bool changed =
      target == s_background ? SetBackground(value) : view->Positions().Contains(target) && SetPortrait(target, value);
  if (changed) view->Show(typeNameToObjs.At(target));
}

bool VNCtrl::SetBackground(const std::string& name) {
  const Ref<Sprite>* picture = VNData->backgrounds.Find(name);
  picture ? view->SetBackground(*picture) : Log::Error("The story has no background \"{0}\"", name);
  return picture != nullptr;
}

bool VNCtrl::SetPortrait(const std::string& position, const std::string& name) {
  const VN_Character* character = VNData->characters.Find(name);
  if (!character) Log::Error("The story has no character \"{0}\"", name);
  return character && view->SetPanel(typeNameToObjs.At(position), character->paint);
}

void VNCtrl::OpenChoice() {
  for (const std::string& option : Text::Split(content, "|")) {
    const std::vector<std::string> parts = Text::Split(option, "@");
    const std::optional<int> id = parts.size() == 2 ? TryParse<int>(parts[1]) : std::nullopt;
    if (!id) {
      Log::Error("Line {0} of the story has a bad option \"{1}\"", currentID, option);
      continue;
    }
    const Ref<SceneObject> button = Instantiate(view->s_itemPrefab, view->selection->GetTransform());
    button->GetComponentInChildren<Label>(Inactive::Include)->SetText(parts[0]);
    button->GetComponent<Button>()->OnClick.Add({this, [this, caption = parts[0], id] { Choose(caption, *id); }});
    options_.push_back(button);
    bInSeletion = true;
  }
  // Without any option, a click goes on.
  view->bDialogAllShow = true;
  view->selection->SetActive(bInSeletion);
  view->logBox->SetActive(false);
}

void VNCtrl::Choose(const std::string& caption, int id) {
  for (const Ref<SceneObject>& button : std::exchange(options_, {})) {
    button->SetActive(false);
    button->Destroy();
  }
  view->selection->SetActive(false);
  bInSeletion = false;
  view->AddLogText("", caption);
  JumpToIDLine(id);
}

DESCRIBE(VNCtrl) {
  type.Inherits<Component>().Fields<&VNCtrl::view>().Methods<&VNCtrl::NextLine, &VNCtrl::JumpToIDLine>();
}

DESCRIBE(VNCtrl_V) { type.Inherits<VNCtrl>(); }
