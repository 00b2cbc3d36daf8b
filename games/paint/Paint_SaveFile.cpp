/*
 * Reads and writes the binary file of the painting children, field after field with no names or
 * offsets in between. Reader and Writer handle single values, ReadChild and WriteChild a child,
 * and Read and Write the whole file around them. Both directions have to keep the same order,
 * because one field too many or too few shifts all that follow. Reader remembers a failure, so
 * Read asks for it only after whole stretches.
 */
#include "games/paint/Paint_SaveFile.h"

#include <fmt/chrono.h>

#include <algorithm>
#include <bit>

#include "app/profiles/ProfileText.h"
#include "app/shell/TimeTexts.h"

namespace App {

namespace {

// A new field needs a higher number here and a check of the version where it is read, as parseID
// has in ReadChild.
constexpr int Version = 7;
// Where a file says nothing about the last thorough round.
constexpr WallTime Long = std::chrono::local_days(std::chrono::January / 1 / 2014);

// Reads one value after the other. After the first that is missing all others are empty.
class Reader {
public:
    explicit Reader(ByteView file) : bytes(file) {}

    bool HasFailed() const { return bytes.HasFailed(); }

    int Int() { return bytes.Little<std::int32_t>().value_or(0); }
    float Float() { return std::bit_cast<float>(bytes.Little<std::uint32_t>().value_or(0)); }
    bool Flag() { return bytes.Little<std::uint8_t>().value_or(0) != 0; }
    // The length comes before the text, seven bits a byte with the lowest first; a set top bit
    // says that more follow. The bytes 0xAC 0x02 give 44 + (2 << 7) = 300. A length has five bytes
    // at most: if the fifth still has its top bit set, the reader fails.
    std::string Text() {
        std::size_t length = 0;
        for (int shift = 0; shift < 35; shift += 7) {
            const std::uint8_t part = bytes.Little<std::uint8_t>().value_or(0);
            length |= static_cast<std::size_t>(part & 0x7f) << shift;
            if (part < 0x80) return std::string(ToText(bytes.Take(length).value_or(ByteView())));
        }
        Fail();
        return {};
    }
    WallTime Date() {
        const std::string text = Text();
        const std::optional<WallTime> date = text.empty() ? std::nullopt : FromProfileDate(text);
        // An empty or unreadable date fails the whole reader, not just this value; Read relies on
        // that for the days at the end.
        if (!date) Fail();
        return date.value_or(Long);
    }
    // Of a list whose entries take that many bytes at least.
    int Count(std::size_t entrySize) {
        const int count = Int();
        // Checked against the bytes left before a list is made that long: with 100 bytes left, a
        // list of four-byte numbers can have 25 entries, and a count of 26 or -1 fails.
        const bool isPossible = count >= 0 && static_cast<std::size_t>(count) <= bytes.Left() / entrySize;
        if (!isPossible) Fail();
        return isPossible ? count : 0;
    }

private:
    // Nothing can be read after nonsense.
    void Fail() { bytes.Skip(bytes.Left() + 1); }

    ByteReader bytes;
};

class Writer {
public:
    void Int(int value) { Put(ByteWriter().Little<std::int32_t>(value).Written()); }
    void Float(float value) { Put(ByteWriter().Little(std::bit_cast<std::uint32_t>(value)).Written()); }
    void Flag(bool value) { Put(ByteWriter().Little<std::uint8_t>(value ? 1 : 0).Written()); }
    void Text(std::string_view text) {
        std::size_t length = text.size();
        // The cast keeps the low eight bits: a length of 300 gives 0xAC, and then 300 >> 7 = 2 is
        // the last byte.
        for (; length >= 0x80; length >>= 7) Put(Bytes{static_cast<Byte>(length | 0x80)});
        Put(Bytes{static_cast<Byte>(length)});
        Put(ToBytes(text));
    }
    // Only the day is written; the time of day is lost.
    void Date(WallTime date) { Text(fmt::format("{:%m/%d/%Y}", ToCalendar(date))); }

    // With zeros up to the size that the buffer has grown to, as all versions have written it.
    Bytes Take() {
        written.resize(capacity);
        return std::move(written);
    }

private:
    void Put(ByteView more) {
        written.insert(written.end(), more.begin(), more.end());
        // The first write past 32 bytes makes this at least 256, and later ones double it unless
        // more is needed at once: with 250 bytes written, 10 more lead to 512. How the bytes are
        // split into calls can thus change the number of zeros at the end.
        if (written.size() > capacity) capacity = std::max({written.size(), std::size_t{256}, 2 * capacity});
    }

    Bytes written;
    std::size_t capacity = 32;
};

Color ReadColour(Reader& file) {
    const float red = file.Float();
    const float green = file.Float();
    const float blue = file.Float();
    return {red, green, blue, file.Float()};
}

// Lists may be longer than the catalogue is now: they are read to their end, and cut.
void ReadChild(Reader& file, int version, Paint_PlayerInfo& child) {
    // The lists of colours and names have counts of their own, which can go past Images. Such
    // entries land in one shared picture that isn't used further, so that the reader still moves
    // over their bytes.
    const auto imageAt = [&child](int i) -> Paint_PlayerInfo::Image& {
        static Paint_PlayerInfo::Image beyond;
        return static_cast<std::size_t>(i) < child.Images.size() ? child.Images[static_cast<std::size_t>(i)] : beyond;
    };
    child.Name = file.Text();
    child.currentImage = file.Int();
    child.Games = file.Int();
    // The file's own order of sides, which isn't that of PaintColours; WriteChild has to keep to
    // it as well.
    for (const Direction side : {Direction::LEFT, Direction::RIGHT, Direction::UP, Direction::DOWN}) {
        ForSide(child.TotalSeconds, side) = file.Int();
    }
    LevelProgress& progress = child.Progress;
    progress.goodDays = file.Int();
    progress.twiceDays = file.Int();
    progress.firstToday = file.Date();
    progress.lastBrushDay = file.Date();
    progress.lastThoroughDay = file.Date();
    progress.lastGoodDay = file.Date();
    progress.isSecondAwaited = file.Flag();
    progress.level = file.Int();
    progress.brushDays.resize(static_cast<std::size_t>(file.Count(sizeof(int))));
    for (int& day : progress.brushDays) day = file.Int();
    progress.rewards.resize(static_cast<std::size_t>(file.Count(1)));
    for (int& reward : progress.rewards) reward = file.Flag() ? 1 : 0;
    child.totalTimePlayed = file.Float();
    const int pictures = file.Count(1);
    // Room comes first, or imageAt would drop the flags of pictures that the child has no entry
    // for yet.
    child.MakeRoom(static_cast<std::size_t>(pictures));
    for (int i = 0; i < pictures; ++i) imageAt(i).IsUnlocked = file.Flag();
    for (int i = 0, count = file.Count(sizeof(PaintColours)); i < count; ++i) {
        for (Color& colour : imageAt(i).Colours) colour = ReadColour(file);
    }
    for (int i = file.Count(1); i > 0; --i) child.DeviceIDs.push_back(file.Text());
    const int named = file.Count(3);  // each has a name and two flags
    for (int i = 0; i < named; ++i) imageAt(i).Name = file.Text();
    for (int i = 0; i < named; ++i) imageAt(i).IsFinished = file.Flag();
    for (int i = 0; i < named; ++i) imageAt(i).IsSaved = file.Flag();
    // parseID is there from version 5 on, the display name from 6 and the age from 7. Reading one
    // that the file lacks would take the bytes of what comes next.
    if (version > 4) child.parseID = file.Text();
    if (version > 5) child.m_displayName = file.Text();
    if (version > 6) child.Age = file.Int();
}

// Mirrors ReadChild in its newest form. A change of order or width in one needs the same change in
// the other.
void WriteChild(Writer& file, const Paint_PlayerInfo& child) {
    const auto forEachImage = [&](auto write) {
        for (const Paint_PlayerInfo::Image& image : child.Images) write(image);
    };
    const int count = static_cast<int>(child.Images.size());
    const LevelProgress& progress = child.Progress;
    file.Text(child.Name);
    file.Int(child.currentImage);
    file.Int(child.Games);
    for (const Direction side : {Direction::LEFT, Direction::RIGHT, Direction::UP, Direction::DOWN}) {
        file.Int(ForSide(child.TotalSeconds, side));
    }
    file.Int(progress.goodDays);
    file.Int(progress.twiceDays);
    file.Date(progress.firstToday);
    file.Date(progress.lastBrushDay);
    file.Date(progress.lastThoroughDay);
    file.Date(progress.lastGoodDay);
    file.Flag(progress.isSecondAwaited);
    file.Int(progress.level);
    file.Int(static_cast<int>(progress.brushDays.size()));
    for (const int day : progress.brushDays) file.Int(day);
    file.Int(static_cast<int>(progress.rewards.size()));
    for (const int reward : progress.rewards) file.Flag(reward > 0);
    file.Float(child.totalTimePlayed);
    file.Int(count);
    forEachImage([&](const auto& image) { file.Flag(image.IsUnlocked); });
    // The count is written again before each list that ReadChild counts on its own.
    file.Int(count);
    forEachImage([&](const auto& image) {
        for (const Color& colour : image.Colours) {
            for (const float part : {colour.R, colour.G, colour.B, colour.A}) file.Float(part);
        }
    });
    file.Int(static_cast<int>(child.DeviceIDs.size()));
    for (const std::string& serial : child.DeviceIDs) file.Text(serial);
    file.Int(count);
    forEachImage([&](const auto& image) { file.Text(image.Name); });
    forEachImage([&](const auto& image) { file.Flag(image.IsFinished); });
    forEachImage([&](const auto& image) { file.Flag(image.IsSaved); });
    file.Text(child.parseID);
    file.Text(child.GetDisplayName());
    file.Int(child.Age);
}

}  // namespace

std::optional<Paint_SaveFile> Paint_SaveFile::Read(ByteView bytes) {
    Reader file(bytes);
    const int version = file.Int();
    if (version != 1 && version < 3) return std::nullopt;
    Paint_SaveFile save;
    file.Int();  // how many children there are, as their names say too
    save.currentPlayerNum = file.Int();
    save.languageIndex = file.Int();
    save.isMuted = file.Flag();
    save.isTutorialOff = file.Flag();
    save.appOpenedTimes = file.Int();
    save.playerEmail = file.Text();
    for (bool& isShown : save.isAdShowed) isShown = file.Flag();
    // The file has all six slots even when there are fewer children, so all are read and the empty
    // ones dropped later.
    for (int slot = 0; slot < Slots; ++slot) {
        ReadChild(file, version, *save.Children.emplace_back(std::make_unique<Paint_PlayerInfo>()));
    }
    if (version > 3) save.isParentAppShowed = file.Flag();
    // A failure up to here means a damaged file; further down it only means that the tail is
    // missing.
    if (file.HasFailed()) return std::nullopt;

    // Older files end here.
    std::array<int, Slots> rounds{};
    for (int& count : rounds) count = file.Int();
    if (file.HasFailed()) rounds = {};
    // Zeros that pad an older file can pass as rounds of 0, but then give an empty date. That
    // fails the reader, and all days become Long.
    std::array<WallTime, Slots> days{};
    for (WallTime& day : days) day = file.Date();
    if (file.HasFailed()) days.fill(Long);
    for (std::size_t slot = 0; slot < Slots; ++slot) {
        save.Children[slot]->Progress.thoroughRounds = rounds[slot];
        save.Children[slot]->Progress.lastThoroughDay = days[slot];
    }
    // Only now, as rounds and days are matched by slot: with an empty slot 0 dropped earlier, the
    // child of slot 1 would get the values of slot 0.
    std::erase_if(save.Children, [](const auto& child) { return child->Name.empty(); });
    for (const auto& child : save.Children) child->Limit();
    return save;
}

Bytes Paint_SaveFile::Write(const std::vector<const Paint_PlayerInfo*>& children) const {
    const Paint_PlayerInfo nobody;
    const auto childAt = [&](std::size_t slot) -> const Paint_PlayerInfo& {
        return slot < children.size() ? *children[slot] : nobody;
    };
    Writer file;
    file.Int(Version);
    file.Int(static_cast<int>(children.size()));
    file.Int(currentPlayerNum);
    file.Int(languageIndex);
    file.Flag(isMuted);
    file.Flag(isTutorialOff);
    file.Int(appOpenedTimes);
    file.Text(playerEmail);
    for (const bool isShown : isAdShowed) file.Flag(isShown);
    for (std::size_t slot = 0; slot < Slots; ++slot) WriteChild(file, childAt(slot));
    file.Flag(isParentAppShowed);
    for (std::size_t slot = 0; slot < Slots; ++slot) file.Int(childAt(slot).Progress.thoroughRounds);
    for (std::size_t slot = 0; slot < Slots; ++slot) file.Date(childAt(slot).Progress.lastThoroughDay);
    return file.Take();
}

}  // namespace App
