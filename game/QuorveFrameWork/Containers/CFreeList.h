// A fixed number of elements that are built once and then handed out and taken back.
//
// The elements in use are walked from the oldest: `for (auto* e = list.GetFirstInUse(); e; e = e->GetNext())`. Who
// frees the element that it stands on asks for the next one before.
#pragma once

#include <memory>

namespace ZTL {

template <class T>
class CFreeList {
public:
    class Element {
    public:
        Element* GetNext() const { return m_next; }
        T m_data{};

    private:
        friend class CFreeList;
        Element *m_next = nullptr, *m_previous = nullptr;
        bool m_inUse = false;
    };

    // All elements are free afterwards.
    void Init(int count) {
        Shutdown();
        m_elements = std::make_unique<Element[]>(static_cast<size_t>(count));
        m_count = count;
        for (int i = count; i-- > 0;) PushFree(&m_elements[i]);
    }
    void Shutdown() {
        m_elements.reset();
        m_free = m_first = m_last = nullptr;
        m_count = m_inUse = 0;
    }

    // Null when all are in use.
    Element* Alloc() {
        Element* element = m_free;
        if (!element) return nullptr;
        m_free = element->m_next;
        element->m_next = nullptr;
        element->m_previous = m_last;
        element->m_inUse = true;
        (m_last ? m_last->m_next : m_first) = element;
        m_last = element;
        ++m_inUse;
        return element;
    }
    // Nothing for null and for what is free already.
    void Free(Element* element) {
        if (!element || !element->m_inUse) return;
        (element->m_previous ? element->m_previous->m_next : m_first) = element->m_next;
        (element->m_next ? element->m_next->m_previous : m_last) = element->m_previous;
        --m_inUse;
        PushFree(element);
    }
    void FreeAll() {
        while (m_first) Free(m_first);
    }

    Element* GetFirstInUse() const { return m_first; }
    int GetCount() const { return m_count; }
    int GetCountInUse() const { return m_inUse; }

private:
    void PushFree(Element* element) {
        element->m_inUse = false;
        element->m_next = m_free;
        m_free = element;
    }

    std::unique_ptr<Element[]> m_elements;
    Element *m_free = nullptr, *m_first = nullptr, *m_last = nullptr;
    int m_count = 0, m_inUse = 0;
};

}  // namespace ZTL
