// Turns a window's file into objects: one for each element that it knows, configured from its attributes, handed to its
// parent, and at last linked to the elements that it names, wherever in the file they stand.
//
// What it doesn't know, and what a parent refuses, is reported and left out with all that is inside it.
#pragma once

namespace FbXML {
class RootElement;
}

namespace Plova {

class ObjectList;
class Window;

// Null when the root is no window. Nothing points into the document afterwards.
Window* SerialiseWindowData(const FbXML::RootElement& document, ObjectList& objects);

}  // namespace Plova
