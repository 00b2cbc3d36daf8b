/*
 * Turns the raw image of a brush's memory ring into pages in the order they were written, and
 * those into unbroken stretches of data. ReadPages checks each slice of the image, leaves out
 * repeated pages and rotates the rest; JoinPages relies on that order, because it finds gaps by
 * comparing neighbours. Pages only point into the image, which must outlive them, while stretches
 * hold copies of the bytes.
 */
#include "sdk/session/BrushMemory.h"

#include <algorithm>
#include <optional>

#include "engine/core/TimeText.h"
#include "sdk/core/device/DeviceClock.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::LogDebug;
using Core::LogWarning;
using Engine::Byte;
using Engine::ByteView;

namespace {

constexpr std::size_t PageSize = 128;
constexpr std::size_t HeaderSize = 8;
constexpr Byte WrittenMark = 'T';
constexpr Byte LengthMissing = 0xff;

// A page without a length ends where the flash was never written.
std::size_t CalculateLength(ByteView page) {
    // The first eight equal bytes of 0x00 or 0xff count as unwritten. With 40 bytes written and
    // 0xff after them the length is 40, header included; with only five empty bytes at the end no
    // run fits and the page counts as full.
    constexpr std::size_t emptyRun = 8;
    for (std::size_t length = HeaderSize; length + emptyRun <= PageSize; ++length) {
        const ByteView rest = page.subspan(length, emptyRun);
        if (std::ranges::count(rest, 0x00) == emptyRun || std::ranges::count(rest, 0xff) == emptyRun) return length;
    }
    return PageSize;
}

std::optional<MemoryPage> ReadPage(ByteView bytes, int position) {
    // Byte 0 is the mark, 1 the counter, 2 the length, 3 the boot counter, 4 to 7 the timestamp,
    // and the data follows. ReadPages passes exactly one whole page, so none of these reads can
    // run past the end.
    if (bytes[0] != WrittenMark) return std::nullopt;
    std::size_t length = bytes[2];
    if (length == LengthMissing) {
        length = CalculateLength(bytes);
        LogDebug("Calculated missing page length.", {{"DataLen", length}});
    }
    // The length includes the header: below 8 the subtraction further down would wrap round, and
    // above 128 the data would reach into the next page. Exactly 8 gives a page without data.
    if (length < HeaderSize || length > PageSize) {
        LogDebug("Invalid DataLen field.", {{"page", bytes}});
        return std::nullopt;
    }
    const std::uint32_t timestamp = *Engine::ByteReader(bytes.subspan(4)).Little<std::uint32_t>();
    return MemoryPage{.Position = position,
                      .Counter = bytes[1],
                      .BootCounter = bytes[3],
                      .Timestamp = timestamp & 0x7fffffff,
                      .TimestampValid = timestamp >> 31 == 0,
                      .Data = bytes.subspan(HeaderSize, length - HeaderSize)};
}

// A brush may write a page twice in a row; the second one has no boot counter.
bool IsBackupPage(const MemoryPage& page, const MemoryPage& previous) {
    // The earlier page is kept even when the contents differ; the difference is only logged.
    if (page.Counter != previous.Counter || page.BootCounter != 0) return false;
    if (page.Timestamp != previous.Timestamp || !std::ranges::equal(page.Data, previous.Data)) {
        LogWarning("Last memory page mismatch.", {{"lastPage", previous.Describe().Add("data", previous.Data)},
                                                  {"backup", page.Describe().Add("data", page.Data)}});
    }
    return true;
}

Byte StepTo(const MemoryPage& page, const MemoryPage& previous) {
    // The cast makes the step wrap like the counter itself: from 250 to 3 it is 9, not -247.
    return static_cast<Byte>(page.Counter - previous.Counter);
}

}  // namespace

Core::LogContext MemoryPage::Describe() const {
    Core::LogContext context{{"Counter", Counter}, {"BootCnt", BootCounter}, {"DataLen", Data.size()}};
    if (!TimestampValid) return context.Add("timeSinceBoot", Timestamp);
    return context.Add("timestamp", Engine::ToIsoText(Core::MolarixReferenceTime + std::chrono::seconds(Timestamp)));
}

std::vector<MemoryPage> ReadPages(ByteView memory) {
    std::vector<MemoryPage> pages;
    // Positions also count pages that can't be read, as JoinPages must know which one stood at the
    // very beginning. A remainder shorter than a page is ignored.
    for (int position = 0; memory.size() >= PageSize; ++position, memory = memory.subspan(PageSize)) {
        const std::optional<MemoryPage> page = ReadPage(memory.first(PageSize), position);
        if (page && (pages.empty() || !IsBackupPage(*page, pages.back()))) pages.push_back(*page);
    }
    if (pages.empty()) return pages;

    // From the newest page to the oldest the counter jumps further than over any damaged page.
    auto oldest = pages.begin();
    // The ring closes here, from its last page to its first. After 130 pages, positions 0 and 1
    // hold counters 128 and 129 and position 2 holds 2: that step is 129, the others are 1, so
    // position 2 is the oldest.
    Byte longestStep = StepTo(pages.front(), pages.back());
    for (auto page = pages.begin() + 1; page != pages.end(); ++page) {
        const Byte step = StepTo(*page, page[-1]);
        if (step > longestStep) {
            longestStep = step;
            oldest = page;
        }
    }
    std::ranges::rotate(pages, oldest);
    return pages;
}

std::vector<MemoryStretch> JoinPages(const std::vector<MemoryPage>& pages, bool hasOverflowed) {
    std::vector<MemoryStretch> stretches;
    const MemoryPage* previous = nullptr;
    for (const MemoryPage& page : pages) {
        const bool isNext = previous != nullptr && StepTo(page, *previous) == 1;
        // A new start of the brush opens a stretch even if the counter runs on, but then its
        // beginning is whole. The first page always opens one, so back() below has something to
        // return.
        if (!isNext || page.BootCounter != previous->BootCounter) {
            const bool isFirst = page.Position == 0 && !hasOverflowed;
            stretches.push_back({.BootCounter = page.BootCounter, .IsStartLost = !isNext && !isFirst, .Data = {}});
        }
        Engine::Bytes& data = stretches.back().Data;
        data.insert(data.end(), page.Data.begin(), page.Data.end());
        previous = &page;
    }
    return stretches;
}

}  // namespace Molarix::Mobile::SDK
