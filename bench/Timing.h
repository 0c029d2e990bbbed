// The best of many runs, in nanoseconds: what the code needs when nothing else disturbs the machine.
#pragma once

#include <algorithm>
#include <chrono>

template <class Function>
double BestNanoseconds(int runs, Function function) {
    using Clock = std::chrono::steady_clock;
    double best = 1e300;
    for (int run = 0; run < runs; ++run) {
        const Clock::time_point start = Clock::now();
        function();
        best = std::min(best, std::chrono::duration<double, std::nano>(Clock::now() - start).count());
    }
    return best;
}
