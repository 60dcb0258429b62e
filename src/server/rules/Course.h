#pragma once
#include "data/design/chapters/ChapterTables.h"
#include "server/rules/Turn.h"

namespace Server {

// A chapter of any mode. The four modes' tables say the same things under other names.
struct Course {
  int Id = 0;
  CHAPTER_TYPE Kind{};
  int Difficulty = 0;
  int InstanceId = 0;  // 0 for a main chapter
  int LastRoom = 0;    // room 0 is entered and won without a battle
  std::string Unlock;  // "chapter|..." to complete first
  int LevelNeeded = 0, Stamina = 0, RewardGroup = 0;
  const Vantrel::Data::Table::LevelOrderTable* Rooms = nullptr;  // none for the nightmare, which has one level
  const Vantrel::Data::Table::LevelTable* Levels = nullptr;
  int OnlyLevel = 0;

  static std::vector<Course> All(const Turn& turn);
  // Refuses an id that no table has.
  static Course Of(const Turn& turn, int chapterId);
};

}  // namespace Server
