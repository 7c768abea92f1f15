#pragma once
#include "engine/core/Component.h"

class GameMissionController;
class Text;
class TextInput;

class UI_QuickMapItem : public Component // a button that starts a real round
{
public:
    void Init(const GameMissionController& map);
    void Click();

private:
    Ref<Text> mapText;
    Ref<const GameMissionController> gmc;
};

class UI_QuickMapStarter : public Component // one for each level of the quick races
{
public:
    void ShowHide();

private:
    void OnStarted() override;
    Ref<Object> btnPrafab; // a child that is copied, and then goes
};

// Puts further scenes beside the running one, and takes them away again.
class SceneLoader : public Component
{
public:
    void Clck(const std::string& scene);

private:
    void OnStarted() override;
    Routine Toggle(std::string scene);
    std::vector<std::string> scenesToLoad, loadedScenes;
    Ref<Object> btnPrafab; // its first text takes the name
    Ref<Object> blockAll;  // covers everything meanwhile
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
    void StartDemoAutopilot(); // the game plays itself, until somebody ends a round in the pause window
};

// Keeps the player's progress under a name of one's own, and brings it back.
class SaveCustomNameProgress : public Component
{
public:
    void Save();
    void Load();

private:
    Ref<TextInput> NameSave;
};
