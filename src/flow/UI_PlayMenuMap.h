#pragma once
#include "engine/core/Component.h"
#include "modes/StarSystemTasks.h"

class GameMissionController;
class Image;
class Text;
class UI_StarCounter;

// Tile for a map, with its image and the player's results. A tap opens its lobby.
class UI_PlayMenuMap : public Component
{
public:
    static void ExpectPictures();  // preloads the images of all maps, which the menu needs at once
    std::string levelName() const; // text key of the name that is displayed
    std::string levelForLoad() const;
    std::string gmcName() const;
    std::string environmentPostFix() const;

    void SetGameMissionController(const GameMissionController& gmc);
    void SetContract(int cup, int contract, int subContract); // a map of the campaign, with its stars
    void SetCompletedContractItem(int stars, int maxStars);
    void SetLocked(bool isLocked, bool forceEnabledButtons = false);
    void SetSelected(bool isSelected); // ignored while locked
    bool IsOpenFor(StarSystemTasks::GameType mode) const;
    void SetBestPlace(int place); // from 0; only the first three are shown, and in deliveries only the first
    void UpdateMapIcon();
    void SetDescriptionVisible(bool isVisible);
    void ClickIt();

private:
    int StarsToOpen() const;
    void ShowRecord();
    Ref<const GameMissionController> _gmc;
    Ref<Image> mapImage, modeIcon;
    Ref<Text> mapNameText, descriptionText, completedText;
    Ref<Image> completedIcon;
    Ref<Object> lockPanel;
    Ref<UI_StarCounter> starCounter;                     // campaign only
    int cupID = -1, contractID = -1, subContractID = -1; // -1: a quick race
    bool _isLocked = false, _isSelected = false;
};
