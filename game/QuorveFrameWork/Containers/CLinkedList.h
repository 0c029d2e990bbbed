// A list of elements that its user allocates with new, the newest first. The list deletes those that it still holds.
#pragma once

namespace ZTL {

template <class T>
class CLinkedList;

template <class T>
class CListElement {
public:
    explicit CListElement(T data = {}) : m_data(data) {}
    CListElement* GetNext() const { return m_next; }

    T m_data;

private:
    friend class CLinkedList<T>;
    CListElement *m_next = nullptr, *m_previous = nullptr;
};

template <class T>
class CLinkedList {
public:
    using Element = CListElement<T>;

    CLinkedList() = default;
    CLinkedList(const CLinkedList&) = delete;
    CLinkedList& operator=(const CLinkedList&) = delete;
    ~CLinkedList() {
        while (Element* element = m_first) {
            Remove(element);
            delete element;
        }
    }

    void Add(Element* element) {
        element->m_next = m_first;
        if (m_first) m_first->m_previous = element;
        m_first = element;
        ++m_count;
    }
    // Takes an element of this list out; it is the caller's again.
    void Remove(Element* element) {
        (element->m_previous ? element->m_previous->m_next : m_first) = element->m_next;
        if (element->m_next) element->m_next->m_previous = element->m_previous;
        element->m_next = element->m_previous = nullptr;
        --m_count;
    }
    Element* Find(const T& data) const {
        Element* element = m_first;
        while (element && !(element->m_data == data)) element = element->m_next;
        return element;
    }
    Element* GetFirst() const { return m_first; }
    int NumberOfNodes() const { return m_count; }

private:
    Element* m_first = nullptr;
    int m_count = 0;
};

}  // namespace ZTL
