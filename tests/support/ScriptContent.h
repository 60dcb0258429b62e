#pragma once
// The shipped scripts need no setting up: the build packs them, so CallLuaSystem::Instance().Init() and a LuaBehaviour
// find them in any test. A test lays scripts of its own over them, by package path:
//
//   AddLuaScripts({{"Door.lua", "Door = {}"}});
#include <string>

#include "engine/base/Dictionary.h"

using ScriptTexts = engine::Dictionary<std::string, std::string>;

void AddLuaScripts(const ScriptTexts& scripts);
void AddQuorlScripts(const ScriptTexts& scripts);
void AddRumbelScripts(const ScriptTexts& scripts);

// A Lua expression as text, evaluated among the globals with `require` at hand.
std::string EvaluateLua(const std::string& expression);
