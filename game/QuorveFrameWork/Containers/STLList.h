// A list of pointers that it doesn't own, in the order in which they were added.
//
// Elements may be removed while the list is walked, also the one that the iterator stands on:
//
//     for (auto sound = m_updateSounds.Backward(); !sound.End(); ++sound) {
//         if ((*sound)->IsOver()) m_updateSounds.Remove(*sound);
//     }
//
// `for (Sound* sound : list)` walks forward by the same rules.
#pragma once

#include <iterator>

namespace ListUtils {

template <class T>
class STLList;

template <class T>
class STLList<T*> {
    struct Node {
        T* mElem;
        Node *mNext, *mPrev;
    };

public:
    class Iterator {
    public:
        Iterator(const STLList& list, bool forward)
            : m_list(&list),
              m_node(forward ? list.m_head : list.m_tail),
              m_element(m_node ? m_node->mElem : nullptr),
              m_forward(forward),
              m_other(list.m_iterators) {
// The optimiser doesn't see that the destructor takes it out again.
#pragma GCC diagnostic push
#if __GNUC__ >= 12
#pragma GCC diagnostic ignored "-Wdangling-pointer"
#endif
            list.m_iterators = this;
#pragma GCC diagnostic pop
        }
        Iterator(const Iterator&) = delete;
        Iterator& operator=(const Iterator&) = delete;
        ~Iterator() {
            if (!m_list) return;
            Iterator** link = &m_list->m_iterators;
            while (*link != this) link = &(*link)->m_other;
            *link = m_other;
        }

        bool End() const { return !m_node && !m_moved; }
        T* operator*() const { return m_element; }  // also after its removal
        Iterator& operator++() {
            if (!m_moved && m_node) m_node = After(m_node);
            m_moved = false;
            m_element = m_node ? m_node->mElem : nullptr;
            return *this;
        }
        friend bool operator==(const Iterator& a, std::default_sentinel_t) { return a.End(); }

    private:
        friend class STLList;
        Node* After(const Node* node) const { return m_forward ? node->mNext : node->mPrev; }

        const STLList* m_list;
        Node* m_node;
        T* m_element;
        bool m_forward;
        bool m_moved = false;  // its element was removed: m_node is the next one already
        Iterator* m_other;
    };

    STLList() = default;
    STLList(const STLList&) = delete;
    STLList& operator=(const STLList&) = delete;
    ~STLList() {
        Clear();
        for (Iterator* it = m_iterators; it; it = it->m_other) it->m_list = nullptr;
    }

    void AddBack(T* element) {
        Node* node = new Node{element, nullptr, m_tail};
        (m_tail ? m_tail->mNext : m_head) = node;
        m_tail = node;
        ++m_size;
    }
    // The first of that value. False when there is none.
    bool Remove(const T* element) {
        Node* node = FindNode(element);
        if (node) Free(node);
        return node != nullptr;
    }
    bool Find(const T* element) const { return FindNode(element) != nullptr; }
    void Clear() {
        while (m_head) Free(m_head);
    }

    T* GetHead() const { return m_head ? m_head->mElem : nullptr; }
    T* GetTail() const { return m_tail ? m_tail->mElem : nullptr; }
    int GetSize() const { return m_size; }

    Iterator Forward() const { return Iterator(*this, true); }
    Iterator Backward() const { return Iterator(*this, false); }
    Iterator begin() const { return Forward(); }
    std::default_sentinel_t end() const { return {}; }

private:
    Node* FindNode(const T* element) const {
        Node* node = m_head;
        while (node && node->mElem != element) node = node->mNext;
        return node;
    }
    void Free(Node* node) {
        for (Iterator* it = m_iterators; it; it = it->m_other) {
            if (it->m_node != node) continue;
            it->m_node = it->After(node);
            it->m_moved = true;
        }
        (node->mPrev ? node->mPrev->mNext : m_head) = node->mNext;
        (node->mNext ? node->mNext->mPrev : m_tail) = node->mPrev;
        --m_size;
        delete node;
    }

    Node *m_head = nullptr, *m_tail = nullptr;
    int m_size = 0;
    mutable Iterator* m_iterators = nullptr;
};

}  // namespace ListUtils
