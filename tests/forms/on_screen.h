#pragma once

#include <QApplication>
#include <QKeyEvent>
#include <QtTest/QTest>

#include <gmock/gmock.h>

// Windows without a display: keys and mouse come from Qt Test.
class OnScreen : public testing::Test {
public:
    // Qt Test knows no Polish letters.
    static void type(QWidget &control, QStringView text) {
        for (const QChar letter : text)
            for (const QEvent::Type event : {QEvent::KeyPress, QEvent::KeyRelease}) {
                QKeyEvent key(event, Qt::Key_unknown, Qt::NoModifier, letter);
                QApplication::sendEvent(&control, &key);
            }
    }

protected:
    // Shows the control on a window of its own and gives it the keyboard.
    template <typename Control>
    Control &shown(std::unique_ptr<Control> control) {
        window.setGeometry(0, 0, 400, 300);
        Control *const placed = control.release();
        placed->setParent(&window);
        placed->setGeometry(20, 20, 120, 24);
        window.show();
        QApplication::setActiveWindow(&window);
        placed->setFocus();
        return *placed;
    }

    QWidget window;
};
