// What happens to the mecha must be seen on the screen, not only be made.
#include "battle/actors/Shields.h"
#include "battle/buffs/BuffSystem.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "support/BattleTest.h"

using namespace engine;

namespace {

class Seen : public BattleTest {
 protected:
  void SetUp() override {
    BattleTest::SetUp();
    ASSERT_TRUE(Graphics::DrawOffScreen());
    Graphics::SetDrawing(false);
    Advance(10);  // the camera comes to rest
  }

  // Compares with the present from here on.
  void Begin() { before_ = Look(); }
  // The most squares around the mecha that differ clearly from the beginning, within these seconds.
  int MostChanged(float seconds) {
    constexpr float Pause = 0.05f;
    int most = 0;
    for (float passed = 0; passed < seconds; passed += Pause) {
      Advance(Pause);
      most = std::max(most, Changed(Look()));
    }
    return most;
  }

 private:
  static Picture Look() {
    Graphics::SetDrawing(true);
    Step();
    Graphics::SetDrawing(false);
    constexpr float Side = 300;
    const Vector2 middle = Camera::Main()->WorldToScreenPoint(Mecha().GetTransform().Position() + Vector3::Up).XY();
    return Graphics::GrabScreen({middle.x - Side / 2, middle.y - Side / 2, Side, Side});
  }

  // Squares of the picture, as the camera never stands quite still.
  int Changed(const Picture& now) const {
    constexpr int Cell = 10;
    constexpr float Clearly = 0.12f;
    int count = 0;
    for (int y = 0; y + Cell <= now.Height(); y += Cell) {
      for (int x = 0; x + Cell <= now.Width(); x += Cell) {
        const Color a = Mean(before_.Cut(x, y, Cell, Cell)), b = Mean(now.Cut(x, y, Cell, Cell));
        count += std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) > Clearly;
      }
    }
    return count;
  }

  static Color Mean(const Picture& cell) {
    const int count = cell.Width() * cell.Height();
    int r = 0, g = 0, b = 0;
    for (const Picture::Pixel& pixel : std::span(cell.Data(), count)) {
      r += pixel.r;
      g += pixel.g;
      b += pixel.b;
    }
    const float scale = 1.0f / 255 / static_cast<float>(count);
    return {static_cast<float>(r) * scale, static_cast<float>(g) * scale, static_cast<float>(b) * scale, 1};
  }

  Picture before_;
};

constexpr int PlainlySeen = 40;  // of 900 squares

TEST_F(Seen, WhatHappensToTheMecha) {
  const std::pair<const char*, std::function<void()>> moments[] = {
      {"a level", [] { Mecha().PlayInsideLvUpEffect([] {}); }},
      {"a buff", [] { BuffSystem::Instance().PlayAddBuffEffect(0); }},
      {"a state", [] { EventManager::TriggerEvent(ActorAddStateEvent(&Mecha(), "闪避")); }},
      {"a shield", [] { Mecha().Shield()->AddShield(50, 0.5f); }}};
  for (const auto& [name, happen] : moments) {
    SCOPED_TRACE(name);
    Begin();
    EXPECT_LT(MostChanged(0.2f), PlainlySeen / 4);
    happen();
    EXPECT_GT(MostChanged(0.3f), PlainlySeen);
    Advance(2);
  }
}

TEST_F(Seen, InvincibilityUntilItsEnd) {
  Begin();
  Mecha().SetInvincibleState(2);
  EXPECT_GT(MostChanged(0.2f), PlainlySeen);
  Advance(1.4f);
  EXPECT_GT(MostChanged(0.3f), PlainlySeen);
  Advance(0.5f);
  EXPECT_LT(MostChanged(0.1f), PlainlySeen / 4);
}

}  // namespace
