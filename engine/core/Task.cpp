/*
 * Decides when the frame of a coroutine is destroyed and who runs after it: a finished task
 * resumes the one that awaits it, destroys itself if a scope owns it, or stays for its holder.
 */
#include "engine/core/Task.h"

#include "engine/core/Cancel.h"
#include "engine/core/Log.h"

namespace Engine {

void LogUnheard(const std::exception_ptr& error, std::string_view task) {
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) {
        // Somebody wanted it to end.
    } catch (...) {
        LogCaught(task);
    }
}

void TaskFrame::GiveUp() {
    scope = nullptr;
    TaskFrame* innermost = this;
    while (!innermost->onStack && innermost->waitsFor != nullptr) innermost = innermost->waitsFor;
    // A running frame cannot be destroyed under itself. If A waits for B and B ends A's owner, B
    // notes A here and destroys it at its next wait.
    if (innermost->onStack) {
        innermost->givenUp = this;
    } else {
        Destroy();
    }
}

void TaskFrame::Destroy() {
    if (error != nullptr) LogUnheard(error, name);
    self.destroy();
}

std::coroutine_handle<> TaskFrame::Finish() {
    if (LeaveStack()) return std::noop_coroutine();
    if (awaitedBy != nullptr) {
        awaitedBy->waitsFor = nullptr;
        return awaitedBy->self;
    }
    if (scope != nullptr) Destroy();
    return std::noop_coroutine();
}

void TaskScope::Start(Task<> task) {
    // A finished task is left to the parameter, whose destructor destroys it and logs its error.
    if (task.IsDone()) return;
    TaskFrame& frame = *std::exchange(task.promise, nullptr);
    frame.scope = this;
    tasks.Append(frame);
}

void TaskScope::Clear() {
    while (TaskFrame* task = tasks.TakeFirst()) task->GiveUp();
}

}  // namespace Engine
