/*
 * Moves a character as a dynamic Bullet body that contacts cannot turn and whose velocity is set
 * anew in each step. preStep notices falls; playerStep then makes a velocity from the walk
 * direction, holds a standing character in its place or, under full physics control, leaves the
 * body to the solver. Contacts come in through onHit, which either lands the character or pushes
 * it off. All of them work on the jump state, the ground's speed and the last rest position, so
 * whatever moves the body has to keep the rest position in step, or standStill pulls it back.
 */
#include "game/System/Physics/Characters/CDynamicCharacterController.h"

#include <cmath>
#include <cstdio>
#include <utility>

#include "game/System/Physics/BulletWorld.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/Physics/Convert.h"

namespace Physics {

namespace {

constexpr int kGroup = eCollisionFilterCharacter;
constexpr int kMask = eCollisionFilterDefault | eCollisionFilterStatic | eCollisionFilterKinematic |
                      eCollisionFilterCharacter | eCollisionFilterCombat | eCollisionFilterWater;
// PushOff adds a whole unit to the normal, so even level ground throws the character off sideways:
// 0.3 gives a speed of 13, -0.3 gives -13 and 0 gives -10.
constexpr float kPushOffSpeed = 10, kPushOffLift = 1, kPushOffSeconds = 1 / 6.0f;
// With a threshold of 0 a walking character loses the ground for single steps, again and again.
constexpr float kContactThreshold = 0.02f;

// A level surface pushes the same way every time: what is left of its normal sideways is noise.
float PushOff(float normal) { return kPushOffSpeed * (normal > 1e-3f ? normal + 1 : normal - 1); }

// Whether the ground goes on downhill as the contact's normal says. On an edge the normal leans, too, but over nothing.
bool IsSlope(CPhysicsObject& ground, const btVector3& localContact, const btVector3& normal) {
    constexpr float kAhead = 0.1f, kTolerance = 0.03f;
    // The way straight down along the surface: a normal of (0.6, 0.8, 0) gives (0.48, -0.36, 0),
    // at unit length (0.8, -0.6, 0).
    const btVector3 downhill = (normal * normal.y() - btVector3(0, 1, 0)).safeNormalize();
    const btVector3 ahead = GetBulletTransform(ground.GetTransform()) * localContact + downhill * kAhead;
    SRayCastResult hit;
    // A short ray through the surface, from 0.1 above to 0.03 below the point ahead. On a slope it
    // meets the ground; beyond an edge that point hangs in the air and the ray misses.
    return ground.RayCast(GetRWVector(ahead + normal * kAhead), GetRWVector(ahead - normal * kTolerance), hit);
}

}  // namespace

CDynamicCharacterController::CDynamicCharacterController(const btTransform& start, CollisionShapeRef shape,
                                                         btDiscreteDynamicsWorld* world, float mass)
    : CBulletCharacterController(world), m_lastRestPosition(start.getOrigin()), m_shape(std::move(shape)) {
    btVector3 inertia(0, 0, 0);
    m_shape->GetShape()->calculateLocalInertia(mass, inertia);
    m_rigidBody = std::make_unique<btRigidBody>(mass, new btDefaultMotionState(start), m_shape->GetShape(), inertia);
    m_rigidBody->setSleepingThresholds(0, 0);
    // Contacts would otherwise topple the character.
    m_rigidBody->setAngularFactor(0);
    m_rigidBody->setContactProcessingThreshold(kContactThreshold);
    // Who falls further than its own width in a step would be through the ground before it has touched it.
    btVector3 min, max;
    m_shape->GetShape()->getAabb(btTransform::getIdentity(), min, max);
    m_rigidBody->setCcdMotionThreshold(max.x());
    m_rigidBody->setCcdSweptSphereRadius(max.x());
    addToWorld();
    // Joining the world has just set it. It is kept because sticking to a height switches the
    // body's gravity off, and rejoining overwrites it.
    m_gravity = m_rigidBody->getGravity();
}

CDynamicCharacterController::~CDynamicCharacterController() {
    m_dynamicsWorld->removeRigidBody(m_rigidBody.get());
    // The body does not delete its motion state, and this is the last moment at which it still
    // leads to it.
    delete m_rigidBody->getMotionState();
}

void CDynamicCharacterController::addToWorld() {
    // Forced, because a plain change of state cannot lead out of the DISABLE_SIMULATION that
    // setActive leaves behind.
    m_rigidBody->forceActivationState(DISABLE_DEACTIVATION);
    m_dynamicsWorld->addRigidBody(m_rigidBody.get(), kGroup, kMask);
}

void CDynamicCharacterController::setActive(bool active) {
    // A body must not join the same world twice.
    if (active == m_isActive) return;
    m_isActive = active;
    if (active) {
        addToWorld();  // which gives the body the world's gravity
        m_rigidBody->setGravity(m_stickToHeight ? btVector3(0, 0, 0) : m_gravity);
    } else {
        m_rigidBody->forceActivationState(DISABLE_SIMULATION);
        m_dynamicsWorld->removeRigidBody(m_rigidBody.get());
    }
}

void CDynamicCharacterController::preStep(btCollisionWorld*) {
    // Measured against the ground, so that going down with it is no fall: on a lift that sinks at
    // 3, a character at -3 has a speed of 0.
    if (m_jumpState != eJumpAnimControl && getSpeedOffGround() <= -m_fallingSpeed) m_jumpState = eJumpFalling;
}

void CDynamicCharacterController::playerStep(btCollisionWorld*, btScalar seconds) {
    const btVector3 position = m_rigidBody->getWorldTransform().getOrigin();
    if (m_fullPhysicsControlDuration > 0) {
        const bool resting = m_rigidBody->getLinearVelocity().length2() <= SIMD_EPSILON;
        // The velocity is left to the solver until the time is up or, if so asked, until the body
        // rests.
        m_fullPhysicsControlDuration =
            resting && m_stopFullPhysicsWhenResting ? 0 : m_fullPhysicsControlDuration - seconds;
        // Follows the body, so that the character is not pulled back to an old place once control
        // ends.
        m_lastRestPosition = position;
        return;
    }

    // The walk direction is in the character's own axes, and its length is the speed.
    btVector3 velocity = m_currentRotation * m_walkDirection;
    // Under gravity the body keeps its vertical speed. Without it, the walk direction's own height
    // component counts.
    if (std::abs(m_rigidBody->getGravity().y()) >= 1e-6f) velocity.setY(GetJumpSpeed());
    // Each step moves it by the speed that it has at the step's end. Half a step of gravity less makes that the speed
    // of the step's middle, and the jump as high as it was meant.
    if (std::exchange(m_tookOff, false) && velocity.y() > 0) velocity -= m_rigidBody->getGravity() * seconds / 2;
    if (isJumping()) {
        // The top of the jump is passed. From here on a contact below may land the character,
        // which land() refuses while it rises.
        if (GetJumpSpeed() <= -SIMD_EPSILON) m_jumpState = eJumpFalling;
    } else {
        // A push upwards from the solver would otherwise be carried on into the next step and lift
        // the character off the ground.
        if (!m_bAllowUpwardMovement) velocity.setY(std::min(velocity.y(), 0.0f));
        if (std::abs(velocity.x()) <= SIMD_EPSILON && std::abs(velocity.z()) <= SIMD_EPSILON) {
            velocity = standStill(velocity, seconds);
        } else {
            // Walking forgets the old place, so the next stop saves a new one, and it ends a
            // push-off early.
            m_lastRestPositionSaved = false;
            m_restFullPhysicsControlDuration = 0;
        }
    }
    // Put back to the height in each step. A jump is exempt, or it could not leave it.
    if (m_stickToHeight && !isJumping()) {
        btTransform transform = m_rigidBody->getWorldTransform();
        transform.getOrigin().setY(m_stickHeight);
        m_rigidBody->setCenterOfMassTransform(transform);
        velocity.setY(0);
        m_lastRestPosition.setY(m_stickHeight);
    }
    // Added after the test for standing still, so this part does not count as walking.
    setVelocity(velocity + m_relativeVelocity);
}

// Back to where it stopped, within one step.
btVector3 CDynamicCharacterController::standStill(const btVector3& velocity, btScalar seconds) {
    const btVector3 position = m_rigidBody->getWorldTransform().getOrigin();
    // After a push-off: the body keeps the speed it has, and the rest position goes along so that
    // nothing pulls it back later.
    if (m_restFullPhysicsControlDuration > 0) {
        m_restFullPhysicsControlDuration -= seconds;
        m_lastRestPosition = position;
        return m_rigidBody->getLinearVelocity();
    }
    // The first step of standing only notes the place; the following ones hold it.
    if (!m_lastRestPositionSaved) {
        m_lastRestPosition = position;
        m_lastRestPositionSaved = true;
        return velocity;
    }
    if (seconds <= 0) return velocity;
    // A drift of 0.01 in a step of 1/60 s gives a speed of 0.6, which makes up for it in one step.
    // The vertical speed stays as it was, so gravity goes on working.
    const btVector3 back = (m_lastRestPosition - position) / seconds;
    return {back.x(), velocity.y(), back.z()};
}

void CDynamicCharacterController::onHit(CPhysicsObject* other, const btVector3& localMe, const btVector3& localOther,
                                        const btVector3& normal) {
    if (other->GetObjectType() != CPhysicsObject::kRigidBody) return;
    // Walls end here. This also keeps normals near the horizontal away from land(), which divides
    // by normal.y.
    if (std::abs(normal.y()) < CPhysicsCharacterController::sc_jumpGroundNormalTreshold) return;
    // Measured from the centre: with a feet height of 0.8, a contact at -0.85 is at the feet and
    // one at -0.5 is not.
    if (localMe.y() >= -getFeetHeight()) return;
    if (other->CanLandOn()) {
        land(*other, localMe, localOther, normal);
    } else {
        pushOff(normal);
    }
}

void CDynamicCharacterController::land(CPhysicsObject& ground, const btVector3& localMe, const btVector3& localGround,
                                       const btVector3& normal) {
    // The contact of the take-off can still be reported while the character rises, and would end
    // the jump at once.
    if (m_stickToHeight || m_jumpState == eJumpRising || m_jumpState == eJumpAnimControl || m_bSwimming ||
        m_bSwinging) {
        return;
    }
    // Down a slope and on a lift it goes with the ground; otherwise it would float above it and fall after it by turns.
    const btVector3 velocity = m_rigidBody->getLinearVelocity();
    // How fast the surface drops under the walker: a speed of 5 along x on a normal of (0.6, 0.8,
    // 0) gives 3 / 0.8 = 3.75. Uphill it is negative.
    float slope = (velocity.x() * normal.x() + velocity.z() * normal.z()) / normal.y();
    // On an edge the leaning normal would drive the character down. Gentle drops do without the
    // ray.
    if (slope > m_fallingSpeed / 2 && !IsSlope(ground, localGround, normal)) slope = 0;
    // Never upwards: on a lift that sinks at 2 and a slope of 3.75 it is -5.75, but uphill or on a
    // rising lift it is 0.
    m_groundSpeed = std::min(ground.GetVelocity().y - slope, 0.0f);
    setVerticalVelocity(m_groundSpeed);
    // Taken before the state changes. Contacts come in while walking, too, and only the end of a
    // fall may lift the body out and call back.
    const bool wasFalling = isFalling();
    m_jumpState = eJumpGrounded;
    if (!wasFalling) return;
    stepOut(m_rigidBody->getWorldTransform() * localMe, GetBulletTransform(ground.GetTransform()) * localGround,
            normal);
    // Otherwise a character that stands still after the fall would be drawn back to where it last
    // stood.
    m_lastRestPosition = m_rigidBody->getWorldTransform().getOrigin();
    m_lastRestPositionSaved = true;
    // Last, when state and place are final, so that the callback may already start the next jump.
    landed();
}

// The last step of a fall ends in the ground, and the solver would take a quarter of a second to lift it out.
void CDynamicCharacterController::stepOut(const btVector3& foot, const btVector3& ground, const btVector3& normal) {
    constexpr float kKept = 0.005f;  // or it would lose touch with a slope, and land again
    // Turns the depth along the normal into a way straight up: 0.08 with a normal.y of 0.8 is 0.1,
    // and the body rises by 0.095.
    const float depth = (ground - foot).dot(normal) / normal.y();
    // A body without contact response is meant to pass through, and shallow contacts are left to
    // the solver.
    if (depth < kContactThreshold || !m_rigidBody->hasContactResponse()) return;
    btTransform transform = m_rigidBody->getWorldTransform();
    transform.getOrigin() += btVector3(0, depth - kKept, 0);
    m_rigidBody->setCenterOfMassTransform(transform);
}

void CDynamicCharacterController::pushOff(const btVector3& normal) {
    setVelocity({PushOff(normal.x()), kPushOffLift, PushOff(normal.z())});
    // standStill lets this time run: without input the push carries on for a sixth of a second,
    // while walking ends it at once.
    doFullPhysicsControlWhenResting(kPushOffSeconds);
}

void CDynamicCharacterController::jump() {
    // Before gravity is read, because sticking to a height has it switched off and the jump speed
    // depends on it.
    stickToHeight(false, 0);
    const float speed = getSpeedOffGround(), gravity = m_rigidBody->getGravity().y();
    if (m_maxJumpHeight < SIMD_EPSILON || std::abs(gravity) < SIMD_EPSILON) {
        m_jumpSpeed = 0;
    } else if (const float squared = speed * speed - 2 * gravity * m_maxJumpHeight; squared > 0) {
        // From rest, gravity -10 and height 1.25 give the root of 25, a speed of 5. With a speed
        // of 3 at take-off it is the root of 9 + 25, about 5.83.
        m_jumpSpeed = std::sqrt(squared);
    }
    setVerticalVelocity(m_jumpSpeed);
    m_tookOff = true;
    m_jumpState = m_jumpSpeed > 0 ? eJumpRising : eJumpFalling;  // without any height it has to land, too
}

void CDynamicCharacterController::stickToHeight(bool stick, float height) {
    if (stick != m_stickToHeight) {
        // playerStep holds the height only while no jump is on, so a fall has to end here.
        if (stick) m_jumpState = eJumpGrounded;
        m_rigidBody->setGravity(stick ? btVector3(0, 0, 0) : m_gravity);
    }
    m_stickToHeight = stick;
    m_stickHeight = height;
}

void CDynamicCharacterController::setGravity(float gravity) {
    // Kept even while sticking to a height, and put into force when that ends.
    m_gravity = {0, -gravity, 0};
    if (!m_stickToHeight) m_rigidBody->setGravity(m_gravity);
}

void CDynamicCharacterController::doFullPhysicsControl(float seconds, bool stopWhenResting) {
    // A duration of 0 hands the body back to walking in the next step.
    m_fullPhysicsControlDuration = seconds;
    m_stopFullPhysicsWhenResting = stopWhenResting;
}

void CDynamicCharacterController::warp(const btVector3& position, bool resetVelocity) {
    if (!CheckNaNs(position)) return;
    btTransform transform = m_rigidBody->getWorldTransform();
    transform.setOrigin(position);
    m_rigidBody->setCenterOfMassTransform(transform);
    if (resetVelocity) m_rigidBody->setLinearVelocity(btVector3(0, 0, 0));
    // Or a standing character would be pulled back to its old place within one step.
    m_lastRestPosition = position;
}

void CDynamicCharacterController::setVelocity(const btVector3& velocity) {
    // With a NaN the body keeps its former velocity; one taken over would spread into its
    // position.
    if (CheckNaNs(velocity)) m_rigidBody->setLinearVelocity(velocity);
}

void CDynamicCharacterController::setVerticalVelocity(float speed) {
    btVector3 velocity = m_rigidBody->getLinearVelocity();
    velocity.setY(speed);
    setVelocity(velocity);
}

btVector3 CDynamicCharacterController::getLinearVelocity() const { return m_rigidBody->getLinearVelocity(); }

// The body's present vertical speed and not m_jumpSpeed, so it is negative in a fall.
float CDynamicCharacterController::GetJumpSpeed() const { return m_rigidBody->getLinearVelocity().y(); }

float CDynamicCharacterController::getSpeedOffGround() const {
    return onGround() ? GetJumpSpeed() - m_groundSpeed : GetJumpSpeed();
}

void CDynamicCharacterController::applyCentralForce(const btVector3& force) {
    if (CheckNaNs(force)) m_rigidBody->applyCentralForce(force);
}

void CDynamicCharacterController::ClearForces() { m_rigidBody->clearForces(); }

void CDynamicCharacterController::setShapeRotation(const btMatrix3x3& rotation) {
    if (!CheckNaNs(rotation[0]) || !CheckNaNs(rotation[1]) || !CheckNaNs(rotation[2])) return;
    // Turns only the body. Walking and getWorldTransform go by m_currentRotation, which stays.
    m_rigidBody->setCenterOfMassTransform(btTransform(rotation, m_rigidBody->getWorldTransform().getOrigin()));
}

void CDynamicCharacterController::clearShapeRotation(const btMatrix3x3& rotation) {
    m_rigidBody->setAngularFactor(0);
    setShapeRotation(rotation);
}

btTransform CDynamicCharacterController::getWorldTransform() const {
    return btTransform(m_currentRotation, m_rigidBody->getWorldTransform().getOrigin());
}

btVector3 CDynamicCharacterController::getApproxTargetPos(const btVector3& move) const {
    // Where the move would end if nothing were in the way; no collision is tested.
    return m_rigidBody->getWorldTransform().getOrigin() + m_currentRotation * move;
}

btConvexShape* CDynamicCharacterController::getCollisionShape() const {
    // Holds only if the constructor was given a convex shape.
    return static_cast<btConvexShape*>(m_rigidBody->getCollisionShape());
}

void CDynamicCharacterController::getAabb(btVector3& min, btVector3& max) const { m_rigidBody->getAabb(min, max); }

void CDynamicCharacterController::setCDUserPointer(void* pointer) { m_rigidBody->setUserPointer(pointer); }

void CDynamicCharacterController::SetNoContactResponse(bool noResponse) {
    SetCollisionFlag(*m_rigidBody, btCollisionObject::CF_NO_CONTACT_RESPONSE, noResponse);
}

void CDynamicCharacterController::debugDraw(btIDebugDraw* drawer) {
    const btVector3 position = m_rigidBody->getWorldTransform().getOrigin();
    drawer->drawLine(position, position + m_rigidBody->getLinearVelocity(), btVector3(0, 0, 255));

    btVector3 line = position + btVector3(0, 0.3f, 0);
    const auto print = [&](const char* text) {
        drawer->draw3dText(line, text);
        line -= btVector3(0, 0.3f, 0);
    };
    const auto printDuration = [&](const char* format, float seconds) {
        char text[64];
        std::snprintf(text, sizeof text, format, seconds);
        // Only durations that are still running get a line, so the list closes up.
        if (seconds > SIMD_EPSILON) print(text);
    };
    printDuration("FullPhysicsControl: %.4f", m_fullPhysicsControlDuration);
    printDuration("RestFullPhysicsControl: %.4f", m_restFullPhysicsControlDuration);
    constexpr const char* kStates[] = {"Is Grounded", "Is Rising", "Is Falling", "Anim Control"};
    print(kStates[m_jumpState]);
    if (m_bAllowUpwardMovement) print("Allows Upward Movement");
}

}  // namespace Physics
