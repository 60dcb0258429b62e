#pragma once

namespace engine {

// An attribute of a record that content writes as if it were its first field. An unquoted text that the record's own
// text form accepts goes there instead.
struct WrittenAsFirstField {};

}  // namespace engine
