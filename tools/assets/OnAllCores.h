// Shares out pieces of work that don't depend on one another, and throw nothing.
#pragma once

#include <atomic>
#include <thread>
#include <vector>

namespace assets {

// Calls work with each number below the count.
void OnAllCores(size_t count, const auto& work) {
    std::atomic<size_t> next = 0;
    const auto takeTurns = [&] {
        for (size_t i = next++; i < count; i = next++) work(i);
    };
    std::vector<std::jthread> others;
    while (others.size() + 1 < std::thread::hardware_concurrency()) others.emplace_back(takeTurns);
    takeTurns();
}

}  // namespace assets
