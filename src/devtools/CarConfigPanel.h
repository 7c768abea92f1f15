#pragma once
#include "ai/AI_BotData.h"
#include "engine/core/Component.h"
#include <functional>

class Text;

// A value with a button on each side to change it.
class UI_ParamItem : public Component
{
public:
    using Action = std::function<void()>;
    using GetTitle = std::function<std::string()>;
    void SetParam(Action prev, Action next, GetTitle titleOf);
    void SetNewTitle(const std::string& text);
    void ClickPrev();
    void ClickNext();

private:
    void Refresh();
    Ref<Text> title;
    Action onPrev, onNext;
    GetTitle getTitle;
};

// Edits the complete loadout of a car and its driver. The changes are applied when the panel is closed.
class UI_CarConfigPanel : public Component
{
public:
    void InitForCar(AI_BotData& data, std::function<void()> onCl);
    void Close();
    static int maxLvl();
    static int IntMove(int curLvl, int direction, int max);

private:
    void AddItem(const char* name, int& index, ShopItemTypes type);
    void AddLevel(const char* name, int& level);
    void AddDecal(int& decal, const int& car);
    UI_ParamItem& Row();

    std::vector<Ref<UI_ParamItem>> paramSlots;
    std::size_t used = 0;
    std::function<void()> onClose;
};
