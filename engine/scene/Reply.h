#pragma once

#include <string>
#include <utility>
#include <variant>

namespace Engine {

// Why a request brought no value.
struct Failure {
    enum class Reason {
        Refused,      // the other side said no; the text says why
        Unreachable,  // offline, out of order, or never sent
        Other,
    };

    Reason Why = Reason::Other;
    std::string Text;
    int Status = 0;  // the HTTP status, if there was an answer
};

// What a request brings back: the value, or why there is none.
template <typename T>
class Reply {
public:
    Reply(T value) : content(std::move(value)) {}
    Reply(Engine::Failure failure) : content(std::move(failure)) {}

    const T* Value() const { return std::get_if<T>(&content); }
    const Engine::Failure& Failure() const { return std::get<Engine::Failure>(content); }

private:
    std::variant<T, Engine::Failure> content;
};

}  // namespace Engine
