#pragma once
#include "ui/framework/screen/HudView.h"

namespace engine {
class ScrollView;
}

DESCRIBED_ENUM(UIHelpWindowType, Single, Multi);

struct HelpSection {
  std::string Title, Text;

  DESCRIBED(HelpSection)
};

// A help text: one block, or sections with titles.
class UIHelpWindowView : public HudView {
 public:
  engine::Ref<engine::Button> Btn_Back;
  engine::Ref<engine::SceneObject> Prefab_DynamicHelpContentWithTitle;
  engine::Ref<engine::ScrollView> Scroll_Multi, Scroll_Single;
  engine::Ref<engine::SceneObject> Panel_Multi, Panel_Single;
  engine::Ref<engine::Transform> Root_MultiContent;
  engine::Ref<engine::Label> Text_Title, Text_SingleContent;

  UIHelpWindowType type = UIHelpWindowType::Single;
  std::string HelpTitle, SingleContent;
  std::vector<HelpSection> MulitiContentList;
  bool IsLockScroll = false;

  // The content is a text or a list of sections, as the kind says.
  void Show(const std::string& title, UIHelpWindowType kind, const engine::Value& content, bool lockScroll);
  void Refresh(const engine::Args& args) override { Unpack(args, &UIHelpWindowView::Show); }
  void FlushUI();
  void InitSingleContent();
  void InitMultiContent();
  void OnClickBack();

 private:
  void Use(UIHelpWindowType layout, const engine::Ref<engine::ScrollView>& scroll);

  DESCRIBED(UIHelpWindowView)
};

// One section of it.
class UIDynamicHelperContentItem : public HudView {
 public:
  engine::Ref<engine::Label> Text_Title, Text_Content;
  std::string Titlestr, Contentstr;

  void Show(const std::string& title, const std::string& text);
  void Refresh(const engine::Args& args) override { Unpack(args, &UIDynamicHelperContentItem::Show); }
  void FlushUI();

  DESCRIBED(UIDynamicHelperContentItem)
};
