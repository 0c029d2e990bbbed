// Growable containers: the standard ones, but that an index outside ends the program. Nothing uses them yet.
#pragma once

#include <bitset>
#include <string>
#include <vector>

namespace ctl {

template <class T>
class array : public std::vector<T> {
public:
    using std::vector<T>::vector;
    T& operator[](size_t index) { return this->at(index); }
    const T& operator[](size_t index) const { return this->at(index); }
};

using string = std::string;

template <size_t N>
using bit_array = std::bitset<N>;

}  // namespace ctl
