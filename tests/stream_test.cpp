/*
 * These tests check the bytes that are exchanged with servers: the stream with its bounds, the
 * heads of fixed size, the frames of messages with their ids, and a form sent over HTTP. Most of
 * them write something and compare it with literal bytes, in which numbers stand with the lowest
 * byte first. A list that holds messages is tested here too.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "protocol/fight.h"
#include "protocol/welfare.h"
#include "sandbox/web/HttpServer.h"
#include "spare/BetterList.h"
#include "spare/NetManagerNew.h"
#include "spare/ProtoDic.h"
#include "spare/forms.h"
#include "spare/heads.h"

using namespace Varne;
using namespace std::string_literals;
using Proto::ProtoDic;

namespace {

// Takes the bytes up to the offset, not the whole buffer. They may contain zeros, so the expected
// literals need the suffix s, without which they would end at the first zero.
std::string Written(const VarneStream& stream) {
  return {stream.GetBuffer().begin(), stream.GetBuffer().begin() + stream.GetOffset()};
}

TEST(Stream, KeepsToItsBytes) {
  // Of the 16 bytes, 2 + 4 + (4 + 3) = 13 get used, as a string carries its length in UTF-8 bytes
  // before it. The 3 that are left are too few for another int, which therefore throws.
  VarneStream stream(std::vector<uint8_t>(16));
  stream.WriteUShort(0x1234);
  stream.WriteInt(-2);
  stream.WriteString("道");
  EXPECT_EQ(Written(stream), "\x34\x12\xfe\xff\xff\xff\3\0\0\0\xe9\x81\x93"s);
  EXPECT_THROW(stream.WriteInt(1), std::length_error);
  stream.Seek(17);
  EXPECT_EQ(stream.GetRest(), 3) << "Seek ignores a place beyond the end";

  stream.Seek(6);
  std::string text;
  EXPECT_TRUE(stream.ReadString(text));
  EXPECT_EQ(text, "道");
  // One byte is left here, too few for the two of a ushort. The read returns 1 and sets the value
  // to 0 instead of keeping the 7.
  stream.Seek(15);
  uint16_t half = 7;
  EXPECT_EQ(stream.ReadUShort(half), 1);
  EXPECT_EQ(half, 0);
  // The int -2 was written at this place, and is now read as the length of a string.
  stream.Seek(2);
  EXPECT_THROW(stream.ReadString(text), std::length_error) << "a length below 0";
  stream.Seek(0);
  EXPECT_THROW(stream.ReadString(text), std::length_error) << "a length beyond the end";

  // A stream without a buffer ignores what is written, and reading returns -1.
  VarneStream none;
  none.WriteInt(1);
  EXPECT_EQ(none.ReadUShort(half), -1);
}

TEST(Stream, CarriesTheOlderHeads) {
  VarneStream stream(std::vector<uint8_t>(200));
  CS_ROOT_SUBWAR_HEAD(7).ToByte(stream);
  CS_ROOT_TEAM_HEAD(7).ToByte(stream);
  EXPECT_EQ(Written(stream), "\5\0\x0e\0\7\0\x09\0"s);

  stream.Reset();
  CS_SELECTACTOR_LOGIN_CROSS_SERVER_HEAD login;
  login.nActorID = 1;
  login.szUserName.Set("abc");
  // The field has 34 bytes from place 74 on. Of the 40 letters 33 are kept, since the last byte
  // has to be zero.
  login.szServerId.Set(std::string(40, 'x'));
  login.ToByte(stream);
  EXPECT_EQ(stream.GetOffset(), 119);
  EXPECT_EQ(Written(stream).substr(0, 8), "\1\0\0\0abc\0"s);
  EXPECT_EQ(Written(stream).substr(74, 34), std::string(33, 'x') + '\0');

  // The sizes hold only if the structs are packed. With the usual alignment of an int, 119 bytes
  // would grow to 120.
  static_assert(sizeof login == 119 && sizeof(CS_SELECTACTOR_SELECT_HEAD) == 172 &&
                sizeof(SC_THING_CHANAGEMAP_HEAD) == 36 &&
                sizeof(SC_THING_CHANAGEMAP_NEXTZONE) == 42 && sizeof(SC_THING_BRUSH_HEAD) == 20 &&
                sizeof(SC_THING_PUBLIC_HEAD) == 18 && sizeof(SC_THING_QQPLAT_INFO_CONTENT) == 74 &&
                sizeof(SC_ACTION_HEAD) == 6);
}

// The buffer grows to 64 for 33 entries and stays that large when the list is cleared.
TEST(Stream, KeepsItsMessagesInALongList) {
  BetterList<int> list;
  for (int i = 0; i < 33; ++i) list.Add(i);
  EXPECT_EQ(list.buffer.size(), 64u);
  list.Clear();
  for (const int i : {3, 1, 2}) list.Add(i);
  EXPECT_EQ(list.buffer.size(), 64u);
  // A place beyond the end means the end: 3 1 2 becomes 3 1 2 1, and with the 4 in front 4 3 1 2
  // 1. Remove takes the first 1. RemoveAt(-1) takes nothing and returns 4, as many as there are
  // entries. After Pop, 4 3 2 are left, and Set at 3 appends the 0.
  list.Insert(8, 1);
  list.Insert(0, 4);
  EXPECT_TRUE(list.Remove(1));
  EXPECT_FALSE(list.Remove(7));
  EXPECT_EQ(list.RemoveAt(-1), 4);
  EXPECT_EQ(list.Pop(), 1) << "only the first one was removed";
  list.Set(3, 0);
  list.Sort([](int left, int right) { return left - right; });
  EXPECT_EQ(list.ToArray(), (std::vector{0, 2, 3, 4}));
}

// The older server knows its messages by an id alone.
TEST(Stream, SpeaksToTheOlderServer) {
  using namespace GameServerMessage;
  const auto frame = [](const auto& message, int root, int main) {
    return NetManagerNew::Frame(message.schema, &message, root, main);
  };
  // The first number, 6, counts the bytes after it: root 2, main 1 and the id 59, with two bytes
  // each. This message has no content.
  EXPECT_EQ(frame(TosHeartBeat{}, 2, 1), "\6\0\2\0\1\0\x3b\0"s);
  EXPECT_EQ(frame(TosEnterGame{.UserID = 1}, 2, 1), "\x08\0\2\0\1\0\x08\1\x10\0"s);
  EXPECT_EQ(frame(TosKeJuAnswer{}, 2, 1), "") << "this message has no id there";

  EXPECT_EQ(ProtoDic::Open("\x3c\0\x08\7"s).schema, &TocHeartBeat::schema);
  EXPECT_EQ(ProtoDic::Open("\x0e\0\x0a\0"s).schema, &TocPackageAll::schema);
  EXPECT_EQ(ProtoDic::Open("\xb4\0\x08\7"s).complaint, "未知协议号");
  EXPECT_EQ(ProtoDic::GetProtoTypeByProtoId(34), &TosGM::schema);
  EXPECT_EQ(ProtoDic::GetProtoIdByProtoType(TocPackageAll::schema), 13);
}

// Sends a form to a server that runs in a second thread of the test.
TEST(Stream, AFormThatNobodyWaitsForArrives) {
  std::string heard;
  HttpServer server([&](const std::string& path, const std::string& form) {
    heard = path + " " + form;
    return HttpServer::Answer{};
  });
  std::atomic<bool> isOver = false;
  std::thread serving([&] {
    while (!isOver) server.Step();
  });
  WebPost::SendMessage(server.Address() + "count", "name=云舟");
  // Set after the form has been sent, so the server keeps stepping until then. The thread is
  // joined before `heard` is read, because the handler writes it there without a lock.
  isOver = true;
  serving.join();
  EXPECT_EQ(heard, "/count name=云舟");
}

}  // namespace
