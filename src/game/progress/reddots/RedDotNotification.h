#pragma once
#include "data/config/RedDotTreeMapData.h"
#include "engine/base/types/Value.h"

// The news that a state code is on or off.
class IRedDotNotification : public engine::Polymorphic {
 public:
  // Where a code tells what it is on for, that list is the first value.
  virtual engine::Optional<engine::Args> Body() const = 0;
  virtual void SetBody(engine::Optional<engine::Args> body) = 0;
  virtual bool IsOn() const = 0;
  virtual void SetIsOn(bool isOn) = 0;
  virtual ::StateCode StateCode() const = 0;
  virtual void SetStateCode(::StateCode code) = 0;
  virtual ::StateCodeLua StateCodeLua() const = 0;
  virtual void SetStateCodeLua(::StateCodeLua code) = 0;
  // Which of the two codes it is about: the one given last.
  virtual bool IsScriptCode() const = 0;

  DESCRIBED(IRedDotNotification)
};

class RedDotNotification : public IRedDotNotification {
 public:
  explicit RedDotNotification(::StateCode code, bool isOn = false, engine::Optional<engine::Args> body = {})
      : body_(std::move(body)), isOn_(isOn), code_(code) {}
  explicit RedDotNotification(::StateCodeLua code, bool isOn = false, engine::Optional<engine::Args> body = {})
      : body_(std::move(body)), isOn_(isOn), scriptCode_(std::move(code)), isScriptCode_(true) {}

  engine::Optional<engine::Args> Body() const override { return body_; }
  void SetBody(engine::Optional<engine::Args> body) override { body_ = std::move(body); }
  bool IsOn() const override { return isOn_; }
  void SetIsOn(bool isOn) override { isOn_ = isOn; }
  ::StateCode StateCode() const override { return code_; }
  void SetStateCode(::StateCode code) override;
  ::StateCodeLua StateCodeLua() const override { return scriptCode_; }
  void SetStateCodeLua(::StateCodeLua code) override;
  bool IsScriptCode() const override { return isScriptCode_; }

 private:
  engine::Optional<engine::Args> body_;
  bool isOn_;
  ::StateCode code_{};
  ::StateCodeLua scriptCode_;
  bool isScriptCode_ = false;

  DESCRIBED(RedDotNotification)
};
