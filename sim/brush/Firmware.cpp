/*
 * Builds firmware images out of random code and plays the memory that takes them in block by
 * block. Both sides share LayoutOf, Sum and Title, so what GetPayload writes is what Write and
 * GetVersion check. A block is checked by itself when it arrives, if its generation carries a sum;
 * whether all blocks together make a firmware is only found out by GetVersion.
 */
#include "sim/brush/Firmware.h"

#include <algorithm>
#include <numeric>

#include "engine/core/Random.h"

namespace Sim {

using Engine::ByteReader;
using Engine::ByteWriter;

namespace {

constexpr int MostBlocks = 2000;

struct BlockLayout {
    int HeadSize;
    int DataSize;
    bool HasSum;
};

const BlockLayout& LayoutOf(const ModelFacts& model) {
    // One row for each generation, counted from 1, so a fifth would need a row of its own.
    static constexpr BlockLayout layouts[] = {{3, 128, false}, {16, 128, true}, {16, 4096, true}, {16, 2048, true}};
    return layouts[model.Generation - 1];
}

std::uint32_t Sum(ByteView bytes) {
    // The start value makes the sum a 32-bit unsigned one, which wraps around instead of
    // overflowing.
    return std::accumulate(bytes.begin(), bytes.end(), std::uint32_t(0));
}

// What the first block begins with, after its head.
struct Title {
    static constexpr std::size_t IdSize = 8;

    Bytes Id;
    std::array<Byte, 3> Version{};
    std::uint16_t BlockCount = 0;
    std::uint32_t SumOfTheOthers = 0;

    // Writes 8 + 3 + 2 + 4 = 17 bytes. Read must take them in the same order.
    void Write(ByteWriter& writer) const {
        writer.Append(Id).Append(Version).Little(BlockCount).Little(SumOfTheOthers);
    }
    static Title Read(ByteReader reader) {
        Title title;
        title.Id = Engine::Copy(*reader.Take(IdSize));
        std::ranges::copy(*reader.Take(3), title.Version.begin());
        title.BlockCount = *reader.Little<std::uint16_t>();
        title.SumOfTheOthers = *reader.Little<std::uint32_t>();
        return title;
    }
    static Bytes IdOf(const ModelFacts& model) {
        Bytes id = Engine::Copy(Engine::ToBytes(model.ImageId));
        // Fills up with zeros or cuts to eight bytes, so that ids of any length can be compared
        // with one read from a block.
        id.resize(IdSize);
        return id;
    }
};

}  // namespace

Bytes FirmwareImage::GetPayload() const {
    const ModelFacts& model = ModelFacts::Of(Model);
    const BlockLayout& layout = LayoutOf(model);
    // The same seed gives the same image each time.
    Engine::Random random(Seed);
    std::vector<Bytes> data(Blocks, Bytes(layout.DataSize));
    Title title{.Id = Title::IdOf(model),
                .Version = {static_cast<Byte>(Version.Major()), static_cast<Byte>(Version.Minor()),
                            static_cast<Byte>(Version.Build())},
                .BlockCount = static_cast<std::uint16_t>(Blocks)};
    for (Bytes& block : data) {
        std::ranges::generate(block, [&random] { return static_cast<Byte>(random()); });
        // The first block is left out because it carries this sum itself. There must be at least
        // one block.
        if (&block != &data.front()) title.SumOfTheOthers += Sum(block);
    }
    ByteWriter written;
    title.Write(written);
    // Laid over the random bytes before the sums of the blocks are taken below, so that the first
    // block's own sum covers the title.
    std::ranges::copy(written.Written(), data.front().begin());

    ByteWriter payload;
    for (std::uint16_t number = 0; const Bytes& block : data) {
        ByteWriter head;
        head.Little(Byte(0)).Little(number++);
        // One byte, two of number, four of sum and nine zeros make the 16 of HeadSize; without a
        // sum it stays at three.
        if (layout.HasSum) head.Little(Sum(block)).Append(Bytes(9));
        payload.Append(head.Written()).Append(block);
    }
    return payload.Take();
}

Bytes FirmwareImage::GetFile() const {
    const ModelFacts& model = ModelFacts::Of(Model);
    const Bytes payload = GetPayload();
    constexpr std::uint16_t Type = 1;
    constexpr std::int64_t PackDate = 0x48de0a1b3c000000;

    ByteWriter file;
    file.Append(Engine::ToBytes(model.ImageId));
    for (const int part : {Version.Major(), Version.Minor(), Version.Build()}) file.Little(static_cast<Byte>(part));
    file.Append(model.Generation == 1 ? Bytes{1, 3} : Bytes{1, 0, 0});
    // This sum runs over the whole payload, heads of the blocks included.
    file.Little(Type).Little(PackDate).Little(Sum(payload)).Little(static_cast<std::uint32_t>(payload.size()));
    if (model.IsEarly()) file.Append(Bytes(4));
    return file.Append(payload).Take();
}

int FirmwareMemory::GetBlockSize() const {
    const BlockLayout& layout = LayoutOf(model);
    return layout.HeadSize + layout.DataSize;
}

// Needs a block of GetBlockSize bytes. A block that comes again replaces the one with its number,
// and a refused one changes nothing.
bool FirmwareMemory::Write(Bytes block) {
    const BlockLayout& layout = LayoutOf(model);
    ByteReader head(block);
    head.Skip(1);
    const int number = *head.Little<std::uint16_t>();
    const ByteView data = ByteView(block).subspan(layout.HeadSize);
    if (number >= MostBlocks || (layout.HasSum && head.Little<std::uint32_t>() != Sum(data))) return false;
    // From the first good block on, the firmware from the factory is gone, and CanStart depends on
    // the blocks alone.
    isFromFactory = false;
    blocks[number] = std::move(block);
    return true;
}

void FirmwareMemory::Erase() {
    isFromFactory = false;
    blocks.clear();
}

Bytes FirmwareMemory::GetContent() const {
    Bytes content;
    // The map goes by number, so the order of arrival does not matter; gaps are passed over.
    for (const auto& [number, block] : blocks) content.insert(content.end(), block.begin(), block.end());
    return content;
}

// Nothing if a block is missing, the id is of another model or the sum is wrong. With a BlockCount
// of 4 it needs blocks 0 to 3; higher ones are ignored.
std::optional<Engine::Version> FirmwareMemory::GetVersion() const {
    if (!blocks.contains(0)) return std::nullopt;
    const std::size_t headSize = LayoutOf(model).HeadSize;
    const Title title = Title::Read(ByteReader(ByteView(blocks.at(0)).subspan(headSize)));
    std::uint32_t sum = 0;
    for (int number = 1; number < title.BlockCount; ++number) {
        if (!blocks.contains(number)) return std::nullopt;
        sum += Sum(ByteView(blocks.at(number)).subspan(headSize));
    }
    if (title.Id != Title::IdOf(model) || sum != title.SumOfTheOthers) return std::nullopt;
    return Engine::Version(title.Version[0], title.Version[1], title.Version[2]);
}

}  // namespace Sim
