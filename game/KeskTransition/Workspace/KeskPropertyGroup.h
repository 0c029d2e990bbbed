// A named group of typed properties on a node of a graph.
//
// Names compare exactly, and so do types: an enumeration is no integer and no float. Texts live for ever.
#pragma once

#include <cstdint>
#include <span>

enum EKeskPropertyType : int32_t {
    EKESK_PropertyTypeInt,
    EKESK_PropertyTypeFloat,
    EKESK_PropertyTypeUInt,
    EKESK_PropertyTypeIntPair,
    EKESK_PropertyTypeFloatPair,
    EKESK_PropertyTypeBoolean,
    EKESK_PropertyTypeText,
    EKESK_PropertyTypeEnum,
};

class KeskProperty {
public:
    const char* GetName() const { return mName; }
    EKeskPropertyType GetType() const { return mType; }

    // A property of another type is reported, and reads as 0 or "".
    float ValueAsFloat() const;
    bool ValueAsBool() const;
    const char* ValueAsText() const;
    int ValueAsInt() const;
    int ValueAsEnum() const;

private:
    friend class KeskBinaryRead;
    const char* mName = "";
    EKeskPropertyType mType = EKESK_PropertyTypeInt;
    union {
        int32_t mDataIntPair[2] = {};
        float mDataFloatPair[2];
        int32_t mDataInt;
        float mDataFloat;
        uint32_t mDataUInt;
        bool mDataBool;
        const char* mDataStringPointer;
    };
};

class KeskPropertyGroup {
public:
    const char* GetName() const { return mName; }
    const char* GetType() const { return mType; }
    bool IsType(const char* type) const;

    int GetNumProperties() const { return mNumProperties; }
    const KeskProperty* GetProperty(int index) const;
    const KeskProperty* GetProperty(const char* name) const;                          // the first of that name, or null
    const KeskProperty* GetProperty(const char* name, EKeskPropertyType type) const;  // null when it has another type
    // Without such a property: false, and the value stays.
    bool GetProperty(const char* name, const char*& text) const;
    bool GetProperty(const char* name, float& value) const;

    float GetSafePropertyAsFloat(const char* name, float fallback) const;
    bool GetSafePropertyAsBool(const char* name, bool fallback) const;
    const char* GetSafePropertyAsText(const char* name, const char* fallback) const;
    int GetSafePropertyAsInt(const char* name, int fallback) const;
    int GetSafePropertyAsEnum(const char* name, int fallback) const;

private:
    friend class KeskBinaryRead;
    const char *mName = "", *mType = "";
    int mNumProperties = 0;
    const KeskProperty* mProperties = nullptr;
};
