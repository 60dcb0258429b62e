#pragma once

namespace engine::Log {

// While it is on, the console shows nothing below an error. The receivers still get every line.
void SetQuiet(bool quiet);
bool IsQuiet();

}  // namespace engine::Log
