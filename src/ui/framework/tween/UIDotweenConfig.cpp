#include "ui/framework/tween/UIDotweenConfig.h"

#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace {

template <class Table>
void DescribeTable(TypeBuilder<Table>& type, std::string_view rows) {
  type.template Inherits<UIDotweenConfig>().template Field<&Table::Rows>(rows);
}

}  // namespace

bool UIDotweenConfig::AreLoaded() {
  const Ref<StaticDataUtils> hub = StaticDataUtils::Existing();
  return hub && hub->ListUIDotweenConfig;
}

Ref<UIDotweenConfig> UIDotweenConfig::At(int number) {
  if (!AreLoaded() || number >= std::ssize(*StaticDataUtils::Existing()->ListUIDotweenConfig))
    throw std::out_of_range(Format("There is no tween table {0}", number));
  return StaticDataUtils::Existing()->ListUIDotweenConfig->at(number);
}

DESCRIBE(MainUIDotweenConfig) {
  using T = MainUIDotweenConfig;
  type.Fields<&T::descripts, &T::duration, &T::DelayBeforeTime, &T::DelayInsideTime, &T::IsLoop, &T::LoopTimes,
              &T::loopType, &T::easeType, &T::IsDefineCurve, &T::curveObj>();
}

DESCRIBE(UIDotweenConfig) { type.Inherits<Asset>().Fields<&UIDotweenConfig::UIConfig>(); }

DESCRIBE(UIDotweenLocalMoveConfig) { DescribeTable(type, "ExtendUIDotweenLocalMoveConfig"); }
DESCRIBE(UIDotweenFadeConfig) { DescribeTable(type, "ExtendUIDotweenFadeConfig"); }
DESCRIBE(UIDotweenScaleConfig) { DescribeTable(type, "ExtendUIDotweenScaleConfig"); }
DESCRIBE(UIDotweenLocalRotateConfig) { DescribeTable(type, "ExtendUIDotweenLocalRotateConfig"); }
DESCRIBE(UIDotweenLocalMoveXConfig) { DescribeTable(type, "ExtendUIDotweenLocalMoveXConfig"); }
DESCRIBE(UIDotweenLocalMoveYConfig) { DescribeTable(type, "ExtendUIDotweenLocalMoveYConfig"); }
DESCRIBE(UIDotweenLocalMoveZConfig) { DescribeTable(type, "ExtendUIDotweenLocalMoveZConfig"); }
DESCRIBE(UIDotweenLocalMoveXFromConfig) { DescribeTable(type, "ExtendUIDotweenLocalMoveXFromConfig"); }
DESCRIBE(UIDotweenLocalMoveYFromConfig) { DescribeTable(type, "ExtendUIDotweenLocalMoveYFromConfig"); }
DESCRIBE(UIDotweenLocalMoveZFromConfig) { DescribeTable(type, "ExtendUIDotweenLocalMoveZFromConfig"); }
DESCRIBE(UIDotweenLocalPosFromConfig) { DescribeTable(type, "ExtendUIDotweenLocalMoveFromConfig"); }

DESCRIBE(ExtendUIDotweenLocalMoveConfig) {}
DESCRIBE(ExtendUIDotweenFadeConfig) {}
DESCRIBE(ExtendUIDotweenScaleConfig) {}
DESCRIBE(ExtendUIDotweenLocalRotateConfig) {}
DESCRIBE(ExtendUIDotweenLocalMoveXConfig) {}
DESCRIBE(ExtendUIDotweenLocalMoveYConfig) {}
DESCRIBE(ExtendUIDotweenLocalMoveZConfig) {}
DESCRIBE(ExtendUIDotweenLocalMoveXFromConfig) {}
DESCRIBE(ExtendUIDotweenLocalMoveYFromConfig) {}
DESCRIBE(ExtendUIDotweenLocalMoveZFromConfig) {}
DESCRIBE(ExtendUIDotweenLocalPosFromConfig) {}
