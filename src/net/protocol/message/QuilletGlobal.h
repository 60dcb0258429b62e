/*
 * Declares the protocol's sizes and waiting times, a constant for each library error, and the
 * functions around the table of errors. QUILLET_ERRORS is the one list behind the errors: each use
 * passes a macro that turns a row into a piece of code, here a declaration and in the source file
 * a definition, a table entry and a description. Names in it must therefore be unique, while codes
 * may repeat. Code that knows which error it means uses the constant; code that has only a number
 * asks GetError.
 */
#pragma once
#include "net/protocol/message/QuilletError.h"

// The protocol's constants, and the table of errors by code.
namespace Quillet::QuilletGlobal {

// Bytes.
inline constexpr int32_t HEADER_SIZE = 6;
// Length, transaction id and message id take 2 + 4 + 2 bytes. HEADER_SIZE leaves out the last 2,
// because a binary body brings the message id itself.
inline constexpr int32_t JSON_HEADER_SIZE = 8;
// The limit is inclusive: 20480 bytes go out whole and 20481 are split, while QuilletScanner
// throws at an announced length above it. It must fit the 16-bit length field, and leave room for
// a chunk's slice of 8192 bytes with all that its encoding adds.
inline constexpr int32_t MAX_PACKET_SIZE = 20480;  // a longer frame travels in chunks
inline constexpr int32_t DEFAULT_PACKET_LEN = 8192;

// Milliseconds.
inline constexpr int32_t PING_PERIOD = 3000;
inline constexpr int32_t PONG_WAIT = 15000;
inline constexpr int32_t REQUEST_WAIT = 15000;
inline constexpr int32_t WRITE_WAIT = 10000;

// The library's errors in the table's order, as X(kind, name, code, text). Of the two with -1008, look-ups find the
// later.
#define QUILLET_ERRORS(X)                                                                           \
  X(Inner, ERR_UNHANDLED_MESSAGE, -1211, "unhandled message")                                       \
  X(Inner, ERR_UNIDENTIFIED_PROTOCOL, -1204, "unidentified protocol")                               \
  X(Inner, ERR_PACKET_WRONG_FORMAT, -1203, "wrong packet format")                                   \
  X(Inner, ERR_SCANNER_FINAL_TOKEN, -911, "final token")                                            \
  X(Inner, ERR_SCANNER_TOKEN_TOO_LONG, -912, "token too long")                                      \
  X(Inner, ERR_SCANNER_NEGATIVE_ADVANCE, -913, "split func returns negative advance count")         \
  X(Inner, ERR_SCANNER_ADVANCE_TOO_FAR, -914, "split func returns advance count beyond input")      \
  X(Inner, ERR_SCANNER_TOO_MANY_EMPTY_TOKEN, -915, "split func returns advance count beyond input") \
  X(Inner, ERR_SCANNER_BAD_READ_COUNT, -916, "read return impossible count")                        \
  X(Inner, ERR_NO_PROGRESS, -902, "multiple Read calls return no data or error")                    \
  X(Inner, ERR_UNEXPECTED_EOF, -901, "unexpected EOF")                                              \
  X(Inner, ERR_IOEXCEPTION, -900, "IO Exception")                                                   \
  X(Inner, ERR_MUTIPLE_WAIT_EVENT_CONTEXT, -821, "multiple wait context")                           \
  X(Inner, ERR_UNSUPPORT_TYPE, -802, "unsupported type")                                            \
  X(Inner, ERR_TYPE_NOT_MATCH, -801, "type not match")                                              \
  X(Inner, ERR_TYPE_NOT_FOUND, -800, "type not found")                                              \
  X(Network, ERR_CONNECTION_TIMEOUT, -1008, "connection timeout")                                   \
  X(Network, ERR_CONNECTION_REFUSE, -1007, "connection refused")                                    \
  X(Network, ERR_CONNECTION_RESET, -1006, "connection reset")                                       \
  X(Network, ERR_REQUEST_TIMEOUT, -1005, "request time out")                                        \
  X(Network, ERR_CONNECT_CONFIG, -1004, "连接配置无效")                                             \
  X(Network, ERR_TOKEN_NOT_FOUND, -1003, "token not found")                                         \
  X(Network, ERR_HTTP_REQUEST_FAILED, -1002, "http request failed")                                 \
  X(Network, ERR_HTTP_NOT_FOUND, -1001, "http not found")                                           \
  X(Network, ERR_UNKNOWN_SERVER_ERROR, -1000, "未知服务器错误")                                     \
  X(Network, ERR_INTERNAL_SERVER, -1008, "服务器繁忙")                                              \
  X(Network, ERR_PING_TIMEOUT, -1100, "心跳无应答")                                                 \
  X(Network, ERR_PONG_INVALID, -1101, "心跳应答错误")                                               \
  X(Server, ERR_TOKEN_EXPIRED, 1001, "Token已过期")                                                 \
  X(Server, ERR_TOKEN_VALIDATE, 1002, "Token无效")                                                  \
  X(Server, ERR_ACC_NOT_FIND, 1003, "找不到账户")                                                   \
  X(Server, ERR_GAME_ACC_NOT_FIND, 1004, "找不到游戏账户")                                          \
  X(Server, ERR_GAME_ACC_ALREADY_EXIST, 1011, "游戏账户已存在")                                     \
  X(Server, ERR_GAME_ACC_CREATE_FAILED, 1012, "创建游戏账户失败")                                   \
  X(Server, ERR_PARAM_NOT_EXIST, 1101, "参数不存在")                                                \
  X(Server, ERR_PARAM_QUILLET_ERROR, 1102, "参数错误")                                              \
  X(Server, ERR_ACC_AUTH, 1103, "账户不存在或者密码错误")                                           \
  X(Server, ERR_PASSWORD_EMPTY, 1104, "需要输入密码")                                               \
  X(Server, ERR_AUTH_FAILED, 1201, "验证失败")                                                      \
  X(Server, ERR_MSG_FORMAT, 1202, "数据格式错误")                                                   \
  X(Server, ERR_PROTOCOL_NOT_FOUND, 1203, "协议未找到")                                             \
  X(Server, ERR_MULTI_DEV_LOG, 1204, "设备已在其他地方上线")

// The kind is pasted into the type name, so the row of ERR_REQUEST_TIMEOUT declares a
// QuilletNetworkError. Without extern, a const at namespace scope would be private to each source
// file and would not refer to the one definition.
#define QUILLET_DECLARE_ERROR(Kind, Name, code, text) extern const Quillet##Kind##Error Name;
// Errors compare by code alone, so ERR_CONNECTION_TIMEOUT equals ERR_INTERNAL_SERVER, both being
// -1008. The sign counts too: -1203 is the client's wrong packet format, 1203 the server's unknown
// protocol.
QUILLET_ERRORS(QUILLET_DECLARE_ERROR)
#undef QUILLET_DECLARE_ERROR

// The registered error of that code, or ERR_UNKNOWN_SERVER_ERROR. On any thread.
ErrorPtr GetError(int32_t code);

// These put an error into the table, in place of one with the same code, and give the table's entry.
ErrorPtr Register(const QuilletError& error);
// This makes a plain QuilletError, which a `catch` for one of the three kinds does not take.
ErrorPtr NewErrorMsg(int32_t code, std::string message);
// Using a built-in code again, say -801, changes what GetError gives for it but not the constant
// ERR_TYPE_NOT_MATCH.
ErrorPtr NewInnerErrorMsg(int32_t code, std::string message);
// The table's clone keeps the kind, so calling Throw on the result reaches a `catch` for
// QuilletNetworkError.
ErrorPtr NewNetworkErrorMsg(int32_t code, std::string message);
// The choice of function sets the kind; the sign of the code has no part in it.
ErrorPtr NewServerErrorMsg(int32_t code, std::string message);

}  // namespace Quillet::QuilletGlobal
