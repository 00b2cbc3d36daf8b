/*
 * Lets a task report its own cancellation from a local object's destructor, whichever step the
 * exception comes from.
 */
#pragma once

#include <exception>
#include <source_location>
#include <string_view>
#include <utility>

#include "engine/core/Cancel.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

// Writes a line when its scope is left because the task was cancelled.
class LogIfCancelled {
public:
    LogIfCancelled(Engine::CancelToken token, std::string_view message, Core::LogContext context = {},
                   std::source_location callsite = std::source_location::current())
        : token(std::move(token)), message(message), context(std::move(context)), callsite(callsite) {}
    // A copy would write the line twice.
    LogIfCancelled(const LogIfCancelled&) = delete;
    LogIfCancelled& operator=(const LogIfCancelled&) = delete;
    ~LogIfCancelled() {
        // Both are needed: a normal return after a cancellation stays silent, and so does another
        // error without one.
        if (std::uncaught_exceptions() > 0 && token.IsCancelled()) Core::LogDebug(message, context, callsite);
    }

private:
    Engine::CancelToken token;
    // Not a copy: the text must outlive this object, as a literal does.
    std::string_view message;
    Core::LogContext context;
    std::source_location callsite;
};

}  // namespace Molarix::Mobile::SDK
