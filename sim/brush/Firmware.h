#pragma once

#include <map>
#include <optional>

#include "engine/core/Version.h"
#include "sim/brush/BrushModel.h"
#include "sim/brush/Peripheral.h"

namespace Sim {

// A firmware as the makers hand it out for one model.
//
// It is cut into the blocks that the model's bootloader takes. Each begins with its number, and
// from the second generation on with the sum of its bytes, so that a bootloader puts it in its
// place however often it comes. The first block names model, version and the number of blocks.
struct FirmwareImage {
    Sim::Model Model = Model::Kestrel;
    Engine::Version Version = {2, 0, 0};
    int Blocks = 4;
    std::uint64_t Seed = 1;  // of all the code that nobody reads

    Bytes GetPayload() const;
    Bytes GetFile() const;  // with the header that the app reads
};

// Where a brush keeps its firmware.
class FirmwareMemory {
public:
    explicit FirmwareMemory(const ModelFacts& model) : model(model) {}

    int GetBlockSize() const;

    bool Write(Bytes block);  // false: it is spoilt, or belongs nowhere
    void Erase();

    bool IsErased() const { return !isFromFactory && blocks.empty(); }
    int GetBlocksWritten() const { return static_cast<int>(blocks.size()); }
    Bytes GetContent() const;  // as written since the last erasing

    // Whether there is something to start, and its version unless it is the one from the factory.
    bool CanStart() const { return isFromFactory || GetVersion(); }
    std::optional<Engine::Version> GetVersion() const;

private:
    const ModelFacts& model;
    bool isFromFactory = true;
    std::map<int, Bytes> blocks;
};

}  // namespace Sim
