// The base of everything that reacts to the characters who touch it. It turns contacts into four hooks:
//
//     OnInteract            may he be an interactor? Asked at every contact point until the answer is yes
//     DuringInteraction     at every contact point of an interactor, also the one that admitted him
//     OnInteractionStopped  once for each admission: a step without contact, his death, the end of the zone
//     OnReject              at every contact point of a character whom the filter excludes
//
// Contacts are reported after the physics of a tick, so what a running tick knows of them is one tick old. A kind
// that animates has iMsgRunningTick in its table, and hands every message on to HandleEvents here before it answers.
// The lists never hold a character who is gone; a kind that keeps one elsewhere keeps an RWS::WeakPtr.
#pragma once

#include <vector>

#include "game/Objects/Characters/CCharacterFilter.h"
#include "game/Objects/InteractiveObjects/CCharacterInteractionContext.h"
#include "game/Objects/InteractiveObjects/CInteractIcon.h"

namespace Interaction {

class CInteractiveObject : public RWS::Entity<CInteractiveObject, CInteractIcon>, public Characters::CCharacterFilter {
public:
    using Context = CCharacterInteractionContext;

    using Entity::Entity;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void CreateDefaultCollider() override;  // a sphere of radius 1, also beside other bodies
    unsigned InteractIconNumInteractors() const override;
    unsigned InteractIconNumPotentialInteractors() const override { return m_numPotentialInteractors; }

    // Contexts are never null. Of the contact they get both bodies, m_globalMePt, m_norm and m_distance.
    virtual void DuringInteraction(Context*, const Physics::SHitInfo&) {}
    virtual bool IsInteractive(Context*) { return false; }  // his melee button would use the object
    virtual bool OnInteract(Context*, const Physics::SHitInfo&) { return false; }
    virtual void OnReject(Context*, const Physics::SHitInfo&) {}
    virtual void OnInteractionStopped(Context*) {}

    void OnPrePhysicsStep() override;
    void OnAfterPhysicsStep() override;
    void OnHit(const Physics::SHitInfo& hit) override;
    bool WantsCollision(CPhysicsObjectsHolder* other) override { return PassesCollisionFilter(*this, other); }

    bool IsInteracting(const Context* context) const;
    bool WasInteracting(const Context* context) const;
    void AddInteractingObject(Context* context);

protected:
    void CreateSensorSphere(float radius, const RwMatrix* local = nullptr);
    // Where the bone with the tag 0 is in the model; the identity without one. There a character stands to use it.
    RwMatrix GetOperatingBone() const;
    // The same in the world, on the ground, and then lower by `height`.
    RwMatrix GetPositioningMatrix(float height) const;

    // In order of admission: those of the latest step, and of the one before it. While the physics steps the first is
    // still empty.
    std::vector<Context*> m_currInteractingObjects, m_prevInteractiveObjects;
    unsigned m_numPotentialInteractors = 0;  // contact points of the latest step, of all who pass the filter

private:
    friend Entity;
    static const RWS::ClassId pCInteractiveObjectClassID;
    static const RWS::AttributeTable<CInteractiveObject> kAttributes;
    void Dismiss(Context* context);
    void DismissPrevious(bool alsoWhoStays);
    void Forget(RWS::CMsg& death);
    void DismissAll();

    std::vector<Context*> m_admitted;  // whose OnInteractionStopped is still to come
};

}  // namespace Interaction
