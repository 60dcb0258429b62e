#pragma once
#include "engine/scene/Component.h"

namespace Net {

// Its object stays active only in offline play.
class NetCheck : public engine::Component {
 protected:
  void OnWake() override;

  DESCRIBED(NetCheck)
};

}  // namespace Net
