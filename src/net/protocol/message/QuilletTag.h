#pragma once
#include "engine/base/types/Described.h"

namespace Quillet {

// 16 bits on the wire. Up to Null they are the kinds of values in the binary encoding, where any higher number is the
// id of a nested message; from BinaryMessage on they are the ids of the built-in messages.
DESCRIBED_ENUM(QuilletTag, End, Bool, Byte, Short, UShort, Int, UInt, Long, ULong, Float, Double, String, BoolArray,
               ByteArray, ShortArray, UShortArray, IntArray, UIntArray, LongArray, ULongArray, FloatArray, DoubleArray,
               List, Map, Buffer, Time, Decimal, Proto, Color, Null, LongString, EntityRef = 32, BinaryMessage = 40,
               Error, Compose, Ping, Pong, HandShake, RouteMessage);

constexpr uint16_t IdOf(QuilletTag tag) { return static_cast<uint16_t>(tag); }

}  // namespace Quillet
