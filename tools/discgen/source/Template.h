// Statements with places to fill in: "$leaf" becomes what the user gives as "leaf=moss". A word in brackets is a
// sum (Sum.h): "($size/2)". A "^" ends a name where letters follow: "$code^01".
#pragma once

#include <map>

#include "tools/discgen/source/Words.h"

namespace discgen {

using Values = std::map<std::string, std::string>;

// All words of the form name=value that follow.
void TakeValues(Words& words, Values& values);
std::string FillIn(std::string text, const Values& values, const Place& place);
std::vector<Statement> FillIn(const std::vector<Statement>& statements, const Values& values);
// "draw NAME name=value …" stands for the layers of a "drawing NAME { layers }" above it in the file.
void PutInDrawings(std::vector<Statement>& layers, const std::map<std::string, Statement>& drawings);

}  // namespace discgen
