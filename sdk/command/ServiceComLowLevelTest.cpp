/*
 * Feeds pages by hand into a memory read under virtual time and checks which of them it takes,
 * while each frame written is confirmed at once from within the write callback.
 */
#include "sdk/command/ServiceComLowLevel.h"

#include <gmock/gmock.h>

#include "engine/core/Encoding.h"
#include "engine/core/Loop.h"

namespace Molarix::Mobile::SDK {
namespace {

using namespace std::chrono_literals;

class MemoryReadTest : public testing::Test {
protected:
    // The hex holds the four bytes of the header: command, length and a little-endian start.
    // Filling up to 20 leaves 16 bytes of data, all 0xaa.
    void Send(std::string_view start) {
        Engine::Bytes page = Engine::FromHex(start).value();
        page.resize(20, 0xaa);
        brush.OnNotification(page);
    }

    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    ServiceComLowLevel brush{[this](Engine::ByteView) { brush.OnWritten(); }};
};

TEST_F(MemoryReadTest, CountsAPageThatComesAtTheLastMoment) {
    Engine::Task<std::optional<Engine::Bytes>> read = brush.ReadMemory(16, [](float) {}, {});
    Engine::Timer lastMoment;
    lastMoment.Start(500ms, [this] { Send("32100000"); });  // after the reader's own timer
    loop.RunFor(1s);
    ASSERT_TRUE(read.IsDone());
    EXPECT_TRUE(read.TakeResult());
}

TEST_F(MemoryReadTest, TakesNoPageThatDoesNotFit) {
    Engine::Task<std::optional<Engine::Bytes>> read = brush.ReadMemory(0xffff, [](float) {}, {});
    // Lengths of 17 and 255 exceed the 16 bytes that a page carries, 8 bytes from 0x3ffc would end
    // at 0x4004, and 0xffff starts behind the memory's 0x4000 bytes.
    for (const std::string_view page : {"32110000", "32ff0000", "3208fc3f", "3210ffff"}) Send(page);
    for (int start = 0; start < 0x4000; start += 16) {
        EXPECT_FALSE(read.IsDone());
        Send(Engine::ToHex(Engine::ByteWriter()
                               .Little(Engine::Byte(0x32))
                               .Little(Engine::Byte(16))
                               .Little(std::uint16_t(start))
                               .Written()));
        loop.RunFor(1ms);
    }
    ASSERT_TRUE(read.IsDone());
    EXPECT_EQ(read.TakeResult(), Engine::Bytes(0x4000, 0xaa));
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
