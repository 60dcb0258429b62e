#pragma once
#include <algorithm>
#include <deque>
#include <vector>

// A list of which a window of consecutive elements is alive. `T` is a reference, and the empty one stands for none. No
// element may occur twice.
template <class T>
class ScrollData {
 public:
  std::vector<T> allDatas;
  std::deque<T> curDatas;  // the window

  // These widen the window and give the element that came in. An empty window begins with the first element.
  T AddHeadData() {
    if (curDatas.empty()) return Begin();
    const int index = GetFirstIndex() - 1;
    return index < 0 ? T() : curDatas.emplace_front(allDatas[index]);
  }
  T AddEndData() {
    if (curDatas.empty()) return Begin();
    const int index = GetLastIndex() + 1;
    return index >= std::ssize(allDatas) ? T() : curDatas.emplace_back(allDatas[index]);
  }
  T GetHeadData() { return curDatas.empty() ? Begin() : curDatas.front(); }
  T GetEndData() { return curDatas.empty() ? Begin() : curDatas.back(); }
  // The window's only element stays.
  bool RemoveHeadData() {
    if (curDatas.size() < 2) return false;
    curDatas.pop_front();
    return true;
  }
  bool RemoveEndData() {
    if (curDatas.size() < 2) return false;
    curDatas.pop_back();
    return true;
  }

  // Behind the list's last element.
  void AddData(const std::vector<T>& elements) { allDatas.insert(allDatas.end(), elements.begin(), elements.end()); }
  void AddDataAtLast(T element) { allDatas.push_back(std::move(element)); }
  // In front of the list, and of the window.
  void AddData(T element) { curDatas.push_front(*allDatas.insert(allDatas.begin(), std::move(element))); }
  void ClearCurData() { curDatas.clear(); }
  void ClearAllData() { *this = {}; }

  // Where the window's ends stand in the list. Both throw std::out_of_range while it is empty.
  int GetFirstIndex() const { return IndexOf(curDatas.at(0)); }
  int GetLastIndex() const { return IndexOf(curDatas.at(curDatas.size() - 1)); }

 private:
  T Begin() { return allDatas.empty() ? T() : curDatas.emplace_back(allDatas.front()); }
  int IndexOf(const T& element) const {
    return static_cast<int>(std::ranges::find(allDatas, element) - allDatas.begin());
  }
};
