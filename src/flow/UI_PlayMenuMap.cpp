#include "flow/UI_PlayMenuMap.h"

#include "app/AudioSystemManager.h"
#include "app/TextTools.h"
#include "engine/core/Templates.h"
#include "engine/interface/Image.h"
#include "engine/interface/Sprite.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "flow/UI_GameSelectMenu.h"
#include "modes/GameMissionController.h"
#include "modes/PreloaderMapSet.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"
#include "ui/UI_StarCounter.h"

std::string UI_PlayMenuMap::levelName() const
{
    return _gmc ? _gmc->nameDecorative() : "ERROR";
}

std::string UI_PlayMenuMap::levelForLoad() const
{
    return _gmc ? _gmc->levelName : "ERROR";
}

std::string UI_PlayMenuMap::gmcName() const
{
    return _gmc->Owner().Name();
}

std::string UI_PlayMenuMap::environmentPostFix() const
{
    return _gmc ? _gmc->postFix() : "";
}

void UI_PlayMenuMap::SetGameMissionController(const GameMissionController& gmc)
{
    _gmc = gmc;
    mapNameText->SetKey(gmc.nameDecorative());
    modeIcon->sprite = gmc.GetModeIcon();
    ShowRecord();
    UpdateMapIcon();
}

void UI_PlayMenuMap::ShowRecord()
{
    const PlayerScript& player = PlayerScript::playerScript();
    descriptionText->SetText(_gmc->GetRecordText(player.GetMapRecord(_gmc->recordName())));
    if (cupID < 0)
        SetBestPlace(player.GetMapPosition(_gmc->recordName()));
}

void UI_PlayMenuMap::SetContract(int cup, int contract, int subContract)
{
    cupID = cup, contractID = contract, subContractID = subContract;
    const SubContract& level = MapsHolderData::instance().Level(cup, contract, subContract);
    PlayerScript& player = PlayerScript::playerScript();
    ContractSave* save = player.GetContractSave(contract, cup);
    SetGameMissionController(Template<GameMissionController>(level.missionController));
    SetBestPlace(save ? save->GetSubContractSave(subContract).bestPlace : 10000);
    SetCompletedContractItem(player.cariera.SubContractStarsCount(cup, contract, subContract),
                             level.completeCondition.Count());
}

void UI_PlayMenuMap::SetCompletedContractItem(int stars, int maxStars)
{
    starCounter->Owner().SetActive(true);
    starCounter->SetStars(stars, maxStars);
    descriptionText->Owner().SetActive(false);
}

void UI_PlayMenuMap::SetBestPlace(int place)
{
    constexpr unsigned placeColor[] = {0xF6BB30, 0xC2BFB9, 0xDD824B}, deliveredColor = 0x0FCF1F;
    const bool isDelivery = _gmc && _gmc->IsDeliveryWay(), isMatch = _gmc && _gmc->HasTeams();
    const bool isShown = _gmc && place >= 0 && place < (isDelivery ? 1 : 3);
    completedIcon->Owner().SetActive(isShown);
    if (!isShown)
        return;
    completedIcon->color = Color::Hex(isDelivery ? deliveredColor : placeColor[isMatch ? 0 : place]);
    // In matches, the first three places are the winning team.
    completedText->SetText(isDelivery ? Texts::Get("ID_contract_Delivered_place")
                           : isMatch  ? Texts::Get("ID_sh2_football_victory")
                                      : Join(Texts::Get("ID_condition_place_completed"), " ", place + 1));
}

void UI_PlayMenuMap::ExpectPictures()
{
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (const std::string picture = UI_GameSelectMenu::GetMapIcon(map.levelName + map.postFix); !picture.empty())
            Sprites::Expect(picture);
}

void UI_PlayMenuMap::UpdateMapIcon()
{
    mapImage->sprite = UI_GameSelectMenu::GetMapIcon(levelForLoad() + environmentPostFix());
}

void UI_PlayMenuMap::SetDescriptionVisible(bool isVisible)
{
    descriptionText->Owner().SetActive(isVisible);
    completedIcon->Owner().SetActive(isVisible);
}

// A map is unlocked by the first contract that contains it.
int UI_PlayMenuMap::StarsToOpen() const
{
    const MapsHolderData& maps = MapsHolderData::instance();
    if (cupID >= 0)
        return maps.cups.at(std::size_t(cupID)).contracts.at(std::size_t(contractID)).openCondition;
    for (int cup = 0; cup < maps.cupsCount(); ++cup)
        for (const ContractData& contract : maps.cups[std::size_t(cup)].contracts)
            for (const SubContract& level : contract.subContracts)
                if (level.missionController == levelForLoad())
                    return contract.openCondition;
    return 0;
}

void UI_PlayMenuMap::SetLocked(bool isLocked, bool)
{
    _isLocked = isLocked;
    lockPanel->SetActive(isLocked);
    mapImage->grey = isLocked ? 1 : 0;
    if (_gmc)
        ShowRecord(); // also for a locked map, which can have a record from online rounds
    if (const int stars = StarsToOpen(); isLocked && stars > 0)
        descriptionText->SetText(
            Join(WithNumber(Texts::Get("ID_ui_needs", "ui"), Join("<b>", stars, "</b>")), " <sprite=star>"));
}

void UI_PlayMenuMap::SetSelected(bool isSelected)
{
    if (_isLocked)
        SetLocked(true);
    else
        _isSelected = isSelected;
}

bool UI_PlayMenuMap::IsOpenFor(StarSystemTasks::GameType mode) const
{
    return !_isLocked && _gmc && _gmc->StarColumn() == int(mode);
}

void UI_PlayMenuMap::ClickIt()
{
    AudioSystemManager::ClickSound();
    if (_isLocked)
        return ModalWindows::Message(
            Texts::Get("ID_contract_state_locked"),
            WithNumber(Texts::Get("ID_ui_closed_map", "ui"), Join("<b>", StarsToOpen(), "</b>")));
    Preloader::LobbyForMap(cupID < 0 ? PreloaderMapSet(*_gmc)
                                     : PreloaderMapSet::OfCampaign(cupID, contractID, subContractID),
                           /*isAnimated*/ true);
}

DESCRIBE(UI_PlayMenuMap, Component, mapImage, modeIcon, mapNameText, descriptionText, completedText, completedIcon,
         lockPanel, starCounter, ClickIt);
