/*
 * Writes recorded pages into the ring and lets a test replace the whole content.
 */
#include "sim/brush/DataMemory.h"

#include <algorithm>

namespace Sim {

void DataMemory::WritePage(Byte bootCount, std::uint32_t timestamp, ByteView payload) {
    constexpr Byte Written = 'T';
    // Page 130 goes to 130 % 128 = 2, which is byte 256. The payload must fit into PayloadSize, or
    // it would run into the next page.
    const auto page = content.begin() + pagesWritten++ % PageCount * PageSize;
    const Bytes header = Engine::ByteWriter()
                             .Little(Written)
                             .Little(counter++)
                             .Little(static_cast<Byte>(HeaderSize + payload.size()))
                             .Little(bootCount)
                             .Little(timestamp)
                             .Take();
    // Erased first, so that nothing of the old page remains behind a short payload.
    std::fill_n(page, PageSize, Erased);
    std::ranges::copy(header, page);
    std::ranges::copy(payload, page + HeaderSize);
}

void DataMemory::Clear() {
    *this = DataMemory();
}

void DataMemory::Replace(Bytes given) {
    content = std::move(given);
    content.resize(Size, Erased);
    // Reads as overflowed, and the next page goes to the start.
    pagesWritten = 2 * PageCount;
}

}  // namespace Sim
