/*
 * Collects cursors by name from assemblies and hands the chosen one to the window. Read must come
 * before a Set that uses its names.
 */
#include "framework/ashgrove/view/CursorController.h"

#include "engine/base/types/Describe.h"
#include "engine/render/window/Cursor.h"

using namespace engine;

namespace Ashgrove::View {

void CursorController::Read(Ref<CursorAssembly> assembly) {
  for (const CursorObject& cursor : assembly->cursors) cursors_.Set(cursor.name, cursor);
}

void CursorController::Set(const std::string& name) {
  // Reading a new picture under the current name therefore shows only after a switch to another
  // name and back.
  if (name == current_) return;
  const CursorObject* found = cursors_.Find(name);
  if (!found) return Log::Error("Cannot Find Cursor : {0}", name);
  // Remembered only once found, so a failed name can be tried again after a later Read.
  current_ = name;
  Cursor::Set(found->cursor, found->hotspot);
}

DESCRIBE(CursorObject) {
  type.Fields<&CursorObject::name, &CursorObject::cursor, &CursorObject::hotspot, &CursorObject::mode>();
}

DESCRIBE(CursorAssembly) { type.Inherits<Asset>().Fields<&CursorAssembly::cursors>(); }

DESCRIBE(CursorController) { type.Methods<&CursorController::Read, &CursorController::Set>(); }

}  // namespace Ashgrove::View
