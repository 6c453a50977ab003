// The view of one message, used again and again: the player's own on the right, all others and every reward on the
// left.
#pragma once

#include "client/ui/page/union/bbs/BBSBalloonData.h"
#include "client/ui/widgets/wrappers.h"

class BBSBalloonIconPool;
class ButtonWrapper;
class CommonButtonS;
class SlicedImage;

class BBSBalloonPanel final : public SpriteWrapper {
public:
    static constexpr int MY_BALLOON_COLOR = 0x9DD9D7, OTHER_BALLOON_COLOR = 0xCFC6AB, NORMAL_BALLOON_COLOR = 0xCACACA;

    explicit BBSBalloonPanel(BBSBalloonIconPool& unitIconPool);

    [[nodiscard]] const std::shared_ptr<const BBSBalloonData>& unionBalloonData() const { return _balloonData; }
    // The same record again brings it up to date, and leaves alone what a finger may rest on.
    void setBalloonData(std::shared_ptr<const BBSBalloonData> balloonData);
    void updateTimeLabel();

    std::function<void(const TUserUnitModelData&)> triggeredLeaderUnitIconHandler, triggeredDeckUnitIconHandler;
    std::function<void(const std::string& chatId)> triggeredDeleteButtonHandler;
    std::function<void(const BBSBalloonData&)> triggeredRewardRecieveButtonHandler;

private:
    void setLeftSide(bool isLeft);
    void setTexts();
    void setMainIcon();
    void setDeckUnitsIcon();
    void setItemIcon();
    [[nodiscard]] double bodyBottom() const;

    BBSBalloonIconPool& _unitIconPool;
    std::shared_ptr<const BBSBalloonData> _balloonData;
    int _mainIconId = 0;
    std::shared_ptr<SlicedImage> _unionPanelBase, _unionPanelFrame, _timeDisplayPanel, _namePlateImage;
    std::shared_ptr<SpriteWrapper> _unitIconContainer, _deckUnitIconContainer, _friendRewardIconContainer;
    std::shared_ptr<TextFieldWrapper> _titleTextField, _bodyTextField, _timeTextField;
    std::shared_ptr<ImageWrapper> _selectingCursol, _systemIcon;
    std::shared_ptr<ButtonWrapper> _deleteButton;
    std::shared_ptr<CommonButtonS> _receiveButton;
};
