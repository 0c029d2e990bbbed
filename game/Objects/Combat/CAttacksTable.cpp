/*
 * Fills a list of attack classes from attached CSV texts and finds them by name. HandleAttributes
 * lets cAttacksReader parse each text, then drops the text, since the list has its own copies.
 * Callers get plain pointers to the list's elements, which is why the destructor takes them away
 * from the characters. A name that isn't found leads to one shared default class.
 */
#include "game/Objects/Combat/CAttacksTable.h"

#include "game/AI/Manager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Combat/cAttacksReader.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/CAssetList.h"
#include "game/misc/TextUtils.h"

namespace Characters {

const RWS::ClassId CAttacksTable::kClassId = RWS::CClassFactory::Registrar<CAttacksTable>("CAttacksTable");

const RWS::AttributeTable<CAttacksTable> CAttacksTable::kAttributes = {
    {0, &CAttacksTable::m_HPAttackMul},
    {1, &CAttacksTable::m_HPDefenceMul},
};

static CAttackClass* FallBackToDefaultClass(const char* name) {
    // One object for all callers, made on first use. It can be changed through the pointer, and
    // everybody who fell back to it would see that.
    static CAttackClass defaultClass("Default", dtBrown, dfNone, 0, 0, false);
    RWS_WARNING("Attack Class " << (name ? name : "NULL") << " not found. Default is in use.");
    return &defaultClass;
}

// The reference is that of the stream which brought it.
static void DropTableText(RWS::CResource* text) {
    for (RWS::AssetTracker::CAssetList* list : RWS::AssetTracker::CAssetList::GetAll()) {
        // Leaves at the first list that had the text, so just one reference is given up. If no
        // list had it, nothing is dumped.
        if (list->RemoveResource(text)) return RWS::CResourceManager::DumpResource(text, true);
    }
}

CAttacksTable::~CAttacksTable() {
    // A newer table may have taken the place of this one already, and must stay the instance.
    if (m_instance == this) m_instance = nullptr;
    for (const CAIController* controller : AI::Manager::Instance()->GetAIControllers()) {
        // Characters hold bare pointers to classes that end with this list. Controllers without a
        // character are passed over.
        if (CCharacterBehaviour* character = controller->GetOwner()) character->SetAttackClass(nullptr);
    }
}

void CAttacksTable::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        if (!UTILS::StringsEqualCI(resource.GetType(), "CSV")) return;  // the data of others isn't their bytes
        cAttacksReader reader(this);
        ParseCsv(reader, static_cast<const char*>(resource.GetData()), resource.GetSize());
        // Only after parsing, which reads straight from the resource's bytes.
        DropTableText(RWS::CResourceManager::FindById(resource.GetId()));
    });
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

CAttackClass* CAttacksTable::GetAttackClass(const char* name) const {
    // New classes go to the front, so of two rows with one name the later one is found. Elements
    // of a forward_list don't move, and pointers given out earlier survive further additions.
    for (CAttackClass& attackClass : m_attackClasses) {
        if (name && UTILS::StringsEqual(attackClass.GetClassName(), name)) return &attackClass;
    }
    return FallBackToDefaultClass(name);
}

CAttackClass* CAttacksTable::FindAttackClass(const char* name) {
    return m_instance ? m_instance->GetAttackClass(name) : FallBackToDefaultClass(name);
}

}  // namespace Characters
