#pragma once

#include <algorithm>

#include "sim/brush/Peripheral.h"

namespace Sim {

// The flash in which a brush keeps what it has recorded: a ring of 128 pages, the oldest of
// which is overwritten when all are full.
class DataMemory {
public:
    static constexpr int Size = 0x4000;
    static constexpr int PageSize = 128;
    static constexpr int HeaderSize = 8;
    static constexpr int PayloadSize = PageSize - HeaderSize;

    void WritePage(Byte bootCount, std::uint32_t timestamp, ByteView payload);
    void Clear();

    // Puts in what a brush might hold after years, or after an accident.
    void Replace(Bytes content);

    const Bytes& GetContent() const { return content; }
    int GetBytesWritten() const { return std::min(pagesWritten, PageCount) * PageSize; }
    bool HasOverflowed() const { return pagesWritten > PageCount; }

private:
    static constexpr Byte Erased = 0xff;
    static constexpr int PageCount = Size / PageSize;

    Bytes content = Bytes(Size, Erased);
    int pagesWritten = 0;
    Byte counter = 0;
};

}  // namespace Sim
