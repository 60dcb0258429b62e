#include "ui/widgets/popups/UIHelpWindowView.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Label.h"
#include "framework/game/screens/ScreenHelpers.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;

void UIHelpWindowView::Show(const std::string& title, UIHelpWindowType kind, const Value& content, bool lockScroll) {
  Owner().SetActive(true);
  HelpTitle = title;
  type = kind;
  IsLockScroll = lockScroll;
  SingleContent.clear();
  MulitiContentList.clear();
  if (!content.IsNone() && type == UIHelpWindowType::Single) SingleContent = content.ToString();
  if (!content.IsNone() && type == UIHelpWindowType::Multi) MulitiContentList = content.As<std::vector<HelpSection>>();
  FlushUI();
}

void UIHelpWindowView::FlushUI() {
  Widgets::SetText(Text_Title, HelpTitle);
  type == UIHelpWindowType::Multi ? InitMultiContent() : InitSingleContent();
}

void UIHelpWindowView::InitSingleContent() {
  Use(UIHelpWindowType::Single, Scroll_Single);
  Text_SingleContent->SetText(SingleContent);
  Layout::RebuildNow(Text_SingleContent->GetRectTransform());
}

void UIHelpWindowView::InitMultiContent() {
  Use(UIHelpWindowType::Multi, Scroll_Multi);
  GameHelper::ClearParentChilds(Root_MultiContent);
  for (const HelpSection& section : MulitiContentList) {
    Instantiate(Prefab_DynamicHelpContentWithTitle, Root_MultiContent)
        ->GetComponent<UIDynamicHelperContentItem>()
        ->Refresh({section.Title, section.Text});
  }
}

void UIHelpWindowView::Use(UIHelpWindowType layout, const Ref<ScrollView>& scroll) {
  Widgets::SetActive(Panel_Single, layout == UIHelpWindowType::Single);
  Widgets::SetActive(Panel_Multi, layout == UIHelpWindowType::Multi);
  scroll->Vertical = !IsLockScroll;
  scroll->SetVerticalPosition(1);
}

void UIHelpWindowView::OnClickBack() { ExtensionMethods::ExitObj(Owner()); }

void UIDynamicHelperContentItem::Show(const std::string& title, const std::string& text) {
  Owner().SetActive(true);
  Titlestr = title;
  Contentstr = text;
  FlushUI();
}

void UIDynamicHelperContentItem::FlushUI() {
  Text_Title->SetText(Titlestr);
  Text_Content->SetText(Contentstr);
  Layout::RebuildNow(Text_Content->GetRectTransform());
  Layout::RebuildNow(*GetComponent<RectTransform>());
}

DESCRIBE(HelpSection) { type.Fields<&HelpSection::Title, &HelpSection::Text>(); }

DESCRIBE(UIHelpWindowView) {
  using V = UIHelpWindowView;
  type.Inherits<HudView>()
      .Fields<&V::Btn_Back, &V::Prefab_DynamicHelpContentWithTitle, &V::Scroll_Multi, &V::Scroll_Single,
              &V::Panel_Multi, &V::Panel_Single, &V::Root_MultiContent, &V::Text_Title, &V::Text_SingleContent>()
      .State<&V::type, &V::HelpTitle, &V::SingleContent, &V::MulitiContentList, &V::IsLockScroll>()
      .Methods<&V::FlushUI, &V::InitSingleContent, &V::InitMultiContent, &V::OnClickBack>();
}

DESCRIBE(UIDynamicHelperContentItem) {
  using V = UIDynamicHelperContentItem;
  type.Inherits<HudView>().Fields<&V::Text_Title, &V::Text_Content>().State<&V::Titlestr, &V::Contentstr>();
  type.Methods<&V::FlushUI>();
}
