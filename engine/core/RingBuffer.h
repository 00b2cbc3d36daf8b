/*
 * Stores values in a vector of fixed size used as a circle: first is the place of the oldest, and
 * every index counts from there and wraps at the end. Push moves first only once the buffer is
 * full.
 */
#pragma once

#include <cstddef>
#include <vector>

namespace Engine {

// Keeps the newest values up to its capacity, oldest first; allocates only when it is made.
template <typename T>
class RingBuffer {
public:
    explicit RingBuffer(std::size_t capacity) : items(capacity) {}

    void Push(const T& value) {
        // Without capacity the remainder below would divide by zero.
        if (items.empty()) return;
        // In a full buffer this is the place of the oldest value: with capacity 3 and first 1, (1
        // + 3) % 3 is 1, and first then moves on to 2.
        items[(first + count) % items.size()] = value;
        if (count < items.size()) {
            ++count;
        } else {
            first = (first + 1) % items.size();
        }
    }
    void Clear() { first = count = 0; }

    std::size_t Count() const { return count; }
    bool IsEmpty() const { return count == 0; }
    const T& operator[](std::size_t index) const { return items[(first + index) % items.size()]; }
    // Needs at least one value, as count - 1 wraps around at 0.
    const T& Newest() const { return (*this)[count - 1]; }

    class Iterator {
    public:
        using value_type = T;
        using difference_type = std::ptrdiff_t;

        Iterator() = default;
        Iterator(const RingBuffer& buffer, std::size_t index) : buffer(&buffer), index(index) {}
        const T& operator*() const { return (*buffer)[index]; }
        Iterator& operator++() {
            ++index;
            return *this;
        }
        Iterator operator++(int) {
            const Iterator before = *this;
            ++index;
            return before;
        }
        // Compares places only, so both iterators must belong to the same buffer.
        bool operator==(const Iterator& other) const { return index == other.index; }

    private:
        const RingBuffer* buffer = nullptr;
        std::size_t index = 0;
    };
    Iterator begin() const { return {*this, 0}; }
    Iterator end() const { return {*this, count}; }

private:
    std::vector<T> items;
    std::size_t first = 0;
    std::size_t count = 0;
};

}  // namespace Engine
