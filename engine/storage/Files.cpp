/*
 * Reads, replaces and extends whole files through raw descriptors, with failures thrown as
 * FileError. A small owner class opens the descriptor, repeats partial or interrupted calls and
 * closes it at the end of the scope. Replacing writes a neighbouring file, flushes it and renames
 * it over the old one, in that order; appending remembers the old length and cuts back to it on
 * failure.
 */
#include "engine/storage/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <string_view>

namespace Engine {

namespace {

// An open file that closes itself; a failure names the action and the path.
class File {
public:
    File(std::string_view action, const std::filesystem::path& path, int flags)
        : action(action), path(path), descriptor(open(path.c_str(), flags | O_CLOEXEC, S_IRUSR | S_IWUSR)) {
        // Throwing here means the destructor does not run, so a failed open is never closed.
        if (descriptor < 0) Fail(errno);
    }
    File(const File&) = delete;
    File& operator=(const File&) = delete;
    ~File() { close(descriptor); }

    std::size_t Size() const {
        struct stat status{};
        if (fstat(descriptor, &status) != 0) Fail(errno);
        // A folder can be opened for reading, so it has to be turned away here.
        if (S_ISDIR(status.st_mode)) Fail(EISDIR);
        return static_cast<std::size_t>(status.st_size);
    }

    // The size at the start is the upper limit. If the file has shrunk since, read gives 0 and the
    // buffer is cut to what arrived; an interrupted call is simply repeated.
    Bytes Read() const {
        Bytes content(Size());
        std::size_t length = 0;
        while (length < content.size()) {
            const ssize_t count = read(descriptor, content.data() + length, content.size() - length);
            if (count == 0) break;
            if (count > 0) length += static_cast<std::size_t>(count);
            if (count < 0 && errno != EINTR) Fail(errno);
        }
        content.resize(length);
        return content;
    }

    void Write(ByteView content) const {
        while (!content.empty()) {
            const ssize_t count = write(descriptor, content.data(), content.size());
            // A call may take only a part: of 10 bytes with 4 written, the last 6 go into the next
            // round.
            if (count > 0) content = content.subspan(static_cast<std::size_t>(count));
            if (count < 0 && errno != EINTR) Fail(errno);
        }
    }

    void Flush() const {
        if (fdatasync(descriptor) != 0) Fail(errno);
    }

    // Gives back what a failed write has already added.
    void CutTo(std::size_t size) const { static_cast<void>(!ftruncate(descriptor, static_cast<off_t>(size))); }

private:
    [[noreturn]] void Fail(int errorNumber) const { throw FileError(action, path, errorNumber); }

    std::string_view action;
    // Only a reference, so the path must outlive this object.
    const std::filesystem::path& path;
    int descriptor;
};

}  // namespace

std::filesystem::path PathInside(const std::filesystem::path& folder, const std::filesystem::path& name) {
    // Compares whole parts of the path: "a..b" passes, "a/../b" is refused although it would stay
    // inside. A zero character would end the path early in the system call.
    const bool leadsOut = name.is_absolute() || std::ranges::find(name, "..") != name.end() ||
                          name.native().find('\0') != std::string::npos;
    if (leadsOut) throw FileError("use", name, EPERM);
    // Joining an empty name would add a trailing slash.
    return name.empty() ? folder : folder / name;
}

Bytes ReadFile(const std::filesystem::path& path) {
    return File("read", path, O_RDONLY).Read();
}

void WriteFile(const std::filesystem::path& path, ByteView content) {
    // Being in the same folder keeps it on the same file system, which rename needs.
    std::filesystem::path unfinished = path;
    unfinished += UnfinishedExtension;
    try {
        const File file("write", unfinished, O_WRONLY | O_CREAT | O_TRUNC);
        file.Write(content);
        // Has to precede the renaming, or a power cut could leave the new name with incomplete
        // content.
        file.Flush();
        if (rename(unfinished.c_str(), path.c_str()) != 0) throw FileError("write", path, errno);
    } catch (const FileError&) {
        unlink(unfinished.c_str());
        throw;
    }
    // Without this, a power cut can still take the new name away. Some file systems don't offer it.
    const std::filesystem::path folder = path.has_parent_path() ? path.parent_path() : ".";
    const int descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // The new content is already in place, so this is no failure.
    if (descriptor < 0) return;
    static_cast<void>(fsync(descriptor));
    close(descriptor);
}

void AppendToFile(const std::filesystem::path& path, ByteView more) {
    const File file("append to", path, O_WRONLY | O_CREAT | O_APPEND);
    // The length to return to, valid as long as nobody else appends meanwhile.
    const std::size_t before = file.Size();
    try {
        file.Write(more);
    } catch (const FileError&) {
        file.CutTo(before);
        throw;
    }
}

}  // namespace Engine
