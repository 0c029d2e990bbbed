// Lists that are no more than a head and a member of each item that names the next one.
#pragma once

// The others keep their order. An item that isn't in the list changes nothing.
template <class T>
void Unchain(T*& head, const T* item, T* T::*next) {
    T** link = &head;
    while (*link && *link != item) link = &((*link)->*next);
    if (*link) *link = item->*next;
}

// The same, but the others stand the other way round afterwards.
template <class T>
void UnchainAndReverse(T*& head, const T* item, T* T::*next) {
    T* reversed = nullptr;
    while (T* first = head) {
        head = first->*next;
        if (first == item) continue;
        first->*next = reversed;
        reversed = first;
    }
    head = reversed;
}
