/*
 * Puts a frame wait behind the others in its list before keeping the handle.
 */
#include "engine/core/Waits.h"

namespace Engine {

void FrameWait::await_suspend(std::coroutine_handle<> handle) {
    Loop& loop = Loop::Current();
    (place == Place::Routines ? loop.frameWaits : loop.endOfFrameWaits).Append(*this);
    Waiting::await_suspend(handle);
}

}  // namespace Engine
