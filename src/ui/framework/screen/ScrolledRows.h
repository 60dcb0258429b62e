#pragma once
#include "ui/framework/screen/Wired.h"

// Fills a list in a scroll view like Widgets::FillRows, but makes the rows only as the player scrolls towards them, and
// none while the list is hidden. So a long list opens as fast as a short one.
//
//   ScrolledRows::Fill<BagCell>(bag, ids, 50, [this](BagCell& cell, int64_t id) { ... });
class ScrolledRows : public Wired<> {
 public:
  // `batch` rows come at once; two windows must hold fewer. The list keeps `fill` and calls it again for later rows.
  template <class Row, class Entry, class FillRow>
  static void Fill(const engine::Ref<engine::Transform>& list, std::vector<Entry> entries, size_t batch, FillRow fill) {
    if (!Widgets::IsSet(list)) return;
    const size_t count = entries.size();
    Of(*list).Show(count, batch, [entries = std::move(entries), fill](engine::SceneObject& row, size_t index) {
      fill(*row.GetComponent<Row>(), entries[index]);
    });
  }

 protected:
  void OnWake() override;
  void OnLateFrame() override;

 private:
  static ScrolledRows& Of(engine::Transform& list);
  void Show(size_t count, size_t batch, std::function<void(engine::SceneObject&, size_t)> fill);
  void Begin();
  void AddUpTo(size_t end);
  void OnScrolled(engine::Vector2 position);

  size_t count_ = 0, made_ = 0, batch_ = 0;
  std::function<void(engine::SceneObject&, size_t)> fill_;
  bool isStale_ = false;  // it was filled while hidden

  DESCRIBED(ScrolledRows)
};
