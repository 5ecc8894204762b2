#pragma once

#include "forms/data/db_navigator.h"
#include "platform/dataset/dataset.h"

#include <array>

// The window that is asked before a navigator deletes a row. The desktop program assigns it.
inline int MainWindowHandle = 0;

// The navigator of the earlier windows. It also jumps over many rows, and returns to a row that was marked.
class TDBXNavigator : public TableButtons {
public:
    enum TNavigateBtnX {
        nbxFirst,
        nbxRW,
        nbxPrior,
        nbxNext,
        nbxFF,
        nbxLast,
        nbxInsert,
        nbxDelete,
        nbxEdit,
        nbxPost,
        nbxCancel,
        nbxRefresh,
        nbxMark,
        nbxGoto
    };
    static constexpr int buttonCount = nbxGoto + 1;
    using TButtonSet = std::bitset<buttonCount>;

    explicit TDBXNavigator(QWidget *parent = nullptr);

    TButtonSet VisibleButtons() const { return FVisibleButtons; }
    void SetVisibleButtons(TButtonSet shown);
    void SetEnabledButtons(TButtonSet enabled); // until the state of the table changes
    void SetHints(const QStringList &hints);    // an empty or missing one is the usual

    int Jump() const { return FJump; }
    void SetJump(int rows); // replaces all hints

    void SetFlat(bool isFlat);
    void SetImages(const QList<QImage> &images);
    int ImageIndex(TNavigateBtnX button) const { return imageIndexes[button]; }
    void SetImageIndex(TNavigateBtnX button, int image);

    virtual void BtnClick(TNavigateBtnX Index);

    // StopAction: the table stays as it is. HoldButton: the button stays down.
    std::function<void(TDBXNavigator &Sender, TNavigateBtnX Button, bool &StopAction, bool &HoldButton)>
        BeforeAction;
    std::function<void(TDBXNavigator &Sender, TNavigateBtnX Button)> OnClick; // in any case
    bool ConfirmDelete = true;

    TNavigateBtnX FocusedButton = nbxFirst; // where the keyboard is

protected:
    void resizeEvent(QResizeEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;

private:
    void showState() override;
    void act(TNavigateBtnX button);
    void arrange();
    void showImages();
    void focusButton(TNavigateBtnX button);
    void moveFocus(int direction);

    TButtonSet FVisibleButtons = TButtonSet().set();
    QList<QImage> FImages;
    std::array<int, buttonCount> imageIndexes;
    int FJump = 0;
    TBookmark FBM;   // the mark
    Variant markKey; // of its row, which is found by it once the rows were read again
    const TDataSet *markedTable = nullptr;
    QString markedDatabase;
};
