#include "engine/core/Task.h"

#include "engine/core/Cancel.h"
#include "engine/core/Log.h"

namespace Engine {

void TaskFrame::GiveUp() {
    scope = nullptr;
    TaskFrame* innermost = this;
    while (!innermost->onStack && innermost->waitsFor != nullptr) innermost = innermost->waitsFor;
    if (innermost->onStack) {
        innermost->givenUp = this;
    } else {
        self.destroy();
    }
}

std::coroutine_handle<> TaskFrame::Finish() {
    if (LeaveStack()) return std::noop_coroutine();
    if (awaitedBy != nullptr) {
        awaitedBy->waitsFor = nullptr;
        return awaitedBy->self;
    }
    if (scope != nullptr) {
        LogError();
        self.destroy();
    }
    return std::noop_coroutine();
}

void TaskFrame::LogError() const {
    if (error == nullptr) return;
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) {
        // Somebody wanted it to end.
    } catch (...) {
        LogCaught(name);
    }
}

void TaskScope::Start(Task<> task) {
    TaskFrame& frame = *std::exchange(task.promise, nullptr);
    if (frame.self.done()) {
        frame.LogError();
        frame.self.destroy();
        return;
    }
    frame.scope = this;
    tasks.Append(frame);
}

void TaskScope::Clear() {
    while (TaskFrame* task = tasks.TakeFirst()) task->GiveUp();
}

}  // namespace Engine
