#include "game/KeskTransition/Workspace/KeskPropertyGroup.h"

#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

float KeskProperty::ValueAsFloat() const {
    RWS_ASSERT(mType == EKESK_PropertyTypeFloat, "mType == EKESK_PropertyTypeFloat");
    return mType == EKESK_PropertyTypeFloat ? mDataFloat : 0;
}

bool KeskProperty::ValueAsBool() const {
    RWS_ASSERT(mType == EKESK_PropertyTypeBoolean, "mType == EKESK_PropertyTypeBoolean");
    return mType == EKESK_PropertyTypeBoolean && mDataBool;
}

const char* KeskProperty::ValueAsText() const {
    RWS_ASSERT(mType == EKESK_PropertyTypeText, "mType == EKESK_PropertyTypeText");
    return mType == EKESK_PropertyTypeText ? mDataStringPointer : "";
}

int KeskProperty::ValueAsInt() const {
    RWS_ASSERT(mType == EKESK_PropertyTypeInt, "mType == EKESK_PropertyTypeInt");
    return mType == EKESK_PropertyTypeInt ? mDataInt : 0;
}

int KeskProperty::ValueAsEnum() const {
    RWS_ASSERT(mType == EKESK_PropertyTypeEnum, "mType == EKESK_PropertyTypeEnum");
    return mType == EKESK_PropertyTypeEnum ? mDataInt : 0;
}

bool KeskPropertyGroup::IsType(const char* type) const { return UTILS::StringsEqual(mType, type); }

const KeskProperty* KeskPropertyGroup::GetProperty(int index) const {
    return index >= 0 && index < mNumProperties ? &mProperties[index] : nullptr;
}

const KeskProperty* KeskPropertyGroup::GetProperty(const char* name) const {
    for (const KeskProperty& property : std::span(mProperties, mNumProperties)) {
        if (UTILS::StringsEqual(property.GetName(), name)) return &property;
    }
    return nullptr;
}

const KeskProperty* KeskPropertyGroup::GetProperty(const char* name, EKeskPropertyType type) const {
    const KeskProperty* property = GetProperty(name);
    return property && property->GetType() == type ? property : nullptr;
}

bool KeskPropertyGroup::GetProperty(const char* name, const char*& text) const {
    const KeskProperty* property = GetProperty(name, EKESK_PropertyTypeText);
    if (property) text = property->ValueAsText();
    return property;
}

bool KeskPropertyGroup::GetProperty(const char* name, float& value) const {
    const KeskProperty* property = GetProperty(name, EKESK_PropertyTypeFloat);
    if (property) value = property->ValueAsFloat();
    return property;
}

float KeskPropertyGroup::GetSafePropertyAsFloat(const char* name, float fallback) const {
    GetProperty(name, fallback);
    return fallback;
}

bool KeskPropertyGroup::GetSafePropertyAsBool(const char* name, bool fallback) const {
    const KeskProperty* property = GetProperty(name, EKESK_PropertyTypeBoolean);
    return property ? property->ValueAsBool() : fallback;
}

const char* KeskPropertyGroup::GetSafePropertyAsText(const char* name, const char* fallback) const {
    GetProperty(name, fallback);
    return fallback;
}

int KeskPropertyGroup::GetSafePropertyAsInt(const char* name, int fallback) const {
    const KeskProperty* property = GetProperty(name, EKESK_PropertyTypeInt);
    return property ? property->ValueAsInt() : fallback;
}

int KeskPropertyGroup::GetSafePropertyAsEnum(const char* name, int fallback) const {
    const KeskProperty* property = GetProperty(name, EKESK_PropertyTypeEnum);
    return property ? property->ValueAsEnum() : fallback;
}
