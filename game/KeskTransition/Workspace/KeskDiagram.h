// One sheet of a graph: its nodes, and the node of the sheet above that opens it. Every chain of parents ends.
#pragma once

#include "game/KeskTransition/Workspace/KeskNode.h"

class KeskWorkspace;

class KeskDiagram {
public:
    const char* GetName() const { return mName; }
    const char* GetSchemaName() const { return mSchemaName; }
    bool HasSchema(const char* name) const;
    int GetDiagramIndex() const { return mDiagramIndex; }
    const KeskWorkspace* GetWorkspace() const { return mWorkspace; }
    const KeskDiagram* GetParentDiagram() const;  // or null
    const KeskNode* GetParentNode() const;        // or null

    int GetNumNodes() const { return mNumNodes; }
    std::span<const KeskNode> GetNodes() const { return {mNodes, static_cast<size_t>(mNumNodes)}; }
    const KeskNode* GetNode(int index) const;
    int GetNodesIndex(const KeskNode* node) const;
    int GetNodeIndexByType(const char* type, int from = 0) const;  // -1: none
    const KeskNode* GetNodeByType(const char* type) const;         // the first, or null

private:
    friend class KeskBinaryRead;
    const char *mName = "", *mSchemaName = "";
    int mSchemaVersion = 0;
    int mParentDiagram = -1, mParentNode = -1, mDiagramIndex = 0;
    int mNumNodes = 0;
    const KeskNode* mNodes = nullptr;
    const KeskWorkspace* mWorkspace = nullptr;
};
