#pragma once
#include "engine/core/Component.h"

class GameMissionController;
class Text;
class TextInput;

// A button that starts a round.
class UI_QuickMapItem : public Component
{
public:
    void Init(const GameMissionController& map);
    void Click();

private:
    Ref<Text> mapText;
    Ref<const GameMissionController> gmc;
};

// Creates one button for each level of the quick races.
class UI_QuickMapStarter : public Component
{
public:
    void ShowHide();

private:
    void OnStarted() override;
    Ref<Object> btnPrafab; // a child that is copied and then removed
};

// Loads and unloads additional scenes at run time.
class SceneLoader : public Component
{
public:
    void Clck(const std::string& scene);

private:
    void OnStarted() override;
    Routine Toggle(std::string scene);
    std::vector<std::string> scenesToLoad, loadedScenes;
    Ref<Object> btnPrafab; // its first Text shows the scene's name
    Ref<Object> blockAll;  // blocks input while loading
    Ref<Object> root;
};

class RestartSceneScr : public Component
{
public:
    void RestartScene();
};

class DemoStarter : public Component
{
public:
    void StartDemoAutopilot(); // the game plays itself until the player leaves a round through the pause window
};

class SaveCustomNameProgress : public Component
{
public:
    void Save();
    void Load();

private:
    Ref<TextInput> NameSave;
};
