/*
 * Makes random player names by joining a prefix and a suffix drawn from two lists. The lists are
 * filled from the name table on first use and kept, along with the last part drawn from each.
 */
#include "data/helpers/RandomNames.h"

#include "data/design/DataManager.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/game/values/Chance.h"

using namespace engine;

namespace GameHelper {
namespace {

std::string lastPre, lastAfter;
bool isFilled = false;

std::string Draw(const std::vector<std::string>& parts, std::string& last) {
  if (parts.empty()) throw std::runtime_error("the name table has no parts to make a name of");
  const auto pick = [&] { return parts[GetRandomNumber(0, static_cast<int>(parts.size()) - 1)]; };
  const std::string first = pick();
  // The second draw is taken as it comes, so a repeat can still happen, and with a single part it
  // surely does.
  return last = first == last ? pick() : first;
}

}  // namespace

std::vector<std::string> Array_preName;
std::vector<std::string> Array_afterName;

AT_STAGE(ForgetRandomNames, Stage::EngineShutdown) {
  Array_preName = Array_afterName = {};
  lastPre = lastAfter = {};
  // Has to be cleared together with the lists, or the next name would be drawn from empty ones.
  isFilled = false;
}

void InitRandNameList() {
  Array_preName = Array_afterName = {};
  for (const auto& row : *Vantrel::Data::LocalData().RandNameTable) {
    // The lists grow separately, so they may differ in length and a prefix can meet the suffix of
    // another row.
    if (!row->PredecessorName.empty()) Array_preName.push_back(row->PredecessorName);
    if (!row->SuccessorName.empty()) Array_afterName.push_back(row->SuccessorName);
  }
  // Asked too early, it must not stay empty for good.
  isFilled = !Array_preName.empty() && !Array_afterName.empty();
}

std::string GetRandomName() {
  if (!isFilled) InitRandNameList();
  // Drawn in a statement of its own, which fixes the order of the two random draws.
  const std::string prefix = Draw(Array_preName, lastPre);
  return prefix + Draw(Array_afterName, lastAfter);
}

DESCRIBE_NAMESPACE(GameHelper) {
  type.State<&Array_preName, &Array_afterName>().Methods<&InitRandNameList, &GetRandomName>();
}

}  // namespace GameHelper
