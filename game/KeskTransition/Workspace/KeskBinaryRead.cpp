/*
 * Turns a stream of bytes into flat arrays of records in three passes. Reading appends each record
 * to the array of its kind together with the counts of its children, so the children of one parent
 * lie side by side. LinkRecords then deals those arrays out to the parents in the same order, and
 * IsSound checks the indices by which records refer to each other. Errors while reading gather in
 * m_sound and in the byte reader, so a single value proves nothing until IsGood has been asked.
 */
#include "game/KeskTransition/Workspace/KeskBinaryRead.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "game/System/Core/Debug.h"
#include "game/misc/TextUtils.h"

bool KeskBinaryRead::Read() {
    if (!CheckKBDHeader()) return false;
    // A graph without diagrams counts as damaged. IsGood must be asked before linking, because
    // ReadRecords returns the count from the data even if it stopped early, and LinkRecords would
    // then run past the arrays.
    if (ReadRecords(KeskGetInt(), &KeskBinaryRead::ReadDiagram) <= 0 || !IsGood()) return false;
    LinkRecords();
    // In this order: the nodes' check follows the diagrams' parents.
    const auto isSound = [this](const auto& record) { return this->IsSound(record); };
    return std::ranges::all_of(m_workspace.mDiagrams, isSound) && std::ranges::all_of(m_workspace.mNodes, isSound);
}

uint8_t KeskBinaryRead::GetByte() {
    const auto bytes = m_bytes.Take(1);
    // The 0 at the end of the data also ends a 7-bit number, as it has no continuation bit.
    return bytes.empty() ? 0 : bytes[0];
}

int16_t KeskBinaryRead::KeskGetShort() {
    // A short takes four bytes in the data. 40000 would turn into -25536, so it marks the graph as
    // damaged.
    const int32_t value = KeskGetInt();
    const bool fits = value == static_cast<int16_t>(value);
    RWS_ASSERT(fits, "16 bit int overflow loading kesk");
    m_sound &= fits;
    return static_cast<int16_t>(value);
}

// The four bytes are the float's own bits, not a number to convert: 0x3F800000 is 1.0.
float KeskBinaryRead::KeskGetFloat() { return std::bit_cast<float>(KeskGetUInt()); }

uint32_t KeskBinaryRead::KeskGet7BitEncodedInt() {
    uint32_t value = 0;
    // The lowest group comes first, and a set top bit says that more follow: 0xAC 0x02 gives 44 +
    // (2 << 7) = 300. The shifts end at 28, so a fifth byte with its top bit set is an error.
    for (int shift = 0; shift < 32; shift += 7) {
        const uint32_t byte = GetByte();
        value |= (byte & 0x7F) << shift;
        if (byte < 0x80) return value;
    }
    m_sound = false;
    return 0;
}

const char* KeskBinaryRead::KeskGetCachedString() {
    const auto bytes = m_bytes.Take(KeskGet7BitEncodedInt());
    // Passed on as a C string, so a text ends at its first zero byte.
    return RWS::SHUtils::CacheString(std::string(bytes.begin(), bytes.end()).c_str());
}

bool KeskBinaryRead::CheckKBDHeader() {
    constexpr std::string_view kMagic = "KESKBD";
    if (!std::ranges::equal(m_bytes.Take(kMagic.size()), kMagic)) {
        RWS_WARNING("Not a valid kesk diagram file");
        return false;
    }
    const auto [major, minor] = KeskGetVersion();
    const bool known = major == 1 && minor == 0;
    if (!known) RWS_WARNING("Version mismatch on Kesk Binary Format!!");
    RWS_ASSERT(known, "MajorVersion == 1 && MinorVersion == 0");
    return known;
}

int KeskBinaryRead::ReadRecords(int count, void (KeskBinaryRead::*read)()) {
    // A negative count is damage, and the loop below then reads nothing. Asking IsGood before each
    // record also keeps a huge count from appending records long after the data has run out.
    m_sound &= count >= 0;
    for (int i = 0; i < count && IsGood(); ++i) (this->*read)();
    return count;
}

void KeskBinaryRead::ReadDiagram() {
    // The reference survives the nested reads, because they append to the arrays of other kinds.
    // Reading a diagram within a diagram could move it.
    KeskDiagram& diagram = m_workspace.mDiagrams.emplace_back();
    diagram.mWorkspace = &m_workspace;
    diagram.mDiagramIndex = m_workspace.GetNumDiagrams() - 1;
    diagram.mName = KeskGetCachedString();
    diagram.mSchemaName = KeskGetCachedString();
    diagram.mSchemaVersion = KeskGetInt();
    diagram.mParentDiagram = KeskGetInt();
    diagram.mParentNode = KeskGetInt();
    diagram.mNumNodes = ReadRecords(KeskGetInt(), &KeskBinaryRead::ReadNode);
}

void KeskBinaryRead::ReadNode() {
    KeskNode& node = m_workspace.mNodes.emplace_back();
    node.mName = KeskGetCachedString();
    node.mType = KeskGetCachedString();
    node.mNumAnchors = ReadRecords(KeskGetInt(), &KeskBinaryRead::ReadAnchor);
    // Uplinks go into the same array right behind the anchors. LinkRecords takes them in this
    // order, and the check of a node runs over both as one range.
    node.mNumUplinks = ReadRecords(KeskGetInt(), &KeskBinaryRead::ReadAnchor);
    node.mNumPropertyGroups = ReadRecords(KeskGetInt(), &KeskBinaryRead::ReadPropertyGroup);
    node.mSubdiagram = KeskGetShort();
    RWS_ASSERT(node.mNumAnchors < 255, "unreasonable number of anchors");
    RWS_ASSERT(node.mNumUplinks < 255, "unreasonable number of uplinks");
    RWS_ASSERT(node.mNumPropertyGroups < 255, "unreasonable number of property groups");
}

void KeskBinaryRead::ReadAnchor() {
    KeskAnchor& anchor = m_workspace.mAnchors.emplace_back();
    anchor.mName = KeskGetCachedString();
    anchor.mDownlinkIndex = KeskGetInt();
    anchor.mNumIncomingConnections = KeskGetShort();
    ReadRecords(anchor.mNumIncomingConnections, &KeskBinaryRead::ReadConnection);
    anchor.mNumOutgoingConnections = KeskGetShort();
    // Outgoing connections follow the incoming ones in one run, which KeskAnchor::Outgoing counts
    // on.
    ReadRecords(anchor.mNumOutgoingConnections, &KeskBinaryRead::ReadConnection);
    RWS_ASSERT(anchor.mNumIncomingConnections < 256, "unreasonable number of incomming connections, bad kesk data?");
    RWS_ASSERT(anchor.mNumOutgoingConnections < 256, "unreasonable number of outgoing connections, bad kesk data?");
}

// Braces evaluate from left to right, so the two numbers are read in the order of the data.
// Function arguments would not promise that.
void KeskBinaryRead::ReadConnection() { m_workspace.mConnections.push_back({KeskGetShort(), KeskGetShort()}); }

void KeskBinaryRead::ReadPropertyGroup() {
    KeskPropertyGroup& group = m_workspace.mPropertyGroups.emplace_back();
    group.mName = KeskGetCachedString();
    group.mType = KeskGetCachedString();
    group.mNumProperties = ReadRecords(KeskGetInt(), &KeskBinaryRead::ReadProperty);
}

void KeskBinaryRead::ReadProperty() {
    KeskProperty& property = m_workspace.mProperties.emplace_back();
    property.mName = KeskGetCachedString();
    property.mType = static_cast<EKeskPropertyType>(KeskGetInt());
    switch (property.mType) {
        case EKESK_PropertyTypeInt:
        case EKESK_PropertyTypeEnum:
            property.mDataInt = KeskGetInt();
            break;
        case EKESK_PropertyTypeFloat:
            // No sum with an infinite speed or time would ever be a number again.
            property.mDataFloat = KeskGetFloat();
            m_sound &= std::isfinite(property.mDataFloat);
            break;
        case EKESK_PropertyTypeUInt:
            property.mDataUInt = KeskGetUInt();
            break;
        case EKESK_PropertyTypeIntPair:
            for (int i : {0, 1}) property.mDataIntPair[i] = KeskGetInt();
            break;
        case EKESK_PropertyTypeFloatPair:
            for (int i : {0, 1}) property.mDataFloatPair[i] = KeskGetFloat();
            break;
        case EKESK_PropertyTypeBoolean:
            property.mDataBool = GetByte() != 0;
            break;
        case EKESK_PropertyTypeText:
            property.mDataStringPointer = KeskGetCachedString();
            break;
    }
    RWS_ASSERT(property.mType >= EKESK_PropertyTypeInt && property.mType <= EKESK_PropertyTypeEnum,
               "Unexpected value for KeskProperty type");
}

// Hands out the next `count` records and moves `next` behind them: from record 4, a count of 3
// gives 4 to 6 and leaves `next` at 7. Parents must come in the order in which they were read.
// With a count of 0 the pointer is that of the next parent's records or the array's end, so the
// count decides, not the pointer.
template <class Record>
static std::span<Record> TakeRecords(Record*& next, int count) {
    next += count;
    return {next - count, next};
}

void KeskBinaryRead::LinkRecords() {
    KeskNode* nextNode = m_workspace.mNodes.data();
    for (KeskDiagram& diagram : m_workspace.mDiagrams) {
        diagram.mNodes = nextNode;
        for (KeskNode& node : TakeRecords(nextNode, diagram.mNumNodes)) node.mDiagram = &diagram;
    }

    KeskAnchor* nextAnchor = m_workspace.mAnchors.data();
    KeskPropertyGroup* nextGroup = m_workspace.mPropertyGroups.data();
    for (KeskNode& node : m_workspace.mNodes) {
        const int parent = node.mDiagram->mParentDiagram;
        // Linking runs before IsSound, so the parent's index may still be anything and is tested
        // here.
        const bool hasParent = parent >= 0 && parent < m_workspace.GetNumDiagrams();
        const auto takeAnchors = [&](int count, const KeskDiagram* connected) {
            const std::span anchors = TakeRecords(nextAnchor, count);
            for (KeskAnchor& anchor : anchors) {
                anchor.mNode = &node;
                anchor.mDiagram = connected;
            }
            return anchors.data();
        };
        node.mAnchors = takeAnchors(node.mNumAnchors, node.mDiagram);
        // Uplinks connect to nodes of the diagram above, anchors to those of their own. Without a
        // parent the uplinks get null, and FarEnd finds nothing for them.
        node.mUplinks = takeAnchors(node.mNumUplinks, hasParent ? m_workspace.GetDiagram(parent) : nullptr);
        node.mPropertyGroups = TakeRecords(nextGroup, node.mNumPropertyGroups).data();
    }

    KeskAnchor::Connection* nextConnection = m_workspace.mConnections.data();
    for (KeskAnchor& anchor : m_workspace.mAnchors) {
        anchor.mConnections = TakeRecords(nextConnection, anchor.GetNumTotalConnections()).data();
    }
    KeskProperty* nextProperty = m_workspace.mProperties.data();
    for (KeskPropertyGroup& group : m_workspace.mPropertyGroups) {
        group.mProperties = TakeRecords(nextProperty, group.mNumProperties).data();
    }
}

static bool IsIndexOrNone(int index, int count) { return index >= -1 && index < count; }

bool KeskBinaryRead::IsSound(const KeskDiagram& diagram) const {
    const int count = m_workspace.GetNumDiagrams();
    int depth = 0;
    for (const KeskDiagram* above = &diagram; above; above = above->GetParentDiagram()) {
        // The index is tested before the loop follows it. A chain with more links than there are
        // diagrams must contain a loop: two diagrams that are each other's parent reach depth 3
        // and fail.
        if (!IsIndexOrNone(above->mParentDiagram, count) || ++depth > count) return false;
    }
    const KeskDiagram* parent = diagram.GetParentDiagram();
    // Without a parent the count is 0, so only -1 passes. GetParentNode relies on this.
    return IsIndexOrNone(diagram.mParentNode, parent ? parent->mNumNodes : 0);
}

bool KeskBinaryRead::IsSound(const KeskNode& node) const {
    // Must come before the anchors, whose check follows this index through GetSubDiagram.
    if (!IsIndexOrNone(node.mSubdiagram, m_workspace.GetNumDiagrams())) return false;
    // The uplinks lie behind the anchors.
    return std::all_of(node.mAnchors, node.mUplinks + node.mNumUplinks,
                       [](const KeskAnchor& anchor) { return IsSound(anchor); });
}

bool KeskBinaryRead::IsSound(const KeskAnchor& anchor) {
    const KeskDiagram* below = anchor.mNode->GetSubDiagram();
    // A downlink names a node of the subdiagram; without a subdiagram only -1 passes.
    if (!IsIndexOrNone(anchor.mDownlinkIndex, below ? below->mNumNodes : 0)) return false;
    const KeskDiagram* diagram = anchor.mDiagram;
    const auto exists = [&](const KeskAnchor::Connection& far) {
        // The far anchor is looked up among the anchors of its node, not among the uplinks, so a
        // connection can't end at an uplink.
        return far.Node >= 0 && far.Node < diagram->mNumNodes && diagram->GetNode(far.Node)->GetAnchor(far.Anchor);
    };
    // Connections of an uplink without a diagram above pass unchecked, since FarEnd doesn't follow
    // them.
    return !diagram || std::all_of(anchor.mConnections, anchor.mConnections + anchor.GetNumTotalConnections(), exists);
}
