/*
 * Reads pictures from a V4L2 camera and turns them into RGBA images without waiting for one.
 * OfThisMachine tries the device nodes and hands out the first whose Start gets through format,
 * buffers and streaming. From then on TakeImage drains the buffers that the driver has filled and
 * gives them back. The destructor undoes whatever part of the start was reached, so a camera that
 * fails halfway only needs to be dropped.
 */
#include "engine/device/FrontCamera.h"

#include <fcntl.h>
#include <linux/videodev2.h>
#include <sys/ioctl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <span>
#include <string>

namespace Engine {

namespace {

constexpr int MostDevices = 16;
constexpr int WantedSize = 512;
constexpr int WantedPicturesPerSecond = 15;

// Repeats a request that a signal has interrupted, so that callers see either success or a real
// error.
int Ask(int device, unsigned long request, void* data) {
    int answer = 0;
    do {
        answer = ioctl(device, request, data);
    } while (answer == -1 && errno == EINTR);
    return answer;
}

// The colour formula can overshoot: brightness 255 with red 255 gives (71222 + 51943 + 128) >> 8 =
// 481, which becomes 255.
std::uint8_t ToByte(int value) {
    return static_cast<std::uint8_t>(std::clamp(value, 0, 255));
}

// Two dots share their colour: brightness, blue, brightness, red. The first row is the upper one.
CameraImage FromYuyv(std::span<const std::uint8_t> frame, int width, int height, int bytesPerRow) {
    CameraImage image{width, height, {}};
    image.Dots.resize(static_cast<std::size_t>(width) * height * 4);
    for (int row = 0; row < height; ++row) {
        const std::uint8_t* from = frame.data() + static_cast<std::size_t>(row) * bytesPerRow;
        // Turns the picture upside down, as Dots begins at the bottom: of 480 rows, row 0 is
        // written to row 479.
        std::uint8_t* to = image.Dots.data() + static_cast<std::size_t>(height - 1 - row) * width * 4;
        for (int column = 0; column < width; ++column, to += 4) {
            // A pair takes four bytes. Column 5 is in the pair at byte 8, and its brightness is
            // pair[2].
            const std::uint8_t* pair = from + column / 2 * 4;
            // Whole numbers with 256 for one: brightness 16 gives 0, and 235 gives (298 * 219 +
            // 128) >> 8 = 255.
            const int brightness = 298 * (pair[column % 2 * 2] - 16);
            const int blue = pair[1] - 128;
            const int red = pair[3] - 128;
            to[0] = ToByte((brightness + 409 * red + 128) >> 8);
            to[1] = ToByte((brightness - 100 * blue - 208 * red + 128) >> 8);
            to[2] = ToByte((brightness + 516 * blue + 128) >> 8);
            to[3] = 255;
        }
    }
    return image;
}

// A camera as Linux knows them. It fills a few buffers in turn, which are looked at without waiting.
class VideoDevice final : public FrontCamera {
public:
    // O_NONBLOCK lets VIDIOC_DQBUF fail at once when no buffer is filled; the loop in TakeImage
    // ends by that.
    explicit VideoDevice(const std::string& path) : device(open(path.c_str(), O_RDWR | O_NONBLOCK | O_CLOEXEC)) {}
    ~VideoDevice() override {
        int kind = V4L2_BUF_TYPE_VIDEO_CAPTURE;
        if (isRunning) Ask(device, VIDIOC_STREAMOFF, &kind);
        for (const std::span<std::uint8_t> buffer : buffers) munmap(buffer.data(), buffer.size());
        if (device >= 0) close(device);
    }

    // The order matters: the buffers' size follows from the format, and they are queued before the
    // stream starts.
    bool Start() { return device >= 0 && ChooseFormat() && MapBuffers() && Run(); }

    std::optional<CameraImage> TakeImage() override {
        std::optional<CameraImage> image;
        v4l2_buffer filled = Describe(0);
        // Each further picture replaces the one before, so the newest is returned and older ones
        // don't pile up.
        while (Ask(device, VIDIOC_DQBUF, &filled) == 0) {
            const std::size_t needed = static_cast<std::size_t>(bytesPerRow) * height;
            if (filled.index < buffers.size() && buffers[filled.index].size() >= needed) {
                image = FromYuyv(buffers[filled.index], width, height, bytesPerRow);
            }
            // Only after the conversion, since the driver may write into a queued buffer. One that
            // was too small goes back as well.
            Ask(device, VIDIOC_QBUF, &filled);
        }
        return image;
    }

private:
    static v4l2_buffer Describe(std::uint32_t index) {
        v4l2_buffer buffer{};
        buffer.type = V4L2_BUF_TYPE_VIDEO_CAPTURE;
        buffer.memory = V4L2_MEMORY_MMAP;
        buffer.index = index;
        return buffer;
    }

    bool ChooseFormat() {
        v4l2_capability capability{};
        if (Ask(device, VIDIOC_QUERYCAP, &capability) != 0) return false;
        constexpr std::uint32_t needed = V4L2_CAP_VIDEO_CAPTURE | V4L2_CAP_STREAMING;
        if ((capability.device_caps & needed) != needed) return false;
        v4l2_format format{};
        format.type = V4L2_BUF_TYPE_VIDEO_CAPTURE;
        format.fmt.pix.width = format.fmt.pix.height = WantedSize;
        format.fmt.pix.pixelformat = V4L2_PIX_FMT_YUYV;
        // A driver may answer with another format or size instead of failing, so both are read
        // back.
        if (Ask(device, VIDIOC_S_FMT, &format) != 0 || format.fmt.pix.pixelformat != V4L2_PIX_FMT_YUYV) return false;
        // An odd width loses its last column, 641 becoming 640, because colours come in pairs.
        width = static_cast<int>(format.fmt.pix.width) & ~1;
        height = static_cast<int>(format.fmt.pix.height);
        bytesPerRow = static_cast<int>(format.fmt.pix.bytesperline);

        v4l2_streamparm speed{};
        speed.type = V4L2_BUF_TYPE_VIDEO_CAPTURE;
        speed.parm.capture.timeperframe = {1, WantedPicturesPerSecond};
        Ask(device, VIDIOC_S_PARM, &speed);  // not every camera lets itself be slowed down
        return width > 0 && height > 0 && bytesPerRow >= 2 * width;
    }

    bool MapBuffers() {
        v4l2_requestbuffers wanted{};
        wanted.count = 4;
        wanted.type = V4L2_BUF_TYPE_VIDEO_CAPTURE;
        wanted.memory = V4L2_MEMORY_MMAP;
        if (Ask(device, VIDIOC_REQBUFS, &wanted) != 0) return false;
        // The count is now what the driver has granted, which need not be four.
        for (std::uint32_t i = 0; i < wanted.count; ++i) {
            v4l2_buffer buffer = Describe(i);
            if (Ask(device, VIDIOC_QUERYBUF, &buffer) != 0) return false;
            void* memory = mmap(nullptr, buffer.length, PROT_READ | PROT_WRITE, MAP_SHARED, device, buffer.m.offset);
            if (memory == MAP_FAILED) return false;
            // Noted before it is queued, so that the destructor unmaps it even if queueing fails.
            buffers.emplace_back(static_cast<std::uint8_t*>(memory), buffer.length);
            if (Ask(device, VIDIOC_QBUF, &buffer) != 0) return false;
        }
        return !buffers.empty();
    }

    bool Run() {
        int kind = V4L2_BUF_TYPE_VIDEO_CAPTURE;
        isRunning = Ask(device, VIDIOC_STREAMON, &kind) == 0;
        return isRunning;
    }

    const int device;
    int width = 0;
    int height = 0;
    int bytesPerRow = 0;
    bool isRunning = false;
    // In the order of the driver's indexes, by which TakeImage finds them.
    std::vector<std::span<std::uint8_t>> buffers;
};

}  // namespace

std::unique_ptr<FrontCamera> FrontCamera::OfThisMachine() {
    for (int number = MostDevices - 1; number >= 0; --number) {
        auto camera = std::make_unique<VideoDevice>("/dev/video" + std::to_string(number));
        if (camera->Start()) return camera;
    }
    return nullptr;
}

}  // namespace Engine
