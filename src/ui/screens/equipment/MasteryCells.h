#pragma once
#include "game/progress/equipment/MasterySystem.h"
#include "ui/framework/screen/Wiring.h"

DESCRIBED_ENUM(MasteryButtonType, Install, Replace, Remove);

struct MasteryIconData {
  int64_t id = 0;
  MasteryType type{};
  engine::Ref<engine::Image> typeIcon, qualityFrame, icon;
  engine::Ref<engine::Label> levelText;
  engine::Ref<engine::Image> newGet;  // the mark
  engine::Ref<engine::Button> button;
  engine::Ref<engine::SceneObject> lockObj;
  engine::Ref<engine::Label> lockText;

  DESCRIBED(MasteryIconData)
};

// A mastery's slot or cell. A type icon or a mark that is none is hidden.
class MasteryIconItem : public engine::Component {
 public:
  using Picture = engine::Ref<engine::Sprite>;

  MasteryIconData iconData;

  void Set(Picture icon, Picture quality, Picture typeIcon, int lv, Picture mark = nullptr);
  void SetNull(Picture quality, Picture mark) { Set(nullptr, quality, nullptr, 0, mark); }
  // The player's level, and that at which the slot opens.
  void SetLock(int clv, int ulv);

  DESCRIBED(MasteryIconItem)
};

struct SelectableSpriteData {
  engine::Ref<engine::Sprite> normalSprite, Highlighted, Pressed, Selected, Disabled;

  DESCRIBED(SelectableSpriteData)
};

struct MasteryButtonData {
  MasteryButtonType type{};
  SelectableSpriteData spriteData;
  std::string text;

  DESCRIBED(MasteryButtonData)
};

// A mastery's description. Its screen wires the buttons.
class MasteryInfoBoard : public engine::Component {
 public:
  using Picture = engine::Ref<engine::Sprite>;
  using Text = const std::string&;

  engine::Ref<MasteryIconItem> iconData;
  engine::Ref<engine::Label> masteryName, quality, description, needCoin, needGem;
  engine::Ref<engine::Button> levelUp, installReplace;
  std::vector<MasteryButtonData> masteryButtonDatas;

  void SetBase(Picture typeIcon, Picture icon, Picture frame, Text name, int lv, Text qualityText, Text words, Text gem,
               Text coin, MasteryButtonType buttonType);
  // Both throw for a type that the layout has no entry for.
  void SetButtonType(MasteryButtonType buttonType);
  SelectableSpriteData GetSpriteState(MasteryButtonType buttonType) const { return EntryOf(buttonType).spriteData; }

 private:
  const MasteryButtonData& EntryOf(MasteryButtonType buttonType) const;

  DESCRIBED(MasteryInfoBoard)
};
