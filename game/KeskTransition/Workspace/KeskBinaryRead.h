// Reads the bytes of a graph into an empty workspace, and checks them once.
//
// Numbers are little-endian, texts follow their length in groups of 7 bits, and nothing is padded.
#pragma once

#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "game/QuorveFrameWork/Files/CChunkReader.h"

class KeskBinaryRead {
public:
    KeskBinaryRead(std::span<const uint8_t> data, KeskWorkspace& workspace) : m_bytes(data), m_workspace(workspace) {}
    bool Read();  // false: damaged

private:
    bool IsGood() const { return m_sound && m_bytes.IsGood(); }
    uint8_t GetByte();
    uint32_t KeskGetUInt() { return m_bytes.U32(); }
    int32_t KeskGetInt() { return static_cast<int32_t>(KeskGetUInt()); }
    int16_t KeskGetShort();
    float KeskGetFloat();
    uint32_t KeskGet7BitEncodedInt();
    const char* KeskGetCachedString();
    std::pair<int, int> KeskGetVersion() { return {KeskGetInt(), KeskGetInt()}; }  // major, minor
    bool CheckKBDHeader();

    // Each appends one record to the workspace, with the counts of what belongs to it.
    int ReadRecords(int count, void (KeskBinaryRead::*read)());
    void ReadDiagram();
    void ReadNode();
    void ReadAnchor();
    void ReadConnection();
    void ReadPropertyGroup();
    void ReadProperty();

    // Once the arrays have stopped growing, the counts become pointers.
    void LinkRecords();
    bool IsSound(const KeskDiagram& diagram) const;
    bool IsSound(const KeskNode& node) const;
    static bool IsSound(const KeskAnchor& anchor);

    RWS::CChunkReader m_bytes;
    KeskWorkspace& m_workspace;
    bool m_sound = true;
};
