#include "ai/GenTreeAI.h"

#include "engine/core/Log.h"

GenTreeNode* GenTreeNode::GetRandomClind()
{
    if (children.empty())
        return nullptr;
    float sum = 0;
    for (const GenTreeNode* child : children)
        sum += child->weight;
    float left = sum * Dice::Float();
    for (GenTreeNode* child : children)
    {
        if (child->weight > left)
            return child;
        left -= child->weight;
    }
    return children.back();
}

void GenTreeNode::AllocatePoint()
{
    for (; !children.empty() && points > 0; --points)
        ++GetRandomClind()->points;
    for (GenTreeNode* child : children)
        child->AllocatePoint();
}

void GenTreeNode::DebugLog(int deep) const
{
    std::string line;
    for (int i = 0; i < deep; ++i)
        line += "- ";
    LogInfo(line, name, "  ", points == 0 ? "" : Join(points));
    for (const GenTreeNode* child : children)
        child->DebugLog(deep + 1);
}

GenTreeAI::GenTreeAI()
{
    children = {&car, &gears, &powerUps};
}
