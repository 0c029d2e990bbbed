/*
 * Walks the document depth first and makes an object for each element whose type is in a table.
 * Each object gets its origin and properties, is offered to its parent, and only once accepted
 * goes into the ObjectList and has its own children built. When the whole tree stands, two passes
 * over the list link the objects: first names become elements, then the objects do what needs
 * those links.
 */
#include "game/UI/Plova/XAML/ObjectBuilder.h"

#include <string_view>
#include <utility>

#include "game/UI/Plova/Animation/Animation.h"
#include "game/UI/Plova/Animation/Storyboard.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/Controls/Grid.h"
#include "game/UI/Plova/Controls/Image.h"
#include "game/UI/Plova/Controls/ImageSequence.h"
#include "game/UI/Plova/Controls/SegmentedBar.h"
#include "game/UI/Plova/Controls/TextBlock.h"
#include "game/UI/Plova/Transform.h"
#include "game/UI/Plova/Window.h"
#include "game/UI/Plova/XAML/ObjectList.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

namespace {

template <class Object>
UIObject* Make(const XAMLElement&) {
    return new Object;
}

// The type of these two tracks' values doesn't show in their names, so they serve only these properties.
UIObject* MakeVisibilityTrack(const XAMLElement& xml) {
    return IsExactPropertyPath(xml, EAnimProp_Visibility) ? new Animation<EVisibility>(true) : nullptr;
}
UIObject* MakeLinkTrack(const XAMLElement& xml) {
    for (const auto property : {EAnimProp_NavUp, EAnimProp_NavDown, EAnimProp_NavLeft, EAnimProp_NavRight}) {
        if (IsExactPropertyPath(xml, property)) return new Animation<ElementRef>;
    }
    // Null counts as an unknown type: BuildChildren warns and leaves the track out with its key
    // frames.
    return nullptr;
}

// Names stand here without namespace or owner, as GetTypeName leaves them, and must match exactly,
// case included. Several names may make the same type.
constexpr struct {
    std::string_view name;
    UIObject* (*make)(const XAMLElement& xml);
} kObjectTypes[] = {
    {"Grid", Make<Grid>},
    {"Rectangle", Make<Rectangle>},
    {"PlovaRectangle", Make<Rectangle>},
    {"Image", Make<Image>},
    {"PlovaImage", Make<Image>},
    {"PlovaButtonImage", Make<ButtonImage>},
    {"TextBox", Make<TextBlock>},
    {"TextBlock", Make<TextBlock>},
    {"PlovaTextBlock", Make<TextBlock>},
    {"Button", Make<Button>},
    {"PlovaButton", Make<Button>},
    {"PlovaSegmentedBar", Make<SegmentedBar>},
    {"PlovaImageSequence", Make<ImageSequence>},
    {"RenderTransform", Make<Transform>},
    {"Resources", Make<WindowResources>},
    {"Storyboard", Make<Storyboard>},
    {"DoubleAnimationUsingKeyFrames", Make<Animation<float>>},
    {"ColorAnimationUsingKeyFrames", Make<Animation<RwRGBA>>},
    {"VectorAnimationUsingKeyFrames", Make<Animation<RwV2d>>},
    {"PointAnimationUsingKeyFrames", Make<Animation<RwV2d>>},
    {"ThicknessAnimationUsingKeyFrames", Make<Animation<MarginData>>},
    {"ObjectAnimationUsingKeyFrames", MakeVisibilityTrack},
    {"Int32AnimationUsingKeyFrames", Make<Animation<int>>},
    {"StringAnimationUsingKeyFrames", MakeLinkTrack},
    {"Triggers", Make<WindowTriggers>},
    {"EventTrigger", Make<EventTrigger>},
    {"BeginStoryboard", Make<EventStartAnim>},
};

// "PlovaCustomControls:PlovaWindow.Resources" first loses its namespace, then, having one dot, its
// owner, and becomes "Resources". "Grid" stays as it is.
std::string_view GetTypeName(const XAMLElement& xml) {
    const std::string_view name = Chomp(xml.GetName(), ':');
    return IsAttachedProperty(xml) ? Chomp(name, '.') : name;
}

OwnedPtr<UIObject> CreateObject(std::string_view typeName, const XAMLElement& xml) {
    for (const auto& type : kObjectTypes) {
        if (type.name == typeName) return OwnedPtr(type.make(xml));
    }
    return nullptr;
}

bool HandToParent(const XAMLElement& xml, UIObject& object, UIObject& parent) {
    object.SetParent(&parent);
    // An attached property skips the element check below, which is how an object that is no
    // element can be given to one. It gets no LoadAttachedProps.
    if (IsAttachedProperty(xml)) return parent.AddComponent(xml, object);
    if (parent.GetUIElement() && !object.GetUIElement()) {
        xml.GetPlace().Fail("UI::SerialiseObjectGraph - Trying to set UIObject as a child on UIElement");
        return false;
    }
    if (!parent.AddChild(xml, object)) return false;
    // Must come before the child's own BuildChildren, which reports the attributes that nobody has
    // asked for; otherwise those that the parent defines would be reported too.
    parent.LoadAttachedProps(xml, object);
    return true;
}

void BuildChildren(const XAMLElement& parentXml, UIObject& parent, ObjectList& objects) {
    parentXml.ReportUnknownAttributes();
    parentXml.ForEachChild([&](const XAMLElement& xml) {
        // Data makes no object. The parent reads it on the spot, and what is inside it isn't
        // visited here.
        if (parent.CanAddData(xml)) {
            parent.AddData(xml);
            xml.ReportUnknownAttributes();
            return;
        }
        OwnedPtr<UIObject> object = CreateObject(GetTypeName(xml), xml);
        if (object) {
            object->SetOrigin(parent.GetWindow(), xml.GetPlace());
            object->LoadProps(xml);
        }
        // A refused object is destroyed on return, before any of its children are built, so
        // nothing below it reaches the list.
        if (!object || !HandToParent(xml, *object, parent)) {
            xml.GetPlace().Warn(parentXml.GetName(), " makes no use of this <", xml.GetName(), '>');
            return;
        }
        // Taken before the move. The list holds pointers, so the object stays where it is when the
        // list grows.
        UIObject& kept = *object;
        objects.Add(std::move(object));
        BuildChildren(xml, kept, objects);
    });
}

}  // namespace

Window* SerialiseWindowData(const FbXML::RootElement& document, ObjectList& objects) {
    const XAMLElement xml(document, document, objects.GetFile());
    // It only reports. A name with a dot matches neither root name below, so null is returned all
    // the same.
    if (IsAttachedProperty(xml)) xml.GetPlace().Fail("malformed xml: root object must not be an attached property");
    if (xml.GetName() != "Window" && xml.GetName() != "PlovaCustomControls:PlovaWindow") {
        xml.GetPlace().Fail("UI::SerialiseObjectGraph - Failed to create root object");
        return nullptr;
    }
    auto* window = new Window;
    // The window is its own origin. Children take theirs from their parent, so this must be set
    // before BuildChildren.
    window->SetOrigin(*window, xml.GetPlace());
    window->LoadProps(xml);
    objects.Add(OwnedPtr<UIObject>(window));
    BuildChildren(xml, *window, objects);

    // The window is the first object in the list. In a single pass its PerformLinking would set
    // the focus before the elements behind it had their links.
    for (const OwnedPtr<UIObject>& object : objects.GetObjects()) object->LinkupRefProps(objects);
    for (const OwnedPtr<UIObject>& object : objects.GetObjects()) object->PerformLinking();
    return window;
}

}  // namespace Plova
