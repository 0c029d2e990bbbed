// How the programs that read sources end: with their errors on the terminal, or with their files in a folder.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace discgen {

bool ReportErrors(const char* sourceFolder, const std::vector<std::string>& errors);            // whether there are any
bool WriteFiles(const char* folder, const std::map<std::string, std::vector<uint8_t>>& files);  // reports its failure

}  // namespace discgen
