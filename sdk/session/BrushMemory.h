#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Bytes.h"
#include "sdk/core/logging/LogContext.h"

namespace Molarix::Mobile::SDK {

// A brush that brushes without a phone writes down what it did in a ring of 128 pages. Each
// page says how many were written before it and how often the brush had been started; both
// numbers are bytes and come round again.
struct MemoryPage {
    int Position = 0;  // in the memory
    Engine::Byte Counter = 0;
    Engine::Byte BootCounter = 0;
    std::uint32_t Timestamp = 0;  // seconds since 2017 or, if not valid, since the brush was started
    bool TimestampValid = false;
    Engine::ByteView Data;  // points into the memory

    Core::LogContext Describe() const;
};

// Pages of one start of the brush, with none missing between them.
struct MemoryStretch {
    Engine::Byte BootCounter = 0;
    bool IsStartLost = false;  // overwritten or damaged: the data may begin within a record
    Engine::Bytes Data;
};

// The written pages of a memory image, the oldest first.
std::vector<MemoryPage> ReadPages(Engine::ByteView memory);

// A ring that has overflowed has lost what stood before its oldest page.
std::vector<MemoryStretch> JoinPages(const std::vector<MemoryPage>& pages, bool hasOverflowed);

}  // namespace Molarix::Mobile::SDK
