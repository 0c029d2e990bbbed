// Sums in the sources: + - * / % and brackets. < > = give 1 or 0, and "7/2\1" rounds down to a multiple of 1.
#pragma once

#include <string>
#include <string_view>

#include "tools/discgen/source/Statement.h"

namespace discgen {

double Calculate(std::string_view sum, const Place& place);
std::string FormatNumber(double number);  // to four places, without zeros at the end

}  // namespace discgen
