// Files as a failing disk or a crafty mind leaves them; the same ones in every run.
#pragma once

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <random>
#include <vector>

// How many of them a test tries. FUZZ_ROUNDS in the environment makes it a long hunt.
inline uint32_t GetFuzzRounds(uint32_t usual) {
    const char* longer = std::getenv("FUZZ_ROUNDS");
    return longer ? static_cast<uint32_t>(std::atoi(longer)) : usual;
}

// Changes some of the words behind the file's head, and at times cuts it short there. put: PutBE32 or PutLE32.
inline void Damage(std::vector<uint8_t>& file, size_t head, std::mt19937& random, void (*put)(uint8_t*, uint32_t)) {
    constexpr uint32_t kNasty[] = {0,          1,          0xFFFFFFFF, 0x7FFFFFFF, 0x80000000, 0x7F800000,
                                   0x7FC00000, 0x7F7FFFFF, 0x00000001, 0xBF800000, 0x4E6E6B28, 0x33800000};
    const auto choose = [&] { return &file[head + random() % ((file.size() - head) / 4) * 4]; };
    for (uint32_t changes = 1 + random() % 4; changes > 0; --changes) {
        uint8_t* word = choose();
        switch (random() % 5) {
            case 0:
                word[random() % 4] = static_cast<uint8_t>(random());
                break;
            case 1:
                put(word, kNasty[random() % std::size(kNasty)]);
                break;
            case 2:
                put(word, static_cast<uint32_t>(random() % 32));
                break;
            case 3:
                std::copy_n(choose(), 4, word);
                break;
            case 4:
                if (random() % 8 == 0) file.resize(head + 4 + random() % (file.size() - head - 3));
                break;
        }
    }
}
