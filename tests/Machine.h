// The machine as tests want it: a disc folder and a flash-memory folder of their own, virtual time, nothing drawn.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

#include "platform/console/dvd.h"
#include "platform/host/host.h"

class Machine : public testing::Test {
protected:
    Machine() {
        std::string pattern = testing::TempDir() + "machine-XXXXXX";
        m_folder = mkdtemp(pattern.data());
        std::filesystem::create_directories(discPath(""));
        start(true);
    }
    ~Machine() override {
        host::stop();
        std::filesystem::remove_all(m_folder);
    }

    // Begins anew over the same folders.
    void start(bool virtualTime) {
        host::Options options;
        options.disc = m_folder + "/disc";
        options.nand = m_folder + "/nand";
        options.virtualTime = virtualTime;
        options.draw = false;
        host::start(options);
    }

    void putOnDisc(const std::string& name, const std::string& bytes) {
        std::filesystem::create_directories(discPath(name).parent_path());
        std::ofstream(discPath(name), std::ios::binary) << bytes;
        DVDInit();
    }

    std::filesystem::path discPath(const std::string& name) const { return m_folder + "/disc/" + name; }
    std::filesystem::path nandPath(const std::string& name) const { return m_folder + "/nand/" + name; }

private:
    std::string m_folder;
};
