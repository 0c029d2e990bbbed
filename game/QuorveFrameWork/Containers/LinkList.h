// A list whose elements carry their links: `struct Command : ListUtils::LinkListNode<Command>`. It owns nothing.
//
// The element that a range-for stands on may be removed.
#pragma once

namespace ListUtils {

// The links live in the element itself, so through one such base it can be in only one list at a
// time.
template <class T>
struct LinkListNode {
    T *mNext = nullptr, *mPrev = nullptr;
};

template <class T>
class LinkList {
public:
    class Iterator {
    public:
        // The successor is read in advance, so removing the current element, or deleting it after
        // that, doesn't break the walk. Removing the successor instead does: the walk still visits
        // it, then stops at its cleared links.
        explicit Iterator(T* element) : m_element(element), m_next(element ? element->mNext : nullptr) {}
        T* operator*() const { return m_element; }
        Iterator& operator++() { return *this = Iterator(m_next); }
        bool operator!=(const Iterator& other) const { return m_element != other.m_element; }

    private:
        T *m_element, *m_next;
    };

    LinkList() = default;
    LinkList(const LinkList&) = delete;
    LinkList& operator=(const LinkList&) = delete;

    void AddBack(T* element) { Insert(element, m_tail, nullptr); }
    void AddFront(T* element) { Insert(element, nullptr, m_head); }
    // An element of this list.
    void Remove(T* element) {
        (element->mPrev ? element->mPrev->mNext : m_head) = element->mNext;
        (element->mNext ? element->mNext->mPrev : m_tail) = element->mPrev;
        // Cleared only after the neighbours were joined through them.
        element->mNext = element->mPrev = nullptr;
        --m_size;
    }

    T* GetHead() const { return m_head; }
    int GetSize() const { return m_size; }
    Iterator begin() const { return Iterator(m_head); }
    Iterator end() const { return Iterator(nullptr); }

private:
    // A null previous makes the element the head, a null next the tail. In an empty list both are
    // null, so it becomes both.
    void Insert(T* element, T* previous, T* next) {
        element->mPrev = previous;
        element->mNext = next;
        (previous ? previous->mNext : m_head) = element;
        (next ? next->mPrev : m_tail) = element;
        ++m_size;
    }

    T *m_head = nullptr, *m_tail = nullptr;
    int m_size = 0;
};

}  // namespace ListUtils
