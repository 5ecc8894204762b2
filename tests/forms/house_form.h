/*
 * Opens a window in its earlier look for a test and finds the caption buttons on its frame, so
 * that they can be clicked. Fixtures inherit this beside OnScreen or Session. open() has to come
 * first, since frame(), placeOf() and click() work on the form it keeps.
 */
#pragma once

#include "forms/house/caption.h"
#include "forms/house/house_window.h"
#include "forms/on_screen.h"
#include "foundation/edition.h"
#include "foundation/main_var.h"
#include "modules/session.h"

// Windows are the earlier ones for the test.
class EarlierWindows {
protected:
    // The edition is shared by the whole program, so the one read when the fixture was made is put
    // back for the tests that follow.
    ~EarlierWindows() {
        MainVar::MainFormHandle = 0;
        setEdition(former);
    }

    template <typename Form>
    Form &open(Qt::WindowType type = Qt::Window) {
        setEdition(withHouseWindows(edition())); // a login has set it anew
        auto opened = TXForm::Create<Form>();
        // Taken before the move, because the member keeps only the base type.
        Form &shown = *opened;
        form = std::move(opened);
        form->setWindowFlags(type);
        form->show();
        QApplication::setActiveWindow(form.get());
        return shown;
    }
    // The frame lies around the controls, so a click beside them is one on it.
    QWidget &frame() { return *form->childAt(form->width() / 2, 1); }
    QPoint placeOf(CaptionButton button) {
        const TRamka Ramka{1, form->style()->pixelMetric(QStyle::PM_TitleBarHeight)};
        const bool isSizeable = form->windowType() == Qt::Window;
        CaptionPlaces places = MainVar::mainSAP ? sapCaption(Ramka, form->width())
                                                : standardCaption(Ramka, form->width(), isSizeable);
        return places[button].rect().center();
    }
    void click(CaptionButton button) { QTest::mouseClick(&frame(), Qt::LeftButton, {}, placeOf(button)); }

    std::unique_ptr<TXForm> form;

private:
    const Edition former = edition();
};

class HouseWindows : public OnScreen, protected EarlierWindows {};
class HouseWindowsInSession : public Session, protected EarlierWindows {};
