#pragma once

namespace Engine {

// A link of an intrusive list; it leaves its list by itself when it is destroyed.
//
// Whatever waits on the loop is such a link, so that a wait costs no allocation and a
// destroyed waiter is never called.
class Linked {
public:
    Linked() = default;
    Linked(const Linked&) = delete;
    Linked& operator=(const Linked&) = delete;

    bool IsLinked() const { return next != this; }

    void Unlink() {
        previous->next = next;
        next->previous = previous;
        next = previous = this;
    }

protected:
    ~Linked() { Unlink(); }

private:
    template <typename T>
    friend class LinkedList;

    Linked* next = this;
    Linked* previous = this;
};

// A first-in-first-out list of links that others own.
template <typename T>
class LinkedList {
public:
    bool IsEmpty() const { return !head.IsLinked(); }

    void Append(T& item) {
        Linked& link = item;
        link.Unlink();
        link.previous = head.previous;
        link.next = &head;
        head.previous->next = &link;
        head.previous = &link;
    }

    T* First() const { return IsEmpty() ? nullptr : static_cast<T*>(head.next); }

    T* TakeFirst() {
        T* first = First();
        if (first != nullptr) static_cast<Linked*>(first)->Unlink();
        return first;
    }

    // Moves everything out of the other list to the end of this one.
    void Splice(LinkedList& other) {
        if (other.IsEmpty()) return;
        Linked& theirs = other.head;
        theirs.next->previous = head.previous;
        head.previous->next = theirs.next;
        theirs.previous->next = &head;
        head.previous = theirs.previous;
        theirs.next = theirs.previous = &theirs;
    }

private:
    struct Head final : Linked {};
    Head head;
};

}  // namespace Engine
